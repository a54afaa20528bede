"""Rocks, the ground that breaks, and what flies up from it."""
import random
from math import cos, pi, sin

from fires import blaze, comet
from strokes import (
    DUST,
    FLAME,
    FLAT,
    INK,
    at,
    cloud,
    disc,
    glow,
    group,
    line,
    out,
    path,
    poly,
    span,
    star,
    strip,
    tongue,
)
from weather import dust


def stone(t, f, c):
    """A rock that falls."""
    streaks = (
        path(
            tongue(x, 7, 90 + 40 * ((i * 2 + f) % 3), 0),
            c[4],
            o=0.42,
            more=f' transform="translate(0 {-34+abs(x)*.3:.0f})"',
        )
        for i, x in enumerate((-50, -26, 4, 30, 54))
    )
    return ''.join(streaks) + rock(t, f, c)


def rock(t, f, c):
    r = random.Random(5)
    a = 2 * pi * t
    P = [
        (cos(a + 2 * pi * i / 11) * 62 * k, sin(a + 2 * pi * i / 11) * 62 * k)
        for i, k in enumerate(r.uniform(0.84, 1.1) for _ in range(11))
    ]
    s = (
        path(poly(P), c[2], INK, 5)
        + path(poly([(x * 0.82 + 7, y * 0.82 - 7) for x, y in P]), c[3])
        + path(poly([(x * 0.45 + 16, y * 0.45 - 18) for x, y in P]), c[4], o=0.8)
    )
    return s + path(
        line(
            [
                (cos(a + u) * 62 * k, sin(a + u) * 62 * k)
                for u, k in ((1.7, 0.8), (1.3, 0.35), (0.5, 0.5), (4, 0.4), (4.4, 0.85))
            ]
        ),
        line=c[1],
        w=4,
    )


def boulder(t, f, c):
    return (
        disc(0, 0, 66, INK, 0.3, ry=14)
        + at(rock(t, f, c), 0, -56)
        + at(dust(t * 0.6, f, ['', *DUST]), 0, 12, 0.7, o=0.8)
    )


def rubble(t, f, c):
    r = random.Random(f)
    P = [(cos(2 * pi * i / 6) * r.uniform(18, 38), sin(2 * pi * i / 6) * r.uniform(16, 32)) for i in range(6)]
    return path(poly(P), c[2], INK, 4) + path(poly([(x * 0.6 + 5, y * 0.6 - 6) for x, y in P]), c[3])


def crack(t, f, c):
    r = random.Random(21)
    s = glow(0, 0, 130, c[0], 0.6, 44)
    arms = [
        [
            (cos(a + r.uniform(-0.13, 0.13)) * d, sin(a + r.uniform(-0.13, 0.13)) * d * FLAT)
            for d in (0, 60, 115, 175, r.uniform(205, 250))
        ]
        for a in (2 * pi * i / 11 for i in range(11))
    ]
    return (
        s
        + ''.join(path(strip(a, 26, 0.05), INK) for a in arms)
        + ''.join(path(strip(a[:4], 9, 0.05), c[1]) for a in arms)
        + disc(0, 0, 62, INK, ry=20)
    )


def impact(g, c):
    """Dust and stones thrown up from the ground; g runs from 0 to 1."""
    r, k = random.Random(8), out(g)
    s = cloud(
        [
            (cos(a) * 170 * k, sin(a) * 46 * k - 16, r.uniform(24, 40) * (1.1 - 0.5 * g))
            for a in (2 * pi * i / 16 for i in range(16))
            if sin(a) > -0.5
        ],
        *DUST,
        0.9 * (1 - span(g, 0.35, 1)),
        False,
    )
    for i in range(9):
        s += at(
            rubble(0, i, c),
            (i - 4) * 44 * k,
            -30 - r.uniform(150, 260) * k + 230 * g * g,
            r.uniform(0.35, 0.7),
            g * 300,
            1 - span(g, 0.7, 1),
        )
    return s


def catapult(t, f, c):
    """A stone comes down in the first seven frames."""
    if f < 7:
        q = (f + 0.4) / 7
        y = -70 - 520 * (1 - q * q)
        return disc(0, 0, 30 + 60 * q, INK, 0.35 * q, ry=10 + 20 * q) + at(stone(t, f, c), 0, y, 1.2)
    g = (f - 6) / 7.5
    return (
        at(crack(0, 0, c), k=0.8, o=1 - span(g, 0.6, 1))
        + at(rock(0.2, 0, c), 0, -52, 1.2, o=1 - span(g, 0.6, 1))
        + impact(g, c)
    )


def rockfall(t, f, c):
    """Down in two frames; then the dust settles, and the rock lies there."""
    if f == 0:
        return disc(0, 0, 60, INK, 0.3, ry=20) + at(stone(t, f, c), 0, -300)
    return (
        at(crack(0, 0, c), k=0.62)
        + at(rock(0.4, 0, c), 0, -42, 1.08)
        + at(rubble(0, 2, c), -74, -8, 0.6)
        + at(rubble(0, 5, c), 82, 2, 0.5)
        + impact((f - 0.4) / 8.4, c)
    )


def meteor(t, f, c):
    ball = at(comet(t, f, FLAME), k=2.1, turn=68) + rock(f / 4, f, c)
    if f < 2:
        return at(ball, *((-120, -340), (-44, -150))[f], 0.8)
    return (
        at(crack(0, 0, [c[0], FLAME[2]]), k=0.7)
        + (at(path(star(11, 170, 0.5), FLAME[3], INK, 4), 0, -70) if f == 2 else at(blaze(0, 1, FLAME), 0, -20, 0.8))
        + at(rock(0.6, 0, c), 0, -34, 0.8)
        + impact((0.2, 0.5)[f - 2], c)
    )


def quake(t, f, c):
    s, up = '', out(t / 0.25) * (1 - span(t, 0.7, 1))
    for x, h, w in ((-30, 230, 52), (60, 180, 46), (-112, 130, 42), (134, 105, 36), (10, 100, 40)):
        tip = (x * 1.35, -h * up)
        s += path(
            poly(
                [(x - w, 6), (x * 1.2 - w * 0.7, -h * 0.62 * up), tip, (x * 1.2 + w * 0.8, -h * 0.5 * up), (x + w, 6)]
            ),
            c[2],
            INK,
            5,
        ) + path(poly([(x, 4), tip, (x * 1.2 + w * 0.7, -h * 0.5 * up), (x + w * 0.85, 4)]), c[3])
    feet = ''.join(
        at(rubble(0, i * 5 % 7, c), x, 6 + 7 * sin(i * 2.3), 0.62 + 0.22 * sin(i * 1.7), i * 47)
        for i, x in enumerate(range(-152, 172, 20))
    )
    return group(s + feet, o=min(1, up * 3)) + impact(t, c)
