"""Wind, water, ice, dust and lightning."""
import random
from math import cos, pi, sin

from strokes import FLAT, INK, at, bolt, cloud, disc, glow, group, line, out, path, poly, span, strip


def lightning(t, f, c):
    power = (0.4, 1, 0.85, 0.45, 1, 0.7, 0.35, 0.12)[f % 8]
    r = random.Random((3, 3, 3, 3, 8, 8, 8, 8)[f % 8])
    main = bolt(r, r.uniform(-50, 50), -530, 0, 0, 11, 34)
    if f == 0:
        main = main[:7]
    arms = []
    for i in (2, 4, 6, 8):
        if i < len(main):
            x, y = main[i]
            d = r.choice((-1, 1))
            arms.append(bolt(r, x, y, x + d * r.uniform(45, 85), y + r.uniform(60, 130), 5, 12))
    s = path(strip(main, 46 * power), c[1], o=0.6 * power, more=' filter="url(#b)"')
    for col, k in ((c[0], 1.5), (c[2], 1), (c[4], 0.5)):
        s += path(strip(main, 24 * power * k, 0.45), col, o=min(1, power + 0.2)) + ''.join(
            path(strip(a, 10 * power * k), col, o=min(1, power + 0.1)) for a in arms
        )
    if f:
        s += disc(0, 0, 100 * power, c[2], 0.6 * power, ry=13 * power, more=' filter="url(#b3)"') + disc(
            0, 0, 52 * power, c[4], 0.9 * power, ry=11 * power
        )
        for i in range(9):
            a = -pi * (i + 0.5) / 9 + r.uniform(-0.1, 0.1)
            k = 40 + 75 * ((f % 4) / 3)
            s += path(
                line([(cos(a) * k * 0.6, sin(a) * k * 0.45), (cos(a) * k, sin(a) * k * 0.75)]),
                line=c[3],
                w=4 * power + 0.5,
                o=power,
            )
    return s


def ice(t, f, c):
    r, s = random.Random(12), ''
    up, gone = out(t / 0.32), span(t, 0.68, 1)
    spikes = sorted(
        [
            (x + r.uniform(-6, 6), h, x * 0.34 + r.uniform(-5, 5), w)
            for x, h, w in ((-92, 92, 19), (-58, 150, 24), (-20, 205, 29), (24, 232, 31), (62, 158, 25), (96, 98, 19))
        ],
        key=lambda q: -q[1],
    )
    s += disc(0, 2, 122 * up, c[3], 0.55 * (1 - gone), ry=20 * up, more=' filter="url(#b3)"')
    for i, (x, h, lean, w) in enumerate(spikes):
        k = out((t - 0.03 * i) / 0.26)
        H = h * k
        tip = (x + lean * k, -H)
        a, b, m = (x - w, 4), (x + w, 4), (x + w * 0.25, 10)
        sh = (x + lean * 0.72 * k - w * 0.72, -H * 0.7), (x + lean * 0.72 * k + w * 0.72, -H * 0.66)
        body = path(poly([a, sh[0], tip, sh[1], b, m]), c[2], INK, 5)
        body += path(poly([a, sh[0], tip, m]), c[1]) + path(
            poly([(x + w * 0.25, 8), tip, sh[1], (x + w * 0.8, 2)]), c[3]
        )
        body += path(poly([tip, sh[1], (x + lean * 0.5 * k + w * 0.3, -H * 0.5)]), c[4], o=0.95) + path(
            line([a, sh[0], tip, sh[1], b]), line=INK, w=3.2
        )
        if gone < 0.25:
            s += body
        else:  # shatters into falling shards
            g = span(gone, 0.25, 1)
            for j in range(4):
                q = (j + 0.5) / 4
                px = x + lean * q + (r.uniform(-60, 60) + x * 0.5) * g
                py = -H * q + 130 * g * g * (q + 0.3) - 40 * g
                z = w * (1 - g * 0.75) * 0.95
                an = r.uniform(0, 6) + g * 4
                pts = [
                    (px + cos(an + o) * z * l, min(py + sin(an + o) * z * l, 6))
                    for o, l in ((0, 1.3), (2, 0.7), (3.2, 1.1), (4.6, 0.6))
                ]
                s += path(poly(pts), c[2 + j % 2], INK, 2.6, 1 - g * 0.85)
    for i in range(10):
        q = (t * 1.2 + r.random()) % 1
        s += disc(r.uniform(-120, 120), -20 - 190 * q, 4 * (1 - q) * up, c[4], 1 - q)
    return s


