"""The brush: solid shapes in three tones under one ink line, on a square of 192 with its middle at 0,0."""
import math
from zlib import crc32

INK = '#1D1613'
TONES = 'dark', 'plain', 'light', 'shine'
DYES = {
    name: colours.split()
    for name, colours in {
        'bronze': '#7A5626 #BC8C47 #E6C585 #FFF0C8',
        'verdigris': '#2F5A4C #5E917B #9CC4AC #DDF0DF',
        'gold': '#A3660F #E3A92B #FFD976 #FFF6CF',
        'iron': '#4B5256 #858F92 #BAC5C6 #EDF4F2',
        'steel': '#7F8688 #C3C9C4 #EFF1E6 #FFFFFF',
        'black': '#1F1A1D #433D42 #77717A #BDB8C4',
        'blue': '#1C4258 #35728F #74B4CB #D2F1F7',
        'ice': '#5B8FA8 #A5D3E2 #DDF4F8 #FFFFFF',
        'jade': '#1F5F4D #3F9C7C #8FD3B4 #E2FBEC',
        'celadon': '#7E9C7C #BAD0A9 #E2EDCF #FFFFFF',
        'white': '#A79C88 #E2DAC6 #F8F3E6 #FFFFFF',
        'red': '#751E17 #B5382A #E0674C #FFC2A3',
        'purple': '#41194F #74358C #A96FBE #E9CCF2',
        'green': '#2F4F25 #5A8440 #97BC6A #DDEFB9',
        'wood': '#4A2B1B #7C4B2E #AB7449 #DCAE7E',
        'ebony': '#2A1C18 #4F372D #7C5C4A #B39478',
        'bamboo': '#8C6731 #C99C57 #EBCB8C #FFF0C9',
        'hide': '#4D2F1F #87583A #B98557 #E5BE90',
        'silk': '#B99F74 #E7D8B8 #FAF2DF #FFFFFF',
        'clay': '#6B3A26 #A9653F #D29567 #F2CDA4',
        'orange': '#9A3F12 #DD7427 #FFB057 #FFE6B4',
        'pink': '#9C4A5C #D98A94 #F5C3C3 #FFF0EC',
        'violet': '#3F3A78 #6F6BB4 #AFACE4 #ECEBFF',
        'bay': '#54301B #8A5230 #B57A4B #E0B083',
        'chestnut': '#64210F #A04526 #CF7746 #F2B488',
        'jet': '#19171D #37333D #66616F #ABA6B6',
        'dun': '#84602A #BF9650 #E2C284 #F8E6BE',
        'grey': '#5F605F #96979A #C3C5C4 #EDEEEA',
        'cream': '#A39780 #DCD2BD #F8F3E6 #FFFFFF',
        'fire': '#84200F #CC3F22 #F27D42 #FFC98A',
        'teal': '#0F2B2C #274E4D #56877F #A5D3C4',
        'ash': '#55504B #8B857D #B9B3A9 #E6E1D7',
    }.items()
}


def colour(word, dye='bronze'):
    """`dark` of this dye, `gold.light` of another, or #RRGGBB."""
    if word.startswith('#'):
        return word
    if word == 'ink':
        return INK
    other, _, tone = word.rpartition('.')
    return DYES[other or dye][TONES.index(tone)]


def mark(text, dye='bronze'):
    """`light M...` fills with a tone, `dark/3 M...` draws a line of that width, `dark*0.5 M...` is half clear."""
    how, path = text.split(' ', 1)
    how, _, seen = how.partition('*')
    tone, _, width = how.partition('/')
    paint = colour(tone, dye)
    style = f'fill="{paint}"'
    if width:
        style = f'fill="none" stroke="{paint}" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"'
    return f'<path d="{path}" {style}{f""" opacity="{seen}" """ if seen else ""}/>'


def solid(dye, outline, *marks, line=4.6, edge=INK):
    """A shape with its outline; the marks stay inside of it."""
    name = f'c{crc32(outline.encode()):x}'
    inside = ''.join(text if text.startswith('<') else mark(text, dye) for text in marks if text)
    inside = (
        f'<clipPath id="{name}"><path d="{outline}"/></clipPath><g clip-path="url(#{name})">{inside}</g>'
        if inside
        else ''
    )
    return (
        f'<path d="{outline}" fill="{colour("plain", dye)}"/>{inside}'
        f'<path d="{outline}" fill="none" stroke="{edge}" stroke-width="{line}" stroke-linejoin="round"/>'
    )


