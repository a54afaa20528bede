"""Food, drink, medicine, cloth and gold."""
from ink import bar, cord, disc, mark, place, solid
from treasures import mask

# Vessels by the right half of their outline, from the lip down; the foot is flat.
SHAPES = {
    'hu': ((20, -72), (17, -50), (24, -34), (50, 6), (46, 46), (28, 66), (34, 82)),  # a tall wine jar
    'jar': ((30, -50), (30, -38), (58, -14), (60, 28), (34, 72), (34, 76)),
    'bowl': ((62, -10), (60, 16), (40, 52), (24, 60), (32, 76)),
    'pot': ((26, -54), (24, -40), (54, -10), (58, 22), (40, 54), (30, 60), (38, 76)),
    'flask': ((13, -78), (12, -52), (30, -30), (22, -10), (52, 20), (50, 58), (30, 76)),  # a gourd
    'cup': ((44, -36), (38, 10), (16, 30), (12, 50), (34, 70), (34, 76)),
}


def outline(kind):
    points = SHAPES[kind]
    padded = [points[0], *points, points[-1]]
    right = f'M{-points[0][0]},{points[0][1]} H{points[0][0]}'
    curves = []
    for a, b, c, d in zip(padded, padded[1:], padded[2:], padded[3:]):
        curves.append(
            (
                b,
                (b[0] + (c[0] - a[0]) / 6, b[1] + (c[1] - a[1]) / 6),
                (c[0] - (d[0] - b[0]) / 6, c[1] - (d[1] - b[1]) / 6),
                c,
            )
        )
    right += ''.join(f' C{p[0]:g},{p[1]:g} {q[0]:g},{q[1]:g} {c[0]},{c[1]}' for _, p, q, c in curves)
    right += f' H{-points[-1][0]}'
    right += ''.join(f' C{-q[0]:g},{q[1]:g} {-p[0]:g},{p[1]:g} {-b[0]},{b[1]}' for b, p, q, _ in reversed(curves))
    return right + 'Z'


BANDS = {
    'waves': lambda y, paint: [f'{paint}/3.6 M-70,{y} ' + 'q7,-12 14,0 q7,12 14,0 ' * 5],
    'lines': lambda y, paint: [f'{paint}/3.4 M-70,{y - 7} H70 M-70,{y + 7} H70'],
    'clouds': lambda y, paint: [
        f'{paint}/3.8 M{x},{y + 4} q2,-16 15,-11 q9,7 0,14 q-9,2 -7,-6' for x in range(-62, 60, 25)
    ],
    'teeth': lambda y, paint: [f'{paint} M{x},{y + 9} l9,-18 l9,18Z' for x in range(-63, 60, 18)],
}


def vessel(shape='hu', dye='clay', band='waves', paint='red.plain', at=10, lid='', ears='', full='', beside=''):
    """`band` in `paint` at a height; `lid` a dye, or `cloth`; `full` shows what is in a bowl; `beside` a twig."""
    at, points = int(at), SHAPES[shape]
    mouth, top = points[0]
    body = solid(
        dye,
        outline(shape),
        'light M-80,-90 H-16 Q-30,0 -14,90 H-80Z',
        'dark M80,-90 H16 Q42,0 18,90 H80Z',
        *(BANDS[band](at, paint) if band else []),
        *([f'{paint}/3 M-70,{top + 12} H70'] if band and shape in ('hu', 'jar', 'pot') else []),
    )
    drawn = ''
    if ears:
        drawn += ''.join(
            cord(
                ears,
                f'M{side * (mouth + 6)},{top + 24} C{side * (mouth + 34)},{top + 18}'
                f' {side * (mouth + 34)},{top + 52} {side * (mouth + 20)},{top + 50}',
                6,
            )
            for side in (-1, 1)
        )
    drawn += body
    if full:
        drawn += solid(
            full, disc(0, top, mouth, mouth * 0.24), f'light {disc(-mouth * 0.2, top - 2, mouth * 0.6, mouth * 0.12)}'
        )
    if lid == 'cloth':
        drawn += solid(
            'red',
            f'M{-mouth - 6},{top + 10} Q{-mouth - 2},{top - 22} 0,{top - 22} Q{mouth + 2},{top - 22}'
            f' {mouth + 6},{top + 10} L{mouth + 12},{top + 24} L{mouth * 0.4},{top + 17} L0,{top + 26} '
            f'L{-mouth * 0.4},{top + 17} L{-mouth - 12},{top + 24}Z',
            f'light M{-mouth - 14},{top - 24} H-4 L-10,{top + 30} H{-mouth - 14}Z',
        )
        drawn += cord('gold', f'M{-mouth - 5},{top + 9} Q0,{top + 17} {mouth + 5},{top + 9}', 4.4)
    elif lid:
        drawn += solid(
            lid,
            f'M{-mouth - 5},{top + 4} Q{-mouth},{top - 14} 0,{top - 16} Q{mouth},{top - 14} {mouth + 5},{top + 4}Z',
            f'light M{-mouth - 6},{top - 20} H-4 V{top + 6} H{-mouth - 6}Z',
        ) + solid(lid, disc(0, top - 19, 8, 7), f'light {disc(-2, top - 21, 4, 3)}', line=4)
    return place(drawn + (sprig(beside) if beside else ''), -8 if beside else 0, 4)


