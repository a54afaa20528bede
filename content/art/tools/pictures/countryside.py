"""What lies around the places of each land: fields, hamlets, woods and a sight; bridges, and boats. All of it is paler
than the places themselves. The anchor is the bottom middle."""
import functools
import math

from common import Chance, mix, n, smooth
from map_marks import put
from things import INK

LINE = '#4A3A2C'
FIELD, HAMLET, WOOD, SIGHT = (80, 44), (64, 42), (64, 42), (60, 40)
SMALL = {'field-3': (54, 30), 'field-4': (54, 30), 'wood-3': (34, 34), 'wood-4': (34, 34)}  # for little room


def line(path, width=1.2, colour=LINE, opacity=0.6):
    return (
        f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-opacity="{opacity}" '
        'stroke-linecap="round" stroke-linejoin="round"/>'
    )


def area(path, colour, width=1.2, opacity=0.62):
    return (
        f'<path d="{path}" fill="{colour}" stroke="{LINE}" stroke-opacity="{opacity}" stroke-width="{width}" '
        'stroke-linejoin="round"/>'
    )


def plots(seed, colours, furrows=4, banks=LINE, small=False):
    """Fields side by side, as one sees them from a hill."""
    chance, drawn = Chance(seed), ''
    across, down = (40, 17) if small else (58, 30)

    def at(u, v):
        """From the far left corner."""
        return down / 3 + 4 + u * across - v * down / 3, 7 + v * down + 2.5 * math.sin(u * 5 + seed)

    rows = [0, 0.5, 1] if small else [0, chance.between(0.28, 0.4), chance.between(0.62, 0.72), 1]
    for top, bottom in zip(rows, rows[1:]):
        columns = [0, chance.between(0.3, 0.44), chance.between(0.6, 0.76), 1]
        for left, right in zip(columns, columns[1:]):
            if chance() < 0.1:
                continue
            corners = [at(left, top), at(right, top), at(right, bottom), at(left, bottom)]
            path = 'M' + 'L'.join(f'{n(x)} {n(y)}' for x, y in corners) + 'Z'
            colour = chance.pick(colours)
            drawn += (
                f'<path d="{path}" fill="{colour}" stroke="{banks}" stroke-opacity=".55" stroke-width="1.2" '
                'stroke-linejoin="round"/>'
            )
            lies = chance() < 0.5
            for i in range(1, furrows):
                t = i / furrows
                ends = (
                    (at(left + 0.02, top + (bottom - top) * t), at(right - 0.02, top + (bottom - top) * t))
                    if lies
                    else (at(left + (right - left) * t, top + 0.04), at(left + (right - left) * t, bottom - 0.04))
                )
                drawn += line(
                    'M' + 'L'.join(f'{n(x)} {n(y)}' for x, y in ends), 0.9, mix(colour, '#3A2A1A', 0.45), 0.55
                )
    return drawn


def hut(x, y, size, straw='#B9975A', clay='#E2CFA4'):
    return (
        area(f'M{n(x - 8 * size)} {n(y)}v{n(-7 * size)}h{n(16 * size)}v{n(7 * size)}Z', clay)
        + area(f'M{n(x - 2 * size)} {n(y)}v{n(-5 * size)}h{n(4 * size)}v{n(5 * size)}Z', '#6A4A34', 0.8)
        + area(
            f'M{n(x - 11 * size)} {n(y - 6 * size)}Q{n(x - 6 * size)} {n(y - 10 * size)} {n(x - 5 * size)} '
            f'{n(y - 15 * size)}H{n(x + 5 * size)}Q{n(x + 6 * size)} {n(y - 10 * size)} {n(x + 11 * size)} '
            f'{n(y - 6 * size)}Z',
            straw,
            1.3,
        )
    )


def hall(x, y, size, tiles='#7E8C88'):
    """Under tiles: in a town's suburbs."""
    return hut(x, y, size, tiles, '#EADCBC') + line(
        f'M{n(x - 5 * size)} {n(y - 15 * size)}h{n(10 * size)}', 2.2, INK, 0.6
    )


def granary(x, y, size):
    return (
        area(f'M{n(x - 6 * size)} {n(y)}v{n(-10 * size)}h{n(12 * size)}v{n(10 * size)}Z', '#DCC08C')
        + line(f'M{n(x - 6 * size)} {n(y - 4 * size)}h{n(12 * size)}', 1.1)
        + area(
            f'M{n(x - 9 * size)} {n(y - 9 * size)}L{n(x)} {n(y - 19 * size)}L{n(x + 9 * size)} {n(y - 9 * size)}Z',
            '#B08E56',
        )
    )


