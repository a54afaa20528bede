"""Things, beasts and weather for scenes, and who stands among them."""
import math

from actors import actor, limb
from canvas import H, W, glow, rect
from common import C, Chance, FORCE, mix, n, nearest
from painting import at, disc, room, shade
from stills import still
from things import INK, banner, shape, stroke


# what the game dyes; without its pole
CLOTH = '#FFFFFF'


def flag(x, y, h, who, **o):
    return banner(x, y, h, FORCE[who].colour, FORCE[who].letters, who, **o)


def horse(t=0.2, coat='bay', colour=None, clip='run'):
    return still('rider', clip, t, f'riderless,horse.{coat},red', colour)


def mounted(x, y, k, coat, t, colour, **o):
    """Somebody on horseback: legs hang free, there are no stirrups."""
    return at(
        x,
        y,
        k,
        at(0, 0, 1.55, horse(t, coat, colour))
        + actor(12, -58, 1, **dict(legs='#4A3A2E', feet=[(38, -4), (32, -8)], narrow=True) | o),
        (o.get('facing') or 1) < 0,
    )


def person(x, y, k, **o):
    return shade(x, y, 52 * k, 8 * k, 0.4) + actor(x, y, k, **o)


def snow(seed, k, c='#FFFFFF', size=5):
    q = Chance(seed)
    return ''.join(
        disc(q.between(0, W), q.between(0, H), q.between(1.6, size), c, q.between(0.4, 0.95)) for _ in range(k)
    )


def embers(seed, k, x0, x1, y0, y1):
    q = Chance(seed)
    return ''.join(
        disc(
            q.between(x0, x1),
            q.between(y0, y1),
            q.between(1.6, 5.5),
            q.pick(('#FFD27A', '#FF9A42', '#F2602A')),
            q.between(0.5, 1),
        )
        for _ in range(k)
    )


def smoke(x, y, k, c='#221A1E', opacity=0.55):
    return (
        f'<path transform="translate({x} {y}) scale({k})" d="M-40 0C-110 -70 40 -120 -30 -230'
        'C-90 -320 70 -350 10 -480C120 -400 60 -320 110 -240'
        f'C170 -130 50 -90 60 0Z" fill="{c}" fill-opacity="{opacity}"/>'
    )


def blaze(x, y, k, seed=1):
    """Flames that rise behind a roof or a tent."""
    q = Chance(seed)

    def tongue(w, h, c):
        def lick(i):
            a = (i - 2) * w * 0.36
            t = h * q.between(0.55, 1) * (1 - abs(i - 2) * 0.16)
            return (
                f'M{n(a - w * 0.27)} 50C{n(a - w * 0.38)} {n(-t * 0.3)} {n(a - w * 0.02)} {n(-t * 0.5)}'
                f' {n(a - w * 0.06)} {n(-t)}C{n(a + w * 0.2)} {n(-t * 0.6)} {n(a + w * 0.38)} {n(-t * 0.3)}'
                f' {n(a + w * 0.27)} 50Z'
            )

        return '<path d="' + ''.join(lick(i) for i in range(5)) + f'" fill="{c}"/>'

    return glow(x, y - 60 * k, 280 * k, 240 * k, '#FF8A3A', 0.6) + at(
        x, y, k, tongue(130, 230, '#D9482A') + tongue(104, 165, '#F39A35') + tongue(72, 100, '#FFE08A')
    )


