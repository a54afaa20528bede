"""Soldiers and generals in a picture: one pose of a skeleton figure."""
import functools
import sys

from common import ART, mix

sys.path.append(str(ART / 'tools/figures'))
import figtool  # noqa: E402


def tones(colour):
    """Of cloth: as it is, in its folds, and where light falls on it."""
    return colour.lower(), mix(colour, '#120C0A', 0.38), mix(colour, '#FFF0D0', 0.3)


@functools.cache
def still(figure, clip, seconds, skins, colour=None):
    """skins as in docs/figures.md; the colour replaces the side's red."""
    dyes = dict(zip(('#ad3628', '#7e241b', '#d9604a'), tones(colour))) if colour else {}
    return figtool.still(ART / f'figures/{figure}.fig', clip, float(seconds), skins.split(','), dyes)
