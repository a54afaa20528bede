"""Armour, jades, bronzes, instruments and wonders."""
import math

from ink import around, bar, colour, cord, disc, letters, mark, place, ring, solid, taper


def mask(dye, x=0, y=0, size=1):
    """The face on old bronzes: two eyes, two curled horns, a jaw with fangs."""
    horns = ''.join(
        place(
            solid(
                dye,
                taper((6, -14, 7), (24, -24, 8), (40, -18, 7), (42, -4, 5), (32, -2, 2)),
                'light M0,-34 H60 V-20 H0Z',
                line=4.2,
            ),
            0,
            0,
            0,
            1,
            side,
        )
        for side in (-1, 1)
    )
    head = solid(
        dye,
        'M0,-24 Q22,-26 28,-8 Q32,10 20,20 L16,32 L10,24 H-10 L-16,32 L-20,20 Q-32,10 -28,-8 Q-22,-26 0,-24Z',
        'light M-34,-30 H34 V-12 Q0,-6 -34,-12Z',
        'dark M-6,-26 H6 L9,12 H-9Z',
        'ink ' + disc(-15, -2, 7.4, 6.4),
        'ink ' + disc(15, -2, 7.4, 6.4),
        'red.light ' + disc(-14, -2, 3.2),
        'red.light ' + disc(14, -2, 3.2),
        'ink/3 M-12,16 H12',
        line=4.2,
    )
    return place(horns + head, x, y, 0, size)


# -- Armour


def armour(dye='hide', lace='red', rows=4, columns=5, trim='', sleeves=1, badge=''):
    """A coat of plates: `lace` binds them, `trim` edges them, `badge` is worn on the chest."""
    rows, columns = int(rows), int(columns)
    trim = trim or dye
    skirt = solid(
        dye,
        'M-46,30 H46 L60,86 Q0,94 -60,86Z',
        'light M-60,26 H-22 L-30,94 H-70Z',
        'dark M30,26 H60 V94 H38Z',
        *(f'dark/2.4 M-64,{y} Q0,{y + 7} 64,{y}' for y in (48, 66)),
        *(f'dark/2.2 M{x},26 L{x * 1.32:g},94' for x in (-30, -10, 10, 30)),
        *(
            f'{lace}.light {disc(x * (0.8 + y * 0.006), y + 2, 2.6)}'
            for y in (40, 58, 76)
            for x in (-50, -25, 0, 25, 50)
        ),
    )
    chest = 'M-40,-62 Q-20,-50 0,-48 Q20,-50 40,-62 L56,-40 L48,34 Q0,42 -48,34 L-56,-40Z'
    step = 82 / rows
    body = solid(
        dye,
        chest,
        'light M-60,-70 H-18 V44 H-60Z',
        'dark M30,-70 H60 V44 H30Z',
        *(
            f'dark/3 M-60,{-44 + step * row:g} Q0,{-36 + step * row:g} 60,{-44 + step * row:g}'
            for row in range(1, rows)
        ),
        *(
            f'shine*0.5/1.6 M-60,{-41 + step * row:g} Q0,{-33 + step * row:g} 60,{-41 + step * row:g}'
            for row in range(1, rows)
        ),
        *(f'dark/2.2 M{-50 + 100 * column / columns:g},-70 V44' for column in range(1, columns)),
        *(
            f'{lace}.light {disc(-50 + 100 * (column + 0.5) / columns, -34 + step * row, 3)}'
            for row in range(rows)
            for column in range(columns)
        ),
    )
    collar = solid(
        trim,
        'M-30,-66 Q-30,-84 0,-84 Q30,-84 30,-66 Q22,-50 0,-48 Q-22,-50 -30,-66Z',
        'light M-30,-86 H-8 V-46 H-30Z',
        'ink M-18,-68 Q0,-78 18,-68 Q12,-58 0,-57 Q-12,-58 -18,-68Z',
    )
    scale = lambda y, wide: solid(
        dye,
        f'M0,{y} Q{wide * 0.6:g},{y - 6} {wide},{y + 4} L{wide + 4},{y + 24} Q{wide * 0.5:g},{y + 16} 4,{y + 24}Z',
        f'light M-4,{y - 8} H{wide * 0.45:g} L{wide * 0.45 + 4:g},{y + 30} H-4Z',
        *(f'dark/2 M{wide * at:g},{y} l3,24' for at in (0.33, 0.67)),
        *(f'{lace}.light {disc(wide * at + 2, y + 9, 2.4)}' for at in (0.17, 0.5, 0.83)),
        line=4,
    )
    shoulder = (
        ''.join(place(scale(26, 34) + scale(8, 34) + scale(-12, 30), side * 40, -50, 0, 1, side) for side in (-1, 1))
        if int(sleeves)
        else ''
    )
    belt = solid(trim, 'M-50,24 Q0,32 50,24 V37 Q0,45 -50,37Z', 'light M-52,22 Q0,30 52,22 V28 Q0,35 -52,28Z')
    middle = solid(badge, disc(0, -8, 17), f'light {disc(-4, -12, 10)}', f'dark/2.6 {disc(0, -8, 10)}') if badge else ''
    return place(shoulder + skirt + body + belt + collar + middle, 0, 0, 0, 1.02)


def greaves(dye='iron', strap='red'):
    """Plates for arms and shins."""

    def one(x, turn):
        return place(
            solid(
                dye,
                'M-22,-74 Q0,-84 22,-74 L17,66 Q0,76 -17,66Z',
                'light M-26,-84 H-6 V80 H-26Z',
                'dark M10,-84 H26 V80 H10Z',
                *(f'dark/2.6 M-26,{y} Q0,{y + 10} 26,{y}' for y in range(-56, 60, 18)),
                *(f'shine {disc(px, y + 9, 2.4)}' for y in range(-56, 50, 18) for px in (-11, 0, 11)),
            )
            + ''.join(cord(strap, f'M-22,{y} Q0,{y + 10} 21,{y}', 5, 3.6) for y in (-44, 40)),
            x,
            0,
            turn,
            1.05,
        )

    return one(-30, -8) + one(32, 8)


