"""Small pictures, each made by one call: marks, glyphs, round icons, words, badges and banners."""

import math

import cairo

from draw import GOLD, GOLD_LIGHT, INK, canvas, label, mix, plate, rgb, rounded, vertical

RED, GREEN, BLUE, PURPLE, AMBER, TEAL = "#b8473a", "#3f9152", "#3f6cb8", "#7d52b0", "#b9782a", "#2b8a8c"

# Outlines in a square of 24, with ";" between them: the corners of a polygon, or centre and radius
# of a circle. One that begins with "-" is cut out of those before it.
GLYPHS = {
    "home": "12 2 23 12 20 12 20 22 4 22 4 12 1 12; -10 14 14 14 14 22 10 22",
    "sword": "22 2 21 7 11 17 7 13 17 3; 4 11 13 20 11 22 2 13; 6 16 8 18 4 22 2 20",
    "shield": "12 1 21 4 21 13 18 19 12 23 6 19 3 13 3 4; -11 5 13 5 13 19 11 19; -7 9 17 9 17 11 7 11",
    "flag": "3 1 6 1 6 23 3 23; 6 3 22 3 18 8 22 13 6 13",
    "crown": "1 6 7 12 12 3 17 12 23 6 20 18 4 18; 4 19.5 20 19.5 20 22 4 22",
    "cup": "6 2 18 2 18 4 23 4 21 11 17 12 14 15 14 19 18 22 6 22 10 19 10 15 7 12 3 11 1 4 6 4;"
           "-3.5 6 6 6 6 9.5 4.5 9; -20.5 6 18 6 18 9.5 19.5 9",
    "star": "12 1 15.2 8.4 23 9 17 14.2 19 22 12 17.8 5 22 7 14.2 1 9 8.8 8.4",
    "heart": "7 8.5 5.5; 17 8.5 5.5; 2.6 11.9 12 7 21.4 11.9 12 22",
    "bolt": "15 1 4 14 11 14 9 23 20 9 13 9",
    "mail": "1 4 23 4 23 20 1 20; -1 5 12 13 23 5 23 7 12 15 1 7",
    "chat": "2 3 22 3 22 17 11 17 5 22 6 17 2 17; -7 10 1.5; -12 10 1.5; -17 10 1.5",
    "person": "12 7 5; 3 22 4 16 9 13 15 13 20 16 21 22",
    "people": "8 8 4; 17.5 9 3.2; 0.5 21 1.5 15.5 5.5 13 10.5 13 14.5 15.5 15.5 21; 16.8 21 15.8 13.5 22.5 15 23.5 21",
    "bag": "8 1 16 1 14 6 10 6; 12 15 8.2; -12 15 3.4; 12 15 1.8",
    "gift": "2 7 22 7 22 11 2 11; 3.5 12 20.5 12 20.5 22 3.5 22; 12 7 5 5 7 1; 12 7 19 5 17 1; -11 7 13 7 13 22 11 22",
    "chest": "5 4 19 4 22 11 2 11; 2 12.5 22 12.5 22 21 2 21; -9 8 15 8 15 16 9 16; 10.5 9.5 13.5 9.5 13.5 14.5 10.5 14.5",
    "book": "1 4 7 3 11 5 11 21 7 19 1 20; 23 4 17 3 13 5 13 21 17 19 23 20",
    "map": "1 5 7.5 2 7.5 19 1 22; 9 2 15 5 15 22 9 19; 16.5 5 23 2 23 19 16.5 22",
    "clock": "12 12 11; -12 12 8.5; 11 5 13 5 13 11.5 17.5 14.5 16.4 16.2 11 12.6",
    "calendar": "2 4 22 4 22 22 2 22; 6 1 9 1 9 4 6 4; 15 1 18 1 18 4 15 4; -4 9 20 9 20 20 4 20; 12 13 18 13 18 18 12 18",
    "gear": "12 12 8.5; 10 1 14 1 14 23 10 23; 1 10 23 10 23 14 1 14; 5.6 2.8 21.2 18.4 18.4 21.2 2.8 5.6;"
            "18.4 2.8 21.2 5.6 5.6 21.2 2.8 18.4; -12 12 3.8",
    "wheel": "12 12 11; -12 12 8.5; 11 2 13 2 13 22 11 22; 2 11 22 11 22 13 2 13; 6 4.6 19.4 18 18 19.4 4.6 6;"
             "18 4.6 19.4 6 6 19.4 4.6 18; 12 12 3.5",
    "lock": "12 8 6.5; -12 8 3.8; 3.5 10 20.5 10 20.5 22 3.5 22; -12 15 2; -11 15 13 15 13 19.5 11 19.5",
    "gem": "6 3 18 3 23 9 12 22 1 9; -1 8.5 23 8.5 23 9.7 1 9.7",
    "flame": "12 1 19.3 12 4.7 12 7 6 9.5 9; 12 15 7.9; -12 12 15 18 12 21 9 18",
    "eye": "0.5 12 6 6 12 4.5 18 6 23.5 12 18 18 12 19.5 6 18; -12 12 5.2; 12 12 3",
    "target": "12 12 11; -12 12 8.5; 12 12 6; -12 12 3.8; 12 12 1.8",
    "skull": "12 10 9; 7 16 17 16 17 22 7 22; -8.3 11 2.5; -15.7 11 2.5; -12 14 13.5 17 10.5 17",
    "hammer": "10 4 14 1 23 10 19 14; 12 9 15 12 4 23 1 20",
    "horseshoe": "12 10 9; 3.5 13 20.5 13 17 22 7 22; -12 10 4.6; -8 12 16 12 13.5 23 10.5 23",
    "bowl": "1 11 23 11 20 18 16 20 16 22 8 22 8 20 4 18; 6 3 8 3 8 9 6 9; 11 1 13 1 13 9 11 9; 16 3 18 3 18 9 16 9",
    "swap": "1 6 15 6 15 2 22 7.5 15 13 15 9 1 9; 23 15 9 15 9 11 2 16.5 9 22 9 18 23 18",
    "up": "12 1 22 12 16 12 16 22 8 22 8 12 2 12",
    "plus": "9.5 3 14.5 3 14.5 21 9.5 21; 3 9.5 21 9.5 21 14.5 3 14.5",
    "minus": "3 9.5 21 9.5 21 14.5 3 14.5",
}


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
    """An arrow. The quarters 0 to 3 are up, right, down and left."""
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
    """Draws the second picture in the middle of the first."""
    context = cairo.Context(below)
    context.set_source_surface(above, (below.get_width() - above.get_width()) / 2,
                               (below.get_height() - above.get_height()) / 2)
    context.paint()
    return below


