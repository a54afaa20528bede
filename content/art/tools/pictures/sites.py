"""What a battle is fought for. Each lies in a field's foreground, behind its bushes.

Earth is painted in currentColor, which the field gives; see fields/NOTES.md."""
import math

from common import Chance, gradient, mix, n, nearest, publish, smooth
from landscape import fill, line, lobes, picture, pine, place


WIDTH = 3840
HEIGHT = 648
MIDDLE = WIDTH / 2
FOOT = 553
INK = '#2A1E18'
EARTH = 'currentColor'
SHADE = '#5A3418'
LIGHT = '#FFF3D2'
TILE = '#46524E'
WOOD = '#7C4F31'
RED = '#A8442F'
SILK = '#E9D3A2'
BRONZE = '#C89F5E'


def wash(d, c, opacity):
    return f'<path d="{d}" fill="{c}" fill-opacity="{opacity}"/>'


def box(x, y, w, h):
    return f'M{n(x)} {n(y)}h{n(w)}v{n(h)}h{n(-w)}z'


def both(make):
    return make(1) + make(-1)


def site(name, box=(0, 0, WIDTH, HEIGHT)):
    def keep(draw):
        def drawn():
            body = '\n'.join(draw())
            view = ' '.join(map(str, box))
            text = picture(f'width="{box[2]}" height="{box[3]}" viewBox="{view}" color="#CDB587"', body)
            return text.replace('href="#s', 'href="#site').replace('id="s', 'id="site')  # the field has s0, s1 ...

        publish(f'art/fields/sites/{name}.svg', drawn)

    return keep


def layers(seed, x0, x1, y0, y1, step=13):
    """Layers of rammed earth between y0 and y1, the seams of their boards, and what the rain has washed out."""
    r = Chance(seed)
    rows = ''
    seams = ''
    rain = ''
    y = y1 - step
    while y > y0 + 5:
        x = x0 + r.between(4, 50)
        while x < x1 - 14:
            l = min(r.between(60, 240), x1 - x - 5)
            rows += f'M{n(x, 0)} {n(y + r.between(-1, 1))}h{n(l, 0)}'
            x += l + r.between(10, 46)
        x = x0 + r.between(20, 130)
        while x < x1 - 10:
            seams += f'M{n(x, 0)} {n(y)}v{-step + 3}'
            x += r.between(110, 260)
        y -= step
    x = x0 + r.between(20, 90)
    while x < x1 - 20:
        rain += (
            f'M{n(x, 0)} {n(y0)}l{n(r.between(5, 12))} 0l{n(-r.between(2, 5))}'
            f' {n((y1 - y0) * r.between(0.25, 0.62))}z'
        )
        x += r.between(60, 210)
    return wash(rain, SHADE, 0.13) + line(rows, 1.5, SHADE, 0.42) + line(seams, 1.2, SHADE, 0.26)


def merlons(x0, x1, y, size=1):
    """A parapet from x0 to x1 with its foot at y."""
    count = nearest((x1 - x0) / (30 * size))
    step = (x1 - x0) / count
    w = step * 0.64
    d = f'M{n(x0)} {n(y)}'
    for i in range(count):
        d += f'v{n(-13 * size)}h{n(w)}v{n(13 * size)}h{n(step - w)}'
    return d


# A man behind the parapet, whose foot is at y.
ARMS = {
    'spear': line('M11 6V-46', 3.4, INK)
    + line('M11 6V-45', 1.5, BRONZE)
    + fill('M11 -60L14 -50L11 -44L8 -50Z', '#EDE6D2', 1.3, INK),
    'halberd': line('M11 6V-52', 3.4, INK)
    + line('M11 6V-51', 1.5, BRONZE)
    + fill('M13 -50Q4 -50 -4 -43Q4 -45 10 -44L10 -36H13Z', '#EDE6D2', 1.3, INK),
    'bow': line('M-13 -14Q2 -24 17 -14', 3.6, INK)
    + line('M-13 -14Q2 -24 17 -14', 1.7, BRONZE)
    + line('M2 -20V-6', 2.6, INK),
}


def guard(x, y, arm, s=1, flip=False):
    return place(
        x,
        y,
        s,
        flip,
        ('' if arm == 'bow' else ARMS[arm])
        + fill('M-11 8V-8Q-10 -15 -3 -16H4Q10 -15 11 -8V8Z', '#6B4636', 1.7, INK)
        + line('M-9 -7H9M-9 -1H9M0 -14V6', 1.1, '#C9A06A', 0.8)
        + fill('M-5 -25H6V-18Q1 -13 -5 -18Z', '#E0B088', 1.4, INK)
        + fill('M-8 -17V-26Q-6 -34 1 -34Q8 -33 9 -26V-17L6 -18V-24H-5V-18Z', '#4E4A45', 1.6, INK)
        + (ARMS['bow'] if arm == 'bow' else ''),
    )