def sprig(kind):
    """A twig that tells what is in the jar."""
    stem = cord('green', 'M34,84 C50,50 58,20 66,-14', 3.6, 3.4)
    leaf = 'M0,0 C-14,-6 -22,-22 -18,-34 C-4,-30 4,-14 0,0Z'
    leaves = ''.join(
        place(solid('green', leaf, 'light M0,0 C-14,-6 -22,-22 -18,-36Z', line=4), x, y, turn)
        for x, y, turn in ((48, 52, -20), (56, 30, 70), (62, 4, -16))
    )
    dye, size = {'cassia': ('gold', 6), 'pepper': ('red', 6.5), 'fruit': ('orange', 10)}[kind]
    berries = ''.join(
        solid(dye, disc(x, y, size), f'light {disc(x - 2, y - 2, size * 0.5)}', line=3.6)
        for x, y in ((66, -18), (74, -6), (58, -8), (74, 22), (42, 30), (66, -32))
    )
    return stem + leaves + berries


def jue():
    """The three-legged wine cup with its beak."""
    legs = ''.join(
        solid(
            'bronze',
            f'M{x - 6},26 H{x + 6} L{x * 1.5 + 4:g},86 L{x * 1.5 - 4:g},86Z',
            f'light M{x - 7},24 h7 L{x * 1.5:g},90 h-8Z',
            line=4.4,
        )
        for x in (-24, 2, 26)
    )
    cup = solid(
        'bronze',
        'M-86,-58 C-58,-40 -40,-30 -36,-26 H36 C46,-30 56,-42 72,-56 C66,-22 46,4 38,26 Q0,44 -36,26 '
        'C-40,-2 -56,-26 -86,-58Z',
        'light M-90,-60 C-58,-42 -40,-30 -14,-28 Q-22,10 -10,40 L-40,30Z',
        'dark M76,-60 V40 H14 C34,20 46,-10 50,-34Z',
        'dark/3 M-40,-6 H50 M-36,16 H44',
        'ink ' + disc(-12, 5, 3.8),
        'ink ' + disc(12, 5, 3.8),
        'dark/3 M-28,6 q4,-6 8,0 M20,6 q4,-6 8,0 M0,0 v10',
    )
    posts = ''.join(
        solid('bronze', f'M{x - 3},-28 V-52 H{x + 3} V-28Z', line=4)
        + solid('bronze', f'M{x - 10},-52 Q{x},-70 {x + 10},-52Z', line=4)
        for x in (-24, 14)
    )
    handle = cord('bronze', 'M36,-12 C60,-12 58,18 36,18', 6)
    return place(handle + legs + cup + posts, 4, 2)


