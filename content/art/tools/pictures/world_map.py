"""The map of the world: silk ground, real coast and rivers, ink mountains; and the tables of its cities and roads."""
import functools
import math
from types import SimpleNamespace

from common import FONTS, Chance, brush, n, nearest, polygon, publish, silk, smooth, stops, svg, text
from geography import CITIES, GEO, LAND_OF, ROADS, H, W, project, road_points, road_table

RANGES = [  # name, size, spread, points
    ('秦岭', 1.15, 0.16, [(104.6, 34), (105.8, 33.85), (107.2, 33.8), (108.5, 33.85), (109.6, 33.9)]),
    ('伏牛', 0.85, 0.13, [(111.3, 33.75), (112.2, 33.7), (112.9, 33.6)]),
    ('太行', 1, 0.12, [(113.1, 36), (113.45, 36.6), (113.5, 37.2), (113.6, 37.6)]),
    ('', 0.95, 0.12, [(113.5, 38.4), (113.9, 38.9), (114.2, 39.3)]),
    ('', 0.7, 0.05, [(113.35, 35.65), (112, 35.45), (111.8, 35.6)]),
    ('吕梁', 0.85, 0.13, [(111.6, 36.7), (111.7, 37.1)]),
    ('', 0.85, 0.13, [(111.5, 38), (111.9, 38.6), (112.2, 39.4)]),
    ('燕山', 0.95, 0.14, [(116.6, 40.75), (117.6, 40.6), (118.6, 40.7), (119.8, 40.8), (120.6, 41.2)]),
    ('阴山', 1.05, 0.15, [(106.3, 41.05), (107.8, 41.3), (109.3, 41.1), (110.6, 41)]),
    ('', 0.9, 0.13, [(112.4, 40.9), (113.6, 40.75), (114.3, 40.7)]),
    ('巴山', 1.05, 0.2, [(106.9, 32), (107.9, 31.8), (108.9, 31.75), (110, 31.85), (110.8, 31.9)]),
    ('巫山', 0.95, 0.15, [(108.3, 30.1), (109.3, 30.2), (110.2, 30.3), (111, 30.5)]),
    ('岷山', 1.3, 0.28, [(103.2, 34.2), (103, 33.2), (102.9, 32.2), (102.7, 31.2), (102.5, 30), (102.6, 28.9)]),
    ('', 0.9, 0.15, [(104.6, 32.6), (104.4, 31.9)]),
    ('泰山', 0.95, 0.07, [(117.05, 36.25), (117.6, 36.2), (118.05, 36.2)]),
    ('沂蒙', 0.7, 0.08, [(117.8, 35.7), (118.1, 35.3)]),
    ('大别', 0.95, 0.14, [(114.9, 31.6), (115.6, 31.3), (116.2, 31.1)]),
    ('桐柏', 0.7, 0.08, [(113.2, 32.3), (113.6, 32.1)]),
    ('武陵', 1, 0.22, [(108.2, 28.4), (108.9, 28.9), (109.5, 29.4)]),
    ('', 1, 0.2, [(110.6, 27.7), (111.4, 28.2)]),
    ('幕阜', 0.85, 0.14, [(113.9, 28.9), (114.7, 28.9)]),
    ('', 0.95, 0.18, [(113.9, 27.7), (114.4, 28.1)]),
    ('黟山', 0.95, 0.15, [(117.8, 30.3), (118.5, 30.4), (119.3, 30.6)]),
    ('', 1, 0.22, [(117.4, 27.8), (118.2, 28.3), (119.2, 28.6), (120.2, 28.7)]),
    ('陇山', 0.85, 0.1, [(105.5, 35.2), (105.35, 35.7)]),
    ('', 0.8, 0.1, [(106.85, 35.15), (106.95, 35.5)]),
    ('贺兰', 0.95, 0.1, [(105.6, 38), (105.7, 38.7), (105.9, 39.3)]),
    ('祁连', 1.15, 0.2, [(102.3, 37.5), (103.2, 37.3), (104, 36.9)]),
    ('千山', 0.85, 0.14, [(123.4, 40.6), (124.2, 40.9), (124.6, 41.4)]),
    ('', 0.65, 0.06, [(121.2, 37.2), (121.8, 37.2)]),
    ('', 0.6, 0.06, [(113, 34.4)]),
    ('', 0.6, 0.1, [(108.4, 37.2), (109, 36.6)]),
    ('', 0.85, 0.12, [(115.3, 40.05)]),
    ('', 0.75, 0.12, [(119.8, 29.3), (120.4, 29.3)]),
]
LAKES = [
    ('云梦', 113.25, 29.95, 0.62, 0.26),
    ('洞庭', 112.75, 29.15, 0.34, 0.18),
    ('彭蠡', 116.3, 29.45, 0.3, 0.2),
    ('震泽', 119.98, 31.2, 0.25, 0.24),
    ('大野', 116.2, 35.42, 0.16, 0.09),
]
NAMES = [
    ('河', 110.45, 36.7, 40),
    ('河', 116.2, 37.5, 40),
    ('江', 108, 30.62, 40),
    ('江', 117.35, 31, 40),
    ('淮', 118.3, 33.25, 34),
    ('渭', 106, 34.72, 32),
    ('汉', 111.2, 32.85, 34),
    ('汾', 112.15, 36.9, 30),
    ('湘', 112.75, 27.75, 30),
]
TINTS = [  # colour, longitude, latitude, radii, opacity
    ('#C79A55', 107.5, 37, 900, 620, 0.34),
    ('#D8B76A', 115.6, 36, 900, 620, 0.3),
    ('#8FAE7C', 113.5, 30.5, 1200, 620, 0.36),
    ('#7FA48A', 119.5, 31, 620, 700, 0.32),
    ('#A98E5E', 112, 40.8, 1500, 380, 0.34),
    ('#7C9A72', 104.6, 30.4, 620, 520, 0.36),
    ('#B6A06A', 121, 41, 700, 420, 0.25),
]
RIVER_WIDTHS, RIVER_BENDS = (0, 6, 13, 22), (0, 5, 6, 8)  # by the river's class; the latter in steps
RIVER_STEP, MOST_TO_MOUTH = 10, 50
SHORE_STEP, NARROW, LONGEST_INLET = 6, 30, 60  # the last in steps
YELLOW_RIVER = '河水'


