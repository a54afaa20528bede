"""Swords, dagger-axes, spears, axes, staffs and fans. Each stands here point upwards, and is then leant."""
import math

from ink import bar, colour, cord, disc, lines, mark, place, smooth, solid, wave

LEAN = 42
# Half the width of a blade along its length, from the guard to the point.
BLADES = {
    'straight': ((0, 1), (0.45, 0.92), (0.76, 0.84), (0.89, 0.56), (1, 0)),
    'waist': ((0, 1), (0.32, 0.93), (0.58, 0.70), (0.73, 0.80), (0.88, 0.54), (1, 0)),
    'leaf': ((0, 0.42), (0.16, 0.72), (0.38, 1), (0.62, 0.88), (0.84, 0.46), (1, 0)),
    'broad': ((0, 0.94), (0.4, 0.95), (0.72, 1), (0.87, 0.70), (1, 0)),
    'taper': ((0, 1), (0.5, 0.76), (0.86, 0.44), (1, 0)),
    'crooked': ((0, 1), (0.2, 0.72), (0.42, 0.98), (0.62, 0.66), (0.80, 0.74), (1, 0)),
}


def edges(shape, base, tip, half):
    right = [(half * wide, base + (tip - base) * along) for along, wide in BLADES[shape]]
    left = [(-x, y) for x, y in reversed(right)]
    return right, left


def blade(shape, dye, base, tip, half, *patterns):
    """Pale to the left of its ridge, plain to the right, a bright edge on either side."""
    right, left = edges(shape, base, tip, half)
    outline = f'M{smooth(right)} L{smooth(left)}Z'
    side = f'M{smooth(left)} L0,{base} L0,{tip}Z'
    marks = [
        f'light {side}',
        f'dark*0.55 M0,{tip} L0,{base} H{half * 0.5:g} L{half * 0.42:g},{base + (tip - base) * 0.5:g}Z',
        f'dark/1.8 M0,{tip + 10} V{base}',
        *patterns,
        f'shine/3.4 M{smooth(left)}',
        f'light/2.2 M{smooth(right)}',
    ]
    return solid(dye, outline, *marks)


