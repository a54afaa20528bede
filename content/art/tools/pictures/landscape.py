"""What stands in the distance: hills, trees, reeds, rocks, boats. (x, y) is always the foot."""
import math
from types import SimpleNamespace

from common import Chance, gradient, mix, n, nearest, smooth


INK = '#2C2A22'


def line(d, w, c=INK, opacity=1):
    return (
        f'<path d="{d}" fill="none" stroke="{c}" stroke-width="{n(w, 2)}"'
        + (f' stroke-opacity="{opacity}"' if opacity < 1 else '')
        + '/>'
    )


def fill(d, c, w=0, s=INK, opacity=1):
    return (
        f'<path d="{d}" fill="{c}"'
        + (
            f' stroke="{s}" stroke-width="{n(w, 2)}"' + (f' stroke-opacity="{opacity}"' if opacity < 1 else '')
            if w
            else ''
        )
        + '/>'
    )


stock = {}  # every shape is written once, and placed many times


def place(x, y, size, flip, body):
    name = stock.setdefault(body, f's{len(stock)}')
    return (
        f'<use href="#{name}" transform="translate({n(x)} {n(y)})'
        f' scale({n(-size if flip else size, 2)} {n(size, 2)})"/>'
    )


def shapes():
    """What has been placed since the last call."""
    drawn = '\n'.join(f'<g id="{name}">{body}</g>' for body, name in stock.items())
    stock.clear()
    return drawn and f'<defs>\n{drawn}\n</defs>'


def picture(attributes, body):
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" {attributes}><g stroke-linecap="round" stroke-linejoin="round">\n'
        f'{shapes()}\n{body}\n</g></svg>\n'
    )


def sized(width, height):
    return f'width="{width}" height="{height}" viewBox="0 0 {width} {height}"'


PROFILE = {
    'peaks': [(0.2, 0.2), (0.37, 0.6), (0.49, 1), (0.57, 0.93), (0.66, 0.62), (0.84, 0.26)],
    'hills': [(0.15, 0.3), (0.35, 0.8), (0.52, 1), (0.7, 0.84), (0.88, 0.34)],
    'tables': [(0.12, 0.1), (0.2, 0.62), (0.24, 0.9), (0.5, 1), (0.72, 0.92), (0.77, 0.6), (0.88, 0.12)],
}


def chain(seed, width, y, height, step, shape, floor, low=0.3):
    """Hills along y, of a shape in PROFILE: their line `top`, and that closed down to the floor, `body`."""
    r = Chance(seed)
    pts = [(-80, y)]
    tops = []
    x = -80
    while x < width + 80:
        w = step * r.between(0.65, 1.5)
        h = height * r.between(low, 1)
        for t, k in PROFILE[shape]:
            pts.append((x + w * t + r.between(-0.02, 0.02) * w, y - h * k))
        tops.append((x + w * 0.5, y - h, w, h))
        x += w * r.between(0.78, 0.95)
    pts.append((width + 80, y))
    top = smooth(pts, False, 0.06 if shape == 'tables' else 0.15)
    return SimpleNamespace(top=top, body=top + f'V{floor}H-80Z', tops=tops)


def folds(seed, tops, k=3, fall=0.34):
    """Brush strokes that follow a slope."""
    r = Chance(seed)
    d = ''
    for x, y, w, h in tops:
        for i in range(k):
            a = w * (0.02 + i * 0.075)
            b = h * (0.06 + i * 0.17)
            d += (
                f'M{n(x + a)} {n(y + b)}q{n(w * r.between(0.01, 0.05))} {n(h * 0.12)}'
                f' {n(w * r.between(-0.01, 0.06))} {n(h * r.between(fall * 0.6, fall))}'
            )
            if i and r() < 0.7:
                d += (
                    f'M{n(x - a)} {n(y + b * 1.2)}q{n(-w * r.between(0.01, 0.05))} {n(h * 0.1)}'
                    f' {n(-w * r.between(-0.01, 0.06))} {n(h * r.between(fall * 0.5, fall * 0.8))}'
                )
    return d


def lobes(x, y, rx, ry, k, seed, flat=0):
    """A round outline with k bulges: crowns of trees, bushes, pads of pine needles."""
    r = Chance(seed)
    p = []
    for i in range(k):
        a = (i + r.between(-0.16, 0.16)) / k * 2 * math.pi - math.pi / 2
        s = math.sin(a)
        p.append(
            (
                x + rx * math.cos(a) * r.between(0.93, 1.05),
                y + ry * (s * (1 - flat) if s > 0 and flat else s) * r.between(0.93, 1.05),
            )
        )
    d = f'M{n(p[0][0])} {n(p[0][1])}'
    for i in range(1, k + 1):
        a = p[i - 1]
        b = p[i % k]
        l = math.hypot(b[0] - a[0], b[1] - a[1])
        d += f'A{n(l * 0.56)} {n(l * 0.56)} 0 0 1 {n(b[0])} {n(b[1])}'
    return d + 'Z'


