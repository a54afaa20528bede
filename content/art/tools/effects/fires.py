"""Fire: what burns, flies burning or bursts."""
import random
from math import cos, pi, sin

from strokes import FLAT, INK, arc, at, cloud, disc, flames, glow, group, out, path, span, strip, tongue


def fire(t, f, c):
    r, s = random.Random(7), ''
    up, die, a = out(t / 0.35), span(t, 0.55, 1), 2 * pi * f / 6
    s += disc(0, -76 * up, 92 * up, c[1], 0.4 * (1 - die), more=' filter="url(#b)"')
    for k, (col, wide, high) in enumerate(
        ((INK, 1.16, 1.05), (c[0], 1, 1), (c[1], 0.8, 0.87), (c[2], 0.6, 0.7), (c[3], 0.4, 0.52), (c[4], 0.2, 0.32))
    ):
        for i, (x, z) in enumerate(
            ((-56, 0.5), (-38, 0.86), (-16, 0.7), (6, 1.14), (27, 0.74), (44, 0.92), (62, 0.44))
        ):
            h = 186 * z * up * high * (1 - 0.55 * die) * (1 + 0.15 * sin(a + i * 2.3))
            w = (12 + 16 * z) * up * wide * (1 - 0.82 * die)
            if h > 4 and w > 1.5:
                s += group(
                    path(tongue(x * (1 - 0.05 * k), w, h, 26 * z * sin(a - i * 1.1) + x * 0.12), col),
                    f'translate(0 {-2 - 3.4*k - x*x*.005 - die*70:.1f})',
                )
        for i, x in enumerate((-34, 30)):  # licks that break away
            q = (f / 6 + i * 0.5) % 1
            z = sin(pi * q) * up * (1 - die)
            if z > 0.2:
                s += group(
                    path(tongue(0, 10 * wide * z, 44 * high * z, 9 * sin(a + i)), col),
                    f'translate({x + 8*sin(a + i):.0f} {-112 - 82*q - 2*k:.0f})',
                )
    for i in range(9):
        q = (f / 6 + r.random()) % 1
        x = r.uniform(-80, 80)
        s += disc(x + 10 * sin(q * 6 + i), -60 - 200 * q, 5 * (1 - q) * up, c[3], 1 - q)
    return s


def blaze(t, f, c):
    return fire(0.36 + 0.18 * t, f, c)


def wildfire(t, f, c):
    s = glow(0, 0, 230, c[0], 0.6, 50)
    for i, (x, y, k) in enumerate(
        ((-95, -34, 1), (100, -30, 1.1), (0, -8, 1.5), (-175, 14, 0.75), (180, 16, 0.8), (-60, 44, 0.7), (80, 46, 0.62))
    ):
        s += at(blaze((t + i * 0.3) % 1, f + i * 2, c), x, y, k)
    return s


def pillar(t, f, c):
    s = glow(0, -330, 110, c[1], 0.5, 380)
    for col, k in ((INK, 1.08), (c[0], 1), (c[1], 0.86), (c[2], 0.62), (c[3], 0.38), (c[4], 0.16)):
        for i in range(9):
            v = (i + t) / 9
            s += at(
                path(
                    tongue(0, 74 * k * (1 - 0.55 * v), 250 * (0.6 + 0.4 * k) * (1 - v**4 * 0.7), 46 * sin(v * 11)),
                    col,
                ),
                20 * sin(v * 9),
                -640 * v,
            )
    return s + at(blaze(t, f, c), 0, 14, 1.25)


def comet(t, f, c):
    s = glow(-30, 0, 70, c[1], 0.5, 46) + flames(
        f * 2, c, [(-6, -20, -82, 120), (-10, 0, -90, 190), (-6, 20, -98, 130)], 22
    )
    return s + disc(0, 0, 36, c[1], line=INK, w=4) + disc(4, 0, 28, c[2]) + disc(9, 0, 20, c[3]) + disc(13, 0, 11, c[4])


def ring(t, f, c):
    s = disc(0, 0, 280, 'none', 0.7, c[1], 40, 280 * FLAT, ' filter="url(#b3)"')
    for col, w in ((c[0], 22), (c[2], 15), (c[4], 5)):
        s += disc(0, 0, 280, 'none', 1, col, w, 280 * FLAT)
    return s + ''.join(
        at(path(tongue(0, 9, 44 + 14 * sin(i * 2 + f * 2), 6), c[3], c[1], 3), x, y)
        for i, (x, y) in enumerate(arc(280, t / 4, 2 * pi + t / 4, FLAT, 26)[1:])
    )


