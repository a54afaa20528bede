"""What happened once in history."""
import math

from actors import actor, face
from canvas import UNDYED, W, X, cover, glow, grad, keep, rect, scene, use
from common import C, Chance, mix, n, nearest
from painting import at, beams, birds, disc, drape, grass, hills, mat, room, shade, stars, window_
from people import man
from props import (
    arrows,
    bi,
    blaze,
    bull,
    cauldron,
    court,
    dais,
    embers,
    flag,
    flying,
    guard,
    horse,
    hung,
    jue,
    mist,
    mounted,
    person,
    pike,
    rain,
    rays,
    reeds,
    seat,
    smoke,
    snow,
    tree,
)
from scenes import coronation
from stills import still
from things import (
    INK,
    banner,
    cloud,
    ding,
    drum,
    flame,
    hall,
    house,
    lamp,
    pillar,
    pine,
    roof,
    shape,
    stroke,
    tent,
    wall,
)


@scene('event-changping', 'Changping: the starving army charges the rampart', edge=0.5)
def event_changping():
    q = Chance(14)
    run = [keep(still('infantry', 'run', t, 'spear,red', '#D99A22')) for t in (0, 0.15, 0.3, 0.45)]
    sword = keep(still('infantry', 'run.sword', 0.2, 'sword,red', '#D99A22'))
    bow = keep(still('infantry', 'attack.crossbow', 0.4, 'crossbow,red', '#2E2C33'))
    fallen = keep(still('infantry', 'dead', 0.9, 'spear,red', '#D99A22'))
    rain = []
    for i in range(46):
        rain.append((q.between(420, 1780), q.between(70, 640), 154 + q.between(-7, 7)))

    def stakes(x0, y0, x1, y1, k=None):
        s = ''
        for i in range(k):
            t = i / (k - 1)
            x = x0 + (x1 - x0) * t
            y = y0 + (y1 - y0) * t
            s += f'M{n(x)} {n(y + 22)}L{n(x - 34)} {n(y - 62 - q.between(0, 14))}'
        return stroke(s, 15) + stroke(s, 9, '#7A5236')

    return (
        cover(grad((0, '#3A2228'), (0.3, '#8E3A2C'), (0.56, '#E08A48'), (0.75, '#F4C27A')))
        + glow(760, 560, 640, 420, '#FFD08A', 0.8)
        + disc(760, 560, 150, '#F7E0A4')
        + smoke(250, 640, 1.5, '#2A1A1E', 0.5)
        + smoke(470, 620, 1, '#2A1A1E', 0.4)
        + hills(
            45,
            640,
            330,
            330,
            '#6E3A36',
            '#B5623E',
            alpha=0.4,
            ink='#2A1412',
            env=lambda t: 1 if t < 0.2 else 0.35 if t < 0.55 else 0.9,
        )
        + '<path d="M0 660Q700 610 1500 690H2400V1080H0Z" fill="'
        + grad((0, '#9A5A38'), (1, '#3A221A'))
        + '"/>'
        + tent(170, 730, 1.1, '#A98A5E')
        + tent(380, 712, 0.8, '#A98A5E')
        + at(
            560, 730, 1, stroke('M0 0L30 -150', 7) + shape('M30 -150L96 -128L78 -104L100 -86L22 -100Z', '#D99A22', 2.4)
        )
        # the rampart of Qin climbs to the right
        + shape(
            'M1390 1090Q1450 860 1560 690Q1640 520 1800 440L2410 380V1090Z', grad((0, '#4A3230'), (1, '#1E1412')), 4
        )
        + stroke(
            'M1470 900Q1560 720 1700 620M1560 1000Q1700 760 1960 640M1760 1020Q1900 820 2300 700M1640 640'
            'Q1760 540 2000 500',
            5,
            '#7A4A3A',
            0.6,
        )
        + ''.join(
            use(bow, x, y + 8, k * 1.25, True)
            for x, y, k in [
                (1690, 500, 0.96),
                (1800, 448, 1),
                (1920, 424, 1.05),
                (2040, 408, 1.05),
                (2160, 394, 1.1),
                (2290, 380, 1.1),
            ]
        )
        + ''.join(flag(x, y, h, '秦') for x, y, h in [(1800, 450, 350), (2040, 410, 372), (2280, 384, 350)])
        + stakes(1560, 690, 1790, 444, 9)
        + stakes(1790, 444, 2400, 384, 17)
        + stakes(1470, 900, 1620, 690, 7)
        + ''.join(
            use(sword if i % 3 == 1 else run[i % 4], x, y, k)
            for i, (x, y, k) in enumerate(
                [(60, 830, 0.9), (180, 850, 1), (330, 836, 0.95), (470, 860, 1), (610, 844, 1), (1330, 846, 1)]
            )
        )
        + flag(300, 900, 400, '赵')
        + ''.join(
            use(sword if i == 1 else run[(i + 1) % 4], x, y, k)
            for i, (x, y, k) in enumerate([(110, 980, 1.45), (300, 1000, 1.5), (500, 975, 1.45), (1330, 1010, 1.5)])
        )
        + use(fallen, 1560, 1040, 1.4)
        + use(fallen, 700, 1060, 1.3, True)
        + shade(930, 990, 270, 22, 0.5)
        + at(
            900,
            985,
            2,
            still('general', 'run', 0.12, 'general,realm.zhao,zhao-kuo,horse.white,weapon.spear,red', '#D99A22'),
        )
        + arrows([(880, 640, 200), (780, 770, 160), (1010, 700, 165)], 1.1)
        + arrows(rain, 1)
        + embers(4, 60, 0, 900, 200, 800)
    )


# The court of the palace at Shaqiu, by night and at dawn.
PAVING = (
    'M0 800H2400M0 880H2400M0 990H2400M300 760L-60 1080M760 760L600 1080M1200 760L1220 1080M1660 760'
    'L1860 1080M2080 760L2460 1080'
)
NEST = shape('M-58 -8Q-46 42 0 44Q46 42 58 -8Q0 12 -58 -8Z', '#7A5A3A', 3) + stroke(
    'M-54 4L-70 -6M-40 22L20 30M-20 38L46 12M54 4L72 -8M-30 6L34 26', 3, '#B98F5E'
)
STOOL = (
    shape('M-86 -8L-70 -104H70L86 -8Z', '#5A3A2A', 3.4)
    + shape('M-90 -96H90V-118H-90Z', '#7A5236', 3.4)
    + stroke('M-60 -30H60', 4, '#2A1A14')
)


def palace_tree(x, y, wood, ink, lit):
    """The nest hangs from its right branch, some 310 beside its foot and 600 above."""
    return at(
        x,
        y,
        1,
        shape(
            'M-56 0C-26 -120 -60 -240 -30 -360C-60 -460 -190 -500 -290 -510L-286 -530'
            'C-170 -524 -70 -500 -16 -440C0 -560 -50 -640 -110 -700L-94 -710C-20 -650 20 -570 24 -460'
            'C70 -540 190 -600 330 -606L332 -588C210 -574 110 -510 60 -400C36 -260 40 -120 66 0Z',
            wood,
            4,
            ink,
        )
        + stroke(
            'M-200 -520Q-260 -580 -330 -590M-240 -518L-300 -470M-80 -690Q-120 -760 -100 -810M-60 -650'
            'Q-130 -650 -180 -690M120 -560Q150 -640 220 -690M200 -592Q260 -640 330 -660M280 -600L370 -560'
            'M22 -520Q50 -620 40 -720',
            9,
            wood,
        )
        + stroke('M-30 -330Q-20 -200 -36 -60M10 -380Q16 -200 24 -40', 3, lit, 0.7),
    )


@scene('event-shaqiu', 'Shaqiu: the gates are locked, and the old king reaches for a nest', edge=0.6)
def event_shaqiu():
    def gate(x, y, w, h):
        return (
            shape(f'M{n(x - w / 2 - 46)} {y}V{y - h - 40}H{n(x + w / 2 + 46)}V{y}Z', '#2A2632', 4)
            + ''.join(
                shape(f'M{x} {y}V{y - h}H{n(x + d * w / 2)}V{y}Z', '#5A2A2A', 3.4)
                + ''.join(
                    ''.join(
                        disc(x + d * (32 + c * (w / 2 - 50) / 3.4), y - 60 - r * (h - 100) / 4, 9, '#B08A52')
                        + disc(x + d * (32 + c * (w / 2 - 50) / 3.4) - 2, y - 63 - r * (h - 100) / 4, 3.4, '#F0D9A0')
                        for c in range(4)
                    )
                    for r in range(5)
                )
                for d in (-1, 1)
            )
            + shape(
                f'M{n(x - w / 2 + 16)} {n(y - h * 0.5)}H{n(x + w / 2 - 16)}V{n(y - h * 0.5 + 38)}'
                f'H{n(x - w / 2 + 16)}Z',
                '#7A5236',
                3.4,
            )
            + stroke(f'M{n(x - w / 2 + 30)} {n(y - h * 0.5 + 12)}H{n(x + w / 2 - 30)}', 2, '#B98A5E', 0.7)
            + shape(f'M{x - 34} {n(y - h * 0.5 - 16)}H{x + 34}V{n(y - h * 0.5 + 56)}H{x - 34}Z', C.bronze1, 3)
            + disc(x, y - h * 0.5 + 16, 9, INK)
            + shape(f'M{x - 4} {n(y - h * 0.5 + 18)}h8l5 24h-18z', INK, 0)
        )

    def spear(i):
        x = 1270 + i * 78
        return stroke(f'M{x} 420V{n(276 + i * 37 % 40)}', 6, '#14121C') + shape(
            f'M{x - 8} {n(280 + i * 37 % 40)}l8 -38l8 38z', '#8A92A8', 2
        )

    spears = ''.join(spear(i) for i in range(15))
    return (
        cover(grad((0, '#101830'), (0.5, '#2E3C5E'), (0.8, '#5A6480')))
        + stars(3, 170, 420)
        + glow(620, 250, 420, 420, '#E8ECDC', 0.5)
        + disc(620, 250, 118, '#F4EFD6')
        + disc(580, 226, 16, '#D9D6BE', 0.7)
        + disc(660, 290, 24, '#D9D6BE', 0.6)
        + glow(1800, 420, 700, 190, '#F08A3A', 0.55)
        + spears
        + hall(1640, 430, 560, 250, line=3.2, columns=9, tiles='#242C42', posts='#4A2428', lit='#3A2A30')
        + shape('M-10 760V420H2410V760Z', grad((0, '#5A6078'), (1, '#30344A')), 4, '#12121C')
        + shape('M-10 424V384H2410V424Z', '#2A3046', 4, '#12121C')
        + stroke(''.join(f'M{i * 96} 388l14 34' for i in range(26)), 3, '#12121C', 0.6)
        + stroke('M0 520H2400M0 620H2400M0 700H2400', 3, '#20243A', 0.5)
        + gate(1640, 764, 440, 330)
        + rect(0, 756, W, 330, grad((0, '#6A7088'), (1, '#1E2032')))
        + stroke(PAVING, 2.6, '#1A1C2C', 0.45)
        + grass(8, 90, 770, 1060, '#2A3040', 0.8)
        + palace_tree(700, 980, '#1C1A26', '#0E0C14', '#4A4A62')
        + at(
            1010,
            376,
            1.25,
            NEST
            + ''.join(
                disc(a, b, 11, '#8A6A4A')
                + shape(f'M{a + 6} {b - 8}L{a + 22} {b - 20}L{a + 18} {b - 2}Z', '#F0B83A', 1.8)
                for a, b in [(-26, -6), (2, -12), (28, -6)]
            ),
        )
        + birds([(1190, 300), (1260, 262)], '#E9E4D0', 1.7)
        + shade(1250, 980, 150, 16, 0.5)
        + at(1240, 984, 1, STOOL)
        + actor(
            1240,
            866,
            2.1,
            person='赵武灵王',
            facing=-1,
            robe='#8A3E36',
            trim='#B9955E',
            lean=7,
            tilt=-24,
            feet=[(22, 0, 10), (-12, 0, 10)],
            hip=(2, -120),
            arms=[(48, 6, 0.95), (-58, -70, 1.16)],
            mood='sad',
            hang=44,
        )
        + at(
            1530,
            1010,
            1.3,
            shape('M-44 0Q-50 -44 0 -46Q48 -44 44 0Q0 -12 -44 0Z', '#8E2F22', 2.6)
            + shape('M-50 4Q-50 -14 0 -16Q50 -14 50 4Q0 -6 -50 4Z', '#5A4030', 2.6)
            + shape('M30 -30Q80 -56 110 -30Q70 -34 40 -16Z', '#4A3324', 2.4),
        )
        + at(
            980,
            1030,
            1.2,
            '<g transform="rotate(-38)">'
            + shape('M-40 -16Q-36 24 0 24Q36 24 40 -16Z', '#6A6478', 2.6)
            + f'<ellipse cy="-16" rx="40" ry="12" fill="#2A2838" stroke="{INK}" stroke-width="2.6"/></g>',
        )
        + cover('#16204A', 0.12)
    )


@scene('event-gate-opened', 'Shaqiu: the gate is opened, and the old king leads his son out', edge=0.45)
def event_gate_opened():
    left, right, top, foot = 1110, 1750, 346, 764  # of the gateway

    def leaf(x, d):
        """A wing of the gate, swung towards us; d: the side on which it hangs."""
        return (
            shape(f'M{x} {foot}V{top}L{x + d * 118} {top - 34}V{foot + 66}Z', '#7A332C', 3.6)
            + ''.join(
                disc(x + d * a, y, 8 + c, C.bronze2) + disc(x + d * a - 2, y - 3, 3.4, '#F8E3B0')
                for c, a in enumerate((28, 60, 92))
                for y in (408 + r * (80 + c * 5) - c * 9 for r in range(5))
            )
            + stroke(f'M{x} {top}V{foot}', 7, '#FFD994', 0.9)
        )

    def soldier(x, y, k, d):
        """Makes way, with the point of his spear at his feet."""
        return person(
            x,
            y,
            k,
            facing=d,
            robe='#B9862A',
            trim='#6A4A2A',
            legs='#4A3A34',
            narrow=True,
            armour='#D99A22',
            hat='helm',
            cap='#D99A22',
            beard=0.5,
            lean=14,
            tilt=20,
            arms=[(58, 0), (66, 14)],
            tool=f'<g transform="rotate(187) translate(0 58)">{pike(130)}</g>',
            mood='sad',
        )

    def gaunt(x, y, **looks):
        """Three months without bread."""
        return f'<g transform="translate({x} {y}) scale(.93 1)">{actor(0, 0, 2, **looks)}</g>'

    return (
        cover(grad((0, '#54709A'), (0.2, '#C9988C'), (0.36, '#F8D49A')))
        + glow(1500, 430, 1000, 330, '#FFDFA0', 0.8)
        + cloud(420, 150, 1.1, '#F6D9C0', '#C99A86', 0.8)
        + cloud(2010, 190, 1.3, '#F6D9C0', '#C99A86', 0.8)
        # what the gateway shows
        + rect(left, top, right - left, foot - top, grad((0, '#F6C27E'), (0.6, '#FFE9B4'), (1, '#FFF3CF')))
        + glow(1610, 540, 300, 280, '#FFFFFF', 0.9)
        + disc(1610, 540, 84, '#FFFBEA')
        + shape(f'M{left} 668Q1240 630 1400 656T{right} 640V{foot}H{left}Z', '#D9A468', 2.4, '#9A6A44')
        + shape(f'M1560 645H1586L1700 {foot}H1220Z', '#FBE0A6', 0)
        + soldier(1694, 726, 0.8, -1)
        + soldier(1158, 744, 0.87, 1)
        + ''.join(
            shape(f'M{a} {foot}V420H{b}V{foot}Z', grad((0, '#A08C98'), (1, '#6A5A6E')), 4)
            + stroke(f'M{a} 520H{b}M{a} 620H{b}M{a} 700H{b}', 3, '#4A3E52', 0.5)
            + shape(f'M{a} 424V384H{b}V424Z', '#4E4A5E', 4)
            + stroke(''.join(f'M{x} 388l14 34' for x in range(a + 10, b, 96)), 3, '#2A2434', 0.6)
            + rect(a, 384, b - a, 6, '#F8CF96', 0.7)
            for a, b in ((-10, left), (right, 2410))
        )
        + hall((left + right) / 2, 304, 800, 250, line=3.2, columns=9, tiles='#46506A', posts='#8E3F36', lit='#E9B98A')
        + shape(f'M{left - 46} {foot}V300H{right + 46}V{foot}H{right}V{top}H{left}V{foot}Z', '#5A4A5A', 4)
        + rect(0, foot - 8, W, 330, grad((0, '#B39A98'), (1, '#4A3C4C')))
        + stroke(PAVING, 2.6, '#3A2E3E', 0.4)
        + f'<path d="M{left} {foot - 8}H{right}L{right + 40} 1080H{left - 560}Z" fill="'
        + grad((0, '#FFEDBE', 0.95), (1, '#F0A860', 0.4))
        + '"/>'
        + leaf(left, -1)
        + leaf(right, 1)
        + grass(8, 90, 790, 1060, '#6A5A54', 0.8)
        # the shadows fall towards us
        + ''.join(
            f'<path d="M{x - 50} 900H{x + 50}L{x - 130} 1080H{x - 300}Z" fill="'
            + grad((0, '#4A2E3A', 0.6), (1, '#4A2E3A', 0.1))
            + '"/>'
            for x in (1298, 1462)
        )
        + palace_tree(590, 980, '#4A3638', '#241A20', '#8A625A')
        + at(590, 980, 1, stroke('M56 -16Q34 -150 50 -380Q100 -500 196 -550', 6, '#F4B87C', 0.85))
        + at(896, 372, 1.25, NEST)
        + birds([(960, 190), (880, 140), (1030, 110)], '#4A3640', 1.8)
        + shade(860, 1000, 120, 14, 0.4)
        + at(860, 1000, 0.9, STOOL)
        + soldier(1936, 870, 1.5, -1)
        # the bar of the gate, and its lock
        + shade(1900, 1004, 230, 12, 0.4)
        + '<g transform="translate(1900 984) rotate(-3)">'
        + shape('M-204 -19H204V19H-204Z', '#7A5236', 3.4)
        + stroke('M-190 -7H190', 2, '#D9A878', 0.8)
        + shape('M-34 -36H34V36H-34Z', C.bronze1, 3)
        + disc(0, -5, 9, INK)
        + shape('M-4 -3h8l5 24h-18z', INK, 0)
        + '</g>'
        + gaunt(
            1462,
            900,
            person='公子章',
            robe='#46558A',
            trim='#C9B08A',
            lean=5,
            tilt=10,
            feet=[(30, 0), (-26, -3, 14)],
            arms=[(96, 74), (112, 96)],
            mood='sad',
        )
        + gaunt(
            1298,
            904,
            person='赵武灵王',
            robe='#A2443A',
            trim='#D9B47A',
            lean=4,
            tilt=6,
            feet=[(32, 0), (-28, -3, 14)],
            arms=[(-8, 8), (112, 96)],
            mood='sad',
            hang=40,
        )
    )


