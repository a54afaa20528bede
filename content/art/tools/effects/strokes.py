"""What every effect is drawn with: easing, strokes, flames, clouds. Returns SVG around (0,0), y pointing down."""
import math
from math import sin, cos, pi

INK = '#1d1613'
DEFS = '''<filter id="b" x="-80%" y="-80%" width="260%" height="260%"><feGaussianBlur stdDeviation="20"/></filter>
<filter id="b3" x="-40%" y="-40%" width="180%" height="180%"><feGaussianBlur stdDeviation="3"/></filter>
<filter id="w" x="-10%" y="-10%" width="120%" height="120%">\
<feTurbulence type="fractalNoise" baseFrequency=".03" numOctaves="2" seed="5"/>\
<feDisplacementMap in="SourceGraphic" scale="7" xChannelSelector="R" yChannelSelector="G"/></filter>'''


def out(t):
    t = min(1, max(0, t))
    return 1 - (1 - t) ** 3


def span(t, a, b):
    return min(1, max(0, (t - a) / (b - a)))


def opaque(o):
    return f' opacity="{max(o, 0):.2f}"' if o < 1 else ''


def path(d, fill='none', line=None, w=3, o=1, more=''):
    s = f' stroke="{line}" stroke-width="{w:.1f}" stroke-linejoin="round" stroke-linecap="round"' if line else ''
    return f'<path d="{d}" fill="{fill}"{s}{opaque(o)}{more}/>'


def poly(pts):
    return 'M' + ' '.join(f'{x:.1f},{y:.1f}' for x, y in pts) + 'Z'


def line(pts):
    return 'M' + ' '.join(f'{x:.1f},{y:.1f}' for x, y in pts)


def disc(x, y, r, fill, o=1, line=None, w=3, ry=None, more=''):
    s = f' stroke="{line}" stroke-width="{w}"' if line else ''
    return (
        f'<ellipse cx="{x:.1f}" cy="{y:.1f}" rx="{max(r,0):.1f}"'
        f' ry="{max(r if ry is None else ry,0):.1f}" fill="{fill}"{s} opacity="{max(o,0):.2f}"{more}/>'
    )


def group(body, t='', o=1, f=''):
    return (
        '<g' + (f' transform="{t}"' if t else '') + opaque(o) + (f' filter="url(#{f})"' if f else '') + f'>{body}</g>'
    )


def tongue(x, w, h, bend):
    """One flame: a drop whose tip leans by bend."""
    return (
        f'M{x-w:.1f},0 C{x-w*1.5:.1f},{-h*.34:.1f} {x-w*.1+bend*.3:.1f},{-h*.48:.1f} {x+bend:.1f},{-h:.1f} '
        f'C{x+bend*.7+w*.5:.1f},{-h*.62:.1f} {x+w*1.5:.1f},{-h*.42:.1f} {x+w:.1f},0 '
        f'C{x+w*.6:.1f},{w*.45:.1f} {x-w*.6:.1f},{w*.45:.1f} {x-w:.1f},0Z'
    )


def cloud(puffs, dark, mid, light, o=1, ink=True):
    """Round puffs that share one ink line."""
    s = ''.join(disc(x, y, r + 3.5, INK) for x, y, r in puffs) if ink else ''
    s += ''.join(disc(x, y, r, dark) for x, y, r in puffs)
    s += ''.join(disc(x + r * 0.14, y - r * 0.16, r * 0.8, mid) for x, y, r in puffs)
    s += ''.join(disc(x + r * 0.3, y - r * 0.36, r * 0.42, light) for x, y, r in puffs)
    return group(s, o=o)


def bolt(r, x0, y0, x1, y1, n, sway):
    pts = [(x0, y0)]
    for i in range(1, n):
        pts.append((x0 + (x1 - x0) * i / n + r.uniform(-sway, sway), y0 + (y1 - y0) * (i + r.uniform(-0.25, 0.25)) / n))
    return pts + [(x1, y1)]


def strip(pts, w, tip=0.15):
    L, R = [], []
    for i, (x, y) in enumerate(pts):
        a, b = pts[max(i - 1, 0)], pts[min(i + 1, len(pts) - 1)]
        d = math.hypot(b[0] - a[0], b[1] - a[1]) or 1
        k = w * (1 - (1 - tip) * i / (len(pts) - 1)) / 2
        L.append((x - (b[1] - a[1]) / d * k, y + (b[0] - a[0]) / d * k))
        R.append((x + (b[1] - a[1]) / d * k, y - (b[0] - a[0]) / d * k))
    return poly(L + R[::-1])


def flames(f, c, roots, size):
    """A mane of small flames; roots are (x, y, angle, length)."""
    s = ''
    for col, w, h in ((INK, 1.2, 1.08), (c[0], 1, 1), (c[1], 0.8, 0.84), (c[2], 0.56, 0.64), (c[3], 0.3, 0.4)):
        for i, (x, y, a, l) in enumerate(roots):
            k = 1 + 0.2 * sin(2 * pi * f / 8 * 2 + i * 1.7)
            s += group(
                path(tongue(0, size * w, l * h * k, 9 * sin(2 * pi * f / 8 + i)), col),
                f'translate({x} {y}) rotate({a})',
            )
    return s


FLAT = 0.34  # a circle on the ground, as the battle's camera sees it
DUST = '#a08a66', '#c9b68e', '#e8dab8'
FLAME = ['#7e241b', '#d9482a', '#f39a35', '#ffe07a', '#fff8dc']


def glow(x, y, r, col, o, ry=None):
    return disc(x, y, r, col, o, ry=ry, more=' filter="url(#b)"')


def at(body, x=0, y=0, k=1, turn=0, o=1):
    return group(body, f'translate({x:.1f} {y:.1f}) rotate({turn:.0f}) scale({k:.2f})', o)


def inked(d, col, w):
    return path(d, line=INK, w=w + 5) + path(d, line=col, w=w)


def star(n, R, q, tw=0):
    return poly(
        [
            (cos(pi * i / n + tw) * R * (q if i % 2 else 1), sin(pi * i / n + tw) * R * (q if i % 2 else 1))
            for i in range(2 * n)
        ]
    )


def arc(R, a0, a1, flat=1, n=16):
    return [(cos(a0 + (a1 - a0) * i / n) * R, sin(a0 + (a1 - a0) * i / n) * R * flat) for i in range(n + 1)]
