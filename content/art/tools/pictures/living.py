"""What moves in the start menu, in the capital and in some rooms. Cloth is white; the game dyes it."""
import math
import re
from types import SimpleNamespace

from actors import USUAL, Point, actor, reaching, trunk
from common import ART, C, n, publish
from people import man
from stills import still
from scenes import cart
from things import INK, cloud, shape, stroke

import figtool


def picture(name, title, width, height, body):
    publish(
        f'views/pictures/{name}.svg',
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width}'
        f' {height}"><title>{title}</title>\n'
        f'{body}\n</svg>\n',
    )


def at(x, y, k, s):
    return f'<g transform="translate({n(x)} {n(y)}) scale({n(k, 3)})">{s}</g>'


picture(
    'living-flag',
    'A flag on its pole',
    60,
    40,
    shape('M1.500 3Q16 0 30 4T58.500 4L52 20L58.500 35Q44 39 30 35T1.500 37Z', '#FFF', 2)
    + stroke('M20 3V35M41 5V35', 5, '#000', 0.1),
)
picture(
    'living-standard',
    "An army's standard",
    300,
    190,
    shape('M2 10Q80 -4 150 10T297 8L262 94L297 180Q220 194 150 180T2 182Z', '#FFF', 3)
    + stroke('M4 30Q80 16 150 30T284 28M4 162Q80 176 150 160T284 162', 5, '#000', 0.25)
    + stroke('M84 10V180M176 14V184', 12, '#000', 0.08),
)
picture(
    'living-drape',
    'A long flag that hangs from a beam',
    30,
    92,
    shape('M1.500 1.500H28.500V80L15 90L1.500 80Z', '#FFF', 2)
    + stroke('M2 10H28M2 72H28', 3, '#000', 0.25)
    + stroke('M10 12V70M20 12V70', 3, '#000', 0.08),
)
picture('living-cloud', 'A cloud', 300, 92, at(158, 66, 1, cloud(0, 0, 1, '#FBF3DC', '#CDBE90', 1)))
picture(
    'living-puff',
    'Smoke',
    64,
    56,
    '<path d="M8 42Q-4 26 14 20Q16 2 34 6Q52 2 52 20Q66 28 54 42Q44 54 32 48' 'Q18 56 8 42Z" fill="#F3ECD8"/>',
)

# The people of the streets.
carry = stroke('M-30 2Q0 -10 30 2', 5, '#7A5A2C') + shape('M-40 4h20l-3 24h-14zM20 4h20l-3 24h-14z', '#A9823E', 2)
FOLK = [
    dict(robe='#7A3A2C', hat='cloth'),
    dict(robe='#6A5636', hat='straw', arm='hold', tool=carry),
    dict(robe='#5B4A66', hat='lady'),
    dict(robe='#3E4E52', hat='guan', beard=1),
    dict(robe='#3F5A48', hat='straw'),
]
STANCE = 0.6  # the share of a step's time in which the foot is on the ground


def foot(share, reach, lift):
    """Where it is: while it stands it goes back as fast as the body goes on. The last is its turn in degrees."""
    share %= 1
    if share < STANCE:
        at = share / STANCE
        leaving = max(0, at - 0.7) / 0.3
        return reach * (0.5 - at), -lift * 0.3 * leaving, 26 * leaving
    at = (share - STANCE) / (1 - STANCE)
    return reach * (at * at * (3 - 2 * at) - 0.5), -lift * (0.3 * (1 - at) + math.sin(at * math.pi)), 26 - 40 * at


STEPS = 9  # pictures of two steps
for i, looks in enumerate(FOLK):
    for step in range(STEPS):
        near, far = (foot(step / STEPS + side, 60, 12) for side in (0, 0.5))
        picture(
            f'living-folk-{i * STEPS + step + 1}',
            'Somebody in the street',
            36,
            44,
            at(16, 42, 0.172, man(0, 0, 1, **looks, feet=(near, far), lean=3)),
        )

# A soldier of the guard, and his cloth alone: what is neither hides it, as his armour does.
guard = still('infantry', 'idle', 0, 'spear,red')
CLOTH = {'#ad3628': '#FFFFFF', '#7e241b': '#A8A8A8', '#d9604a': '#FFFFFF', '#77241a': '#A8A8A8'}
cloth = re.sub(r'#[0-9a-f]{3,8}\b', lambda c: CLOTH.get(c[0].lower(), '#000'), guard, flags=re.I)


def place(s):
    return at(24, 86, 0.42, s)


picture('living-guard', 'A soldier of the guard', 48, 88, place(guard))
picture(
    'living-guard-cloth',
    'His cloth',
    48,
    88,
    f'<mask id="m" maskUnits="userSpaceOnUse" x="0" y="0" width="48" height="88">{place(cloth)}</mask>'
    '<rect width="48" height="88" fill="#FFF" mask="url(#m)"/>',
)

