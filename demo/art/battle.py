"""The battle: its grounds, the frames and bars of its fighters, and the lights and sounds of skills."""

import math
import random

import cairo

import sounds
from draw import GOLD, GOLD_DARK, GOLD_LIGHT, INK, QUALITY, canvas, label, mix, plate, rgb, rounded, vertical, write_tga
from effects import ADDED, ORDINARY, list_animation, part
from icons import CAMPS, ELEMENTS, hero
from shapes import BLUE, GREEN, RED, arrow, glyph, round_icon

WHITE = "#ffffff"


def fill(context, colour, alpha=1.0, *corners):
    for corner in corners:
        context.line_to(*corner)
    context.set_source_rgba(*rgb(colour, alpha))
    context.fill()


def stroke(context, colour, width, alpha=1.0):
    context.set_source_rgba(*rgb(colour, alpha))
    context.set_line_width(width)
    context.stroke()


def paste(context, surface, x, y):
    """Draws the surface with its middle at x, y."""
    context.set_source_surface(surface, x - surface.get_width() / 2, y - surface.get_height() / 2)
    context.paint()


def light(context, x, y, radius, colour, alpha):
    gradient = cairo.RadialGradient(x, y, 0, x, y, radius)
    gradient.add_color_stop_rgba(0, *rgb(colour, alpha))
    gradient.add_color_stop_rgba(1, *rgb(colour, 0))
    context.set_source(gradient)
    context.paint()


# --- The ground

# By camp: the colours of the stones, and of the plants between them.
GROUNDS = [("#4a3632", "#7a3a1e"), ("#3a4636", "#3f6a2c"), ("#3e4c62", "#9fbad6"), ("#3a3650", "#3d5a4a"),
           ("#544a36", "#8a7a34"), ("#32484e", "#2a6a6a")]


def pave(context, chance, stone):
    for row in range(-1, 21):
        x = -chance.uniform(0, 60)
        while x < 640:
            width = chance.uniform(56, 110)
            rounded(context, x + 2, row * 48 + 2, width - 4, 44, 7)
            fill(context, mix(stone, chance.choice([INK, WHITE]), chance.uniform(0, 0.07)))
            context.rectangle(x + 8, row * 48 + 3, width - 16, 2)
            fill(context, WHITE, 0.04)
            x += width


def ground(camp):
    """A paved yard from above, with the camp's seal between the two sides."""
    stone, growth = GROUNDS[camp]
    chance = random.Random(camp)
    surface, context = canvas(640, 960)
    context.set_source_rgba(*rgb(mix(stone, INK, 0.45)))
    context.paint()
    pave(context, chance, stone)
    for _ in range(500):
        x = chance.choice([0, 640]) + chance.gauss(0, 46)
        context.arc(x, chance.uniform(0, 960), chance.uniform(3, 16), 0, 7)
        fill(context, mix(growth, INK, chance.uniform(0, 0.4)), 0.3)
    for radius, width in ((250, 5), (236, 2), (120, 3)):
        context.arc(320, 488, radius, 0, 2 * math.pi)
        stroke(context, GOLD, width, 0.2)
    for point in range(9):
        angle = point * 3 * math.pi / 4
        context.line_to(320 + 236 * math.sin(angle), 488 - 236 * math.cos(angle))
    stroke(context, GOLD, 2, 0.13)
    light(context, 320, 0, 520, RED, 0.2)
    light(context, 320, 960, 520, BLUE, 0.18)
    light(context, 320, 488, 300, mix(CAMPS[camp], WHITE, 0.5), 0.16)
    shade = cairo.RadialGradient(320, 480, 260, 320, 480, 660)
    shade.add_color_stop_rgba(0, *rgb(INK, 0))
    shade.add_color_stop_rgba(1, *rgb(INK, 0.75))
    context.set_source(shade)
    context.paint()
    return surface


# --- Fighters

def backdrop(context, x, y, width, height, colour):
    """The ground behind a figure, with a dark place for its bar at the foot."""
    paste(context, plate(width, height, mix(colour, INK, 0.55), mix(colour, INK, 0.88), colour, 12, 3),
          x + width / 2, y + height / 2)
    context.save()
    rounded(context, x + 5, y + 5, width - 10, height - 10, 8)
    context.clip()
    light(context, x + width / 2, y + height * 0.4, width * 0.65, mix(colour, WHITE, 0.3), 0.4)
    context.rectangle(x, y + height - 21, width, 21)
    fill(context, INK, 0.8)
    context.restore()


