"""Weapons, torches and drums, and what hides men."""
import math
import random
from math import cos, degrees, pi, radians, sin

from fires import blaze
from strokes import (
    DUST,
    FLAME,
    FLAT,
    INK,
    arc,
    at,
    cloud,
    disc,
    flames,
    glow,
    group,
    inked,
    line,
    out,
    path,
    poly,
    span,
    strip,
)
from weather import dust


def sword(t, f, c):
    s = ''
    for k, (w, col, o) in enumerate(((17, c[1], 0.5), (10, c[2], 0.8), (4, c[4], 0.95))):
        pts = [(-40 - i * 20, 9 * sin(i * 0.75 - 2 * pi * f / 8) * i / 6) for i in range(9)]
        s += path(strip(pts, w * 1.5, 0.05), col, o=o)
    return s + blade(c)


def blade(c):
    s = path('M-50,-12 L46,-12 L66,0 L46,12 L-50,12Z', c[2], o=0.7, more=' filter="url(#b3)"')
    s += (
        path('M-46,-8 L42,-8 L62,0 L42,8 L-46,8Z', c[3], INK, 4)
        + path('M-46,-6 L42,-6 L60,0 L-46,0Z', c[4])
        + path('M-42,0 L52,0', line=c[1], w=2.4)
    )
    s += (
        path('M-52,-19 L-44,-17 L-44,17 L-52,19 L-58,0Z', '#c0934f', INK, 3.5)
        + path('M-78,-5 L-56,-5 L-56,5 L-78,5Z', '#7e241b', INK, 3.5)
        + disc(-82, 0, 6.5, '#ebcf97', line=INK, w=3)
    )
    return s


def arrow(t, f, c):
    v = 2.2 * sin(2 * pi * f / 6)
    s = ''.join(path(f'M{-135-8*((f+i)%3)},{y} L-60,{y}', line=c[3], w=2.2, o=0.5) for i, y in enumerate((-9, 0, 9)))
    s += path('M-118,0 L0,0', line=INK, w=7) + path('M-118,0 L0,0', line=c[2], w=3.4)
    s += path(f'M-122,0 L-132,{-10+v} L-104,{-9+v} L-94,0 L-104,{9+v} L-132,{10+v}Z', '#ad3628', INK, 2.6) + path(
        'M-8,-7 L15,0 L-8,7 L-3,0Z', '#cfc9b8', INK, 2.6
    )
    return s


def spears(t, f, c):
    r, s = random.Random(4), ''
    for i in range(9):
        x = -110 + i * 34 + r.uniform(-9, 9)
        d = r.uniform(0, 0.28)
        hit = d + 0.24
        q = span(t, d, hit)
        L = r.uniform(150, 185)
        if q <= 0:
            continue
        fall = (1 - q) * 330
        shake = 5 * sin(f * 2.6 + i) * (1 - span(t, hit, hit + 0.28)) if q == 1 else 0
        o = 1 - span(t, 0.82, 1)
        b = ''
        if q < 1:
            b += path(f'M0,{-L-90} L0,{-L}', line=c[3], w=5, o=0.5)
        b += path(f'M0,{-L} L0,-20', line=INK, w=9) + path(f'M0,{-L} L0,-20', line=c[1], w=4.6)
        b += path('M0,-44 C-12,-54 -13,-66 -9,-76 C-4,-70 4,-70 9,-76 C13,-66 12,-54 0,-44Z', c[2], INK, 2.8)
        b += path(
            'M0,20 L-8,-14 L-4,-40 L4,-40 L8,-14Z' if q < 1 else 'M-8,-6 L-8,-14 L-4,-40 L4,-40 L8,-14 L8,-6Z',
            c[3],
            INK,
            3,
        )
        s += group(b, f'translate({x - fall*.42:.1f} {-fall:.1f}) rotate({-23+shake:.1f})', o)
        g = span(t, hit, hit + 0.3)
        if 0 < g < 1:
            s += cloud(
                [
                    (x - 16 - 12 * g, -3, 10 * (1 - g) + 2),
                    (x + 14 + 12 * g, -4, 12 * (1 - g) + 2),
                    (x, -9 - 8 * g, 10 * (1 - g) + 2),
                ],
                '#a08a66',
                '#c9b68e',
                '#e8dab8',
                1 - g,
            )
    return s