def pattern(kind, base, tip, half):
    """What is cast into or inlaid in a blade."""
    long = base - tip
    if kind == 'lattice':
        return [
            f'dark/2 M{side * (half + 4)},{base - y} l{-side * (2 * half + 8)},{-2 * half - 8}'
            for y in range(-20, int(long), 13)
            for side in (-1, 1)
        ]
    if kind == 'water':
        return [f'shine/2 {wave(x, tip + 14, base - 2, 5, 11)}' for x in (-half * 0.55, half * 0.55)]
    if kind == 'flow':
        return [
            f'dark/2 {wave(x, tip + 10, base, swing, 26)}'
            for x, swing in ((-half * 0.62, 6), (-half * 0.25, 8), (half * 0.25, 8), (half * 0.62, 6))
        ]
    if kind == 'tortoise':
        rows = [
            (x, base - 9 - 15 * row)
            for row in range(int(long / 15))
            for x in ((0,) if row % 2 else (-half * 0.8, half * 0.8))
        ]
        return [
            'dark/2 '
            + lines([(x + 9 * math.cos(a * math.pi / 3), y + 9 * math.sin(a * math.pi / 3)) for a in range(6)])
            for x, y in rows
        ]
    if kind == 'pearls':
        return [
            f'shine {disc(side * half * 0.45, base - 10 - 13 * row, 3.1)}'
            for row in range(int(long / 13) - 1)
            for side in (-1, 1)
        ]
    if kind == 'dots':
        return [
            f'jade.{tone} {disc(0, base - 18 - 24 * row, size)}'
            for row in range(4)
            for tone, size in (('dark', 7), ('plain', 5.4), ('shine', 2))
        ]
    if kind == 'script':
        return [
            f'{dye}/{wide} M-8,{y} q8,-11 16,0 M0,{y - 6} v17 M-8,{y + 11} q8,-6 16,0 M-8,{y + 4} h5 M8,{y + 4} h-5'
            for y in range(int(base - 24), int(base - 90), -28)
            for dye, wide in (('dark', 7), ('gold.shine', 3.4))
        ]
    if kind == 'stars':
        stars = [(x, base - y) for x, y in ((-5, 16), (6, 32), (-4, 50), (4, 68), (-2, 88), (2, 106))]
        return [f'gold.light {disc(x, y, 2.8)}' for x, y in stars] + [f'gold.light/1.4 {lines(stars, closed=False)}']
    if kind == 'dragon':
        body = wave(0, tip + 42, base - 6, 13, 25)
        claws = ' '.join(
            f'M{side * 6},{y} l{side * 8},-5 M{side * 6},{y} l{side * 9},3'
            for side, y in zip((1, -1, 1, -1), range(int(tip + 58), int(base), 25))
        )
        return [
            f'dark/10 {body}',
            f'gold.light/3 {claws}',
            f'gold.light/6 {body}',
            f'gold.light M0,{tip + 20} L8,{tip + 34} L5,{tip + 46} H-5 L-8,{tip + 34}Z',
            f'gold.light/2.6 M-5,{tip + 42} l-8,6 M5,{tip + 42} l8,6',
            f'dark {disc(-3, tip + 35, 1.6)}',
            f'dark {disc(3, tip + 35, 1.6)}',
        ]
    if kind == 'sun':
        return [
            f'gold.light {disc(0, base - 22, 7)}',
            f'gold.light/2.4 M0,{base - 38} v-56 M-6,{base - 40} v-20 M6,{base - 40} v-20',
        ]
    if kind == 'half':
        return [f'#1D1A2A M0,{tip} H{half + 4} V{base} H0Z', f'#B8C8F0/2.2 M{half * 0.5},{tip + 40} V{base - 8}']
    if kind == 'blood':
        return [
            f'red.plain M-3,{tip + 20} Q0,{tip + 10} 3,{tip + 20} L4,{base} H-4Z',
            f'red.light/1.6 M-1,{tip + 26} V{base}',
        ]
    if kind == 'gut':
        return [f'dark/4 {wave(0, tip + 14, base, 9, 12)}', f'shine/1.6 {wave(2, tip + 14, base, 9, 12)}']
    if kind == 'venom':
        return [
            f'green.light*0.85 M-40,{tip} H40 V{tip + 34} q-10,10 -20,0 q-10,12 -20,2 q-12,10 -24,0 L-40,{tip + 30}Z'
        ]
    if kind == 'weave':
        return [f'dark/1.8 M-40,{y} l20,-10 l20,10 l20,-10 l20,10' for y in range(int(tip), int(base) + 12, 9)]
    return []


def guard(kind, dye, y, half):
    if kind == 'none':
        return ''
    if kind == 'bar':
        return solid(
            dye,
            f'M{-half - 7},{y - 5} Q0,{y - 9} {half + 7},{y - 5} L{half + 5},{y + 5} H{-half - 5}Z',
            f'light M{-half - 7},{y - 6} H{half + 7} V{y - 2} H{-half - 7}Z',
        )
    if kind == 'heart':  # thick, and hollowed toward the blade
        return solid(
            dye,
            f'M{-half - 8},{y - 12} Q{-half * 0.4},{y - 10} 0,{y - 2} Q{half * 0.4},{y - 10} {half + 8},{y - 12} '
            f'Q{half + 7},{y + 6} 0,{y + 12} Q{-half - 7},{y + 6} {-half - 8},{y - 12}Z',
            f'light M{-half - 8},{y - 12} Q{-half},{y + 4} 0,{y + 4} V{y - 4} Q{-half * 0.4},{y - 11}'
            f' {-half - 8},{y - 12}Z',
            f'dark M0,{y + 13} Q{half + 8},{y + 6} {half + 8},{y - 12} L{half + 2},{y - 8} '
            f'Q{half * 0.8},{y + 3} 0,{y + 6}Z',
        )
    if kind == 'face':  # a beast's face, its horns toward the blade
        return solid(
            dye,
            f'M{-half - 13},{y - 17} Q{-half - 2},{y - 13} {-half * 0.4},{y - 8} H{half * 0.4} '
            f'Q{half + 2},{y - 13} {half + 13},{y - 17} '
            f'Q{half + 13},{y + 2} {half * 0.7},{y + 8} L0,{y + 14} L{-half * 0.7},{y + 8} '
            f'Q{-half - 13},{y + 2} {-half - 13},{y - 17}Z',
            f'light M{-half - 13},{y - 17} Q0,{y - 6} {half + 13},{y - 17} L{half + 10},{y - 10} Q0,{y}'
            f' {-half - 10},{y - 10}Z',
            f'ink {disc(-half * 0.5, y + 0.5, 3.2)}',
            f'ink {disc(half * 0.5, y + 0.5, 3.2)}',
            f'dark/2.4 M0,{y - 2} V{y + 10}',
        )
    raise KeyError(kind)


