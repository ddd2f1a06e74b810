"""A map: a meadow with a pond, a path, trees that sway, lanterns, a flag, a fire and a fountain."""

import math
import random

import cairo

from draw import INK, canvas, mix, rgb
from icons import disc, outline, polygon

WIDTH, HEIGHT, TILE = 2560, 1536, 512
POND = (1280, 512, 640, 384)  # left, top and size, in whole cells of water
GRASS, SAND = "#5f8f3e", "#c9ac74"


# --- The ground

def dabs(context, chance, count, area, colours, size):
    left, top, width, height = area
    for _ in range(count):
        x, y, radius = left + chance.uniform(0, width), top + chance.uniform(0, height), chance.uniform(*size)
        context.save()
        context.translate(x, y)
        context.scale(1, 0.5)  # seen from above and from the side
        light = cairo.RadialGradient(0, 0, 0, 0, 0, radius)
        colour = chance.choice(colours)
        light.add_color_stop_rgba(0, *rgb(colour, 0.35))
        light.add_color_stop_rgba(1, *rgb(colour, 0))
        context.set_source(light)
        context.arc(0, 0, radius, 0, 7)
        context.fill()
        context.restore()


def pond_line(context, grow=0):
    left, top, width, height = POND
    context.save()
    context.translate(left + width / 2, top + height / 2)
    for step in range(72):
        angle = step / 72 * 2 * math.pi
        reach = 0.86 + 0.07 * math.sin(3 * angle + 1) + 0.05 * math.sin(5 * angle)
        context.line_to((width / 2 * reach + grow) * math.cos(angle), (height / 2 * reach + grow) * math.sin(angle))
    context.close_path()
    context.restore()


def path_line(context):
    context.move_to(-20, 980)
    context.curve_to(500, 1120, 900, 860, 1240, 980)
    context.curve_to(1600, 1110, 2100, 900, WIDTH + 20, 1180)


def ground():
    surface, context = canvas(WIDTH, HEIGHT)
    chance = random.Random(7)
    context.set_source_rgba(*rgb(GRASS))
    context.paint()
    whole = (0, 0, WIDTH, HEIGHT)
    dabs(context, chance, 500, whole, ["#7fae4e", "#4b7a35", "#6d9a3c", "#8db85a"], (60, 220))
    for width, colour, alpha in ((96, "#7d8a45", 0.5), (76, SAND, 0.75), (56, "#d8be88", 0.8)):
        path_line(context)
        context.set_line_width(width)
        context.set_source_rgba(*rgb(colour, alpha))
        context.stroke()
    for grow, colour in ((34, "#8a9a50"), (22, SAND), (8, "#a88d5c")):
        pond_line(context, grow)
        context.set_source_rgba(*rgb(colour, 0.7))
        context.fill()
    context.set_line_cap(cairo.LINE_CAP_ROUND)
    for _ in range(9000):  # blades of grass, and some flowers
        x, y = chance.uniform(0, WIDTH), chance.uniform(0, HEIGHT)
        context.move_to(x, y)
        context.line_to(x + chance.uniform(-4, 4), y - chance.uniform(4, 10))
        context.set_line_width(1.5)
        context.set_source_rgba(*rgb(chance.choice(["#a6cf6a", "#3f6b2d"]), 0.5))
        context.stroke()
        if chance.random() < 0.04:
            context.arc(x, y, 2.5, 0, 7)
            context.set_source_rgba(*rgb(chance.choice(["#ffffff", "#f6d343", "#ff8fa3"])))
            context.fill()
    return surface


def cut(surface, left, top, width, height):
    part, context = canvas(width, height)
    context.set_source_surface(surface, -left, -top)
    context.paint()
    return part, context


def bank(surface):
    """The ground around the pond once more. It covers the square edges of the water."""
    part, context = cut(surface, *POND)
    context.translate(-POND[0], -POND[1])
    context.set_operator(cairo.OPERATOR_DEST_OUT)
    for grow, alpha in ((8, 0.3), (4, 0.5), (0, 1)):
        pond_line(context, grow)
        context.set_source_rgba(0, 0, 0, alpha)
        context.fill()
    return part


# --- The objects on the ground

def shadow(context, x, y, width):
    context.save()
    context.translate(x, y)
    context.scale(1, 0.3)
    dark = cairo.RadialGradient(0, 0, 0, 0, 0, width)
    dark.add_color_stop_rgba(0, 0, 0, 0, 0.45)
    dark.add_color_stop_rgba(1, 0, 0, 0, 0)
    context.set_source(dark)
    context.arc(0, 0, width, 0, 7)
    context.fill()
    context.restore()


