"""The shots of the film at the start."""
import math

from canvas import W, cover, glow, grad, keep, layer, rect, use
from common import C, Chance, FONTS, FORCE, mix, n, smooth, text
from painting import at, birds, disc, grass, hills, shade, stars
from people import man
from props import embers, mist, rays, smoke, tree
from stills import still
from things import cloud, hall, shape, stroke, wall


def film(name, title, start, end):
    """A shot: its camera goes from one place to the other, in units from the picture's middle, with its zoom."""
    way = ' '.join(map(str, (*start, *end)))

    def whole(draw):
        planes = '\n'.join(draw())
        return f'<g data-camera="{way}">\n{planes}\n</g>'

    return lambda draw: layer(f'film-{name}', title)(lambda: whole(draw))


def plane(depth, body, **o):
    """What lies deep moves little with the camera.

    drift: its own way; cycle: frames that each of its drawings is shown; comes: as in logo.py.
    """
    return f'<g data-depth="{depth}"' + ''.join(f' data-{key}="{value}"' for key, value in o.items()) + f'>{body}</g>'


def moving(depth, count, draw, **o):
    return plane(depth, ''.join(f'<g>{draw(i / count, i)}</g>' for i in range(count)), **dict(cycle=2) | o)


def words(s, x=1200, first=16):
    return plane(
        0,
        text(
            s,
            x,
            938,
            60,
            C.silk0,
            anchor='middle',
            weight='bold',
            font=FONTS.title,
            spacing=10,
            more=' paint-order="stroke" stroke="#1A100C" stroke-width="9" stroke-linejoin="round"',
        ),
        comes=f'{first} {first + 14} 0 14',
    )


def dusk():
    return plane(0, rect(0, 760, W, 320, grad((0, '#120C0A', 0), (1, '#120C0A', 0.8))))


def waving(x, y, h, who, phase):
    """A banner in the wind; phase: 0 to 1."""
    w = h * 0.37
    fh = h * 0.54
    top = y - h * 0.98
    c = FORCE[who].colour
    t = FORCE[who].letters

    def lift(u):
        return h * 0.035 * u**0.7 * math.sin((u * 1.15 - phase) * 2 * math.pi) - h * 0.02 * u

    def edge(v, k=8):
        return [(x + w * i / k * (1 - 0.03 * math.cos(phase * 6.28)), top + v + lift(i / k)) for i in range(k + 1)]

    low = [(a, b - fh * 0.2 * (1 - abs(i - 4) / 4)) for i, (a, b) in enumerate(edge(fh))][::-1]

    def fold(u):
        return (
            f'M{n(x + w * u)} {n(top + lift(u) + 4)}Q{n(x + w * (u + 0.05))} {n(top + fh * 0.4 + lift(u))}'
            f' {n(x + w * u)} {n(top + fh * 0.78 + lift(u))}'
        )

    slope = math.atan2(lift(0.6) - lift(0.4), w * 0.2) * 57.3
    return (
        stroke(f'M{x} {y}V{n(y - h)}', h * 0.022 + 2)
        + stroke(f'M{x} {y}V{n(y - h)}', h * 0.012 + 0.6, '#A5713F')
        + shape(f'M{x - 5} {n(y - h)}l5 {n(-h * 0.08)} 5 {n(h * 0.08)}z', C.bronze3, 1.6)
        + shape(smooth(edge(0)) + smooth(low).replace('M', 'L', 1) + 'Z', c, h * 0.007 + 1)
        + stroke(
            ''.join(fold((u + phase) % 1 * 0.9 + 0.05) for u in (0.22, 0.48, 0.76)),
            h * 0.016,
            mix(c, '#FFF0D0', 0.35),
            0.3,
        )
        + f'<g transform="translate({n(x + w * 0.5)} {n(top + fh * 0.56 + lift(0.5))}) skewY({n(slope)})">'
        + text(who, 0, 0, n(w * 0.7), t, anchor='middle', weight='bold', font=FONTS.title)
        + '</g>'
    )


def stride(figure, seconds, count, skins, colour):
    """Poses of one stride, to be used often."""
    return [keep(still(figure, 'run', n(seconds * i / count, 3), skins, colour)) for i in range(count)]


