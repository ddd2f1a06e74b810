"""Sprites: a hero who stands, walks and strikes, with clothes of two colours and a sword."""

import math

import cairo

from draw import INK, canvas, mix, rgb
from icons import CAMPS, disc, outline, polygon

WIDTH, HEIGHT = 96, 112
FOOT = (48, 102)  # where the figure stands

# Action: frames, milliseconds, and whether the legs and the sword arm move.
ACTIONS = {"stand": (4, 1600, 0, 0), "walk": (8, 720, 1, 0), "hit": (6, 480, 0, 1)}

# From up to down, clockwise: how far the figure looks to the right and towards us. The rest are mirrored.
DIRECTIONS = [(0, -1), (0.7, -0.7), (1, 0), (0.7, 0.7), (0, 1)]


class Pose:
    """Where the parts of the body are in a frame."""

    def __init__(self, action, direction, frame):
        frames, _, walks, strikes = ACTIONS[action]
        turn = 2 * math.pi * frame / frames
        self.side, self.front = DIRECTIONS[direction]
        self.swing = math.sin(turn) * walks
        self.lift = abs(math.cos(turn)) * 2 * walks + math.sin(turn) * (1 - walks)  # steps, or breath
        self.strike = math.sin(math.pi * frame / (frames - 1)) * strikes

    def along(self, forward, right, height):
        """Where a point of the body lies in the picture: forward and right of the foot, and above it."""
        return (FOOT[0] + forward * self.side - right * self.front,
                FOOT[1] - height + (forward * self.front + right * self.side) * 0.35)

    def hand(self, right):
        """Where a hand is. An arm swings against the leg of its side, unless it strikes."""
        if right > 0 and self.strike:
            return self.along(8 + 12 * self.strike, 10 - 6 * self.strike, 34 + 26 * self.strike)
        return self.along(-10 * self.swing * right, 13 * right, 32 + self.lift)


def limb(context, start, end, width, colour):
    for line, paint in ((width + 3, INK), (width, colour)):
        context.move_to(*start)
        context.line_to(*end)
        context.set_line_cap(cairo.LINE_CAP_ROUND)
        context.set_line_width(line)
        context.set_source_rgba(*rgb(paint))
        context.stroke()


def arm(context, pose, right, colour):
    limb(context, pose.along(0, 11 * right, 52 + pose.lift), pose.hand(right), 6, colour)
    disc(context, *pose.hand(right), 3.5, "#f2cfae")


def draw_body(context, pose, camp):
    tunic, cloak, hair = mix(camp, "#ffffff", 0.1), mix(camp, INK, 0.55), "#5b3a22"
    far = -1 if pose.side >= 0 else 1
    shadow = cairo.RadialGradient(*FOOT, 0, *FOOT, 20)
    shadow.add_color_stop_rgba(0, 0, 0, 0, 0.4)
    shadow.add_color_stop_rgba(1, 0, 0, 0, 0)
    context.save()
    context.translate(0, FOOT[1] * 0.65)
    context.scale(1, 0.35)
    context.set_source(shadow)
    context.paint()
    context.restore()
    for right in (far, -far):
        step = 11 * pose.swing * right
        limb(context, pose.along(0, 5 * right, 26 + pose.lift),
             pose.along(step, 5 * right, 2 + max(0, step * 0.25)), 7, "#3b2c22")
    arm(context, pose, far, tunic)

    left, right = pose.along(0, -11, 0)[0], pose.along(0, 11, 0)[0]
    half = max(abs(right - left) / 2, 8)
    x, top, bottom = FOOT[0], FOOT[1] - 58 - pose.lift, FOOT[1] - 22 - pose.lift
    polygon(context, tunic, (x - half, top), (x + half, top), (x + half + 3, bottom), (x - half - 3, bottom))
    polygon(context, "#d9b36a", (x - half - 1, top + 19), (x + half + 1, top + 19), (x + half + 1, top + 23),
            (x - half - 1, top + 23))
    if pose.front <= 0:  # the cloak hides the back
        drift = -6 * pose.side - 4 * pose.swing * pose.side
        polygon(context, cloak, (x - half * (1 + pose.front * 0.1), top - 1), (x + half * (0.4 - pose.front * 0.6), top - 1),
                (x + half * (0.3 - pose.front) + drift, bottom + 10), (x - half - 4 + drift, bottom + 10))
    arm(context, pose, -far, tunic)

    head = x + 3 * pose.side, top - 13
    disc(context, *head, 13, "#f2cfae")
    for eye in (-4.5, 4.5):
        place = eye * max(pose.front, 0.3) + 7 * pose.side
        if pose.front > -0.5 and place < 11:
            disc(context, head[0] + place, head[1] + 4, 1, "#20242e")
    context.new_path()
    if pose.front < 0:
        context.arc(*head, 13.5, 0, 2 * math.pi)
    else:  # down to the forehead, and to the nape of a head that is turned
        context.arc(*head, 13.5, math.pi * (1 - 0.4 * pose.side), math.pi * (2 - 0.2 * pose.side))
    context.close_path()
    outline(context, hair, 2)


