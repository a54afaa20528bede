"""The pictures behind the court's home screen, by how much the realm holds, at the turn of the year: snow lies on the
peaks, the roofs and the ground, but for where people walk; in the south it is green, and the plum trees blossom. Each
place of the court has its signboard at its foot. What moves there: living.py."""

import functools
import math

import things
from common import C, Chance, gradient, mix, n, publish, silk
from props import tree
from things import INK, ridge, shape, stroke, wall
from towns import SOUTH

W, H = 2400, 1080
CX = W / 2
SNOW = '#F7F4EA'
SHADE = '#DDE0DC'  # of the snow
GRASS = '#A5BC74'
TRODDEN = '#DCCFAC'
BLOSSOM = '#F6B9B4', '#E8929A', '#FBE0DA', '#F2A5A8'  # as living-petal
is_green = False  # where no snow falls
TOP, BOTTOM = 336, 896  # of the ground within the walls
HALF_TOP, HALF_BOTTOM = 730, 856
STREETS = 566, 752  # their middles
# Middle and half width of each signboard in InternalAffairsPanel.xml, from the middle of the picture and from its top
SIGNS = [(0, 502, 108)] + [
    (x, y, 80)
    for x, y in [(-440, 500), (440, 500), (-580, 690), (-210, 690), (210, 690), (580, 690), (-400, 850), (400, 850)]
]
# Where houses would be in the way: middle, foot, half width and height of each place
GROUNDS = [
    (0, 470, 212, 150),
    (-440, 464, 166, 112),
    (440, 464, 166, 112),
    (-580, 660, 152, 106),
    (-210, 660, 122, 74),
    (210, 660, 128, 74),
    (580, 660, 162, 112),
    (-400, 820, 138, 92),
    (400, 820, 140, 92),
    (0, 900, 134, 130),
]


def either(white, green):
    return green if is_green else white


def snow(path, width, opacity=1):
    return either(stroke(path, width, SNOW, opacity), '')


def tiles():
    return either('#3E4A48', SOUTH.tiles)


def drift(x, y, width, height, line):
    """Along the ridge and the eaves of a roof of that size."""
    top, ridge_y = width * 0.2 + height * 0.1, y - height * 1.16
    return either(
        stroke(f'M{n(x - top)} {n(ridge_y)}H{n(x + top)}', max(4, height * 0.1), SNOW)
        + stroke(f'M{n(x - top - 1)} {n(ridge_y - max(2, height * 0.05))}H{n(x + top + 1)}', line * 0.6)
        + stroke(
            f'M{n(x - width / 2)} {n(y - height * 0.16)}Q{n(x - width * 0.35)} {n(y + height * 0.05)}'
            f' {n(x - width * 0.225)} {n(y + height * 0.06)}H{n(x + width * 0.225)}'
            f'Q{n(x + width * 0.35)} {n(y + height * 0.05)} {n(x + width / 2)} {n(y - height * 0.16)}',
            max(2.4, height * 0.05),
            SNOW,
        ),
        '',
    )


def roof(x, y, width, height, colour, line):
    return things.roof(x, y, width, height, colour, line) + drift(x, y, width, height, line)


def hall(x, y, width, height, *, line, **how):
    return (
        shadow(x, y, width * 0.37)
        + things.hall(x, y, width, height, line=line, **dict(tiles=tiles()) | how)
        + drift(x, y - height * 0.42, width, height * 0.55, line)
    )


def pine(x, y, s):
    caps = ''.join(
        f'<path d="M{n(x + (a - w * 0.7) * s)} {n(y + (b - 7) * s)}q{n(w * 0.3 * s)} {n(-8 * s)} {n(w * 0.7 * s)}'
        f' {n(-8 * s)}q{n(w * 0.5 * s)} 0 {n(w * 0.7 * s)} {n(9 * s)}q{n(-w * 0.4 * s)} {n(-3 * s)} {n(-w * 0.7 * s)}'
        f' 0t{n(-w * 0.7 * s)} {n(-1 * s)}z" fill="{SNOW}"/>'
        for a, b, w in [(0, -64, 24), (-15, -46, 22), (16, -40, 24), (-4, -28, 20)]
    )
    return shadow(x, y, 22 * s) + things.pine(x, y, s) + either(caps, '')


def plum(x, y, s):
    """In blossom; where snow falls, a pine."""
    if not is_green:
        return pine(x, y, s)
    q = Chance(x * 7 + y)
    blossom = ''
    for _ in range(46):
        turn, out = q.between(0, 6.28), q() ** 0.5
        across, up, tone = 36 * out * math.cos(turn), 26 * out * math.sin(turn), q.pick(BLOSSOM)
        size = n(q.between(3.4, 6.4) * s)
        blossom += f'<circle cx="{n(x + across * s)}" cy="{n(y + (up - 52) * s)}" r="{size}" fill="{tone}"/>'
    return shadow(x, y, 24 * s) + tree(x, y, 0.13 * s, 4, '#4A2E26', trunk=170, deep=3) + blossom