def patch(x, y, rx, ry, seed):
    """A smooth, flat patch."""
    r = Chance(seed)
    p = []
    k = 9
    for i in range(k):
        a = i / k * 2 * math.pi
        f = r.between(0.88, 1.12)
        p.append((x + rx * math.cos(a) * f, y + ry * math.sin(a) * f))
    return smooth(p, True)


def curls(x, y, rx, ry, k, r):
    d = ''
    for i in range(k):
        a = x + rx * r.between(-0.6, 0.7)
        b = y + ry * r.between(-0.7, 0.2)
        w = rx * r.between(0.16, 0.26)
        d += f'M{n(a - w)} {n(b + w * 0.3)}q{n(w * 0.9)} {n(-w * 0.95)} {n(w * 1.8)} {n(w * 0.1)}'
    return d


def trunk(h, w, lean, c, ink):
    return fill(
        f'M{n(-w)} 2Q{n(-w * 0.5)} {n(-h * 0.4)} {n(lean - w * 0.45)} {n(-h)}L{n(lean + w * 0.45)} {n(-h)}'
        f'Q{n(w * 0.7)} {n(-h * 0.4)} {n(w * 1.2)} 2Z',
        c,
        1.6,
        ink,
    )


def broadleaf(x, y, s, c, seed, *, ink=None, bark='#5A4433'):
    r = Chance(seed)
    ink = ink or mix(c, '#0E140E', 0.62)
    lean = r.between(-7, 7)
    b = trunk(56, 6, lean, bark, ink) + line(
        f'M{n(lean * 0.5)} -34L{n(lean - 18)} -62M{n(lean * 0.5)} -38L{n(lean + 17)} -64', 3.4, bark
    )
    for dx, dy, rx, ry, t in [(-24, -72, 27, 21, -0.1), (25, -70, 26, 20, -0.1), (2, -92, 33, 26, 0)]:
        cx = dx + lean
        k = 7 + math.floor(r() * 3)
        b += fill(lobes(cx, dy, rx, ry, k, r() * 1e6, 0.2), mix(c, '#10201A', 0.16) if t else c, 1.8, ink) + line(
            curls(cx, dy, rx, ry, 4, r), 1.7, mix(c, '#FFF6CF', 0.34), 0.8
        )
    return place(x, y, s, r() < 0.5, b)


def pine(x, y, s, c, seed, *, ink=None, bark='#644636'):
    r = Chance(seed)
    ink = ink or mix(c, '#0A1210', 0.6)
    l = r.between(-12, 12)
    b = fill(
        f'M-6 2Q{n(-5 + l)} -44 {n(l * 0.4 - 3)} -84Q{n(l)} -112 {n(l + 2)} -132L{n(l + 6)} -131'
        f'Q{n(l + 6)} -108 {n(l * 0.4 + 5)} -82Q{n(6 + l)} -42 8 2Z',
        bark,
        1.6,
        ink,
    )
    pads = [(-30, -58, 27), (28, -70, 30), (-24, -92, 27), (20, -108, 25), (0, -130, 28)]
    for dx, dy, w in pads:
        cx = dx * r.between(0.85, 1.15) + l * 0.6
        h = w * 0.42
        b += line(f'M{n(l * 0.5 + 1)} {n(dy + 14)}L{n(cx)} {n(dy)}', 3, bark)
        d = f'M{n(cx - w)} {n(dy)}'
        k = 5
        for i in range(k):
            a = -w + 2 * w * (i + 1) / k
            d += (
                f'A{n(w / k * 1.12)} {n(h * 0.62)} 0 0 1 {n(cx + a)}'
                f' {n(dy - (h * math.sin(math.pi * (i + 1) / k) if i < k - 1 else 0))}'
            )
        b += fill(d + f'Q{n(cx)} {n(dy + h * 0.5)} {n(cx - w)} {n(dy)}Z', c, 1.7, ink)
        t = ''
        for i in range(-2, 3):
            t += f'M{n(cx + i * w * 0.3)} {n(dy - h * 0.12)}l{n(i * 1.6)} {n(-h * 0.52)}'
        b += line(t, 1.5, mix(c, '#E9F2C9', 0.36), 0.8)
    return place(x, y, s, r() < 0.5, b)


