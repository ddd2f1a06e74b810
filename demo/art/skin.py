"""The pictures of the widgets: imagesets "component" and "skin", and those that the game names itself."""

import math

import cairo

from draw import (GOLD, GOLD_DARK, GOLD_LIGHT, INK, NIGHT, PANEL_BOTTOM, PANEL_TOP, QUALITY, Atlas, canvas,
                  label, mix, plate, rgb, rounded, vertical)
from icons import CAMPS, WEAPONS, draw_item


def solid(colour, alpha=1.0, size=8):
    surface, context = canvas(size, size)
    context.set_source_rgba(*rgb(colour, alpha))
    context.paint()
    return surface


def star(size, colour, points=5, inner=0.45):
    surface, context = canvas(size, size)
    centre = size / 2
    for i in range(points * 2):
        radius = (size / 2 - 2) * (inner if i % 2 else 1)
        angle = math.pi * i / points - math.pi / 2
        context.line_to(centre + radius * math.cos(angle), centre + radius * math.sin(angle))
    context.close_path()
    context.set_source(vertical(mix(colour, "#ffffff", 0.5), colour, size))
    context.fill_preserve()
    context.set_source_rgba(*rgb(INK, 0.9))
    context.set_line_width(2)
    context.stroke()
    return surface


def tick(size, colour):
    surface, context = canvas(size, size)
    context.move_to(size * 0.2, size * 0.55)
    context.line_to(size * 0.42, size * 0.76)
    context.line_to(size * 0.82, size * 0.24)
    context.set_line_cap(cairo.LINE_CAP_ROUND)
    context.set_line_join(cairo.LINE_JOIN_ROUND)
    for width, shade in ((size * 0.26, INK), (size * 0.15, colour)):
        context.set_line_width(width)
        context.set_source_rgba(*rgb(shade))
        context.stroke_preserve()
    return surface


def cross(size, colour):
    surface, context = canvas(size, size)
    context.set_line_cap(cairo.LINE_CAP_ROUND)
    for width, shade in ((size * 0.26, INK), (size * 0.15, colour)):
        context.set_line_width(width)
        context.set_source_rgba(*rgb(shade))
        for x in (0.27, 0.73):
            context.move_to(size * x, size * 0.27)
            context.line_to(size * (1 - x), size * 0.73)
            context.stroke()
    return surface


def arrow(size, colour, quarter):
    """Up, right, down or left."""
    surface, context = canvas(size, size)
    context.translate(size / 2, size / 2)
    context.rotate(quarter * math.pi / 2)
    context.move_to(0, -size * 0.3)
    context.line_to(size * 0.32, size * 0.24)
    context.line_to(-size * 0.32, size * 0.24)
    context.close_path()
    context.set_source_rgba(*rgb(colour))
    context.fill_preserve()
    context.set_source_rgba(*rgb(INK, 0.8))
    context.set_line_width(1.5)
    context.stroke()
    return surface


def disc(size, top, bottom, edge):
    surface, context = canvas(size, size)
    for radius, source in ((size / 2, rgb(INK, 0.9)), (size / 2 - 1.5, rgb(edge))):
        context.arc(size / 2, size / 2, radius, 0, 2 * math.pi)
        context.set_source_rgba(*source)
        context.fill()
    context.arc(size / 2, size / 2, size / 2 - 4, 0, 2 * math.pi)
    context.set_source(vertical(top, bottom, size))
    context.fill()
    return surface


def over(below, above):
    """The second picture in the middle of the first."""
    context = cairo.Context(below)
    context.set_source_surface(above, (below.get_width() - above.get_width()) / 2,
                               (below.get_height() - above.get_height()) / 2)
    context.paint()
    return below


def glow(width, height, colour, radius=10, line=4):
    """An outline without a middle, for what is selected."""
    surface, context = canvas(width, height)
    for i in range(line, 0, -1):
        rounded(context, i, i, width - 2 * i, height - 2 * i, radius)
        context.set_source_rgba(*rgb(mix(colour, "#ffffff", 0.5 if i == line else 0), (i / line) ** 2))
        context.set_line_width(2)
        context.stroke()
    return surface