def shield(dye='black'):
    """The waisted shield of lacquered wood, with two dragons."""
    d = (
        'M0,-88 Q10,-74 30,-76 Q50,-74 52,-54 Q40,-36 46,-16 Q60,0 62,26 L58,84 H-58 L-62,26 Q-60,0'
        ' -46,-16 Q-40,-36 -52,-54 Q-50,-74 -30,-76 Q-10,-74 0,-88Z'
    )
    half = 'red.plain/5 M-8,-58 C-36,-62 -36,-36 -18,-34 C-2,-32 -4,-8 -22,-4 C-46,2 -46,34 -24,38 C-8,40 -10,64 -30,66'
    other = 'red.plain/5 M8,-58 C36,-62 36,-36 18,-34 C2,-32 4,-8 22,-4 C46,2 46,34 24,38 C8,40 10,64 30,66'
    return solid(
        dye,
        d,
        'light M-70,-90 H-30 V90 H-70Z',
        'dark M34,-90 H70 V90 H34Z',
        half,
        other,
        f'gold.plain/3 {d}',
        'red.light/2 M0,-70 V76',
    ) + solid('bronze', disc(0, 4, 11), f'light {disc(-3, 1, 6)}')


def helmet(dye='iron', plume='', face='', scales=1):
    neck = solid(
        dye,
        'M-54,10 H54 L62,66 Q34,76 26,50 L20,30 H-20 L-26,50 Q-34,76 -62,66Z',
        'light M-66,8 H-38 V80 H-66Z',
        'dark M44,8 H70 V80 H44Z',
        *(f'dark/2.6 M-66,{y} H66' for y in (26, 44)),
        *(f'dark/2.2 M{x},8 L{x * 1.12:g},76' for x in (-44, -32, 32, 44)),
    )
    bowl = solid(
        dye,
        'M-56,16 Q-60,-64 0,-70 Q60,-64 56,16 Q30,4 0,4 Q-30,4 -56,16Z',
        'light M-60,20 Q-60,-64 0,-72 L-16,-66 Q-34,-40 -34,20Z',
        'dark M60,20 Q60,-64 10,-72 Q40,-40 40,20Z',
        *(
            [f'dark/2.6 M-60,{y} Q0,{y - 14} 60,{y}' for y in (-34, -12)]
            + [f'dark/2.4 M0,-72 Q{x},-40 {x * 1.15:g},20' for x in (-40, -20, 0, 20, 40)]
            if int(scales)
            else []
        ),
    )
    brow = solid('bronze', 'M-58,6 Q0,-12 58,6 V20 Q0,2 -58,20Z', 'light M-60,0 Q0,-16 60,0 V8 Q0,-8 -60,8Z')
    brow += mask(face, 0, -22, 1.05) if face else ''
    tube = solid('bronze', bar(-7, -84, 7, -66, 2), 'light M-8,-90 h6 v30 h-6Z')
    feather = (
        solid(
            plume,
            'M-6,-78 C-34,-96 -60,-78 -66,-48 C-50,-62 -40,-58 -30,-60 C-20,-64 -8,-68 6,-76Z',
            'light M-6,-80 C-34,-96 -60,-78 -66,-48 C-50,-74 -30,-76 -6,-76Z',
            'dark/2 M0,-78 C-26,-84 -44,-76 -56,-62',
        )
        if plume
        else ''
    )
    return place(feather + neck + bowl + brow + tube, 0, 8)


# -- Worn at the belt


def buckle(dye='bronze', inlay='', gem=''):
    """A belt hook: a body like a lute, its neck bent back into a beast's head."""
    spine = (
        (-80, 44, 9),
        (-62, 36, 20),
        (-36, 24, 22),
        (-8, 8, 16),
        (18, -12, 10),
        (42, -36, 7.5),
        (62, -54, 6.5),
        (76, -70, 6.5),
        (68, -84, 6),
        (54, -82, 6),
    )
    marks = ['light ' + taper(*((x - half * 0.4, y - half * 0.6, half * 0.55) for x, y, half in spine))]
    if inlay:
        marks += [
            f'{inlay}/4 M-70,40 q4,-16 17,-9 q5,12 -8,12 M-44,28 q4,-16 17,-9 q5,12 -8,12 M-18,12 q4,-14'
            ' 14,-8 q5,10 -6,10 M6,-6 q6,-12 14,-8 M28,-24 l10,-12'
        ]
    else:
        marks += ['dark/3 M-70,42 q18,-22 44,-18 M-60,50 q24,-10 44,-24 M-14,16 L30,-24']
    head = solid(
        dye,
        'M58,-94 L50,-96 Q34,-94 24,-80 L30,-72 L46,-72 L58,-74Z',
        'light M60,-98 L40,-98 L22,-80 L44,-84 H60Z',
        'ink ' + disc(44, -84, 3.6),
        line=4,
    )
    stone = solid(gem, disc(-48, 30, 10), f'light {disc(-51, 27, 5)}', line=4) if gem else ''
    stud = solid(dye, disc(-14, 44, 13, 9), f'light {disc(-16, 41, 7, 4)}')
    return place(stud + solid(dye, taper(*spine), *marks) + head + stone, 2, 16)


def tusk(dye='celadon', string='red'):
    """The jade horn that undoes knots."""
    horn = solid(
        dye,
        'M-34,-58 C-10,-72 20,-56 36,-22 C48,6 46,40 30,78 C30,44 20,14 -2,-6 C-18,-18 -44,-22'
        ' -46,-40 C-46,-50 -42,-54 -34,-58Z',
        'light M-46,-50 C-20,-72 20,-56 36,-22 C46,0 46,30 36,60 C36,30 26,0 4,-20 C-14,-34 -36,-30 -46,-36Z',
        'dark/2.6 M-26,-44 q12,-8 20,4 q-4,12 -12,4 M6,-34 q12,6 12,18',
        'ink ' + disc(-32, -42, 4.6),
    )
    return cord(string, 'M-32,-42 C-60,-60 -50,-92 -20,-88 C0,-84 4,-72 -4,-64', 4.4) + place(horn, 4, 4, 0, 1.08)


def mirror(dye='bronze', string='red'):
    face = solid(
        dye,
        disc(0, -4, 66),
        'light M-70,-74 H10 L-40,66 H-70Z',
        f'dark/3.4 {disc(0, -4, 55)}',
        f'dark/3 {disc(0, -4, 28)}',
        *(f'dark/3.4 M{x},{y - 4} q8,-12 16,-2 q0,10 -9,8' for x, y in around(6, 42, 30)),
        *(f'shine {disc(x, y - 4, 3.6)}' for x, y in around(6, 42)),
    )
    knob = solid(dye, disc(0, -4, 12), f'light {disc(-3, -7, 7)}')
    return (
        cord(string, 'M0,-4 C20,20 34,44 26,86 M0,-4 C12,26 16,56 4,88', 5)
        + face
        + knob
        + cord(string, 'M-6,-8 Q0,2 8,-2', 5, 3.6)
    )


