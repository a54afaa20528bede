"""What stands on the map of the world. The anchor, a point of the ground, is the bottom middle."""

from common import C, FORCE, n, publish, svg, text
from things import INK, cloud, hall, roof, shape, stroke, wall


SIZE = {
    'capital': (136, 112),
    'city': (108, 88),
    'town': (84, 66),
    'pass': (104, 84),
    'lair': (124, 104),
    'gate': (108, 104),
}


def sh(w, h):
    return f'<ellipse cx="{n(w / 2)}" cy="{h - 7}" rx="{w * 0.47}" ry="7" fill="#2A1E14" fill-opacity=".32"/>'


city = {
    'capital': lambda: sh(136, 112)
    + hall(68, 62, 74, 44, line=1.8, columns=5)
    + roof(68, 27, 46, 18, '#3E4A48', 1.8)
    + hall(24, 74, 34, 30, line=1.6, columns=2)
    + hall(112, 74, 34, 30, line=1.6, columns=2)
    + wall(68, 104, 122, 32, line=2, merlons=9, gate=0.15),
    'city': lambda: sh(108, 88)
    + hall(54, 54, 60, 42, line=1.8, columns=4)
    + wall(54, 81, 94, 28, line=2, merlons=7, gate=0.18),
    'town': lambda: sh(84, 66)
    + hall(42, 42, 44, 32, line=1.7, columns=3)
    + wall(42, 60, 68, 19, line=1.9, merlons=6, gate=0.2),
    'pass': lambda: sh(104, 84)
    + shape('M4 78Q8 50 18 40Q22 18 32 12Q42 26 42 78Z', '#8FA083', 2)
    + shape('M100 78Q98 46 86 38Q82 20 74 16Q62 30 62 78Z', '#7F957E', 2)
    + stroke('M20 44q4 14 0 26M31 20q2 20-2 34M84 42q-4 14 0 26M74 26q-2 16 2 30', 1.5, INK, 0.5)
    + wall(52, 78, 46, 36, line=2, merlons=4, gate=0.4)
    + hall(52, 43, 40, 28, line=1.7, columns=3),
    'lair': lambda: sh(124, 104)
    + shape('M4 98Q10 66 20 54Q22 36 30 26Q42 48 48 98Z', '#6B6672', 2)
    + shape('M120 98Q116 70 104 56Q102 40 95 30Q82 52 76 98Z', '#5B5866', 2)
    + shape('M24 98Q36 70 44 50Q52 22 63 5Q72 28 80 48Q90 70 100 98Z', '#7C7580', 2)
    + stroke('M63 12q-5 18 1 32M50 44q0 14-7 26M76 48q1 12 7 24M29 36q2 18-5 34M96 40q-1 16 6 30', 1.5, INK, 0.5)
    + shape('M44 98Q44 64 62 62Q80 64 80 98Z', C.lacquer0, 2)
    + f'<path d="M50 77l9 4q-6 4-9-4zM74 77l-9 4q6 4 9-4z" fill="{C.gold}"/>',
    'gate': lambda: sh(108, 104)
    + f'<circle cx="54" cy="58" r="34" fill="#DDEBE4" stroke="{C.jade_dark}" stroke-width="2"/>'
    + stroke('M54 58q6-6 9 1q1 10-11 9q-12-3-9-16q5-13 19-9q15 6 11 23q-6 17-24 14', 2.6, C.jade)
    + ''.join(
        shape(f'M{x - 11} 98L{x - 8} 36H{x + 8}L{x + 11} 98Z', '#B9B4A2', 2)
        + stroke(f'M{x - 8} 56h16M{x - 9} 77h18', 1, INK, 0.5)
        + roof(x, 38, 34, 15, '#3E4A48', 1.7)
        for x in (19, 89)
    ),
}


def flag(colour, word):
    return (
        '<g transform="scale(1)">'
        + stroke('M4 50V3', 4.5)
        + stroke('M4 50V3', 2, C.bronze3)
        + shape('M6 5Q18 1 28 5T46 5L41 17 46 29Q36 33 27 29T6 29Z', colour, 2)
        + word
        + '</g>'
    )


def word(f):
    return (
        '<text x="24" y="'
        + str(22 if len(f) > 1 else 24)
        + '" font-family="\'LXGW WenKai\',\'AR PL UKai CN\'" font-weight="bold" font-size="'
        + str(14 if len(f) > 1 else 20)
        + f'" text-anchor="middle" fill="{FORCE[f].letters}">{f}</text>'
    )


def put(nm, w, h, b, t, a=None):
    return publish(
        f'art/map/{nm}.svg',
        svg(w, h, f'\n<title>{t}</title>\n{b}\n', ' data-anchor="' + (a or n(w / 2) + ' ' + str(h - 7)) + '"'),
    )


for k in city:
    put(k, *SIZE[k], city[k](), k)
for f in FORCE:
    put('flag-' + FORCE[f].pinyin, 50, 54, flag(FORCE[f].colour, word(f)), 'Flag ' + f, '4 50')
put('flag-plain', 50, 54, flag('#1F6A70', ''), 'Flag without a word, to be dyed', '4 50')
for i, (w, h, s) in enumerate([(290, 90, 1), (228, 80, 0.78), (352, 110, 1.22)]):
    put('cloud-' + str(i + 1), w, h, cloud(w / 2 + 10 * s, h * 0.66, s), 'Cloud', f'{n(w / 2)} {n(h / 2)}')
put(
    'road',
    24,
    12,
    '<path d="M5 6H19" stroke="#F4E6C2" stroke-opacity=".7" stroke-width="9" stroke-linecap="round"/>'
    '<path d="M5.5 6H18.5" stroke="#6E4A2A" stroke-width="4" stroke-linecap="round"/>',
    'One dash of a road',
    '12 6',
)


def step(w):
    return (
        '<path d="M8 3L19 10L8 17L11 10Z" fill="#fff" stroke="'
        + ('#120C0A' if w > 2 else '#fff')
        + f'" stroke-width="{w}" stroke-linejoin="round"/>'
    )


put('way', 26, 20, step(5) + step(1.6), "One step of a marching army's way: tint with the force colour", '13 10')
put(
    'army-base',
    84,
    28,
    '<ellipse cx="42" cy="16" rx="41" ry="11" fill="#120C0A" fill-opacity=".55"/>'
    '<ellipse cx="42" cy="13" rx="37" ry="9.5" fill="#fff" stroke="#8A8A8A" stroke-width="2.5"/>',
    'What an army stands on: tint with the force colour',
    '42 13',
)
put(
    'awaits-order',
    48,
    58,
    f'<path d="M6 4H42V42H31L24 54L17 42H6Z" fill="{C.cinnabar}" stroke="{C.bronze3}" stroke-width="3"'
    ' stroke-linejoin="round"/>' + text('令', 24, 33, 28, C.silk0, anchor='middle', weight='bold'),
    'Over an army that waits for an order',
    '24 54',
)
put(
    'snow',
    80,
    80,
    '<path d="M40 3Q46 40 76 70Q66 66 60 76Q53 62 46 70Q39 80 33 66Q26 60 20 74Q14 66 4 70Q34 40 40 3Z"'
    ' fill="#FBFCFE" stroke="#9FB0BC" stroke-width="2" stroke-linejoin="round"/>'
    '<path d="M42 12Q46 42 70 66Q64 64 60 70Q54 58 47 64Q42 40 42 12Z" fill="#D5E0E8"/>',
    'On a peak in winter',
    '40 80',
)
