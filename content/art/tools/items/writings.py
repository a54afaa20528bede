"""Books and papers: bamboo slips rolled or open, wooden tablets under a clay seal, painted silk, tallies."""
import math

from ink import around, bar, colour, cord, disc, letters, mark, place, solid

HEXAGRAM = {
    '天': '111',
    '泽': '110',
    '火': '101',
    '雷': '100',
    '风': '011',
    '水': '010',
    '山': '001',
    '地': '000',
}  # from below


def ink_on(dye):
    return (
        'ink'
        if dye in ('silk', 'bamboo', 'white', 'ice', 'gold', 'celadon', 'bronze', 'steel', 'pink', 'orange', 'dun')
        else '#FFF3D6'
    )


def slip(dye, x, top, bottom, half, shade=''):
    d = (
        f'M{x - half:.1f},{top + 3:.1f} Q{x:.1f},{top - 3:.1f} {x + half:.1f},{top + 3:.1f} '
        f'V{bottom:.1f} Q{x:.1f},{bottom + 5:.1f} {x - half:.1f},{bottom:.1f}Z'
    )
    return solid(
        dye,
        d,
        f'light M{x - half - 1:.1f},-99 h{half * 0.9:.1f} V99 h{-half * 0.9:.1f}Z',
        f'{shade} M-99,-99 H99 V99 H-99Z' if shade else '',
        line=3.2,
    )


def roll(sign='', tie='red', slips='bamboo', tag='', ends='', worn='', size=1):
    """A closed roll.

    `tie` dyes its cords, `tag` the silk with the sign, `ends` caps of metal; `worn`: burnt, wet, frost, feather.
    """
    wide, deep, tag = 54, 15, tag or tie
    drawn = ''
    for angle in (180, 150, 210, 120, 240):  # the far side, and what is rolled up inside
        drawn += slip(
            slips, wide * math.sin(math.radians(angle)), -70 + deep * math.cos(math.radians(angle)), -40, 9, 'dark*0.55'
        )
    for angle in (180, 130, 230, 90, 270):
        drawn += slip(
            slips,
            wide * 0.5 * math.sin(math.radians(angle)),
            -66 + deep * 0.5 * math.cos(math.radians(angle)),
            -40,
            7,
            'dark*0.3',
        )
    for angle in (-80, 80, -57, 57, -34, 34, -11.5, 11.5):
        x, y = wide * math.sin(math.radians(angle)), deep * math.cos(math.radians(angle))
        drawn += slip(
            slips, x, -70 + y, 66 + y, max(4.5, 11 * math.cos(math.radians(angle))), 'dark*0.45' if angle > 50 else ''
        )
    barrel = f'M{-wide - 4},-60 Q0,-44 {wide + 4},-60 V70 Q0,92 {-wide - 4},70Z'
    stain = {
        'burnt': [
            '#2A1A14 M-70,100 V56 L-46,46 L-36,62 L-22,52 L-8,68 L8,58 L20,70 L34,54 L46,62 L70,44 V100Z',
            'orange.plain/3 M-62,56 L-46,46 L-36,62 L-22,52 L-8,68 L8,58 L20,70 L34,54 L46,62 L62,46',
        ],
        'wet': [
            f'blue.plain*0.5 {disc(x, y, r)}' for x, y, r in ((-34, 58, 16), (24, -48, 15), (38, 62, 20), (-4, 76, 14))
        ],
        'frost': [
            'ice.shine M-70,-90 H70 V-44 L50,-54 L40,-38 L26,-50 L12,-38 L-4,-50 L-18,-38 L-34,-50 L-46,-38 L-70,-50Z'
        ],
    }.get(worn, [])
    if stain:
        name = f'w{worn}'
        drawn += (
            f'<clipPath id="{name}"><path d="{barrel}"/></clipPath><g'
            f' clip-path="url(#{name})">{"".join(map(mark, stain))}</g>'
        )
    if ends:
        drawn += solid(
            ends,
            f'M{-wide - 5},56 Q0,80 {wide + 5},56 V72 Q0,98 {-wide - 5},72Z',
            f'light M{-wide - 8},50 H-18 V99 H{-wide - 8}Z',
            f'dark/2.6 M{-wide - 5},66 Q0,90 {wide + 5},66',
        )
    cords = ''.join(cord(tie, f'M{-wide - 2},{y} Q0,{y + 18} {wide + 2},{y}', 5.5, 3.8) for y in (-44, 42))
    plume = (
        place(
            solid(
                'white',
                'M0,0 C-16,-22 -14,-52 4,-72 C20,-52 16,-22 0,0Z',
                'light M0,0 C-16,-22 -14,-52 4,-72Z',
                'dark/2 M1,0 Q0,-40 4,-66',
                line=4,
            ),
            42,
            -22,
            26,
        )
        if worn == 'feather'
        else ''
    )
    label = (
        solid(tag, bar(-33, -30, 33, 42, 4), 'light M-36,-34 H36 V-24 H-36Z', 'dark M-36,36 H36 V46 H-36Z')
        if sign
        else ''
    )
    return place(
        drawn + cords + plume + label + (letters(sign, 0, 6, 58, ink_on(tag)) if sign else ''), 0, -4, -9, float(size)
    )


