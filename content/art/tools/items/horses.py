"""Horses: head and neck, told apart by coat, mane, marks and tack."""
from ink import cord, disc, mark, place, solid

MANES = {
    'cropped': (
        'M12,-68 C-18,-82 -50,-62 -68,-22 C-80,8 -89,44 -92,86 L-79,88 C-76,48 -68,16 -55,-12 C-42,-40 -18,-56 6,-56Z',
        'dark/2 M-8,-74 L-2,-54 M-26,-70 L-16,-50 M-42,-58 L-30,-40 M-55,-42 L-42,-26 M-66,-22 '
        'L-52,-10 M-74,0 L-60,8 M-80,24 L-66,30 M-84,48 L-70,52 M-88,70 L-76,74',
    ),
    'long': (
        'M14,-70 C-14,-88 -48,-70 -68,-32 C-82,0 -90,32 -94,74 C-86,62 -76,58 -64,66 C-66,50 -58,40'
        ' -44,42 C-48,24 -40,12 -26,12 C-32,-4 -24,-18 -10,-18 C-14,-34 -4,-46 10,-48Z',
        'dark/2.2 M-2,-64 C-22,-54 -22,-36 -16,-22 M-26,-64 C-44,-48 -42,-16 -34,8 M-48,-50 C-62,-26'
        ' -60,10 -52,36 M-66,-24 C-78,4 -76,36 -74,56',
    ),
    'shaggy': (
        'M18,-72 C-16,-90 -50,-72 -70,-34 C-84,0 -92,32 -95,84 L-84,66 L-80,84 L-68,60 L-62,76 '
        'L-54,46 L-44,60 L-40,28 L-28,40 L-26,8 L-14,20 L-14,-10 L-2,0 L-2,-28 L10,-20 L10,-48Z',
        'dark/2.2 M-6,-66 L-14,-14 M-28,-66 L-32,16 M-50,-50 L-52,40 M-68,-24 L-72,56',
    ),
    'wind': (
        'M16,-70 C-8,-94 -40,-95 -72,-84 C-58,-80 -52,-74 -50,-66 C-70,-66 -86,-58 -95,-42 C-82,-44'
        ' -74,-40 -70,-32 C-84,-22 -92,-6 -94,14 C-84,4 -76,4 -70,8 C-80,26 -86,44 -88,68 C-72,44'
        ' -56,14 -38,-10 C-24,-30 -8,-46 10,-50Z',
        'dark/2.2 M4,-62 C-16,-76 -34,-80 -52,-80 M-6,-54 C-28,-62 -50,-60 -76,-50 M-22,-40 C-44,-44'
        ' -62,-34 -80,-12 M-36,-22 C-54,-18 -68,6 -78,34',
    ),
    'flame': (
        'M18,-70 C0,-96 -22,-90 -36,-95 C-32,-88 -34,-84 -40,-80 C-56,-88 -70,-82 -84,-84 C-74,-76'
        ' -70,-68 -72,-60 C-84,-62 -92,-54 -95,-46 C-84,-44 -78,-36 -78,-26 C-90,-18 -94,-4 -92,12 '
        'C-84,4 -76,6 -72,14 C-84,28 -90,46 -90,70 C-74,46 -56,14 -38,-10 C-24,-30 -8,-46 10,-50Z',
        'shine M4,-58 C-20,-70 -40,-66 -52,-56 C-62,-44 -66,-24 -72,-6 C-58,-20 -44,-30 -30,-36 C-16,-44 -6,-50 4,-58Z',
    ),
}
NECK = 'M4,-64 C-24,-70 -48,-46 -60,-14 C-72,20 -80,56 -82,90 Q-24,70 52,92 C44,68 22,46 20,8Z'
HEAD = (
    'M-2,-54 C8,-68 26,-66 34,-52 C46,-30 62,-12 77,8 C86,20 84,35 73,39 C63,42 55,38 49,31 C38,28 31,26 23,21 '
    'C4,24 -14,8 -14,-16 C-14,-34 -10,-46 -2,-54Z'
)


def face(coat, spots, muzzle, tack, ears):
    drawn = solid(
        ears, 'M16,-58 C14,-78 22,-88 30,-93 C36,-80 34,-66 28,-54Z', 'dark M10,-50 V-100 H40 V-50Z', line=4.4
    )  # the far ear
    marks = [
        'dark M-16,-14 C-12,12 6,20 22,18 C34,22 42,24 52,30 C60,36 72,38 84,28 L80,50 L-20,40Z',
        'light M8,-62 C24,-64 30,-52 38,-38 C50,-18 64,-2 76,12 L66,14 C50,0 38,-18 28,-34 C22,-46 14,-54 4,-56Z',
    ]
    if muzzle:
        marks += [
            f'{muzzle}.plain M58,-12 C46,4 46,20 52,44 H96 V-12Z',
            f'{muzzle}.light M60,-14 C56,-4 60,4 68,8 L84,14 V-12Z',
            f'{muzzle}.dark M50,30 Q70,42 88,26 V50 H50Z',
        ]
    if 'star' in spots:
        marks += ['#F8F3E6 M26,-62 L40,-46 L30,-42 L22,-50Z']
    if 'blaze' in spots:
        marks += [
            '#F8F3E6 M20,-66 C30,-66 36,-56 44,-42 C56,-22 70,-6 84,10 L72,18 C56,2 42,-16 32,-34 C26,-46'
            ' 18,-54 14,-60Z'
        ]
    drawn += solid(coat, HEAD, *marks)
    drawn += ''.join(
        mark(text, coat)
        for text in (
            'dark/2.4 M4,-18 C2,0 10,14 24,18',
            'ink ' + disc(24, -31, 6.6, 5.4),
            'shine ' + disc(26.4, -33, 2),
            'ink/2.6 M14,-37 C20,-43 30,-41 33,-35',
            'ink/3 M70,16 C76,14 79,19 76,24',
            'ink/2.4 M59,30 C66,27 72,29 77,30',
        )
    )
    near = solid(
        ears,
        'M-4,-52 C-10,-74 -2,-88 6,-95 C16,-84 18,-66 12,-52Z',
        'dark M2,-54 C-2,-70 2,-80 6,-88 C12,-78 12,-64 9,-54Z',
        line=4.4,
    )
    return drawn + harness(tack) + near


