"""Heroes with their skills, souls and equipment: everything whose id has the camp as its hundreds digit."""

from collections import namedtuple

from world import CAMPS, HEROES, TRADES

OWN_CAMP = 1  # variant 1 of a camp's thing is the one of the role's own camp
NO_CAMP = 7   # a thing that looks the same to everybody

ARMY, ATTACK, DEFENCE, WISDOM = 12, 22, 32, 42  # what a relation or a passive skill raises
ATTRIBUTE_NAMES = {ARMY: "health", ATTACK: "attack", DEFENCE: "defence", WISDOM: "wisdom"}

WEAPON, ARMOUR, MOUNT = 1, 2, 3

# How fighters move, and how the fallen leave the field.
LUNGE, RECOIL, SWAY, PULSE, LEAP, VANISH = 1, 2, 3, 5, 8, 12
BLEED, BURN, FREEZE, SHOCK, FLY_OFF, HALVES, QUARTERS, STAND = 0, 1, 2, 3, 4, 5, 6, 99
DEATHS = {"ember": BURN, "thorn": BLEED, "frost": FREEZE, "mist": SHOCK, "gale": SHOCK, "tide": FREEZE}

# Where a skill strikes: aim type, kind of effect (0 on each target, 1 over an area, 2 flying there),
# which effect and icon of the element it shows, how attacker and target move, how the fallen leave if
# not by the element, and how the text says it.
Strike = namedtuple("Strike", "aim kind effect icon move recoil death whom")
STRIKES = {
    "one": Strike(5, 0, "", 0, LEAP, RECOIL, FLY_OFF, "one enemy"),
    "front": Strike(1, 1, "wave", 1, LUNGE, RECOIL, None, "the front row"),
    "back": Strike(2, 2, "bolt", 2, PULSE, RECOIL, None, "the back row"),
    "row": Strike(3, 1, "wave", 1, PULSE, SWAY, None, "one row"),
    "column": Strike(4, 1, "longwave", 1, LUNGE, RECOIL, QUARTERS, "one column"),
    "all": Strike(6, 1, "greatwave", 1, PULSE, SWAY, None, "all enemies"),
}


def hero_id(camp, place):
    return 9000 + camp * 100 + place


def grow(base, color):
    """A better colour starts higher and grows faster."""
    return base * (0.8 + 0.08 * color)


def build(add):
    add_heroes(add)
    add_skills(add)
    add_equipment(add)


def add_heroes(add):
    catalogue = 0
    for camp, heroes in HEROES.items():
        for place, hero in enumerate(heroes, 1):
            hero_number = hero_id(camp, place)
            trade = TRADES[hero.trade]
            soul = 6000 + camp * 100 + place
            relations = relations_of(camp, place)
            add("item.cheroconfig", id=hero_number, dravel=camp, name=hero.name, color=hero.color,
                deify=int(hero.color == 5), icon=hero_number, pic=hero_number,
                describe=hero.describe,
                army=round(grow(trade.army, hero.color)), atta=round(grow(trade.atta, hero.color)),
                denf=round(grow(trade.denf, hero.color)), wise=round(grow(trade.wise, hero.color)),
                speed=trade.speed,
                armygrow=round(grow(trade.army, hero.color) / 18, 1),
                attagrow=round(grow(trade.atta, hero.color) / 18, 1),
                denfgrow=round(grow(trade.denf, hero.color) / 18, 1),
                wisegrow=round(grow(trade.wise, hero.color) / 18, 1), speedgrow=0,
                evoarmygrow=round(trade.army * 0.4), evoattagrow=round(trade.atta * 0.4),
                evodenfgrow=round(trade.denf * 0.4), evowisegrow=round(trade.wise * 0.4),
                evospeedgrow=3, soulid=soul, exchangenum=20 * hero.color,
                bindskill=5000 + camp * 100 + place,
                bindsweapon=equipment(camp, 3, WEAPON), bindscloth=equipment(camp, 3, ARMOUR),
                bindshorse=equipment(camp, 3, MOUNT), sort=(6 - hero.color) * 100 + place,
                qiyuan=[text for text, _, _ in relations],
                qiyuanxianshi=[name for _, name, _ in relations],
                qiyuanattr=[entry for _, _, entry in relations])
            add("item.citemattr", id=soul, name=f"Soul of {hero.name}", color=hero.color, camp=camp,
                type=0, icon=hero_number, maxpile=999, sort=600 + place,
                describe=f"Gather enough of them, and {hero.name} joins you.",
                drop=f"Campaign, soul shop and the {CAMPS[camp].name} wheel.",
                # the count needed by colour: green par5, blue par4, purple par2
                par1=hero_number, par2=80, par3=60, par4=40, par5=20, par6=10)
            catalogue += 1
            add("game.ctujianconfig", id=catalogue, heroid=hero_number)
            add("battle.cbattlexuezhan", id=catalogue, pic=9000 + catalogue - 1,
                battle=18000 + (catalogue - 1) % 20 + 1, color=hero.color)
    # Two names, one face: they count as the same hero.
    add("item.cherolinkconfig", id=1, heroid=hero_id(1, 2), linkid=hero_id(4, 3))


