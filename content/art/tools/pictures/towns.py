"""Places as each land builds them; those of the Central Plains are in map_marks.py, and so are the sizes of all."""
from types import SimpleNamespace

from common import mix, n
from map_marks import SIZE, put, sh
from things import INK, hall, roof, shape, stroke, wall

WEST = SimpleNamespace(tiles='#33383B', earth='#CB9F63', posts='#5E3626', lit='#DDBB84')  # loess and black lacquer
NORTH = SimpleNamespace(tiles='#56666F', earth='#BDB19C', posts='#6E4C38', lit='#DDCFB2')  # stone and felt
SOUTH = SimpleNamespace(tiles='#7C3D2D', earth='#B08250', posts='#A8442F', lit='#F0DCA8')  # wood over water
COAST = SimpleNamespace(tiles='#3F6076', earth='#E0D6C2', posts='#77506E', lit='#F3E8CE')  # white stone and sails


def house(land, x, y, width, height, columns=4):
    return hall(x, y, width, height, line=1.8, columns=columns, posts=land.posts, lit=land.lit, tiles=land.tiles)


def ramparts(land, x, y, width, height, merlons, gate=0.18):
    return wall(x, y, width, height, line=2, colour=land.earth, merlons=merlons, gate=gate)


def earthwork(x, y, width, height, colour):
    """A tapered block of rammed earth, in layers."""
    top = width * 0.36
    layers = ''.join(
        f'M{n(x - width / 2 + (width / 2 - top) * t + 1)} {n(y - height * t)}'
        f'H{n(x + width / 2 - (width / 2 - top) * t - 1)}'
        for t in (0.2, 0.4, 0.6, 0.8)
    )
    return shape(
        f'M{n(x - width / 2)} {n(y)}L{n(x - top)} {n(y - height)}H{n(x + top)}L{n(x + width / 2)} {n(y)}Z', colour, 1.9
    ) + stroke(layers, 0.9, mix(colour, '#5A3B1E', 0.5), 0.7)


def watchtower(x, y, width, height, land):
    hut = y - height
    return (
        earthwork(x, y, width, height, land.earth)
        + shape(f'M{n(x - width * 0.28)} {n(hut)}v-8h{n(width * 0.56)}v8Z', land.lit, 1.5)
        + roof(x, hut - 7, width * 0.95, 9, land.tiles, 1.5)
    )


def caves(*places):
    """Dwellings dug into a wall, each with its lit arch."""
    return ''.join(
        shape(f'M{x - 5} {y}V{y - 7}Q{x} {y - 14} {x + 5} {y - 7}V{y}Z', '#4A2C1C', 1.4)
        + stroke(f'M{x - 7} {y - 7}Q{x} {y - 17} {x + 7} {y - 7}', 1.2, '#F0D9A8', 0.8)
        for x, y in places
    )


def beacon(x, y, width, height):
    """With straw on its top, to be lit."""
    top = y - height
    return (
        earthwork(x, y, width, height, NORTH.earth)
        + shape(f'M{n(x - width * 0.42)} {n(top)}v-5h{n(width * 0.84)}v5Z', mix(NORTH.earth, '#FFFFFF', 0.2), 1.5)
        + shape(f'M{n(x - 7)} {n(top - 5)}L{n(x - 2)} {n(top - 16)}h4L{n(x + 7)} {n(top - 5)}Z', '#D2AC5E', 1.5)
        + stroke(f'M{n(x - 4)} {n(top - 10)}h8', 1.1, '#7A5230')
    )


def yurt(x, y, width):
    high = width * 0.62
    return (
        shape(
            f'M{n(x - width / 2)} {n(y)}V{n(y - high * 0.45)}Q{n(x - width * 0.36)} {n(y - high * 0.9)} {n(x)} '
            f'{n(y - high)}Q{n(x + width * 0.36)} {n(y - high * 0.9)} {n(x + width / 2)} {n(y - high * 0.45)}V{n(y)}Z',
            '#EFE6D2',
            1.7,
        )
        + stroke(f'M{n(x - width / 2)} {n(y - high * 0.45)}H{n(x + width / 2)}', 1.8, '#A3503A')
        + shape(f'M{n(x - width * 0.1)} {n(y)}v{n(-high * 0.42)}h{n(width * 0.2)}V{n(y)}Z', '#6A3A28', 1.2)
    )


