"""What scenes are made of: buildings, hills, trees, things. Everything is a string of SVG."""
from types import SimpleNamespace

from common import C, Chance, mix, n, nearest, smooth


INK = '#2A1E18'


def stroke(p, w=2, c=INK, opacity=1):
    return (
        f'<path d="{p}" fill="none" stroke="{c}" stroke-width="{n(w, 2)}" stroke-linecap="round"'
        + ' stroke-linejoin="round"'
        + (f' stroke-opacity="{opacity}"' if opacity < 1 else '')
        + '/>'
    )


def shape(p, c, w=2, s=INK):
    return (
        f'<path d="{p}" fill="{c}"'
        + (f' stroke="{s}" stroke-width="{n(w, 2)}" stroke-linejoin="round"' if w else '')
        + '/>'
    )


def roof(x, y, width, height, colour='#3E4A48', line=2):
    """Hipped, with lifted eaves; (x, y) is the middle of the eaves."""
    eave, top, lift = width / 2, width * 0.2, height * 0.16
    tiles = max(2, nearest(width / 22))
    rows = ''.join(
        f'M{n(x + i * top / tiles * 0.95)} {n(y - height * 0.93)}Q{n(x + i * eave / tiles * 0.48)}'
        f' {n(y - height * 0.35)} {n(x + i * eave / tiles * 0.78)} {n(y - height * 0.03)}'
        for i in range(-tiles, tiles + 1)
    )
    return (
        shape(
            f'M{n(x - eave)} {n(y - lift)}Q{n(x - eave * 0.62)} {n(y - height * 0.3)} {n(x - top)} {n(y - height)}'
            f'H{n(x + top)}Q{n(x + eave * 0.62)} {n(y - height * 0.3)} {n(x + eave)} {n(y - lift)}'
            f'Q{n(x + eave * 0.7)} {n(y + height * 0.06)} {n(x + eave * 0.45)} {n(y + height * 0.07)}'
            f'H{n(x - eave * 0.45)}Q{n(x - eave * 0.7)} {n(y + height * 0.06)} {n(x - eave)} {n(y - lift)}Z',
            colour,
            line,
        )
        + stroke(rows, line * 0.45, mix(colour, '#FFFFFF', 0.28), 0.8)
        + shape(
            f'M{n(x - top - height * 0.1)} {n(y - height - height * 0.16)}H{n(x + top + height * 0.1)}'
            f'V{n(y - height + height * 0.05)}H{n(x - top - height * 0.1)}Z',
            mix(colour, '#000000', 0.25),
            line * 0.8,
        )
    )


def hall(x, y, width, height, *, line=2, posts='#A8442F', columns=4, lit='#E9D3A2', tiles='#3E4A48'):
    """Pillars under a roof; y: the floor."""
    left, right = x - width * 0.74 / 2, x + width * 0.74 / 2
    pillars = ''.join(
        f'M{n(left + width * 0.74 * i / columns)} {n(y - height * 0.45)}V{n(y)}' for i in range(columns + 1)
    )
    return (
        shape(f'M{n(left)} {n(y - height * 0.45)}H{n(right)}V{n(y)}H{n(left)}Z', lit, line)
        + stroke(pillars, max(1.2, width * 0.035), posts)
        + f'<path d="M{n(left)} {n(y - height * 0.43)}H{n(right)}" stroke="{C.jade_dark}"'
        + f' stroke-width="{n(height * 0.07)}"/>'
        + roof(x, y - height * 0.42, width, height * 0.55, tiles, line)
    )