def book(sign='', tie='red', slips='bamboo', paint='ink', ends='', cover=''):
    """Open slips with a large sign, the rest still rolled up at the left."""
    tops = [(x, -58 + 0.002 * x * x) for x in range(-34, 90, 18)]
    body = ''
    for x, top in tops:
        body += solid(
            slips,
            f'M{x - 9},{top} H{x + 9} V{top + 126} H{x - 9}Z',
            f'light M{x - 9},{top} h6 v126 h-6Z',
            f'dark M{x + 9},{top} h-3 v126 h3Z',
            line=2.8,
        )
    cords = ''.join(cord(tie, f'M-44,{y + 2} Q20,{y - 2} 88,{y + 12}', 4.4, 3.4) for y in (-36, 44))
    wound = solid(
        slips,
        'M-86,-62 V66 Q-86,76 -64,78 Q-42,76 -42,66 V-62Z',
        'light M-90,-70 h16 V80 h-16Z',
        'dark M-56,-70 h20 V80 h-20Z',
        'dark/2 M-74,-60 V76 M-64,-60 V78 M-54,-60 V76',
    )
    wound += solid(
        slips, disc(-64, -62, 22, 9), f'dark {disc(-63, -60, 16, 6)}', f'light/2.2 {disc(-64, -61, 9, 3)}', line=4
    )
    wound += ''.join(cord(tie, f'M-86,{y} Q-64,{y + 6} -42,{y}', 4.4, 3.4) for y in (-36, 46))
    if ends:
        wound += solid(ends, 'M-90,58 Q-64,72 -38,58 V74 Q-64,88 -90,74Z', 'light M-92,54 H-72 V90 H-92Z') + solid(
            ends, disc(-64, -63, 11, 6), line=4
        )
    back = solid(cover, 'M-46,-72 L94,-62 V84 L-46,80Z', 'light M-46,-72 L94,-62 V-56 L-46,-66Z') if cover else ''
    return place(
        back
        + body
        + cords
        + wound
        + letters(
            sign,
            24,
            5,
            92,
            paint,
            1,
            edge=colour('light' if paint == 'ink' or paint.startswith('red') else 'dark', slips),
        ),
        0,
        -2,
        -4,
        1.02,
    )