def orchid():
    leaves = ''.join(
        solid('green', d, f'light {d.replace("Z", "")} L0,70Z', line=4)
        for d in (
            'M-6,66 C-30,30 -62,4 -84,-6 C-58,-14 -18,10 4,62Z',
            'M0,66 C-16,10 -30,-40 -54,-72 C-22,-54 4,0 10,62Z',
            'M2,66 C18,16 44,-10 84,-20 C60,6 34,30 14,66Z',
        )
    )
    blossom = lambda x, y, size, turn: place(
        ''.join(
            place(
                solid(
                    'white',
                    'M0,2 C-12,-10 -9,-26 0,-34 C9,-26 12,-10 0,2Z',
                    'light M0,2 C-12,-10 -9,-26 0,-36Z',
                    line=4,
                ),
                0,
                0,
                angle,
            )
            for angle in (-125, 125, -62, 62, 0)
        )
        + solid('purple', disc(0, 3, 7, 9), f'light {disc(-2, 1, 3)}', line=3.6),
        x,
        y,
        turn,
        size,
    )
    stem = cord('green', 'M4,66 C10,20 16,-20 30,-50', 4)
    tie = solid('red', 'M-14,52 H22 L20,68 H-12Z', 'light M-16,50 H24 V58 H-16Z') + cord(
        'red', 'M4,66 q-12,12 -6,24 M6,66 q12,10 8,24', 4.4
    )
    return leaves + stem + blossom(30, -52, 1.05, 14) + blossom(-8, -8, 0.9, -18) + blossom(50, 12, 0.72, 50) + tie


def arc(dye='celadon', string='red'):
    """Half a ring of jade, hung so that it chimes."""
    d = 'M-80,30 A80,80 0 0 1 80,30 L42,30 A42,42 0 0 0 -42,30Z'
    jade = solid(
        dye,
        d,
        'light M-84,30 A84,84 0 0 1 20,-52 L12,-34 A64,64 0 0 0 -64,30Z',
        *(f'dark/3 M{x:.0f},{y + 30:.0f} q6,-8 11,0 q0,7 -6,6' for x, y in around(16, 61, 190) if y < -8),
        'ink ' + disc(0, -41, 4.6),
        'ink ' + disc(-63, 20, 4),
        'ink ' + disc(63, 20, 4),
    )
    hang = cord(string, 'M0,-40 C-22,-62 -14,-92 0,-92 C14,-92 22,-62 0,-40', 4.2)
    beads = ''.join(
        cord(string, f'M{x},20 V66', 3.6, 3)
        + solid('gold', disc(x, 50, 7), f'light {disc(x - 2, 48, 3.4)}', line=3.6)
        + place(solid(string, 'M-6,0 L-9,22 L0,18 L9,22 L6,0Z', 'light M-6,0 L-9,22 L-1,18 V0Z', line=3.6), x, 62)
        for x in (-63, 63)
    )
    return place(hang + jade + beads, 0, 4)


def dragon_jade(dye='jade'):
    """An S of a dragon, cut from one piece."""
    spine = (
        (-46, -34, 13),
        (-20, -52, 13),
        (14, -54, 15),
        (36, -32, 15),
        (24, -8, 15),
        (-6, 2, 15),
        (-30, 18, 15),
        (-28, 44, 14),
        (2, 56, 12),
        (32, 46, 9),
        (46, 26, 5),
        (38, 14, 1.5),
    )
    fins = ''.join(
        place(
            solid(
                dye,
                'M-10,4 C-8,-12 4,-22 18,-22 C10,-12 12,0 10,6Z',
                'light M-12,4 C-8,-14 4,-24 18,-24 L4,6Z',
                line=4.2,
            ),
            x,
            y,
            turn,
        )
        for x, y, turn in ((48, -36, 70), (-42, 28, 250), (12, -68, 10), (0, 68, 190))
    )
    body = solid(
        dye,
        taper(*spine),
        'light ' + taper(*((x - half * 0.45, y - half * 0.5, half * 0.5) for x, y, half in spine)),
        *(
            f'dark/2.6 M{x - 6},{y + 3} q6,-9 12,0'
            for x, y in ((2, -52), (24, -44), (32, -26), (18, -8), (-4, 4), (-26, 18), (-26, 40), (0, 54))
        ),
    )
    head = solid(
        dye,
        'M-34,-52 L-28,-72 L-18,-56 Q-22,-30 -40,-22 L-48,-28 L-64,-16 L-78,-26 L-62,-34 L-80,-42 Q-60,-58 -34,-52Z',
        'light M-84,-42 Q-60,-60 -34,-54 L-28,-74 L-30,-44 L-60,-38Z',
        'ink ' + disc(-44, -42, 4),
    )
    return cord('red', 'M14,-62 C2,-92 34,-96 22,-66', 4.2) + place(fins + body + head, 6, 8, 0, 1.06)


def beads(dye='blue', eye='white', count=8, string='red'):
    """A string of glass beads with eyes."""
    count = int(count)
    loop = cord(string, disc(0, -2, 56, 56), 4)
    drawn = ''
    for index, (x, y) in enumerate(around(count, 56, 90)):
        size = 24 if not index else 18.5
        tint = dye.split('+')[index % len(dye.split('+'))]
        drawn += solid(
            tint,
            disc(x, y - 2, size),
            f'light {disc(x - size * 0.25, y - 2 - size * 0.25, size * 0.7)}',
            f'{eye}.light {disc(x, y - 2, size * 0.56)}',
            f'{tint}.dark {disc(x, y - 2, size * 0.34)}',
            f'shine {disc(x - size * 0.5, y - 2 - size * 0.5, size * 0.16)}',
        )
    return loop + drawn


# -- Instruments


def chime(dye='iron', string='red'):
    beam = solid('red', bar(-84, -86, 84, -72, 5), 'light M-90,-88 H90 V-80 H-90Z') + ''.join(
        solid('gold', bar(x - 7, -90, x + 7, -68, 4), line=4) for x in (-84, 84)
    )
    stone = solid(
        dye,
        'M-82,22 L-10,-30 Q4,-38 14,-26 L80,44 L56,66 L4,8 L-64,52Z',
        'light M-84,16 L-10,-34 Q4,-40 14,-28 L80,40 L70,44 L4,-14 L-76,34Z',
        'ink ' + disc(3, -18, 5.5),
        'dark/2.6 M-50,18 l14,-8 M40,22 l10,12',
    )
    return beam + cord(string, 'M3,-18 L-8,-76 M3,-18 L14,-76', 4.4) + stone


