"""The audience hall, in which a general sits on his horse."""

from common import C, gradient, n, publish
from things import cloud, pine, ridge, shape, stroke


W = 2400
H = 1080
cx = W / 2
floor = 690  # in the middle of the floor there is room for a horse


def round_(serial, *st):
    return gradient(serial, *st).replace('x1="0" y1="0" x2="0" y2="1"', 'x1="0" y1="0" x2="1" y2="0"', 1)


def audience():
    g = f'<rect width="{W}" height="{H}" fill="url(#wall)"/>'

    # lattice of the back wall
    for x in range(20, W, 118):
        g += stroke(f'M{x} 150V{floor}', 3, '#1A100C', 0.55)
    for y in (236, 330, floor - 100):
        g += stroke(f'M0 {y}H{W}', 3, '#1A100C', 0.55)

    # the painted screen: mountains, sun, cranes
    SX = cx - 560
    SY = 164
    SW = 1120
    SH = 484
    r1 = ridge(31, 280, 170, 170, SW, SH)
    r2 = ridge(8, 370, 140, 210, SW, SH)

    def crane(x, y, k):
        return (
            f'<g transform="translate({x} {y}) scale({k})">'
            + shape(
                'M0 0Q-26-24-66-22Q-40-6-18 6Q-6 14 8 10Q22 10 40 2L62 6 42-4Q30-8 22-6Q44-28 74-30Q34-38 8-12Z',
                '#F4E8CC',
                2,
                '#4A3A2E',
            )
            + stroke('M-20 8L-46 18M-18 10L-42 22', 2.4, '#4A3A2E')
            + '</g>'
        )

    g += (
        f'<rect x="{n(SX - 18)}" y="{SY - 18}" width="{SW + 36}" height="{SH + 52}" fill="#120B08"/>'
        + f'<rect x="{n(SX - 12)}" y="{SY - 12}" width="{SW + 24}" height="{SH + 24}" fill="none"'
        + f' stroke="{C.bronze1}" stroke-width="5"/><g clip-path="url(#screen)">'
        + f'<g transform="translate({n(SX)} {SY})"><rect width="{SW}" height="{SH}" fill="url(#silkG)"/>'
        + '<circle cx="610" cy="170" r="122" fill="#B4533C" fill-opacity=".8"/>'
        + f'<path d="{r1.d}" fill="url(#m1)"/>'
        + stroke(r1.top, 2.2, '#2A332E', 0.4)
        + cloud(250, 210, 1, '#E6D6AE', '#A98F5E', 0.8)
        + cloud(930, 230, 1.1, '#E6D6AE', '#A98F5E', 0.8)
        + f'<path d="{r2.d}" fill="url(#m2)"/>'
        + stroke(r2.top, 2.6, '#2A332E', 0.55)
        + f'{crane(190, 120, 1)}{crane(310, 82, 0.75)}{crane(370, 140, 0.6)}'
        + pine(70, 478, 1.9, '#33473E')
        + pine(1040, 480, 2.1, '#33473E')
        + ''.join(
            stroke(f'M{x} 0V{SH}', 5, '#3A261A', 0.9) + stroke(f'M{x} 0V{SH}', 1.6, C.bronze1, 0.9)
            for x in (280, 560, 840)
        )
        + '</g></g>'
    )

    # floor
    g += f'<rect y="{floor}" width="{W}" height="{H - floor}" fill="url(#floor)"/>' + stroke(
        f'M0 {floor}H{W}', 4, '#120B08'
    )
    for i in range(-16, 17):
        g += stroke(f'M{n(cx + i * 96)} {floor}L{n(cx + i * 220)} {H}', 2, '#120B08', 0.5)
    for y in (floor + 26, floor + 62, floor + 116, floor + 190, floor + 284):
        g += stroke(f'M0 {y}H{W}', 2, '#120B08', 0.5)
    g += shape(
        f'M{n(cx - 250)} {floor}L{n(cx - 470)} {H}H{n(cx + 470)}L{n(cx + 250)} {floor}Z', 'url(#rug)', 3, '#120B08'
    ) + stroke(f'M{n(cx - 226)} {floor}L{n(cx - 428)} {H}M{n(cx + 226)} {floor}L{n(cx + 428)} {H}', 4, C.bronze1, 0.7)

    g += f'<ellipse cx="{n(cx)}" cy="{floor + 130}" rx="620" ry="150" fill="url(#light)"/>'

    # beam with bracket sets, columns, curtains, censers
    g += (
        f'<rect width="{W}" height="92" fill="#1C110D"/>'
        + f'<rect y="92" width="{W}" height="44" fill="url(#beam)"/>'
        + stroke(f'M0 92H{W}M0 136H{W}', 4, '#0E0806')
        + stroke(f'M0 100H{W}M0 128H{W}', 2, C.bronze1, 0.8)
    )
    for x in range(30, W, 60):
        g += shape(f'M{x - 12} 114l12-9 12 9-12 9z', C.bronze1, 1.5, '#0E0806')
    for x in (120, 500, 1900, 2280):
        g += (
            shape(f'M{x - 34} 136H{x + 34}V{floor + 40}H{x - 34}Z', 'url(#col)', 4, '#120B08')
            + shape(f'M{x - 46} {floor + 40}H{x + 46}L{x + 56} {floor + 72}H{x - 56}Z', '#6A5A48', 4, '#120B08')
            + ''.join(stroke(f'M{x - 32} {y}H{x + 32}', 5, C.bronze1) for y in (170, 186, floor - 70, floor - 54))
            + shape(f'M{x - 70} 92H{x + 70}L{x + 40} 160H{x - 40}Z', '#2F4A42', 3.4, '#120B08')
            + stroke(f'M{x - 56} 106H{x + 56}L{x + 34} 150H{x - 34}Z', 2, C.bronze1, 0.9)
        )
    for s in (-1, 1):

        def X(d):
            """Curtains tied to the inner columns."""
            return cx + s * (700 - d)

        g += (
            shape(
                f'M{n(X(-34))} 136H{n(X(190))}Q{n(X(170))} 300 {n(X(60))} 420Q{n(X(6))} 470 {n(X(-12))} 560'
                f'L{n(X(-34))} 560Z',
                '#5A1E18',
                3,
                '#120B08',
            )
            + stroke(
                ''.join(
                    f'M{n(X(d))} 138Q{n(X(d - 8))} {280 - i * 8} {n(X(4 + i * 9))} {430 - i * 22}'
                    for i, d in enumerate((20, 62, 104, 146))
                ),
                2.6,
                '#2E0E0B',
                0.8,
            )
            + shape(f'M{n(X(-34))} 556H{n(X(-6))}L{n(X(0))} {floor - 30}H{n(X(-34))}Z', '#5A1E18', 3, '#120B08')
            + stroke(f'M{n(X(-34))} 556H{n(X(-4))}', 9, C.bronze2)
        )
        # censer
        x = cx + s * 640
        y = floor + 88
        g += (
            stroke(
                f'M{n(x - 34)} {y - 20}L{n(x - 44)} {y + 30}M{n(x + 34)} {y - 20}L{n(x + 44)} {y + 30}'
                f'M{n(x)} {y - 16}V{y + 34}',
                12,
                '#120B08',
            )
            + stroke(
                f'M{n(x - 34)} {y - 20}L{n(x - 44)} {y + 30}M{n(x + 34)} {y - 20}L{n(x + 44)} {y + 30}'
                f'M{n(x)} {y - 16}V{y + 34}',
                7,
                '#8A6A38',
            )
            + shape(
                f'M{n(x - 60)} {y - 74}H{n(x + 60)}Q{n(x + 58)} {y - 10} {n(x)} {y - 8}'
                f'Q{n(x - 58)} {y - 10} {n(x - 60)} {y - 74}Z',
                '#8A6A38',
                4,
                '#120B08',
            )
            + shape(f'M{n(x - 68)} {y - 86}H{n(x + 68)}V{y - 72}H{n(x - 68)}Z', '#A9844A', 3.4, '#120B08')
            + stroke(f'M{n(x - 52)} {y - 52}q10-12 20 0t20 0 20 0 20 0 20 0', 3, '#4A3418')
            + stroke(f'M{n(x - 62)} {y - 84}v-24h22v24M{n(x + 62)} {y - 84}v-24h-22v24', 8, '#120B08')
            + stroke(f'M{n(x - 62)} {y - 84}v-24h22v24M{n(x + 62)} {y - 84}v-24h-22v24', 4, '#A9844A')
            + f'<path d="M{n(x)} {y - 92}q-26-40 4-76t-6-92q44 34 24 80'
            + 't-8 88z" fill="#D9C8A0" fill-opacity=".16"/>'
        )
    definitions = (
        gradient('wall', (0, '#2A1812'), (0.7, '#4A2A1E'), (1, '#3A2118'))
        + gradient('floor', (0, '#3A241B'), (1, '#1E120E'))
        + gradient('rug', (0, '#5A1E18'), (1, '#3A120F'))
        + gradient('beam', (0, '#5A2A1E'), (1, '#3E1C14'))
        + gradient('silkG', (0, '#D3BE8E'), (1, '#EADBB0'))
        + gradient('m1', (0, '#6E8578'), (1, '#BFB184', 0.5))
        + gradient('m2', (0, '#3F6258'), (1, '#A39A72'))
        + round_('col', (0, '#3A120E'), (0.35, '#7E2C20'), (0.6, '#6A2219'), (1, '#2E0E0B'))
        + f'<clipPath id="screen"><rect x="{n(SX)}" y="{SY}" width="{SW}" height="{SH}"/></clipPath>'
        + '<radialGradient id="light"><stop offset="0" stop-color="#E8B878" stop-opacity=".5"/>'
        + '<stop offset="1" stop-color="#E8B878" stop-opacity="0"/></radialGradient>'
        + '<radialGradient id="dim" cx=".5" cy=".45" r=".75">'
        + '<stop offset="0" stop-color="#120B08" stop-opacity="0"/>'
        + '<stop offset="1" stop-color="#120B08" stop-opacity=".72"/></radialGradient>'
    )
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{W}" height="{H}" viewBox="0 0 {W} {H}">'
        f'<title>The audience hall</title><defs>{definitions}</defs>\n'
        f'{g}\n<rect width="{W}" height="{H}" fill="url(#dim)"/></svg>\n'
    )


publish('views/pictures/hall.svg', audience)