def shadow(x, y, half):
    """On the ground, away from the low sun in the east."""
    return (
        f'<path d="M{n(x - half)} {n(y)}H{n(x + half)}L{n(x + half * 0.7)} {n(y + half * 0.16 + 4)}'
        f'H{n(x - half * 1.3 - 6)}Z" fill="#4A3218" fill-opacity=".26"/>'
    )


def placed(x, y, k, s):
    return f'<g transform="translate({n(CX + x)} {n(y)}) scale({n(k, 3)})">{s}</g>'


# ---- what stands in every street


def house(x, y, k, tiles, kind):
    """From the front, long with two doors, or from its gable side with a shed."""
    wide = (20, 31, 17)[kind]
    left, right = x - wide * k, x + wide * k
    walls = shadow(x, y, wide * k) + shape(
        f'M{n(left)} {n(y - 17 * k)}H{n(right)}V{n(y)}H{n(left)}Z', ('#EAD7AC', '#E2CB9C', '#E7D8B8')[kind], 1.6
    )
    doors = {0: (0,), 1: (-15, 15), 2: (-5,)}[kind]
    walls += stroke(''.join(f'M{n(x + at * k)} {n(y - 1)}v{n(-9 * k)}' for at in doors), 5 * k, '#4A2E1E')
    if kind == 2:
        gable = f'M{n(left - 6 * k)} {n(y - 14 * k)}L{n(x)} {n(y - 35 * k)}L{n(right + 6 * k)} {n(y - 14 * k)}'
        shed = f'M{n(right)} {n(y - 11 * k)}h{n(15 * k)}V{n(y)}H{n(right)}Z'
        return (
            shape(shed, '#CDB07A', 1.5)
            + stroke(f'M{n(right)} {n(y - 13 * k)}l{n(18 * k)} {n(3 * k)}', 4 * k, tiles)
            + walls
            + shape(f'{gable}L{n(x)} {n(y - 25 * k)}Z', tiles, 1.7)
            + snow(gable, 3 * k)
        )
    window = stroke(f'M{n(x + 8 * k)} {n(y - 9 * k)}h{n(5 * k)}', 4 * k, '#7A5630') if not kind else ''
    ridge_half = (wide - 5) * k
    return (
        walls
        + window
        + shape(
            f'M{n(left - 7 * k)} {n(y - 14 * k)}L{n(x - ridge_half)} {n(y - 32 * k)}H{n(x + ridge_half)}'
            f'L{n(right + 7 * k)} {n(y - 14 * k)}Z',
            tiles,
            1.7,
        )
        + snow(f'M{n(x - ridge_half + 2)} {n(y - 32 * k)}H{n(x + ridge_half - 2)}', 4.4 * k)
        + stroke(
            ''.join(f'M{n(x + i * 8 * k)} {n(y - 28 * k)}l{n(i * k)} {n(11 * k)}' for i in range(-2, 3)),
            1.1,
            mix(tiles, '#FFFFFF', 0.3),
        )
    )


def well(x, y, k):
    return placed(
        x - CX,
        y,
        k,
        shadow(0, 0, 16)
        + shape('M-14 -8V0Q0 7 14 0V-8Z', '#9A8C78', 1.8)
        + shape('M-14 -8Q0 -14 14 -8Q0 -2 -14 -8Z', '#2E2A2A', 1.6)
        + stroke('M-12 -8V-31M12 -8V-31M0 -27V-10', 2.4, '#6A4630')
        + shape('M-20 -29L-11 -39H11L20 -29Z', '#6B5A48', 1.7)
        + snow('M-10 -39H10', 3.6),
    )


def cart(x, y, k):
    return placed(
        x - CX,
        y,
        k,
        shadow(0, 0, 18)
        + shape('M-18 -20H16L13 -8H-14Z', '#8A5A34', 1.6)
        + shape('M-15 -20Q-8 -34 2 -30Q14 -30 14 -20Z', '#D8B45C', 1.5)
        + stroke('M14 -12L34 -5', 2.2, '#6A4630')
        + f'<circle cx="0" cy="-6" r="7" fill="#B58A54" stroke="{INK}" stroke-width="1.600"/>'
        + stroke('M-6 -6H6M0 -12V0', 1.2),
    )


def wood(x, y, k):
    logs = ''.join(
        f'<circle cx="{a}" cy="{b}" r="4.200" fill="#C79A62" stroke="{INK}" stroke-width="1.300"/>'
        for a, b in [(-9, -4), (0, -4), (9, -4), (-4.5, -11), (4.5, -11), (0, -18)]
    )
    return placed(x - CX, y, k, shadow(0, 0, 12) + logs + snow('M-4 -22H4', 3))


