"""What lies at the viewer's feet, before the men. (0, 0) stands on the ground."""
import math

from common import Chance, mix, n, publish
from landscape import fill, line, picture, rock


INK = '#2A2A1E'


def near(name, box, colour=''):
    """box: what is drawn, as small as may be."""

    def keep(draw):
        publish(f'art/fields/near/{name}.svg', lambda: picture(f'viewBox="{box}" data-anchor="0 0"', draw(colour)))

    return keep


def blades(seed, x, y, count, high, wide, c, *, w=3.4):
    """Blades that spring from one root, the farther ones darker."""
    r = Chance(seed)
    cover = []
    for i in range(count):
        k = (i + r.between(0.2, 0.8)) / count * 2 - 1
        cover.append((k, high * r.between(0.62, 1) * (1 - k * k * 0.34), r()))
    cover = sorted(cover, key=lambda a: -a[1])

    def blade(k, h, q, i):
        tip = x + k * wide
        foot = x + k * wide * 0.2
        bend = k * wide * 0.34
        return fill(
            f'M{n(foot - w)} {n(y)}Q{n(foot + bend * 0.3 - w)} {n(y - h * 0.6)} {n(tip)} {n(y - h)}'
            f'Q{n(foot + bend * 0.5 + w * 1.6)} {n(y - h * 0.55)} {n(foot + w)} {n(y)}Z',
            mix(c, '#22382A' if i < count / 2 else '#F0E9B0', 0.28 if i < count / 2 else q * 0.2),
            1.3,
            INK,
            0.75,
        )

    return ''.join(blade(k, h, q, i) for i, (k, h, q) in enumerate(cover))


def shade(w, h=5):
    return f'<ellipse cx="2" cy="1" rx="{w}" ry="{h}" fill="#3A3A20" fill-opacity=".2"/>'


def stone(x, y, s, c, seed):
    return rock(x, y, s, c, seed)


def flower(x, y, c):
    return (
        ''.join(
            f'<ellipse cx="{x}" cy="{y - 3.4}" rx="2.3" ry="3.4" transform="rotate({a} {x} {y})" fill="{c}"'
            f' stroke="{INK}" stroke-width=".7"/>'
            for a in (0, 72, 144, 216, 288)
        )
        + f'<circle cx="{x}" cy="{y}" r="1.9" fill="#E8B84A"/>'
    )


def arrow(x, y, turn):
    return (
        f'<g transform="translate({x} {y}) rotate({turn})">'
        + line('M0 0V-50', 3, INK)
        + line('M0 0V-50', 1.4, '#C9A06A')
        + fill('M0 -36L6 -42V-54L0 -49L-6 -54V-42Z', '#E8DFC6', 1.2, INK)
        + '</g>'
    )


def wheel():
    """A chariot's wheel, sunk into the ground: many thin spokes, some of them gone."""
    R = 50
    spokes = ''
    for i in range(22):
        if not i in (3, 4, 9, 15):
            a = i / 22 * 2 * math.pi
            spokes += (
                f'M{n(11 * math.cos(a))} {n(11 * math.sin(a))}'
                f'L{n((R - 5) * math.cos(a))} {n((R - 5) * math.sin(a))}'
            )
    rim = (
        f'M{n(R * math.cos(-1.2))} {n(R * math.sin(-1.2))}'
        f'A{R} {R} 0 1 1 {n(R * math.cos(-2))} {n(R * math.sin(-2))}'
    )
    return (
        '<clipPath id="ground"><path d="M-90 -110H90V-3Q50 4 10 -2T-60 1T-90 -2Z"/></clipPath>'
        + '<g clip-path="url(#ground)"><g transform="translate(0 -22) rotate(-14) scale(.94 1)">'
        + line(spokes, 4.4, INK)
        + line(spokes, 2.2, '#A9794A')
        + line(rim, 11.5, INK)
        + line(rim, 7.6, '#8A5C38')
        + line(rim, 1.6, '#C99A62', 0.8)
        + f'<circle r="12.5" fill="#8A5C38" stroke="{INK}" stroke-width="2"/>'
        + f'<circle r="5" fill="#C89F5E" stroke="{INK}" stroke-width="1.6"/></g></g>'
    )


