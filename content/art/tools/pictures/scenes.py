"""The rooms, and the events of any year."""
import math
import re

from actors import actor
from canvas import H, UNDYED, W, X, cover, definitions, glow, grad, keep, piece, rect, ruler, scene, undyed, use
from common import C, Chance, FONTS, mix, n, stops, text
from painting import (
    at,
    beams,
    birds,
    disc,
    drape,
    grass,
    hills,
    mat,
    rack,
    room,
    shade,
    stars,
    waves,
    window_,
)
from people import man
from props import blaze, dais, guard, jue, ox, pike, smoke, tree
from stills import still
from things import (
    INK,
    banner,
    chest,
    cloud,
    ding,
    drum,
    flame,
    hall,
    house,
    jar,
    lamp,
    pillar,
    pine,
    ridge,
    roof,
    shape,
    stall,
    stroke,
    tent,
    wall,
)


def cliff():
    return (
        '<path d="M-20 1100V842C130 800 300 812 422 806C560 798 710 794 800 790C920 784 1040 780 1142 792'
        + 'C1190 800 1188 826 1156 842C1120 858 1130 884 1090 900C1040 922 1052 960 1010 984'
        + 'C970 1010 980 1060 940 1100Z" fill="'
        + grad((0, '#3E4F42'), (0.35, '#2A342F'), (1, '#161311'))
        + '" stroke="#14110F" stroke-width="4"/>'
        + stroke(
            'M440 830C560 816 800 812 940 808M1060 812q50 -2 76 4M700 850q130 -14 260 -10M880 900'
            'q70 -20 130 -16M220 870q180 -18 390 -14M560 960q190 -24 370 -18',
            3,
            '#8FA083',
            0.35,
        )
    )


@scene('start-menu', 'Start menu: a general before the rising sun', edge=0.25)
def start_menu():
    q = Chance(5)
    tuft = ''
    for i in range(60):
        x = q.between(10, 1140)
        y = 812 - math.sin(x / 1140 * 2.6) * 16 + (6 if x < 420 else 0)
        tuft += f'M{n(x)} {n(y + 6)}q-3 -14 -10 -20M{n(x)} {n(y + 6)}q1 -16 3 -24M{n(x)} {n(y + 6)}q4 -12 12 -17'
    return (
        cover(grad((0, '#D9B67C'), (0.45, '#F0D9A8'), (0.8, '#F8EBCB')))
        + glow(1060, 420, 560, 560, '#F6B27A', 0.8)
        + disc(1060, 420, 240, grad((0, '#DA5A41'), (1, '#BA3728')))
        + hills(
            12, 640, 250, 210, '#A9B7A8', '#EBDDB8', env=lambda t: 0.6 + 0.4 * abs(math.sin(t * 5)), alpha=0.25, width=2
        )
        + hills(31, 740, 270, 250, '#7FA197', '#E3D8B4', env=lambda t: 1 if t < 0.3 else 0.35 if t < 0.62 else 0.9)
        + hills(
            77,
            850,
            210,
            270,
            '#4E8378',
            '#C9CBA6',
            env=lambda t: 1 if t < 0.25 else 0.28 if t < 0.66 else 1,
            width=3,
            alpha=0.6,
        )
        + at(
            1380,
            812,
            1.1,
            hall(0, -34, 150, 84, line=2, columns=6)
            + roof(0, -100, 92, 34, '#3E4A48', 2)
            + hall(-92, -26, 70, 52, line=2, columns=3)
            + hall(92, -26, 70, 52, line=2, columns=3)
            + wall(0, 18, 330, 50, line=2.2, merlons=21, gate=0.07)
            + hall(-150, -34, 54, 38, line=1.8, columns=2)
            + hall(150, -34, 54, 38, line=1.8, columns=2),
        )
        + cloud(1600, 835, 1, '#FBF0D4', '#D8B980', 0.85)
        + cloud(1130, 846, 0.8, '#FBF0D4', '#D8B980', 0.85)
        + hills(90, 965, 110, 260, '#2F5F58', '#97A888', env=lambda t: 0.6 if t < 0.3 else 0.8, width=3, alpha=0.65)
        + cliff()
        + stroke(tuft, 2.6, '#4E6E56', 0.9)
        + pine(590, 820, 1.85, '#1E3A34')
        + pine(542, 826, 1.25, '#2A4A40')
        + shade(990, 800, 190, 14, 0.5)
    )


def rider(*parts):
    """What moves in it, and what hides that, lies over it in pieces, from the back to the front."""
    return at(
        985,
        800,
        1.32,
        '\n'.join(
            _
            for i, _ in enumerate(
                re.split(
                    r'\n(?=<g transform="matrix)', still('general', 'spell', 0.62, 'general,horse.bay,weapon.ji,red')
                )
            )
            if any(i >= from_ and i <= to for from_, to in parts)
        ),
    )


piece('start-menu-cliff', 'The edge of the cliff, before those who pass below', (880, 800, 290, 280), edge=0.25)(cliff)


@piece('start-menu-tail', "The horse's tail", (700, 580, 170, 200))
def start_menu_tail():
    return rider((6, 6))


@piece('start-menu-horse', 'The horse', (790, 340, 350, 490))
def start_menu_horse():
    return rider((0, 5), (7, 20))


@piece('start-menu-cape', 'The cape', (680, 440, 220, 230))
def start_menu_cape():
    return rider((21, 22))


@piece('start-menu-rider', 'The rider', (780, 140, 270, 530))
def start_menu_rider():
    return rider((23, 99))


@scene('throne-hall', 'Throne hall with the map on silk: calm, for behind lists', silk=0.25, edge=0.65)
def throne_hall():
    r = ridge(5, 430, 130, 130, 900, 470)
    screen = (
        '<svg x="760" y="190" width="880" height="390" viewBox="0 0 880 390">'
        + rect(0, 0, 880, 390, '#CDB384')
        + f'<g transform="translate(0 -80)"><path d="{r.d}" fill="#7E8F74" opacity=".8"/>'
        + stroke(r.top, 3, '#3A342E', 0.7)
        + '</g>'
        + stroke('M0 150C160 120 210 210 330 190S520 60 640 110 800 190 900 150', 9, '#9C7A3C', 0.8)
        + stroke('M0 300C200 260 420 330 560 290S760 250 900 280', 6, '#5E8A90', 0.8)
        + ''.join(
            rect(
                60 + i * 197 % 770,
                60 + i * 83 % 240,
                14,
                14,
                (C.cinnabar, '#262529', '#4673AD', '#65277C', C.jade)[i % 5],
            )
            for i in range(17)
        )
        + '</svg>'
    )
    return (
        room(y=720, back=('#2A1813', '#432619'), floor=('#3A2118', '#170D0A'))
        + ''.join(window_(x, 190, 210, 330, '#8A6236') for x, *_ in [(130, 1), (2060, 1), (480, 1), (1710, 1)])
        + shape('M742 172H1658V598H742Z', '#2A1710', 4)
        + screen
        + f'<rect x="760" y="190" width="880" height="390" fill="none" stroke="{C.bronze2}"'
        + ' stroke-width="6"/>'
        + stroke('M1053 190V580M1347 190V580', 5, '#2A1710')
        + shape('M640 740L700 690H1700L1760 740Z', '#5E2A1E', 3)
        + shape('M600 790L640 740H1760L1800 790Z', '#4A2018', 3)
        + stroke('M640 740H1760M600 790H1800', 3, C.bronze2, 0.8)
        + shape('M980 700V600H1420V700Z', '#1E1210', 3)
        + shape('M960 706H1440V684H960Z', C.bronze1, 3)
        + shape('M1010 684H1390V662H1010Z', '#8E2F22', 2.6)
        + shape(
            'M1000 600Q1000 540 1060 540H1340Q1400 540 1400 600V664H1370V600Q1370 570 1340 570H1060'
            'Q1030 570 1030 600V664H1000Z',
            C.bronze1,
            3,
        )
        + ding(820, 760, 1.1)
        + ding(1580, 760, 1.1)
        + ''.join(
            pillar(x, 900 if i < 2 else 820, 76 if i < 2 else 58, 900 if i < 2 else 820, '#6E2419')
            for i, x in enumerate((330, 2070, 640, 1760))
        )
        + beams(84, '#2C1610')
        + drape(0, 96, 330, 560, '#5E1F17')
        + drape(W, 96, 330, 560, '#5E1F17', False)
        + lamp(500, 900, 1.4)
        + lamp(1900, 900, 1.4)
        + cover('#120C0A', 0.28)
    )


@scene('city', 'The city, for internal affairs', edge=0.28)
def city():
    q = Chance(9)
    hs = []
    s = (
        cover(grad((0, '#9DBBB4'), (0.42, '#EBDDB2'), (0.6, '#F6E8C4')))
        + hills(21, 470, 300, 300, '#8FAFA3', '#E6DDB6', alpha=0.3, width=2.2)
        + cloud(640, 170, 1.5, '#FBF3DC', '#CDBE90', 0.85)
        + cloud(1790, 140, 1.7, '#FBF3DC', '#CDBE90', 0.85)
        + hills(64, 520, 180, 340, '#5B8D7F', '#C5CBA2')
        + rect(0, 470, W, 610, grad((0, '#CDC690'), (1, '#AD9258')))
    )
    for side in (0, 1):
        for r in range(7):
            for c in range(4):
                y = 520 + r * 42
                x = 2010 + c * 128 + r * 13 if side else -60 + c * 128 - r * 13 + 40
                s += shape(
                    f'M{x} {y}h112l' + str(12 if side else -12) + ' 33h-112z',
                    ('#C9B04E', '#8FA65A', '#A9B765', '#B9A24A')[(r + c * 2 + side) % 4],
                    1.8,
                    '#5A5A30',
                ) + stroke(
                    ''.join(f'M{x + 6 + (3 if side else -3) * i} {y + 7 + i * 7}h98' for i in (0, 1, 2, 3)),
                    1.6,
                    '#5A5A30',
                    0.4,
                )
    s += (
        wall(X, 540, 1500, 56, line=2.2, merlons=70, gate=0, colour='#C2A878')
        + shape('M450 540L410 850H1990L1950 540Z', '#D8C391', 2.4)
        + stroke(
            'M1168 850L1178 700M1232 850L1222 700M430 690H980M1420 690H1970M440 620H990M1410 620H1960M420 770' 'H1960',
            15,
            '#C9B07C',
        )
    )
    for r in range(8):
        for c in range(26):
            x = 470 + c * 58 + r % 2 * 22 + q.between(-6, 6) - r * 3
            y = 588 + r * 33 + q.between(-3, 3)
            if abs(x - X) < 265 or x > 1560 and r > 3 or x > 1920 or x < 452:
                continue
            hs.append(
                (
                    y,
                    pine(x, y, 0.55)
                    if q() < 0.06
                    else house(
                        x, y, 0.98 + r * 0.05, '#7A4A36' if q() < 0.3 else '#55635A' if q() < 0.5 else '#6B5A48'
                    ),
                )
            )
    for r in range(4):
        for c in range(5):
            x = 1604 + c * 72
            y = 720 + r * 38
            hs.append(
                (
                    y,
                    stall(
                        x, y, 1.16, ('#B23A2C', '#3C6C93', '#D9A33A', '#3F7D6B', '#8A5A8E', '#C77F4A')[(r * 2 + c) % 6]
                    ),
                )
            )
    s += ''.join(h[1] for h in sorted(hs, key=lambda a: a[0]))
    s += (
        shape('M940 690L972 560H1428L1460 690Z', '#CBB07C', 2.6)
        + shape('M998 568L1022 486H1378L1402 568Z', '#D9C08E', 2.6)
        + stroke('M1156 690L1172 486M1244 690L1228 486', 2.6)
        + stroke(''.join(f'M{n(1158 + i * 1.3)} {680 - i * 17}H{n(1242 - i * 1.3)}' for i in range(12)), 2, INK, 0.5)
        + hall(X, 492, 400, 216, line=2.8, columns=11)
        + roof(X, 318, 236, 84, '#3E4A48', 2.8)
        + hall(986, 566, 140, 108, line=2.4, columns=4)
        + hall(1414, 566, 140, 108, line=2.4, columns=4)
        + hall(1040, 684, 100, 76, line=2.2, columns=3)
        + hall(1360, 684, 100, 76, line=2.2, columns=3)
    )
    s += (
        wall(X, 900, 1620, 84, line=2.8, merlons=64, gate=0.05)
        + hall(X, 816, 250, 134, line=2.6, columns=7)
        + hall(400, 822, 130, 92, line=2.4, columns=3)
        + hall(2000, 822, 130, 92, line=2.4, columns=3)
        + ''.join(banner(x, 818, 110, C.cinnabar, '#FFF0D0') for x in (700, 930, 1470, 1700))
    )
    s += (
        shape('M-10 948C300 916 620 950 1000 958C1400 966 1900 930 2410 956V1090H-10Z', '#8FB9B8', 3, '#3C6068')
        + stroke(
            'M160 990q40 -10 80 0M520 1020q40 -10 80 0M820 1000q40 -10 80 0M1500 1010q40 -10 80 0M1800 1040'
            'q40 -10 80 0M2150 1000q40 -10 80 0M340 1050q40 -10 80 0',
            3,
            '#F4F2DC',
            0.7,
        )
        + shape('M1150 898L1118 1090H1282L1250 898Z', '#C9AE78', 2.8)
        + stroke('M1140 950H1260M1132 990H1268M1126 1034H1274', 2, INK, 0.45)
    )
    g = keep(still('infantry', 'idle', 0, 'spear,red'))
    s += (
        use(g, 1126, 926, 0.5)
        + use(g, 1274, 926, 0.5, 1)
        + at(1204, 1052, 0.5, still('rider', 'run', 0.1, 'lancer,horse.bay,red'))
        + pine(430, 984, 1.5)
        + pine(372, 1000, 1.1)
        + pine(2000, 1000, 1.5)
        + pine(2070, 1010, 1.1)
        + pine(60, 990, 1.4)
        + pine(2330, 1000, 1.3)
    )
    return s