def tablet(sign, tie='green', seal='clay', wood='dun'):
    """A strategist's note: two boards face to face, corded, under a seal of clay."""
    under = place(solid(wood, bar(-38, -84, 38, 84, 6), 'dark M-40,-90 H40 V90 H-40Z'), 9, 5, 7)
    board = solid(
        wood,
        'M-40,82 V-66 Q-40,-84 -22,-86 H22 Q40,-84 40,-66 V82Z',
        'light M-42,-90 H-26 V90 H-42Z',
        'dark M30,-90 H44 V90 H30Z',
        'dark/1.8 M-14,-80 q6,50 0,160 M12,-80 q-6,70 2,160',
    )
    writing = ''.join(
        mark(f'ink/3 M{x},-70 v6 m0,6 v10 m0,5 v4') + mark(f'ink/3 M{x},52 v8 m0,6 v10') for x in (-18, 0, 18)
    )
    cords = ''.join(cord(tie, f'M-40,{y} H40', 5, 3.6) for y in (-37, 41))
    clay = solid(
        seal,
        'M-31,-33 Q0,-38 32,-32 Q36,2 31,36 Q0,40 -32,36 Q-36,0 -31,-33Z',
        'light M-36,-40 H36 V-26 Q0,-32 -26,-26 Q-29,0 -26,38 H-40Z',
        'dark M36,-40 V42 H-30 Q28,36 30,-30Z',
    )
    return place(under + board + writing + cords + clay + letters(sign, 0, 2, 54, ink_on(seal)), -3, 0, -8)


ARRAYS = {
    'square': [(x, y) for x in (-30, -10, 10, 30) for y in (-30, -10, 10, 30)],
    'round': [*around(10, 33), (0, 0)],
    'yoke': [(x, -24 + 0.018 * x * x) for x in range(-40, 41, 16)]
    + [(x, 26 - 0.018 * x * x) for x in range(-40, 41, 16)],
    'wedge': [(x, -34 + 20 * row) for row in range(4) for x in range(-10 * row, 10 * row + 1, 20)],
    'arrow': [(0, y) for y in range(-36, 45, 16)] + [(side * x, -36 + x) for x in (14, 28) for side in (-1, 1)],
    'geese': [(side * x, -30 + x * 1.3) for x in (0, 12, 24, 36, 47) for side in ((1,) if not x else (-1, 1))],
    'hook': [(x, -20) for x in range(-40, 41, 16)]
    + [(side * 40, y) for y in (-4, 12) for side in (-1, 1)]
    + [(side * 26, 24) for side in (-1, 1)],
    'fish': [(x + (8 if row % 2 else 0), -30 + 15 * row) for row in range(5) for x in range(-32, 25, 16)],
}


def plan(array, trim='red', mount='wood'):
    """A battle array painted on silk."""
    sheet = solid(
        'silk',
        'M-62,-68 Q0,-60 62,-68 V66 Q0,74 -62,66Z',
        'light M-64,-72 H0 V76 H-64Z',
        'dark*0.5 M-64,-70 H64 V-54 Q0,-46 -64,-54Z',
        f'{trim}.plain/3 M-54,-52 Q0,-46 54,-52 V54 Q0,60 -54,54Z',
    )
    if array == 'flags':
        troops = ''.join(
            mark(f'ink/3 M{x},{y} v22') + mark(f'{trim}.plain M{x},{y} l17,5 l-17,7Z')
            for x, y in ((-38, -34), (-8, -40), (20, -32), (-24, -6), (8, -8), (32, 4), (-40, 20), (-8, 24), (18, 26))
        )
    elif array == 'fish':
        troops = ''.join(mark(f'{trim}.plain/4.4 M{x - 7},{y} q7,13 14,0') for x, y in ARRAYS[array])
    else:
        troops = ''.join(mark(f'{trim}.plain {bar(x - 6, y - 6, x + 6, y + 6, 1.5)}') for x, y in ARRAYS[array])
    rods = ''.join(
        solid(mount, bar(-72, y - 8, 72, y + 8, 6), f'light M-80,{y - 9} H80 V{y - 3} H-80Z')
        + ''.join(
            solid('bronze', bar(x - 6, y - 10, x + 6, y + 10, 4), f'light M{x - 8},{y - 12} h6 v24 h-6Z')
            for x in (-74, 74)
        )
        for y in (-74, 74)
    )
    return place(sheet + troops + rods, 0, 0, -5)