def basket_meal():
    """Strips of dried meat and a bag of parched rice."""
    bag = solid(
        'silk',
        'M-6,-30 C-24,-38 -20,-58 -10,-66 L0,-58 L12,-68 L22,-58 L34,-64 C42,-54 40,-38 26,-30 C66,-8'
        ' 76,40 58,74 Q14,86 -34,74 C-50,38 -40,-8 -6,-30Z',
        'light M-50,90 V-70 H4 C-16,-10 -24,30 -10,90Z',
        'dark M80,-20 V90 H30 C60,60 50,10 30,-24Z',
        'dark/2.6 M4,-20 q-6,20 -14,30 M18,-20 q8,20 14,26',
    )
    tie = cord('red', 'M-8,-30 Q10,-22 28,-30', 5)
    strips = ''.join(
        place(
            solid(
                'red',
                'M-13,-50 Q0,-58 13,-48 L15,46 Q2,56 -12,46Z',
                'light M-16,-60 h10 V60 h-10Z',
                'pink.plain/3.4 M2,-42 q-8,20 0,40 q8,22 -2,42',
                'dark M8,-60 h10 V60 h-8Z',
            ),
            x,
            y,
            turn,
            0.92,
        )
        for x, y, turn in ((-58, 28, -16), (-34, 34, 8))
    )
    grains = ''.join(solid('silk', disc(x, y, 5, 3.6), line=3) for x, y in ((10, 84), (26, 88), (44, 84), (64, 86)))
    return place(bag + tie + strips + grains, 4, 0)


def harvest():
    """A sheaf of millet."""
    grain = solid('gold', 'M0,-11 C8,-5 7,6 0,11 C-7,6 -8,-5 0,-11Z', 'light M-9,-12 h7 V12 h-7Z', line=3)
    ear = place(grain, 0, -70) + ''.join(
        place(grain, side * 9, -56 + row * 15, side * 24) for row in range(3) for side in (-1, 1)
    )
    stalks = [
        cord('bamboo', f'M0,42 Q{turn * 0.2:g},0 {turn * 0.95:g},-30', 5, 3.4)
        + place(ear, turn * 0.62, -4 - abs(turn) * 0.1, turn, 0.92)
        for turn in (-52, 52, -27, 27, 0)
    ]
    butts = solid(
        'bamboo',
        'M-12,40 H12 L34,84 Q0,96 -34,84Z',
        'light M-40,90 L-14,40 H-4 L-16,92Z',
        'ink/2.6 M-5,44 L-14,90 M5,44 L14,90 M0,44 V92',
    )
    return ''.join(stalks) + butts + solid('red', 'M-17,32 Q0,40 17,32 V46 Q0,54 -17,46Z', 'light M-20,30 h12 V54 h-12Z')


def mortar():
    """Fresh herbs under the pestle."""
    leaf = 'M0,0 C-20,-10 -26,-34 -14,-54 C6,-42 14,-18 0,0Z'
    herbs = ''.join(
        place(
            solid('green', leaf, 'light M0,0 C-20,-10 -26,-34 -14,-56Z', 'dark/2.2 M-2,-4 Q-10,-24 -13,-44'), x, y, turn
        )
        for x, y, turn in ((-34, -4, -36), (-8, -10, -4), (20, -6, 30), (42, 0, 62))
    )
    pestle = place(solid('ash', 'M-7,-70 Q0,-78 7,-70 L11,20 H-11Z', 'light M-12,-80 h10 V30 h-10Z'), 26, -12, 28)
    bowl = solid(
        'ash',
        'M-62,-8 H62 C60,40 36,62 26,66 L32,82 H-32 L-26,66 C-36,62 -60,40 -62,-8Z',
        'light M-66,-12 H-22 C-30,30 -10,60 -16,90 H-40Z',
        'dark M66,-12 V90 H14 C44,50 46,20 44,-12Z',
        'dark/3 M-66,8 H66',
    )
    return place(herbs + pestle + bowl + solid('ash', bar(-68, -14, 68, 2, 6), 'light M-70,-16 H70 V-8 H-70Z'), 0, 4)


