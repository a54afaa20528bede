"""The battlefields; fields/NOTES.md explains sizes and places."""
import math
from itertools import count

from common import Chance, gradient, mix, n, nearest, publish
from landscape import (
    beacon,
    broadleaf,
    bush,
    chain,
    cloud,
    fill,
    fir,
    folds,
    grass,
    line,
    mist,
    patch,
    picture,
    pine,
    poplar,
    punt,
    reeds,
    rock,
    sized,
    warship,
    willow,
)


def tone(a, b, k):
    """Few tones, so that shapes repeat."""
    return mix(a, b, nearest(k * 3) / 3)


WIDTH = {'background': 2880, 'midground': 3360, 'foreground': 3840}
HEIGHT = 648
# nothing stands lower: the real ground begins a little below
FOOT = 562
# 1100 x 400 units; things in it are drawn 1.4 times too high, the camera flattens them
TILE = (2200, 400)


def sky(*stops):
    return (
        '<defs>'
        + gradient('sky', *stops)
        + f'</defs><rect width="{WIDTH["background"]}" height="{HEIGHT}" fill="url(#sky)"/>'
    )


numbers = count()  # of the ranges' paints


def layer(field, name):
    """A strip of the field, for the function that gives its parts from its width."""

    def keep(draw):
        def drawn():
            global numbers
            numbers = count()
            width = WIDTH[name]
            parts = list(draw(width))
            if name == 'foreground':  # sites stand behind its last two parts
                parts[-2:] = ['<g id="near">', *parts[-2:], '</g>']
            return picture(sized(width, HEIGHT), '\n'.join(parts))

        publish(f'art/fields/{field}/{name}.svg', drawn)

    return keep


def hill_range(
    width,
    *,
    seed=None,
    y=None,
    height=None,
    step=None,
    shape='peaks',
    low=0.3,
    slopes=3,
    colours=None,
    ink=None,
    edge='#23352F',
    fade=None,
):
    """A range of hills: body, strokes down its slopes, inked crest."""
    c = chain(seed, width, y, height, step, shape, HEIGHT, low)
    strokes = slopes
    serial = f'r{next(numbers)}'
    return (
        f'<defs>{gradient(serial, *colours)}</defs>'
        + fill(c.body, f'url(#{serial})')
        + ('' if not strokes else line(folds(seed + 1, c.tops, strokes), ink * 0.7, edge, fade * 0.6))
        + line(c.top, ink, edge, fade)
    )


def stand(seed, width, groups, count, spread, make, y0, y1):
    """Things side by side, the farthest first. Groups of them leave gaps through which the hills show."""
    r = Chance(seed)
    cover = []
    for g in range(groups):
        x = (g + r.between(0.15, 0.85)) / groups * width
        k = nearest(count * r.between(0.6, 1.4))
        for i in range(k):
            cover.append((r.between(y0, y1), x + r.between(-1, 1) * spread, 1 + math.floor(r() * 7)))

    def is_before_gate(x, y):
        """Of a site, which stands behind."""
        return y > 549 and abs(x - width / 2) < 100

    return '\n'.join(
        k[0]
        for k in [
            k
            for k in [(make(x, y, s, r), is_before_gate(x, y)) for y, x, s in sorted(cover, key=lambda a: a[0])]
            if not k[1]
        ]
    )


def verge(seed, width, colour, ink, tufts=260):
    """The strip that meets the ground: its colour, ragged upper edge, tufts."""
    r = Chance(seed)
    pts = []
    d = ''
    e = ''
    x = -40
    while x <= width + 40:
        pts.append((x, FOOT - r.between(6, 17)))
        x += r.between(60, 150)
    for i in range(tufts):
        d += grass(r.between(0, width), r.between(FOOT - 10, HEIGHT - 6), r.between(0.45, 0.75), r)
    for i in range(90):
        e += f'M{n(r.between(0, width))} {n(r.between(FOOT, HEIGHT - 6))}h{n(r.between(20, 60))}'
    return (
        fill(f'M-40 {FOOT}' + ''.join(f'L{n(p[0])} {n(p[1])}' for p in pts) + f'V{HEIGHT}H-40Z', colour)
        + line(''.join(('L' if i else 'M') + n(p[0]) + ' ' + n(p[1]) for i, p in enumerate(pts)), 1.6, ink, 0.3)
        + line(e, 2, ink, 0.16)
        + line(d, 1.5, ink, 0.55)
    )