@scene('forge', 'The forge', edge=0.7)
def forge():
    return (
        room(y=700, back=('#1E1310', '#46261A'), floor=('#3A2319', '#140C09'))
        + stroke(
            ''.join(f'M{i * 173 % 2400} {120 + i * 97 % 560}h{60 + i * 31 % 70}v34' for i in range(60)),
            2.4,
            '#120A07',
            0.5,
        )
        + glow(X, 560, 900, 560, '#F08A34', 0.75)
        + shape('M960 740L1000 420Q1010 330 1090 300V60H1310V300Q1390 330 1400 420L1440 740Z', '#5A3A2C', 4)
        + stroke(
            'M1004 420H1396M990 500H1060M1130 470H1270M1340 500H1410M978 590H1046M1354 590H1422M1090 300H1310'
            'M1100 200H1300M1096 120H1190M1220 120H1306',
            3,
            '#2A1710',
            0.7,
        )
        + shape('M1080 740V610Q1080 520 1200 520Q1320 520 1320 610V740Z', '#1A0C08', 4)
        + shape(
            'M1094 740V620Q1100 540 1200 540Q1300 540 1306 620V740Z',
            grad((0, '#C8431F'), (0.5, '#F39A35'), (1, '#FFE79A')),
            0,
        )
        + ''.join(flame(x, 735, 2.2 + i % 2) for i, x in enumerate((1130, 1175, 1225, 1270)))
        + rack(470, 720, 300, 7)
        + rack(1640, 720, 300, 7)
        + ding(830, 880, 1.2)
        + jar(1930, 850, 1.1, '#5A4034')
        + jar(2000, 870, 1.3, '#6E4A34')
        # in front of the fire, where no panel lies over the smith: living.py
        + at(
            290,
            0,
            1,
            shape('M760 900V850H800L790 820H980Q1000 800 1030 806L990 836L960 850H970V900Z', '#4A4A48', 3.4)
            + shape('M780 960V900H950V960Z', '#6E4630', 3)
            + shape('M830 812H960V820H830Z', '#FFB24A', 1.6)
            + glow(900, 815, 130, 70, '#FFB24A', 0.8),
        )
        + shape('M1500 950L1510 820H1760L1770 950Z', '#6E4630', 3.4)
        + shape('M1510 820Q1560 740 1640 740Q1720 740 1760 820Z', '#A5713F', 3.4)
        + stroke('M1500 880L1320 720M1540 800Q1640 770 1730 800', 6, '#2A1710')
        + man(1830, 944, 1.45, robe='#5A4A3A', arm='hold', facing=-1, hat='cloth', cap='#3F5A48', skin='#C98F62')
        + ''.join(disc(760 + i * 211 % 900, 250 + i * 137 % 560, 1.5 + i % 4, '#FFD27A', 0.85) for i in range(46))
        + beams(70, '#1E110C')
        + cover('#120C0A', 0.08)
    )


@scene('warehouse', 'The warehouse', edge=0.62)
def warehouse():
    def shelf(x, w):
        return (
            shape(f'M{x} 820V210H{x + w}V820Z', '#241510', 3.4)
            + ''.join(
                shape(f'M{x - 8} {y}H{x + w + 8}V{y + 16}H{x - 8}Z', '#7A4A2E', 2.6) for y in (330, 460, 600, 750)
            )
            + shape(f'M{x - 10} 830V200H{x + 12}V830ZM{x + w - 12} 830V200H{x + w + 10}V830Z', '#8E5A34', 2.8)
        )

    def rolls(x, y, k):
        return ''.join(
            shape(
                f'M{x + i * 38} {y}V{y - 78}Q{x + i * 38 + 16} {y - 90} {x + i * 38 + 32} {y - 78}V{y}Z',
                ('#B23A2C', '#3F7D6B', '#D9A33A', '#65477F', '#D9C59E', '#3C6C93')[(i * 5 + x % 7) % 6],
                2.2,
            )
            + stroke(f'M{x + i * 38} {y - 30}h32', 3, C.bronze3, 0.7)
            for i in range(k)
        )

    def jars(x, y, k, z=1):
        return ''.join(
            jar(x + i * 66 * z, y, z, ('#8A5A3A', '#6E4A3A', '#9A7440', '#5E6E62')[(i + x % 4) % 4]) for i in range(k)
        )

    def slips(x, y, k):
        return ''.join(
            shape(f'M{x + i * 44} {y}q-8 -12 0 -24h38q8 12 0 24z', '#D9BE84', 2)
            + stroke(f'M{x + 12 + i * 44} {y}v-24M{x + 26 + i * 44} {y}v-24', 2, '#7E241B')
            for i in range(k)
        )

    return (
        room(y=790, back=('#2A1913', '#4E2F20'), floor=('#5A3A28', '#1E120D'))
        + window_(1110, 130, 180, 120, '#F0D79A')
        + shape('M1110 250H1290L1560 1080H840Z', '#FFE2A0', 0).replace('/>', ' fill-opacity=".09"/>', 1)
        + ''.join(shelf(x, w) for x, w in [(90, 420), (570, 470), (1360, 470), (1890, 420)])
        + jars(140, 330, 5)
        + rolls(120, 460, 9)
        + jars(134, 600, 6, 0.95)
        + slips(130, 750, 8)
        + rolls(606, 330, 10)
        + slips(604, 460, 9)
        + slips(626, 434, 8)
        + ''.join(ding(x, 600, 0.85) for x in (700, 850, 980))
        + jars(640, 750, 6)
        + jars(1410, 330, 6)
        + ''.join(ding(x, 460, 0.8, '#6E7E5E') for x in (1450, 1590, 1740))
        + rolls(1400, 600, 10)
        + slips(1400, 750, 9)
        + slips(1420, 726, 8)
        + rolls(1930, 330, 9)
        + jars(1950, 460, 5)
        + slips(1930, 600, 8)
        + jars(1944, 750, 6, 0.95)
        + shape('M1060 800L1080 700H1320L1340 800Z', '#6E4630', 3)
        + chest(1150, 706, 1)
        + chest(1282, 706, 0.8, '#7E241B')
        + chest(760, 930, 1.7)
        + chest(560, 960, 1.3, '#7E241B')
        + chest(1690, 940, 1.6, '#5E3A26')
        + ''.join(
            shape(
                f'M{x - 46} 980Q{x - 62} 900 {x - 22} 872H{x + 22}Q{x + 62} 900 {x + 46} 980Z',
                '#C9A872' if i % 2 else '#B98F5A',
                2.8,
            )
            + stroke(f'M{x - 20} 874Q{x} 886 {x + 20} 874', 4, '#7E241B')
            for i, x in enumerate((1840, 1920, 2010))
        )
        + ''.join(jar(x, 980, 1.7) for x in (380, 300))
        + beams(70, '#2C1810')
    )


def shield(x, y, a, c):
    return (
        f'<g transform="translate({x} {y}) rotate({a})">'
        + shape('M-34 -60Q0 -78 34 -60Q26 -30 36 0Q26 30 34 60Q0 78 -34 60Q-26 30 -36 0Q-26 -30 -34 -60Z', c, 3)
        + stroke('M0 -50V50M-18 -20Q0 -34 18 -20M-18 20Q0 34 18 20', 4, C.bronze1)
        + '</g>'
    )


def helmet(x, y, plume):
    return at(
        x,
        y,
        1.1,
        shape('M-36 0Q-44 -50 0 -54Q42 -52 38 -8L14 -10Q10 0 0 0Z', '#5A4A40', 3)
        + stroke('M-34 -16Q0 -30 38 -20', 5, C.bronze1)
        + shape('M-4 -52Q-30 -84 -60 -66Q-34 -62 -24 -46Z', plume, 2),
    )


def captive(x, y, k, **o):
    """Whoever it is."""
    cord = 'M-36 -67Q-25 -60 -31 -49M-42 -65Q-31 -58 -37 -47M-34 -50Q-40 -36 -32 -26'
    return (
        shade(x, y, 70 * k, 10 * k, 0.45)
        + actor(
            x,
            y,
            k,
            **dict(
                kneel=True,
                hip=(0, -58),
                lean=8,
                tilt=16,
                narrow=True,
                arms=[(112, 158), (118, 160)],
                headless=True,
                trim='#8A7A5A',
            )
            | o,
        )
        + at(x, y, k, stroke(cord, 6) + stroke(cord, 3.4, '#E0C48A'))
    )


def first_captive(robe=UNDYED):
    return captive(1225, 900, 1.55, robe=robe)


def second_captive(robe=UNDYED):
    return captive(1385, 960, 1.75, robe=robe, tilt=-4)


def taken(ours=UNDYED, theirs=UNDYED):
    """The victors, and what the taken have thrown down."""

    def watch(x, y, k, **o):
        return shade(x, y, 60 * k, 9 * k, 0.45) + guard(
            x,
            y,
            k,
            **dict(
                robe=ours,
                trim='#C9A45C',
                armour='#C89F5E',
                cap=ours,
                mood='proud',
                arms=[(64, -24), (96, 60)],
                tool=pike(150),
            )
            | o,
        )

    def sword(x, y, a):
        return (
            f'<g transform="translate({x} {y}) rotate({a})">'
            + shape('M0 -6H120L138 0L120 6H0Z', '#C9CDBE', 2.4)
            + shape('M-30 -5H-4V5H-30ZM-6 -14H2V14H-6Z', C.bronze1, 2.4)
            + '</g>'
        )

    return (
        ''.join(
            at(x, 770 + i % 2 * 10, 0.74, still('infantry', 'idle', i * 0.2, 'spear,red', ours), i > 3)
            for i, x in enumerate([500, 580, 660, 740, 1600, 1680, 1760, 1840, 1920])
        )
        + shield(1600, 975, 70, theirs)
        + shield(1690, 935, -20, theirs)
        + sword(1540, 1015, 8)
        + sword(1630, 1025, -14)
        + sword(1600, 905, 60)
        + helmet(1545, 950, theirs)
        + watch(975, 850, 1.45)
        + watch(1470, 850, 1.45, facing=-1)
        + watch(790, 960, 1.75)
    )


@scene('captives', 'After a war: who was taken kneels before the victor', edge=0.5)
def captives():
    return (
        cover(grad((0, '#39435A'), (0.3, '#8A6A6A'), (0.5, '#E0965E'), (0.62, '#F8CE8A')))
        + disc(1420, 560, 120, '#F2704A')
        + glow(1420, 560, 560, 330, '#FFC07A', 0.6)
        + cloud(380, 260, 1.5, '#C98A74', '#7A5A62', 0.7)
        + cloud(2060, 200, 1.7, '#C98A74', '#7A5A62', 0.7)
        + hills(47, 650, 170, 320, '#6E5A66', '#C98A6A', alpha=0.4, ink='#3A2A34')
        + smoke(700, 560, 1, '#2E2430', 0.5)
        + smoke(930, 570, 0.8, '#2E2430', 0.45)
        + smoke(1650, 560, 1.1, '#2E2430', 0.5)
        + blaze(930, 590, 0.5, 4)
        + hall(760, 600, 170, 90, line=2.4, columns=4, tiles='#2E2830', posts='#6A3A30')
        + hall(930, 600, 130, 74, line=2.4, columns=4, tiles='#2E2830', posts='#6A3A30')
        + hall(1650, 600, 190, 100, line=2.4, columns=5, tiles='#2E2830', posts='#6A3A30')
        + wall(1200, 690, 1500, 92, line=2.6, merlons=52, gate=0.07, colour='#8A6450')
        + '<path d="M0 690Q1200 664 2400 690V1080H0Z" fill="'
        + grad((0, '#A87A52'), (0.4, '#6E4A36'), (1, '#2A1C18'))
        + '"/>'
        + grass(83, 170, 730, 1060, '#4A3628', 0.7)
        + stroke('M1122 800V150', 17)
        + stroke('M1122 800V150', 11, '#A5713F')
        + shape('M1110 154L1122 104L1134 154Z', C.bronze2, 3)
        + taken()
        + birds([(1500, 330), (1560, 300), (1626, 326), (820, 300), (760, 326)], '#3A2A34', 1.8)
    )


undyed('captives-ours', 'The victors, to dye and lay over captives', (480, 490, 1460, 390), light=0.85)(
    lambda: taken(theirs='#000000')
)
undyed('captives-theirs', 'What the taken wore, to dye and lay over captives', (1130, 710, 620, 330), light=0.85)(
    lambda: taken(ours='#000000')
)
FIRST = (1100, 610, 250, 320)
piece('captives-first', 'Who was taken', FIRST, edge=0.5)(first_captive)
undyed('captives-first-robe', 'His robe, to dye and lay over him', FIRST, light=0.85)(first_captive)
SECOND = (1250, 640, 270, 350)
piece('captives-second', 'Another captive, with two or more', SECOND, edge=0.5)(second_captive)
undyed('captives-second-robe', 'His robe, to dye and lay over him', SECOND, light=0.85)(second_captive)
piece('captives-third', 'One more, with three or more', (920, 676, 290, 354), edge=0.5)(
    lambda: captive(1065, 1000, 1.9, robe='#D9D0BE', trim='#8A7E74')
)


