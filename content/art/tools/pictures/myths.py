"""The war of the challenge, two thousand years before the others."""
import math
import sys

from actors import actor
from canvas import UNDYED, cover, glow, grad, keep, scene, use
from common import ART, C, mix, n, polygon
from painting import at, grass, hills, shade, waves
from people import man
from props import mist, person, rain, smoke
from stills import still
from things import INK, banner, cloud, flame, shape, stroke

sys.path.append(str(ART / 'tools/effects'))
import dragons

SCALES = '#1F4A48', '#3F8573', '#86C2A4', '#E9C878', '#FFF3CC'


def through(points, steps=10):
    """Many points of the curve through these."""
    padded = [points[0], *points, points[-1]]
    curve = []
    for a, b, c, d in zip(padded, padded[1:], padded[2:], padded[3:]):
        for t in (i / steps for i in range(steps)):
            curve.append(
                tuple(
                    b[i]
                    + t * (c[i] - a[i]) / 2
                    + t * t * (a[i] - 2.5 * b[i] + 2 * c[i] - d[i] / 2)
                    + t**3 * (1.5 * (b[i] - c[i]) + (d[i] - a[i]) / 2)
                    for i in (0, 1)
                )
            )
    return curve + [points[-1]]


def feather(x, y, angle, length, width, colour):
    """From its root outward."""
    return (
        f'<g transform="translate({n(x)} {n(y)}) rotate({n(angle)})">'
        + shape(
            f'M0 {n(-width * 0.4)}C{n(length * 0.4)} {n(-width)} {n(length * 0.85)} {n(-width * 0.8)} {n(length)} 0'
            f'C{n(length * 0.8)} {n(width * 0.7)} {n(length * 0.3)} {n(width * 0.6)} 0 {n(width * 0.4)}Z',
            colour,
            3.4,
        )
        + stroke(
            f'M{n(length * 0.1)} 0Q{n(length * 0.6)} {n(-width * 0.2)} {n(length * 0.9)} 0', 2.2, mix(colour, INK, 0.4)
        )
        + '</g>'
    )


def wing(x, y, size, turn, tones, flip=False):
    """Raised; its shoulder is at (x, y)."""
    bone = through([(0, 0), (60, -120), (40, -250), (150, -330), (290, -350)], 8)
    rows = ''
    for length, width, colour in ((330, 34, tones[0]), (215, 30, tones[1]), (110, 24, tones[2])):
        count = 15
        for i in range(count):
            t = i / (count - 1)
            px, py = bone[round(t * (len(bone) - 1))]
            rows += feather(px, py, 100 - 112 * t**1.25, length * (0.62 + 0.5 * t), width, colour)
    arm = stroke(polygon(bone), 30) + stroke(polygon(bone), 22, tones[3])
    return (
        f'<g transform="translate({x} {y}) rotate({turn}) scale({n(-size if flip else size, 2)} {n(size, 2)})">'
        f'{rows}{arm}</g>'
    )