def flash(t, f, c):
    k = (0.55, 1, 0.92, 0.7, 0.5, 0.3)[f]
    o = (1, 1, 1, 0.85, 0.6, 0.3)[f]
    r = random.Random(6)
    s = disc(0, 0, 72 * k, c[2], 0.6 * o, more=' filter="url(#b)"')

    def star(n, R, q, tw):
        return poly(
            [
                (
                    cos(pi * i / n + tw) * (R * (r.uniform(0.8, 1.12) if i % 2 == 0 else q)),
                    sin(pi * i / n + tw) * (R * (1 if i % 2 == 0 else q)),
                )
                for i in range(2 * n)
            ]
        )

    hollow = f >= 3
    if not hollow:
        s += (
            path(star(9, 88 * k, 0.36, 0.2), c[1], INK, 4.5, o)
            + path(star(9, 68 * k, 0.36, 0.2), c[3], o=o)
            + path(star(7, 42 * k, 0.45, 0.5), c[4], o=o)
        )
    for i in range(10):
        a = 2 * pi * i / 10 + 0.3
        a0, a1 = (28 + 13 * f, 52 + 10 * f) if hollow else (70 * k, 90 * k)
        s += path(
            strip([(cos(a) * a0, sin(a) * a0), (cos(a) * a1, sin(a) * a1)], 12 * k + 5, 0.1),
            c[3] if i % 2 else c[2],
            o=o,
        )
    return s + (
        path(
            f'M{-60*k:.0f},{46*k:.0f} C{-18*k:.0f},{10*k:.0f} {24*k:.0f},{-22*k:.0f}'
            f' {66*k:.0f},{-50*k:.0f} C{30*k:.0f},{-10*k:.0f} {-10*k:.0f},{22*k:.0f}'
            f' {-60*k:.0f},{46*k:.0f}Z',
            c[4],
            o=o,
        )
        if f < 4
        else ''
    )


def barrel(t, f, c):
    a = 360 * f / 8
    s = disc(2, 0, 46, INK, 0.3, ry=7)
    b = (
        disc(-13, -14, 42, c[1], line=INK, w=5)
        + disc(-7, -7, 42, c[2])
        + disc(-10, -11, 42, 'none', line='#86632f', w=6)
    )
    e = (
        disc(0, 0, 42, c[3], line=INK, w=5)
        + path('M-38,-12 H38 M-41,4 H41 M-36,20 H36', line=c[1], w=3.6)
        + disc(0, 0, 38, 'none', line='#c0934f', w=6.5)
        + disc(0, 0, 34, 'none', line=INK, w=2.4)
    )
    e += inked('M-10,-31 L10,31', c[2], 9) + disc(0, 0, 6, INK)
    return s + group(b + group(e, f'rotate({a:.0f})'), 'translate(2 -46)')


def links(pts, f, c, hot, o):
    s = path(line(pts), line=c[4], w=20, o=0.5 * hot * o, more=' filter="url(#b3)"') if hot > 0.05 else ''
    for i in range(len(pts) - 1):
        (ax, ay), (bx, by) = pts[i], pts[i + 1]
        L = math.hypot(bx - ax, by - ay) * 0.5 + 5
        h = 7.5 if i % 2 else 3
        col = c[3] if (i + f) % 5 == 0 else c[2]
        s += group(
            f'<ellipse rx="{L:.1f}" ry="{h}" fill="none" stroke="{INK}" stroke-width="9.5"/><ellipse'
            f' rx="{L:.1f}" ry="{h}" fill="none" stroke="{col}" stroke-width="4.6"/>',
            f'translate({(ax+bx)/2:.1f} {(ay+by)/2:.1f}) rotate({math.degrees(math.atan2(by-ay, bx-ax)):.0f})',
            o,
        )
    return s


