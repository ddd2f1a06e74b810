"""The opening story's pictures."""

import math
import random

import cairo

from draw import canvas, mix, rgb, vertical
from scenes import castle, landscape, ridge

SIZE = 320, 480  # shown twice as large


def water(context, top, light, dark):
    width, height = SIZE
    context.rectangle(0, top, width, height - top)
    context.set_source(vertical(light, dark, height))
    context.fill()
    chance = random.Random(top)
    for _ in range(70):
        y = chance.uniform(top + 4, height)
        length = (y - top) * 0.25 + 6
        context.rectangle(chance.uniform(-20, width), y, length, 1)
        context.set_source_rgba(1, 1, 1, chance.uniform(0.05, 0.3))
        context.fill()


def city_on_the_lake():
    surface = landscape(*SIZE, 0, False)
    context = cairo.Context(surface)
    castle(context, 118, 330, 84, "#1a2136")
    water(context, 345, "#7d6a6a", "#101a30")
    return surface


def night_of_the_water():
    width, height = SIZE
    surface, context = canvas(width, height)
    context.set_source(vertical("#070b18", "#2a3a5a", height))
    context.paint()
    castle(context, 110, 290, 100, "#05070e")
    for layer in range(6):
        ridge(context, width, height, 290 + layer * 34, 46, 40 + layer, mix("#4d6c93", "#060a14", layer / 6))
    return surface


def grey_tide():
    width, height = SIZE
    surface, context = canvas(width, height)
    context.set_source(vertical("#3c4450", "#b9bfc4", height))
    context.paint()
    for layer in range(4):
        ridge(context, width, height, 200 + layer * 30, 60, 60 + layer, mix("#a4abb2", "#6d757f", layer / 4))
    chance = random.Random(5)
    for row in range(3):
        scale, shade = 0.6 + row * 0.35, mix("#7b838d", "#1d222b", (row + 1) / 3)
        for x in range(-10, width + 20, int(44 * scale)):
            left, top = x + chance.uniform(-6, 6), 250 + row * 46 + chance.uniform(-6, 6)
            context.set_source_rgba(*rgb(shade))
            context.arc(left, top, 7 * scale, 0, 2 * math.pi)
            context.rectangle(left - 9 * scale, top + 6 * scale, 18 * scale, 90)
            context.rectangle(left + 11 * scale, top - 34 * scale, 2, 120)
            context.fill()
            context.set_source_rgba(0.85, 0.95, 1, 0.9)
            for eye in (-2.5, 2.5):
                context.arc(left + eye * scale, top, 1.1 * scale, 0, 2 * math.pi)
                context.fill()
    mist = cairo.LinearGradient(0, 300, 0, height)
    mist.add_color_stop_rgba(0, 0.75, 0.78, 0.8, 0)
    mist.add_color_stop_rgba(1, 0.16, 0.18, 0.22, 1)
    context.set_source(mist)
    context.paint()
    return surface


def dark():
    width, height = SIZE
    surface, context = canvas(width, height)
    glow = cairo.RadialGradient(width / 2, height / 2, 0, width / 2, height / 2, height * 0.6)
    glow.add_color_stop_rgba(0, *rgb("#26304e"))
    glow.add_color_stop_rgba(1, *rgb("#05070d"))
    context.set_source(glow)
    context.paint()
    return surface


def build(art):
    art.picture("maincontrol7", "back1", city_on_the_lake())
    art.picture("maincontrol7", "blackback", dark())
    art.picture("maincontrol9", "back2", night_of_the_water())
    art.picture("maincontrol10", "back3", grey_tide())