@scene('event-yinglong', 'Zhuolu: the winged dragon bends down from the clouds', edge=0.5)
def event_yinglong():
    spine = through(
        [(40, 60), (250, 330), (560, 520), (860, 470), (1080, 350), (1290, 330), (1430, 420), (1530, 520)], 7
    )
    ribs = dragons.sides(spine, lambda u: 14 + 52 * math.sin(math.pi * min(1, 0.12 + u * 0.78)))
    x, y, _, _, angle, _ = ribs[-1]
    shoulder = ribs[len(ribs) * 6 // 10]
    far = [mix(tone, '#24404A', 0.35) for tone in ('#3F7D6B', '#7DB9A2', '#E0C07A', '#2F6A60')]
    near = ['#3F8573', '#9ACBAE', '#F0D690', '#357363']
    return (
        cover(grad((0, '#26343F'), (0.5, '#5E7F86'), (0.8, '#B9C7AE')))
        + glow(1330, 330, 900, 560, '#F6EDC4', 0.75)
        + hills(33, 640, 240, 320, '#4E6A70', '#8FA59A', alpha=0.5)
        + waves(690, 70, 260, '#6E9499', '#C9DAD4', 60)
        + wing(shoulder[0] + 110, shoulder[1] - 10, 0.86, 12, far, True)
        + dragons.hip(ribs, len(ribs) * 7 // 10, 40, 10, SCALES, False)
        + at(*ribs[len(ribs) * 14 // 20][:2], 1.6, dragons.leg(0, 36, -14, 0, SCALES))
        + at(*ribs[len(ribs) * 7 // 20][:2], 1.6, dragons.leg(0, 36, 20, 0, SCALES))
        + dragons.trunk(ribs, 2, SCALES)
        + wing(shoulder[0] + 10, shoulder[1] + 10, 1.05, -24, near, True)
        + dragons.at(dragons.head(2, 12, SCALES), x, y, 1.4, angle * 0.5)
        + ''.join(
            cloud(a, b, k, '#5A6A72', '#33434C', 0.97)
            for a, b, k in [(60, 130, 2.9), (420, 30, 2.4), (1500, 10, 2.2), (1850, 40, 2.6), (2300, 90, 3)]
        )
        + waves(850, 100, 360, '#356772', '#A9CBCB', 150)
        + waves(980, 110, 420, '#244E5A', '#8FB9BB', 40)
        + shape(
            'M1700 1090Q1730 960 1840 930Q1900 880 2010 890Q2200 850 2410 880V1090Z',
            grad((0, '#6A7468'), (1, '#2A3230')),
            4,
        )
        + grass(71, 60, 900, 1060, '#4E5E4A', 0)
        + person(
            2010,
            930,
            1.75,
            facing=-1,
            hat='crown',
            beard=1.6,
            robe='#C9A04A',
            trim=C.silk1,
            lean=-6,
            tilt=-16,
            arms=[(10, -16, 1.02), (60, 20)],
            mood='proud',
            wind=0.4,
        )
        + ''.join(
            person(
                x,
                y,
                1.6,
                facing=-1,
                robe=UNDYED,
                legs='#4A3A2E',
                armour='#8A7A5A',
                narrow=True,
                hat='helm',
                tilt=tilt,
                arms=[arm, (70, 20)],
                mood=mood,
            )
            for x, y, tilt, arm, mood in [(2190, 950, -14, (60, 10), 'calm'), (2310, 960, -10, (-60, -84), 'shout')]
        )
        + rain(64, 160)
    )


def watchtower(x, y, size, flip=False):
    """One of the two stone piers of a gate, 620 high."""
    stone, dark, light = '#9A9C8C', '#6E7268', '#C4C4AE'
    courses = ''.join(f'M{n(-92 + i * 3)} {-66 - i * 66}H{n(92 - i * 3)}' for i in range(1, 6))
    joints = ''.join(
        f'M{n(-50 + (i % 2) * 38 + j * 62)} {-66 - i * 66}v-66' for i in range(6) for j in range(2 if i % 2 else 3)
    )
    beast = 'M-40 -196q8 -52 48 -48q40 6 30 44q-8 26 -34 18q-20 -10 -6 -26M-40 -196q-4 26 16 30'
    return at(
        x,
        y,
        size,
        shape('M-130 0V-40H130V0ZM-110 -40V-68H110V-40Z', dark, 3.4)
        + shape('M-94 -66L-74 -470H74L94 -66Z', stone, 3.4)
        + f'<path d="M-93 -67L-73 -469H-34L-46 -67Z" fill="{dark}" fill-opacity=".55"/>'
        + stroke(courses + joints, 2.2, dark)
        + stroke(beast, 7, dark)
        + stroke(beast, 3, light, 0.8)
        + shape('M-96 -470H96V-500H-96ZM-84 -500L-98 -548H98L84 -500Z', light, 3.2)
        + stroke('M-60 -500L-68 -546M-20 -500L-24 -546M20 -500L24 -546M60 -500L68 -546', 3, dark)
        + shape('M-150 -540Q-80 -566 -50 -624H50Q80 -566 150 -540L140 -528H-140Z', dark, 3.4)
        + stroke(
            'M-40 -620Q-64 -566 -116 -540M-14 -620L-40 -536M14 -620L40 -536M40 -620Q64 -566 116 -540', 2.4, light, 0.6
        )
        + shape('M-60 -640H60V-622H-60Z', stone, 3),
        flip,
    )


def hut(x, y, size, thatch='#8A7444'):
    straws = ''.join(f'M{n(i * 3.2)} -226L{i * 15} {n(-70 + abs(i) * 1.4)}' for i in range(-9, 10))
    return at(
        x,
        y,
        size,
        shape('M-110 0V-84H110V0Z', '#A98A5E', 3)
        + shape('M-26 0V-66Q0 -84 26 -66V0Z', '#2A1B14', 2.6)
        + shape('M-156 -56Q-60 -150 -16 -232H16Q60 -150 156 -56Q80 -78 0 -78Q-80 -78 -156 -56Z', thatch, 3.2)
        + stroke(straws, 2, mix(thatch, INK, 0.45), 0.8)
        + stroke('M-10 -226L-22 -262M10 -226L22 -262', 6, '#5A4030'),
    )


def bears_banner(x, y, height):
    """The sign of Youxiong, those who have the bear: the marks of its claws."""
    claws = ''.join(
        shape(f'M{82 + i * 32} {-386 + abs(i - 1.5) * 13}q4 76 -50 132q2 -76 50 -132Z', '#5A2A1A', 0) for i in range(4)
    )
    return at(x, y, height / 430, banner(0, 0, 430, '#D9A84A', '', width=210) + claws)


@scene('event-zhuolu', 'Zhuolu: the fog clears before the stone gate', edge=0.5)
def event_zhuolu():
    men = [keep(still('infantry', 'idle', t, 'spear,red', UNDYED)) for t in (0, 0.4)]

    def warrior(x, y, size, i, **looks):
        return person(
            x,
            y,
            size,
            **dict(
                facing=-1,
                robe=('#7A5A3A', '#8A6A44', '#6A4A34')[i % 3],
                trim='#C9A878',
                legs='bare',
                narrow=True,
                hat='loose',
                beard=i % 2,
                mood='calm',
            )
            | looks,
        )

    return (
        cover(grad((0, '#3E5260'), (0.45, '#8FA09A'), (0.7, '#E4D3A4')))
        + glow(660, 520, 760, 560, '#FFF0C4', 0.8)
        + hills(311, 640, 260, 330, '#62787A', '#B4B89C', alpha=0.4)
        + mist(560, 0.5)
        + '<path d="M0 690Q1200 640 2400 690V1080H0Z" fill="'
        + grad((0, '#B0A878'), (1, '#4A4632'))
        + '"/>'
        + mist(640, 0.5)
        + glow(660, 560, 300, 380, '#FFF6D0', 0.9)
        + ''.join(
            use(men[i % 2], x, y, k)
            for i, (x, y, k) in enumerate([(600, 716, 0.7), (700, 722, 0.74), (640, 750, 0.86)])
        )
        + mist(680, 0.55)
        + mist(775, 0.62)
        + shade(400, 802, 170, 16, 0.3)
        + shade(860, 802, 170, 16, 0.3)
        + watchtower(400, 800, 1)
        + watchtower(860, 800, 1, True)
        + glow(860, 480, 150, 150, '#FFE9A0', 0.9)
        + shape('M836 420H884V532Q860 548 836 532Z', '#E0B04A', 3.2)
        + stroke('M850 442H870V462H850ZM848 484H872M848 504H872', 3, '#5E4424')
        + use(men[0], 560, 840, 1.15)
        + use(men[1], 760, 850, 1.2)
        + hut(1640, 800, 0.85)
        + hut(2270, 810, 1)
        + bears_banner(1770, 850, 560)
        + hut(1990, 830, 1.15, '#967E4A')
        + grass(313, 120, 800, 1060, '#6A6A44', 0.8)
        + smoke(2010, 900, 0.8, '#E8E0CC', 0.4)
        + glow(2010, 900, 200, 110, '#F39A35', 0.45)
        + stroke('M1960 920L2056 896M2060 920L1964 896', 16)
        + stroke('M1960 920L2056 896M2060 920L1964 896', 10, '#5A3A2A')
        + flame(2008, 900, 0.9)
        + warrior(2170, 930, 1.5, 0, kneel=True, hip=(0, -56), lean=16, tilt=14, arms=[(60, 20), (66, 24)], mood='sad')
        + warrior(
            1850,
            930,
            1.5,
            1,
            facing=1,
            kneel=True,
            hip=(0, -56),
            lean=10,
            tilt=6,
            arms=[(60, 20), (66, 24)],
            mood='shut',
        )
        + warrior(
            2300,
            990,
            1.75,
            2,
            arms=[(40, -60), (70, 20)],
            tool=stroke('M0 110V-190', 9)
            + stroke('M0 110V-190', 5, '#A5713F')
            + shape('M-8 -186L0 -236L8 -186Z', '#8E948C', 2.4),
        )
        + shade(1420, 1000, 170, 16, 0.4)
        + actor(
            1420,
            998,
            2.35,
            facing=-1,
            person='风后',
            robe='#A98240',
            trim=C.silk1,
            belt='#5A3A2A',
            lean=16,
            tilt=4,
            arms=[(34, -12), (44, -4)],
            mood='calm',
        )
        + man(1010, 1010, 2.7, pose='back', robe='#7E241B', trim=C.bronze2, hat='helm')
    )