@scene('prison', 'The prison', edge=0.72)
def prison():
    q = Chance(4)
    st = ''
    straw = ''
    for r in range(12):
        for c in range(-1, 17):
            x = c * 150 + r % 2 * 75
            y = 60 + r * 62
            st += shape(
                f'M{n(x + 4)} {y + 4}h{n(q.between(138, 146))}v54h-142z',
                mix('#4E4A46', '#2A2522' if q() < 0.5 else '#6A6258', q.between(0, 0.4)),
                2.2,
                '#171210',
            )
    for i in range(260):
        x = X + q.between(-900, 900) * q() ** 0.3
        y = q.between(880, 1040)
        straw += f'M{n(x)} {n(y)}l{n(q.between(-60, 60))} {n(q.between(-16, 16))}'

    def bar(x):
        return shape(f'M{x - 15} 0H{x + 15}V920H{x - 15}Z', '#5A3A28', 3.4) + stroke(
            f'M{x - 5} 0V910', 3, '#8E6040', 0.6
        )

    return (
        cover('#1C1715')
        + st
        + rect(0, 800, W, 280, grad((0, '#3A322C'), (1, '#15110F')))
        + glow(X, 170, 260, 180, '#CFE0E4', 0.8)
        + shape('M1110 120Q1200 70 1290 120V230H1110Z', '#BCD3D6', 5)
        + stroke('M1155 100V230M1200 88V230M1245 100V230', 11)
        + '<path d="M1110 120H1290L1690 1080H980Z" fill="#DCE9E4" fill-opacity=".1"/>'
        + stroke(straw, 4, '#B9954E', 0.75)
        + ''.join(
            '<g>'
            + ''.join(
                f'<ellipse cx="{x + (3 if i % 2 else -3)}" cy="{y + i * 34}" rx="'
                + str(6 if i % 2 else 12)
                + '" ry="20" fill="none" stroke="#120C0A" stroke-width="10"/>'
                + f'<ellipse cx="{x + (3 if i % 2 else -3)}" cy="{y + i * 34}" rx="'
                + str(6 if i % 2 else 12)
                + '" ry="20" fill="none" stroke="#8A8078" stroke-width="5"/>'
                for i in range(7)
            )
            + f'<circle cx="{x}" cy="{y + 262}" r="26" fill="none" stroke="#120C0A" stroke-width="14"/>'
            + f'<circle cx="{x}" cy="{y + 262}" r="26" fill="none" stroke="#8A8078" stroke-width="8"/></g>'
            for x, y in [(820, 420), (1580, 420)]
        )
        + jar(1420, 930, 0.9, '#6E5A48')
        + shape('M1330 930q34 8 68 0l-8 -22h-52z', '#8A6A4A', 2.4)
        + ''.join(bar(each) for each in (60, 230, 400, 570, 1830, 2000, 2170, 2340))
        + shape('M0 330H590V366H0ZM1810 330H2400V366H1810ZM0 720H590V756H0ZM1810 720H2400V756H1810Z', '#4A2E20', 3)
        + ''.join(
            shape(f'M{x - 8} {y}H{x + 8}L{x + 4} {y + 120}H{x - 4}Z', '#5A3A28', 2.6)
            + shape(f'M{x - 20} {y + 4}H{x + 20}L{x + 12} {y + 28}H{x - 12}Z', C.bronze1, 2.4)
            + glow(x, y - 30, 300, 300, '#F39A35', 0.5)
            + flame(x, y, 2)
            for x, y in [(680, 430), (1720, 430)]
        )
    )


@piece('prison-captive', 'Whoever sits in the cell', (1050, 640, 320, 330), edge=0.72)
def captive_in_cell():
    fetters = 'M40 -62Q54 -34 66 -58'
    return (
        shade(1205, 940, 150, 16, 0.5)
        + actor(1200, 940, 1.8, robe='#8A7E6A', trim='#6A5E4C', headless=True, **IN_CELL)
        + at(1200, 940, 1.8, stroke(fetters, 7) + stroke(fetters, 4, '#8A8078'))
    )


IN_CELL = dict(kneel=True, hip=(0, -56), lean=8, tilt=8, hang=20, arms=((66, 24), (60, 14)))


def buyer(x, y, k, **o):
    return shade(x, y, 40 * k, 7 * k) + man(x, y, k, **o)


JARS = [
    (1240, 1022, 0.95, '#8A5A3A'),
    (1300, 1020, 1.1, '#5E6E62'),
    (1366, 1024, 0.9, '#9A7440'),
    (1272, 1036, 0.7, '#A94A2C'),
]


def buyers():
    return (
        buyer(760, 940, 1.16, robe='#7E241B', hat='guan', beard=2)
        + buyer(850, 950, 1.1, robe='#4F6E62', facing=-1, hat='cloth')
        + buyer(1580, 960, 1.16, robe='#3A5A7E', hat='bun', arm='point')
        + buyer(1700, 966, 1.1, robe='#C9925A', facing=-1, hat='lady')
        + mat(1236, 1040, 380)
        + buyer(1130, 1030, 1.1, robe='#7A6A3A', pose='kneel', arm='point', hat='straw')
        + ''.join(jar(x, y, k, c) for x, y, k, c in JARS)
    )


def cart(x, y, turn=0, load=None):
    """With sacks, if no other load; its shafts point to the left."""
    spokes = ''.join(
        f'M40 -4L{n(40 + 42 * math.cos(i * 0.785 - turn))} {n(-4 + 42 * math.sin(i * 0.785 - turn))}' for i in range(8)
    )
    sacks = ''.join(
        shape(f'M{-40 + i * 42} -84q-6 -54 22 -56q28 2 22 56z', '#D9C59E' if i % 2 else '#C9A872', 2.4)
        for i in range(4)
    )
    return at(
        x,
        y,
        1,
        stroke('M40 -4L-150 -42', 9)
        + stroke('M40 -4L-150 -42', 5, '#A5713F')
        + shape('M-40 -10L-56 -84H132L116 -10Z', '#8E5A34', 3)
        + (load or sacks)
        + ''.join(
            f'<circle cx="40" cy="-4" r="46" fill="none" stroke="{colour}" stroke-width="{width}"/>'
            for colour, width in ((INK, 14), ('#A5713F', 8))
        )
        + stroke(spokes, 4, '#5E3A24'),
    )


def market(is_crossed=False):
    """is_crossed: by a carter, who moves; so neither he is there nor those who stand before him."""
    q = Chance(12)
    cols = ['#B23A2C', '#3C6C93', '#D9A33A', '#3F7D6B', '#8A5A8E', '#C77F4A']

    def shop(x, y, k, c, i):
        return at(
            x,
            y,
            k,
            shape('M-150 0V-230H150V0Z', '#7A4A32', 3)
            + shape('M-136 -60H136V0H-136Z', '#A5713F', 3)
            + rect(-136, -176, 272, 116, '#2A1710')
            + ''.join(
                jar(-104 + j * 52, -60, 0.82, ('#8A5A3A', '#5E6E62', '#9A7440')[j % 3])
                if i % 3 == 0
                else shape(f'M{-128 + j * 52} -60v-64q22 -12 44 0v64z', cols[(i + j) % 6], 2)
                if i % 3 == 1
                else shape(f'M{-126 + j * 52} -60q20 -40 42 0z', ('#C9B04E', '#A94A2C', '#8FA65A')[j % 3], 2)
                + shape(f'M{-130 + j * 52} -60h50l-6 16h-38z', '#C9A872', 1.8)
                for j in range(5)
            )
            + shape(
                'M-184 -168L-152 -250H152L184 -168Q161 -146 138 -168Q115 -146 92 -168Q69 -146 46 -168'
                'Q23 -146 0 -168Q-23 -146 -46 -168Q-69 -146 -92 -168Q-115 -146 -138 -168Q-161 -146 -184 -168Z',
                c,
                3,
            )
            + stroke(
                'M-138 -168L-114 -250M-92 -168L-76 -250M-46 -168L-38 -250M0 -168V-250M46 -168L38 -250M92 -168'
                'L76 -250M138 -168L114 -250',
                2.4,
                INK,
                0.4,
            )
            + roof(0, -246, 390, 80, '#4A4E4A', 3),
        )

    def flag(x, y, c, t):
        return (
            stroke(f'M{x} {y}V{y - 330}M{x} {y - 316}H{x + 66}', 6)
            + shape(f'M{x + 12} {y - 316}H{x + 62}V{y - 190}L{x + 37} {y - 206}L{x + 12} {y - 190}Z', c, 2.4)
            + text(t, x + 37, y - 244, 36, '#FFF1D8', anchor='middle', weight='bold', font=FONTS.title)
        )

    return (
        cover(grad((0, '#9DBBB4'), (0.4, '#F0E0B4'), (0.6, '#F6E8C4')))
        + cloud(900, 150, 1.3, '#FBF3DC', '#CDBE90', 0.85)
        + cloud(1620, 190, 1.1, '#FBF3DC', '#CDBE90', 0.85)
        + hills(8, 500, 180, 300, '#8FAFA3', '#E6DDB6', alpha=0.3)
        + hall(X, 560, 330, 240, line=3, columns=7)
        + roof(X, 360, 190, 70, '#3E4A48', 3)
        + wall(X, 620, 760, 90, line=2.8, merlons=30, gate=0.13)
        + rect(0, 610, W, 470, grad((0, '#D3BE8A'), (1, '#A98A56')))
        + stroke(
            ''.join(f'M{n(q.between(0, 2400))} {n(q.between(640, 1070))}h{n(q.between(20, 90))}' for i in range(60)),
            3,
            '#7A5E32',
            0.35,
        )
        + shop(840, 650, 0.68, cols[3], 1)
        + shop(1560, 650, 0.68, cols[2], 2)
        + shop(610, 730, 0.95, cols[1], 0)
        + shop(1790, 730, 0.95, cols[0], 1)
        + shop(250, 860, 1.35, cols[5], 2)
        + shop(2150, 860, 1.35, cols[4], 0)
        + flag(770, 790, C.cinnabar, '酒')
        + flag(1600, 790, '#3F7D6B', '布')
        + buyer(1060, 690, 0.5, robe='#65477F')
        + buyer(1110, 700, 0.5, robe='#8A6A3A', facing=-1, hat='straw')
        + buyer(1310, 694, 0.5, robe='#3F7D6B', hat='lady', arm='hold')
        + buyer(960, 770, 0.72, robe='#3C6C93', hat='guan', beard=1)
        + buyer(1420, 780, 0.74, robe='#B5617C', hat='lady', facing=-1)
        + buyer(1480, 786, 0.72, robe='#9A7440', arm='point', facing=-1)
        + (
            ''
            if is_crossed
            else cart(1200, 880)
            + buyer(1030, 900, 1.02, robe='#6A5442', pose='walk', arm='hold', hat='straw', facing=-1)
            + buyers()
        )
    )


scene('market', 'The market street', edge=0.3)(market)
scene('market-square', 'The market street, for a carter to cross', edge=0.3)(lambda: market(is_crossed=True))
piece('market-buyers', 'Those who stand before him', (680, 640, 1110, 420), edge=0.3)(buyers)


def council(headless=False, robe='#26222A'):
    def row(d, y, k, l):
        def guest(c, i):
            x = X + d * (560 + i * 200) * (1.06 if k > 1.1 else 1)
            return mat(x, y + 6, 150 * k) + man(
                x,
                y,
                k,
                pose='kneel',
                robe=c,
                hat='guan' if i % 2 else 'crown',
                beard=(i + (d > 0)) % 3,
                old=i == 1 and d < 0,
                facing=-d,
            )

        return ''.join(guest(c, i) for i, c in enumerate(l))

    return (
        room(
            y=640,
            back=('#4E2A1E', '#8A5234'),
            floor=('#7A4C32', '#2C1810'),
            windows=[(x, 180, 180, 330, '#F0D79A') for x in (260, 560, 1660, 1960)],
        )
        + shape('M900 150H1500V600H900Z', '#2A1710', 4)
        + rect(916, 166, 568, 420, '#B23A2C')
        + stroke(
            ''.join(
                f'M{950 + i * 130} 200c0 -22 44 -22 44 6c0 24 -30 24 -30 4M{1010 + i * 130} 330c0 -22 44 -22 44 6'
                f'c0 24 -30 24 -30 4M{950 + i * 130} 460c0 -22 44 -22 44 6c0 24 -30 24 -30 4'
                for i in range(4)
            ),
            5,
            C.bronze2,
            0.75,
        )
        + f'<rect x="916" y="166" width="568" height="420" fill="none" stroke="{C.bronze2}"'
        + ' stroke-width="6"/>'
        + shape('M800 700L850 640H1550L1600 700Z', '#8E3A28', 3)
        + shape('M770 752L800 700H1600L1630 752Z', '#6E2A1E', 3)
        + stroke('M800 700H1600M770 752H1630', 3, C.bronze2)
        + mat(X, 664, 260)
        + man(
            X,
            658,
            1.45,
            pose='kneel',
            front=not headless,
            headless=headless,
            robe=robe,
            trim=C.bronze2,
            hat='mian',
            beard=1,
        )
        + shape('M1100 690H1300L1310 664H1090Z', '#2A1710', 2.6)
        + stroke('M1112 690V704M1288 690V704', 6)
        + stroke('M1120 662h40M1176 662h54', 6, '#D9BE84')
        + ding(880, 730, 0.9)
        + ding(1520, 730, 0.9)
        + row(-1, 800, 1, ('#3F5A48', '#65477F', '#8A5A34'))
        + row(1, 800, 1, ('#34527E', '#7E241B', '#5A4A3A'))
        + row(-1, 950, 1.25, ('#7A3A2C', '#3C5A6E', '#6A5636'))
        + row(1, 950, 1.25, ('#4A4A58', '#8A6A2A', '#3F6A5E'))
        + shade(1075, 952, 80, 12)
        + man(1075, 950, 1.4, pose='back', robe='#4673AD', trim=C.silk1, hat='guan')
        + shade(1340, 960, 60, 10)
        + man(1340, 958, 1.3, pose='back', robe='#3C5981', hat='bun')
        + stroke('M1005 952V640', 9)
        + stroke('M1005 952V640', 5, '#C9A45C')
        + ''.join(
            shape(f'M1005 {y}q-26 10 -18 34q18 6 18 -6q0 12 18 6q8 -24 -18 -34z', C.cinnabar, 2)
            for y in (660, 700, 740)
        )
        + ''.join(
            pillar(x, 1010 if i < 2 else 700, 92 if i < 2 else 54, 1010 if i < 2 else 700, '#A23524')
            for i, x in enumerate((170, 2230, 470, 1930))
        )
        + beams(88)
        + lamp(640, 720, 0.95)
        + lamp(1760, 720, 0.95)
    )