def component():
    """What the window system itself asks for by name."""
    atlas = Atlas("component", 256)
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
    return atlas


def skin():
    """Frames and buttons of the looks."""
    atlas = Atlas("skin", 512)
    atlas.add_frame("Panel", plate(96, 96, PANEL_TOP, PANEL_BOTTOM, GOLD, 14, 2), 20)
    atlas.add_frame("Card", plate(64, 64, "#33446b", "#25314f", "#5a6d99", 10, 1), 14)
    atlas.add_frame("Well", plate(48, 48, "#0d1322", "#151d33", "#46557c", 8, 1), 12)
    atlas.add_frame("WellActive", plate(48, 48, "#0d1322", "#1a2542", GOLD_LIGHT, 8, 1), 12)
    atlas.add_frame("Tip", plate(48, 48, "#1b2338", "#10162a", GOLD, 8, 1, alpha=0.94), 12)
    atlas.add_frame("Title", plate(96, 44, "#f3dc9c", "#c9a25a", GOLD_DARK, 12, 1, 0.2), 16)
    for state, top, bottom, edge in (("Normal", "#e0b25a", "#9c6a20", GOLD_LIGHT),
                                     ("Pushed", "#a87a2c", "#7a5016", GOLD),
                                     ("Disabled", "#596179", "#3c4459", "#7b849c")):
        atlas.add_frame("Button" + state, plate(72, 56, top, bottom, edge, 14, 2, 0.16), 18)
    for state, top, bottom, edge in (("Normal", "#31405f", "#202b46", "#5a6d99"),
                                     ("Selected", "#d9a94e", "#96651e", GOLD_LIGHT),
                                     ("Disabled", "#2a3144", "#1d2333", "#454e66")):
        atlas.add_frame("Tab" + state, plate(64, 48, top, bottom, edge, 10, 1, 0.08), 14)
    atlas.add("Checkbox", plate(36, 36, "#0d1322", "#1a2542", GOLD, 7, 1))
    atlas.add("CheckboxOn", over(plate(36, 36, "#0d1322", "#1a2542", GOLD, 7, 1), tick(28, "#7fe08a")))
    atlas.add("Radio", disc(36, "#0d1322", "#1a2542", GOLD))
    atlas.add("RadioOn", over(disc(36, "#0d1322", "#1a2542", GOLD), disc(20, GOLD_LIGHT, GOLD, GOLD_DARK)))
    atlas.add("Close", over(disc(44, "#a8443a", "#6d2019", GOLD_LIGHT), cross(26, "#ffffff")))
    atlas.add("ClosePushed", over(disc(44, "#7d2c24", "#4f140f", GOLD), cross(26, "#e8d5c0")))
    for name, quarter in (("Up", 0), ("Right", 1), ("Down", 2), ("Left", 3)):
        atlas.add("Arrow" + name, over(plate(32, 32, "#31405f", "#202b46", "#5a6d99", 6, 1),
                                       arrow(22, GOLD_LIGHT, quarter)))
    atlas.add_frame("Thumb", plate(16, 32, GOLD_LIGHT, GOLD, GOLD_DARK, 6, 1), 7)
    atlas.add_frame("Track", plate(16, 32, "#0d1322", "#151d33", "#2c3857", 6, 1), 7)
    atlas.add_frame("Bar", plate(48, 24, "#0d1322", "#151d33", GOLD, 9, 1), 10)
    atlas.add_frame("BarFill", plate(40, 18, "#62d8c3", "#1f8a7d", "#9df3e4", 7, 1, 0.2), 8)
    atlas.add_frame("BarFillRed", plate(40, 18, "#f08a6c", "#a33a24", "#ffc0a8", 7, 1, 0.2), 8)
    atlas.add_plain("Caret", solid(GOLD_LIGHT, size=4))
    atlas.add_plain("Selection", solid("#4a9df0", 0.45))
    atlas.add_plain("SelectionPale", solid("#8a97b5", 0.3))
    atlas.add_plain("Line", solid(GOLD, 0.5, 4))
    atlas.add_frame("CellSelected", glow(64, 64, GOLD_LIGHT), 16)
    atlas.add_frame("CellOver", glow(64, 64, "#8fc7ff"), 16)
    atlas.add("SwitchOn", over(plate(72, 36, "#3b9c8d", "#1d6a5e", "#9df3e4", 17, 1),
                               canvas(1, 1)[0]))
    atlas.add("SwitchOff", plate(72, 36, "#39425a", "#252c40", "#6f7a95", 17, 1))
    for name, x in (("SwitchOn", 54), ("SwitchOff", 18)):
        knob = next(surface for surface, parts in atlas.pictures if parts[0][0] == name)
        context = cairo.Context(knob)
        context.set_source_surface(disc(28, "#ffffff", "#c9cfdd", INK), x - 14, 4)
        context.paint()
    return atlas