def pipes(count=7, tall=1, gourd='wood', trim='red'):
    """A mouth organ: bamboo pipes in a bowl."""
    count, drawn = int(count), ''
    step = 84 / count
    for index in range(count):
        x = -42 + step * (index + 0.5)
        top = -84 + abs(index - (count - 1) * 0.42) * 62 / count * (1.1 if int(tall) else 1.5)
        drawn += solid(
            'bamboo',
            f'M{x - step / 2 + 0.6:.1f},{top:.1f} h{step - 1.2:.1f} V40 h{-step + 1.2:.1f}Z',
            f'light M{x - step / 2:.1f},{top:.1f} h{step * 0.4:.1f} V40 h{-step * 0.4:.1f}Z',
            f'dark/2.4 M{x - 12},{top + 34:.1f} h24',
            f'ink {disc(x, 4 - (index % 2) * 8, 2.2)}',
            line=3.6,
        )
    bands = cord(trim, 'M-42,-20 Q0,-14 42,-20', 6, 3.6)
    bowl = solid(
        gourd,
        'M-52,26 Q0,14 52,26 Q56,66 22,82 H-22 Q-56,66 -52,26Z',
        'light M-56,20 Q-30,16 -18,16 Q-40,50 -14,84 H-60Z',
        'dark M40,20 H60 V90 H10 Q44,70 40,20Z',
        f'{trim}.plain/4 M-56,42 Q0,32 56,42',
    )
    mouth = solid(gourd, 'M44,40 Q70,34 84,12 L92,20 Q84,52 50,62Z', 'light M44,38 Q70,32 84,10 L88,16 Q74,40 46,48Z')
    return place(mouth + drawn + bands + bowl, -6, 0, 4)


def bell(dye='bronze', grip='wood'):
    """A hand bell with a tongue, shaken to call the army."""
    tongue = solid('iron', disc(4, 70, 9), f'light {disc(1, 67, 4)}', line=4)
    body = solid(
        dye,
        'M-30,-20 H30 L50,62 Q0,38 -50,62Z',
        'light M-34,-24 H-10 L-22,70 H-56Z',
        'dark M18,-24 H34 L54,70 H30Z',
        'dark/3 M-34,-4 Q0,-8 34,-4 M-42,30 Q0,20 42,30',
        *(f'shine {disc(x, 12, 4.4)}' for x in (-22, 0, 22)),
        'dark/2.8 M-14,12 h6 M8,12 h6',
    )
    stem = solid(
        grip,
        'M-9,-20 L-8,-78 Q0,-92 8,-78 L9,-20Z',
        'light M-10,-90 h7 v80 h-7Z',
        *(f'dark/2.6 M-12,{y} L12,{y - 5}' for y in (-64, -52, -40)),
    )
    return place(
        tongue + stem + body + solid(dye, bar(-14, -28, 14, -16, 3), 'light M-14,-30 H14 V-24 H-14Z'), 0, 2, 16, 1.06
    )


def drum(dye='red'):
    """The great drum on its pole."""
    pole = solid('wood', bar(-6, -92, 6, 74), 'light M-7,-92 h5 v170 h-5Z')
    foot = solid('bronze', 'M-44,84 Q-40,66 -8,64 H8 Q40,66 44,84Z', 'light M-46,90 Q-40,66 0,62 V74 Q-30,74 -34,90Z')
    shell = solid(
        dye,
        'M-44,-50 Q0,-66 44,-50 Q58,-6 44,38 Q0,54 -44,38 Q-58,-6 -44,-50Z',
        'light M-60,-60 H-20 V50 H-60Z',
        'dark M26,-60 H60 V50 H26Z',
        'gold.plain/4.4 M-18,-6 C-30,-26 -8,-32 -2,-18 C2,-8 -8,-2 -12,-8 M18,-6 C30,14 8,20 2,6 C-2,-4 8,-10 12,-4',
    )
    heads = ''.join(
        solid(
            'silk',
            disc(side * 47, -6, 14, 46),
            f'light {disc(side * 47 - 4, -14, 7, 28)}',
            *(f'ink {disc(side * 47 + x * 0.27, y - 6, 2.4)}' for x, y in around(10, 39)),
            line=4.4,
        )
        for side in (-1, 1)
    )
    flags = solid(
        'red', 'M-4,-92 Q-30,-96 -46,-80 Q-26,-82 -4,-76Z', 'light M-4,-94 Q-30,-96 -46,-80 L-4,-86Z', line=4
    ) + solid('gold', 'M4,-92 Q30,-96 46,-80 Q26,-82 4,-76Z', 'light M4,-94 Q30,-96 46,-80 L4,-86Z', line=4)
    return pole + foot + flags + shell + heads


def zither(dye='ebony', trim='gold', strings=7, slim=''):
    """A long board of silk strings; a slim one is struck with a bamboo rod."""
    half = 15 if slim else 25
    d = (
        f'M-112,{-half} Q-122,0 -112,{half} L-14,{half * 0.92:g} L-8,{half * 0.76:g} '
        f'L4,{half * 0.92:g} L100,{half * 0.84:g} Q112,{half * 0.7:g} 112,0 Q112,{-half * 0.7:g}'
        f' 100,{-half * 0.84:g} L4,{-half * 0.92:g} L-8,{-half * 0.76:g} L-14,{-half * 0.92:g}Z'
    )
    if slim:
        d = 'M-112,-9 L-34,-9 Q-20,-24 0,-24 H96 Q112,-22 112,0 Q112,22 96,24 H0 Q-20,24 -34,9 L-112,9 Q-118,0 -112,-9Z'
    count = int(strings)
    drawn = [
        f'light M-130,{-half - 12} H130 V{-half * 0.35:g} H-130Z',
        f'dark M-130,{half * 0.5:g} H130 V{half + 12} H-130Z',
    ]
    drawn += [f'#FFF6DC/1.6 M-102,{(index - (count - 1) / 2) * half * 1.3 / count:.1f} H98' for index in range(count)]
    drawn += [] if slim else [f'shine {disc(x, -half * 0.66, 2.4)}' for x in range(-84, 80, 17)]
    board = solid(dye, d, *drawn)
    ends = solid(trim, f'M86,{-half * 0.8:g} h9 V{half * 0.8:g} h-9Z', 'light M84,-30 h5 v60 h-5Z', line=4) + solid(
        trim, f'M-108,{-(7 if slim else half * 0.8):g} h8 V{7 if slim else half * 0.8:g} h-8Z', line=4
    )
    silk = cord('red', 'M108,4 q16,8 6,22', 4.4)
    rod = (
        place(
            solid('bamboo', bar(-54, -5, 54, 5, 4), 'light M-60,-6 H60 V-1 H-60Z', 'dark/2.4 M-18,-6 V6 M20,-6 V6'),
            16,
            46,
            22,
        )
        if slim
        else ''
    )
    return place(board + ends + silk + rod, -2, -2, -42, 0.98)


