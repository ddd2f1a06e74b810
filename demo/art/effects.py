"""The effects that tables and screens name: a few light shapes, which composites move, turn, grow and colour."""

import math

import cairo

from draw import GOLD, GOLD_LIGHT, canvas, mix, rgb
from icons import draw_item
from shapes import words

ORDINARY, ADDED = 0, 3  # how a picture joins what is on the screen
FRAMES_PER_SECOND = 20


# --- Animations

def list_animation(folder, line):
    """Adds a line to the list for the tool that packs animations."""
    with open(folder / "animations.txt", "a", encoding="utf-8") as file:
        file.write(line)


def write_animation(folder, name, surface, blend=ORDINARY):
    """An animation of a single picture, centred on its place and the same from all sides."""
    path = folder / "ani" / name
    path.mkdir(parents=True, exist_ok=True)
    surface.write_to_png(str(path / "0_0.png"))
    list_animation(folder, f'    <animation name="ani/{name}" blend="{blend}"/>\n')


def glow():
    surface, context = canvas(128, 128)
    light = cairo.RadialGradient(64, 64, 0, 64, 64, 64)
    for place, alpha in ((0, 1), (0.25, 0.6), (0.6, 0.15), (1, 0)):
        light.add_color_stop_rgba(place, 1, 1, 1, alpha)
    context.set_source(light)
    context.paint()
    return surface


def ring():
    surface, context = canvas(128, 128)
    for width, alpha in ((12, 0.2), (7, 0.4), (3, 1)):
        context.arc(64, 64, 56, 0, 2 * math.pi)
        context.set_line_width(width)
        context.set_source_rgba(1, 1, 1, alpha)
        context.stroke()
    return surface


def rays():
    surface, context = canvas(256, 256)
    for i in range(24):
        length, angle = (124 if i % 2 else 80), i * math.pi / 12
        light = cairo.RadialGradient(128, 128, 0, 128, 128, length)
        light.add_color_stop_rgba(0, 1, 1, 1, 0.9)
        light.add_color_stop_rgba(1, 1, 1, 1, 0)
        context.move_to(128, 128)
        for side in (-0.06, 0.06):
            context.line_to(128 + length * math.cos(angle + side), 128 + length * math.sin(angle + side))
        context.set_source(light)
        context.fill()
    return surface


def streak():
    surface, context = canvas(48, 256)
    for half, alpha in ((20, 0.15), (10, 0.4), (4, 1)):
        context.move_to(24, 0)
        context.curve_to(24 + half, 180, 24 + half, 240, 24, 255)
        context.curve_to(24 - half, 240, 24 - half, 180, 24, 0)
        context.set_source_rgba(1, 1, 1, alpha)
        context.fill()
    return surface


def plus():
    surface, context = canvas(48, 48)
    for width, colour in ((14, "#0a0e18"), (9, GOLD_LIGHT)):
        for line in ((24, 9, 24, 39), (9, 24, 39, 24)):
            context.move_to(*line[:2])
            context.line_to(*line[2:])
        context.set_line_cap(cairo.LINE_CAP_ROUND)
        context.set_line_width(width)
        context.set_source_rgba(*rgb(colour))
        context.stroke()
    return surface


def horseshoe():
    surface, context = canvas(72, 72)
    draw_item(context, "hoof", GOLD)
    return surface


def curtain():
    surface, context = canvas(320, 300)
    for x in range(0, 320, 20):
        fold = cairo.LinearGradient(x, 0, x + 20, 0)
        for place, colour in ((0, "#5a1420"), (0.5, "#b03a48"), (1, "#5a1420")):
            fold.add_color_stop_rgba(place, *rgb(colour))
        context.rectangle(x, 0, 20, 300)
        context.set_source(fold)
        context.fill()
    return surface