scene('council', 'Council with envoys', edge=0.45)(council)
ruler('council', (1080, 350, 240, 340), council, edge=0.45)


def wedding(headless=False):
    def goose(x, y, d=None):
        return at(
            x,
            y,
            1,
            shape(
                'M-52 -22Q-30 -46 10 -40Q30 -40 34 -66Q36 -84 52 -82L66 -74L52 -70Q52 -30 30 -14Q-10 4 -52 -22Z',
                '#B9A488',
                2.6,
            )
            + shape('M-46 -24Q-14 -40 16 -26Q-6 -8 -46 -24Z', '#8A7358', 2)
            + stroke('M-4 -10V0H8M14 -10V0H26', 3.4, '#C77F2A')
            + disc(50, -76, 2.6, INK)
            + stroke('M28 -46Q36 -42 44 -46', 4, C.cinnabar),
            d,
        )

    def lantern(x, y, k):
        return at(
            x,
            y,
            k,
            stroke('M0 -240V-40M0 -44L-44 10M0 -44L44 10', 3, C.bronze1)
            + shape('M-52 8H52Q44 44 0 46Q-44 44 -52 8Z', C.bronze2, 2.6)
            + stroke('M-40 20Q0 30 40 20', 2, C.bronze0)
            + flame(0, 6, 1.3),
        )

    return (
        room(y=700, back=('#4A1A16', '#8A3526'), floor=('#6E3524', '#26120D'))
        + shape('M820 130H1580V700H820Z', '#2A1710', 4)
        + rect(836, 146, 728, 554, grad((0, '#2E4766'), (0.6, '#C98A6A'), (1, '#F0C48A')))
        + disc(1400, 270, 62, '#FFF0CC')
        + glow(1400, 270, 190, 190, '#FFF0CC', 0.5)
        + '<svg x="836" y="146" width="728" height="554" viewBox="836 146 728 554">'
        + hills(14, 690, 180, 220, '#5E6E7E', '#A98A7A', alpha=0.4)
        + pine(930, 700, 2.2, '#2A3A40')
        + pine(1500, 700, 1.7, '#2A3A40')
        + '</svg>'
        + stroke('M836 146H1564V700M836 146V700', 8, '#6E3A26')
        + drape(836, 146, 330, 554, '#B23A2C')
        + drape(1564, 146, 330, 554, '#B23A2C', False)
        + ''.join(lantern(x, 330, k) for x, k in [(470, 1), (1930, 1), (690, 0.8), (1710, 0.8)])
        + mat(X, 906, 900)
        + shape('M1100 900L1118 800H1282L1300 900Z', '#5E1F17', 3)
        + shape('M1082 806H1318L1308 784H1092Z', '#8E3A28', 3)
        + shape(
            'M1130 782Q1130 758 1156 758Q1182 758 1182 782ZM1218 782Q1218 758 1244 758Q1270 758 1270 782Z',
            '#E0B860',
            2.4,
        )
        + stroke('M1180 768Q1200 792 1220 768', 3, C.cinnabar)
        + man(1024, 930, 1.9, robe='#2A2428', trim='#B23A2C', belt='#B23A2C', hat='guan', lean=10, headless=headless)
        + man(
            1376,
            930,
            1.82,
            robe='#332A30',
            trim='#C9452F',
            belt='#C9452F',
            hat='lady',
            skin='#F2D3B0',
            facing=-1,
            lean=10,
            headless=headless,
        )
        # the guests, beside the panel or wholly behind it
        + man(870, 846, 1.3, robe='#7A3A2C', hat='guan', beard=2, old=True)
        + man(776, 850, 1.3, robe='#8A6A2A', hat='lady')
        + man(1530, 846, 1.3, robe='#3F5A48', hat='crown', beard=2, facing=-1)
        + man(1624, 850, 1.3, robe='#65477F', hat='lady', facing=-1)
        + goose(1120, 1030)
        + goose(1290, 1034, True)
        + pillar(300, 1000, 84, 1000, '#A23524')
        + pillar(2100, 1000, 84, 1000, '#A23524')
        + beams(84)
        + lamp(400, 1000, 1.1)
        + lamp(2000, 1000, 1.1)
    )


scene('wedding', 'Wedding at dusk: black robes with red hems, the shared cup, a pair of geese', edge=0.5)(wedding)
scene('wedding-couple', 'The couple, whoever they are', edge=0.5, box=(931, 439, 534, 281))(
    lambda: wedding(headless=True)
)


@scene('tournament', 'Tournament ground', edge=0.35)
def tournament():
    q = Chance(31)
    crowd = ''
    for r in range(4):
        for i in range(64):
            x = i * 38 + r % 2 * 19 + q.between(-4, 4)
            y = 560 + r * 26
            if abs(x - X) < 330:
                continue
            c = q.pick(('#7A3A2C', '#3F5A48', '#34527E', '#8A6A2A', '#65477F', '#6A5442', '#A94A2C'))
            crowd += (
                shape(f'M{n(x - 15)} {y + 30}q0 -24 15 -24t15 24z', c, 1.6)
                + disc(x, y, 9, '#DDB088')
                + shape(f'M{n(x - 9)} {y - 1}q0 -11 9 -11t9 11q-9 -6 -18 0z', '#2A1F1B', 0)
                + disc(x, y - 13, 3.6, '#2A1F1B')
            )

    def g(x, d, cloth, w):
        return shade(x, 962, 170, 18, 0.4) + at(x, 960, 1.22, still('general', 'idle', 0, f'{w},red', cloth), d < 0)

    return (
        cover(grad((0, '#8FB6BA'), (0.45, '#EBDDB2'), (1, '#F6E8C4')))
        + cloud(560, 150, 1.4, '#FBF3DC', '#CDBE90', 0.85)
        + cloud(1850, 190, 1.2, '#FBF3DC', '#CDBE90', 0.85)
        + hills(18, 520, 220, 300, '#8FAFA3', '#E6DDB6', alpha=0.3)
        + rect(0, 510, W, 570, grad((0, '#CDB98A'), (0.3, '#CFAE74'), (1, '#A07F4A')))
        + crowd
        + stroke('M0 664H2400M0 690H2400', 10)
        + stroke('M0 664H2400M0 690H2400', 6, '#9A6A40')
        + stroke(''.join(f'M{i * 60} 700V646' for i in range(41)), 11)
        + stroke(''.join(f'M{i * 60} 700V646' for i in range(41)), 7, '#8E5A34')
        + shape('M860 700L890 560H1510L1540 700Z', '#B99A68', 3)
        + stroke('M872 650H1528M884 604H1516', 2.4, INK, 0.5)
        + hall(X, 562, 620, 330, line=3, columns=7)
        + man(X, 560, 0.62, pose='kneel', front=True, robe='#26222A', hat='mian', beard=1)
        + man(1120, 560, 0.56, pose='kneel', front=True, robe='#65477F', hat='lady')
        + man(1284, 560, 0.56, pose='kneel', front=True, robe='#7E241B', hat='guan', beard=1)
        + ''.join(
            banner(x, 700, 330, c, '#fff')
            for x, c in [
                (560, '#B72C1B'),
                (720, '#F2BC38'),
                (1680, '#4673AD'),
                (1840, '#6BAF8F'),
                (360, '#65277C'),
                (2040, '#262529'),
                (180, '#A8E4EE'),
                (2220, '#B72C1B'),
            ]
        )
        + drum(985, 752, 0.9)
        + drum(1415, 752, 0.9)
        + stroke(
            ''.join(f'M{n(q.between(0, 2400))} {n(q.between(730, 1070))}h{n(q.between(30, 120))}' for i in range(40)),
            3,
            '#7A5E32',
            0.35,
        )
        + f'<ellipse cx="{X}" cy="890" rx="560" ry="104" fill="none" stroke="#F4E6C2" stroke-opacity=".6"'
        + ' stroke-width="9"/>'
        + g(760, 1, UNDYED, 'general,horse.bay,weapon.ji')
        + g(1640, -1, '#6E6258', 'ranger,horse.white,weapon.spear')
        + ''.join(
            shape(f'M{x - 60} 1000L{x} 790L{x + 60} 1000L{x + 40} 1000L{x} 850L{x - 40} 1000Z', '#8E5A34', 3)
            + disc(x, 850, 74, '#EBD9B0')
            + f'<circle cx="{x}" cy="850" r="74" fill="none" stroke="{INK}" stroke-width="3"/>'
            + disc(x, 850, 48, C.cinnabar)
            + disc(x, 850, 20, '#EBD9B0')
            for x in (170, 2230)
        )
    )


def victors(leader=''):
    stand = [keep(still('infantry', 'idle', t, 'spear,red', UNDYED)) for t in (0, 0.4, 0.8)]
    cheer = [keep(still('infantry', 'attack.sword', t, 'sword,red', UNDYED)) for t in (0.1, 0.2)]
    rows = ''
    for y, k, c in [(800, 0.8, 30), (880, 0.98, 24), (980, 1.2, 18)]:
        for i in range(c):
            x = (i + 0.5) / c * W + (30 if y == 880 else 0)
            if abs(x - X) < 300 and y < 960:
                continue
            if abs(x - X) < 240:
                continue
            rows += (banner(x, y, 300 * k, UNDYED, '') if i % 5 == 2 else '') + use(
                cheer[i % 2] if i % 3 else stand[i % 3], x, y, k, x > X
            )
    return rows + grass(3, 200, 720, 1060, '#5A4A22') + shade(X, 880, 220, 18, 0.5) + leader


@scene('event-set-out', 'Event: war chariots and a cart of arrows set out', edge=0.4)
def event_set_out():
    drivers = 'general,horse.bay,weapon.ji', 'ranger,horse.black,weapon.spear', 'general,horse.white,weapon.sabre'
    chariots = [
        keep(still('chariot', 'idle', 0.3 * i, f'{driver},chariot,red', UNDYED)) for i, driver in enumerate(drivers)
    ]
    men = [keep(still('infantry', 'run', t, 'spear,red', UNDYED)) for t in (0, 0.15, 0.3, 0.45)]

    def bundle(x):
        shafts = ''.join(f'M{x - 14 + i * 7} -86l{(i - 2) * 3} -84' for i in range(5))
        feathers = ''.join(f'M{x - 14 + i * 7 + (i - 2) * 2} -146l{i - 2} -26' for i in range(5))
        return (
            stroke(shafts, 5.4)
            + stroke(shafts, 3, '#E4C88E')
            + stroke(feathers, 10)
            + stroke(feathers, 6.6, C.cinnabar)
            + stroke(f'M{x - 17} -110H{x + 17}', 7, '#5E3A24')
        )

    return (
        cover(grad((0, '#7F9EA6'), (0.42, '#F0D9A6'), (0.62, '#FBEBC0')))
        + glow(1760, 520, 620, 420, '#FFE2A0', 0.8)
        + disc(1760, 520, 104, '#E8744C', 0.95)
        + hills(58, 620, 200, 290, '#8FA79A', '#E0CB98', alpha=0.35)
        + wall(420, 716, 1180, 170, line=3, merlons=30, gate=0.14)
        + hall(420, 548, 420, 190, line=3, columns=7)
        + rect(0, 706, W, 374, grad((0, '#CDB07A'), (1, '#7E5C34')))
        + shape('M340 716H500Q760 800 2410 812V900Q900 900 340 716Z', '#DCC490', 0)
        + ''.join(banner(x, 770, 330, UNDYED, '') for x in (930, 1290, 1650, 2010, 2370))
        + ''.join(
            shade(x, 806, 110, 9) + use(chariots[i % 3], x, 804, 0.72) for i, x in enumerate(range(880, 2400, 290))
        )
        + ''.join(use(men[i % 4], 60 + i * 92, 868 + i % 2 * 12, 0.92) for i in range(24))
        + grass(12, 150, 900, 1060, '#6E5A2E')
        + shade(520, 1032, 330, 18, 0.45)
        + at(420, 980, 1.35, cart(0, 0, load=''.join(bundle(x) for x in (-18, 20, 58, 96))), True)
        + ox(760, 1032, 0.98)
        + man(1110, 1040, 1.5, pose='walk', arm='hold', robe='#6A5442', hat='straw')
        + shade(1720, 1036, 330, 20, 0.5)
        + at(1800, 1034, 1.6, still('chariot', 'run', 0.2, f'{drivers[0]},chariot,red', UNDYED))
    )