def stud(context, x, y, size, colour):
    for reach, shade in ((size + 2, INK), (size, colour)):
        fill(context, shade, 1, (x - reach, y), (x, y - reach), (x + reach, y), (x, y + reach))


def card(colour):
    """A fighter's card. Its top stays free for the name on the card in front of it."""
    surface, context = canvas(156, 217)
    backdrop(context, 2, 16, 152, 192, colour)
    for x in (9, 147):
        stud(context, x, 23, 6, mix(colour, WHITE, 0.4))
    return surface


def boss_card():
    """A boss's card, narrow enough for another card on either side."""
    surface, context = canvas(280, 325)
    backdrop(context, 14, 20, 252, 303, "#c23a3a")
    return surface


def boss_cover():
    """Horns and studs that are drawn over the boss."""
    surface, context = canvas(330, 350)
    context.translate(16.5, 0)
    context.scale(0.9, 1)
    for side in (-1, 1):
        for grow, colour in ((2.5, INK), (0, GOLD)):
            context.move_to(165 + side * (84 - grow), 38 + grow)
            context.curve_to(165 + side * 130, 30 - grow, 165 + side * 146, 22, 165 + side * 152, 4 - grow)
            context.curve_to(165 + side * (166 + grow), 40, 165 + side * (156 + grow), 64, 165 + side * 134, 92 + grow)
            context.line_to(165 + side * (132 - grow), 42 + grow)
            fill(context, colour)
        stud(context, 165 + side * 137, 180, 9, GOLD_LIGHT)
    context.identity_matrix()
    paste(context, round_icon("skull", RED, 46), 165, 28)
    return surface


def stamp():
    """The mark that stays where a fighter has fallen."""
    surface, context = canvas(123, 147)
    context.translate(61, 73)
    context.rotate(-0.2)
    for radius, width in ((54, 5), (46, 2)):
        context.arc(0, 0, radius, 0, 2 * math.pi)
        stroke(context, "#c8483c", width, 0.8)
    paste(context, glyph("skull", 56, "#c8483c"), 0, 0)
    return surface


FACTIONS = [("sword", RED), ("shield", BLUE), ("flag", GREEN)]


def faction(sign, colour, trend=None):
    surface, context = canvas(50, 60)
    paste(context, round_icon(sign, colour, 46), 25, 24)
    if trend:
        paste(context, arrow(24, *trend), 37, 47)
    return surface


def bar(top, bottom):
    surface, context = canvas(92, 6)
    rounded(context, 0, 0, 92, 6, 2)
    context.set_source(vertical(top, bottom, 6))
    context.fill()
    return surface


def skip_button(top, bottom, edge, text):
    return label(plate(170, 66, top, bottom, edge, 14, 2, 0.1), "Skip", 30, text)


def add_pictures(art):
    for camp in range(len(GROUNDS)):
        art.picture(f"newbattleback{camp}", f"battleback{camp + 1}", ground(camp))
    for name, colour in zip(("white", "green", "blue", "purple", "orange", "gold", "jewel"), QUALITY):
        art.picture("newcardback14" if name == "jewel" else "newbattle11", "cardbb" + name, card(colour))
    art.picture("newcardback14", "bosscard", boss_card())
    art.picture("component15", "kuang", boss_cover())
    art.picture("newbattle11", "tui", stamp())
    for number, (sign, colour) in enumerate(FACTIONS, 1):
        for name, trend in (("", None), ("up", ("#6fe070", 0)), ("down", ("#ff6a50", 2))):
            art.picture("newbattle11", f"faction{number}{name}", faction(sign, colour, trend))
    for name, surface in {"roleyellow": bar("#fff09a", "#e8b828"), "roleorange": bar("#ff9a4a", "#e85a1c"),
                          "rolered": bar("#5a1a1a", "#7a2420"),
                          "bluenormal": skip_button("#4a7ccc", "#24468a", GOLD, WHITE),
                          "bluepushed": skip_button("#1c3870", "#2c5098", GOLD_DARK, GOLD_LIGHT),
                          "bluedisable": skip_button("#4a5060", "#30343f", "#6a7080", "#9aa0b0")}.items():
        write_tga(surface, art.folder("image") / (name + ".tga"))


# --- The small pictures that skills are made of. Each points upwards, in a square of 64 pixels.