def peak(x, y, height, chance, caps=None):
    """caps: gets where snow lies on it, as left, top, width and height."""
    width = height * chance.between(1.15, 1.7)
    top = x + width * chance.between(-0.12, 0.14)
    left, right, steps = [], [], 6
    for i in range(steps + 1):  # concave slopes with small shoulders
        t = i / steps
        shoulder = chance.between(-1, 1) * height * 0.05 if 0 < i < steps else 0
        left.append((x - width / 2 + (top - x + width / 2) * t + shoulder, y - height * t**1.5 + shoulder * 0.6))
        right.append((x + width / 2 + (top - x - width / 2) * t + shoulder, y - height * t**1.35 + shoulder * 0.6))
    outline = smooth(left + right[-2::-1], False, 0.14)
    if caps is not None:
        (from_x, base), (to_x, _) = left[-3], right[-3]
        half = min(top - from_x, to_x - top)
        caps.append((top - half, y - height, 2 * half, base - y + height))
    paint = 1 if chance() < 0.3 else 2 if chance() < 0.5 else 0
    line = height * 0.052 + 1.1
    lit = brush(left[1:], lambda t: line * (0.25 + t * 0.9))
    shaded = brush(right[1 if chance() < 0.5 else 2 :][::-1], lambda t: line * (1.5 - t * 1.25))
    folds = ''
    for i in range(4):  # they hang from the lit ridge
        px, py = right[nearest((0.9 - i * 0.17) * steps)]
        qx, qy = px - width * 0.07 - i * width * 0.012, py + height * chance.between(0.16, 0.3)
        folds += f'M{n(px - width * 0.03)} {n(py + 2)}Q{n(px - width * 0.02)} {n((py + qy) / 2)} {n(qx)} {n(qy)}'
    folds += (
        f'M{n(top - width * 0.02)} {n(y - height + height * 0.1)}'
        f'q{n(-width * 0.06)} {n(height * 0.2)} {n(width * 0.01)} {n(height * 0.42)}'
    )
    return (
        f'<path d="{outline}Z" fill="url(#pk{paint})"/>'
        f'<path d="{lit}{shaded}" fill="#2E2A26" fill-opacity=".8"/>'
        f'<path d="{folds}" fill="none" stroke="#3A342E" stroke-opacity=".42" '
        f'stroke-width="{n(max(1, line * 0.42))}" stroke-linecap="round"/>'
    )


