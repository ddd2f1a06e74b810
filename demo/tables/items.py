"""The items of the backpack, and packs that contain items."""

from heroes import NO_CAMP

# id: name, colour, icon, can be used, description
ITEMS = {
    3001: ("Hot Stew", 3, 1001, 1, "Gives back 20 stamina."),
    3002: ("Strong Tea", 3, 1002, 1, "Gives back 5 vigour."),
    3003: ("Letter of Challenge", 3, 1003, 1, "One more fight on the Ladder today."),
    3004: ("New Papers", 4, 1004, 1, "Take another name. Your debts will find you all the same."),
    3005: ("Raider's Writ", 3, 1005, 1, "One more snatch for shards today."),
    3006: ("Truce Banner", 3, 1006, 1, "Nobody snatches your shards for eight hours."),
    3007: ("Small Purse", 2, 1007, 1, "5000 silver."),
    3008: ("Full Purse", 3, 1008, 1, "20000 silver."),
    3009: ("Iron Chest", 4, 1009, 1, "100000 silver."),
    3010: ("Ten Gold", 4, 1010, 1, "10 gold."),
    3011: ("Purse of Gold", 5, 1011, 1, "100 gold."),
    3101: ("Field Notes", 2, 1012, 1, "500 experience for the troop.\\nFrom level 15."),
    3102: ("War Diary", 3, 1013, 1, "2500 experience for the troop.\\nFrom level 15."),
    3208: ("Training Pill", 3, 1014, 1, "Cultivates a hero from level 12 on.\\nTastes of chalk and ambition."),
    3263: ("Invitation", 4, 1003, 1, "One visit to the Lantern House, if a companion of it has joined you."),
    3264: ("Bolt of Silk", 4, 1015, 0, "A gift from the Lantern House."),
    3402: ("Recasting Iron", 4, 1016, 0, "Recasts equipment in place of a second piece."),
    3471: ("Master Shard", 5, 1017, 0, "Pretty, but it fits no shard."),
    3601: ("Bronze Token", 2, 1018, 0,
           "Proof of ten Hollow sent home. The market takes it."),
    3602: ("Silver Token", 3, 1019, 0, "Proof of a hundred. The market takes it."),
    3603: ("Gold Token", 4, 1020, 0, "Proof of a thousand. People bow, and the market takes it."),
}

# Shown on a place of the lucky wheel that was won. Nobody owns this item.
TAKEN = 3816

# id: name, colour, contents as (item, count)
PACKS = {
    3801: ("Recruit's Bundle", 2, [(3007, 2), (3001, 1), (4001, 1)]),
    3802: ("Soldier's Bundle", 3, [(3007, 4), (3001, 2), (3208, 5), (4005, 1)]),
    3803: ("Captain's Bundle", 4, [(3008, 3), (3101, 4), (3208, 10), (4009, 1)]),
    3804: ("Marshal's Bundle", 5, [(3009, 1), (3102, 4), (3208, 30), (3402, 2)]),
    3805: ("Victor's Chest", 5, [(3009, 2), (3011, 1), (3603, 2)]),
    3806: ("Smith's Crate", 4, [(3402, 3), (3008, 2)]),
    3807: ("Trainer's Crate", 4, [(3208, 20), (3102, 2)]),
    3808: ("Raider's Crate", 3, [(3005, 2), (3006, 1)]),
    3809: ("Explorer's Pack", 3, [(3001, 2), (3601, 5), (3007, 3), (3263, 1)]),
    3810: ("Hunter's Prize", 4, [(3602, 4), (3208, 10), (3008, 1)]),
    3893: ("Card Holder's Gift", 4, [(3010, 3), (3001, 2), (3008, 1), (3208, 5)]),
}
PACK = 2          # the item type that opens into its contents
PACK_ICON = 1506  # also the picture of a reward that is not yet known

# Stand-ins for things that each camp has: a player gets the variant of one camp. The colour value of
# the reward says which: 1 is the player's own, 2 the friend's, and so on round the rivers.
ANY_SOUL, ANY_EQUIPMENT, ANY_FRAGMENT, ANY_BOOK, ANY_BOOK_FRAGMENT = 3900, 3910, 3920, 3930, 3940
STAND_INS = [(ANY_SOUL, 8, 6100, "Soul of a hero"), (ANY_EQUIPMENT, 9, 4100, "Equipment"),
             (ANY_FRAGMENT, 9, 4150, "Equipment shard"), (ANY_BOOK, 6, 5120, "Book"),
             (ANY_BOOK_FRAGMENT, 6, 5150, "Book shard")]


def build(add):
    for place, (number, (name, color, icon, use, describe)) in enumerate(ITEMS.items()):
        add("item.citemattr", id=number, name=name, color=color, camp=NO_CAMP, icon=icon,
            describe=describe, drop="Shop, events and the campaign.", maxpile=999, sort=place + 1,
            use=use)
    for place, (number, (name, color, contents)) in enumerate(PACKS.items()):
        add("item.citemattr", id=number, name=name, color=color, camp=NO_CAMP, type=PACK,
            icon=PACK_ICON, describe="Use it to get what it holds.", drop="Rewards.", maxpile=99,
            sort=100 + place, use=1, itemicons=",".join(f"{item}-{count}" for item,
                                                        count in contents))
    add("item.citemattr", id=TAKEN, name="Taken", color=1, camp=0, icon=1021,
        describe="Somebody was faster. It was you.")
    for first, count, variant, name in STAND_INS:
        for place in range(1, count + 1):
            add("item.citemattr", id=first + place, name=name, color=4, camp=0, icon=PACK_ICON,
                describe="Of your own camp.", par1=variant + place)
    for color, (offer, soul) in enumerate([(5, 1), (15, 2), (50, 5), (150, 12), (400, 30),
                                           (1000, 80), (2500, 200)], 1):
        add("item.ccolorconfig", id=color, heroexptimes=round(0.8 + color * 0.2, 1),
            skilltimes=round(0.8 + color * 0.2, 1), HeroOfferGrow=offer, SoulOfferGrow=soul)
    add("item.ccollectionconfig", id=1, name="Every Recruit's Piece", reward=3802,
        collectionitem=[4001, 4002, 4003])
    add("item.ccollectionconfig", id=2, name="Every Captain's Piece", reward=3804,
        collectionitem=[4010, 4011, 4012])