def wall(x, y, width, height, *, line=2, colour='#D3B98A', merlons=None, gate=0.16):
    """Of rammed earth; y: its foot; gate: its share of the width."""
    left, right, slope = x - width / 2, x + width / 2, width * 0.04
    merlons = merlons or max(4, nearest(width / 16))
    step = width / merlons
    top = f'M{n(left - slope)} {n(y)}L{n(left)} {n(y - height)}'
    for i in range(merlons):
        start = left + i * step
        top += f'V{n(y - height - height * 0.16)}H{n(start + step * 0.58)}V{n(y - height)}H{n(start + step)}'
    seams = ''.join(f'M{n(left + 3)} {n(y - height * i / 4)}H{n(right - 3)}' for i in range(1, 4))
    drawn = shape(top + f'L{n(right + slope)} {n(y)}Z', colour, line)
    drawn += stroke(seams, line * 0.45, mix(colour, '#5A3B1E', 0.5), 0.7)
    if gate:
        half = gate * width / 2
        arch = f'M{n(x - half)} {n(y)}V{n(y - height * 0.42)}Q{n(x)} {n(y - height * 0.8)} {n(x + half)}'
        drawn += shape(arch + f' {n(y - height * 0.42)}V{n(y)}Z', '#3A2219', line)
        drawn += stroke(f'M{n(x)} {n(y)}V{n(y - height * 0.58)}', line * 0.5, C.bronze2)
    return drawn


def ridge(seed, y, amp, step, W=1920, H=1080, *, env=None):
    """A chain of mountains: its points, its line `top`, and that closed down to the foot of the picture, `d`."""
    r = Chance(seed)
    pts = [(-60, y)]
    x = -60
    while x < W + 60:
        w = step * r.between(0.6, 1.5)
        h = amp * r.between(0.25, 1) * (env(x / W) if env else 1)
        for t, k in [(0.18, 0.22), (0.36, 0.58), (0.5, 1), (0.62, 0.72), (0.82, 0.3)]:
            pts.append((x + w * t + r.between(-4, 4), y - h * k - r.between(0, amp * 0.05)))
        x += w * 0.86
    pts.append((W + 60, y))
    return SimpleNamespace(
        pts=pts, d=smooth(pts, False, 0.15) + f'L{W + 60} {H}L-60 {H}Z', top=smooth(pts, False, 0.15)
    )


def pine(x, y, s, c='#24403A'):
    return stroke(f'M{x} {y}q{n(-4 * s, 2)} {n(-30 * s)} {3 * s} {n(-62 * s, 2)}', 5 * s, '#3A261C') + ''.join(
        f'<path d="M{n(x + (a - w) * s)} {n(y + b * s)}'
        f'q{n(w * 0.3 * s)} {n(-13 * s)} {n(w * s)} {n(-14 * s)}'
        f'q{n(w * 0.8 * s)} {n(1 * s)} {n(w * s)} {n(14 * s)}'
        f'q{n(-w * s)} {n(6 * s)} {n(-w * 2 * s)} 0z" fill="{c}"/>'
        for a, b, w in [(0, -64, 24), (-15, -46, 22), (16, -40, 24), (-4, -28, 20)]
    )


def cloud(x, y, s, c='#F8EFD9', st='#C2A774', opacity=0.92):
    """Cloud in curled bands."""
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({s})" opacity="{opacity}">'
        '<path d="M-120 20C-150 20-152-8-124-10C-126-36-92-44-78-26C-70-58-24-60-14-32C4-54 44-46 42-18'
        f'C66-34 98-18 90 4C122 0 132 20 108 20Z" fill="{c}" stroke="{st}" stroke-width="3"/>'
        '<path d="M-124-10q14 0 14 12t-12 8M-78-26q14 6 8 20t-18 4M-14-32q16 8 10 24t-20 6q-6-8 2-12'
        f'M42-18q10 10 0 20t-16 0M90 4q-8 8-18 2" fill="none" stroke="{st}" stroke-width="3"'
        ' stroke-linecap="round"/></g>'
    )


