"""The campaign's road and its signposts, and the rows and sides of the Ladder and the wars."""

import math
import random

import cairo

from draw import GOLD, INK, canvas, mix, plate, rgb
from icons import polygon
from shapes import AMBER, BLUE, GREEN, PURPLE, RED, banner, glow, glyph, round_icon, star

STRIP = 608, 160  # a battle's row
PITCH = 158       # each row overlaps the one above
BATTLES = 9
# Where the road crosses each row, from the top: 100 to the right of the place that the tables give it.
ROAD = [140, 290, 430, 350, 210, 120, 260, 400, 480]
# Ground and trees of the six maps.
LANDS = [("#4a5a34", "#27401f"), ("#5c4a32", "#3a3a1c"), ("#44606c", "#1f3f46"), ("#37503f", "#1a3028"),
         ("#54445e", "#2e2440"), ("#3c5a5a", "#1c3838")]
CAMPSITE = "#46533a"  # the ground that every map begins with, at its foot
# By kind of battle.
SIGNPOSTS = {"": ("sword", BLUE), "2": ("chest", AMBER), "3": ("skull", RED), "4": ("crown", PURPLE)}


def pave(context):
    for width, colour in ((46, mix(CAMPSITE, INK, 0.35)), (36, mix(CAMPSITE, "#d9bd86", 0.55))):
        context.set_line_width(width)
        context.set_source_rgba(*rgb(colour))
        context.stroke_preserve()
    context.set_line_width(110)  # trees stay outside this width


def add_road(context):
    stops = [(x, (row + 0.5) * PITCH) for row, x in enumerate([ROAD[0], *ROAD, ROAD[-1]], -1)]
    context.move_to(*stops[0])
    for (x, y), (next_x, next_y) in zip(stops, stops[1:]):
        context.curve_to(x, y + 90, next_x, next_y - 90, next_x, next_y)
    pave(context)


def add_tree(context, x, y, size, colour):
    for tier in range(3):
        half, base = size * (0.5 - 0.11 * tier), y - size * 0.32 * tier
        for corner in ((x - half, base), (x + half, base), (x, base - size * 0.6)):
            context.line_to(*corner)
        context.set_source_rgba(*rgb(mix(colour, "#ffffff", 0.05 * tier)))
        context.fill()


def land(number):
    """A whole map, which is cut into the rows."""
    ground, trees = LANDS[number]
    width, height = STRIP[0], STRIP[1] + PITCH * (BATTLES - 1)
    surface, context = canvas(width, height)
    context.set_source_rgba(*rgb(ground))
    context.paint()
    chance = random.Random(number)
    for _ in range(160):
        context.arc(chance.uniform(0, width), chance.uniform(0, height), chance.uniform(20, 70), 0, 7)
        context.set_source_rgba(*rgb(chance.choice([INK, "#ffffff"]), 0.025))
        context.fill()
    foot = cairo.LinearGradient(0, height - 1.5 * STRIP[1], 0, height - 8)
    for share in (0, 1):
        foot.add_color_stop_rgba(share, *rgb(CAMPSITE, share))
    context.set_source(foot)
    context.paint()
    add_road(context)
    places = [(chance.uniform(0, width), y) for y in range(0, height, 5)]
    places = [(x, y) for x, y in places if not context.in_stroke(x, y - 16)]
    context.new_path()
    for x, y in places:
        add_tree(context, x, y, chance.uniform(26, 44), trees)
    return surface


def add_tent(context, x, y, size, colour):
    polygon(context, colour, (x - size * 0.7, y), (x, y - size), (x + size * 0.7, y))
    polygon(context, mix(colour, INK, 0.7), (x - size * 0.18, y), (x, y - size * 0.55), (x + size * 0.18, y))
    polygon(context, GOLD, (x, y - size), (x, y - size - 22), (x + 22, y - size - 15), (x + 2, y - size - 9))


