"""What scenes are painted with: light, grounds, rooms."""

from canvas import H, W, X, grad, rect
from common import C, Chance, mix, n, nearest
from things import ridge, shape, stroke


def disc(x, y, r, c, opacity=1):
    return (
        f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(r)}" fill="{c}"'
        + (f' fill-opacity="{opacity}"' if opacity < 1 else '')
        + '/>'
    )


def at(x, y, k, s, flip=False):
    return f'<g transform="translate({n(x)} {n(y)}) scale({n(-k if flip else k, 3)} {n(k, 3)})">{s}</g>'


def shade(x, y, rx, ry=None, opacity=0.35):
    return (
        f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{n(rx)}" ry="{n(rx * 0.13 if ry is None else ry)}"'
        f' fill="#1A100A" fill-opacity="{opacity}"/>'
    )


def hills(seed, y, amp, step, top, bot, *, foot=H, env=None, ink='#23352F', alpha=0.45, width=2.6):
    """A chain of hills with brush strokes down the slopes."""
    r = ridge(seed, y, amp, step, W, foot, env=env)
    q = Chance(seed + 1)
    c = ink
    a = alpha
    w = width
    d = ''
    for i, p in enumerate(r.pts):
        if i % 5 == 3:
            for j in range(3):
                d += (
                    f'M{n(p[0] + 6 + j * 9)} {n(p[1] + 8 + j * 14)}'
                    f'q{n(q.between(2, 10))} {n(amp * 0.12)} {n(q.between(-6, 14))} {n(amp * q.between(0.2, 0.34))}'
                )
    return (
        f'<path d="{r.d}" fill="{grad((0, top), (1, bot))}"/>' + stroke(r.top, w, c, a) + stroke(d, w * 0.7, c, a * 0.6)
    )


def grass(seed, k, y0, y1, c='#5F6E3C', opacity=0.6):
    q = Chance(seed)
    d = ''
    for i in range(k):
        t = q() ** 1.3
        y = y0 + t * (y1 - y0)
        z = 0.4 + t * 1.1
        x = q.between(0, W)
        d += (
            f'M{n(x)} {n(y)}q{n(-3 * z)} {n(-9 * z)} {n(-8 * z)} {n(-13 * z)}M{n(x)} {n(y)}'
            f'q{n(z)} {n(-11 * z)} {n(3 * z)} {n(-17 * z)}M{n(x)} {n(y)}'
            f'q{n(4 * z)} {n(-8 * z)} {n(10 * z)} {n(-11 * z)}'
        )
    return stroke(d, 2.2, c, opacity)


def birds(l, c='#4A3A2E', k=1):
    return ''.join(
        stroke(
            f'M{x - 13 * k} {n(y - 5 * k)}q{n(8 * k)} {-3 * k} {13 * k} {n(5 * k)}'
            f'q{n(5 * k)} {-9 * k} {n(14 * k)} {-7 * k}',
            3 * k,
            c,
            0.85,
        )
        for x, y in l
    )


def stars(seed, k, y):
    q = Chance(seed)
    return ''.join(
        disc(q.between(0, W), q() ** 1.3 * y, q.between(1, 2.8), '#FFF3D0', q.between(0.4, 1)) for _ in range(k)
    )


def window_(x, y, w, h, c='#E8C98A', opacity=1):
    """A room: wall, windows, beams, floor. l: colours from dark to light."""
    d = ''
    for i in range(1, 6):
        d += f'M{n(x + w * i / 6)} {y}V{y + h}'
    for i in range(1, nearest(h / w * 6)):
        d += f'M{x} {n(y + i * w / 6)}H{x + w}'
    return (
        rect(x, y, w, h, c, opacity)
        + stroke(d, 3, '#2A1710')
        + f'<rect x="{x}" y="{y}" width="{w}" height="{h}" fill="none" stroke="#2A1710" stroke-width="10"/>'
        + f'<rect x="{x}" y="{y}" width="{w}" height="{h}" fill="none" stroke="#6E3A26" stroke-width="4"/>'
    )


def room(*, y=740, back=None, floor=None, beam='#2A1710', windows=None):
    back = back or ('#3A2019', '#5A3326')
    floor = floor or ('#4A2A1E', '#21130E')
    d = ''
    for i in range(-14, 15):
        d += f'M{X + i * 110} {y}L{X + i * 330} {H}'
    for t in (0.1, 0.27, 0.55):
        d += f'M0 {n(y + (H - y) * t)}H{W}'
    s = (
        rect(0, 0, W, y, grad((0, back[0]), (1, back[1])))
        + ''.join(window_(x, yy, w, h, c) for x, yy, w, h, c in windows or [])
        + rect(0, y, W, H - y, grad((0, floor[0]), (1, floor[1])))
        + stroke(d, 2, '#120A07', 0.55)
        + rect(0, y - 14, W, 16, beam)
        + stroke(f'M0 {y - 14}H{W}', 2, C.bronze1, 0.6)
    )
    return s


def beams(y=92, c='#3A1D14'):
    d = ''
    e = ''
    for x in range(-24, W, 120):  # half a diamond at the edge, where a room goes on mirrored
        d += f'M{x} {n(y * 0.5)}l24 -20 24 20 -24 20z'
        e += f'M{x + 66} {n(y * 0.5 - 12)}h32v24h-22v-12h10'
    return (
        rect(0, 0, W, y, c)
        + stroke(d, 3, '#4F8A78', 0.8)
        + stroke(e, 3, C.bronze2, 0.75)
        + rect(0, y, W, 12, '#1A0E0A')
        + stroke(f'M0 {y}H{W}', 3, C.bronze2, 0.8)
    )


