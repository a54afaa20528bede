"""What only the buttons and counts of the interface show."""
import arms
from ink import bar, cord, disc, mark, place, solid


def mountain_pass():
    """A gate between two cliffs."""
    cliffs = ''.join(
        place(
            solid(
                'ash',
                'M4,88 V40 L44,-22 L58,-4 L70,-18 L96,34 V88Z',
                'light M0,90 V36 L44,-26 L50,20 L30,90Z M62,90 L64,20 L70,-22 L80,20 L76,90Z',
            ),
            0,
            0,
            0,
            1,
            side,
        )
        for side in (-1, 1)
    )
    wall = solid('dun', 'M-40,88 V0 H40 V88 H17 V36 H-17 V88Z', 'light M-42,-2 H-24 V90 H-42Z') + solid(
        'dun', 'M-46,6 V-12 H-30 V-4 H-16 V-12 H0 H16 V-4 H30 V-12 H46 V6Z', line=4.4
    )
    hall = solid('red', bar(-26, -36, 26, -10), 'light M-28,-38 H-12 V-8 H-28Z') + solid(
        'verdigris', 'M-56,-30 Q-34,-38 -24,-62 H24 Q34,-38 56,-30Z', 'light M-58,-28 Q-34,-38 -24,-66 H0 L-8,-28Z'
    )
    return cliffs + wall + hall


def house():
    walls = (
        solid('silk', bar(-62, -6, 62, 78), 'light M-64,-8 H-10 V80 H-64Z')
        + solid('red', 'M-18,78 V18 H18 V78Z', 'ink/3.4 M0,18 V78')
        + ''.join(
            solid('wood', bar(x - 14, 18, x + 14, 44), f'ink/3 M{x},18 V44 M{x - 14},31 H{x + 14}', line=4)
            for x in (-40, 40)
        )
    )
    roof = solid(
        'verdigris',
        'M-94,2 Q-66,-8 -48,-58 H48 Q66,-8 94,2Z',
        'light M-98,6 Q-66,-8 -48,-62 H-10 L-24,6Z',
        *(f'ink/3.4 M{x},-60 L{x * 1.7},4' for x in (-28, 0, 28)),
    )
    return (
        walls
        + roof
        + solid('verdigris', bar(-58, -70, 58, -54, 4), line=4.4)
        + solid('ash', bar(-80, 76, 80, 90, 3), line=4.4)
    )


def crown():
    """A king's golden cap, held by its long pin."""
    pin = cord('gold', 'M-88,14 L76,-10', 7) + solid('white', disc(82, -12, 12), f'light {disc(79, -15, 6)}')
    cap = solid(
        'gold',
        'M-50,50 L-66,-40 Q-46,-44 -38,-62 Q-20,-48 0,-70 Q20,-48 38,-62 Q46,-44 66,-40 L50,50 Q0,64 -50,50Z',
        'light M-70,-74 H-14 L-18,66 H-60Z',
        'dark M34,-70 H70 V60 H28Z',
        'dark/3.4 M-22,-46 L-14,30 M22,-46 L14,30',
    )
    band = solid('gold', 'M-56,34 Q0,50 56,34 L54,62 Q0,78 -54,62Z', 'light M-58,30 Q0,48 58,30 V42 Q0,58 -58,42Z')
    return place(cap + pin + solid('jade', disc(0, 0, 12), f'light {disc(-3, -3, 6)}') + band, 0, 6, 0, 1.04)


def chest(lid=''):
    """A lacquered chest, shut or open."""
    box = solid(
        'red',
        'M-76,-2 H76 L70,74 H-70Z',
        'light M-80,-4 H-30 V76 H-80Z',
        'gold.plain/4 M-50,54 C-62,28 -26,20 -20,38 C-16,50 -34,54 -34,44 M50,54 C62,28 26,20 20,38 C16,50 34,54 34,44',
    ) + ''.join(solid('bronze', bar(x - 9, 72, x + 9, 88, 2), line=4.4) for x in (-54, 54))
    lock = solid('gold', bar(-14, -12, 14, 20, 4), 'ink ' + disc(0, 4, 4.6))
    if lid == 'open':
        return (
            solid('red', 'M-80,-24 L-62,-84 H62 L80,-24Z', 'light M-82,-22 L-62,-86 H-10 L-20,-22Z')
            + ''.join(
                solid('gold', disc(x, -10 - abs(x) % 7, 19), f'light {disc(x - 4, -15, 10)}', line=4.4)
                for x in (-52, -20, 16, 50)
            )
            + box
        )
    return (
        box
        + solid(
            'red',
            'M-84,0 Q-78,-56 -52,-58 H52 Q78,-56 84,0Z',
            'light M-88,2 Q-78,-58 -30,-60 L-38,2Z',
            'ink/3.4 M-76,-24 H76',
        )
        + lock
    )