def garrison(seed, x0, x1, y, gap, s=1):
    r = Chance(seed)
    d = ''
    x = x0 + r.between(0.2, 1) * gap
    while x < x1 - 12:
        d += guard(x, y, r.pick(('spear', 'spear', 'halberd', 'bow')), s, r() < 0.5)
        x += gap * r.between(0.45, 1.5)
    return d


def wall(seed, x0, x1, foot, height, *, men=None, size=1):
    top = foot - height
    serial = f'e{seed}'
    return (
        (garrison(seed, x0, x1, top + 2, men, size) if men else '')
        + fill(merlons(x0, x1, top, size) + f'V{foot}H{n(x0)}Z', EARTH, 2.2, INK)
        + wash(box(x0, top + 1, x1 - x0, 6), LIGHT, 0.34)
        + line(f'M{n(x0)} {top + 8}H{n(x1)}', 1.6, SHADE, 0.6)
        + layers(seed, x0, x1, top + 8, foot)
        + f'<defs>{gradient(serial, (0, SHADE, 0.001), (1, SHADE, 0.34))}</defs>'
        + f'<path d="{box(x0, foot - height * 0.5, x1 - x0, height * 0.5)}" fill="url(#{serial})"/>'
    )


def roof(x, y, w, h, c=TILE, ridge=0.3):
    """Hipped roof with lifted eaves; (x, y) is the middle of the eaves."""
    e = w / 2
    r = e * ridge * 1.6
    k = max(4, nearest(w / 13))
    d = ''
    for i in range(k + 1):
        s = i / k * 2 - 1
        d += (
            f'M{n(x + s * r)} {n(y - h + 3)}Q{n(x + s * (r + (e - r) * 0.3))} {n(y - h * 0.42)}'
            f' {n(x + s * e * 0.94)} {n(y - 1 - abs(s) ** 3 * h * 0.1)}'
        )
    return (
        fill(
            f'M{n(x - e)} {n(y - h * 0.13)}Q{n(x - r - (e - r) * 0.36)} {n(y - h * 0.38)} {n(x - r)}'
            f' {n(y - h)}H{n(x + r)}Q{n(x + r + (e - r) * 0.36)} {n(y - h * 0.38)} {n(x + e)}'
            f' {n(y - h * 0.13)}Q{n(x + e * 0.72)} {n(y + 4)} {n(x + e * 0.4)} {n(y + 4)}H{n(x - e * 0.4)}'
            f'Q{n(x - e * 0.72)} {n(y + 4)} {n(x - e)} {n(y - h * 0.13)}Z',
            c,
            2.1,
            INK,
        )
        + line(d, 1.2, mix(c, '#FFFFFF', 0.34), 0.75)
        + fill(box(x - r - 5, y - h - 5, 2 * r + 10, 7), mix(c, '#120C0A', 0.34), 1.8, INK)
    )


def storey(x, y, w, h, eaves, rise, *, bays=None, panels=SILK, colour=RED, tiles=TILE):
    """A timber storey on the floor y, under its own roof."""
    k = bays or max(2, nearest(w / 34))
    posts = ''
    lattice = ''
    for i in range(k + 1):
        posts += f'M{n(x - w / 2 + w * i / k)} {n(y)}v{n(-h)}'
    for i in range(k):
        if i != k / 2 - 0.5:
            a = x - w / 2 + w * i / k
            s = w / k
            lattice += (
                f'M{n(a + s * 0.3)} {n(y - h * 0.86)}v{n(h * 0.5)}m{n(s * 0.2)} 0v{n(-h * 0.5)}m{n(s * 0.2)} 0'
                f'v{n(h * 0.5)}'
            )
    return (
        fill(box(x - w / 2, y - h, w, h), panels, 2, INK)
        + wash(box(x - w / 2, y - h, w, h * 0.3), '#3A2418', 0.42)
        + line(lattice, 1.6, WOOD, 0.9)
        + line(posts, 6, INK)
        + line(posts, 3.4, colour)
        + fill(box(x - w / 2 - 7, y - h * 0.3, w + 14, h * 0.12), WOOD, 1.5, INK)
        + roof(x, y - h + 2, eaves, rise, tiles)
    )


def bastion(seed, x, foot, height, w, *, lookout=None):
    """A bastion that stands out of the wall, with a timber lookout."""
    top = foot - height
    b = w * 0.09
    return (
        (
            garrison(seed + 3, x - w / 2, x + w / 2, top + 2, 34)
            if lookout == 0
            else storey(x, top + 4, w * 0.62, 36, w * 1.02, 32, bays=3, panels='#D9BE8C')
            + both(lambda s: guard(x + s * w * 0.4, top + 2, 'spear' if s > 0 else 'halberd', 1, s < 0))
        )
        + fill(
            f'M{n(x - w / 2 - b)} {foot + 3}L'
            + merlons(x - w / 2, x + w / 2, top)[1:]
            + f'L{n(x + w / 2 + b)} {foot + 3}Z',
            EARTH,
            2.4,
            INK,
        )
        + wash(f'M{n(x - w / 2)} {top}H{n(x + w / 2)}L{n(x + w / 2 + b)} {foot + 3}H{n(x - w / 2 - b)}Z', LIGHT, 0.2)
        + layers(seed, x - w / 2 - 2, x + w / 2 - w * 0.16, top + 8, foot)
        + wash(f'M{n(x + w * 0.34)} {top}H{n(x + w / 2)}L{n(x + w / 2 + b)} {foot + 3}H{n(x + w * 0.38)}Z', SHADE, 0.3)
        + line(f'M{n(x - w / 2)} {top + 8}H{n(x + w / 2)}', 1.6, SHADE, 0.6)
    )


