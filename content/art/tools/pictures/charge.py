"""What flies past a general who leads his army forward, and under his men."""

from common import Chance, gradient, n, publish


W = 1800
H = 582


def streak(x, y, w, h, c, opacity):
    """Thin at both ends, and again at the other end of the picture, which is laid end to end."""
    d = f'q{n(w / 2)} {n(-h)} {n(w)} 0q{n(-w / 2)} {n(h)} {n(-w)} 0Z'
    return ''.join(
        f'<path d="M{n(at - w / 2)} {n(y)}{d}" fill="{c}" fill-opacity="{opacity}"/>'
        for at in (x - W, x, x + W)
        if -w / 2 < at < W + w / 2
    )


def ground():
    r = Chance(31)
    s = f'<rect width="{W}" height="{H}" fill="url(#dust)"/>'
    for i in range(150):
        near = r()
        s += streak(
            r.between(0, W),
            150 + near * near * (H - 160),
            r.between(160, 420) * (0.5 + near),
            r.between(2, 5) * (0.4 + 1.6 * near),
            r.pick(('#8A4A22', '#A85C2C', '#F3C98A', '#F9DDA8')),
            n(r.between(0.25, 0.6), 2),
        )
    # clouds of dust on the horizon
    for i in range(16):
        x, w, h = i * W / 16 + r.between(-20, 20), r.between(120, 220), r.between(26, 64)
        s += streak(x, 146, w * 1.6, h, '#F6D7A2', 0.5)
    definitions = gradient('dust', (0, '#F4C67C'), (0.24, '#F0B468'), (0.27, '#D98A45'), (1, '#B9602E'))
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{W}" height="{H}" viewBox="0 0 {W} {H}">'
        f'<defs>{definitions}</defs>{s}</svg>\n'
    )


def line():
    return (
        '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="12" viewBox="0 0 400 12">'
        '<path d="M0 6L60 0L400 6L60 12Z" fill="#FFF"/></svg>\n'
    )


publish('views/pictures/charge.svg', ground)
publish('views/pictures/charge-line.svg', line)