def pool(x, y, width, height=7):
    """What a southern town stands in."""
    return (
        f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{n(width / 2)}" ry="{height}" fill="#7FB0B2" stroke="#3F6A72" '
        'stroke-width="1.6"/>'
        + stroke(
            f'M{n(x - width * 0.36)} {n(y + 1)}h{n(width * 0.14)}M{n(x + width * 0.2)} {n(y + 2)}'
            f'h{n(width * 0.16)}',
            1.2,
            '#E4F0EA',
            0.8,
        )
    )


def swept(x, y, width, height, colour):
    """A roof whose corners rise like horns; (x, y) is the middle of the eaves."""
    half, top = width / 2, width * 0.17
    ribs = ''.join(
        f'M{n(x + i * top / 2)} {n(y - height * 0.92)}Q{n(x + i * half * 0.3)} {n(y - height * 0.3)} '
        f'{n(x + i * half * 0.38)} {n(y)}'
        for i in (-2, -1, 0, 1, 2)
    )
    return (
        shape(
            f'M{n(x - half)} {n(y - height * 0.5)}Q{n(x - half * 0.6)} {n(y - height * 0.18)} {n(x - top)} '
            f'{n(y - height)}H{n(x + top)}Q{n(x + half * 0.6)} {n(y - height * 0.18)} {n(x + half)} '
            f'{n(y - height * 0.5)}Q{n(x + half * 0.82)} {n(y + 1)} {n(x + half * 0.6)} {n(y + 2)}'
            f'H{n(x - half * 0.6)}Q{n(x - half * 0.82)} {n(y + 1)} {n(x - half)} {n(y - height * 0.5)}Z',
            colour,
            1.8,
        )
        + stroke(ribs, 0.9, mix(colour, '#FFFFFF', 0.3), 0.8)
        + stroke(f'M{n(x - top - 3)} {n(y - height - 1)}H{n(x + top + 3)}', 3.2, mix(colour, '#000000', 0.3))
    )


def stilted(x, y, width, height, roofs=1, colour=SOUTH.tiles):
    """A house on posts; y is the water."""
    legs, room = height * 0.24, height * 0.26
    left, right, floor = x - width * 0.36, x + width * 0.36, y - legs
    posts = ''.join(f'M{n(left + (right - left) * i / 4)} {n(y)}V{n(floor)}' for i in range(5))
    columns = ''.join(f'M{n(left + (right - left) * i / 4)} {n(floor)}V{n(floor - room)}' for i in range(5))
    drawn = (
        stroke(posts, 2.6)
        + stroke(posts, 1.2, '#8A5A34')
        + shape(f'M{n(left)} {n(floor)}V{n(floor - room)}H{n(right)}V{n(floor)}Z', SOUTH.lit, 1.7)
        + stroke(columns, 1.7, SOUTH.posts)
        + shape(f'M{n(left - 4)} {n(floor)}H{n(right + 4)}v3H{n(left - 4)}Z', '#9A6A3C', 1.4)
    )
    rise = (height - legs - room) / roofs
    for i in range(roofs):
        drawn += swept(x, floor - room - rise * i * 0.92, width * (1 - 0.3 * i), rise * 1.05, colour)
    return drawn


def palisade(x, y, width, height):
    count = round(width / 5)
    stakes = ''.join(f'M{n(x - width / 2 + i * 5)} {n(y)}v{n(-height)}l2.5 -3.4l2.5 3.4V{n(y)}Z' for i in range(count))
    return shape(stakes, SOUTH.earth, 1.1) + stroke(
        f'M{n(x - width / 2)} {n(y - height * 0.55)}h{count * 5}', 1.4, '#7A5230'
    )


