"""What generals and strategists can do: fire, water, wind and stone, and the tricks of war."""
import math

import arms
import horses
import treasures
import writings
from ink import around, bar, colour, cord, disc, mark, place, ring, solid, taper
from provisions import vessel


def several(drawing, count, spots):
    """One drawing at the first `count` spots of x, y, size and turn."""
    return ''.join(place(drawing, x, y, turn, size) for x, y, size, turn in spots[: int(count)])


# -- What the elements are drawn with; each about 100 high, its middle at 0,0


def flame(dye='fire'):
    return solid(
        dye,
        'M0,52 C-36,52 -50,20 -34,-8 C-26,-22 -24,-34 -28,-50 C-10,-42 0,-28 0,-12 C8,-26 6,-48'
        ' -6,-68 C26,-50 46,-16 42,16 C40,38 24,52 0,52Z',
        'light M-6,60 C-50,50 -50,20 -34,-8 C-26,-22 -24,-34 -28,-54 L-16,-40 C-14,-10 -30,10 -10,52Z',
        'gold.plain M0,56 C-24,52 -28,26 -14,6 C-8,18 0,12 2,-8 C20,8 28,26 20,42 C14,52 8,54 0,56Z',
        'gold.shine M2,56 C-12,50 -10,36 2,24 C14,36 14,50 2,56Z',
    )


def bolt(dye='gold'):
    return solid(
        dye,
        'M-10,-62 H28 L10,-16 H34 L-18,64 L-4,6 H-28Z',
        'light M-12,-64 H14 L-6,-6 H-30Z',
        'shine M-6,-58 H2 L-14,-4 H-20Z',
    )


def cloud(dye='ash'):
    return solid(
        dye,
        'M-62,22 C-84,20 -84,-10 -58,-12 C-56,-42 -16,-48 -4,-26 C12,-44 48,-36 46,-10 C74,-12 76,20 54,22Z',
        'light M-84,10 C-70,-16 -56,-40 -20,-40 C0,-24 20,-40 46,-26 L40,-8 C10,-16 -40,-10 -66,8Z',
        'dark/3.4 M-36,8 c0,-14 20,-14 20,-2 c0,8 -10,8 -11,2 M16,8 c0,-14 20,-14 20,-2 c0,8 -10,8 -11,2',
    )


def rock(dye='ash'):
    return solid(
        dye,
        'M-44,-4 L-30,-40 L10,-48 L42,-24 L46,16 L18,44 L-24,38Z',
        'light M-50,0 L-30,-44 L10,-52 L20,-20 L-16,-8Z',
        'dark M50,0 L46,50 H-24 L-20,30 L14,20 L22,-16Z',
        'dark/3 M-16,-8 L-20,30 M20,-20 L-16,-8',
    )


def ice():
    shard = lambda x, y, size, turn: place(
        solid(
            'ice',
            'M-15,50 L-18,-14 L0,-62 L16,-12 L14,50Z',
            'light M-20,54 V-14 L0,-66 L-2,54Z',
            'shine M-12,40 L-13,-12 L-3,-40 L-6,40Z',
            'dark/2.4 M0,-58 L-1,50',
            line=4.6 / size,
        ),
        x,
        y,
        turn,
        size,
    )
    return (
        shard(-38, 12, 0.8, -26)
        + shard(38, 14, 0.78, 26)
        + shard(0, -2, 1.12, 2)
        + shard(-20, 32, 0.5, -12)
        + shard(22, 34, 0.46, 14)
    )


def spout():
    return solid(
        'blue',
        'M-24,58 C-14,30 -12,2 -13,-14 C-24,-24 -36,-18 -42,6 C-56,-18 -44,-48 -19,-44 C-15,-58 -8,-68 0,-82 '
        'C8,-68 15,-58 19,-44 C44,-48 56,-18 42,6 C36,-18 24,-24 13,-14 C12,2 14,30 24,58Z',
        'light M-60,60 V-90 H-2 C-10,-50 -6,0 -8,60Z',
        'shine/3.6 M-44,-16 C-42,-34 -30,-36 -20,-30 M0,-66 C-6,-30 4,10 2,50',
        'dark M30,-42 C46,-36 48,-16 42,8 L36,-12Z',
    ) + ''.join(
        solid('blue', disc(x, y, r), 'shine ' + disc(x - 1.5, y - 1.5, r * 0.4), line=3.6)
        for x, y, r in ((-46, 22, 5), (46, 20, 6), (-24, -66, 4.6), (26, -70, 5))
    )


def whirl(dye='celadon'):
    drawn = ''
    for x, y, wide in (-4, 66, 12), (6, 48, 21), (-2, 26, 33), (8, 0, 45), (0, -30, 60):
        drawn += solid(
            dye,
            disc(x, y, wide, 9 + wide * 0.24),
            f'light {disc(x - wide * 0.24, y - 3, wide * 0.72, 5 + wide * 0.14)}',
            f'dark/3.4 M{x - wide * 0.5:g},{y + 5} q{wide * 0.5:g},{wide * 0.2:g} {wide:g},-3',
        )
    return drawn + mark(f'ink {disc(0, -34, 30, 9)}') + mark(f'{dye}.dark {disc(3, -32, 22, 6)}')


def arrow(head='iron', feathers='red', long=84):
    return (
        solid('bamboo', bar(-3.6, -long + 20, 3.6, long), f'light M-4,-{long} h3 V{long} h-3Z', line=4)
        + solid(
            head,
            f'M0,{-long - 10} L13,{-long + 24} L4,{-long + 18} H-4 L-13,{-long + 24}Z',
            f'light M0,-{long + 12} L-15,{-long + 26} H0Z',
        )
        + ''.join(
            solid(
                feathers,
                f'M{side * 3.6},{long - 34} L{side * 16},{long - 20} V{long + 6} L{side * 3.6},{long - 6}Z',
                'light M-20,-99 H0 V99 H-20Z',
                line=4,
            )
            for side in (-1, 1)
        )
    )


def banner(dye='red', torn='', pole='wood'):
    cloth = (
        'M-30,-72 C-4,-82 16,-58 66,-70 L60,-42 L72,-16 C30,-4 0,-30 -30,-14Z'
        if not torn
        else 'M-30,-72 C-10,-78 6,-62 30,-66 L22,-50 L44,-44 L26,-34 L38,-16 L16,-24 L4,-8 L-8,-24 L-30,-14Z'
    )
    stick = solid(pole, bar(-44, -84, -30, 90, 3), 'light M-46,-90 h8 V92 h-8Z') + solid(
        'gold', 'M-37,-102 L-26,-82 H-48Z', line=4
    )
    flag = solid(
        dye,
        cloth,
        'light M-34,-90 H-8 C-10,-60 -12,-40 -14,0 H-34Z',
        'dark M20,-90 H44 C36,-50 40,-30 36,0 H14 C20,-30 24,-50 20,-90Z' if not torn else '',
        'gold.plain/3.4 M-30,-62 C-4,-72 18,-48 64,-60' if not torn else '',
    )
    tail = solid('gold', 'M-31,-14 C-14,-10 -12,8 -22,26 C-20,12 -28,6 -31,8Z', line=4)
    return stick + tail + flag


# -- Battle skills


def medicine():
    return vessel('flask', 'celadon', 'lines', 'jade.dark', 6, lid='red') + place(
        solid(
            'green',
            'M0,0 C-30,-8 -44,-40 -30,-62 C-4,-50 8,-24 0,0Z',
            'light M0,0 C-30,-8 -44,-40 -30,-64Z',
            'dark/2.6 M-4,-6 L-26,-50',
        ),
        64,
        74,
        40,
        0.9,
    )


def fountains(count=3):
    return several(spout(), count, ((0, -10, 1.2, 0), (-56, 26, 0.8, -4), (56, 26, 0.8, 4))) + solid(
        'blue', disc(0, 72, 84, 15), f'light {disc(-8, 69, 60, 8)}'
    )


def caltrops(count=3):
    """Four points each: it lies on three, and one stands up."""

    def point(x, y):
        long = math.hypot(x, y)
        across, up = -14 * y / long, 14 * x / long
        edge = f'L{x:g},{y:g} L{-across:.1f},{-up:.1f}'
        return solid(
            'iron',
            f'M{across:.1f},{up:.1f} {edge}Z',
            f'light M0,0 L{x:g},{y:g} L{-abs(across) - 20:.1f},{-abs(up) - 20:.1f}Z',
        )

    one = (
        mark(f'ink*0.4 {disc(0, 32, 52, 13)}')
        + ''.join(point(x, y) for x, y in ((-54, 24), (54, 20), (0, -56), (10, 42)))
        + mark(f'iron.plain {disc(0, 0, 10)}')
    )
    spots = (0, -42, 0.92, 10), (-44, 40, 1, -8), (48, 46, 0.96, 6)
    more = (-56, -54, 0.56, 8), (54, -60, 0.5, -10), (2, 8, 0.66, -6), (-50, 40, 0.86, -8), (44, 48, 0.84, 6)
    return several(one, count, spots if int(count) == 3 else more)


