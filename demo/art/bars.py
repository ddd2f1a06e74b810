"""The fills and badges of the status bar, and the guide's spark."""

import math

from draw import GOLD_LIGHT, INK, canvas, plate, rgb
from effects import breathing
from shapes import PURPLE, TEAL, badge

RING = 90


def ring(colour, line):
    surface, context = canvas(RING, RING)
    context.arc(RING / 2, RING / 2, RING / 2 - 4, 0, 2 * math.pi)
    context.set_source_rgba(*rgb(colour))
    context.set_line_width(line)
    context.stroke()
    return surface


def build(art):
    for name, picture in {"ringback": ring("#34446c", 6), "ring": ring("#7cc7f2", 6),
                          "track": plate(192, 28, INK, "#16203a", "#4a5a80", radius=6),
                          "stamina": plate(186, 22, "#3f9152", "#256236", "#5fcf62", radius=4, line=1),
                          "weekcard": badge("Week card", TEAL, 104, 26),
                          "monthcard": badge("Month card", PURPLE, 104, 26)}.items():
        art.picture("bars", name, picture)
    art.effect("geffect/ui/newguide/spark", breathing("glow", 0.3, 0.5, GOLD_LIGHT))