def tree(x, y, k, seed, c='#2A2226', *, lean=-88, trunk=190, w=46, deep=4, leaf=None):
    """A bare tree: a trunk that forks again and again; leaf hangs from the twigs of a willow."""
    q = Chance(seed)
    wood = []
    tips = []

    def grow(p, a, l, w, d):
        b = a + q.between(-10, 10)
        m = (p[0] + math.cos(a * 0.01745) * l * 0.5, p[1] + math.sin(a * 0.01745) * l * 0.5)
        e = (m[0] + math.cos(b * 0.01745) * l * 0.5, m[1] + math.sin(b * 0.01745) * l * 0.5)
        wood.append((p, m, e, w, d))
        if not d:
            tips.append(e)
            return
        f = q.between(20, 34)
        grow(e, b - f, l * q.between(0.68, 0.84), w * 0.66, d - 1)
        grow(e, b + f * q.between(0.7, 1.3), l * q.between(0.62, 0.8), w * 0.6, d - 1)
        if d > 2 and q() < 0.6:
            grow(m, b + (-52 if q() < 0.5 else 52), l * 0.6, w * 0.42, d - 2)

    grow((0, 10), lean, trunk, w, deep)

    def bough(place):
        p, m, e, w, d = place
        a = math.atan2(m[1] - p[1], m[0] - p[0])
        b = math.atan2(e[1] - m[1], e[0] - m[0])

        def off(q, t, d):
            return f'{n(q[0] - math.sin(t) * d)} {n(q[1] + math.cos(t) * d)}'

        return (
            f'M{off(p, a, w / 2)}Q{off(m, (a + b) / 2, w * 0.42)} {off(e, b, w * (0.33 if d else 0.04))}'
            f'L{off((e[0] + math.cos(b) * w * 0.3, e[1] + math.sin(b) * w * 0.3), b, 0)}'
            f'L{off(e, b, -w * (0.33 if d else 0.04))}Q{off(m, (a + b) / 2, -w * 0.42)} {off(p, a, -w / 2)}Z'
        )

    boughs = ''.join(bough(each) for each in wood)
    foot = 'M-54 22Q-22 0 -17 -40H17Q22 0 58 22Q20 8 0 18Q-22 8 -54 22Z'

    def willow_twig(a, b):
        l = q.between(110, 300)
        s = q.between(-50, -12)
        return stroke(
            f'M{n(a)} {n(b)}q{n(s * 0.2)} {n(l * 0.6)} {n(s)} {n(l)}', 2.6, mix(leaf, '#120C0A', 0.3)
        ) + stroke(
            ''.join(
                f'M{n(a + s * (i * 11 / l) ** 2)} {n(b + i * 11)}l' + str(6 if i % 2 else -8) + ' 15'
                for i in range(nearest(l / 11))
            ),
            4.2,
            leaf,
        )

    return at(
        x,
        y,
        k,
        shape(foot, c, 5)
        + f'<path d="{boughs}" fill="{INK}" stroke="{INK}" stroke-width="5" stroke-linejoin="round"/>'
        + f'<path d="{boughs}" fill="{c}"/>{shape(foot, c, 0)}'
        + ''.join(
            stroke(
                f'M{n(p[0] - w * 0.24)} {n(p[1])}Q{n(m[0] - w * 0.24)} {n(m[1])} {n(e[0] - w * 0.16)} {n(e[1])}',
                w * 0.14,
                mix(c, '#FFF0D0', 0.25),
            )
            for p, m, e, w, _ in [w for w in wood if w[3] > 16]
        )
        + (''.join(willow_twig(a, b) for a, b in tips) if leaf else ''),
    )


def arrows(l, k=1, c='#F0DDB4'):
    return ''.join(
        f'<g transform="translate({n(x)} {n(y)}) rotate({n(a)}) scale({k})">'
        + stroke('M-66 0H0', 5)
        + stroke('M-66 0H0', 2.4, c)
        + shape('M0 -5L15 0L0 5Z', '#C9CDBE', 1.6)
        + shape('M-70 0L-78 -7H-62L-54 0L-62 7H-78Z', C.cinnabar, 1.4)
        + '</g>'
        for x, y, a in l
    )


def reeds(seed, k, x0, x1, y, h, c='#7A7A5A'):
    q = Chance(seed)
    d = ''
    e = ''
    for i in range(k):
        x = q.between(x0, x1)
        z = h * q.between(0.5, 1)
        b = q.between(10, 46)
        d += f'M{n(x)} {n(y + q.between(-6, 20))}q{n(b * 0.2)} {n(-z * 0.6)} {n(b)} {n(-z)}'
        e += f'M{n(x + b)} {n(y - z + 4)}q12 2 26 14'
    return stroke(d, 4, c) + stroke(e, 7, mix(c, '#E9DCC0', 0.5))


def mist(y, opacity, c='#F2EEE2'):
    return (
        f'<path d="M0 {y}C300 {y - 60} 520 {y + 40} 800 {y}S1400 {y - 60} 1700 {y}'
        f'S2200 {y + 40} 2400 {y - 20}V{y + 120}C2100 {y + 60} 1800 {y + 150} 1500 {y + 90}'
        f'S800 {y + 150} 500 {y + 90}S100 {y + 130} 0 {y + 90}Z" fill="{c}" fill-opacity="{opacity}"/>'
    )