def barrier():
    """Crossed stakes on a beam, against horses."""
    beam = solid('wood', 'M-90,30 L86,-2 L88,14 L-88,46Z', 'light M-92,26 L88,-6 V2 L-92,36Z')

    def stake(x, y, turn):
        return place(
            solid('wood', 'M-7,-58 H7 V72 H-7Z', 'light M-9,-60 h7 V74 h-7Z')
            + solid('steel', 'M-9,-56 L0,-90 L9,-56Z', 'light M-10,-54 L0,-92 V-54Z'),
            x,
            y,
            turn,
        )

    spots = (-52, 14), (0, 4), (50, -6)
    return (
        ''.join(stake(x + 10, y, 32) for x, y in spots)
        + beam
        + ''.join(stake(x - 10, y + 6, -32) + cord('red', f'M{x - 13},{y + 8} l18,12', 5) for x, y in spots)
    )


def storm(drops='rain'):
    """What a black cloud lets fall."""
    fall = (
        ''.join(
            mark(f'{dye}/{width} M{x},{y} l-12,{long}')
            for dye, width, x, y, long in (
                ('blue.light', 7, -50, 8, 36),
                ('ice.light', 6, -22, 22, 44),
                ('blue.light', 7, 8, 4, 40),
                ('ice.light', 6, 38, 18, 46),
                ('blue.light', 7, 66, 6, 34),
                ('ice.light', 5, -60, 58, 26),
                ('blue.light', 6, -4, 66, 24),
                ('ice.light', 5, 58, 74, 16),
            )
        )
        if drops == 'rain'
        else several(
            solid('ice', disc(0, 0, 15), f'light {disc(-4, -4, 10)}', f'shine {disc(-6, -6, 4)}'),
            7,
            (
                (-54, 22, 0.9, 0),
                (-18, 10, 0.7, 0),
                (24, 26, 1.1, 0),
                (62, 14, 0.8, 0),
                (-36, 62, 1.1, 0),
                (2, 66, 0.8, 0),
                (48, 70, 1, 0),
            ),
        )
        + mark('silk.light*0.7/3.4 M-48,-2 v8 M30,-2 v8 M-30,34 v10 M54,42 v10 M4,44 v8')
    )
    return fall + place(cloud('black' if drops == 'rain' else 'ash'), 4, -42, 0, 1.14)


def stones(count=1, fire='', streak=1):
    """Boulders that fall or roll, or burn as they fall."""
    trail = (
        ''.join(
            mark(f'{"orange.plain" if fire else "silk.dark"}/6 M{x},{y} l{dx},{dy}')
            for x, y, dx, dy in ((34, -50, 34, -34), (10, -62, 24, -24), (56, -24, 24, -24))
        )
        if int(streak)
        else ''
    )
    burning = place(flame(), 22, -26, 42, 1.25) if fire else ''
    return (
        trail
        + burning
        + several(
            rock('clay' if fire else 'ash'), count, ((-10, 14, 1.25, 0), (50, 50, 0.62, 30), (-62, -34, 0.56, 50))
        )
    )


def rolling(count=3):
    """Round stones over a slope."""
    ball = solid(
        'ash',
        disc(0, 0, 40),
        f'light {disc(-10, -10, 27)}',
        'dark/3.4 M-20,18 q14,12 34,4 M8,-24 l10,12 l-4,12 M-26,-6 l10,6',
        'shine ' + disc(-18, -18, 6),
    )
    slope = solid('green', 'M-92,20 L92,86 H-92Z', 'light M-92,16 L92,84 L60,80 L-92,34Z')
    return (
        slope
        + several(ball, count, ((34, 20, 0.95, 0), (-40, -12, 0.8, 40), (-4, -56, 0.56, 80)))
        + mark('silk.dark/5 M-80,-40 l20,8 M-60,-70 l20,10')
    )


def blaze(count=3, ground=1):
    grass = (
        solid(
            'ebony',
            'M-90,86 L-84,60 L-70,74 L-58,54 L-44,74 L-26,58 L-8,74 L10,56 L28,74 L46,58 L60,74 L76,56 L90,86Z',
            'light M-92,86 V50 H-40 V86Z',
        )
        if int(ground)
        else ''
    )
    return several(flame(), count, ((0, -8, 1.25, 0), (-50, 26, 0.82, -8), (50, 26, 0.86, 8))) + grass


def oil_jar():
    return place(flame(), 0, -52, 0, 0.84) + place(vessel('jar', 'clay', 'waves', 'black.plain', 14), 0, 22, 0, 0.92)


def barrel():
    """Straight staves under hoops of bamboo."""
    body = solid(
        'wood',
        'M-66,-38 L58,-44 V44 L-66,38Z',
        'light M-80,-50 H80 V-16 H-80Z',
        'dark M-80,20 H80 V50 H-80Z',
        'dark/2.8 M-70,-16 L60,-18 M-70,3 H60 M-70,20 L60,22',
    )
    hoops = ''.join(cord('bamboo', f'M{x},-40 Q{x + 10},0 {x},40', 7, 4) for x in (-44, 30))
    end = solid('wood', disc(58, 0, 17, 44), f'dark {disc(60, 0, 12, 35)}', 'plain/3 M56,-34 V34 M64,-28 V28')
    return place(body + hoops + end, 2, 2, -18, 1.02) + mark(
        'silk.dark/5 M-88,66 q16,8 30,2 M-60,82 q20,6 36,0 M20,84 q20,2 34,-6'
    )


def muster():
    spears = ''.join(
        place(arms.shaft('wood', -70, 86, 5) + arms.point('leaf', 'bronze', 11, -66, -110), x, y, 0, 0.86)
        for x, y in ((-66, 20), (-40, 8), (42, 8), (68, 20))
    )
    return spears + place(banner(), 10, 0, 0, 0.98)


def ambush():
    """Helmets and eyes in the grass."""
    men = ''.join(
        place(
            solid('black', 'M-30,26 Q-32,-32 0,-34 Q32,-32 30,26Z', 'light M-32,-36 H-8 V30 H-32Z')
            + solid('clay', 'M-24,2 H24 V26 H-24Z', line=4)
            + ''.join(mark(f'silk.shine {disc(x, 12, 6, 4)}') + mark(f'ink {disc(x, 12, 2.6)}') for x in (-11, 11)),
            x,
            y,
            0,
            size,
        )
        for x, y, size in ((-42, -14, 0.9), (44, -14, 0.9), (0, 4, 1.1))
    )
    points = ''.join(
        place(arms.point('leaf', 'steel', 10, 0, -46), x, -30, turn) for x, turn in ((-74, -8), (22, 4), (78, 8))
    )
    leaves = ''.join(
        place(
            solid('green', 'M-9,50 C-14,10 -10,-20 0,-44 C10,-20 14,10 9,50Z', 'light M-16,60 V-50 H0 V60Z', line=4.2),
            x,
            y,
            turn,
        )
        for x, y, turn in zip(
            range(-84, 90, 21), (46, 40, 50, 42, 52, 44, 50, 40, 48), (-16, 8, -6, 12, -10, 6, -12, 10, 16)
        )
    )
    return points + men + leaves


def thunder(count=1, dye='gold', over='ash'):
    if not over:
        return place(bolt(dye), 0, 0, 6, 1.42)
    return several(bolt(dye), count, ((0, 22, 1.12, 0), (-48, 20, 0.74, 8), (50, 20, 0.74, -8))) + place(
        cloud(over), 4, -46, 0, 1.12
    )


def branches():
    """Lightning that forks."""
    d = (
        'M-14,-92 L16,-92 L2,-40 L40,-26 L78,20 L34,-4 L6,-14 L22,26 L2,88 L-2,34 L-14,-2 L-40,24 '
        'L-76,36 L-46,4 L-22,-32Z'
    )
    return solid(
        'violet',
        d,
        'light M-16,-94 H2 L-12,-32 L-2,10 L2,90 L-10,10 L-20,-8 L-80,40 L-46,0 L-22,-36Z',
        'shine/3.4 M0,-84 L-10,-30 L6,20 L4,60',
    )