# The ground repeats in both directions: what crosses an edge is drawn again at the other.
class Ground:
    def __init__(self, seed, colour):
        self.r = Chance(seed)
        self.out = [f'<rect width="{TILE[0]}" height="{TILE[1]}" fill="{colour}"/>']

    def scatter(self, count, reach, draw=None, finish=None):
        W, H = TILE
        spots = sorted(
            [(self.r.between(0, W), self.r.between(0, H), math.floor(self.r() * 1e6)) for _ in range(count)],
            key=lambda a: a[1],
        )
        s = ''
        for x, y, seed in spots:
            for dx in (-W, 0, W):
                for dy in (-H, 0, H):
                    if x + dx > -reach and x + dx < W + reach and y + dy > -reach and y + dy < H + reach:
                        s += draw(x + dx, y + dy, Chance(seed))
        self.out.append(finish(s) if finish else s)
        return self

    def patches(self, count, colour, opacity=None, size=1):
        return self.scatter(
            count,
            330 * size,
            lambda x, y, r: patch(x, y, r.between(120, 270) * size, r.between(14, 34) * size, r() * 1e6),
            lambda d: fill(d, colour).replace('/>', f' fill-opacity="{opacity}"/>', 1),
        )

    def dashes(self, count, colour, opacity=None, w=2.4):
        return self.scatter(
            count,
            90,
            lambda x, y, r: f'M{n(x)} {n(y)}q{n(r.between(16, 40))} {n(r.between(-3, 3))} {n(r.between(40, 84))} 0',
            lambda d: line(d, w, colour, opacity),
        )

    def tufts(self, count, colour, opacity, size=1):
        def tuft(x, y, r):
            s = r.between(0.7, 1.25) * size
            return f'<path d="{grass(0, 0, s, r)}" transform="translate({n(x)} {n(y)}) scale(1 1.4)"/>'

        return self.scatter(
            count,
            40,
            tuft,
            lambda d: f'<g fill="none" stroke="{colour}" stroke-width="2" stroke-opacity="{opacity}">{d}</g>',
        )

    def dots(self, count, colours=None):
        def pebbles(x, y, r):
            k = r.between(2.4, 4.4)
            c = r.pick(colours)
            return ''.join(
                f'<ellipse cx="{n(x + r.between(-22, 22))}" cy="{n(y + r.between(-7, 7))}" rx="{n(k * 1.2)}"'
                f' ry="{n(k * 0.7)}" fill="{c}"/>'
                for _ in range(4)
            )

        return self.scatter(count, 40, pebbles)


def ground(field, colour):
    """What the men stand on, for the function that covers it."""

    def keep(cover):
        publish(
            f'art/fields/{field}/ground.svg',
            lambda: picture(sized(*TILE), '\n'.join(cover(Ground(5, colour)).out)),
        )

    return keep


@layer('grass', 'background')
def grass_background(w):
    return (
        sky((0, '#7FA6AC'), (0.42, '#C8D2B4'), (0.7, '#F3E3B4'), (1, '#F3E3B4')),
        '<circle cx="1830" cy="300" r="58" fill="#FFF6DA" fill-opacity=".9"/>',
        hill_range(
            w,
            seed=8,
            y=480,
            height=236,
            step=250,
            colours=[(0, '#94B3AF'), (0.6, '#DCDDBB'), (1, '#EDE2B6')],
            ink=2,
            fade=0.3,
        ),
        cloud(520, 290, 0.8, '#FBF3DC', '#CDBE90'),
        cloud(1330, 262, 1, '#FBF3DC', '#CDBE90', True),
        cloud(2300, 300, 0.85, '#FBF3DC', '#CDBE90'),
        hill_range(
            w,
            seed=55,
            y=505,
            height=150,
            step=300,
            colours=[(0, '#5E9184'), (0.55, '#AFC29A'), (1, '#CFD0A0')],
            ink=2.4,
            fade=0.5,
        ),
        mist(440, 90, w, '#F3E7BF', 0.8),
    )


