"""Shops, markets, events and what they pay."""

from heroes import OWN_CAMP, hero_id
from items import ANY_BOOK, ANY_BOOK_FRAGMENT, ANY_EQUIPMENT, ANY_FRAGMENT, ANY_SOUL
from world import CAMPS

GOLD, SOULS, LADDER_SCORE = 1, 2, 3

# What the shops sell: item, count, price. Goods of one's own camp come through its stand-ins.
SHOPS = {
    GOLD: [(3001, 1, 20), (3002, 1, 20), (3003, 1, 30), (3005, 1, 30), (3006, 1, 50),
           (3004, 1, 200),
           (3208, 10, 50), (3402, 1, 80), (3008, 1, 40), (3009, 1, 180), (3102, 1, 60),
           (3263, 1, 100),
           (4004, 1, 60), (4005, 1, 60), (4006, 1, 60), (4010, 1, 400), (4011, 1, 400),
           (4012, 1, 400)],
    SOULS: [(ANY_SOUL + place, 5, price) for place, price in
            zip(range(1, 9), [400, 400, 200, 200, 200, 100, 100, 40])],
    LADDER_SCORE: [(3208, 5, 200), (3102, 1, 300), (3402, 1, 500), (ANY_FRAGMENT + 7, 1, 800),
                   (ANY_FRAGMENT + 8, 1, 800), (ANY_FRAGMENT + 9, 1, 800), (ANY_SOUL + 1, 1, 1000),
                   (ANY_SOUL + 2, 1, 1000), (5417, 1, 6000), (5510, 1, 6000)],
}

ONCE_FOR_ALL, EACH_LEVEL = 1, 2  # VIP offers: from a level on, or only at that level

# Exchange market: reward, count, silver, gold, what is handed in and how many, text
TRADES = [
    (3008, 1, 0, 0, 1, 10, "Ten bronze tokens for a full purse."),
    (3402, 1, 0, 0, 2, 5, "Five silver tokens for the iron."),
    (ANY_EQUIPMENT + 7, 1, 0, 0, 3, 5, "Five gold tokens for the finest\\nweapon of your camp."),
    (ANY_EQUIPMENT + 8, 1, 0, 0, 3, 5, "Five gold tokens for the finest\\narmour of your camp."),
    (ANY_EQUIPMENT + 9, 1, 0, 0, 3, 5, "Five gold tokens for the finest\\nmount of your camp."),
    (3208, 10, 20000, 0, 0, 0, "The healers sell what they do not\\nneed, for 20000 silver."),
    (3102, 1, 0, 40, 0, 0, "A general's diary for 40 gold.\\nThe general would like it back."),
    (3803, 1, 0, 0, 4, 1, "Dorrin, Haska, Aldis, Tobin, Wythe\\nor Jorun for a captain's bundle."),
    (ANY_BOOK + 1, 1, 50000, 0, 5, 1, "One book for another, and 50000\\nsilver for the librarian."),
    (3804, 1, 0, 0, 6, 1, "Dorrin or the like, of your camp or\\nits friend, who has evolved once."),
    (3402, 3, 0, 0, 7, 1, "The finest weapon of your camp,\\nrecast once, for the iron."),
]
HANDED_IN = {
    1: [3601], 2: [3602], 3: [3603],
    4: [hero_id(camp, 8) for camp in CAMPS],
    5: [5121, 5122, 5123, 5124, 5125, 5126],
    6: [hero_id(1, 8)], 7: [4107],
}
# By trade: the accepted variants (1 of the player's own camp, 2 of its friend's), and the lowest rank.
VARIANTS_AND_RANK = {5: ("1-2-3-4-5-6", 0), 6: ("1-2", 1), 7: ("1", 1)}

# Wheels: the eight places of each, as item and count
WHEELS = {
    1: [(3008, 1), (3001, 1), (3208, 5), (3009, 1), (3402, 1), (3010, 2), (3102, 1), (3804, 1)],
    2: [(3001, 2), (3208, 10), (3008, 2), (3005, 1), (3101, 5), (3601, 5), (3010, 1), (3803, 1)],
    3: [(3002, 2), (3208, 15), (3009, 1), (3006, 1), (3102, 2), (3602, 2), (3010, 3), (3804, 1)],
    4: [(3402, 2), (3208, 20), (3009, 2), (3003, 2), (3102, 4), (3603, 1), (3011, 1), (3805, 1)],
}

