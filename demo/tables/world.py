"""Who lives in Sixwater, and where.

Six rivers run into one lake. The city that stood on it, Old Merrow, went down in a single night,
and ever since a grey tide creeps up the rivers with the Hollow in it: people of mist who remember
being soldiers. Each river keeps a camp against them. Camps of neighbouring rivers are friends.
"""

from collections import namedtuple

# name, what its heroes fight with, what they wear and ride, its three makes of equipment from the
# plainest to the finest, and what role creation and the camp choice say about it. The game breaks lines
# between any two letters, as in Chinese, so the greetings contain their own line breaks.
Camp = namedtuple("Camp", "name element weapon armour mount makes greeting motto")

CAMPS = {
    1: Camp("Ashwater", "ember", "hammer", "plate", "ram", ("Cinder", "Forgefire", "Redriver"),
            "The smiths of the red river.\\nSlow to march and slower to fall back.",
            "Strong backs and heavy blows. Friend of Briarholt."),
    2: Camp("Briarholt", "thorn", "bow", "leathers", "stag", ("Hazel", "Hollyguard", "Oldoak"),
            "Wardens of the long wood. They know\\nevery path, and every path knows them.",
            "Sharp eyes and quick feet. Friend of Ashwater."),
    3: Camp("Coldmere", "frost", "staff", "robe", "bear", ("Rime", "Icefall", "Deepwinter"),
            "Scholars of the mountain lakes. They read\\nthe weather, and then they change it.",
            "Clever plans and cold nerves. Friend of Duskfen."),
    4: Camp("Duskfen", "mist", "sickle", "cloak", "heron", ("Reedcut", "Mudlark", "Nightfen"),
            "Ferrymen and herb wives of the marsh.\\nNobody leaves without owing a favour.",
            "Tough hides and slow poisons. Friend of Coldmere."),
    5: Camp("Eldmoor", "gale", "lance", "coat", "courser", ("Heather", "Longwind", "Thunderhoof"),
            "Riders of the high moor.\\nThey are gone before you have counted them.",
            "The fastest riders of all. Friend of Fallowport."),
    6: Camp("Fallowport", "tide", "cutlass", "mail", "dray", ("Saltrope", "Harbourlight", "Stormglass"),
            "Sailors and traders of the river mouth.\\nEverything has a price, and they know it.",
            "Good at everything, best at a bargain. Friend of Eldmoor."),
}

# How a hero fights: base troops, attack, defence, wisdom and speed, and where the skill strikes.
Trade = namedtuple("Trade", "army atta denf wise speed strikes")

TRADES = {
    "guard": Trade(760, 78, 84, 52, 22, "front"),
    "blade": Trade(600, 118, 56, 48, 34, "one"),
    "rider": Trade(580, 104, 50, 50, 46, "column"),
    "archer": Trade(520, 110, 46, 64, 38, "back"),
    "sage": Trade(500, 72, 48, 120, 30, "all"),
    "healer": Trade(560, 66, 62, 108, 28, "row"),
}

# name, quality colour, trade, skill, description
Hero = namedtuple("Hero", "name color trade skill describe")