def victory(leader=''):
    rays = ''
    for i in range(28):
        a = i / 28 * 6.2832
        b = a + 0.11
        rays += (
            f'M{X} 470L{n(X + 1700 * math.cos(a))} {n(470 + 1700 * math.sin(a))}'
            f'L{n(X + 1700 * math.cos(b))} {n(470 + 1700 * math.sin(b))}Z'
        )
    return (
        cover(grad((0, '#E0A04A'), (0.5, '#F6D58C'), (1, '#FBEBC0')))
        + f'<path d="{rays}" fill="#FFF3CC" fill-opacity=".32"/>'
        + glow(X, 470, 620, 620, '#FFF0B8', 0.9)
        + disc(X, 470, 190, grad((0, '#E4694A'), (1, '#C23F2C')))
        + hills(
            23, 640, 200, 280, '#B99A72', '#E9CF96', alpha=0.35, env=lambda t: 0.3 + abs(t - 0.5) * 1.5, ink='#5A3A1E'
        )
        + at(
            430, 700, 1.7, wall(0, 0, 420, 80, line=2, merlons=26, gate=0.12) + hall(0, -70, 170, 90, line=2, columns=6)
        )
        + at(
            1970,
            700,
            1.7,
            wall(0, 0, 420, 80, line=2, merlons=26, gate=0.12) + hall(0, -70, 170, 90, line=2, columns=6),
        )
        + rect(0, 690, W, 390, grad((0, '#B98F4E'), (1, '#6E4A2A')))
        + shape('M700 1090Q900 850 1200 842Q1500 850 1700 1090Z', '#7A5A34', 3)
        + victors(leader)
    )


scene('victory', 'Victory', edge=0.35)(
    lambda: victory(at(X - 10, 878, 1.75, still('general', 'spell', 0.62, 'general,horse.white,weapon.ji,red', UNDYED)))
)
scene('victory-field', 'Without its leader, whom the game knows', edge=0.35, box=(840, 0, 760, 900))(victory)
undyed('victory-cloth', 'To dye and lay over victory', (0, 170, 2400, 790))(victors)


def left_behind():
    return (
        stroke('M900 1000L1010 560', 13)
        + stroke('M900 1000L1010 560', 8, '#8A5A34')
        + shape(
            'M1006 580Q1090 560 1180 610L1150 640L1200 668L1140 690L1168 740L1090 716L1060 760L1036 700' 'L978 690Z',
            UNDYED,
            3,
        )
        + shape('M1060 640l26 -8l8 30l-22 10z', '#6A5048', 2)
        + stroke('M1010 560L1040 470', 12)
        + stroke('M1010 560L1040 470', 7, '#8A5A34')
        + shield(760, 985, 68, UNDYED)
        + shield(1730, 1000, -74, UNDYED)
        + shade(1420, 968, 190, 18, 0.5)
        + at(1430, 966, 2.25, still('rider', 'idle', 0.6, 'riderless,horse.bay,red', UNDYED), True)
        + helmet(1250, 1010, UNDYED)
    )


@scene('defeat', 'Defeat', edge=0.6)
def defeat():
    q = Chance(44)
    st = ''
    for i in range(34):
        x = q.between(40, 2360)
        y = q.between(760, 1040)
        a = q.between(-0.5, 0.5)
        l = q.between(90, 190) * (y / 900)
        st += (
            stroke(f'M{n(x)} {n(y)}l{n(math.sin(a) * l)} {n(-l)}', 6)
            + stroke(f'M{n(x)} {n(y)}l{n(math.sin(a) * l)} {n(-l)}', 3, '#8A6A4A')
            + (
                stroke(
                    f'M{n(x + math.sin(a) * l * 0.86)} {n(y - l * 0.86)}l-9 -12'
                    f'M{n(x + math.sin(a) * l * 0.93)} {n(y - l * 0.93)}l-9 -12'
                    f'M{n(x + math.sin(a) * l * 0.86)} {n(y - l * 0.86)}l9 -12'
                    f'M{n(x + math.sin(a) * l * 0.93)} {n(y - l * 0.93)}l9 -12',
                    3,
                    '#D9CDB4',
                )
                if i % 3
                else ''
            )
        )

    return (
        cover(grad((0, '#3A4250'), (0.5, '#8A6A62'), (0.72, '#C98A5E'), (1, '#5A4238')))
        + glow(1560, 610, 620, 260, '#F0A060', 0.7)
        + disc(1560, 612, 96, '#D9603A')
        + hills(27, 690, 220, 300, '#5E5A62', '#8A6A5E', alpha=0.4, ink='#1A1618')
        + ''.join(
            f'<path d="M{x} {y}c-40 -90 60 -130 10 -240c-30 -80 70 -130 40 -260c60 110 10 170 40 250'
            + 'c36 100 -40 150 0 250z" fill="#2A2628" fill-opacity="'
            + str(0.3 if i == 1 else 0.45)
            + '"/>'
            for i, (x, y) in enumerate([(520, 690), (620, 700), (1980, 690)])
        )
        + rect(0, 680, W, 400, grad((0, '#6A5244'), (1, '#241A17')))
        + grass(9, 260, 700, 1070, '#3A3226', 0.8)
        + st
        + left_behind()
        + birds(
            [(1080, 300), (1150, 260), (1230, 310), (1320, 240), (980, 360), (1400, 330), (700, 280), (1800, 300)],
            '#1A1618',
            1.4,
        )
    )


undyed('defeat-cloth', 'To dye and lay over defeat', (680, 560, 1130, 500), light=0.8)(left_behind)


@scene('night-camp', 'Night camp before the battle', edge=0.6)
def night_camp():
    q = Chance(52)
    g = [keep(still('infantry', 'idle', t, 'spear,red', UNDYED)) for t in (0, 0.6)]

    def fire(x, y, k):
        return (
            glow(x, y - 30 * k, 330 * k, 190 * k, '#F39A35', 0.6)
            + shade(x, y, 60 * k)
            + stroke(
                f'M{n(x - 40 * k)} {y}L{x + 34 * k} {y - 18 * k}M{n(x + 40 * k)} {y}L{x - 34 * k} {y - 18 * k}', 13 * k
            )
            + stroke(
                f'M{n(x - 40 * k)} {y}L{x + 34 * k} {y - 18 * k}M{n(x + 40 * k)} {y}L{x - 34 * k} {y - 18 * k}',
                8 * k,
                '#7A4A2E',
            )
            + flame(x - 12 * k, y - 8 * k, 1.3 * k)
            + flame(x + 12 * k, y - 8 * k, 1.1 * k)
            + flame(x, y - 6 * k, 1.9 * k)
        )

    def light(i):
        x = q.between(1250, 2400)
        y = 590 + q.between(0, 46)
        return disc(x, y, 2.6, '#FFC870') + ('' if i % 3 else glow(x, y, 16, 16, '#FFB050', 0.8))

    return (
        cover(grad((0, '#0E1626'), (0.5, '#243650'), (0.75, '#3E4E5E')))
        + stars(6, 190, 520)
        + disc(1720, 200, 74, '#F4EBD0')
        + disc(1750, 186, 66, '#1A2638')
        + glow(1710, 204, 300, 300, '#DCE4E0', 0.35)
        + hills(29, 640, 250, 300, '#2A3C50', '#41525E', alpha=0.6, ink='#0E1420')
        + ''.join(light(i) for i in range(46))
        + rect(0, 650, W, 430, grad((0, '#2E3A3A'), (1, '#10140F')))
        + stroke(''.join(f'M{i * 24 + 6} 690V{626 - i % 2 * 8}' for i in range(100)), 15, '#0E0B0A')
        + stroke(''.join(f'M{i * 24 + 6} 690V{630 - i % 2 * 8}' for i in range(100)), 10, '#4A3628')
        + stroke('M0 666H2400', 6, '#2A1C14')
        + ''.join(
            glow(x, y - 40, 150 * k, 100 * k, '#FFB050', 0.35) + tent(x, y, k, '#8A7452', '#FFC46A')
            for x, y, k in [(300, 760, 1.2), (560, 740, 1), (1840, 750, 1.15), (2120, 770, 1.25)]
        )
        + glow(X, 700, 460, 260, '#FFB050', 0.4)
        + tent(X, 800, 2.3, '#A98A5A', '#FFD080')
        + banner(930, 800, 420, '#8E7A5E', '')
        + banner(1480, 800, 420, '#8E7A5E', '')
        + use(g[0], 1050, 830, 1.05)
        + use(g[1], 1350, 830, 1.05, 1)
        + fire(640, 900, 1.2)
        + fire(1760, 910, 1.25)
        + man(540, 920, 1, pose='kneel', robe='#6A3A2C', hat='helm')
        + man(748, 916, 1, pose='kneel', robe='#5A4A3A', hat='bun', facing=-1)
        + man(800, 960, 1.1, pose='kneel', robe='#6A3A2C', hat='helm', facing=-1)
        + man(1650, 930, 1.05, pose='kneel', robe='#5A4A3A', hat='helm')
        + man(1880, 930, 1.05, pose='kneel', robe='#6A3A2C', hat='bun', facing=-1)
        + rack(300, 1000, 190, 5)
        + rack(1960, 1010, 190, 5)
        + man(1140, 1010, 1.3, pose='back', robe='#7E241B', hat='helm')
        + man(1270, 1014, 1.25, pose='back', robe='#8A8478', hat='guan')
    )


@scene('event-flood', 'Event: flood', edge=0.45)
def event_flood():
    q = Chance(61)
    rain = ''
    for i in range(300):
        x = q.between(0, 2500)
        y = q.between(0, 1000)
        rain += f'M{n(x)} {n(y)}l-16 46'

    def top(x, y, k, c):
        return at(
            x,
            y,
            k,
            shape('M-90 190V-4H90V190Z', '#D9C08E', 3)
            + shape('M-130 6L-76 -76H76L130 6Z', c, 3)
            + stroke(''.join(f'M{-70 + i * 14} -74L{-116 + i * 23} 4' for i in range(11)), 2, '#2A1710', 0.5)
            + shape('M-84 -88H84V-70H-84Z', '#3A2A22', 2.6),
        )

    return (
        cover(grad((0, '#3E4A54'), (0.5, '#7A8A8A'), (1, '#B9BBA4')))
        + ''.join(
            cloud(x, y, k, '#5A666C', '#3A444A', 0.95)
            for x, y, k in [(300, 120, 2.6), (900, 80, 3), (1600, 110, 2.8), (2200, 90, 2.6)]
        )
        + hills(33, 560, 220, 320, '#5E7676', '#93A294', alpha=0.5)
        + waves(600, 60, 230, '#6E9499', '#C9DAD4', 60)
        + top(560, 690, 1, '#6B5A48')
        + top(1850, 684, 1.05, '#55635A')
        + pine(340, 690, 2)
        + pine(2080, 690, 2.2)
        + waves(700, 90, 300, '#4F7F8A', '#BFD6D2')
        + top(1200, 806, 1.5, '#7A4A36')
        + man(1120, 700, 0.95, pose='kneel', robe='#B98F5A', hat='lady')
        + man(1200, 686, 0.95, robe='#7E241B', hat='bun', arm='raise')
        + man(1290, 700, 0.86, pose='kneel', robe='#5A6E7E', hat='bun', old=True, beard=1, facing=-1)
        + waves(840, 110, 360, '#356772', '#A9CBCB', 150)
        + at(
            760,
            872,
            1.25,
            man(
                -70,
                6,
                0.74,
                robe='#6A5442',
                hat='straw',
                arm='low',
                tool=stroke('M0 -70L10 100', 7) + stroke('M0 -70L10 100', 4, '#A5713F'),
            )
            + man(20, 6, 0.74, pose='kneel', robe='#3F5A48', hat='cloth')
            + shape('M-170 -26Q-60 14 60 4Q120 0 160 -34L132 44Q-20 70 -140 40Z', '#7A4A2E', 3.4)
            + stroke('M-150 -2Q0 36 146 -4', 3, '#C9A45C'),
        )
        + waves(980, 110, 420, '#244E5A', '#8FB9BB', 40)
        + stroke(rain, 2.4, '#E6EEE8', 0.4)
    )


@scene('event-drought', 'Event: drought', edge=0.3)
def event_drought():
    cr = ''

    def polygon(r, c):
        t = r / 9
        y = 660 + t**1.5 * 430
        z = 90 + t * 210
        g = Chance(r * 97 + c * 13 + 5)
        return (X + (c - 9 + r % 2 * 0.5) * z + g.between(-0.26, 0.26) * z, y + g.between(-0.2, 0.2) * (16 + t * 60))

    for r in range(10):
        for c in range(-6, 26):
            a = polygon(r, c)
            b = polygon(r, c + 1)
            d = polygon(r + 1, c + r % 2)
            cr += f'M{n(a[0])} {n(a[1])}L{n(b[0])} {n(b[1])}M{n(a[0])} {n(a[1])}L{n(d[0])} {n(d[1])}'
    return (
        cover(grad((0, '#E2A862'), (0.5, '#F4D69A'), (1, '#FBEBC4')))
        + glow(1500, 270, 700, 620, '#FFF6D8', 0.9)
        + disc(1500, 270, 130, '#FFFBEA')
        + hills(36, 650, 170, 320, '#D3A468', '#E9CB92', alpha=0.4, ink='#7A4A26')
        + rect(0, 640, W, 440, grad((0, '#D6A862'), (1, '#9A6434')))
        + stroke(cr, 5, '#5E3418', 0.75)
        + tree(620, 800, 1.05, 5, '#3A2A22')
        + tree(1980, 740, 0.7, 8, '#3A2A22')
        + tree(300, 720, 0.48, 12, '#3A2A22')
        + at(
            940,
            860,
            1.2,
            shape('M-90 0Q-100 -60 -84 -78H84Q100 -60 90 0Q0 24 -90 0Z', '#8A7A66', 3)
            + f'<ellipse cy="-78" rx="86" ry="22" fill="#241A14" stroke="{INK}" stroke-width="3"/>'
            + stroke('M-60 -100V-190M60 -100V-190M-72 -180H72', 9)
            + stroke('M-60 -100V-190M60 -100V-190M-72 -180H72', 5, '#8E5A34')
            + stroke('M0 -180V-100', 3, '#D9BE84'),
        )
        + shade(1250, 900, 90, 12)
        + man(
            1240,
            900,
            1.5,
            pose='kneel',
            robe='#9A7A54',
            hat='cloth',
            cap='#D9C59E',
            beard=1,
            arm='hold',
            lean=6,
            tool=shape('M-4 -4H34Q30 14 15 14Q0 14 -4 -4Z', '#6E4A34', 2),
        )
        + shade(1490, 890, 60, 9)
        + man(1490, 890, 1.35, robe='#B98A6A', hat='lady', facing=-1, lean=8)
        + at(
            1760,
            960,
            1.4,
            shape('M-34 -34Q-30 -52 0 -52Q30 -52 34 -34L22 -14L12 14H-12L-22 -14Z', '#EDE0C4', 2.6)
            + shape('M-32 -40Q-70 -40 -84 -74Q-50 -64 -24 -50ZM32 -40Q70 -40 84 -74Q50 -64 24 -50Z', '#D9C8A4', 2.4)
            + disc(-13, -28, 6, '#3A2A22')
            + disc(13, -28, 6, '#3A2A22'),
        )
        + birds([(900, 200), (980, 170), (1060, 215)], '#5A3A26', 1.3)
    )