def bells():
    """Two rows of chime bells in their frame."""

    def one(x, y, size):
        return place(
            solid(
                'bronze',
                'M-13,-12 H13 L18,20 Q0,10 -18,20Z',
                'light M-15,-14 H-3 L-8,24 H-20Z',
                'dark/2.4 M-18,2 H18',
                f'shine {disc(4, -5, 2.6)}',
                line=4 / size,
            )
            + cord('bronze', 'M0,-12 V-22', 4 / size, 3 / size),
            x,
            y,
            0,
            size,
        )

    beam = lambda y: solid(
        'black',
        bar(-80, y - 7, 80, y + 7),
        'light M-84,-100 H84 V100 H-84Z'.replace('-100', str(y - 9)).replace('V100', f'V{y - 3}'),
        *(f'red.plain/3.4 M{x},{y - 3} l8,7 l8,-7' for x in range(-68, 66, 24)),
        line=4,
    ) + ''.join(
        solid('gold', bar(x - 7, y - 10, x + 7, y + 10, 3), f'light M{x - 8},{y - 12} h6 v24 h-6Z', line=4)
        for x in (-82, 82)
    )
    posts = ''.join(
        solid('red', bar(x - 6, -74, x + 6, 80), f'light M{x - 6},-80 h5 v170 h-5Z', line=4)
        + solid('bronze', f'M{x - 16},88 Q{x - 12},76 {x},74 Q{x + 12},76 {x + 16},88Z', line=4)
        for x in (-68, 68)
    )
    return (
        posts
        + ''.join(one(x, -44, 0.86) for x in (-44, -15, 14, 43))
        + ''.join(one(x, 32, size) for x, size in ((-36, 1.36), (4, 1.18), (40, 1.0)))
        + beam(-74)
        + beam(-6)
    )


# -- Measures and devices


def water_clock():
    rod = solid(
        'bamboo',
        bar(-5, -90, 5, -40),
        'light M-6,-92 h5 v60 h-5Z',
        *(f'ink/2.4 M0,{y} h8' for y in range(-84, -44, 8)),
        line=4,
    )
    legs = ''.join(
        solid('bronze', f'M{x - 8},58 H{x + 8} L{x + 5},84 H{x - 5}Z', f'light M{x - 8},56 h6 v30 h-6Z')
        for x in (-30, 0, 30)
    )
    pot = solid(
        'bronze',
        'M-42,-34 H42 V54 Q42,64 32,64 H-32 Q-42,64 -42,54Z',
        'light M-46,-40 H-18 V70 H-46Z',
        'dark M24,-40 H46 V70 H24Z',
        'dark/3 M-46,-12 H46 M-46,-4 H46 M-46,30 H46',
        'dark/3 M-30,8 q8,-10 16,0 t16,0 t16,0',
    )
    lid = solid(
        'bronze',
        'M-48,-36 Q-44,-48 -22,-50 H22 Q44,-48 48,-36Z',
        'light M-50,-34 Q-44,-50 0,-52 V-44 Q-36,-44 -38,-34Z',
    )
    handle = cord('bronze', 'M-30,-48 C-30,-78 30,-78 30,-48', 6)
    spout = solid('bronze', 'M38,44 L66,50 L66,60 L38,60Z', 'light M38,42 L68,50 V54 L38,50Z')
    drops = ''.join(
        solid(
            'blue',
            f'M70,{y} C60,{y + 14} 64,{y + 22} 70,{y + 22} C76,{y + 22} 80,{y + 14} 70,{y}Z',
            f'shine {disc(68, y + 14, 2.4)}',
            line=3.6,
        )
        for y in (64,)
    )
    return place(legs + handle + rod + spout + pot + lid + drops, -6, 2)


def compasses():
    square = solid(
        'wood',
        'M-82,-70 H-56 V54 H70 V80 H-82Z',
        'light M-84,-74 H-70 V66 H72 V60 H-62 V-74Z',
        *(f'ink/2.6 M-56,{y} h-10' for y in range(-54, 50, 14)),
        *(f'ink/2.6 M{x},54 v10' for x in range(-40, 66, 14)),
    )
    legs = solid('bronze', 'M16,-70 L26,-66 L-18,38 L-24,26Z', 'light M12,-72 L20,-70 L-24,34 L-28,20Z') + solid(
        'bronze', 'M16,-66 L28,-70 L66,26 L62,38Z', 'light M16,-66 L22,-70 L62,34 L56,30Z'
    )
    joint = solid('gold', disc(22, -68, 13), f'light {disc(18, -72, 6)}') + solid(
        'bronze', bar(18, -94, 26, -80, 2), line=4
    )
    return cord('red', 'M-20,30 Q22,60 64,34', 2.6, 0) + square + legs + joint


def south_spoon():
    plate = solid(
        'bronze',
        'M0,-40 L88,12 L0,66 L-88,12Z',
        'light M0,-44 L-90,12 L-40,40 L40,-20Z',
        'dark/3 M0,-26 L64,12 L0,51 L-64,12Z',
        'ink/2.6 M-44,-14 l10,-1 M44,-14 l-10,-1 M-44,39 l10,0 M44,39 l-10,0',
    )
    rim = solid(
        'bronze',
        'M-88,12 L0,66 L88,12 V26 L0,82 L-88,26Z',
        'dark M-90,10 L0,66 L90,10 V30 L0,86 L-90,30Z',
        'plain M-90,10 L0,66 V86 L-90,30Z',
    )
    ground = solid(
        'black', disc(0, 12, 34, 20), f'dark {disc(4, 15, 30, 16)}', 'gold.plain/2.4 ' + disc(0, 12, 27, 15), line=4
    )
    spoon = solid(
        'ebony',
        'M-26,-6 C-26,-22 10,-24 18,-8 C30,-14 52,-34 74,-42 C82,-44 84,-34 76,-31 C56,-20 40,0 20,8 '
        'C8,20 -26,14 -26,-6Z',
        'light M-24,-10 C-20,-22 10,-24 18,-10 C34,-18 54,-36 76,-44 L78,-38 C54,-26 36,-6 18,0 C8,-10 -12,-10 -22,0Z',
        f'dark {disc(-4, -1, 14, 8)}',
    )
    return rim + plate + ground + place(spoon, 0, 0, 0, 1.06)


