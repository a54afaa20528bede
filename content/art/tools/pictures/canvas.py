"""A scene on silk. What it defines on the way, gradients and drawings that are used often, is gathered here."""
import re
from itertools import count

from common import gradient, mix, n, publish, silk, stops, svg

W, H = 2400, 1080  # painted; the file shows the middle 1920, and the game may cut anything from 1440 to 2400
X = W // 2
definitions = []
serial = count(1)
UNDYED = '#BCA684'  # what the men of no particular realm wear and fly


def define(draw):
    """draw(name) gives an element of that name."""
    name = f'g{next(serial)}'
    definitions.append(draw(name))
    return name


def rect(x, y, width, height, colour, opacity=1):
    seen = f' fill-opacity="{opacity}"' if opacity < 1 else ''
    return f'<rect x="{n(x)}" y="{n(y)}" width="{n(width)}" height="{n(height)}" fill="{colour}"{seen}/>'


def cover(colour, opacity=1):
    """All of it, in one colour."""
    return rect(0, 0, W, H, colour, opacity)


def grad(*colours):
    """A paint that changes from top to bottom."""
    return f'url(#{define(lambda name: gradient(name, *colours))})'


def glow(x, y, rx, ry, colour, opacity=0.9):
    light = stops((0, colour, opacity), (0.45, colour, opacity * 0.45), (1, colour, 0))
    name = define(lambda id_: f'<radialGradient id="{id_}">{light}</radialGradient>')
    return f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{n(rx)}" ry="{n(ry)}" fill="url(#{name})"/>'


def keep(drawn):
    """For what is drawn once and used often."""
    return '#' + define(lambda id_: f'<g id="{id_}">{drawn}</g>')


def use(kept, x, y, size, flip=False):
    return (
        f'<use href="{kept}" transform="translate({n(x)} {n(y)}) '
        f'scale({n(-size if flip else size, 3)} {n(size, 3)})"/>'
    )


def on_silk(weave, edge):
    """The light from the middle, and the silk that all is painted on."""
    light = stops((0, '#FFD68A', 0.85), (0.4, '#F6A24A', 0.3), (1, '#F6A24A', 0))
    dark = stops((0.55, '#120C0A', 0), (1, '#120C0A', edge))
    definitions.append(
        f'<radialGradient id="lamp">{light}</radialGradient>'
        + f'<radialGradient id="edge" cx=".5" cy=".46" r=".72">{dark}</radialGradient>\n'
        + silk('.2', '.13', '.07')
    )
    woven = f'<rect width="{W}" height="{H}" filter="url(#silk)" opacity="{weave}"/>' if weave else ''
    return cover('url(#edge)') + woven


def page(name, title, draw, box=(0, 0, W, H)):
    """Keeps scenes/NAME.svg; box: the part of the scene that it covers, as x, y, width and height."""
    x, y, width, height = box

    def drawn():
        global serial
        definitions.clear()
        serial = count(1)
        body = draw()
        defs = '\n'.join(definitions)
        return svg(
            1920,
            H,
            f'\n<title>{title}</title>\n<defs>{defs}</defs>\n<g transform="translate(-240 0)">\n{body}\n</g>\n',
            f' data-full="{x - 240} {y} {width} {height}"',
        )

    publish(f'art/scenes/{name}.svg', drawn)


def layer(name, title, box=(0, 0, W, H)):
    """What lies over a scene, on nothing: white cloth that the game dyes."""
    return lambda draw: page(name, title, draw, box)


def only_cloth(drawn, light):
    """Red where the drawing is UNDYED, and green by how light it is there; black elsewhere."""
    shades = {UNDYED.lower(): 0.96}
    shades |= {mix(UNDYED, '#120C0A', share): 0.6 for share in (0.32, 0.34, 0.38)}  # as man, actor and still
    shades |= {mix(UNDYED, '#FFF0D0', share): 1 for share in (0.22, 0.3)}
    seen = {tone: f'#ff{round(255 * light * share):02x}00' for tone, share in shades.items()}
    return re.sub('(?<=")#(?:[0-9A-Fa-f]{6}|[0-9A-Fa-f]{3})(?=")', lambda c: seen.get(c[0].lower(), '#000'), drawn)


def whitened(drawn, light=1):
    """What is UNDYED in a drawing, as white cloth: its folds stay, and what stands before it leaves holes.
    light: less than 1 in a dark scene."""
    return (
        '<filter id="cloth" x="0" y="0" width="1" height="1" color-interpolation-filters="sRGB">'
        '<feColorMatrix values="0 1 0 0 0  0 1 0 0 0  0 1 0 0 0  1 0 0 0 0"/></filter>'
        f'<g filter="url(#cloth)">{only_cloth(cover("#000") + drawn, light)}</g>'
    )


def undyed(name, title, box, light=1):
    """A layer of what is UNDYED in a drawing. Views place it by the corner of its box."""

    def cloth(draw):
        white = whitened(draw(), light)
        definitions[:] = [only_cloth(each, light) for each in definitions]
        return white

    return lambda draw: page(name, title, lambda: cloth(draw), box)


def scene(name, title, *, silk=0.38, edge=0.4, box=(0, 0, W, H)):
    """box: less than all of it lies over the same scene, to show that part otherwise."""
    return lambda draw: page(name, title, lambda: f'{draw()}\n{on_silk(silk, edge)}', box)


def piece(name, title, box, *, silk=0.38, edge=0.4):
    """Something that moves in a scene, or lies before what does: only the part of the box."""

    def whole(draw):
        body = draw()
        return (
            f'<mask id="own" style="mask-type:alpha">{body}</mask>{body}\n'
            f'<g mask="url(#own)">{on_silk(silk, edge)}</g>'
        )

    return lambda draw: page(name, title, lambda: whole(draw), box)


def ruler(name, box, draw, *, edge):
    """Of a scene whose king only the game knows: that part of it without his head, and his robe to dye."""
    scene(f'{name}-king', 'The king, whoever he is', edge=edge, box=box)(lambda: draw(headless=True))
    undyed(f'{name}-robe', 'His robe, to dye and lay over him', box, light=0.85)(
        lambda: draw(headless=True, robe=UNDYED)
    )
