"""The icons of items and skills, and the portraits of heroes, that the tables name."""

import math
import random

import cairo

import monsters
from draw import INK, canvas, label, mix, plate, rgb, rounded, vertical
from shapes import AMBER, glyph

CAMPS = ["#c8553d", "#4f9d5b", "#5b8fd6", "#7d5ba6", "#c79a3b", "#3c8f94"]  # from camp 1
HOLLOW = "#6a7a78"
FIRST_MONSTER = 9700  # heroes have lower numbers
WEAPONS = ["hammer", "bow", "staff", "blade", "staff", "blade"]
ELEMENTS = {"ember": "#f0703c", "thorn": "#62b04e", "frost": "#7cc7f2", "mist": "#a78bd8", "gale": "#d8e27a",
            "tide": "#38a0b0", "slash": "#e0e4ee"}
# Heroes who are women, by their places in each camp.
HEROINES = {9000 + 100 * camp + place for camp, places in enumerate(
    [(2, 4, 6), (1, 3, 5, 7, 8), (2, 4, 7), (1, 3, 5), (1, 4, 5, 7), (1, 3, 5, 7)], 1) for place in places}
SAME_FACE = {9403: 9102}
# The activities' icons are tabs: a glyph above the name.
ACTIVITIES = {"Meals": "bowl", "Sign-in": "calendar", "Levels": "up", "Week": "clock", "Top-up": "gem",
              "Gifts": "gift", "Card": "crown", "Spend": "bag"}

# Words in an item's name, and how the item is drawn. The first match counts.
SHAPES = [("sword cutlass sickle", "blade"), ("hammer", "hammer"), ("bow", "bow"), ("staff lance", "staff"),
          ("jerkin leathers coat cloak robe mail plate", "armour"),
          ("pony ram stag bear heron courser dray", "hoof"), ("stew tea", "cup"), ("token fragment", "token"),
          ("purse", "purse"), ("gold", "coins"), ("chest bundle", "chest"), ("iron", "ingot"), ("silk", "silk"),
          ("pill", "pill"), ("letter", "letter"), ("notes diary", "book"), ("banner", "banner"),
          ("taken", "tick"), ("", "scroll")]
# The same for the colours of items without a camp.
MATERIALS = {"bronze": "#b9773f", "gold": "#f0b929", "master": "#b765f0", "stew": "#c9703c", "tea": "#62b04e",
             "notes": "#4f9d5b", "diary": "#b8473a"}


def outline(context, fill, width=2.5):
    context.set_source_rgba(*rgb(fill))
    context.fill_preserve()
    context.set_source_rgba(*rgb(INK, 0.9))
    context.set_line_width(width)
    context.stroke()


def polygon(context, fill, *points):
    for point in points:
        context.line_to(*point)
    context.close_path()
    outline(context, fill)


def disc(context, x, y, radius, fill):
    context.new_sub_path()
    context.arc(x, y, radius, 0, 2 * math.pi)
    outline(context, fill)