def grip(kind, dye, top, bottom, half=9.5):
    shape = (
        f'M{-half},{top} L{-half + 1.5},{(top + bottom) / 2} L{-half},{bottom} H{half} '
        f'L{half - 1.5},{(top + bottom) / 2} L{half},{top}Z'
    )
    body = [f'light M{-half},{top} h5 V{bottom} h-5Z', f'dark M{half},{top} h-5 V{bottom} h5Z']
    if kind == 'cord':
        body += [f'light/2.6 M{-half - 2},{y + 5} L{half + 2},{y - 2}' for y in range(int(top), int(bottom) + 5, 8)]
        body += [f'dark/1.6 M{-half - 2},{y + 8} L{half + 2},{y + 1}' for y in range(int(top), int(bottom) + 5, 8)]
    if kind == 'cross':
        body += [
            f'shine/2 M{-half - 2},{y} l{2 * half + 4},9 M{half + 2},{y} l{-2 * half - 4},9'
            for y in range(int(top), int(bottom), 9)
        ]
    drawn = solid(dye, shape, *body)
    if kind == 'hoops':  # two cast rings give the hand its hold
        for y in (top + (bottom - top) * 0.32, top + (bottom - top) * 0.68):
            drawn += solid(
                dye,
                bar(-half - 4, y - 4.5, half + 4, y + 4.5, 3),
                f'light M{-half - 4},{y - 5} h{2 * half + 8} v4 h{-2 * half - 8}Z',
                line=4,
            )
    return drawn


def pommel(kind, dye, y):
    if kind == 'none':
        return ''
    if kind == 'ring':
        return cord(dye, disc(0, y + 8, 9), 6, 4.6)
    # a flared cup
    return solid(
        dye,
        f'M-10,{y - 6} Q-11,{y + 2} -18,{y + 7} Q0,{y + 17} 18,{y + 7} Q11,{y + 2} 10,{y - 6}Z',
        f'light M-18,{y + 7} Q-11,{y + 2} -10,{y - 7} H-2 V{y + 17}Z',
        f'dark/2.2 M-18,{y + 7} Q0,{y + 2} 18,{y + 7}',
    )


def hilted(
    shape='waist',
    metal='bronze',
    width=19,
    tip=-124,
    base=36,
    cast='',
    guarded='heart',
    fitting=None,
    held='hoops',
    handle=None,
    end='cup',
    seen=1,
):
    fitting, handle = fitting or metal, handle or metal
    width, tip, base = float(width), float(tip), float(base)
    patterns = [text for kind in cast.split('+') for text in pattern(kind, base, tip, width)]
    bottom = base + 52
    return (
        grip(held, handle, base + 2, bottom)
        + pommel(end, fitting, bottom)
        + f'<g opacity="{seen}">{blade(shape, metal, base, tip, width, *patterns)}</g>'
        + guard(guarded, fitting, base + 2, width)
    )


def sword(size=1, gleam='', **choices):
    """What varies: shape metal width tip base cast guarded fitting held handle end; how much is `seen` of the blade."""
    spark = place(mark(f'{gleam}.shine M0,-26 L4,-4 L26,0 L4,4 L0,26 L-4,4 L-26,0 L-4,-4Z'), 62, -68) if gleam else ''
    return place(hilted(**choices), turn=LEAN, size=float(size), across=float(size) * 1.14) + spark