def embers(t, f, c):
    """Drops of fire that fall from something burning."""
    r, s = random.Random(5), ''
    for i in range(7):
        q = (t + r.random()) % 1
        x = r.uniform(-80, 80)
        k = sin(pi * q) ** 0.7
        s += group(
            flames(f + i, c, [(0, 0, 8 * sin(i), 44)], 9), f'translate({x:.0f} {-70 + 150*q:.0f}) scale({k:.2f})'
        )
    return s


def surge(t, f, c):
    """A wave of fire that runs to the left over scorched ground."""
    s = disc(20, 2, 130, '#2c1e19', 0.55, ry=17, more=' filter="url(#b3)"') + glow(0, -40, 110, c[1], 0.45, 50)
    return s + flames(
        f * 8 / 6,
        c,
        [
            (104, 0, 62, 52),
            (78, 0, 50, 74),
            (48, 0, 36, 104),
            (14, 0, 20, 142),
            (-18, 0, 2, 168),
            (-46, 0, -22, 132),
            (-70, 0, -46, 84),
        ],
        25,
    )


def blast(t, f, c):
    """Burning oil bursts apart: a fan of flames, then smoke."""
    if f == 0:
        return glow(0, -50, 90, c[2], 0.8, 58) + flames(
            0, c, [(-26, -6, -34, 74), (26, -6, 34, 74), (0, -4, 0, 104)], 22
        )
    r, g, die, gone = random.Random(14), out(t / 0.34), span(t, 0.36, 0.8), span(t, 0.68, 1)
    s = glow(0, -100, 185 * g, c[2], 0.75 * (1 - die), 108 * g) + disc(
        0, 0, 150 * g, '#2c1e19', 0.5 * (1 - gone), ry=22 * g, more=' filter="url(#b3)"'
    )
    puffs = [
        (
            x * (0.6 + 0.6 * die) + r.uniform(-12, 12),
            -34 - (r.uniform(10, 70) + 80 * (i % 3) * cos(x / 75)) * (0.35 + 0.65 * die),
            r.uniform(30, 50) * (0.6 + 0.5 * die),
        )
        for i, x in enumerate(range(-96, 97, 12))
    ]
    s += cloud(
        sorted(puffs, key=lambda q: q[1]),
        '#3a2d27',
        '#5d4a3d',
        '#846d5a',
        0.9 * span(t, 0.16, 0.42) * (1 - gone),
        False,
    )
    if die < 1:

        def fan(n, long, wide, ramp):
            angles = [-74 + 148 * i / (n - 1) for i in range(n)]
            return flames(
                f * 1.7,
                ramp,
                [
                    (
                        round(sin(a * pi / 180) * 44 * g),
                        round(-14 - cos(a * pi / 180) * 22 * g - 60 * die),
                        round(a * (1 - 0.35 * die)),
                        (0.62 + 0.38 * cos(a * pi / 90) + 0.12 * sin(a * 3)) * long * g * (1 - die) ** 0.7,
                    )
                    for a in angles
                ],
                wide * (1 - 0.75 * die) * min(1, g * 1.25),
            )

        s += fan(11, 205, 27, c) + fan(7, 128, 22, c[1:] + [c[4]])
        s += disc(0, -30 - 60 * die, 46 * g * (1 - die), c[3], ry=24 * g * (1 - die)) + disc(
            0, -34 - 60 * die, 34 * g * (1 - die), c[4], ry=18 * g * (1 - die)
        )
    for i in range(14):
        a = -pi * (i + 0.5) / 14 + r.uniform(-0.1, 0.1)
        q = out(t * 1.15)
        v = r.uniform(0.75, 1.1)
        x, y = cos(a) * 200 * q * v, -50 + sin(a) * 230 * q * v + 240 * t * t
        if y < 0:
            s += path(
                strip([(x, y), (x - cos(a) * 26 * (1 - t), y - sin(a) * 26 * (1 - t))], 11 * (1 - t) + 2, 0.1),
                c[3 - i % 2],
                o=1 - gone,
            )
    return s