def silk(sign, dye='silk', paint='red.plain', rod='gold'):
    """A length of silk with a large sign, hanging from a rod."""
    sheet = solid(
        dye,
        'M-50,-70 H50 V56 Q30,76 8,66 Q-20,56 -50,78Z',
        'light M-54,-74 H-18 V90 H-54Z',
        'dark M38,-74 H54 V90 H38Z',
        f'{paint}/2.6 M-42,-56 H42 M-42,-50 H42',
        f'{paint}/2.2 M-40,52 q8,-8 14,0 t14,0 t14,-2 t14,0 t14,-2',
    )
    pole = solid(rod, bar(-66, -82, 66, -66, 7), 'light M-70,-84 H70 V-77 H-70Z')
    loop = cord('red', 'M-40,-80 Q0,-102 40,-80', 4, 3.6)
    return place(loop + sheet + pole + letters(sign, 0, 0, 82, paint), 0, 6, 0)


def hexagram(above, below, dye='violet', frame='jade'):
    """One of the sixty-four, on a tablet of dark silk between two rods of jade."""
    sheet = solid(
        dye,
        bar(-54, -70, 54, 70),
        'dark M-60,-80 H60 V80 H-60Z',
        'plain M-60,-80 H-30 V80 H-60Z',
        f'gold.plain/2.6 {bar(-47, -56, 47, 56)}',
    )
    drawn = ''
    for index, whole in enumerate(HEXAGRAM[below] + HEXAGRAM[above]):
        y = 42 - index * 17
        pieces = [(-36, 36)] if whole == '1' else [(-36, -6), (6, 36)]
        drawn += ''.join(mark(f'gold.light {bar(left, y - 5, right, y + 5, 1)}') for left, right in pieces)
    rods = ''.join(
        solid(frame, bar(-66, y - 9, 66, y + 9, 8), f'light M-70,{y - 10} H70 V{y - 3} H-70Z')
        + ''.join(
            solid('gold', bar(x - 6, y - 11, x + 6, y + 11, 4), f'light M{x - 8},{y - 12} h5 v24 h-5Z')
            for x in (-68, 68)
        )
        for y in (-74, 74)
    )
    return place(sheet + drawn + rods, 0, 0, -5)


def tally(sign, dye='bronze', inlay='gold.light', string='red'):
    """Half of a tally: its right edge fits the general's other half."""
    d = (
        'M-34,-60 Q-34,-76 -16,-78 H18 Q34,-76 36,-60 L28,-46 L38,-30 L28,-14 L38,2 L28,18 L38,34 '
        'L28,50 L36,66 Q30,80 14,82 H-16 Q-34,80 -34,64Z'
    )
    plate = solid(
        dye,
        d,
        'light M-40,-84 H-20 V90 H-40Z',
        'dark M22,-84 H44 V90 H22Z',
        f'{inlay}/2.8 M-24,-52 Q-24,-66 -10,-67 H12 M-24,62 Q-22,72 -8,73 H12',
        'ink ' + disc(0, -60, 6),
    )
    loop = cord(string, 'M0,-60 Q-2,-86 22,-90 Q40,-92 46,-78', 4.4, 3.8)
    knot = place(
        solid(
            string,
            'M-6,0 C-14,10 -12,24 -9,34 L-3,29 L3,34 L9,30 C12,20 10,8 6,0Z',
            'light M-6,0 C-14,10 -12,24 -9,34 L-2,0Z',
            line=4,
        ),
        47,
        -78,
        -6,
    )
    return place(plate + loop + knot + letters(sign, -2, 4, 62, inlay, edge=colour('dark', dye)), -4, 4, -6)