def stall(x, y, k, cloth):
    return (
        shadow(x, y, 24 * k)
        + shape(f'M{n(x - 24 * k)} {n(y - 25 * k)}H{n(x + 24 * k)}V{y}H{n(x - 24 * k)}Z', '#7A5434', 1.8)
        + shape(f'M{n(x - 25 * k)} {n(y - 9 * k)}H{n(x + 25 * k)}V{y}H{n(x - 25 * k)}Z', '#C99A5C', 1.6)
        + ''.join(
            f'<circle cx="{n(x + at * k)}" cy="{n(y - 11 * k)}" r="{n(3.6 * k)}" fill="{ware}"/>'
            for at, ware in zip((-17, -9, -1, 8, 16), ('#D9A33A', '#B23A2C', '#E9D3A2', '#3F7D6B', '#C77F4A'))
        )
        + shape(
            f'M{n(x - 31 * k)} {n(y - 20 * k)}L{n(x - 23 * k)} {n(y - 38 * k)}H{n(x + 23 * k)}L{n(x + 31 * k)}'
            f' {n(y - 20 * k)}'
            + ''.join(
                f'Q{n(x + (31 - i * 15.5 + 7.75) * k)} {n(y - 13 * k)} {n(x + (31 - i * 15.5) * k)} {n(y - 20 * k)}'
                for i in (1, 2, 3, 4)
            )
            + 'Z',
            cloth,
            1.8,
        )
        + stroke(
            f'M{n(x - 9 * k)} {n(y - 36 * k)}L{n(x - 13 * k)} {n(y - 20 * k)}M{n(x + 9 * k)} {n(y - 36 * k)}'
            f'L{n(x + 13 * k)} {n(y - 20 * k)}',
            2.4 * k,
            SNOW,
            0.5,
        )
    )


def signpost(x, y, half):
    """On which the screen hangs a board."""
    foot, legs = y + 46, half * 0.72
    return (
        f'<ellipse cx="{n(CX + x)}" cy="{foot + 1}" rx="{n(half * 0.98)}" ry="7" fill="#4A3218" fill-opacity=".28"/>'
        + ''.join(
            stroke(f'M{n(CX + x + side * legs)} {y}V{foot}', 9)
            + stroke(f'M{n(CX + x + side * legs)} {y}V{foot}', 5, '#8A4A30')
            + shape(f'M{n(CX + x + side * legs - 8)} {foot + 3}v-6h16v6z', '#9A8C78', 1.5)
            for side in (-1, 1)
        )
    )


# ---- the places of the court, each with its foot at (0, 0)


def yard(wide, deep, ground=('#E4DDC6', '#D6C28C'), gate=26):
    """With a low wall around it, and a way in at the front."""
    half = wide / 2
    coping = f'M{n(half - 8)} {-deep}H{n(8 - half)}L{n(-half)} 0H{-gate}M{gate} 0H{n(half)}L{n(half - 8)} {-deep}'
    return (
        f'<path d="M{n(8 - half)} {-deep}H{n(half - 8)}L{n(half)} 0H{n(-half)}Z" fill="{either(*ground)}"/>'
        + f'<path d="M{n(8 - half)} {-deep}H{n(half - 8)}V{11 - deep}H{n(8 - half)}Z" fill="#4A3218" fill-opacity=".2"/>'
        + stroke(coping, 8)
        + stroke(coping, 5, '#C9AE78')
        + f'<g transform="translate(0 -3)">{stroke(coping, 2.6, "#5A4A3A")}</g>'
    )


def palace(rank):
    steps = ''.join(f'M{n(-30 + i * 1.8)} {-16 * i - 14}H{n(30 - i * 1.8)}' for i in range(5))
    terrace = (
        shadow(0, 0, 200)
        + shape('M-200 0L-178 -68H178L200 0Z', '#CBB07C', 2.2)
        + stroke('M-196 -14H-32M32 -14H196M-190 -32H-30M30 -32H190', 1.4, '#8A6E40', 0.6)
        + shape('M-160 -58L-144 -102H144L160 -58Z', '#DCC492', 2.2)
        + shape('M-32 0L-22 -98H22L32 0Z', '#E9D8AE', 2.2)
        + stroke(steps, 1.6, INK, 0.55)
    )
    if not rank:
        return terrace + hall(0, -90, 250, 118, line=2.6, columns=7)
    wings = ''.join(hall(side * 160, -54, 104, 74, line=2.2, columns=4) for side in (-1, 1))
    if rank == 1:
        return terrace + hall(0, -94, 300, 140, line=2.6, columns=9) + roof(0, -206, 176, 58, tiles(), 2.6) + wings
    towers = ''.join(
        hall(side * 214, -74, 132, 104, line=2.3, columns=5) + roof(side * 214, -156, 78, 30, tiles(), 2.2)
        for side in (-1, 1)
    )
    return (
        terrace
        + towers
        + hall(0, -94, 348, 156, line=2.6, columns=11)
        + roof(0, -216, 214, 62, tiles(), 2.6)
        + roof(0, -272, 124, 48, tiles(), 2.6)
        + wings
    )


