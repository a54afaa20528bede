"""Soldiers and generals in a picture: one pose of a skeleton figure."""
import functools

from common import ART, mix

import figtool


@functools.cache
def still(figure, clip, seconds, skins, colour=None):
    """skins as in docs/figures.md; the colour replaces the side's red."""
    dyes = {}
    if colour:
        dyes = {
            '#ad3628': colour.lower(),
            '#7e241b': mix(colour, '#120C0A', 0.38),
            '#d9604a': mix(colour, '#FFF0D0', 0.3),
        }
    return figtool.still(ART / f'figures/{figure}.fig', clip, float(seconds), skins.split(','), dyes)
