"""The lucky wheel with its arrow, the tiles of the puzzle, and the lands of boss and explorer."""

import math

from draw import GOLD, GOLD_LIGHT, INK, PANEL_BOTTOM, PANEL_TOP, canvas, mix, plate, rgb, write_tga
from effects import part
from scenes import landscape
from shapes import AMBER, BLUE, GREEN, PURPLE, RED, TEAL, disc, glyph, over, solid

TILE = 64
SIGNS = ("home sword shield flag crown cup star heart bolt mail chat person bag gift chest book "
         "map clock gear lock gem flame eye skull").split()


def wheel(size=492):
    """The wheel: eight fields, one of them straight above the middle."""
    surface = disc(size, PANEL_TOP, PANEL_BOTTOM, GOLD)
    context = canvas(size, size)[1]
    middle = size / 2
    for field in range(8):
        context.move_to(middle, middle)
        context.arc(middle, middle, middle - 6, (field - 0.5) * math.pi / 4, (field + 0.5) * math.pi / 4)
        context.set_source_rgba(*rgb(mix(PURPLE if field % 2 else BLUE, INK, 0.55)))
        context.fill()
    return over(over(surface, context.get_target()), disc(200, PANEL_BOTTOM, INK, GOLD))


def arrow(size=200):
    """The arrow of the wheel. It points up, and turns about its middle."""
    surface, context = canvas(size, size)
    context.translate(size / 2, size / 2)
    for point in ((0, -94), (24, -52), (9, -56), (14, 26), (-14, 26), (-9, -56), (-24, -52)):
        context.line_to(*point)
    context.close_path()
    context.set_source_rgba(*rgb(GOLD_LIGHT))
    context.fill_preserve()
    context.set_source_rgba(*rgb(INK))
    context.stroke()
    return over(surface, disc(36, RED, mix(RED, INK, 0.5), GOLD))


def tiles(edge):
    """All tiles of the puzzle, in three rows of eight."""
    surface, context = canvas(8 * TILE, 3 * TILE)
    for number, sign in enumerate(SIGNS):
        colour = (RED, GREEN, BLUE, PURPLE, AMBER, TEAL)[number % 6]
        tile = over(plate(TILE - 2, TILE - 2, colour, mix(colour, INK, 0.5), edge), glyph(sign, 40))
        row, column = divmod(number, 8)
        context.set_source_surface(tile, column * TILE + 1, row * TILE + 1)
        context.paint()
    return surface


def build(art):
    art.picture("games", "wheel", wheel())
    art.picture("lair", "land", landscape(600, 504, 1))
    art.picture("wilds", "land", landscape(600, 440, 0, with_moon=False))
    art.imageset("games").add_plain("felt", solid(mix(TEAL, INK, 0.7)))
    art.effect("geffect/ui/arrow", (20, [part(art.animation("wheelarrow", arrow()))]))
    write_tga(tiles(GOLD), art.folder("image") / "antiquecount.tga")
    write_tga(tiles("#ffffff"), art.folder("image") / "antiquecount1.tga")