def harness(tack):
    """A halter of rope, or a bridle with studs."""
    if not tack:
        return ''
    if tack == 'rope':
        return (
            cord('bamboo', 'M46,-30 C38,-16 36,6 42,26', 4, 3.4)
            + cord('bamboo', 'M-8,-40 C4,-20 20,0 39,10', 4, 3.4)
            + cord('bamboo', 'M41,14 C30,40 0,60 -30,70', 4, 3.4)
        )
    strap, stud = {
        'leather': ('hide', 'bronze'),
        'red': ('red', 'bronze'),
        'black': ('black', 'iron'),
        'gold': ('red', 'gold'),
        'blue': ('blue', 'gold'),
        'jade': ('jade', 'gold'),
    }[tack]
    drawn = ''.join(
        cord(strap, path, 5, 3.6)
        for path in (
            'M50,-26 C42,-12 42,8 48,27',
            'M-6,-44 C6,-24 24,0 44,12',
            'M36,-50 C22,-44 6,-40 -9,-38',
            'M46,16 C34,46 4,64 -34,78',
        )
    )
    drawn += ''.join(
        solid(stud, disc(x, y, r), f'light {disc(x - 1.5, y - 1.5, r * 0.55)}', line=3.4)
        for x, y, r in ((46, 14, 7), (5, -30, 5.5), (45, -12, 4.5))
    )
    return drawn


def horse(
    coat='bay',
    mane='cropped',
    hair='ebony',
    spots='',
    muzzle='',
    tack='',
    ears='',
    plume='',
    collar='',
    turn=0,
    size=1,
    neck=1,
):
    """A head to the right. `turn` lowers the head, `neck` below 1 makes it slender."""
    shape, strands = MANES[mane]
    marks = [
        'dark M60,110 C50,74 24,50 18,4 L2,10 C4,50 16,80 20,110Z',
        'light M-12,-52 C-36,-34 -48,0 -56,40 C-60,60 -62,80 -62,100 H-40 C-40,60 -30,10 -6,-20Z',
    ]
    if 'dapple' in spots:
        marks += [
            f'shine*0.75 {disc(x, y, r)}'
            for x, y, r in (
                (-34, 20, 6),
                (-14, 36, 7),
                (-40, 50, 7),
                (-10, 66, 6),
                (-30, 80, 7),
                (4, 14, 5),
                (12, 84, 5),
                (-16, 4, 5),
            )
        ]
    body = solid(coat, NECK, *marks)
    body += solid(
        hair,
        shape,
        'light M14,-68 C-14,-80 -46,-62 -62,-26 C-76,6 -84,36 -88,70 L-100,60 V-100 H14Z' if mane != 'flame' else '',
        strands,
    )
    if collar:  # the great tassel under a royal horse's neck
        body += cord(collar, 'M-70,38 C-40,60 0,60 34,42', 7, 4)
        body += place(
            solid(
                collar,
                'M-9,0 C-20,12 -18,30 -14,44 L-6,38 L0,46 L6,38 L14,44 C18,30 20,12 9,0Z',
                'light M-9,0 C-20,12 -18,30 -14,44 L-4,0Z',
                'dark/2 M2,6 V42',
            ),
            8,
            50,
            0,
            0.86,
        )
        body += solid('gold', disc(8, 52, 7), f'light {disc(6, 50, 4)}', line=3.6)
    front = solid(
        hair,
        'M2,-66 C14,-76 28,-70 36,-56 C42,-44 40,-36 44,-28 C32,-32 24,-38 20,-46 C14,-54 8,-58 2,-58Z',
        'light M4,-66 C14,-74 28,-68 34,-56 L26,-50 C20,-58 10,-62 2,-60Z',
        line=4,
    )
    feather = (
        solid(
            plume,
            'M14,-62 C0,-78 6,-90 2,-96 C20,-94 30,-80 24,-62Z',
            'light M14,-62 C4,-78 8,-88 4,-96 C14,-90 16,-76 18,-62Z',
            line=4,
        )
        if plume
        else ''
    )
    if tack in ('gold', 'blue', 'jade'):  # a leaf of metal hangs on the brow
        front += solid(
            'gold',
            'M38,-52 C50,-40 62,-22 66,-4 C50,-8 34,-26 30,-42Z',
            'light M38,-54 C50,-40 62,-22 67,-4 C52,-16 42,-32 33,-46Z',
            f'{"red" if tack == "gold" else tack}.plain {disc(46, -28, 4.4)}',
            line=4,
        )
    head = f'<g transform="rotate({turn} 0 -40)">{feather}{face(coat, spots, muzzle, tack, ears or coat)}{front}</g>'
    return place(body + head, 4, 2, 0, float(size), float(size) * float(neck))