@layer('grass', 'midground')
def grass_midground(w):
    return (
        hill_range(
            w,
            seed=21,
            y=512,
            height=60,
            step=420,
            shape='hills',
            colours=[(0, '#93B081'), (1, '#B9C28A')],
            ink=2.2,
            fade=0.45,
            slopes=0,
        ),
        stand(
            5,
            w,
            13,
            4,
            80,
            lambda x, y, s, r: broadleaf(x, y, r.between(0.26, 0.4), tone('#6C9468', '#88A878', r()), s),
            488,
            508,
        ),
        hill_range(
            w,
            seed=36,
            y=540,
            height=44,
            step=520,
            shape='hills',
            colours=[(0, '#A3B77E'), (1, '#B4BC80')],
            ink=2.2,
            fade=0.5,
            slopes=0,
        ),
        beacon(1290, 512, 0.62, '#CDB587'),
        beacon(2410, 516, 0.5, '#CDB587'),
    )


@layer('grass', 'foreground')
def grass_foreground(w):
    return (
        stand(
            9,
            w,
            9,
            4,
            150,
            lambda x, y, s, r: broadleaf(x, y, r.between(0.8, 1.2), tone('#4E7C58', '#76985F', r()), s)
            if r() < 0.62
            else pine(x, y, r.between(0.8, 1.12), '#3F6E5C', s),
            538,
            556,
        ),
        stand(
            12,
            w,
            16,
            2,
            90,
            lambda x, y, s, r: bush(x, y, r.between(0.7, 1.2), tone('#5F8A5A', '#86A060', r()), s)
            if r() < 0.7
            else rock(x, y, r.between(0.4, 0.7), '#B9AE8E', s),
            552,
            FOOT,
        ),
        verge(3, w, '#B0B57A', '#5C6B38'),
    )


@ground('grass', '#B3B87C')
def grass_ground(g):
    return (
        g.patches(26, '#9DAA68', 0.34)
        .patches(18, '#C9C38A', 0.4)
        .dashes(120, '#7F8A4C', 0.3)
        .tufts(640, '#5F7340', 0.5, 0.62)
        .dots(46, ('#F7EFD2', '#F3E2A0', '#C9614A'))
    )


@layer('boat', 'background')
def boat_background(w):
    return (
        sky((0, '#7FA2AC'), (0.4, '#BFD2C6'), (0.66, '#EFE6C6'), (1, '#DCE0CC')),
        hill_range(
            w,
            seed=14,
            y=470,
            height=270,
            step=210,
            low=0.35,
            colours=[(0, '#8FB0B4'), (0.55, '#D3DDCB'), (1, '#E6E6CE')],
            ink=2,
            fade=0.3,
        ),
        mist(330, 120, w, '#EFEBD2', 0.75),
        hill_range(
            w,
            seed=71,
            y=472,
            height=150,
            step=260,
            colours=[(0, '#4F8785'), (0.6, '#A3C2AE'), (1, '#CAD6BE')],
            ink=2.4,
            fade=0.5,
        ),
        mist(410, 80, w, '#EEF0DC', 0.8),
        cloud(900, 300, 0.9, '#F6F4E4', '#B9C4AE'),
        cloud(2060, 280, 1.05, '#F6F4E4', '#B9C4AE', True),
    )


