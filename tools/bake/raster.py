"""SVG to PNG. This file's text is part of each picture's key in the cache: a change here bakes all of them again."""
import io
import struct
import subprocess
import zlib

from PIL import Image, ImageChops

FILTER_NONE, FILTER_UP = b'\0', b'\2'
COLOUR_TYPES = {'RGB': 2, 'RGBA': 6}


def render(svg):
    drawn = subprocess.run(['rsvg-convert', '--unlimited'], input=svg.encode(), stdout=subprocess.PIPE, check=True)
    image = Image.open(io.BytesIO(drawn.stdout)).convert('RGBA')
    opaque = image.getextrema()[3][0] == 255
    return encode(image.convert('RGB') if opaque else image)


def encode(image):
    """Lossless, with one of the two cheapest row filters throughout. For our pictures that is no larger than the usual
    choice row by row, and decodes in half the time."""
    above = Image.new(image.mode, image.size)
    above.paste(image, (0, 1))
    forms = rows(image, FILTER_NONE), rows(ImageChops.subtract_modulo(image, above), FILTER_UP)
    head = struct.pack('>IIBBBBB', *image.size, 8, COLOUR_TYPES[image.mode], 0, 0, 0)
    pixels = min((zlib.compress(form, 6) for form in forms), key=len)
    return b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', head) + chunk(b'IDAT', pixels) + chunk(b'IEND', b'')


def rows(image, row_filter):
    data = image.tobytes()
    length = len(data) // image.height
    return b''.join(row_filter + data[start:start + length] for start in range(0, len(data), length))


def chunk(kind, data):
    return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))