@scene('event-hangu', 'The pass before dawn: somebody crows, and the gate opens', edge=0.5)
def event_hangu():
    def cock(x, y, k, flip=None):
        return at(
            x,
            y,
            k,
            shape(
                'M-10 -16C-40 -10 -46 -40 -66 -62C-70 -30 -50 0 -20 10ZM-20 -10C-50 -20 -40 -56 -48 -74'
                'C-22 -62 -14 -40 -4 -24Z',
                '#24463E',
                2.2,
            )
            + shape('M-26 6Q-34 -28 4 -34Q12 -58 22 -70Q40 -66 36 -46Q40 -10 14 10Q-8 20 -26 6Z', '#B5562E', 2.4)
            + shape('M18 -68Q10 -86 22 -84Q26 -94 32 -84Q42 -88 36 -70Z', '#D2392A', 2)
            + shape('M32 -66L52 -76L38 -58ZM36 -54L50 -52L36 -46Z', '#F0C04A', 1.8)
            + shape('M30 -50Q40 -36 30 -32Q22 -40 30 -50Z', '#D2392A', 1.6)
            + disc(28, -64, 2.6, INK)
            + stroke('M-4 14V34H8M8 12V34H20', 3.4, '#F0C04A')
            + stroke('M-14 -8Q0 0 14 -14', 2.4, '#7A2E1A'),
            flip,
        )

    def cliff(d, c1, c2):
        return shape(d, grad((0, c1), (1, c2)), 4, '#0E1422')

    return (
        cover(grad((0, '#14203C'), (0.42, '#3A5070'), (0.66, '#C98A6A'), (0.78, '#F4C98A')))
        + stars(12, 130, 330)
        + glow(1400, 640, 620, 240, '#FFD79A', 0.8)
        + hills(52, 640, 200, 280, '#4A5A72', '#8E8078', alpha=0.3, ink='#1A2234')
        + cliff(
            'M-10 -10H560Q600 120 560 230Q640 320 690 420Q740 560 700 660Q790 760 820 900H-10Z', '#1E2A40', '#2A3040'
        )
        + cliff(
            'M2410 -10H1980Q1900 90 1940 220Q1850 320 1860 470Q1800 600 1850 700Q1780 800 1760 900H2410Z',
            '#1E2A40',
            '#2A3040',
        )
        + stroke(
            'M120 60Q220 240 180 460T300 820M360 0Q420 200 400 380T560 760M520 260Q560 420 600 520M2220 40'
            'Q2130 260 2190 480T2080 840M2020 120Q1980 300 1990 480T1900 760',
            5,
            '#4A5A78',
            0.55,
        )
        + pine(600, 250, 1.4, '#14243A')
        + pine(1920, 240, 1.5, '#14243A')
        + pine(500, 120, 1.2, '#14243A')
        + wall(1290, 850, 1130, 330, line=3.6, merlons=20, gate=0, colour='#6E6A72')
        + hall(1290, 526, 640, 290, line=3.4, columns=9, tiles='#26344A', posts='#6A2E2A', lit='#F0B85E')
        + roof(1290, 300, 380, 120, '#26344A', 3.4)
        + glow(1290, 480, 420, 130, '#FFC46A', 0.45)
        + ''.join(flag(x, 522, 230, '秦') for x in (910, 1670))
        + shape('M1140 852V640Q1290 540 1440 640V852Z', '#FFE3A4', 4)
        + glow(1290, 760, 330, 260, '#FFE3A4', 0.85)
        + shape('M1140 852V640Q1180 606 1214 594L1226 880L1140 896Z', '#5A2E24', 3.6)
        + shape('M1440 852V640Q1400 606 1366 594L1354 880L1440 896Z', '#5A2E24', 3.6)
        + stroke('M1150 700L1220 690M1150 780L1222 790M1430 700L1360 690M1430 780L1358 790', 7, C.bronze1)
        + '<path d="M0 850H2400V1080H0Z" fill="'
        + grad((0, '#5A5A60'), (1, '#1A1C28'))
        + '"/><path d="M1140 860H1440L1760 1080H820Z" fill="#FFD68A" fill-opacity=".4"/>'
        + grass(6, 120, 870, 1060, '#2A3440', 0.8)
        + cock(1330, 126, 1.02)
        + cock(890, 500, 0.9, True)
        + person(
            1510,
            880,
            1.25,
            robe='#3A3A44',
            legs='#2A2A30',
            narrow=True,
            armour='#8A7A5A',
            hat='helm',
            facing=-1,
            lean=-6,
            arms=[(-50, -100), (80, 30)],
            mood='shout',
            tool=at(0, 0, 1, stroke('M0 0V-30', 4) + flame(0, -30, 0.8)),
        )
        + at(
            1010,
            1000,
            1.7,
            still('chariot', 'run', 0.2, 'strategist,lord-mengchang,horse.white,weapon.fan,chariot,red', '#65277C'),
        )
        + person(
            1390,
            1040,
            1.35,
            robe='#4A3A5E',
            legs='#2A2A34',
            narrow=True,
            hat='cloth',
            cap='#65277C',
            lean=16,
            feet=[(48, 0), (-46, -12, 30)],
            hip=(0, -104),
            arms=[(-24, -30), (120, 40)],
            mood='calm',
        )
        + shape(
            'M-10 1090V900Q80 850 190 860Q290 780 400 800Q500 830 520 930Q600 1000 620 1090Z',
            grad((0, '#3A4660'), (1, '#141824')),
            4,
        )
        + stroke('M60 940Q180 890 260 900M300 860Q380 840 440 870M340 980Q420 960 500 980', 4, '#6A7A98', 0.6)
        + actor(
            350,
            812,
            1.75,
            robe='#8A5A34',
            trim='#D9C59E',
            legs='#3A3A44',
            narrow=True,
            hat='cloth',
            cap='#3F7D6B',
            lean=-14,
            tilt=-28,
            feet=[(30, 0), (-26, 6)],
            hip=(0, -104),
            arms=[(-20, -72, 0.8), (-8, -70, 0.85)],
            mood='shout',
            beard=0.4,
        )
        + stroke('M418 406q26 14 32 44M446 372q42 22 50 70M474 336q60 32 70 98', 7, '#FFE3A4', 0.85)
    )


@scene('event-nomad-dress', 'The king of Zhao in nomad dress shoots from the saddle', edge=0.35)
def event_nomad_dress():
    far = [keep(still('rider', 'run.archer', t, 'archer,red', '#B5562E')) for i, t in enumerate((0, 0.14, 0.3))]
    sleeve = dict(hang=54)
    return (
        cover(grad((0, '#E0A04A'), (0.4, '#F6D48C'), (0.7, '#FBEBC0')))
        + disc(1330, 430, 270, grad((0, '#DA5A41'), (1, '#C94A30')))
        + birds([(620, 200), (672, 182), (724, 166), (776, 180), (828, 196)], '#4A3A2E', 1.5)
        + cloud(480, 350, 1.3, '#FBF0D4', '#D8B980', 0.85)
        + cloud(2030, 260, 1.6, '#FBF0D4', '#D8B980', 0.85)
        + hills(36, 690, 190, 360, '#C99A5A', '#EBCF97', alpha=0.35, width=2.4, ink='#7A4A2A')
        + '<path d="M0 700Q600 650 1200 690T2400 670V1080H0Z" fill="'
        + grad((0, '#D9B45E'), (0.5, '#B08A42'), (1, '#5E4A26'))
        + '"/>'
        + grass(30, 420, 700, 1070, '#7A6428', 0.75)
        + ''.join(
            f'<ellipse cx="{x - 60}" cy="{y}" rx="70" ry="12" fill="#F6E2B0" fill-opacity=".7"/>'
            + use(far[i % 3], x, y, k)
            for i, (x, y, k) in enumerate([(1720, 752, 0.95), (1900, 740, 0.9), (2080, 756, 0.95), (2260, 742, 0.9)])
        )
        + flag(1990, 750, 250, '赵')
        + ''.join(
            person(
                x,
                y,
                k,
                **sleeve,
                robe=robe,
                hat=hat,
                beard=beard,
                old=beard > 1,
                lean=-9,
                arms=[[(-30, -120), (10, -70), (-10, -130)][i], (70, 10)],
                mood=('shout', 'sad', 'angry')[i],
            )
            for i, (x, y, k, robe, hat, beard) in enumerate(
                [
                    (250, 850, 1.25, '#65477F', 'guan', 1),
                    (420, 880, 1.35, '#34527E', 'guan', 2),
                    (130, 930, 1.45, '#3F5A48', 'guan', 0),
                ]
            )
        )
        + '<g opacity=".6">'
        + ''.join(
            disc(x, y, r, '#F6E6BC')
            for x, y, r in [
                (600, 985, 60),
                (690, 965, 76),
                (790, 985, 66),
                (500, 1000, 40),
                (880, 1000, 44),
                (420, 1006, 24),
            ]
        )
        + '</g>'
        + shade(1220, 994, 330, 22, 0.45)
        + mounted(
            1190,
            990,
            2.5,
            'white',
            0.12,
            '#D99A22',
            robe='#8E2F22',
            trim='#5A4030',
            person='赵武灵王',
            lean=4,
            arms=[(-16, -16, 1.06), (-4, -32, 0.8)],
            mood='angry',
            belt=C.bronze2,
            grip=True,
            tool='<g transform="rotate(-16)">'
            + stroke('M-16 -66C-6 -60 6 -40 8 -22C10 -10 0 -6 0 0C0 6 10 10 8 22C6 40 -6 60 -16 66', 8)
            + stroke('M-16 -66C-6 -60 6 -40 8 -22C10 -10 0 -6 0 0C0 6 10 10 8 22C6 40 -6 60 -16 66', 4.6, '#A5713F')
            + stroke('M-16 -66L-56 0L-16 66', 1.8, '#FFF3D8')
            + stroke('M-56 0H34', 4)
            + stroke('M-56 0H34', 2, '#E9DCC0')
            + shape('M32 -5L48 0L32 5Z', '#C9CDBE', 1.6)
            + '</g>',
        )
        + grass(31, 60, 1010, 1070, '#4A3A18', 0.9)
    )


@scene('event-zhao-heir', 'King Wuling of Zhao hands his throne to a boy', edge=0.35)
def event_zhao_heir():
    return coronation(
        man(X, 674, 1.3, pose='front', robe='#8E2F22', trim=C.bronze2, belt='#26222A', hat='mian', skin='#F0CBA4'),
        actor(960, 704, 1.5, person='肥义', robe='#7A5A3A', lean=22, arms=[(40, -8), (48, 0)]),
        actor(
            1410,
            704,
            1.7,
            facing=-1,
            person='赵武灵王',
            robe='#8E2F22',
            trim='#5A4030',
            belt=C.bronze2,
            legs='#4A3A2E',
            narrow=True,
            feet=[(24, 0), (-22, 0)],
            arms=[(8, -10, 1.02), (80, 50)],
            mood='proud',
        ),
        ('#26222A', '#F2BC38'),
    )


@scene('event-jade', 'The jade of He: Lin Xiangru at the pillar', edge=0.55)
def event_jade():
    return (
        court(windows=[(x, 190, 170, 320, '#E0A860') for x in (150, 420, 1960, 2200)])
        + glow(1080, 420, 900, 620, '#F6A24A', 0.42)
        + shape('M1560 150H2080V640H1560Z', '#1A0D0C', 4)
        + rect(1578, 168, 484, 454, '#26222A')
        + stroke(
            ''.join(
                ''.join(f'M{1640 + i * 150} {260 + j * 140}c0 -44 84 -44 84 10c0 46 -56 46 -56 8' for i in range(3))
                for j in range(3)
            ),
            6,
            C.bronze1,
            0.8,
        )
        + dais(1830, 760, 760)
        + seat(1880, 770, 1.15)
        + actor(
            1760,
            768,
            2,
            person='秦昭襄王·壮',
            facing=-1,
            robe='#26222A',
            trim=C.bronze2,
            belt=C.cinnabar,
            lean=16,
            feet=[(40, 0), (-30, 0)],
            hip=(0, -106),
            arms=[(-8, -14, 1.05), (60, 0)],
            mood='shout',
        )
        + ''.join(
            person(
                x,
                y,
                k,
                facing=-1,
                robe=robe,
                hat='guan',
                beard=beard,
                old=beard > 1,
                lean=lean,
                arms=[(-40 + i * 30, -110), (60, 0)],
                mood='shout',
            )
            for i, (x, y, k, robe, lean, beard) in enumerate(
                [(2130, 900, 1.5, '#34527E', -12, 2), (2290, 940, 1.6, '#7A3A2C', -16, 1)]
            )
        )
        + ''.join(
            person(
                x,
                y,
                k,
                robe=robe,
                hat=hat,
                skin='#F2D3B0' if i < 2 else '#E3B48C',
                lean=-10,
                beard=1 if i == 2 else 0,
                arms=[[(-20, -100), (-34, -120), (20, -40)][i], (50, -10)],
                mood='shout' if i == 1 else 'sad',
            )
            for i, (x, y, k, robe, hat) in enumerate(
                [
                    (420, 900, 1.45, '#B5617C', 'lady'),
                    (250, 930, 1.55, '#3F7D6B', 'lady'),
                    (90, 960, 1.6, '#65477F', 'guan'),
                ]
            )
        )
        + pillar(810, 980, 150, 980, '#A8382A')
        + stroke('M764 160Q840 240 856 330T764 500M764 560Q850 640 856 720T764 880', 9, C.bronze2, 0.55)
        + shade(1010, 984, 150, 16, 0.5)
        + actor(
            1010,
            980,
            2.6,
            robe='#E9DCC0',
            trim='#D99A22',
            hat='fury',
            beard=0.8,
            lean=-7,
            feet=[(46, 0), (-34, 0)],
            hip=(0, -108),
            arms=[(-8, -16, 1.05), (-128, -112, 1.04)],
            mood='angry',
            wind=0.2,
            hang=40,
        )
        + bi(862, 346, 52)
        + at(
            1230,
            1010,
            1,
            shape('M-60 0V-46H60V0Z', '#5A2A1E', 3)
            + shape('M-60 -46L-84 -92H36L60 -46Z', '#7A3A26', 3)
            + shape('M-44 -44Q0 -66 46 -44L40 -30H-40Z', '#D9A33A', 2.4),
        )
        + beams(84, '#2A1210')
        + lamp(1400, 900, 1.25)
        + lamp(590, 880, 1.1)
    )


@scene('event-thorns', 'Lian Po kneels with thorns on his back', edge=0.35)
def event_thorns():
    def thorn(i):
        a = -108 + i * 4.6
        x = -24 + i * 5

        def twig(j):
            t = 0.2 + j * 0.14
            px = x + math.cos(a * math.pi / 180) * 150 * t
            py = -30 + math.sin(a * math.pi / 180) * 150 * t
            return stroke(f'M{n(px)} {n(py)}l' + str(9 if j % 2 else -9) + ' -8', 2.6, '#4A3420')

        return (
            stroke(
                f'M{x} -30L{n(x + math.cos(a * math.pi / 180) * 150)} {n(-30 + math.sin(a * math.pi / 180) * 150)}', 7
            )
            + stroke(
                f'M{x} -30L{n(x + math.cos(a * math.pi / 180) * 150)} {n(-30 + math.sin(a * math.pi / 180) * 150)}',
                4,
                '#7A5A34',
            )
            + ''.join(twig(j) for j in range(6))
        )

    thorns = ''.join(thorn(i) for i in range(8))
    return (
        cover(grad((0, '#9DBBB4'), (0.5, '#F4E2B4'), (1, '#FBEFCF')))
        + cloud(420, 170, 1.5, '#FBF3DC', '#CDBE90', 0.85)
        + hills(29, 560, 230, 330, '#7FA197', '#D9D3A8', alpha=0.35)
        + wall(400, 800, 1860, 250, line=3, gate=0, merlons=40, colour='#D9C396')
        + pine(260, 560, 1.5, '#2E5A4C')
        + pine(620, 570, 1.1, '#2E5A4C')
        + '<path d="M0 780H2400V1080H0Z" fill="'
        + grad((0, '#D9C08E'), (1, '#8A6A42'))
        + '"/>'
        + stroke('M0 850H2400M0 960H2400M500 784L200 1080M900 784L760 1080M1300 784L1320 1080', 2.6, INK, 0.16)
        # the house
        + shape('M1270 800V250H2410V800Z', '#E9D8AE', 3.4)
        + shape('M1440 800V330H1860V800Z', grad((0, '#3A2018'), (1, '#6A3E28')), 4)
        + glow(1650, 600, 240, 300, '#F6B45A', 0.5)
        + shape('M1440 800V330H1500L1480 800Z', '#8E2F22', 3.4)
        + shape('M1860 800V330H1800L1820 800Z', '#8E2F22', 3.4)
        + ''.join(pillar(x, 800, 54, 560, '#A8382A') for x in (1330, 1960, 2290))
        + window_(2030, 380, 200, 260, '#C98A4A')
        + roof(1850, 280, 1500, 270, '#3E4A48', 3.6)
        + shape('M1330 800H1980L2040 848H1270Z', '#CBB68A', 3.2)
        + shape('M1270 848H2040V872H1270Z', '#A98F62', 3.2)
        + shape('M1210 872H2100V896H1210Z', '#B9A072', 3.2)
        + person(1790, 800, 1.4, facing=-1, robe='#5A6E62', hat='bun', arms=[(-30, -80), (60, 10)], mood='shout')
        + person(
            1910, 800, 1.35, facing=-1, robe='#8A5A34', hat='cloth', lean=-6, arms=[(20, -60), (60, -20)], mood='calm'
        )
        + shade(1400, 944, 150, 16, 0.35)
        + actor(
            1400,
            942,
            2.3,
            person='蔺相如',
            facing=-1,
            robe='#34527E',
            trim=C.silk0,
            lean=24,
            feet=[(64, 0), (-56, -6, 24)],
            hip=(0, -100),
            arms=[(24, 6, 1.05), (44, 14, 1.05)],
            mood='sad',
            wind=0.55,
        )
        + shade(930, 1010, 230, 20, 0.4)
        + actor(
            900,
            1008,
            2.75,
            person='廉颇',
            robe='#6A5442',
            trim='#4A3A2E',
            kneel=True,
            hip=(0, -56),
            lean=12,
            tilt=12,
            bare=True,
            arms=[(58, -38, 0.9), (70, -34, 0.9)],
            mood='shut',
            belt='#8E2F22',
            on=f'<g transform="translate(-14 -64) rotate(12)">{thorns}</g>'
            + stroke('M-26 -98L22 -76M-24 -76L18 -104', 5)
            + stroke('M-26 -98L22 -76M-24 -76L18 -104', 2.8, '#C9A46A'),
        )
        + ''.join(
            person(
                x,
                y,
                k,
                robe=robe,
                hat=hat,
                arms=[[(40, -30), (70, 20), (10, -80)][i], (80, 20)],
                mood='calm',
                beard=1 if i == 1 else 0,
            )
            for i, (x, y, k, robe, hat) in enumerate(
                [
                    (180, 940, 1.35, '#7A3A2C', 'cloth'),
                    (340, 900, 1.25, '#4E6E62', 'straw'),
                    (480, 930, 1.3, '#B5617C', 'lady'),
                ]
            )
        )
    )


@scene('event-yi-river', 'At the Yi: white robes, cold water, and one who does not look back', edge=0.35)
def event_yi_river():
    def white(x, y, k, **o):
        return person(x, y, k, **dict(robe='#EDEBE2', trim='#B9C2C4', belt='#8A9AA0', skin='#DDB090', wind=0.7) | o)

    return (
        cover(grad((0, '#6E8490'), (0.45, '#B9C6C4'), (0.7, '#E9E6D6')))
        + disc(1500, 330, 92, '#F7EBD0', 0.9)
        + glow(1500, 330, 360, 300, '#FFF3DA', 0.7)
        + hills(61, 560, 210, 360, '#8EA0A6', '#C9D0CA', alpha=0.35, ink='#3A4C56')
        + mist(500, 0.6)
        + birds([(560, 200), (620, 180), (680, 160), (740, 176), (800, 194), (860, 214)], '#3A464E', 1.6)
        + '<path d="M0 620H2400V860H0Z" fill="'
        + grad((0, '#9FB2B6'), (1, '#4E6A76'))
        + '"/>'
        + stroke(
            ''.join(f'M{i * 271 % 2300} {640 + i * 53 % 190}q40 -10 90 0t90 0' for i in range(34)), 3.4, '#E4ECEA', 0.6
        )
        + '<path d="M-10 800Q600 760 1120 810Q1500 850 1700 830Q2100 800 2410 850V1090H-10Z" fill="'
        + grad((0, '#C4BFA6'), (1, '#5E6460'))
        + '" stroke="#3A464A" stroke-width="3"/>'
        + reeds(5, 46, 1660, 2380, 860, 230, '#8A8462')
        + reeds(6, 18, 20, 300, 830, 200, '#8A8462')
        + grass(41, 120, 850, 1060, '#5E6454', 0.7)
        # those who stay
        + ''.join(
            white(
                x,
                y,
                k,
                hat='bun' if i == 1 else 'guan',
                beard=i,
                lean=8,
                arms=[[(10, -70), (60, -20), (0, -80)][i], (70, -10)],
                mood='sad',
            )
            for i, (x, y, k) in enumerate([(150, 880, 1.35), (290, 860, 1.25), (410, 890, 1.35)])
        )
        + white(
            660,
            930,
            1.85,
            hat='crown',
            beard=0.9,
            lean=34,
            tilt=10,
            hip=(-8, -108),
            arms=[(40, -14), (48, -10)],
            mood='sad',
            trim='#4673AD',
        )
        + shade(950, 1020, 170, 16, 0.35)
        + actor(
            930,
            1018,
            2,
            person='高渐离',
            robe='#DAD6C8',
            trim='#8A9AA0',
            kneel=True,
            hip=(0, -56),
            lean=10,
            tilt=-16,
            arms=[(44, 0, 0.95), (66, 26)],
            mood='shout',
            tool=stroke('M-6 0L34 16', 5) + stroke('M-6 0L34 16', 3, '#C9A46A'),
        )
        + at(
            1060,
            1022,
            1.9,
            shape('M-60 0L-50 -22H66L78 0Z', '#7A3E26', 2.4)
            + shape('M-50 -22L-44 -30H60L66 -22Z', '#A5623A', 2.2)
            + stroke('M-44 -14H68M-46 -9H70M-48 -4H72', 1.2, '#F0E2C0'),
        )
        # who goes
        + shade(1500, 996, 170, 16, 0.35)
        + actor(
            1500,
            994,
            2.75,
            person='荆轲',
            robe='#F4F1E8',
            trim='#AD3628',
            belt='#3A3F44',
            lean=9,
            feet=[(50, 0), (-46, -4, 22)],
            hip=(0, -106),
            arms=[(66, 18, 0.95), (112, 78)],
            mood='angry',
            wind=1,
            tool='<g transform="rotate(-14)">'
            + shape('M-40 -8H44V8H-40Z', '#5A2A1E', 2.2)
            + shape('M-40 -8H-30V8H-40ZM34 -8H44V8H34Z', C.bronze2, 1.8)
            + stroke('M-22 0H26', 2, '#C9A46A')
            + '</g>',
        )
        + at(2110, 960, 1.35, still('chariot', 'idle', 0, 'ranger,horse.black,weapon.spear,chariot,red', '#8A9AA0'))
        + snow(9, 110, '#FFFFFF', 4)
    )


