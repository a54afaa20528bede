"""The field before the battle, behind the screen where generals are chosen."""
import math

from canvas import UNDYED, whitened
from common import Chance, gradient, mix, n, publish
from landscape import chain, cloud, fill, folds, grass, line, shapes


W = 2400
H = 1080
cx = W / 2
INK = '#2A1810'


def range_(seed, y, height, step, serial, ink, opacity):
    c = chain(seed, W, y, height, step, 'peaks', H)
    return '\n'.join(
        (
            fill(c.body, f'url(#{serial})'),
            line(folds(seed, c.tops), ink * 0.7, '#2A332E', opacity * 0.6),
            line(c.top, ink, '#2A332E', opacity),
        )
    )


def tent(x, y, s, c):
    return (
        f'<g transform="translate({n(x)} {y}) scale({s})">'
        + fill('M-92 4L-60 -64Q-30 -92 0 -104Q30 -92 60 -64L92 4Z', c, 2.6, INK)
        + fill('M0 -104Q30 -92 60 -64L92 4H30Z', mix(c, '#3A2010', 0.22))
        + fill('M-22 4L-3 -72L18 4Z', '#2E1A12', 2, INK)
        + line('M-60 -64Q-30 -52 -8 -58M60 -64Q34 -52 8 -58M0 -104V-128', 2.4, INK, 0.8)
        + fill('M1 -128l26 7l-26 8z', '#AD3628', 1.6, INK)
        + '</g>'
    )


def banner(x, y, h, c, d):
    return (
        line(f'M{n(x)} {y}V{y - h}', 13, INK)
        + line(f'M{n(x)} {y}V{y - h}', 7, '#A5713F')
        + fill(f'M{n(x - 9)} {y - h}L{n(x)} {y - h - 34}L{n(x + 9)} {y - h}Z', '#EBCF97', 2.4, INK)
        + fill(
            f'M{n(x)} {y - h + 16}Q{n(x + d * 70)} {y - h - 4} {n(x + d * 168)} {y - h + 22}'
            f'L{n(x + d * 158)} {y - h + 262}L{n(x + d * 84)} {y - h + 216}L{n(x)} {y - h + 268}Z',
            c,
            3.4,
            INK,
        )
        + line(
            f'M{n(x + d * 12)} {y - h + 30}Q{n(x + d * 74)} {y - h + 12} {n(x + d * 154)} {y - h + 36}'
            f'L{n(x + d * 146)} {y - h + 236}',
            3,
            '#EBCF97',
            0.8,
        )
        + line(
            f'M{n(x + d * 52)} {y - h + 20}Q{n(x + d * 44)} {y - h + 110} {n(x + d * 54)} {y - h + 220}'
            f'M{n(x + d * 110)} {y - h + 24}Q{n(x + d * 102)} {y - h + 110} {n(x + d * 108)} {y - h + 210}',
            2.4,
            mix(c, '#120806', 0.5),
            0.5,
        )
    )


def halberd(x, y, h, a):
    return (
        f'<g transform="translate({n(x)} {y}) rotate({a})">'
        + line(f'M0 0V{-h}', 12, INK)
        + line(f'M0 0V{-h}', 6.5, '#8A5A34')
        + fill(f'M-7 {-h}L0 {-h - 78}L7 {-h}Z', '#E8E2CE', 2.6, INK)
        + fill(f'M5 {-h + 10}Q58 {-h - 2} 84 {-h - 40}Q78 {-h + 30} 5 {-h + 36}Z', '#E8E2CE', 2.6, INK)
        + fill(f'M-7 {-h + 44}h14l6 50q-13 -10 -26 0z', '#AD3628', 2, INK)
        + '</g>'
    )