def badge(size, camp, edge):
    surface = disc(size, mix(CAMPS[camp - 1], INK, 0.4), mix(CAMPS[camp - 1], INK, 0.75), edge)
    context = cairo.Context(surface)
    context.translate(size * 0.2, size * 0.2)
    context.scale(size * 0.6 / 72, size * 0.6 / 72)
    draw_item(context, WEAPONS[camp - 1], mix(CAMPS[camp - 1], "#ffffff", 0.4))
    return surface


def cells():
    """Frames of items and heroes by quality, and other pictures that the game's code names."""
    sets = {name: Atlas(name, 512) for name in
            ("newcontrol10", "newcontrol11", "newcontrol21", "newcontrol31", "newcontrol13", "newbutton1",
             "newbutton2", "newbattle11", "newcardback14", "maincontrol21", "showcup")}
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
        sets["newbutton1"].add(name, plate(96, 32, mix(colour, "#ffffff", 0.2), mix(colour, INK, 0.4),
                                           colour, 8, 1, 0.2))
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
        sets["newbattle11"].add("cardbb" + name, plate(132, 180, mix(colour, NIGHT, 0.55),
                                                       mix(colour, INK, 0.8), colour, 12, 3))
    sets["newcardback14"].add("cardbbjewel", plate(132, 180, mix(QUALITY[6], NIGHT, 0.5),
                                                   mix(QUALITY[0], INK, 0.7), QUALITY[6], 12, 3))
    for camp in range(1, 7):
        sets["newbattle11"].add("camp%d" % camp, badge(40, camp, GOLD_DARK))
        sets["newcontrol13"].add("camp%dselected" % camp, badge(64, camp, GOLD_LIGHT))
        sets["newcontrol13"].add("camp%dbig" % camp, badge(96, camp, GOLD))
    for level in range(1, 10):
        sets["newbutton1"].add("level%d" % level, label(disc(34, "#31405f", "#1a2340", GOLD), "+%d" % level, 15))
    sets["newbutton1"].add("levelup", label(disc(34, "#a8443a", "#6d2019", GOLD_LIGHT), "MAX", 10))
    for prefix, colour in zip(("lv", "lan", "zi", "cheng", "jin", "jewel"), QUALITY[1:]):
        for grade in range(1, 5):
            sets["maincontrol21"].add("%s%dnew" % (prefix, grade),
                                      label(plate(52, 26, mix(colour, INK, 0.3), mix(colour, INK, 0.6), colour, 8, 1),
                                            "+%d" % grade, 15))
    sets["newcontrol10"].add("unlock", plate(84, 84, "#202b46", "#121a2e", "#46557c", 12, 2))
    sets["newcontrol10"].add("lock", plate(84, 84, "#1a1f2e", "#10131d", "#3a4257", 12, 2))
    for part in (1, 2, 3):
        sets["newcontrol10"].add_plain("RoleBack_%d" % part, solid(GOLD, 0.22, 16))
    sets["newbutton2"].add("star", star(32, "#ffd34d"))
    sets["newbutton2"].add("starhui", star(32, "#5a6378"))
    return [atlas for atlas in sets.values() if atlas.pictures]


def atlases():
    return [component(), skin()] + cells()