def drill_ground():
    def tent(x, y, k, c='#5A4436'):
        return (
            shadow(x, y, 34 * k)
            + shape(f'M{n(x - 34 * k)} {y}L{x} {n(y - 40 * k)}L{n(x + 34 * k)} {y}Z', c, 2)
            + shape(f'M{n(x - 9 * k)} {y}L{x} {n(y - 30 * k)}L{n(x + 9 * k)} {y}Z', '#2A1E18', 1)
            + stroke(f'M{x} {n(y - 40 * k)}v{n(-10 * k)}', 2)
            + snow(f'M{x} {n(y - 40 * k)}l{n(-12 * k)} {n(14 * k)}', 3)
        )

    target = (
        stroke('M-7 0L-3 -22M7 0L3 -22', 2.4, '#6A4630')
        + f'<circle cy="-22" r="10" fill="#EBD9B0" stroke="{INK}" stroke-width="1.600"/>'
        + f'<circle cy="-22" r="4" fill="{C.cinnabar}"/>'
    )
    return (
        yard(254, 84, ('#DFD2AE', '#D9C48C'))
        + tent(-84, -38, 0.9)
        + tent(84, -42, 0.85)
        + tent(0, -48, 0.7, '#6A3A2C')
        + ''.join(f'<g transform="translate({x} {y})">{target}</g>' for x, y in [(-112, -10), (113, -8)])
    )


def garden():
    """With a pavilion at the pond."""
    return (
        yard(254, 86, ('#F1EFE4', '#A9BF7C'))
        + shape(
            'M-84 -22Q-60 -44 -14 -38Q36 -32 64 -44Q106 -38 98 -20Q60 -6 0 -10Q-60 -8 -84 -22Z', '#8FB9B8', 2, '#3C6068'
        )
        + stroke('M-50 -24q16 -5 32 0M20 -20q14 -5 28 0', 1.8, '#F4F2DC', 0.8)
        + hall(0, -42, 96, 66, line=2, columns=3, tiles='#5A7A68')
        + stroke('M-40 -14Q0 -32 40 -14', 6)
        + stroke('M-40 -14Q0 -32 40 -14', 3.4, '#A8442F')
        + pine(-104, -14, 0.8)
        + pine(106, -14, 0.86)
        + either(tree(-70, -26, 0.1, 4, '#3A2A22'), plum(-70, -24, 0.8))
        + either(tree(66, -28, 0.11, 9, '#3A2A22'), plum(66, -26, 0.86))
    )


def office():
    """Of titles and ranks."""
    return (
        yard(240, 84)
        + shape('M-24 0L-15 -24H15L24 0Z', '#E6D6AA', 0)
        + hall(0, -24, 156, 96, line=2.2, columns=5)
        + ''.join(hall(side * 84, -12, 62, 48, line=1.8, columns=2) for side in (-1, 1))
        + ''.join(stroke(f'M{side * 26} 2V-22', 4, '#5A2A20') for side in (-1, 1))
        + shape('M-34 -20L-27 -30H27L34 -20Z', '#5A4A3A', 1.8)
        + snow('M-26 -30H26', 3)
    )


def quiet_house():
    """Where plots are made: behind pines and a screen."""
    return (
        yard(208, 62, ('#E9E5D6', '#B7C588'), 18)
        + hall(0, -14, 112, 58, line=2, columns=4, tiles='#4A5060', posts='#6A3A34')
        + pine(-76, -8, 0.74)
        + pine(-54, -30, 0.6)
        + pine(78, -10, 0.7)
        + shape('M-20 0V-15H20V0Z', '#7A3A30', 1.8)
        + stroke('M-20 -15H20', 3.6, '#4A3A30')
        + stroke('M-9 -3q6 -8 12 -4t8 -4', 1.5, C.bronze3)
    )


def market(rank):
    cloths = '#B23A2C', '#3C6C93', '#D9A33A', '#3F7D6B', '#8A5A8E', '#C77F4A'
    drawn = ''
    for row in range(min(2, rank + 1)):
        for i, x in enumerate((-74, 0, 74)):
            if rank or i != 1:
                drawn += stall(x + row * 8, -34 + row * 34, 1.08, cloths[(i + row * 3) % 6])
    return f'<path d="M-112 -66H112L126 10H-126Z" fill="{TRODDEN}"/>' + drawn