# The army that passes the start menu's castle.
MARCHING = 24  # pictures of two steps
soldier = figtool.Figure(ART / 'figures/infantry.fig')
parts = figtool.load_parts()


def leg(side, x, y, turn):
    """The angles that bring its ankle to that place below the hip."""
    thigh, shin = 29, 27
    far = min(math.hypot(x, y), thigh + shin - 0.1)
    first = math.atan2(-x, y) - math.acos((thigh**2 + far**2 - shin**2) / (2 * thigh * far))
    second = math.atan2(-x - math.sin(first) * thigh, y - math.cos(first) * thigh)
    angles = math.degrees(first), math.degrees(second - first), turn
    return [(f'{part}_{side}', angle) for part, angle in zip(('leg', 'shin', 'foot'), angles)]


def marching(share):
    sway, low = math.sin(2 * math.pi * share), 5 + 1.5 * math.cos(4 * math.pi * share)
    angles = [('torso', 5), ('head', 2), ('skirt', 3 * sway), ('arm_n', -20 + 3 * sway), ('fore_n', -60), ('hand', -3)]
    angles += [('arm_f', 4 + 20 * sway), ('fore_f', -30)]
    for side, later in ('n', 0), ('f', 0.5):
        x, y, turn = foot(share + later, 48, 11)
        angles += leg(side, x, 55 - low + y, turn)
    tracks = [('angle', bone, [(0, [angle], '')]) for bone, angle in angles] + [('offset', 'hip', [(0, [0, low], '')])]
    soldier.clips['march'] = dict(len=1, tracks=tracks)
    return '\n'.join(figtool.flat(soldier, parts, figtool.pose(soldier, 'march', 0, ['spear', 'red'])))


for i in range(MARCHING):
    picture(f'living-march-{i + 1}', 'A soldier on the march', 68, 120, at(31, 116, 0.6, marching(i / MARCHING)))
WAVES = 12  # pictures of what waves, flies or burns
for i in range(WAVES):

    def wave(k):
        return n(5 * math.sin((i / WAVES - k) * 2 * math.pi))

    def edge(y):
        return f'Q22 {n(y + float(wave(0.3)))} 34 {n(y + float(wave(0.55)))}T60 {n(y + float(wave(0.9)))}'

    picture(
        f'living-banner-{i + 1}',
        'A banner on the march',
        70,
        150,
        stroke('M8 148V14', 5, INK)
        + stroke('M8 148V14', 2.6, '#A5713F')
        + shape('M5 14L8 3L11 14Z', C.bronze3, 1.2)
        + shape(
            f'M9 18{edge(20)}L{n(54 + float(wave(0.7)) * 0.6)} 48L60 {n(78 + float(wave(0.9)))}'
            f'Q46 {n(78 + float(wave(0.7)))} 34 {n(78 + float(wave(0.55)))}T9 78Z',
            C.cinnabar,
            2,
        )
        + stroke(f'M9 26{edge(28)}', 2, '#FFF0D0', 0.7),
    )
FLOCK = [(6, 62), (52, 40), (100, 20), (150, 12), (196, 34), (238, 58)]
for frame in range(WAVES):

    def bird(x, y, i):
        beat = math.cos((frame / WAVES + i / 4) * 2 * math.pi)
        tip, bend, end = -0.5 - 4.5 * beat, -3 - 6.5 * beat, -1 - 6 * beat
        return stroke(
            f'M{x} {n(y + tip)}q8 {n(bend * 0.5)} 13 {n(1 - tip)}q5 {n(bend)} 14 {n(end)}', 3, '#4A3A2E', 0.85
        )

    picture(
        f'living-birds-{frame + 1}', 'Birds far away', 290, 80, ''.join(bird(x, y, i) for i, (x, y) in enumerate(FLOCK))
    )


def tongue(x, k, sway):
    """In the rooms: the furnace's fire, and what flies up from it or dances in a ray of light."""
    return at(
        x,
        150,
        k,
        shape(
            f'M-9 0C-18 -16 {n(-4 + sway)} -22 {n(-2 + sway * 2)} -42C{n(10 + sway)} -30 18 -16 9 0Q0 6 -9 0Z',
            '#E8742C',
            0,
        )
        + shape(f'M-5 0C-9 -10 {n(sway)} -14 {n(sway * 1.5)} -26C{n(7 + sway)} -16 9 -8 5 0Z', '#FFE79A', 0),
    )