def shade(x, y, width):
    return f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{n(width / 2)}" ry="3.4" fill="{INK}" fill-opacity=".16"/>'


def crown(x, y, size, colour):
    """A broad tree; y: its foot."""
    top = y - 5 * size
    points = [
        (x + 9 * size * math.cos(a) * (1 + 0.1 * math.sin(3 * a + x)), top - 8 * size + 8 * size * math.sin(a))
        for a in (i * math.pi / 4 for i in range(8))
    ]
    return (
        line(f'M{n(x)} {n(y)}v{n(-7 * size)}', 2 * size, '#5E4632', 0.9)
        + area(smooth(points, True), colour)
        + line(
            f'M{n(x - 4 * size)} {n(top - 9 * size)}q{n(4 * size)} {n(-4 * size)} {n(8 * size)} 0', 1, '#F4F0CC', 0.4
        )
    )


def poplar(x, y, size, colour):
    return line(f'M{n(x)} {n(y)}v{n(-6 * size)}', 1.8 * size, '#5E4632', 0.9) + area(
        f'M{n(x)} {n(y - 4 * size)}Q{n(x - 6 * size)} {n(y - 9 * size)} {n(x)} {n(y - 27 * size)}'
        f'Q{n(x + 6 * size)} {n(y - 9 * size)} {n(x)} {n(y - 4 * size)}Z',
        colour,
    )


def fir(x, y, size, colour):
    tiers = ''.join(
        area(
            f'M{n(x - w * size)} {n(y - low * size)}L{n(x)} {n(y - (low + 10) * size)}L{n(x + w * size)} '
            f'{n(y - low * size)}Q{n(x)} {n(y - (low - 2.5) * size)} {n(x - w * size)} {n(y - low * size)}Z',
            colour,
        )
        for low, w in ((4, 8), (10, 6.2), (16, 4.2))
    )
    return line(f'M{n(x)} {n(y)}v{n(-6 * size)}', 2 * size, '#5E4632', 0.9) + tiers


def bamboo(x, y, size, colour):
    stems, leaves = '', ''
    for lean in (-5, 0, 5):
        tx, ty = x + lean * 2 * size, y - (25 - abs(lean)) * size
        stems += f'M{n(x + lean * 0.7 * size)} {n(y)}Q{n(x + lean * 0.8 * size)} {n(y - 15 * size)} {n(tx)} {n(ty)}'
        for i in range(3):
            bx, by, reach = tx - lean * 0.25 * i, ty + i * 5.5 * size, (6 + i) * size
            for side in (-1, 1):
                leaves += (
                    f'M{n(bx)} {n(by)}q{n(side * reach * 0.7)} {n(-2 * size)} {n(side * reach)} {n(4 * size)}'
                    f'q{n(-side * reach * 0.7)} {n(0.5 * size)} {n(-side * reach)} {n(-4 * size)}Z'
                )
    return line(stems, 1.7, mix(colour, '#3A2A1A', 0.35), 0.9) + area(leaves, colour, 0.5, 0.35)


def grove(seed, draw, colours, count=6, size=1):
    """Trees, the farthest first."""
    chance = Chance(seed)
    spots = sorted(
        ((12 + (i + 0.5) * 42 / count + chance.between(-3, 3), chance.between(28, 38)) for i in range(count)),
        key=lambda spot: spot[1],
    )
    return shade(32, 37, 54) + ''.join(
        draw(x, y, size * chance.between(0.72, 1), chance.pick(colours)) for x, y in spots
    )


def pair(draw, colours, is_mirrored):
    left, right = (0.9, 0.65) if is_mirrored else (0.75, 0.9)
    return shade(17, 29, 26) + draw(11, 28, left, colours[0]) + draw(23, 30, right, colours[1])


