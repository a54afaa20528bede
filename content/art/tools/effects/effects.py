#!/usr/bin/env python3
"""Frames of the effects in effects.tsv, each drawn by the function that its row names as `maker`.

  effects.py sheet.png [name ...]     all frames, one row an effect

A maker gets the time t (0 to 1), the frame's number f and five colours c from dark to light, and returns SVG around
the pivot, y pointing down. To draw something new, write one into the module where it fits.
"""
import subprocess
import sys
from pathlib import Path

import dragons
import fires
import spirits
import stones
import weapons
import weather
from strokes import DEFS

TABLE = Path(__file__).resolve().parents[2] / 'effects/effects.tsv'
MAKERS = {
    name: maker
    for module in (dragons, fires, spirits, stones, weapons, weather)
    for name, maker in vars(module).items()
    if getattr(maker, '__module__', '') == module.__name__
}
LABEL, CELL, HIGHEST, GAP = 120, 112, 132, 4  # of a sheet, in pixels


def rows():
    lines = [line.split('\t') for line in TABLE.read_text('utf-8').splitlines() if line and line[0] != '#']
    for line in lines[1:]:
        row = dict(zip(lines[0], line))
        row['n'], row['w'], row['h'] = int(row['frames']), int(row['width']), int(row['height'])
        row['px'], row['py'] = map(int, row['pivot'].split(','))
        row['ramp'] = ['#' + colour for colour in row['colours'].split()]
        zoom = row['zoom'].split()
        row['zx'], row['zy'] = float(zoom[0]), abs(float(zoom[-1]))
        row['detail'] = float(row['detail'])
        yield row


def shapes(row, frame):
    """A frame, counted from 0, around the pivot."""
    t = (frame + 0.5 * (row['loop'] == 'no')) / row['n']  # a single run starts and ends inside its span
    return MAKERS[row['maker']](t, frame, row['ramp'])


def sheet(shown):
    drawn, y = '', GAP
    for row in shown:
        scale = min(CELL / row['w'], HIGHEST / row['h'])
        wide, high = row['w'] * scale, row['h'] * scale
        drawn += f'<text x="6" y="{y + high / 2:.0f}" font-size="12" fill="#3a2d25">{row["name"]}</text>'
        for frame in range(row['n']):
            x = LABEL + frame * (CELL + GAP) + (CELL - wide) / 2
            drawn += (
                f'<svg x="{x:.1f}" y="{y:.1f}" width="{wide:.1f}" height="{high:.1f}" '
                f'viewBox="{-row["px"]} {-row["py"]} {row["w"]} {row["h"]}">{shapes(row, frame)}</svg>'
            )
        y += high + 2 * GAP
    across = LABEL + max(row['n'] for row in shown) * (CELL + GAP)
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{across}" height="{y:.0f}"><defs>{DEFS}</defs>'
        f'<rect width="100%" height="100%" fill="#c4b896"/>{drawn}</svg>'
    )


def main(path, *names):
    svg = sheet([row for row in rows() if not names or row['name'] in names])
    subprocess.run(['rsvg-convert', '--unlimited', '-o', path], input=svg.encode(), check=True)


if __name__ == '__main__':
    if len(sys.argv) < 2:
        sys.exit(__doc__)
    main(*sys.argv[1:])