def cauldron(x, y, k, c='#A87C3E'):
    """A bronze ding with a beast's face: 190 high."""
    dk = mix(c, '#120C0A', 0.4)
    lt = mix(c, '#FFF0C0', 0.5)

    def half(d):
        return stroke(d, 4.2, lt) + f'<g transform="scale(-1 1)">{stroke(d, 4.2, lt)}</g>'

    return at(
        x,
        y,
        k,
        shape('M-14 -60L-18 0H18L14 -60Z', dk, 2.6)
        + shape(
            'M-64 -70Q-72 -40 -58 -24L-62 0H-36L-34 -24Q-30 -44 -34 -60ZM64 -70Q72 -40 58 -24L62 0H36L34 -24'
            'Q30 -44 34 -60Z',
            c,
            2.8,
        )
        + shape('M-74 -142V-186H-46V-142H-56V-174H-64V-142ZM74 -142V-186H46V-142H56V-174H64V-142Z', c, 2.8)
        + shape('M-86 -146H86L82 -126Q92 -60 0 -50Q-92 -60 -82 -126Z', c, 3)
        + '<path d="M-84 -118Q-88 -62 0 -51Q88 -62 84 -118Q70 -76 0 -74'
        + f'Q-70 -76 -84 -118Z" fill="{dk}" fill-opacity=".5"/>'
        + shape('M-90 -150H90V-138H-90Z', lt, 2.6)
        + shape('M-5 -136H5V-62L0 -56L-5 -62Z', c, 2.2)
        + half(
            'M14 -126H70M18 -112Q30 -122 44 -112Q30 -100 18 -112ZM58 -116q14 2 10 14t-18 4M14 -92'
            'Q34 -80 56 -92q10 -8 18 0M18 -78q14 8 30 2'
        )
        + f'<circle cx="-31" cy="-112" r="4.500" fill="{INK}"/>'
        + f'<circle cx="31" cy="-112" r="4.500" fill="{INK}"/>'
        + half('M-50 -40q-8 6 0 14'),
    )


def court(**o):
    """A hall of state: red wall, bronze, a dais to one side."""
    return (
        room(**dict(y=690, back=('#2A1514', '#6A2A22'), floor=('#5A2E24', '#1C0F0D')) | o)
        + rect(0, 560, W, 118, '#3A1814', 0.55)
        + stroke('M0 560H2400', 4, C.bronze1, 0.7)
    )


def bi(x, y, r):
    return (
        glow(x, y, r * 5, r * 5, '#E8FFE8', 0.75)
        + f'<circle cx="{x}" cy="{y}" r="{r}" fill="#A9D8BE" stroke="{INK}" stroke-width="3"/>'
        + f'<circle cx="{x}" cy="{y}" r="{n(r * 0.34)}" fill="#3A1814" stroke="{INK}" stroke-width="2.4"/>'
        + f'<circle cx="{x}" cy="{y}" r="{n(r * 0.72)}" fill="none" stroke="#5E9A7E" stroke-width="2"'
        + f' stroke-dasharray="5 5"/><path d="M{n(x - r * 0.7)} {n(y - r * 0.3)}'
        + f'Q{n(x - r * 0.4)} {n(y - r * 0.8)} {n(x + r * 0.2)} {n(y - r * 0.78)}" fill="none"'
        + ' stroke="#F4FFF4" stroke-width="4" stroke-linecap="round"/>'
    )


def dais(x, y, w):
    return (
        shape(
            f'M{n(x - w / 2)} {y + 46}L{n(x - w / 2 + 40)} {y}H{n(x + w / 2 - 40)}L{n(x + w / 2)} {y + 46}Z',
            '#7A2A20',
            3.4,
        )
        + shape(f'M{n(x - w / 2)} {y + 46}H{n(x + w / 2)}V{y + 84}H{n(x - w / 2)}Z', '#4A1A16', 3.4)
        + stroke(f'M{n(x - w / 2 + 8)} {y + 52}H{n(x + w / 2 - 8)}', 4, C.bronze2)
        + stroke(
            ''.join(f'M{n(x - w / 2 + 30 + i * 70)} {y + 76}v-12h26v12h-14v-6' for i in range(nearest(w / 70))),
            3,
            C.bronze1,
        )
    )