HEROES = {
    1: [
        Hero("Brannoc", 5, "guard", "Anvil Song", "Marshal of Ashwater. He forged his own shield, and then a taller one for whoever stands behind him."),
        Hero("Sefa", 5, "blade", "White Heat", "She quenches her blades in river water and settles quarrels the same way."),
        Hero("Oddry", 4, "guard", "Gate of Iron", "Keeper of the furnace gate. It has been closed once, and he was the bolt."),
        Hero("Kelda", 4, "sage", "Ember Rain", "Reads the future in slag. Mostly it says to duck."),
        Hero("Rusk", 4, "rider", "Ram Charge", "Rides a ram named Bishop. Nobody has asked twice why."),
        Hero("Tamsel", 3, "archer", "Spark Bolt", "Fills her bolts with forge dust and her evenings with apologies."),
        Hero("Pell", 3, "healer", "Warm Hands", "Farrier, barber and surgeon, in that order of practice."),
        Hero("Dorrin", 2, "blade", "Hammerfall", "An apprentice with a borrowed hammer and a great deal to prove."),
    ],
    2: [
        Hero("Yselin", 5, "archer", "Green Silence", "First warden of the wood. The trees lean a little when she passes."),
        Hero("Corvan", 5, "blade", "Crow's Errand", "Delivers letters and last warnings. The crows are his own idea."),
        Hero("Thessa", 4, "healer", "Sap and Honey", "Her medicine tastes terrible, so that people stop getting hurt."),
        Hero("Bramwick", 4, "guard", "Hedge Wall", "Plants a hedge wherever he means to stay. He has never been moved."),
        Hero("Fenna", 4, "sage", "Root Call", "Talks to roots. They are gossips, she says."),
        Hero("Loric", 3, "rider", "Antler Rush", "The only man the white stag ever allowed on its back."),
        Hero("Wren", 3, "archer", "Needle Rain", "Small, loud, and always on the branch above you."),
        Hero("Haska", 2, "guard", "Stump Stance", "Woodcutter's daughter. Counts her enemies in cords."),
    ],
    3: [
        Hero("Iskar", 5, "sage", "Long Winter", "Master of the lake school. He once froze a river to win an argument."),
        Hero("Mirelle", 5, "healer", "Still Water", "Where she kneels the lake stays smooth, and so do the wounded."),
        Hero("Hroven", 4, "guard", "Glacier Step", "Moves a foot a year, it is said, and has never moved it back."),
        Hero("Nive", 4, "archer", "Icicle", "Carries no arrows. She says they grow on eaves."),
        Hero("Tarn", 4, "blade", "Thin Ice", "Duels only on frozen lakes, because he knows where they are thin."),
        Hero("Olwin", 3, "sage", "Snow Blind", "Maps clouds. His maps are accurate for an hour."),
        Hero("Vessa", 3, "rider", "Bear Tide", "Raised the bear from a cub. The bear tells it the other way round."),
        Hero("Aldis", 2, "healer", "Hot Broth", "Cook of the lake school, and the reason why anybody stays."),
    ],
    4: [
        Hero("Ondra", 5, "sage", "Drowned Bell", "Rang the last bell of Old Merrow and still hears it when the wind is wet."),
        Hero("Morwick", 5, "guard", "Deep Mud", "Ferryman of the dead arm. Pays his passengers' debts with his pole."),
        Hero("Sable", 4, "blade", "Sickle Moon", "Cuts reeds by day. She has the face of Sefa of Ashwater and will not talk about it."),
        Hero("Greel", 4, "healer", "Leech Craft", "His leeches have names. Do not call them leeches."),
        Hero("Rushla", 4, "archer", "Blow Reed", "One breath, one dart, one very long sleep."),
        Hero("Quill", 3, "sage", "Will-o-Lights", "Writes letters to the Hollow. Some of them answer."),
        Hero("Pike", 3, "rider", "Heron Stoop", "Nobody believes in the riding heron until it lands on them."),
        Hero("Tobin", 2, "guard", "Raft Wall", "Lost three boats this spring and built four."),
    ],
    5: [
        Hero("Jessamy", 5, "rider", "Thunder Road", "Won the moor race nine times. The tenth time she raced the storm."),
        Hero("Harrow", 5, "blade", "Furrow", "A ploughman with one field left, and the Hollow stand in it."),
        Hero("Maddoc", 4, "rider", "Heather Fire", "Sets the moor alight behind him so that he cannot turn round."),
        Hero("Sunna", 4, "healer", "Noon Rest", "Stops any battle at noon. Somehow both sides agree."),
        Hero("Larke", 4, "archer", "High Note", "Sings before she shoots. It is only fair."),
        Hero("Roan", 3, "guard", "Standing Stone", "Mistaken for a standing stone by two surveyors and one raven."),
        Hero("Kestrin", 3, "sage", "Crosswind", "Keeps four winds in four jars and forgets which is which."),
        Hero("Wythe", 2, "rider", "First Gallop", "Stole a horse, returned it, and was given a lance."),
    ],
    6: [
        Hero("Zephine", 5, "blade", "Broadside", "Admiral of eleven ships, ten of them paid for."),
        Hero("Ferrant", 5, "sage", "Fair Price", "Sells storms by the hour. Refunds are not in his nature."),
        Hero("Galla", 4, "guard", "Anchor Hold", "Held a ship at the quay by the rope. The rope broke first."),
        Hero("Marlo", 4, "archer", "Harpoon", "Never missed a whale, and never forgave himself for one."),
        Hero("Delphe", 4, "healer", "Salt Cure", "Ship's surgeon. It stings, which is how you know you live."),
        Hero("Cassel", 3, "rider", "Cart Wheel", "Drives the fastest dray on the quays, with or without the brakes."),
        Hero("Ambrel", 3, "sage", "Signal Lamp", "Lighthouse keeper who got tired of waiting."),
        Hero("Jorun", 2, "blade", "Deck Brawl", "Signed on as a cook. The soup was the first warning."),
    ],
}

