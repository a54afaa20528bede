"""Dragons, drawn whole along their spine."""
import math
from math import cos, pi, sin

from strokes import FLAT, INK, at, disc, flames, glow, group, inked, line, path, poly


def mix(a, b, k):
    return '#' + ''.join('%02x' % round(int(a[i : i + 2], 16) * (1 - k) + int(b[i : i + 2], 16) * k) for i in (1, 3, 5))


def sides(spine, width):
    """For each point: the place, the unit vector to the back, the angle and half the width there."""
    n, ribs = len(spine) - 1, []
    for i, (x, y) in enumerate(spine):
        (ax, ay), (bx, by) = spine[max(i - 1, 0)], spine[min(i + 1, n)]
        d = math.hypot(bx - ax, by - ay) or 1
        ribs.append((x, y, (by - ay) / d, -(bx - ax) / d, math.degrees(math.atan2(by - ay, bx - ax)), width(i / n)))
    return ribs


def edge(ribs, k):
    return [(x + nx * w * k, y + ny * w * k) for x, y, nx, ny, _, w in ribs]


def band(ribs, a, b):
    return poly(edge(ribs, a) + edge(ribs, b)[::-1])


def trunk(ribs, f, c):
    """From the tail to the neck: burning back, red sides with scales, pale plates below."""
    roots = [
        (x + nx * w * 0.7, y + ny * w * 0.7, a - 46 - 6 * sin(i * 2.1), 30 + w * 1.1 + 9 * sin(i * 1.7))
        for i, (x, y, nx, ny, a, w) in enumerate(ribs)
        if i % 2 == 0 and i
    ]
    s = flames(f, c, [(round(x, 1), round(y, 1), round(a, 1), l) for x, y, a, l in roots], 13)
    s += (
        path(band(ribs, 1, -1), c[1], INK, 6)
        + path(band(ribs, 0.98, 0.5), mix(c[1], c[2], 0.75))
        + path(band(ribs, -0.42, -0.96), c[3])
    )
    for i, (x, y, nx, ny, a, w) in enumerate(ribs[1:-1], 1):
        tx, ty = -ny, nx
        s += path(
            line([(x - nx * w * 0.42, y - ny * w * 0.42), (x - nx * w * 0.93 - tx * 4, y - ny * w * 0.93 - ty * 4)]),
            line=c[0],
            w=2.6,
        )
        if w > 12:
            for k, off in ((0.28, 0), (-0.12, 8)):
                px, py = x + nx * w * k + tx * off, y + ny * w * k + ty * off
                s += group(
                    path(f'M3,{-w*.2:.1f} Q{-w*.3:.1f},0 3,{w*.2:.1f}', line=c[3], w=3.4),
                    f'translate({px:.1f} {py:.1f}) rotate({a:.0f})',
                )
    return (
        s
        + path(line(edge(ribs, -0.42)), line=c[0], w=2.6)
        + path(line(edge(ribs, 1)) + line(edge(ribs, -1)), line=INK, w=5)
    )


def leg(x, y, turn, bend, c, k=1):
    """Shoulder at its place; the foot spreads four claws."""
    s = flames(0, c, [(12, 30, 150, 46), (0, 36, 172, 50)], 8)
    s += path('M-24,-14 C-28,20 -10,40 6,54 L26,44 C30,20 28,-4 20,-18Z', c[1], INK, 5) + path(
        'M-12,-4 C-12,18 0,32 12,42', line=c[3], w=4
    )
    claws = ''.join(
        path(
            'M0,-6 C16,-10 30,-4 36,10 C24,4 12,6 0,7Z',
            '#fff8dc',
            INK,
            3,
            more=f' transform="translate({px} {py}) rotate({a})"',
        )
        for px, py, a in ((40, -6, -34), (46, 2, -4), (44, 10, 26), (6, 12, 128))
    )
    foot = (
        claws
        + path('M-8,-12 C14,-20 40,-18 50,-4 C54,8 40,16 24,15 C8,16 -6,12 -8,-12Z', c[1], INK, 4.5)
        + path('M4,-8 C18,-12 32,-10 40,-2', line=c[3], w=4)
    )
    s += group(foot, f'translate(14 50) rotate({bend:.0f})')
    return group(s, f'translate({x:.1f} {y:.1f}) rotate({turn:.0f}) scale({k})')