def fire_ring(stones=''):
    """Flames around a man, with stones between them."""
    kinds = (flame(), rock('clay')) if stones else (flame(),)
    count = 8 if stones else 9
    return ''.join(
        place(kinds[index % len(kinds)], x, y, math.degrees(math.atan2(y, x)) + 90, 0.5)
        for index, (x, y) in enumerate(around(count, 60, -90))
    )


def together(*kinds):
    """Two or three calamities at once."""
    drawings = {
        'wind': whirl,
        'rock': rock,
        'fire': flame,
        'water': spout,
        'thunder': bolt,
        'ice': ice,
        'earth': lambda: place(fissure(), 0, 0, 0, 0.8),
        'arrows': lambda: place(volley(), 0, 0, 0, 0.74),
        'spears': lambda: place(spear_wood(), 0, 0, 0, 0.74),
        'chariot': lambda: place(chariot(), 0, 0, 0, 0.84),
    }
    two = (-38, 28, 0.92), (40, -26, 0.92)
    three = (-46, 34, 0.72), (46, 34, 0.72), (0, -38, 0.72)
    return ''.join(
        place(drawings[kind](), x, y, 0, size) for kind, (x, y, size) in zip(kinds, two if len(kinds) == 2 else three)
    )


def dragon(dye='fire', breath=''):
    """A head on a rising neck."""
    mane = ''.join(
        place(
            solid(
                'gold',
                'M0,0 C-18,-6 -34,-22 -38,-42 C-14,-38 4,-20 8,-4Z',
                'light M0,0 C-18,-6 -34,-22 -38,-44Z',
                line=4.2,
            ),
            x,
            y,
            turn,
        )
        for x, y, turn in ((-60, 50, -30), (-56, 18, -20), (-40, -10, -8), (-20, -28, 14))
    )
    spine = ((-44, 96, 26), (-46, 56, 27), (-30, 20, 28), (0, -8, 26))
    neck = solid(
        dye,
        taper(*spine),
        'light ' + taper(*((x - 12, y - 6, half * 0.4) for x, y, half in spine)),
        *(
            f'dark/3 M{x - 4},{y} q10,12 22,6'
            for x, y in ((-40, 76), (-38, 56), (-32, 36), (-20, 18), (-58, 66), (-54, 44), (-44, 24))
        ),
    )
    horn = solid('bamboo', taper((-20, -58, 6), (-22, -78, 5), (-10, -96, 1)), line=4.2) + solid(
        'bamboo', taper((-4, -44, 8), (-24, -62, 7), (-52, -72, 5.5), (-76, -90, 1)), 'light M-80,-99 H0 V-62 H-80Z'
    )
    beard = ''.join(
        place(
            solid(
                'gold', 'M-7,0 C-12,14 -8,26 -16,38 C2,32 10,16 7,0Z', 'light M-7,0 C-12,14 -8,26 -18,40 L0,0Z', line=4
            ),
            x,
            28,
            turn,
        )
        for x, turn in ((10, 20), (28, 6), (46, -6))
    )
    jaw = solid(dye, 'M10,8 L36,12 L64,12 C76,16 72,32 58,32 L22,34 Q-4,28 -4,10Z', 'dark M-6,22 H80 V40 H-6Z')
    teeth = ''.join(mark(f'silk.shine M{x},-4 h8 l-4,10Z') for x in (36, 50, 64)) + ''.join(
        mark(f'silk.shine M{x},13 h8 l-4,-9Z') for x in (30, 44, 56)
    )
    head = solid(
        dye,
        'M-26,-24 C-20,-54 12,-62 32,-48 L46,-56 L54,-40 L80,-32 C94,-26 92,-6 80,-4 H36 L24,10 L-6,14 Q-30,2 -26,-24Z',
        'light M-30,-24 C-20,-56 12,-64 32,-50 L46,-58 L54,-42 L84,-34 L60,-26 C30,-34 0,-30 -12,-8Z',
        'ink ' + disc(26, -32, 7, 6),
        'gold.light ' + disc(27, -32, 3.6),
        'ink ' + disc(80, -20, 3),
        'dark/3 M10,-10 q10,8 22,2',
    )
    whisker = cord('gold', 'M78,-6 C92,10 70,24 84,44', 4)
    fire = place(flame(), 70, 54, 130, 0.8) if breath else ''
    return place(
        fire + mane + neck + horn + beard + jaw + mark('red.dark M10,2 H72 V14 H10Z') + teeth + head + whisker,
        0,
        6,
        0,
        0.96,
    )


def fire_arrows(count=1):
    one = arrow('iron', 'white') + place(flame(), 0, -64, 0, 0.56)
    return several(one, count, ((-28, -20, 0.84, 46), (30, 26, 0.84, 38), (0, 6, 1.02, 42)))


def torch():
    stick = solid(
        'bamboo',
        'M-10,-20 H10 L7,96 H-7Z',
        'light M-12,-20 h8 V99 h-8Z',
        *(f'dark/3 M-12,{y} L12,{y - 4}' for y in (10, 26, 80)),
    ) + solid('red', bar(-13, -24, 13, -8, 3), line=4.4)
    return place(stick + place(flame(), 0, -54, 0, 0.98), -8, 6, 24)


def swords(kind='fan'):
    """Blades without hands: a `fan` in the air, `falling`, or a `wheel`."""
    one = place(
        arms.hilted(
            width=15, tip=-100, base=24, guarded='bar', held='cord', handle='blue', metal='steel', fitting='gold'
        ),
        0,
        10,
        0,
        0.8,
        0.94,
    )
    if kind == 'wheel':
        return ''.join(
            place(one, x, y, turn, 0.68) for x, y, turn in ((0, -46, 0), (46, 0, 90), (0, 46, 180), (-46, 0, 270))
        ) + solid('gold', disc(0, 0, 11), f'light {disc(-3, -3, 6)}')
    if kind == 'falling':
        return mark('ice.light*0.8/4 M-56,-92 V-70 M0,-92 V-84 M56,-92 V-60') + several(
            one, 3, ((-50, -4, 0.8, 180), (52, 6, 0.76, 180), (0, 8, 1.02, 180))
        )
    return several(
        one, 5, ((-64, 16, 0.66, -40), (64, 16, 0.66, 40), (-34, 2, 0.8, -20), (34, 2, 0.8, 20), (0, -2, 0.98, 0))
    )


def spear_wood():
    spears = ''.join(
        place(
            arms.shaft('wood', -50, 90, 6)
            + arms.point('leaf', 'steel', 14, -46, -104)
            + arms.socket('bronze', -50, -34, 8),
            x,
            y,
            turn,
            size,
        )
        for x, y, turn, size in (
            (-62, 20, -16, 0.8),
            (62, 20, 16, 0.8),
            (-32, 8, -7, 0.92),
            (32, 8, 7, 0.92),
            (0, 0, 0, 1.02),
        )
    )
    return spears + solid(
        'clay', 'M-90,90 L-76,64 L-52,74 L-30,58 L-6,70 L18,58 L40,72 L66,60 L90,90Z', 'light M-92,92 V54 H-20 V92Z'
    )


def fissure():
    ground = solid(
        'clay',
        'M-90,-10 L-40,-40 H44 L90,-8 L76,60 L20,80 L-50,72 L-88,40Z',
        'light M-92,-8 L-40,-44 H0 L-20,30 L-60,40Z',
        'dark M92,0 L76,90 H0 L20,30 L60,0Z',
    )
    crack = solid(
        'black',
        'M-16,-42 L6,-20 L-14,2 L18,22 L-4,46 L14,82 L-22,76 L-26,44 L-46,20 L-18,0 L-34,-20Z',
        'fire.plain M-20,-10 L0,4 L4,24 L-10,50 L0,90 H-20 L-22,44 L-36,20 L-14,2Z',
        'gold.light M-12,14 L0,26 L-12,50 L-8,80 L-16,44 L-22,22Z',
    )
    return ground + crack + several(rock('clay'), 3, ((-60, -48, 0.46, 0), (56, -52, 0.52, 30), (6, -72, 0.36, 60)))