def stave(t, f, c):
    return at(
        path('M-44,-8 Q0,-20 40,-10 L48,-2 L38,0 L46,8 Q0,-2 -40,10 L-48,2Z', c[2 + f % 2], INK, 4)
        + path('M-20,-14 V4', line='#86632f', w=7),
        turn=f * 53,
    )


def jar(t, f, c):
    s = path('M-24,-92 L-20,-76 C-62,-66 -60,-14 -28,0 L28,0 C60,-14 62,-66 20,-76 L24,-92Z', c[2], INK, 5) + path(
        'M8,-70 C40,-62 46,-32 30,-14 C34,-36 28,-56 8,-70Z', c[3]
    )
    s += path('M-48,-50 Q0,-38 48,-50 M-47,-34 Q0,-22 47,-34', line=c[1], w=4) + path(
        'M-30,-98 H30 L26,-86 H-26Z', '#ad3628', INK, 4
    )
    return disc(0, 0, 52, INK, 0.3, ry=11) + at(s + at(blaze(t, f, FLAME), 0, -98, 0.3), turn=4 * sin(2 * pi * t))


def crescent(c, R, thick, o=1):
    shape = lambda k: poly(
        arc(R, -1.25, 1.25)
        + [(x - thick * k * cos((i / 16 - 0.5) * pi), y) for i, (x, y) in enumerate(arc(R, 1.25, -1.25))]
    )
    return group(
        path(shape(1.25), c[2], o=0.7, more=' filter="url(#b3)"')
        + path(shape(1), c[2], c[0], 3)
        + path(shape(0.7), c[3])
        + path(shape(0.35), c[4]),
        f'translate({-R*.8:.0f} 0)',
        o,
    )


def wave(t, f, c):
    r = random.Random(f)
    return (
        glow(-20, 0, 70, c[3], 0.5, 190)
        + ''.join(
            path(strip([(-30, y), (-r.uniform(150, 260), y)], 9, 0.05), c[4], o=0.8) for y in range(-150, 151, 50)
        )
        + crescent(c, 210, 74)
    )


def wake(t, f, c):
    return crescent(c, 180 + 12 * sin(2 * pi * t), 26, 0.6)


def slash(t, f, c):
    k, o = (0.6, 1, 1.08, 1.12, 1.15)[f], (1, 1, 0.8, 0.5, 0.2)[f]
    return at(crescent(c, 170, (26, 52, 34, 16, 8)[f], o), k=k) + (
        at(flash(0, f - 1, ['#9a4a1c', '#e08a2c', '#ffcf5e', '#fff2b8', '#ffffff']), 16, 0, 0.8) if 0 < f < 4 else ''
    )


def wheeling(t, f, c):
    """A sword that lies flat and points away from a hub 90 behind the pivot; the frames go once round."""
    trail = ''.join(
        path(strip(arc(R, 0, -1.25), w, 0.03), col, o=o)
        for R, w, col, o in ((160, 70, c[2], 0.45), (196, 16, c[3], 0.9), (150, 7, c[4], 0.8))
    )
    return group(
        at(trail, -90) + group(blade(c), 'translate(50 0) scale(1 1.6)'), f'scale(1 .48) rotate({360*t - 90:.1f})'
    )


def barrier(t, f, c):
    s = disc(0, 0, 200, INK, 0.25, ry=44)
    for i, (x, y) in enumerate(((-105, -26), (-35, -10), (35, 6), (105, 22))):
        for d, h in ((-1, 130), (1, 165)):
            s += at(
                inked(f'M0,0 V{-h}', c[2 + (d > 0)], 14) + path(f'M-10,{-h} L0,{-h-46} L10,{-h}Z', c[4], INK, 4),
                x - d * 52,
                y,
                turn=d * 40,
            )
        if i == 0:
            s += inked('M-140,-96 L140,-32', c[1], 20)
        s += path(f'M{x-9},{y-70} l18,14 m0,-14 l-18,14', line='#ad3628', w=6)
    return s