def gate(x, foot, w, h):
    """A gateway under a lintel of timber, shut."""
    a = w / 2
    u = w * 0.42
    studs = ''
    for j in range(5):
        for i in range(3):
            for s in (-1, 1):
                studs += (
                    f'<circle cx="{n(x + s * (w * 0.08 + i * w * 0.12))}" cy="{n(foot - h * (0.12 + j * 0.17))}"'
                    f' r="{n(w * 0.022)}"/>'
                )
    return (
        fill(
            f'M{n(x - a - 12)} {foot}L{n(x - u - 10)} {n(foot - h - 15)}H{n(x + u + 10)}' f'L{n(x + a + 12)} {foot}Z',
            WOOD,
            2.2,
            INK,
        )
        + line(f'M{n(x - u - 13)} {n(foot - h - 7)}H{n(x + u + 13)}', 1.5, '#D9A86C', 0.7)
        + fill(f'M{n(x - a)} {foot}L{n(x - u)} {n(foot - h)}H{n(x + u)}L{n(x + a)} {foot}Z', '#7A2F22', 2.2, INK)
        + wash(
            f'M{n(x - a)} {foot}L{n(x - u)} {n(foot - h)}H{n(x + u)}L{n(x + u + 1)} {n(foot - h * 0.8)}'
            f'H{n(x - u - 1)}Z',
            '#1E0F0A',
            0.45,
        )
        + f'<g fill="{BRONZE}" stroke="{INK}" stroke-width=".9">{studs}</g>'
        + line(f'M{n(x)} {foot}V{n(foot - h)}', 2.2, INK)
        + both(
            lambda s: f'<circle cx="{n(x + s * w * 0.07)}" cy="{n(foot - h * 0.42)}" r="{n(w * 0.045)}" fill="none"'
            f' stroke="{BRONZE}" stroke-width="2"/>'
        )
    )


def board(x, y):
    """The place's name is written on it by the game (Surroundings.cpp). Its middle lies at (x, y)."""
    return fill(box(x - 68, y - 18, 136, 36), '#4A2418', 2.2, INK) + line(
        box(x - 62, y - 12.5, 124, 25), 1.6, BRONZE, 0.9
    )


def gatehouse(foot, sunk, top, width, slope, seed, outline=2.6):
    """The earth on which the middle tower stands, before its gate."""
    left, right, low = nearest(MIDDLE - width / 2), nearest(MIDDLE + width / 2), foot + sunk
    edge = f'M{left - slope} {low}L' + merlons(left, right, top)[1:] + f'L{right + slope} {low}Z'
    return [
        fill(edge, EARTH, outline, INK),
        wash(f'M{left} {top}h{width}l{slope} {low - top}h-{width + 2 * slope}Z', LIGHT, 0.24),
        layers(seed, left - 2, right + 2, top + 8, foot),
    ]


def ladder(x, foot, h, lean):
    """What the attackers have left on a wall, with hooks."""
    rail = ''.join(f'M{n(x + a)} {foot + 5}L{n(x + lean + b)} {n(foot - h)}' for a, b in [(-8, -7), (8, 7)])
    steps = nearest(h / 12)
    rungs = ''
    for i in range(1, steps):
        k = i / steps
        rungs += f'M{n(x + lean * k - 7.6)} {n(foot - h * k)}h15'
    return (
        line(rail + rungs, 5, INK)
        + line(rungs, 2, '#C79A62')
        + line(rail, 2.6, '#B98A56')
        + line(f'M{n(x + lean - 7)} {n(foot - h)}q-1 -9 6 -9M{n(x + lean + 7)} {n(foot - h)}q-1 -9 6 -9', 2.6, INK)
    )


def arrows(seed, x0, x1, y0, y1, count):
    r = Chance(seed)
    shafts = ''
    feathers = ''
    for i in range(count):
        x = r.between(x0, x1)
        y = r.between(y0, y1)
        a = r.between(9, 14) * (1 if r() < 0.5 else -1)
        b = -r.between(5, 10)
        shafts += f'M{n(x)} {n(y)}l{n(a)} {n(b)}'
        feathers += f'M{n(x + a * 0.72)} {n(y + b * 0.72)}l{n(a * 0.3)} {n(b * 0.3)}'
    return line(shafts, 2, INK, 0.85) + line(feathers, 4, '#F1E7CB') + line(feathers, 1, INK, 0.8)