def granaries():
    def silo(x, y, k):
        return (
            shadow(x, y, 25 * k)
            + shape(
                f'M{n(x - 26 * k)} {n(y - 44 * k)}L{n(x - 23 * k)} {y}H{n(x + 23 * k)}L{n(x + 26 * k)} {n(y - 44 * k)}Z',
                '#E3CFA0',
                2,
            )
            + stroke(
                f'M{n(x - 25 * k)} {n(y - 30 * k)}H{n(x + 25 * k)}M{n(x - 24 * k)} {n(y - 14 * k)}H{n(x + 24 * k)}',
                1.8,
                '#8A6A3E',
            )
            + shape(
                f'M{n(x - 36 * k)} {n(y - 40 * k)}L{x} {n(y - 72 * k)}L{n(x + 36 * k)} {n(y - 40 * k)}'
                f'Q{x} {n(y - 32 * k)} {n(x - 36 * k)} {n(y - 40 * k)}Z',
                '#A9823E',
                2,
            )
            + shape(
                f'M{n(x - 15 * k)} {n(y - 60 * k)}L{x} {n(y - 72 * k)}L{n(x + 15 * k)} {n(y - 60 * k)}'
                f'q{n(-15 * k)} {n(7 * k)} {n(-30 * k)} 0Z',
                either(SNOW, '#C79A50'),
                1.4,
            )
        )

    return (
        yard(244, 84)
        + ''.join(silo(x, -28 + i % 2 * 4, 0.92) for i, x in enumerate((-86, -28, 30, 86)))
        + silo(-62, -5, 0.96)
        + silo(62, -5, 0.96)
        + shape('M-20 -3v-20h16v20zM-2 -3v-15h14v15zM-18 -23v-11h15v11z', '#8A5A34', 1.6)
    )


def prison():
    stone = dict(tiles='#2E3532')
    return (
        yard(232, 78, ('#C9C2AF', '#B3A27C'), 20)
        + wall(0, -46, 150, 30, line=2, merlons=10, gate=0, colour='#7E7362')
        + hall(0, -24, 118, 70, line=2.2, columns=7, posts='#3A2E28', lit='#B9A88A', **stone)
        + ''.join(hall(side * 96, -16, 44, 54, line=2, columns=2, **stone) for side in (-1, 1))
        + ''.join(wall(side * 68, 2, 84, 18, line=2, merlons=6, gate=0, colour='#8A7F6C') for side in (-1, 1))
        + stroke('M-22 2V-18M22 2V-18M-24 -18H24', 5, '#3A2E28')
        + stroke('M-14 1V-17M-5 1V-17M5 1V-17M14 1V-17', 2.2, '#3A2E28')
    )


def smithy():
    return (
        yard(236, 78, ('#D9C9A2', '#CDB47C'))
        + hall(-52, -22, 112, 74, line=2.2, columns=3, tiles='#5A4A40')
        + shadow(62, -18, 26)
        + shape('M36 -18L44 -80H80L88 -18Z', '#8A5A44', 2.4)
        + shape('M50 -18v-16q12 -14 24 0v16z', '#F0A04A', 2)
        + shape('M55 -18v-10q7 -9 14 0v10z', '#FBE08A', 0)
        + stroke('M46 -56H79M43 -38H83', 1.6, INK, 0.5)
        + shape('M66 0h30l-5 -9h8v-7h-40q4 9 12 9z', '#4A4440', 2)
        + shape('M-104 0h34v-12h-34zM-98 -12h22v-10h-22z', '#8A5A34', 1.6)
        + stroke('M-36 2l10 -36M-24 2l4 -38M-12 2l-2 -36', 3, '#6A5A4A')
    )


def places(rank):
    """What each is, and its size."""
    return [
        (0, 462, 1, palace(rank)),
        (-440, 462, 1.3, drill_ground()),
        (440, 462, 1.3, garden()),
        (-580, 656, 1.24, office()),
        (-210, 656, 1.08, quiet_house()),
        (210, 656, 1.06, market(rank)),
        (580, 656, 1.3, granaries()),
        (-400, 816, 1.16, prison()),
        (400, 816, 1.16, smithy()),
    ]


# ---- the ground


def inside(u, y):
    """A point of the floor, u from -1 at the western wall to 1."""
    return CX + u * (HALF_TOP + (HALF_BOTTOM - HALF_TOP) * (y - TOP) / (BOTTOM - TOP))