def peak_table():
    chance, caps = Chance(7), []
    for place in peaks():
        peak(*place, chance, caps)
    return '# the snow on each peak: left\ttop\twidth\theight\n' + ''.join(
        '\t'.join(str(nearest(number)) for number in cap) + '\n' for cap in caps
    )


def tuft(x, y, size):
    return (
        f'M{n(x)} {n(y)}q{n(-7 * size)} {n(-3 * size)} {n(-4.6 * size)} {n(-9 * size)}'
        f'q{n(4 * size)} {n(-8 * size)} {n(8 * size)} {n(-1 * size)}'
        f'q{n(4 * size)} {n(6 * size)} {n(-3.4 * size)} {n(10 * size)}z'
    )


def grove(x, y, size, chance=None):
    """Three tufts."""
    sway = chance or (lambda: 0.5)
    return ''.join(tuft(x + (i - 1) * 10 * size + 4 * sway() - 2, y + i % 2 * 4, size) for i in range(3))


def is_near(x, y, line, distance):
    """Whether the point lies within that distance of a line of many points."""
    for (ax, ay), (bx, by) in zip(line, line[1:]):
        if min(ax, bx) - distance < x < max(ax, bx) + distance and min(ay, by) - distance < y < max(ay, by) + distance:
            dx, dy = bx - ax, by - ay
            t = max(0, min(1, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy or 1)))
            if math.hypot(x - ax - dx * t, y - ay - dy * t) < distance:
                return True
    return False


def is_crowded(x, y, height, peaks):
    return any(math.hypot((px - x) * 0.8, (py - y) * 1.9) < 25 + height * 0.16 for px, py, _ in peaks)


def is_behind(x, y, peaks, above=0):
    return any(abs(px - x) < high and py - high - above < y < py + 16 for px, py, high in peaks)


def flow(line, step, reach):
    """Its bends as water makes them: even steps, each the mean of so many to either side. The ends stay."""
    even, left = [line[0]], step
    for (ax, ay), (bx, by) in zip(line, line[1:]):
        length = math.hypot(bx - ax, by - ay)
        while left < length:
            even.append((ax + (bx - ax) * left / length, ay + (by - ay) * left / length))
            left += step
        left -= length
    even.append(line[-1])
    last = len(even) - 1

    def at(i):
        """Beyond an end it goes on as its own mirror image."""
        if 0 <= i <= last:
            return even[i]
        (ex, ey), (x, y) = (even[0], even[min(last, -i)]) if i < 0 else (even[last], even[max(0, 2 * last - i)])
        return 2 * ex - x, 2 * ey - y

    weights = [(off, math.exp(-((2 * off / reach) ** 2))) for off in range(-reach, reach + 1)]
    whole = sum(weight for _, weight in weights)
    return [
        tuple(sum(at(i + off)[axis] * weight for off, weight in weights) / whole for axis in (0, 1))
        for i in range(last + 1)
    ]


MAIN = [project(place) for place in GEO['coast'][0]]
NORTH_WEST = [(W + 900, -400), (-400, -400)]  # the mainland goes on there
ROAD_LINES = [road_points(*road) for road in ROADS]
RIVERS = [
    SimpleNamespace(name=r['name'], size=r['w'], line=[project(place) for place in r['p']]) for r in GEO['rivers']
]


def is_taken(x, y, height):
    """By a city, a road or a river, so that nothing that high can stand there."""
    return (
        any(abs(c.x - x) < 50 + height * 0.42 and -46 < y - c.y < 40 + height * 0.9 for c in CITIES)
        or any(is_near(x, y - height * 0.3, line, 9 + height * 0.34) for line in ROAD_LINES)
        or any(
            is_near(x, y - height * 0.2, river.line, 9 + height * 0.3) or is_near(x, y - height * 0.95, river.line, 16)
            for river in RIVERS
        )
    )


SHORE = MAIN[::4] + NORTH_WEST + [(-400, H + 700), (MAIN[0][0], H + 900)]


