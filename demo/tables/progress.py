"""How a role grows: levels, features that open on the way, VIP levels, and the guide for new players."""

import re
import textwrap

from heroes import hero_id
from world import CAMPS, HEROES

MAX_LEVEL = 100

# Feature -> name and the level that opens it. The game itself keeps the training hall closed below 15.
UNLOCKS = {
    1: ("Ladder", 5),
    2: ("Camp War", 14),
    3: ("Training Hall", 15),
    4: ("Blood Battle", 8),
    5: ("Raid Boss", 9),
    6: ("Shards", 6),
    7: ("Hero evolution", 7),
    8: ("Hero cultivation", 12),
    9: ("Recasting", 13),
    10: ("Enhancing", 3),
    11: ("Enhancing skills", 11),
    12: ("Exploration", 10),
}

# The level-up notice of a level that opens something: caption of its button, and where that leads.
GO_TO = {3: ("Enhance", 2), 5: ("Climb", 3), 8: ("Fight", 8), 10: ("Explore", 13), 15: ("Train", 7)}
# By level: a page that the notice names. Most notices have no button, since one would lead out of the campaign.
LOOK_ON = {5: "Troop", 6: "Stronger", 7: "Heroes", 9: "Stronger", 11: "Skills", 12: "Troop", 13: "Equipment",
           14: "War", 20: "Troop", 26: "Troop"}

TROOP_PLACES = [(1, 2), (5, 3), (12, 4), (20, 5)]  # level, heroes that go into battle
VICE_HEROES = [26, 30, 34, 38, 42, 47, 52, 58, 64, 70]  # one more from each of these levels

GUIDE_LINE = 34  # letters
# Each step waits for the one before it. step: window to press, text, and where the adviser stands
# so as not to cover it: 1 low and 2 high on the left, 3 low and 4 halfway down on the right.
GUIDE = {
    1: ("topcontrol/di/di1/touxiang", "That is you, Captain. Tap your picture.", 2),
    2: ("setting/case/login1", "Here you find settings and news. Back home now.", 1),
    3: ("maincontrol/ladder", "Welcome, Captain. Your camp needs you. Open the campaign.", 1),
    4: ("0createcopylevelitem/back/go", "The toll house is close by. Let us look.", 1),
    5: ("stageimageexp/list/sure", "A small fight for a start. You lead, I count.", 1),
    6: ("0ZhuZhanXuanZeHaoYouItem/ZhuZhanXuanZeHaoYouItemButton",
        "Nobody fights alone. Take the first in the list along.", 1),
    7: ("zhenxing1/kaishizhandou",
        "This is how we stand. To battle! Tap a battle to skip it.", 4),
    8: ("battlereward/sure", "Well fought! Take what is yours.", 4),
    9: ("battlereward/case/invite", "Good company. Ask for friendship. It costs nothing.", 1),
    10: ("battlereward/close1", "Back to camp. There is more to do.", 1),
    11: ("maincontrol/market", "Somebody stands at the gate. Shall we see who?", 1),
    12: ("militarystyle/case/silver/ok", "The first draw is free. Let us see who it is.", 1),
    13: ("maincontrol/zhenxing", "A new hero! Show the newcomer to the troop.", 1),
    14: ("roleinformation/case/headback/list/head1", "This place is free.", 3),
    15: ("0militarychooseitem/check", "Choose your new hero.", 4),
    16: ("militarychoose/sure", "And confirm.", 4),
    17: ("maincontrol/home", "Well done. Home, for a moment.", 1),
    18: ("maininterface/face/beibao", "Your backpack feels heavy. Look what is in it.", 4),
    19: ("0mainpackitem/use", "Use the bundle. It was packed for you.", 1),
    20: ("battlereward/sure", "All yours.", 3),
    21: ("maincontrol/home", "Home again. Something waits for you there.", 1),
    22: ("maininterface/wodezhenrong/xinlu", "A present for every day. Fetch the first.", 3),
    23: ("0newrolerewarditem/buy", "This one is yours.", 1),
    24: ("battlereward/sure", "Come back tomorrow for the next.", 3),
    25: ("maincontrol/ladder", "The road is waiting. On to the next battle.", 1),
    26: ("1createcopylevelitem/back/go", "From here on you know the way. Good luck, Captain!", 3),
}