def ripple(t, f, c):
    return disc(0, 0, 230, c[1], 0.55, ry=230 * FLAT) + ''.join(
        disc(0, 0, 90 + 150 * q, 'none', 1 - q, c[4], 8, (90 + 150 * q) * FLAT) for q in (t / 2, t / 2 + 0.5)
    )


def crackle(t, f, c):
    r, s = random.Random(f), ''
    for i in range(5):
        a = 2 * pi * (i + r.random()) / 5
        pts = bolt(r, cos(a) * 110, sin(a) * 110, cos(a + 0.3) * 250, sin(a + 0.3) * 250, 6, 16)
        s += path(strip(pts, 17), c[1], o=0.8) + path(strip(pts, 8), c[4])
    return s


def orb(t, f, c):
    return glow(0, 0, 150, c[2], 0.6) + crackle(t, f, c)


def crescent_band(R, a, long, w, flat):
    """Pointed at both ends."""
    edge = lambda k: [
        (
            cos(a + long * i / 18) * (R + k * w * sin(pi * i / 18)),
            sin(a + long * i / 18) * (R * flat + k * w * 0.6 * sin(pi * i / 18)),
        )
        for i in range(19)
    ]
    return poly(edge(1) + edge(-1)[::-1])


def swirl(t, f, c):
    """One turn of a whirlwind; straw and leaves fly with it."""
    s, front = disc(0, 0, 100, c[1], 0.3, ry=28), ''
    for k in range(4):
        a = 2 * pi * (t + k) / 4 + 0.3 * k
        R = 104 - 9 * (k % 2)
        band = (
            path(crescent_band(R, a, 2.2, 19, 0.27), c[0], o=0.5)
            + path(crescent_band(R, a + 0.12, 1.9, 14, 0.27), c[3 - k % 2], o=0.95)
            + path(crescent_band(R + 3, a + 0.5, 1.1, 5, 0.27), c[4])
        )
        if sin(a + 1.1) > 0:
            front += band
        else:
            s += group(band, o=0.6)
    for i in range(4):
        a = 2 * pi * (t + i * 0.31)
        x, y = cos(a) * (112 + 8 * sin(i * 2)), sin(a) * 34 + 9 * sin(i * 3)
        bit = at(
            path('M-13,0 Q0,-7 13,0 Q0,6 -13,0Z', ('#c9a24e', '#7e9a4e', '#a8763c')[i % 3], INK, 3),
            x,
            y,
            0.6,
            i * 70 + 360 * t,
        )
        if sin(a) > 0:
            front += bit
        else:
            s += bit
    return s + front


def downpour(t, f, c):
    """A dark cloud empties itself; f runs on from the first drops to the last."""
    r = random.Random(17)
    open_, close = out(t / 0.22), span(t, 0.72, 1)
    s = disc(0, 2, 150, c[1], 0.6 * (1 - close), ry=26)
    for i in range(46):
        x = r.uniform(-132, 132)
        q = (t * 2.6 + r.random()) % 1
        y = -700 + 700 * q
        long = r.uniform(60, 130)
        k = 1 - abs(x) / 300
        if r.random() < open_ * (1 - close * 0.8):
            s += path(
                strip([(x - y * 0.1, y), (x - (y - long) * 0.1, max(y - long, -690))], 9 * k + 2, 0.1),
                c[3 + i % 2],
                o=0.9,
            )
    for i in range(13):
        q = (t * 3 + r.random()) % 1
        x = r.uniform(-130, 130)
        y = r.uniform(-16, 16)
        s += path(
            f'M{x-22*q:.0f},{y-16*sin(pi*q):.0f} Q{x-10*q:.0f},{y+2:.0f} {x:.0f},{y:.0f} '
            f'Q{x+10*q:.0f},{y+2:.0f} {x+22*q:.0f},{y-18*sin(pi*q):.0f}',
            line=c[4],
            w=4.5 * (1 - q) + 1,
            o=(1 - q * 0.6) * (1 - close),
        )
    puffs = [
        (x * open_, -712 + y, k * (0.5 + 0.5 * open_))
        for x, y, k in (
            (-150, 12, 40),
            (-104, -14, 54),
            (-44, -34, 64),
            (26, -36, 66),
            (88, -18, 56),
            (146, 10, 42),
            (-70, 16, 46),
            (0, 18, 50),
            (70, 16, 46),
        )
    ]
    return s + cloud(puffs, '#3d4a5c', '#5d6e83', '#8496aa', 1 - close)