def seat(x, y, k):
    return at(
        x,
        y,
        k,
        shape('M-150 0V-30H150V0Z', '#241210', 3)
        + shape('M-160 -30H160V-50H-160Z', C.bronze1, 3)
        + shape('M60 -50V-260H150V-50Z', '#8E2F22', 3)
        + shape('M50 -250Q100 -320 164 -250V-232H50Z', C.bronze2, 3)
        + stroke('M80 -200q20 -30 40 0t-40 30M80 -120q20 -30 40 0t-40 30', 4, C.bronze2),
    )


def hoofed(a, b, c, colour):
    """An ox's leg."""
    return (
        limb(a, b, c, (24, 13, 8), colour, 3)
        + f'<g transform="translate({c[0]} {c[1]})">'
        + shape('M-11 -6H10L16 10H-12Z', '#241A16', 2.2)
        + '</g>'
    )


def barrel(hide):
    """Its body."""
    dk = mix(hide, '#120C0A', 0.42)
    return (
        shape(
            'M-168 -128C-178 -172 -140 -194 -84 -188C-40 -194 -10 -206 26 -228C70 -250 128 -232 158 -196'
            'C176 -176 176 -140 156 -120C140 -92 110 -78 76 -80C30 -78 -30 -86 -76 -88'
            'C-120 -88 -160 -98 -168 -128Z',
            hide,
            3.4,
        )
        + '<path d="M-166 -124C-120 -104 -20 -104 70 -112C110 -114 140 -124 162 -140'
        + 'C164 -110 120 -78 76 -80C30 -78 -30 -86 -76 -88'
        + f'C-120 -88 -158 -98 -166 -124Z" fill="{dk}" fill-opacity=".6"/>'
    )


def muzzle(hide):
    """Its head without horns."""
    dk = mix(hide, '#120C0A', 0.42)
    lt = mix(hide, '#FFD8A0', 0.3)
    return (
        shape('M-10 -34Q10 -44 40 -30L82 -8Q100 0 98 18Q94 34 74 32L44 30Q20 44 -12 30Q-30 0 -10 -34Z', hide, 3.2)
        + '<path d="M-10 28Q20 16 74 24L90 26Q84 34 74 32L44 30'
        + f'Q20 44 -10 28Z" fill="{dk}" fill-opacity=".7"/>'
        + shape('M74 -12L82 -8Q100 0 98 18Q94 34 74 32Q64 10 74 -12Z', lt, 2.4)
        + shape('M-6 -26Q-34 -44 -46 -26Q-30 -8 -8 -12Z', dk, 2.4)
        + f'<ellipse cx="38" cy="-8" rx="10" ry="8" fill="#FFE0A0" stroke="{INK}" stroke-width="2.6"/>'
        + f'<circle cx="41" cy="-7" r="4" fill="{INK}"/>'
        + stroke('M24 -24L52 -14', 5)
        + stroke('M88 6q-6 2 -4 8', 4)
        + stroke('M78 24Q86 20 94 24', 2.6)
    )


def ox(x, y, k, hide='#8A5E3E', flip=False):
    """Before a cart or a plough, facing right."""
    dk = mix(hide, '#120C0A', 0.42)
    return at(
        x,
        y,
        k,
        hoofed((104, -110), (112, -60), (106, -10), dk)
        + hoofed((-120, -116), (-98, -62), (-112, -10), dk)
        + stroke('M-160 -160Q-186 -140 -176 -84', 11)
        + stroke('M-160 -160Q-186 -140 -176 -84', 6, dk)
        + barrel(hide)
        + hoofed((84, -108), (88, -58), (78, -6), hide)
        + hoofed((-112, -114), (-126, -60), (-142, -6), hide)
        + '<g transform="translate(164 -184) rotate(30)">'
        + shape('M-8 -32Q-14 -72 16 -92Q6 -62 18 -30Z', '#E9DCC0', 2.8)
        + muzzle(hide)
        + '</g>'
        + stroke('M44 -226Q74 -150 40 -84', 13)
        + stroke('M44 -226Q74 -150 40 -84', 8, '#A5713F'),
        flip,
    )


