#!/usr/bin/env python3
"""Pictures of things: a recipe such as `sword metal=iron` names a drawing of this folder and what it varies.

  items.py sheet.png sword metal=iron          draws one recipe large, as an item and as a sign
  items.py sheet.png < recipes                 draws a line each: a name, a tab, a recipe
"""
import inspect
import re
import subprocess
import sys

import arms
import feats
import horses
import provisions
import signs
import treasures
import writings
from ink import DYES, INK, colour

SIDE = 192
MODULES = arms, feats, horses, provisions, signs, treasures, writings
DRAWINGS = {
    name: drawing
    for module in MODULES
    for name, drawing in vars(module).items()
    if inspect.isfunction(drawing) and drawing.__module__ == module.__name__
}
GLOW = (
    '<defs><radialGradient id="glow"><stop offset="0" stop-color="{0}" stop-opacity="0.55"/>'
    '<stop offset="0.55" stop-color="{1}" stop-opacity="0.22"/><stop offset="1" stop-color="{1}" stop-opacity="0"/>'
    '</radialGradient></defs><circle r="96" fill="url(#glow)"/>'
)
GAP = 1.5  # how much wider an ink line is as a gap
SHADES = {tones[0]: '#8C8C8C' for tones in DYES.values()}


def draw(recipe):
    """The SVG body, its middle at 0,0. `light` puts a glow of that dye behind the thing."""
    name, *words = recipe.split(' ')
    chosen = dict(word.split('=') for word in words if '=' in word)
    light = chosen.pop('light', '')
    glow = GLOW.format(colour('light', light), colour('plain', light)) if light else ''
    return glow + DRAWINGS[name](*(word for word in words if '=' not in word), **chosen)


def sign(recipe):
    """The same in one colour: the ink becomes gaps, the dark tones half as dense."""

    def shade(found):
        return '#000000' if found[0] == INK else SHADES.get(found[0], '#FFFFFF')

    body = re.sub(r'#[0-9A-F]{6}(?=")', shade, draw(recipe))
    body = re.sub(
        r'(stroke="#000000" stroke-width=")([\d.]+)', lambda found: f'{found[1]}{float(found[2]) * GAP:.1f}', body
    )
    return (
        f'<mask id="sign" maskUnits="userSpaceOnUse" x="-96" y="-96" width="192" height="192">{body}</mask>'
        '<path d="M-96,-96 H96 V96 H-96Z" fill="currentColor" mask="url(#sign)"/>'
    )


def sheet(recipes, columns, cell):
    """Each recipe on a tile of lacquer."""
    drawn = ''
    for index, (name, body) in enumerate(recipes):
        x, y = index % columns * (cell + 8) + 8, index // columns * (cell + 26) + 8
        body = re.sub(r'(id="|url\(#)', rf'\g<1>t{index}', body)  # the names of clips must not meet
        drawn += (
            f'<rect x="{x}" y="{y}" width="{cell}" height="{cell}" fill="#2C1E19" stroke="#9A7440"/>'
            f'<svg x="{x + 4}" y="{y + 4}" width="{cell - 8}" height="{cell - 8}" viewBox="-96 -96 192 192" '
            f'color="#EBCF97">{body}</svg><text x="{x + cell / 2}" y="{y + cell + 14}" font-family="LXGW WenKai" '
            f'font-size="13" text-anchor="middle" fill="#F6ECD6">{name}</text>'
        )
    wide, high = columns * (cell + 8) + 8, -(-len(recipes) // columns) * (cell + 26) + 8
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{wide}" height="{high}">'
        f'<rect width="100%" height="100%" fill="#41302A"/>{drawn}</svg>'
    )


def main(path, *recipe):
    if recipe:
        svg = sheet([('item', draw(' '.join(recipe))), ('sign', sign(' '.join(recipe)))], 2, 400)
    else:
        rows = (line.rstrip('\n').split('\t')[:2] for line in sys.stdin)
        svg = sheet([(name, draw(text)) for name, text in rows], 10, 120)
    subprocess.run(['rsvg-convert', '--unlimited', '-o', path], input=svg.encode(), check=True)


if __name__ == '__main__':
    if len(sys.argv) < 2:
        sys.exit(__doc__)
    main(*sys.argv[1:])