def drape(x, y, w, h, c='#8E2F22', left=True):
    s = 1 if left else -1
    a = x
    d = mix(c, '#120C0A', 0.35)
    return (
        shape(
            f'M{a} {y}H{a + s * w}Q{n(a + s * w * 0.8)} {n(y + h * 0.45)} {n(a + s * w * 0.28)}'
            f' {n(y + h * 0.62, 2)}Q{n(a + s * w * 0.36)} {n(y + h * 0.8)} {n(a + s * w * 0.3)} {y + h}H{a}Z',
            c,
            3,
        )
        + stroke(
            f'M{n(a + s * w * 0.75)} {y}Q{n(a + s * w * 0.55)} {n(y + h * 0.4)} {n(a + s * w * 0.22)}'
            f' {n(y + h * 0.6)}M{n(a + s * w * 0.45)} {y}Q{n(a + s * w * 0.36)} {n(y + h * 0.35)}'
            f' {n(a + s * w * 0.14)} {n(y + h * 0.58, 2)}M{n(a + s * w * 0.12)} {n(y + h * 0.66, 2)}V{y + h}'
            f'M{n(a + s * w * 0.22)} {n(y + h * 0.66, 2)}V{y + h}',
            3,
            d,
        )
        + shape(
            f'M{a} {n(y + h * 0.59, 2)}L{n(a + s * w * 0.3)} {n(y + h * 0.6)}V{n(y + h * 0.65)}H{a}Z', C.bronze2, 2.4
        )
    )


def mat(x, y, w):
    return shape(
        f'M{n(x - w / 2, 2)} {y}L{n(x - w / 2 + 14, 2)} {y - 14}H{n(x + w / 2 - 14, 2)}' f'L{n(x + w / 2, 2)} {y}Z',
        '#B98F4E',
        2,
    ) + stroke(f'M{n(x - w / 2 + 8, 2)} {y - 4}H{n(x + w / 2 - 8, 2)}', 2, '#7E241B')


def rack(x, y, w, k=6):
    s = stroke(
        f'M{x} {y}V{y - 210}M{x + w} {y}V{y - 210}M{x - 12} {y - 90}H{x + w + 12}M{x - 12} {y - 180}' f'H{x + w + 12}',
        11,
    ) + stroke(
        f'M{x} {y}V{y - 210}M{x + w} {y}V{y - 210}M{x - 12} {y - 90}H{x + w + 12}M{x - 12} {y - 180}' f'H{x + w + 12}',
        6,
        '#7A4A2E',
    )
    for i in range(k):
        a = x + w * (i + 0.5) / k
        s += (
            stroke(f'M{n(a, 3)} {y}V{y - 290}', 6)
            + stroke(f'M{n(a, 3)} {y}V{y - 290}', 3, '#A5713F')
            + (
                shape(f'M{n(a - 7, 3)} {y - 288}L{n(a, 3)} {y - 340}L{n(a + 7, 3)} {y - 288}Z', '#C9CDBE', 2)
                + shape(f'M{n(a - 9, 3)} {y - 286}h18l-4 26h-10z', C.cinnabar, 1.6)
                if i % 2
                else shape(
                    f'M{n(a - 5, 3)} {y - 292}L{n(a, 3)} {y - 326}L{n(a + 5, 3)} {y - 292}ZM{n(a + 4, 3)} {y - 288}'
                    f'Q{n(a + 30, 3)} {y - 292} {n(a + 44, 3)} {y - 278}'
                    f'Q{n(a + 24, 3)} {y - 274} {n(a + 4, 3)} {y - 272}Z',
                    '#C9CDBE',
                    2,
                )
            )
        )
    return s


def waves(y, h, w, c, line, off=0):
    d = f'M{-w + off} {H}V{y}'
    e = ''
    x = -w + off
    while x < W + w:
        d += (
            f'C{n(x + w * 0.32)} {n(y - h * 0.05)} {n(x + w * 0.4)} {n(y - h)} {n(x + w * 0.78)}'
            f' {n(y - h * 0.92)}C{n(x + w * 1.04)} {n(y - h * 0.84)} {n(x + w)} {n(y - h * 0.42)}'
            f' {n(x + w * 0.82)} {n(y - h * 0.5)}C{n(x + w * 0.84)} {n(y - h * 0.16)} {n(x + w * 0.92)} {n(y)}'
            f' {n(x + w)} {y}'
        )
        e += (
            f'M{n(x + w * 0.14)} {n(y + h * 0.24)}C{n(x + w * 0.42)} {n(y + h * 0.12)} {n(x + w * 0.46)}'
            f' {n(y - h * 0.74)} {n(x + w * 0.76)} {n(y - h * 0.74)}M{n(x + w * 0.3)} {n(y + h * 0.3)}'
            f'C{n(x + w * 0.52)} {n(y + h * 0.16)} {n(x + w * 0.54)} {n(y - h * 0.5)} {n(x + w * 0.74)}'
            f' {n(y - h * 0.56)}M{n(x + w * 0.86)} {n(y + h * 0.2)}q{n(w * 0.12)} {n(h * 0.1)} {n(w * 0.24)} 0'
        )
        x += w
    return shape(d + f'V{H}Z', c, 3, '#1E3A46') + stroke(e, 3.4, line, 0.8)
