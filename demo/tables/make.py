#!/usr/bin/env python3
"""Writes the game tables of the demo, and pictures.txt, the list of all that has to be drawn for them.

    make.py FOLDER    fills FOLDER/artres/config/autoconfig, and writes FOLDER/pictures.txt

Every module beside this file that has a build(add) adds records, and every file in texts/ adds
messages. The fields of each record are those of config/*.def.
"""

import ast
import importlib
import re
import sys
import textwrap
from pathlib import Path

import pictures

FIRST = ["items", "heroes"]  # the other modules use their names
DESCRIBED = ["item.citemattr", "item.cheroconfig"]
LINE = 35  # letters of a description that fit a row; the game itself breaks lines inside words
HERE = Path(__file__).resolve().parent
FIELD_LISTS = HERE.parents[1] / "config"
TYPES = {"int": [int], "double": [int, float], "std::wstring": [str]}  # in Python


class Tables:
    """The records of all tables. A record gives only the fields that are neither empty nor 0."""

    def __init__(self):
        self.fields = read_field_lists()
        self.records = {table: {} for table in self.fields}

    def __call__(self, table, id, **values):
        unknown = values.keys() - self.fields[table].keys()
        assert not unknown, f"{table} has no {unknown}"
        assert id not in self.records[table], f"{table} has {id} twice"
        if table in DESCRIBED and "\\n" not in values.get("describe", ""):
            values["describe"] = "\\n".join(textwrap.wrap(values.get("describe", ""), LINE))
        for name, value in values.items():
            wanted = self.fields[table][name]
            assert fits(value, wanted), f"{table} {id}: {name} is {value!r}, which is no {wanted}"
        self.records[table][id] = {"id": id, **values}

    def name(self, item):
        return self.records["item.citemattr"][item]["name"]


def fits(value, wanted):
    if item := re.fullmatch(r"std::vector<(.+)>", wanted):
        return type(value) is list and all(fits(entry, item[1]) for entry in value)
    return type(value) in TYPES[wanted]


def refuse_repeated_keys(file):
    """Of a key that a dictionary has twice, Python would silently keep only the last value."""
    for node in ast.walk(ast.parse(file.read_text(encoding="utf-8"))):
        seen = set()
        for key in filter(None, node.keys if isinstance(node, ast.Dict) else []):
            if ast.dump(key) in seen:
                sys.exit(f"{file}:{key.lineno}: {ast.unparse(key)} is there twice")
            seen.add(ast.dump(key))


def read_field_lists():
    """Table name -> its fields in order, each with its type."""
    tables = {}
    for path in sorted(FIELD_LISTS.glob("*.def")):
        for line in path.read_text().splitlines():
            if record := re.match(r"RECORD\((\w+), (\w+)\)", line):
                fields = tables[".".join(record.groups())] = {}
            for type, name in re.findall(r"FIELD\(([^ ]+), (\w+)\)", line):
                fields[name] = type
    return tables


def write_table(folder, table, fields, records):
    lines = ['<?xml version="1.0" encoding="utf-8"?>', "<table>"]
    for record in sorted(records, key=lambda record: record["id"]):
        attributes, lists = "", ""
        for name, type in fields.items():
            value = record.get(name)
            if type.startswith("std::vector"):
                item = "int" if "int" in type else "string"
                entries = "".join(f"<{item}>{escape(entry)}</{item}>" for entry in value or [])
                lists += f"<{name}>{entries}</{name}>" if entries else ""
            elif value or name == "id":
                attributes += f" {name}={quote(value)}"
        lines.append(f"<record{attributes}>{lists}</record>" if lists else f"<record{attributes}/>")
    lines.append("</table>\n")
    update(folder / f"dravel.gsp.{table}.xml".lower(), "\n".join(lines))


def update(file, text):
    """Writes the file only when its text changes, so that nothing is made from it again in vain."""
    if not file.exists() or file.read_text(encoding="utf-8") != text:
        file.write_text(text, encoding="utf-8")


def escape(value):
    return str(value).replace("&", "&amp;").replace("<", "&lt;").replace(">", "&gt;")


def quote(value):
    text = f"{value:g}" if isinstance(value, float) else escape(value)
    return '"' + text.replace('"', "&quot;") + '"'


def main():
    for file in sorted(HERE.rglob("*.py")):
        refuse_repeated_keys(file)
    tables = Tables()
    others = sorted({file.stem for file in HERE.glob("*.py")} - {"make", *FIRST})
    for module in map(importlib.import_module, FIRST + others):
        if hasattr(module, "build"):
            module.build(tables)
    output = Path(sys.argv[1])
    folder = output / "artres/config/autoconfig"
    folder.mkdir(parents=True, exist_ok=True)
    for table, fields in tables.fields.items():
        assert tables.records[table], f"{table} is empty"
        write_table(folder, table, fields, tables.records[table].values())
    update(output / "pictures.txt", pictures.wanted(tables.records))


if __name__ == "__main__":
    main()