def wooden_bird():
    tail = solid(
        'bamboo',
        'M-34,24 L-84,50 L-72,56 L-82,68 L-66,68 L-64,80 L-18,44Z',
        'light M-34,22 L-88,50 L-20,38Z',
        'dark/2.4 M-30,34 L-74,58 M-26,40 L-68,68',
    )
    far = solid(
        'bamboo',
        'M4,0 C2,-34 18,-66 56,-86 C56,-60 54,-30 34,-2Z',
        'dark M0,4 L60,-90 V0Z',
        'dark/2.4 M14,-4 L44,-72 M24,-4 L52,-58',
    )
    near = solid(
        'bamboo',
        'M-10,14 C-44,2 -78,-20 -88,-62 C-48,-56 0,-44 24,2Z',
        'light M-90,-66 C-48,-58 0,-46 24,0 L8,4 C-10,-28 -50,-46 -88,-54Z',
        'dark/2.6 M0,8 L-76,-50 M8,4 L-48,-48 M-8,12 L-74,-30 M14,0 L-20,-38',
    )
    body = solid(
        'wood',
        'M-40,30 C-20,6 20,-14 48,-18 C56,-32 76,-30 80,-16 L94,-8 L80,-4 C72,14 40,40 0,46 C-20,48 -40,44 -40,30Z',
        'light M-40,28 C-20,4 20,-16 48,-20 C56,-34 76,-32 80,-18 L60,-8 C30,-4 -6,12 -36,36Z',
        'ink ' + disc(66, -16, 4),
        'dark/2.4 M-6,14 v26 M22,2 v30',
        'ink ' + disc(0, 34, 2.4),
        'ink ' + disc(28, 22, 2.4),
    )
    return tail + far + body + near


# -- Signs of office


def bamboo_tally():
    """Bronze cast like a length of split bamboo, its privileges in gold."""
    d = 'M-27,-88 Q0,-96 27,-88 V-8 Q33,-4 27,2 V82 Q0,92 -27,82 V2 Q-33,-4 -27,-8Z'
    text = [
        f'gold.light/2.8 M{x},{y} h7 M{x + 3.5},{y - 4} v9 M{x},{y + 6} h7'
        for x in (-17, 0, 10)[:2] + (10,)
        for y in range(-74, 74, 17)
        if abs(y + 3) > 10
    ]
    return place(
        solid(
            'bronze',
            d,
            'light M-36,-96 H-16 V94 H-36Z',
            'dark M16,-96 H36 V94 H16Z',
            'dark/3.4 M-36,-10 Q0,-3 36,-10 M-36,4 Q0,11 36,4',
            *text,
        ),
        0,
        0,
        14,
        1.02,
    )


def sceptre(dye='celadon', string='red'):
    """The pointed tablet of jade that one holds before the king."""
    jade = solid(
        dye,
        'M0,-92 L30,-62 V76 H-30 V-62Z',
        'light M0,-94 L-32,-62 V80 H-10 V-60Z',
        'dark M30,-62 V80 H18 V-66Z',
        'dark/3 M-20,42 H20 M-20,52 H20',
        'dark/3 M-12,-34 q12,-14 24,0 q0,14 -14,12 M-12,2 q12,-14 24,0 q0,14 -14,12',
        'ink ' + disc(0, 64, 4.6),
    )
    return place(cord(string, 'M0,64 C20,70 30,92 14,92 M0,64 C-18,72 -16,92 -6,94', 4.4) + jade, 0, -2, 12)


def tiger(dye='bronze', inlay='gold.light'):
    """The tiger tally, its orders inlaid along the flank."""
    d = (
        'M-78,30 C-84,4 -70,-20 -42,-22 C-16,-24 10,-16 28,-26 C30,-44 50,-52 66,-44 L74,-52 L80,-38 '
        'C90,-28 90,-10 80,-4 L66,2 C62,12 58,22 58,34 L72,36 Q76,46 70,50 H36 L32,26 H-22 L-26,38 '
        'L-14,40 Q-10,48 -16,52 H-56 L-60,36 Q-70,40 -78,30Z'
    )
    tail = cord(dye, 'M-74,16 C-92,0 -92,-30 -70,-38 C-60,-42 -52,-34 -58,-28', 8)
    body = solid(
        dye,
        d,
        'light M-90,0 C-70,-30 -16,-26 28,-30 C34,-50 60,-54 84,-40 L70,-30 C50,-20 20,-6 -20,-8 C-50,-8 -66,6 -78,24Z',
        'dark M-60,60 L-50,20 H70 V60Z'.replace('dark', 'dark*0.5'),
        'ink ' + disc(64, -28, 4.6),
        'ink/3 M76,-12 Q68,-8 62,-12',
        'dark/4 M-56,-14 l-6,16 M-40,-16 l-4,12 M36,-22 l-4,14 M48,-10 l-6,12',
    )
    text = ''.join(
        mark(f'{inlay}/3 M{x},{y} h9 M{x + 4.5},{y - 5} v11 M{x},{y + 6} h9')
        for x in (-32, -14, 4, 20)
        for y in (0, 16)
    )
    return place(tail + body + text, 0, 4, 0, 1.04)


def plaque(sign, dye='bronze'):
    """A round-shouldered plate with a beast's face over one sign."""
    plate = solid(
        dye,
        'M-52,-40 C-50,-78 50,-78 52,-40 L46,62 Q0,96 -46,62Z',
        'light M-56,-80 H-26 V90 H-56Z',
        'dark M32,-80 H56 V90 H32Z',
        'dark/3.4 M-40,-36 C-38,-62 38,-62 40,-36 L35,54 Q0,78 -35,54Z',
    )
    return plate + mask(dye, 0, -52, 0.95) + letters(sign, 0, 24, 62, 'gold.light', edge=colour('dark', dye))