@scene('event-dagger', 'The map is unrolled, the dagger shows: around the pillar', edge=0.6)
def event_dagger():
    return (
        court(back=('#1E1014', '#5A2226'), windows=[(x, 170, 180, 330, '#6E7E96') for x in (150, 420, 1860, 2130)])
        + glow(1220, 560, 860, 520, '#E2583A', 0.4)
        + shape('M960 150H1440V600H960Z', '#140A0B', 4)
        + rect(978, 168, 444, 414, '#26222A')
        + stroke(
            'M1060 300c0 -56 110 -56 110 14c0 60 -74 60 -74 10M1340 300c0 -56 -110 -56 -110 14'
            'c0 60 74 60 74 10M1060 500c0 40 80 40 120 -20M1340 500c0 40 -80 40 -120 -20',
            9,
            C.bronze1,
            0.85,
        )
        + dais(1200, 690, 900)
        + ''.join(
            person(
                x,
                y,
                k,
                facing=1 if i < 2 else -1,
                robe=robe,
                hat='guan',
                beard=beard,
                old=beard > 1,
                lean=-13,
                arms=[[(-40, -100), (0, -70), (-20, -60), (-50, -110)][i], (50, -20)],
                mood='shout',
            )
            for i, (x, y, k, robe, beard) in enumerate(
                [
                    (250, 830, 1.25, '#3F5A48', 1),
                    (400, 800, 1.2, '#65477F', 2),
                    (2060, 810, 1.2, '#34527E', 1),
                    (2230, 840, 1.3, '#8A6A2A', 2),
                ]
            )
        )
        + shape('M470 1010Q760 930 1180 960T1860 940L1900 1010Q1500 1050 1150 1036T520 1074Z', '#E2CC98', 3.4)
        + stroke('M640 1010Q900 950 1180 990T1800 970M760 1040Q1000 990 1300 1014', 5, '#9C7A3C', 0.7)
        + stroke('M900 976l30 -20 26 22M1360 996l30 -24 30 24M1560 968l26 -20 24 20', 4, '#5E6E52')
        + shape('M452 1002Q430 1040 470 1084Q506 1084 524 1066L480 998Z', '#B98F4E', 3.2)
        + shade(1660, 930, 190, 18, 0.5)
        + actor(
            1650,
            928,
            2.4,
            person='嬴政',
            robe='#26222A',
            trim=C.bronze2,
            belt=C.cinnabar,
            lean=20,
            tilt=-8,
            feet=[(66, 0), (-62, -16, 34)],
            hip=(0, -100),
            arms=[(20, -30), (150, 196, 0.9)],
            mood='shout',
            wind=0.9,
            on='<g transform="translate(-18 -104) rotate(152)">'
            + shape('M-34 -6H104V6H-34Z', '#4A2A1E', 2.4)
            + shape('M-62 -4H-34V4H-62ZM-38 -12H-30V12H-38Z', C.bronze2, 2)
            + '</g>',
        )
        + pillar(1290, 960, 140, 960, '#A8382A')
        + stroke('M1246 160Q1320 240 1334 330T1246 500M1246 560Q1330 640 1334 720T1246 880', 9, C.bronze2, 0.55)
        + shade(930, 984, 230, 20, 0.5)
        + actor(
            930,
            980,
            2.6,
            person='荆轲',
            robe='#EFE6D0',
            trim='#4673AD',
            lean=30,
            tilt=-14,
            feet=[(86, 0), (-84, -6, 26)],
            hip=(4, -88),
            arms=[(-12, -6, 1.12), (158, 184)],
            mood='angry',
            wind=0.9,
            tool=shape('M-4 -6L44 -4L58 0L44 5L-4 6Z', '#EEF2EA', 2.2)
            + stroke('M4 0H44', 1.6, '#8A9AA0')
            + shape('M-10 -11H-2V11H-10Z', C.bronze2, 2),
        )
        + shade(600, 930, 120, 14, 0.4)
        + actor(
            590,
            928,
            1.6,
            person='秦舞阳',
            robe='#4673AD',
            trim=C.silk1,
            kneel=True,
            hip=(0, -54),
            lean=26,
            tilt=14,
            arms=[(50, 30), (60, 40)],
            mood='sad',
        )
        + at(
            1470,
            560,
            1,
            '<g transform="rotate(-24)">'
            + shape('M-30 -14Q-40 30 0 34Q40 30 30 -14Q0 -26 -30 -14Z', '#A98A5A', 2.8)
            + stroke('M-28 -12Q0 -2 28 -12', 4, C.cinnabar)
            + '</g>'
            + stroke('M60 -10L110 -34M62 16L120 6M52 40L100 52', 5, '#F0D9A8', 0.7),
        )
        + beams(84, '#1E0E0E')
        + at(
            1960,
            1020,
            1,
            '<g transform="rotate(78)">'
            + shape('M-26 0H26L16 -10H6L4 -120H-4L-6 -10H-16Z', C.bronze1, 2.4)
            + shape('M-30 -132H30Q24 -114 0 -114Q-24 -114 -30 -132Z', C.bronze2, 2.4)
            + '</g>',
        )
    )


@scene('event-miluo', 'Qu Yuan at the Miluo', edge=0.45)
def event_miluo():
    q = Chance(7)

    def petal():
        x = q.between(300, 2100)
        y = q.between(80, 980)
        return (
            f'<path d="M{n(x)} {n(y)}q10 -12 22 -4q-8 12 -22 4z" fill="'
            + q.pick(('#F0D9E0', '#F7ECE4', '#E0A8B8'))
            + '" fill-opacity=".9"/>'
        )

    petals = ''.join(petal() for _ in range(34))

    def orchid(x, y, k):
        return at(
            x,
            y,
            k,
            stroke(
                'M0 0Q-40 -60 -90 -70M0 0Q-20 -90 -50 -130M0 0Q10 -90 50 -140M0 0Q40 -60 96 -76M0 0'
                'Q-60 -30 -110 -20',
                6,
                '#3F6E56',
            )
            + ''.join(
                shape(
                    f'M{a} {b}q-14 -16 -4 -26q10 6 6 20q12 -16 24 -8q-4 14 -20 16q6 10 -4 18q-10 -8 -2 -20z',
                    '#E9D6F0',
                    1.6,
                )
                for a, b in [(-50, -134), (52, -144), (10, -110)]
            ),
        )

    def gleam():
        t = q()
        w = q.between(16, 70) * (1.2 - t)
        a = q.between(-1, 1) * (118 - t * 50)
        return f'M{n(820 + a - w)} {n(700 + t * 330)}h{n(2 * w)}'

    return (
        cover(grad((0, '#2E4A5E'), (0.38, '#7E9E9E'), (0.62, '#E6C9A0'), (0.72, '#F4E2BE')))
        + glow(820, 600, 620, 300, '#FFE9BE', 0.8)
        + disc(820, 560, 120, '#F6E6C4')
        + hills(
            71,
            650,
            330,
            380,
            '#5E7E86',
            '#B9C2AE',
            alpha=0.35,
            ink='#22404C',
            env=lambda t: 0.9 if t < 0.2 else 0.3 if t < 0.5 else 1,
        )
        + mist(560, 0.5)
        + hills(73, 690, 120, 420, '#3E6268', '#8EA898', alpha=0.4, ink='#1A343C')
        + '<path d="M0 690H2400V1080H0Z" fill="'
        + grad((0, '#D9CDAA'), (0.2, '#7E9EA0'), (1, '#1E3A48'))
        + '"/>'
        + stroke(''.join(gleam() for _ in range(64)), 6, '#FFEFC4', 0.6)
        + stroke(
            ''.join(f'M{i * 331 % 2300} {710 + i * 67 % 360}q50 -12 110 0t110 0' for i in range(44)),
            3.6,
            '#EAF0E4',
            0.45,
        )
        # the fisherman
        + '<ellipse cx="540" cy="890" rx="280" ry="20" fill="#12262E" fill-opacity=".45"/>'
        + actor(
            470,
            858,
            1.35,
            person='渔父',
            robe='#8A7A56',
            legs='#5A4E3A',
            narrow=True,
            lean=8,
            arms=[(20, -40), (40, -20)],
            mood='sad',
            tool=stroke('M-40 190L30 -170', 8) + stroke('M-40 190L30 -170', 4.6, '#A5843F'),
        )
        + shape('M260 820Q300 880 380 884H720Q800 876 850 800Q760 846 640 848H420Q320 846 260 820Z', '#4A3424', 3.4)
        + stroke('M300 850Q520 870 800 840', 3, '#8A6A44')
        + shape('M600 846Q610 780 680 780Q750 784 756 838Z', '#A98F5E', 3)
        + stroke('M640 786L634 844M690 782L696 842M620 810H752', 2.4, '#5E4A2C')
        # the bank
        + shape(
            'M1130 1090Q1150 1010 1270 990Q1300 900 1460 890Q1640 850 1800 870Q2080 820 2410 780V1090Z',
            grad((0, '#4E6E56'), (0.5, '#2A4238'), (1, '#121E1C')),
            4,
            '#0E1614',
        )
        + stroke(
            'M1330 930Q1500 900 1660 906M1300 1010Q1480 970 1700 980M1820 910Q2060 870 2300 850M1900 990'
            'Q2100 950 2360 940',
            4,
            '#8AA888',
            0.5,
        )
        + tree(2090, 850, 1.5, 11, '#2E3A34', leaf='#6E9068', trunk=210, deep=4)
        + pine(2290, 820, 2.3, '#1E3A34')
        + reeds(15, 20, 1160, 1330, 1040, 190, '#6A8060')
        + orchid(1780, 920, 1.15)
        + orchid(1930, 960, 1.4)
        + orchid(1400, 990, 1)
        + shade(1560, 906, 170, 15, 0.5)
        + actor(
            1550,
            904,
            2.75,
            person='屈原',
            facing=-1,
            robe='#F0EBDC',
            trim='#3F7D6B',
            belt='#7E241B',
            lean=3,
            tilt=12,
            feet=[(26, 0), (-20, 0)],
            arms=[(58, -6, 0.95), (66, 4, 0.95)],
            mood='sad',
            wind=-0.6,
            hang=48,
            tool=at(
                6,
                -16,
                0.5,
                shape('M-46 22Q-58 -14 -20 -28Q24 -40 44 -10Q54 24 20 34Q-22 42 -46 22Z', '#8E9A98', 4)
                + stroke('M-24 -14Q0 -26 20 -12', 5, '#D4DCD6'),
            ),
            behind='<g transform="translate(-2 -112) rotate(160)">'
            + shape('M-44 -5H112V5H-44Z', '#3A2A22', 2.2)
            + shape('M-48 -4H-38V4H-48ZM-8 -10H-1V10H-8ZM100 -7H114V7H100Z', C.bronze2, 1.8)
            + '</g>',
        )
        + petals
        + birds([(1180, 250), (1240, 224)], '#2A3E48', 1.8)
    )


@scene('event-fire-oxen', 'Jimo: oxen with burning tails break into the camp', edge=0.5)
def event_fire_oxen():
    flee = [keep(still('infantry', 'run', t, 'spear,red', '#4673AD')) for t in (0, 0.15, 0.3, 0.45)]
    fallen = keep(still('infantry', 'dead', 0.5, 'spear,red', '#4673AD'))
    follow = [keep(still('infantry', 'run.sword', t, 'sword,red', '#65277C')) for t in (0, 0.2)]
    return (
        cover(grad((0, '#10142A'), (0.45, '#3A2438'), (0.7, '#8E3A2A')))
        + stars(21, 130, 360)
        + glow(1900, 620, 760, 420, '#F2702A', 0.6)
        + hills(83, 620, 170, 330, '#221E34', '#4A2A34', alpha=0.4, ink='#0C0A16')
        + wall(330, 720, 1000, 300, line=3.2, merlons=22, gate=0, colour='#6A5660')
        + hall(330, 424, 300, 190, line=3, columns=6, tiles='#1E2438', posts='#5A2426', lit='#F0B05A')
        + ''.join(flag(x, 422, 230, '齐') for x in (60, 660))
        + ''.join(
            shape(f'M{x - 52} 722V640Q{x} 580 {x + 52} 640V722Z', '#F08A3A', 3.4)
            + glow(x, 680, 170, 130, '#FFB05A', 0.8)
            for x in (560, 730)
        )
        + actor(
            470,
            424,
            0.8,
            person='田单',
            robe='#65277C',
            armour='#D9A33A',
            legs='#2A2A34',
            narrow=True,
            arms=[(-40, -20), (60, 20)],
            mood='shout',
            tool=at(0, 0, 1.2, stroke('M0 10V-30', 5) + flame(0, -30, 0.9)),
        )
        + '<path d="M0 715Q900 690 2400 720V1080H0Z" fill="'
        + grad((0, '#8A4A32'), (0.4, '#4A2A28'), (1, '#160E14'))
        + '"/>'
        + smoke(2010, 680, 1.5, '#1A1018', 0.5)
        + ''.join(
            (blaze(x + 10, y - 60 * k, 1.25, i + 3) if i else '') + tent(x, y, k, '#7E8AA0')
            for i, (x, y, k) in enumerate([(1640, 740, 1.5), (1980, 728, 1.7), (2290, 746, 1.5)])
        )
        + flag(1800, 750, 300, '燕')
        + ''.join(
            use(follow[i % 2], x, y, k) for i, (x, y, k) in enumerate([(90, 800, 1), (210, 815, 1.05), (330, 800, 1)])
        )
        + bull(800, 800, 0.66, True, '#6A4430')
        + bull(1230, 800, 0.7, False, '#7A4E34', '#3F7D6B')
        + ''.join(
            use(flee[i % 4], x, y, k)
            for i, (x, y, k) in enumerate(
                [(1560, 840, 1.15), (1730, 830, 1.1), (1900, 850, 1.2), (2080, 836, 1.15), (2240, 850, 1.2)]
            )
        )
        + shade(500, 1012, 220, 16, 0.5)
        + bull(500, 1010, 1.1, False, '#7A4E34', '#D99A22')
        + shade(1180, 1046, 330, 20, 0.5)
        + bull(1190, 1020, 1.42, True, '#6E4430')
        + '<g transform="translate(1890 760) rotate(-58) scale(1.7)">'
        + still('infantry', 'run', 0.3, 'sword,red', '#4673AD')
        + '</g>'
        + use(fallen, 1800, 1050, 1.6, True)
        + ''.join(use(flee[i + 1], x, y, k) for i, (x, y, k) in enumerate([(2080, 1010, 1.75), (2290, 1030, 1.8)]))
        + embers(33, 150, 0, W, 120, 1000)
    )


@scene('event-linzi', 'Five states before burning Linzi', edge=0.5)
def event_linzi():
    side = [('燕', '#4673AD'), ('秦', '#2E2C33'), ('赵', '#D99A22'), ('魏', '#4E9A78'), ('韩', '#7EC4D0')]
    men = [keep(still('infantry', 'idle', i * 0.3, 'spear,red', c)) for i, (_, c) in enumerate(side)]

    def bell(x, y, k):
        return at(
            x,
            y,
            k,
            shape('M-26 0Q-34 -50 -20 -74H20Q34 -50 26 0Q0 -14 -26 0Z', C.bronze1, 2.6)
            + shape('M-6 -74V-96H6V-74Z', C.bronze2, 2)
            + stroke('M-22 -52H22M-24 -34H24M-12 -50v14M0 -50v14M12 -50v14', 2, C.bronze3),
        )

    def standard(who, _, i):
        x = (560, 1700, 330, 1900, 110)[i]
        y = (930, 930, 960, 960, 985)[i]
        return flag(x, y, 470 - (i >> 1) * 10, who)

    def army(soldier, i):
        x = (520, 1670, 300, 1880, 90)[i]
        y = (950, 950, 985, 985, 1010)[i]
        return ''.join(
            use(soldier, x + (j - 1) * 76 + 20, y + j % 2 * 34, 1.3 + j % 2 * 0.12, i == 1 or i == 3) for j in (0, 1, 2)
        )

    return (
        cover(grad((0, '#1E1420'), (0.36, '#6E2A26'), (0.62, '#E0702E'), (0.74, '#FFC46A')))
        + glow(1200, 560, 1100, 420, '#FF9A3A', 0.65)
        + ''.join(
            smoke(x, y, k, '#1A1016', 0.6)
            for x, y, k in [(700, 500, 1.7), (1060, 420, 1.5), (1480, 460, 1.9), (1850, 520, 1.5), (380, 540, 1.3)]
        )
        # the city: flames rise behind its roofs
        + blaze(1090, 330, 1.6, 2)
        + blaze(1330, 320, 1.5, 5)
        + blaze(560, 470, 1.3, 7)
        + blaze(1820, 470, 1.5, 9)
        + blaze(860, 430, 1.2, 4)
        + blaze(1570, 420, 1.3, 8)
        + ''.join(
            hall(x, y, w, w * 0.62, line=3, columns=6, tiles='#2A1C24', posts='#5A1F1C', lit='#FFB04A')
            for x, y, w in [(560, 560, 330), (1820, 560, 360), (860, 520, 300), (1560, 520, 320)]
        )
        + hall(1200, 520, 560, 350, line=3.4, columns=9, tiles='#241820', posts='#5A1F1C', lit='#FFB04A')
        + wall(1200, 760, 2000, 230, line=3.4, merlons=46, gate=0.075, colour='#6A4238')
        + glow(1200, 700, 170, 130, '#FFB04A', 0.8)
        + shape('M330 540l60 -30 40 60 50 -20 30 70H330Z', '#3A2226', 3)
        + at(980, 540, 1, '<g transform="rotate(38)">' + flag(0, 0, 230, '齐') + '</g>')
        + '<path d="M0 752H2400V1080H0Z" fill="'
        + grad((0, '#A8542E'), (0.4, '#4E2A22'), (1, '#180E10'))
        + '"/>'
        + stroke('M1130 764Q1040 880 860 1080M1270 764Q1340 880 1480 1080', 4, '#1A1010', 0.4)
        # what is carried off
        + actor(
            1010,
            900,
            1.25,
            robe='#4673AD',
            legs='#2A2A34',
            narrow=True,
            hat='cloth',
            lean=30,
            facing=-1,
            feet=[(46, 0), (-50, -4, 20)],
            hip=(0, -94),
            arms=[(120, 165), (130, 170)],
            mood='angry',
        )
        + at(
            1210,
            900,
            1.1,
            shape('M-150 -44H150L130 -12H-130Z', '#6E4630', 3)
            + ding(-78, -46, 0.95, '#B5863E')
            + bell(20, -46, 1.05)
            + bell(86, -46, 0.85)
            + ''.join(
                disc(x, -4, 36, '#7A4A2E')
                + f'<circle cx="{x}" cy="-4" r="36" fill="none" stroke="{INK}" stroke-width="4.600"/>'
                + stroke(f'M{x - 34} -4H{x + 34}M{x} -38V30M{x - 24} -28L{x + 24} 20M{x + 24} -28L{x - 24} 20', 3)
                + disc(x, -4, 8, C.bronze2)
                for x in (-80, 80)
            )
            + stroke('M-150 -30L-230 -60', 7),
        )
        + actor(
            1440,
            904,
            1.25,
            facing=-1,
            robe='#4673AD',
            legs='#2A2A34',
            narrow=True,
            hat='cloth',
            lean=26,
            feet=[(40, 0), (-50, -4, 20)],
            hip=(0, -96),
            arms=[(10, 0), (20, 6)],
            mood='angry',
        )
        # the five armies
        + ''.join(standard(who, _, i) for i, (who, _) in enumerate(side))
        + ''.join(army(soldier, i) for i, soldier in enumerate(men))
        + shade(2210, 1036, 200, 18, 0.5)
        + at(
            2230,
            1036,
            1.45,
            still('general', 'idle', 0.4, 'general,realm.yan,yue-yi,horse.white,weapon.ji,red', '#4673AD'),
            True,
        )
        + embers(44, 190, 200, 2200, 60, 900)
    )