def salve():
    """A lacquer box of white ointment."""
    lid = place(
        solid(
            'black',
            disc(0, 0, 46, 44),
            f'light {disc(-8, -8, 32, 30)}',
            f'red.plain/4.4 {disc(0, 0, 34, 32)}',
            'red.light/4.4 M-16,6 C-24,-18 8,-26 14,-8 C18,8 -4,14 -4,0',
        ),
        -28,
        -36,
        -12,
    )
    box = solid(
        'black',
        'M-50,20 V48 Q-44,78 14,80 Q72,78 78,48 V20Z',
        'light M-54,18 H-20 V90 H-54Z',
        'red.plain/4 M-54,46 Q14,78 82,46',
    )
    cream = solid('red', disc(14, 20, 64, 25), line=4.6) + solid(
        'silk',
        disc(14, 21, 52, 18),
        f'light {disc(6, 18, 36, 11)}',
        'dark/3 M-4,22 q12,-12 26,-2 q10,10 -8,10',
        line=3.6,
    )
    bloom = place(
        ''.join(
            place(solid('white', 'M0,0 C-10,-6 -9,-18 0,-22 C9,-18 10,-6 0,0Z', line=3.6), 0, 0, turn)
            for turn in range(0, 360, 72)
        )
        + solid('gold', disc(0, 0, 5), line=3),
        62,
        -34,
        0,
        1.1,
    )
    return lid + box + cream + bloom


def lingzhi():
    def cap(x, y, size, turn):
        return place(
            solid(
                'clay',
                'M-58,4 C-60,-36 -24,-56 8,-52 C44,-48 62,-20 54,6 C30,20 -30,22 -58,4Z',
                'light M-62,4 C-60,-36 -24,-58 8,-54 C-10,-36 -40,-24 -44,14Z',
                'red.plain/7 M-40,2 C-36,-24 -8,-36 14,-32 C34,-28 42,-10 38,4',
                'orange.light/5 M-56,6 C-30,20 30,20 54,6',
                'red.dark/4 M-20,6 C-16,-10 4,-16 18,-10',
                line=4.6 / size,
            ),
            x,
            y,
            turn,
            size,
        )

    stem = solid(
        'wood',
        'M-6,10 C4,36 -14,58 -16,84 H14 C12,58 26,36 16,8Z',
        'light M-20,90 C-14,50 2,36 -6,10 H2 C10,36 -4,60 -4,90Z',
    )
    side = cord('wood', 'M0,50 C-22,46 -34,36 -38,24', 8)
    rock = solid(
        'green', 'M-44,90 C-38,72 -14,70 0,76 C16,68 40,72 46,90Z', 'light M-46,90 C-38,72 -14,70 -4,78 L-10,90Z'
    )
    return side + stem + cap(-42, 20, 0.56, -14) + cap(8, -12, 1.1, 6) + rock


def steaming(full='green', dye='red'):
    steam = ''.join(
        mark(f'silk.light*0.8/6 M{x},{y} q-12,-14 0,-28 q12,-14 0,-26') for x, y in ((-26, -26), (2, -32), (30, -26))
    )
    grains = ''.join(
        mark(f'silk.shine {disc(x, y, 4.4, 2.8)}')
        for x, y in ((-30, -8), (-12, -13), (8, -9), (26, -12), (38, -6), (-4, -4), (-20, -3))
    )
    return steam + vessel('bowl', dye, 'clouds', 'gold.plain', 24, full=full) + place(grains, 0, 4)


def cane():
    sticks = ''.join(
        place(
            solid(
                'green',
                bar(-10, -82, 10, 82, 3),
                'light M-12,-86 h9 V90 h-9Z',
                'dark M6,-86 h8 V90 h-8Z',
                *(f'dark/4 M-12,{y} H12' for y in (-52, -16, 20, 56)),
                'silk.light M-12,-90 H12 V-76 H-12Z',
            ),
            x,
            -2,
            turn,
        )
        for x, turn in ((-38, -16), (-18, 4))
    )
    leaves = solid(
        'green', 'M-16,-70 C0,-94 24,-92 40,-76 C20,-78 4,-70 -8,-54Z', 'light M-16,-70 C0,-96 24,-92 40,-76Z', line=4
    )
    return place(sticks + leaves, -8, 0) + place(vessel('cup', 'celadon', '', full='dun'), 40, 28, 0, 0.72)