def yurt(x, y, size):
    return (
        area(
            f'M{n(x - 10 * size)} {n(y)}v{n(-6 * size)}Q{n(x - 7 * size)} {n(y - 13 * size)} {n(x)} {n(y - 14 * size)}'
            f'Q{n(x + 7 * size)} {n(y - 13 * size)} {n(x + 10 * size)} {n(y - 6 * size)}v{n(6 * size)}Z',
            '#EDE5D2',
        )
        + line(f'M{n(x - 10 * size)} {n(y - 6 * size)}h{n(20 * size)}', 1.4, '#A3604A', 0.8)
        + area(f'M{n(x - 2 * size)} {n(y)}v{n(-5 * size)}h{n(4 * size)}v{n(5 * size)}Z', '#7A5440', 0.8)
    )


def animal(x, y, size, colour, horns=False, neck=1):
    """It grazes, or looks up; y: its feet."""
    legs = ''.join(f'M{n(x + at * size)} {n(y - 4 * size)}v{n(4 * size)}' for at in (-4, -2, 3, 5))
    head = f'M{n(x - 5 * size)} {n(y - 7 * size)}l{n(-4 * size)} {n(-4 * size * neck)}'
    return line(
        legs, 1.2 * size, colour, 1
    ) + f'<ellipse cx="{n(x)}" cy="{n(y - 6 * size)}" rx="{n(6.4 * size)}" ry="{n(3.4 * size)}" fill="{colour}" ' f'stroke="{LINE}" stroke-opacity=".55" stroke-width=".9"/>' + line(
        head, 2.6 * size, colour, 1
    ) + (
        line(f'M{n(x - 9 * size)} {n(y - 11 * size)}q{n(-2 * size)} {n(-3 * size)} {n(2 * size)} {n(-4 * size)}', 1)
        if horns
        else ''
    )


def grass(seed, colour, count=16):
    chance, tufts = Chance(seed), ''
    for _ in range(count):
        x, y = chance.between(8, 72), chance.between(16, 40)
        tufts += f'M{n(x - 3)} {n(y - 4)}l2 4M{n(x)} {n(y - 5)}v5M{n(x + 3)} {n(y - 4)}l-2 4'
    return f'<ellipse cx="40" cy="27" rx="37" ry="15" fill="{colour}" fill-opacity=".5"/>' + line(
        tufts, 1.2, mix(colour, '#3A4A2A', 0.45), 0.8
    )


def caves():
    """Homes in a bluff of loess."""
    doors = ''.join(
        area(f'M{x - 4} 36v-6Q{x} 24 {x + 4} 30v6Z', '#5E3C26', 1)
        + line(f'M{x - 6} 30Q{x} 20 {x + 6} 30', 1, '#F4E0B4')
        for x in (18, 32, 46)
    )
    return (
        shade(32, 37, 58)
        + area('M4 37L8 22L16 19L20 12H46L52 20L58 23L61 37Z', '#CFA468', 1.4)
        + line('M20 17H47M10 24H54', 1, '#7A5230', 0.5)
        + doors
    )


def stilts(x, y, size):
    legs = ''.join(f'M{n(x + at * size)} {n(y)}v{n(-6 * size)}' for at in (-7, 0, 7))
    return line(legs, 1.6, '#6E4C30', 0.9) + hut(x, y - 5 * size, size, '#A0623E', '#EAD6A6')


def pond(x, y, width, height, colour='#8FB9B4'):
    edge = [
        (x + width / 2 * math.cos(a) * (1 + 0.07 * math.sin(2 * a + 1)), y + height / 2 * math.sin(a))
        for a in (i * math.pi / 5 for i in range(10))
    ]
    return area(smooth(edge, True), colour, 1.3, 0.5)


def junk(x, y, size, sail):
    """It comes out of the water, so it has no shadow."""
    ribs = ''.join(f'M{n(x + 1)} {n(y - h * size)}h{n(12 * size)}' for h in (11, 16, 21))
    return (
        line(f'M{n(x)} {n(y - 3 * size)}v{n(-25 * size)}', 1.6, LINE, 0.9)
        + area(
            f'M{n(x + 1)} {n(y - 6 * size)}V{n(y - 27 * size)}Q{n(x + 16 * size)} {n(y - 19 * size)} {n(x + 13 * size)} '
            f'{n(y - 6 * size)}Z',
            sail,
        )
        + line(ribs, 0.9)
        + area(
            f'M{n(x - 14 * size)} {n(y - 5 * size)}Q{n(x)} {n(y)} {n(x + 15 * size)} {n(y - 6 * size)}'
            f'L{n(x + 9 * size)} {n(y + 2 * size)}H{n(x - 9 * size)}Z',
            '#8A5E3E',
        )
        + line(
            f'M{n(x - 16 * size)} {n(y + 4 * size)}h{n(9 * size)}M{n(x + 4 * size)} {n(y + 5 * size)}h{n(12 * size)}',
            1.3,
            '#F1F3E4',
            0.8,
        )
    )


