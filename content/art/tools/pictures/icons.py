"""Our own icons: formations, and what the game-icons collection lacks."""
import math

from common import n, publish, svg


def col(x, *ys):
    """Formations that march to the right; they are drawn mirrored, as the player's men stand. The ring is the general."""
    return [(x, 256 + y) for y in ys]


def both(x, y):
    return [(x, 256 - y), (x, 256 + y)]


FORM = {
    'fang': [(150, 256), *[item for x in (55, 245, 340, 435) for item in col(x, -144, -48, 48, 144)]],
    'yuan': [
        (190, 256),
        *[(190 + 140 * math.cos(i * 0.698), 256 + 140 * math.sin(i * 0.698)) for i in range(9)],
        *col(450, -130, -44, 44, 130),
    ],
    'chong': [(140, 256), (55, 256), *both(140, 92), (225, 256), *col(370, -132, -44, 44, 132), *col(456, -88, 0, 88)],
    'zhui': [
        (60, 256),
        *both(60, 100),
        *both(165, 50),
        *both(165, 150),
        *both(265, 98),
        (265, 256),
        *both(360, 50),
        (452, 256),
    ],
    'jian': [
        (60, 256),
        (150, 256),
        (240, 256),
        (330, 256),
        *both(275, 172),
        *both(335, 112),
        *both(390, 54),
        (440, 256),
    ],
    'yan': [
        (70, 256),
        (170, 256),
        *both(240, 66),
        *both(310, 132),
        *both(380, 198),
        (310, 256),
        *both(380, 66),
        *both(450, 132),
    ],
    'xuan': [
        (160, 256),
        *[
            item
            for x, y in [(50, 256), (270, 256), (270, 90), (270, 422), (430, 256)]
            for item in [(x - 30, y - 32), (x + 32, y - 32), (x - 30, y + 32), (x + 32, y + 32)]
        ],
    ],
    'yu': [
        (150, 256),
        *[
            item
            for i, x in enumerate((58, 242, 334, 426))
            for item in col(x, *((-176, -88, 0, 88, 176) if i % 2 else (-132, -44, 44, 132)))
        ],
    ],
    'gou': [
        (120, 256),
        *col(35, -70, 0, 70),
        *col(215, -180, -90, 0, 90, 180),
        *[item for x in (305, 390, 470) for item in both(x, 180)],
        *col(325, -74, 0, 74),
        *both(410, 74),
    ],
}


def line(d, w):
    """Other pictures that the collection lacks: one colour, 512x512."""
    return f'<path d="{d}" fill="none" stroke-width="{w}" stroke-linecap="round" stroke-linejoin="round"/>'


OWN = {
    'plus': line('M256 96V416M96 256H416', 72),
    'bronze-helmet': '<path stroke="none" d="M256 14C214 28 188 60 192 108C208 88 226 80 242 80V118H270V80'
    'C286 80 304 88 320 108C324 60 298 28 256 14ZM92 290C92 180 164 122 256 122S420 180 420 290'
    'L436 456L350 484L336 340C330 310 300 298 256 298S182 310 176 340L162 484L76 456Z"/>'
    '<path d="M84 286C150 238 362 238 428 286M190 258C190 200 206 160 228 122M322 258'
    'C322 200 306 160 284 122M84 344H174M338 344H428M80 400H168M344 400'
    'H432" fill="none" stroke="#2C1E19" stroke-width="13"/>',
}
for f in OWN:
    publish(
        f'art/icons/{f}.svg',
        svg(512, 512, f'\n{OWN[f]}\n', ' fill="currentColor" stroke="currentColor" color="#C89F5E"'),
    )
for f in FORM:
    publish(
        f'art/icons/{f}.svg',
        svg(
            512,
            512,
            f'\n<circle cx="{n(512 - FORM[f][0][0])}" cy="{FORM[f][0][1]}" r="32" fill="none" stroke-width="17"/>\n'
            + ''.join(
                f'<circle cx="{n(512 - x)}" cy="{n(y)}" r="' + str(25 if f == 'xuan' else 30) + '" stroke="none"/>'
                for x, y in FORM[f][1:]
            )
            + '\n',
            ' fill="currentColor" stroke="currentColor" color="#C89F5E"',
        ),
    )
