"""Ladder, camp war, raids, exploration and the smaller modes, with the numbers of the battle itself."""

import pictures
from heroes import hero_id
from items import ANY_BOOK_FRAGMENT, ANY_FRAGMENT, ANY_SOUL
from pictures import path
from stages import BOSSES, HOLLOW, MERCENARIES
from world import CAMPS, HEROES, TIPS

# Movements of the battle in milliseconds and pixels; a pair is written first;second.
BATTLE_PARAMETERS = {
    10101: "1900",      # entry: the whole
    10103: "520",       # entry: height of the fall; arrival: way behind the place
    10104: "60",        # landing and arrival: how far past the place
    10201: "600",       # lunge: the whole
    10202: "0;100",     # lunge and leap: way out
    10203: "100;200",   # lunge: hold
    10204: "200;350",   # lunge: way back
    10205: "350;600",   # lunge: rest
    10206: "30",        # after-images: one each ...
    10207: "180",       # ... that lives so long
    10208: "0;350",     # ... in this time
    10209: "400;500",   # fading out: end of the fade, the whole
    10210: "600",       # arrival: the whole
    10211: "0;350",     # arrival: run up
    10212: "350;600",   # arrival: settle
    10213: "500",       # wait before the first reserve steps in
    10214: "130;0",     # leap: size at the top, in percent
    10215: "0;100",     # leap: growing
}

FIRST_SYLLABLES = ("Bran Hal Mor Tes Wil Ros Ger Ald Fen Isk Jor Kel Lor Mir Nor Osk Pel Quen Rus Sab Tor "
                   "Ulf Ver Wyn Yor Zan Cor Dun Elm Gar Hes Ivo Jas Kor Len Mag Ned Oli Per Ril").split()
SECOND_SYLLABLES = ("ric wen dor sa nor ley win ka mar ten rik lyn gar eth ion us ira ola bur den fay "
                    "mon vin tas rin lor sen dra mir ko van tis bel do ras ven pa hel gus nia").split()

# Evenings at the Lantern House: hero, weekday of the double effect, then what is said on two ordinary
# evenings, to a stranger, after a dull visit, after a good one, and to a friend
LANTERN_HOUSE = [
    ((2, 1), 1, "Sit. The tea is hot and the wood is quiet.", "I tuned the lute. It disagrees.",
     "Do I know you, Captain?", "You looked at the map all evening.",
     "I have not laughed like that since spring.",
     "There you are. I kept the good cushion for you."),
    ((3, 2), 2, "Listen. Snow on the roof.", "I won at cards. Against myself, but fairly.",
     "The door lets in the cold. Come in or go out.", "You fell asleep over the soup.",
     "Come back soon. The lake will still be there.",
     "I knew your step on the stairs."),
    ((4, 1), 3, "Tell me a story, and I shall tell you how it ends.",
     "The fog is thick tonight. Good. Let it wait outside.",
     "People who come here want something. What is it?", "You are tired. So is your story.",
     "That was a fine tale, and nobody drowned in it.",
     "You hear the bell too, do you not? Stay a while."),
    ((5, 1), 4, "I raced the milk cart today. I won.", "Boots off, feet up, no orders.",
     "Careful, that chair bites strangers.", "You talked about fodder for an hour.",
     "Same time tomorrow? I shall let you win.",
     "I saved you the seat with the view of the road."),
    ((6, 1), 5, "Drinks are on the house. I own the house this week.",
     "I have a map. It may even be real.",
     "Business or pleasure, Captain?", "You count your change like a tax man.",
     "Best company this side of the breakwater.",
     "For you the price is always fair."),
    ((1, 2), 6, "Mind the sparks.", "I made you a cup. It is iron. It will outlive us.",
     "You hold that cup as if it were a sword.", "Next time bring words as well.",
     "You may keep the cup.",
     "My friend! Put your hands near the fire."),
]
MOODS = ["yiban1", "yiban2", "keqiu", "chaping", "haoping", "linjin"]


def build(add):
    add_battle(add)
    add_names(add)
    add_lantern_house(add)
    add_ladder(add)
    add_blood_battle(add)
    add_camp_war(add)
    add_raids_and_exploration(add)
    for number, (time, icons, result) in enumerate([(300, 12, [48, 32, 16]),
                                                    (240, 18, [48, 36, 24]),
                                                    (180, 24, [48, 40, 32])], 1):
        add("minigame.clianliankandifficultyconfig", id=number, time=time, iconcount=icons,
            result=result)
    for number, tip in enumerate(TIPS, 1):
        add("message.cTishiMessage", id=number, msg=tip)