def fir(x, y, s, c, seed, *, ink=None, bark='#5A4232'):
    """Tall and narrow, for woods."""
    r = Chance(seed)
    ink = ink or mix(c, '#0A1210', 0.6)
    b = fill('M-4 2V-30H4V2Z', bark, 1.4, ink)
    k = 5
    for i in range(k):
        yb = -16 - i * 27
        w = 31 - i * 5.2
        top = yb - 44 + i * 2
        j = r.between(-2, 2)
        b += fill(
            f'M{n(j)} {n(top)}Q{n(w * 0.34)} {n(yb - 14)} {n(w)} {n(yb + 2)}'
            f'Q{n(w * 0.7)} {n(yb + 6)} {n(w * 0.48)} {n(yb)}Q{n(w * 0.2)} {n(yb + 9)} 0 {n(yb + 3)}'
            f'Q{n(-w * 0.24)} {n(yb + 9)} {n(-w * 0.5)} {n(yb)}Q{n(-w * 0.72)} {n(yb + 6)} {n(-w)} {n(yb + 2)}'
            f'Q{n(-w * 0.34)} {n(yb - 14)} {n(j)} {n(top)}Z',
            c,
            1.6,
            ink,
        ) + line(f'M{n(w * 0.16)} {n(yb - 20)}q{n(w * 0.2)} 10 {n(w * 0.42)} 15', 1.5, mix(c, '#E9F2C9', 0.34), 0.8)
    return place(x, y, s, False, b)


def willow(x, y, s, c, seed):
    """A crown whose strands hang to different depths."""
    r = Chance(seed)
    ink = mix(c, '#0E140E', 0.55)
    k = 11

    def mop(w, top, hang, tone):
        d = f'M{-w} {top + 44}Q{n(-w * 0.9)} {top} 0 {top}Q{n(w * 0.9)} {top} {w} {top + 44}'
        v = ''
        x0 = w
        for i in range(1, k + 1):
            x1 = w - 2 * w * i / k
            m = (x0 + x1) / 2
            l = top + 50 + hang * r.between(0.5, 1)
            d += f'Q{n(x0 + 1)} {n(l - 22)} {n(m * 1.06)} {n(l)}Q{n(m)} {n(l - 34)} {n(x1)} {top + 62}'
            v += (
                f'M{n(m * 0.62)} {n(top + 12 + abs(m) * 0.2)}Q{n(m * 1.02)} {n(top + 30)} {n(m * 1.05)}' f' {n(l - 16)}'
            )
            x0 = x1
        return fill(d + 'Z', tone, 1.7, ink) + line(v, 1.4, mix(tone, '#F6F4C4', 0.38), 0.8)

    return place(
        x,
        y,
        s,
        r() < 0.5,
        fill('M-8 2Q-10 -40 0 -90L8 -90Q4 -40 11 2Z', '#5A4433', 1.6, ink)
        + mop(52, -142, 74, mix(c, '#14241C', 0.18))
        + mop(36, -150, 52, c),
    )


def bush(x, y, s, c, seed):
    r = Chance(seed)
    ink = mix(c, '#0E140E', 0.55)
    return place(
        x,
        y,
        s,
        r() < 0.5,
        fill(lobes(-15, -8, 18, 12, 6, seed + 1, 0.7), mix(c, '#14241C', 0.15), 1.6, ink)
        + fill(lobes(6, -11, 22, 16, 7, seed, 0.7), c, 1.6, ink)
        + line(curls(6, -11, 22, 14, 3, r), 1.5, mix(c, '#FFF6CF', 0.34), 0.8),
    )


def reeds(x, y, s, c, seed, k=9):
    r = Chance(seed)
    d = ''
    p = ''
    for i in range(k):
        a = r.between(-20, 20)
        h = r.between(26, 62)
        l = r.between(-9, 13)
        d += f'M{n(a)} 2Q{n(a + l * 0.2)} {n(-h * 0.6)} {n(a + l)} {n(-h)}'
        if r() < 0.6:
            p += f'M{n(a + l)} {n(-h + 2)}q{n(l * 0.3 + 3)} -12 {n(l * 0.5 + 1)} -17q-7 6 {n(-l * 0.5 - 1)} 17z'
        else:
            d += f'M{n(a + l * 0.25)} {n(-h * 0.5)}q9 -7 15 -3'
    return place(x, y, s, False, line(d, 2, c) + fill(p, '#D9C08A', 0.9, '#6A5130'))