def head(f, n, c):
    """Looks to the right; the neck ends at (0,0)."""
    a = 2 * pi * f / n
    j, w = 7 + 6 * sin(a), 12 * sin(a)
    s = flames(
        f * 8 / n,
        c,
        [
            (34, -30, -44, 84),
            (16, -34, -60, 104),
            (-2, -26, -74, 116),
            (-12, -8, -88, 122),
            (-14, 12, -102, 112),
            (-4, 30, -120, 90),
            (16, 40, -140, 64),
        ],
        17,
    )
    horn = lambda dx, dy, col: path(
        f'M{44+dx},{-40+dy} C{34+dx},{-66+dy} {8+dx},{-84+dy} {-40+dx},{-92+dy} C{-28+dx},{-84+dy}'
        f' {-20+dx},{-78+dy} {-14+dx},{-70+dy} C{-30+dx},{-72+dy} {-44+dx},{-68+dy} {-54+dx},{-58+dy} '
        f'C{-22+dx},{-62+dy} {8+dx},{-50+dy} {24+dx},{-32+dy}Z',
        col,
        INK,
        4.5,
    )
    s += horn(18, 0, mix(c[3], c[0], 0.35))
    s += path(
        f'M54,20 C88,{32+j} 128,{38+j} 164,{30+j} C172,{40+j} 158,{54+j} 138,{56+j} C98,{62+j} 58,54 34,34Z',
        c[1],
        INK,
        5,
    ) + path(f'M62,26 C96,{32+j} 130,{36+j} 158,{32+j} L150,{22+j} C120,20 90,20 62,18Z', c[0])
    s += path(f'M84,{32+j} C110,{24+j} 134,{26+j} 176,{38+j+w*.4:.0f} C150,{40+j} 110,{44+j} 84,{32+j}Z', c[2], INK, 3)
    s += path(
        f'M96,20 l7,17 l8,-16Z M122,19 l6,15 l8,-14Z M146,17 l7,20 l8,-19Z M112,{40+j} l5,-15 l7,15Z '
        f'M146,{34+j} l4,-18 l8,17Z',
        '#fff8dc',
        INK,
        2.6,
    )
    s += path(
        'M0,26 C-10,-14 18,-48 56,-48 C76,-52 90,-42 102,-30 C122,-28 142,-24 156,-18 C170,-30'
        ' 194,-18 194,2 C192,18 174,26 156,22 C120,26 90,24 70,28 C48,46 12,46 0,26Z',
        c[1],
        INK,
        5.5,
    )
    s += path(
        'M18,-12 C28,-36 54,-44 76,-38 C94,-30 118,-22 148,-12 C166,-18 184,-12 186,-2 C150,2 112,-6'
        ' 86,-8 C60,-10 36,-6 18,-12Z',
        c[2],
    ) + path(
        'M48,-34 C64,-40 82,-34 94,-26 C82,-24 60,-24 48,-34Z M162,-14 C174,-18 184,-12 184,-6 C174,-6 166,-8 162,-14Z',
        c[3],
    )
    s += (
        path('M60,-15 C72,-27 94,-26 106,-9 C90,-3 70,-4 60,-15Z', '#fff8dc', INK, 4)
        + disc(88, -13, 5.5, INK, ry=7.5)
        + path('M42,-34 C62,-42 94,-34 118,-12 C104,-18 92,-22 78,-24 C64,-26 52,-26 42,-34Z', c[3], INK, 3.5)
        + disc(177, 0, 5, INK, ry=4)
    )
    s += (
        path('M22,10 C34,22 52,24 66,16 M14,-2 C18,6 24,8 30,8', line=c[3], w=4)
        + horn(0, 0, c[3])
        + path('M34,-46 C22,-62 0,-76 -24,-84', line=c[4], w=4)
    )
    for x, y, e in ((178, 14, 1), (160, 18, 0.72)):
        s += inked(
            f'M{x},{y} C{x+30*e:.0f},{y+24:.0f} {x+6*e:.0f},{y+50*e+w:.0f} {x-44*e:.0f},{y+58*e+w:.0f} '
            f'S{x-96*e:.0f},{y+104*e-w:.0f} {x-150*e:.0f},{y+84*e-w:.0f}',
            c[3],
            3.6,
        )
    return s + path(f'M36,38 C40,60 28,78 42,{98+w*.5:.0f} C54,80 66,66 58,42Z', c[2], INK, 4)


def hip(ribs, i, turn, bend, c, near):
    """A leg at rib i; those on the far side are darker."""
    x, y, nx, ny, a, w = ribs[i]
    return leg(
        x - nx * w * 0.5,
        y - ny * w * 0.5,
        a * 0.6 + turn,
        bend,
        c if near else [mix(q, c[0], 0.45) for q in c],
        0.9 if near else 0.8,
    )