@scene('event-tripods', 'The end of Zhou: the tripods are carried away', edge=0.4)
def event_tripods():
    def puller(x, y, k, c, i):
        return person(
            x,
            y,
            k,
            robe=c,
            legs='#2A2A30',
            narrow=True,
            hat='cloth' if i % 3 else 'bun',
            cap='#4A4A52',
            lean=34 + i % 2 * 6,
            feet=[(56, 0), (-62, -6, 26)],
            hip=(0, -92),
            arms=[(60 - i % 2 * 12, 150), (70, 160)],
            mood='angry' if i % 2 else 'shout',
        )

    def sledge(x, y, k, c):
        return at(
            x,
            y,
            k,
            shade(0, 8, 150, 14, 0.4)
            + shape('M-150 0L-176 -24H140L166 0Z', '#6E4630', 3)
            + ''.join(
                disc(a, 6, 15, '#9A6A44')
                + f'<circle cx="{a}" cy="6" r="15" fill="none" stroke="{INK}" stroke-width="3"/>'
                + disc(a, 6, 5, '#5A3A24')
                for a in (-100, -34, 32, 98)
            )
            + cauldron(0, -22, 1.45, c)
            + stroke('M-150 -26L-122 -150M150 -26L122 -150', 5)
            + stroke('M-150 -26L-122 -150M150 -26L122 -150', 2.8, '#C9A46A'),
        )

    return (
        cover(grad((0, '#5A6478'), (0.45, '#B5A8A0'), (0.7, '#F0CFA4')))
        + disc(1880, 480, 130, '#F2A070', 0.9)
        + glow(1880, 480, 460, 330, '#FFD0A0', 0.7)
        + hills(91, 640, 170, 360, '#8E8E9A', '#D0BFB0', alpha=0.3, ink='#3A3A48')
        + wall(620, 760, 1500, 190, line=3, merlons=38, gate=0, colour='#B5A48E')
        + hall(470, 770, 820, 520, line=3.6, columns=9, tiles='#4A5060', posts='#8E3A2E', lit='#8A6A54')
        + roof(470, 300, 420, 130, '#4A5060', 3.4)
        + shape('M60 800L110 760H830L880 800Z', '#E0D4C0', 3)
        + shape('M20 836L60 800H880L920 836Z', '#CBBDA6', 3)
        + '<path d="M0 834Q900 800 2400 840V1080H0Z" fill="'
        + grad((0, '#EDE6DA'), (1, '#9A9AA0'))
        + '"/>'
        + stroke('M300 900Q1200 860 2400 910M100 1010Q1200 960 2400 1010', 10, '#B9B0A6', 0.7)
        + stroke('M300 914Q1200 874 2400 924', 3, '#7A7470', 0.5)
        + person(
            640,
            800,
            1.75,
            person='周赧王',
            robe='#F3EDDD',
            trim='#8A6A3A',
            belt='#7E241B',
            lean=10,
            tilt=16,
            arms=[(62, -10), (70, 0)],
            mood='sad',
        )
        + person(420, 800, 1.3, robe='#6A5A6E', hat='guan', beard=1, lean=12, arms=[(0, -110), (30, -90)], mood='sad')
        + person(
            260,
            800,
            1.25,
            robe='#7A6A54',
            hat='lady',
            skin='#F2D3B0',
            lean=10,
            arms=[(10, -100), (40, -80)],
            mood='sad',
        )
        # far ones, already on their way
        + sledge(1560, 850, 0.5, '#8A6A3A')
        + sledge(1860, 856, 0.5, '#8A6A3A')
        + sledge(2160, 862, 0.5, '#8A6A3A')
        + ''.join(
            at(x, 858 + i * 5, 0.62, still('infantry', 'run', i * 0.15, 'spear,red', UNDYED))
            for i, x in enumerate((1680, 1980, 2280))
        )
        + banner(1290, 850, 470, UNDYED, '#fff')
        + stroke('M1180 890L1480 906L2070 920', 8)
        + stroke('M1180 890L1480 906L2070 920', 4.6, '#C9A46A')
        + sledge(1040, 1020, 1.32, '#A87C3E')
        + ''.join(
            puller(x, y, k, c, i)
            for i, (x, y, k, c) in enumerate(
                [
                    (1420, 1024, 1.7, '#5A4A44'),
                    (1590, 1012, 1.65, '#6E5A48'),
                    (1760, 1030, 1.75, '#4A5058'),
                    (1930, 1016, 1.7, '#7A5A44'),
                ]
            )
        )
        + stroke('M1190 850Q1500 842 2080 880', 9)
        + stroke('M1190 850Q1500 842 2080 880', 5.4, '#D0AC70')
        + at(2230, 1040, 1.45, still('general', 'idle', 0.8, 'general,horse.black,weapon.ji,red', UNDYED), True)
        + puller(740, 1036, 1.6, '#5E5248', 1)
        + at(90, 1010, 1, '<g transform="rotate(76)">' + flag(0, 0, 430, '周') + '</g>')
        + snow(19, 240, '#FFFFFF', 5)
    )


@scene('event-canal', 'The canal of Zheng Guo: the sluice is raised', edge=0.35)
def event_canal():
    q = Chance(12)

    def digger(x, y, k, i):
        return actor(
            x,
            y,
            k,
            robe=('#8A5A34', '#6A6A54', '#7A3A2C', '#5A6E62')[i % 4],
            legs='bare',
            narrow=True,
            hat='cloth' if i % 3 else 'straw',
            lean=26 + i % 3 * 8,
            facing=1 if i % 2 else -1,
            feet=[(34, 0), (-30, 0)],
            hip=(0, -98),
            arms=[(40 - i % 2 * 70, 20 - i % 2 * 60), (60 - i % 2 * 70, 30 - i % 2 * 60)],
            mood='angry',
            tool='<g transform="rotate('
            + str(-20 if i % 2 else 30)
            + ')">'
            + stroke('M-50 0H44', 5)
            + stroke('M-50 0H44', 3, '#A5713F')
            + shape('M40 -12H62L58 12H40Z', '#8A8F88', 2)
            + '</g>',
        )

    far = []
    for i in range(46):
        side = 1 if i % 2 else -1
        t = q()
        y = 560 + t * 130
        w = 40 + t * 210
        far.append(
            (
                y,
                at(
                    X + 160 + side * (w + 40 + q.between(0, 60 + t * 120)),
                    y,
                    0.16 + t * 0.24,
                    man(
                        0,
                        0,
                        1,
                        robe=q.pick(('#8A5A34', '#5A6E62', '#7A3A2C', '#6A5A7E')),
                        hat=q.pick(('cloth', 'straw', 'bun')),
                        arm=q.pick(('low', 'work', 'hold')),
                        lean=q.between(0, 30),
                        facing=1 if q() < 0.5 else -1,
                    ),
                ),
            )
        )

    def field(r, c):
        y = 540 + r * r * 3.4
        h = 8 + r * 5.6
        x0 = X + 160 + (-1 if c < 5 else 1) * (100 + r * 56 + c % 5 * (90 + r * 30))
        w = 80 + r * 27
        return (
            f'<path d="M{n(x0 - w / 2)} {n(y)}h{n(w)}l'
            + n(-h if c < 5 else h)
            + f' {n(h)}h{n(-w)}z" fill="'
            + ('#9EAE54', '#C9B04E', '#7E9A52', '#B9A24A')[(r + c) % 4]
            + '" stroke="#6A6430" stroke-width="1.600"/>'
        )

    def furrow(i):
        t = (i - 5.5) / 5.5
        return (
            f'M{n(X + 150 + t * 250)} 772C{n(X + 150 + t * 280)} 860 {n(X + 150 + t * 380)} 930'
            f' {n(X + 150 + t * 600)} 1078'
        )

    return (
        cover(grad((0, '#8EB4B8'), (0.4, '#EFE2B8'), (0.52, '#FBF0D0')))
        + cloud(430, 180, 1.6, '#FBF3DC', '#CDBE90', 0.9)
        + cloud(2000, 150, 1.5, '#FBF3DC', '#CDBE90', 0.9)
        + disc(1560, 260, 84, '#E8643C')
        + hills(94, 530, 220, 360, '#7FA197', '#D9D9B0', alpha=0.35)
        + rect(0, 520, W, 560, grad((0, '#CFC07E'), (1, '#A07A44')))
        + ''.join(''.join(field(r, c) for c in range(10)) for r in range(9))
        # the bed of the canal, dry behind and wet before the gate
        + shape('M1330 522H1390L1700 760H1000Z', '#B58A54', 3)
        + shape('M1346 522H1374L1560 760H1140Z', grad((0, '#BFD8D8'), (1, '#5E9AA8')), 2.4, '#2E5A66')
        + stroke('M1354 560H1368M1330 610H1396M1290 660H1430M1240 720H1480', 3.4, '#EFF7F2', 0.7)
        + ''.join(f[1] for f in sorted(far, key=lambda a: a[0]))
        # the sluice
        + shape('M760 790L940 740H1760L1940 790V1090H760Z', '#B08A58', 3.4)
        + shape('M1080 1090V730H1010V1090ZM1620 1090V730H1690V1090Z', '#8A7A66', 3.6)
        + shape('M980 760V470H1040V760ZM1660 760V470H1720V760Z', '#7A4A2E', 3.6)
        + shape('M930 476H1770V430H930Z', '#8E5A38', 3.6)
        + stroke('M950 444H1750', 3, '#C9905E')
        + shape('M1270 398H1430V466H1270Z', '#A5713F', 3.4)
        + stroke(''.join(f'M{1284 + i * 17} 400l-8 64' for i in range(9)), 5, '#E0C48A')
        + stroke('M1240 432H1270M1430 432H1460M1250 392V472M1450 392V472', 8)
        + stroke('M1200 470V600M1500 470V600', 7)
        + stroke('M1200 470V600M1500 470V600', 4, '#C9A46A')
        + shape('M1080 580H1620V760H1080Z', '#6E4630', 3.8)
        + stroke('M1080 625H1620M1080 670H1620M1080 715H1620M1180 580V760M1350 580V760M1520 580V760', 3)
        + stroke('M1090 590H1610', 3, '#B98A5E')
        # the water
        + shape(
            'M1080 760H1620C1640 860 1780 930 2000 1090H700C920 930 1060 860 1080 760Z',
            grad((0, '#DDEFEA'), (0.25, '#7EB8C2'), (1, '#2E6A7E')),
            3.4,
            '#1E4654',
        )
        + stroke(''.join(furrow(i) for i in range(12)), 5, '#F2FBF6', 0.6)
        + ''.join(
            disc(q.between(1070, 1630), 764 + q() ** 2 * 90, q.between(5, 24), '#F6FCF8', q.between(0.4, 0.9))
            for _ in range(70)
        )
        + digger(860, 770, 1.15, 1)
        + digger(1870, 772, 1.15, 2)
        + actor(
            1010,
            436,
            1.05,
            robe='#8A5A34',
            legs='#4A3A2E',
            narrow=True,
            hat='cloth',
            lean=24,
            feet=[(44, 0), (-40, 0)],
            hip=(0, -98),
            arms=[(-10, -20), (10, 0)],
            mood='shout',
        )
        + actor(
            1690,
            436,
            1.05,
            facing=-1,
            robe='#5A6E62',
            legs='#4A3A2E',
            narrow=True,
            hat='cloth',
            lean=24,
            feet=[(44, 0), (-40, 0)],
            hip=(0, -98),
            arms=[(-10, -20), (10, 0)],
            mood='shout',
        )
        + stroke('M1122 268L1288 404M1578 268L1412 404', 8)
        + stroke('M1122 268L1288 404M1578 268L1412 404', 4.6, '#C9A46A')
        # Zheng Guo between the guard and the king
        + person(
            610,
            1000,
            2.45,
            person='郑国',
            robe='#9FC4C6',
            trim='#3A5A66',
            lean=-3,
            arms=[(-22, -12, 1.05), (70, 60)],
            mood='calm',
            on=stroke('M-22 -92L30 -86', 6) + stroke('M-22 -92L30 -86', 3.4, '#C9A46A'),
        )
        + person(
            390,
            1010,
            2.05,
            robe='#2E2C33',
            legs='#3A3A40',
            narrow=True,
            armour='#8A7A5A',
            hat='helm',
            cap='#2E2C33',
            arms=[(30, 10), (60, 20)],
            mood='angry',
        )
        + person(
            150,
            1030,
            2.4,
            person='嬴政',
            robe='#26222A',
            trim=C.bronze2,
            belt=C.cinnabar,
            arms=[(50, -40), (70, 0)],
            mood='proud',
        )
    )


@scene('event-tally', 'Lady Ru takes the tiger tally from the sleeping king', edge=0.6)
def event_tally():
    return (
        room(
            y=720,
            back=('#101A30', '#2A3A5A'),
            floor=('#26304A', '#0C1020'),
            windows=[(200, 170, 330, 380, '#9CB8D0'), (620, 170, 330, 380, '#9CB8D0')],
        )
        + glow(570, 360, 620, 420, '#D8ECFF', 0.4)
        + '<path d="M200 740H530L760 1080H60ZM640 740H950L1300 1080'
        + 'H860Z" fill="#B9D4EA" fill-opacity=".2"/>'
        + shape('M1290 160H2300V740H1290Z', '#1A1620', 4)
        + rect(1312, 182, 956, 560, '#3E1E2A')
        + stroke(
            ''.join(
                f'M{1390 + i * 160} 300c0 -34 60 -34 60 8c0 36 -42 36 -42 6M{1470 + i * 150} 450c0 -34 60 -34 60 8'
                'c0 36 -42 36 -42 6'
                for i in range(6)
            ),
            4.6,
            '#9A7440',
            0.55,
        )
        + shape('M1250 900V780H2340V900Z', '#4A2428', 3.6)
        + shape('M1236 794H2354V742Q1800 716 1236 742Z', '#D8CBB0', 3.4)
        + stroke('M1270 846H2320', 4, C.bronze1)
        + shape('M1300 742Q1310 700 1400 694H1500Q1560 700 1566 742Z', '#8A9ABC', 3)
        + '<g transform="translate(1450 706) rotate(-84) scale(2.1)">'
        + face(skin='#D8AE8C', beard=1.3, mood='shut')
        + '</g>'
        + shape('M1500 746Q1530 640 1680 636Q1960 600 2180 680Q2290 700 2330 746Z', '#8E2F3A', 3.6)
        + stroke('M1560 730Q1640 660 1760 664M1720 740Q1860 660 2020 690M1960 742Q2080 690 2200 706', 4, '#5A1A26')
        + stroke('M1512 738Q1540 654 1684 650', 9, '#D9A33A')
        + drape(1290, 160, 190, 600, '#5A2A3E')
        + drape(2310, 160, 260, 600, '#5A2A3E', False)
        + shape('M60 1000V150H170V1000Z', '#0E0C14', 4)
        + glow(120, 760, 240, 330, '#F6B45A', 0.5)
        + actor(110, 980, 1.85, robe='#3A3040', hat='guan', beard=0.8, arms=[(10, -30), (60, 10)], mood='calm')
        + shape('M-10 1090V110H64V1090Z', '#2A1A20', 4)
        + shade(900, 990, 190, 18, 0.5)
        + actor(
            900,
            988,
            2.6,
            person='如姬',
            facing=-1,
            robe='#A9CDBE',
            trim='#F2E6C8',
            belt='#7E3A52',
            lean=9,
            feet=[(44, 0), (-42, -4, 22)],
            hip=(0, -108),
            arms=[(4, -48, 0.95), (66, 10)],
            wind=0.45,
            hang=46,
        )
        + glow(700, 640, 170, 150, '#FFD98A', 0.9)
        + at(
            704,
            664,
            1.2,
            shape(
                'M-66 10Q-74 -22 -40 -28Q-10 -34 22 -26Q30 -50 54 -46Q74 -40 70 -20L60 -10Q50 0 44 22H26L22 6H-24'
                'L-28 24H-48L-50 10Z',
                C.bronze2,
                3,
            )
            + stroke('M-66 0Q-92 -10 -84 -34Q-78 -44 -70 -36', 7)
            + stroke('M-66 0Q-92 -10 -84 -34Q-78 -44 -70 -36', 3.6, C.bronze2)
            + stroke('M-36 -20v18M-20 -22v18M-4 -24v18M12 -20v16M44 -36v8', 4, '#5E4424')
            + disc(58, -32, 3, INK),
            True,
        )
        + at(1120, 930, 1.2, lamp(0, 0, 1))
        + cover('#14204A', 0.1)
    )


@scene('event-mao-sui', 'Mao Sui goes up the steps, a hand on his sword', edge=0.35)
def event_mao_sui():
    def step(i):
        x = 700 + i * 92
        y = 960 - i * 46
        return shape(f'M{x} {y}H2410V{y + 50}H{x - 6}Z', mix('#E6D2A4', '#9A7A50', 0.16 if i % 2 else 0.05), 3)

    return (
        cover(grad((0, '#7FB0B8'), (0.5, '#F2DDAA'), (1, '#FBEFCF')))
        + disc(560, 300, 130, '#E8643C')
        + cloud(260, 200, 1.3, '#FBF3DC', '#CDBE90', 0.9)
        + cloud(980, 160, 1.2, '#FBF3DC', '#CDBE90', 0.9)
        + hills(101, 640, 230, 330, '#7FA197', '#D9D3A8', alpha=0.35)
        + wall(420, 850, 2100, 210, line=3, gate=0, merlons=46, colour='#D0B88A')
        + ''.join(flag(x, 820, 420, '楚') for x in (150, 420))
        + '<path d="M0 840H2400V1080H0Z" fill="'
        + grad((0, '#D9C08E'), (1, '#8A6A42'))
        + '"/>'
        + hall(1980, 560, 900, 540, line=3.8, columns=7, posts='#A8382A', lit='#5A2A20')
        + ''.join(step(each) for each in range(9))
        + shape('M1500 560H2410V594H1494Z', '#C9AE7C', 3)
        # the kings at the table
        + person(
            2170,
            556,
            1.75,
            person='楚考烈王',
            facing=-1,
            robe='#B72C1B',
            trim=C.bronze2,
            belt='#26222A',
            lean=-10,
            arms=[(-20, -70), (60, 10)],
            mood='shout',
        )
        + person(
            1960,
            556,
            1.5,
            person='平原君',
            facing=-1,
            robe='#D99A22',
            trim='#5A3A14',
            lean=-3,
            arms=[(40, -30), (70, 10)],
            mood='calm',
        )
        + person(
            2330,
            560,
            1.35,
            facing=-1,
            robe='#5E3A54',
            hat='guan',
            beard=2,
            old=True,
            arms=[(20, -70), (60, 0)],
            mood='shout',
        )
        + actor(
            1330,
            728,
            2.5,
            person='毛遂',
            robe='#E9DCC0',
            trim='#3A4A5E',
            belt='#3A241A',
            lean=12,
            feet=[(62, -56), (-46, 0, 12)],
            hip=(4, -116),
            arms=[(44, -4, 0.9), (-14, -34, 1.02)],
            mood='shout',
            wind=0.6,
            on='<g transform="translate(24 -112) rotate(150)">'
            + shape('M-6 -6H124V6H-6Z', '#3A2A22', 2.4)
            + shape('M-38 -4H-6V4H-38ZM-10 -12H-3V12H-10Z', C.bronze2, 2)
            + '</g>',
        )
        # the nineteen
        + ''.join(
            person(
                x,
                y,
                k,
                robe=('#65477F', '#3F5A48', '#34527E', '#7A3A2C', '#5E6E62', '#8A6A2A', '#4E4650', '#6A3A4A')[i],
                hat='guan' if i % 3 else 'bun',
                beard=i % 3,
                old=i % 4 == 2,
                tilt=-10,
                arms=[[(20, -40), (60, -20), (-6, -50)][i % 3], (70, 10)],
                mood='shout' if i % 2 else 'calm',
            )
            for i, (x, y, k) in enumerate(
                [
                    (90, 960, 1.4),
                    (230, 930, 1.3),
                    (360, 970, 1.42),
                    (500, 940, 1.35),
                    (640, 980, 1.45),
                    (170, 1040, 1.6),
                    (430, 1050, 1.65),
                    (720, 1056, 1.6),
                ]
            )
        )
    )


