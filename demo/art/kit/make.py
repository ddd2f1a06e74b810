#!/usr/bin/env python3
"""Runs one module of demo/art, whose build(art) makes pictures, effects and sounds.

    make.py MODULE FOLDER LIST VPK RMAP

Fills FOLDER as a part of the resource root, and names the sources that it used in FOLDER.d. LIST
is written by the tables, and names all that has to be drawn for them. VPK and RMAP are the project's tools.
"""

import importlib
import shutil
import subprocess
import sys
from pathlib import Path

from draw import Atlas

ART = Path(__file__).resolve().parents[1]


class Art:
    """Takes what a module makes. Several modules may add pictures to one imageset."""

    def __init__(self, root, wanted):
        self.root = root
        self.wanted = wanted
        self.atlases = {}

    def folder(self, name):
        """A folder of the game's files, such as "image" or "ui/fonts"."""
        path = self.root / "artres" / name
        path.mkdir(parents=True, exist_ok=True)
        return path

    def imageset(self, name):
        return self.atlases.setdefault(name, Atlas(name))

    def picture(self, imageset, name, surface):
        self.imageset(imageset).add(str(name), surface)

    def effect(self, name, composite):
        import effects
        effects.write_composite(self.folder("effect"), name, composite)

    def animation(self, name, surface, blend=0):
        """Makes a picture that effects can move, and returns its name."""
        import effects
        effects.write_animation(self.folder("effect"), name, surface, blend)
        return name

    def sound(self, name, samples):
        import sounds
        write = sounds.write_mp3 if name.endswith(".mp3") else sounds.write_wav
        write(samples, self.folder("sound") / name)

    def finish(self, vpk, rmap):
        for atlas in self.atlases.values():
            atlas.save(self.root / (atlas.name + ".pictures"))
        for entries in self.root.glob("artres/*/animations.txt"):
            entries.with_suffix(".xml").write_text(f"<list>\n{entries.read_text()}</list>\n")
            entries.unlink()
        for tool, pattern in ((vpk, "artres/*/animations.xml"), (rmap, "artres/*/maps.xml")):
            for orders in self.root.glob(pattern):
                subprocess.run([tool, orders.parent], check=True)
                orders.unlink()


def write_dependencies(root):
    files = (getattr(module, "__file__", None) or "" for module in sys.modules.values())
    sources = [file.replace(" ", "\\ ") for file in files if ART in Path(file).resolve().parents]
    Path(f"{root}.d").write_text(f"{root}.stamp".replace(" ", "\\ ") + ": " + " ".join(sources) + "\n")


def main():
    module, root, wanted, vpk, rmap = sys.argv[1:]
    shutil.rmtree(root, ignore_errors=True)
    Path(root).mkdir(parents=True)
    sys.path.insert(1, str(ART))
    art = Art(Path(root), Path(wanted).read_text(encoding="utf-8").splitlines())
    importlib.import_module(module).build(art)
    art.finish(vpk, rmap)
    write_dependencies(root)


if __name__ == "__main__":
    main()
