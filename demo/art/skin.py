"""The pictures of the widgets: imagesets "component" and "skin", and the frames and marks of all qualities."""

import cairo

from draw import (GOLD, GOLD_DARK, GOLD_LIGHT, INK, NIGHT, PANEL_BOTTOM, PANEL_TOP, QUALITY, canvas, label, mix, plate,
                  rgb, rounded, vertical)
from icons import CAMPS, draw_item
from shapes import arrow, cross, disc, glow, glyph, over, solid, star, tick

EMBLEMS = ["hammer", "bow", "staff", "cup", "hoof", "purse"]  # of the camps


def add_component(atlas):
    """Pictures that the window system itself loads by name."""
    atlas.add("Mouse", arrow(24, GOLD_LIGHT, 0))
    atlas.add_plain("UnderLine", solid("#ffffff", size=4))
    atlas.add_plain("TextBrush", solid(GOLD, 0.25))
    atlas.add_plain("CommonBack", solid("#000000", 0.6))
    atlas.add("Wrong", cross(32, "#e2574c"))
    atlas.add("CheckboxMark", tick(32, "#7fe08a"))
    atlas.add_plain("ListBoxItemMouseOn", solid(GOLD, 0.2))
    for brush, alpha in (("Selection", 0.45), ("Normal", 0.12)):
        for part in ("Left", "Middle" if brush == "Selection" else "Minddle", "Right"):
            atlas.add_plain(brush + "Brush" + part, solid(GOLD, alpha))
    for part in ("TreeOpen", "TreeClose"):
        atlas.add(part, arrow(24, GOLD_LIGHT, 2 if part == "TreeOpen" else 1))
    atlas.add("Info", disc(24, GOLD_LIGHT, GOLD, GOLD_DARK))


def bar(top, bottom, edge_at):
    """The ground of a bar across the screen, with a golden edge towards the page."""
    surface, context = canvas(48, 48)
    context.set_source(vertical(top, bottom, 48))
    context.paint()
    context.rectangle(0, edge_at, 48, 3)
    context.set_source_rgba(*rgb(GOLD))
    context.fill()
    return surface