for i in range(WAVES):
    turn = i / WAVES * 2 * math.pi
    picture(
        f'living-fire-{i + 1}',
        'The fire in the furnace',
        210,
        156,
        ''.join(
            tongue(x, 2.45 + 0.4 * math.sin(turn * (1 + k % 2) + k * 2.1), 3 * math.sin(turn + k * 1.9))
            for k, x in enumerate((38, 84, 128, 172))
        ),
    )

# The smith: he lifts his hammer from the anvil, and strikes.
BLOW = [1, 0.98, 0.9, 0.77, 0.6, 0.42, 0.26, 0.13, 0.05, 0, -0.03, -0.03, 0.1, 0.4, 0.78, 1, 0.95, 0.97, 1, 1]
STRUCK = BLOW.index(1, 1)
IRON = 112, -121  # what he works on, from between his feet


def between(share, *values):
    """Of three: lifted, half way, struck."""
    first, middle, last = values
    return first + (middle - first) * share * 2 if share < 0.5 else middle + (last - middle) * (share * 2 - 1)


def smith(frame):
    share = BLOW[frame]
    looks = dict(
        robe='#7A4A2E',
        trim='#5A3A26',
        skin='#C98F62',
        hat='cloth',
        cap=C.cinnabar,
        beard=1,
        legs='#4A3A30',
        bare_arms=True,
        lean=between(share, -5, 4, 15),
        tilt=between(share, 0, 4, 8),
        feet=((34, 0), (-30, 0)),
        hip=(0, -108),
    )
    trunk_at = trunk(SimpleNamespace(**USUAL | looks))
    hands = Point(between(share, 14, 62, 58), between(share, -228, -200, -136))
    arms = tuple(reaching(trunk_at(52, across), hands + (far, 0)) for across, far in ((-7, 0), (10, 6)))
    hammer = stroke('M-16 0H52', 7) + stroke('M-16 0H52', 4, '#A5713F') + shape('M44 -17H66V19H44Z', '#7A7A76', 2.4)
    tool = f'<g transform="rotate({n(between(share, -122, -62, 3))})">{hammer}</g>'
    flying = (frame - STRUCK) * 9 + 10
    sparks = ''.join(
        stroke(
            f'M{n(IRON[0] + math.cos(a) * flying)} {n(IRON[1] + math.sin(a) * flying)}'
            f'l{n(math.cos(a) * 12)} {n(math.sin(a) * 12)}',
            3,
            '#FFE79A',
        )
        for a in (-2.9, -2.5, -2.05, -1.6, -1.2, -0.75, -0.3)
    )
    return actor(0, 0, 1, **looks, arms=arms, tool=tool) + (sparks if frame >= STRUCK else '')


for frame in range(len(BLOW)):
    picture(f'living-smith-{frame + 1}', 'The smith at his anvil', 330, 390, at(110, 384, 1.26, smith(frame)))
picture('living-spark', 'A spark', 8, 8, '<circle cx="4" cy="4" r="3" fill="#FFD27A"/>')
picture('living-mote', 'Dust in the light', 6, 6, '<circle cx="3" cy="3" r="2" fill="#FFF6DC" fill-opacity=".6"/>')
picture(
    'living-petal',
    'A petal of plum blossom',
    14,
    12,
    shape('M1.500 6Q3 1 8 1.500L12.500 4.500Q11 10.500 6 10.500Q2.500 10 1.500 6Z', '#F6B9B4', 1, '#B5605E'),
)
for step, legs in enumerate(('M12 17l-3 5M31 17l4 4', 'M12 17l3 5M31 17l-3 5')):
    picture(
        f'living-mouse-{step + 1}',
        'A mouse on its way',
        58,
        24,
        stroke('M9 15Q-2 ' + str(18 if step else 8) + ' 2 ' + str(12 if step else 16), 2.4, '#B98A7A')
        + stroke(legs, 2.4, '#B98A7A')
        + shape('M7 16Q8 4 24 5Q34 3 42 10L53 16Q50 19 42 19H14Q8 20 7 16Z', '#8A7A6C', 1.8)
        + shape('M34 8Q32 1 38 1Q43 3 40 9Z', '#C9A092', 1.6)
        + '<circle cx="45" cy="13" r="1.600" fill="#1D1613"/>',
    )

# In the market a carter draws his load across the square.
ROLLING = 12  # pictures of two steps, in which the wheel turns by two spokes
for i in range(ROLLING):
    near, far = (foot(i / ROLLING + side, 49, 9) for side in (0, 0.5))
    looks = dict(robe='#6A5442', hat='straw', arms=((112, 128), (104, 120)), feet=(near, far), lean=9)
    load = f'<g transform="scale(-1 1)">{cart(0, -50, i / ROLLING * math.pi / 2)}</g>'
    picture(
        f'living-carter-{i + 1}',
        'A carter with his load',
        380,
        270,
        at(140, 266, 1, load) + at(310, 262, 1, man(0, 0, 1.02, **looks)),
    )


