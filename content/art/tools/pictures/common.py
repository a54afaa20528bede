"""What all pictures share: colours, fonts, numbers, lines, letters, and where the finished ones are kept."""
import math
import sys
from decimal import ROUND_HALF_UP, Decimal
from pathlib import Path
from types import SimpleNamespace

ART = Path(__file__).resolve().parents[2]
sys.path.append(str(ART / 'tools/figures'))  # whose figures stand in these pictures too
PICTURES = {}  # file below content/ -> its text, or a function that draws it; draw.py writes them

C = SimpleNamespace(
    lacquer0='#120C0A',
    lacquer1='#1E1512',
    lacquer2='#2C1E19',
    lacquer3='#41302A',
    bronze0='#5E4424',
    bronze1='#9A7440',
    bronze2='#C89F5E',
    bronze3='#EBCF97',
    silk0='#F6ECD6',
    silk1='#EBDDBF',
    silk2='#D9C59E',
    silk3='#B99F74',
    ink0='#1D1613',
    ink1='#3A2D25',
    ink2='#6A5442',
    ink3='#8E7660',
    cinnabar='#AD3628',
    cinnabar_dark='#7E241B',
    cinnabar_light='#D9604A',
    jade='#3F7D6B',
    jade_dark='#24564A',
    jade_light='#7DB9A2',
    gold='#E0B04A',
    hp='#C4452F',
    mp='#3F7FA8',
    morale='#D9A33A',
)


def force(colour, letters, pinyin):
    return SimpleNamespace(colour=colour, letters=letters, pinyin=pinyin)


# Hue and lightness differ (style.py holds it); each force has a character on its flag too.
FORCE = {
    '秦': force('#262529', '#F4E7C8', 'qin'),  # black
    '楚': force('#B72C1B', '#FFF1D8', 'chu'),  # red
    '齐': force('#65277C', '#FBEBFF', 'qi'),  # deep violet
    '燕': force('#4673AD', '#FFFFFF', 'yan'),  # blue
    '赵': force('#F2BC38', '#2B1C08', 'zhao'),  # amber
    '魏': force('#6BAF8F', '#0E2A1D', 'wei'),  # celadon
    '韩': force('#A8E4EE', '#10292B', 'han'),  # pale sky
    '周': force('#F3E9D2', '#5B3A1E', 'zhou'),  # white
    '宋': force('#C77FA0', '#2B0E1B', 'song'),  # rose
    '中山': force('#8A5A34', '#FFEFD9', 'zhongshan'),
    '鲁': force('#9BAA58', '#1F2408', 'lu'),
    '卫': force('#B8ADA0', '#2A231D', 'wey'),
    '义渠': force('#D88338', '#2B1206', 'yiqu'),
}
FONTS = SimpleNamespace(
    title="'LXGW WenKai','AR PL UKai CN','Noto Serif CJK SC',serif",
    body="'LXGW WenKai','Noto Sans CJK SC',sans-serif",
)
STEPS = [Decimal(1).scaleb(-digits) for digits in range(7)]


class Chance:
    """The same numbers for the same seed, in every version of Python."""

    def __init__(self, seed):
        self.state = int(seed)

    def __call__(self):
        """From 0 to 1."""
        self.state = a = self.state + 0x6D2B79F5 & 0xFFFFFFFF
        t = (a ^ a >> 15) * (1 | a) & 0xFFFFFFFF
        t ^= t + (t ^ t >> 7) * (61 | t) & 0xFFFFFFFF
        return (t ^ t >> 14) / 0x100000000

    def between(self, low, high):
        return low + (high - low) * self()

    def pick(self, choices):
        return choices[int(self() * len(choices))]


def nearest(value):
    """The nearest whole number; of two, the larger."""
    return math.floor(value + 0.5)


def n(value, digits=1):
    """A number as short as SVG can have it; a half goes away from zero."""
    text = str(Decimal(value).quantize(STEPS[digits], ROUND_HALF_UP))
    if digits:
        text = text.rstrip('0').rstrip('.')
    return '0' if text == '-0' else text


