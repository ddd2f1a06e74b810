#!/usr/bin/env python3
"""Draws the demo's pictures and writes the looks, fonts and scheme of its user interface.

    make.py FOLDER    fills FOLDER/ui, FOLDER/image and FOLDER/fonts
"""

import pathlib
import shutil
import sys

import icons
import looks
import scenes
import skin

FONTS = pathlib.Path("/usr/share/fonts")  # of the system's packages
LATIN = FONTS / "truetype/open-sans/OpenSans-Semibold.ttf"
FALLBACK = FONTS / "truetype/droid/DroidSansFallbackFull.ttf"


def main():
    folder = pathlib.Path(sys.argv[1])
    ui = folder / "ui"
    for name in ("schemes", "imagesets", "fonts", "looknfeel1", "looknfeel2", "looknfeel3"):
        (ui / name).mkdir(parents=True, exist_ok=True)

    atlases = skin.atlases()
    for atlas in atlases + icons.atlases():
        atlas.write(ui / "imagesets")
    looks.write(ui, atlases)
    scenes.write(folder / "image")

    shutil.copyfile(LATIN, ui / "fonts/latin.ttf")
    shutil.copyfile(FALLBACK, ui / "fonts/fallback.ttf")
    (folder / "fonts").mkdir(exist_ok=True)
    shutil.copyfile(LATIN, folder / "fonts/fzlb.ttf")


if __name__ == "__main__":
    main()
