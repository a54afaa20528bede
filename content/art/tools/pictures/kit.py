"""The user interface's kit. Margins for nine-slicing: top right bottom left, in the part's own units."""
import math

from common import C, FORCE, gradient, n, publish


def part(name, w, h, slice_, body, title=None):
    publish(
        f'art/ui/{name}.svg',
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{w}" height="{h}" viewBox="0 0 {w} {h}"'
        + f' data-slice="{slice_}">\n<title>'
        + (title or name)
        + f'</title>\n{body.strip()}\n</svg>\n',
    )


BR = gradient('b', (0, C.bronze3), (0.35, C.bronze2), (1, C.bronze1))


def definitions(s):
    return f'<defs>{s}</defs>'


def fret(w, h, m, s, col, sw=2):
    """Squared spiral in each corner: the thunder pattern of cast bronze."""
    u = s / 5
    d = f'M0 {n(u * 5)}V0H{n(u * 5)}M{n(u * 1.7)} {n(u * 5)}V{n(u * 1.7)}H{n(u * 5)}V{n(u * 3.4)}' f'H{n(u * 3.4)}'
    return (
        f'<g fill="none" stroke="{col}" stroke-width="{sw}" stroke-linejoin="miter">'
        + ''.join(
            f'<path transform="translate({x} {y}) scale({a} {b})" d="{d}"/>'
            for x, y, a, b in [(m, m, 1, 1), (w - m, m, -1, 1), (m, h - m, 1, -1), (w - m, h - m, -1, -1)]
        )
        + '</g>'
    )


def step(x, y, w, h, c):
    """A box whose corners step inwards."""
    return (
        f'M{x + c} {y}H{x + w - c}V{y + c}H{x + w}V{y + h - c}H{x + w - c}V{y + h}H{x + c}V{y + h - c}H{x}'
        f'V{y + c}H{x + c}Z'
    )


part(
    'panel',
    112,
    112,
    '32 32 32 32',
    definitions(BR + gradient('s', (0, C.silk0), (1, C.silk1)))
    + f'\n<rect x="1" y="1" width="110" height="110" rx="3" fill="{C.lacquer1}"/>'
    + '<rect x="2.5" y="2.5" width="107" height="107" rx="2" fill="url(#s)" stroke="url(#b)"'
    + f' stroke-width="3"/>\n<rect x="8" y="8" width="96" height="96" fill="none" stroke="{C.silk3}"'
    + f' stroke-opacity=".75" stroke-width="1"/>{fret(112, 112, 8, 17, C.bronze1, 2)}',
    'Content panel: silk in a bronze edge',
)
part(
    'panel-dark',
    112,
    112,
    '32 32 32 32',
    definitions(BR + gradient('s', (0, C.lacquer2), (1, C.lacquer1)))
    + f'\n<rect x="1" y="1" width="110" height="110" rx="3" fill="{C.lacquer0}"/>'
    + '<rect x="2" y="2" width="108" height="108" rx="2.5" fill="url(#s)" fill-opacity=".97"'
    + ' stroke="url(#b)" stroke-width="2"/>\n'
    + f'<rect x="7.5" y="7.5" width="97" height="97" fill="none" stroke="{C.bronze0}"'
    + f' stroke-width="1"/>{fret(112, 112, 7.5, 17, C.bronze2, 1.8)}',
    'Lacquer panel: navigation, bars, battle',
)
part(
    'panel-plain',
    48,
    48,
    '12 12 12 12',
    definitions(gradient('s', (0, C.lacquer2, 0.94), (1, C.lacquer1, 0.94)))
    + f'<rect x="1" y="1" width="46" height="46" rx="3" fill="url(#s)" stroke="{C.bronze1}"'
    + ' stroke-width="1.5"/>',
    'Small lacquer plate: tooltips, chips',
)
part(
    'inset',
    48,
    48,
    '12 12 12 12',
    f'<rect x="1" y="1" width="46" height="46" rx="2" fill="{C.silk2}" fill-opacity=".5"'
    f' stroke="{C.silk3}" stroke-width="1"/><path d="M2 2.5'
    f'H46" stroke="{C.ink2}" stroke-opacity=".28" stroke-width="2"/>',
    'Sunk field on silk',
)