def trunk():
    surface, context = canvas(128, 128)
    shadow(context, 64, 112, 60)
    polygon(context, "#6b4a2c", (54, 0), (74, 0), (76, 90), (90, 114), (64, 108), (38, 114), (52, 90))
    return surface


def crown(colour, seed):
    surface, context = canvas(220, 190)
    chance = random.Random(seed)
    leaves = [(110 + 70 * math.cos(a) * r, 95 + 55 * math.sin(a) * r, 34 + 10 * (1 - r))
              for a, r in ((chance.uniform(0, 7), chance.uniform(0.3, 1)) for _ in range(22))]
    for x, y, radius in leaves:
        disc(context, x, y, radius, mix(colour, INK, 0.35))
    for x, y, radius in sorted(leaves, key=lambda leaf: -leaf[1]):
        light = cairo.RadialGradient(x - 8, y - 12, 0, x, y, radius)
        light.add_color_stop_rgba(0, *rgb(mix(colour, "#f4ffc0", 0.4)))
        light.add_color_stop_rgba(1, *rgb(colour, 0.1))
        context.set_source(light)
        context.arc(x, y - 3, radius - 2, 0, 7)
        context.fill()
    return surface


def cottage():
    surface, context = canvas(300, 260)
    shadow(context, 150, 236, 150)
    polygon(context, "#e9d9b4", (50, 120), (250, 120), (250, 236), (50, 236))
    for x in (52, 146, 240):
        polygon(context, "#7a5231", (x, 120), (x + 8, 120), (x + 8, 236), (x, 236))
    polygon(context, "#a4452f", (24, 130), (80, 30), (220, 30), (276, 130))
    for y in (55, 80, 105):
        context.move_to(80 - (y - 30) * 0.56, y)
        context.line_to(220 + (y - 30) * 0.56, y)
        context.set_source_rgba(*rgb("#6f2a1c"))
        context.set_line_width(2)
        context.stroke()
    polygon(context, "#5b3a22", (170, 166), (206, 166), (206, 236), (170, 236))
    polygon(context, "#ffe08a", (80, 156), (122, 156), (122, 194), (80, 194))
    return surface


def rock():
    surface, context = canvas(90, 64)
    shadow(context, 45, 54, 44)
    polygon(context, "#8d8f98", (8, 52), (20, 20), (46, 6), (74, 22), (84, 52), (46, 60))
    polygon(context, "#b4b7c0", (22, 22), (46, 8), (70, 24), (44, 32))
    return surface


def post(height, colour):
    surface, context = canvas(32, height)
    shadow(context, 16, height - 5, 15)
    polygon(context, colour, (13, 4), (19, 4), (20, height - 5), (12, height - 5))
    return surface


def lantern():
    surface, context = canvas(32, 120)
    shadow(context, 16, 115, 15)
    polygon(context, "#3b3f4a", (14, 30), (18, 30), (19, 115), (13, 115))
    polygon(context, "#565c6c", (6, 8), (26, 8), (22, 32), (10, 32))
    return surface


def glow(colour):
    surface, context = canvas(256, 256)
    light = cairo.RadialGradient(128, 128, 0, 128, 128, 128)
    for place, alpha in ((0, 0.95), (0.1, 0.6), (0.4, 0.2), (1, 0)):
        light.add_color_stop_rgba(place, *rgb(colour, alpha))
    context.set_source(light)
    context.paint()
    return surface


def night():
    surface, context = canvas(16, 16)
    context.set_source_rgba(*rgb("#0a1440"))
    context.paint()
    return surface


def cloth():
    surface, context = canvas(128, 64)
    context.rectangle(2, 4, 122, 56)
    outline(context, "#b8322f")
    context.rectangle(2, 24, 122, 16)
    outline(context, "#f3dc9c", 1)
    return surface


PICTURES = {"trunk": trunk(), "crown0": crown("#4f8a34", 1), "crown1": crown("#6a9a2f", 2), "cottage": cottage(),
            "rock": rock(), "post": post(170, "#8a5a2b"), "lantern": lantern(), "light": glow("#ffd98a"), "cloth": cloth(),
            "night": night()}


def tag(kind, content="", **values):
    """An XML element. Attributes whose names are reserved in Python end with an underscore."""
    attributes = "".join(f' {name.rstrip("_")}="{value}"' for name, value in values.items())
    return f"<{kind}{attributes}>{content}</{kind}>" if content else f"<{kind}{attributes}/>"