def streets():
    lane, rut = TRODDEN, '#A98E58'
    drawn = f'<path d="M{n(CX - 46)} 470L{n(CX - 56)} {BOTTOM}H{n(CX + 56)}L{n(CX + 46)} 470Z" fill="{lane}"/>'
    for y in STREETS:
        drawn += f'<path d="M{n(inside(-1, y - 15))} {y - 15}H{n(inside(1, y - 15))}V{y + 15}H{n(inside(-1, y + 15))}Z" fill="{lane}"/>'
        drawn += stroke(
            f'M{n(inside(-0.99, y))} {y - 4}H{n(CX - 60)}M{n(CX + 60)} {y - 4}H{n(inside(0.99, y))}', 1.6, rut, 0.5
        )
        drawn += stroke(
            f'M{n(inside(-0.99, y))} {y + 7}H{n(CX - 60)}M{n(CX + 60)} {y + 7}H{n(inside(0.99, y))}', 1.6, rut, 0.5
        )
    slabs = ''.join(
        f'M{n(CX - 47 - (y - 470) * 0.023)} {y}H{n(CX + 47 + (y - 470) * 0.023)}' for y in range(486, 890, 22)
    )
    slabs += ''.join(f'M{n(CX + (i % 2 * 24 - 12))} {y}v22' for i, y in enumerate(range(486, 880, 22)))
    return drawn + stroke(slabs, 1.3, rut, 0.55)


def earth(q):
    """Tufts and stones that look out of the snow, and its drifts; or the grass."""
    drawn = ''
    for _ in range(150):
        y = q.between(TOP + 30, BOTTOM - 20)
        x, kind = inside(q.between(-0.98, 0.98), y), q()
        if kind < 0.5:
            drawn += stroke(
                f'M{n(x)} {n(y)}l-3 -6M{n(x + 2)} {n(y)}v-7M{n(x + 4)} {n(y)}l3 -6',
                1.4,
                either('#8A8A4E', '#6F8A46'),
                0.7,
            )
        elif kind < 0.72:
            drawn += f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="4" ry="2.400" fill="#A89468"/>'
        else:
            drawn += f'<path d="M{n(x - 16)} {n(y)}q8 -6 18 -4t16 3q-6 6 -18 5t-16 -4z" fill="{either(SHADE, GRASS)}"/>'
    return drawn


def side_wall(side):
    """In perspective, its battlements along the outer edge."""

    def at(share, out):
        y = TOP + (BOTTOM - TOP) * share
        return CX + side * (HALF_TOP + (HALF_BOTTOM - HALF_TOP) * share + out * (0.7 + 0.5 * share)), y

    (ax, ay), (bx, by), (cx, cy), (dx, dy) = at(0, 0), at(1, 0), at(1, 30), at(0, 30)
    merlons = ''
    for i in range(26):
        (x, y), (end, low) = at((i + 0.15) / 26, 27), at((i + 0.7) / 26, 27)
        merlons += shape(f'M{n(x)} {n(y)}L{n(end)} {n(low)}V{n(low - 9)}L{n(x)} {n(y - 9)}Z', '#CDB27C', 1.4)
    return (
        shape(f'M{n(ax)} {ay}L{n(bx)} {by}V{by + 14}L{n(ax)} {ay + 10}Z', '#A98E5C', 1.8)
        + shape(f'M{n(ax)} {ay}L{n(bx)} {by}L{n(cx)} {cy}L{n(dx)} {dy}Z', '#D3B98A', 2.2)
        + merlons
    )


def is_free(x, y, half):
    """For what is that wide, with its foot there."""
    x -= CX
    return (
        abs(x) > 84 + half
        and all(abs(x - a) > wide + half + 4 or not b - high < y < b + 36 for a, b, wide, high in GROUNDS)
        and all(abs(x - a) > wide + half + 4 or not b - 28 < y < b + 82 for a, b, wide in SIGNS)
        and all(not street - 14 < y < street + 48 for street in STREETS)
    )


def quarters(rank, q):
    """Houses along the lanes between the places; in between wells, trees and what people leave outside."""
    tiles = '#6B5A48', '#55635A', '#7A4A36', '#6B5A48', '#5E6A62'
    share = (0.34, 0.74, 0.9)[rank]
    for row in range(17):
        y = TOP + 40 + row * 31
        x, size = inside(-0.97, y) + q.between(0, 24), 0.84 + row * 0.016
        while x < inside(0.97, y):
            kind, foot, lot, colour = int(q() * 3), y + q.between(-5, 5), q(), q.pick(tiles)
            half = (28, 39, 31)[kind] * size if lot < share else 17 * size
            x += half
            if is_free(x, foot, half) and x + half < inside(0.98, y) and foot < BOTTOM - 8:
                if lot < share:
                    yield foot, house(x, foot, size, colour, kind)
                elif rank or lot < 0.5:
                    yield foot, (pine, well, plum, cart, wood)[int(q() * 4.99) if rank else 0](x, foot, size * 0.74)
                x += half + q.between(2, 12)
            else:
                x += 6 - half