def cloth(dyes='red+blue+gold+green+purple'):
    """Five lengths of silk, tied."""
    drawn = ''
    for (x, y), dye in zip(((-44, 36), (0, 38), (44, 36), (-22, 0), (22, 0)), dyes.split('+')):
        drawn += solid(
            dye,
            f'M{x - 20},{y - 16} L{x + 10},{y - 50} Q{x + 34},{y - 60} {x + 42},{y - 36} L{x + 16},{y + 4}Z',
            f'light M{x - 22},{y - 18} L{x + 10},{y - 52} L{x + 24},{y - 52} L{x - 4},{y - 14}Z',
            f'shine/2.4 M{x + 6},{y - 14} L{x + 34},{y - 46}',
        )
        drawn += solid(
            dye,
            disc(x, y, 23),
            f'light {disc(x - 4, y - 4, 16)}',
            f'dark/3 M{x - 12},{y + 2} a12,12 0 1 1 12,11 a8,8 0 1 1 6,-12',
            f'silk.light {disc(x, y, 4)}',
        )
    band = cord('gold', 'M-64,52 Q0,74 64,52', 6)
    return place(drawn + band, -8, 16, 0, 1.02)


def gold(heap=''):
    """Stamped gold from Chu, and two round cakes; or a heap of those."""

    def cakes(*places):
        return ''.join(
            solid(
                'gold',
                f'M{x - 36},{y} v10 q0,16 36,16 q36,0 36,-16 v-10Z',
                f'dark M{x - 40},{y} H{x + 40} V{y + 30} H{x - 40}Z',
                f'plain M{x - 40},{y} H{x - 8} V{y + 30} H{x - 40}Z',
            )
            + solid(
                'gold', disc(x, y, 36, 15), f'light {disc(x - 5, y - 2, 24, 9)}', f'shine {disc(x - 12, y - 4, 9, 3)}'
            )
            for x, y in places
        )

    if heap:
        rows = [
            (x, y)
            for y, xs in ((42, (-40, 40)), (20, (-40, 40)), (58, (0,)), (36, (0,)), (-4, (-22, 26)), (-26, (2,)))
            for x in xs
        ]
        return place(cakes(*rows), 0, -8)
    plate = solid(
        'gold',
        'M-60,-44 L30,-64 L66,-2 L-30,22Z',
        'light M-64,-44 L30,-66 L40,-50 L-50,-28Z',
        'dark/3.4 M-30,-50 L4,14 M0,-58 L36,6 M-46,-14 L48,-34',
        *(
            f'dark/2.8 {bar(x - 8, y - 7, x + 8, y + 7, 2)}'
            for x, y in ((-38, -30), (-8, -37), (22, -44), (-24, -4), (8, -11), (38, -18))
        ),
    )
    edge = solid('gold', 'M-30,22 L66,-2 V14 L-28,38 L-60,-28 V-44Z', 'dark M-60,-46 L-30,22 L70,-4 V40 H-70Z')
    return place(edge + plate + cakes((-34, 54), (36, 44)), 0, 0)


def elixir():
    """A red pill on a leaf of jade, in an open box."""
    rays = ''.join(place(mark('gold.light*0.75 M-3,-34 L0,-66 L3,-34Z'), 0, -14, turn) for turn in range(-75, 90, 30))
    lid = solid(
        'red',
        'M-62,-26 L-46,-78 H58 L62,-26Z',
        'light M-64,-24 L-46,-80 H0 L-20,-24Z',
        'gold.plain/3.4 M-50,-34 L-38,-70 H48 L51,-34Z',
    )
    inside = solid('silk', 'M-62,-26 H62 V20 H-62Z', 'dark M-64,-28 H64 V-10 H-64Z')
    leaf = solid('jade', 'M-44,8 Q0,-18 44,8 Q0,30 -44,8Z', 'light M-46,8 Q0,-20 46,8Z')
    pill = solid('orange', disc(0, -10, 19), f'light {disc(-5, -15, 12)}', f'shine {disc(-7, -18, 5)}')
    box = solid(
        'red',
        'M-66,12 H66 L60,76 H-60Z',
        'light M-70,8 H-26 V80 H-70Z',
        'dark M40,8 H70 V80 H40Z',
        'gold.plain/4 M-34,56 C-46,32 -14,24 -8,40 C-4,52 -20,56 -20,46 M34,56 C46,32 14,24 8,40 C4,52 20,56 20,46',
        'gold.light/3 M-70,20 H70',
    )
    return lid + inside + rays + leaf + pill + box