def bull():
    """Blades on its horns, a burning tail behind it."""
    fire = several(flame(), 3, ((0, -50, 0.94, 0), (-48, -34, 0.62, -20), (48, -34, 0.62, 20)))
    side = lambda s: place(
        solid('bamboo', taper((18, -26, 11), (46, -30, 10), (68, -50, 7), (70, -70, 4)), 'light M0,-99 H60 V-34 H0Z')
        + solid('steel', 'M62,-62 L78,-62 L74,-98Z', 'light M60,-62 H70 L74,-99Z', line=4.4)
        + cord('red', 'M60,-60 L80,-58', 6, 3.6)
        + solid('jet', 'M26,-10 C46,-18 62,-12 68,2 C52,10 34,8 24,2Z', 'light M26,-14 C46,-20 62,-14 70,0Z'),
        0,
        0,
        0,
        1,
        s,
    )
    face = solid(
        'jet',
        'M-32,-34 Q0,-46 32,-34 L30,10 Q40,44 22,64 Q0,76 -22,64 Q-40,44 -30,10Z',
        'light M-36,-44 H-8 C-14,0 -20,40 -14,76 H-44Z',
        'ink ' + disc(-19, 0, 6, 5),
        'ink ' + disc(19, 0, 6, 5),
        'fire.light ' + disc(-19, 0, 3),
        'fire.light ' + disc(19, 0, 3),
    )
    nose = solid(
        'hide',
        'M-26,40 Q0,26 26,40 Q32,62 16,70 H-16 Q-32,62 -26,40Z',
        'light M-30,44 Q0,26 30,44 L20,48 Q0,38 -20,48Z',
        'ink ' + disc(-11, 54, 4.4, 5.4),
        'ink ' + disc(11, 54, 4.4, 5.4),
    )
    cloth = solid(
        'red',
        'M-31,-36 Q0,-48 31,-36 L14,-12 L0,10 L-14,-12Z',
        'light M-32,-36 Q0,-50 0,-42 V10 L-14,-12Z',
        'gold.plain ' + disc(0, -24, 6),
    )
    return fire + side(1) + side(-1) + face + nose + cloth


def gate_of_night():
    """The dark city's gate, and the horned warden in it."""
    frame = solid(
        'ebony',
        'M-72,88 V-60 H72 V88 H40 V-28 H-40 V88Z',
        'light M-76,90 V-64 H-54 V90Z',
        'red.plain/3.4 M-56,80 V-44 H56 V80',
    )
    roof = solid(
        'black',
        'M-92,-54 Q-60,-60 -44,-84 H44 Q60,-60 92,-54 L86,-44 H-86Z',
        'light M-92,-52 Q-60,-60 -44,-88 H0 L-10,-52Z',
        *(f'dark/2.4 M{x},-86 L{x * 1.5},-44' for x in (-30, -10, 10, 30)),
    )
    hole = solid(
        'violet',
        bar(-40, -30, 40, 88),
        'ink*0.55 M-44,-32 H44 V90 H-44Z',
        'violet.light*0.6/4 M-24,70 C-30,30 -10,20 -24,-16 M24,70 C30,30 10,20 24,-16',
    )
    return hole + frame + roof + treasures.mask('verdigris', 0, 26, 0.92)


def chariot():
    pole = cord('wood', 'M-10,24 C30,24 54,10 86,-6', 7) + cord('wood', 'M84,-22 V12', 6)
    canopy = cord('wood', 'M-26,30 V-60', 5) + solid(
        'red',
        'M-84,-44 Q-60,-84 -26,-86 Q10,-84 34,-44 Q-26,-62 -84,-44Z',
        'light M-88,-40 Q-60,-88 -26,-90 Q-40,-60 -50,-44Z',
        'gold.plain/3.4 M-80,-48 Q-26,-68 30,-48',
    )
    box = solid(
        'black',
        'M-74,-4 Q-30,-14 14,-4 L10,34 H-70Z',
        'light M-80,-14 H-44 V40 H-80Z',
        'red.plain/4 M-66,8 H6',
        'gold.plain ' + disc(-30, 20, 5),
    )
    wheel = (
        solid('wood', ring(-26, 46, 44, 34), 'light M-80,0 H-26 V50 H-80Z')
        + ''.join(cord('wood', f'M-26,46 L{-26 + x:.1f},{46 + y:.1f}', 3.4, 3.2) for x, y in around(12, 35))
        + solid('bronze', disc(-26, 46, 11), f'light {disc(-29, 43, 6)}')
    )
    return place(pole + canopy + box + wheel, 6, 0)


def eight_gods():
    return (
        ''.join(
            place(solid('gold', 'M-8,-46 L0,-74 L8,-46Z', 'light M-8,-46 L0,-76 V-46Z', line=4.2), 0, 0, turn)
            for turn in range(0, 360, 45)
        )
        + solid('bronze', disc(0, 0, 54), f'light {disc(-10, -12, 36)}', f'dark/3.4 {disc(0, 0, 45)}')
        + treasures.mask('gold', 0, 0, 1.02)
    )


def volley(count=3):
    return (
        several(arrow(), count, ((0, 0, 1.04, 135), (-34, 30, 0.86, 120), (34, -30, 0.86, 150)))
        if int(count) == 3
        else place(arrow(), 0, 0, 45, 1.06)
    )


def rainbow():
    """A white arc through the sun."""
    sun = solid('fire', disc(-18, 6, 50), f'light {disc(-28, -4, 34)}', f'gold.plain {disc(-32, -8, 16)}')
    return sun + solid(
        'ice',
        'M-92,66 C-60,10 -6,-50 92,-86 C40,-34 0,20 -40,90Z',
        'light M-92,70 C-60,10 -6,-54 96,-90 C30,-40 -20,10 -70,80Z',
        'shine/4 M-74,62 C-40,10 10,-40 70,-72',
    )


def beacons():
    """Great fires in the court."""

    def one(x, size):
        basin = solid(
            'bronze',
            'M-28,-4 H28 Q24,18 10,22 L16,70 H-16 L-10,22 Q-24,18 -28,-4Z',
            'light M-32,-8 H-8 L-10,74 H-32Z',
            'dark/3 M-12,40 H12',
        )
        return place(place(flame(), 0, -40, 0, 0.86) + basin, x, 18, 0, size)

    return one(-54, 0.78) + one(54, 0.78) + one(0, 1.1)


def stabs():
    slashes = ''.join(
        mark(f'ice.shine/{width} M{x},{y} q24,-30 62,-44')
        for x, y, width in ((-86, 10, 4), (-84, 40, 5), (-66, 68, 4), (-92, -18, 3), (-36, 84, 3))
    )
    return slashes + place(
        arms.hilted(
            shape='leaf',
            metal='steel',
            width=20,
            tip=-84,
            base=14,
            guarded='bar',
            fitting='gold',
            held='cross',
            handle='red',
            end='ring',
        ),
        14,
        -2,
        50,
        1.06,
    )


def fireballs():
    ball = place(flame(), 12, -26, 30, 0.9) + solid(
        'orange',
        disc(0, 6, 28),
        f'light {disc(-5, 1, 20)}',
        f'gold.light {disc(-7, -1, 12)}',
        f'gold.shine {disc(-9, -3, 6)}',
    )
    return ''.join(place(ball, x, y + 4, turn, 0.9) for (x, y), turn in zip(around(3, 46, -90), (30, 150, 270)))


def linked_rings():
    """Two rings cut from one jade, never to be parted."""
    left, right = (
        solid(
            dye,
            ring(x, y, 50, 31),
            f'light M-99,-99 H{x + 10} L{x - 40},{y + 60} H-99Z',
            *(f'dark/2.6 M{x + a - 4:.1f},{y + b:.1f} q4,-6 8,0' for a, b in around(12, 41)),
        )
        for dye, x, y in (('jade', -28, -18), ('white', 28, 20))
    )
    over = f'<clipPath id="over"><path d="M-20,-60 H60 V-2 H-20Z"/></clipPath><g clip-path="url(#over)">{left}</g>'
    return left + right + over


def landslide():
    """The pillar of heaven breaks."""
    peak = solid(
        'verdigris',
        'M-90,88 L-62,0 L-34,-20 L-20,-74 L8,-88 L18,-40 L2,-14 L24,14 L14,44 L36,88Z',
        'light M-92,90 L-62,-2 L-34,-24 L-20,-78 L0,-90 L-14,-30 L-30,0 L-40,90Z',
        'dark M40,90 L14,40 L24,14 L4,-12 L-4,10 L8,50 L-4,90Z',
    )
    return (
        peak
        + several(rock('verdigris'), 4, ((52, -56, 0.62, 20), (66, 4, 0.5, 60), (48, 50, 0.68, 10), (78, 70, 0.4, 0)))
        + mark('silk.dark/4.6 M42,-90 l6,10 M76,-34 l4,12 M62,28 l2,8')
    )


# -- Stratagems


def doubt(dye='black'):
    """Torn flags over an empty hill."""
    return (
        place(banner(dye, torn='1'), -26, 4, -10, 0.86)
        + place(banner('ash', torn='1'), 42, 14, 14, 0.76)
        + solid('green', 'M-92,92 Q-40,52 10,66 Q50,54 92,92Z', 'light M-94,94 Q-40,50 10,64 Q-20,74 -40,94Z')
    )


