"""SVG to a PNG of the 256 colours that suit it best. That shows no difference in our portraits, which are flat, and takes
a quarter of the room. This file's text is part of each such picture's key in the cache."""
import io

import raster
from PIL import Image

COLOURS = 256


def render(svg):
    drawn = Image.open(io.BytesIO(raster.render(svg))).convert('RGB')
    palette = drawn.quantize(COLOURS, method=Image.Quantize.LIBIMAGEQUANT)
    out = io.BytesIO()
    drawn.quantize(palette=palette, dither=Image.Dither.NONE).save(out, 'PNG', optimize=True)
    return out.getvalue()