MILLET = ['#CDBB72', '#B9BC74', '#D9C583', '#A9B26C', '#C7A862']
PADDY = ['#A3C3A0', '#8FBBA8', '#9CBB7C', '#B4CC92', '#86AE9C']
LOESS = ['#D9B274', '#C99F62', '#C3B06C', '#DDBE86']
SALT = ['#E6E6DA', '#C9D8D4', '#DCE2D6', '#B5CBC9']
GREEN, PINES, MILD = ['#8FA768', '#7C9A66', '#A3B070'], ['#6E8F78', '#5F8270', '#7F9A7C'], ['#B0AE66', '#9BA764']
THINGS = {
    'field-1': lambda: plots(3, MILLET),
    'field-2': lambda: plots(8, MILLET),
    'hamlet-1': lambda: shade(32, 37, 56) + hut(20, 29, 0.85) + hut(45, 31, 0.9) + hut(31, 38, 1),
    'suburb-1': lambda: shade(32, 38, 60)  # a walled ward with its market's flag
    + hall(17, 27, 0.8)
    + hall(46, 27, 0.8)
    + line('M32 30v-24', 1.5, '#6E4C30', 0.9)
    + area('M33 7q6 -3 11 1q-5 2 -11 5Z', '#C27A5E', 0.9)
    + hall(31, 32, 1)
    + area('M4 39v-7h22v7ZM38 39v-7h22v7Z', '#D8C396'),
    'suburb-2': lambda: shade(32, 38, 58)
    + granary(15, 30, 0.95)
    + granary(34, 29, 0.95)
    + hall(51, 34, 0.8)
    + granary(24, 39, 1),
    'suburb-3': lambda: shade(32, 38, 60)  # a temple between its gate towers
    + area('M4 39v-5H60v5Z', '#D8C396')
    + ''.join(
        area(f'M{x - 3} 34l1 -14h4l1 14Z', '#E2CFA4') + area(f'M{x - 7} 21l3 -5h8l3 5Z', '#7E8C88') for x in (10, 54)
    )
    + hall(32, 34, 1.45),
    'wood-1': lambda: grove(5, crown, GREEN),
    'wood-2': lambda: grove(12, crown, GREEN, 4, 1.1),
    'sight-1': lambda: shade(30, 35, 40)
    + crown(20, 33, 1.25, GREEN[1])
    + area('M35 35v-5h14v5Z', '#C9BFA8')  # a well beneath a tree
    + line('M36 30v-11M48 30v-11M34 19h16M42 19v9', 1.6, '#6E4C30', 0.9),
    'west-field-1': lambda: plots(21, LOESS, 5),
    'west-field-2': lambda: plots(27, LOESS, 3),
    'west-hamlet-1': caves,
    'west-wood-1': lambda: grove(31, poplar, MILD, 5),
    'west-wood-2': lambda: grove(33, poplar, MILD, 3, 1.1),
    'west-sight-1': lambda: shade(30, 35, 48)
    + animal(17, 35, 1, '#A9794C', True)
    + line('M22 27h12', 1.6, '#6E4C30', 0.9)  # an ox cart
    + area('M33 29l-2-9h22l-2 9Z', '#B98A54')
    + (
        f'<circle cx="42" cy="30" r="6" fill="none" stroke="{LINE}" stroke-opacity=".8" stroke-width="1.6"/>'
        + line('M42 24v12M36 30h12', 1)
    ),
    'north-field-1': lambda: grass(41, '#B7B77C')
    + ''.join(animal(x, y, 0.62, '#F0E9DA', neck=0.2) for x, y in ((22, 24), (38, 21), (54, 27), (32, 34), (47, 37))),
    'north-field-2': lambda: grass(44, '#BDB684', 22),
    'north-hamlet-1': lambda: shade(32, 37, 56) + yurt(19, 29, 0.95) + yurt(47, 31, 0.9) + yurt(33, 38, 1.1),
    'north-wood-1': lambda: grove(51, fir, PINES, 5),
    'north-wood-2': lambda: grove(54, fir, PINES, 3, 1.1),
    'north-sight-1': lambda: shade(30, 36, 50)  # wild horses
    + animal(20, 27, 0.9, '#8E6240')
    + animal(44, 28, 0.9, '#C9A67A')
    + animal(32, 37, 1, '#6E4A34'),
    'south-field-1': lambda: plots(61, PADDY, 4, '#5A7A56'),
    'south-field-2': lambda: plots(66, PADDY, 5, '#5A7A56'),
    'south-hamlet-1': lambda: pond(32, 35, 58, 11) + stilts(20, 32, 0.85) + stilts(45, 33, 0.85) + stilts(32, 39, 0.95),
    'south-wood-1': lambda: shade(32, 37, 52)
    + ''.join(
        bamboo(x, y, 1, colour) for x, y, colour in ((17, 34, '#86AE62'), (46, 35, '#78A05E'), (31, 39, '#97BA6C'))
    ),
    'south-wood-2': lambda: grove(71, crown, ['#6F9A68', '#7FA66A', '#5F8C66'], 5, 1.05),
    'south-sight-1': lambda: pond(30, 30, 54, 16)  # a buffalo by its pond
    + ''.join(f'<ellipse cx="{x}" cy="{y}" rx="4" ry="2" fill="#7FA86E"/>' for x, y in ((42, 27), (47, 31), (38, 33)))
    + animal(20, 34, 1.05, '#6A6258', True, 0.5),
    'coast-field-1': lambda: plots(81, SALT, 1, '#8A9A98'),
    'coast-field-2': lambda: plots(84, MILLET),
    'coast-hamlet-1': lambda: shade(32, 37, 56)
    + hut(19, 30, 0.9, '#8E9A94', '#EFE6D2')
    + hut(44, 37, 1, '#8E9A94', '#EFE6D2')
    + line('M20 38v-8M32 39v-8M20 31q6 5 12 0M20 34q6 5 12 0M23 32v5M29 32v5', 1.1),  # nets hung to dry
    'coast-wood-1': lambda: grove(91, fir, PINES, 5),
    'coast-wood-2': lambda: grove(95, crown, GREEN, 4),
    'coast-sight-1': lambda: shade(30, 36, 44)
    + area('M8 32Q28 38 52 29L44 37H16Z', '#9A6C46')
    + line('M27 34V12M27 14L47 30M27 14L11 31', 1.4, '#6E4C30', 0.9),  # drawn ashore
    'boat-1': lambda: junk(28, 32, 0.95, '#E9DBB8'),
    'boat-2': lambda: junk(24, 32, 0.75, '#D8A98C') + junk(44, 28, 0.55, '#E9DBB8'),
}
for land, colours, banks, tree, leaves in (
    ('', MILLET, LINE, crown, GREEN),
    ('west-', LOESS, LINE, poplar, MILD),
    ('north-', [], '', fir, PINES),
    ('south-', PADDY, '#5A7A56', crown, ['#6F9A68', '#7FA66A']),
    ('coast-', MILLET, LINE, fir, PINES),
):
    for number, seed in (3, 13), (4, 30):
        if colours:
            THINGS[f'{land}field-{number}'] = functools.partial(plots, seed, colours, 3, banks, True)
        THINGS[f'{land}wood-{number}'] = functools.partial(pair, tree, leaves, number == 4)
KINDS = {'field': FIELD, 'hamlet-1': HAMLET, 'suburb': HAMLET, 'wood': WOOD, 'sight-1': SIGHT, 'boat': SIGHT}
for name, draw in THINGS.items():
    size = next(size for kind, size in {**SMALL, **KINDS}.items() if kind in name)
    put(f'land/{name}', *size, draw(), name.replace('-', ' '))
put(
    'bridge',
    24,
    20,
    '<path d="M-1 3H25V17H-1Z" fill="#B98F5C" stroke="#4A3222" stroke-width="1.6"/>'
    '<path d="M3 3V17M7 3V17M11 3V17M15 3V17M19 3V17M23 3V17" stroke="#6E4C30" stroke-width="1.1"/>'
    '<path d="M-1 2.4H25M-1 17.6H25" stroke="#4A3222" stroke-width="2.6"/>'
    '<path d="M6 0.8V4M18 0.8V4M6 16V19.2M18 16V19.2" stroke="#4A3222" stroke-width="3"/>',
    'A piece of a bridge, to be put end to end',
    '12 10',
)