def drum():
    """It opens the battle, between halberds and banners."""
    g = [
        banner(cx - 196, 960, 560, UNDYED, 1),
        banner(cx + 196, 960, 560, UNDYED, -1),
        halberd(cx - 150, 966, 470, 19),
        f'<g transform="translate({n(2 * cx)} 0) scale(-1 1)">{halberd(cx - 150, 966, 470, 19)}</g>',
        f'<ellipse cx="{n(cx)}" cy="968" rx="230" ry="22" fill="#2E2010" fill-opacity=".4"/>',
        line(
            f'M{n(cx - 128)} 966L{n(cx - 74)} 800M{n(cx + 128)} 966L{n(cx + 74)} 800M{n(cx - 116)} 930'
            f'H{n(cx + 116)}',
            24,
            INK,
        ),
        line(
            f'M{n(cx - 128)} 966L{n(cx - 74)} 800M{n(cx + 128)} 966L{n(cx + 74)} 800M{n(cx - 116)} 930'
            f'H{n(cx + 116)}',
            16,
            '#7A4526',
        ),
        f'<circle cx="{n(cx)}" cy="770" r="138" fill="#7E241B" stroke="{INK}" stroke-width="5"/>'
        f'<circle cx="{n(cx)}" cy="770" r="112" fill="#E9D6A8" stroke="{INK}" stroke-width="4"/>'
        f'<circle cx="{n(cx)}" cy="770" r="92" fill="none" stroke="#B4894C" stroke-width="3"/>',
    ]
    for i in range(20):
        a = i / 20 * 2 * math.pi
        g.append(
            f'<circle cx="{n(cx + 125 * math.cos(a))}" cy="{n(770 + 125 * math.sin(a))}" r="6" fill="#EBCF97"'
            f' stroke="{INK}" stroke-width="2"/>'
        )
    g.append(
        '<g fill="none" stroke="#8E2C20" stroke-width="9" stroke-linecap="round">'
        + ''.join(
            f'<path d="M{n(cx)} 770Q{n(cx + 10)} 716 {n(cx + 52)} 712Q{n(cx + 78)} 722 {n(cx + 66)} 748'
            f'Q{n(cx + 52)} 760 {n(cx + 44)} 744" transform="rotate({a} {n(cx)} 770)"/>'
            for a in (0, 120, 240)
        )
        + '</g>'
    )
    return '\n'.join(g)


def camp():
    r = Chance(12)
    g = []
    g += [
        f'<rect width="{W}" height="{H}" fill="url(#sky)"/>',
        f'<circle cx="{n(cx)}" cy="392" r="150" fill="#D2573A" fill-opacity=".9"/>',
    ]
    g.append(range_(8, 640, 330, 330, 'far', 2.4, 0.35))
    g += [
        cloud(cx - 250, 330, 1.1, '#FBF0D6', '#CDB284'),
        cloud(cx + 250, 420, 1.25, '#FBF0D6', '#CDB284', True),
        cloud(330, 250, 1.3, '#FBF0D6', '#CDB284'),
        cloud(2080, 260, 1.4, '#FBF0D6', '#CDB284', True),
    ]
    g.append(range_(55, 700, 200, 360, 'near', 3, 0.5))
    g += [f'<rect y="690" width="{W}" height="390" fill="url(#plain)"/>', line(f'M0 690H{W}', 2.4, '#4F4A2E', 0.5)]
    for d in (-1, 1):
        for x, y, s in [
            (150, 716, 0.5),
            (262, 724, 0.62),
            (420, 720, 0.54),
            (560, 742, 0.8),
            (760, 736, 0.7),
            (960, 760, 0.96),
        ]:
            g.append(tent(cx + d * x, y, s, '#A9713F' if d < 0 else '#56665E'))
    gr = ''
    st = ''
    for i in range(420):
        k = r() ** 1.3
        y = 720 + k * 350
        x = r.between(0, W)
        if i % 3:
            gr += grass(x, y, 0.6 + k, r)
        else:
            st += f'M{n(x)} {n(y)}h{n(50 + 70 * k)}'
    g += [line(st, 3, '#6E5A32', 0.28), line(gr, 2.2, '#5F6E3C', 0.6)]

    g.append(drum())
    definitions = (
        gradient('sky', (0, '#6F8E98'), (0.35, '#D2C39A'), (0.62, '#F2D9A4'))
        + gradient('far', (0, '#8AA39F'), (0.7, '#E2D2A6'))
        + gradient('near', (0, '#56807A'), (0.7, '#B9BE93'))
        + gradient('plain', (0, '#C6BC85'), (1, '#8C7444'))
        + '<radialGradient id="dim" cx=".5" cy=".5" r=".72">'
        + '<stop offset=".3" stop-color="#1E1008" stop-opacity="0"/>'
        + '<stop offset="1" stop-color="#1E1008" stop-opacity=".5"/></radialGradient>'
    )
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{W}" height="{H}" viewBox="0 0 {W} {H}">'
        + '<title>The field before the battle</title><g stroke-linecap="round" stroke-linejoin="round">'
        + f'<defs>{definitions}</defs>\n{shapes()}\n'
        + '\n'.join(g)
        + f'\n<rect width="{W}" height="{H}" fill="url(#dim)"/></g></svg>\n'
    )


publish('views/pictures/camp.svg', camp)


def flag():
    """The banner on the left; mirrored, that on the right."""
    x, y, width, height = 1000, 396, 176, 290
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{x} {y} {width} {height}">'
        + f'<title>To dye and lay over camp</title><g stroke-linecap="round" stroke-linejoin="round">{whitened(drum())}'
        + '</g></svg>\n'
    )


publish('views/pictures/camp-flag.svg', flag)