def draw_item(context, shape, colour):
    """Draws an item in a square of 72 x 72."""
    light, dark = mix(colour, "#ffffff", 0.45), mix(colour, INK, 0.45)
    if shape == "blade":
        polygon(context, light, (56, 8), (64, 16), (30, 50), (22, 42))
        polygon(context, dark, (16, 36), (36, 56), (31, 61), (11, 41))
        polygon(context, "#8a5a2b", (20, 46), (26, 52), (14, 64), (8, 58))
    elif shape == "tick":
        polygon(context, "#7fe08a", (8, 40), (18, 30), (29, 42), (54, 12), (65, 21), (30, 62))
    elif shape == "hammer":
        polygon(context, "#8a5a2b", (38, 30), (44, 36), (16, 64), (10, 58))
        polygon(context, light, (30, 12), (44, 4), (66, 28), (58, 42))
    elif shape == "bow":
        context.arc(18, 54, 42, -math.pi / 2 - 0.1, 0.1)
        context.set_source_rgba(*rgb(colour))
        context.set_line_width(7)
        context.stroke()
        polygon(context, "#e6dcc4", (16, 14), (20, 12), (58, 52), (56, 56))
    elif shape == "staff":
        polygon(context, "#8a5a2b", (46, 20), (51, 25), (14, 64), (8, 58))
        disc(context, 52, 18, 12, light)
    elif shape == "armour":
        polygon(context, colour, (22, 8), (30, 15), (42, 15), (50, 8), (66, 20), (58, 34), (52, 30), (52, 64), (20, 64),
                (20, 30), (14, 34), (6, 20))
        polygon(context, light, (33, 22), (39, 22), (39, 58), (33, 58))
    elif shape == "hoof":
        context.arc(36, 32, 24, math.pi * 0.85, math.pi * 2.15)
        context.line_to(50, 62)
        context.line_to(40, 62)
        context.arc_negative(36, 32, 13, math.pi * 0.2, math.pi * 0.8)
        context.line_to(32, 62)
        context.line_to(22, 62)
        context.close_path()
        outline(context, light)
    elif shape == "cup":
        polygon(context, colour, (14, 28), (58, 28), (52, 58), (20, 58))
        for x in (26, 36, 46):
            context.move_to(x, 22)
            context.curve_to(x - 6, 16, x + 6, 12, x, 5)
            context.set_source_rgba(1, 1, 1, 0.7)
            context.set_line_width(3)
            context.stroke()
    elif shape == "purse":
        disc(context, 36, 42, 22, "#a8713a")
        polygon(context, "#7d4f22", (26, 10), (46, 10), (42, 24), (30, 24))
        disc(context, 36, 44, 10, "#f6d343")
    elif shape == "chest":
        polygon(context, "#8a5a2b", (10, 32), (62, 32), (62, 60), (10, 60))
        polygon(context, "#a8713a", (10, 32), (16, 16), (56, 16), (62, 32))
        polygon(context, "#f6d343", (31, 28), (41, 28), (41, 42), (31, 42))
    elif shape == "token":
        disc(context, 36, 36, 25, colour)
        disc(context, 36, 36, 15, light)
    elif shape == "coins":
        for x, y in ((24, 44), (48, 44), (36, 24)):
            disc(context, x, y, 16, colour)
            disc(context, x, y, 8, light)
    elif shape == "ingot":
        polygon(context, light, (24, 18), (60, 18), (50, 34), (12, 34))
        polygon(context, colour, (12, 34), (50, 34), (54, 54), (6, 54))
        polygon(context, dark, (50, 34), (60, 18), (67, 36), (54, 54))
    elif shape == "silk":
        polygon(context, "#c2457c", (16, 22), (56, 22), (62, 60), (48, 54), (36, 62), (22, 56))
        polygon(context, "#e87fb0", (12, 10), (60, 10), (60, 30), (12, 30))
        disc(context, 12, 20, 10, "#f5b9d5")
    elif shape == "pill":
        for x, y, radius in ((46, 26, 16), (28, 42, 20)):
            disc(context, x, y, radius, "#d9534a")
            disc(context, x - radius / 3, y - radius / 3, radius / 4, "#ffd9d2")
    elif shape == "letter":
        polygon(context, "#d8c79c", (6, 16), (66, 16), (66, 56), (6, 56))
        polygon(context, "#efe2c0", (6, 16), (66, 16), (36, 40))
        disc(context, 36, 39, 7, "#b8473a")
    elif shape == "book":
        polygon(context, "#efe2c0", (18, 14), (60, 14), (60, 64), (18, 64))
        polygon(context, colour, (12, 8), (55, 8), (55, 58), (12, 58))
        polygon(context, "#f3dc9c", (22, 18), (46, 18), (46, 30), (22, 30))
    elif shape == "banner":
        polygon(context, "#8a5a2b", (16, 6), (21, 6), (21, 66), (16, 66))
        polygon(context, colour, (21, 10), (60, 10), (50, 25), (60, 40), (21, 40))
    else:
        polygon(context, "#efe2c0", (18, 14), (58, 14), (54, 58), (14, 58))
        for y in (24, 33, 42):
            polygon(context, mix("#efe2c0", INK, 0.45), (24, y), (50, y), (50, y + 2), (24, y + 2))