@near('grass', '-58 -56 116 64', '#6E8B48')
def near_grass(c):
    """Each: the blade that is drawn, as small as may be; its colour; its shapes."""
    return (
        shade(44)
        + blades(3, -18, 2, 9, 50, 34, c)
        + blades(5, 18, 3, 8, 38, 30, c)
        + flower(-4, -35, '#F7EFD2')
        + flower(26, -27, '#F7EFD2')
        + line('M-4 -31Q-6 -14 -10 0M26 -23Q24 -12 20 0', 1.3, INK, 0.7)
    )


@near('tuft', '-42 -46 84 54', '#7C9450')
def near_tuft(c):
    return shade(30) + blades(8, 0, 2, 10, 40, 36, c)


@near('stones', '-86 -42 172 50', '#B0A98C')
def near_stones(c):
    return (
        shade(62)
        + stone(-20, 0, 0.95, c, 4)
        + stone(26, 2, 0.6, mix(c, '#FFF3D2', 0.12), 7)
        + blades(12, 50, 3, 6, 28, 20, '#6E8B48')
        + blades(13, -54, 3, 5, 22, 16, '#6E8B48')
    )


@near('wheel', '-80 -82 166 92', '')
def near_wheel(_):
    return (
        shade(66, 6)
        + wheel()
        + arrow(58, 2, 24)
        + blades(21, -46, 3, 7, 30, 22, '#6E8B48')
        + blades(22, 34, 4, 6, 24, 20, '#7C9450')
    )


@near('arms', '-58 -92 116 100', '')
def near_arms(_):
    """What a former battle has left: a dagger-axe in the ground, and a shield against it."""
    return (
        shade(46)
        + '<g transform="translate(-6 0) rotate(11)">'
        + line('M0 2V-84', 5, INK)
        + line('M0 2V-84', 2.6, '#A9794A')
        + fill('M-3 -76Q-20 -80 -34 -71Q-22 -70 -15 -65L-3 -66V-54H4V-82H-3ZM4 -76H15V-68H4Z', '#9AA79C', 1.8, INK)
        + line('M-3 -62H5M-3 -57H5', 1.8, '#AD3628')
        + '</g>'
        + '<g transform="translate(16 1) rotate(-13)">'
        + fill(
            'M-15 0V-19Q-18 -25 -13 -31Q-15 -40 -8 -46Q0 -50 8 -46Q15 -40 13 -31Q18 -25 15 -19V0Z', '#7A3A2A', 2, INK
        )
        + fill('M0 -49Q8 -48 9 -44Q13 -39 11 -31Q15 -25 13 -19V0H0Z', '#5E2A20')
        + line('M0 -47V-2', 2, '#D9B25E')
        + line('M-9 -38Q-3 -32 -9 -26M9 -38Q3 -32 9 -26M-10 -12Q-4 -8 -10 -3M10 -12Q4 -8 10 -3', 1.5, '#D9B25E')
        + '</g>'
        + arrow(-32, 2, -20)
        + blades(61, -20, 3, 7, 26, 22, '#6E8B48')
        + blades(62, 36, 4, 6, 22, 18, '#7C9450')
    )


@near('reeds', '-56 -122 112 130', '#72894C')
def near_reeds(c):
    return (
        shade(48)
        + blades(31, 0, 2, 11, 92, 46, c, w=2.8)
        + ''.join(
            line(f'M{n(x * 0.4)} 0Q{n(x * 0.6)} {n(y * 0.5)} {x} {y}', 2.2, INK)
            + f'<g transform="rotate({a} {x} {y})">'
            + fill(
                f'M{x - 3.6} {y + 4}V{y - 14}Q{x} {y - 20} {x + 3.6} {y - 14}V{y + 4}'
                f'Q{x} {y + 8} {x - 3.6} {y + 4}Z',
                '#8A5A34',
                1.5,
                INK,
            )
            + line(f'M{x} {y - 18}v-9', 1.5, INK)
            + '</g>'
            for x, y, a in [(-16, -78, -6), (9, -90, 3), (27, -66, 10)]
        )
    )