@layer('boat', 'midground')
def boat_midground(w):
    r = Chance(6)
    a = ''
    b = ''
    for i in range(230):
        y = 468 + r() ** 1.3 * 90
        k = (y - 440) / 60
        a += f'M{n(r.between(0, w))} {n(y)}q{n(14 * k)} {n(-3.4 * k)} {n(28 * k)} 0t{n(28 * k)} 0'
    for i in range(40):
        y = r.between(472, 545)
        b += f'M{n(r.between(0, w))} {n(y)}h{n(r.between(60, 200))}'
    return [
        hill_range(
            w,
            seed=27,
            y=468,
            height=34,
            step=330,
            shape='hills',
            colours=[(0, '#7FA68A'), (1, '#B7C8A4')],
            ink=2,
            fade=0.45,
            slopes=0,
        ),
        stand(5, w, 12, 4, 70, lambda x, y, s, q: broadleaf(x, y, q.between(0.2, 0.32), '#7EA27A', s), 452, 463),
        '<defs>'
        + gradient('water', (0, '#BCD6CC'), (0.35, '#86B3B2'), (1, '#5F979D'))
        + f'</defs><rect y="464" width="{w}" height="184" fill="url(#water)"/>',
        line(f'M0 464H{w}', 1.8, '#2F5458', 0.5),
        line(b, 5, '#D9E8DA', 0.3),
        line(a, 2, '#E8F1E2', 0.75),
        *[
            punt(x, y, s * 1.5, flip=f)
            if i % 3 == 2
            else warship(x, y, s, flip=f, flag=('#AD3628', '#D9A33A', '#3F7FA8')[i % 3])
            for i, (x, y, s, f) in enumerate(
                [
                    (330, 478, 0.34, 1),
                    (760, 500, 0.52, 0),
                    (1240, 482, 0.38, 0),
                    (1560, 516, 0.66, 1),
                    (2080, 486, 0.42, 0),
                    (2420, 508, 0.58, 1),
                    (2900, 484, 0.38, 0),
                    (3190, 512, 0.6, 0),
                ]
            )
        ],
    ]


@layer('boat', 'foreground')
def boat_foreground(w):
    return (
        stand(31, w, 5, 1, 120, lambda x, y, s, r: punt(x, y, r.between(1.05, 1.25), flip=r() < 0.5), 540, 546),
        stand(
            9,
            w,
            5,
            2,
            70,
            lambda x, y, s, r: willow(x, y, r.between(1, 1.35), tone('#6F9A66', '#8DAE70', r()), s),
            548,
            556,
        ),
        stand(
            12,
            w,
            22,
            4,
            70,
            lambda x, y, s, r: reeds(x, y, r.between(0.8, 1.3), tone('#5E8152', '#86945A', r()), s),
            554,
            FOOT,
        ),
        verge(3, w, '#CFC196', '#7E7346', 90),
    )


@ground('boat', '#D1C499')
def boat_ground(g):
    return (
        g.patches(26, '#B7B28C', 0.42)
        .patches(16, '#E2D6AE', 0.5)
        .patches(15, '#8FB4AE', 0.55, 0.6)
        .dashes(130, '#9C8F62', 0.34)
        .dashes(30, '#F2F0DC', 0.7, 2.8)
        .tufts(120, '#6F7F4A', 0.5, 0.6)
        .dots(90, ('#A3977A', '#EFE6C8', '#8E9C94'))
    )


@layer('desert', 'background')
def desert_background(w):
    return (
        sky((0, '#C99A62'), (0.4, '#E9C78A'), (0.7, '#F8E6B6'), (1, '#F3D79C')),
        '<circle cx="1180" cy="286" r="84" fill="#E8663C" fill-opacity=".82"/>',
        hill_range(
            w,
            seed=43,
            y=470,
            height=170,
            step=300,
            low=0.55,
            colours=[(0, '#F7F3E8'), (0.3, '#C3C7C2'), (0.7, '#E5CFA4'), (1, '#F0D7A0')],
            ink=2,
            fade=0.34,
            edge='#5A5148',
        ),
        mist(400, 90, w, '#F8E6B6', 0.85),
        hill_range(
            w,
            seed=77,
            y=500,
            height=96,
            step=330,
            shape='tables',
            colours=[(0, '#C98E5C'), (0.7, '#E2B67C'), (1, '#E8C48A')],
            ink=2.2,
            fade=0.45,
            edge='#5B3420',
        ),
    )


