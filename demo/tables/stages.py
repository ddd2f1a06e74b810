"""The campaign: the same ten chapters for six camps, on the three roads that friends share."""

import textwrap

from heroes import OWN_CAMP
from items import ANY_BOOK, ANY_BOOK_FRAGMENT, ANY_FRAGMENT, ANY_SOUL
from world import CAMPS, CHAPTERS, LANDS, MONSTERS, ROADS, STORIES

BATTLES = 9
LEVELS = [1, 5, 10, 15, 21, 28, 36, 45, 55, 66]  # needed for each chapter
TRAINING, RAID, BOSS = 0, 1, 2                   # raids and bosses can be swept and fought again
HOLLOW, MERCENARIES, BOSSES = 10000, 18000, 19000
# The game tells of a new level only after a battle, so no prize may bring level 14, which opens the War.
PRIZE_EXPERIENCE = {2: 40}


def broken(text, letters):
    """Breaks a text into lines of at most so many letters. The game itself would break them inside words."""
    return "\\n".join(textwrap.wrap(text, letters))


def figure(road, chapter, which):
    """A monster of a chapter; its fourth is the boss."""
    return HOLLOW + road * 1000 + chapter * 10 + which


def build(add):
    add_figures(add)
    for camp in CAMPS:
        for chapter in range(1, len(CHAPTERS) + 1):
            add_chapter(add, camp, chapter)
    # The distance of a battle's picture from the map's left edge, by road and half.
    for half in range(1, 7):
        for place in range(1, BATTLES + 1):
            add("task.cguankaposition", id=half * 10 + place,
                position=[40, 190, 330, 250, 110, 20, 160, 300, 380][place - 1])


def add_figures(add):
    common = [picture for picture, (_, kind) in MONSTERS.items() if not kind]
    bosses = [picture for picture, (_, kind) in MONSTERS.items() if kind]
    for road in range(1, len(ROADS) + 1):
        for chapter, (_, adjective, _) in enumerate(LANDS, 1):
            for which in range(1, 4):
                picture = common[(chapter + 2 * which + road) % len(common)]
                name, kind = MONSTERS[picture]
                add_figure(add, figure(road, chapter, which), f"{adjective} {name}", picture, kind,
                           min(1 + chapter // 3, 4), road)
            picture = bosses[(chapter + road) % len(bosses)] if chapter < 10 else bosses[-1]
            name, kind = MONSTERS[picture]
            add_figure(add, figure(road, chapter, 4), name, picture, kind, min(3 + chapter // 4, 5),
                       road)
    for place, picture in enumerate(bosses, 1):
        add_figure(add, BOSSES + place, MONSTERS[picture][0], picture, 1, 5, place % 3 + 1)
    # Swords for hire on the Ladder, in raids and wherever a player is missing. They look like heroes.
    names = ["Hired Sword", "Lone Archer", "Toll Keeper", "Deserter", "Old Sergeant", "River Guide",
             "Bounty Hunter", "Wandering Monk", "Pit Fighter", "Smuggler", "Horse Thief",
             "Gravedigger",
             "Card Player", "Night Watch", "Stranger", "Treasure Seeker", "Poacher", "Rebel", "Spy",
             "Knight Errant"]
    for place, name in enumerate(names, 1):
        picture = 9000 + ((place - 1) % 6 + 1) * 100 + (place - 1) // 6 + 5
        add_figure(add, MERCENARIES + place, name, picture, 0, place % 4 + 1, place % 3 + 1)


def add_figure(add, number, name, picture, kind, color, side):
    add("battle.cbattlenpcconfig", id=number, dravel=side, name=name, color=color, icon=picture,
        pic=picture, battletype=kind)


def add_chapter(add, camp, chapter):
    road = (camp + 1) // 2
    stage = camp * 100 + chapter
    place = ROADS[road - 1][chapter - 1]
    add("task.cfubenconfig", id=stage, name=place, icon=9700 + (chapter + road) % 8 + 1,
        guankanum=BATTLES, describe=broken(CHAPTERS[chapter - 1], 54),
        drop1=ANY_FRAGMENT + chapter % 3 * 3 + 2, drop1color=OWN_CAMP,
        drop2=ANY_SOUL + 8 - (chapter - 1) % 8, drop2color=OWN_CAMP,
        drop3=ANY_BOOK_FRAGMENT + chapter % 6 + 1, drop3color=OWN_CAMP,
        rewardexp=str(PRIZE_EXPERIENCE.get(chapter, 60 * chapter ** 3)),
        rewardshengwang=str(10 * chapter),
        rewardemoney=str(1000 * chapter * chapter), levlimit=LEVELS[chapter - 1],
        dropitem1=3801 + min((chapter - 1) // 3, 3), dropitem2=3010,
        # A new captain's first skills, to carry and to train
        dropitem3=ANY_BOOK + chapter if chapter < 3 else 3402 if chapter > 4 else 3001, dropitem3color=OWN_CAMP)
    for battle in range(1, BATTLES + 1):
        add_battle(add, camp, road, chapter, battle)
    number = stage * 10 + 1
    lines = [line.format(place=place, camp=CAMPS[camp].name) for line in STORIES[chapter - 1]]
    add("task.cjuqingconfig", id=number, desc="$".join(broken(line, 44) for line in lines))


def add_battle(add, camp, road, chapter, battle):
    kind = {3: RAID, 6: RAID, 9: BOSS}.get(battle, TRAINING)
    step = (chapter - 1) * BATTLES + battle
    drops = {}
    # The first battle of the game, and two more in each chapter, give experience and no items.
    if battle not in (1, 4, 7):
        drops = {"drop1": ANY_FRAGMENT + (step - 1) % 9 + 1, "drop1color": OWN_CAMP}
        if kind == BOSS:
            drops.update(drop2=ANY_SOUL + 8 - (chapter - 1) % 8, drop2color=OWN_CAMP)
        elif kind == RAID:
            drops.update(drop2=ANY_BOOK_FRAGMENT + chapter % 6 + 1, drop2color=OWN_CAMP)
    add("task.cguankaconfig", id=(camp * 100 + chapter) * 10 + battle, type=kind,
        name=LANDS[chapter - 1][2][battle - 1],
        battleID=figure(road, chapter, 4 if kind == BOSS else (battle - 1) % 3 + 1),
        expreward=(20 + 12 * step) * (1 if drops else 2), moneyreward=150 + 60 * step,
        times={TRAINING: 10, RAID: 5, BOSS: 3}[kind], costtili=6 if kind == BOSS else 5, **drops)
