"""The first screens: mist and night, the name, the bamboo book, the small map."""
import math

from common import C, Chance, FONTS, FORCE, gradient, mix, n, polygon, publish, silk, smooth, svg, text, vtext
from geography import GEO, project
from things import cloud, ridge, shape, stroke


W = 2400
H = 1080
mid = W / 2


def save(name, w, h, body, attr=''):
    return publish(f'views/pictures/{name}.svg', svg(w, h, body, attr))


def weave(opacity):
    return f'<rect width="{W}" height="{H}" filter="url(#silk)" opacity="{opacity}"/>'


def scroll(x, y):
    """Night: dark hills, a bronze moon, the states' banners where wide windows have room."""
    return (
        f'<path transform="translate({x} {y})" d="M-34 8H20a12 12 0 1 0-12-12 7 7 0 1 0 7-7M-34 8'
        'a10 10 0 1 1 10-10 5.500 5.500 0 1 1-5.500-5.500M20 8H34"/>'
    )


clouds = (
    f'<rect width="192" height="128" fill="{C.lacquer1}"/>'
    f'<g fill="none" stroke="{C.bronze1}" stroke-opacity=".17" stroke-width="2"'
    f' stroke-linecap="round">{scroll(48, 34)}{scroll(144, 98)}</g>'
)
s = (
    f'<rect width="{W}" height="{H}" fill="url(#tile)"/>'
    f'<rect width="{W}" height="460" fill="url(#warm)"/>'
    f'<circle cx="{n(mid)}" cy="330" r="300" fill="url(#halo)"/>'
)
for seed, y, amp, step, fill, o in [
    (12, 940, 260, 260, '#3F2B22', 0.3),
    (40, 1030, 200, 300, '#2E1F18', 0.4),
    (7, 1110, 170, 280, '#1D1310', 0.5),
]:
    r = ridge(seed, y, amp, step, W, H)
    s += f'<path d="{r.d}" fill="{fill}"/>{stroke(r.top, 2, C.bronze1, o)}'


def rod(x, w):
    return (
        f'<rect x="{x}" y="112" width="{w}" height="13" rx="6" fill="{C.bronze0}" stroke="{C.lacquer0}"'
        f' stroke-width="2"/><path d="M{x + 8} 116H{x + w - 8}" stroke="{C.bronze2}" stroke-width="2"/>'
    )


def flag(f, x, h):
    w = 118
    c = mix(FORCE[f].colour, '#1A1210', 0.42)
    t = mix(FORCE[f].letters, '#1A1210', 0.25)
    y = 128
    m = x + w / 2
    return (
        f'<path d="M{x + 16} 110v24M{x + w - 16} 110v24" stroke="{C.bronze1}" stroke-width="9"/>'
        + shape(f'M{x} {y}H{x + w}V{y + h}L{n(m)} {y + h - 34}L{x} {y + h}Z', c, 3, C.bronze0)
        + stroke(f'M{x + 7} {y + 7}H{x + w - 7}V{y + h - 11}L{n(m)} {y + h - 43}L{x + 7} {y + h - 11}Z', 1.5, t, 0.4)
        + text(f, m, y + h * 0.46, 78, t, anchor='middle', weight='bold', font=FONTS.title)
    )


def night(path, s):
    body = (
        '<defs><pattern id="tile" width="192" height="128"'
        + f' patternUnits="userSpaceOnUse">{clouds}</pattern>'
        + gradient('warm', (0, '#7A3A24', 0.55), (1, '#7A3A24', 0))
        + '<radialGradient id="halo"><stop offset="0" stop-color="#E0A45C" stop-opacity=".3"/>'
        + f'<stop offset="1" stop-color="#E0A45C" stop-opacity="0"/></radialGradient>{silk(0.1, 0.06, 0.03)}</defs>'
        + s
        + weave(0.3)
    )
    return publish(path, svg(W, H, body))


night('views/pictures/night.svg', s)
s += rod(-20, 560) + rod(W - 540, 560)
for i, f in enumerate(('秦', '楚', '齐', '燕')):
    s += flag(f, 12 + i * 130, 420 + i % 2 * 50)
for i, f in enumerate(('赵', '魏', '韩', '周')):
    s += flag(f, W - 520 + i * 130, 470 - i % 2 * 50)