# Monsters of the Hollow and of those who profit from them, drawn as heroes are.
# picture -> name, kind for the battle script: 1 is drawn large
MONSTERS = {
    9701: ("Husk", 0),
    9702: ("Drowner", 0),
    9703: ("Rust Knight", 0),
    9704: ("Fog Hound", 0),
    9705: ("Bell Ringer", 0),
    9706: ("Wax Witch", 0),
    9707: ("Silt Giant", 0),
    9708: ("Cutpurse", 0),
    9801: ("The Ferryman", 1),
    9802: ("The Bellfounder", 1),
    9803: ("The Silt Queen", 1),
    9804: ("The Last Mayor", 1),
}

# The campaign: ten chapters down the river to the lake. Friends share a road.
# land, adjective of its monsters, the places where one fights
LANDS = [
    ("river", "River", ["Toll House", "Willow Bend", "Broken Weir", "Washing Stones", "Eel Traps", "Old Ford", "Mill Race", "Reed Island", "Stone Bridge"]),
    ("wood", "Wood", ["Wood's Edge", "Charcoal Pits", "Fallen Beech", "Fox Hollow", "Hunter's Lodge", "Mushroom Ring", "Black Pond", "Owl Tower", "Hanging Tree"]),
    ("hill", "Hill", ["Sheep Track", "Goat Stairs", "Windmill", "Chalk Horse", "Slate Quarry", "Beacon", "Shepherd's Hut", "Sinkhole", "Hill Fort"]),
    ("marsh", "Fen", ["Plank Road", "Frog Market", "Peat Cuttings", "Sunken Fence", "Leech Ponds", "Stilt Village", "Fog Bank", "Lost Ferry", "Bell Buoy"]),
    ("town", "Gate", ["Outer Wall", "Tanners' Row", "Fish Market", "Burnt Inn", "Clock Square", "Guild Hall", "Rope Walk", "Bell Tower", "Keep"]),
    ("pass", "Pass", ["Foothill Camp", "Mule Path", "Rockfall", "Ice Steps", "Eagle Ledge", "Smugglers' Cave", "Snow Gate", "Rope Bridge", "Watchtower"]),
    ("moor", "Moor", ["Drove Road", "Peat Fire", "Twin Stones", "Gorse Maze", "Horse Fair", "Gibbet Cross", "Barrow Field", "Thunder Rock", "Stone Circle"]),
    ("coast", "Shore", ["Tide Flats", "Net Sheds", "Wreck", "Salt Pans", "Gull Cliffs", "Sea Cave", "Signal Mast", "Breakwater", "Lighthouse"]),
    ("ruin", "Ruin", ["Broken Arch", "Dry Fountain", "Empty School", "Root Cellar", "Chapel", "Statue Park", "Archive", "Aqueduct", "Theatre"]),
    ("lake", "Lake", ["Grey Beach", "Drowned Road", "Roof Tops", "Church Spire", "Silent Market", "Harbour Chain", "Mayor's Stairs", "Flooded Hall", "Heart of Merrow"]),
]

# One road for each pair of friends: the name of each chapter.
ROADS = [
    ["Kettle Ford", "Bramble Deep", "Hob's Hill", "Sinking Meadow", "Copperton", "Needle Pass", "Cold Shoulder", "Widow's Bay", "High Abbey", "Old Merrow"],
    ["Glass Beck", "Whisperwood", "Nine Steps", "Lantern Fen", "Stillwick", "Crow's Door", "Long Barrow", "Pearl Strand", "The Sundials", "Old Merrow"],
    ["Horse Water", "Tanglewood", "Bald Hill", "Gnat Marsh", "Quayside", "Wind Gate", "Thunder Moor", "Wreckers' Cove", "Kings' Rest", "Old Merrow"],
]

