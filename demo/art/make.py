#!/usr/bin/env python3
"""Draws the demo's pictures and writes the looks, fonts and scheme of its user interface.

    make.py FOLDER LIST    fills FOLDER/fonts, and ui, image, effect and sprite in FOLDER/artres

The list is that of the tables: all that they want to see drawn.
"""

import pathlib
import shutil
import sys

import effects
import figures
import gallery
import icons
import looks
import maps
import particles
import scenes
import skin
import story

FONTS = pathlib.Path("/usr/share/fonts")  # of the system's packages
LATIN = FONTS / "truetype/open-sans/OpenSans-Semibold.ttf"
FALLBACK = FONTS / "truetype/droid/DroidSansFallbackFull.ttf"


def main():
    folder = pathlib.Path(sys.argv[1])
    wanted = pathlib.Path(sys.argv[2]).read_text(encoding="utf-8").splitlines()
    ui = folder / "artres/ui"
    for name in ("schemes", "imagesets", "fonts", "looknfeel1", "looknfeel2", "looknfeel3", "layouts"):
        (ui / name).mkdir(parents=True, exist_ok=True)

    atlases = skin.atlases() + [story.emblems()]
    for atlas in atlases + icons.atlases(wanted) + story.atlases():
        atlas.write(ui / "imagesets")
    looks.write(ui, atlases)
    (ui / "layouts/gallery.layout").write_text(gallery.layout(looks.TYPES), encoding="utf-8")
    (ui / "layouts/gallerydisabled.layout").write_text(gallery.layout(looks.TYPES, disabled=True), encoding="utf-8")
    scenes.write(folder / "artres/image")
    effects.write(folder / "artres/effect", wanted)
    figures.write(folder / "artres/sprite")
    particles.write(folder / "artres/effect")
    maps.write(folder / "artres/map")

    # Fonts are read by themselves, not through the packages.
    (folder / "fonts").mkdir(exist_ok=True)
    for source, name in ((LATIN, "latin.ttf"), (FALLBACK, "fallback.ttf"), (LATIN, "fzlb.ttf")):
        shutil.copyfile(source, folder / "fonts" / name)


if __name__ == "__main__":
    main()
