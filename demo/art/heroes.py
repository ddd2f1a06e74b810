"""The signs of attributes, kinds of equipment and draws."""

from shapes import AMBER, BLUE, GOLD_LIGHT, PURPLE, RED, glyph, over, round_icon, solid

# Image: glyph and colour. They stand in lines of text, so each is as high as a line.
LINE = 30
ATTRIBUTES = {
    "bing": ("heart", "#5fcf62"), "gong": ("sword", "#f0703c"), "fang": ("shield", "#4a9df0"),
    "ji": ("book", "#b765f0"), "shi": ("bolt", "#f6d343"), "faqiang": ("flame", "#f5913a"),
    "wubao": ("star", "#f0703c"), "jibao": ("star", "#b765f0"), "mianshang": ("shield", "#5fcf62"),
    "pofang": ("hammer", "#f0703c"), "mingzhong": ("target", "#f6d343"), "shanbi": ("swap", "#7cc7f2"),
    "kangbao": ("shield", "#f6d343"),
}
KINDS = {"qi": ("sword", RED), "fu": ("shield", BLUE), "ma": ("horseshoe", AMBER), "ji": ("book", PURPLE)}
DRAWS = {"gold": ("crown", "#c99a2e"), "silver": ("star", "#7f8ba3"), "copper": ("flag", "#a85a32")}


def build(art):
    for name, (sign, colour) in DRAWS.items():
        art.picture("recruitment", name, round_icon(sign, colour, 112))
    for name, (sign, colour) in ATTRIBUTES.items():
        art.picture("newbutton1", name, over(solid(colour, 0, LINE), glyph(sign, 24, colour)))
    for name, (sign, colour) in KINDS.items():
        art.picture("newcontrol13", name, round_icon(sign, colour, 48))
    art.picture("recruitment", "chosen", solid(GOLD_LIGHT))