@layer('desert', 'midground')
def desert_midground(w):
    return (
        dunes(w, 15, 520, 82, 560, '#EBC88C', '#BE8149'),
        beacon(700, 478, 0.62),
        beacon(2460, 486, 0.74),
        dunes(w, 32, 548, 66, 640, '#F0D19A', '#C98F53'),
    )


@layer('desert', 'foreground')
def desert_foreground(w):
    return (
        stand(
            9,
            w,
            7,
            2,
            110,
            lambda x, y, s, r: poplar(x, y, r.between(0.85, 1.3), tone('#D99A35', '#E5B84E', r()), s),
            546,
            556,
        ),
        stand(
            12,
            w,
            15,
            2,
            80,
            lambda x, y, s, r: rock(x, y, r.between(0.5, 1.1), '#C08E60', s)
            if r() < 0.5
            else bush(x, y, r.between(0.5, 0.85), '#A09A58', s),
            552,
            FOOT,
        ),
        verge(3, w, '#DFB97A', '#8A6232', 60),
    )


@ground('desert', '#E0BB7C')
def desert_ground(g):
    def ripple(x, y, r):
        l = r.between(120, 260)
        d = ''
        for i in range(4):
            d += f'M{n(x + i * 9)} {n(y + i * 9)}q{n(l * 0.25)} {n(-9)} {n(l * 0.5)} 0t{n(l * 0.5)} 0'
        return d

    return (
        g.patches(20, '#CFA264', 0.34)
        .patches(20, '#EDD09A', 0.45)
        .scatter(64, 330, ripple, lambda d: line(d, 2.2, '#B98750', 0.42))
        .dashes(50, '#FBE9BE', 0.6)
        .tufts(70, '#8C7A3E', 0.6, 0.6)
        .dots(60, ('#B98A58', '#F1DCB0'))
    )


@layer('tree', 'background')
def tree_background(w):
    return (
        sky((0, '#86A89A'), (0.45, '#C6D3AE'), (0.75, '#EDE6BC'), (1, '#DDE0B4')),
        hill_range(
            w,
            seed=62,
            y=470,
            height=230,
            step=270,
            colours=[(0, '#83A89C'), (0.6, '#C6D3B2'), (1, '#DDE0BC')],
            ink=2,
            fade=0.32,
        ),
        mist(360, 120, w, '#EDEBCB', 0.8),
        hill_range(
            w,
            seed=19,
            y=490,
            height=120,
            step=330,
            shape='hills',
            colours=[(0, '#6B987F'), (0.7, '#AFC6A0'), (1, '#C3D0A6')],
            ink=2.2,
            fade=0.45,
            slopes=0,
        ),
        stand(
            4,
            w,
            34,
            6,
            60,
            lambda x, y, s, r: fir(x, y, r.between(0.3, 0.44), tone('#6E9B84', '#8DB096', r()), s, ink='#3F6656'),
            452,
            478,
        ),
        mist(440, 80, w, '#E6E9C8', 0.9),
    )


@layer('tree', 'midground')
def tree_midground(w):
    return (
        stand(
            8,
            w,
            40,
            4,
            70,
            lambda x, y, s, r: fir(x, y, r.between(0.72, 1), tone('#4E806A', '#6C9A78', r()), s, ink='#2B4A3D'),
            510,
            535,
        ),
        mist(470, 110, w, '#DFE4BE', 0.55),
    )


