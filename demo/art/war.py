"""Pictures of the camp war, the ladder and the blood battle."""

from draw import GOLD, GOLD_DARK, GOLD_LIGHT, INK, label, plate
from shapes import RED, arrow, disc, glyph, round_icon
from skin import camp_badge

MEDALS = {1: (GOLD_LIGHT, GOLD), 2: ("#f2f5fa", "#9aa6ba"), 3: ("#f0b88a", "#a8642f")}


def medal(rank, size=52):
    surface = disc(size, *MEDALS[rank], GOLD_DARK)
    label(surface, str(rank), 28, INK)
    return surface


def build(art):
    art.picture("war", "previous", arrow(36, GOLD_LIGHT, 3))
    art.picture("war", "next", arrow(36, GOLD_LIGHT, 1))
    art.picture("war", "chest", round_icon("chest", RED, 88))
    art.picture("war", "bag", glyph("bag", 26))
    art.picture("war", "highlight", plate(168, 152, GOLD_DARK, INK, GOLD, 12))
    for rank in MEDALS:
        art.picture("war", f"medal{rank}", medal(rank))
    for camp in range(1, 7):
        art.picture("newcontrol13", f"camp{camp}", camp_badge(96, camp, GOLD_DARK))