@scene('event-plague', 'Event: plague', edge=0.6)
def event_plague():
    def door(x, y, k, c):
        return at(
            x,
            y,
            k,
            shape('M-150 0V-130H150V0Z', '#B9AA8A', 3)
            + shape('M-196 -118L-116 -216H116L196 -118Z', c, 3)
            + stroke(
                ''.join(f'M{n(-108 + i * 15.4)} -214L{n(-178 + i * 25.4)} -120' for i in range(15)), 2, '#1E1612', 0.5
            )
            + shape('M-34 0V-94H34V0Z', '#4A3226', 3)
            + stroke('M0 0V-92M-30 -10L30 -84M30 -10L-30 -84', 5, '#8E6A44')
            + shape('M64 -92H116V-46H64ZM-116 -92H-64V-46H-116Z', '#2A2420', 3)
            + stroke('M-50 -126v20M-50 -106l-10 26M-50 -106l0 30M-50 -106l10 26', 4, '#5E7A4E')
            + shape('M140 -140V-220L190 -206L186 -130Z', '#EDE6D4', 2.4),
        )

    def mist(y, opacity):
        return (
            f'<path d="M0 {y}C300 {y - 60} 520 {y + 40} 800 {y}S1400 {y - 60} 1700 {y}'
            f'S2200 {y + 40} 2400 {y - 20}V{y + 120}C2100 {y + 60} 1800 {y + 150} 1500 {y + 90}'
            f'S800 {y + 150} 500 {y + 90}S100 {y + 130} 0 {y + 90}Z" fill="#BCC9A0" fill-opacity="{opacity}"/>'
        )

    return (
        cover(grad((0, '#3A4640'), (0.55, '#7E8A68'), (1, '#B4B084')))
        + disc(720, 230, 70, '#E3E2BC', 0.8)
        + glow(720, 230, 240, 240, '#E3E2BC', 0.4)
        + hills(39, 600, 200, 300, '#55655A', '#8A9474', alpha=0.5)
        + rect(0, 590, W, 490, grad((0, '#84805E'), (1, '#3A382A')))
        + mist(560, 0.35)
        + door(560, 720, 1.05, '#4A4A40')
        + door(1900, 730, 1.1, '#5A4A3E')
        + tree(1520, 700, 0.6, 3, '#2A2620')
        + tree(230, 760, 0.7, 14, '#2A2620')
        + mist(690, 0.3)
        + door(1180, 720, 0.8, '#4E5448')
        + glow(1290, 900, 360, 200, '#F0A450', 0.55)
        + shade(1010, 950, 190, 16)
        + shape('M840 950L860 916H1170L1180 950Z', '#C9B07C', 3)
        + shape('M880 926Q890 892 940 890L1110 900Q1150 906 1150 926Z', '#8A9A8A', 2.8)
        + disc(872, 902, 22, '#D9B48A')
        + shape('M850 900Q852 876 874 878Q894 880 892 896Q872 888 850 900Z', '#2A1F1B', 1.6)
        + man(790, 950, 1.4, pose='kneel', robe='#7A6A7E', hat='lady', lean=12)
        + man(
            1200,
            956,
            1.5,
            pose='kneel',
            robe='#E6DCC4',
            trim='#3F7D6B',
            hat='cloth',
            cap='#3F7D6B',
            beard=2,
            old=True,
            arm='hold',
            facing=-1,
            lean=6,
            tool=shape('M-4 -2H30Q26 14 13 14Q0 14 -4 -2Z', '#6E4A34', 2),
        )
        + ding(1420, 950, 1)
        + flame(1400, 948, 1)
        + flame(1440, 948, 0.9)
        + '<path d="M1420 840c-30 -50 34 -70 6 -130c-16 -40 26 -60 14 -110c40 50 14 80 30 120'
        + 'c20 50 -30 70 -20 120z" fill="#EDEBD4" fill-opacity=".4"/>'
        + man(
            1640,
            970,
            1.4,
            robe='#5A6A5E',
            hat='bun',
            facing=-1,
            arm='low',
            tool=shape('M-18 0H30L24 40H-12Z', '#B98F5A', 2)
            + stroke('M-10 0l-6 -20M4 0l0 -24M16 0l8 -20', 4, '#5E7A4E'),
        )
        + mist(930, 0.25)
    )


@scene('event-harvest', 'Event: rich harvest', edge=0.28)
def event_harvest():
    q = Chance(70)

    def sheaf(x, y, k):
        return at(
            x,
            y,
            k,
            shape('M-30 0Q-12 -40 -16 -56Q-44 -96 -52 -112Q0 -140 52 -112Q44 -96 16 -56Q12 -40 30 0Z', '#E2B04A', 2.6)
            + stroke(
                'M-20 -4Q-6 -50 -36 -108M0 -4V-122M20 -4Q6 -50 36 -108M-10 -4Q-2 -50 -18 -116M10 -4Q2 -50 18 -116',
                2.4,
                '#8A5E1E',
                0.8,
            )
            + stroke('M-17 -54Q0 -46 17 -54', 7, '#B23A2C'),
        )

    ears = ''
    for r in range(6):
        d = ''
        e = ''
        y = 640 + r * 22
        c = ('#F0C65E', '#E6B84E', '#DDAA42', '#D39C38', '#C98F30', '#BE842A')[r]
        for x in range(-10 + r * 5, W, 15):
            l = 40 + r * 7
            t = q.between(2, 9)
            d += f'M{x} {y + 40}q0 {n(-l * 0.6)} {n(t)} {-l}'
            e += f'M{n(x + t)} {n(y + 40 - l)}l{n(t * 0.7 + 2)} -15'
        ears += (
            rect(0, y + 14, W, 60, c)
            + stroke(d, 2.4, '#8A5E1E', 0.7)
            + stroke(e, 6.4, c)
            + stroke(e, 1.6, '#8A5E1E', 0.8)
        )
    return (
        cover(grad((0, '#8FBAC0'), (0.45, '#F2E2B0'), (1, '#FBEFC8')))
        + glow(700, 260, 420, 420, '#FFF4CC', 0.9)
        + disc(700, 260, 84, '#FFF3C4')
        + cloud(1250, 160, 1.7, '#FFF8E4', '#D6BE84', 0.9)
        + cloud(1950, 230, 1.3, '#FFF8E4', '#D6BE84', 0.9)
        + hills(41, 600, 200, 300, '#7FA88A', '#DCCB86', alpha=0.4)
        + rect(0, 590, W, 490, '#D9B45A')
        + ''.join(
            house(x, y, k, ('#7A4A36', '#55635A', '#6B5A48')[i % 3])
            for i, (x, y, k) in enumerate([(1480, 640, 1.5), (1570, 655, 1.5), (1670, 640, 1.5), (1760, 660, 1.6)])
        )
        + pine(1840, 670, 1.6)
        + pine(420, 660, 1.4)
        + ears
        + shape('M-10 820Q600 790 1200 812T2410 806V1090H-10Z', grad((0, '#D9B870'), (1, '#A87C3A')), 3)
        + grass(7, 160, 830, 1070, '#8A6A2A', 0.6)
        + ''.join(
            shade(x, y, 44 * k, 8) + sheaf(x, y, k)
            for x, y, k in [
                (420, 900, 1.1),
                (520, 930, 1.2),
                (330, 960, 1.2),
                (1960, 900, 1.1),
                (2060, 940, 1.25),
                (1880, 960, 1.2),
                (1180, 870, 0.95),
            ]
        )
        + shade(650, 916, 80, 10)
        + man(
            650,
            914,
            1.35,
            robe='#3C6C93',
            hat='straw',
            lean=30,
            arm='low',
            tool=stroke('M0 0L20 -4', 6, '#8E5A34') + stroke('M18 -4Q50 -16 46 -44', 5, '#6A6A66'),
        )
        + man(840, 940, 1.4, robe='#A94A2C', hat='lady', arm='hold', tool=sheaf(16, 40, 0.6))
        + shade(1500, 960, 330, 20)
        + ox(1290, 958, 0.72, flip=True)
        + at(
            1590,
            930,
            1.3,
            stroke('M-30 -40L-150 -60', 10)
            + stroke('M-30 -40L-150 -60', 6, '#A5713F')
            + shape('M-70 -40L-84 -104H130L118 -40Z', '#8E5A34', 3)
            + ''.join(at(-50 + i * 48, -98, 0.7, sheaf(0, 0, 1)) for i in range(4))
            + ''.join(
                '<circle cx="24" cy="-30" r="52" fill="none" stroke="'
                + ('#A5713F' if i else INK)
                + '" stroke-width="'
                + str(8 if i else 14)
                + '"/>'
                for i in (0, 1)
            )
            + stroke(
                ''.join(
                    f'M24 -30L{n(24 + 48 * math.cos(i * 0.785))} {n(-30 + 48 * math.sin(i * 0.785))}' for i in range(8)
                ),
                4,
                '#5E3A24',
            ),
        )
        + man(1040, 975, 1.4, robe='#6A5442', hat='straw', pose='walk', facing=-1, beard=1)
    )


def sworn_banners(ours='#262529', theirs='#B72C1B', words='秦楚', alone=False):
    here = ''.join(
        banner(300 + i * 190, 760 - i * 14, 400, ours, '#F4E7C8', words[:1] if i == 1 else '') for i in range(3)
    )
    return (
        here
        if alone
        else here
        + ''.join(
            banner(1680 + i * 190, 732 + i * 14, 400, theirs, '#FFF1D8', words[1:] if i == 1 else '') for i in range(3)
        )
    )


def sworn(*robes, headless=False, alone=False):
    """Two kings with a cup each, and their men: in a robe for each side, or in their own. alone: only ours."""
    ours = robes[:1] * 3 or ('#2E2A32', '#4A4A58', '#3A3A48')
    theirs = robes[1:] * 3 or ('#9E2E20', '#B4533A', '#8A3A2A')
    cup = shape('M-6 -12H26Q22 10 10 10Q-2 10 -6 -12ZM6 10h8v10h-8z', C.bronze2, 2)
    king = dict(hat='mian', arm='hold', tool=cup, headless=headless)
    here = (
        shade(1014, 852, 100, 12)
        + man(1004, 850, 1.75, robe=ours[0], trim=C.bronze2, beard=1, **king)
        + man(612, 950, 1.4, robe=ours[1], hat='guan', beard=1)
        + man(474, 980, 1.45, robe=ours[2], hat='guan', beard=2, old=True)
    )
    return (
        here
        if alone
        else (
            here
            + shade(1386, 852, 100, 12)
            + man(1396, 850, 1.75, robe=theirs[0], trim=C.bronze3, beard=2, facing=-1, **king)
            + man(1788, 950, 1.4, robe=theirs[1], hat='crown', facing=-1)
            + man(1926, 980, 1.45, robe=theirs[2], hat='guan', beard=1, facing=-1)
        )
    )


def treaty(headless=False, alone=False):
    return (
        cover(grad((0, '#8FB0B4'), (0.5, '#EAD9AC'), (1, '#F8EAC8')))
        + cloud(480, 170, 1.5, '#FBF3DC', '#CDBE90', 0.85)
        + cloud(1880, 150, 1.6, '#FBF3DC', '#CDBE90', 0.85)
        + hills(43, 620, 260, 300, '#7FA197', '#DDD3A6', alpha=0.4, env=lambda t: 0.4 + abs(t - 0.5) * 1.2)
        + rect(0, 610, W, 470, grad((0, '#C9BE86'), (1, '#8E7A48')))
        + grass(12, 220, 640, 1060)
        + sworn_banners(alone=alone)
        + shape('M560 960L640 860H1760L1840 960Z', '#C9B07C', 3)
        + shape('M560 960V1010H1840V960Z', '#A98A56', 3)
        + shape('M700 868L760 800H1640L1700 868Z', '#D9C08E', 3)
        + shape('M700 868V906H1700V868Z', '#B99A66', 3)
        + stroke('M560 985H1840M700 888H1700', 2.4, INK, 0.4)
        + shape('M1094 826V734H1306V826Z', '#7E241B', 3)
        + shape('M1074 740H1326L1312 716H1088Z', '#A93A2A', 3)
        + ding(X, 718, 1.05)
        + '<path d="M1200 580c-26 -50 30 -70 4 -130c-14 -40 24 -60 12 -110c36 50 12 80 28 120'
        + 'c18 50 -30 70 -16 120z" fill="#FBF6E4" fill-opacity=".6"/>'
        + ''.join(shape(f'M{x - 16} 716H{x + 16}L{x + 10} 690H{x - 10}Z', '#7DB9A2', 2.2) for x in (1112, 1288))
        + sworn(headless=headless, alone=alone)
        + shape('M1150 846h100l8 18h-116z', '#E9D3A2', 2.4)
        + stroke('M1164 852v10M1180 852v10M1196 852v10M1212 852v10M1228 852v10', 2, '#7E241B')
    )