# Steps outside this sequence, which the game shows on its own occasions. No screen of the demo offers them.
HINTS = [30019]
GUIDE.update({step: ("0", "Tap here, Captain.", 1) for step in [27, 30001, 30002, 30004, 30008, *HINTS]})

VIP_CHARGES = [0, 0, 50, 100, 300, 600, 1000, 2000, 4000, 8000, 15000, 30000, 60000]


def build(add):
    for number, (name, level) in UNLOCKS.items():
        add("main.CPlayUnlockConfig", id=number, playName=name, unlockLev=str(level))
    for level in range(1, MAX_LEVEL + 1):
        add_level(add, level)
    for level, charge in enumerate(VIP_CHARGES):
        add_vip(add, level, charge)
    # A step is shown up to this role level. Players above it know the way.
    for step, (window, text, layout) in GUIDE.items():
        add("task.carroweffect", id=step, step=step, startlevel=1, level=5, screen=int(step not in HINTS),
            button=window, usebutton=window, text=spoken(text), textposition=layout)
    for camp in CAMPS:
        add("game.cstarthero", id=camp, heroid=hero_id(camp, 6), name=HEROES[camp][5].name,
            describe=CAMPS[camp].greeting)


def spoken(text):
    """Breaks a text into lines, so that each sentence begins a new one."""
    return "\n".join(textwrap.fill(sentence, GUIDE_LINE) for sentence in re.split(r"(?<=[.!?]) ", text))


def round_off(value):
    """Keeps two leading digits, which are enough for a player."""
    digits = 10 ** max(len(str(int(value))) - 2, 0)
    return int(value / digits + 0.5) * digits


def add_level(add, level):
    news = [name for name, unlock in UNLOCKS.values() if unlock == level]
    places = max(count for start, count in TROOP_PLACES if start <= level)
    if level > 1 and places > max(count for start, count in TROOP_PLACES if start <= level - 1):
        news.append(f"{places} heroes in battle")
    if level in VICE_HEROES:
        news.append("a vice hero" if level == VICE_HEROES[0] else "a further vice hero")
    text = f"You have reached level {level}."
    if level in (21, 22):  # a war diary may have brought a captain past the notice of level 20
        text += f"\n{places} heroes may go into battle."
    if news:
        text += "".join(f"\nNew: {each}" for each in news)
    if level in LOOK_ON:
        text += f"\nLook on the page {LOOK_ON[level]}."
    caption, layout = GO_TO.get(level, ("", ""))
    # The first levels come quickly, so that everything is open before a new captain's stamina is gone.
    add("attr.clevelconfig", id=level, levelexp=round_off(min(30 * 1.28 ** level, 50 * level ** 1.7)),
        herolevelexp=round_off(80 * level ** 1.6), strengthencost=round_off(60 * level ** 1.4),
        canzhan=places, tili=60 + level, huoli=20 + level // 10, invitetimes=5 + level // 10,
        skillexp1=round_off(20 * level ** 1.5), skillexp2=round_off(40 * level ** 1.5),
        skillexp3=round_off(80 * level ** 1.5), skillexp4=round_off(160 * level ** 1.5),
        skillexp5=round_off(320 * level ** 1.5), bonusworth=level * 10, offergrow=level * 2,
        equipexp=round_off(10 * level ** 1.5), lvtext=text, buttontext=caption, layout=str(layout),
        fujiang=sum(start <= level for start in VICE_HEROES))


def add_vip(add, level, charge):
    purchases, resets, sweeps = 2 + level, level // 2, 5 + 5 * level
    text = f"{purchases} purchases of each supply a day,\\n{sweeps} sweeps"
    text += f" and {resets} resets of raids." if resets > 1 else " and one reset of a raid." if resets else "."
    add("game.cvipconfig", id=level, rmb=charge, name=f"VIP {level}" if level else "Every captain",
        text=text, buytimes=purchases, biwulings=purchases, buychips=purchases, resetBattle=resets,
        mopUp=sweeps)