def caltrops(t, f, c):
    """Strewn over the ground, lower than a man's knee. Each lies on three points; the fourth stands up."""
    r, s = random.Random(3), ''
    for i in range(16):
        angle, far = i * 2.4, (i / 15) ** 0.5
        x, y = 178 * far * cos(angle) + r.uniform(-9, 9), 50 * far * sin(angle) + r.uniform(-4, 4)
        points = ''.join(
            path(f'M{-up * .2:.1f},{across * .2:.1f} L{across},{up} L{up * .2:.1f},{-across * .2:.1f}Z', col, INK, 3)
            for across, up, col in ((-27, 10, c[2]), (27, 8, c[1]), (0, -32, c[4]), (7, 19, c[3]))
        )
        s += at(disc(0, 9, 28, INK, 0.3, ry=8) + points, x, y, 1 + y / 160, r.uniform(-14, 14))
    return s


# A horse's gallop, heavier: the angles of thigh, shank and hoof at four moments, 0 straight down, ahead negative.
FORE = (-50, -36, 8), (-26, -24, 0), (26, 52, 70), (4, 84, 110)
HIND = (26, 52, 80), (-14, 10, 50), (-46, -14, -6), (-12, 22, 6)


def hoofed(x, y, t, gait, col):
    """A galloping leg below its hip: all of one outline, with a dark hoof."""
    k = t % 1 * len(gait)
    now, later = gait[int(k)], gait[(int(k) + 1) % len(gait)]
    thigh, shank, hoof = (radians(p + (q - p) * (1 - cos(pi * (k % 1))) / 2) for p, q in zip(now, later))
    hip, knee = (x, y), (x - 50 * sin(thigh), y + 50 * cos(thigh))
    foot = knee[0] - 42 * sin(shank), knee[1] + 42 * cos(shank)
    parts = (strip([hip, knee], 58, 0.38), strip([knee, foot], 21, 0.7))
    s = ''.join(path(d, INK, INK, 5) for d in parts) + disc(*knee, 13, INK)
    s += ''.join(path(d, col) for d in parts) + disc(*knee, 10.5, col)
    return s + at(path('M-8,-5 L8,-5 L14,12 L-9,12Z', INK, INK, 3), *foot, turn=degrees(hoof))


def ox(t, f, c):
    a = 2 * pi * t
    s = hoofed(-60, -100, t + 0.12, HIND, c[1]) + hoofed(70, -98, t + 0.15, FORE, c[1])
    s += inked(f'M-104,-136 Q-140,{-140 + 10*sin(a):.0f} -156,-168', c[1], 6)
    s += at(blaze(t, f, FLAME), -156, -162, 0.42, -40)
    s += hoofed(-74, -98, t, HIND, c[2]) + hoofed(58, -96, t, FORE, c[2])
    s += path(
        'M-108,-128 C-100,-160 -40,-152 10,-158 C40,-186 84,-172 98,-140 L108,-88 C70,-58 20,-66'
        ' -10,-68 C-60,-60 -116,-74 -108,-128Z',
        c[2],
        INK,
        5,
    )
    s += path(f'M-62,-156 L26,-164 L{22 - 6*sin(a):.0f},-80 Q-24,-68 {-70 - 6*sin(a):.0f},-82Z', '#ad3628', INK, 4)
    s += path('M-52,-112 q12,-26 24,0 t24,0 t14,-14', line='#ebcf97', w=6)
    head = (
        path('M-22,-30 C4,-44 30,-30 40,-6 L58,26 C58,44 34,48 22,40 C-6,34 -34,6 -22,-30Z', c[2], INK, 5)
        + path('M34,16 L56,22 C58,42 36,46 24,38Z', c[3])
        + disc(20, -6, 5.5, '#ffe07a', line=INK, w=2.5)
    )
    head += ''.join(
        path(f'M{x},-26 C{x+8},-62 {x+44},-66 {x+78},-62 C{x+46},-52 {x+28},-46 {x+18},-22Z', col, INK, 4)
        for x, col in ((8, c[3]), (-14, c[4]))
    )
    s += at(head, 112, -116, turn=8 + 5 * sin(a))
    return disc(0, 0, 130, INK, 0.25, ry=18) + at(dust(t, f, ['', *DUST]), -130, 0, 0.9) + at(s, 0, -9 - 5 * sin(a))


