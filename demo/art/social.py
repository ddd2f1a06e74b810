"""The chat's paper: its lines have dark colours."""

from shapes import solid


def build(art):
    art.picture("social", "paper", solid("#f4ead2", size=256))
