"""Every text that the game shows by number: those of all files in texts/.

$parameter1$ and so on are filled in by the game.
"""

import runpy
from pathlib import Path

from progress import UNLOCKS

CHATTER = 2  # a message of this type scrolls through the notice bar; all others float up


def opens(feature):
    name, level = UNLOCKS[feature]
    return f"{name}: from level {level}."


def page(*paragraphs):
    """Rich text for the rule pages."""
    return "<B></B>".join(f'<T t="{words}"></T>' for words in paragraphs)


SCROLLING = range(601, 607)

# Occasion for sharing -> message
SHARED = {1: 501, 2: 502, 3: 503, 4: 504, 5: 505}


def build(add):
    for file in sorted(Path(__file__).with_name("texts").glob("*.py")):
        for number, words in runpy.run_path(str(file))["MESSAGES"].items():
            add("message.cmessage", id=number, type=CHATTER if number in SCROLLING else 1, msg=words)
    for occasion, message in SHARED.items():
        add("task.cweiboconfig", id=occasion, msgid=message)