def sparks(t, f, c):
    k = out(t)
    s = disc(0, 0, 300 * k, 'none', 1 - t, c[3], 12, 300 * k * FLAT)
    return s + ''.join(
        path(
            strip([(cos(a) * 260 * k, sin(a) * 200 * k), (cos(a) * 260 * k * t, sin(a) * 200 * k * t)], 13, 0.1),
            c[4 - i % 2],
            o=1.2 - t,
        )
        for i, a in enumerate(-pi * (i + 0.5) / 9 for i in range(9))
    )


EARTH = '#4a3a28', '#6d5638', '#957b51'


def clods(f, wide=30):
    """Earth that breaks open round something; it flies up in the first frames."""
    r, s = random.Random(4), path(f'M{-wide},2 Q{-wide*.4:.0f},-9 0,-7 T{wide},2 Q0,11 {-wide},2Z', EARTH[0], INK, 3)
    for i in range(7):
        x, z = r.uniform(-1, 1) * wide, r.uniform(5, 11)
        y = -3 - (0, 26, 44, 0, 0)[f] * r.random()
        a = r.uniform(0, 6)
        s += path(
            poly(
                [
                    (x + cos(a + u) * z * k, y + sin(a + u) * z * 0.8 * k)
                    for u, k in ((0, 1), (1.3, 0.8), (2.6, 1.1), (4, 0.7), (5, 1))
                ]
            ),
            EARTH[1 + i % 2],
            INK,
            2.6,
        )
    return s


def shaft(f, top):
    """Rises in four frames; the fifth is half sunk."""
    h = (90, 230, 340, 310, 150)[f]
    s = inked(f'M0,0 V{-h+50}', '#6e3a22', 6) + ''.join(
        path(f'M-3,{-y} h6', line='#c89f5e', w=4) for y in range(40, h - 90, 60)
    )
    return s + at(top, 0, -h) + clods(f)


TASSEL = path('M0,62 C-14,74 -17,92 -10,108 C-5,96 5,96 10,108 C17,92 14,74 0,62Z', '#ad3628', INK, 3)


def spear(t, f, c):
    return shaft(
        f, TASSEL + path('M0,-4 L-12,40 L-5,66 L5,66 L12,40Z', c[3], INK, 3.5) + path('M0,2 L9,40 L2,62Z', c[4])
    )


def dagger_axe(t, f, c):
    return shaft(
        f,
        path('M-5,18 H5 V74 H-5Z', c[2], INK, 3)
        + path('M4,26 C-26,24 -52,32 -70,50 C-46,46 -24,46 -4,50 L-3,86 L5,86 L5,44 L34,46 L36,30Z', c[3], INK, 3.5)
        + path('M0,30 C-26,29 -46,34 -58,43 C-40,38 -20,38 0,40Z', c[4])
        + at(TASSEL, 0, 28, 0.8),
    )


def fire_arrow(t, f, c):
    """Flies to the right; the pitch behind its head burns, and the flames trail."""
    s = (
        glow(-40, 0, 70, c[1], 0.5, 26)
        + flames(f * 1.4 + 3, c, [(-10, 0, -91, 190)], 8)
        + inked('M-128,0 L4,0', '#b99f74', 4)
    )
    s += path('M-130,0 L-146,-12 L-116,-10 L-104,0 L-116,10 L-146,12Z', '#ad3628', INK, 3) + path(
        'M0,-8 L28,0 L0,8 L6,0Z', '#cfc9b8', INK, 3
    )
    s += flames(f * 1.4, c, [(-4, -6, -70, 66), (-10, -3, -84, 132), (-4, 5, -102, 86)], 9)
    r = random.Random(2)
    for i in range(6):
        q = (t + r.random()) % 1
        s += disc(-60 - 150 * q, r.uniform(-16, 16) * (0.4 + q), 5 * (1 - q) + 1, c[3], 1 - q)
    return s + disc(-4, 0, 10, c[3], line=c[1], w=3) + disc(-3, 0, 5, c[4])


