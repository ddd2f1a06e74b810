"""The chat's ground. Its lines are dark cyan with a black border, and stand out best on black."""

from shapes import solid


def build(art):
    art.picture("social", "night", solid("#020306", size=256))