def hail(t, f, c):
    """Stones of ice beat down slantwise, and lie in heaps."""
    r, s = random.Random(23), disc(0, 2, 130, c[3], 0.5, ry=22)
    for i in range(34):
        x, q = r.uniform(-125, 125), (t + r.random()) % 1
        y = -560 + 560 * q
        k = r.uniform(7, 14)
        s += (
            path(strip([(x - y * 0.16, y), (x - (y - 96) * 0.16, y - 96)], k * 1.3, 0.05), c[3], o=0.55)
            + disc(x - y * 0.16, y, k, c[4], line=c[0], w=3)
            + disc(x - y * 0.16 + k * 0.2, y + k * 0.2, k * 0.5, c[2], 0.6)
        )
    for i in range(10):
        q = (t * 2 + r.random()) % 1
        x = r.uniform(-110, 110)
        d = r.uniform(-50, 50)
        s += disc(x + d * q, -70 * sin(pi * q) * (0.4 + r.random() * 0.6), 6, c[4], 1 - q * 0.5, c[0], 2.6)
    return s + ''.join(
        disc(x, y, k, c[4 - i % 2], line=c[0], w=3)
        for i, (x, y, k) in enumerate(
            sorted(
                ((r.uniform(-120, 120), r.uniform(-14, 16), r.uniform(7, 13)) for _ in range(26)), key=lambda p: p[1]
            )
        )
    )


def whirlwind(t, f, c):
    """The whole column, for its foot and for pictures of its own."""
    s = disc(0, 2, 70, '#4a3a28', 0.35, ry=13)
    ph = 2 * pi * t
    for i in range(14):
        v = i / 13
        R, x, y = 22 + 92 * v**1.3, 12 * sin(v * 5 + ph), -8 - 280 * v
        for k in range(3):
            a = ph * 2 + i * 1.15 + k * 2.09
            front = sin(a + 1) > 0
            band = path(crescent_band(R, a, 2.1, 6 + 6 * v, 0.24), c[0], o=0.6) + path(
                crescent_band(R, a + 0.1, 1.9, 4 + 5 * v, 0.24), c[3 if front else 1], o=0.95 if front else 0.6
            )
            s += group(
                band + (path(crescent_band(R, a + 0.5, 1.1, 2 + 2 * v, 0.24), c[4]) if front else ''),
                f'translate({x:.1f} {y:.1f})',
            )
    return s + cloud(
        [(x + 8 * sin(ph + x), -6 - abs(x) * 0.05, k) for x, k in ((-60, 13), (-34, 18), (0, 20), (34, 18), (60, 13))],
        '#a08a66',
        '#c9b68e',
        '#e8dab8',
        0.85,
        False,
    )


def march_dust(t, f, c):
    """Rolls up from the feet of many men; soft, without ink."""
    r, s = random.Random(31), ''
    for layer, (col, k, o) in enumerate(((c[0], 1, 0.8), (c[1], 0.86, 0.85), (c[2], 0.6, 0.8))):
        r.seed(31)
        for i in range(22):
            q = (t + r.random()) % 1
            x = r.uniform(-125, 125)
            z = r.uniform(26, 44) * sin(pi * q) ** 0.5 * k
            s += disc(
                x * (0.8 + 0.4 * q) + layer * 4,
                -14 - 120 * q * r.uniform(0.5, 1) - layer * 6,
                z,
                col,
                o * (1 - q * 0.6),
            )
    return s


