"""Every text that the game shows by number: those of all files in texts/.

$parameter1$ and so on are filled in by the game.
"""

import ast
import collections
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


def read_texts(file):
    """Of a number that stands twice in a dictionary, Python would silently keep the last."""
    numbers = [key.value for node in ast.walk(ast.parse(file.read_text(encoding="utf-8")))
               if isinstance(node, ast.Dict) for key in node.keys if isinstance(key, ast.Constant)]
    twice = [number for number, count in collections.Counter(numbers).items() if count > 1]
    assert not twice, f"{file.name} has {twice} twice"
    return runpy.run_path(str(file))["MESSAGES"]


def build(add):
    for file in sorted(Path(__file__).with_name("texts").glob("*.py")):
        for number, words in read_texts(file).items():
            add("message.cmessage", id=number, type=CHATTER if number in SCROLLING else 1, msg=words)
    for occasion, message in SHARED.items():
        add("task.cweiboconfig", id=occasion, msgid=message)