scene('event-treaty', 'Event: treaty, sworn before the altar', edge=0.3)(treaty)
scene('treaty-kings', 'The kings, whoever they are', edge=0.3, box=(894, 396, 611, 250))(lambda: treaty(headless=True))
scene('treaty-alone', 'Nobody on the other side yet', edge=0.3, box=(1240, 280, 970, 730))(lambda: treaty(alone=True))
undyed('treaty-ours', 'One side of the treaty, to dye and lay over it', (290, 330, 790, 660))(
    lambda: sworn_banners(UNDYED, '#000000', '') + sworn(UNDYED, '#000000', headless=True)
)
undyed('treaty-theirs', 'The other side', (1320, 310, 890, 680))(
    lambda: sworn_banners('#000000', UNDYED, '') + sworn('#000000', UNDYED, headless=True)
)


@scene('event-assassination', 'Event: a guest is seized between the cups, and his host looks away', edge=0.6)
def event_assassination():
    def sword(turn):
        return (
            f'<g transform="rotate({turn})">'
            + shape('M-4 -5H92L106 0L92 5H-4Z', '#D9DDD2', 2.2)
            + shape('M-10 -11H0V11H-10Z', C.bronze2, 2)
            + '</g>'
        )

    return (
        room(
            y=680,
            back=('#241316', '#5A2620'),
            floor=('#4A2420', '#170B0B'),
            windows=[(x, 170, 180, 330, '#7A8AA0') for x in (330, 640, 1060)],
        )
        + drape(2400, 92, 420, 700, '#7A1F1A', False)
        + glow(1120, 620, 760, 460, '#F2A04A', 0.4)
        + ''.join(
            man(x, y, k, robe=c, hat='guan', beard=i % 3, arm='raise' if i % 2 else 'stand', lean=-12)
            for i, (x, y, k, c) in enumerate(
                [(420, 800, 1.2, '#3F5A48'), (560, 780, 1.15, '#65477F'), (700, 790, 1.15, '#8A6A2A')]
            )
        )
        + pillar(250, 1010, 92, 1010, '#8E2F22')
        # the host
        + dais(1870, 850, 640)
        + lamp(1630, 850, 1.1)
        + actor(
            1850,
            852,
            2.4,
            robe='#2E5A4C',
            trim=C.bronze2,
            belt=C.cinnabar,
            hat='mian',
            beard=1.2,
            tilt=10,
            arms=[(50, -30), (84, 40)],
            mood='shut',
            hang=44,
            tool=jue,
        )
        # the guest, and those who stood behind the curtain
        + guard(
            820,
            1000,
            2.3,
            robe='#3A3236',
            lean=16,
            feet=[(44, 0), (-40, -4, 18)],
            hip=(0, -106),
            arms=[(-52, -30), (30, -14)],
            tool=sword(-58),
        )
        + shade(1120, 1010, 190, 16, 0.5)
        + actor(
            1120,
            1008,
            2.45,
            facing=-1,
            robe='#EDE3CC',
            trim='#8E6A9A',
            belt='#5E3A6A',
            hat='crown',
            beard=1,
            kneel=True,
            hip=(0, -78),
            lean=-20,
            tilt=-8,
            arms=[(-10, -70), (100, 130)],
            mood='shout',
            hang=44,
        )
        + guard(
            1400,
            1006,
            2.35,
            facing=-1,
            robe='#3A3236',
            lean=12,
            feet=[(40, 0), (-40, -4, 18)],
            hip=(0, -106),
            arms=[(10, -20), (-70, -120)],
            tool2=sword(-130),
        )
        + '<g transform="translate(960 1040) rotate(96) scale(1.3)">'
        + jue
        + '</g>'
        + shape('M860 1046Q900 1030 934 1044Q900 1062 860 1046Z', '#7E241B', 0)
        + beams(84, '#1E0E0E')
    )


@scene('event-siege', 'Event: siege', edge=0.5)
def event_siege():
    q = Chance(80)
    def_ = keep(still('infantry', 'attack.crossbow', 0.3, 'crossbow,red', '#2E2C33'))
    run = [keep(still('infantry', 'run', t, 'spear,red', UNDYED)) for t in (0, 0.15, 0.3, 0.45)]
    sw = keep(still('infantry', 'attack.sword', 0.2, 'sword,red', UNDYED))
    arrows = ''
    for i in range(34):
        x = q.between(500, 2100)
        y = q.between(80, 560)
        arrows += f'M{n(x)} {n(y)}l-46 {n(q.between(12, 26))}'

    def ladder(x, y, x2, y2):
        d = f'M{x - 16} {y}L{x2 - 16} {y2}M{x + 16} {y}L{x2 + 16} {y2}'
        for i in range(1, 14):
            t = i / 14
            d += f'M{n(x - 16 + (x2 - x) * t)} {n(y + (y2 - y) * t)}h32'
        return stroke(d, 9) + stroke(d, 5, '#A5713F')

    def runner(i):
        x = 60 + i * 150
        return '' if abs(x - X) < 300 else use(run[i % 4], x, 990 + i % 3 * 22, 1.15, x > X)

    return (
        cover(grad((0, '#4A4650'), (0.4, '#B0705A'), (0.7, '#F0B878')))
        + hills(45, 600, 200, 300, '#6E5E66', '#C98F6A', alpha=0.4, ink='#2A1C1C')
        + ''.join(
            f'<path d="M{x} {y}c-70 -90 80 -150 10 -280c-40 -80 90 -110 60 -230c90 110 30 150 70 240'
            'c50 110 -60 160 0 270z" fill="#2A2226" fill-opacity=".5"/>'
            for x, y in [(700, 500), (1900, 480)]
        )
        + hall(760, 430, 200, 130, line=2.6, columns=5)
        + hall(1850, 430, 200, 130, line=2.6, columns=5)
        + flame(700, 380, 2.6)
        + flame(800, 390, 2.2)
        + flame(1860, 380, 2.6)
        + hall(X, 430, 420, 230, line=3, columns=9)
        + ''.join(use(def_, x, 460, 0.85, i % 2) for i, x in enumerate((480, 620, 920, 1010, 1400, 1500, 1640, 1990)))
        + wall(X, 840, 2360, 390, line=3.2, merlons=40, gate=0.085, colour='#C4A87A')
        + ''.join(banner(x, 452, 190, '#2E2C33', '#fff') for x in (580, 940, 1460, 1800))
        + ladder(800, 900, 900, 420)
        + ladder(1560, 900, 1480, 420)
        + ladder(420, 900, 500, 430)
        + ladder(1960, 900, 1890, 430)
        + ''.join(
            use(sw, x, y, 0.95, i == 2 or i == 3 or i == 5)
            for i, (x, y) in enumerate([(826, 790), (862, 620), (1530, 760), (1500, 580), (455, 740), (1925, 720)])
        )
        + rect(0, 838, W, 242, grad((0, '#8E6A44'), (1, '#3A2A1E')))
        + grass(15, 120, 860, 1060, '#4A3A22')
        + at(
            X,
            960,
            1.5,
            shape('M-170 -40L-150 -150H150L170 -40Z', '#6E4630', 3)
            + shape('M-190 -146L0 -200L190 -146L176 -130H-176Z', '#4A3226', 3)
            + stroke('M-90 -150V-40M0 -150V-40M90 -150V-40', 4, '#2A1710')
            + shape('M-60 -78H-8V-50H-60Z', '#4A4A48', 3)
            + ''.join(
                disc(x, -24, 38, '#8E5A34')
                + f'<circle cx="{x}" cy="-24" r="38" fill="none" stroke="{INK}" stroke-width="4"/>'
                + disc(x, -24, 9, C.bronze2)
                for x in (-110, 110)
            ),
        )
        + ''.join(runner(i) for i in range(16))
        + banner(560, 1000, 330, '#7E5A40', '')
        + banner(1830, 1000, 330, '#7E5A40', '')
        + stroke(arrows, 4, '#2A1710')
        + stroke(arrows, 1.6, '#F6DCA8')
    )


@scene('event-exile', 'Event: exile', edge=0.3)
def event_exile():
    q = Chance(85)
    snow = ''
    for i in range(420):
        snow += disc(q.between(0, W), q.between(0, H), q.between(1.6, 5), '#FFFFFF', q.between(0.5, 1))
    return (
        cover(grad((0, '#8E9CA4'), (0.55, '#CDD0C4'), (1, '#EDE8DA')))
        + hills(47, 600, 330, 340, '#A4B0B0', '#DDDED2', alpha=0.35)
        + at(
            480,
            640,
            0.95,
            hall(0, -30, 200, 110, line=2.6, columns=6)
            + wall(0, 30, 420, 70, line=2.6, merlons=24, gate=0.1, colour='#C9C0A8'),
        )
        + hills(49, 720, 160, 360, '#8A9A9A', '#D9DACE', alpha=0.4, env=lambda t: 0.2 if t < 0.35 else 1)
        + shape('M-10 700Q500 660 1100 700T2410 680V1090H-10Z', grad((0, '#F2EEE2'), (1, '#C4C8C0')), 3, '#5A6464')
        + shape(
            'M500 690Q760 730 900 800Q1080 900 1500 930Q1900 950 2410 1090H1500Q1300 980 1000 940' 'Q700 880 470 700Z',
            '#D9D2BE',
            2.4,
            '#9AA09A',
        )
        + stroke(
            'M700 770l22 6M760 796l22 8M820 828l24 8M900 868l26 8M990 900l26 8M1080 920l28 6M1170 936l28 6',
            5,
            '#8A8A80',
            0.7,
        )
        + tree(1720, 800, 1.2, 21, '#3A3430')
        + tree(330, 760, 0.6, 6, '#4A4440')
        + tree(2060, 840, 0.85, 9, '#3A3430')
        + shade(1290, 948, 90, 12, 0.25)
        + man(
            1290,
            946,
            1.75,
            pose='walk',
            robe='#6A7078',
            trim='#D9D2BE',
            hat='guan',
            beard=2,
            old=True,
            lean=10,
            arm='hold',
            tool=stroke('M4 -90L10 150', 8) + stroke('M4 -90L10 150', 4.6, '#A5713F'),
        )
        + at(
            1226,
            780,
            1,
            shape('M-40 -34Q-52 10 -10 24Q30 20 26 -20Q0 -44 -40 -34Z', '#A98A6A', 2.6)
            + stroke('M-30 -20Q0 -30 20 -10', 3, '#6A4A34'),
        )
        + birds([(900, 190), (940, 176), (980, 162), (1020, 174), (1060, 188)], '#4A5258')
        + snow
    )


@scene('event-academy', 'Event: debate at the academy', edge=0.3)
def event_academy():
    def sit(x, y, k, **o):
        return mat(x + 4 * k, y + 6, 130 * k) + man(x, y, k, **dict(pose='kneel') | o)

    def slips(x, y, k=1):
        return at(
            x,
            y,
            k,
            shape('M-44 0L-36 -16H36L44 0Z', '#E0C48A', 2.2)
            + stroke('M-24 -16L-28 0M-10 -16L-12 0M4 -16V0M18 -16L20 0', 1.8, '#8A6230')
            + stroke('M-40 -9H40', 1.8, '#B23A2C'),
        )

    return (
        cover(grad((0, '#A4C0B4'), (0.5, '#F0E2B6'), (1, '#F8EDCC')))
        + cloud(1500, 150, 1.6, '#FBF3DC', '#CDBE90', 0.85)
        + hills(51, 600, 260, 320, '#8FB0A0', '#DDD8AC', alpha=0.35)
        + hall(1880, 640, 460, 260, line=3, columns=8)
        + hall(480, 650, 380, 220, line=3, columns=7)
        + rect(0, 640, W, 440, grad((0, '#C9C68A'), (1, '#8A8A50')))
        + grass(19, 260, 660, 1060)
        + shape('M520 1010L760 690H1640L1880 1010Z', '#DCC897', 3)
        + stroke(
            'M700 770H1700M630 860H1770M930 690L790 1010M1110 690L1060 1010M1290 690L1340 1010M1470 690' 'L1610 1010',
            2.4,
            INK,
            0.25,
        )
        + at(
            800,
            720,
            1,
            shape('M-30 0Q-6 -120 -50 -230Q-90 -300 -60 -420L-20 -410Q-40 -310 10 -250Q40 -150 40 0Z', '#5A3E2E', 3.4)
            + ''.join(
                shape(
                    f'M{x - w} {y + 20}Q{n(x - w * 0.9)} {y - 50} {n(x - w * 0.4)} {y - 50}'
                    f'Q{n(x - w * 0.1)} {y - 100} {n(x + w * 0.3)} {y - 60}Q{x + w} {y - 50} {x + w} {y + 20}'
                    f'Q{x} {y + 56} {x - w} {y + 20}Z',
                    '#2E5A4C',
                    3,
                )
                + stroke(
                    ''.join(f'M{n(x - w * 0.8 + i * w * 0.2)} {y + 10}l{n(w * 0.05)} -34' for i in range(9)),
                    3,
                    '#5E8A72',
                    0.8,
                )
                for x, y, w in [
                    (-160, -420, 190),
                    (40, -470, 210),
                    (-60, -560, 200),
                    (170, -380, 150),
                    (-250, -330, 120),
                ]
            )
            + stroke('M0 -250Q90 -290 150 -360M-60 -330Q-140 -340 -220 -310', 13, '#5A3E2E'),
        )
        + sit(560, 780, 1.05, robe='#65477F', hat='guan', beard=2, old=True)
        + sit(720, 764, 1, robe='#8A5A34', hat='bun')
        + sit(1760, 764, 1, robe='#4E6E62', hat='bun', facing=-1)
        + sit(1920, 784, 1.05, robe='#34527E', hat='guan', beard=1, facing=-1)
        # the master, and those whom he makes think
        + shade(1000, 1000, 150, 15)
        + actor(
            1000,
            1000,
            2.6,
            robe='#E9DFC6',
            trim=C.jade,
            belt=C.jade_dark,
            hat='guan',
            old=True,
            beard=2,
            lean=-4,
            arms=[(-34, -62), (60, -10)],
            mood='proud',
            hang=46,
        )
        + mat(1424, 1024, 300)
        + actor(
            1420,
            1016,
            2.3,
            facing=-1,
            robe='#3F7D6B',
            trim=C.silk1,
            hat='bun',
            kneel=True,
            hip=(0, -56),
            lean=10,
            tilt=-14,
            arms=[(52, -18), (60, -12)],
            mood='calm',
            tool=slips(22, 2, 0.62),
        )
        + mat(1764, 976, 260)
        + actor(
            1760,
            968,
            2,
            facing=-1,
            robe='#B0643A',
            trim=C.silk1,
            hat='cloth',
            cap='#34527E',
            beard=1,
            kneel=True,
            hip=(0, -56),
            lean=4,
            arms=[(-20, -110), (70, 10)],
            mood='calm',
        )
        + mat(644, 1010, 280)
        + actor(
            640,
            1002,
            2.15,
            robe='#5E4A7E',
            trim=C.silk1,
            hat='guan',
            beard=0.8,
            kneel=True,
            hip=(0, -56),
            lean=8,
            tilt=-10,
            arms=[(60, 20), (66, 24)],
            mood='calm',
        )
        + slips(850, 1030, 1.2)
    )