def water(t, f, c):
    """A spring breaks out: a column of strands that opens at the top and falls back in arcs."""
    up, fall = out(t / 0.36), span(t, 0.55, 1)
    H, s = 320 * up * (1 - fall**1.7), disc(
        0, 2, 120 * out(t / 0.5), c[2], 0.7 * (1 - fall * 0.6), ry=20 * out(t / 0.5), line=c[0], w=3
    )
    arcs = []
    for i, x in enumerate((-114, 112, -88, 92, -62, 60, -36, 38)):
        far, rise = out(span(t, 0.1 + 0.02 * i, 0.62)), (34 + 9 * (i % 3)) * up
        arcs.append(
            (
                [
                    (x * v**0.8, -H * (1 - v**2.6) - rise * sin(pi * min(v * 1.7, 1)))
                    for v in (u / 14 * far for u in range(15))
                ],
                (15 - i * 0.6) * (1 - 0.5 * fall),
            )
        )

    def strand(way, w):
        return poly(
            [(x, y - w * sin(pi * (0.2 + 0.8 * i / 14))) for i, (x, y) in enumerate(way)]
            + [
                (x * (1 - 0.07 * sin(pi * i / 14)), y + w * sin(pi * (0.2 + 0.8 * i / 14)))
                for i, (x, y) in enumerate(way)
            ][::-1]
        )

    if H > 14:
        trunk = lambda k, dx=0: poly(
            [
                (dx + d * k * (24 + 12 * v**4 + 20 * (1 - v) ** 4 + 3 * sin(v * 9 - f * 1.6 + d)), -H * v)
                for d, vs in ((-1, range(13)), (1, range(12, -1, -1)))
                for v in (u / 12 for u in vs)
            ]
        )
        for way, w in arcs:
            s += path(strand(way, w), c[1], INK, 4.5) + path(strand(way, w * 0.5), c[3])
        s += path(trunk(1), c[1], INK, 5) + path(trunk(0.74, 3), c[2])
        for i, x in enumerate((-17, -8, 2, 10, 18)):
            lo = ((i * 0.37 + t * 2.2) % 1) * 0.7
            s += path(
                strip(
                    [
                        (x * (1 + 0.3 * v**3) + 3 * sin(v * 8 + i), -H * v)
                        for v in (lo + 0.36 * u / 8 for u in range(9))
                    ],
                    9,
                    0.05,
                ),
                c[4 - i % 2],
                o=0.95,
            )
        s += cloud(
            [
                (x * (1 + 0.2 * sin(f + x)), -H + y, k * up * (1 - 0.4 * fall))
                for x, y, k in (
                    (-40, -18, 13),
                    (38, -20, 14),
                    (-20, -30, 20),
                    (20, -32, 19),
                    (0, -40, 22),
                    (0, -12, 26),
                )
            ],
            c[2],
            c[3],
            c[4],
        )
        for i, (way, w) in enumerate(arcs):
            s += disc(*way[-1], w * 0.6, c[4], line=c[0], w=2.6) + disc(
                way[-1][0] * 1.08, way[-1][1] - 22, w * 0.35, c[4], line=c[0], w=2.2
            )
    k = span(t, 0, 0.25) * (1 - span(t, 0.65, 1))
    crown = ''.join(
        path(
            f'M{x-11},2 Q{x*1.1:.0f},{-20*k:.0f}'
            f' {x*1.42:.0f},{-(62 - abs(x)*.3)*k*(1 + .2*sin(f*2 + x)):.0f} Q{x*1.2 + 9:.0f},{-14*k:.0f}'
            f' {x+11},4Z',
            c[3 + i % 2],
            c[0],
            3,
        )
        for i, x in enumerate((-84, -62, -42, -22, 22, 42, 62, 84))
    )
    return s + (group(crown, o=min(1, k * 2)) if k > 0.05 else '')


def dust(t, f, c):
    """A puff at somebody's feet, highest in its middle."""
    r, g = random.Random(3), out(t)
    puffs = [
        (
            x * (0.7 + 0.6 * g) + r.uniform(-5, 5),
            -8 - (1 - abs(x) / 78) * r.uniform(10, 44) * g,
            (7 + 17 * (1 - abs(x) / 84) + 6 * g) * (1 - 0.45 * t * t),
        )
        for x in (-66, -50, -36, -22, -8, 6, 20, 34, 48, 62, -14, 14)
    ]
    return cloud(puffs, c[1], c[2], c[3], 1 - span(t, 0.4, 1.05))