def banner(x, y, h, c, t, ch='', *, width=None):
    w = width or h * 0.36
    fh = h * 0.5
    return (
        stroke(f'M{n(x)} {n(y)}V{n(y - h)}', h * 0.022 + 2, INK)
        + stroke(f'M{n(x)} {n(y)}V{n(y - h)}', h * 0.012 + 0.6, '#A5713F')
        + shape(f'M{n(x - 2)} {n(y - h)}l4 -{n(h * 0.07)} 4 {n(h * 0.07)}z', C.bronze3, 1.2)
        + shape(
            f'M{n(x)} {n(y - h * 0.98)}Q{n(x + w * 0.5)} {n(y - h * 1.02)} {n(x + w)} {n(y - h * 0.96)}'
            f'L{n(x + w * 0.94)} {n(y - h * 0.98 + fh)}L{n(x + w * 0.5)} {n(y - h * 0.98 + fh * 0.82)}'
            f'L{n(x)} {n(y - h * 0.98 + fh)}Z',
            c,
            h * 0.008 + 1,
        )
        + (
            f'<text x="{n(x + w * 0.49)}" y="{n(y - h * 0.98 + fh * 0.56)}" font-family="\'LXGW WenKai\'"'
            f' font-weight="bold" font-size="{n(w * (0.42 if len(ch) > 1 else 0.72))}" text-anchor="middle"'
            f' fill="{t}">{ch}</text>'
            if ch
            else ''
        )
    )


def flame(x, y, k):
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({k})"><circle cy="-16" r="70" fill="url(#lamp)"/>'
        + shape('M-9 0C-18 -16 -4 -22 -2 -42C10 -30 18 -16 9 0Q0 6 -9 0Z', '#E8742C', 0)
        + shape('M-5 0C-9 -10 0 -14 0 -26C7 -16 9 -8 5 0Z', '#FFE79A', 0)
        + '</g>'
    )


def lamp(x, y, k):
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({k})">'
        + shape('M-26 0H26L16 -10H6L4 -120H-4L-6 -10H-16Z', C.bronze1, 2.4)
        + shape('M-30 -132H30Q24 -114 0 -114Q-24 -114 -30 -132Z', C.bronze2, 2.4)
        + f'{flame(0, -132, 1)}</g>'
    )


def pillar(x, y, w, h, c='#8E2F22'):
    return (
        '<g>'
        + shape(f'M{n(x - w / 2)} {y - h}H{n(x + w / 2)}V{y}H{n(x - w / 2)}Z', c, 3)
        + f'<path d="M{n(x - w * 0.3)} {y - h}h{n(w * 0.16, 2)}V{y}'
        + f'h{n(-w * 0.16, 2)}Z" fill="#fff" fill-opacity=".13"/>'
        + f'<path d="M{n(x + w * 0.16, 2)} {y - h}h{w * 0.34}V{y}'
        + f'h{-w * 0.34}Z" fill="#000" fill-opacity=".25"/>'
        + shape(
            f'M{n(x - w * 0.66, 2)} {y}L{n(x - w * 0.56, 2)} {n(y - w * 0.34, 2)}H{n(x + w * 0.56, 2)}'
            f'L{n(x + w * 0.66, 2)} {y}Z',
            C.bronze1,
            2.6,
        )
        + shape(
            f'M{n(x - w * 0.58, 2)} {n(y - h + w * 0.9)}H{n(x + w * 0.58, 2)}V{n(y - h + w * 0.5)}'
            f'H{n(x - w * 0.58, 2)}Z',
            C.bronze2,
            2.4,
        )
        + '</g>'
    )


def ding(x, y, k, c=C.bronze1):
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({k})">'
        + shape('M-42 -58L-38 0H-26L-24 -50ZM42 -58L38 0H26L24 -50Z', mix(c, '#120C0A', 0.3), 2.4)
        + shape('M-44 -104V-128H-26V-104ZM44 -104V-128H26V-104Z', c, 2.4)
        + shape('M-58 -106H58L54 -92Q60 -46 0 -42Q-60 -46 -54 -92Z', c, 2.6)
        + stroke('M-50 -80H50M-38 -70h12v8h-7M-8 -70h12v8h-7M22 -70h12v8h-7', 2.4, C.bronze3, 0.8)
        + '</g>'
    )