def write_water(folder, frames=12):
    """Waves that join without a seam, from one tile to the next and from the last picture to the first."""
    (folder / "ani/water").mkdir(parents=True)
    for frame in range(frames):
        surface, context = canvas(128, 128)
        context.set_source_rgba(*rgb("#2f79a8"))
        context.paint()
        for row in range(-1, 9):
            phase = 2 * math.pi * (frame / frames + row * 3 / 8)
            for shift, colour, width in ((0, "#5aa6cf", 3), (5, "#1f5f8f", 4)):
                for x in range(-4, 136, 4):
                    context.line_to(x, row * 16 + shift + 4 * math.sin(2 * math.pi * x / 128 + phase))
                context.set_line_width(width)
                context.set_source_rgba(*rgb(colour, 0.45))
                context.stroke()
        surface.write_to_png(str(folder / f"ani/water/0_{frame}.png"))
    list_animation(folder, f'    <animation name="ani/water" frames="{frames}" time="1800"/>\n')


SHAPES = {"glow": (glow, ADDED), "ring": (ring, ADDED), "rays": (rays, ADDED), "streak": (streak, ADDED),
          "plus": (plus, ORDINARY), "horseshoe": (horseshoe, ORDINARY),
          "curtain": (curtain, ORDINARY)}


# --- Composites: the number of frames, and the parts from back to front

def part(animation, colour="#ffffff", **keys):
    """A part of a composite. Each key is (frame, number or numbers); without keys, the part stands still."""
    return animation, colour, keys


def burst(colour):
    return 16, [part("rays", mix(colour, "#ffffff", 0.3), scale=[(0, 0.1, 0.1), (5, 1, 1), (16, 1.2, 1.2)],
                     rotation=[(0, 0), (16, 0.8)], alpha=[(0, 1), (5, 1), (16, 0)]),
                part("glow", colour, scale=[(0, 0.3, 0.3), (4, 2.2, 2.2)], alpha=[(0, 1), (4, 1), (14, 0)])]


def bolt(colour):
    return 18, [part("streak", mix(colour, "#ffffff", 0.4), pos=[(0, 90, -420), (6, 0, -100), (18, 0, -100)],
                     rotation=[(0, 0.2)], alpha=[(0, 0.4), (6, 1), (9, 0)]),
                part("glow", colour, scale=[(5, 0.2, 0.2), (8, 2.4, 2.4)], alpha=[(5, 0), (6, 1), (18, 0)]),
                part("rays", colour, scale=[(5, 0.2, 0.2), (10, 0.9, 0.9)], alpha=[(5, 0), (6, 1), (16, 0)])]


def wave(colour):
    return 20, [part("ring", colour, scale=[(start, 0.1, 0.05), (start + 12, 2.6, 1.3)],
                     alpha=[(start, 0), (start + 1, 1), (start + 12, 0)]) for start in (0, 4, 8)]


def announcement(animation, colour=GOLD):
    """An animation in rays of light. It is short, since the game ignores taps meanwhile."""
    return 18, [part("rays", colour, scale=[(0, 0.2, 0.2), (3, 1.6, 1.6)], rotation=[(0, 0), (18, 0.5)],
                     alpha=[(0, 0), (3, 0.9), (12, 0.7), (18, 0)]),
                part(animation, scale=[(0, 2.4, 2.4), (3, 0.95, 0.95), (4, 1, 1)],
                     alpha=[(0, 0), (3, 1), (14, 1), (18, 0)])]


def breathing(animation, least=0.9, most=1.05, colour="#ffffff"):
    return 24, [part(animation, colour, scale=[(0, least, least), (12, most, most), (24, least, least)],
                     alpha=[(0, 0.6), (12, 1), (24, 0.6)])]


def beckoning(colour):
    """A bright ring, on which a wide one closes in again and again."""
    steady = part("ring", colour, scale=[(0, 0.85, 0.85), (12, 1, 1), (24, 0.85, 0.85)])
    closing = part("ring", colour, scale=[(0, 2.2, 2.2), (24, 0.85, 0.85)], alpha=[(0, 0), (10, 0.8), (24, 0.4)])
    return 24, [closing, steady]


def waiting():
    """A horseshoe in a circle of lights."""
    def circle(start):
        angles = [(frame, (frame / 24 + start) * 2 * math.pi) for frame in range(25)]
        return [(frame, 62 * math.cos(angle), 62 * math.sin(angle)) for frame, angle in angles]

    lights = [part("glow", GOLD_LIGHT, scale=[(0, 0.25, 0.25)], pos=circle(i / 8), alpha=[(0, 0.2 + i / 10)])
              for i in range(8)]
    return 24, [part("horseshoe")] + lights