def add_fire(context, x, y):
    light = cairo.RadialGradient(x, y, 0, x, y, 70)
    for place, alpha in ((0, 0.45), (1, 0)):
        light.add_color_stop_rgba(place, *rgb("#ffb347", alpha))
    context.set_source(light)
    context.paint()
    polygon(context, "#5b3a22", (x - 24, y + 10), (x + 24, y + 10), (x + 20, y + 19), (x - 20, y + 19))
    context.set_source_surface(glyph("flame", 44, "#f0703c"), x - 22, y - 28)
    context.paint()


def approach():
    """The ground below the first battle, seen while there are few rows: the camp, and the road from it.

    The third row ends at 480, so nothing but the road and whole trees lies across that line."""
    trees, fire = "#26391f", (270, 552)
    width, height, scale = STRIP[0], 594, 0.8  # it fits a texture of 512
    surface, context = canvas(round(width * scale), round(height * scale))
    context.scale(scale, scale)
    context.set_source_rgba(*rgb(CAMPSITE))
    context.paint()
    context.move_to(ROAD[-1], -20)
    context.line_to(ROAD[-1], fire[1] - 60)
    context.curve_to(ROAD[-1], fire[1], 400, fire[1] + 10, fire[0], fire[1] + 10)
    pave(context)
    chance = random.Random(0)
    # No tree stands where the last of the rows may end.
    places = [(chance.uniform(0, width), y) for y in range(0, height + 40, 3) if y % PITCH > 54]
    places = [(x, y) for x, y in places
              if not context.in_stroke(x, y - 16) and math.hypot((x - fire[0]) * 0.7, y - 16 - fire[1]) > 150]
    context.new_path()
    for x, y in places:
        add_tree(context, x, y, chance.uniform(26, 44), trees)
    context.set_line_join(cairo.LINE_JOIN_ROUND)
    for x, y, size, colour in ((185, 578, 70, RED), (350, 560, 50, "#d8c79c"), (100, 586, 54, BLUE)):
        add_tent(context, x, y, size, colour)
    add_fire(context, *fire)
    return surface


def add_maps(art):
    art.imageset("approach").add_plain("camp", approach())
    for number in range(len(LANDS)):
        whole = land(number)
        pair, second = divmod(number, 2)
        for row in range(1, BATTLES + 1):
            strip, context = canvas(*STRIP)
            context.set_source_surface(whole, 0, -(row - 1) * PITCH)
            context.paint()
            sheet = 3 * pair + second + (row > (3 if second else 6))
            art.imageset(f"fubenimg{sheet}").add_plain(f"{number + 1}p{row}", strip)


def add_results(art):
    art.picture("results", "victory", banner("Victory"))
    art.picture("results", "defeat", banner("Defeat", "#59627a"))
    art.picture("results", "star", star(72, "#ffd34d"))
    art.picture("results", "nostar", star(72, "#39425a"))


def build(art):
    add_maps(art)
    add_results(art)
    art.picture("newcontrol11", "nextbattle", glow(104, 104, "#ffe9a8", 48, 5))
    for kind, (sign, colour) in SIGNPOSTS.items():
        art.picture("newcontrol11", f"ditubiao{kind}", round_icon(sign, colour, 88))
        # The next battle, which is not won yet; those after it are not shown.
        art.picture("newcontrol11", f"ditubiao{kind}lock", round_icon(sign, "#e8891a", 88))
    for imageset in ("newcontrol10", "newcontrol20", "newcontrol30"):
        art.picture(imageset, "qianshi", plate(608, 116, "#54452f", "#2f2a2c", GOLD, 10, 1))
        art.picture(imageset, "CreateCopyLvItem", plate(608, 116, "#2c5560", "#1d3547", "#62d8c3", 10, 1))
    for name, colour in (("Zchulight", RED), ("Zhanlight", BLUE), ("Zqunlight", GREEN)):
        art.picture("newbattle11", name, round_icon("flag", colour, 64))