def jar(x, y, k, c='#8A5A3A'):
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({k})">'
        + shape('M-14 -74H14L12 -62Q38 -50 30 -18Q26 0 16 0H-16Q-26 0 -30 -18Q-38 -50 -12 -62Z', c, 2.4)
        + stroke('M-29 -40Q0 -32 29 -40M-31 -32Q0 -24 31 -32', 2, mix(c, '#FFF0D0', 0.4))
        + shape('M-17 -74H17V-80Q0 -88 -17 -80Z', '#B23A2C', 2)
        + '</g>'
    )


def chest(x, y, k, c='#6E3A26'):
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({k})">'
        + shape('M-60 0V-62H60V0Z', c, 2.6)
        + shape('M-64 -62L-56 -78H56L64 -62Z', mix(c, '#FFF0D0', 0.15), 2.6)
        + stroke('M-60 -40H60', 2, C.bronze1)
        + shape('M-52 0V-62H-40V0ZM52 0V-62H40V0ZM-9 -68H9V-46H-9Z', C.bronze2, 2)
        + '</g>'
    )


def drum(x, y, k):
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({k})">'
        + stroke('M-46 0L-20 -90M46 0L20 -90', 9)
        + stroke('M-46 0L-20 -90M46 0L20 -90', 5, '#8E5A34')
        + f'<circle cy="-104" r="62" fill="#A93A2A" stroke="{INK}" stroke-width="3"/>'
        + f'<circle cy="-104" r="49" fill="#EBD9B0" stroke="{INK}" stroke-width="2.4"/>'
        + '<circle cy="-104" r="18" fill="none" stroke="#A93A2A" stroke-width="5"/></g>'
    )


def tent(x, y, k, c='#D9C08E', lit='#2A1B14'):
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({k})">'
        + stroke('M0 -106V-150', 4)
        + shape('M0 -150Q20 -156 38 -146Q20 -140 0 -134Z', C.cinnabar, 2)
        + shape('M-100 0L-70 -50Q-30 -66 0 -110Q30 -66 70 -50L100 0Z', c, 3)
        + shape('M-18 0Q-10 -50 0 -78Q10 -50 18 0Z', lit, 2.2)
        + stroke('M-70 -50Q0 -30 70 -50M-44 -40L-58 0M44 -40L58 0', 1.8, INK, 0.5)
        + '</g>'
    )


def house(x, y, k, c='#6B5A48'):
    return (
        shape(f'M{n(x - 20 * k)} {n(y - 16 * k)}H{n(x + 20 * k)}V{n(y)}H{n(x - 20 * k)}Z', '#EAD7AC', 1.6)
        + shape(
            f'M{n(x - 27 * k)} {n(y - 14 * k)}L{n(x - 15 * k)} {n(y - 32 * k)}H{n(x + 15 * k)}'
            f'L{n(x + 27 * k)} {n(y - 14 * k)}Z',
            c,
            1.7,
        )
        + stroke(f'M{n(x)} {n(y)}v{n(-10 * k)}', 4 * k, '#4A2E1E')
    )


def stall(x, y, k, c):
    return shape(f'M{n(x - 21 * k)} {n(y - 22 * k)}H{n(x + 21 * k)}V{n(y)}H{n(x - 21 * k)}Z', '#E9D3A2', 1.6) + shape(
        f'M{n(x - 27 * k)} {n(y - 18 * k)}L{n(x - 20 * k)} {n(y - 32 * k)}H{n(x + 20 * k)}'
        + f'L{n(x + 27 * k)} {n(y - 18 * k)}'
        + ''.join(
            f'Q{n(x + (27 - i * 13.5 + 6.75) * k)} {n(y - 12 * k)} {n(x + (27 - i * 13.5) * k)}' f' {n(y - 18 * k)}'
            for i in (1, 2, 3, 4)
        )
        + 'Z',
        c,
        1.6,
    )