def add_skin(atlas):
    """Frames and buttons of the looks."""
    atlas.add_frame("Panel", plate(96, 96, PANEL_TOP, PANEL_BOTTOM, GOLD, 14, 2), 20)
    atlas.add_frame("Card", plate(64, 64, "#33446b", "#25314f", "#5a6d99", 10, 1), 14)
    # Nearly black, since names in the darker colours of quality stand on it.
    atlas.add_frame("Well", plate(48, 48, "#05070e", "#090d1a", "#46557c", 8, 1), 12)
    atlas.add_frame("Paper", plate(48, 48, "#fbf8f0", "#f6f0e0", GOLD_DARK, 8, 1), 12)
    atlas.add_frame("WellActive", plate(48, 48, "#05070e", "#101830", GOLD_LIGHT, 8, 1), 12)
    atlas.add_frame("Tip", plate(48, 48, "#2a1c0c", "#140d06", GOLD_LIGHT, 8, 2), 12)
    atlas.add_frame("Title", plate(96, 44, "#f3dc9c", "#c9a25a", GOLD_DARK, 12, 1, 0.2), 16)
    atlas.add_frame("Vacant", plate(48, 48, "#151d33", "#151d33", "#27314d", 10, 1, alpha=0.3), 12)
    atlas.add_frame("TopBar", bar("#1c2747", "#111930", 45), 8)
    atlas.add_frame("BottomBar", bar("#1c2747", "#0d1324", 0), 8)
    atlas.add_plain("Shade", solid("#0b1122", 0.16))
    atlas.add_plain("Veil", solid("#03050b", 0.72))
    atlas.add("Mark", disc(24, "#ff7a63", "#d6271a", "#ffffff"))
    # A white caption stays readable on all these colours.
    for name, top, bottom, edge in (("ButtonNormal", "#a35c10", "#6e3a08", GOLD_LIGHT),
                                    ("ButtonPushed", "#6e3a08", "#542c06", GOLD),
                                    ("SecondaryNormal", "#3a5590", "#22335e", "#93a9d8"),
                                    ("SecondaryPushed", "#22335e", "#182545", "#6c80ad"),
                                    ("ButtonDisabled", "#3c4459", "#2b3143", "#596179"),
                                    ("SecondaryDisabled", "#3c4459", "#2b3143", "#596179")):
        atlas.add_frame(name, plate(72, 56, top, bottom, edge, 12, 2, 0.05), 14)
    for state, top, bottom, edge in (("Normal", "#31405f", "#202b46", "#5a6d99"),
                                     ("Selected", "#267a7c", "#164e56", GOLD_LIGHT),
                                     ("Disabled", "#2a3144", "#1d2333", "#454e66")):
        atlas.add_frame("Tab" + state, plate(64, 48, top, bottom, edge, 10, 1, 0.05), 14)
    atlas.add("Checkbox", plate(36, 36, "#0d1322", "#1a2542", GOLD, 7, 1))
    atlas.add("CheckboxOn", over(plate(36, 36, "#0d1322", "#1a2542", GOLD, 7, 1), tick(28, "#7fe08a")))
    atlas.add("Radio", disc(36, "#0d1322", "#1a2542", GOLD))
    atlas.add("RadioOn", over(disc(36, "#0d1322", "#1a2542", GOLD), disc(20, GOLD_LIGHT, GOLD, GOLD_DARK)))
    atlas.add("Close", over(disc(52, "#a8443a", "#6d2019", GOLD_LIGHT), cross(30, "#ffffff")))
    for name, sign in (("Plus", glyph("plus", 30)), ("Minus", glyph("minus", 30)),
                       ("Previous", arrow(32, GOLD_LIGHT, 3)), ("Next", arrow(32, GOLD_LIGHT, 1))):
        atlas.add(name, over(disc(52, "#3a5590", "#22335e", GOLD), sign))
    for name, quarter in (("Up", 0), ("Right", 1), ("Down", 2), ("Left", 3)):
        atlas.add("Arrow" + name, over(plate(32, 32, "#31405f", "#202b46", "#5a6d99", 6, 1),
                                       arrow(22, GOLD_LIGHT, quarter)))
    atlas.add_frame("Thumb", plate(16, 32, GOLD_LIGHT, GOLD, GOLD_DARK, 6, 1), 7)
    atlas.add_frame("Track", plate(16, 32, "#0d1322", "#151d33", "#2c3857", 6, 1), 7)
    atlas.add_frame("Bar", plate(48, 24, "#0d1322", "#151d33", GOLD, 9, 1), 10)
    atlas.add_frame("BarFill", plate(40, 18, "#1f8a7d", "#14625a", "#62d8c3", 7, 1, 0.08), 8)
    atlas.add_frame("BarFillRed", plate(40, 18, "#f08a6c", "#a33a24", "#ffc0a8", 7, 1, 0.2), 8)
    atlas.add_plain("Caret", solid(GOLD_LIGHT, size=4))
    atlas.add_plain("Selection", solid("#4a9df0", 0.45))
    atlas.add_plain("SelectionPale", solid("#8a97b5", 0.3))
    atlas.add_plain("Line", solid(GOLD, 0.5, 4))
    atlas.add_frame("CellSelected", glow(64, 64, "#ffc23d", line=7), 16)
    atlas.add_frame("CellOver", glow(64, 64, "#8fc7ff"), 16)
    atlas.add("SwitchOn", over(plate(72, 36, "#3b9c8d", "#1d6a5e", "#9df3e4", 17, 1),
                               canvas(1, 1)[0]))
    atlas.add("SwitchOff", plate(72, 36, "#39425a", "#252c40", "#6f7a95", 17, 1))
    for name, x in (("SwitchOn", 54), ("SwitchOff", 18)):
        knob = next(surface for surface, parts in atlas.pictures if parts[0][0] == name)
        context = cairo.Context(knob)
        context.set_source_surface(disc(28, "#ffffff", "#c9cfdd", INK), x - 14, 4)
        context.paint()


def camp_badge(size, camp, edge):
    surface = disc(size, CAMPS[camp - 1], mix(CAMPS[camp - 1], INK, 0.5), edge)
    context = cairo.Context(surface)
    context.translate(size * 0.15, size * 0.15)
    context.scale(size * 0.7 / 72, size * 0.7 / 72)
    draw_item(context, EMBLEMS[camp - 1], mix(CAMPS[camp - 1], "#ffffff", 0.4))
    return surface