def dragon_flying(t, f, c):
    """Swims through the air to the right; the pivot is behind the head."""
    N = 44
    spine = [
        (-800 * (1 - u), (22 + 78 * (1 - u) ** 0.8) * sin(2 * pi * (1.5 * u + 0.1 + t)) - 30 * u * u)
        for u in (i / N for i in range(N + 1))
    ]
    ribs = sides(spine, lambda u: 3 + 39 * sin(pi * u**0.62 * 0.8))
    s, (x, y, _, _, a, _) = glow(-380, 0, 430, c[1], 0.22, 90), ribs[0]
    for i, phase in ((19, 2.4), (35, 4.2)):
        s += hip(ribs, i, 22 + 22 * sin(2 * pi * t + phase), -20 - 26 * sin(2 * pi * t + phase), c, False)
    s += flames(
        f,
        c,
        [(round(x + 8), round(y), round(a - 90 + d), l) for d, l in ((-44, 60), (-16, 92), (12, 86), (40, 58))],
        14,
    ) + trunk(ribs, f, c)
    for i, phase in ((16, 0.6), (32, 2.6)):
        s += hip(ribs, i, 22 + 22 * sin(2 * pi * t + phase), -20 - 26 * sin(2 * pi * t + phase), c, True)
    x, y, _, _, a, _ = ribs[-1]
    return s + at(head(f, 12, c), x + 2, y - 2, 0.95, a * 0.45)


def coil(t):
    """Twice round the caster, rising: x, y, how near, half the width."""
    for i in range(221):
        u = i / 220
        a = 2 * pi * (0.3 + 1.95 * u)
        R = (262 - 80 * u) * min(1, 0.5 + 2 * u) + 9 * sin(2 * pi * (3 * u - t))
        yield cos(a) * R, sin(a) * R * FLAT - 24 - 430 * u**1.2 + 7 * sin(2 * pi * (2 * u - t)), sin(a), 4 + 32 * sin(
            pi * u**0.6 * 0.8
        )


def tube(run, f, c):
    """A stretch of the body that turns round: its back is always up. Its ends are open, to join the next."""
    s = flames(
        f,
        c,
        [
            (round(x), round(y - w * 0.6), (-1) ** (z < 0) * 32, 28 + w)
            for i, (x, y, z, w) in enumerate(run)
            if i % 6 == 3
        ],
        12,
    )
    ends = 0 if run[0][3] < 5 else 4, 4
    for dy, k, more, col in (
        (0, 1, 5, None),
        (0, 1, 0, c[1]),
        (-0.4, 0.56, 0, mix(c[1], c[2], 0.8)),
        (0.56, 0.4, 0, c[3]),
    ):
        for i, (x, y, z, w) in enumerate(run):
            if col:
                s += disc(x, y + w * dy, w * k + more, mix(col, c[0], 0.25 - 0.25 * z))
            elif ends[0] <= i < len(run) - ends[1]:
                s += disc(x, y, w + more, INK)
    for n, ((x, y, z, w), (nx, ny, _, _)) in enumerate(zip(run, run[2:])):
        d = (nx - x) / (math.hypot(nx - x, ny - y) or 1)
        if abs(d) < 0.3:
            continue
        if n % 3 == 0:
            s += path(f'M{x:.1f},{y+w*.24:.1f} q{-6*d:.1f},{w*.34:.1f} 0,{w*.7:.1f}', line=c[0], w=2.4)
        for row in (0, 1, 2):
            if n % 4 == row % 2 * 2:
                s += path(
                    f'M{x:.1f},{y+w*(-.78+.32*row):.1f} q{-13*d:.1f},{w*.16:.1f} 0,{w*.32:.1f}',
                    line=c[4] if row < 1 else c[0],
                    w=2.6,
                    o=0.8,
                )
    return s


def stretches(t, near):
    run, runs = [], []
    for p in coil(t):
        if (p[2] > 0) == near:
            run.append(p)
        elif run:
            runs.append(run)
            run = []
    return runs + [run] * bool(run)


def dragon_behind(t, f, c):
    return glow(0, -230, 250, c[2], 0.35, 240) + ''.join(tube(run, f, c) for run in stretches(t, False))


def dragon(t, f, c):
    """The part in front of the caster, with the head."""
    s, runs, q = '', stretches(t, True), sin(2 * pi * t)
    for n, run in enumerate(runs):
        s += tube(run, f, c)
        if n:
            x, y, _, w = run[len(run) * (3, 1)[n == 1] // 4]
            s += group(
                leg(0, 0, 12 + 10 * q * (-1) ** n, -14 - 12 * q, c, 0.9),
                f'translate({x:.0f} {y + w*.3:.0f}) scale(-1 1)',
            )
    x, y, _, w = runs[-1][-1]
    return s + group(head(f, 8, c), f'translate({x:.0f} {y:.0f}) scale(-1 1) rotate({6 + 4*q:.0f})')