def teardrop(context, colour, width, foot=60):
    context.move_to(32, 2)
    context.curve_to(32 + width * 0.3, 24, 32 + width * 1.5, foot, 32, foot)
    context.curve_to(32 - width * 1.5, foot, 32 - width * 0.3, 24, 32, 2)
    fill(context, colour)


def flame(context, colour):
    teardrop(context, colour, 26)
    context.translate(14, 24)
    context.scale(0.56, 0.58)
    teardrop(context, "#ffe27a", 26)


def leaf(context, colour):
    for side, shade in ((1, colour), (-1, mix(colour, WHITE, 0.35))):
        context.move_to(32, 2)
        context.curve_to(32 + side * 22, 22, 32 + side * 16, 48, 32, 62)
        fill(context, shade)


def shard(context, colour):
    fill(context, colour, 1, (32, 0), (44, 42), (32, 63))
    fill(context, mix(colour, WHITE, 0.75), 1, (32, 0), (20, 42), (32, 63))


def wisp(context, colour):
    light(context, 32, 32, 31, colour, 0.95)
    light(context, 32, 32, 12, WHITE, 0.9)


def crescent(context, colour):
    context.move_to(2, 46)
    context.curve_to(10, 4, 54, 4, 62, 46)
    context.curve_to(48, 20, 16, 20, 2, 46)
    fill(context, mix(colour, WHITE, 0.4))


def droplet(context, colour):
    teardrop(context, mix(colour, WHITE, 0.15), 20)
    context.arc(27, 46, 4, 0, 7)
    fill(context, WHITE, 0.85)


MOTES = {"ember": flame, "thorn": leaf, "frost": shard, "mist": wisp, "gale": crescent, "tide": droplet,
         "slash": shard}


def mote(element):
    surface, context = canvas(64, 64)
    MOTES[element](context, ELEMENTS[element])
    return surface


def cut():
    """The trace of a blade."""
    surface, context = canvas(256, 72)
    for depth, alpha in ((46, 0.2), (26, 0.5), (12, 1)):
        context.move_to(2, 68)
        context.curve_to(70, -16, 186, -16, 254, 68)
        context.curve_to(186, depth - 16, 70, depth - 16, 2, 68)
        fill(context, WHITE, alpha)
    return surface


# --- Skills. They are drawn as blows from below; the game turns them round for the other side.

def flash(start, end, x, y, width, height, colour, shape="glow", first=0.3):
    """A light that opens and fades."""
    return part(shape, colour, pos=[(0, x, y)], alpha=[(start, 0), (start + 1, 1), (start + 4, 0.9), (end, 0)],
                scale=[(start, width * first, height * first), (start + 4, width, height),
                       (end, width * 1.15, height * 1.15)])


def thrown(element, start, end, x, y, dx, dy, size):
    """A particle that points in the direction of its flight, and slows down."""
    middle = (2 * start + end) / 3
    return part("battle/" + element, rotation=[(0, math.atan2(dx, -dy))],
                pos=[(start, x, y), (middle, x + 0.65 * dx, y + 0.65 * dy), (end, x + dx, y + dy)],
                scale=[(start, size * 0.5, size * 0.5), (middle, size, size), (end, size * 0.6, size * 0.6)],
                alpha=[(start, 0), (start + 1, 1), (end - 3, 1), (end, 0)])


def sparks(element, start, x, y, count, reach, size):
    angles = ((i + 0.3) * 2 * math.pi / count for i in range(count))
    return [thrown(element, start, start + 9, x, y, reach * math.cos(a), reach * math.sin(a), size) for a in angles]


def sweep(start, y, angle, colour):
    return part("battle/cut", colour, pos=[(0, 0, y)], rotation=[(start, angle - 0.35), (start + 6, angle + 0.15)],
                scale=[(start, 0.3, 0.6), (start + 2, 1.05, 1), (start + 8, 1.15, 0.5)],
                alpha=[(start, 0), (start + 1, 1), (start + 4, 1), (start + 8, 0)])


VICTIM = -90  # a blow at a single target lies on the edge of its card, this far from the middle


def plain_blow(element, _):
    return 11, [flash(0, 8, 0, VICTIM, 1.5, 1.5, "#8a90a8"), sweep(0, VICTIM, -0.8, WHITE),
                *sparks(element, 1, 0, VICTIM, 6, 90, 0.4)]