def boat(x, y, size, sail=None):
    hull = f'M{n(x - 12 * size)} {n(y - 4 * size)}Q{n(x)} {n(y + 3 * size)} {n(x + 13 * size)} {n(y - 5 * size)}'
    drawn = shape(hull + f'L{n(x + 8 * size)} {n(y + 2 * size)}H{n(x - 8 * size)}Z', '#7A4C2E', 1.5)
    if sail:
        drawn = (
            stroke(f'M{n(x)} {n(y - 2 * size)}v{n(-27 * size)}', 1.8)
            + shape(
                f'M{n(x + 1)} {n(y - 6 * size)}V{n(y - 27 * size)}Q{n(x + 14 * size)} {n(y - 20 * size)} '
                f'{n(x + 11 * size)} {n(y - 6 * size)}Z',
                sail,
                1.5,
            )
            + stroke(''.join(f'M{n(x + 1)} {n(y - h * size)}h{n(11 * size)}' for h in (11, 16, 21)), 0.9, INK, 0.5)
            + drawn
        )
    return drawn


def terrace(x, y, width, height, steps=3):
    """Of white stone, with stairs."""
    drawn, rise = '', height / steps
    for i in range(steps):
        half = width / 2 - i * 7
        drawn += shape(f'M{n(x - half)} {n(y - rise * i)}v{n(-rise)}h{n(2 * half)}v{n(rise)}Z', COAST.earth, 1.7)
    stairs = ''.join(f'M{n(x - 8)} {n(y - height * t / 6)}h16' for t in range(1, 6))
    return (
        drawn
        + shape(f'M{n(x - 9)} {n(y)}L{n(x - 6)} {n(y - height)}h12L{n(x + 9)} {n(y)}Z', '#C4B79E', 1.5)
        + (stroke(stairs, 1, INK, 0.55))
    )


def surf(width, y):
    waves = ''.join(f'M{n(x)} {n(y)}q6 -5 12 0' for x in range(6, int(width) - 14, 13))
    return f'<ellipse cx="{n(width / 2)}" cy="{n(y - 1)}" rx="{n(width * 0.48)}" ry="7" fill="#8FB9B8"/>' + stroke(
        waves, 1.5, '#F1F3E4'
    )


def cliffs(colour, gap, high, flat):
    """On both sides of a pass; flat: of loess, which breaks off in steps."""
    dark, drawn = mix(colour, '#3A2A1E', 0.12), ''
    for side, tone in (-1, colour), (1, dark):
        at = lambda x, y: f'{n(52 + side * x)} {n(78 - y)}'
        edge = (
            f'M{at(50, 0)}L{at(46, high * 0.42)}L{at(36, high * 0.46)}L{at(33, high * 0.86)}L{at(18, high)}L{at(gap, 0)}Z'
            if flat
            else f'M{at(50, 0)}Q{at(44, high * 0.5)} {at(34, high * 0.62)}Q{at(30, high)} {at(22, high)}'
            f'Q{at(12, high * 0.6)} {at(gap, 0)}Z'
        )
        folds = f'M{at(34, high * 0.5)}L{at(36, high * 0.12)}M{at(24, high * 0.8)}L{at(25, high * 0.3)}'
        drawn += shape(edge, tone, 2) + stroke(folds, 1.4, INK, 0.45)
    return drawn