def drawn_sword():
    """Half out of its sheath."""
    sheath = (
        solid(
            'black',
            'M-20,-4 H20 L17,106 Q0,118 -17,106Z',
            'light M-22,-6 H-6 V120 H-22Z',
            'red.plain/4 M-20,30 H20 M-20,40 H20',
        )
        + solid('gold', bar(-24, -10, 24, 6, 3), 'light M-26,-12 H26 V-4 H-26Z')
        + solid('gold', 'M-18,92 H18 L16,108 Q0,118 -16,108Z', 'light M-20,90 H-6 V120 H-20Z')
    )
    blade = solid('steel', 'M-15,-8 V-46 H15 V-8Z', 'light M-16,-50 H0 V0 H-16Z', 'shine/3 M-11,-46 V-8')
    hilt = place(
        arms.grip('cord', 'red', -104, -52, 10)
        + arms.guard('bar', 'gold', -48, 17)
        + place(arms.pommel('cup', 'gold', 0), 0, -104, 180),
        0,
        0,
    )
    return place(blade + sheath + hilt, 0, -2, 48, 0.94) + place(
        mark('ice.shine M0,-24 L4,-4 L24,0 L4,4 L0,24 L-4,4 L-24,0 L-4,-4Z'), 16, -40
    )


def daze(dye='iron'):
    """A head that no longer knows what to do."""
    return place(treasures.helmet(dye), -6, 22, 10, 0.8) + ''.join(
        cord('violet', f'M{x},{y} c-20,-4 -20,-30 2,-30 c20,0 20,26 4,26 c-12,0 -12,-14 -2,-14', 5)
        for x, y in ((-52, -42), (10, -54), (62, -28))
    )


def camp(dye='hide'):
    """A tent under the moon."""
    moon = solid(
        'gold',
        'M50,-88 C26,-78 22,-44 48,-32 C64,-26 80,-34 86,-48 C66,-44 48,-62 50,-88Z',
        'light M50,-90 C26,-78 22,-44 48,-32 C36,-52 40,-74 50,-88Z',
    )
    tent = (
        solid(dye, 'M-86,74 L-16,-50 L64,74Z', 'light M-90,78 L-16,-54 L-30,78Z', 'dark M-16,-54 L70,78 H30Z')
        + solid('black', 'M-16,-12 L-34,74 H4Z', 'fire.plain*0.6 M-16,30 L-28,74 H-2Z')
        + cord('wood', 'M-16,-44 V-66', 4.6)
        + solid('red', 'M-14,-70 L14,-62 L-14,-54Z', line=4)
    )
    return (
        moon
        + tent
        + place(flame(), 66, 58, 0, 0.44)
        + mark('gold.light ' + disc(-60, -60, 3.4))
        + mark('gold.light ' + disc(-30, -82, 2.6))
        + mark('gold.light ' + disc(8, -76, 3))
    )


def bribe(dye='dun'):
    """A sealed letter, and gold under it."""
    cakes = ''.join(
        solid(
            'gold',
            f'M{x - 30},{y} v9 q0,13 30,13 q30,0 30,-13 v-9Z',
            f'dark M{x - 34},{y} H{x + 34} V{y + 28} H{x - 34}Z',
            line=4.4,
        )
        + solid('gold', disc(x, y, 30, 12), f'light {disc(x - 5, y - 2, 19, 7)}', line=4.4)
        for x, y in ((-34, 62), (34, 62), (0, 44))
    )
    letter = (
        solid(
            dye,
            bar(-32, -50, 32, 54, 5),
            'light M-34,-54 H-18 V60 H-34Z',
            'dark M22,-54 H36 V60 H22Z',
            *(f'ink/3 M{x},-40 v8 m0,6 v10 m0,44 v8 m0,6 v6' for x in (-16, 0, 16)),
        )
        + cord('red', 'M-32,-8 H32', 5)
        + solid(
            'red',
            bar(-17, -22, 17, 10, 4),
            'light M-18,-24 H18 V-14 H-18Z',
            'gold.light/3 M-8,-12 h16 M-8,-4 h16 M0,-14 v18',
        )
    )
    return cakes + place(letter, 0, -28, -14, 0.96)


def fetters(dye='wood'):
    """Wooden stocks on a rope."""
    board = solid(
        dye,
        bar(-70, -34, 70, 34, 6),
        'light M-74,-38 H74 V-18 H-74Z',
        'dark M-74,20 H74 V38 H-74Z',
        'dark/2.6 M-74,0 H-50 M50,0 H74',
    ) + ''.join(solid('black', disc(x, 0, 20), f'dark {disc(2 + x, 3, 16)}') for x in (-32, 32))
    nails = ''.join(solid('iron', disc(x, y, 5), line=3.2) for x in (-60, 0, 60) for y in (-20, 20))
    rope = cord('bamboo', 'M0,34 C-10,64 30,58 22,92', 8) + cord('bamboo', 'M0,-34 C6,-56 -24,-64 -14,-94', 8)
    return place(rope + board + nails, 0, 0, -12, 1.08)


def crossbow(dye='wood', bow='red'):
    """Cocked, its bolt on the string."""
    string = mark('ink/6 M-74,-22 L0,30 L74,-22') + mark('silk.light/3 M-74,-22 L0,30 L74,-22')
    arc_ = solid(
        bow,
        taper((-78, -22, 4), (-44, -50, 7), (0, -58, 8.5), (44, -50, 7), (78, -22, 4)),
        'light M-90,-80 H90 V-52 Q0,-66 -90,-30Z',
        'gold.plain/4 M-30,-62 L-26,-44 M30,-62 L26,-44',
    )
    stock = solid(dye, 'M-11,-66 H11 L13,62 L20,78 L14,96 H-12 L-8,62Z', 'light M-14,-70 H-2 V99 H-14Z') + solid(
        'bronze', bar(-14, 22, 14, 48, 3), 'light M-16,20 H-4 V50 H-16Z'
    )
    return place(arc_ + string + stock + place(arrow('steel', 'red', 60), 0, -32, 0, 0.94), 0, 4, 42, 0.96)


def bow():
    string = mark('ink/5.6 M-44,-84 L-44,84') + mark('silk.light/2.8 M-44,-84 L-44,84')
    limb = solid(
        'red',
        taper(
            (-48, -88, 3.6),
            (-34, -70, 6),
            (6, -44, 7.5),
            (14, -18, 7.5),
            (4, 0, 8),
            (14, 18, 7.5),
            (6, 44, 7.5),
            (-34, 70, 6),
            (-48, 88, 3.6),
        ),
        'light M-60,-99 H0 V-10 L8,-10 V-60Z',
    ) + solid('gold', bar(-6, -12, 15, 12, 3), 'light M-8,-14 H16 V-6 H-8Z', line=4.4)
    return place(string + limb + place(arrow('steel', 'jade', 70), -2, 0, 90, 0.96), 8, 0, -42, 0.98)


def retreat():
    """The horse looks back."""
    return place(horses.horse(coat='bay', mane='wind', tack='red'), 0, 0, 0, 1, -1)


def bandages(dye='silk'):
    roll = (
        solid(
            dye,
            'M-50,-20 V34 Q-50,58 0,60 Q50,58 50,34 V-20Z',
            'light M-54,-24 H-18 V64 H-54Z',
            'dark M26,-24 H54 V64 H26Z',
            'dark/2.4 M-50,2 Q0,24 50,2 M-50,20 Q0,42 50,20',
        )
        + solid(dye, disc(0, -20, 50, 20), f'dark/3 {disc(0, -20, 34, 13)}', f'dark/3 {disc(0, -20, 18, 6)}')
        + solid(
            dye,
            'M50,4 C72,14 60,44 84,58 L72,78 C46,60 56,44 40,34Z',
            'light M50,4 C72,14 60,44 84,58 L78,66 C56,50 64,30 48,20Z',
        )
    )
    leaf = place(
        solid(
            'green',
            'M0,0 C-26,-8 -36,-34 -26,-54 C-2,-44 8,-20 0,0Z',
            'light M0,0 C-26,-8 -36,-34 -26,-56Z',
            'dark/2.4 M-4,-6 L-22,-42',
        ),
        -22,
        -26,
        10,
    ) + place(
        solid('green', 'M0,0 C-26,-8 -36,-34 -26,-54 C-2,-44 8,-20 0,0Z', 'light M0,0 C-26,-8 -36,-34 -26,-56Z'),
        12,
        -22,
        56,
    )
    return place(leaf + roll, -6, 10)