@layer('tree', 'foreground')
def tree_foreground(w):
    def tree(x, y, s, r):
        k = r()
        return (
            fir(x, y, r.between(1.3, 1.75), tone('#2F5E4C', '#42705A', r()), s)
            if k < 0.4
            else pine(x, y, r.between(1.2, 1.6), '#356250', s)
            if k < 0.7
            else broadleaf(x, y, r.between(1.3, 1.8), tone('#4A7450', '#66884F', r()), s)
        )

    return (
        stand(9, w, 17, 4, 105, tree, 536, 556),
        stand(
            12,
            w,
            32,
            2,
            70,
            lambda x, y, s, r: bush(x, y, r.between(0.8, 1.35), tone('#4C7A50', '#7A9458', r()), s),
            550,
            FOOT,
        ),
        verge(3, w, '#93A268', '#44582E'),
    )


@ground('tree', '#97A66B')
def tree_ground(g):
    return (
        g.patches(26, '#7E9258', 0.4)
        .patches(14, '#B4B87A', 0.45)
        .patches(10, '#C9C68C', 0.5, 0.6)
        .dashes(90, '#5E6E3C', 0.32)
        .tufts(560, '#486238', 0.52, 0.62)
        .dots(110, ('#B9793A', '#D2A24A', '#A5532F', '#E3C77A'))
    )


def dunes(w, seed, y, height, step, light, dark):
    """Dunes: a light slope, and a dark one that the wind has cut."""
    r = Chance(seed)
    s = ''
    serial = f'd{seed}'
    cover = []
    x = -200
    while x < w + 200:
        cover.append((x, height * r.between(0.5, 1), step * r.between(0.8, 1.3)))
        x += step * r.between(0.5, 0.8)
    for x, h, l in cover:
        tx = x + l * r.between(0.45, 0.6)
        ty = y - h
        s += (
            fill(
                f'M{n(x)} {y + 4}Q{n(x + l * 0.3)} {n(ty + h * 0.2)} {n(tx)} {n(ty)}'
                f'Q{n(tx + l * 0.14)} {n(ty + h * 0.5)} {n(x + l)} {y + 4}Z',
                light,
                2,
                '#7A4E26',
                0.55,
            )
            + fill(
                f'M{n(tx)} {n(ty)}Q{n(tx + l * 0.14)} {n(ty + h * 0.5)} {n(x + l)} {y + 4}H{n(tx - l * 0.1)}'
                f'Q{n(tx + l * 0.1)} {n(y - h * 0.4)} {n(tx)} {n(ty)}Z',
                f'url(#{serial})',
            )
            + line(
                f'M{n(x + l * 0.2)} {n(y - h * 0.24)}q{n(l * 0.1)} -7 {n(l * 0.2)} {n(-h * 0.16)}'
                f'M{n(x + l * 0.26)} {n(y - h * 0.1)}q{n(l * 0.1)} -5 {n(l * 0.2)} {n(-h * 0.12)}',
                1.8,
                '#A8713C',
                0.45,
            )
        )
    return (
        f'<defs>{gradient(serial, (0, dark), (1, light))}</defs>'
        + f'<rect y="{y}" width="{w}" height="{HEIGHT - y}" fill="{light}"/>'
        + s
    )


def snow():
    """Snow over any ground, blown into low drifts. Only the tallest grass stands out of it."""
    g = Ground(14, 'none')

    def drift(x, y, r):
        d = patch(x, y, r.between(130, 330), r.between(9, 20), r() * 1e6)
        return (
            f'<path d="{d}" transform="translate(0 6)" fill="#B4C5D0" fill-opacity=".42"/>'
            f'<path d="{d}" fill="#FBFBF8" fill-opacity=".9"/>'
        )

    g.scatter(44, 340, drift).dashes(70, '#B9C8D2', 0.6).tufts(130, '#8C8560', 0.75, 0.62)
    return ['<rect width="2200" height="400" fill="#EDF0EF" fill-opacity=".95"/>', *g.out[1:]]


publish('art/fields/snow.svg', lambda: picture(sized(*TILE), '\n'.join(snow())))