def seals():
    """The seals of six states, hung from one belt."""
    belt = cord('red', 'M-90,-66 Q0,-44 90,-66', 9, 4.6) + solid(
        'gold', bar(-11, -66, 11, -42, 3), 'light M-12,-68 h10 v28 h-10Z'
    )
    drawn = ''
    for x, y, dye, state in (
        (-54, -14, 'purple', '齐'),
        (0, -4, 'red', '楚'),
        (54, -14, 'blue', '燕'),
        (-54, 54, 'ice', '韩'),
        (0, 64, 'gold', '赵'),
        (54, 54, 'jade', '魏'),
    ):
        if y < 0:
            drawn += cord('gold', f'M{x},{y - 22} V{-50 - abs(x) * 0.06:g}', 3.6, 3)
        drawn += solid(
            'gold',
            f'M{x - 12},{y - 18} Q{x - 10},{y - 32} {x},{y - 32} Q{x + 10},{y - 32} {x + 12},{y - 18}Z',
            f'light M{x - 13},{y - 34} h12 v20 h-12Z',
            line=4,
        )
        drawn += solid(
            dye,
            bar(x - 23, y - 20, x + 23, y + 24, 3),
            f'light M{x - 24},{y - 22} h48 v8 h-48Z',
            f'dark M{x - 24},{y + 18} h48 v8 h-48Z',
            line=4,
        ) + letters(state, x, y + 2, 34, 'ink' if dye in ('ice', 'gold') else '#FFF3D6')
    return place(belt + drawn, 0, 4, 0, 0.98)


# -- Wonders


def disc_of_jade(dye='jade', string=''):
    """The round jade with a hole; `string` hangs it."""
    body = solid(
        dye,
        ring(0, 0, 76, 24),
        'light M-80,-80 H30 L-50,70 H-80Z',
        f'dark/3 {disc(0, 0, 66)}',
        f'dark/3 {disc(0, 0, 34)}',
        *(
            f'dark/2.6 M{x - 4:.1f},{y:.1f} q4,-7 8,0'
            for count, radius in ((11, 42), (14, 51), (17, 60))
            for x, y in around(count, radius, radius)
        ),
        'shine*0.8 M-52,-34 Q-36,-62 -6,-64 Q-32,-54 -46,-30Z',
    )
    return (cord(string, 'M0,-24 C-14,-60 -10,-92 0,-92 C10,-92 14,-60 0,-24', 4.4) if string else '') + body


def star_disc():
    """A round of jade on which the Dipper turns."""
    stars = ((-44, -22), (-20, -34), (2, -26), (18, -8), (14, 18), (44, 26), (52, -2))
    body = solid(
        'blue',
        disc(0, 0, 80),
        'light M-90,-90 H0 L-70,60 H-90Z',
        'dark M90,0 V90 H-30 Q70,70 78,0Z',
        f'jade.light/5 {disc(0, 0, 70)}',
        f'gold.plain/2.4 {disc(0, 0, 60)}',
        *(f'gold.light/3 M{x * 0.93:.1f},{y * 0.93:.1f} L{x:.1f},{y:.1f}' for x, y in around(24, 70)),
    )
    line = 'M' + ' L'.join(f'{x},{y}' for x, y in (*stars, stars[3]))
    return (
        body
        + mark(f'gold.light/2.6 {line}')
        + ''.join(solid('gold', disc(x, y, 7.5), f'shine {disc(x - 1, y - 1, 4)}', line=3) for x, y in stars)
    )


def pearl(dye='silk', held='', rays=''):
    """A great pearl; a `snake` brings it, or a `stand` carries it."""
    light = (
        ''.join(place(mark(f'{rays}.light*0.8 M-4,-50 L0,-94 L4,-50Z'), 0, -12, turn) for turn in range(0, 360, 30))
        if rays
        else ''
    )
    ball = solid(
        dye,
        disc(0, -12, 40),
        f'light {disc(-6, -18, 31)}',
        f'shine {disc(-13, -27, 13, 10)}',
        'dark/3 M20,16 Q34,4 35,-14',
        'pink.light*0.5 ' + disc(12, 4, 12, 8),
    )
    if held == 'snake':
        under = (
            (-30, 14, 3),
            (-54, 24, 7),
            (-62, 46, 10),
            (-38, 68, 12),
            (0, 74, 13),
            (40, 66, 13),
            (60, 40, 12),
            (56, 10, 10),
            (62, -18, 9),
            (74, -40, 8),
        )
        coil = solid(
            'green',
            taper(*under),
            'light ' + taper(*((x - half * 0.3, y - half * 0.45, half * 0.5) for x, y, half in under)),
            *(
                f'dark/3 M{x - 5},{y + 4} l5,5 l5,-5'
                for x, y in ((-40, 62), (-20, 70), (2, 72), (24, 68), (44, 58), (56, 38), (54, 16), (60, -10))
            ),
        )
        head = solid(
            'green',
            'M64,-40 C58,-58 62,-76 76,-84 C90,-78 96,-60 86,-40 Q76,-32 64,-40Z',
            'light M62,-40 C56,-60 62,-78 76,-86 L74,-40Z',
            'ink ' + disc(70, -60, 3.4),
            'ink ' + disc(84, -60, 3.4),
            line=4.4,
        )
        return light + coil + ball + head
    stand = ''
    if held == 'stand':
        stand = (
            solid('ebony', 'M-44,26 Q0,46 44,26 L34,52 H-34Z', 'light M-46,22 Q0,44 46,22 V32 Q0,50 -46,32Z')
            + ''.join(
                solid('ebony', f'M{x - 8},50 H{x + 8} L{x * 1.3 + 6:g},84 H{x * 1.3 - 6:g}Z', line=4.4)
                for x in (-24, 24)
            )
            + solid(
                'gold', 'M-48,24 Q0,44 48,24 V32 Q0,54 -48,32Z', 'light M-50,20 Q0,42 50,20 V28 Q0,46 -50,28Z', line=4
            )
        )
    return light + ball + stand


