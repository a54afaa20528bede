"""The pictures behind the court's home screen, by how much the realm holds, at the turn of the year: first snow lies on
the roofs. What moves there: living.py."""

import things
from common import C, Chance, gradient, n, publish, silk
from painting import bare
from things import INK, ridge, shape, stroke, wall

W = 2400
H = 1080
cx = W / 2
SNOW = '#F7F4EA'


def drift(x, y, width, height, line):
    """Along the ridge and the eaves of a roof of that size."""
    top, ridge_y = width * 0.2 + height * 0.1, y - height * 1.16
    return (
        stroke(f'M{n(x - top)} {n(ridge_y)}H{n(x + top)}', max(4, height * 0.1), SNOW)
        + stroke(f'M{n(x - top - 1)} {n(ridge_y - max(2, height * 0.05))}H{n(x + top + 1)}', line * 0.6)
        + stroke(
            f'M{n(x - width / 2)} {n(y - height * 0.16)}Q{n(x - width * 0.35)} {n(y + height * 0.05)}'
            f' {n(x - width * 0.225)} {n(y + height * 0.06)}H{n(x + width * 0.225)}'
            f'Q{n(x + width * 0.35)} {n(y + height * 0.05)} {n(x + width / 2)} {n(y - height * 0.16)}',
            max(2.4, height * 0.05),
            SNOW,
        )
    )


def roof(x, y, width, height, colour, line):
    return things.roof(x, y, width, height, colour, line) + drift(x, y, width, height, line)


def hall(x, y, width, height, *, line, **how):
    return things.hall(x, y, width, height, line=line, **how) + drift(x, y - height * 0.42, width, height * 0.55, line)


def pine(x, y, s):
    return things.pine(x, y, s) + ''.join(
        f'<path d="M{n(x + (a - w * 0.7) * s)} {n(y + (b - 7) * s)}q{n(w * 0.3 * s)} {n(-8 * s)} {n(w * 0.7 * s)} {n(-8 * s)}'
        f'q{n(w * 0.5 * s)} 0 {n(w * 0.7 * s)} {n(9 * s)}q{n(-w * 0.4 * s)} {n(-3 * s)} {n(-w * 0.7 * s)} 0'
        f't{n(-w * 0.7 * s)} {n(-1 * s)}z" fill="{SNOW}"/>'
        for a, b, w in [(0, -64, 24), (-15, -46, 22), (16, -40, 24), (-4, -28, 20)]
    )