def bull(x, y, k, leap, hide='#7A4E34', coat='#AD3628'):
    """A charging ox with blades on its horns and fire at its tail. leap: legs stretched, else gathered."""
    dk = mix(hide, '#120C0A', 0.42)
    q = Chance(nearest(x))
    legs = (
        [
            [(84, -112), (150, -74), (140, -14)],
            [(-112, -118), (-140, -60), (-206, -26)],
            [(104, -114), (184, -104), (244, -60)],
            [(-128, -124), (-196, -92), (-268, -72)],
        ]
        if leap
        else [
            [(84, -110), (142, -74), (180, -22)],
            [(-108, -112), (-60, -62), (-40, -10)],
            [(104, -112), (140, -58), (92, -16)],
            [(-126, -116), (-82, -58), (-126, -10)],
        ]
    )

    def fire(l, w, c):
        return shape(
            f'M14 0C10 {w} -20 {w * 1.2} -50 {w}C{n(-l * 0.5)} {w * 1.1} {n(-l * 0.6)} {w * 0.2} {-l * 0.86}'
            f' {n(w * q.between(0.1, 0.5))}C{n(-l * 0.6)} {-w * 0.1} {n(-l * 0.7)} {-w * 0.7} {-l}'
            f' {n(-w * q.between(1.3, 1.9))}C{n(-l * 0.6)} {-w * 1.1} {n(-l * 0.5)} {n(-w * 1.5)} {-l * 0.66}'
            f' {n(-w * q.between(2.2, 2.9))}C{n(-l * 0.3)} {-w * 1.9} -10 {-w * 1.3} 14 0Z',
            c,
            0,
        )

    return (
        f'<g transform="translate({x} {y}) scale({k})">'
        + glow(-250, -200, 250, 190, '#FF8A3A', 0.7)
        + stroke('M-158 -160Q-190 -214 -226 -206', 13)
        + stroke('M-158 -160Q-190 -214 -226 -206', 7, dk)
        + '<g transform="translate(-232 -206)">'
        + fire(230, 46, '#D9482A')
        + fire(160, 32, '#F39A35')
        + fire(96, 19, '#FFE9A0')
        + f'</g>\n{hoofed(*legs[0], dk)}{hoofed(*legs[1], dk)}'
        + barrel(hide)
        + f'{hoofed(*legs[2], hide)}{hoofed(*legs[3], hide)}\n'
        + shape(
            'M-150 -186C-100 -198 -30 -198 30 -232C62 -190 66 -132 46 -88L24 -104L2 -84L-22 -102L-48 -82'
            'L-74 -102L-100 -84L-124 -102L-146 -90C-160 -120 -160 -156 -150 -186Z',
            coat,
            3,
        )
        + stroke(
            'M-122 -146c0 -34 56 -34 56 2c0 28 -38 28 -38 4M-34 -164c0 -34 56 -34 56 2c0 28 -38 28 -38 4',
            5.4,
            '#F2C86A',
        )
        + stroke('M-146 -112Q-50 -128 50 -114', 6, '#3F7D6B')
        + '\n<g transform="translate(160 -178) rotate('
        + str(24 if leap else 34)
        + ')">'
        + shape('M-8 -32Q-6 -70 40 -74Q66 -72 80 -54Q54 -62 36 -54Q20 -46 18 -26Z', '#E9DCC0', 2.8)
        + shape('M72 -66L172 -62L184 -52L76 -46Z', '#E4E9E2', 2.8)
        + stroke('M82 -56L170 -55', 2, '#8A9AA0')
        + stroke('M70 -68L76 -44M80 -68L86 -44', 4, '#AD3628')
        + muzzle(hide)
        + '</g></g>'
    )


def pole(c, d, w):
    return '' if c == CLOTH else stroke(d, w) + stroke(d, w * 0.55, '#A5713F')


def folds(c, d, opacity=0.55):
    return f'<path d="{d}" fill="' + mix(c, '#120C0A', 0.34) + f'" fill-opacity="{opacity}"/>'


def flying(x, y, k, c):
    return at(
        x,
        y,
        k,
        shape(
            'M0 0C70 -34 130 30 210 4C270 -16 320 10 372 -10C356 40 388 84 366 132C388 176 360 210 372 250'
            'C310 274 268 238 206 262C132 288 72 224 0 256Z',
            c,
            3.4,
        )
        + folds(
            c,
            'M92 -10C120 4 150 16 176 12C150 80 170 180 150 266C130 262 108 250 84 240C110 160 80 70 92 -10Z'
            'M262 -6C282 -8 300 -4 318 0C300 70 330 160 306 258C288 254 268 250 250 250'
            'C274 170 246 80 262 -6Z',
        )
        + stroke(
            'M14 22C76 -8 130 52 206 28C266 10 316 34 352 16M14 236C76 208 132 264 206 240' 'C262 222 306 248 350 230',
            4,
            mix(c, '#F2D08A', 0.5),
            0.9,
        ),
    )