def houses(seed, x0, x1, y, gap, *, tiles='#74817A'):
    """Roofs within the walls, paler the farther they stand."""
    r = Chance(seed)
    cover = []
    d = ''
    x = x0 + r.between(0.3, 1) * gap
    while x < x1 - 30:
        cover.append((x, r.between(0, 16), r.between(74, 120)))
        x += gap * r.between(0.6, 1.4)
    for x, up, w in sorted(cover, key=lambda a: -a[1]):
        d += fill(box(x - w * 0.38, y - up - 12, w * 0.76, 40), '#E2CFA2', 1.6, '#5A4A3C') + roof(
            x, y - up - 10, w, r.between(20, 27), mix(tiles, '#D9D3B4', up / 40), 0.42
        )
    return d


def palace(x, y, s):
    """A palace on its terraces of earth."""
    c = '#7F8B84'
    w = dict(panels='#EBDDB8', colour='#BE7558', tiles=c)
    return (
        f'<g transform="translate({x} {y}) scale({s})">'
        + fill('M-190 40L-176 -26H176L190 40Z', '#D8C498', 2, '#5A4A3C')
        + storey(-112, -26, 88, 30, 124, 30, **w)
        + storey(112, -26, 88, 30, 124, 30, **w)
        + fill('M-96 -20L-88 -62H88L96 -20Z', '#DDCBA2', 2, '#5A4A3C')
        + line('M-92 -40H92', 1.4, '#8A6B4A', 0.6)
        + storey(0, -62, 128, 34, 178, 34, **w)
        + storey(0, -112, 76, 22, 116, 38, **w)
        + '</g>'
    )


# A steep rock: pale at its foot like all that is far, hewn by strokes of the brush, with pines on its shoulders.
FLANK = [(0, 0), (0.07, 0.2), (0.105, 0.4), (0.19, 0.5), (0.235, 0.7), (0.33, 0.82), (0.4, 0.95)]


def crag(seed, x, w, h, *, back=None, pines=3):
    r = Chance(seed)
    foot = FOOT + 8
    ink = '#5F766E' if back else '#33453E'
    serial = f'c{seed}'

    def at(u, v=None):
        return (x - w / 2 + u * w, foot - v * h)

    left = [at(u + r.between(-0.02, 0.02), v + r.between(-0.03, 0.03) * (v > 0)) for u, v in FLANK]
    right = [
        at(1 - u * r.between(0.92, 1.12) + r.between(-0.012, 0.012), v * (1 - u * r.between(0, 0.2))) for u, v in FLANK
    ][::-1]
    peak = at(r.between(0.44, 0.54), 1)
    cover = [*left, peak, *right]
    top = smooth(cover, False, 0.09)
    ridge = [peak]
    cuts = ''
    green = ''
    v = 0.86
    while v > 0:
        ridge.append(at(0.52 + (0.86 - v) * 0.12 + (0.035 if len(ridge) % 2 else -0.02) + r.between(-0.012, 0.012), v))
        v -= r.between(0.09, 0.17)
    for side in (left, right):
        for px, py in side[1:-1]:
            for i in range(1, 4):
                k = i * r.between(0.13, 0.2)
                a = px + (peak[0] - px) * k
                b = py + h * r.between(-0.03, 0.05)
                l = h * r.between(0.09, 0.2) * (1 - i * 0.15)
                s = math.copysign(1, px - peak[0])
                if b + l < foot - 12:
                    cuts += f'M{n(a)} {n(b)}q{n(-s * 3)} {n(l * 0.5)} {n(s * r.between(1, 8))} {n(l)}'
    for px, py in (left[3], right[3], left[5])[0:pines]:
        green += pine(px + (peak[0] - px) * 0.1, py + 4, r.between(0.36, 0.54), '#4E7F6C', 1 + math.floor(r() * 4))
    shade = (
        'M'
        + 'L'.join(n(p[0]) + ' ' + n(p[1]) for p in ridge)
        + f'L{n(right[-1][0])} {foot}'
        + ''.join(f'L{n(p[0])} {n(p[1])}' for p in [*right][::-1])
        + 'Z'
    )
    return (
        '<defs>'
        + gradient(
            serial,
            *(
                [(0, '#8DB1A8', 0.9), (0.5, '#BFD0B8', 0.9), (1, '#EDE6C2', 0.9)]
                if back
                else [(0, '#3F7268', 0.74), (0.55, '#6E9684', 0.5), (1, '#C9CDA4', 0.5)]
            ),
        )
        + '</defs>'
        + fill(top + 'Z', EARTH)
        + f'<path d="{top}Z" fill="url(#{serial})"/>'
        + wash(shade, '#1F3F3A', 0.07 if back else 0.15)
        + line(cuts, 1.8, ink, 0.3 if back else 0.5)
        + line(top, 1.8 if back else 2.4, ink, 0.5 if back else 0.85)
        + green
    )