@scene('event-duyou', 'Duyou: the sword that the king sent to Bai Qi', edge=0.45)
def event_duyou():
    return (
        cover(grad((0, '#4A505E'), (0.5, '#A9A4A0'), (0.74, '#E4C8A8')))
        + disc(760, 500, 170, '#C9452F', 0.92)
        + glow(760, 500, 560, 400, '#F0A080', 0.5)
        + hills(111, 650, 170, 330, '#7A7E88', '#B9B2AC', alpha=0.3, ink='#2E303A')
        + at(
            330,
            700,
            0.9,
            hall(0, -44, 300, 170, line=3, columns=6, tiles='#3A3E4A', posts='#7A3A30')
            + wall(0, 30, 760, 90, line=3, merlons=30, gate=0.09, colour='#A9A094'),
        )
        + '<path d="M0 700Q800 660 1500 710T2400 690V1080H0Z" fill="'
        + grad((0, '#F0EBE2'), (1, '#A4A4A8'))
        + '"/>'
        + shape(
            'M360 704Q560 780 1100 850Q1700 930 1900 1090H1000Q900 960 620 850Q400 760 330 704Z',
            '#CFC6B8',
            2.4,
            '#9A948C',
        )
        + stroke('M460 742l26 8M600 790l28 10M760 836l30 10M930 880l30 12M1060 930l28 14', 6, '#8A847C', 0.7)
        + tree(2080, 830, 1.6, 21, '#2A262A', deep=5)
        + birds([(1930, 330), (2010, 296), (1180, 220), (1240, 196)], '#1E1A1E', 2.1)
        + guard(1900, 940, 1.75, facing=-1, tool=pike(), arms=[(30, -30), (60, 20)])
        + guard(2230, 960, 1.8, facing=-1, tool=pike(), arms=[(30, -30), (60, 20)])
        + person(
            1690,
            960,
            1.95,
            facing=-1,
            robe='#5A1F1A',
            trim=C.bronze2,
            hat='guan',
            lean=26,
            tilt=10,
            hip=(-4, -108),
            arms=[(42, -10), (50, -4)],
            mood='sad',
        )
        + shade(1170, 1000, 210, 18, 0.4)
        + actor(
            1170,
            998,
            2.95,
            person='白起',
            robe='#26242C',
            trim='#8E2F22',
            belt=C.bronze1,
            tilt=16,
            feet=[(24, 0), (-22, 0)],
            arms=[(56, -16, 0.92), (64, -6, 0.95)],
            mood='sad',
            wind=-0.5,
            hang=40,
            tool='<g transform="translate(6 -2) rotate(-66)">'
            + shape('M22 -5H166L182 0L166 5H22Z', '#EEF2EA', 2.4)
            + stroke('M28 0H164', 1.6, '#8A9AA0')
            + shape('M14 -12H24V12H14ZM-20 -5H14V5H-20Z', C.bronze2, 2.2)
            + '</g>',
        )
        + at(
            880,
            1020,
            1.2,
            shape('M-90 0H90V-14H-90Z', '#5A2A1E', 2.8)
            + stroke('M-70 -22H80', 13)
            + stroke('M-70 -22H80', 8, '#3A2A22'),
        )
        + snow(113, 260, '#FFFFFF', 5)
    )


@scene('event-rare-goods', 'Six hundred in gold open a gate by night', edge=0.55)
def event_rare_goods():
    return (
        shape('M-10 -10H2410V1090H-10Z', grad((0, '#141A30'), (1, '#2E3248')), 0)
        + ''.join(
            ''.join(
                rect(i * 176 - j % 2 * 88, 60 + j * 116, 168, 108, '#3E4258' if i * 7 % 5 else '#363A50')
                for i in range(15)
            )
            for j in range(7)
        )
        + stroke(''.join(f'M0 {56 + j * 116}H2400' for j in range(7)), 4, '#1A1C2C')
        + '<path d="M0 880H2400V1080H0Z" fill="'
        + grad((0, '#4A4654'), (1, '#16161F'))
        + '"/>'
        + shape('M1500 890V400Q1740 200 1980 400V890Z', '#0E1220', 5)
        + '<clipPath id="arch"><path d="M1522 890V410Q1740 228 1958 410V890Z"/></clipPath>'
        + '<g clip-path="url(#arch)">'
        + rect(1520, 260, 440, 630, grad((0, '#1E2A4A'), (0.6, '#6A4A5A'), (0.8, '#C97A4A')))
        + f'{stars(51, 900, 500)}'
        + hills(53, 640, 90, 150, '#2A2A44', '#4A3A4A', alpha=0.3)
        + rect(1500, 690, 500, 220, '#3A2C34')
        + ''.join(
            tent(x, y, k, '#4A4650', '#F6B45A') for x, y, k in [(1590, 730, 0.5), (1720, 720, 0.42), (1860, 736, 0.5)]
        )
        + ''.join(flame(x, y, k) for x, y, k in [(1650, 760, 0.5), (1800, 764, 0.55), (1920, 756, 0.45)])
        + ''.join(flag(x, 730, 150, '秦') for x in (1630, 1770, 1900))
        + '</g>'
        + shape('M1500 890V400Q1560 340 1620 316L1590 960L1470 990Z', '#5A3224', 4)
        + stroke('M1500 500L1604 480M1490 700L1598 710M1480 880L1592 890', 10, C.bronze1)
        + '<path d="M1620 890H1980L1900 1080H1240Z" fill="#E08A4A" fill-opacity=".28"/>'
        + shade(1750, 950, 120, 14, 0.5)
        + actor(
            1750,
            948,
            2.05,
            person='秦庄襄王',
            robe='#6A6478',
            trim='#8A7E94',
            lean=12,
            feet=[(44, 0), (-40, -4, 20)],
            hip=(0, -106),
            arms=[(70, -20), (90, 20)],
            mood='sad',
            wind=0.6,
        )
        + glow(560, 560, 620, 520, '#FFB45A', 0.5)
        + shade(1080, 1000, 180, 16, 0.5)
        + actor(
            1080,
            998,
            2.65,
            person='吕不韦',
            facing=-1,
            robe='#7A4A8A',
            trim='#F0C04A',
            belt='#D9A33A',
            lean=5,
            feet=[(28, 0), (-26, 0)],
            arms=[(28, -8, 1), (-150, -190, 0.01)],
            mood='proud',
        )
        + ''.join(
            shape(f'M{778 + a} {634 + b}l10 -18h34l10 18z', '#F2C63E', 2.6)
            + stroke(f'M{790 + a} {626 + b}h30', 2, '#FFF0B0')
            for a, b in [(0, 0), (40, 6), (18, -20)]
        )
        + shade(560, 1000, 160, 16, 0.5)
        + guard(
            560,
            998,
            2.45,
            robe='#6E4A2E',
            trim='#C89F5E',
            armour='#D99A22',
            beard=0.7,
            lean=8,
            tilt=8,
            arms=[(26, 0, 1), (-30, -76)],
            mood='calm',
            tool2=at(
                4,
                0,
                1,
                stroke('M0 -6V-30', 3)
                + shape('M-18 -30H18L14 -78H-14Z', '#F6C46A', 2.6)
                + shape('M-22 -78H22L12 -92H-12Z', '#5A3224', 2.4)
                + '<circle cy="-54" r="90" fill="url(#lamp)"/>',
            ),
        )
        + guard(
            250,
            990,
            2.1,
            robe='#6E4A2E',
            trim='#C89F5E',
            armour='#D99A22',
            facing=-1,
            arms=[(40, -20), (60, 20)],
            tool=pike(),
            mood='shut',
        )
        + at(
            880,
            1030,
            1.15,
            shape('M-70 0V-54H70V0Z', '#5A2A1E', 3)
            + shape('M-78 -54L-60 -112H60L78 -54Z', '#7A3A26', 3)
            + ''.join(shape(f'M{-56 + i * 20} -54l6 -14h18l6 14z', '#F2C63E', 2) for i in range(6)),
        )
    )


@scene('event-wu-pass', 'Wu Pass: the gate falls shut behind the king of Chu', edge=0.55)
def event_wu_pass():
    bars = ''.join(
        stroke(f'M{970 + i * 58} 330V610', 17)
        + stroke(f'M{970 + i * 58} 330V610', 11, '#6A5A50')
        + shape(f'M{960 + i * 58} 606L{970 + i * 58} 644L{980 + i * 58} 606Z', '#8A8A8E', 2.6)
        for i in range(9)
    ) + ''.join(stroke(f'M950 {y}H1450', 15) + stroke(f'M950 {y}H1450', 9, '#6A5A50') for y in (390, 480, 570))
    return (
        cover(grad((0, '#2A3444'), (1, '#6A5E5A')))
        + shape('M-10 -10H2410V820H-10Z', grad((0, '#4A5060'), (1, '#2E303C')), 0)
        + stroke(
            ''.join(
                f'M0 {70 + j * 96}H2400' + ''.join(f'M{i * 220 + j % 2 * 110} {70 + j * 96}v96' for i in range(12))
                for j in range(8)
            ),
            3,
            '#1E202C',
            0.6,
        )
        + shape('M930 830V360Q1200 150 1470 360V830Z', grad((0, '#F2C88A'), (1, '#FBE9C4')), 5)
        + '<clipPath id="arch"><path d="M932 828V362Q1200 154 1468 362V828Z"/></clipPath>'
        + '<g clip-path="url(#arch)">'
        + hills(121, 620, 150, 190, '#9AAE9E', '#E0D2A4', alpha=0.35)
        + rect(940, 640, 520, 200, '#D9BE86')
        + shape('M1130 640H1200L1330 840H1040Z', '#EBD9AC', 2.4)
        + '</g>'
        + bars
        + glow(1200, 700, 420, 260, '#FFE3A8', 0.5)
        + '<path d="M0 820H2400V1080H0Z" fill="'
        + grad((0, '#5A5054'), (1, '#16141A'))
        + '"/><path d="M940 826H1460L1720 1080H680Z" fill="#FFDFA0" fill-opacity=".36"/>'
        + ''.join(flag(x, 640, 420, '秦') for x in (330, 2070))
        + ''.join(
            guard(
                x,
                y,
                k,
                lean=8,
                arms=[(30 + i % 2 * 8, 6), (60, 20)],
                tool=f'<g transform="rotate(74)">{pike(200)}</g>',
                feet=[(40, 0), (-34, 0)],
                hip=(0, -106),
            )
            + guard(
                2400 - x,
                y,
                k,
                facing=-1,
                lean=8,
                arms=[(30 + i % 2 * 8, 6), (60, 20)],
                tool=f'<g transform="rotate(74)">{pike(200)}</g>',
                feet=[(40, 0), (-34, 0)],
                hip=(0, -106),
            )
            for i, (x, y, k) in enumerate([(640, 850, 1.5), (480, 890, 1.7), (290, 940, 1.95), (80, 1000, 2.2)])
        )
        + shade(1240, 1010, 330, 22, 0.5)
        + at(
            1060,
            1006,
            1.75,
            still('chariot', 'idle', 0.5, 'strategist,chu-huaiwang,horse.white,weapon.fan,chariot,red', '#B72C1B'),
        )
    )


@scene('event-coffin', 'King Huai comes home to Chu in a coffin', edge=0.45)
def event_coffin():
    def mourner(x, y, k, i, d):
        return person(
            x,
            y,
            k,
            facing=d,
            robe='#EDE8DC' if i % 3 else '#D6D2C8',
            trim='#B9B2A4',
            belt='#8A8478',
            skin='#DDB090' if i % 2 else '#F0D0B0',
            hat=('cloth', 'lady', 'bun', 'none')[i % 4],
            cap='#EDE8DC',
            old=i % 4 == 3,
            beard=1.6 if i % 4 == 3 else 0.8 if i % 4 == 0 else 0,
            kneel=True,
            hip=(0, -56),
            lean=18 + i % 3 * 10,
            tilt=12,
            arms=[[(20, -120), (56, 0), (30, -100)][i % 3], (60, -20)],
            mood='sad' if i % 2 else 'shut',
        )

    def spoke(x, i):
        a = i * math.pi / 6
        return (
            f'M{n(x - 50 * math.cos(a))} {n(-6 - 50 * math.sin(a))}'
            f'L{n(x + 50 * math.cos(a))} {n(-6 + 50 * math.sin(a))}'
        )

    return (
        cover(grad((0, '#5E6E70'), (0.5, '#9AA8A0'), (0.8, '#CFCDB8')))
        + hills(131, 600, 240, 330, '#7E9490', '#B5BCA8', alpha=0.3, ink='#2E4442')
        + mist(540, 0.5, '#DCE0D4')
        + hills(133, 700, 110, 380, '#5A7670', '#9AA890', alpha=0.35, ink='#22383A')
        + '<path d="M0 700Q1000 670 2400 710V1080H0Z" fill="'
        + grad((0, '#A9A88A'), (1, '#4A4E42'))
        + '"/>'
        + shape('M-10 820Q1200 780 2410 830V960Q1200 920 -10 960Z', '#C4B590', 2.6, '#7A6E54')
        + tree(260, 760, 1.25, 31, '#2E3A36', leaf='#6E8A6A')
        + tree(2160, 740, 1.3, 35, '#2E3A36', leaf='#6E8A6A')
        + ''.join(
            mourner(x, y, k, i, d)
            for i, (x, y, k, d) in enumerate(
                [
                    (620, 800, 1.15, 1),
                    (760, 790, 1.1, 1),
                    (1640, 792, 1.1, -1),
                    (1790, 800, 1.15, -1),
                    (1930, 808, 1.2, -1),
                ]
            )
        )
        + at(
            1110,
            930,
            1.35,
            ''.join(stroke(f'M{x} -50V-300', 11) + stroke(f'M{x} -50V-300', 6, '#8E2A20') for x in (-196, 196))
            + shape('M-236 -60H236L210 -30H-210Z', '#5A3A2A', 3)
            + shape('M-176 -60L-184 -132H184L176 -60Z', '#8E2A20', 3.4)
            + shape('M-204 -132Q-190 -156 -170 -158H170Q190 -156 204 -132Z', '#26181A', 3.4)
            + stroke(
                ''.join(f'M{-150 + i * 54} -84c0 -26 34 -26 34 0c0 18 -22 18 -22 2' for i in range(6)), 4, C.bronze2
            )
            + stroke('M-178 -144H178', 3, '#8E2A20')
            + roof(0, -296, 500, 96, '#EDE8DC', 3)
            + shape('M-204 -300H204V-276H-204Z', '#F6F1E4', 3)
            + ''.join(
                stroke(f'M{-192 + i * 48} -276v{26 + i % 2 * 12}', 5, '#B72C1B' if i % 2 else '#F6F1E4')
                for i in range(9)
            )
            + ''.join(
                disc(x, -6, 54, '#7A4A2E')
                + f'<circle cx="{x}" cy="-6" r="54" fill="none" stroke="{INK}" stroke-width="5.500"/>'
                + stroke(''.join(spoke(x, i) for i in range(6)), 3)
                + disc(x, -6, 11, C.bronze2)
                for x in (-130, 130)
            )
            + stroke('M236 -44L460 -70', 9),
        )
        + at(1640, 940, 2, horse(0.1, 'white', '#D6D2C8', 'idle'))
        + person(
            640,
            975,
            2,
            robe='#F4EFE2',
            trim='#B72C1B',
            belt='#5A4A44',
            hat='cloth',
            cap='#F4EFE2',
            beard=0.6,
            lean=12,
            tilt=14,
            feet=[(34, 0), (-30, -2, 14)],
            arms=[(60, -10), (66, 0)],
            mood='sad',
        )
        + ''.join(
            mourner(x, y, k, i + 1, d)
            for i, (x, y, k, d) in enumerate(
                [(170, 1030, 1.75, 1), (400, 1050, 1.8, 1), (2060, 1040, 1.8, -1), (2280, 1050, 1.85, -1)]
            )
        )
        + rain(135, 300)
    )


@scene('event-golden-terrace', 'King Zhao of Yan sweeps the path for a scholar', edge=0.35)
def event_golden_terrace():
    def gold(x, y):
        return shape(f'M{x} {y}l12 -24h40l12 24z', '#F2C63E', 2.6) + stroke(f'M{x + 14} {y - 12}h36', 2.4, '#FFF0B0')

    def step(i):
        w = 780 + i * 170
        y = 470 + i * 98
        return (
            shape(
                f'M{n(1760 - w / 2)} {y}H{n(1760 + w / 2)}V{y + 98}H{n(1760 - w / 2)}Z',
                mix('#E9D6A6', '#B9935C', i / 3),
                3.2,
            )
            + stroke(f'M{n(1760 - w / 2 + 10)} {y + 50}H{n(1760 + w / 2 - 10)}', 2.4, '#8A6A3A', 0.45)
            + shape(
                f'M{n(1760 - w / 2 - 12)} {y}H{n(1760 + w / 2 + 12)}V{y + 14}H{n(1760 - w / 2 - 12)}Z', '#CBB07A', 2.8
            )
            + stroke(
                ''.join(f'M{n(1760 - w / 2 + 16 + j * 44)} {y}v-30' for j in range(nearest(w / 44)))
                + f'M{n(1760 - w / 2)} {y - 30}H{n(1760 + w / 2)}',
                6,
            )
            + stroke(
                ''.join(f'M{n(1760 - w / 2 + 16 + j * 44)} {y}v-30' for j in range(nearest(w / 44)))
                + f'M{n(1760 - w / 2)} {y - 30}H{n(1760 + w / 2)}',
                3,
                '#A8382A',
            )
        )

    return (
        cover(grad((0, '#7EAAB8'), (0.45, '#F2DDA4'), (1, '#FBEFCF')))
        + rays(1760, 380, '#FFF6D4', 0.3)
        + cloud(380, 220, 1.5, '#FBF3DC', '#CDBE90', 0.9)
        + cloud(1120, 150, 1.1, '#FBF3DC', '#CDBE90', 0.9)
        + hills(141, 640, 260, 330, '#7FA4A8', '#D6D3AC', alpha=0.35)
        + pine(210, 760, 2, '#2E5A4C')
        + pine(90, 780, 1.4, '#2E5A4C')
        + hall(1760, 470, 560, 330, line=3.6, columns=7, posts='#A8382A', lit='#FFE08A')
        + ''.join(step(i) for i in range(3))
        + shape('M1650 766L1690 470H1830L1870 766Z', '#F4E6BE', 3)
        + stroke(
            ''.join(f'M{n(1652 + i * 2.7)} {n(748 - i * 20)}H{n(1868 - i * 2.7)}' for i in range(14)), 2.6, INK, 0.4
        )
        + ''.join(gold(x - 6, 470) for x in (1590, 1660, 1730, 1800, 1870))
        + ''.join(gold(x - 6, 446) for x in (1625, 1695, 1765, 1835))
        + ''.join(gold(x - 6, 422) for x in (1660, 1730, 1800))
        + ''.join(gold(x - 6, 398) for x in (1695, 1765))
        + glow(1760, 420, 300, 150, '#FFE98A', 0.6)
        + ''.join(flag(x, 766, 430, '燕') for x in (985, 2250))
        + '<path d="M0 750Q1200 730 2400 756V1080H0Z" fill="'
        + grad((0, '#D9C58E'), (1, '#8E7444'))
        + '"/>'
        + shape('M1640 756H1880L1700 1090H380Q900 930 1640 756Z', '#EFE0B6', 2.6, '#B59A62')
        + grass(143, 120, 780, 1060, '#8A7A3E', 0.6)
        + ''.join(
            person(
                x,
                y,
                k,
                facing=-1,
                robe=robe,
                hat='guan',
                beard=beard,
                old=beard > 1,
                lean=14,
                arms=[(40, -10), (50, 0)],
                mood='calm',
            )
            for x, y, k, robe, beard in [
                (2010, 850, 1.35, '#3F5A48', 1),
                (2150, 870, 1.4, '#7A3A2C', 0),
                (2290, 890, 1.45, '#65477F', 2),
            ]
        )
        + shade(1190, 930, 190, 16, 0.35)
        + actor(
            1190,
            928,
            2.4,
            person='燕昭王',
            robe='#4673AD',
            trim=C.silk0,
            belt=C.bronze2,
            lean=30,
            tilt=4,
            feet=[(40, 0), (-38, 0)],
            hip=(-8, -104),
            arms=[(64, 34, 0.95), (80, 60, 0.95)],
            mood='calm',
            tool='<g transform="rotate(24)">'
            + stroke('M-70 -40L56 32', 8)
            + stroke('M-70 -40L56 32', 4.6, '#A5713F')
            + shape('M50 22L66 40Q98 46 118 70Q96 82 74 76Q54 62 42 36Z', '#C9A45C', 2.6)
            + stroke('M62 42Q82 52 104 72M56 40Q68 60 86 76', 2, '#7A5A2C')
            + '</g>',
        )
        + shade(780, 1010, 170, 16, 0.35)
        + actor(
            780,
            1008,
            2.45,
            person='郭隗',
            robe='#8A7A5E',
            trim=C.silk1,
            lean=4,
            feet=[(36, 0), (-32, -2, 16)],
            arms=[(54, -8), (70, 0)],
            mood='calm',
            tool=shape('M-30 -12H34V10H-30Z', '#E0C48A', 2.4)
            + stroke('M-18 -12V10M-6 -12V10M6 -12V10M18 -12V10', 2, '#8A6230'),
        )
        + at(330, 1030, 1.35, still('chariot', 'idle', 0.2, 'strategist,horse.bay,weapon.fan,chariot,red', '#5E6E62'))
    )