night('art/scenes/dusk.svg', s)
ink = (
    '<filter id="ink" x="-.1" y="-.1" width="1.2" height="1.2">'
    '<feTurbulence type="fractalNoise" baseFrequency=".045" numOctaves="3" seed="4"/>'
    '<feDisplacementMap in="SourceGraphic" scale="7" xChannelSelector="R"'
    ' yChannelSelector="G"/></filter>'
)
# mist: washed hills on silk
s = (
    f'<rect width="{W}" height="{H}" fill="url(#paper)"/>'
    f'<circle cx="{n(mid)}" cy="400" r="250" fill="#C64733" fill-opacity=".9"/>'
)
for seed, y, amp, step, c, o in [
    (12, 800, 240, 230, '#A9B7A8', 0.55),
    (31, 880, 260, 260, '#7FA197', 0.6),
    (77, 970, 220, 280, '#4E8378', 0.65),
    (90, 1060, 150, 260, '#2F5F58', 0.8),
]:
    r = ridge(seed, y, amp, step, W, H, env=lambda t: 0.35 + 1.3 * abs(t - 0.5))
    s += (
        f'<path d="{r.d}" fill="{c}" fill-opacity="{o}"/>'
        + stroke(r.top, 2.4, '#23352F', 0.45)
        + f'<rect y="{y - 120}" width="{W}" height="260" fill="url(#mist)"/>'
    )
s += (
    cloud(mid - 470, 560, 1.5, '#FBF0D4', '#D8B980', 0.9)
    + cloud(mid + 500, 520, 1.7, '#FBF0D4', '#D8B980', 0.9)
    + cloud(mid + 1010, 430, 1.2, '#FBF0D4', '#D8B980', 0.7)
    + cloud(mid - 980, 420, 1.2, '#FBF0D4', '#D8B980', 0.7)
)
s += (
    '<g filter="url(#ink)">'
    + text(
        '竹帛山河',
        mid,
        478,
        220,
        '#231812',
        anchor='middle',
        weight='bold',
        font=FONTS.title,
        more=' stroke="#F8E7C0" stroke-width="12" stroke-linejoin="round" paint-order="stroke"',
    )
    + '</g>'
)
save(
    'splash',
    W,
    H,
    '<defs>'
    + gradient('paper', (0, '#E5C890'), (0.5, '#F6E3BA'), (1, '#F3E4C0'))
    + gradient('mist', (0, '#F6E8C6', 0), (0.5, '#F6E8C6', 0.4), (1, '#F6E8C6', 0))
    + f'{ink}{silk(0.25, 0.17, 0.09)}</defs>'
    + s
    + weave(0.42),
)
save(
    'title',
    280,
    780,
    f'<defs>{ink}</defs><g filter="url(#ink)">'
    + vtext('竹帛山河', 92, 160, 168, '#231812', weight='bold', leading=1.05, font=FONTS.title)
    + f'</g><rect x="192" y="30" width="62" height="142" rx="5" fill="{C.cinnabar}"/>'
    + '<rect x="197" y="35" width="52" height="132" rx="3" fill="none" stroke="#FBE6C8"'
    + ' stroke-width="2"/>'
    + vtext('战国', 223, 92, 42, '#FFF1D8', weight='bold', leading=1.3),
)


def slip(name, top, side, foot, edge, width):
    """Bamboo slips; the middle stretches."""
    w = 96
    h = 320
    save(
        'slip-' + name,
        w,
        h,
        '<defs>'
        + gradient('b', (0, top), (0.5, side), (1, foot))
        + f'</defs><rect x="{n(width / 2 + 1, 2)}" y="{n(width / 2 + 1, 2)}" width="{w - width - 2}"'
        + f' height="{h - width - 2}" rx="5" fill="url(#b)" stroke="{edge}" stroke-width="{width}"/>'
        + stroke(f'M15 16V{h - 16}M{w - 13} 30V{h - 40}', 1.4, '#8A6230', 0.28)
        + stroke(f'M5 {h - 78}q{n(w / 2 - 5)} 6 {w - 10} 0', 2, '#8A6230', 0.5),
        ' data-slice="60 24 100 24"',
    )