def capital(title, rank):
    """Rank: 0 a town, 1 a capital, 2 the heart of the land."""
    q = Chance(11)

    def by(*l):
        return l[rank]

    definitions = (
        gradient(
            'sky',
            (0, by('#7F9499', '#9DBBB4', '#86BDBB')),
            (0.6, by('#C4BBA6', '#E9DCB2', '#F4DFA0')),
            (1, by('#D6C9AE', '#F6E8C4', '#FDF0C8')),
        )
        + gradient('r1', (0, SNOW), (0.1, '#B9C9C4'), (0.24, '#94AFAA'), (1, '#E6DDB6', 0.4))
        + gradient('r2', (0, SNOW), (0.035, '#B4C4BD'), (0.08, '#7F9E98'), (0.24, '#D2C9A4'), (1, '#D2C9A4'))
        + gradient('gr', (0, '#D2C9A4'), (1, '#AF9A60'))
        + gradient('in', (0, '#DCC896'), (1, '#D2BA82'))
        + gradient('moat', (0, '#8FB9B8'), (1, '#6F9EA3'))
        + silk('.25', '.17', '.09')
    )
    g = ''
    r0 = ridge(7, 250, 190, 240, W, H)
    r1 = ridge(64, 290, 130, 260, W, H)
    g += (
        f'<rect width="{W}" height="620" fill="url(#sky)"/>'
        f'<circle cx="1720" cy="{by(186, 150, 138)}" r="{by(46, 58, 74)}" fill="#D9604A"'
        f' fill-opacity="{by(0.5, 0.85, 0.95)}"/>'
    )
    g += f'<path d="{r0.d}" fill="url(#r1)"/>' + stroke(r0.top, 2, '#23352F', 0.28)
    g += (
        f'<path d="{r1.d}" fill="url(#r2)"/>'
        + stroke(r1.top, 2.4, '#23352F', 0.45)
        + '<path d="M0 330Q600 312 1200 322T2400 330V1080H0Z" fill="url(#gr)"/>'
    )

    # fields and trees outside the walls
    def field(x, y, k, c):
        d = ''
        for i in range(4):
            d += f'M{n(x + 3 - i * 1.8 * k)} {n(y + 5 + i * 6 * k)}H{n(x + 80 * k - i * 1.6 * k)}'
        return shape(
            f'M{n(x)} {n(y)}H{n(x + 88 * k)}L{n(x + 80 * k)} {n(y + 28 * k)}H{n(x - 9 * k)}Z', c, 1.6, '#5A5A30'
        ) + stroke(d, 1.5, '#5A5A30', 0.45)

    for side in (0, 1):
        for r in range(14):
            for c in range(6):
                y = 338 + r * 42
                x = 1980 + r * 14 + c * 104 if side else 20 - r * 14 + c * 104 - 130
                if x > 2420 if side else x > 372 - r * 14:
                    continue
                if y > 850:
                    continue
                g += field(x, y, 1.1, ('#CDBB83', '#E9E3CF', '#BFB483', '#DCD2AE')[(r * 2 + c * 3 + side) % 4])

    # ---- the walled city
    # top and bottom edge, half widths
    T = 352
    bm = 896
    tw = 730
    bw = 856
    g += wall(cx, T + 8, tw * 2, by(24, 34, 42), line=2, merlons=84, gate=0, colour='#BFA576')
    g += shape(f'M{n(cx - tw)} {T}L{n(cx - bw)} {bm}H{n(cx + bw)}L{n(cx + tw)} {T}Z', 'url(#in)', 2.2)

    # streets: a cross and the lanes between the wards
    def X(u, y):
        return cx + u * (tw + (bw - tw) * (y - T) / (bm - T)) / bw

    lane = '#E6D6AA'
    g += f'<path d="M{n(cx - 44)} {T}L{n(cx - 56)} {bm}H{n(cx + 56)}L{n(cx + 44)} {T}Z" fill="{lane}"/>'
    for y in (534, 716):
        g += f'<path d="M{n(X(-bw, y))} {y}H{n(X(bw, y))}V{y + 20}H{n(X(-bw, y + 20))}Z" fill="{lane}"/>'
    items = []

    def put(y, s):
        return items.append((y, s))

    def big(x, y, k, s):
        return f'<g transform="translate({x} {y}) scale({k}) translate({-x} {-y})">{s}</g>'

    K = 1.36

    def lm(x, y, s):
        return put(y, big(x, y, K, s))

    def house(x, y, k, c):
        return (
            shape(f'M{n(x - 20 * k)} {n(y - 16 * k)}H{n(x + 20 * k)}V{n(y)}H{n(x - 20 * k)}Z', '#EAD7AC', 1.6)
            + shape(
                f'M{n(x - 27 * k)} {n(y - 14 * k)}L{n(x - 15 * k)} {n(y - 32 * k)}H{n(x + 15 * k)}'
                f'L{n(x + 27 * k)} {n(y - 14 * k)}Z',
                c,
                1.7,
            )
            + stroke(f'M{n(x)} {n(y)}v{n(-10 * k)}', 4 * k, '#4A2E1E')
            + stroke(f'M{n(x - 13 * k)} {n(y - 32 * k)}H{n(x + 13 * k)}', 4.4 * k, SNOW)
        )

    ROOFS = ['#6B5A48', '#55635A', '#7A4A36', '#6B5A48', '#5E6A62']

    # yard with its low wall
    def ward(x, y, w, h, c='#CDB47C'):
        return shape(
            f'M{n(x - w / 2 + 8)} {y - h}H{n(x + w / 2 - 8)}L{n(x + w / 2)} {y}H{n(x - w / 2)}Z', c, 1.8, '#7A6238'
        )

    def low(x, y, w, c='#C9AE78'):
        return shape(f'M{n(x - w / 2)} {y - 15}H{n(x + w / 2)}V{y}H{n(x - w / 2)}Z', c, 1.7) + stroke(
            f'M{n(x - w / 2)} {y - 15}H{n(x + w / 2)}', 3.4, '#5A4A3A'
        )

    def tent(x, y, k, c='#5A4436'):
        return (
            shape(f'M{x - 34 * k} {y}L{x} {n(y - 40 * k)}L{x + 34 * k} {y}Z', c, 2)
            + shape(f'M{x - 9 * k} {y}L{x} {n(y - 30 * k)}L{x + 9 * k} {y}Z', '#2A1E18', 1)
            + stroke(f'M{x} {n(y - 40 * k)}v{n(-10 * k)}', 2)
        )

    # small houses fill what the landmarks leave
    def free(x, y):
        return not any(
            abs(x - a) < w / 2 + 28 and y < b + 24 and y > b - h + 6
            for a, b, w, h in [
                (1200, 470, 300, 150),
                (1200, 766, 550, 130),
                (760, 484, 330, 150),
                (620, 664, 310, 150),
                (790, 864, 330, 150),
                (1640, 484, 330, 150),
                (1780, 664, 330, 140),
                (1620, 864, 340, 150),
            ]
        )

    for r in range(15):
        for c in range(27):
            y = 384 + r * 35
            x = cx + (c - 13) * 60 * (1 + r * 0.008) + (26 if r % 2 else 0) + q.between(-7, 7)
            if abs(x - cx) > tw - 42 + r * 7 or abs(x - cx) < 82:
                q()
                continue
            if (r * 7 + c * 13 + r * c) % 10 >= by(3, 8, 10):
                if (
                    not rank
                    and free(x, y)
                    and not (y > 520 and y < 566)
                    and not (y > 702 and y < 748)
                    and (r + c) % 4 == 0
                    and y < 880
                ):
                    put(y, pine(x, y, 0.5))
                continue
            if y > 520 and y < 566 or y > 702 and y < 748 or y > 884 or not free(x, y):
                continue
            put(y, house(x, y, 0.8 + r * 0.016, ROOFS[int(q() * 5)]))

    # palace on its terrace (affairs of state)
    put(
        472,
        shape('M1000 478L1022 410H1378L1400 478Z', '#CBB07C', 2.2)
        + shape('M1040 420L1056 376H1344L1360 420Z', '#DCC492', 2.2)
        + stroke('M1168 478L1178 380M1232 478L1222 380', 2.2)
        + stroke('M1170 462H1230M1172 446H1228M1174 430H1226M1175 414H1225M1176 398H1224', 1.6, INK, 0.55)
        + by(
            hall(1200, 388, 250, 118, line=2.6, columns=7),
            hall(1200, 384, 300, 140, line=2.6, columns=9)
            + roof(1200, 272, 176, 58, '#3E4A48', 2.6)
            + hall(1040, 424, 104, 74, line=2.2, columns=4)
            + hall(1360, 424, 104, 74, line=2.2, columns=4),
            ''.join(
                hall(1200 + s * 226, 404, 132, 104, line=2.3, columns=5)
                + roof(1200 + s * 226, 322, 78, 30, '#3E4A48', 2.2)
                for s in (-1, 1)
            )
            + hall(1200, 384, 348, 156, line=2.6, columns=11)
            + roof(1200, 262, 214, 62, '#3E4A48', 2.6)
            + roof(1200, 206, 124, 48, '#3E4A48', 2.6)
            + ''.join(hall(1200 + s * 160, 424, 104, 74, line=2.2, columns=4) for s in (-1, 1)),
        ),
    )

    # drill ground (generals)
    lm(
        760,
        484,
        ward(760, 484, 250, 96, '#D9C084')
        + tent(676, 434, 0.9)
        + tent(846, 430, 0.85)
        + tent(760, 422, 0.7, '#6A3A2C'),
    )

    # garden with a pavilion and a pond (marriage)
    lm(
        1640,
        484,
        ward(1640, 484, 250, 96, '#DDD8BF')
        + shape(
            'M1556 462Q1580 440 1626 446Q1676 452 1704 440Q1742 446 1738 464Q1700 478 1640 474' 'Q1580 476 1556 462Z',
            '#8FB9B8',
            2,
            '#3C6068',
        )
        + stroke('M1590 460q16-5 32 0M1660 464q14-5 28 0', 1.8, '#F4F2DC', 0.8)
        + hall(1640, 442, 96, 70, line=2, columns=3, tiles='#5A7A68')
        + stroke('M1600 470Q1640 452 1680 470', 4, '#A8442F'),
    )
    put(
        485,
        big(
            1640,
            484,
            K,
            pine(1536, 474, 0.8) + pine(1746, 472, 0.86) + bare(1570, 462, 0.22) + bare(1706, 458, 0.24),
        ),
    )

    # office of titles and ranks (people)
    lm(
        620,
        664,
        ward(620, 664, 230, 90)
        + hall(620, 642, 156, 96, line=2.2, columns=5)
        + hall(534, 654, 62, 48, line=1.8, columns=2)
        + hall(706, 654, 62, 48, line=1.8, columns=2)
        + low(620, 668, 226)
        + shape('M598 668V636H642V668Z', '#5A2A20', 2)
        + stroke('M620 668V638', 1.6, C.bronze2),
    )

    # granaries (store)
    def silo(x, y, k):
        return (
            shape(f'M{x - 26 * k} {y - 44 * k}L{x - 23 * k} {y}H{x + 23 * k}L{x + 26 * k} {y - 44 * k}Z', '#E3CFA0', 2)
            + stroke(
                f'M{n(x - 25 * k)} {y - 30 * k}H{n(x + 25 * k)}M{x - 24 * k} {y - 14 * k}H{x + 24 * k}', 1.8, '#8A6A3E'
            )
            + shape(
                f'M{x - 36 * k} {y - 40 * k}L{x} {y - 72 * k}L{x + 36 * k} {y - 40 * k}'
                f'Q{x} {y - 32 * k} {x - 36 * k} {y - 40 * k}Z',
                '#A9823E',
                2,
            )
            + shape(
                f'M{n(x - 15 * k)} {n(y - 60 * k)}L{x} {y - 72 * k}L{n(x + 15 * k)} {n(y - 60 * k)}q{n(-15 * k)} {n(7 * k)} {n(-30 * k)} 0Z',
                SNOW,
                1.4,
            )
        )

    lm(
        1780,
        664,
        ward(1780, 664, 240, 90)
        + ''.join(silo(x, 636 + i % 2 * 4, 0.92) for i, x in enumerate((1694, 1752, 1810, 1866)))
        + silo(1722, 660, 1)
        + silo(1838, 660, 1)
        + shape('M1760 660v-22h16v22zM1778 660v-16h14v16zM1762 638v-12h15v12z', '#8A5A34', 1.6),
    )

    # prison
    lm(
        790,
        864,
        ward(790, 864, 250, 96, '#A99873')
        + wall(790, 812, 190, 42, line=2, merlons=12, gate=0, colour='#7E7362')
        + hall(790, 836, 130, 74, line=2.2, columns=7, posts='#3A2E28', lit='#B9A88A', tiles='#2E3532')
        + wall(790, 866, 246, 32, line=2.2, merlons=16, gate=0.14, colour='#8A7F6C')
        + hall(676, 838, 46, 58, line=2, columns=2, tiles='#2E3532')
        + hall(904, 838, 46, 58, line=2, columns=2, tiles='#2E3532'),
    )

    # smithy
    lm(
        1620,
        864,
        ward(1620, 864, 250, 96, '#C9AE78')
        + hall(1560, 838, 112, 76, line=2.2, columns=3, tiles='#5A4A40')
        + shape('M1650 838L1658 776H1694L1702 838Z', '#8A5A44', 2.4)
        + shape('M1664 838v-16q12-14 24 0v16z', '#F0A04A', 2)
        + shape('M1669 838v-10q7-9 14 0v10z', '#FBE08A', 0)
        + stroke('M1660 800H1693M1657 818H1697', 1.6, INK, 0.5)
        + shape('M1722 862h30l-5-9h8v-7h-40q4 9 12 9z', '#4A4440', 2)
        + shape('M1500 866h34v-12h-34zM1506 854h22v-10h-22z', '#8A5A34', 1.6)
        + stroke('M1588 866l10-40M1600 866l4-42M1612 866l-2-40', 3, '#6A5A4A'),
    )

    # market in front of the gate
    def stall(x, y, k, c):
        return shape(f'M{n(x - 24 * k)} {n(y - 25 * k)}H{n(x + 24 * k)}V{y}H{n(x - 24 * k)}Z', '#E9D3A2', 1.8) + shape(
            f'M{n(x - 31 * k)} {n(y - 20 * k)}L{n(x - 23 * k)} {n(y - 38 * k)}H{n(x + 23 * k)}'
            + f'L{n(x + 31 * k)} {n(y - 20 * k)}'
            + ''.join(
                f'Q{n(x + (31 - i * 15.5 + 7.75) * k)} {n(y - 13 * k)} {n(x + (31 - i * 15.5) * k)}' f' {n(y - 20 * k)}'
                for i in (1, 2, 3, 4)
            )
            + 'Z',
            c,
            1.8,
        )

    CLOTH = ['#B23A2C', '#3C6C93', '#D9A33A', '#3F7D6B', '#8A5A8E', '#C77F4A']
    for r in range(by(1, 2, 2)):
        for i in range(4):
            if rank or i % 2:
                put(
                    700 + r * 58,
                    stall(
                        1200 + (-1 if i < 2 else 1) * (226 if i % 2 else 146),
                        700 + r * 60,
                        1.36,
                        CLOTH[(i + r * 3) % 6],
                    ),
                )
    g += ''.join(i[1] for i in sorted(items, key=lambda a: a[0]))

    # front wall, gate, corner towers, moat and bridge
    # the great city has grown beyond its walls
    if rank == 2:
        for side in (-1, 1):
            for r in range(11):
                for c in range(3):
                    y = 430 + r * 40
                    x = cx + side * (tw + 74 + (y - T) * 0.232 + c * 62 + r % 2 * 20)
                    g += house(x, y, 0.8 + r * 0.018, ROOFS[(r * 3 + c) % 5])
    g += wall(cx, 958, bw * 2 + 60, by(50, 66, 66), line=2.8, merlons=74, gate=0.045) + by(
        hall(cx, 912, 176, 84, line=2.8, columns=5),
        hall(cx, 896, 210, 104, line=2.8, columns=6) + roof(cx, 818, 130, 40, '#3E4A48', 2.6),
        hall(cx, 896, 250, 116, line=2.8, columns=7)
        + roof(cx, 808, 156, 44, '#3E4A48', 2.6)
        + roof(cx, 768, 92, 34, '#3E4A48', 2.4),
    )
    if rank:
        for s in (-1, 1):
            g += hall(cx + s * (bw - 6), 900, 112, 78, line=2.6, columns=3)
    g += shape('M-10 1000Q300 966 700 972H1700Q2100 966 2410 1000V1090H-10Z', 'url(#moat)', 3, '#3C6068') + stroke(
        ''.join(f'M{40 + i * 92} {n(1004 + i * 37 % 5 * 13)}q14 -6 28 0t28 0' for i in range(26)), 2.4, '#F4F2DC', 0.6
    )
    g += (
        shape('M1152 958L1120 1090H1280L1248 958Z', '#C9AE78', 2.6)
        + stroke('M1144 990H1256M1136 1024H1264M1128 1058H1272', 2, INK, 0.4)
        + stroke('M1150 966L1118 1090M1250 966L1282 1090', 7, '#A8442F')
    )
    g += ''.join(
        pine(x, y, s)
        for x, y, s in [
            (70, 1010, 1.5),
            (190, 1036, 1.1),
            (330, 990, 0.9),
            (2330, 1012, 1.5),
            (2200, 1040, 1.15),
            (2080, 990, 0.9),
        ]
    )
    # the light of the hour
    g += (
        f'<rect width="{W}" height="{H}" fill="'
        + by('#2C3348', '#FFF', '#FFD98A')
        + f'" fill-opacity="{by(0.2, 0, 0.08)}"/>'
    )
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{W}" height="{H}" viewBox="0 0 {W} {H}">'
        f'<title>{title}</title><defs>{definitions}</defs>\n'
        f'{g}\n<rect width="{W}" height="{H}" filter="url(#silk)" opacity=".34"/></svg>\n'
    )


publish(
    'views/pictures/capital-town.svg',
    lambda: capital('The capital of a realm that has little left, seen from the south', 0),
)
publish('views/pictures/capital.svg', lambda: capital('The capital, seen from the south', 1))
publish(
    'views/pictures/capital-heart.svg', lambda: capital('The capital of the greatest realm, seen from the south', 2)
)