def pair(apart=38, **choices):
    """Two alike, crossed."""
    choices = {'tip': -84, 'base': 30, 'width': 17, **choices}
    one = place(hilted(**choices), 0, -(float(choices['tip']) + float(choices['base']) + 60) / 2)
    return place(one, 0, 2, -float(apart)) + place(one, 0, 2, float(apart))


def nested(**choices):
    """A long sword whose sheath holds a short one."""
    short = hilted(shape='waist', width=12, tip=-44, base=36, guarded='bar', held='cord', handle='red', end='ring')
    return place(hilted(**{'width': 16, **choices}), -16, -12, LEAN, 0.96) + place(short, 34, 30, LEAN, 0.8)


def halberds():
    """A short halberd for either hand."""
    one = (
        shaft('bound', -50, 92)
        + beak('bronze', -46, 58, 34, 20, 20)
        + point('leaf', 'bronze', 13, -42, -94)
        + socket('bronze', -50, -38, 9)
    )
    return place(one, -4, 0, -30, 0.94, -0.94) + place(one, 4, 0, 30, 0.94)


def fish_dagger():
    """It came to the king's table inside a roast fish."""
    fish = solid(
        'clay',
        'M-84,-20 C-50,-62 14,-60 52,-24 L84,-50 C78,-30 78,-10 86,14 L52,-4 C14,30 -50,30 -84,-4 L-70,-12Z',
        'light M-90,-16 C-50,-64 14,-62 56,-24 C14,-40 -50,-40 -74,-12Z',
        'dark M-90,-4 C-50,6 14,8 60,-12 V40 H-90Z',
        'dark/3 M-44,-40 q14,26 0,52',
        *(f'dark/2.4 M{x},{y} q8,6 0,13' for x in range(-26, 44, 16) for y in (-34, -18, -2)),
        'ink ' + disc(-62, -20, 4.6),
        'orange.light ' + disc(-63, -21, 1.6),
    )
    dagger = hilted(
        shape='crooked',
        metal='steel',
        width=17,
        tip=-86,
        base=16,
        cast='gut',
        guarded='heart',
        fitting='gold',
        held='cross',
        handle='red',
    )
    return place(fish, -2, 12, -16, 1.02) + place(dagger, 4, 0, LEAN)


# -- Weapons on shafts: the head is large and the shaft short, or nothing would be seen of either.


def shaft(kind, top, bottom=112, half=7.5):
    dye = {'bamboo': 'bamboo', 'bound': 'ebony', 'lacquer': 'red', 'black': 'black'}.get(kind, 'wood')
    marks = [
        f'light M{-half},{top} h{half * 0.8:g} V{bottom} h{-half * 0.8:g}Z',
        f'dark M{half},{top} h{-half * 0.6:g} V{bottom} h{half * 0.6:g}Z',
    ]
    if kind == 'bamboo':
        marks += [f'dark/2.6 M{-half},{y} H{half}' for y in range(int(top) + 26, bottom, 30)]
    if kind in ('bound', 'lacquer', 'black'):
        tie = {'bound': 'red.light', 'lacquer': 'gold.plain', 'black': 'iron.plain'}[kind]
        marks += [f'{tie}/3 M{-half - 1},{y + 4} L{half + 1},{y - 2}' for y in range(int(top) + 16, bottom - 14, 14)]
    foot = solid(
        'bronze',
        f'M{-half - 2},{bottom - 16} H{half + 2} L{half - 2},{bottom} H{-half + 2}Z',
        f'light M{-half - 2},{bottom - 16} h6 v16 h-6Z',
    )
    return solid(dye, bar(-half, top, half, bottom - 10), *marks) + foot


def tassel(dye, y, long=30):
    return solid(
        dye,
        f'M-9,{y} C-23,{y + 8} -26,{y + 20} -20,{y + long} Q-13,{y + long - 8} -7,{y + long + 4} '
        f'Q0,{y + long - 7} 7,{y + long + 4} '
        f'Q13,{y + long - 8} 20,{y + long} C26,{y + 20} 23,{y + 8} 9,{y}Z',
        f'light M-9,{y} C-23,{y + 8} -24,{y + 20} -20,{y + long} L-9,{y + long - 4} L-2,{y}Z',
        f'dark/2.2 M4,{y + 4} L9,{y + long} M-3,{y + 4} L-6,{y + long}',
    )