def add_battle(add):
    for number, value in BATTLE_PARAMETERS.items():
        add("para.cparaconfig", id=number, para=value)
    # Strength of heroes of other camps in percent, from the friend's down to the furthest
    add("task.cbasedatacfg", id=1, recoveryInterval=6, getFriendTiTimes=10, activityTiNum=50,
        buyRecoverTiNum=20,
        heropurpleoneatt=100, heropurpletwoatt=90, heroblueoneatt=70, herobluetwoatt=70,
        herogreenatt=60,
        herowhiteatt=50, xueliangxishu=10, gongjixishu=24, fangyuxishu=30, zhilixishu=15,
        suduxishu=100,
        putugongjiid=5100)
    # What recovering costs in gold, for each further time a day: the supplies, then a life in the Blood Battle
    for number, first in {3001: 20, 3002: 20, 3003: 30, 3005: 30}.items():
        add("task.chuifuconfig", id=number, price=[first + 10 * (time // 2) for time in range(15)])
    add("task.chuifuconfig", id=2000, price=[10, 20, 40, 80, 160])
    for number, (vip, name, minutes, grow, kind, price) in enumerate([
            (0, "Sword drill", 30, 4, 1, 20), (0, "Forced march", 60, 9, 1, 40),
            (0, "Night watch", 240, 30, 1, 120),
            (1, "Sparring with Brannoc", 120, 25, 2, 20),
            (2, "A week at the lake school", 480, 90, 2, 60),
            (4, "Lessons from the Admiral", 240, 80, 2, 80),
            (6, "Hunting with the wardens", 360, 130, 2, 120),
            (8, "The marshal's war game", 480, 190, 2, 160)], 1):
        add("task.ctimetaskconfig", id=number, vip=vip, name=name, time=minutes, grow=grow,
            pricetype=kind, price=price)


def add_names(add):
    """Record 0 tells how many syllables there are; together they fit a name of seven letters."""
    add("game.cranname", id=0, first=str(len(FIRST_SYLLABLES)), middle=str(len(SECOND_SYLLABLES)))
    for number, (first, second) in enumerate(zip(FIRST_SYLLABLES, SECOND_SYLLABLES), 1):
        add("game.cranname", id=number, first=first, middle=second)


def add_lantern_house(add):
    for number, ((camp, place), day, *lines) in enumerate(LANTERN_HOUSE, 1):
        hero = hero_id(camp, place)
        portrait, in_battle = path(pictures.portrait(hero)), path(pictures.in_battle(hero))
        words = dict(zip(MOODS, lines))
        add("task.cmeirenconfig", id=number, heroid=hero, heroid1=hero,
            name1=HEROES[camp][place - 1].name,
            pic1=portrait, pic2=in_battle, date=day,
            bonus=[int(other != number) for other in range(1, 7)],
            skin=[number], **words)
        add("task.ccosplay", id=number, number=10 * number,
            name=f"{CAMPS[camp].name} festival dress",
            firstpic=portrait, secondpic=portrait, thirdpic=portrait, fourthpic=portrait,
            pic3id=number)
        add("task.cpiclink", id=number, picid=in_battle)


def add_ladder(add):
    for color, (name, minutes, score) in enumerate([("Linen bag", 60, 60),
                                                    ("Leather bag", 120, 150),
                                                    ("Iron box", 240, 360),
                                                    ("Strongroom", 480, 900)], 1):
        add("task.CScoreBagConfig", id=color, color=color, desc=name, maxTime=minutes,
            maxScore=score,
            initialScore=score // 10, addSpeed=round(score * 0.9 / minutes, 2),
            awardCoefficient=1 + color / 10,
            up=0.3, down=0.1)
    start = 1
    for number, end in enumerate([1, 3, 10, 50, 200, 1000, 5000, 20000], 1):
        add("task.ctianticonfig", id=number, srartrank=start, endrank=end, jifena=1000 // number,
            jifenb=1.5 / number,
            level=100 - 12 * (number - 1),
            battleID=[MERCENARIES + 1 + (number * 3 + place) % 20 for place in range(3)])
        start = end + 1


def add_blood_battle(add):
    for number, (item, price) in enumerate([(3208, 10), (3008, 20), (3402, 40), (ANY_SOUL + 8, 60),
                                            (3803, 100),
                                            (5418, 200), (5512, 300), (3804, 500), (3263, 800),
                                            (3805, 1200)], 1):
        add("task.cxuezhanguding", id=number, item=item, price=price, enable=1)
    for number, (item, price) in enumerate([(3007, 5), (3208, 8), (3263, 50)], 1):
        add("task.cxuezhanxunhuan", id=number, item=item, price=price, enable=1)
    for rank in range(1, 51):
        gold = 500 if rank == 1 else 300 if rank < 4 else 150 if rank < 11 else 60
        add("task.cxuezhanpaiming", id=rank,
            describe=f"{gold} gold and {1000 * (51 - rank)} silver")


def add_camp_war(add):
    for camp, data in CAMPS.items():
        add("campwar.CCampNameInfo", id=camp, campName=data.name, tip=data.motto)
    # Five rounds in which each camp meets each other one
    fight = 0
    ring = list(CAMPS)
    for state in range(1, 6):
        for first, second in zip(ring[:3], reversed(ring[3:])):
            for host, opponent in ((first, second), (second, first)):
                fight += 1
                add("campwar.CCampwarFightInfo", id=fight, state=state, host=host,
                    opponent=opponent)
        ring = [ring[0], ring[-1]] + ring[1:-1]
    for cheer in range(1, 7):
        add("campwar.CCampwarInfo", id=cheer, starttime="20:00", endtime="20:10",
            personalguwucost=10 * cheer,
            wholeguwucost=20, fuhuowait=10, fuhuocost=10, winscore1=10, losescore1=3, blankscore1=5,
            winscore2=20, losescore2=6, blankscore2=10, guwuaward=100, continueaward=5)
    for number, (troops, attack, wisdom, defence) in enumerate([(0.1, 0, 0, 0), (0, 0.1, 0, 0),
                                                                (0, 0, 0, 0.1), (0, 0, 0.1, 0)], 1):
        for table in ("campwar.CCampwarBuffInfo", "explore.CExploreBuffInfo"):
            add(table, id=number, buffid=number, binli=troops, gongji=attack, jilue=wisdom,
                fangyu=defence)
    add("campwar.CCampWarFall", id=1, isR=1, count=20, awardID=3809, share=1)


RAID_HONOUR, CAMP_WAR_POINTS = 1, 2


def add_raids_and_exploration(add):
    for boss in range(1, 5):
        for level in range(1, 61):
            add("game.CZhanMoBossGuanLianBiao", id=boss * 1000 + level, BattleNpcID=BOSSES + boss,
                AwardID=3810 if level < 30 else 3804)
    prizes = [(3208, 5, 100), (3008, 2, 200), (3402, 1, 500), (3804, 1, 1500), (3805, 1, 4000)]
    number = 0
    for kind, factor in [(RAID_HONOUR, 1), (CAMP_WAR_POINTS, 2)]:
        for item, count, price in prizes:
            number += 1
            add("game.chuodongduihuan", id=number, huodongtype=kind, jiangliid=item,
                jianglinum=count,
                tiaojianleixing=kind, tiaojianshuliang=price * factor)
    add("chips.CChipInfo", id=1, fightTimes=10, lostTimes=5)
    add("explore.CExploreInfo", id=1, bossProbability=5, monsterProbability=70, pvpProbability=25,
        monsterProbability1=60, monsterProbability2=30, monsterProbability3=10, guwuCost=20,
        effectTimes=10,
        dropItem1=3809, dropItem2=ANY_FRAGMENT + 4, dropItem3=ANY_BOOK_FRAGMENT + 2)
    for boss in range(1, 5):
        add("explore.CExploreBossInfo", id=boss, npcId=BOSSES + boss, awardId=3810, itemsId=1,
            probabilityId=1)
    for kind in range(1, 4):
        for road in range(1, 4):
            add("explore.CExploreMonsterInfo", id=kind * 10 + road,
                battleId=HOLLOW + road * 1000 + 30 * kind + 1,
                awardId=3809, type=100 + kind)
    for number, (score, title) in enumerate([(0, "Walker"), (50, "Pathfinder"), (200, "Tracker"),
                                             (800, "Riverwise"),
                                             (3000, "Mistwalker"), (10000, "Who Came Back")], 1):
        add("explore.CExplorePvpHonorInfo", id=number, score=score, honorName=title)
    for number in range(1, 6):
        add("explore.CExploreDropProbabilityAdd", id=number, ybConsume=10 * number,
            probabilityAdd=5 * number)