@near('thorn', '-62 -42 124 50', '#A8925A')
def near_thorn(c):
    return shade(46) + blades(41, 0, 2, 13, 34, 52, c, w=2) + blades(43, 6, 3, 8, 22, 40, '#BFA566', w=2)


@near('skull', '-70 -58 140 66', '')
def near_skull(_):
    return (
        shade(52)
        + stone(34, 1, 0.5, '#C08E60', 3)
        + '<g transform="translate(-10 -2) rotate(-9)">'
        + fill('M-13 -26Q-32 -27 -42 -46Q-25 -40 -12 -36ZM13 -26Q32 -27 42 -46Q25 -40 12 -36Z', '#D8C49A', 1.8, INK)
        + fill('M-15 -36Q0 -43 15 -36Q17 -24 9 -15L8 0Q0 5 -8 0L-9 -15Q-17 -24 -15 -36Z', '#F1E7CB', 2, INK)
        + fill(
            'M-11 -27Q-4 -28 -5 -20Q-10 -19 -11 -27ZM11 -27Q4 -28 5 -20Q10 -19 11 -27ZM-4 -5L-2 -10L0 -5Z'
            'M4 -5L2 -10L0 -5Z',
            '#4A3626',
        )
        + '</g>'
        + blades(45, -44, 3, 6, 20, 22, '#A8925A', w=2)
    )


@near('stump', '-78 -46 156 58', '#8A6242')
def near_stump(c):
    return (
        shade(56)
        + fill('M-38 4Q-24 -4 -24 -30H22Q22 -6 40 4Q20 8 8 3T-14 5T-38 4Z', c, 2.2, INK)
        + f'<ellipse cx="-1" cy="-30" rx="23" ry="7.5" fill="#DDBB86" stroke="{INK}" stroke-width="2"/>'
        + '<ellipse cx="-2" cy="-30" rx="13" ry="4" fill="none" stroke="#9A7144" stroke-width="1.4"/>'
        + '<ellipse cx="-2" cy="-30" rx="5" ry="1.5" fill="none" stroke="#9A7144" stroke-width="1.3"/>'
        + line('M-16 -20Q-17 -8 -24 0M-4 -20V-3M12 -21Q13 -8 22 0', 1.6, INK, 0.55)
        + fill('M-24 -17Q-11 -22 -9 -14Q-17 -9 -23 -10ZM20 -13Q32 -18 34 -11Q27 -7 21 -7Z', '#7FA05A', 1.4, INK)
        + blades(51, 46, 4, 7, 30, 24, '#54793F')
        + blades(53, -48, 4, 6, 24, 20, '#54793F')
    )


@near('fern', '-64 -68 128 80', '#4F7A48')
def near_fern(c):
    r = Chance(6)
    d = shade(50)
    for a, l in [(-70, 46), (-42, 58), (-14, 62), (16, 60), (44, 56), (70, 44)]:
        leaf = ''
        for i in range(1, 9):
            y = -l * i / 9
            w = 11 * math.sin(math.pi * (i + 1) / 11) + 2
            leaf += (
                f'M0 {n(y)}Q{n(w * 0.7)} {n(y - 6)} {n(w)} {n(y - 1)}Q{n(w * 0.5)} {n(y + 3)} 0 {n(y + 2)}'
                f'M0 {n(y)}Q{n(-w * 0.7)} {n(y - 6)} {n(-w)} {n(y - 1)}Q{n(-w * 0.5)} {n(y + 3)} 0 {n(y + 2)}'
            )
        d += (
            f'<g transform="translate({n(a * 0.12)} 2) rotate({a})">'
            + fill(leaf, mix(c, '#E9E6A8', r.between(0, 0.2)), 1, INK, 0.7)
            + line(f'M0 0V{-l}', 1.7, INK)
            + '</g>'
        )
    return d