# Events by their id, which is their kind too: the name on their icon. The game has no panel for 6.
EVENTS = {1: "Meals", 2: "Sign-in", 3: "Levels", 4: "Week", 5: "Top-up", 6: "Gifts", 8: "Card", 9: "Spend"}
EVENT_ITEMS, EVENT_ICONS = 3950, 1030  # an event shows the icon of an item

WEEK = [("Monday", "A new week. The campaign is waiting."),
        ("Tuesday", "Look over your equipment."),
        ("Wednesday", "The Training Hall teaches twice as much."),
        ("Thursday", "Try your luck at the wheel."),
        ("Friday", "A good day to hunt a raid boss."),
        ("Saturday", "Somebody has the shard that you need."),
        ("Sunday", "Send your friends some stamina.")]


def build(add):
    add_shops(add)
    add_wheels(add)
    add_events(add)
    add_achievements(add)


def add_shops(add):
    offer = 0
    for kind, goods in SHOPS.items():
        for item, count, price in goods:
            offer += 1
            add("item.cshopconfig", id=offer, itemid=item, shoptype=kind, num=count, price=price,
                name=add.name(item), rewardcolor=OWN_CAMP)
    offer = 0
    for level in range(13):
        for kind, item, limit, price in [
                (ONCE_FOR_ALL, [3801, 3802, 3807, 3806, 3803, 3804, 3805][level // 2],
                 1 + level // 4, 30 + 80 * (level // 2)),
                (EACH_LEVEL, 3208, 5 + 5 * level, 4), (EACH_LEVEL, 3001, 2 + level, 10)]:
            offer += 1
            add("game.cvipstore", id=offer, vip=level, item=item, type=kind, num=limit, price=price)
    for number, (item, count, silver, gold, handed, needed, text) in enumerate(TRADES, 1):
        variants, rank = VARIANTS_AND_RANK.get(handed, ("0", 0))
        add("item.ctradeconfig", id=number, zoneid="0", starttime="", endtime="",
            times=0 if number < 3 else 5, viplevel=2 if gold else 0,
            describe=text, yinliang=silver, yuanbao=gold, itemlist=handed, itemnum=needed,
            needcolor=variants, itemrank=rank, convert=int(rank == 0),
            item=item, num=count, rewardcolor=OWN_CAMP)
    for number, items in HANDED_IN.items():
        add("item.CItemList", id=number, items=items)
    for number, (item, count, price) in enumerate(
            [(3001, 1, 50), (3601, 1, 80), (3208, 2, 100), (ANY_SOUL + 6, 1, 150),
             (ANY_SOUL + 7, 1, 150),
             (ANY_BOOK_FRAGMENT + 1, 1, 200), (3809, 1, 250)], 1):
        add("item.cfriendshopconfig", id=number, itemid=item, itemnum=count, itemcast=price,
            itemname=f"{price} friendship points", itemdesc="For good neighbours.",
            itemcolor=OWN_CAMP)
    for number, (price, gold, present) in enumerate(
            [(0.99, 60, 3), (4.99, 300, 15), (9.99, 600, 50), (19.99, 1200, 150),
             (49.99, 3000, 500),
             (99.99, 6000, 1200)], 1):
        add("game.caddcashconfig", id=number, price=price, yuanbao=gold, present=present)


def add_wheels(add):
    award = 0
    rule = 0
    for wheel, places in WHEELS.items():
        for place, (item, count) in enumerate(places, 1):
            award += 1
            add("game.cTurntableAwardconfig", id=award, tableid=wheel, itemcheck=place, itemid=item,
                itemnum=count)
    for draw in range(1, 9):  # each draw on a board costs more than the one before
        for kind, cost in [(1, 5000 * draw), (2, 20000 * draw)]:
            rule += 1
            add("game.cTurntableRull", id=rule, tableid=1, type=kind, times=draw, cost=cost)


def add_events(add):
    for event, name in EVENTS.items():
        item = EVENT_ITEMS + event
        add("item.citemattr", id=item, name=name, color=3, icon=EVENT_ICONS + event)
        add("task.ceventconfig", id=event, type=event, icon=item, color=4, sort=event,
            start="2020-01-01 00:00:00", end="2099-12-31 23:59:59")
    for day in range(1, 8):
        add("task.cqiandaoconfig", id=day, item1=3007, num1=day, item2=3208, num2=day, item3=3001,
            num3=1 + day // 4)
    for level in range(10, 101, 10):
        add("task.cqiandaoconfig", id=level, item1=3008, num1=level // 10, item2=3208, num2=level,
            item3=3010, num3=level // 10)
    for day in range(1, 32):
        item = 3805 if day == 31 else [3007, 3001, 3208, 3101, 3008, 3402, 3802][day % 7]
        add("task.csigninconfig", id=day, itemId=item, rewardType=1, time=str(day),
            desc=f"Day {day} of the month")
    for place, days in enumerate([3, 7, 14, 21, 28], 1):
        item = [3801, 3802, 3803, 3804, 3805][place - 1]
        add("task.csigninconfig", id=100 + place, itemId=item, rewardType=2, time="", needtime=days,
            desc=f"{days} days signed in")
    for day, item in enumerate([3801, 3208, 3802, 3102, 3803, 3402, 3804], 1):
        add("task.CRookieConfig", id=day, itemId=item, day=str(day), desc=f"Day {day} with us")
    goals = [60, 300, 1000, 3000, 6000, 10000, 20000]
    prizes = [3801, 3802, 3807, 3803, 3806, 3804, 3805]
    add("task.cchargeconfig", id=1, text="Top up during the event and take a reward at each mark.",
        yuanbao=goals, items=prizes)
    add("task.cconsumeconfig", id=1,
        text="Spend gold during the event and take a reward at each mark.", yuanbao=goals,
        items=prizes)
    for number, (day, text) in enumerate(WEEK, 1):
        add("game.cweekdaysconfig", id=number, day=day, text=text)
    for number, item in enumerate([3801, 3802, 3803], 1):
        add("task.cyaoqingren", id=number, items=item)


# -- Achievements ---------------------------------------------------------------------------------

# What the server counts for an achievement: the hundreds digit of its id.
LEVEL, POWER, HEROES, SILVER_SPENT, GOLD_SPENT, VIP, FRIENDS = range(1, 8)
GOALS = {LEVEL: ("Reach level ", ""), POWER: ("Reach a power of ", ""),
         HEROES: ("Meet ", " different heroes"), SILVER_SPENT: ("Spend ", " silver"),
         GOLD_SPENT: ("Spend ", " gold"), VIP: ("Reach VIP ", ""), FRIENDS: ("Have ", " friends")}

# measure, target, name
FIRST_OF_ALL = [(LEVEL, 40, "River Marshal"), (LEVEL, 80, "Lord of Six Waters"),
                (POWER, 10000, "Hard Fists"), (POWER, 1000000, "Living Legend"),
                (HEROES, 15, "Open House"), (HEROES, 48, "All of Sixwater"), (VIP, 10, "Patron")]
OF_THE_HOST = [(LEVEL, 20, "Bridge Builder"), (LEVEL, 75, "Old Guard"), (HEROES, 12, "Drummer"),
               (GOLD_SPENT, 5000, "Open Purse")]
OF_ONE = [(LEVEL, 10, "On the Road"), (LEVEL, 30, "Worn Boots"), (LEVEL, 60, "New Boots"),
          (POWER, 5000, "Sharp"), (POWER, 50000, "Feared"),
          (HEROES, 5, "Company"), (HEROES, 15, "Troop"), (HEROES, 30, "Army"),
          (SILVER_SPENT, 100000, "Good Customer"), (GOLD_SPENT, 1000, "Deep Pockets"),
          (FRIENDS, 5, "Good Friends"), (FRIENDS, 20, "Popular")]


def text(words):
    return f'<T t="{words}"></T>'


def add_achievements(add):
    """Descriptions are rich text: who did it, the target and the rewards are filled in."""
    def rewards(place):
        return {"itemid1": [3806, 3803, 3804, 3805][place % 4], "itemcolor1": 4, "itemid2": 3010,
                "itemcolor2": 4}

    def goal(measure, parameter):
        before, after = GOALS[measure]
        return text(before) + parameter + (text(after) if after else "") + "<B></B>"

    def first(table, achievements, prizes):
        for place, (measure, target, name) in enumerate(achievements):
            add(table, id=100 * measure + place, chengjiuname=name, needvalue=target,
                desc=goal(measure, "$parameter2$") + text("First: ") + "$parameter1$" + "<B></B>"
                + prizes, **rewards(place))

    first("task.cquanfuchengjiu", FIRST_OF_ALL, "$parameter3$" + text(" and ") + "$parameter4$")
    first("task.ccampchengjiu", OF_THE_HOST, "$parameter3$")
    for place, (measure, target, name) in enumerate(OF_ONE):
        add("task.cgerenchengjiu", id=100 * measure + place, chengjiuname=name, needvalue=target,
            desc=goal(measure, "$parameter1$") + "$parameter2$",
            itemid=[3801, 3807, 3803, 3804][place % 4], itemcolor=4)