def socket(dye, top, bottom, half=10):
    return solid(
        dye,
        f'M{-half + 2},{top} H{half - 2} L{half},{bottom} H{-half}Z',
        f'light M{-half},{top} h7 V{bottom} h-7Z',
        f'dark/2.2 M{-half},{bottom - 6} H{half}',
    )


def point(shape='leaf', metal='bronze', half=15, base=-44, tip=-120, cast=''):
    return blade(
        shape, metal, base, tip, half, *(text for kind in cast.split('+') for text in pattern(kind, base, tip, half))
    )


def spear(shape='leaf', metal='bronze', width=20, base=-26, cast='', on='wood', tuft='red', barbs='', ears=''):
    base, width = float(base), float(width)
    drawn = shaft(on, base + 4)
    if tuft:
        drawn += tassel(tuft, base + 20)
    if barbs:
        drawn += ''.join(
            solid(
                metal,
                f'M{side * 5},{y} Q{side * 24},{y + 4} {side * 32},{y + 26} Q{side * 16},{y + 14} {side * 5},{y + 18}Z',
                'light M-40,-200 H0 V200 H-40Z',
            )
            for y in (base - 4, base + 16)
            for side in (-1, 1)
        )
    if ears:
        drawn += ''.join(cord(metal, f'M{side * 9},{base + 4} q{side * 15},4 {side * 2},16', 4, 4) for side in (-1, 1))
    return place(
        drawn + point(shape, metal, width, base, -124, cast) + socket(metal, base - 6, base + 26),
        turn=LEAN,
        across=1.14,
    )


def beak(metal, y, long=84, drop=50, thick=26, back=30, cast=''):
    """The head of a dagger-axe: a beak to the right, a tang to the left, an edge down the shaft."""
    d = (
        f'M-8,{y - 2} Q{long * 0.5},{y - 9} {long},{y + thick * 0.55} Q{long * 0.6},{y + thick - 6} 34,{y + thick + 2} '
        f'Q17,{y + thick + 8} 16,{y + drop} L-8,{y + drop}Z'
    )
    tang = f'M-8,{y + 2} H{-back} l-5,{thick - 4} H-8Z'
    inscribed = (
        [f'gold.light/2.4 M{x},{y + 6} v11 M{x - 3},{y + 11} h6' for x in range(int(-back) + 4, -9, 8)]
        if cast == 'script'
        else []
    )
    return solid(metal, tang, f'light M{-back - 6},{y} H0 v8 H{-back - 6}Z', *inscribed) + solid(
        metal,
        d,
        f'light M-8,{y - 10} H{long} V{y + thick * 0.5} Q{long * 0.5},{y + thick * 0.32} -8,{y + thick * 0.36}Z',
        f'shine/3 M17,{y + drop} Q17,{y + thick + 8} 34,{y + thick + 2} Q{long * 0.6},{y + thick - 6}'
        f' {long},{y + thick * 0.55}',
        f'dark/2 M2,{y + thick * 0.6} Q{long * 0.5},{y + thick * 0.42} {long - 8},{y + thick * 0.56}',
        *(f'ink {bar(-3, y + at, 2, y + at + 8)}' for at in range(9, int(drop) - 6, 14)),
        *([f'gold.light/2.6 M18,{y + 12} q6,-8 12,0 q5,6 12,-2'] if cast else []),
    )


def ge(metal='bronze', drop=46, long=92, on='wood', cast='', tuft='', tilt=22):
    drop, long = float(drop), float(long)
    top = -82
    drawn = shaft(on, top - 14, 92) + beak(metal, top, long, drop, 28, 32, cast)
    drawn += ''.join(mark(f'red.plain/3.6 M-9,{top + at} L12,{top + at + 5}') for at in range(32, int(drop) - 4, 8))
    return place(drawn + (tassel(tuft, top + drop + 4) if tuft else ''), -34, 2, float(tilt))


