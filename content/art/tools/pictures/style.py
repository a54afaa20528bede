"""What breaks the rules of STYLE.md: cities and roads that crowd each other, colours that cannot be told apart."""
import math
from itertools import combinations

from common import FORCE, C
from geography import CITIES, ROADS, road_points
from world_map import is_near, is_on_land

CAPITAL = '咸阳'
LEAST_BETWEEN_CITIES, LEAST_BESIDE_ROAD = 125, 48  # pixels of the map
LARGE_FORCES = '秦楚齐燕赵魏韩'
LEAST_APART = 0.12  # in OKLab
LEAST_ON_FLAG = 4.5
# How colours look to the colour-blind (Machado, at full strength): red, green and blue of the light from those.
SIGHT = {
    'normal': ((1, 0, 0), (0, 1, 0), (0, 0, 1)),
    'protan': ((0.152286, 1.052583, -0.204868), (0.114503, 0.786281, 0.099216), (-0.003882, -0.048116, 1.051998)),
    'deutan': ((0.367322, 0.860646, -0.227968), (0.280085, 0.672501, 0.047413), (-0.01182, 0.04294, 0.968881)),
    'tritan': ((1.255528, -0.076749, -0.178779), (-0.078411, 0.930809, 0.147602), (0.004733, 0.691367, 0.3039)),
}
CONTRASTS = [  # what, text, ground, least contrast
    ('ink0 on silk', C.ink0, C.silk1, 7),
    ('ink1 on silk', C.ink1, C.silk1, 7),
    ('ink2 on silk', C.ink2, C.silk1, 4.5),
    ('silk0 on lacquer', C.silk0, C.lacquer2, 7),
    ('#C9B69A on lacquer', '#C9B69A', C.lacquer2, 4.5),
    ('bronze3 on lacquer', C.bronze3, C.lacquer2, 7),
    ('white on primary', '#FFFFFF', '#C24532', 4.5),
    ('dark cinnabar on silk', C.cinnabar_dark, C.silk1, 4.5),
    ('cinnabar on silk', C.cinnabar, C.silk1, 4.5),
    ('dark jade on silk', C.jade_dark, C.silk1, 4.5),
    ('a disabled button', '#A79A8C', '#3A332E', 3),
    ('a button', C.silk0, '#4A2D22', 7),
]


def light(colour):
    """Red, green and blue, from 0 to 1, as strong as they shine."""
    shares = (value / 255 for value in bytes.fromhex(colour[1:]))
    return [share / 12.92 if share <= 0.04045 else ((share + 0.055) / 1.055) ** 2.4 for share in shares]


def product(matrix, vector):
    return [sum(a * b for a, b in zip(row, vector)) for row in matrix]


def contrast(a, b):
    bright, dark = sorted((sum(product([(0.2126, 0.7152, 0.0722)], light(one))) for one in (a, b)), reverse=True)
    return (bright + 0.05) / (dark + 0.05)


def oklab(colour, sight):
    seen = [max(0, value) for value in product(SIGHT[sight], light(colour))]
    cones = product(
        (
            (0.4122214708, 0.5363325363, 0.0514459929),
            (0.2119034982, 0.6806995451, 0.1073969566),
            (0.0883024619, 0.2817188376, 0.6299787005),
        ),
        seen,
    )
    return product(
        (
            (0.2104542553, 0.793617785, -0.0040720468),
            (1.9779984951, -2.428592205, 0.4505937099),
            (0.0259040371, 0.7827717662, -0.808675766),
        ),
        [math.cbrt(value) for value in cones],
    )


def crosses(a, b):
    """Whether two lines of many points meet."""

    def turn(p, q, r):
        return (r[1] - p[1]) * (q[0] - p[0]) > (q[1] - p[1]) * (r[0] - p[0])

    return any(
        turn(p, r, s) != turn(q, r, s) and turn(p, q, r) != turn(p, q, s)
        for p, q in zip(a, a[1:])
        for r, s in zip(b, b[1:])
    )


def map_problems():
    for a, b in combinations(CITIES, 2):
        if math.hypot(a.x - b.x, a.y - b.y) < LEAST_BETWEEN_CITIES:
            yield f'{a.name} and {b.name} lie too near'
    lines = {road: road_points(*road) for road in ROADS}
    for road, line in lines.items():
        name = '-'.join(road)
        for city in CITIES:
            if city.name not in road and is_near(city.x, city.y, line, LEAST_BESIDE_ROAD):
                yield f'the road {name} passes {city.name}'
        if not all(is_on_land(x, y) for x, y in road_points(*road, 40)):
            yield f'the road {name} goes over the sea'
    for a, b in combinations(ROADS, 2):
        if not set(a) & set(b) and crosses(lines[a], lines[b]):
            yield f'the roads {"-".join(a)} and {"-".join(b)} cross'
    reached, before = {CAPITAL}, 0
    while before < len(reached):
        before = len(reached)
        for road in ROADS:
            if reached & set(road):
                reached |= set(road)
    yield from (f'no road leads to {city.name}' for city in CITIES if city.name not in reached)


def colour_problems():
    for sight in SIGHT:
        for a, b in combinations(LARGE_FORCES, 2):
            if math.dist(oklab(FORCE[a].colour, sight), oklab(FORCE[b].colour, sight)) < LEAST_APART:
                yield f'{a} and {b} look alike to {sight} eyes'
    for name, force in FORCE.items():
        if contrast(force.colour, force.letters) < LEAST_ON_FLAG:
            yield f'the letters on the flag of {name} are hard to read'
    for what, text, ground, least in CONTRASTS:
        if contrast(text, ground) < least:
            yield f'{what}: a contrast of {contrast(text, ground):.1f} instead of {least}'


def problems():
    return [*map_problems(), *colour_problems()]