def image(name, foot):
    surface = PICTURES[name]
    return tag("image", name="ele/" + name, width=surface.get_width(), height=surface.get_height(), foot=foot)


def piece(name, x, y, **values):
    surface = PICTURES[name]
    return tag("piece", image="ele/" + name, x=x, y=y, width=surface.get_width(), height=surface.get_height(), **values)


def objects():
    lines = [image("cottage", 236), image("rock", 54), image("post", 165),
             tag("image", name="ele/bank", width=POND[2], height=POND[3]),
             tag("flag", name="ele/flag", image="ele/cloth"), image("cloth", 160),
             tag("plant", piece("lantern", 112, 108, main=1) + piece("light", 0, 0, night=1, swing=2),
                 name="ele/lantern", foot=222)]
    for kind in range(2):
        lines.append(tag("plant", piece("trunk", 46, 130, main=1) + piece(f"crown{kind}", 0, 0, swing=1.5 + kind),
                         name=f"ele/tree{kind}", foot=240))
    return lines


def put(kind, name, layer, foot, width, height):
    """An object of this size on the map. The middle of its foot lies at x, y."""
    x, y, foot_height = foot
    return tag(kind, name=name, layer=layer, x=x - width // 2, y=y - foot_height, width=width, height=height)


def meadow():
    chance = random.Random(11)
    left, top, width, height = POND
    lines = [tag("water", x=left, y=top, width=width, height=height),
             tag("wall", x=left + 40, y=top + 30, width=width - 80, height=height - 60),
             tag("element", name="ele/bank", layer=2, x=left, y=top, width=width, height=height),
             put("effect", "particle/psl/fountain", 8, (left + width // 2, top + height // 2, 300), 200, 300),
             *(tag("mask", hour=hour, picture="ele/night_0", opacity=dark) for hour, dark in ((4, 130), (7, 0), (18, 0), (21, 130))),
             put("effect", "geffect/ui/newguide/yindao_quan", 3, (1100, 960, 64), 128, 128)]
    for x, y in ((500, 780), (1000, 420), (2140, 640)):
        lines += [put("element", "ele/cottage", 8, (x, y, 236), 300, 260),
                  tag("wall", x=x - 100, y=y - 50, width=200, height=50)]
    for x, y in ((760, 900), (1210, 850), (1980, 890), (300, 900)):
        lines.append(put("plant", "ele/lantern", 8, (x, y, 222), 256, 256))
    lines += [put("element", "ele/post", 8, (860, 800, 165), 32, 170),
              tag("flag", name="ele/flag", layer=8, x=864, y=640, width=128, height=64)]
    free = [(x, y) for x in range(120, WIDTH, 190) for y in range(180, HEIGHT, 130)
            if not (left - 120 < x < left + width + 120 and top - 60 < y < top + height + 240)
            and not 820 < y < 1230 and not 350 < y < 830]
    for x, y in free:
        x, y = x + chance.randrange(-60, 60), y + chance.randrange(-30, 30)
        if chance.random() < 0.15:
            lines.append(put("element", "ele/rock", 8, (x, y, 54), 90, 64))
        else:
            lines += [put("plant", f"ele/tree{chance.randrange(2)}", 8, (x, y, 240), 220, 260),
                      tag("wall", x=x - 24, y=y - 16, width=48, height=32)]
    return tag("map", "".join("\n    " + line for line in lines) + "\n", name="meadow", width=WIDTH, height=HEIGHT, tiles=1,
               water="ani/water")


def build(art):
    folder = art.folder("map")
    tiles = folder / "tiles/bigtile/meadow"
    tiles.mkdir(parents=True)
    (folder / "ele").mkdir()
    painting = ground()
    for i in range(WIDTH // TILE * (HEIGHT // TILE)):
        part, _ = cut(painting, i % (WIDTH // TILE) * TILE, i // (WIDTH // TILE) * TILE, TILE, TILE)
        part.write_to_png(str(tiles / f"{i}.png"))
    for name, surface in {**PICTURES, "bank": bank(painting)}.items():
        surface.write_to_png(str(folder / f"ele/{name}_0"))
    (folder / "tiles/pro.xml").write_text('<tiles><big><item key="1" name="meadow"/></big></tiles>\n', encoding="utf-8")
    (folder / "maps.xml").write_text("<maps>\n" + "\n".join(objects() + [meadow()]) + "\n</maps>\n", encoding="utf-8")