@scene('event-changping-night', 'Changping by night: what an army left behind', edge=0.5)
def event_changping_night():
    q = Chance(153)

    def helm(x, y, k, a):
        return (
            f'<g transform="translate({n(x)} {n(y)}) rotate({n(a)}) scale({n(k, 2)})">'
            + shape('M-34 10Q-42 -46 0 -50Q42 -46 36 0L16 -6L8 14Q-12 22 -34 10Z', '#5E5A58', 3)
            + stroke('M-34 -14Q0 -28 36 -16M0 -50V-24', 2.6, '#9A948C')
            + shape('M-2 -48Q-16 -86 -54 -74Q-30 -66 -16 -44Z', '#B9862A', 2.4)
            + '</g>'
        )

    heap = []
    for i in range(130):
        a = q.between(-1, 1)
        h = q.between(-0.12, 1) * (1 - a * a)
        heap.append((1010 - h * 300, 1180 + a * 610, q.between(0.85, 1.25), q.between(-50, 60)))

    def light(i):
        t = i / 25
        x = 1560 - t * 250 + math.sin(t * 9) * 60
        y = 800 - t * 150
        return glow(x, y, 34 - t * 20, 34 - t * 20, '#FFB45A', 0.9) + disc(x, y, 5 - t * 3, '#FFE9A0')

    return (
        cover(grad((0, '#0C1226'), (0.5, '#26304C'), (0.8, '#54506A')))
        + stars(151, 240, 560)
        + glow(1180, 330, 560, 460, '#E8D8B8', 0.4)
        + disc(1180, 330, 170, '#F0E0BC')
        + disc(1120, 290, 26, '#D6C49C', 0.7)
        + disc(1240, 380, 36, '#D6C49C', 0.6)
        + hills(155, 690, 380, 420, '#1E2640', '#3A3C58', alpha=0.4, ink='#080C18', env=lambda t: abs(t - 0.5) * 1.9)
        # torches go down into the valley
        + ''.join(light(i) for i in range(26))
        + '<path d="M0 780Q1200 720 2400 780V1080H0Z" fill="'
        + grad((0, '#34384E'), (1, '#0C0E18'))
        + '"/>'
        + grass(157, 140, 800, 1070, '#1A2030', 0.9)
        + ''.join(
            f'<g transform="translate({x} {y}) rotate({a})">{pike(330)}</g>'
            for x, y, a in [(620, 880, -16), (760, 860, 8), (1640, 870, 14), (1780, 900, -12), (1480, 840, 4)]
        )
        + '<g transform="translate(1190 720) rotate(11)">'
        + flag(0, 0, 560, '赵')
        + '</g>'
        + shape('M520 1090Q560 960 760 880Q960 700 1180 690Q1420 700 1600 880Q1800 960 1850 1090Z', '#1A1C2A', 4)
        + ''.join(helm(x, y, k, a) for y, x, k, a in sorted(heap, key=lambda a: a[0]))
        + birds([(820, 470), (900, 440), (1500, 420), (1580, 452)], '#0A0C16', 2.2)
        + ''.join(
            person(
                x,
                y,
                k,
                facing=d,
                robe=robe,
                trim='#8A90A4',
                hat=hat,
                old=hat == 'none',
                beard=2 if hat == 'none' else 0,
                skin='#C99A7E' if i == 1 else '#E0BCA4',
                kneel=i != 1,
                hip=(0, -56) if i != 1 else (0, -112),
                lean=20 if i == 1 else 12,
                tilt=10,
                arms=[[(20, -110), (50, 10), (24, -104)][i], (60, 0)],
                mood='sad',
            )
            for i, (x, y, k, d, robe, hat) in enumerate(
                [
                    (320, 960, 1.7, 1, '#D6D8DC', 'lady'),
                    (150, 1000, 1.85, 1, '#B9BCC6', 'none'),
                    (2080, 970, 1.75, -1, '#D6D8DC', 'lady'),
                ]
            )
        )
        + at(
            2250,
            1010,
            1,
            glow(0, -40, 130, 110, '#FFB45A', 0.8)
            + shape('M-36 -20H36L26 14H-26Z', '#C98A4A', 2.6)
            + flame(0, -20, 0.7),
        )
    )


@scene('event-boy-king', 'A boy of thirteen goes up to the throne of Qin', edge=0.55)
def event_boy_king():
    def bow(x, y, k, c, d):
        return shade(x, y, 66 * k, 9 * k, 0.4) + actor(
            x,
            y,
            k,
            facing=d,
            robe=c,
            trim=C.bronze2,
            hat='guan',
            kneel=True,
            hip=(0, -56),
            lean=38,
            tilt=24,
            arms=[(52, -4), (60, 4)],
            mood='shut',
        )

    def stair(i):
        x = 640 + i * 112
        y = 1010 - i * 36
        return shape(f'M{x} {y}H2410V{y + 40}H{x - 4}Z', mix('#6A5E5C', '#2A2226', 0.3 if i % 2 else 0.1), 3)

    return (
        cover(grad((0, '#14121A'), (0.6, '#3A2C30'), (1, '#1A1418')))
        + '<path d="M700 -10H1010L1760 860H1150Z" fill="#FFE9B0" fill-opacity=".3"/>'
        + '<path d="M340 -10H500L1120 1090H700Z" fill="#F6DFA4" fill-opacity=".1"/>'
        + ''.join(pillar(x, 700, 84, 700, '#3A1A1A') for x in (1500, 1760, 2020, 2280))
        + ''.join(hung(x, 110, 130, 390, '#26222A') for x in (1630, 1890, 2150))
        + ''.join(stair(i) for i in range(11))
        + shape('M1900 648H2410V614H1890Z', '#5E4424', 3)
        + at(
            2190,
            616,
            1.25,
            shape('M-150 0V-34H150V0Z', '#17100E', 3)
            + shape('M-110 -34V-300Q0 -360 110 -300V-34Z', '#26222A', 3.4)
            + stroke('M-70 -250q30 -40 60 0t-60 60M70 -250q-30 -40 -60 0t60 60', 6, C.bronze2)
            + shape('M-124 -300Q0 -384 124 -300L110 -280Q0 -344 -110 -280Z', C.bronze2, 3),
        )
        + glow(1420, 560, 330, 360, '#FFE9B0', 0.55)
        + actor(
            1410,
            794,
            1.5,
            person='嬴政·幼',
            robe='#4A3E58',
            trim='#F0C04A',
            belt=C.cinnabar,
            lean=2,
            tilt=-6,
            feet=[(58, -24), (-34, 0)],
            hip=(4, -114),
            arms=[(70, 30), (84, 60)],
            mood='proud',
            wind=0.8,
            hang=56,
        )
        + shade(930, 960, 160, 14, 0.5)
        + actor(
            930,
            950,
            2.35,
            person='吕不韦',
            robe='#6A3E7A',
            trim='#F0C04A',
            belt='#D9A33A',
            lean=6,
            arms=[(-4, -20, 1.02), (70, 20)],
            mood='calm',
        )
        + ''.join(
            bow(x, y, k, c, 1)
            for x, y, k, c in [
                (120, 960, 1.5, '#3F5A48'),
                (360, 940, 1.4, '#5A3A34'),
                (580, 960, 1.4, '#34425E'),
                (240, 1050, 1.75, '#4E4650'),
                (520, 1060, 1.75, '#6A4A2E'),
            ]
        )
    )


@scene('event-locusts', 'Locusts cover the sky', edge=0.4)
def event_locusts():
    q = Chance(163)
    bug = keep(
        shape('M-16 0Q-10 -8 6 -6L16 -4L18 2L6 5Q-8 6 -16 0Z', '#6E5A2A', 1.6)
        + shape('M-18 -2Q-8 -16 8 -5Z', '#C9B882', 1.3)
        + stroke('M-2 4L-12 -8L-16 8M16 -3l8 -5', 1.8, '#3A2E14')
    )
    near = []
    far = ''
    for i in range(1500):
        t = q()
        a = q.between(-1, 1)
        x = t * 2500 - 50
        y = 330 - t * 90 + a * (250 - t * 60) * abs(q.between(-1, 1)) + 60 * math.sin(t * 7)
        far += f'M{n(x, 0)} {n(y, 0)}l{6 + nearest(q() * 6)} {nearest(q.between(-3, 3))}'
    for i in range(110):
        near.append((q.between(0, W), q.between(40, 1000), q.between(0.7, 2.3), q.between(-30, 30)))

    def stalk(i):
        t = math.sqrt(i / 150)
        y = 740 + t * 330
        x = q.between(0, W)
        h = 40 + t * 90
        return stroke(
            f'M{n(x)} {n(y)}q{n(q.between(-8, 8))} {n(-h * 0.6)} {n(q.between(-14, 14))} {n(-h)}', 3 + t * 3, '#8A7236'
        ) + (
            '' if i % 3 else stroke(f'M{n(x)} {n(y - h * 0.5)}l{n(12 + t * 10)} {n(-14 - t * 8)}', 2 + t * 2, '#8A7236')
        )

    stalk = ''.join(stalk(i) for i in range(150))
    return (
        cover(grad((0, '#6A5230'), (0.5, '#C9964A'), (0.75, '#F0D08A')))
        + disc(1540, 350, 150, '#F6E6B0', 0.75)
        + '<path d="M-50 120C400 20 800 240 1200 150S2000 20 2450 90V420C2100 330 1800 470 1400 400'
        + 'S700 560 300 470S0 520 -50 500Z" fill="#4A3818" fill-opacity=".34"/>'
        + stroke(far, 4, '#2E2410', 0.85)
        + hills(165, 700, 170, 360, '#A9884A', '#D6B26A', alpha=0.35, ink='#5A4420')
        + '<path d="M0 700H2400V1080H0Z" fill="'
        + grad((0, '#C9A45A'), (1, '#6A4E26'))
        + '"/>'
        + ''.join(house(x, y, k * 2, '#7A5A34') for x, y, k in [(420, 770, 1.6), (2030, 760, 1.7)])
        + stalk
        + person(
            1240,
            960,
            2.35,
            robe='#8A5A34',
            legs='bare',
            narrow=True,
            hat='cloth',
            cap='#5E6E62',
            beard=0.8,
            lean=-8,
            tilt=-16,
            feet=[(44, 0), (-40, 0)],
            hip=(0, -104),
            arms=[(24, -24), (-96, -60, 1.05)],
            mood='shout',
            tool2='<g transform="rotate(-30)">'
            + stroke('M-20 0H150', 8)
            + stroke('M-20 0H150', 4.6, '#A5713F')
            + shape('M140 -34Q200 -40 214 -6Q206 34 146 28Q166 0 140 -34Z', '#C9A45C', 2.6)
            + '</g>',
        )
        + person(
            780,
            980,
            2.05,
            robe='#5E6E62',
            hat='lady',
            skin='#EBC8A4',
            facing=1,
            lean=6,
            tilt=-14,
            arms=[(0, -60), (60, -10)],
            mood='sad',
        )
        + person(
            640,
            1000,
            1.25,
            robe='#B5617C',
            hat='bun',
            skin='#F0CCA8',
            lean=4,
            arms=[(-10, -80), (-20, -40)],
            mood='shout',
        )
        + person(
            1700,
            980,
            2.1,
            facing=-1,
            robe='#7A6A4A',
            hat='straw',
            old=True,
            beard=2,
            kneel=True,
            hip=(0, -56),
            lean=6,
            tilt=-20,
            arms=[(-16, -70), (10, -60)],
            mood='shout',
        )
        + at(2080, 1000, 1.3, drum(0, 0, 1.1))
        + person(
            1960,
            1004,
            1.8,
            robe='#6A3A2C',
            legs='bare',
            narrow=True,
            hat='cloth',
            arms=[(14, -20), (-60, -20)],
            mood='angry',
        )
        + ''.join(f'<g transform="rotate({n(a)} {n(x)} {n(y)})">{use(bug, x, y, k, a > 0)}</g>' for x, y, k, a in near)
    )


@scene('event-yique', 'Yique: two allies wait for each other, and Bai Qi sees the gap', edge=0.45)
def event_yique():
    han = [keep(still('infantry', 'idle', t, 'spear,red', '#7EC4D0')) for t in (0, 0.5)]
    wei = [keep(still('infantry', 'idle', t, 'sword,red', '#4E9A78')) for t in (0, 0.5)]
    qin = [keep(still('infantry', 'run', t, 'sword,red', '#2E2C33')) for t in (0, 0.15, 0.3)]
    return (
        cover(grad((0, '#3E5068'), (0.42, '#A9A4A0'), (0.62, '#F0C896')))
        + disc(1330, 480, 130, '#F6DDA4')
        + glow(1330, 480, 520, 330, '#FFE3B0', 0.7)
        + hills(171, 620, 170, 330, '#7E8A94', '#C9B9A4', alpha=0.3, ink='#2E3A48')
        + mist(560, 0.5)
        + '<path d="M0 660H2400V1080H0Z" fill="'
        + grad((0, '#C9B48A'), (1, '#6A5A3E'))
        + '"/>'
        + shape(
            'M1340 664H1420C1380 760 1500 800 1440 900C1400 980 1480 1030 1520 1090H1160'
            'C1200 1000 1140 960 1240 880C1330 800 1290 740 1340 664Z',
            grad((0, '#D0E0DC'), (1, '#4E7E8C')),
            3,
            '#2E5260',
        )
        + stroke('M1370 700q20 6 36 0M1330 790q40 10 70 0M1290 880q50 12 90 0M1230 980q60 14 110 0', 4, '#EFF7F2', 0.7)
        # two camps with their backs to each other
        + ''.join(flag(x, y, h, '魏') for x, y, h in [(960, 780, 400), (1130, 760, 340)])
        + ''.join(flag(x, y, h, '韩') for x, y, h in [(1640, 780, 400), (1820, 760, 340)])
        + ''.join(
            use(wei[i % 2], 930 + i % 5 * 78 - int(i / 5) * 16, 790 + int(i / 5) * 84, 0.95 + int(i / 5) * 0.17, True)
            for i in range(15)
        )
        + ''.join(
            use(han[i % 2], 1590 + i % 5 * 78 + int(i / 5) * 10, 790 + int(i / 5) * 84, 0.95 + int(i / 5) * 0.17)
            for i in range(15)
        )
        # the cliffs of the gap
        + shape(
            'M2410 -10H2130Q2050 120 2080 260Q1990 400 2030 560Q1960 700 2000 830Q1930 960 1960 1090H2410Z',
            grad((0, '#5A5E6A'), (1, '#26262E')),
            4,
        )
        + stroke(
            'M2240 40Q2180 240 2220 420T2160 820M2340 100Q2300 340 2330 600M2110 330Q2080 460 2100 560',
            5,
            '#8A8E9A',
            0.5,
        )
        + pine(2150, 60, 1.5, '#24363A')
        + shape(
            'M-10 420Q300 380 560 430Q760 450 850 520Q880 560 800 610Q830 720 740 800Q760 930 690 1090H-10Z',
            grad((0, '#5E6A60'), (0.2, '#3E4448'), (1, '#17171D')),
            4,
        )
        + stroke('M640 560Q690 700 620 820T600 1040M420 520Q460 700 400 860M200 500Q230 720 180 940', 5, '#7E8A8E', 0.5)
        + ''.join(use(qin[i], x, y, 1.25) for i, (x, y) in enumerate([(60, 440), (170, 430), (280, 428)]))
        + flag(110, 430, 380, '秦')
        + pine(420, 440, 1.3, '#24363A')
        + shade(640, 462, 190, 14, 0.5)
        + at(
            640,
            462,
            1.26,
            still('general', 'attack-front', 0.42, 'general,realm.qin,bai-qi,horse.black,weapon.spear,red', '#2E2C33'),
        )
        + birds([(1180, 230), (1240, 206), (1300, 226)], '#2E3440', 1.8)
    )


@scene('event-command', 'Lian Po hands over his command to Zhao Kuo', edge=0.4)
def event_command():
    return (
        cover(grad((0, '#5A6A78'), (0.5, '#C9A88A'), (0.72, '#F6D49A')))
        + disc(1200, 500, 170, '#E8643C', 0.9)
        + glow(1200, 500, 560, 380, '#FFC890', 0.6)
        + hills(181, 640, 210, 330, '#8A8078', '#D6B48E', alpha=0.3, ink='#4A3A34')
        + '<path d="M0 690Q1200 660 2400 700V1080H0Z" fill="'
        + grad((0, '#C9A26A'), (1, '#5A4026'))
        + '"/>'
        + ''.join(
            tent(x, y, k, '#D6BE90')
            for x, y, k in [(180, 760, 1.5), (460, 730, 1.1), (2230, 760, 1.5), (1960, 730, 1.1)]
        )
        + ''.join(flag(x, 770, 480, '赵') for x in (680, 1720))
        + ''.join(
            stroke(f'M{i * 90} 730l-20 -70', 11) + stroke(f'M{i * 90} 730l-20 -70', 6, '#8E5F3C') for i in range(28)
        )
        + grass(183, 130, 780, 1060, '#7A5A2E')
        + ''.join(
            guard(
                x,
                y,
                k,
                robe='#A8741E',
                trim='#EBCF97',
                armour='#5A3E14',
                hat='helm',
                old=i == 1,
                beard=i,
                arms=[(30, -30), (60, 20)],
                tool='' if i == 1 else pike(240),
                mood='sad',
            )
            for i, (x, y, k) in enumerate([(120, 930, 1.5), (290, 900, 1.4), (450, 940, 1.5)])
        )
        + shade(910, 1000, 190, 18, 0.45)
        + actor(
            910,
            998,
            2.75,
            person='廉颇',
            robe='#6E4A2E',
            trim='#D99A22',
            belt='#26222A',
            armour='#A9803F',
            tilt=8,
            feet=[(30, 0), (-28, 0)],
            arms=[(34, -8, 1), (60, -10)],
            mood='sad',
            hang=30,
            tool=at(
                12,
                -10,
                0.68,
                shape('M-24 -8H24V18H-24Z', C.bronze2, 2.6)
                + shape('M-12 -8Q-14 -26 0 -28Q14 -26 12 -8Z', C.bronze3, 2.4)
                + stroke('M-16 2H16M-16 10H16', 2, C.bronze0)
                + stroke('M0 -28q-14 -12 -4 -24', 3, C.cinnabar),
            ),
        )
        + shade(1500, 1000, 190, 18, 0.45)
        + actor(
            1500,
            998,
            2.75,
            person='赵括',
            facing=-1,
            robe='#F2BC38',
            trim='#8E2F22',
            belt='#8E2F22',
            armour='#A8641E',
            lean=-4,
            tilt=-6,
            feet=[(30, 0), (-28, 0)],
            arms=[(26, -6, 1), (58, -30)],
            mood='proud',
            hang=34,
            wind=0.3,
            tool2=at(
                8,
                -4,
                0.66,
                ''.join(shape(f'M{-34 + i * 10} -40h9v72h-9z', '#E0C48A', 1.8) for i in range(7))
                + stroke('M-36 -24H38M-36 16H38', 3, '#8E2F22'),
            ),
        )
        + person(
            1790,
            960,
            1.75,
            facing=-1,
            robe='#7A6A74',
            trim='#D9D0C4',
            hat='lady',
            old=True,
            skin='#E4C0A0',
            lean=8,
            arms=[(20, -70), (50, -10)],
            mood='sad',
        )
        + at(2100, 985, 1.25, still('general', 'idle', 0.6, 'general,horse.white,weapon.ji,red', '#D99A22'), True)
    )