def fence(x0, x1, y, h, seed):
    r = Chance(seed)
    d = ''
    for x in range(x0, x1, 11):
        d += f'M{n(x)} {y}v{n(-h * r.between(0.86, 1.1))}'
    return (
        line(f'M{x0 - 4} {n(y - h * 0.62)}H{x1}M{x0 - 4} {n(y - h * 0.25)}H{x1}', 4.6, INK)
        + line(d, 7, INK)
        + line(d, 4, '#A87C4C')
        + line(f'M{x0 - 4} {n(y - h * 0.62)}H{x1}M{x0 - 4} {n(y - h * 0.25)}H{x1}', 2.2, '#C9A06A')
    )


def stakes(x, y, s):
    """Crossed stakes on a beam, against chariots."""
    d = ''
    for i in range(5):
        d += f'M{-44 + i * 22 - 13} 2l28 -40M{-44 + i * 22 + 13} 2l-28 -40'
    return place(
        x,
        y,
        s,
        False,
        line(d, 5, INK) + line(d, 2.6, '#B98A56') + line('M-62 -18H62', 6.5, INK) + line('M-62 -18H62', 3.6, '#8E6238'),
    )


CLOTH = ('#DCC79A', '#D2B888', '#E3D2AB')


def tent(x, y, s, seed, *, cloth=None):
    r = Chance(seed)
    c = cloth or r.pick(CLOTH)
    w = 74
    h = 78
    dark = mix(c, '#5A3A20', 0.32)
    return place3(
        x,
        y,
        s,
        line(f'M0 {-h + 4}V{-h - 17}', 4, INK)
        + line(f'M0 {-h + 4}V{-h - 16}', 1.8, BRONZE)
        + fill(f'M{-w} 2L{-w + 9} -30Q-26 -46 0 {-h}Q26 -46 {w - 9} -30L{w} 2Z', c, 2.3, INK)
        + fill(f'M0 {-h}Q26 -46 {w - 9} -30L{w} 2H24L20 -30Z', dark, 0)
        + line(f'M{-w + 9} -30Q-30 -22 -20 -31Q0 -22 20 -31Q42 -22 {w - 9} -30', 2, INK, 0.8)
        + line('M-38 -41L-46 0M38 -41L46 0M-17 -56L-21 -31M17 -56L20 -31', 1.3, '#6B4A2C', 0.7)
        + fill('M-16 2L-9 -28H9L16 2Z', '#3B241A', 1.8, INK)
        + fill('M-16 2L-9 -28L0 -28Q-4 -12 -22 2Z', mix(c, '#FFF6DC', 0.4), 1.5, INK)
        + line(f'M{-w + 9} -30L{-w - 20} 3M{w - 9} -30L{w + 20} 3', 1.4, INK, 0.8),
    )


def place3(x, y, s, body):
    return place(x, y, s, False, body)


def pavilion(x, y, s, trim):
    return place3(
        x,
        y,
        s,
        line('M0 -128V-152', 4.4, INK)
        + line('M0 -128V-151', 2, BRONZE)
        + fill('M-112 2V-62H112V2Z', '#E6D6AE', 2.4, INK)
        + wash('M52 2V-62H112V2Z', '#5A3418', 0.22)
        + fill('M-132 -56Q-52 -76 -22 -130H22Q52 -76 132 -56Q66 -44 0 -44T-132 -56Z', '#D0B582', 2.4, INK)
        + line('M-16 -128Q-34 -78 -78 -52M16 -128Q34 -78 78 -52M0 -130V-46', 1.5, '#6B4A2C', 0.7)
        + line('M-128 -52Q-66 -39 0 -39T128 -52', 5, trim)
        + fill('M-30 2L-22 -44H22L30 2Z', '#3B241A', 2, INK)
        + fill('M-30 2L-22 -44H-6Q-10 -16 -40 2ZM30 2L22 -44H6Q10 -16 40 2Z', '#EEE2C0', 1.7, INK)
        + line('M-76 -48V0M76 -48V0', 1.4, '#6B4A2C', 0.6),
    )


def lookout(x, y, s, flip):
    return place(
        x,
        y,
        s,
        flip,
        line('M-30 2L-20 -118M30 2L20 -118M-28 -24L24 -66M28 -24L-24 -66M-26 -66H26M-28 -24H28', 6, INK)
        + line('M-30 2L-20 -118M30 2L20 -118M-28 -24L24 -66M28 -24L-24 -66M-26 -66H26M-28 -24H28', 3.2, '#A87C4C')
        + guard(-6, -122, 'spear', 1)
        + fill('M-32 -136H32V-116H-32Z', '#B98A56', 2.1, INK)
        + line('M-20 -136V-116M-8 -136V-116M4 -136V-116M16 -136V-116', 1.3, INK, 0.6)
        + line('M-28 -136V-168M28 -136V-168', 4.4, INK)
        + line('M-28 -136V-168M28 -136V-168', 2, '#B98A56')
        + fill('M-42 -164Q-14 -172 0 -192Q14 -172 42 -164Z', '#B99550', 2.1, INK)
        + line('M-26 -167L-4 -186M26 -167L4 -186M0 -190V-166', 1.2, '#6E5326', 0.8),
    )