def avenue():
    """Its trees."""
    for y in (598, 640, 690, 736):
        for side in (-1, 1):
            x = CX + side * (68 + (y - 560) * 0.03)
            yield y, plum(x, y, 0.5)


def fields():
    def field(x, y, k, c):
        furrows = ''.join(
            f'M{n(x + 3 - i * 1.8 * k)} {n(y + 5 + i * 6 * k)}H{n(x + 80 * k - i * 1.6 * k)}' for i in range(4)
        )
        return shape(
            f'M{n(x)} {n(y)}H{n(x + 88 * k)}L{n(x + 80 * k)} {n(y + 28 * k)}H{n(x - 9 * k)}Z', c, 1.6, '#5A5A30'
        ) + stroke(furrows, 1.5, '#5A5A30', 0.45)

    colours = either(('#EFEDE2', SNOW, '#E4E3DA', '#EAE5D2'), ('#A8C078', '#C3CC84', '#8FB07A', '#D3C67E'))
    for side in (0, 1):
        for r in range(13):
            for c in range(6):
                y, x = 338 + r * 42, 1994 + r * 14 + c * 104 if side else -124 - r * 14 + c * 104
                if x <= (2420 if side else 358 - r * 14):
                    yield field(x, y, 1.1, colours[(r * 2 + c * 3 + side) % 4])


def suburbs():
    """The great city has grown beyond its walls."""
    tiles = '#6B5A48', '#55635A', '#7A4A36', '#5E6A62'
    for r in range(11):
        for side in (-1, 1):
            for c in range(3):
                y = 430 + r * 40
                x = CX + side * (HALF_TOP + 96 + (y - TOP) * 0.232 + c * 66 + r % 2 * 20)
                yield house(x, y, 0.8 + r * 0.018, tiles[(r * 3 + c) % 4], (r + c * 2) % 3)


def front(rank):
    """Wall, gate, corner towers, moat and bridge."""
    drawn = wall(CX, 958, HALF_BOTTOM * 2 + 60, 66 if rank else 50, line=2.8, merlons=74, gate=0.045)
    drawn += hall(CX, *((912, 176, 84), (896, 210, 104), (896, 250, 116))[rank], line=2.8, columns=5 + rank)
    if rank:
        drawn += roof(CX, *((818, 130, 40), (808, 156, 44))[rank - 1], tiles(), 2.6)
        drawn += ''.join(hall(CX + side * (HALF_BOTTOM - 6), 900, 112, 78, line=2.6, columns=3) for side in (-1, 1))
    if rank == 2:
        drawn += roof(CX, 768, 92, 34, tiles(), 2.4)
    ripples = ''.join(f'M{40 + i * 92} {n(1004 + i * 37 % 5 * 13)}q14 -6 28 0t28 0' for i in range(26))
    return (
        drawn
        + shape('M-10 1000Q300 966 700 972H1700Q2100 966 2410 1000V1090H-10Z', 'url(#moat)', 3, '#3C6068')
        + stroke(ripples, 2.4, '#F4F2DC', 0.6)
        + shape('M1152 958L1120 1090H1280L1248 958Z', '#C9AE78', 2.6)
        + stroke('M1144 990H1256M1136 1024H1264M1128 1058H1272', 2, INK, 0.4)
        + stroke('M1150 966L1118 1090M1250 966L1282 1090', 7, '#A8442F')
        + ''.join(
            pine(x, y, s)
            for x, y, s in [
                (70, 1010, 1.5),
                (190, 1036, 1.1),
                (330, 990, 0.9),
                (2330, 1012, 1.5),
                (2200, 1040, 1.15),
                (2080, 990, 0.9),
            ]
        )
    )


def snow_on(mountains, name, tone):
    """Down to where the slopes get gentle."""
    caps = ''
    for i in range(3, len(mountains.pts) - 2, 5):  # the tops, see ridge
        (x, y), (left, low), (right, _) = mountains.pts[i], mountains.pts[i - 1], mountains.pts[i + 1]
        deep = (low - y) * 0.8
        a, b = x - (x - left) * 0.95, x + (right - x) * 1.15
        teeth = ''.join(
            f'L{n(b + (a - b) * (k + 1) / 6)} {n(y + deep * (0.78, 0.5, 1.05, 0.6, 0.95, 0.8)[k])}' for k in range(6)
        )
        caps += f'<path d="M{n(a)} {n(y + deep * 0.8)}L{n(a)} {n(y - 20)}H{n(b)}V{n(y + deep * 0.95)}{teeth}Z"/>'
    return (
        f'<clipPath id="{name}"><path d="{mountains.d}"/></clipPath>'
        f'<g clip-path="url(#{name})" fill="{tone}" stroke="#6E8A8C" stroke-opacity=".5" stroke-width="1.600"'
        f' stroke-linejoin="round">{caps}</g>'
    )