def grass(x, y, s, r):
    return (
        f'M{n(x)} {n(y)}q{n(-3 * s)} {n(-9 * s)} {n(-r.between(6, 10) * s)} {n(-13 * s)}M{n(x)} {n(y)}'
        f'q{n(s)} {n(-11 * s)} {n(r.between(0, 4) * s)} {n(-18 * s)}M{n(x)} {n(y)}'
        f'q{n(4 * s)} {n(-8 * s)} {n(r.between(8, 12) * s)} {n(-12 * s)}'
    )


def rock(x, y, s, c, seed):
    r = Chance(seed)
    a = r.between(-8, 8)
    h = r.between(24, 38)
    ink = mix(c, '#1A120C', 0.62)
    return place(
        x,
        y,
        s,
        r() < 0.5,
        fill(
            f'M-32 3L{n(-26 + a * 0.3)} {n(-h * 0.55)}L{n(-8 + a)} {n(-h)}L{n(12 + a)} {n(-h * 0.9)}'
            f'L30 {n(-h * 0.34)}L36 3Z',
            c,
            2,
            ink,
        )
        + fill(
            f'M{n(12 + a)} {n(-h * 0.9)}L30 {n(-h * 0.34)}L36 3H{n(10 + a)}L{n(4 + a)} {n(-h * 0.5)}Z',
            mix(c, '#3A2A1C', 0.24),
        )
        + line(
            f'M{n(-8 + a)} {n(-h)}L{n(4 + a)} {n(-h * 0.5)}L{n(12 + a)} {n(-h * 0.9)}M{n(4 + a)} {n(-h * 0.5)}'
            f'L{n(10 + a)} 2',
            1.4,
            ink,
            0.7,
        ),
    )


def cloud(x, y, s, c, edge, flip=False):
    return place(
        x,
        y,
        s,
        flip,
        '<path d="M-150 22C-176 20-176-6-150-7C-152-30-120-38-106-22C-98-52-54-54-44-28'
        + f'C-28-52 16-44 14-18C36-32 66-20 60 0C84-8 118 0 112 22Z" fill="{c}" stroke="{edge}"'
        + ' stroke-width="2.6"/>'
        + line(
            'M-150 -7q13 0 13 11t-12 7M-106 -22q13 6 7 19t-17 4M-44 -28q15 8 9 22t-19 6q-6 -7 2 -11M14 -18'
            'q10 10 0 19t-15 0M60 0q-8 8 -17 2',
            2.4,
            edge,
        ),
    )


def mist(y, h, width, c, opacity):
    """Ribbon of mist between two ranges."""
    return (
        '<defs>'
        + gradient('m' + str(nearest(y)), (0, c, 0.001), (0.5, c, opacity), (1, c, 0.001))
        + f'</defs><rect y="{n(y)}" width="{width}" height="{n(h)}" fill="url(#m{nearest(y)})"/>'
    )


def warship(x, y, s, *, wood='#8A5E3A', flag='#AD3628', flip=None, water='#DDE9DC'):
    """Two decks, oars, shields at the rail: as on the bronzes of the time."""
    ink = '#2E1D13'
    f = flag
    b = ''
    d = ''
    for i in range(9):
        d += f'M{-104 + i * 24} -16l-13 25'
    b += line(d, 3.4, ink) + line(d, 1.6, '#C9A06A')
    b += fill(
        'M-176 -58C-166 -30 -150 -6 -122 2H118C150 -4 168 -30 178 -66L166 -64C158 -42 144 -30 122 -28'
        'H-124C-146 -30 -160 -42 -166 -58Z',
        wood,
        2.4,
        ink,
    ) + line('M-150 -22C-140 -14 -130 -12 -118 -12H116C132 -12 146 -20 154 -32', 1.6, mix(wood, '#F2D9A0', 0.5))
    d = ''
    for i in range(10):
        d += f'M{n(-106 + i * 23.5)} -28V-66'
    b += line(d, 4, ink) + line(d, 2, '#B98E58') + fill('M-124 -72H122V-64H-124Z', '#A8794A', 2, ink)
    for i in range(12):
        b += fill(f'M{-118 + i * 20} -72v-14q8 -7 16 0v14z', f if i % 2 else '#3E3A34', 1.6, ink)
    b += (
        fill('M-58 -86H42V-112H-58Z', '#E0C792', 2, ink)
        + line('M-33 -86V-112M-8 -86V-112M17 -86V-112', 1.8, '#8C5A38')
        + fill('M-78 -110Q-56 -116 -44 -132H28Q40 -116 62 -110Z', '#4A5650', 2, ink)
    )
    for px, h in [(-112, 74), (92, 84)]:
        b += (
            line(f'M{px} -72V{-72 - h}', 4, ink)
            + line(f'M{px} -72V{-72 - h}', 1.8, '#B98E58')
            + fill(f'M{px + 2} {-70 - h}q18 -7 36 2l-6 12l8 13q-20 -6 -38 1z', f, 1.8, ink)
        )
    return place(x, y, s, flip, b + line('M-186 6q30 5 60 0M-70 9q46 5 92 0M60 7q50 4 116 -1', 2.4, water, 0.8))