def rout(element, _):
    return 14, [flash(start, start + 8, 0, VICTIM, 2, 2, ELEMENTS[element], "ring", 0.1) for start in (0, 3, 6)]


def blow(element, _):
    colour = ELEMENTS[element]
    return 15, [flash(0, 14, 0, VICTIM, 3, 3, colour), flash(2, 13, 0, VICTIM, 1.3, 1.3, colour, "rays"),
                flash(3, 12, 0, VICTIM, 2.2, 2.2, colour, "ring", 0.1),
                sweep(0, VICTIM, -0.8, WHITE), sweep(2, VICTIM, 0.8, WHITE),
                *sparks(element, 3, 0, VICTIM, 10, 140, 0.85)]


def row_wave(element, chance):
    """A wave along the row, from the middle to both ends."""
    colour = ELEMENTS[element]
    lights = [flash(0, 15, 0, 0, 8, 2.4, colour), flash(0, 11, 0, 20, 5.6, 1.5, colour, "ring", 0.1)]
    lights += [flash(1, 12, x, 0, 0.9, 0.9, colour, "rays") for x in (-200, 0, 200)]
    return 16, lights + [thrown(element, abs(x) // 80, abs(x) // 80 + 11, x, 80, chance.uniform(-24, 24),
                                -chance.uniform(110, 200), chance.uniform(0.8, 1.5)) for x in range(-290, 300, 34)]


def column_wave(element, chance):
    """A wave that runs up the column."""
    colour = ELEMENTS[element]
    beam = part("streak", mix(colour, WHITE, 0.4), rotation=[(0, math.pi)], pos=[(0, 0, 230), (5, 0, 0), (15, 0, -50)],
                scale=[(0, 2, 0.4), (5, 5, 2), (15, 1, 2.1)], alpha=[(0, 0), (2, 1), (8, 1), (15, 0)])
    lights = [flash(0, 15, 0, 0, 2.4, 5.6, colour), beam]
    lights += [flash(start, start + 10, 0, y, 1.9, 0.9, colour, "ring", 0.1) for start, y in ((0, 110), (3, -110))]
    return 16, lights + [thrown(element, i // 3, i // 3 + 10, chance.uniform(-60, 60), 210 - i * 22,
                                chance.uniform(-30, 30), -150, chance.uniform(0.8, 1.4)) for i in range(15)]


def great_wave(element, chance):
    """A storm over the whole side."""
    colour = ELEMENTS[element]
    lights = [flash(0, 17, 0, 0, 8, 6, mix(colour, INK, 0.25)), flash(0, 15, 0, 0, 3, 2.4, colour, "rays")]
    lights += [flash(start, start + 10, 0, 0, 5.4, 3.8, colour, "ring", 0.1) for start in (0, 4)]
    return 18, lights + [thrown(element, i % 7, i % 7 + 10, -340 + i * 23, chance.uniform(-40, 260), 90, -230,
                                chance.uniform(0.8, 1.5)) for i in range(28)]


def missile(element, _):
    """A missile, which the game moves to its target."""
    colour = ELEMENTS[element]
    pulse = [(frame, size, size) for frame, size in enumerate([0.6, 1.1, 0.9] * 4)]
    trail = [part("battle/" + element, pos=[(0, 0, 0), (4, (-1) ** i * 6, 15 * i)], alpha=[(0, 1 - 0.2 * i)],
                  scale=[(0, 0.8 - 0.14 * i, 0.8 - 0.14 * i)]) for i in (3, 2, 1, 0)]
    return 12, [part("streak", colour, rotation=[(0, math.pi)], pos=[(0, 0, 0), (4, 0, 36)],
                     scale=[(0, 1, 0.1), (4, 1.2, 0.55)]), part("glow", colour, scale=pulse), *trail]


# By the part of an effect's name that follows the element.
SKILLS = {"": blow, "wave": row_wave, "longwave": column_wave, "greatwave": great_wave, "bolt": missile}


def element_of(name):
    return next(element for element in MOTES if name.startswith(element))


def skill_effect(name):
    element = element_of(name)
    draw = {"slash": plain_blow, "slashrout": rout}.get(name) or SKILLS[name[len(element):]]
    return draw(element, random.Random(name))


# --- Names, the opening pictures, and numbers