def drawn(*heights):
    """A curtain before a stage of 608 x 420. Each height is (frame, how far the curtain is down)."""
    return heights[-1][0], [part("curtain", scale=[(frame, 1.9, 1.4 * down) for frame, down in heights],
                                 pos=[(frame, 0, 210 * (down - 1)) for frame, down in heights])]


ANNOUNCEMENTS = {"qianghuachenggong": "Enhanced", "qianghuabaoji2": "Enhanced twice",
                 "qianghuabaoji3": "Enhanced thrice", "qianghuabaoji4": "Enhanced x 4",
                 "qianghuabaoji5": "Enhanced x 5", "chongzhuchenggong": "Recast",
                 "chongzhubaoji": "A splendid recast", "jinhuachenggong": "Evolved"}

SCREENS = {
    "ui/additem": breathing("plus"),
    "ui/choose": breathing("glow", 0.9, 1.3, "#8a6a30"),
    "ui/horse": waiting(),
    "ui/newguide/yindao_quan": beckoning("#ffd24a"),
    "ui/chuanglian": drawn((0, 0.1), (80, 1), (100, 0.1), (200, 0.1), (220, 1), (240, 0.1)),
    "ui/chuanglianlaikaixunhuan": drawn((0, 0.1), (30, 0.1)),
    "ui/chuanglianguanbixunhuan": drawn((0, 1), (30, 1)),
    "skill/zhanmochuxian/shandian3": bolt("#b8a0ff"),
    "skill/orange_particle/orangeparticle": breathing("glow", 2, 2.6, "#f5913a"),
    "zaxue/lianliankanxuangkuang01kaishi": wave(GOLD_LIGHT),
    "zaxue/lianliankanxuangkuang01chixu": breathing("ring", 0.55, 0.65, GOLD_LIGHT),
    "zaxue/lianliankanxuangkuang02chixu": breathing("ring", 0.55, 0.65, "#7cc7f2"),
    "zaxue/lianliankanxiaoshi": burst(GOLD_LIGHT),
}


def write_composite(folder, name, composite):
    frames, parts = composite
    lines = ['<?xml version="1.0" encoding="UTF-8"?>',
             f'<effect total_frames="{frames}" fps="{FRAMES_PER_SECOND}" hasaudio="0">']
    names = {"pos": "xy", "scale": "xy", "rotation": "z", "alpha": "a"}
    for layer, (animation, colour, keys) in enumerate(parts):
        red, green, blue = (int(colour[i:i + 2], 16) for i in (1, 3, 5))
        lines.append(f'    <clip res_file="ani/{animation}" start_frame="0" end_frame="{frames}" '
                     f'layer="{min(layer, 9)}" vertex_color="{0xff000000 | blue << 16 | green << 8 | red}">')
        for kind, table in keys.items():
            lines.append(f"        <{kind}_keys>")
            for frame, *numbers in table:
                values = "".join(f' {letter}="{value:.4g}"' for letter, value in zip(names[kind], numbers))
                lines.append(f'            <key frame="{frame}"{values}/>')
            lines.append(f"        </{kind}_keys>")
        lines.append("    </clip>")
    path = folder / (name + ".efct.xml")
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text("\n".join(lines + ["</effect>"]) + "\n", encoding="utf-8")


def build(art):
    folder = art.folder("effect")
    write_water(folder)
    for name, (draw, blend) in SHAPES.items():
        write_animation(folder, name, draw(), blend)
    for name, composite in SCREENS.items():
        write_composite(folder, "geffect/" + name, composite)
    for name, text in ANNOUNCEMENTS.items():
        write_animation(folder, "words/" + name, words(text, 44, GOLD_LIGHT))
        write_composite(folder, "geffect/ui/shanguangmingzi/" + name, announcement("words/" + name))
    for name, text in (("renwushengji", "Level up"), ("wujiangtexiao", "A hero steps up")):
        write_animation(folder, "words/" + name, words(text, 56, GOLD_LIGHT))
        write_composite(folder, f"geffect/ui/{name}/{name}", announcement("words/" + name, "#7cc7f2"))