def cord(dye, path, width=5, line=4):
    """A line with an outline of its own: a string, a strap, a thin rod."""
    return (
        mark(f'ink/{width + line} {path}')
        + mark(f'plain/{width} {path}', dye)
        + mark(f'light/{width * 0.3:.1f} {path}', dye)
    )


def place(drawn, x=0, y=0, turn=0, size=1, across=None):
    across = size if across is None else across
    return f'<g transform="translate({x:g} {y:g}) rotate({turn:g}) scale({across:g} {size:g})">{drawn}</g>'


def letters(text, x, y, size, paint, turn=0, edge=None):
    """Characters around a point, one below the other."""
    ring = (
        f'stroke="{edge}" stroke-width="{size * 0.14:.1f}" stroke-linejoin="round" paint-order="stroke"' if edge else ''
    )
    lines = ''.join(
        f'<text x="0" y="{(index - (len(text) - 1) / 2) * size * 1.04 + size * 0.36:.1f}" {ring}>{one}</text>'
        for index, one in enumerate(text)
    )
    return (
        f'<g transform="translate({x:g} {y:g}) rotate({turn:g})" font-family="\'LXGW WenKai\'" font-weight="bold" '
        f'font-size="{size:g}" text-anchor="middle" fill="{colour(paint)}">{lines}</g>'
    )


def disc(x, y, across, up=None):
    up = across if up is None else up
    return (
        f'M{x - across:g},{y:g} a{across:g},{up:g} 0 1 0 {2 * across:g},0 a{across:g},{up:g} 0 1 0 {-2 * across:g},0Z'
    )


def ring(x, y, outer, inner):
    """A disc with a hole: fill-rule needs the hole the other way round."""
    return (
        disc(x, y, outer)
        + f' M{x - inner:g},{y:g} a{inner:g},{inner:g} 0 1 1 {2 * inner:g},0 a{inner:g},{inner:g} 0 1 1'
        f' {-2 * inner:g},0Z'
    )


def bar(left, top, right, bottom, round_=0):
    r = round_
    if not r:
        return f'M{left:g},{top:g} H{right:g} V{bottom:g} H{left:g}Z'
    return (
        f'M{left + r:g},{top:g} H{right - r:g} Q{right:g},{top:g} {right:g},{top + r:g} V{bottom - r:g} '
        f'Q{right:g},{bottom:g} {right - r:g},{bottom:g} H{left + r:g} Q{left:g},{bottom:g} {left:g},{bottom - r:g} '
        f'V{top + r:g} Q{left:g},{top:g} {left + r:g},{top:g}Z'
    )


def lines(points, closed=True):
    return 'M' + ' L'.join(f'{x:.4g},{y:.4g}' for x, y in points) + ('Z' if closed else '')


def wave(x, top, bottom, swing, length):
    """A line down the page that swings from side to side."""
    steps = max(1, round((bottom - top) / length))
    step = (bottom - top) / steps
    return f'M{x:g},{top:g} ' + ' '.join(
        f'q{swing if index % 2 else -swing:g},{step / 2:g} 0,{step:g}' for index in range(steps)
    )


def around(count, radius, first=0):
    for index in range(count):
        angle = math.radians(first + 360 * index / count)
        yield radius * math.cos(angle), radius * math.sin(angle)


def smooth(points):
    """A curve through points, ends included."""
    text = f'{points[0][0]:.4g},{points[0][1]:.4g}'
    padded = [points[0], *points, points[-1]]
    for (ax, ay), (bx, by), (cx, cy), (dx, dy) in zip(padded, padded[1:], padded[2:], padded[3:]):
        text += (
            f' C{bx + (cx - ax) / 6:.4g},{by + (cy - ay) / 6:.4g}'
            f' {cx - (dx - bx) / 6:.4g},{cy - (dy - by) / 6:.4g} {cx:.4g},{cy:.4g}'
        )
    return text


def taper(*points):
    """A body along x, y with half its width at each point: a tail, a horn, a dragon."""
    sides = [], []
    for index, (x, y, half) in enumerate(points):
        ax, ay = points[max(index - 1, 0)][:2]
        bx, by = points[min(index + 1, len(points) - 1)][:2]
        long = math.hypot(bx - ax, by - ay)
        for side, edge in zip((1, -1), sides):
            edge.append((x + side * half * (by - ay) / long, y - side * half * (bx - ax) / long))
    return f'M{smooth(sides[0])} L{smooth(sides[1][::-1])}Z'