def fruit(dye='red', leaf='green', glow='', count=3):
    """A bough from the far mountains."""
    bough = (
        cord('wood', 'M-84,-52 C-50,-60 -10,-58 30,-74', 8)
        + cord('wood', 'M-44,-58 C-40,-40 -38,-26 -36,-10', 5)
        + cord('wood', 'M4,-62 C12,-40 14,-16 12,6', 5)
        + cord('wood', 'M28,-74 C48,-60 54,-44 56,-26', 5)
    )
    shape = 'M0,0 C-18,-12 -38,-8 -46,-26 C-26,-40 -4,-24 0,0Z'
    leaves = ''.join(
        place(solid(leaf, shape, 'light M0,0 C-18,-12 -38,-8 -46,-28 L-2,-4Z', 'dark/2.2 M-4,-4 L-36,-24'), x, y, turn)
        for x, y, turn in ((-40, -56, 20), (6, -62, 50), (34, -74, 120), (60, -40, 150), (14, -30, 190))
    )
    balls = ''
    for x, y, size in ((-36, 16, 27), (14, 40, 33), (58, 2, 25))[: int(count)]:
        balls += solid(
            dye,
            disc(x, y, size),
            f'light {disc(x - size * 0.25, y - size * 0.25, size * 0.66)}',
            f'shine {disc(x - size * 0.4, y - size * 0.42, size * 0.22)}',
            f'dark/3.4 M{x - size * 0.5:g},{y + size * 0.62:g} Q{x + size * 0.7:g},{y + size * 0.8:g}'
            f' {x + size * 0.74:g},{y - size * 0.2:g}',
            *(
                [
                    f'ink/3 M{x},{y - size} q8,{size} -2,{2 * size}',
                    f'ink/3 M{x + size * 0.5:g},{y - size * 0.8:g} q8,{size * 0.8:g} -2,{size * 1.6:g}',
                ]
                if glow == 'veins'
                else []
            ),
        )
        balls += mark(f'ink/4 M{x - 5},{y - size + 3} q5,5 10,0')
    return place(bough + leaves + balls, 0, 10, 0, 0.9)


def ritual_wine():
    """The bucket of bronze that a king gives with black millet wine."""
    swing = cord('bronze', 'M-46,-20 C-54,-98 54,-98 46,-20', 7)
    pot = solid(
        'bronze',
        'M-34,-34 H34 C62,-8 66,42 36,62 L42,80 H-42 L-36,62 C-66,42 -62,-8 -34,-34Z',
        'light M-70,-40 H-14 C-36,0 -28,50 -16,90 H-70Z',
        'dark M70,-40 H18 C44,0 42,50 20,90 H70Z',
        'dark/3 M-70,-18 H70 M-70,56 H70',
    )
    lid = solid(
        'bronze', 'M-40,-32 Q-34,-56 0,-58 Q34,-56 40,-32Z', 'light M-44,-30 Q-34,-58 0,-60 Q-16,-44 -16,-30Z'
    ) + solid('bronze', disc(0, -63, 9, 8), f'light {disc(-2, -65, 4)}', line=4)
    return (
        swing
        + pot
        + mask('bronze', 0, 22, 0.92)
        + lid
        + ''.join(solid('bronze', disc(x, -18, 8), f'light {disc(x - 2, -20, 4)}', line=4) for x in (-48, 48))
    )
