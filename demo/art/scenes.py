"""The large pictures: backgrounds, loading screens and the margins beside the game."""

import math
import random

import cairo
from PIL import Image

from draw import GOLD_LIGHT, canvas, label, mix, rgb

# For each pair of camps: sky above and at the horizon, the nearest ridge.
MOODS = [("#16233f", "#d98d57", "#0c1526"), ("#0f2d33", "#9fc7a0", "#081a1c"), ("#24183f", "#c76f8e", "#120b22")]
# The margins beside the game continue its bars. Width, height, and the colours from the top or the left.
MARGINS = {"top": (640, 160, "#070b16", "#1c2747"), "bottom": (640, 160, "#0d1324", "#04060c"),
           "left": (160, 960, "#04060c", "#0c1526"), "right": (160, 960, "#0c1526", "#04060c")}


def ridge(context, width, height, base, rise, seed, colour):
    """A mountain line of a few waves that fit the width."""
    chance = random.Random(seed)
    waves = [(chance.uniform(1, 3) * 2 ** n, chance.uniform(0, 7), rise / 1.8 ** n) for n in range(5)]
    context.move_to(0, height)
    for x in range(0, width + 8, 8):
        context.line_to(x, base - sum(size * abs(math.sin(x / width * turns + start)) for turns, start, size in waves))
    context.line_to(width, height)
    context.close_path()
    context.set_source_rgba(*rgb(colour))
    context.fill()


def castle(context, x, y, size, colour):
    context.set_source_rgba(*rgb(colour))
    for left, width, height in ((0, 1, 0.45), (-0.12, 0.26, 0.8), (0.86, 0.26, 0.72), (0.34, 0.32, 1.05)):
        context.rectangle(x + left * size, y - height * size, width * size, height * size + size)
        context.fill()
        context.move_to(x + (left - 0.04) * size, y - height * size)
        context.line_to(x + (left + width / 2) * size, y - (height + width * 1.3) * size)
        context.line_to(x + (left + width + 0.04) * size, y - height * size)
        context.fill()
    context.set_source_rgba(*rgb("#ffd98a", 0.85))
    for left, height in ((0.46, 0.8), (0.0, 0.55), (0.95, 0.5), (0.3, 0.2), (0.66, 0.2)):
        context.rectangle(x + left * size, y - height * size, size * 0.05, size * 0.09)
        context.fill()


def landscape(width, height, mood=0, with_castle=True, with_moon=True):
    sky, horizon, near = MOODS[mood]
    surface, context = canvas(width, height)
    gradient = cairo.LinearGradient(0, 0, 0, height * 0.7)
    gradient.add_color_stop_rgba(0, *rgb(sky))
    gradient.add_color_stop_rgba(0.65, *rgb(mix(sky, horizon, 0.55)))
    gradient.add_color_stop_rgba(1, *rgb(horizon))
    context.set_source(gradient)
    context.paint()

    chance = random.Random(mood)
    for _ in range(90):
        context.arc(chance.uniform(0, width), chance.uniform(0, height * 0.4), chance.uniform(0.5, 1.6), 0, 7)
        context.set_source_rgba(1, 1, 1, chance.uniform(0.2, 0.9))
        context.fill()
    moon = cairo.RadialGradient(width * 0.74, height * 0.2, 0, width * 0.74, height * 0.2, width * 0.3)
    for stop, alpha in ((0, 1), (0.2, 1), (0.23, 0.35), (1, 0)):
        moon.add_color_stop_rgba(stop, *rgb("#fff1cf", alpha))
    context.set_source(moon)
    context.paint_with_alpha(with_moon)

    for layer in range(5):
        depth = layer / 4
        ridge(context, width, height, height * (0.62 + 0.09 * layer), height * 0.1, 10 * mood + layer,
              mix(mix(horizon, sky, 0.35), near, depth ** 0.7))
        if layer == 2 and with_castle:
            castle(context, width * 0.24, height * 0.66, min(width, height) * 0.2, mix(near, horizon, 0.16))
    return surface


def behind_pages(mood):
    """The background of pages. It has nothing bright, since texts stand on it."""
    surface = landscape(640, 960, mood, with_castle=False, with_moon=False)
    context = cairo.Context(surface)
    context.set_source_rgba(*rgb("#0b1122", 0.55))
    context.paint()
    return surface


def title(surface, y):
    return label(surface, "DRAVEL", surface.get_width() * 0.17, GOLD_LIGHT, y=y)


def margin(width, height, start, end):
    """A margin beside the game, for screens of another shape."""
    surface, context = canvas(width, height)
    gradient = cairo.LinearGradient(0, 0, *((width, 0) if width < height else (0, height)))
    gradient.add_color_stop_rgba(0, *rgb(start))
    gradient.add_color_stop_rgba(1, *rgb(end))
    context.set_source(gradient)
    context.paint()
    return surface


def write_jpeg(surface, path):
    surface.flush()
    size = surface.get_width(), surface.get_height()
    picture = Image.frombuffer("RGBA", size, bytes(surface.get_data()), "raw", "BGRA", 0, 1)
    path.parent.mkdir(parents=True, exist_ok=True)
    picture.convert("RGB").save(path, quality=88)


def build(art):
    folder = art.folder("image")
    for number, _ in enumerate(MOODS, 1):
        for side, shape in MARGINS.items():
            write_jpeg(margin(*shape), folder / ("%s%d.jpg" % (side, number)))
        write_jpeg(behind_pages(number - 1), folder / ("ui%d.jpg" % number))
    art.picture("backdrop", "ui", behind_pages(0))  # for demo/preview
    write_jpeg(landscape(640, 960), folder / "ui.jpg")
    write_jpeg(landscape(640, 960, 1), folder / "bigback.jpg")
    write_jpeg(landscape(640, 960, 2), folder / "bigback2.jpg")
    for name, width, height in (("dravel", 640, 960), ("pad", 768, 1024), ("ip5", 640, 1136)):
        write_jpeg(title(landscape(width, height), height * 0.3), folder / "login" / (name + ".jpg"))