def cart(x, y, s, flip=None):
    return place(
        x,
        y,
        s,
        flip,
        line('M26 -30L104 -12', 5, INK)
        + line('M26 -30L104 -12', 2.6, '#B98A56')
        + fill('M-50 -28H44V-42H-50Z', '#A8794A', 2.1, INK)
        + fill('M-42 -42Q-38 -64 -22 -61Q-8 -74 6 -61Q26 -68 34 -42Z', '#D9C59E', 2, INK)
        + line('M-22 -61Q-20 -50 -24 -42M6 -61Q8 -50 4 -42', 1.4, '#6B4A2C')
        + f'<circle cx="-6" cy="-24" r="25" fill="none" stroke="{INK}" stroke-width="7"/>'
        + '<circle cx="-6" cy="-24" r="25" fill="none" stroke="#8E6238" stroke-width="3.6"/>'
        + line('M-6 -49V1M-31 -24H19M-24 -42L12 -6M12 -42L-24 -6', 2.6, '#5E3F26')
        + '<circle cx="-6" cy="-24" r="5.5" fill="#C89F5E" stroke="#2A1E18" stroke-width="1.8"/>',
    )


def rack(x, y, s):
    return place3(
        x,
        y,
        s,
        ''.join(
            f'<g transform="translate({a - 11} -4) rotate({n(a * 0.2)})">{ARMS["spear"]}</g>'
            for a in (-24, -12, 0, 12, 24)
        )
        + line('M-36 2L-30 -30M36 2L30 -30M-38 -24H38', 5.4, INK)
        + line('M-36 2L-30 -30M36 2L30 -30M-38 -24H38', 2.8, '#8E6238'),
    )


def smoke(x, y, s):
    return (
        f'<path transform="translate({n(x)} {y}) scale({s})" d="M-5 0C-22 -36 12 -56 -4 -92'
        'C-20 -128 20 -146 10 -196C34 -150 4 -126 14 -92'
        'C24 -58 -4 -38 8 0Z" fill="#F4EAD0" fill-opacity=".5"/>'
    )


def rick(x, y, s):
    return place3(
        x,
        y,
        s,
        fill('M-30 2Q-36 -26 -20 -38Q-8 -62 0 -64Q8 -62 20 -38Q36 -26 30 2Z', '#D9B45E', 2, INK)
        + line('M-16 -34Q-22 -16 -20 0M0 -56V0M16 -34Q22 -16 20 0M-22 -36Q0 -28 22 -36', 1.4, '#8A6528', 0.8),
    )


@site('city')
def city():
    """The capital's walls fill the whole distance: palaces and roofs within, bastions, the great gate."""
    foot = FOOT + 5
    h = 116
    out = []
    out += [
        palace(1300, foot - h - 6, 0.92),
        palace(2600, foot - h - 2, 0.78),
        palace(430, foot - h, 0.7),
        palace(3420, foot - h, 0.74),
    ]
    out += [
        houses(4, 0, 1090, foot - h - 4, 130),
        houses(9, 1460, 1760, foot - h - 4, 120),
        houses(5, 2090, 2460, foot - h - 4, 125),
        houses(6, 2760, WIDTH, foot - h - 4, 135),
    ]
    out.append(wall(11, -20, WIDTH + 20, foot, h, men=62))
    for i, x in enumerate((-1640, -1230, -820, -410, 410, 820, 1230, 1640)):
        out.append(bastion(20 + i, MIDDLE + x, foot, h + 14, 118, lookout=0 if i % 4 % 3 else 1))
    out.append(arrows(3, 300, WIDTH - 300, foot - h + 16, foot - 26, 44))
    top = foot - 142
    out += [storey(MIDDLE, top + 4, 236, 42, 316, 36, bays=7), storey(MIDDLE, top - 62, 156, 30, 232, 46, bays=5)]
    out.append(both(lambda s: guard(MIDDLE + s * 140, top + 2, 'spear', 1, s < 0)))
    out += [
        *gatehouse(foot, 4, top, 328, 22, 31),
        line(f'M{n(MIDDLE - 164)} {top + 8}h328', 1.7, SHADE, 0.6),
        gate(MIDDLE, foot + 4, 92, 82),
        board(MIDDLE, foot - 113),
    ]
    return out