def torch(t, f, c):
    """Thrown to the right, end over end; its flames stream behind."""
    a = 2 * pi * t
    x, y = cos(a) * 62, sin(a) * 62
    handle = (
        path('M-66,-7 L44,-12 L44,12 L-66,7Z', '#8a5a34', INK, 4.5)
        + path('M-50,-1 L30,-4', line='#c08a52', w=4)
        + path('M34,-17 L70,-20 C82,-10 82,10 70,20 L34,17Z', '#5e4424', INK, 4.5)
        + path('M44,-17 L52,18 M58,-19 L66,19', line='#c89f5e', w=4)
    )
    s = glow(x - 50, y, 95, c[1], 0.5, 60)
    s += flames(
        f * 1.3,
        c,
        [(round(x), round(y - 14), -70, 120), (round(x - 6), round(y), -88, 215), (round(x), round(y + 12), -106, 140)],
        24,
    )
    s += at(handle, turn=360 * t) + flames(
        f * 1.3 + 2, c, [(round(x + 10), round(y - 4), -62, 74), (round(x + 12), round(y + 8), -100, 90)], 19
    )
    return s + disc(x + 8, y, 13, c[3]) + disc(x + 10, y, 7, c[4])


def drum(t, f, c):
    """The great drum on its stand, and the drummer behind it: left, right, left, right."""
    beat = (t * 2) % 1
    hit = (1 - beat) ** 2
    left = f < 4
    s = disc(10, 0, 190, INK, 0.25, ry=26)

    def arm(x, d, up):
        hand = (x + d * (30 + 14 * up), -238 - 74 * up + 16 * (1 - up))
        tip = (hand[0] - d * 46, hand[1] - 16 * up + 34 * (1 - up))
        return (
            inked(line([(x, -250), (x + d * 34, -222 - 30 * up), hand]), '#ad3628', 17)
            + inked(line([hand, tip]), '#c08a52', 6)
            + disc(*tip, 9, '#ebcf97', line=INK, w=3)
            + disc(*hand, 8, '#e0b184', line=INK, w=3)
        )

    s += (
        path('M-34,-130 L-30,-262 H30 L34,-130Z', '#ad3628', INK, 5)
        + path('M-22,-262 L6,-214 M22,-262 L0,-226', line=c[3], w=7)
        + path('M-32,-190 H32 V-176 H-32Z', c[0], INK, 3)
    )
    s += (
        disc(0, -286, 25, '#e0b184', line=INK, w=4, ry=28)
        + path('M-26,-290 C-26,-326 26,-326 26,-290 C10,-302 -10,-302 -26,-290Z', INK)
        + disc(0, -320, 10, INK)
        + path('M-28,-296 L28,-296', line='#ad3628', w=7)
        + path('M-12,-286 h8 M4,-286 h8 M-7,-270 q7,7 14,0', line=INK, w=3.4)
    )
    s += inked('M-100,0 L-62,-110 M100,0 L62,-110 M-84,-42 H84', c[1], 13)
    body = (
        path('M-112,-58 C-60,-78 60,-78 112,-58 V46 C60,68 -60,68 -112,46Z', '#ad3628', INK, 6)
        + path('M-100,-2 C-50,18 50,18 100,-2', line=c[3], w=6)
        + path('M-60,6 q14,-26 28,0 t28,0 t28,0 t28,0', line=c[3], w=5)
    )
    body += (
        ''.join(disc(x, 34 - abs(x) * 0.07, 5, c[3], line=INK, w=2.4) for x in range(-96, 97, 24))
        + disc(0, -60, 112, '#f0e2c0', line=INK, w=6, ry=30)
        + disc(0, -60, 92, 'none', line=c[3], w=4, ry=22)
        + disc(-24 if left else 24, -60, 12 + 30 * beat, 'none', 1 - beat, '#8a5a34', 4, 4 + 8 * beat)
    )
    s += (
        at(body, 0, -134 + 5 * hit, 1)
        + arm(-28, -1, 1 - hit if left else 1 - beat * 0.4)
        + arm(28, 1, 1 - beat * 0.4 if left else 1 - hit)
    )
    return (
        ''.join(
            path(
                line([(d * x, y - 180) for x, y in arc(150 + 130 * q, -0.55, 0.55)]),
                line=c[4],
                w=12 * (1 - q) + 2,
                o=1 - q,
            )
            for d in (-1, 1)
            for q in (beat / 2, beat / 2 + 0.5)
        )
        + s
    )