# A hanging-scroll rod with turned bronze ends.
cap = (
    '<rect x="1" y="17" width="9" height="30" rx="4" fill="url(#b)"/>'
    '<rect x="10" y="10" width="9" height="44" rx="3" fill="url(#b)"/>'
    f'<rect x="19" y="6" width="4" height="52" fill="{C.bronze0}"/>'
    '<path d="M3 22H8M12 15H17" stroke="#fff" stroke-opacity=".5" stroke-width="2"/>'
)
part(
    'titlebar',
    192,
    64,
    '0 44 0 44',
    definitions(BR + gradient('s', (0, '#4A2A20'), (0.5, '#351C16'), (1, '#22120E')))
    + '\n<rect x="20" y="6" width="152" height="52" fill="url(#s)"/>'
    + '<path d="M20 7.5H172M20 56.5H172" stroke="url(#b)" stroke-width="3"/>'
    + f'<path d="M23 12.5H169M23 51.5H169" stroke="{C.bronze1}" stroke-opacity=".55" stroke-width="1"/>\n'
    + f'{cap}<g transform="translate(192 0) scale(-1 1)">{cap}</g>',
    'Title bar: a lacquered scroll rod',
)


def button(name, f0, f1, edge, *, dy=0, line=2, inner=C.bronze1, ia=0.5, x='', letters=None):
    return part(
        name,
        128,
        56,
        '16 24 16 24',
        definitions((BR if edge == 'b' else '') + gradient('s', (0, f0), (1, f1)))
        + f'\n<path d="{step(1.5, 1.5, 125, 53, 6)}" fill="{C.lacquer0}" fill-opacity=".85"/>\n'
        + f'<path d="{step(3, 3 + dy, 122, 50 - dy, 6)}" fill="url(#s)" stroke="'
        + ('url(#b)' if edge == 'b' else edge)
        + '" stroke-width="'
        + str(line)
        + f'" stroke-linejoin="miter"/>\n<path d="{step(8, 8 + dy, 112, 40 - dy, 5)}" fill="none" stroke="'
        + inner
        + '" stroke-opacity="'
        + str(ia)
        + '" stroke-width="1"/>'
        + x,
        letters,
    )


button('button-normal', '#4A2D22', '#2E1B15', 'b', letters='Button, normal. Text: silk0')
button(
    'button-highlighted',
    '#6B3A28',
    '#47251B',
    C.bronze3,
    line=2.5,
    inner=C.bronze3,
    ia=0.8,
    letters='Button, pointer on it. Text: white',
)
button('button-pressed', '#1F120E', '#2E1B15', C.bronze1, dy=2, letters='Button, pressed. Text moves 2 down')
button(
    'button-disabled',
    '#3A332E',
    '#302A26',
    '#6B6058',
    inner='#6B6058',
    ia=0.3,
    letters='Button, disabled. Text: #A79A8C',
)
button(
    'button-primary',
    '#C24532',
    '#8E2A1E',
    'b',
    inner='#F3C9A0',
    ia=0.55,
    letters='The one main action of a screen. Text: white',
)
button('button-primary-highlighted', '#DB5A43', '#A83425', C.bronze3, line=2.5, inner='#FFE3C0', ia=0.9)
button('button-primary-pressed', '#7A2218', '#95301F', C.bronze1, dy=2, inner='#F3C9A0', ia=0.4)


def coin(x, y, r, a=C.bronze3, b=C.bronze1):
    """Round coin with a square hole."""
    return (
        f'<circle cx="{x}" cy="{y}" r="{r}" fill="{C.lacquer0}"/>'
        f'<circle cx="{x}" cy="{y}" r="{r - 1.2}" fill="{a}"/>'
        f'<circle cx="{x}" cy="{y}" r="{r - 3}" fill="none" stroke="{b}" stroke-width="1.6"/>'
        f'<rect x="{x - r * 0.28}" y="{y - r * 0.28}" width="{n(r * 0.56)}" height="{n(r * 0.56)}"'
        f' fill="{C.lacquer1}" stroke="{b}" stroke-width="1.4"/>'
    )