TOWNS = {
    'west-capital': lambda: earthwork(68, 78, 92, 26, WEST.earth)
    + house(WEST, 68, 53, 66, 42, 5)
    + roof(68, 21, 38, 15, WEST.tiles, 1.8)
    + watchtower(20, 96, 30, 46, WEST)
    + watchtower(116, 96, 30, 46, WEST)
    + ramparts(WEST, 68, 104, 118, 28, 9, 0.15),
    'west-city': lambda: house(WEST, 50, 52, 54, 38)
    + watchtower(90, 78, 27, 42, WEST)
    + ramparts(WEST, 54, 81, 94, 28, 7),
    'west-town': lambda: watchtower(22, 56, 24, 30, WEST)
    + house(WEST, 50, 40, 38, 26, 3)
    + ramparts(WEST, 42, 60, 68, 19, 6, 0)
    + caves((24, 60), (42, 60), (60, 60)),
    'west-pass': lambda: cliffs('#C99A5E', 14, 66, True)
    + ramparts(WEST, 52, 78, 44, 36, 4, 0.4)
    + house(WEST, 52, 43, 40, 28, 3),
    'north-capital': lambda: beacon(18, 96, 26, 52)
    + beacon(118, 96, 26, 52)
    + house(NORTH, 68, 64, 72, 42, 5)
    + roof(68, 30, 44, 17, NORTH.tiles, 1.8)
    + ramparts(NORTH, 68, 98, 112, 30, 9, 0.15)
    + yurt(24, 106, 25)
    + yurt(112, 106, 25),
    'north-city': lambda: beacon(90, 76, 23, 48)
    + house(NORTH, 48, 53, 56, 38)
    + ramparts(NORTH, 54, 77, 90, 26, 7)
    + yurt(17, 82, 23),
    'north-town': lambda: beacon(66, 52, 19, 30)
    + yurt(38, 42, 30)
    + ramparts(NORTH, 42, 57, 66, 15, 6, 0.2)
    + yurt(14, 61, 20),
    'north-pass': lambda: cliffs('#9AA39E', 16, 60, False)
    + ramparts(NORTH, 52, 62, 92, 16, 9, 0)
    + ramparts(NORTH, 52, 78, 42, 42, 4, 0.4)
    + beacon(52, 36, 22, 10),
    'south-capital': lambda: pool(68, 100, 128, 9)
    + stilted(26, 98, 48, 46)
    + stilted(110, 98, 48, 46)
    + stilted(68, 102, 84, 92, 2)
    + boat(112, 106, 0.8),
    'south-city': lambda: pool(54, 77, 102, 8)
    + stilted(84, 74, 42, 42)
    + stilted(44, 78, 66, 66, 2)
    + boat(90, 82, 0.75),
    'south-town': lambda: pool(42, 56, 78, 7) + stilted(62, 54, 32, 32, 1, '#B28B4E') + stilted(32, 57, 46, 46),
    'south-pass': lambda: cliffs('#7FA072', 14, 62, False)
    + pool(52, 77, 74, 6)
    + palisade(52, 77, 60, 18)
    + stilted(52, 79, 46, 60, 2),
    'coast-capital': lambda: surf(136, 104)
    + boat(16, 102, 1.15, '#E9D8B4')
    + terrace(72, 102, 108, 27)
    + house(COAST, 72, 76, 78, 38, 5)
    + house(COAST, 72, 47, 52, 30, 4)
    + roof(72, 20, 34, 13, COAST.tiles, 1.8),
    'coast-city': lambda: surf(108, 80)
    + terrace(48, 79, 80, 20, 2)
    + house(COAST, 48, 60, 60, 34)
    + roof(48, 30, 36, 14, COAST.tiles, 1.8)
    + boat(92, 82, 1.1, '#E9D8B4'),
    'coast-town': lambda: surf(84, 59)
    + terrace(36, 58, 56, 12, 1)
    + house(COAST, 36, 46, 44, 32, 3)
    + boat(70, 61, 0.95, '#D9A88A'),
    'coast-pass': lambda: cliffs('#A9A692', 15, 60, False)
    + ramparts(COAST, 52, 78, 46, 36, 4, 0.4)
    + house(COAST, 52, 43, 40, 28, 3),
}
for name, draw in TOWNS.items():
    size = SIZE[name.split('-')[1]]
    put(f'towns/{name}', *size, sh(*size) + draw(), name)