def draw_skill(context, name):
    """Draws a skill's icon: a burst for a plain one, rings for a wave, a streak for a bolt."""
    element = next((key for key in ELEMENTS if name.startswith(key)), None)
    colour = ELEMENTS.get(element, "#f3dc9c")
    if name.endswith("wave"):
        for radius in (28, 20, 12):
            context.arc(36, 46, radius, math.pi, 2 * math.pi)
            context.set_source_rgba(*rgb(mix(colour, "#ffffff", (28 - radius) / 24)))
            context.set_line_width(5)
            context.stroke()
    elif name.endswith("bolt"):
        polygon(context, mix(colour, "#ffffff", 0.3), (44, 4), (18, 40), (34, 40), (26, 68), (56, 28), (39, 28))
    else:
        points = [(36 + r * math.cos(a), 36 + r * math.sin(a))
                  for i in range(16) for r, a in ((30 if i % 2 else 15, math.pi * i / 8),)]
        polygon(context, colour, *points)
        disc(context, 36, 36, 9, mix(colour, "#ffffff", 0.6))


def shade_foot(surface):
    """Darkens the foot of an icon, where a cell writes its count or level."""
    context, height = cairo.Context(surface), surface.get_height()
    shade = cairo.LinearGradient(0, height * 0.5, 0, height * 0.85)
    for place, alpha in ((0, 0), (1, 0.55)):
        shade.add_color_stop_rgba(place, *rgb(INK, alpha))
    context.set_operator(cairo.OPERATOR_ATOP)
    context.set_source(shade)
    context.paint()
    return surface


def activity_icon(name):
    surface = plate(72, 72, mix(AMBER, INK, 0.45), mix(AMBER, INK, 0.8), mix(AMBER, INK, 0.3), 8, 1)
    context = cairo.Context(surface)
    context.set_source_surface(glyph(ACTIVITIES[name], 34), 19, 8)
    context.paint()
    return label(surface, name, 16, y=55)