part(
    'toggle-on',
    76,
    40,
    '0 0 0 0',
    f'<rect x="1.5" y="5.5" width="73" height="29" rx="14.5" fill="{C.jade}" stroke="{C.bronze2}"'
    ' stroke-width="2"/><path d="M14 20l5 5 9-10" fill="none" stroke="#fff"'
    f' stroke-width="3"/>{coin(56, 20, 18)}',
)
part(
    'toggle-off',
    76,
    40,
    '0 0 0 0',
    f'<rect x="1.5" y="5.5" width="73" height="29" rx="14.5" fill="{C.lacquer3}" stroke="{C.ink3}"'
    + ' stroke-width="2"/>'
    + coin(20, 20, 18, '#B7A994', '#7A6E60'),
)
part(
    'checkbox-off',
    36,
    36,
    '0 0 0 0',
    f'<rect x="3" y="3" width="30" height="30" rx="2" fill="{C.silk0}" stroke="{C.ink2}"' ' stroke-width="2.5"/>',
)
part(
    'checkbox-on',
    36,
    36,
    '0 0 0 0',
    f'<rect x="3" y="3" width="30" height="30" rx="2" fill="{C.cinnabar}" stroke="{C.cinnabar_dark}"'
    ' stroke-width="2.5"/><path d="M9.5 18.5c3 1.6 4.8 4 6 7 2.600-7.500 6-12.500 11.500-17"'
    ' fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round"/>',
)
part(
    'row-normal',
    96,
    52,
    '8 20 8 20',
    f'<path d="M10 51H86" stroke="{C.silk3}" stroke-opacity=".7" stroke-width="1"/>',
    'List row on silk',
)
part(
    'row-highlighted',
    96,
    52,
    '8 20 8 20',
    f'<rect x="1" y="1" width="94" height="50" fill="{C.bronze1}" fill-opacity=".14"/>'
    f'<path d="M10 51H86" stroke="{C.silk3}" stroke-opacity=".7" stroke-width="1"/>',
    'List row under the pointer',
)
part(
    'row-pressed',
    96,
    52,
    '8 20 8 20',
    f'<rect x="1" y="1" width="94" height="50" fill="{C.bronze1}" fill-opacity=".24"/>'
    f'<path d="M10 51H86" stroke="{C.silk3}" stroke-opacity=".7" stroke-width="1"/>',
    'Pressed list row',
)
part(
    'row-selected',
    96,
    52,
    '8 20 8 20',
    definitions(
        f'<linearGradient id="s"><stop offset="0" stop-color="{C.cinnabar}" stop-opacity=".26"/>'
        f'<stop offset="1" stop-color="{C.cinnabar}" stop-opacity=".13"/></linearGradient>'
    )
    + '<rect x="1" y="1" width="94" height="50" fill="url(#s)"/>'
    + f'<rect x="1" y="1" width="6" height="50" fill="{C.cinnabar}"/>'
    + f'<path d="M7 1.500H95M7 50.500H95" stroke="{C.cinnabar}" stroke-opacity=".55" stroke-width="1"/>',
    'Selected row on silk: wash and a red edge',
)
part(
    'scroll-track',
    20,
    64,
    '12 0 12 0',
    f'<rect x="6" y="2" width="8" height="60" rx="4" fill="{C.ink2}" fill-opacity=".28"/>',
)
part(
    'scroll-thumb',
    20,
    64,
    '16 0 16 0',
    definitions(
        f'<linearGradient id="s"><stop offset="0" stop-color="{C.bronze3}"/>'
        f'<stop offset="1" stop-color="{C.bronze1}"/></linearGradient>'
    )
    + f'<rect x="3" y="1" width="14" height="62" rx="3" fill="url(#s)" stroke="{C.bronze0}"'
    + f' stroke-width="1.5"/><path d="M4 9H16M4 55H16" stroke="{C.bronze0}" stroke-width="1.5"/>',
    'Scroll thumb: a bamboo slip',
)
part(
    'field-normal',
    96,
    52,
    '12 16 12 16',
    f'<rect x="2" y="2" width="92" height="48" rx="2" fill="#FBF5E6" stroke="{C.ink3}"'
    f' stroke-width="2"/><path d="M4 4.500H92" stroke="{C.ink2}" stroke-opacity=".25"'
    ' stroke-width="3"/>',
)
part(
    'field-focus',
    96,
    52,
    '12 16 12 16',
    f'<rect x="2" y="2" width="92" height="48" rx="2" fill="#FFFBF0" stroke="{C.cinnabar}"' ' stroke-width="3"/>',
)
part(
    'gauge-frame',
    96,
    32,
    '0 20 0 20',
    f'{definitions(BR)}<path d="M10 2H86L94 16 86 30H10'
    f'L2 16Z" fill="{C.lacquer0}" stroke="url(#b)" stroke-width="2.500"/>'
    '<path d="M13 6.500H83L88.500 16 83 25.500H13L7.500 16Z" fill="#2A1D18"/>',
    'Gauge frame: the fill goes 8 inside it',
)
for k, a, b, c, shine in [
    ('hp', '#E8745A', C.hp, '#8E2A1C', '.45'),
    ('mp', '#7FBBD6', C.mp, '#25587A', '.45'),
    ('morale', '#F4CC6E', C.morale, '#9A6B1C', '.45'),
    ('jade', '#86C2A8', C.jade, C.jade_dark, '.45'),
    ('lost', '#6A5646', '#543F33', '#3E2D25', '.1'),  # who has fallen: no brighter than the empty rest needs
]:
    part(
        'gauge-fill-' + k,
        64,
        20,
        '0 12 0 12',
        definitions(gradient('s', (0, a), (0.4, b), (1, c)))
        + '<path d="M6 1H58L63 10 58 19H6L1 10Z" fill="url(#s)"/>'
        + f'<path d="M7 4.500H57" stroke="#fff" stroke-opacity="{shine}" stroke-width="2"/>',
        'Gauge fill ' + k,
    )
