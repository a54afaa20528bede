"""SVG to PNG in the 256 colours that suit it best, dithered, if one cannot tell it from the full picture: that takes
under half the room and is decoded in half the time. This file's text is part of each picture's key in the cache: a
change here bakes all of them again."""
import ctypes
import io
import os
import struct
import subprocess
import zlib
from ctypes import POINTER, byref, c_char_p, c_double, c_float, c_int, c_size_t, c_ubyte, c_uint, c_void_p

from PIL import Image

os.environ['OMP_NUM_THREADS'] = '1'  # every core has a picture of its own; libimagequant's threads would only wait
imagequant = ctypes.CDLL('libimagequant.so.0')
deflate = ctypes.CDLL('libdeflate.so.0')

LEAST_QUALITY = 92  # of 100; below, flat colours look sandy
TOO_LOW = 99
FULLY_DITHERED = 1
PACKING_LEVEL = 10  # of 12; the last two take half as long again for next to nothing
NO_FILTER = b'\0'
PALETTE, RGBA = 3, 6  # a PNG's kinds of colour


class Palette(ctypes.Structure):
    _fields_ = [('count', c_uint), ('rgba', c_ubyte * 4 * 256)]


def declare(library, result, name, *arguments):
    function = getattr(library, name)
    function.restype, function.argtypes = result, arguments
    return function


new_settings = declare(imagequant, c_void_p, 'liq_attr_create')
new_image = declare(imagequant, c_void_p, 'liq_image_create_rgba', c_void_p, c_char_p, c_int, c_int, c_double)
set_quality = declare(imagequant, c_int, 'liq_set_quality', c_void_p, c_int, c_int)
choose_colours = declare(imagequant, c_int, 'liq_image_quantize', c_void_p, c_void_p, POINTER(c_void_p))
set_dithering = declare(imagequant, c_int, 'liq_set_dithering_level', c_void_p, c_float)
write_pixels = declare(imagequant, c_int, 'liq_write_remapped_image', c_void_p, c_void_p, c_char_p, c_size_t)
palette_of = declare(imagequant, POINTER(Palette), 'liq_get_palette', c_void_p)
free_choice = declare(imagequant, None, 'liq_result_destroy', c_void_p)
free_image = declare(imagequant, None, 'liq_image_destroy', c_void_p)
free_settings = declare(imagequant, None, 'liq_attr_destroy', c_void_p)

new_packer = declare(deflate, c_void_p, 'libdeflate_alloc_compressor', c_int)
most_packed = declare(deflate, c_size_t, 'libdeflate_zlib_compress_bound', c_void_p, c_size_t)
pack_bytes = declare(deflate, c_size_t, 'libdeflate_zlib_compress', c_void_p, c_char_p, c_size_t, c_char_p, c_size_t)
free_packer = declare(deflate, None, 'libdeflate_free_compressor', c_void_p)


def render(svg):
    svg = svg.replace('font-weight="bold"', 'font-weight="600"')  # else Debian 13 makes the boldest letters bolder
    drawn = subprocess.run(['rsvg-convert', '--unlimited'], input=svg.encode(), stdout=subprocess.PIPE, check=True)
    return encode(Image.open(io.BytesIO(drawn.stdout)).convert('RGBA'))


def encode(image):
    colours, pixels = reduce(image)
    stride = len(pixels) // image.height
    rows = b''.join(NO_FILTER + pixels[start:start + stride] for start in range(0, len(pixels), stride))
    palette = chunk(b'PLTE', b''.join(colour[:3] for colour in colours)) + \
        chunk(b'tRNS', bytes(colour[3] for colour in colours)) if colours else b''
    return (b'\x89PNG\r\n\x1a\n' +
            chunk(b'IHDR', struct.pack('>IIBBBBB', *image.size, 8, PALETTE if colours else RGBA, 0, 0, 0)) +
            palette + chunk(b'IDAT', pack(rows)) + chunk(b'IEND', b''))


def reduce(image):
    """The colours, as RGBA, and each pixel's place among them; if 256 don't do, none and the pixels themselves."""
    settings, choice, pixels = new_settings(), c_void_p(), ctypes.create_string_buffer(image.width * image.height)
    rgba, colours = image.tobytes(), []
    set_quality(settings, LEAST_QUALITY, 100)
    source = new_image(settings, rgba, *image.size, 0)
    failure = choose_colours(source, settings, byref(choice))
    if not failure:
        set_dithering(choice, FULLY_DITHERED)
        failure = write_pixels(choice, source, pixels, len(pixels))
        palette = palette_of(choice).contents
        colours = [bytes(colour) for colour in palette.rgba[:palette.count]]
        free_choice(choice)
    free_image(source)
    free_settings(settings)
    if failure not in (0, TOO_LOW):
        raise ValueError(f'libimagequant fails with {failure}')
    return ([], rgba) if failure else (colours, pixels.raw)


def pack(rows):
    packer = new_packer(PACKING_LEVEL)
    room = ctypes.create_string_buffer(most_packed(packer, len(rows)))
    length = pack_bytes(packer, rows, len(rows), room, len(room))
    free_packer(packer)
    return room.raw[:length]


def chunk(kind, data):
    return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))