def add_cells(art):
    """Frames of items and heroes by quality, and other pictures that the game's code names."""
    sets = {name: art.imageset(name) for name in
            ("newcontrol10", "newcontrol11", "newcontrol21", "newcontrol31", "newcontrol13", "newbutton1",
             "newbutton2", "newbattle11", "maincontrol21")}
    frames = [sets[name] for name in ("newcontrol11", "newcontrol21", "newcontrol31")]  # by pair of camps
    for number, colour in enumerate(QUALITY[:6], 1):
        for kind, size in (("wupinkuang", 84), ("wujiang_", 96)):
            frame, context = canvas(size, size)
            rounded(context, 3, 3, size - 6, size - 6, 12)
            context.set_line_width(6)
            context.set_source(vertical(mix(colour, "#ffffff", 0.4), mix(colour, INK, 0.35), size))
            context.stroke_preserve()
            context.set_line_width(1.2)
            context.set_source_rgba(*rgb(INK, 0.8))
            context.stroke()
            for atlas in frames:
                atlas.add("%s%d" % (kind, number), frame)

    names = ["white", "green", "blue", "purle", "orange", "yellow", "jewel"]
    flags = ["white", "green", "blue", "purple", "orange", "gold"]
    for name, colour in zip(names, QUALITY):
        sets["newbutton1"].add(name, plate(96, 32, mix(colour, INK, 0.4), mix(colour, INK, 0.65), colour, 8, 2))
    for name, colour in zip(flags, QUALITY):
        flag, context = canvas(40, 64)
        context.move_to(2, 2)
        for point in ((38, 2), (38, 60), (20, 48), (2, 60)):
            context.line_to(*point)
        context.close_path()
        context.set_source(vertical(mix(colour, "#ffffff", 0.25), mix(colour, INK, 0.45), 64))
        context.fill_preserve()
        context.set_source_rgba(*rgb(INK, 0.8))
        context.set_line_width(2)
        context.stroke()
        sets["newcontrol13"].add("flag" + name, flag)
    for camp in range(1, 7):
        sets["newbattle11"].add("camp%d" % camp, camp_badge(40, camp, GOLD))
        sets["newcontrol13"].add("camp%dselected" % camp, camp_badge(64, camp, GOLD_LIGHT))
        sets["newcontrol13"].add("camp%dbig" % camp, camp_badge(96, camp, GOLD))
    for level in range(1, 10):
        sets["newbutton1"].add("level%d" % level, label(disc(34, "#31405f", "#1a2340", GOLD), "+%d" % level, 15))
    sets["newbutton1"].add("levelup", label(disc(34, "#a8443a", "#6d2019", GOLD_LIGHT), "MAX", 10))
    for prefix, colour in zip(("lv", "lan", "zi", "cheng", "jin", "jewel"), QUALITY[1:]):
        for grade in range(1, 5):
            sets["maincontrol21"].add("%s%dnew" % (prefix, grade),
                                      label(plate(52, 26, mix(colour, INK, 0.3), mix(colour, INK, 0.6), colour, 8, 1),
                                            "+%d" % grade, 15))
    sets["newcontrol10"].add("unlock", plate(84, 84, "#202b46", "#121a2e", "#46557c", 12, 2))
    sets["newcontrol10"].add("lock", over(plate(84, 84, "#1a1f2e", "#10131d", "#3a4257", 12, 2),
                                          glyph("lock", 44, "#6f7a95")))
    sets["newcontrol11"].add("wupindi", plate(72, 72, "#182038", "#10162a", "#2c3857", 8, 1))
    for part in (1, 2, 3):
        sets["newcontrol10"].add_plain("RoleBack_%d" % part, solid(GOLD, 0.22, 16))
    sets["newbutton2"].add("star", star(32, "#ffd34d"))
    sets["newbutton2"].add("starhui", star(32, "#5a6378"))


def build(art):
    add_component(art.imageset("component"))
    add_skin(art.imageset("skin"))
    add_cells(art)