def glow(width, height, colour, radius=10, line=4):
    """An outline without a middle, which marks what is selected."""
    surface, context = canvas(width, height)
    for i in range(line, 0, -1):
        rounded(context, i, i, width - 2 * i, height - 2 * i, radius)
        context.set_source_rgba(*rgb(mix(colour, "#ffffff", 0.5 if i == line else 0), (i / line) ** 2))
        context.set_line_width(2)
        context.stroke()
    return surface


def glyph(name, size, colour=GOLD_LIGHT):
    """One of GLYPHS, without a ground."""
    surface, context = canvas(size, size)
    context.scale(size / 24, size / 24)
    context.set_source(vertical(mix(colour, "#ffffff", 0.55), colour, 24))
    for outline in map(str.strip, GLYPHS[name].split(";")):
        context.set_operator(cairo.OPERATOR_CLEAR if outline.startswith("-") else cairo.OPERATOR_OVER)
        numbers = [float(number) for number in outline.lstrip("-").split()]
        if len(numbers) == 3:
            context.arc(*numbers, 0, 2 * math.pi)
        else:
            for corner in zip(numbers[::2], numbers[1::2]):
                context.line_to(*corner)
        context.fill()
    return surface


def round_icon(sign, colour=BLUE, size=72):
    """A glyph, or a letter or two, on a disc with a golden rim."""
    ground = disc(size, colour, mix(colour, INK, 0.6), GOLD)
    return over(ground, glyph(sign, int(size * 0.56))) if sign in GLYPHS else label(ground, sign, size * 0.42)


def coin(size, colour, sign="star"):
    return over(disc(size, mix(colour, "#ffffff", 0.45), colour, mix(colour, INK, 0.2)),
                glyph(sign, size // 2, mix(colour, INK, 0.6)))


def words(text, size=32, colour=GOLD_LIGHT):
    """A text in a picture of its width, twice as high as its size."""
    return label(canvas(int(size * 0.75 * len(text)) + 24, size * 2)[0], text, size, colour)


def badge(text, colour=RED, width=72, height=28):
    """A word on a small plate: "New", "VIP 3"."""
    return label(plate(width, height, colour, mix(colour, INK, 0.45), GOLD, 8, 1), text, height * 0.55)


def banner(text, colour=RED, width=400, height=72):
    """A ribbon with words on it."""
    surface, context = canvas(width, height)
    notch = height * 0.35
    for corner in ((2, 3), (width - 2, 3), (width - notch, height / 2), (width - 2, height - 3), (2, height - 3),
                   (notch, height / 2)):
        context.line_to(*corner)
    context.close_path()
    context.set_source(vertical(colour, mix(colour, INK, 0.55), height))
    context.fill_preserve()
    context.set_source_rgba(*rgb(GOLD))
    context.set_line_width(3)
    context.stroke()
    return label(surface, text, height * 0.46, GOLD_LIGHT)