@film('1-banners', 'Seven realms', (0, -46, 1.34), (0, 0, 1.02))
def shot_1_banners():
    spearman = keep(still('infantry', 'idle', 0.4, 'spear,red', '#3A2420'))
    realms = [*'燕齐赵秦魏韩楚']

    def far(i, k):
        return abs(i - 3) * k

    return [
        plane(
            0.1,
            cover(grad((0, '#B9583E'), (0.4, '#F0A868'), (0.72, '#FBE6B4')))
            + rays(1200, 620, '#FFF3CC', 0.26)
            + glow(1200, 620, 760, 520, '#FFF0C0', 0.8)
            + disc(1200, 600, 190, '#D9482F'),
        ),
        plane(
            0.2,
            cloud(560, 250, 1.5, '#FBE3C0', '#D89A6A', 0.9)
            + cloud(1840, 200, 1.7, '#FBE3C0', '#D89A6A', 0.9)
            + cloud(1330, 130, 0.9, '#FBE3C0', '#D89A6A', 0.8),
            drift='60 0',
        ),
        plane(0.3, hills(19, 740, 210, 340, '#A88A86', '#F0CFA0', alpha=0.35)),
        plane(0.5, hills(43, 800, 150, 300, '#7E6A66', '#D9A878', alpha=0.4) + mist(740, 0.5, '#FBE6C4')),
        plane(
            0.85,
            '<path d="M0 850Q1200 770 2400 850V1080H0Z" fill="'
            + grad((0, '#9A6A44'), (1, '#2E1C18'))
            + '"/>'
            + grass(5, 170, 830, 1000, '#5A3A28', 0.8),
        ),
        moving(
            1,
            12,
            lambda phase, _: ''.join(
                waving(1160 + (i - 3) * 206, 900 - far(i, 10), 600 - far(i, 34), who, (phase + i * 0.29) % 1)
                for i, who in enumerate(realms)
            ),
            cycle=3,
        ),
        plane(1.3, ''.join(use(spearman, 60 + i * 96, 1218 + i * 37 % 40, 1.7) for i in range(25))),
        dusk(),
        words('周室既微　七国并立'),
    ]


@film('2-march', 'An army on the march', (-165, 0, 1.04), (165, 0, 1.04))
def shot_2_march():
    foot = stride('infantry', 0.6, 9, 'spear,red', '#2E2C33')
    horse = stride('general', 0.52, 8, 'general,horse.black,weapon.ji,red', '#2E2C33')

    def small(phase, i, x, y, k):
        return use(foot[(i + x * 7) % 9], x, y, k)

    def dust(seed, y, k):
        q = Chance(seed)
        return ''.join(
            glow(i * 160 + q.between(-40, 40), y + q.between(-20, 20), 190 * k, 62 * k, '#E9C08A', 0.5)
            for i in range(16)
        )

    return [
        plane(
            0.08,
            cover(grad((0, '#4A3A52'), (0.4, '#B9604A'), (0.66, '#F6B46A')))
            + glow(1560, 600, 900, 460, '#FFD890', 0.8)
            + disc(1560, 590, 230, '#F6D79A'),
        ),
        plane(
            0.2,
            hills(71, 690, 190, 360, '#8A5A5A', '#E09A66', alpha=0.3)
            + birds([(900, 240), (980, 210), (1060, 246), (1130, 226)], '#3A2430', 1.6),
        ),
        moving(
            0.45,
            9,
            lambda phase, i: '<path d="M0 730Q700 690 1300 716T2400 700V1080H0Z" fill="'
            + grad((0, '#7A4A44'), (1, '#5A3430'))
            + '"/>'
            + ''.join(small(phase, i, 20 + j * 54, 720 - math.sin(j / 6) * 10, 0.42) for j in range(44))
            + ''.join(waving(150 + j * 400, 722, 150, '秦', (phase + j * 0.3) % 1) for j in range(6)),
            cycle=3,
            drift='160 0',
        ),
        plane(
            0.9,
            '<path d="M0 820Q900 780 1500 812T2400 800V1080H0Z" fill="'
            + grad((0, '#A8683E'), (1, '#2A1816'))
            + '"/>'
            + grass(23, 200, 830, 1060, '#4A2A20', 0.8),
        ),
        moving(
            1,
            9,
            lambda phase, i: ''.join(small(phase, i + j * 4, 30 + j * 128, 872 + j % 2 * 8, 1.45) for j in range(14))
            + ''.join(waving(x, 880, 560, '秦', (phase + j * 0.4) % 1) for j, x in enumerate((340, 880))),
            cycle=3,
            drift='600 0',
        ),
        moving(1, 8, lambda phase, i: shade(1730, 900, 190, 16, 0.4) + use(horse[i], 1730, 896, 1.75), drift='600 0'),
        moving(
            1.15,
            9,
            lambda phase, i: ''.join(
                small(phase, i + j * 5 + 2, 90 + j * 150, 1010 + j % 2 * 10, 1.9) for j in range(14)
            ),
            cycle=3,
            drift='660 0',
        ),
        plane(1.3, dust(8, 1010, 1.2), drift='-120 0'),
        dusk(),
        words('兵车千乘　岁无宁日'),
    ]