def thicket(t, f, c):
    """Bushes that hide men."""
    r, s = random.Random(11), disc(0, 0, 120, INK, 0.25, ry=16)
    for x, y, k in ((-70, -30, 44), (64, -34, 46), (-6, -58, 56), (-36, -14, 36), (34, -12, 38)):
        leaf = [
            (x + cos(a) * k * (1 if i % 2 else 0.82), y + sin(a) * k * (0.9 if i % 2 else 0.72))
            for i, a in enumerate(2 * pi * i / 22 for i in range(22))
        ]
        s += path(poly(leaf), c[1], INK, 4.5) + path(
            poly([(x + (px - x) * 0.7 - 5, y + (py - y) * 0.66 - 8) for px, py in leaf]), c[2]
        )
        s += ''.join(
            path(f'M{x + r.uniform(-.6, .5)*k:.0f},{y + r.uniform(-.6, .4)*k:.0f} q6,-9 13,-2', line=c[3], w=3.4)
            for _ in range(5)
        )
    return s


def standard(t, f, c):
    """A war banner with tails, in the wind."""
    wave = lambda x, y: (x, y + 9 * sin(2 * pi * (x / 110 - t)) * min(1, x / 60))
    top, low = [wave(x, -330) for x in range(4, 150, 9)], [wave(x, -232 - x * 0.1) for x in range(4, 150, 9)]
    s = (
        disc(0, 0, 16, INK, 0.3, ry=5)
        + inked('M0,0 V-346', '#6e3a22', 6)
        + path('M0,-384 L-9,-362 L0,-346 L9,-362Z', '#c89f5e', INK, 3.5)
    )
    tails = [wave(176, -322), wave(150, -300), wave(182, -284), wave(150, -264), wave(172, -246)]
    s += path(poly(top + tails + low[::-1]), c[2], INK, 4.5) + path(
        line([(x, y + 10) for x, y in top]) + line([(x, y - 10) for x, y in low]), line=c[3], w=4
    )
    x, y = wave(74, -286)
    return s + disc(x, y, 25, c[3], line=INK, w=3) + disc(x, y, 17, 'none', line=c[2], w=4) + disc(x, y, 6, c[2])


def dart(t, f, c):
    """An arrow so swift that it draws a streak of light."""
    s = ''.join(
        path(strip([(-20 - i * 36, 2.5 * sin(i * 1.3 - 2 * pi * t)) for i in range(9)], w, 0.02), col, o=o)
        for w, col, o in ((30, c[2], 0.4), (17, c[3], 0.7), (7, c[4], 0.95))
    )
    s += (
        inked('M-124,0 L0,0', c[1], 4)
        + path('M-126,0 L-142,-13 L-110,-11 L-98,0 L-110,11 L-142,13Z', '#ad3628', INK, 3.2)
        + path('M-6,-11 L32,0 L-6,11 L3,0Z', '#e4dfd0', INK, 3.4)
    )
    return s + path(strip([(34, 0), (-30, -26)], 6, 0.05) + strip([(34, 0), (-30, 26)], 6, 0.05), c[4], o=0.8)