@site('town')
def town():
    """A low wall around thatch, between fields; the country is seen on both sides."""
    foot = FOOT + 5
    h = 66
    x0 = 1210
    x1 = 2630
    top = foot - 112
    out = []
    thatch = dict(tiles='#B99B5C')
    out += [
        smoke(1500, foot - h - 34, 0.6),
        smoke(2290, foot - h - 36, 0.7),
        storey(2090, foot - h + 6, 96, 44, 146, 36, panels='#E2CFA2', tiles='#66726C'),
        houses(42, x0 + 10, 1740, foot - h - 2, 104, **thatch),
        houses(47, 2160, x1 - 20, foot - h - 2, 108, **thatch),
    ]
    out.append(wall(12, x0, x1, foot, h, men=120))
    out.append(arrows(5, x0 + 60, x1 - 60, foot - h + 14, foot - 18, 16))
    for x in (x0 + 8, x1 - 8):
        out.append(bastion(51 + x % 7, x, foot, h + 10, 92))
    out += [
        storey(MIDDLE, top + 4, 128, 38, 190, 40, bays=4, tiles='#566159'),
        *gatehouse(foot, 3, top, 204, 14, 33, 2.5),
        gate(MIDDLE, foot + 3, 64, 54),
        board(MIDDLE, foot - 84),
    ]
    out += [
        rick(1040, foot + 3, 0.95),
        rick(1098, foot + 5, 0.7),
        fence(880, 1130, foot + 6, 26, 3),
        rick(2790, foot + 4, 0.85),
        fence(2720, 3010, foot + 6, 26, 4),
        cart(2880, foot + 8, 0.72),
    ]
    return out


@site('pass')
def pass_():
    """A gorge, shut by a wall from rock to rock."""
    foot = FOOT + 6
    h = 118
    top = foot - 140
    out = []
    rocks = []
    for s in (-1, 1):
        for i, (x, w, high, back) in enumerate(
            [
                (470, 300, 300, 1),
                (800, 330, 400, 1),
                (1150, 340, 330, 1),
                (1500, 320, 420, 1),
                (1850, 330, 330, 1),
                (1760, 420, 250, 0),
                (1420, 400, 330, 0),
                (1060, 420, 262, 0),
                (720, 400, 366, 0),
                (420, 280, 236, 0),
            ]
        ):
            rocks.append(
                (
                    0 if back else 1,
                    crag(
                        60 + i * 2 + (s > 0),
                        MIDDLE + s * x,
                        w,
                        high * (0.94 if s > 0 else 1),
                        back=back,
                        pines=0 if back else 3,
                    ),
                )
            )
    out += [*[k[1] for k in [k for k in rocks if not k[0]]], *[k[1] for k in [k for k in rocks if k[0]]]]
    out += [
        wall(13, MIDDLE - 330, MIDDLE + 330, foot, h, men=54),
        arrows(6, MIDDLE - 260, MIDDLE + 260, foot - h + 16, foot - 24, 9),
        both(lambda s: bastion(70 + s, MIDDLE + s * 316, foot + 2, h + 24, 104)),
    ]
    out += [
        storey(MIDDLE, top + 4, 220, 42, 300, 36, bays=7),
        storey(MIDDLE, top - 62, 146, 30, 220, 46, bays=5),
        both(lambda s: guard(MIDDLE + s * 130, top + 2, 'halberd', 1, s < 0)),
    ]
    out += [
        *gatehouse(foot, 4, top, 300, 20, 32),
        gate(MIDDLE, foot + 4, 84, 78),
        board(MIDDLE, foot - 110),
    ]
    return out


@site('camp')
def camp():
    """Two camps, each behind its own army."""
    foot = FOOT + 4
    out = []
    for s in (-1, 1):

        def at(x):
            return MIDDLE + s * x

        r = Chance(80 + s)
        back = []
        x = 470
        while x < 1500:
            back.append(tent(at(x), foot - 15, r.between(0.6, 0.72), 80 + math.floor(r() * 3)))
            x += r.between(105, 150)
        out += [
            *back,
            smoke(at(690), foot - 40, 0.8),
            smoke(at(1290), foot - 36, 0.65),
            lookout(at(430), foot, 0.95, s > 0),
            lookout(at(1510), foot - 2, 0.85, s < 0),
        ]
        out += [
            tent(at(640), foot, 0.98, 81),
            tent(at(800), foot + 1, 0.9, 82),
            pavilion(at(1010), foot + 1, 0.92, '#AD3628' if s < 0 else '#24564A'),
            tent(at(1210), foot, 0.95, 80),
            tent(at(1370), foot + 1, 0.88, 81),
        ]
        out += [
            rack(at(892), foot + 4, 0.8),
            rack(at(1122), foot + 4, 0.8),
            cart(at(1460), foot + 6, 0.75, s < 0),
            *[stakes(at(x), foot + 8, 0.72) for x in (330, 470, 560, 720, 1290, 1590)],
        ]
    return out


