"""The frame of the home screen's carousel, and the poster that stands among its heroes."""

import math

import cairo

from draw import GOLD, GOLD_LIGHT, INK, canvas, label, rgb, rounded, vertical
from shapes import RED, banner, coin, over, round_icon


def frame(width=640, height=448, rule=440):
    """The frame: dark at the sides, behind the buttons, and at the foot, which ends in a golden rule."""
    surface, context = canvas(width, height)
    sides = cairo.LinearGradient(0, 0, width, 0)
    for stop, alpha in ((0, 0.7), (0.24, 0), (0.76, 0), (1, 0.7)):
        sides.add_color_stop_rgba(stop, *rgb(INK, alpha))
    foot = cairo.LinearGradient(0, rule - 70, 0, rule)
    foot.add_color_stop_rgba(0, *rgb(INK, 0))
    foot.add_color_stop_rgba(1, *rgb(INK, 0.9))
    for shade in (sides, foot):
        context.rectangle(0, 0, width, rule)
        context.set_source(shade)
        context.fill()
    gold = cairo.LinearGradient(0, 0, width, 0)
    for stop, alpha in ((0, 0.15), (0.5, 1), (1, 0.15)):
        gold.add_color_stop_rgba(stop, *rgb(GOLD, alpha))
    context.rectangle(0, rule - 2, width, 2)
    context.set_source(gold)
    context.fill()
    return surface


def poster(width=330, height=420):
    """A gift in rays of light, with coins around it."""
    surface, context = canvas(width, height)
    rounded(context, 12, 34, width - 24, height - 68, 18)
    context.set_source(vertical("#8c2f3a", "#2b1238", height))
    context.fill_preserve()
    context.set_source_rgba(*rgb(GOLD))
    context.set_line_width(3)
    context.stroke_preserve()
    context.clip()
    x, y = width / 2, height / 2
    light = cairo.RadialGradient(x, y, 40, x, y, 220)
    light.add_color_stop_rgba(0, *rgb(GOLD_LIGHT, 0.55))
    light.add_color_stop_rgba(1, *rgb(GOLD_LIGHT, 0))
    for ray in range(14):
        context.move_to(x, y)
        context.arc(x, y, height, ray * math.tau / 14, (ray + 0.5) * math.tau / 14)
    context.set_source(light)
    context.fill()
    context.reset_clip()
    for left, top, size in ((44, 150, 40), (250, 138, 32), (58, 256, 28), (240, 244, 46)):
        context.set_source_surface(coin(size, "#f0b929"), left, top)
        context.paint()
    context.set_source_surface(banner("Festival", RED, width, 72), 0, 48)
    context.paint()
    return label(over(surface, round_icon("gift", RED, 140)), "Gifts every day", 28, y=338)


def build(art):
    art.picture("home", "frame", frame())
    art.picture("ad", 0, poster())