def draw_sword(context, pose, camp):
    hand = pose.hand(1)
    angle = -0.5 + 2.2 * pose.strike
    way = math.sin(angle) * (pose.side or 0.5), -math.cos(angle)
    tip = hand[0] + way[0] * 34, hand[1] + way[1] * 34
    limb(context, hand, tip, 4, "#e0e4ee")
    across = hand[0] + way[0] * 5, hand[1] + way[1] * 5
    limb(context, (across[0] - way[1] * 5, across[1] + way[0] * 5), (across[0] + way[1] * 5, across[1] - way[0] * 5), 2.5,
         mix(camp, "#f6d343", 0.5))


# Layer, from below: how it is drawn, and what can be worn there, with its colour.
LAYERS = {"body": (draw_body, {"red": CAMPS[0], "blue": CAMPS[2]}),
          "weapon": (draw_sword, {"sword": CAMPS[4]})}


def build(art):
    folder = art.folder("sprite")
    files = {"models.xml": [f'<model name="hero" des="A hero" titlepos="{FOOT[1] - 4}"/>'],
             "acttype.xml": ['<type id="1" des="peace"><action name="stand"/><action name="walk"/></type>',
                             '<type id="2" des="war"><action name="hit"/></type>'],
             "hero/layerdef.xml": [f'<layer id="{i + 1}" name="{layer}"/>' for i, layer in enumerate(LAYERS)],
             "hero/action/action.xml": [f'<action name="{name}"/>' for name in ACTIONS] + ['<action name="run" ref="walk"/>'],
             "animations.xml": [f'<action name="hero/action/{name}" frames="{frames}" time="{time}" front="01" back="10" '
                                f'width="44" height="{FOOT[1]}"/>' for name, (frames, time, _, _) in ACTIONS.items()]}
    for layer, (draw, components) in LAYERS.items():
        files[f"hero/{layer}/{layer}.xml"] = [f'<{layer} name="{name}"/>' for name in components]
        for component, camp in components.items():
            for action, (frames, time, _, _) in ACTIONS.items():
                name = f"hero/{layer}/{component}/{action}"
                files["animations.xml"].append(f'<animation name="{name}" layout="5" frames="{frames}" time="{time}" '
                                               f'x="{FOOT[0]}" y="{FOOT[1]}"/>')
                (folder / name).mkdir(parents=True, exist_ok=True)
                for direction in range(len(DIRECTIONS)):
                    for frame in range(frames):
                        surface, context = canvas(WIDTH, HEIGHT)
                        draw(context, Pose(action, direction, frame), camp)
                        surface.write_to_png(str(folder / name / f"{direction}_{frame}.png"))
    for name, lines in files.items():
        path = folder / name
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text("<list>\n    " + "\n    ".join(lines) + "\n</list>\n", encoding="utf-8")