def ji(metal='bronze', heads=1, top='leaf', on='bound', cast='', tuft='red', width=15, long=76, crest=''):
    """A spear point over one to three dagger-axe heads."""
    heads, long = int(heads), float(long)
    first = -66
    drawn = shaft(on, first, 88)
    for index in reversed(range(heads)):
        drawn += beak(
            metal,
            first + 2 + index * 36,
            long - index * 10,
            34 if index == heads - 1 else 27,
            22,
            26 if not index else 10,
            cast,
        )
    end = first + heads * 36 + 2
    drawn += point(top, metal, float(width), first + 4, -122) + socket(metal, first - 6, first + 8, 10)
    if crest:
        drawn += place(horns(crest), 0, first + 16, 0, 1.1)
    return place(drawn + (tassel(tuft, end, 26) if tuft else ''), -28, 10, 22, 0.92)


def horns(dye):
    """A face with two horns, such as the old god of war wears."""
    return solid(
        dye,
        'M-13,-8 Q-30,-12 -34,-32 Q-22,-22 -10,-20 Q0,-24 10,-20 Q22,-22 34,-32 Q30,-12 13,-8 Q16,8'
        ' 0,20 Q-16,8 -13,-8Z',
        'light M-34,-32 Q-22,-20 0,-18 V-10 Q-24,-8 -34,-32Z',
        f'ink {disc(-6, -4, 3.4)}',
        f'ink {disc(6, -4, 3.4)}',
        'ink/2.4 M-6,8 H6',
    )


def axe(shape='plain', metal='bronze', on='wood', cast='', tuft='', edge='steel'):
    """`plain` a woodman's, `heavy` a soldier's, `yue` the broad axe of command."""
    drawn = shaft(on, -112, 86, 7.5)
    if shape == 'yue':
        d = 'M-4,-98 L16,-98 Q30,-104 44,-118 Q78,-72 44,-22 Q30,-38 16,-44 L-4,-44Z'
        bright = 'M44,-118 Q78,-72 44,-22 L38,-30 Q64,-72 38,-110Z'
        back = solid(metal, 'M-7,-88 H-26 L-30,-54 H-7Z', 'light M-30,-88 H0 v12 H-30Z')
    elif shape == 'heavy':
        d = 'M-6,-100 L26,-100 Q44,-102 56,-110 Q68,-74 56,-40 Q42,-52 24,-54 L-6,-54Z'
        bright = 'M56,-110 Q68,-74 56,-40 L46,-48 Q56,-74 46,-105Z'
        back = solid(metal, 'M-6,-94 H-22 V-60 H-6Z', 'light M-30,-94 H0 v10 H-30Z')
    else:
        d = 'M-6,-96 L22,-96 Q36,-98 48,-104 Q54,-80 46,-54 Q34,-62 20,-66 L-6,-66Z'
        bright = 'M48,-104 Q54,-80 46,-54 L38,-59 Q44,-80 39,-100Z'
        back = solid(metal, 'M-6,-92 H-16 V-70 H-6Z')
    marks = [
        'light M-10,-122 H70 V-84 Q30,-86 -10,-84Z',
        'dark M-10,-58 Q30,-60 70,-20 H-10Z',
        f'{edge}.light {bright}',
    ]
    if cast == 'holes':
        marks += ['ink ' + disc(24, -71, 8), 'light/2.4 ' + disc(24, -71, 12)]
    if cast == 'tiger':
        marks += [
            'ink/3.4 M8,-58 Q12,-84 28,-84 Q44,-84 40,-70 Q34,-62 26,-68 M14,-60 v10 M30,-62 v14 M18,-82'
            ' l-4,-8 M27,-84 l2,-9 M8,-64 q-8,-6 -6,-16',
            'ink ' + disc(32, -75, 2.6),
        ]
    if cast == 'cloud':
        marks += [
            'red.plain/4 M8,-84 C20,-96 36,-84 28,-74 C22,-66 14,-74 20,-78 M8,-58 C20,-48 38,-54 32,-64',
            f'jade.plain {disc(25, -70, 6)}',
        ]
    head = solid(metal, d, *marks)
    cap = solid('bronze', 'M-9,-110 Q0,-124 9,-110 V-104 H-9Z', 'light M-9,-124 H0 V-100 H-9Z')
    ties = ''.join(mark(f'red.plain/3.2 M-8,{y} L8,{y + 3}') for y in (-52, -46, -40) if shape == 'yue')
    return place(drawn + back + head + cap + ties + (tassel(tuft, -34, 40) if tuft else ''), -22, 12, 24, 0.98)