def mix(a, b, share):
    """Two colours, with that share of the second."""
    pairs = zip(bytes.fromhex(a[1:]), bytes.fromhex(b[1:]))
    return '#' + ''.join(f'{nearest(x * (1 - share) + y * share):02x}' for x, y in pairs)


def polygon(points, closed=False):
    return 'M' + 'L'.join(f'{n(x)} {n(y)}' for x, y in points) + ('Z' if closed else '')


def smooth(points, closed=False, tension=1 / 6):
    """A curve through all points."""
    count = len(points)

    def at(i):
        return points[i % count if closed else max(0, min(count - 1, i))]

    path = f'M{n(points[0][0])} {n(points[0][1])}'
    for i in range(count if closed else count - 1):
        (ax, ay), (bx, by), (cx, cy), (dx, dy) = at(i - 1), at(i), at(i + 1), at(i + 2)
        path += (
            f'C{n(bx + (cx - ax) * tension)} {n(by + (cy - ay) * tension)}'
            f' {n(cx - (dx - bx) * tension)} {n(cy - (dy - by) * tension)} {n(cx)} {n(cy)}'
        )
    return path + ('Z' if closed else '')


def brush(points, width):
    """A brush stroke through the points; width(t) from 0 to 1."""
    left, right = [], []
    for i, (x, y) in enumerate(points):
        (ax, ay), (bx, by) = points[max(0, i - 1)], points[min(len(points) - 1, i + 1)]
        length = math.hypot(bx - ax, by - ay) or 1
        dx, dy = (bx - ax) / length, (by - ay) / length
        half = width(i / (len(points) - 1)) / 2
        left.append((x - dy * half, y + dx * half))
        right.append((x + dy * half, y - dx * half))
    return smooth(left + right[::-1], True, 1 / 7)


def text(words, x, y, size, fill, *, font=FONTS.body, anchor=None, weight=None, spacing=None, more=''):
    return (
        f'<text x="{n(x)}" y="{n(y)}" font-family="{font}" font-size="{size}" fill="{fill}"'
        + (f' text-anchor="{anchor}"' if anchor else '')
        + (f' font-weight="{weight}"' if weight else '')
        + (f' letter-spacing="{spacing}"' if spacing else '')
        + f'{more}>{words}</text>'
    )


def vtext(words, x, y, size, fill, *, leading=1.12, **options):
    """Vertical writing, one character under another."""
    options = {'anchor': 'middle', **options}
    return ''.join(text(one, x, y + i * size * leading, size, fill, **options) for i, one in enumerate(words))


def svg(width, height, body, attributes=''):
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
        f'viewBox="0 0 {width} {height}"{attributes}>{body}</svg>\n'
    )


def stops(*colours):
    """Each: offset, colour and perhaps opacity."""
    return ''.join(
        f'<stop offset="{offset}" stop-color="{colour}"'
        + (f' stop-opacity="{seen[0]}"/>' if seen and seen[0] < 1 else '/>')
        for offset, colour, *seen in colours
    )


def gradient(name, *colours):
    """From top to bottom."""
    return f'<linearGradient id="{name}" x1="0" y1="0" x2="0" y2="1">{stops(*colours)}</linearGradient>'


def silk(red, green, blue):
    """The filter that shows the threads, in that colour."""
    return (
        '<filter id="silk" x="0" y="0" width="1" height="1">'
        '<feTurbulence type="fractalNoise" baseFrequency=".55 .018" numOctaves="2" seed="3" result="a"/>'
        '<feTurbulence type="fractalNoise" baseFrequency=".018 .55" numOctaves="2" seed="8" result="b"/>'
        '<feComposite in="a" in2="b" operator="arithmetic" k2=".5" k3=".5"/>'
        f'<feColorMatrix values="0 0 0 0 {red}  0 0 0 0 {green}  0 0 0 0 {blue}  1.1 1.1 0 0 -.93"/>'
        '<feComponentTransfer><feFuncA type="discrete" tableValues="0 .16 .34 .55"/></feComponentTransfer></filter>'
    )


def publish(path, drawn):
    """path: below content/; drawn: the text, or a function that gives it."""
    PICTURES[path] = drawn