def brush(slips=''):
    """A writing brush, alone or over bamboo slips."""
    pen = solid('bamboo', bar(-8, -96, 8, 44, 4), 'light M-10,-99 h7 V46 h-7Z', 'ink/3.4 M-9,-74 H9') + solid(
        'black', 'M-11,42 H11 Q16,62 0,98 Q-16,62 -11,42Z', 'light M-13,40 H-2 Q-6,70 0,98 Q-18,62 -13,40Z'
    )
    if not slips:
        return place(pen, 0, 0, 42, 1.1)
    strips = ''.join(
        solid('bamboo', bar(x - 15, -62, x + 15, 84, 4), f'light M{x - 18},-66 h14 V88 h-14Z', line=5)
        for x in (-68, -34, 0, 34)
    )
    return strips + ''.join(cord('red', f'M-88,{y} H54', 7, 5) for y in (-34, 56)) + place(pen, 40, -14, 36, 1, 1.5)


def seal():
    """A seal with a tortoise on it."""
    block = solid(
        'gold', bar(-58, 20, 58, 82, 5), 'light M-60,16 H-20 V84 H-60Z', 'ink/4 M-40,40 H40 M-40,62 H40 M0,40 V62'
    )
    beast = solid(
        'gold',
        'M-50,20 Q-48,-40 0,-44 Q48,-40 50,20Z',
        'light M-52,22 Q-48,-42 -6,-46 L-14,22Z',
        'ink/3.6 M-24,-34 L-14,20 M24,-34 L14,20 M-46,-8 H46',
    ) + solid('gold', 'M34,-18 C50,-50 66,-58 78,-44 C84,-32 66,-16 50,-2Z', 'ink ' + disc(66, -40, 4), line=4.4)
    return place(cord('red', 'M-30,-36 C-44,-90 30,-96 12,-42', 7) + beast + block, -6, 4)


def stall():
    goods = ''.join(
        solid(dye, disc(x, 22, 15, 13), line=4.4) for x, dye in ((-44, 'red'), (-14, 'gold'), (16, 'jade'), (46, 'red'))
    )
    posts = ''.join(solid('wood', bar(x - 6, -30, x + 6, 88), line=4.4) for x in (-72, 72))
    table = solid('wood', bar(-82, 30, 82, 50, 3), 'light M-84,28 H84 V36 H-84Z') + solid(
        'silk', 'M-66,50 H66 V78 H-66Z', 'light M-68,48 H-10 V80 H-68Z'
    )
    awning = solid(
        'red',
        'M-72,-82 H72 L92,-30 Q76,-12 60,-28 Q44,-12 30,-28 Q14,-12 0,-28 Q-14,-12 -30,-28 Q-44,-12'
        ' -60,-28 Q-76,-12 -92,-30Z',
        'ink/4 M-42,-82 L-58,-30 M-14,-82 L-28,-28 M14,-82 L28,-28 M42,-82 L58,-30',
    )
    return posts + goods + table + awning


def smithy():
    """A hammer over a glowing blade."""
    block = solid('ash', 'M-76,40 H76 L64,88 H-64Z', 'light M-80,38 H-30 V90 H-80Z')
    sword = place(
        arms.hilted(
            shape='straight', width=15, tip=-92, base=30, guarded='bar', metal='orange', held='cord', handle='wood'
        ),
        4,
        26,
        84,
        0.96,
    )
    hammer = solid('wood', bar(-7, -40, 7, 62, 3), 'light M-9,-40 h6 V64 h-6Z') + solid(
        'iron', bar(-36, -64, 36, -26, 5), 'light M-38,-66 H38 V-52 H-38Z'
    )
    sparks = ''.join(
        mark(f'gold.light/6 M{x},{y} l{dx},{dy}')
        for x, y, dx, dy in ((-48, 0, -20, -14), (-34, -14, -12, -22), (-60, 16, -24, -2))
    )
    return block + sword + place(hammer, 18, -32, 38, 0.96) + sparks


def chart():
    """The realm on silk: a river, mountains, a city."""
    sheet = solid(
        'silk',
        'M-84,-58 Q-40,-74 0,-60 Q44,-46 84,-62 V58 Q44,74 0,60 Q-40,46 -84,62Z',
        'light M-88,-76 H-28 V76 H-88Z',
        'dark*0.5 M28,-76 H50 V76 H28Z',
    )
    river = mark('ink/9 M-70,-34 C-40,-44 -30,0 0,-6 C30,-12 34,36 70,30')
    hills = ''.join(
        mark(f'ink/8 M{x - 17},{y + 12} L{x},{y - 14} L{x + 17},{y + 12}') for x, y in ((38, -26), (-42, 30))
    )
    return sheet + river + hills + mark(f'ink {bar(-8, 24, 14, 44)}')