# -- Staffs


def staff(kind, dye='bamboo'):
    if kind == 'cane':
        d = 'M-7,-116 Q-3,-60 -7,0 T-6,118 H6 Q2,60 6,0 T7,-116Z'
        knots = [f'dark/3 M-9,{y} H9' for y in (-84, -48, -10, 30, 72)]
        leaf = solid('green', 'M6,-48 Q26,-70 46,-62 Q36,-42 6,-48Z', 'light M6,-48 Q26,-70 46,-62Z', line=4) + solid(
            'green', 'M6,-46 Q28,-44 36,-26 Q18,-26 6,-46Z', 'light M6,-46 Q28,-44 36,-26Z', line=4
        )
        return place(solid(dye, d, 'light M-10,-120 h9 V120 h-9Z', *knots) + leaf, turn=LEAN)
    if kind == 'club':  # eight-edged, bound with silk, bronze at both ends
        body = shaft('bound', -70, half=9)
        head = solid(
            'bronze',
            'M-13,-116 L0,-122 L13,-116 L15,-62 H-15Z',
            'light M-14,-124 H-4 V-60 H-16Z',
            'dark M8,-124 h10 V-60 H8Z',
            'dark/2.4 M-15,-74 H15 M-15,-104 H15',
        )
        return place(body + head, turn=LEAN)
    if kind == 'spiked':
        body = shaft('bound', -40, half=7)
        ball = solid(
            'bronze',
            disc(0, -46, 19),
            'light ' + disc(-6, -52, 9),
            *(f'dark/2.4 {disc(x, y - 46, 4)}' for x, y in ((8, 2), (-6, 8), (2, -9))),
        )
        thorns = ''.join(
            place(solid('bronze', 'M-6,-16 L0,-34 L6,-16Z', 'light M-6,-16 L0,-34 V-16Z', line=4), 0, -46, turn)
            for turn in (60, 110, 250, 300)
        )
        return place(
            body + thorns + ball + point('taper', 'bronze', 12, -62, -124) + socket('bronze', -24, -8), turn=LEAN
        )
    if kind == 'dove':
        body = shaft('lacquer', -66, 104, 6.5)
        bird = solid(
            'bronze',
            'M-34,-70 Q-22,-72 -14,-82 Q-6,-102 12,-102 Q20,-116 32,-108 L44,-102 L33,-97 Q34,-76 14,-66 '
            'Q-4,-60 -34,-70Z',
            'light M-14,-82 Q-6,-102 12,-102 Q20,-114 30,-108 Q20,-92 4,-86Z',
            'dark/2.4 M-10,-76 Q6,-70 18,-80 M-4,-82 Q8,-78 16,-86',
            'ink ' + disc(28, -104, 2.6),
        )
        return place(body + place(bird, -2, 4, -14) + socket('bronze', -66, -48), -8, 6, 36)
    if kind == 'branch':  # a bough not yet in flower, out of the wood that grew from a giant's staff
        bough = solid(
            'wood',
            'M-7,118 Q-12,60 -4,20 Q4,-20 -6,-60 Q-10,-90 -2,-118 L6,-114 Q2,-90 8,-62 Q16,-20 8,22 Q0,60 7,118Z',
            'light M-14,118 Q-12,60 -4,20 Q4,-20 -6,-60 Q-10,-90 -2,-118 L1,-116 Q-4,-90 0,-60 Q8,-20'
            ' 1,20 Q-6,60 -1,118Z',
            'dark/2.6 M4,60 q-5,-6 -1,-12 M6,0 q-6,-6 -2,-12',
        )
        twigs = (
            cord('wood', 'M0,-30 Q22,-44 30,-70', 5)
            + cord('wood', 'M-2,-58 Q-24,-66 -30,-90', 5)
            + cord('wood', 'M6,10 Q28,4 40,-16', 5)
        )
        buds = ''.join(
            place(
                solid(
                    'pink',
                    'M-8,6 Q-11,-8 0,-17 Q11,-8 8,6 Q0,11 -8,6Z',
                    'light M-9,6 Q-11,-8 0,-17 Q-2,-4 -3,8Z',
                    line=4,
                ),
                x,
                y,
                turn,
            )
            for x, y, turn in (
                (31, -74, 14),
                (-31, -94, -20),
                (42, -20, 34),
                (2, -116, 4),
                (18, -42, 60),
                (-18, -64, -60),
            )
        )
        return place(bough + twigs + buds, -2, 6, 34, 0.92)
    raise KeyError(kind)


