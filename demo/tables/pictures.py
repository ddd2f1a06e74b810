"""Where the game looks for the pictures, effects and sounds that the tables name by number or word."""


def icon(number):
    return f"newicon{int(number >= 1337)}", number


def head(hero):
    return "rolehead", hero


def in_battle(hero):
    return f"roleinbattle{sum(hero > last for last in (9300, 9500, 9700))}", hero


def portrait(hero):
    return f"roleandmonster{hero // 100 % 10 * 8 + hero % 100 - 9}", hero


def path(place):
    """The way in which a text names a picture."""
    return "set:{} image:{}".format(*place)


# Which fields name a picture
FIELDS = [
    ("item.cheroconfig", "icon", head), ("item.cheroconfig", "pic", in_battle),
    ("item.cheroconfig", "pic", portrait),
    ("battle.cbattlenpcconfig", "icon", head), ("battle.cbattlenpcconfig", "pic", in_battle),
    ("battle.cbattlenpcconfig", "pic", portrait), ("task.cfubenconfig", "icon", head),
    ("item.cskillconfig", "icon", icon),
    ("item.citemattr", "icon", lambda number: head(number) if number >= 9000 else icon(number)),
]

# Which fields name an effect or a sound
FILES = [
    ("item.cheroconfig", "pic", lambda hero: f"geffect/cg/cg{hero - 9000}"),
    ("item.cskillconfig", "vpk2", lambda name: f"geffect/skill/{name}/{name}"),
    ("item.cskillconfig", "battlesound", lambda name: f"sound/battle/{name}.mp3"),
]


def wanted(records):
    """Returns each picture, as imageset, image and the first thing that shows it, and the effects and sounds."""
    pictures, files = {}, set()
    for table, field, place in FIELDS:
        for record in records[table].values():
            if record.get(field):
                shows = record.get("vpk2") or record["name"]
                pictures.setdefault(tuple(map(str, place(record[field]))), shows)
    for table, field, file_name in FILES:
        files |= {file_name(record[field]) for record in records[table].values() if record.get(field)}
    # A skill's name comes with its element and its words.
    files |= {f"geffect/skill/skillname/{skill['namevpk']}\t{skill['vpk2']}\t{skill['name']}"
              for skill in records["item.cskillconfig"].values() if skill.get("namevpk")}
    lines = ["\t".join((*picture, shows)) for picture, shows in sorted(pictures.items())]
    return "\n".join(lines + [""] + sorted(files)) + "\n"