@film('3-fire', 'A city on fire', (0, -10, 1.04), (0, -34, 1.2))
def shot_3_fire():
    def tongues(x, y, k, seed):
        def burning(phase):
            """Each flame breathes at its own time."""
            q = Chance(seed)
            beats = [q() for _ in range(5)]

            def tongue(w, h, c, late):
                def lick(i):
                    a = (i - 2) * w * 0.36
                    beat = math.sin((phase + beats[i] + late) * 6.283)
                    t = h * (0.78 + 0.2 * beat) * (1 - abs(i - 2) * 0.15)
                    s = w * 0.08 * math.cos((phase + beats[i]) * 6.283)
                    return (
                        f'M{n(a - w * 0.27)} 50C{n(a - w * 0.38)} {n(-t * 0.3)} {n(a - w * 0.02 + s)} {n(-t * 0.5)}'
                        f' {n(a - w * 0.06 + s * 2)} {n(-t)}C{n(a + w * 0.2 + s)} {n(-t * 0.6)} {n(a + w * 0.38)}'
                        f' {n(-t * 0.3)} {n(a + w * 0.27)} 50Z'
                    )

                return '<path d="' + ''.join(lick(i) for i in range(5)) + f'" fill="{c}"/>'

            return at(
                x,
                y,
                k,
                tongue(150, 260, '#D9482A', 0) + tongue(116, 180, '#F39A35', 0.2) + tongue(78, 104, '#FFE08A', 0.4),
            )

        return burning

    fires = [
        tongues(*f)
        for f in [
            (560, 480, 1.5, 3),
            (760, 440, 1.4, 9),
            (980, 350, 1.7, 4),
            (1200, 290, 1.9, 5),
            (1430, 350, 1.7, 6),
            (1640, 440, 1.5, 7),
            (1850, 490, 1.5, 8),
        ]
    ]
    men = stride('infantry', 0.6, 9, 'spear,red', '#2A1618')
    burning = dict(line=3, tiles='#1E141C', posts='#5A1F1C', lit='#FFB04A')
    return [
        plane(
            0.1,
            cover(grad((0, '#140F1E'), (0.34, '#4E1E26'), (0.6, '#C9562E'), (0.74, '#FFB45A')))
            + stars(31, 80, 240)
            + glow(1200, 560, 1200, 520, '#FF8A3A', 0.7),
        ),
        plane(
            0.3,
            ''.join(
                smoke(x, y, k, '#140E16', 0.55)
                for x, y, k in [(700, 480, 1.7), (1080, 380, 1.6), (1500, 420, 2), (1880, 500, 1.5), (400, 540, 1.4)]
            ),
            drift='50 -110',
        ),
        moving(0.7, 10, lambda phase, _: ''.join(f(phase) for f in fires), cycle=3),
        plane(
            0.7,
            ''.join(
                hall(x, y, w, w * 0.62, **burning | dict(columns=6))
                for x, y, w in [(560, 570, 320), (1850, 570, 340), (850, 530, 300), (1560, 530, 320)]
            )
            + hall(1200, 520, 560, 350, **burning | dict(line=3.4, columns=9))
            + wall(1200, 770, 2040, 230, line=3.4, merlons=46, gate=0.08, colour='#5E3A34')
            + glow(1200, 710, 190, 140, '#FFB04A', 0.85)
            + rect(0, 768, W, 312, '#A8542E'),
        ),
        plane(
            1,
            '<path d="M0 762H2400V1080H0Z" fill="'
            + grad((0, '#A8542E'), (0.35, '#4E2A22'), (1, '#140C0E'))
            + '"/>'
            + stroke('M1130 774Q1040 880 860 1080M1270 774Q1340 880 1480 1080', 4, '#1A1010', 0.4),
        ),
        moving(
            1.1,
            9,
            lambda phase, i: ''.join(
                use(men[(i + j * 2) % 9], x, y, k, True)
                for j, (x, y, k) in enumerate(
                    [(700, 850, 1), (800, 866, 1.06), (610, 872, 1.1), (910, 856, 1), (500, 880, 1.12)]
                )
            ),
            cycle=3,
            drift='-130 30',
        ),
        plane(
            1.1,
            shade(1790, 990, 170, 16, 0.5)
            + at(1790, 985, 1.5, still('general', 'idle', 0.4, 'general,horse.black,weapon.ji,red', '#2A1618'), True),
        ),
        plane(1.5, embers(44, 150, 100, 2300, 100, 1060), drift='120 -420'),
        plane(1.8, embers(45, 50, 100, 2300, 300, 1060), drift='-90 -640'),
        dusk(),
        words('百年名城　一炬成灰'),
    ]