CHAPTERS = [
    "The river is low and the fish are gone. Something upstream is drinking it.",
    "Travellers go in and letters come out, all in the same hand.",
    "A beacon burns that nobody lit. The hill folk want it out before their sheep follow it.",
    "The marsh has risen over the road. What walks there keeps the old pace of the guard.",
    "The town opened its gates for an army that marched in without footprints.",
    "There is one way over the mountains, and the Hollow have learnt to climb.",
    "Every stone on the moor has turned to face the lake.",
    "Ships come home on the grey tide with their lamps lit and nobody aboard.",
    "The first people of the rivers built here. They left in a hurry, and they left a warning.",
    "The roofs of the drowned city stand out of the water, and a bell is ringing below.",
]

# Told at the start of each chapter's first battle. {place} is the chapter, {camp} the player's camp.
STORIES = [
    ["Captain! The miller of {place} says the river runs grey at night.",
     "Grey, and quiet. Rivers are never quiet.",
     "Then we go and listen. {camp} has slept long enough."],
    ["I found our scout. He stands among the trees of {place} and keeps watch.",
     "That is good, is it not?",
     "He has kept watch for three days, and there is moss on his boots."],
    ["The beacon of {place} is burning. That is the sign for help.",
     "Who lit it? The keepers have been down in the village since spring.",
     "Then it is not a call for help. It is a call for dinner."],
    ["Mind the planks, Captain. {place} was dry land when I was small.",
     "I hear marching. One, two. One, two.",
     "Those are the drums of Old Merrow. I had hoped never to hear them again."],
    ["They opened the gates of {place} because the army outside wore our colours.",
     "Our colours? We were a day's march away!",
     "Yes. So whose faces did they wear?"],
    ["Snow on the pass, and footprints that lead only upwards.",
     "Hollow do not feel the cold. Our boots do.",
     "Share the broth, tie the ropes, and follow me. {camp} does not turn round at {place}."],
    ["Look at the stones. Yesterday they faced the sunrise.",
     "And today they face the lake. Who turns a stone the size of a barn?",
     "Somebody who wants us to know the way to {place}."],
    ["A ship! And another! They are coming home!",
     "Put down your hat, boy. Nobody on that deck is waving.",
     "Lanterns out. If the tide wants {place}, it must ask {camp} first."],
    ["There is writing on the old wall. My teacher could have read it.",
     "I can read it. It says: we built a bell to call the water, and it came.",
     "Then somebody rang it, one night in Old Merrow."],
    ["The roofs of the city. My mother was born under one of those.",
     "Do you hear it? The bell is still ringing.",
     "Then {camp} will go down and stop it. Hold your breath, everybody.",
     "And thank you. All of you. Whatever comes up again."],
]

# Shown by turns in the notice bar.
TIPS = [
    "Tap a battle to skip it.",
    "Heroes of your own camp fight at full strength. Those of your friends come close.",
    "A second copy of a hero is never wasted: it makes the first one stronger.",
    "Front row falls first. Put your guards there.",
    "Archers strike the back row. Look where the other side keeps its sages.",
    "Stamina comes back while you sleep. So do the Hollow.",
    "Meals are served from 11:00 to 19:00 and from 19:00 to 24:00 UTC.",
    "Enhancing equipment costs silver. Recasting costs a second piece, or iron.",
    "A raid won with three stars can be swept.",
    "Vice heroes lend a fifth of their strength to the hero they follow.",
    "Friends can send each other stamina every day. It costs the sender nothing.",
    "Training pills teach what battles do not. Keep the result only if you like it.",
    "The Ladder pays by the hour. Collect your bag of points when it is full.",
    "A truce banner keeps your shards safe for a while.",
    "Some heroes know each other. Put them in one troop and see.",
    "On the moor they say: the horse is half of the hero.",
    "In Duskfen they say: a debt is a bridge.",
    "In Fallowport they say: count the change, then the fingers.",
    "In Coldmere they say nothing. It is too cold.",
    "In Briarholt they say: ask the hedge, it was here first.",
    "In Ashwater they say: hit it again.",
    "The camp war has five rounds. Cheer early, it lasts.",
    "Raid bosses turn up when you least want them. Send your best troop, not your second best.",
    "The wheel knows no favourites. It does know how many places are left.",
    "If a battle is lost, look at your equipment before you blame your luck.",
    "Gather enough souls of a hero, and the hero joins you.",
    "Explorers report what they killed. They do not report what they ran from.",
    "Read the skill of a hero before you read the face.",
    "The bell of Old Merrow weighed nine tons. It floats, they say, on quiet nights.",
]