@scene('event-sky-archer', 'The king of Song shoots at heaven', edge=0.45)
def event_sky_archer():
    return (
        cover(grad((0, '#4A3A5E'), (0.5, '#C9786A'), (0.8, '#F6CF9A')))
        + rays(1560, 250, '#FFE3C0', 0.16)
        + cloud(420, 180, 1.6, '#F6DCC4', '#B98A7E', 0.85)
        + cloud(2080, 380, 1.4, '#F6DCC4', '#B98A7E', 0.85)
        + hills(191, 680, 170, 330, '#8A5A64', '#D69A7E', alpha=0.3, ink='#3A1E2A')
        + hall(330, 770, 560, 340, line=3.4, columns=8)
        + '<path d="M0 760H2400V1080H0Z" fill="'
        + grad((0, '#D6A67A'), (1, '#5E3A30'))
        + '"/>'
        + ''.join(flag(x, 780, 430, '宋') for x in (640, 2250))
        + stroke('M1740 900V60M1740 80H1540', 22)
        + stroke('M1740 900V60M1740 80H1540', 14, '#8E5F3C')
        + stroke('M1556 84V170', 7)
        + shape(
            'M1520 170Q1556 150 1592 170Q1650 250 1640 330Q1620 400 1556 404Q1492 400 1472 330' 'Q1462 250 1520 170Z',
            '#8A5236',
            4,
        )
        + stroke('M1500 210Q1470 290 1500 360M1556 180V390', 4, '#5A2E1E')
        + shape('M1520 170Q1556 186 1592 170L1584 150H1528Z', '#5A2E1E', 3)
        + shape('M1488 318Q1470 420 1440 500Q1452 520 1466 500Q1476 420 1512 340Z', '#B3261E', 2.6)
        + ''.join(
            shape(
                f'M{x} {y - r * 2}Q{n(x + r * 1.2)} {y} {x} {y + r}Q{n(x - r * 1.2)} {y} {x} {y - r * 2}Z',
                '#B3261E',
                2.2,
            )
            for x, y, r in [(1436, 560, 15), (1420, 640, 11), (1470, 590, 8), (1400, 720, 9)]
        )
        + arrows([(1506, 306, -52)], 1.7)
        + shade(1050, 1000, 220, 18, 0.45)
        + actor(
            1050,
            998,
            2.8,
            person='宋康王',
            robe='#A84E78',
            trim='#F0C04A',
            belt='#26222A',
            lean=-14,
            tilt=-22,
            feet=[(50, 0), (-48, 0)],
            hip=(0, -104),
            arms=[(-46, -46, 1.06), (-30, -62, 0.8)],
            mood='shout',
            bare_arms=True,
            tool='<g transform="rotate(-50) scale(1.1)">'
            + stroke('M-16 -66C-6 -60 6 -40 8 -22C10 -10 0 -6 0 0C0 6 10 10 8 22C6 40 -6 60 -16 66', 8)
            + stroke('M-16 -66C-6 -60 6 -40 8 -22C10 -10 0 -6 0 0C0 6 10 10 8 22C6 40 -6 60 -16 66', 4.6, '#8E2F22')
            + stroke('M-16 -66V66', 1.8, '#FFF3D8')
            + '</g>',
        )
        + ''.join(
            person(
                x,
                y,
                k,
                robe=robe,
                hat='guan',
                beard=beard,
                old=beard > 1,
                lean=-6,
                tilt=-10,
                arms=[[(-10, -100), (44, -20), (-20, -90)][i], (60, -10)],
                mood=('sad', 'calm', 'shout')[i],
            )
            for i, (x, y, k, robe, beard) in enumerate(
                [(200, 960, 1.6, '#3F5A48', 2), (390, 990, 1.7, '#34527E', 1), (600, 980, 1.65, '#7A5A2A', 0)]
            )
        )
        + ''.join(
            guard(
                x,
                y,
                k,
                facing=-1,
                robe='#8E4A6A',
                trim='#F0C04A',
                armour='#D9A33A',
                tilt=-16,
                arms=[(-30, -82), (50, 10)],
                mood='shout',
            )
            for x, y, k, i in [(1960, 980, 1.65, 0), (2130, 1000, 1.75, 1)]
        )
    )


@scene('event-jade-rings', 'The queen of Qi undoes the jade rings', edge=0.5)
def event_jade_rings():
    def splinter(i):
        a = -math.pi * (i + 0.5) / 12
        l = 70 + i * 37 % 80
        return shape(f'M{n(1300 + math.cos(a) * l * 1.4)} {n(800 + math.sin(a) * l)}l12 -5 5 12 -13 4z', '#BFEBD0', 2)

    return (
        court(
            windows=[(x, 180, 170, 320, '#D9B97A') for x in (150, 420, 1960, 2200)],
            back=('#241626', '#4E2A5A'),
            floor=('#4A2A3E', '#170D16'),
        )
        + glow(1240, 600, 760, 480, '#D8F0C8', 0.3)
        + ''.join(hung(x, 120, 170, 310, '#65277C') for x in (700, 1200, 1700))
        + shape('M1010 880L1050 800H1500L1540 880Z', '#6E3A26', 3.6)
        + shape('M1010 880H1540V910H1010Z', '#4A2418', 3.4)
        + stroke('M1050 910L1030 1000M1500 910L1520 1000', 16)
        + stroke('M1050 910L1030 1000M1500 910L1520 1000', 9, '#6E3A26')
        + glow(1290, 790, 230, 150, '#E8FFE8', 0.85)
        + ''.join(
            f'<g transform="translate({x} {y}) rotate({a})">'
            f'<ellipse rx="52" ry="24" fill="none" stroke="{INK}" stroke-width="20"/>'
            '<ellipse rx="52" ry="24" fill="none" stroke="#8FCFAE" stroke-width="13"/></g>'
            for x, y, a in [(1190, 824, 10), (1400, 834, -14)]
        )
        + stroke('M1262 842A52 24 0 0 1 1300 800M1330 806A52 24 0 0 1 1344 846', 20)
        + stroke('M1262 842A52 24 0 0 1 1300 800M1330 806A52 24 0 0 1 1344 846', 13, '#8FCFAE')
        + ''.join(splinter(i) for i in range(12))
        + stroke('M1300 730V690M1240 744L1212 708M1362 744L1392 708', 6, '#F4FFF0', 0.9)
        + shade(860, 1010, 190, 18, 0.5)
        + actor(
            880,
            1008,
            2.75,
            person='君王后',
            robe='#65277C',
            trim='#F0C04A',
            belt='#D9A33A',
            lean=9,
            feet=[(34, 0), (-32, 0)],
            arms=[(2, 30, 1.05), (110, 60)],
            mood='calm',
            hang=42,
            tool='<g transform="rotate(14)">'
            + stroke('M-30 0H66', 8)
            + stroke('M-30 0H66', 4.6, '#A5713F')
            + shape('M56 -20Q72 -26 88 -20V20Q72 26 56 20Z', '#9A8F78', 3)
            + stroke('M63 -14V14', 3, '#D8D0B8')
            + '</g>',
        )
        + shade(1720, 1000, 150, 16, 0.5)
        + actor(
            1720,
            998,
            2.35,
            facing=-1,
            robe='#26242C',
            trim=C.bronze2,
            hat='guan',
            beard=1,
            lean=-14,
            arms=[(-24, -100), (20, -50)],
            mood='shout',
        )
        + ''.join(
            person(
                x,
                y,
                k,
                robe=robe,
                hat='guan',
                beard=beard,
                old=beard > 1,
                lean=-4,
                arms=[[(20, -80), (56, -30), (0, -60)][i], (60, 0)],
                mood='shout' if i else 'calm',
            )
            for i, (x, y, k, robe, beard) in enumerate(
                [(130, 930, 1.5, '#3F5A48', 2), (300, 950, 1.6, '#34527E', 1), (480, 930, 1.5, '#7A5A2A', 0)]
            )
        )
        + ''.join(
            person(
                x,
                y,
                k,
                facing=-1,
                robe=robe,
                hat='guan',
                beard=beard,
                old=beard > 1,
                arms=[[(40, -20), (10, -80), (60, -30)][i], (60, 0)],
                mood='calm',
            )
            for i, (x, y, k, robe, beard) in enumerate(
                [(2010, 930, 1.5, '#7A3A4A', 1), (2180, 950, 1.6, '#5E6E62', 2), (2330, 970, 1.6, '#8A6A2A', 0)]
            )
        )
        + beams(84, '#1E1020')
    )


@scene('event-ganquan', 'Ganquan: a cup for the king of Yiqu', edge=0.6)
def event_ganquan():
    def shadow(x, k):
        return (
            f'<path transform="translate({x} 760) scale({k})" d="M-34 0V-150Q-40 -200 -14 -214Q-26 -260 0 -268'
            'Q28 -262 18 -214Q44 -200 38 -150V0ZM44 -300H54V0H44ZM49 -350L62 -300'
            'H36Z" fill="#2A0E14" fill-opacity=".62"/>'
        )

    return (
        room(y=760, back=('#2A1218', '#5A1F24'), floor=('#4A2020', '#170A0C'))
        + shape('M520 140H1880V760H520Z', '#C9603A', 4)
        + rect(524, 144, 1352, 612, grad((0, '#D9704A'), (1, '#F0A860')))
        + ''.join(shadow(x, 1.15 + i % 2 * 0.1) for i, x in enumerate((640, 830, 1570, 1760)))
        + stroke(''.join(f'M{650 + i * 140} 144V756' for i in range(9)), 5, '#6E2A20')
        + stroke('M520 330H1880M520 560H1880', 5, '#6E2A20')
        + drape(520, 140, 330, 640, '#7A1F2A')
        + drape(1880, 140, 330, 640, '#7A1F2A', False)
        + glow(1200, 620, 680, 420, '#FFC078', 0.5)
        + lamp(420, 930, 1.4)
        + lamp(1980, 930, 1.4)
        + shape('M1000 900L1040 840H1400L1440 900Z', '#2A1418', 3.4)
        + shape('M1000 900H1440V926H1000Z', '#4A1A1E', 3.2)
        + ''.join(
            at(x, y, 1, shape('M-34 -20H34Q26 6 0 8Q-26 6 -34 -20ZM-10 8H10L14 22H-14Z', C.bronze2, 2.6))
            for x, y in [(1090, 858), (1350, 862)]
        )
        + at(1220, 862, 0.7, cauldron(0, 0, 0.8))
        + shade(820, 1000, 210, 18, 0.5)
        + actor(
            830,
            1000,
            2.7,
            person='宣太后',
            robe='#8E1F2A',
            trim='#F0C04A',
            belt='#26222A',
            kneel=True,
            hip=(0, -56),
            lean=5,
            arms=[(16, -24, 1), (60, 0)],
            mood='calm',
            hang=30,
            tool=at(12, -4, 0.8, jue),
        )
        + shade(1620, 1000, 210, 18, 0.5)
        + actor(
            1610,
            1000,
            2.7,
            person='义渠王',
            facing=-1,
            robe='#6F5A44',
            trim='#3A2A20',
            belt=C.bronze2,
            kneel=True,
            narrow=True,
            hip=(0, -56),
            lean=-3,
            tilt=-6,
            arms=[(20, -44, 0.95), (70, 20)],
            mood='calm',
            tool=at(10, -4, 0.8, jue),
        )
        + pillar(250, 1020, 90, 1020, '#5A1A1E')
        + pillar(2150, 1020, 90, 1020, '#5A1A1E')
        + beams(84, '#2A1014')
    )


@scene('event-debt-terrace', 'The Son of Heaven hides from his creditors', edge=0.35)
def event_debt_terrace():
    bill = (
        '<g transform="rotate(-8)">'
        + shape('M-8 -52H10V20H-8Z', '#E9D29A', 2.2)
        + stroke('M1 -44V12', 2, '#7E241B')
        + '</g>'
    )

    def lender(x, y, k, i):
        return person(
            x,
            y,
            k,
            facing=1 if x < 1200 else -1,
            robe=('#8A5A34', '#3F7D6B', '#7A4A8A', '#A8742A', '#34527E', '#8E3A2E')[i % 6],
            trim='#F0C04A' if i % 2 else C.silk1,
            hat=('guan', 'cloth', 'bun', 'straw')[i % 4],
            beard=i % 3,
            old=i % 5 == 2,
            tilt=-18,
            arms=[[(10, -50), (50, 0), (-10, -70)][i % 3], (-70, -76)],
            tool2=bill,
            mood='shout',
        )

    return (
        cover(grad((0, '#86AEBA'), (0.5, '#F0DCAA'), (1, '#FBEFCF')))
        + cloud(420, 240, 1.5, '#FBF3DC', '#CDBE90', 0.9)
        + cloud(1960, 180, 1.6, '#FBF3DC', '#CDBE90', 0.9)
        + hills(201, 680, 190, 330, '#7FA197', '#D9D3A8', alpha=0.35)
        + wall(1200, 820, 2500, 170, line=3, gate=0, merlons=60, colour='#D0BC92')
        + '<path d="M0 810H2400V1080H0Z" fill="'
        + grad((0, '#D9C08E'), (1, '#8A6A42'))
        + '"/>'
        + shape('M900 860L960 400H1440L1500 860Z', grad((0, '#E9D6A6'), (1, '#B08A56')), 4)
        + stroke(''.join(f'M{n(954 - i * 6)} {450 + i * 46}H{n(1446 + i * 6)}' for i in range(9)), 3, '#8A6A3A', 0.5)
        + shape('M1130 862L1160 402H1240L1270 862Z', '#F4E6BE', 3)
        + stroke(''.join(f'M{n(1132 + i * 1.4)} {842 - i * 22}H{n(1268 - i * 1.4)}' for i in range(20)), 2.6, INK, 0.4)
        + shape('M920 406H1480V376H920Z', '#CBB07A', 3.4)
        + stroke('M990 376V150M1410 376V150', 18)
        + stroke('M990 376V150M1410 376V150', 11, '#A8382A')
        + roof(1200, 154, 620, 120, '#3E4A48', 3.6)
        + stroke(''.join(f'M{950 + i * 50} 376v-46' for i in range(11)) + 'M940 330H1460', 9)
        + stroke(''.join(f'M{950 + i * 50} 376v-46' for i in range(11)) + 'M940 330H1460', 5, '#A8382A')
        + actor(
            1200,
            384,
            0.86,
            person='周赧王',
            robe='#F3EDDD',
            trim='#8A6A3A',
            belt='#7E241B',
            lean=12,
            tilt=16,
            arms=[(30, -130), (50, -100)],
            mood='sad',
        )
        + stroke(''.join(f'M{950 + i * 50} 376v-46' for i in range(11)) + 'M940 330H1460', 9)
        + stroke(''.join(f'M{950 + i * 50} 376v-46' for i in range(11)) + 'M940 330H1460', 5, '#A8382A')
        + shape('M920 406H1480V376H920Z', '#CBB07A', 3.4)
        + shape('M1130 862L1160 406H1240L1270 862Z', '#F4E6BE', 3)
        + stroke(''.join(f'M{n(1132 + i * 1.4)} {842 - i * 22}H{n(1268 - i * 1.4)}' for i in range(20)), 2.6, INK, 0.4)
        + ''.join(
            lender(x, y, k, i)
            for i, (x, y, k) in enumerate(
                [
                    (620, 880, 1.5),
                    (800, 900, 1.55),
                    (1620, 880, 1.5),
                    (1780, 900, 1.55),
                    (430, 920, 1.6),
                    (1960, 925, 1.6),
                ]
            )
        )
        + guard(1070, 890, 1.55, facing=-1, robe='#D9CDB0', trim='#8A6A3A', arms=[(0, -20), (60, 20)], mood='shout')
        + guard(1330, 890, 1.55, robe='#D9CDB0', trim='#8A6A3A', arms=[(0, -20), (60, 20)], mood='shout')
        + ''.join(
            lender(x, y, k, i + 2)
            for i, (x, y, k) in enumerate(
                [
                    (150, 1030, 2.1),
                    (420, 1050, 2.15),
                    (720, 1056, 2.2),
                    (1660, 1056, 2.2),
                    (1950, 1050, 2.15),
                    (2240, 1034, 2.1),
                ]
            )
        )
        + flag(2330, 820, 360, '周')
        + flag(30, 820, 360, '周')
    )


@scene('event-last-ladle', 'There was no soup left for Sima Ziqi', edge=0.5)
def event_last_ladle():
    def guest(x, y, k, d, **o):
        return mat(x, y + 6, 150 * k) + actor(
            x,
            y,
            k,
            **dict(
                facing=d,
                hat='guan',
                kneel=True,
                hip=(0, -56),
                arms=[(40, -30), (60, -10)],
                mood='calm',
                tool=at(8, -6, 0.9, shape('M-20 -10H20Q16 8 0 10Q-16 8 -20 -10Z', '#8E2F22', 2.4)),
            )
            | o,
        )

    return (
        court(
            windows=[(x, 180, 180, 320, '#E8B45E') for x in (150, 430, 1830, 2110)],
            back=('#2E1C12', '#6E4426'),
            floor=('#5A3822', '#1C110B'),
        )
        + shape('M900 150H1500V640H900Z', '#1E120C', 4)
        + rect(918, 168, 564, 454, '#8A5A34')
        + stroke(
            ''.join(
                ''.join(f'M{980 + i * 130} {270 + j * 140}c0 -40 76 -40 76 10c0 42 -50 42 -50 8' for i in range(4))
                for j in range(3)
            ),
            6,
            C.bronze3,
            0.7,
        )
        + dais(1200, 730, 760)
        + actor(
            1200,
            736,
            1.85,
            person='中山王尚',
            robe='#5E3E26',
            trim=C.bronze3,
            belt='#8E2F22',
            kneel=True,
            hip=(0, -56),
            arms=[(10, -50), (70, 20)],
            mood='calm',
        )
        + ''.join(
            guest(x, y, k, d, robe=robe, beard=beard, old=beard > 1)
            for x, y, k, d, robe, beard in [
                (480, 830, 1.35, 1, '#3F5A48', 2),
                (700, 820, 1.3, 1, '#34527E', 1),
                (1700, 820, 1.3, -1, '#7A3A4A', 1),
                (1920, 830, 1.35, -1, '#5E6E62', 2),
            ]
        )
        + glow(1020, 880, 230, 200, '#FFD9A0', 0.5)
        + cauldron(1010, 1010, 1.25)
        + stroke('M960 770q-20 -40 4 -76t0 -70M1030 764q-20 -40 4 -76t0 -70', 7, '#FFF3DC', 0.4)
        + shade(760, 1010, 150, 14, 0.5)
        + actor(
            740,
            1008,
            2.15,
            robe='#8A7A5E',
            trim=C.silk1,
            hat='cloth',
            lean=6,
            tilt=6,
            arms=[(6, -20, 1), (60, 20)],
            mood='sad',
            tool='<g transform="rotate(38)">'
            + stroke('M-30 0H70', 8)
            + stroke('M-30 0H70', 4.6, '#A5713F')
            + shape('M62 -20Q96 -22 98 0Q96 22 62 20Z', C.bronze2, 2.6)
            + '</g>',
        )
        + shade(1560, 1010, 210, 18, 0.5)
        + actor(
            1560,
            1008,
            2.8,
            person='司马子期',
            robe='#A8382A',
            trim='#F0C04A',
            belt='#26222A',
            lean=13,
            tilt=4,
            feet=[(60, 0), (-56, -4, 22)],
            hip=(0, -104),
            arms=[(60, 10), (150, 120)],
            mood='angry',
            wind=0.9,
        )
        + '<g transform="translate(1262 1034) rotate(24)">'
        + shape('M-40 -18H40Q32 16 0 20Q-32 16 -40 -18Z', '#8E2F22', 3)
        + shape('M-40 -18Q0 -6 40 -18Q0 -30 -40 -18Z', '#2A1210', 2.6)
        + '</g>'
        + beams(84, '#2A1A10')
    )