def gem(kind):
    if kind == 'lantern':  # a jade that shines like the moon, hung in a tent
        cut = solid(
            'ice',
            'M0,-52 L34,-24 L28,34 L0,66 L-28,34 L-34,-24Z',
            'light M0,-54 L-36,-24 L-28,36 L0,66Z',
            'shine M0,-52 L-12,-18 L-8,30 L-28,34 L-34,-24Z',
            'dark/2.4 M-34,-24 L-12,-18 H12 L34,-24 M-12,-18 L-8,30 L0,66 L8,30 L12,-18 M-28,34 L-8,30 H8 L28,34',
        )
        net = (
            cord('gold', 'M0,-84 L-34,-24 M0,-84 L34,-24 M0,-84 V-52', 3.6, 3)
            + solid('gold', disc(0, -84, 7), line=4)
            + place(
                solid('blue', 'M-7,0 L-10,24 L0,19 L10,24 L7,0Z', 'light M-7,0 L-10,24 L-1,19 V0Z', line=4),
                0,
                66,
                0,
                0.9,
            )
        )
        return net + cut
    if kind == 'core':  # green inside a split stone
        stone = solid(
            'ash',
            'M-74,20 C-80,-30 -44,-68 4,-66 C54,-64 84,-24 76,22 C68,62 24,74 -16,70 C-48,68 -70,52 -74,20Z',
            'light M-80,20 C-80,-30 -44,-70 4,-70 L-10,-50 C-44,-44 -58,-10 -54,40Z',
            'dark M80,-10 V80 H-20 C40,70 64,40 62,-6Z',
        )
        return stone + solid(
            'jade',
            'M-34,8 C-40,-24 -14,-44 12,-42 C42,-38 52,-10 44,14 C36,38 8,46 -10,42 C-24,38 -32,26 -34,8Z',
            'light M-40,8 C-40,-24 -14,-46 12,-44 C0,-30 -22,-14 -20,24Z',
            'shine M-18,-10 C-14,-26 0,-34 12,-32 C4,-24 -8,-16 -10,-2Z',
            'dark/3 M8,36 C26,30 34,16 34,0',
        )
    top = solid(
        'celadon', 'M-50,-34 L8,-62 L64,-36 L6,-6Z', 'light M-54,-34 L8,-64 L30,-50 L-24,-20Z'
    )  # whetstone-like, half of it still unworked
    left = solid(
        'celadon',
        'M-50,-34 L6,-6 V68 L-50,36Z',
        'light M-54,-40 L-22,-22 V60 L-54,40Z',
        'dark/3 M-36,-6 q10,0 14,10 q-2,12 -12,6',
    )
    right = solid(
        'ash',
        'M6,-6 L64,-36 L74,-10 L62,8 L70,30 L48,44 L6,68Z',
        'light M4,-6 L64,-38 L68,-24 L20,4 V40 L4,50Z',
        'dark/3 M30,8 l10,14 l-8,14',
    )
    return place(left + right + top, -6, 0, 0, 1.14)


def cauldron_leg():
    """All that was raised of the nine cauldrons."""
    leg = solid(
        'verdigris',
        'M-48,-58 L-28,-74 L-14,-60 L4,-82 L20,-62 L40,-70 L52,-50 C46,-20 26,-8 24,20 C22,44 30,58'
        ' 34,76 Q0,92 -34,76 C-30,58 -22,44 -24,20 C-26,-8 -44,-20 -48,-58Z',
        'light M-52,-84 H-18 C-14,-40 -10,0 -12,90 H-36 C-24,50 -24,30 -26,10Z',
        'dark M60,-80 H30 C34,-30 12,-8 12,24 C12,50 16,66 18,90 H50Z',
        'bronze.light/4 M-44,-56 L-28,-70 L-14,-56 L4,-78 L20,-58 L40,-66',
        'dark/4 M-30,48 H30 M-30,60 H30',
        'dark/3 M-14,30 q6,-10 14,0 q8,10 14,0',
    )
    return place(leg + mask('verdigris', 1, -18, 0.94), 0, 2, 8, 1.04)


def nine_balls():
    """Eight in the air and one in the hand."""
    hand = solid(
        'clay',
        'M-38,50 C-30,64 14,68 34,50 C42,42 54,38 58,44 C60,52 46,70 30,80 L26,96 H-20 C-22,84 -48,70'
        ' -46,54 Q-44,46 -38,50Z',
        'light M-50,44 C-30,66 14,70 40,46 L50,50 C30,76 -20,80 -44,60Z',
        'dark/2.6 M36,58 q8,-8 16,-8 M-30,62 q-8,-2 -10,-8',
    )
    cuff = solid('blue', 'M-32,98 L-28,82 H32 L36,98Z', 'light M-36,98 V78 H-8 V98Z')
    dyes = 'red gold jade blue red gold jade blue'.split()
    points = [(72 * math.cos(math.radians(a)), 22 + 96 * math.sin(math.radians(a))) for a in range(-188, 10, 28)]
    balls = ''.join(
        solid(dye, disc(x, y, 14), f'light {disc(x - 4, y - 4, 8)}', f'shine {disc(x - 5, y - 6, 3)}', line=4)
        for (x, y), dye in zip(points, dyes)
    )
    return balls + solid('white', disc(2, 42, 15), f'light {disc(-2, 38, 9)}', line=4) + hand + cuff


def siege_plan():
    """The ladder that reaches the clouds, drawn on silk."""
    sheet = solid(
        'silk',
        'M-68,-70 Q0,-62 68,-70 V68 Q0,76 -68,68Z',
        'light M-70,-76 H6 V80 H-70Z',
        'dark*0.5 M-70,-74 H70 V-58 Q0,-50 -70,-58Z',
    )
    ladder = mark('ink/5 M-38,46 L34,-44 M-22,54 L48,-34') + ''.join(
        mark(f'ink/3.6 M{-38 + 72 * t:.1f},{46 - 90 * t:.1f} l16,9') for t in (0.08, 0.24, 0.4, 0.56, 0.72, 0.88)
    )
    cart = mark('red.plain/4 M-52,46 H20 M-52,46 V28 H-34') + ''.join(
        mark(f'red.plain/4 {disc(x, 54, 8)}') for x in (-40, 8)
    )
    wall = mark('blue.plain/4 M38,60 V-26 h8 v-10 h8 v10 h8')
    rods = ''.join(
        solid('ebony', bar(-76, y - 8, 76, y + 8, 6), f'light M-80,{y - 9} H80 V{y - 3} H-80Z')
        + ''.join(solid('gold', bar(x - 6, y - 10, x + 6, y + 10, 4), line=4) for x in (-78, 78))
        for y in (-76, 76)
    )
    return place(sheet + cart + wall + ladder + rods, 0, 0, -4)