def icon(identifier, name):
    if name in ACTIVITIES:
        return activity_icon(name)
    words = name.lower()
    colour = next((colour for word, colour in MATERIALS.items() if word in words.split()), "#9fb0cf")
    if 1121 <= identifier < 1200:
        colour = CAMPS[(identifier - 1121) // 10]
    surface = plate(72, 72, mix(colour, "#151d33", 0.7), "#151d33", mix(colour, "#2c3857", 0.4), 8, 1)
    context = cairo.Context(surface)
    if 1400 <= identifier < 1500:
        draw_skill(context, name)
    else:
        shape = next(kind for keys, kind in SHAPES if not keys or any(key in words for key in keys.split()))
        context.translate(7, 7)
        context.scale(0.8, 0.8)
        draw_item(context, shape, colour)
    return shade_foot(surface)


def draw_monster(context, identifier):
    context.set_line_join(cairo.LINE_JOIN_ROUND)
    for colour, numbers in monsters.outlines(identifier):
        if len(numbers) == 3:
            context.arc(*numbers, 0, 2 * math.pi)
        else:
            for corner in zip(numbers[::2], numbers[1::2]):
                context.line_to(*corner)
            context.close_path()
        outline(context, colour, 1.6)


def draw_person(context, identifier, camp, whole):
    """Draws a hero. The identifier alone decides what the face looks like."""
    chance = random.Random(SAME_FACE.get(identifier, identifier) * 7919)
    skin = chance.choice(["#f2cfae", "#e3b088", "#c68a5e", "#8e5a3a", "#f7dcc4"])
    hair = chance.choice(["#2a1f1a", "#5b3a22", "#a8642c", "#d9b36a", "#c9ccd6", "#7c2f22", "#1e2a3a"])
    long_hair, beard, helmet = chance.random() < 0.5, chance.random() < 0.35, chance.random() < 0.3
    if identifier in HEROINES:
        long_hair, beard = True, False
    tunic = mix(camp, *chance.choice([("#ffffff", 0.08), ("#ffffff", 0.4), (INK, 0.35), ("#aab3c5", 0.7)]))
    if whole:
        polygon(context, mix(camp, INK, 0.6), (20, 84), (80, 84), (96, 178), (4, 178))  # the cloak
        for x in (34, 54):
            polygon(context, "#3b2c22", (x, 140), (x + 13, 140), (x + 13, 186), (x - 1, 186))
        polygon(context, tunic, (26, 84), (42, 77), (58, 77), (74, 84), (72, 150), (28, 150))
        polygon(context, mix(tunic, INK, 0.3), (43, 125), (57, 125), (58, 154), (50, 159), (42, 154))
        polygon(context, "#d9b36a", (27, 118), (73, 118), (73, 125), (27, 125))
        for x, side in ((24, -1), (76, 1)):
            polygon(context, tunic, (x, 86), (x + 12 * side, 92), (x + 15 * side, 128), (x + 4 * side, 130))
            polygon(context, "#aab3c5", (x - 7 * side, 81), (x + 8 * side, 83), (x + 15 * side, 98), (x - side, 96))
            disc(context, x + 10 * side, 133, 6, skin)
        disc(context, 50, 121.5, 5, "#f3dc9c")
        context.save()
        context.translate(72, 96)
        context.scale(0.68, 0.68)
        draw_item(context, WEAPONS[CAMPS.index(camp)] if identifier % 2 else chance.choice(WEAPONS), camp)
        context.restore()
    else:
        polygon(context, tunic, (8, 110), (14, 84), (36, 74), (64, 74), (86, 84), (92, 110))
    if long_hair:
        polygon(context, hair, (26, 34), (74, 34), (80, 82), (66, 88), (34, 88), (20, 82))
    polygon(context, mix(skin, INK, 0.15), (42, 62), (58, 62), (59, 78), (50, 86), (41, 78))
    context.save()
    context.translate(50, 45)
    context.scale(0.84, 1)
    disc(context, 0, 0, 24, skin)
    context.restore()
    for x in (41, 59):
        disc(context, x, 47, 2.4, "#20242e")
        context.move_to(x - 5, 40)
        context.line_to(x + 5, 39 if x < 50 else 41)
        context.set_source_rgba(*rgb(hair))
        context.set_line_width(2.6)
        context.stroke()
    context.arc(50, 54, 6, 0.35, math.pi - 0.35)
    context.set_source_rgba(*rgb("#7a3b2e"))
    context.set_line_width(2)
    context.stroke()
    if beard:
        polygon(context, hair, (32, 54), (40, 61), (60, 61), (68, 54), (62, 74), (50, 80), (38, 74))
    if helmet:
        polygon(context, "#aab3c5", (28, 40), (30, 22), (50, 10), (70, 22), (72, 40), (56, 34), (44, 34))
        polygon(context, camp, (47, 2), (53, 2), (55, 16), (45, 16))
    else:
        polygon(context, hair, (28, 42), (27, 26), (38, 16), (56, 14), (70, 22), (73, 42), (64, 31), (46, 28), (34, 32))


def hero(width, height, identifier, whole=False, corner=8):
    """A person of a camp, or a monster: the whole figure, or its head on a ground."""
    is_monster = identifier >= FIRST_MONSTER
    assert not is_monster or identifier in monsters.MONSTERS, f"kit/monsters.py has no drawing of {identifier}"
    camp = HOLLOW if is_monster else CAMPS[max(identifier - 9100, 0) // 100 % len(CAMPS)]
    surface, context = canvas(width, height)
    if not whole:
        rounded(context, 0, 0, width, height, corner)
        context.clip()
        context.set_source(vertical(mix(camp, INK, 0.35), mix(camp, INK, 0.75), height))
        context.paint()
    scale = width / (150 if whole else 100)
    context.scale(scale, scale)
    context.translate(25 if whole else 0, 4)
    if is_monster:
        draw_monster(context, identifier)
    else:
        draw_person(context, identifier, camp, whole)
    return surface


def on_card(figure):
    """A picture of 250 x 235. A battle's card shows the part from 48 to 194 across and 28 to 200 down."""
    surface, context = canvas(250, 235)
    context.set_source_surface(figure, 121 - figure.get_width() // 2, 200 - figure.get_height())
    context.paint()
    return surface


def build(art):
    for line in art.wanted:
        if line.count("\t") != 2 or "/" in line.split("\t")[0]:
            continue  # effects and sounds are made elsewhere
        name, image, shown = line.split("\t")
        atlas = art.imageset(name)
        if name.startswith("newicon"):
            atlas.add(image, icon(int(image), shown))
        elif name == "rolehead":
            atlas.add(image, hero(80, 80, int(image)))
        elif name.startswith("roleinbattle"):
            atlas.add(image, on_card(hero(136, 172, int(image), whole=True)))
        else:
            atlas.add(image, hero(330, 420, int(image), whole=True))