def sky(rank):
    far, near = ridge(7, 250, 190, 240, W, H), ridge(64, 290, 130, 260, W, H)
    return (
        f'<rect width="{W}" height="620" fill="url(#sky)"/>'
        + f'<circle cx="1720" cy="{(186, 150, 138)[rank]}" r="{(46, 58, 74)[rank]}" fill="#D9604A"'
        + f' fill-opacity="{(0.5, 0.85, 0.95)[rank]}"/>'
        + f'<path d="{far.d}" fill="url(#r1)"/>'
        + either(snow_on(far, 'far', '#EDF1EC'), '')
        + stroke(far.top, 2, '#23352F', 0.28)
        + f'<path d="{near.d}" fill="url(#r2)"/>'
        + either(snow_on(near, 'near', SNOW), '')
        + stroke(near.top, 2.4, '#23352F', 0.45)
        + '<path d="M0 330Q600 312 1200 322T2400 330V1080H0Z" fill="url(#gr)"/>'
    )


def capital(title, rank, in_south):
    """Rank: 0 a town, 1 a capital, 2 the heart of the land."""
    global is_green
    is_green = in_south
    skies = [
        ('#7F9499', '#C4BBA6', '#D6C9AE'),
        ('#9DBBB4', '#E9DCB2', '#F6E8C4'),
        ('#86BDBB', '#F4DFA0', '#FDF0C8'),
    ]
    definitions = (
        gradient('sky', *zip((0, 0.6, 1), skies[rank]))
        + either(
            gradient('r1', (0, SNOW), (0.1, '#B9C9C4'), (0.24, '#94AFAA'), (1, '#E6DDB6', 0.4))
            + gradient('r2', (0, SNOW), (0.035, '#B4C4BD'), (0.08, '#7F9E98'), (0.24, '#D2C9A4'), (1, '#D2C9A4'))
            + gradient('gr', (0, '#E6E6DC'), (1, SHADE))
            + gradient('in', (0, '#EFEDE2'), (1, '#E6E3D6')),
            gradient('r1', (0, '#8FAFA3'), (1, '#E6DDB6', 0.4))
            + gradient('r2', (0, '#5B8D7F'), (0.22, '#C9C58F'), (1, '#C9C58F'))
            + gradient('gr', (0, '#C3CC90'), (1, '#9DB26C'))
            + gradient('in', (0, '#C9D096'), (1, '#B4C47E')),
        )
        + gradient('moat', (0, '#8FB9B8'), (1, '#6F9EA3'))
        + silk('.25', '.17', '.09')
    )
    q = Chance(23)
    floor = f'M{n(CX - HALF_TOP)} {TOP}L{n(CX - HALF_BOTTOM)} {BOTTOM}H{n(CX + HALF_BOTTOM)}L{n(CX + HALF_TOP)} {TOP}Z'
    standing = [
        *((y, placed(x, y, k, drawn)) for x, y, k, drawn in places(rank)),
        *((y + 46, signpost(x, y, half)) for x, y, half in SIGNS),
        *quarters(rank, q),
        *(avenue() if rank else ()),
    ]
    light, opacity = (('#2C3348', 0.2), ('#FFF', 0), ('#FFD98A', 0.08))[rank]
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{W}" height="{H}" viewBox="0 0 {W} {H}">'
        f'<title>{title}</title><defs>{definitions}</defs>\n'
        + sky(rank)
        + ''.join(fields())
        + wall(CX, TOP + 8, HALF_TOP * 2, (24, 34, 42)[rank], line=2, merlons=84, gate=0, colour='#BFA576')
        + shape(floor, 'url(#in)', 2.2)
        + earth(q)
        + streets()
        + side_wall(-1)
        + side_wall(1)
        + ''.join(drawn for _, drawn in sorted(standing, key=lambda each: each[0]))
        + (''.join(suburbs()) if rank == 2 else '')
        + front(rank)
        + f'<rect width="{W}" height="{H}" fill="{light}" fill-opacity="{opacity}"/>'
        + f'\n<rect width="{W}" height="{H}" filter="url(#silk)" opacity=".34"/></svg>\n'
    )


for ending, in_south in (('', False), ('-south', True)):
    for rank, (name, title) in enumerate(
        (
            ('capital-town', 'The capital of a realm that has little left'),
            ('capital', 'The capital'),
            ('capital-heart', 'The capital of the greatest realm'),
        )
    ):
        publish(
            f'views/pictures/{name}{ending}.svg',
            functools.partial(capital, f'{title}, seen from the south', rank, in_south),
        )