def ribbon():
    """A dark band across the screen, which fades at both ends."""
    surface, context = canvas(320, 64)
    for colour, top, height, alpha in ((INK, 2, 60, 0.88), (GOLD, 0, 2, 1), (GOLD, 62, 2, 1)):
        fade = cairo.LinearGradient(0, 0, 320, 0)
        for place, share in ((0, 0), (0.25, 1), (0.75, 1), (1, 0)):
            fade.add_color_stop_rgba(place, *rgb(colour, alpha * share))
        context.rectangle(0, top, 320, height)
        context.set_source(fade)
        context.fill()
    return surface


def skill_name(words, colour):
    """The name of a skill. The game shows it a little to the right of the middle."""
    shown = [(0, 0), (2, 1), (15, 1), (19, 0)]
    return 19, [part("battle/ribbon", pos=[(0, -15, 0)], scale=[(0, 2, 0.1), (3, 2, 1)], alpha=shown),
                part("glow", mix(colour, INK, 0.4), pos=[(0, -15, 0)], scale=[(0, 5, 0.7)], alpha=shown),
                part(words, pos=[(0, 110, 0), (3, -8, 0), (15, -22, 0), (19, -130, 0)], alpha=shown)]


def opening(figure, colour):
    """Darkens the field, and lets the hero sweep through it, left of the middle in the game."""
    shown = [(0, 0), (3, 1), (25, 1), (29, 0)]
    chance = random.Random(figure)
    lines = [part("streak", mix(colour, WHITE, 0.4), rotation=[(0, math.pi / 2)], scale=[(0, 0.5, 1.6)], alpha=shown,
                  pos=[(0, chance.uniform(400, 1600), y), (29, -chance.uniform(600, 1500), y)])
             for y in range(-380, 0, 32)]
    return 29, [part("battle/shade", pos=[(0, 70, 0)], scale=[(0, 90, 130)], alpha=shown),
                part("glow", colour, pos=[(0, 70, -190)], scale=[(0, 9, 0.2), (4, 9, 5)], alpha=shown),
                part("rays", colour, pos=[(0, 70, -210)], scale=[(0, 2.6, 2.6)], rotation=[(0, 0), (29, 0.7)], alpha=shown),
                *lines,
                part(figure, pos=[(0, 560, -215), (4, 90, -215), (24, 50, -215), (29, -420, -215)], alpha=shown)]


def number(digit):
    return 16, [part(digit, pos=[(0, 0, 0), (3, 0, -22), (6, 0, -14), (16, 0, -40)],
                     scale=[(0, 0.6, 0.6), (2, 1.05, 1.5), (4, 1, 1)], alpha=[(0, 1), (11, 1), (16, 0)])]


def wound():
    """A wound. The game shows it at half its height."""
    return 8, [part("battle/wound", scale=[(0, 1, 2)], alpha=[(0, 0.9), (2, 0.7), (8, 0)])]


def wound_picture():
    surface, context = canvas(140, 200)
    context.scale(1, 200 / 140)
    light(context, 70, 70, 70, "#ff2a1a", 0.9)
    return surface


def shade():
    surface, context = canvas(8, 8)
    context.set_source_rgba(*rgb(INK, 0.72))
    context.paint()
    return surface


# --- Deaths: films that cover a card. `time` runs from 0 to 1.

def bleed(context, time, chance):
    for _ in range(22):
        angle, reach = chance.uniform(0, 7), chance.uniform(10, 80) * min(time * 4, 1)
        context.arc(100 + reach * math.cos(angle), 110 + reach * math.sin(angle) + 40 * time * time,
                    chance.uniform(5, 24) * (1 - reach / 110), 0, 7)
        fill(context, chance.choice(["#a01818", "#c82820"]), 0.9)


def burn(context, time, chance):
    light(context, 100, 130, 100, "#ff5a1c", 0.8)
    tongue = mote("ember")
    for _ in range(34):
        age = (chance.random() + time * 2) % 1
        context.save()
        context.translate(chance.uniform(40, 160), 195 - age * 170 * min(time * 3, 1))
        context.scale(1.1 - age * 0.8, 1.4 - age)
        paste(context, tongue, 0, 0)
        context.restore()


def freeze(context, time, chance):
    grown = min(time * 2.5, 1)
    rounded(context, 28, 200 - 160 * grown, 144, 160 * grown, 8)
    fill(context, "#a8dcf8", 0.5)
    for _ in range(16):
        x, lean = chance.uniform(36, 164), chance.uniform(-22, 22)
        tip = x + lean, 202 - chance.uniform(60, 185) * grown
        fill(context, "#7cc7f2", 0.75, (x, 202), tip, (x + 16, 202))
        fill(context, "#e8f8ff", 0.75, (x, 202), tip, (x - 14, 202))