@film('4-king', 'A king alone on his terrace', (0, 40, 1.32), (0, 0, 1.02))
def shot_4_king():
    q = Chance(12)
    lights = ''.join(
        disc(q.between(500, 1900), 690 + q.between(0, 70), q.between(1.6, 3.6), '#FFD27A', q.between(0.5, 1))
        for _ in range(70)
    )

    def post(x):
        return (
            shape(f'M{x - 20} 900V780H{x + 20}V900Z', '#8A8296', 3.4)
            + shape(f'M{x - 27} 782V764H{x + 27}V782Z', '#A8A0B0', 3.4)
            + shape(f'M{x - 18} 764Q{x - 26} 734 {x} 722Q{x + 26} 734 {x + 18} 764Z', '#8A8296', 3.4)
        )

    def slab(x):
        return shape(f'M{x - 70} 880V828H{x + 70}V880Z', '#5E586E', 3) + stroke(
            f'M{x - 44} 866v-24h30v14h-14M{x + 44} 866v-24h-30v14h14', 4, '#8A8296', 0.8
        )

    return [
        plane(
            0.06,
            cover(grad((0, '#0E1226'), (0.45, '#2E3A5E'), (0.66, '#8A7E92'), (0.76, '#D9A890')))
            + stars(7, 150, 520)
            + glow(1200, 390, 620, 520, '#F6ECD0', 0.55)
            + disc(1200, 390, 210, '#F6ECD0')
            + disc(1140, 340, 34, '#E0D2B0', 0.6)
            + disc(1270, 440, 52, '#E0D2B0', 0.5),
        ),
        plane(
            0.16,
            cloud(520, 330, 1.5, '#6A6E8E', '#8A8EAA', 0.8)
            + cloud(1790, 250, 1.7, '#6A6E8E', '#8A8EAA', 0.8)
            + cloud(1420, 520, 1.1, '#7E7E9A', '#9A9AB2', 0.8),
            drift='110 0',
        ),
        plane(0.25, hills(15, 690, 190, 340, '#3E4664', '#8E86A0', alpha=0.35, ink='#1A1E34')),
        plane(
            0.4,
            hills(88, 760, 110, 300, '#2A3048', '#4E5068', alpha=0.4, ink='#12162A')
            + lights
            + mist(700, 0.28, '#C9C0D0'),
        ),
        plane(
            1,
            rect(0, 892, W, 188, grad((0, '#6E687E'), (1, '#1C1A28')))
            + stroke(
                ''.join(f'M{1200 + (i - 12) * 110} 900L{1200 + (i - 12) * 190} 1080' for i in range(25))
                + 'M0 930H2400M0 990H2400',
                2.6,
                '#1A1828',
                0.5,
            )
            + shape('M0 796H2400V816H0ZM0 816H2400V896H0Z', '#7A7488', 3.4)
            + ''.join(slab(100 + i * 200) + post(i * 200) for i in range(12)),
        ),
        moving(1, 10, lambda phase, _: shade(1200, 1000, 150, 18, 0.5) + king(1200, 1000, 2.5, phase), cycle=4),
        plane(
            1.5,
            tree(90, 1130, 2, 5, '#0E101C', deep=5)
            + '<g transform="translate(2400 0) scale(-1 1)">'
            + tree(60, 1140, 2.1, 11, '#0E101C', deep=5)
            + '</g>',
        ),
        dusk(),
        words('天下恶乎定？', 830),
        words('孰能一之？', 1570, 46),
    ]


def king(x, y, k, phase):
    """The wind takes his sleeves and his cloak."""
    s = math.sin(phase * 6.283)
    t = math.cos(phase * 6.283)
    return at(
        x,
        y,
        k,
        shape(
            f'M-18 -150C-34 -100 {n(-44 + s * 3)} -40 {n(-52 + s * 7)} -4'
            f'Q{n(s * 4)} {n(8 + t * 2)} {n(50 + s * 8)} -5C{n(44 + s * 4)} -50 32 -100 18 -150Z',
            '#7E241B',
            2.4,
        ),
    ) + man(x, y, k, pose='back', robe='#1E1A22', trim=C.bronze2, belt=C.cinnabar, hat='mian')