# -- Fans


def fan(
    feather='white',
    tips='',
    bars='',
    eyes='',
    handle='wood',
    gem='jade',
    count=9,
    long=128,
    wide=19,
    spread=14,
    hang='',
):
    """Long feathers side by side; `tips`, `bars` and `eyes` dye their ends, bands and spots."""
    count, long, wide, spread = int(count), float(long), float(wide), float(spread)
    under, over = '', ''
    for index in sorted(range(count), key=lambda at: (-abs(at - (count - 1) / 2), at)):
        off = index - (count - 1) / 2
        size = long - 2.3 * off * off
        dyes = feather.split('+')
        dye = dyes[index % len(dyes)]
        d = (
            f'M-4,0 C{-wide * 0.9:g},{-size * 0.3:g} {-wide:g},{-size * 0.6:g}'
            f' {-wide * 0.86:g},{-size * 0.82:g} Q{-wide * 0.5:g},{-size * 0.97:g} 0,{-size:g} '
            f'Q{wide * 0.5:g},{-size * 0.97:g} {wide * 0.86:g},{-size * 0.82:g} C{wide:g},{-size * 0.6:g}'
            f' {wide * 0.9:g},{-size * 0.3:g} 4,0Z'
        )
        marks = [f'light M-40,0 V{-size - 4:g} H0 V0Z']
        if bars:
            marks += [
                f'{bars}.plain/8 M-30,{-size * at + 8:g} L0,{-size * at - 4:g} L30,{-size * at + 8:g}'
                for at in (0.36, 0.52, 0.68, 0.84)
            ]
        if tips:
            marks += [
                f'{tips}.plain M-40,{-size * 0.74:g} L0,{-size * 0.64:g} L40,{-size * 0.74:g} V-150 H-40Z',
                f'{tips}.light M-40,{-size * 0.74:g} L0,{-size * 0.64:g} V-150 H-40Z',
            ]
        if eyes:
            marks += [
                f'{eyes}.plain {disc(0, -size * 0.8, wide * 0.5, wide * 0.62)}',
                f'{eyes}.shine {disc(0, -size * 0.8, wide * 0.2, wide * 0.26)}',
            ]
        marks += [
            f'dark/2 M0,0 V{-size + 12:g}',
            f'dark/1.4 M3,{-size * 0.45:g} l12,-14 M3,{-size * 0.6:g} l12,-14 M-3,{-size * 0.45:g} l-12,-14',
        ]
        under += place(mark(f'ink/9.4 {d}'), 0, 46, off * spread)
        over += place(solid(dye, d, *marks, line=2.4, edge=colour('dark', dye)), 0, 46, off * spread)
    stem = solid(handle, 'M-7.500,40 H7.500 L6,100 Q0,107 -6,100Z', 'light M-8,40 h6 V120 h-6Z')
    collar = solid(
        gem,
        'M-24,34 Q0,14 24,34 L13,60 H-13Z',
        'light M-24,34 Q0,14 24,34 L19,41 Q0,26 -19,41Z',
        'dark/2.2 M-14,53 H14',
    )
    tail = cord(hang, 'M0,98 q12,8 22,-4', 4) + place(tassel(hang, 0, 28), 22, 90, 0, 0.8) if hang else ''
    return place(under + over + stem + collar + tail, -20, 24, 28, 0.92)