def coronation(king, giver, beside, cloths):
    """Who ascends the throne, and the two who stand beside it; the colours of the banners."""
    rays = ''
    for i in range(24):
        a = i / 24 * 6.2832 + 0.07
        rays += (
            f'M{X} 330L{n(X + 1600 * math.cos(a))} {n(330 + 1600 * math.sin(a))}'
            f'L{n(X + 1600 * math.cos(a + 0.12))} {n(330 + 1600 * math.sin(a + 0.12))}Z'
        )

    def bow(x, y, k, c, d):
        return shade(x, y, 70 * k, 9) + man(x, y, k, pose='kneel', robe=c, hat='guan', lean=34, facing=d)

    return (
        cover(grad((0, '#D99A4A'), (0.5, '#F4D48C'), (1, '#FBEBC0')))
        + f'<path d="{rays}" fill="#FFF3CC" fill-opacity=".3"/>'
        + cloud(420, 190, 1.5, '#FBF0D4', '#D8B980', 0.9)
        + cloud(1980, 190, 1.5, '#FBF0D4', '#D8B980', 0.9)
        + hall(520, 640, 420, 260, line=3, columns=8)
        + hall(1880, 640, 420, 260, line=3, columns=8)
        + hall(X, 620, 1000, 760, line=3.6, columns=10)
        + rect(0, 640, W, 440, grad((0, '#D3BC88'), (1, '#94784A')))
        + shape('M860 1090L1010 610H1390L1540 1090Z', '#B23A2C', 3)
        + stroke('M890 1090L1030 610M1510 1090L1370 610', 5, C.bronze2)
        + shape('M880 690L930 620H1470L1520 690Z', '#E2CC98', 3)
        + shape('M880 690V720H1520V690Z', '#C9A870', 3)
        + shape('M1030 690L1046 620H1354L1370 690Z', '#B23A2C', 2.4)
        + glow(X, 480, 330, 330, '#FFF6D8', 0.8)
        + king
        + giver
        + beside
        + ''.join(banner(x, 820, 460, cloths[bool(i % 3)], '#fff') for i, x in enumerate((560, 700, 1700, 1840)))
        + ding(820, 780, 1.2)
        + ding(1580, 780, 1.2)
        + drum(400, 840, 1.3)
        + drum(2000, 840, 1.3)
        + ''.join(
            bow(x, y, k, c, 1) + bow(2400 - x, y, k, mix(c, '#7E241B', 0.35), -1)
            for x, y, k, c in [
                (700, 880, 1.15, '#3F5A48'),
                (820, 960, 1.3, '#7A3A2C'),
                (560, 960, 1.3, '#4A5A7E'),
                (400, 1020, 1.4, '#8A6A2A'),
                (700, 1050, 1.45, '#65477F'),
            ]
        )
    )


def event_coronation(headless=False, robe='#262529'):
    return coronation(
        man(
            X,
            674,
            2.05,
            pose='stand' if headless else 'front',
            arm='hold',
            headless=headless,
            robe=robe,
            trim=C.bronze2,
            belt=C.cinnabar,
            hat='mian',
            beard=1,
        ),
        man(
            980,
            700,
            1.35,
            robe='#65477F',
            hat='guan',
            beard=2,
            old=True,
            arm='hold',
            tool=shape('M-6 -8H40V4H-6Z', '#7E241B', 2) + shape('M6 -22H28V-8H6Z', '#7DB9A2', 2),
        ),
        man(1420, 700, 1.35, robe='#34527E', hat='crown', beard=1, facing=-1),
        (robe, C.cinnabar),
    )


scene('event-coronation', 'Event: coronation', edge=0.35)(event_coronation)
ruler('event-coronation', (540, 140, 1480, 700), event_coronation, edge=0.35)


@scene('event-birth', 'Event: birth of an heir: a bow hangs at the door', edge=0.55)
def event_birth():
    return (
        room(y=720, back=('#3A2420', '#7E4A34'), floor=('#6E432E', '#24140F'))
        + rect(560, 150, 330, 420, grad((0, '#17263E'), (1, '#4A6078')))
        + disc(730, 300, 74, '#FFF3D0')
        + glow(730, 300, 260, 260, '#FFF3D0', 0.5)
        + '<svg x="560" y="150" width="330" height="420" viewBox="560 150 330 420">'
        + hills(57, 570, 110, 200, '#22364A', '#2E4658', alpha=0.4, ink='#0E1626')
        + stroke('M560 250q60 20 110 -10t90 6', 0)
        + tree(850, 590, 0.42, 17, '#141E2C')
        + '</svg>'
        + stroke('M560 360H890M725 150V570', 6, '#2A1710')
        + '<rect x="560" y="150" width="330" height="420" fill="none" stroke="#2A1710" stroke-width="14"/>'
        + '<rect x="560" y="150" width="330" height="420" fill="none" stroke="#8E5A34" stroke-width="6"/>'
        + stroke('M420 200Q330 330 420 460', 13)
        + stroke('M420 200Q330 330 420 460', 7, '#A5713F')
        + stroke('M420 200V460', 2.4, '#F0E2C0')
        + stroke('M346 330H470M470 330l-14 -8M470 330l-14 8', 4, '#E9DCC0')
        + stroke('M420 180V200', 4, C.cinnabar)
        + shape('M1040 160H1840V720H1040Z', '#4A2018', 4)
        + rect(1060, 180, 760, 540, '#8E2F22')
        + stroke(
            ''.join(
                f'M{1130 + i * 150} 260c0 -24 48 -24 48 6c0 26 -32 26 -32 4M{1200 + i * 150} 380c0 -24 48 -24 48 6'
                'c0 26 -32 26 -32 4'
                for i in range(5)
            ),
            4,
            C.bronze2,
            0.6,
        )
        + shape('M1000 850V700H1880V850Z', '#5E2A1E', 3.4)
        + shape('M990 712H1890V680Q1440 660 990 680Z', '#E2C9A0', 3)
        + stroke('M1010 780H1870', 3, C.bronze1)
        + drape(1040, 160, 250, 560, '#C9543E')
        + drape(1840, 160, 250, 560, '#C9543E', False)
        + glow(1400, 560, 460, 330, '#FFD890', 0.6)
        + man(
            1450, 690, 1.6, pose='kneel', robe='#F0E2CC', trim='#B5617C', hat='lady', skin='#F2D3B0', facing=-1, lean=6
        )
        + shape('M1300 700Q1350 560 1480 600Q1660 620 1760 700Z', '#3F7D6B', 3)
        + stroke('M1330 690Q1420 620 1520 640T1730 692', 3, '#7DB9A2')
        + shade(1180, 950, 110, 14)
        + man(
            1170,
            948,
            1.75,
            robe='#8A6A2A',
            hat='lady',
            arm='hold',
            old=True,
            tool=at(
                14,
                -8,
                1,
                shape('M-34 8Q-40 -18 -8 -22L44 -14Q58 0 42 12Q0 26 -34 8Z', '#C9452F', 2.4)
                + disc(-18, -8, 13, '#F6DCBC')
                + stroke('M-22 -8h4M-13 -8h4', 1.8)
                + stroke('M4 -20L0 16M20 -18L18 16', 2.4, C.bronze3),
            ),
        )
        + shade(800, 960, 110, 14)
        + man(800, 958, 1.85, robe='#26222A', trim=C.bronze2, hat='crown', beard=1, arm='hold', lean=8)
        + lamp(960, 900, 1.2)
        + lamp(1960, 930, 1.3)
        + jar(620, 930, 1, '#5E6E62')
        + shape('M1560 960L1570 900H1760L1770 960Z', '#8E5A34', 3)
        + f'<ellipse cx="1665" cy="900" rx="96" ry="20" fill="#9CC4CC" stroke="{INK}" stroke-width="3"/>'
        + beams(84)
        + pillar(250, 1010, 86, 1010, '#8E2F22')
        + pillar(2130, 1010, 86, 1010, '#8E2F22')
    )


@scene('event-comet', 'Event: a broom star', edge=0.5)
def event_comet():
    tail = ''
    for i in range(9):
        t = (i - 4) / 4
        tail += (
            f'M1515 {n(332 + t * 22)}C1230 {n(222 + t * 44)} 860 {n(104 + t * 66)} {n(500 + abs(t) * 160)}'
            f' {n(-4 + t * 84)}'
        )
    definitions.append(
        '<linearGradient id="tail" gradientUnits="userSpaceOnUse" x1="1520" y1="330" x2="480" y2="-10">'
        + stops((0, '#FFF8DC', 0.95), (0.45, '#F4C47A', 0.5), (1, '#C9603A', 0))
        + '</linearGradient>'
    )
    return (
        cover(grad((0, '#0C1222'), (0.5, '#26304E'), (0.8, '#6E5468')))
        + stars(8, 320, 760)
        + shape('M1530 300C1240 170 900 30 460 -130L330 110C760 170 1180 270 1510 364Z', 'url(#tail)', 0)
        + stroke(tail, 3, 'url(#tail)', 0.8)
        + glow(1520, 334, 170, 170, '#FFF8E0', 1)
        + disc(1520, 334, 34, '#FFFDF0')
        + hills(59, 720, 240, 300, '#2A3450', '#4A4660', alpha=0.5, ink='#0A0E1A')
        + at(
            1780,
            800,
            1.5,
            hall(0, -30, 200, 110, line=2, columns=6, tiles='#1E2638', posts='#5A2A26', lit='#E9B45A')
            + wall(0, 30, 460, 70, line=2, merlons=26, gate=0.1, colour='#5A5468'),
        )
        + rect(0, 790, W, 290, grad((0, '#2E2E40'), (1, '#0E0E16')))
        # a terrace; he who reads the sky, and he who must hear it
        + shape('M420 1090V984H2000V1090Z', '#4E4658', 3.4)
        + shape('M396 990H2024V962H396Z', '#7A6E7E', 3.4)
        + stroke('M430 1034H1990', 2.6, INK, 0.5)
        + glow(1240, 760, 560, 420, '#F4C47A', 0.16)
        + actor(
            1330,
            964,
            2.5,
            robe='#34527E',
            trim='#D9C59E',
            belt='#1E2638',
            hat='tall',
            old=True,
            beard=2.2,
            lean=-8,
            tilt=-20,
            arms=[(-58, -52), (80, 40)],
            mood='sad',
            hang=46,
        )
        + actor(
            960,
            964,
            2.5,
            robe='#5A1F2A',
            trim=C.bronze2,
            belt=C.jade,
            hat='crown',
            beard=1.1,
            lean=-12,
            tilt=-16,
            feet=[(20, 0), (-26, 0)],
            arms=[(20, -70), (70, 30)],
            mood='sad',
            hang=44,
        )
        + actor(
            640,
            964,
            1.9,
            robe='#6A5442',
            trim=C.silk1,
            hat='bun',
            tilt=-14,
            arms=[(50, -10), (58, -4)],
            mood='calm',
            tool=shape('M-26 -10H26V8H-26Z', '#E0C48A', 2) + stroke('M-14 -10V8M0 -10V8M14 -10V8', 1.6, '#8A6230'),
        )
        + lamp(1130, 964, 0.9)
        + at(
            1640,
            964,
            1.3,
            shape('M-40 0V-26H150V0Z', '#A99A86', 3)
            + stroke(''.join(f'M{-8 + i * 17} -26v' + str(8 if i % 4 else 14) for i in range(9)), 2.4)
            + shape('M-30 -26V-210H-14V-26Z', C.bronze2, 3)
            + shape('M-36 -210H-8V-222H-36Z', C.bronze1, 2.6),
        )
        + pine(250, 1040, 2.6, '#141E2A')
        + pine(2200, 1060, 2.2, '#141E2A')
    )