def fallen(x, y, k, c, turn=0):
    return (
        f'<g transform="translate({x} {y}) rotate({turn}) scale({k})">'
        + pole(c, 'M-150 60L210 -70', 11)
        + shape(
            'M204 -68C150 -30 60 -60 10 4C-40 20 -20 70 -70 96C-10 130 40 96 80 124C120 90 190 110 214 60'
            'C260 40 226 -20 204 -68Z',
            c,
            3.4,
        )
        + folds(
            c,
            'M150 -36C120 10 130 60 96 116C60 100 40 106 10 110C50 60 60 10 90 -34ZM204 -50'
            'C190 0 206 40 176 88C200 86 208 70 214 60C250 36 224 -14 204 -50Z',
        )
        + '</g>'
    )


def hung(x, y, w, h, c):
    return (
        shape(f'M{n(x - w / 2)} {y}H{n(x + w / 2)}V{y + h}L{x} {n(y + h - w * 0.3)}L{n(x - w / 2)} {y + h}Z', c, 3.4)
        + folds(
            c,
            f'M{n(x - w * 0.3)} {y}H{x - w * 0.12}V{y + h - w * 0.22}'
            f'L{n(x - w * 0.3)} {y + h - w * 0.12}ZM{x + w * 0.14} {y}H{x + w * 0.34}V{n(y + h - w * 0.1)}'
            f'L{x + w * 0.14} {y + h - w * 0.22}Z',
            0.4,
        )
        + stroke(
            f'M{n(x - w / 2 + 9)} {y + 10}V{y + h - 16}M{n(x + w / 2 - 9)} {y + 10}V{y + h - 16}',
            4,
            mix(c, '#F2D08A', 0.5),
        )
        + (
            ''
            if c == CLOTH
            else shape(
                f'M{n(x - w / 2 - 16)} {y - 12}H{n(x + w / 2 + 16)}V{y + 4}H{n(x - w / 2 - 16)}Z', C.bronze1, 2.6
            )
        )
    )


def rays(x, y, c, opacity, k=22):
    def ray(i):
        a = i / k * 6.2832 + 0.07
        return (
            f'M{x} {y}L{n(x + 2200 * math.cos(a))} {n(y + 2200 * math.sin(a))}'
            f'L{n(x + 2200 * math.cos(a + 0.13))} {n(y + 2200 * math.sin(a + 0.13))}Z'
        )

    return '<path d="' + ''.join(ray(i) for i in range(k)) + f'" fill="{c}" fill-opacity="{opacity}"/>'


def guard(x, y, k, **o):
    return actor(
        x,
        y,
        k,
        **dict(robe='#2E2C33', trim='#8A7A5A', legs='#3A3A40', narrow=True, armour='#8A7A5A', hat='helm', mood='angry')
        | o,
    )


def pike(h=300):
    return (
        stroke(f'M0 90V{-h}', 7)
        + stroke(f'M0 90V{-h}', 4, '#A5713F')
        + shape(f'M-8 {-h}L0 {-h - 44}L8 {-h}Z', '#C9CDBE', 2)
        + shape(f'M4 {-h + 6}Q34 {-h} 46 {-h + 18}Q24 {-h + 22} 4 {-h + 22}Z', '#C9CDBE', 2)
    )


def rain(seed, k, c='#DCE6E6'):
    q = Chance(seed)
    d = ''
    for i in range(k):
        d += f'M{n(q.between(0, 2460))} {n(q.between(0, 1040))}l-14 48'
    return stroke(d, 2.4, c, 0.5)


jue = (
    shape('M-10 6L-16 30H-11L-2 8ZM8 6L16 30H11L2 8Z', C.bronze1, 2)
    + shape(
        'M-44 -34Q-30 -14 -18 -12Q-16 8 0 10Q16 8 18 -12Q30 -18 36 -34Q16 -24 -2 -24Q-24 -24 -44 -34Z', C.bronze2, 2.6
    )
    + stroke('M-8 -24V-42M6 -24V-42', 4.4, C.bronze1)
    + shape('M-13 -40H-3L-8 -48ZM1 -40H11L6 -48Z', C.bronze3, 1.8)
    + stroke('M-14 -8H14', 2, C.bronze0)
)
