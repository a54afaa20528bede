"""Gods and the lord of the underworld."""
import random
from math import cos, pi, sin

from strokes import FLAT, INK, at, cloud, disc, flames, glow, group, inked, line, out, path, poly, span, star, strip
from weapons import links


def gate(t, f, c):
    """A maw of darkness: arms that taper at both ends wind into it."""
    s = glow(0, 0, 232, c[1], 0.85) + disc(0, 0, 214, c[0])
    for k in range(9):
        pts = [
            (cos(a) * R, sin(a) * R)
            for a, R in ((2 * pi * (k - t) / 9 + i * 0.17, 236 - 190 * (i / 17) ** 0.8) for i in range(18))
        ]
        tapered = lambda w: poly(
            [
                (x * (1 + w * sin(pi * i / 17) / (90 + 8 * i)), y * (1 + w * sin(pi * i / 17) / (90 + 8 * i)))
                for i, (x, y) in enumerate(pts)
            ]
            + [(x, y) for x, y in pts[::-1]]
        )
        s += path(tapered(30), c[1 + k % 3 // 2]) + path(tapered(9), c[2 + k % 3 // 2], o=0.9)
    return s + glow(0, 0, 120, '#000000', 0.9)


def demon(t, f, c):
    """The earth's lord looks out of it: horned, three-eyed, with a bronze vessel's face, his claws on the rim."""
    q = sin(2 * pi * t)
    j = 7 * q

    def fret(x, y, k, turn=0):
        d = 'M0,26 V0 H30 V26 H8 V9 H21 V17'
        return group(
            path(d, line=c[0], w=5.5) + path(d, line=c[2], w=2, more=' transform="translate(1.6 1.8)"'),
            f'translate({x} {y}) rotate({turn}) scale({k})',
        )

    horn = path(
        'M22,-88 C52,-116 104,-108 124,-142 C134,-162 130,-188 112,-216 C164,-192 194,-138 168,-96 '
        'C148,-64 104,-50 70,-54Z',
        c[3],
        INK,
        5,
    )
    horn += path(
        'M136,-182 C162,-154 168,-122 150,-100 C132,-78 108,-66 84,-66 C120,-82 152,-118 136,-182Z', c[4]
    ) + path(
        'M62,-104 q18,16 16,44 M92,-111 q18,16 20,40 M116,-126 q22,14 32,34 M130,-150 q20,8 38,14', line=INK, w=3.6
    )
    ear = path(
        'M108,-44 C142,-78 178,-74 200,-58 C186,-42 188,-30 172,-24 C150,-14 132,-10 112,-14Z', c[1], INK, 5
    ) + path('M130,-38 C148,-56 168,-60 184,-54 C174,-44 168,-36 158,-32 C146,-28 136,-26 128,-28Z', c[3], INK, 3)
    face = path(
        'M0,-100 C44,-110 94,-98 116,-64 C132,-36 128,-4 122,18 L146,40 L126,52 L138,76 L112,82 '
        f'C106,{100+j:.0f} 84,{116+j:.0f} 62,{120+j:.0f} L52,{138+j:.0f} L34,{124+j:.0f} '
        f'L18,{142+j:.0f} L0,{126+j:.0f}',
        c[1],
        INK,
        6,
    )
    face += (
        path('M4,-94 C44,-102 84,-90 108,-60 C80,-76 40,-80 4,-74Z', c[2], o=0.8)
        + fret(26, -70, 0.72, 4)
        + fret(56, -74, 0.62, 14)
        + fret(88, -14, 0.8, 6)
        + fret(62, 14, 0.66, 10)
        + fret(96, 76, 0.6, 8)
    )
    maw = path(f'M0,36 C34,36 64,50 96,66 C98,{92+j:.0f} 60,{112+j:.0f} 0,{112+j:.0f}Z', INK) + path(
        f'M0,{88+j:.0f} C20,{80+j:.0f} 44,{84+j:.0f} 62,{90+j:.0f} C44,{104+j:.0f} 20,{108+j:.0f} 0,{108+j:.0f}Z',
        '#ad3628',
    )
    maw += path(
        'M44,46 C54,64 54,84 42,102 C32,86 26,64 28,44Z M66,54 L70,80 L80,62Z M24,42 L17,62 L9,42Z M6,42 L0,54 L-6,42Z',
        '#fff8dc',
        INK,
        3,
    ) + path(
        f'M88,{88+j:.0f} C88,{74+j:.0f} 82,{64+j:.0f} 74,{56+j:.0f} C70,{70+j:.0f} 70,{86+j:.0f}'
        f' 74,{98+j:.0f}Z M24,{108+j:.0f} L17,{88+j:.0f} L9,{110+j:.0f}Z',
        '#fff8dc',
        INK,
        3,
    )
    lip = path(
        'M0,24 C30,24 58,34 82,48 C98,58 116,52 114,38 C112,28 100,30 102,40 C88,30 102,12 122,18 '
        'C144,26 142,62 114,70 C96,75 78,68 60,58 C40,48 20,46 0,46Z',
        c[3],
        INK,
        4.5,
    ) + path('M12,30 C40,32 62,44 84,56 C104,64 126,56 126,36', line=c[4], w=4)
    eye = (
        path('M14,6 C24,-34 62,-54 114,-48 C106,-12 66,10 30,14Z', INK)
        + path('M24,2 C34,-28 66,-42 102,-40 C94,-14 60,2 32,6Z', '#ffe07a')
        + disc(64, -20, 15, '#d9482a', line=INK, w=4)
        + disc(64, -20, 4, INK, ry=12)
    )
    brow = path(
        'M8,-16 C28,-56 74,-78 124,-74 C148,-70 150,-42 130,-38 C118,-38 116,-52 126,-54 C90,-58 50,-44 24,0Z',
        c[3],
        INK,
        4.5,
    ) + path('M22,-24 C44,-54 80,-68 122,-66', line=c[4], w=4)
    half = ear + horn + face + maw + eye + brow + lip
    nose = (
        path(
            'M-9,-62 L9,-62 L12,-14 C14,2 34,8 32,24 C30,38 16,40 8,34 L-8,34 C-16,40 -30,38 -32,24 '
            'C-34,8 -14,2 -12,-14Z',
            c[3],
            INK,
            4.5,
        )
        + path('M-3,-56 V10', line=c[4], w=5)
        + path('M14,18 q9,-4 9,7 M-14,18 q-9,-4 -9,7', line=INK, w=4.5)
        + path('M-9,-44 h18 M-10,-30 h20 M-11,-16 h22', line=INK, w=3)
    )
    third = (
        path('M0,-112 C20,-96 20,-76 0,-60 C-20,-76 -20,-96 0,-112Z', c[3], INK, 4.5)
        + path('M0,-104 C14,-92 14,-78 0,-67 C-14,-78 -14,-92 0,-104Z', '#ffe07a', INK, 3)
        + disc(0, -86, 7, '#d9482a', line=INK, w=3)
        + disc(0, -86, 2.4, INK, ry=6)
    )
    paw = (
        path('M-6,-44 C26,-66 64,-46 70,-10 L62,10 L-18,10 C-26,-12 -22,-32 -6,-44Z', c[1], INK, 5)
        + path('M2,-36 C22,-50 46,-40 54,-16', line=c[2], w=6)
        + path('M-2,-20 h14 v12 h-8', line=c[3], w=4)
    )
    paw += ''.join(
        path(
            'M-10,-8 C-10,-18 10,-18 10,-8 C14,14 8,32 -6,50 C-8,30 -12,10 -10,-8Z',
            '#ebcf97',
            INK,
            4,
            more=f' transform="translate({x} 8)"',
        )
        + path('M-5,36 L-6,47 L1,31Z', '#ad3628', '#ad3628', 5, more=f' transform="translate({x} 8)"')
        for x in (-10, 14, 38, 60)
    )
    hand = group(paw, f'translate({180 + 3*q:.0f} {74 - 3*q:.0f}) rotate(-6)')
    both = lambda part: part + group(part, 'scale(-1 1)')
    return glow(0, 0, 175, '#d9482a', 0.28, 110) + both(half) + nose + third + both(hand)


# The eight lords of Qi: robe, its border, hat, beard, and what each lifts up.
LORDS = (
    ('#34557f', '#1d2f4a', 'beads', 'long', 'ring'),
    ('#c8962a', '#5e4424', 'square', 'full', 'tube'),
    ('#8f2f22', '#2c1e19', 'horns', '', 'halberd'),
    ('#4b3d6b', '#1d1830', 'bun', '', 'bowl'),
    ('#d9582f', '#7e241b', 'flame', 'short', 'fire'),
    ('#dfe6ea', '#6f87a3', 'loops', '', 'moon'),
    ('#f2bc38', '#ad3628', 'crest', 'short', 'sun'),
    ('#6baf8f', '#24564a', 'leaves', 'long', 'branch'),
)


def hat(kind, edge, c):
    top = path('M-25,-276 C-24,-306 24,-306 25,-276 C14,-286 -14,-286 -25,-276Z', INK)
    if kind == 'beads':
        return (
            top
            + path('M-14,-298 H14 V-312 H-14Z', edge, INK, 3)
            + path('M-44,-318 L44,-310 L42,-302 L-46,-310Z', INK, INK, 3)
            + ''.join(
                path(f'M{x},-306 V{-286 + abs(x)//8}', line=c[3], w=2.6, more=' stroke-dasharray="3 3"')
                for x in (-42, -36, -30, 28, 34, 40)
            )
        )
    if kind == 'square':
        return top + path('M-24,-290 L-28,-322 H28 L24,-290Z', edge, INK, 3.5) + path('M-26,-306 H26', line=c[3], w=4)
    if kind == 'horns':
        return (
            path('M-27,-262 C-30,-306 30,-306 27,-262 L20,-244 H-20Z', '#3f7d6b', INK, 3.5)
            + ''.join(
                group(
                    path('M10,-292 C30,-300 44,-316 42,-342 C62,-318 56,-286 22,-276Z', c[3], INK, 3.5)
                    + path('M5,-272 L20,-278 L17,-266Z', '#ffe07a', INK, 2.5),
                    f'scale({d} 1)',
                )
                for d in (-1, 1)
            )
            + path('M-12,-252 H12 L8,-246 H-8Z', INK)
        )
    if kind == 'bun':
        return (
            top
            + disc(0, -308, 15, INK)
            + path('M-26,-314 L26,-302', line=c[3], w=4.5)
            + disc(27, -302, 4.5, '#7db9a2', line=INK, w=2)
        )
    if kind == 'flame':
        return top + flames(
            3,
            ['#7e241b', '#d9482a', '#f39a35', '#ffe07a', '#fff8dc'],
            [(-12, -292, -24, 34), (12, -292, 24, 34), (0, -294, 0, 52)],
            9,
        )
    if kind == 'loops':
        return (
            top
            + ''.join(disc(d * 15, -312, 12, 'none', line=INK, w=8, ry=15) for d in (-1, 1))
            + path('M-8,-296 L0,-308 L8,-296Z', c[3], INK, 2.5)
        )
    if kind == 'crest':
        plume = ''.join(
            group(
                path('M-4,0 C-12,-24 -8,-48 4,-66 C12,-44 10,-20 4,0Z', '#ad3628', INK, 3)
                + path('M0,-4 Q-2,-30 3,-54', line='#ffe07a', w=2.4),
                f'translate({x} -290) rotate({a})',
            )
            for x, a in ((-7, -34), (7, 30), (0, -3))
        )
        return (
            plume
            + top
            + path('M-24,-278 C-22,-294 22,-294 24,-278 L18,-274 C10,-282 -10,-282 -18,-274Z', c[2], INK, 3)
            + disc(0, -288, 6, '#7db9a2', line=INK, w=2.5)
        )
    return top + ''.join(
        group(
            path('M0,0 C10,-10 10,-24 0,-34 C-10,-24 -10,-10 0,0Z', '#9bc06a', INK, 2.6),
            f'translate({x} -288) rotate({a})',
        )
        for x, a in ((-16, -50), (16, 50), (-8, -20), (8, 20))
    )


def gift(kind, c):
    """In the lifted hand, around it."""
    if kind == 'ring':
        return (
            disc(0, -22, 20, 'none', line=INK, w=17)
            + disc(0, -22, 20, 'none', line='#7db9a2', w=11)
            + disc(0, -22, 21, 'none', line='#d5f2e3', w=2.5)
        )
    if kind == 'tube':
        return path('M-14,-52 H14 V4 H-14Z', '#d9a33a', INK, 3.5) + path(
            'M-14,-40 H14 M-14,-24 H14 M-14,-8 H14 M0,-52 V4', line='#5e4424', w=2.6
        )
    if kind == 'halberd':
        return inked('M-6,150 L4,-70', '#6e3a22', 5) + path(
            'M3,-70 L-3,-100 L6,-128 L13,-100 L8,-70Z M3,-62 L-50,-52 L-56,-40 L2,-44Z M8,-64 L26,-66 L24,-50 L7,-48Z',
            '#cfc9b8',
            INK,
            3.5,
        )
    if kind == 'bowl':
        return (
            path('M-24,-22 H24 C22,2 10,8 0,8 C-10,8 -22,2 -24,-22Z', '#5e4424', INK, 3.5)
            + disc(0, -22, 24, '#63aacd', line=INK, w=3, ry=6)
            + path('M-8,-26 C-18,-50 16,-52 4,-74 C26,-58 6,-44 12,-26Z', '#b5e0ec', INK, 3)
        )
    if kind == 'fire':
        return flames(
            1,
            ['#7e241b', '#d9482a', '#f39a35', '#ffe07a', '#fff8dc'],
            [(-9, -4, -16, 50), (9, -4, 16, 50), (0, -2, 0, 74)],
            13,
        )
    if kind == 'moon':
        return (
            glow(0, -30, 34, '#ffffff', 0.5)
            + disc(0, -30, 28, '#fffdf0', line=INK, w=3.5)
            + path(
                'M-10,-18 C-14,-32 0,-38 4,-34 L2,-50 L8,-50 L9,-35 L16,-48 L20,-45 L14,-30 C20,-24 14,-16 8,-16Z',
                '#a9b8c6',
            )
        )
    if kind == 'sun':
        return (
            glow(0, -30, 36, '#ffb45a', 0.6)
            + disc(0, -30, 28, '#d9482a', line=INK, w=3.5)
            + path(
                'M-18,-28 C-8,-40 4,-38 8,-32 L18,-36 L12,-26 C8,-18 0,-18 -4,-18 L-6,-10 M0,-18 V-9 M4,-20 L7,-11',
                INK,
                INK,
                2.5,
            )
        )
    return (
        path('M-4,20 C0,-20 14,-44 40,-64 M6,-24 C0,-40 -6,-50 -20,-58', line=INK, w=7)
        + path('M-4,20 C0,-20 14,-44 40,-64 M6,-24 C0,-40 -6,-50 -20,-58', line='#8a5a34', w=3)
        + ''.join(
            disc(x, y, 7.5, '#f3b7c2', line=INK, w=2.4) + disc(x, y, 2.4, '#ad3628')
            for x, y in ((40, -64), (26, -52), (-20, -58), (14, -36), (-4, -46), (34, -78))
        )
    )


def god(t, f, c):
    """Each frame is another of the eight lords, come down on a cloud."""
    robe, edge, head, beard, lifted = LORDS[f]
    shade = lambda col, k: '#' + ''.join('%02x' % round(int(col[i : i + 2], 16) * k) for i in (1, 3, 5))
    s = glow(0, -190, 96, c[3], 0.6, 170)
    s += path(
        'M-26,-236 C-94,-290 -148,-232 -124,-178 C-112,-142 -142,-122 -158,-74 C-126,-112 -94,-134'
        ' -102,-178 C-110,-220 -82,-250 -28,-212Z',
        c[2],
        INK,
        4,
    ) + path('M-36,-228 C-92,-268 -132,-228 -114,-178 C-104,-142 -130,-122 -146,-94', line=c[4], w=3)
    s += path(
        'M-32,-166 C-52,-110 -84,-62 -134,-34 C-92,-36 -78,-30 -62,-14 C-30,-24 0,-6 44,-10 C62,-40 46,-110 32,-166Z',
        robe,
        INK,
        4.5,
    )
    s += path(
        'M-128,-35 C-92,-38 -76,-30 -62,-16 C-30,-26 0,-8 43,-12 C48,-18 50,-24 50,-30 C10,-24'
        ' -26,-44 -56,-36 C-72,-48 -88,-50 -104,-46Z',
        edge,
    ) + path('M-10,-150 C-16,-100 -34,-60 -58,-38 M12,-150 C18,-100 16,-60 10,-28', line=shade(robe, 0.72), w=4)
    s += path(
        'M26,-238 C58,-236 84,-252 98,-282 L122,-268 C124,-222 104,-176 66,-150 C46,-156 34,-176 24,-200Z',
        robe,
        INK,
        4.5,
    ) + path('M98,-282 L122,-268 C124,-222 104,-176 66,-150 L58,-160 C92,-186 104,-226 98,-282Z', edge)
    s += path(
        'M-30,-238 C0,-250 20,-246 30,-238 C36,-210 36,-186 32,-156 H-32 C-38,-186 -38,-214 -30,-238Z', robe, INK, 4.5
    )
    lapels = 'M-20,-243 C-14,-230 -6,-220 2,-212 M20,-243 C10,-222 -4,-206 -24,-190'
    back, s = s, ''
    s += (
        path('M-34,-172 H34 V-154 H-34Z', edge, INK, 3.5)
        + path('M-4,-154 L-10,-96 L4,-104 L8,-154Z', c[2], INK, 3)
        + disc(0, -163, 7, '#7db9a2', line=INK, w=2.5)
    )
    s += (
        path(
            'M-28,-236 C-62,-226 -84,-184 -78,-140 C-60,-120 -26,-120 -4,-138 L-8,-160 C-22,-168 -24,-190 -22,-206Z',
            robe,
            INK,
            4.5,
        )
        + path('M-78,-140 C-60,-120 -26,-120 -4,-138 L-7,-152 C-28,-136 -56,-136 -76,-154Z', edge)
        + disc(0, -150, 8, '#f0cfa4', line=INK, w=3)
    )
    s += at(gift(lifted, c), 112, -284, 1.1) + disc(110, -280, 9, '#f0cfa4', line=INK, w=3)
    s += path('M-10,-250 H10 V-238 H-10Z', '#d9b184') + disc(0, -268, 23, '#f0cfa4', line=INK, w=3.5, ry=26)
    if head != 'horns':
        fierce = beard == 'short'
        s += (
            path(f'M-15,{-272 - 3*fierce} L-5,-271 M5,-271 L15,{-272 - 3*fierce}', line=INK, w=3.4)
            + path('M-13,-265 q4,-3 8,0 M5,-265 q4,-3 8,0', line=INK, w=2.6)
            + path('M0,-264 l-3,8 h5', line='#a8714a', w=2.2)
            + (path('M-4,-250 q4,3 8,0', line='#ad3628', w=3.6) if not beard else '')
        )
    if beard:
        s += path(
            {
                'long': 'M-13,-254 C-8,-250 8,-250 13,-254 C14,-226 6,-210 0,-196 C-6,-210 -14,-226 -13,-254Z',
                'full': 'M-20,-258 C-8,-250 8,-250 20,-258 C20,-236 8,-226 0,-224 C-8,-226 -20,-236 -20,-258Z',
                'short': 'M-9,-253 C-4,-250 4,-250 9,-253 C8,-240 4,-234 0,-228 C-4,-234 -8,-240 -9,-253Z',
            }[beard],
            '#f6ecd6' if f == 0 else INK,
            INK,
            2.5,
        )
    s += hat(head, edge, c)
    way = f'scale({1 if f % 4 > 1 else -1} 1)'  # he lifts his outer hand, but his robe always closes to his right
    s = group(back, way) + path(lapels, line=INK, w=14) + path(lapels, line=edge, w=9) + group(s, way)
    return s + cloud(
        [(-96, -14, 20), (-64, -6, 27), (-24, 0, 31), (20, -2, 30), (60, -8, 23), (88, -14, 14)], c[2], c[3], c[4]
    )


def heal(t, f, c):
    q = f / 12
    r = random.Random(8)
    s = path('M-66,0 L-44,-270 L44,-270 L66,0Z', c[2], o=0.28, more=' filter="url(#b)"')
    for i in range(2):
        k = (q + i * 0.5) % 1
        s += (
            f'<ellipse cx="0" cy="{-6-150*k:.0f}" rx="{84-18*k:.0f}" ry="{19-5*k:.0f}" fill="none"'
            f' stroke="{c[3]}" stroke-width="{7*(1-k)+1.5:.1f}" opacity="{sin(pi*min(1,k+.12)):.2f}"/>'
        )
    s += (
        f'<ellipse cx="0" cy="-2" rx="88" ry="20" fill="{c[2]}" opacity=".4"/><ellipse cx="0" cy="-2"'
        f' rx="88" ry="20" fill="none" stroke="{c[3]}" stroke-width="4.5"/>'
    )
    for i in range(13):  # rising leaves of light
        k = (q + r.random()) % 1
        x = r.uniform(-70, 70) + 9 * sin(k * 7 + i)
        z = r.uniform(0.7, 1.25) * sin(pi * k)
        s += group(
            path('M0,-15 C9,-7 9,6 0,15 C-9,6 -9,-7 0,-15Z', c[2], c[1], 2.4) + path('M0,-10 C5,-4 5,3 0,9Z', c[4]),
            f'translate({x:.0f} {-12-255*k:.0f}) rotate({26*sin(k*6+i):.0f}) scale({z:.2f})',
        )
    return s


def chains(t, f, c):
    """Chains leap from the ground, wind round the target, tighten, glow and break."""
    o, pull, broke = 1 - span(t, 0.88, 1.02), out(span(t, 0.36, 0.52)), span(t, 0.82, 1)
    hot = sin(pi * span(t, 0.38, 0.9))
    R = 112 - 34 * pull
    s = ''
    s += disc(0, 0, 130 * out(t / 0.25), c[4], 0.45 * o, ry=21 * out(t / 0.25), more=' filter="url(#b3)"')
    for side in (-1, 1):  # from an anchor up to the windings
        g = out(span(t, 0, 0.28))
        n = 12
        pts = [
            (
                side * (146 - (146 - R * 0.9) * u) + side * 18 * sin(pi * u) * (1 - pull) + side * 60 * broke * u,
                -150 * u + 90 * broke * u,
            )
            for u in (i / n for i in range(n + 1))
        ][: max(0, int((n + 1) * g))]
        if len(pts) > 1:
            s += links(pts, f, c, hot, o)
    for k, y in enumerate((-62, -106, -150)):  # front halves of the windings
        g = out(span(t, 0.16 + 0.07 * k, 0.36 + 0.07 * k))
        n = 14
        d = 1 if k % 2 else -1
        pts = [
            (
                d * (-R + 2 * R * u) * (1 + 0.5 * broke),
                y
                + 26 * sin(pi * u)
                + d * 14 * (u - 0.5)
                + 6 * sin(f * 2 + k) * (1 - pull)
                + 110 * broke * broke * (0.5 + abs(u - 0.5)),
            )
            for u in (i / n for i in range(n + 1))
        ][: max(0, int((n + 1) * g))]
        if len(pts) > 1:
            s += links(pts, f + k, c, hot, o)
    for side in (-1, 1):
        s += group(
            path('M-15,5 L-10,-17 L10,-17 L15,5Z', c[1], INK, 4) + path('M-7,-10 H7', line=c[3], w=3),
            f'translate({side*146} 0)',
            o * min(1, t * 8),
        )
    return s


def falling_star(t, f, c):
    s = glow(-40, 0, 80, c[1], 0.6, 34) + ''.join(
        path(strip([(-i * 34, 3 * sin(i + f * 2)) for i in range(8)], w, 0.03), col, o=0.9)
        for w, col in ((44, c[1]), (26, c[2]), (10, c[4]))
    )
    return s + path(star(4, 50, 0.34, t * pi / 2), c[3], c[0], 4) + path(star(4, 26, 0.4, t * pi / 2), c[4])


def trigram(n, col, w=5):
    return ''.join(
        path(f'M-15,{y} H15' if n >> i & 1 else f'M-15,{y} H-5 M5,{y} H15', line=col, w=w)
        for i, y in enumerate((-10, 0, 10))
    )


def star_disc(t, f, c):
    s = disc(0, 0, 260, c[0], 0.55) + ''.join(disc(0, 0, R, 'none', 1, c[3], w) for R, w in ((260, 10), (175, 6)))
    s += ''.join(group(at(trigram(i, c[4], 6), 0, -217, 1.7), f'rotate({45*i})') for i in range(8))
    dipper = (-125, -40), (-78, -62), (-36, -40), (10, -14), (24, 52), (100, 66), (120, -8)
    s += path(line(dipper), line=c[3], w=6) + ''.join(at(path(star(4, 24, 0.4), c[4]), x, y) for x, y in dipper)
    return glow(0, 0, 270, c[2], 0.6, 95) + group(s, f'scale(1 {FLAT}) rotate({360*t:.0f})')


def beam(t, f, c):
    s = glow(0, -420, 110, c[1], 0.7, 440)
    for w, col, o in ((104, c[2], 0.5), (74, c[3], 0.8), (38 + 8 * sin(2 * pi * t), c[4], 1)):
        s += path(
            f'M{-w:.0f},0 L{-w*.5:.0f},-800 L0,-900 L{w*.5:.0f},-800 L{w:.0f},0 A{w:.0f},{w*FLAT:.0f} 0 0'
            f' 1 {-w:.0f},0Z',
            col,
            o=o,
        )
    return s + ''.join(
        disc(0, -700 * q, 135 - 50 * q, 'none', 1 - q, c[4], 7, 34) for q in ((i + t) / 4 for i in range(4))
    )


def hollow(t, f, c):
    return glow(0, 0, 205, c[0], 0.75, 72) + glow(0, 0, 130, '#000000', 0.6, 40)


def motes(t, f, c):
    r, s = random.Random(3), disc(0, 0, 210, c[3], 0.35, c[3], 6, 210 * FLAT)
    for i in range(26):
        q = (t + r.random()) % 1
        a = r.uniform(0, 2 * pi) + q * 2
        s += at(
            path(star(4, 20, 0.35), c[4], c[2], 3), cos(a) * 190 * (1 - 0.5 * q), sin(a) * 60 - 430 * q, sin(pi * q)
        )
    return s