# What a siege does to a wall that stands on y 0 and is 116 high. The field's grass hides its lowest 6.
@site('scars', (-48, -136, 96, 130))
def scars():
    """Stones have torn pieces off the parapet and split the wall; a ladder has reached it."""
    crack = (
        'M-16 -104L-9 -88L-19 -79L-12 -66L-24 -52L-18 -44L-27 -28L-24 -22L-27 -14L-20 -22L-22 -28L-11 -43'
        'L-17 -50L-5 -65L-11 -77L2 -88L-2 -104Z'
    )

    def chip(d, s):
        return fill(d, '#9A7248', 1.9, INK) + wash(s, '#2A1812', 0.45)

    return (
        fill(crack, '#3A261C', 1.4, INK),
        chip(
            'M-34 -118L-30 -104L-20 -108L-12 -94L-2 -102L8 -96L14 -110L24 -118Z',
            'M-34 -118L-31 -107L-20 -111L-12 -99L-2 -106L8 -101L14 -112L22 -118Z',
        ),
        chip('M20 -74L30 -80L42 -73L40 -60L29 -56L19 -62Z', 'M20 -74L30 -80L42 -73L32 -72L24 -64L19 -62Z'),
        chip('M-40 -44L-32 -50L-23 -45L-25 -35L-35 -33Z', 'M-40 -44L-32 -50L-23 -45L-31 -44L-35 -33Z'),
        ladder(36, 0, 122, -12),
    )


@site('breach', (-112, -206, 224, 200))
def breach():
    """The wall has come down; smoke hides what was behind it."""
    r = Chance(17)
    out = []
    left = [(-82, -133), (-70, -112), (-74, -92), (-52, -78), (-50, -58), (-30, -40)]
    right = [(28, -40), (46, -56), (44, -76), (66, -88), (64, -108), (80, -133)]

    def way(points, dx=0):
        return 'L'.join(f'{n(x + dx)} {y}' for x, y in points)

    def puff(x, y, s, c, opacity=1):
        return (
            f'<path d="{lobes(x, y, 25 * s, 17 * s, 7, x * 7 + y + 999, 0.2)}" fill="{c}"'
            f' fill-opacity="{opacity}"/>'
        )

    for x, y, s, o in [
        (8, -184, 0.8, 0.3),
        (-16, -170, 1, 0.45),
        (26, -162, 1.1, 0.5),
        (-46, -146, 1.1, 0.7),
        (4, -148, 1.4, 0.75),
        (54, -141, 1.1, 0.7),
    ]:
        out.append(puff(x, y, s, '#85776B', o))
    out.append(
        '<defs>'
        + str(gradient('gap', (0, '#75675B'), (0.45, '#5B4C42'), (1, '#33251F')))
        + f'</defs><path d="M{way(left)}L{way(right)}Z" fill="url(#gap)"/>'
    )
    for x, y, s, c in [
        (-40, -130, 1.3, '#7C6E62'),
        (38, -130, 1.3, '#7C6E62'),
        (0, -134, 1.5, '#827468'),
        (2, -112, 1.5, '#74665A'),
        (10, -90, 0.9, '#665649'),
    ]:
        out.append(puff(x, y, s, c))
    out += [line('M-22 -22L30 -96M10 -18L-18 -80', 6.5, INK), line('M-22 -22L30 -96M10 -18L-18 -80', 3.4, '#4A3226')]

    # The wall is as thick as what is seen of it where it has broken.
    out += [
        fill(f'M{way(left)}L{way([*left][::-1], 15)}Z', EARTH, 1.8, INK),
        wash(f'M{way(left)}L{way([*left][::-1], 15)}Z', SHADE, 0.5),
        line(f'M{way(right)}', 2.4, INK),
    ]
    out += [
        fill(
            'M-106 8L-88 -7L-66 -12L-52 -30L-34 -34L-20 -52L-4 -46L12 -54L26 -40L44 -36L60 -17L84 -11L106 8Z',
            EARTH,
            2.3,
            INK,
        ),
        wash(
            'M-106 8L-88 -7L-66 -12L-52 -30L-34 -34L-24 -12L-50 8ZM26 -40L44 -36L60 -17L84 -11L106 8H30' 'L44 -10Z',
            SHADE,
            0.26,
        ),
    ]
    for i in range(26):
        x = r.between(-1, 1) * 92
        y = r.between(-0.82, 0.12) * (1 - abs(x) / 100) * 46 + 4
        s = r.between(4, 13) * (1 - abs(x) / 190)
        k = 5 + math.floor(r() * 3)
        turn = r() * 6
        d = ''
        for j in range(k):
            a = turn + j / k * 2 * math.pi
            f = r.between(0.78, 1.15) * s
            d += ('L' if j else 'M') + f'{n(x + math.cos(a) * f)} {n(y + math.sin(a) * f * 0.7)}'
        out += [fill(d + 'Z', EARTH, 1.6, INK), wash(d + 'Z', SHADE if i % 3 else LIGHT, 0.2 if i % 3 else 0.3)]
    return out