def censer(dye='bronze'):
    """Still smoke over a bronze burner."""
    smoke = mark('silk.light*0.85/7 M0,-40 C-26,-58 26,-70 0,-92')
    bowl = solid(
        dye,
        'M-46,10 H46 Q44,44 14,50 L18,66 L40,80 H-40 L-18,66 L-14,50 Q-44,44 -46,10Z',
        'light M-50,6 H-14 Q-30,40 -10,90 H-50Z',
        'dark/3 M-44,24 H44',
    )
    lid = solid(
        dye,
        'M-48,12 L-36,-14 L-26,-6 L-16,-34 L-4,-18 L6,-44 L18,-16 L28,-28 L38,-4 L48,12Z',
        'light M-50,14 L-36,-18 L-26,-8 L-16,-38 L-6,-20 L-12,14Z',
        'ink ' + disc(-20, -4, 3.4),
        'ink ' + disc(8, -14, 3.4),
        'ink ' + disc(26, 0, 3.4),
    )
    return smoke + bowl + lid


def sunrise(clouds='white'):
    light = ''.join(place(mark('gold.light M-6,-50 L0,-92 L6,-50Z'), 0, 26, turn) for turn in range(-80, 81, 20))
    sun = solid('orange', disc(0, 26, 40), f'light {disc(-8, 16, 28)}', f'gold.light {disc(-12, 12, 13)}')
    return light + sun + place(cloud(clouds), -34, 56, 0, 0.8) + place(cloud(clouds), 40, 66, 0, 0.7)


def feast(dye='bronze'):
    """Meat in the cauldron."""
    steam = ''.join(mark(f'silk.light*0.85/6 M{x},-48 q-10,-12 0,-22 q10,-10 0,-22') for x in (-24, 4, 32))
    legs = ''.join(
        solid(dye, f'M{x - 8},40 H{x + 8} L{x * 1.14 + 6:g},88 H{x * 1.14 - 6:g}Z', f'light M{x - 10},40 h8 V90 h-8Z')
        for x in (-38, 0, 38)
    )
    ears = ''.join(
        solid(dye, f'M{x - 12},-24 V-50 H{x + 12} V-24 H{x + 5} V-40 H{x - 5} V-24Z', line=4) for x in (-44, 44)
    )
    meat = ''.join(
        solid('red', disc(x, y, 19, 14), f'light {disc(x - 4, y - 4, 11, 7)}', line=4)
        for x, y in ((-26, -28), (22, -28), (-2, -34))
    )
    pot = solid(
        dye,
        'M-64,-22 H64 Q66,40 34,56 H-34 Q-66,40 -64,-22Z',
        'light M-70,-26 H-30 Q-46,20 -24,60 H-70Z',
        'dark M70,-26 V60 H24 Q50,20 46,-26Z',
    )
    return place(
        steam
        + ears
        + meat
        + legs
        + pot
        + solid(dye, bar(-70, -28, 70, -14, 6), 'light M-72,-30 H72 V-22 H-72Z')
        + treasures.mask(dye, 0, 16, 0.72),
        0,
        4,
    )


def broken_wheel(dye='wood'):
    """Tracks in disorder, flags on the ground."""
    rim = (
        solid(dye, 'M-70,30 A74,74 0 0 1 -20,-66 L-12,-46 A54,54 0 0 0 -50,24Z', 'light M-90,40 V-70 H-40 L-60,30Z')
        + solid(dye, 'M14,-66 A74,74 0 0 1 60,50 L44,38 A54,54 0 0 0 10,-46Z', 'light M10,-70 H40 L30,-40 H10Z')
        + solid(dye, 'M38,66 A74,74 0 0 1 -58,50 L-42,38 A54,54 0 0 0 28,50Z', 'light M-60,40 L-40,30 L-10,60 L-20,80Z')
    )
    spokes = ''.join(
        cord(dye, f'M0,0 L{x:.1f},{y:.1f}', 5, 3.6)
        for x, y in ((-52, -18), (36, -38), (50, 20), (8, 54), (-34, 34), (-8, -30))
    )
    return place(spokes + rim + solid('bronze', disc(0, 0, 15), f'light {disc(-4, -4, 9)}'), -4, -4) + place(
        banner('red', torn='1'), 34, 48, 72, 0.62
    )


def whetting(dye='ash'):
    stone = solid(dye, 'M-84,40 L60,20 L84,40 L76,70 L-70,86 L-88,64Z', 'light M-88,40 L60,16 L84,40 L-66,58Z')
    sparks = ''.join(
        mark(f'gold.light/4 M{x},{y} l{dx},{dy}')
        for x, y, dx, dy in ((-30, 8, -16, -12), (-20, -4, -6, -18), (-40, 22, -22, -4), (-6, -8, 4, -18))
    )
    return (
        stone
        + sparks
        + place(
            arms.hilted(
                shape='straight',
                metal='steel',
                width=16,
                tip=-96,
                base=24,
                guarded='bar',
                fitting='bronze',
                held='cord',
                handle='red',
            ),
            18,
            -10,
            -112,
            0.98,
            1.1,
        )
    )


def roar(dye='bronze'):
    waves = ''.join(
        mark(f'{colour("light", "orange")}/6 M{side * x},{-y} q{side * 16},{y} 0,{2 * y}')
        for side in (-1, 1)
        for x, y in ((58, 26), (74, 40))
    )
    jaw = solid('black', 'M-30,20 H30 Q26,58 0,60 Q-26,58 -30,20Z', 'red.plain M-18,60 Q0,34 18,60Z') + ''.join(
        mark(f'silk.shine M{x},22 h9 l-4.5,14Z') for x in (-26, -11, 4, 18)
    )
    return waves + place(jaw, 0, 6, 0, 1.3) + treasures.mask(dye, 0, -16, 1.5)


def fist(guard='bronze'):
    """A clenched hand in a bronze guard."""
    arm = solid(
        guard, 'M-34,30 H30 L36,94 H-40Z', 'light M-42,28 H-14 V96 H-44Z', 'dark/3 M-44,46 H40 M-44,62 H40 M-44,78 H40'
    )
    palm = solid(
        'clay',
        'M-46,-34 Q-46,-58 -24,-58 H32 Q50,-54 48,-30 L42,18 Q36,36 6,36 Q-34,36 -42,14Z',
        'light M-50,-62 H-18 V40 H-50Z',
        'dark M30,-60 H54 V40 H26Z',
    )
    fingers = ''.join(
        solid('clay', bar(x - 12, -66, x + 12, -10, 10), f'light M{x - 14},-70 h12 V-6 h-12Z', line=4)
        for x in (-32, -8, 16, 38)
    )
    thumb = solid(
        'clay',
        'M-46,-8 Q-20,-20 16,-8 Q24,4 12,12 Q-14,6 -40,18Z',
        'light M-50,-8 Q-20,-24 16,-10 L10,-2 Q-20,-10 -44,6Z',
    )
    return place(arm + palm + fingers + thumb, 0, -4, 10, 1.02) + ''.join(
        place(mark('gold.light M-4,-84 L0,-98 L4,-84Z'), 0, 4, turn) for turn in (-54, -30, 40, 62)
    )


def shields(dye='red'):
    spears = ''.join(
        place(arms.shaft('wood', -40, 90, 5) + arms.point('leaf', 'steel', 11, -38, -84), x, -4, 0, 1)
        for x in (-52, 0, 52)
    )
    one = solid(
        dye,
        'M0,-56 Q8,-48 22,-50 Q34,-48 33,-34 Q26,-20 30,-8 L34,52 H-34 L-30,-8 Q-26,-20 -33,-34 '
        'Q-34,-48 -22,-50 Q-8,-48 0,-56Z',
        'light M-40,-60 H-14 V60 H-40Z',
        'dark M18,-60 H40 V60 H18Z',
        'gold.plain/3.4 M-16,-28 C-4,-30 -4,-10 -16,-8 M16,-28 C4,-30 4,-10 16,-8 M-18,30 H18',
    ) + solid('bronze', disc(0, 8, 9), f'light {disc(-2, 6, 5)}', line=4)
    return spears + ''.join(place(one, x, 34, 0, 0.92) for x in (-56, 56, 0))