@scene('event-yue-yi', 'Yue Yi turns his horse toward Zhao', edge=0.45)
def event_yue_yi():
    return (
        cover(grad((0, '#1E2A4A'), (0.45, '#6A6A8A'), (0.7, '#E8A884')))
        + stars(211, 120, 360)
        + glow(1900, 600, 620, 360, '#FFC49A', 0.7)
        + disc(1900, 590, 140, '#F6C89A')
        + hills(213, 650, 260, 330, '#4A5272', '#A98A8E', alpha=0.35, ink='#161C34')
        + hills(215, 720, 130, 360, '#343C5A', '#6E627A', alpha=0.4, ink='#10142A')
        + '<path d="M0 710H2400V1080H0Z" fill="'
        + grad((0, '#7E86A0'), (1, '#1E2640'))
        + '"/>'
        + stroke(
            ''.join(f'M{i * 337 % 2300} {730 + i * 71 % 330}q46 -12 100 0t100 0' for i in range(46)),
            3.6,
            '#DCE0EC',
            0.4,
        )
        + ''.join(rect(1800 + i * 53 % 190, 716 + i * 9, 60 + i * 29 % 70, 5, '#FFD9B0', 0.6) for i in range(30))
        + shape(
            'M-10 760Q300 730 560 790Q760 850 840 1000Q860 1050 850 1090H-10Z', grad((0, '#5A5E5A'), (1, '#161A24')), 4
        )
        + shape('M2410 830Q2100 840 2010 930Q1960 1010 1990 1090H2410Z', grad((0, '#5A5E5A'), (1, '#161A24')), 4)
        + flag(160, 770, 470, '燕')
        + flag(2270, 860, 430, '赵')
        + ''.join(
            guard(
                x,
                y,
                k,
                robe='#4673AD',
                trim='#DCE6F0',
                armour='#C9D6E6',
                arms=[[(0, -50), (60, 10)][i], (60, 20)],
                mood='sad',
            )
            for x, y, k, i in [(300, 790, 1.3, 0), (460, 810, 1.35, 1)]
        )
        + reeds(217, 30, 560, 860, 960, 190, '#5E6A6A')
        + reeds(219, 26, 1960, 2200, 960, 180, '#5E6A6A')
        + '<ellipse cx="1340" cy="1000" rx="360" ry="30" fill="#DCE6F0" fill-opacity=".35"/>'
        + at(
            1320,
            1010,
            1,
            at(0, 0, 3.9, horse(0.05, 'white', '#4673AD', 'idle'))
            + actor(
                30,
                -146,
                2.5,
                robe='#4673AD',
                trim='#F0E6D0',
                belt=C.bronze2,
                legs='#3A3A4A',
                feet=[(38, -4), (32, -8)],
                person='乐毅',
                lean=2,
                tilt=12,
                arms=[(60, -20, 0.95), (60, 10)],
                mood='sad',
                hang=40,
                tool=at(
                    10,
                    -6,
                    0.9,
                    ''.join(shape(f'M{-26 + i * 10} -34h9v60h-9z', '#E9D29A', 1.8) for i in range(6))
                    + stroke('M-28 -20H36M-28 14H36', 3, '#8E2F22'),
                ),
            ),
        )
        + '<ellipse cx="1340" cy="1030" rx="430" ry="52" fill="#333D60"/>'
        + '<ellipse cx="1340" cy="990" rx="300" ry="16" fill="#333D60"/>'
        + stroke(
            'M940 1000q120 -20 250 0t260 0t270 -4M1010 1034q140 -14 280 0t300 -4M900 1060q140 -12 280 0' 't400 -4',
            6,
            '#DCE4F4',
            0.6,
        )
        + birds([(760, 240), (830, 214), (900, 190), (970, 210), (1040, 236)], '#141A30', 1.8)
    )


@scene('event-breakout', 'Changping: a gap is torn in the rampart', edge=0.4)
def event_breakout():
    run = [keep(still('infantry', 'run', t, 'spear,red', '#D99A22')) for t in (0, 0.15, 0.3, 0.45)]
    sword = keep(still('infantry', 'run.sword', 0.2, 'sword,red', '#D99A22'))
    fallen = keep(still('infantry', 'dead', 0.9, 'crossbow,red', '#2E2C33'))

    def stakes(x0, x1, y0, y1):
        d = ''
        for i in range(17):
            t = i / 16
            x = x0 + (x1 - x0) * t
            y = y0 + (y1 - y0) * t
            d += f'M{n(x)} {n(y + 40)}L{n(x + 16)} {n(y - 100 - i * 37 % 26)}'
        return stroke(d, 24) + stroke(d, 16, '#7A5236')

    return (
        cover(grad((0, '#5E7A94'), (0.4, '#F0C48A'), (0.68, '#FFE9B8')))
        + rays(1240, 600, '#FFF6D8', 0.34)
        + disc(1240, 560, 170, '#FFF3CC')
        + hills(221, 680, 170, 330, '#A98A7A', '#EBCF9E', alpha=0.3, ink='#5A3A2E')
        + '<path d="M0 690H2400V1080H0Z" fill="'
        + grad((0, '#E6C48A'), (1, '#7A5230'))
        + '"/>'
        + shape(
            'M-10 1090V560Q300 520 620 560Q790 600 850 740Q900 860 820 1090Z', grad((0, '#7A5A42'), (1, '#2A1A14')), 4
        )
        + shape(
            'M2410 1090V540Q2100 500 1820 560Q1660 610 1610 760Q1580 880 1680 1090Z',
            grad((0, '#7A5A42'), (1, '#2A1A14')),
            4,
        )
        + stakes(20, 700, 540, 570)
        + stakes(1740, 2390, 570, 530)
        + ''.join(
            f'<g transform="translate({x} {y}) rotate({a})">'
            + stroke('M0 60V-90', 24)
            + stroke('M0 60V-90', 16, '#8E5F3C')
            + '</g>'
            for x, y, a in [(800, 700, 62), (870, 860, 84), (1600, 720, -58), (1560, 880, -80)]
        )
        + ''.join(flag(x, 560, 330, '秦') for x in (180, 430))
        + '<g transform="translate(1950 600) rotate(58)">'
        + flag(0, 0, 330, '秦')
        + '</g>'
        + ''.join(
            use(run[i % 4], x, y, k, i > 2)
            for i, (x, y, k) in enumerate(
                [(1010, 740, 0.6), (1090, 752, 0.66), (1180, 744, 0.62), (1390, 750, 0.66), (1470, 742, 0.6)]
            )
        )
        + ''.join(
            use(sword if i == 2 else run[(i + 2) % 4], x, y, k)
            for i, (x, y, k) in enumerate([(920, 860, 1.15), (1060, 880, 1.2), (1500, 870, 1.2), (1640, 900, 1.25)])
        )
        + use(fallen, 620, 1040, 1.5)
        + use(fallen, 1900, 1050, 1.5, True)
        + flag(870, 900, 480, '赵')
        + shade(1290, 1020, 290, 20, 0.45)
        + at(
            1270,
            1014,
            1.9,
            still('general', 'run', 0.12, 'general,realm.zhao,zhao-kuo,horse.white,weapon.spear,red', '#D99A22'),
        )
        + arrows([(1130, 700, 200), (1400, 800, 160)], 1.2)
        + person(
            1800,
            1030,
            1.75,
            robe='#B9862A',
            legs='#4A3A2E',
            narrow=True,
            hat='cloth',
            cap='#E9E2D6',
            lean=16,
            feet=[(44, 0), (-44, -6, 26)],
            hip=(0, -104),
            arms=[(-10, 10), (30, 0)],
            mood='shout',
        )
        + person(
            1890,
            1036,
            1.75,
            robe='#8E5F2E',
            legs='#4A3A2E',
            narrow=True,
            hat='bun',
            beard=0.8,
            lean=22,
            tilt=14,
            feet=[(34, 0), (-34, 0)],
            hip=(0, -102),
            arms=[(70, 40), (160, 170)],
            mood='sad',
        )
    )


@scene('event-yique-won', 'Yique: the name of Bai Qi', edge=0.5)
def event_yique_won():
    men = [keep(still('infantry', 'idle', t, 'spear,red', '#2E2C33')) for t in (0, 0.4)]

    def lying(x, y, a, who, h=330):
        return f'<g transform="translate({x} {y}) rotate({a})">{flag(0, 0, h, who)}</g>'

    return (
        cover(grad((0, '#7A3A34'), (0.45, '#E08A4E'), (0.7, '#FBD79A')))
        + rays(1200, 470, '#FFE9B8', 0.2)
        + disc(1200, 450, 250, grad((0, '#F6E0A0'), (1, '#F0B060')))
        + shape('M-10 -10H330Q420 160 380 320Q460 480 430 760H-10Z', grad((0, '#4A3038'), (1, '#2A1A20')), 4)
        + shape('M2410 -10H2080Q1980 180 2020 340Q1940 520 1970 760H2410Z', grad((0, '#4A3038'), (1, '#2A1A20')), 4)
        + stroke(
            'M120 40Q200 240 160 420T260 740M300 120Q340 300 320 440M2260 60Q2190 280 2230 460T2130 740',
            5,
            '#8A5A5A',
            0.5,
        )
        + hills(231, 690, 120, 330, '#8E4A3E', '#D6935E', alpha=0.3, ink='#3A1A16')
        + '<path d="M0 700H2400V1080H0Z" fill="'
        + grad((0, '#C9824E'), (1, '#3A2020'))
        + '"/>'
        + ''.join(flag(x, 800, 470, '秦') for x in (520, 820, 1580, 1880))
        + ''.join('' if abs(i - 5) < 2 else use(men[i % 2], 380 + i * 164, 850, 1.15, i > 5) for i in range(11))
        + ''.join('' if i > 3 and i < 6 else use(men[(i + 1) % 2], 290 + i * 202, 940, 1.35, i > 4) for i in range(10))
        + shape(
            'M700 1090Q800 900 1010 850Q1200 800 1400 850Q1610 900 1720 1090Z', grad((0, '#6A4434'), (1, '#2A1614')), 4
        )
        + lying(760, 1020, -62, '韩')
        + lying(930, 980, 70, '魏', 300)
        + lying(1650, 1030, 62, '魏')
        + lying(1420, 1050, -76, '韩', 300)
        + shade(1200, 868, 190, 14, 0.5)
        + at(
            1190,
            866,
            1.72,
            still('general', 'spell', 0.62, 'general,realm.qin,bai-qi,horse.black,weapon.ji,red', '#2E2C33'),
        )
        + birds([(620, 240), (690, 214), (1760, 250), (1830, 226)], '#2A1416', 2)
    )


@scene('event-rebels', 'Zhuang Qiao raises his own flag in the south', edge=0.4)
def event_rebels():
    def karst(x, y, w, h, c):
        return (
            shape(
                f'M{n(x - w / 2)} {y}C{n(x - w * 0.46)} {n(y - h * 0.7)} {n(x - w * 0.3)} {y - h} {x} {y - h}'
                f'C{n(x + w * 0.34)} {y - h} {n(x + w * 0.44)} {n(y - h * 0.6)} {n(x + w / 2)} {y}Z',
                c,
                0,
            )
            + stroke(
                f'M{n(x - w / 2)} {y - 8}C{n(x - w * 0.46)} {n(y - h * 0.7)} {n(x - w * 0.3)} {y - h} {x} {y - h}'
                f'C{n(x + w * 0.34)} {y - h} {n(x + w * 0.44)} {n(y - h * 0.6)} {n(x + w / 2)} {y - 8}',
                3,
                '#1E3A38',
                0.6,
            )
            + stroke(
                f'M{n(x - w * 0.14)} {n(y - h * 0.86)}Q{n(x - w * 0.24)} {n(y - h * 0.5)} {n(x - w * 0.2)}'
                f' {n(y - h * 0.16)}M{n(x + w * 0.1)} {n(y - h * 0.8)}'
                f'Q{n(x + w * 0.2)} {n(y - h * 0.5)} {n(x + w * 0.14)} {n(y - h * 0.2)}',
                3,
                '#E0EAD4',
                0.3,
            )
        )

    def rebel(x, y, k, i, d=1):
        return person(
            x,
            y,
            k,
            facing=d,
            robe=('#7A4A34', '#5E6A4A', '#8E3A2A', '#6A5A44', '#4E5E5E')[i % 5],
            legs='bare' if i % 2 else '#4A3A2E',
            narrow=True,
            hat=('cloth', 'straw', 'bun')[i % 3],
            cap='#B72C1B',
            beard=i % 3 * 0.6,
            arms=[(-30, -82), (60, 10)],
            tool=pike(130)
            if i % 2
            else at(
                0,
                0,
                1,
                stroke('M0 40V-150', 7)
                + stroke('M0 40V-150', 4, '#A5713F')
                + shape('M-26 -148H26V-160H-26ZM-24 -160V-190M0 -160V-194M24 -160V-190', '#8A8F88', 2.4)
                + stroke('M-22 -160V-190M0 -160V-194M22 -160V-190', 5),
            ),
            mood='shout',
        )

    return (
        cover(grad((0, '#4E7A7A'), (0.5, '#B9CFA9'), (0.75, '#F0E6B8')))
        + disc(1700, 330, 120, '#E8643C', 0.9)
        + ''.join(
            karst(x, y, w, h, grad((0, '#6E9A8C'), (1, '#C4D4AC')))
            for x, y, w, h in [
                (200, 700, 330, 470),
                (560, 690, 260, 330),
                (900, 700, 300, 400),
                (1420, 690, 280, 360),
                (1840, 700, 330, 500),
                (2200, 700, 340, 420),
            ]
        )
        + mist(560, 0.6)
        + ''.join(
            karst(x, y, w, h, grad((0, '#3E6E62'), (1, '#9AB88E')))
            for x, y, w, h in [(40, 760, 330, 330), (1150, 760, 330, 240), (2020, 770, 380, 330)]
        )
        + mist(640, 0.45)
        + '<path d="M0 750H2400V1080H0Z" fill="'
        + grad((0, '#A9C4A8'), (1, '#3A6A68'))
        + '"/>'
        + stroke(
            ''.join(f'M{i * 337 % 2300} {770 + i * 71 % 120}q46 -12 100 0t100 0' for i in range(30)),
            3.4,
            '#F0F6E4',
            0.5,
        )
        + ''.join(
            at(
                x,
                y,
                k,
                shape(
                    'M-200 -40Q-170 20 -90 24H190Q270 16 320 -60Q230 -14 110 -12H-60Q-150 -14 -200 -40Z', '#4A3424', 3.4
                )
                + ''.join(
                    actor(
                        a,
                        -8,
                        0.8,
                        robe=('#7A4A34', '#5E6A4A', '#8E3A2A')[i],
                        legs='#3A2A22',
                        narrow=True,
                        hat='straw',
                        lean=14,
                        arms=[(30, 20), (40, 30)],
                        tool=stroke('M-20 -60L30 110', 6, '#8E5F3C'),
                    )
                    for i, a in enumerate((-90, 0, 90))
                ),
            )
            for x, y, k in [(420, 800, 0.62), (2010, 806, 0.66)]
        )
        + shape('M-10 900Q500 840 1100 860Q1800 830 2410 900V1090H-10Z', grad((0, '#6E8A54'), (1, '#26382A')), 4)
        + grass(243, 130, 880, 1060, '#3E5A34', 0.8)
        + at(
            1330,
            880,
            1,
            stroke('M0 60V-700', 20)
            + stroke('M0 60V-700', 13, '#A5713F')
            + flying(8, -690, 1.15, '#B72C1B')
            + '<text x="216" y="-500" font-family="\'LXGW WenKai\'" font-weight="bold" font-size="170"'
            + ' text-anchor="middle" fill="#FFF1D8">庄</text>',
        )
        + shade(1180, 990, 180, 16, 0.45)
        + actor(
            1180,
            988,
            2.7,
            person='庄蹻',
            robe='#8E2F22',
            trim='#D9A33A',
            belt='#26222A',
            legs='#3A2E2A',
            armour='#D9A33A',
            narrow=True,
            lean=-4,
            tilt=-8,
            feet=[(50, 0), (-44, 0)],
            hip=(0, -108),
            arms=[(10, -4, 1.02), (-70, -64, 1)],
            mood='shout',
            wind=0.4,
            tool2='<g transform="rotate(-66)">'
            + shape('M0 -6H104L120 0L104 6H0Z', '#E4E9E2', 2.4)
            + shape('M-10 -12H0V12H-10Z', C.bronze2, 2.2)
            + '</g>',
        )
        + ''.join(
            rebel(x, y, k, i)
            for x, y, k, i in [(180, 980, 1.6, 0), (390, 1000, 1.7, 1), (610, 985, 1.65, 2), (830, 1010, 1.7, 3)]
        )
        + ''.join(
            rebel(x, y, k, i, -1) for x, y, k, i in [(1850, 985, 1.65, 1), (2040, 1000, 1.7, 0), (2250, 985, 1.6, 2)]
        )
    )


@scene('event-thorn-gate', 'The Thorn Gate: they wait for Lord Chunshen', edge=0.6)
def event_thorn_gate():
    return (
        cover(grad((0, '#141A2E'), (0.6, '#3A3A52'), (1, '#5A4A4E')))
        + stars(251, 110, 330)
        + disc(420, 210, 92, '#F0E6C8')
        + glow(420, 210, 330, 300, '#F0E6C8', 0.4)
        + shape('M-10 330H2410V830H-10Z', grad((0, '#5A3A44'), (1, '#2E2230')), 4)
        + stroke('M0 430H2400M0 530H2400M0 630H2400M0 730H2400', 3, '#1E1620', 0.5)
        + ''.join(shape(f'M{i * 96 - 10} 334V282H{i * 96 + 46}V334Z', '#5A3A44', 3.4) for i in range(26))
        + hall(1280, 300, 700, 270, line=3.6, columns=9, tiles='#1E2438', posts='#6A2426', lit='#8A4A34')
        + '<path d="M0 826H2400V1080H0Z" fill="'
        + grad((0, '#5A4A54'), (1, '#15111A'))
        + '"/>'
        + shape('M1010 830V420H1550V830Z', '#0C0A12', 5)
        + glow(1280, 720, 330, 260, '#F09A4A', 0.45)
        + shape('M1010 830V420L900 380V900Z', '#6E2A24', 4)
        + shape('M1550 830V420L1660 380V900Z', '#6E2A24', 4)
        + ''.join(
            ''.join(
                disc(930 + i * 46, 470 + j * 104, 9, C.bronze2) + disc(1584 + i * 46, 470 + j * 104, 9, C.bronze2)
                for i in range(2)
            )
            for j in range(4)
        )
        + '<path d="M1010 832H1550L1700 1080H860Z" fill="#F0A050" fill-opacity=".22"/>'
        + ''.join(
            person(
                x,
                y,
                k,
                facing=-1,
                robe='#1E1A24',
                trim='#3A3444',
                belt='#7E241B',
                legs='#17131C',
                narrow=True,
                hat='cloth',
                cap='#2A2430',
                lean=18,
                tilt=4,
                feet=[(48, 0), (-40, 0)],
                hip=(0, -98),
                arms=[[(30, -30), (50, -50), (20, -20)][i], (70, 20)],
                mood='angry',
                tool=f'<g transform="rotate({-40 + i * 14})">'
                + shape('M0 -5H64L78 0L64 5H0Z', '#E4E9E2', 2.2)
                + shape('M-8 -10H0V10H-8Z', C.bronze2, 2)
                + '</g>',
            )
            for i, (x, y, k) in enumerate([(1770, 930, 1.9), (1960, 960, 2.05), (2170, 990, 2.2)])
        )
        + at(330, 1010, 1.4, still('chariot', 'idle', 0.3, 'strategist,horse.white,weapon.fan,chariot,red', '#B72C1B'))
        + shade(980, 1000, 170, 16, 0.5)
        + actor(
            980,
            998,
            2.5,
            person='春申君',
            robe='#EDE6D6',
            trim='#B72C1B',
            belt='#5A4A44',
            lean=8,
            tilt=10,
            feet=[(42, 0), (-38, -4, 20)],
            hip=(0, -108),
            arms=[(62, -10), (70, 0)],
            mood='sad',
            wind=0.35,
        )
        + person(
            780, 975, 1.6, robe='#5E6E62', hat='bun', beard=0.7, lean=10, arms=[(0, -10, 1.05), (60, 20)], mood='shout'
        )
    )