def relations_of(camp, place):
    """Six bonds for each hero: two comrades, a friend next door, weapon, mount and a book."""
    def name(number):
        return HEROES[number // 100 % 10][number % 10 - 1].name

    def next_in_camp(step):
        return hero_id(camp, (place + step - 1) % 8 + 1)

    neighbour = hero_id(camp + 1 if camp % 2 else camp - 1, (place - 1) % 8 + 1)
    weapon, mount = equipment(camp, 3, WEAPON), equipment(camp, 3, MOUNT)
    book = 5000 + camp * 100 + 20 + (place - 1) % 6 + 1
    bonds = [
        (ATTACK, 18, f"{name(next_in_camp(1))} and {name(next_in_camp(3))} in the troop",
         f"{name(next_in_camp(1))}, {name(next_in_camp(3))}", next_in_camp(1), next_in_camp(3)),
        (ARMY, 12, f"{name(next_in_camp(2))} in the troop", name(next_in_camp(2)), next_in_camp(2),
         0),
        (DEFENCE, 12, f"{name(neighbour)} in the troop", name(neighbour), neighbour, 0),
        (ATTACK, 10, f"With {equipment_name(camp, 3, WEAPON)}", "Weapon", weapon, 0),
        (ARMY, 10, f"With {equipment_name(camp, 3, MOUNT)}", "Mount", mount, 0),
        (WISDOM, 10, f"With {BOOKS[(place - 1) % 6][0].format(**book_words(camp))}", "Book", book,
         0),
    ]
    return [(f"{condition}: {ATTRIBUTE_NAMES[kind]} +{percent}%", short,
             f"{kind}@{percent}@{first}" + (f"@{second}" if second else ""))
            for kind, percent, condition, short, first, second in bonds]


# Skill items that any hero can carry: name, where it strikes, strength
BOOKS = [
    ("{Element} Blade", "one", 150),
    ("Wall of {Element}", "front", 100),
    ("{Element} Arrow", "back", 100),
    ("{Element} Ring", "row", 95),
    ("{Element} Road", "column", 110),
    ("Great {Element}", "all", 70),
]


def book_words(camp):
    return {"Element": CAMPS[camp].element.capitalize()}


# Passive books: one half from Duskfen, the other from Eldmoor.
PASSIVES = [(5417, "Deep Breath", ARMY), (5418, "Steady Hand", ATTACK),
            (5419, "Thick Skin", DEFENCE), (5420, "Clear Head", WISDOM),
            (5509, "Long Wind", ARMY), (5510, "Light Foot", ATTACK),
            (5511, "High Collar", DEFENCE), (5512, "Night Reading", WISDOM),
            (5513, "Second Wind", ARMY), (5514, "Cold Anger", ATTACK),
            (5515, "Old Scars", DEFENCE), (5516, "Quiet Hour", WISDOM)]

ELEMENT_ICONS = 1400  # the icons of an element's skills: one, wave, bolt


def add_skills(add):
    # The plain blow. The game also plays it for every skill that the table lacks.
    add("item.cskillconfig", id=5100, name="Plain Blow", color=1, icon=ELEMENT_ICONS, aimTypes=5,
        effecttype=0, skillstrength=100, vpk2="slash", action1=LEAP, action2=RECOIL, waittime=100,
        deadTypes=HALVES, battlesound="slash")
    # Replaces the plain blow against the last few of an army, who run without a fight.
    add("item.cskillconfig", id=5099, name="Rout", color=1, icon=ELEMENT_ICONS, aimTypes=5,
        effecttype=0, skillstrength=100, vpk2="slashrout", action1=LUNGE, action2=VANISH,
        deadTypes=STAND, battlesound="slash")

    for camp, heroes in HEROES.items():
        for place, hero in enumerate(heroes, 1):
            strikes = TRADES[hero.trade].strikes
            strength = {"one": 190, "all": 90}.get(strikes, 130) + 8 * hero.color
            add_skill(add, 5000 + camp * 100 + place, hero.skill, camp, hero.color, strikes,
                      strength,
                      f"{hero.name}'s own.", "Comes with the hero.")
        for place, (name, strikes, strength) in enumerate(BOOKS, 1):
            add_skill(add, 5000 + camp * 100 + 20 + place, name.format(**book_words(camp)), camp, 4,
                      strikes, strength, "Any hero can learn it.", "Campaign, mostly as shards.")

    for place, (number, name, attribute) in enumerate(PASSIVES):
        camp = number // 100 % 10
        icon = ELEMENT_ICONS + 20 + attribute // 10
        add("item.cskillconfig", id=number, name=name, color=4, icon=icon, aimTypes=8, effecttype=8,
            skillstrength=4 + place // 4, skillstrengthgrow=1, attrup=attribute)
        add("item.citemattr", id=number, name=name, color=4, camp=camp, icon=icon, maxpile=1,
            sort=520 + place,
            describe=f"Raises the {ATTRIBUTE_NAMES[attribute]} of whoever reads it.",
            drop="Blood Battle and the Ladder.")


def skill_icon(camp, strikes):
    return ELEMENT_ICONS + camp * 3 - 2 + STRIKES[strikes].icon


def add_skill(add, number, name, camp, color, strikes, strength, owner, source):
    element = CAMPS[camp].element
    strike = STRIKES[strikes]
    flies = strike.kind == 2
    icon = skill_icon(camp, strikes)
    # The lake school measures its skills in percent.
    if camp == 3:
        strength = round(strength / 5)
    add("item.cskillconfig", id=number, name=name, color=color, icon=icon, aimTypes=strike.aim,
        effecttype=strike.kind, skillstrength=strength, skillstrengthgrow=round(strength / 25, 1),
        jingattr1=61, jingnum1=0.02, jingattr2=141, jingnum2=0.02, jingattr3=151, jingnum3=0.02,
        namevpk=str(number), vpk2=element + strike.effect, deadTypes=strike.death or DEATHS[element],
        action1=strike.move, action2=strike.recoil, fanzhuan=1,
        waittime=650 if flies else 100, attackwaittime=60 if flies else 0,
        battlesound=element + "bolt" * flies)
    add("item.citemattr", id=number, name=name, color=color, camp=camp, icon=icon, maxpile=1,
        sort=500 + number % 100, describe=f"Strikes {strike.whom}. {owner}", drop=source)


# -- Equipment ------------------------------------------------------------------------------------

# troops, attack, defence, wisdom, speed of the plainest piece of each slot
PIECES = {WEAPON: (0, 30, 0, 12, 0), ARMOUR: (180, 0, 26, 0, 0), MOUNT: (90, 0, 0, 0, 6)}
MAKES = ["Recruit's", "Militia", "Veteran's", "Captain's", "Marshal's"]
COMMON = {WEAPON: "Sword", ARMOUR: "Jerkin", MOUNT: "Pony"}


def equipment(camp, make, slot):
    return 4000 + camp * 100 + (make - 1) * 3 + slot


def equipment_name(camp, make, slot):
    thing = {WEAPON: CAMPS[camp].weapon, ARMOUR: CAMPS[camp].armour, MOUNT: CAMPS[camp].mount}[slot]
    return f"{CAMPS[camp].makes[make - 1]} {thing.capitalize()}"


def add_equipment(add):
    for make, owner in enumerate(MAKES, 1):
        for slot in PIECES:
            add_piece(add, 4000 + (make - 1) * 3 + slot, f"{owner} {COMMON[slot]}", make, NO_CAMP,
                      slot, 0.6 + 0.3 * make, 1100 + (make - 1) * 3 + slot, "Campaign and shop.")
    for camp in CAMPS:
        for make in (1, 2, 3):
            for slot in PIECES:
                number = equipment(camp, make, slot)
                name = equipment_name(camp, make, slot)
                icon = 1110 + camp * 10 + (make - 1) * 3 + slot
                add_piece(add, number, name, make + 2, camp, slot, 1.4 + 0.6 * make, icon,
                          "Put together from its shards.")
                add_fragment(add, number + 50, name, number, make + 2, camp, icon, 1, 2 + 2 * make)
        for place in range(1, 7):
            name = BOOKS[place - 1][0].format(**book_words(camp))
            icon = skill_icon(camp, BOOKS[place - 1][1])
            book = 5000 + camp * 100 + 20 + place
            add_fragment(add, book + 30, name, book, 4, camp, icon, 2, 6)
    for place, (number, name, attribute) in enumerate(PASSIVES[:4] + PASSIVES[8:10]):
        add_fragment(add, 5751 + place, name, number, 4, NO_CAMP,
                     ELEMENT_ICONS + 20 + attribute // 10, 2, 5)
    for slot in PIECES:
        add_fragment(add, 7000 + slot, f"{MAKES[-1]} {COMMON[slot]}", 4012 + slot, 5, NO_CAMP,
                     1112 + slot, 1, 10)


def add_piece(add, number, name, color, camp, slot, quality, icon, source):
    army, attack, defence, wisdom, speed = (round(value * quality) for value in PIECES[slot])
    add("item.cequipconfig", id=number, name=name, color=color, position=slot, army=army,
        atta=attack, denf=defence, wise=wisdom, speed=speed, armygrow=round(army / 10, 1),
        attagrow=round(attack / 10, 1), denfgrow=round(defence / 10, 1),
        wisegrow=round(wisdom / 10, 1),
        speedgrow=round(speed / 40, 2), armyremakegrow=round(army / 25, 1),
        attaremakegrow=round(attack / 25, 1), denfremakegrow=round(defence / 25, 1),
        wiseremakegrow=round(wisdom / 25, 1), speedremakegrow=round(speed / 10, 1),
        costtimes=round(0.5 + quality / 2, 2))
    add("item.citemattr", id=number, name=name, color=color, camp=camp, icon=icon, maxpile=1,
        sort=400 + number % 100, describe=["", "Something to hit with.", "Something to be hit in.",
                                           "Something to get away on."][slot], drop=source)


def add_fragment(add, number, name, whole, color, camp, icon, kind, pieces):
    add("item.citemattr", id=number, name=f"{name} shard", color=color, camp=camp, icon=icon,
        maxpile=99, sort=700 + number % 100,
        describe="$parameter1$ make a whole one.", drop="Snatched from others, or found.")
    # the count needed from purple down to white, then orange
    add("chips.CChips", id=number, chipsName=name, itemSn=whole, num1=pieces,
        num2=max(pieces - 1, 2),
        num3=max(pieces - 2, 2), num4=max(pieces - 3, 2), num5=pieces + 2, chipsType=kind)