def is_on_land(x, y):
    inside = False
    for (ax, ay), (bx, by) in zip(SHORE, SHORE[-1:] + SHORE):
        if (ay > y) != (by > y) and x < (bx - ax) * (y - ay) / (by - ay) + ax:
            inside = not inside
    return inside


def is_by_land(x, y, distance):
    return any(
        is_on_land(x + dx * distance, y + dy * distance) for dx, dy in [(0, 0), (1, 0), (-1, 0), (0, 1), (0, -1)]
    )


def without_inlets(coast):
    """Those that are too narrow for a line on either side."""
    wide, i = [], 0
    while i < len(coast):
        wide.append(coast[i])
        ends = range(min(i + LONGEST_INLET, len(coast) - 1), i + 2 * NARROW // SHORE_STEP, -1)
        i = next((end for end in ends if math.dist(coast[i], coast[end]) < NARROW), i + 1)
    return wide


@functools.cache
def land(is_exact=False):
    """The mainland's outline and the isles; the exact one is for the battlefields."""
    coast = MAIN[:1]
    for place in MAIN[1:]:
        if math.dist(coast[-1], place) > 3:
            coast.append(place)
    first = next(i for i, (_, y) in enumerate(coast) if y < H + 400)
    coast = coast[max(0, first - 1) :]
    if not is_exact:
        coast = without_inlets(flow(coast, SHORE_STEP, 3))
    isles = [[project(place) for place in isle] for isle in GEO['coast'][1:]]
    return polygon([*coast, *NORTH_WEST, (-400, H + 700), (coast[0][0], H + 700)], True) + ''.join(
        polygon(isle, True)
        for isle in isles
        if any(-50 < x < W + 50 and -50 < y < H + 50 for x, y in isle)
        and math.dist(isle[0], isle[-1]) < 5
        and (is_exact or not any(is_near(*isle[0], river.line, 90) for river in RIVERS))  # a mouth's sandbanks
    )


@functools.cache
def peaks():
    """x, y and height, the farthest first."""
    chance, found = Chance(300), []
    for _, size, spread, places in RANGES:
        line = [project(place) for place in places]
        length = sum(math.dist(a, b) for a, b in zip(line, line[1:]))
        for _ in range(max(5, nearest(length / 7 * (0.7 + spread * 3.6)))):
            t = chance() * (len(line) - 1) if len(line) > 1 else 0
            (ax, ay), (bx, by) = line[int(t)], line[min(len(line) - 1, int(t) + 1)]
            off = chance() + chance() - 1
            x = ax + (bx - ax) * (t % 1) + off * spread * 300
            y = ay + (by - ay) * (t % 1) + (chance() + chance() - 1) * spread * 250
            height = size * (1 - abs(off) * 0.5) * chance.between(54, 118)
            if not is_crowded(x, y, height, found) and not is_taken(x, y, height):
                found.append((x, y, height))
    return sorted((p for p in found if 10 < p[0] < W - 10 and p[1] > 60), key=lambda p: p[1])


def trees():
    """On the plains, more of them in the south."""
    chance, drawn = Chance(41), ''
    for _ in range(1500):
        x, y, dense, size = chance() * W, chance() * H, chance(), chance.between(0.8, 1.25)
        if (
            dense <= 0.3 + y / H * 0.5
            and is_on_land(x, y)
            and not is_taken(x, y, 22)
            and not is_behind(x, y, peaks(), 10)
        ):
            chance()
            drawn += grove(x, y, size, chance)
    return drawn


def waves():
    chance, drawn = Chance(11), ''
    for _ in range(300):
        x, y = chance.between(0, W), chance.between(0, H)
        if not is_by_land(x, y, 70):
            size, count = chance.between(0.8, 1.5), 0
            while count < 2 + int(chance() * 2):
                drawn += f'M{n(x + count * 30 * size)} {n(y)}q{n(15 * size)} {n(-15 * size)} {n(30 * size)} 0'
                count += 1
    return drawn


@functools.cache
def course(name):
    """With smooth bends."""
    return next(flow(r.line, RIVER_STEP, RIVER_BENDS[r.size]) for r in RIVERS if r.name == name)


def river(name, size, line):
    """As a brush stroke that widens from the spring, and as a line."""
    comes_from_outside = line[0][0] < 5 or line[0][1] > H - 5
    others = (place for other in RIVERS if other.size > size for place in course(other.name))
    mouth = min(others, key=lambda place: math.dist(place, line[-1]), default=line[0])
    joins = math.dist(mouth, line[-1]) < MOST_TO_MOUTH
    bends = flow([*line[:-2], mouth], RIVER_STEP, RIVER_BENDS[size]) if joins else course(name)
    swell = len(line)  # so that no two are alike

    def width(t):
        grown = 0.8 + 0.2 * t if comes_from_outside else 0.22 + 0.78 * min(1, t * 2.2)
        return RIVER_WIDTHS[size] * grown * (1 + 0.12 * math.sin(swell + t * len(bends) / 9))

    return SimpleNamespace(name=name, size=size, stroke=brush(bends, width), line=smooth(bends))


def lake(seed, longitude, latitude, rx, ry):
    chance, edge = Chance(seed), []
    for i in range(13):
        angle, reach = i / 13 * math.pi * 2, chance.between(0.85, 1.12)
        edge.append(project((longitude + math.cos(angle) * rx * reach, latitude + math.sin(angle) * ry * reach)))
    return smooth(edge, True)


def mountain(number, top, middle, foot):
    """A paint for peaks that fades out below."""
    return (
        f'<linearGradient id="pk{number}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="{top}"/>'
        f'<stop offset=".42" stop-color="{middle}"/><stop offset=".9" stop-color="{foot}" stop-opacity=".95"/>'
        f'<stop offset="1" stop-color="{foot}" stop-opacity="0"/></linearGradient>'
    )


def definitions(more=''):
    """What every map is painted with."""
    sea = stops((0, '#B7C9BC'), ('.6', '#8FB0AB'), (1, '#6C9497'))
    tints = ''.join(
        f'<radialGradient id="t{i}">{stops((0, colour, opacity), (1, colour, 0))}</radialGradient>'
        for i, (colour, *_, opacity) in enumerate(TINTS)
    )
    return f"""<defs>
<radialGradient id="seaG" cx=".62" cy=".42" r=".75">{sea}</radialGradient>
{mountain(0, '#4C8A77', '#9DB28A', '#E0CFA6')}
{mountain(1, '#3F7390', '#97AFA0', '#DFCFA8')}
{mountain(2, '#7D8F66', '#B9B685', '#E2D1A8')}
{tints}
{more}{silk('.25', '.17', '.09')}
<filter id="stain" x="0" y="0" width="1" height="1">\
<feTurbulence type="fractalNoise" baseFrequency=".0028" numOctaves="4" seed="21"/>\
<feColorMatrix values="0 0 0 0 .42  0 0 0 0 .27  0 0 0 0 .1  1.5 0 0 0 -.62"/></filter>
</defs>"""


def water():
    rivers = sorted((river(**vars(r)) for r in RIVERS), key=lambda r: (r.size, r.name == YELLOW_RIVER))
    lakes = [lake(i + 5, *place) for i, (_, *place) in enumerate(LAKES)]
    banks = ''.join(
        f'<path d="{r.stroke}" stroke="{"#7A5F2E" if r.name == YELLOW_RIVER else "#3C6068"}" stroke-width="4"/>'
        for r in rivers
    )
    shores = ''.join(
        f'<path d="{edge}" fill="#8DB3B0" stroke="#3F5F66" stroke-opacity=".75" stroke-width="3.4"/>' for edge in lakes
    )
    streams = ''.join(
        f'<path d="{r.stroke}" stroke="none" fill="{"#D2B36A" if r.name == YELLOW_RIVER else "#8FB9B8"}"/>'
        for r in rivers
    )
    currents = ''.join(
        f'<path d="{r.line}" stroke="#F4ECCF" stroke-opacity=".55" stroke-width="2" stroke-dasharray="46 30 18 60"/>'
        for r in rivers
        if r.size == 3
    )
    return '\n'.join([banks, shores, streams, currents])


def names():
    halo = ' stroke="#E8DAB6" stroke-width="7" stroke-linejoin="round" paint-order="stroke"'
    pale = ' fill-opacity=".7"'

    def word(letters, longitude, latitude, size, colour, more):
        x, y = project((longitude, latitude))
        return text(letters, x, y, size, colour, font=FONTS.title, anchor='middle', more=more)

    rivers = ''.join(word(*name, '#2F5560', halo) for name in NAMES)
    bay = word('渤', 119.3, 38.75, 74, '#35606A', pale) + word('海', 120.1, 38.75, 74, '#35606A', pale)
    sea = ''.join(word(one, 122.9, 34.2 - i * 0.62, 96, '#35606A', pale) for i, one in enumerate('东海'))
    return f'{rivers}\n{bay}\n{sea}'


def world():
    tints = ''
    for i, (_, longitude, latitude, rx, ry, _) in enumerate(TINTS):
        x, y = project((longitude, latitude))
        tints += f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{rx}" ry="{ry}" fill="url(#t{i})"/>'
    chance = Chance(7)
    mountains = '\n'.join(peak(*place, chance) for place in peaks())
    whole = f'<rect x="0" y="0" width="{W}" height="{H}"'
    body = f"""
{whole} fill="url(#seaG)"/>
<g fill="none" stroke-linejoin="round"><use href="#coast" stroke="#E9EBD6" stroke-opacity=".16" stroke-width="120"/>\
<use href="#coast" stroke="#E9EBD6" stroke-opacity=".2" stroke-width="74"/>\
<use href="#coast" stroke="#F3EFD8" stroke-opacity=".34" stroke-width="34"/></g>
<path d="{waves()}" fill="none" stroke="#F1F0DD" stroke-opacity=".5" stroke-width="2.6" stroke-linecap="round"/>
<use href="#coast" fill="#E6D5AE" stroke="#4A3B2C" stroke-width="4.5" stroke-linejoin="round"/>
<g clip-path="url(#land)">
{tints}
<use href="#coast" fill="none" stroke="#8A6B3E" stroke-opacity=".22" stroke-width="26" \
stroke-linejoin="round"/>
<g fill="none" stroke-linecap="round" stroke-linejoin="round">
{water()}
</g></g>
<path d="{trees()}" fill="#56764F" fill-opacity=".34"/>
{mountains}
<g font-weight="bold">{names()}</g>
{whole} filter="url(#stain)" opacity=".55"/>
{whole} filter="url(#silk)" opacity=".5"/>"""
    coast = f'<clipPath id="land"><use href="#coast"/></clipPath><path id="coast" d="{land()}"/>\n'
    return svg(W, H, f'<title>Dunmere world map, about 300 BC</title>{definitions(coast)}{body}')


def terrain():
    """Which battlefield lies where, in the spring colours of the table TerrainColor."""

    def spot(x, y, rx, ry):
        return f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{n(rx)}" ry="{n(ry)}"/>'

    deserts = spot(*project((107.3, 38.6)), 820, 640) + spot(*project((112, 41)), 1000, 330)
    woods = ''.join(spot(x, y - high * 0.3, high + 40, high + 30) for x, y, high in peaks())
    lakes = ''.join(spot(*project((lon, lat)), rx * 230, ry * 280) for _, lon, lat, rx, ry in LAKES)
    rivers = ''.join(
        f'<path d="{polygon(r.line)}" fill="none" stroke="#2040A0" stroke-width="{r.size * 18}"/>'
        for r in RIVERS
        if r.size > 1
    )
    return f"""<svg xmlns="http://www.w3.org/2000/svg" width="640" height="480" viewBox="0 0 {W} {H}" \
shape-rendering="crispEdges"><title>Battlefields</title>
<rect width="{W}" height="{H}" fill="#2040A0"/><path d="{land(True)}" fill="#40A040"/>
<g fill="#E0E0A0">{deserts}</g>
<g fill="#006020">{woods}{spot(*project((111, 27.6)), 1900, 300)}</g>
<g fill="#2040A0">{lakes}</g>
{rivers}
</svg>
"""


def city_table():
    rows = (
        (c.name, c.pinyin, c.state, c.x, c.y, c.kind, f'{c.longitude:g}', f'{c.latitude:g}', LAND_OF.get(c.name, ''))
        for c in CITIES
    )
    return '# name\tpinyin\tstate\tx\ty\tkind\tlon\tlat\tland\n' + ''.join(
        '\t'.join(map(str, row)) + '\n' for row in rows
    )


publish('art/map/world.svg', world)
publish('art/map/terrain.svg', terrain)
publish('art/map/cities.tsv', city_table)
publish('art/map/peaks.tsv', peak_table)
publish('art/map/roads.tsv', lambda: road_table(ROADS))