part(
    'message',
    160,
    160,
    '72 40 44 40',
    definitions(BR + gradient('s', (0, C.silk0), (1, C.silk1)) + gradient('h', (0, '#4A2A20'), (1, '#2A1611')))
    + f'\n<rect x="1" y="1" width="158" height="158" rx="4" fill="{C.lacquer0}"/>'
    + '<rect x="3" y="3" width="154" height="154" rx="2" fill="url(#s)" stroke="url(#b)"'
    + ' stroke-width="3"/><rect x="4.500" y="4.500" width="151" height="52" fill="url(#h)"/>'
    + '<path d="M4 57.500H156" stroke="url(#b)" stroke-width="3"/>'
    + f'<path d="M4 62.500H156" stroke="{C.silk3}" stroke-width="1"/>\n'
    + '<path d="M9 135V151H25M14 135V146H25V141H20M151 135V151H135M146 135V146H135V141'
    + f'H140" fill="none" stroke="{C.bronze1}" stroke-width="2"/>',
    'Message box: title in the top 56',
)
part(
    'speech',
    96,
    96,
    '24 24 24 24',
    f'<path d="{step(3, 3, 90, 90, 8)}" fill="#FBF4E2" stroke="{C.ink1}" stroke-width="3"/>'
    f'<path d="{step(9, 9, 78, 78, 7)}" fill="none" stroke="{C.silk3}" stroke-width="1"/>',
    'Speech box',
)
part(
    'portrait-frame',
    128,
    128,
    '28 28 28 28',
    f'{definitions(BR)}<path d="M0 0H128V128H0ZM12 12V116H116'
    f'V12Z" fill-rule="evenodd" fill="{C.lacquer1}"/>'
    '<rect x="2" y="2" width="124" height="124" fill="none" stroke="url(#b)" stroke-width="3"/>'
    '<rect x="11" y="11" width="106" height="106" fill="none" stroke="url(#b)" stroke-width="2"/>\n'
    f'{fret(128, 128, 6, 15, C.bronze3, 1.6)}',
    'Portrait frame: the picture shows through, 12 inside',
)
part(
    'slot-empty',
    96,
    96,
    '0 0 0 0',
    f'<rect x="2" y="2" width="92" height="92" rx="3" fill="{C.lacquer1}" fill-opacity=".6"'
    f' stroke="{C.ink2}" stroke-width="2" stroke-dasharray="6 5"/>',
)
part(
    'tab-normal',
    128,
    56,
    '16 28 8 28',
    f'<path d="M4 56V12L12 4H116L124 12V56Z" fill="#33221C" stroke="{C.bronze0}" stroke-width="2"/>',
    'Tab. Text: silk2',
)
part(
    'tab-selected',
    128,
    56,
    '16 28 8 28',
    definitions(BR + gradient('s', (0, C.silk0), (1, C.silk0)))
    + '<path d="M3 58V11L11 3H117L125 11V58" fill="url(#s)" stroke="url(#b)" stroke-width="3"/>'
    + f'<path d="M14 8.500H114" stroke="{C.cinnabar}" stroke-width="4"/>',
    'Selected tab: joins the silk panel under it. Text: ink0',
)
part(
    'focus',
    64,
    64,
    '20 20 20 20',
    '<path d="M3 18V3H18M46 3H61V18M61 46V61H46M18 61H3' 'V46" fill="none" stroke="#FFE9B8" stroke-width="4"/>',
    'Corner marks: what a small map shows large',
)
part(
    'key-cap',
    32,
    32,
    '8 8 8 8',
    f'<rect x="1" y="1" width="30" height="30" rx="4" fill="{C.bronze2}" stroke="{C.bronze0}"'
    ' stroke-width="2"/><path d="M5 5.500H27" stroke="#FFE9B8" stroke-opacity=".6" stroke-width="2"/>',
    'Key that taps a button, on its corner. Text: ink0',
)
st = ''.join(
    f'<stop offset="{o}" stop-color="#0B0605" stop-opacity="{a}"/>'
    for o, a in [(0, 0.5), (0.25, 0.36), (0.5, 0.2), (0.75, 0.07), (1, 0)]
)
E = 40
M = 56