def lightning(context, time, _):
    chance = random.Random(time)
    for _ in range(3):
        x = chance.uniform(60, 140)
        corners = [(x + chance.uniform(-26, 26), y) for y in range(4, 230, 27)]
        for colour, width, alpha in (("#8a6cff", 12, 0.35), (WHITE, 3, 1)):
            for corner in corners:
                context.line_to(*corner)
            stroke(context, colour, width, alpha)


def flicker(context, time, _):
    light(context, 100, 120, 100, "#a890ff", random.Random(time).uniform(0.4, 1))


DEATHS = {"blood/dead_blood_00": (bleed, ORDINARY), "fire/dead_fire_00": (burn, ORDINARY),
          "ice/dead_ice_00": (freeze, ORDINARY), "thunder/dead_thunder_01": (flicker, ADDED),
          "thunder/dead_thunder_02": (lightning, ADDED)}


def add_death(art, name, draw, blend, frames=18):
    folder = art.folder("effect/" + name)
    for frame in range(frames):
        time = (frame + 1) / frames
        surface, context = canvas(200, 240)
        context.push_group()
        draw(context, time, random.Random(1))
        context.pop_group_to_source()
        context.paint_with_alpha(min(1, (1.05 - time) * 5))
        surface.write_to_png(str(folder / f"0_{frame}.png"))
    list_animation(art.folder("effect"), f'    <animation name="{name}" frames="{frames}" time="1080" blend="{blend}"/>\n')


def add_effects(art):
    for element in MOTES:
        art.animation("battle/" + element, mote(element))
    art.animation("battle/cut", cut(), ADDED)
    for name, draw in (("ribbon", ribbon), ("shade", shade), ("wound", wound_picture)):
        art.animation("battle/" + name, draw())
    art.effect("geffect/ui/diaoxue/diaoxue", wound())
    for digit in range(10):
        picture = art.animation(f"battle/digit{digit}", label(canvas(44, 56)[0], str(digit), 46, "#ffe9a8"))
        art.effect(f"geffect/number/subhp/{digit}", number(picture))
    for name, (draw, blend) in DEATHS.items():
        add_death(art, "animation/skill/dead_" + name, draw, blend)

    for path, *about in (line.split("\t") for line in art.wanted):
        name = path.rpartition("/")[2]
        if path.startswith("geffect/cg/"):
            identifier = 9000 + int(name[2:])
            figure = art.animation("battle/" + name, hero(330, 420, identifier, whole=True))
            art.effect(path, opening(figure, CAMPS[(identifier - 9100) // 100 % len(CAMPS)]))
        elif path.startswith("geffect/skill/skillname/"):
            element, text = element_of(about[0]), about[1]
            words = label(canvas(512, 64)[0], text, 38, mix(ELEMENTS[element], WHITE, 0.6))
            art.effect(path, skill_name(art.animation("battle/name" + name, words), ELEMENTS[element]))
        elif path.startswith("geffect/skill/"):
            art.effect(path, skill_effect(name))


# --- Sounds

# How sharp the wind is, whether it rises, and the note that rings after the blow.
VOICES = {"ember": (0.5, False, 0), "thorn": (0.6, True, 3), "frost": (0.9, True, 12), "mist": (0.1, True, 6),
          "gale": (0.3, True, 9), "tide": (0.2, False, 2), "slash": (0.95, False, None)}


def skill_sound(name):
    """A rush of air, and the blow when the target is seen to take it."""
    sharp, rises, note = VOICES[element_of(name)]
    lands = 0.71 if name.endswith("bolt") else 0.1
    track = sounds.silence(lands + 0.8)
    sounds.mix(track, sounds.wind(lands + (0.15 if note is None else 0.55), sharp, rises), 0, 0.5)
    sounds.mix(track, sounds.drum(), lands, 1)
    if note is not None:
        sounds.mix(track, sounds.pluck(sounds.pitch_of(note, 165), 0.75), lands, 0.5)
    return track


def build(art):
    add_pictures(art)
    add_effects(art)
    for path in art.wanted:
        if path.startswith("sound/battle/"):
            name = path.rpartition("/")[2]
            art.sound("battle/" + name, skill_sound(name.partition(".")[0]))
