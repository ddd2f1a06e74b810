#!/usr/bin/env python3
"""Puts the resource root together from its parts, and touches only what has changed.

    gather.py ROOT WORK PACK RESOURCES PART...

RESOURCES holds the files that are written by hand; each PART was made by the tables
or by a module of the art. WORK keeps the list of the files in place, and the files of the user
interface's package. PACK is the project's tool.
"""

import collections
import json
import shutil
import subprocess
import sys
from pathlib import Path
from xml.etree import ElementTree

from draw import Atlas

PACKAGED = "artres/ui/"
IMAGESETS = "artres/imagesets/"
SCHEME = PACKAGED + "schemes/gamelook.scheme"


def files_in(folder, prefix=""):
    return [(prefix + str(file.relative_to(folder)), file) for file in sorted(folder.rglob("*")) if file.is_file()]


def refuse_broken(layout):
    try:
        ElementTree.parse(layout)
    except ElementTree.ParseError as error:
        sys.exit(f"{layout}: {error}")


def find_sources(resources, parts):
    """Name below the root -> the files that it is made of."""
    sources = collections.defaultdict(list)
    for name, file in files_in(resources, "artres/") + [entry for part in parts for entry in files_in(part)]:
        if file.suffix == ".layout":
            refuse_broken(file)
            name = "artres/layouts/" + file.name
        elif file.suffix == ".pictures":
            name = IMAGESETS + file.stem.lower() + ".imageset"
        elif not name.startswith(("artres/", "fonts/")):
            continue
        if sources[name] and file.suffix != ".pictures":
            sys.exit(f"{name} comes from both {sources[name][0]} and {file}")
        if file.suffix == ".layout" and name != name.lower():
            sys.exit(f"{file}: the game finds only names in lower case")
        sources[name].append(file)
    return sources


def write_scheme(source, imagesets, target):
    """Writes the looks' scheme with all imagesets. Their textures are read when they are first drawn."""
    declaration, head, rest = source.read_text(encoding="utf-8").split("\n", 2)
    entries = [f'<Imageset Name="{name}" Filename="{name.lower()}.imageset"/>' for name in imagesets]
    target.write_text("\n".join([declaration, head, *entries, rest]), encoding="utf-8")


def main():
    root, work, pack, resources, *parts = map(Path, sys.argv[1:])
    sources = find_sources(resources, parts)
    ledger = work / "ledger.json"
    if ledger.exists() and (root / "artres").exists():
        before = json.loads(ledger.read_text())
        ledger.unlink()  # so that a run that fails halfway leaves no ledger
    else:
        before = {}
        for folder in (root / "artres", root / "fonts", work / "artres"):
            shutil.rmtree(folder, ignore_errors=True)

    def place(name):
        return (work if name.startswith(PACKAGED) else root) / name

    imagesets = sorted(files[0].stem for name, files in sources.items() if name.startswith(IMAGESETS))
    now = {name: [f"{file} {file.stat().st_mtime_ns}" for file in files] for name, files in sources.items()}
    now[SCHEME] += imagesets
    changed = [name for name in {**before, **now} if before.get(name) != now.get(name)]
    for name in changed:
        target = place(name)
        target.parent.mkdir(parents=True, exist_ok=True)
        if name not in now:
            target.unlink(missing_ok=True)
        elif name == SCHEME:
            write_scheme(sources[name][0], imagesets, target)
        elif name.startswith(IMAGESETS):
            Atlas.load(sources[name]).write(target.parent)
        else:
            shutil.copyfile(sources[name][0], target)
    if any(name.startswith(PACKAGED) for name in changed):
        subprocess.run([pack, "make", work / PACKAGED, root / "artres/ui.pfs"], check=True)
    ledger.write_text(json.dumps(now))


if __name__ == "__main__":
    main()