def tower(dye='verdigris'):
    """A gate with its tower."""
    wall = solid(
        'dun',
        'M-84,88 L-72,6 H72 L84,88Z',
        'light M-90,90 L-74,4 H-34 L-40,90Z',
        'dark M90,90 L74,4 H40 L46,90Z',
        'dark/2.6 M-84,30 H84 M-88,56 H88',
    )
    gate = solid(
        'red',
        'M-22,88 V38 H22 V88Z',
        'dark M0,36 H24 V90 H0Z',
        'gold.light ' + disc(-8, 64, 3.4),
        'gold.light ' + disc(8, 64, 3.4),
    )
    crest = solid('dun', 'M-80,10 V-8 H-64 V0 H-48 V-8 H-32 V0 H32 V-8 H48 V0 H64 V-8 H80 V10Z', line=4.4)
    hall = solid(
        'red',
        bar(-44, -30, 44, 2),
        'light M-46,-32 H-24 V4 H-46Z',
        'silk.plain M-30,-24 H-12 V4 H-30Z M12,-24 H30 V4 H12Z M-8,-24 H8 V4 H-8Z',
    )
    roof = solid(
        dye,
        'M-80,-20 Q-50,-30 -36,-52 H36 Q50,-30 80,-20 L72,-26 H-72Z'.replace('L72,-26 H-72Z', 'V-26 H-80Z'),
        'light M-84,-18 Q-50,-30 -36,-56 H-8 L-16,-18Z',
        *(f'dark/2.4 M{x},-54 L{x * 1.6},-18' for x in (-24, -8, 8, 24)),
    )
    upper = solid('red', bar(-26, -66, 26, -50), line=4.4) + solid(
        dye, 'M-56,-62 Q-34,-68 -24,-88 H24 Q34,-68 56,-62Z', 'light M-58,-60 Q-34,-68 -24,-92 H-6 L-10,-60Z'
    )
    return wall + crest + gate + hall + upper + roof


def surround():
    """Spears on every side of a town."""
    points = ''.join(
        place(
            arms.point('leaf', 'steel', 13, 0, -44) + arms.socket('bronze', -4, 12, 8),
            x,
            y,
            math.degrees(math.atan2(y, x)) - 90,
        )
        for x, y in around(10, 82, -90)
    )
    return points + place(tower(), 0, 2, 0, 0.46)


def cut_supplies():
    ears = ''.join(
        place(
            cord('dun', 'M0,80 Q-4,20 6,-40', 4.6)
            + ''.join(
                solid(
                    'gold',
                    'M0,0 C-14,-4 -16,-20 -6,-28 C4,-20 6,-8 0,0Z',
                    'light M0,0 C-14,-4 -16,-20 -6,-30Z',
                    line=3.6,
                ).replace('<path', f'<path transform="translate({x} {y}) rotate({turn})"')
                for x, y, turn in ((2, 6, -20), (10, -6, 60), (2, -20, -20), (12, -30, 60), (6, -46, 10))
            ),
            dx,
            4,
            lean,
            0.96,
        )
        for dx, lean in ((-38, -16), (34, 16), (0, 0))
    )
    return ears + cord('red', 'M-20,52 Q0,60 22,52', 7) + several(flame(), 2, ((-52, 52, 0.62, -8), (54, 50, 0.66, 8)))


def black_flags():
    return several(banner('black'), 3, ((-52, 10, 0.66, -6), (30, 10, 0.66, 6), (-8, 0, 0.94, 0)))


def envoy():
    """The staff of an envoy, with its three tufts."""
    pole = solid(
        'bamboo', bar(-6, -88, 6, 112), 'light M-7,-90 h5 V114 h-5Z', *(f'dark/3 M-8,{y} H8' for y in (-30, 10, 50, 84))
    )
    tufts = ''.join(arms.tassel(dye, y, 30) for dye, y in (('red', 16), ('white', -18), ('red', -52)))
    hook = cord('gold', 'M0,-88 C0,-112 34,-108 30,-84', 6)
    return place(pole + tufts + hook, 0, 2, 30, 0.94)


def league():
    """Two banners with crossed poles."""
    return place(banner('blue'), -20, 4, -28, 0.86, -0.76) + place(banner('red'), 20, 4, 28, 0.86, 0.76)


def hidden_path():
    far = solid(
        'verdigris', 'M-92,70 L-60,-30 L-34,-70 L-6,0 L-16,70Z', 'light M-94,74 L-60,-34 L-34,-74 L-30,74Z'
    ) + solid('verdigris', 'M92,70 L64,-20 L34,-58 L4,10 L14,70Z', 'light M4,12 L34,-62 L36,74 H10Z')
    road = solid(
        'dun',
        'M-46,90 C-10,70 40,66 8,44 C-14,30 -12,14 0,-6 C8,14 6,26 26,40 C64,64 30,80 36,90Z',
        'light M-46,92 C-10,70 40,66 8,44 L16,44 C50,66 0,76 -10,92Z',
    )
    return far + road + place(cloud('white'), -48, 30, 0, 0.5) + place(cloud('white'), 56, 12, 0, 0.44)


def sealed_sky():
    """The jade that is round as heaven within and square as earth without, and closed."""
    tube = solid(
        'celadon',
        bar(-42, -62, 42, 70, 4),
        'light M-46,-66 H-8 V74 H-46Z',
        'dark M20,-66 H46 V74 H20Z',
        *(f'dark/3 M-44,{y} H44 M-44,{y + 8} H44' for y in (-30, 6, 42)),
        *(f'dark/3 {disc(x, y, 4.4)}' for x in (-28, 28) for y in (-14, 22, 58)),
    ) + solid('celadon', disc(0, -62, 34, 13), f'ink {disc(0, -60, 20, 7)}')
    return (
        place(tube, 0, 2, 0, 1.04)
        + cord('red', 'M-62,-44 L62,54', 7)
        + cord('red', 'M62,-44 L-62,54', 7)
        + solid('red', bar(-16, -10, 16, 20, 4), 'gold.light/3 M-8,-2 h16 M-8,6 h16 M0,-4 v20')
    )


def spring():
    curb = solid(
        'wood',
        'M-70,34 L0,10 L70,34 L62,76 L0,96 L-62,76Z',
        'light M-74,30 L0,6 L0,60 L-66,76Z',
        'dark/3 M-66,52 L0,74 L66,52 M0,56 V96',
    ) + solid('blue', 'M-46,34 L0,20 L46,34 L0,50Z', 'light M-50,34 L0,16 L20,26 L-20,42Z')
    frame = (
        ''.join(cord('wood', f'M{x},34 L{x * 0.86:g},-66', 7) for x in (-62, 62))
        + cord('wood', 'M-64,-62 H64', 8)
        + cord('bamboo', 'M0,-62 V-26', 4.4)
    )
    bucket = solid('clay', 'M-20,-26 H20 L15,8 H-15Z', 'light M-22,-28 H-6 V10 H-22Z') + solid(
        'blue', disc(0, -26, 20, 7), f'light {disc(-4, -27, 10, 3)}', line=4.2
    )
    return curb + frame + bucket


def lotus():
    petal = lambda x, y, turn, size, dye='pink': place(
        solid(
            dye,
            'M0,24 C-26,10 -26,-28 0,-54 C26,-28 26,10 0,24Z',
            'light M0,24 C-26,10 -26,-28 0,-56 Q-6,-10 0,24Z',
            line=4.4 / size,
        ),
        x,
        y,
        turn,
        size,
    )
    leaf = solid(
        'green',
        disc(0, 66, 82, 19),
        f'light {disc(-10, 62, 58, 11)}',
        'dark/2.6 M0,66 L-70,62 M0,66 L60,76 M0,66 L40,52',
    )
    return (
        leaf
        + petal(-46, 22, -62, 1)
        + petal(46, 22, 62, 1)
        + petal(-28, 2, -34, 1.1)
        + petal(28, 2, 34, 1.1)
        + petal(0, -6, 0, 1.24)
        + petal(-24, 30, -26, 0.8)
        + petal(24, 30, 26, 0.8)
        + petal(0, 34, 0, 0.84, 'white')
    )


def tortoise_shell():
    shell = solid(
        'dun',
        'M-16,-86 H16 Q30,-70 50,-64 Q66,-30 54,-6 Q66,30 48,64 Q28,72 14,86 H-14 Q-28,72 -48,64 '
        'Q-66,30 -54,-6 Q-66,-30 -50,-64 Q-30,-70 -16,-86Z',
        'light M-70,-90 H-16 V90 H-70Z',
        'dark M30,-90 H70 V90 H30Z',
        'dark/3 M0,-86 V86 M-54,-34 H54 M-58,-4 H58 M-58,30 H58 M-44,58 H44',
    )
    cracks = mark('ink/3.4 M-28,-22 v20 l12,-6 M26,8 v24 l-12,-8 M-24,38 v18 l10,4 M24,-54 v18 l-10,4')
    return place(shell + cracks, 0, 0, 8) + ''.join(
        mark(f'fire.plain {disc(x, y, 5)}') + mark(f'gold.light {disc(x, y, 2.4)}') for x, y in ((-24, -28), (28, 12))
    )