slip('primary', '#FFF0C8', '#F6DFA6', '#F0D292', C.cinnabar, 4)
slip('primary-highlighted', '#FFF8E2', '#FFEBBB', '#F8DDA2', '#D9604A', 4)
slip('primary-pressed', '#EFD9A4', '#E4C88A', '#D9B878', C.cinnabar_dark, 4)
slip('on', '#E9CF96', '#DDBC7C', '#C9A263', '#7A5527', 2.5)
slip('off', '#BFA67A', '#AF9264', '#9A7D50', '#5E4424', 2.5)
save(
    'cord',
    48,
    18,
    stroke('M3 5H45M3 13H45', 5, '#5E1C14') + stroke('M3 5H45M3 13H45', 2, '#B8442F'),
    ' data-slice="0 6 0 6"',
)
# the whole map, small: coast, rivers, mountains as on the large one
w = 640
h = 480


def q(p):
    a = project(p)
    return (a[0] * w / 4096, a[1] * h / 3072)


def thin(l, d):
    a = [l[0]]
    for p in l[1:]:
        if math.hypot(a[-1][0] - p[0], a[-1][1] - p[1]) > d:
            a.append(p)
    return a


coast = [p for p in thin([q(each) for each in GEO['coast'][0]], 1.6) if p[1] > -200 and p[1] < h + 200]
r = Chance(8)
hills = ''
for x, y, k, dx, dy in [
    (100, 16, 9, 12, 0),
    (268, 20, 6, 12, 1),
    (430, 24, 7, 12, -1),
    (8, 122, 4, 10, 4),
    (88, 76, 4, 0, 9),
    (250, 76, 4, -6, 8),
    (312, 84, 4, -7, 6),
    (310, 126, 5, -2, 9),
    (78, 196, 3, 2, 8),
    (30, 246, 8, -1, 20),
    (20, 330, 4, 0, 22),
    (62, 262, 4, 9, 3),
    (122, 276, 5, 12, 0),
    (232, 280, 6, 11, 0),
    (116, 336, 9, 12, 1),
    (370, 350, 4, 12, 4),
    (152, 388, 6, 12, -3),
    (464, 382, 4, 10, -3),
    (166, 418, 3, 9, -5),
    (328, 430, 4, 8, -3),
    (450, 456, 8, 11, -6),
    (438, 172, 3, 10, 0),
]:
    for i in range(k):
        a = x + dx * i + r.between(-2, 2)
        b = y + dy * i + r.between(-2, 2)
        s = r.between(7, 11)
        hills += (
            f'M{n(a - s)} {n(b + s * 0.9)}Q{n(a - s * 0.3)} {n(b + s * 0.1)} {n(a)} {n(b - s * 0.7)}'
            f'Q{n(a + s * 0.3)} {n(b + s * 0.2)} {n(a + s * 0.9)} {n(b + s * 0.9)}'
        )
shore = f'M{polygon([*coast, (w + 300, -300), (-300, -300), (-300, h + 300)], True)[1:]}'
save('city-mark', 22, 22, f'<path d="M11 1L21 11L11 21L1 11Z" fill="{C.cinnabar}" stroke="#FFF1D8" stroke-width="2"/>')
save(
    'small-map',
    w,
    h,
    f'<defs><clipPath id="c"><rect width="{w}" height="{h}"/></clipPath></defs><g clip-path="url(#c)">'
    + f'<rect width="{w}" height="{h}" fill="#9DBAB4"/>'
    + f'<path d="{shore}" fill="none" stroke="#C9DAD0" stroke-width="12" stroke-linejoin="round"/>'
    + f'<path d="{shore}" fill="#E6D5AE" stroke="#5A4632" stroke-width="1.6"/>'
    + ''.join(
        stroke(
            smooth(thin([q(each) for each in v['p']], 5)),
            3.4 if v['name'] == '河水' else v['w'] * 0.8 + 0.6,
            '#C29E4E' if v['name'] == '河水' else '#7FA9A8',
        )
        for v in [v for v in GEO['rivers'] if v['w'] > 1]
    )
    + f'<path d="{hills}" fill="#B9B48C" fill-opacity=".55" stroke="#5A4632" stroke-opacity=".55"'
    + ' stroke-width="1.3" stroke-linejoin="round"/></g>',
)