def flicker(i):
    turn = i / WAVES * 2 * math.pi
    sway, high = 5 * math.sin(turn) + 3 * math.sin(2 * turn), 1 + 0.1 * math.sin(turn + 1) + 0.05 * math.sin(3 * turn)
    return (
        f'<g transform="matrix(1 0 {n(-sway / 42)} {n(high)} 0 0)">'
        + shape('M-11 1C-20 -16 -6 -23 -3 -45C11 -31 20 -16 11 1Q0 8 -11 1Z', '#E8742C', 0)
        + shape('M-5 0C-9 -10 0 -14 0 -26C7 -16 9 -8 5 0Z', '#FFE79A', 0)
        + '</g>'
    )


for i in range(WAVES):
    picture(f'living-candle-{i + 1}', 'The flame of a lamp', 48, 66, at(24, 56, 1, flicker(i)))


def eased(frame, *stations):
    """Between the stations, each a frame and what is true in it."""
    (first, value), *others = stations
    for last, goal in others:
        if frame <= last:
            share = (frame - first) / (last - first)
            return value + (goal - value) * share * share * (3 - 2 * share)
        first, value = last, goal
    return value


def on_floor(x, half):
    return f'<ellipse cx="{x}" rx="{half}" ry="{n(half * 0.09 + 2)}" fill="#120C0A" fill-opacity=".4"/>'


# The keeper of the stores looks up from his list, counts, and writes it down.
COUNTING = 24


def keeper(frame):
    up = eased(frame, (0, 0), (4, 1), (9, 1), (13, 0))
    writes = math.sin((frame - 14) * 1.7) if 14 <= frame <= 21 else 0
    looks = dict(
        robe='#4E5A4A',
        trim=C.silk1,
        belt='#3A241A',
        hat='guan',
        beard=1.8,
        old=True,
        lean=2,
        tilt=11 - 22 * up,
        hip=(0, -112),
    )
    trunk_at = trunk(SimpleNamespace(**USUAL | looks))
    list_at = Point(66, -150)
    brush = Point(58 + 2 * writes + 14 * up, -178 + 5 * writes - 26 * up)
    arms = tuple(
        reaching(trunk_at(52, across), hand) for across, hand in ((-7, brush - (10, -2)), (10, list_at + (2, 12)))
    )
    slips = ''.join(stroke(f'M{x} -22V30', 7) + stroke(f'M{x} -22V30', 5, '#E3C98F') for x in range(-16, 25, 8))
    slips += stroke('M-18 -10H26M-18 18H26', 2, C.cinnabar)
    pen = stroke('M-6 -32L12 16', 5) + stroke('M-6 -32L12 16', 2.6, '#A5713F') + stroke('M12 16L15 24', 5)
    pen = f'<g transform="rotate({n(-50 * up)})">{pen}</g>'
    return on_floor(-2, 52) + actor(0, 0, 1, **looks, arms=arms, tool=pen, tool2=slips)


for frame in range(COUNTING):
    picture(f'living-keeper-{frame + 1}', 'The keeper of the stores', 230, 410, at(80, 404, 1.36, keeper(frame)))

# A lady plays the zither at weddings.
PLAYING = 24


def musician(frame):
    looks = dict(
        robe='#B5617C', trim=C.silk1, belt='#D9A33A', hat='lady', skin='#F2D3B0', kneel=True, hip=(0, -56), hang=18
    )
    swing = math.sin(frame / PLAYING * 2 * math.pi)
    looks |= dict(lean=7 + 1.5 * swing, tilt=6 + 5 * swing)
    trunk_at = trunk(SimpleNamespace(**USUAL | looks))
    plucks, presses = (math.sin(frame / PLAYING * 2 * math.pi * times) for times in (4, 2))
    hands = Point(38 + 4 * plucks, -60 - 9 * max(plucks, 0)), Point(78 + 4 * presses, -62 - 4 * presses)
    arms = tuple(reaching(trunk_at(52, across), hand) for across, hand in zip((-7, 10), hands))
    zither = (
        stroke('M164 -20V-2', 6)
        + shape('M18 -44L176 -33L182 -17L14 -26Z', '#5A2A1E', 2.4)
        + shape('M18 -44L176 -33L170 -43L36 -54Z', '#8E4A2E', 2.2)
        + stroke('M42 -50L166 -40M36 -47L168 -37', 1.4, C.bronze3)
    )
    return on_floor(30, 100) + actor(0, 0, 1, **looks, arms=arms) + zither


for frame in range(PLAYING):
    picture(f'living-musician-{frame + 1}', 'A lady at the zither', 400, 330, at(96, 324, 1.4, musician(frame)))