def punt(x, y, s, *, flip=None, wood='#75502F', water='#DDE9DC'):
    """Small boat under a mat."""
    ink = '#2E1D13'
    return place(
        x,
        y,
        s,
        flip,
        fill(
            'M-84 -22C-70 -6 -56 2 -40 3H40C58 2 72 -8 86 -26L74 -22C62 -14 52 -12 40 -12H-42'
            'C-56 -12 -66 -16 -74 -20Z',
            wood,
            2.2,
            ink,
        )
        + fill('M-34 -12Q-32 -38 0 -38Q32 -38 34 -12Z', '#C9A565', 2, ink)
        + line('M-20 -13Q-19 -34 -6 -37M-4 -13V-38M12 -13Q12 -32 6 -37M24 -13Q24 -28 16 -35', 1.4, '#7D5C2C')
        + line('M62 -14L74 -64', 3.4, ink)
        + line('M62 -14L74 -64', 1.5, '#C9A06A')
        + line('M-96 7q40 5 84 0M10 8q40 4 86 -1', 2.2, water, 0.8),
    )


def beacon(x, y, s, c='#C7A26A'):
    """Stamped earth, with a roof for the watch, and a basket on a sweep, to be lit and hoisted."""
    ink = mix(c, '#1A100A', 0.66)
    wood = '#7A5636'
    return place(
        x,
        y,
        s,
        False,
        line('M13 -80L40 -138', 5.4, ink)
        + line('M13 -80L40 -138', 2.6, wood)
        + line('M40 -138V-128', 1.6, ink)
        + fill('M33 -128H47L44 -115H36Z', '#A9793F', 1.8, ink)
        + fill('M-35 3L-22 -74H22L35 3Z', c, 2, ink)
        + fill('M22 -74L35 3H13L8 -74Z', mix(c, '#4A3018', 0.24))
        + line('M-33 -12H33M-30 -28H30M-27 -44H27M-25 -59H25', 1.3, ink, 0.45)
        + line('M-15 3L-10 -76M-5 3L-2 -76M-14 -8H-5M-13 -20H-4M-12 -32H-4M-12 -44H-3M-11 -56H-3M-10 -67H-2', 1.8, wood)
        + line('M-19 -80V-106M19 -80V-106M-6 -80V-106M7 -80V-106', 3, ink)
        + fill('M-28 -80H28V-73H-28Z', wood, 1.8, ink)
        + line('M-26 -89H26', 2.2, ink)
        + fill('M-36 -102Q-20 -106 -11 -122H11Q20 -106 36 -102Z', '#56625E', 2, ink)
        + line('M-14 -122H14', 4, ink)
        + line('M-6 -118L-12 -105M0 -118V-105M6 -118L12 -105', 1.2, ink, 0.7),
    )


def poplar(x, y, s, c, seed):
    """Desert poplar, gnarled, golden."""
    r = Chance(seed)
    ink = '#3A2413'
    bark = '#7A5A3C'
    b = fill(
        'M-10 3Q-4 -22 -9 -46Q-14 -70 -28 -84L-21 -87Q-8 -76 -3 -60Q0 -84 12 -104L18 -100Q8 -78 8 -54'
        'Q18 -66 34 -70L35 -63Q16 -56 8 -36Q6 -16 14 3Z',
        bark,
        2,
        ink,
    ) + line('M-4 -4Q2 -24 -2 -44M4 -10Q6 -28 3 -40', 1.3, ink, 0.6)
    for a, d, rx, ry in [(-30, -92, 23, 15), (36, -76, 20, 13), (-4, -100, 19, 13), (18, -114, 26, 17)]:
        b += fill(lobes(a, d, rx, ry, 7, r() * 1e6, 0.25), c, 1.8, ink) + line(
            curls(a, d, rx, ry, 3, r), 1.5, mix(c, '#FFF6CF', 0.5), 0.85
        )
    return place(x, y, s, r() < 0.5, b)
