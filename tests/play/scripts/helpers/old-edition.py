"""Writes a small data folder of the older PC edition: INI files in Big5, and SHP pictures.

    python3 old-edition.py FOLDER
"""
import struct
import sys
from pathlib import Path

folder = Path(sys.argv[1])


def write(name, contents):
    (folder / name).parent.mkdir(parents=True, exist_ok=True)
    (folder / name).write_bytes(contents)


def ini(name, *sections):
    lines = ["; 測試用的資料"]
    for title, entries in sections:
        lines += [f"[{title}]"] + [f"{key} = {value}" for key, value in entries.items()]
    write(name, "\r\n".join(lines).encode("big5"))


def shp(name, side, color):
    """A lozenge of one RGB 565 colour, anchored at its foot."""
    offsets, data = b"", b""
    for y in range(side):
        half = min(y + 1, side - y)
        offsets += struct.pack("<i", 36 + 4 * side + len(data))
        data += struct.pack(f"<hh{2 * half}Hh", side // 2 - half, 2 * half, *[color] * (2 * half), -1)
    write(name, bytes(20) + struct.pack("<4i", side, side, side // 2, side) + offsets + data)


def city(name, ruler, place):
    return dict(NAME=name, KING=ruler, MAJOR=ruler, WISE=ruler, POPULATION=300000, DEFENSE=30000, MONEY=9000,
                POS=place, FLAGPOS=place, RATE=4, FLAGS=0)


def general(name, face, home):
    return dict(NAME=name, FACE=face, STR=80, INT=80, BaseHP=140, BaseMP=70, Loyal=95, Spirit=80, BaseEXP=3000,
                POS=" ".join([home] * 9), CITY=home, Status="登", Weapon="吳王劍", BattleArray="方 錐",
                UseBattleArray="方", Force="銳 戈", UseForce="銳", CONSTANCY=9, TYPE=9, FLAGS=0, SKILL="1,8,1,103")


def item(number, name, kind, **figures):
    return "ITEM", dict(Sequence=number, Name=name, TYPE=kind, Level=1, Rate=100, Sprite="Face\\F001", **figures)


def magic(number, name, script):
    return "MAGIC", dict(Sequence=number, NAME=name, MP=10, ATTACK=20, SCRIPT=script, ACTIVE=1)


def thing(number):
    return "OBJECT", dict(Sequence=number, Directory="\\Face\\", Wait="#4, F001")


# Its catalogue has nothing in common with the game's own.
ini("DUNMAR.INI", ("SYSTEM", dict(TotalTimes=1, Times01="Times1.INI, 吳越爭霸")),
    item(1, "吳王劍", "JEWEL_WEAPON", STR=3), item(2, "越王矛", "JEWEL_WEAPON", STR=9, Attrib="ONLYONE"),
    item(3, "會稽馬", "JEWEL_HORSE", Speed=2), item(4, "苦膽", "JEWEL_MISC", HP=30))
ini("MAGIC.INI", magic(8, "臥薪", 101), magic(103, "潮湧", 5040),
    ("WISE", dict(Sequence=1, NAME="嘗膽", WiseLevel=1)), ("WISE", dict(Sequence=11, NAME="生聚", WiseLevel=1)))
ini("THINGS.INI", *map(thing, (3, 53, 100, 180, 500, 600, 700, 900, 10000)))
ini("MESSAGE.INI", ("MESSAGE", dict(Ending="吳越歸一")))
ini("TIMES1.INI",
    ("SYSTEM", dict(TIME="吳越爭霸", YEAR=-494)),
    ("KING01", dict(NAME="吳王夫差", FLAGNUM=1, SELECT=1, Type=4)),
    ("KING02", dict(NAME="越王勾踐", FLAGNUM=2, SELECT=1, Type=4)),
    ("CITY01", city("姑蘇", "吳王夫差", "1700,1050")),
    ("CITY02", city("會稽", "越王勾踐", "1690,1220")),
    ("PATH01", dict(Start="姑蘇", End="會稽", Length=170, Point="1680,1130")),
    ("GENERAL", dict(NAME="範本")),
    ("GENERAL", general("吳王夫差", "Face\\F001", "姑蘇")),
    ("GENERAL", general("伍子胥", "Face\\F001", "姑蘇")),
    ("GENERAL", general("越王勾踐", "Face\\F002", "會稽")),
    ("GENERAL", general("范蠡", "Face\\F002", "會稽")))
shp("Shape/Face/F001.SHP", 96, 0xB1C5)
shp("Shape/Face/F002.SHP", 96, 0x3BED)