def L(serial, a):
    return f'<linearGradient id="{serial}" {a}>{st}</linearGradient>'


def R(serial, x, y):
    return (
        f'<radialGradient id="{serial}" gradientUnits="userSpaceOnUse" cx="{x}" cy="{y}"'
        f' r="{E}">{st}</radialGradient>'
    )


part(
    'shadow',
    96,
    96,
    '40 40 40 40',
    definitions(
        L('t', 'x1="0" y1="1" x2="0" y2="0"')
        + L('d', 'x1="0" y1="0" x2="0" y2="1"')
        + L('l', 'x1="1" y1="0" x2="0" y2="0"')
        + L('r', 'x1="0" y1="0" x2="1" y2="0"')
        + R('a', E, E)
        + R('b', M, E)
        + R('c', E, M)
        + R('e', M, M)
    )
    + '<path d="M0 0H40V40H0Z" fill="url(#a)"/><path d="M56 0H96V40H56Z" fill="url(#b)"/>'
    + '<path d="M0 56H40V96H0Z" fill="url(#c)"/><path d="M56 56H96V96H56Z" fill="url(#e)"/>'
    + '<path d="M40 0H56V40H40Z" fill="url(#t)"/><path d="M40 56H56V96H40Z" fill="url(#d)"/>'
    + '<path d="M0 40H40V56H0Z" fill="url(#l)"/><path d="M56 40H96V56H56Z" fill="url(#r)"/>'
    + '<path d="M40 40H56V56H40Z" fill="#0B0605" fill-opacity=".5"/>',
    'Soft shadow: 20 outside the panel, 6 lower',
)

# Bronze mirror: the month clock. The game writes the month, turns the hand and colours the past months.
s = definitions(
    '<radialGradient id="m" cx=".42" cy=".36" r=".75"><stop offset="0" stop-color="#6E7F6C"/>'
    + '<stop offset=".55" stop-color="#475A50"/><stop offset="1"'
    + ' stop-color="#2A3833"/></radialGradient>'
    + BR
)
s += (
    f'<circle cx="128" cy="128" r="126" fill="{C.lacquer0}"/>'
    '<circle cx="128" cy="128" r="122" fill="url(#m)" stroke="url(#b)" stroke-width="5"/>'
    '<circle cx="128" cy="128" r="80" fill="#241814" stroke="url(#b)" stroke-width="3"/>'
    f'<circle cx="128" cy="128" r="74" fill="none" stroke="{C.bronze0}" stroke-width="1.500"/>'
)
for i in range(12):
    a = i * math.pi / 6 - math.pi / 12 - math.pi / 2
    s += (
        f'<path d="M{n(128 + 82 * math.cos(a))} {n(128 + 82 * math.sin(a))}'
        f'L{n(128 + 119 * math.cos(a))} {n(128 + 119 * math.sin(a))}" stroke="{C.bronze2}"'
        ' stroke-opacity=".6" stroke-width="2"/>'
    )
part('month-clock', 256, 256, '0 0 0 0', s, 'Month clock: ring radius 82 to 119, 30 degrees a month')
half = math.pi / 12
across, up = math.sin(half), math.cos(half)
part(
    'month',
    256,
    256,
    '0 0 0 0',
    f'<path d="M{n(128 - 119 * across)} {n(128 - 119 * up)}A119 119 0 0 1 {n(128 + 119 * across)} {n(128 - 119 * up)}'
    f'L{n(128 + 82 * across)} {n(128 - 82 * up)}A82 82 0 0 0 {n(128 - 82 * across)} {n(128 - 82 * up)}Z" fill="#fff"/>',
    'One month of the clock, at its top',
)
k = '楚'
f = FORCE[k]
part(
    'seal-chu',
    96,
    96,
    '0 0 0 0',
    f'<rect x="3" y="3" width="90" height="90" rx="8" fill="{f.colour}" stroke="{C.bronze3}"'
    ' stroke-width="4"/><rect x="10" y="10" width="76" height="76" rx="4" fill="none"'
    f' stroke="{f.letters}" stroke-opacity=".55" stroke-width="2"/>'
    '<text x="48" y="67" font-family="\'LXGW WenKai\',\'AR PL UKai CN\',serif" font-weight="bold"'
    f' font-size="56" text-anchor="middle" fill="{f.letters}">{k}</text>',
    "The window's icon",
)
part(
    'soft-edge',
    8,
    64,
    '0 0 0 0',
    '<defs><linearGradient id="s" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff"/>'
    + '<stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs>'
    + '<rect width="8" height="64" fill="url(#s)"/>',
    "Soft edge: what scrolls below it comes and goes without a cut; the view gives it the ground's colour",
)