def money():
    """A spade and a knife of bronze."""
    spade = solid(
        'bronze',
        'M-10,-84 H10 V-46 H34 Q40,-20 34,58 L12,50 Q0,30 -12,50 L-34,58 Q-40,-20 -34,-46 H-10Z',
        'light M-44,-90 H-8 L-16,60 H-44Z',
        'dark/3 M0,-46 V30 M-18,-20 h12 M-18,-6 h12 M8,-20 h14 M15,-28 v30',
    )
    knife = solid(
        'bronze',
        'M-12,-84 C14,-78 22,-40 16,10 H6 V56 H-6 V10 L-16,6 C-6,-30 -8,-60 -12,-84Z',
        'light M-14,-88 C4,-70 0,-30 -2,60 H-20Z',
        'dark/3 M2,-50 v12 M4,-26 v12',
    ) + cord('bronze', disc(0, 70, 11), 6, 4)
    return place(spade, -26, 0, -10, 0.94) + place(knife, 48, -2, 14, 0.94)


def helmets(dye='iron'):
    return ''.join(
        place(treasures.helmet(dye, plume='red'), x, y, 0, size)
        for x, y, size in ((-46, -22, 0.5), (46, -22, 0.5), (0, 24, 0.72))
    )


def burning_boat():
    fire = several(flame(), 3, ((-4, -34, 1.02, 0), (-44, -8, 0.66, -10), (42, -10, 0.7, 10)))
    hull = solid(
        'wood',
        'M-90,10 Q-70,22 -50,24 H50 Q70,22 90,6 Q80,56 46,60 H-46 Q-80,56 -90,10Z',
        'light M-94,8 Q-70,22 -50,24 H60 V34 H-80Z',
        'dark/3 M-80,38 H80',
    )
    return (
        fire
        + hull
        + ''.join(mark(f'blue.light/7 M{x},{y} q14,-12 28,0 t28,0 t28,0 t28,0') for x, y in ((-70, 72), (-46, 88)))
    )


def broken_halberd():
    head = arms.shaft('bound', -90, 30, 7) + arms.beak('bronze', -78, 74, 40, 24, 24)
    cut = solid(
        'wood',
        'M-8,-2 L-2,-14 L2,-4 L8,-12 V84 H-8Z',
        'light M-9,-20 h7 V86 h-7Z',
        'red.light/3 M-9,20 L9,14 M-9,36 L9,30 M-9,52 L9,46',
    )
    return (
        place(head, -24, 16, 30, 0.92)
        + place(cut, -26, 22, -34, 0.94)
        + mark('silk.light/4.4 M6,20 l16,-6 M4,34 l16,6 M-6,44 l4,16')
    )


def map_and_dagger():
    return place(writings.plan('geese'), -4, 4, 0, 0.94) + place(
        arms.hilted(
            shape='leaf',
            metal='steel',
            width=20,
            tip=-72,
            base=18,
            cast='venom',
            guarded='bar',
            fitting='gold',
            held='cross',
            handle='black',
            end='ring',
        ),
        10,
        -4,
        38,
        1.02,
    )


def beauty():
    """A phoenix pin and a mirror."""
    pin = (
        solid('gold', 'M-6,-30 H6 L2,92 H-2Z', line=4.2)
        + solid(
            'gold',
            'M-30,-40 C-26,-62 -6,-72 14,-62 C20,-76 36,-78 42,-68 L54,-62 L42,-56 C42,-38 20,-24 0,-26 '
            'C-14,-26 -26,-30 -30,-40Z',
            'light M-34,-40 C-26,-66 -6,-76 14,-64 C20,-80 40,-80 42,-66 L20,-50 Q-10,-56 -30,-34Z',
            'ink ' + disc(34, -66, 2.8),
            'red.plain ' + disc(0, -46, 6),
        )
        + cord('gold', 'M-30,-40 C-56,-50 -54,-74 -40,-84 M-28,-36 C-56,-36 -66,-56 -62,-70', 5)
    )
    drops = ''.join(cord('red', f'M{x},-26 v18', 3, 3) + solid('jade', disc(x, -4, 6), line=3.4) for x in (-14, 16))
    return place(treasures.mirror(), -22, 18, 0, 0.8) + place(pin + drops, 38, 2, 14, 0.9)


def gall():
    """Brushwood for a bed, and bitter gall above it."""
    wood = ''.join(
        solid('wood', disc(x, y, 15), f'light {disc(x - 3, y - 3, 9)}', f'dark/2.6 {disc(x, y, 7)}', line=4.2)
        for x, y in ((-58, 70), (-28, 72), (2, 72), (32, 72), (60, 70), (-42, 46), (-12, 46), (18, 46), (46, 46))
    ) + cord('bamboo', 'M-34,32 Q0,24 38,32 L60,88 M-34,32 L-58,88', 4.4)
    bag = cord('bamboo', 'M0,-92 V-44', 4.4) + solid(
        'green',
        'M-8,-48 H8 C12,-30 28,-18 26,4 C24,22 -24,22 -26,4 C-28,-18 -12,-30 -8,-48Z',
        'light M-30,-50 H-2 C-14,-20 -18,0 -10,24 H-32Z',
        'shine ' + disc(-12, -2, 4, 7),
    )
    return wood + bag


def sprout():
    """Life on deadly ground."""
    ground = solid(
        'clay',
        'M-86,60 Q-50,34 -10,44 L0,58 L12,42 Q54,34 86,60 L70,88 H-70Z',
        'light M-90,62 Q-50,30 -10,42 L-20,60 L-70,74Z',
        'ink/3.6 M0,58 L-10,74 L2,90 M-40,48 L-46,64 M42,46 L50,62',
    )
    stem = cord('green', 'M0,56 C-4,20 6,-4 2,-28', 6)
    leaves = solid(
        'green',
        'M2,-24 C-20,-64 -64,-66 -80,-50 C-66,-20 -26,-10 2,-24Z',
        'light M2,-24 C-20,-66 -64,-70 -82,-50 L-40,-44Z',
    ) + solid(
        'green', 'M2,-24 C16,-66 56,-82 80,-68 C70,-32 34,-12 2,-24Z', 'light M2,-24 C16,-70 56,-86 82,-70 L40,-52Z'
    )
    broken = place(
        arms.hilted(
            shape='straight', metal='iron', width=13, tip=-50, base=30, guarded='bar', held='cord', handle='ebony'
        ),
        58,
        10,
        200,
        0.62,
    )
    return broken + ground + stem + leaves


def blinded():
    return (
        treasures.mask('bronze', 0, 0, 2.1)
        + solid('black', 'M-74,-24 Q0,-4 74,-24 V14 Q0,30 -74,14Z', 'light M-76,-26 Q0,-6 76,-26 V-14 Q0,6 -76,-14Z')
        + solid('black', 'M70,-14 L94,10 L84,44 L70,10Z', line=4.4)
    )


def counting_rods():
    """The war reckoned in the temple."""
    mat = solid('silk', 'M-80,-66 H80 V74 H-80Z', 'light M-84,-70 H0 V78 H-84Z', 'red.plain/4 M-70,-56 H70 V64 H-70Z')
    stick = lambda x, y, turn, dye: place(
        solid(dye, bar(-23, -5, 23, 5, 3), 'light M-26,-7 H26 V-1 H-26Z', line=3.8), x, y, turn
    )
    return place(
        mat
        + ''.join(
            stick(x, y, turn, dye)
            for x, y, turn, dye in (
                (-44, -14, 90, 'red'),
                (-30, -14, 90, 'red'),
                (-37, -42, 0, 'red'),
                (8, -30, 0, 'black'),
                (8, -16, 0, 'black'),
                (8, -2, 0, 'black'),
                (50, -14, 90, 'red'),
                (-36, 34, 0, 'black'),
                (-36, 48, 0, 'black'),
                (4, 40, 90, 'red'),
                (18, 40, 90, 'red'),
                (48, 34, 0, 'red'),
                (48, 48, 0, 'red'),
            )
        ),
        0,
        0,
        -5,
    )


# -- Troops


def troop(kind):
    """`lancer`, `horse-archer` or `qin`."""
    if kind == 'lancer':
        return place(
            arms.shaft('lacquer', -60, 100, 6) + arms.tassel('white', -50) + arms.point('leaf', 'steel', 15, -56, -116),
            -46,
            -6,
            8,
            0.94,
        ) + place(horses.horse(coat='chestnut', hair='jet', tack='red'), 10, 10, 0, 0.88)
    if kind == 'horse-archer':
        return place(bow(), -34, -24, 0, 0.74) + place(
            horses.horse(coat='dun', mane='wind', hair='ebony', tack='leather'), 14, 14, 0, 0.82
        )
    weapon = place(arms.hilted(width=18, fitting='iron', handle='black', held='cord'), 22, 0, 38)
    return weapon + place(treasures.shield('black'), -26, 20, -8, 0.72)
