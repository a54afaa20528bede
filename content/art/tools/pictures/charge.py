"""The band behind the general who leads his army forward."""

from common import C, Chance, n, publish


W = 2400
H = 860
PIXELS = 432  # the view shows it lower still


def edge(y, side, r):
    """Torn like a brush stroke."""
    d = f'M0 {y}'
    x = 0
    while x < W:
        w = r.between(60, 260)
        d += f'L{n(x + w * 0.8)} {n(y + side * r.between(2, 12))}L{n(x + w)} {n(y + side * r.between(0, 4))}'
        x += w
    return d


def streak(x, y, w, h, c, opacity):
    return (
        f'<path d="M{n(x)} {n(y)}L{n(x + w * 0.12)} {n(y - h / 2)}L{n(x + w)} {n(y)}'
        f'L{n(x + w * 0.12)} {n(y + h / 2)}Z" fill="{c}" fill-opacity="{opacity}"/>'
    )


def charge():
    r = Chance(31)
    s = (
        f'<path d="{edge(14, 1, r)}V{H - 14}H0Z" fill="{C.cinnabar_dark}"/>'
        f'<path d="M0 26H{W}V{H - 26}H0Z" fill="{C.lacquer0}"/>'
    )
    for i in range(150):
        # densest at the edges, so that the middle stays calm behind the picture
        t = r() ** 1.7 / 2
        y = 30 + t * (H - 60) if r() < 0.5 else H - 30 - t * (H - 60)
        w = r.between(220, 900)
        k = r()
        s += streak(
            r.between(-300, W - 100),
            y,
            w if r() < 0.5 else -w,
            r.between(2, 11),
            C.cinnabar_dark if k < 0.5 else C.cinnabar if k < 0.8 else C.bronze2,
            n(r.between(0.25, 0.8), 2),
        )
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{W}" height="{PIXELS}" viewBox="0 0 {W} {H}" '
        f'preserveAspectRatio="none">{s}</svg>\n'
    )


publish('views/pictures/charge.svg', charge)
