"""Pictures that many screens share: icons, the camps' advisers and the grounds behind heroes."""

from draw import GOLD, INK, mix
from icons import CAMPS, hero
from scenes import MOODS, landscape
from shapes import (AMBER, BLUE, GLYPHS, GREEN, PURPLE, RED, TEAL, badge, coin, disc, glyph, over, round_icon, tick)

# Glyphs whose round icons are not blue, by colour.
GROUNDS = {RED: "sword flag heart flame skull gift", GREEN: "map bolt up chat", AMBER: "crown cup chest bag hammer star",
           PURPLE: "book wheel gem eye", TEAL: "person people swap clock"}
GOLD_COIN, SILVER_COIN = "#f0b929", "#aeb8cc"
HIGHEST_VIP = 15


def add_icons(art):
    colours = {name: colour for colour, names in GROUNDS.items() for name in names.split()}
    for name in GLYPHS:
        art.picture("icons", name, round_icon(name, colours.get(name, BLUE)))
        art.picture("glyphs", name, glyph(name, 48))
    for name, picture in {"gold": coin(48, GOLD_COIN), "silver": coin(48, SILVER_COIN, "shield"),
                          "soul": glyph("flame", 48, "#b765f0"), "stamina": glyph("bolt", 48, "#5fcf62"),
                          "vigour": glyph("heart", 48, "#f0703c"), "honour": coin(48, "#d0604c", "sword"),
                          "power": coin(48, "#5b9be6", "cup"), "tick": tick(48, "#7fe08a")}.items():
        art.picture("icons", name, picture)
    art.picture("newbutton1", "Xianjin", coin(32, SILVER_COIN, "shield"))
    art.picture("newbutton1", "5", coin(32, GOLD_COIN))
    for imageset in ("newcontrol10", "newcontrol11"):
        for level in range(HIGHEST_VIP + 1):
            art.picture(imageset, f"vip{level}", badge(f"VIP {level}"))


def build(art):
    add_icons(art)
    for camp, colour in enumerate(CAMPS, 1):
        adviser, captain = 9050 + 100 * camp, 9006 + 100 * camp
        art.picture("zuozhe", camp, hero(220, 280, adviser, whole=True))
        art.picture("newbattle11", f"head{camp}",
                    over(disc(96, colour, mix(colour, INK, 0.6), GOLD), hero(88, 88, captain, corner=44)))
    for mood in range(len(MOODS)):
        art.picture(f"roleback{mood}", mood, landscape(640, 440, mood))
