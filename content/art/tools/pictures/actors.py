"""People who act: jointed bodies in robes, armour or rags, seen from the side and facing right.

Angles are in degrees: 0 ahead, 90 down, -90 up.
"""
import math
from types import SimpleNamespace
from typing import NamedTuple

from common import C, mix, n, smooth
from things import INK, shape, stroke

USUAL = dict(
    robe='#7A3A2C',
    trim=C.silk1,
    skin='#E3B48C',
    hair='#2A1F1B',
    hat='bun',
    cap=None,  # the colour of a cloth or plume
    belt='#3A241A',
    shoe='#2A1F1B',
    mood='calm',  # or angry, sad, shout, proud, shut (the eyes)
    beard=0,  # its length
    old=False,
    facing=1,  # -1: left
    turn=0,
    lean=0,
    tilt=0,  # of the head, on top of the lean
    hip=(0, -112),
    feet=((16, 0), (-16, 0)),  # the farther one last; a third number turns the shoe
    arms=((70, 30), (95, 60)),  # angles of upper arm and forearm, and perhaps a length; the farther one last
    tool=None,  # drawn in the hand
    tool2=None,
    kneel=False,
    legs=None,  # trousers of that colour, or `bare`; without them the robe is long
    bare=False,  # the chest
    bare_arms=False,
    armour=None,  # the colour of its lacing
    narrow=False,  # sleeves, a rider's or a worker's
    hang=34,  # of the sleeves
    wind=0,
    behind='',
    on='',
)


class Point(NamedTuple):
    x: float
    y: float

    def __add__(self, other):
        return Point(self.x + other[0], self.y + other[1])

    def __sub__(self, other):
        return Point(self.x - other[0], self.y - other[1])

    def __format__(self, _):
        return f'{n(self.x)} {n(self.y)}'

    def go(self, angle, length):
        return Point(
            self.x + math.cos(angle * (math.pi / 180)) * length,
            self.y + math.sin(angle * (math.pi / 180)) * length,
        )

    def to(self, other, share):
        return Point(self.x + (other[0] - self.x) * share, self.y + (other[1] - self.y) * share)


def side(a, b, length):
    """From a line to its left."""
    (ax, ay), (bx, by) = a, b
    far = math.hypot(bx - ax, by - ay) or 1
    return Point(-(by - ay) / far * length, (bx - ax) / far * length)


def knee(hip, foot, length=60):
    """Ahead of the line from hip to foot."""
    far = math.hypot(foot.x - hip.x, foot.y - hip.y)
    return hip.to(foot, 0.5) + side(hip, foot, -math.sqrt(max(0, length * length - far * far / 4)))


def limb(a, b, c, widths, colour, line=2.2):
    """Three joints, with half the width at each."""
    first, last = side(a, b, 1), side(b, c, 1)
    middle = (first.x + last.x) / 2, (first.y + last.y) / 2
    joints = list(zip((a, b, c), (first, middle, last), widths))
    edge = [(p[0] + s[0] * d, p[1] + s[1] * d) for p, s, d in joints]
    edge += [(p[0] - s[0] * d, p[1] - s[1] * d) for p, s, d in joints[::-1]]
    return shape(smooth(edge, True, 0.14), colour, line)


def hand(at, angle, skin, grips):
    if grips:
        drawn = shape('M-4 -6Q8 -9 11 -3Q12 5 6 7L-4 6Z', skin, 1.8) + stroke('M4 -6V4', 1.2, mix(skin, '#5A2A1A', 0.6))
    else:
        drawn = shape('M-4 -6Q6 -8 14 -4Q17 0 13 4Q5 8 -4 6Z', skin, 1.8)
        drawn += stroke('M5 -1L13 0', 1.2, mix(skin, '#5A2A1A', 0.6))
    return f'<g transform="translate({at}) rotate({n(angle)})">{drawn}</g>'


def arm(who, shoulder, angles, robe, grips):
    upper, lower, length = (*angles, 1)[:3]
    elbow = shoulder.go(upper, 40 * length)
    wrist, cuff = elbow.go(lower, 36 * length), elbow.go(lower, 28 * length)
    fingers = hand(wrist, lower, who.skin, grips)
    if who.bare or who.bare_arms:
        return (
            limb(shoulder, elbow, wrist, (10, 8, 5.5), who.skin)
            + stroke(f'M{shoulder.to(elbow, 0.3)}L{shoulder.to(elbow, 0.8)}', 1.4, mix(who.skin, '#5A2A1A', 0.5))
            + fingers
        )
    if who.narrow:
        edge = side(elbow, cuff, 8)
        return (
            fingers
            + limb(shoulder, elbow, cuff, (12, 10, 8), robe)
            + stroke(f'M{cuff + edge}L{cuff - edge}', 4, who.trim)
        )
    return fingers + wide_sleeve(who, shoulder, elbow, wrist, cuff, robe)


def wide_sleeve(who, shoulder, elbow, wrist, cuff, robe):
    """It hangs from the wrist."""
    dark = mix(robe, '#120C0A', 0.34)
    down, wind = side(elbow, wrist, 1), who.wind
    if down.y < 0:
        down = Point(-down.x, -down.y)
    top = cuff - (down.x * 10, down.y * 10)
    low = Point(cuff.x + down.x * 14 - wind * 18, cuff.y + down.y * 14 + who.hang - abs(wind) * 8)
    sag = Point(elbow.x - wind * 12 + down.x * 8, elbow.y + down.y * 8 + who.hang * 0.62)
    pit, over = shoulder + (-6, 16), shoulder + (-2, -12)
    bend = Point((top.x + low.x) / 2, (top.y + low.y) / 2)
    shade = f'M{low}Q{sag} {pit}L{pit.to(elbow, 0.4)}Q{elbow.to(sag, 0.5)} {low.to(top, 0.35)}Z'
    return (
        shape(
            f'M{over}Q{elbow - (down.x * 13, down.y * 13)} {top}Q{bend + (6, 0)} {low}'
            f'Q{sag} {pit}Q{shoulder + (-18, 2)} {over}Z',
            robe,
            2.4,
        )
        + f'<path d="{shade}" fill="{dark}" fill-opacity=".55"/>'
        + stroke(f'M{top + (-1, 2)}Q{bend + (3, 0)} {low + (1, -2)}', 5, who.trim)
        + stroke(f'M{shoulder.to(elbow, 0.7)}Q{elbow.to(sag, 0.35)} {top.to(low, 0.62)}', 1.6, dark)
    )


def hat(who, hair):
    """On a head whose crown is 40 above the neck."""
    guan = (
        shape('M-13 -34Q-16 -58 -8 -60L10 -55Q14 -42 13 -33Q0 -39 -13 -34Z', '#241915', 2.2)
        + stroke('M-17 -40L16 -43', 2.6, C.bronze2)
        + stroke('M-12 -32Q-6 -12 4 3', 1.4, '#241915')
    )
    return {
        'none': '',
        'loose': shape('M-15 -22C-26 -10 -22 14 -32 26C-14 22 -6 8 -8 -8ZM6 -38C-2 -52 -20 -46 -18 -30Z', hair, 2),
        'bun': shape('M-10 -38Q-13 -53 -2 -54Q9 -52 5 -39Z', hair, 2) + stroke('M-13 -43L11 -46', 2.4, C.bronze3),
        'guan': guan,
        'fury': shape(
            'M-17 -26L-30 -44L-19 -40L-24 -60L-11 -48L-10 -68L-1 -51L6 -70L9 -50L20 -60L14 -40L18 -30'
            'Q0 -40 -17 -26Z',
            hair,
            2.2,
        )
        + f'<g transform="translate(0 -28) rotate(-9)">{guan}</g>',
        'tall': shape('M-13 -33Q-20 -82 -10 -92L10 -88Q16 -60 13 -32Q0 -39 -13 -33Z', '#241915', 2.2)
        + stroke('M-15 -44Q0 -50 14 -44M-6 -88L-4 -46M4 -89L5 -47', 1.8, C.bronze1)
        + stroke('M-12 -32Q-6 -12 4 3', 1.6, '#7E241B'),
        'crown': shape(
            'M-12 -34L-15 -48Q-9 -46 -7 -55Q-2 -48 0 -58Q3 -48 8 -54Q10 -46 15 -47L12 -34Q0 -39 -12 -34Z',
            C.bronze2,
            2,
        )
        + stroke('M-18 -39L19 -42', 2.4, C.bronze3)
        + f'<circle cx="1" cy="-42" r="3" fill="{C.jade_light}"/>',
        'mian': shape('M-13 -33V-52L10 -54V-33Q0 -39 -13 -33Z', '#241915', 2.2)
        + shape('M-30 -60L29 -53V-48L-30 -54Z', '#17100E', 2.2)
        + stroke('M28 -49V-25M22 -50V-27M16 -51V-30M-28 -55V-32M-22 -54V-33M-16 -53V-35', 2.4, C.cinnabar_light)
        + stroke('M28 -36v4M22 -38v4M16 -40v4M-28 -43v4M-22 -43v4', 3, C.bronze3),
        'nomad': shape('M-16 -28Q-18 -54 0 -55Q17 -53 16 -29Q0 -35 -16 -28Z', '#8E2F22', 2.2)
        + shape('M-19 -24Q-20 -35 0 -37Q20 -36 19 -26Q0 -31 -19 -24Z', '#5A4030', 2.2)
        + stroke('M-14 -30l-2 5M-7 -33l-1 5M0 -34v5M8 -33l1 5M14 -31l2 4', 1.6, '#9A7A58')
        + shape('M-4 -54Q-18 -84 -42 -78Q-24 -70 -12 -50Z', '#4A3324', 2)
        + shape('M-15 -24L-22 2L-11 -4Z', '#5A4030', 2),
        'helm': shape('M-17 -12Q-22 -50 1 -52Q20 -50 17 -28L4 -30L-4 -12L-8 6L-19 4Z', '#4E4742', 2.2)
        + stroke('M-17 -26Q0 -36 17 -29M0 -52V-33', 1.8, '#8E8478')
        + shape('M0 -50Q-8 -74 -28 -66Q-14 -62 -8 -48Z', who.cap or C.cinnabar, 2),
        'cloth': shape(
            'M-16 -22Q-18 -44 0 -43Q16 -42 15 -28Q0 -35 -16 -22ZM-14 -26L-32 -14L-30 -30Z', who.cap or '#6A5442', 2.2
        ),
        'straw': shape('M-34 -22Q-8 -56 0 -58Q10 -54 32 -20Q0 -36 -34 -22Z', '#C9A45C', 2.2)
        + stroke('M-18 -34L-2 -54M0 -36V-56M16 -32L3 -54', 1.2, '#7A5A2C'),
        'lady': shape('M-14 -34Q-22 -58 -2 -60Q18 -58 10 -38Z', hair, 2)
        + stroke('M-20 -46L16 -52M14 -52l8 6', 2.4, C.bronze3)
        + f'<circle cx="18" cy="-53" r="3.4" fill="{C.cinnabar_light}"/>',
    }[who.hat]


BROWS = {
    'calm': 'M7 -26Q12 -29 17 -27',
    'angry': 'M6 -30L17 -25',
    'sad': 'M7 -25L16 -30',
    'shout': 'M6 -29Q12 -32 17 -28',
    'proud': 'M6 -28L17 -27',
    'shut': 'M8 -26L17 -26',
}
MOUTHS = {'sad': 'M11 -6Q14 -9 17 -7', 'angry': 'M11 -7L17 -8'}


def head(who):
    """On a neck at (0, 0)."""
    hair, dark = '#CFC7B8' if who.old else who.hair, mix(who.skin, '#6A2E1C', 0.45)
    if who.mood == 'shut':
        eye = stroke('M9 -19Q13 -17 16 -19', 2)
    else:
        eye = (
            shape('M7.500 -19.500Q11 -23.500 17 -20.500Q13 -17 7.500 -19.500Z', '#F8F0E0', 1.5)
            + f'<circle cx="13.600" cy="-20.300" r="2" fill="{INK}"/>'
            + stroke('M7 -20Q11 -24 17 -21', 2)
        )
    if who.mood == 'shout':
        mouth = shape('M10 -9L17 -11L16 -4Q11 -2 10 -9Z', '#5A1A14', 1.4)
    else:
        lips = '#A5302A' if who.hat == 'lady' else '#6A3626'
        mouth = stroke(MOUTHS.get(who.mood, 'M11 -8Q14 -6 17 -8'), 1.8, lips)
    return (
        shape('M-9 6L-8 -8L8 -6L7 8Z', who.skin, 2)
        + shape(
            'M-12 -8C-17 -22 -12 -38 2 -39C12 -39 16 -32 16 -26L17 -21L22 -14L18 -12L18 -8L16 -5L16 0Q9 5 2 2'
            'Q-4 0 -8 -6Z',
            who.skin,
            2.2,
        )
        + f'<path d="M-8 -6Q0 2 14 1L15 0Q9 5 2 2Q-4 0 -8 -6Z" fill="{dark}" fill-opacity=".5"/>'
        + eye
        + stroke(BROWS[who.mood], 2.4, '#A9A092' if who.old else hair)
        + mouth
        + (beard(who.beard, hair) if who.beard else '')
        + shape('M16 -28Q8 -31 2 -26Q-2 -22 -2 -15L-5 -7L-10 -3C-18 -10 -19 -40 2 -42Q15 -41 16 -28Z', hair, 2.2)
        + shape('M-3 -20Q3 -22 2 -15Q0 -11 -3 -13Z', who.skin, 1.5)
        + hat(who, hair)
    )


def face(**looks):
    """A head alone."""
    return head(SimpleNamespace(**USUAL | looks))


def beard(length, hair):
    return (
        shape(
            f'M1 -3Q6 1 11 -5L18 -4Q20 {n(4 + length * 8)} {n(14 - length)} {n(10 + length * 14)}'
            f'Q{n(4 - length)} {n(6 + length * 10)} 1 -3Z',
            hair,
            1.8,
        )
        + stroke(f'M8 0Q12 {n(6 + length * 6)} 12 {n(6 + length * 10)}', 1.2, mix(hair, '#FFFFFF', 0.25))
        + stroke('M10 -10Q15 -12 20 -7', 2.6, hair)
    )


def ankle(foot):
    return foot + (-2, -8)


def shoe(who, foot, turn):
    turned = f' rotate({turn})' if turn else ''
    drawn = shape('M-10 -8L6 -9Q20 -6 24 0L-11 1Z', who.shoe, 2)
    return f'<g transform="translate({foot}){turned}">{drawn}</g>'


def kneeling(who, hip, dark):
    """Sitting on the heels, or upright on the knees when the hip is high."""
    x, y = hip
    return (
        shape(
            f'M{n(x - 20)} {n(y - 4)}C{n(x - 44)} {n(y + 14)} {n(x - 52)} -18 {n(x - 62)} -2H{n(x + 62)}'
            f'C{n(x + 60)} -26 {n(x + 44)} {n(y + 12)} {n(x + 18)} {n(y - 4)}Z',
            who.robe,
            2.4,
        )
        + f'<path d="M{n(x - 18)} {n(y)}C{n(x - 42)} {n(y + 16)} {n(x - 50)} -18 {n(x - 60)} -4'
        + f'H{n(x - 10)}'
        + f'Q{n(x - 22)} -20 {n(x - 4)} {n(y + 6)}Z" fill="{dark}" fill-opacity=".5"/>'
        + stroke(
            f'M{n(x + 8)} {n(y + 10)}Q{n(x + 34)} {n(y * 0.5)} {n(x + 48)} -10M{n(x - 8)} {n(y + 14)}'
            f'Q{n(x + 6)} -18 {n(x + 4)} -8',
            1.8,
            dark,
        )
        + stroke(f'M{n(x - 60)} -4H{n(x + 60)}', 5, who.trim)
    )


def leg(who, hip, bend, foot, turn):
    if who.legs == 'bare':
        return limb(hip, bend, ankle(foot), (14, 10, 6), who.skin) + shoe(who, foot, turn)
    return (
        shoe(who, foot, turn)
        + limb(hip, bend, ankle(foot), (16, 13, 9), who.legs)
        + stroke(f'M{ankle(foot) + (-9, -8)}l18 2', 3, who.trim)
    )


def short_robe(who, hip, front, back, knees, feet, turns, dark):
    """Over trousers or bare legs; front and back: of the waist."""
    (ahead, behind), wind = knees, who.wind
    hem = behind.to(ahead, 0.5)
    return (
        leg(who, hip + (-5, 0), behind, feet[1], turns[1])
        + leg(who, hip + (5, 0), ahead, feet[0], turns[0])
        + shape(
            f'M{back}Q{back.to(behind, 0.6)} {behind + (-18 - wind * 16, -6)}L{hem + (0, 6)}'
            f'L{ahead + (12 - wind * 8, -2)}Q{front.to(ahead, 0.5) + (8, 0)} {front}Z',
            who.robe,
            2.4,
        )
        + stroke(f'M{behind + (-16 - wind * 16, -8)}L{hem + (0, 3)}L{ahead + (10 - wind * 8, -4)}', 5, who.trim)
        + stroke(f'M{hip}L{behind.to(ahead, 0.4)}', 1.8, dark)
    )


def long_robe(who, hip, front, back, knees, feet, turns, dark):
    """To the ankles; the shins are seen where the hem flies up."""
    (near, far), wind = feet, who.wind
    low, high = (near, far) if near.x > far.x else (far, near)
    ahead = Point(max(near.x, far.x) + 22 - wind * 10, low.y - 7)
    behind = Point(min(near.x, far.x) - 24 - wind * 42, high.y - 7 - abs(wind) * 14)
    sag = Point((ahead.x + behind.x) / 2, max(ahead.y, behind.y) + 5)
    first, last = knees if knees[0].x > knees[1].x else knees[::-1]
    fall = Point(min(last.x, (back.x + behind.x) / 2) - 4 - wind * 8, last.y)
    swell = max(first.x + 8, front.to(ahead, 0.62).x - 3), max(first.x + 6, front.to(ahead, 0.3).x - 3)

    def shin(which):
        return stroke(f'M{knees[which]}L{ankle(feet[which])}', 15, who.shoe) + shoe(who, feet[which], turns[which])

    return (
        shin(1)
        + shin(0)
        + shape(
            f'M{back}C{back + (-8, 26)} {fall} {behind}Q{sag} {ahead}'
            f'C{Point(swell[0], first.y + 22)} {Point(swell[1], first.y - 16)} {front}Z',
            who.robe,
            2.4,
        )
        + f'<path d="M{back}C{back + (-8, 26)} {fall} {behind}Q{behind.to(sag, 0.6)}'
        + f' {behind.to(ahead, 0.36)}'
        + f'Q{Point(hip.x - 4, last.y)} {back.to(front, 0.3)}Z" fill="{dark}" fill-opacity=".5"/>'
        + stroke(
            f'M{back.to(front, 0.6)}Q{last.to(first, 0.7)} {behind.to(ahead, 0.62)}'
            f'M{back.to(front, 0.85)}Q{first + (6, 0)} {behind.to(ahead, 0.85)}',
            1.8,
            dark,
        )
        + stroke(f'M{behind + (2, -3)}Q{sag + (0, -4)} {ahead + (-2, -3)}', 6, who.trim)
    )


def chest(who, at, front, back, up):
    """at(height, across): a point of the trunk."""
    nape, throat = at(62, -8), at(62, 8)
    rear, fore = at(54, -20), at(48, 17)
    drawn = shape(
        f'M{back}Q{at(28, -23)} {rear}Q{rear + Point(0, 0).go(up, 8)} {nape}L{throat}'
        f'Q{fore + Point(0, 0).go(up, 10)} {fore}Q{at(26, 19)} {front}Z',
        who.skin if who.bare else who.robe,
        2.4,
    )
    if who.bare:
        muscles = f'M{at(40, 16)}Q{at(34, 4)} {at(40, -4)}M{at(20, 14)}L{at(20, 2)}M{at(10, 14)}L{at(10, 3)}'
        return drawn + stroke(muscles, 1.8, mix(who.skin, '#5A2A1A', 0.55))
    if who.armour:
        rows = ''.join(stroke(f'M{at(6 + i * 10, -20)}L{at(6 + i * 10, 17)}', 2, who.armour) for i in range(5))
        return drawn + rows + stroke(f'M{at(2, -7)}L{at(50, -8)}M{at(2, 6)}L{at(46, 6)}', 1.6, who.armour)
    return (
        drawn
        + stroke(f'M{at(62, 2)}L{at(34, 14)}L{at(6, -2)}', 5.5, who.trim)
        + stroke(f'M{nape + (2, 4)}L{at(26, 2)}', 1.6, mix(who.robe, '#FFF0D0', 0.22))
    )


def actor(x, y, size, **looks):
    """Stands on (x, y), about 230 high at size 1. looks: see USUAL."""
    who = SimpleNamespace(**USUAL | looks)
    up, hip, dark = -90 + who.lean, Point(*who.hip), mix(who.robe, '#120C0A', 0.34)

    def across(distance):
        return -math.sin(up * (math.pi / 180)) * distance, math.cos(up * (math.pi / 180)) * distance

    def at(height, distance):
        return hip.go(up, height) + across(distance)

    feet, turns = zip(*((Point(*foot[:2]), foot[2] if len(foot) > 2 else 0) for foot in who.feet))
    knees = [knee(hip, foot) for foot in feet]
    front, back = hip + across(17), hip + across(-18)
    if who.kneel:
        low = kneeling(who, hip, dark)
    else:
        low = (short_robe if who.legs else long_robe)(who, hip, front, back, knees, feet, turns, dark)
    waist = f'M{back + (0, -1)}Q{hip + (0, 4)} {front + (0, -1)}'
    body = chest(who, at, front, back, up) + stroke(waist, 8, INK) + stroke(waist, 5, who.belt)

    def with_tool(shoulder, angles, robe, tool):
        drawn = ''
        if tool:
            upper, lower, length = (*angles, 1)[:3]
            drawn = f'<g transform="translate({shoulder.go(upper, 40 * length).go(lower, 40 * length)})">{tool}</g>'
        return drawn + arm(who, shoulder, angles, robe, bool(tool))

    turned = f' rotate({who.turn})' if who.turn else ''
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({n(size * who.facing, 3)} {n(size, 3)}){turned}">{who.behind}'
        + with_tool(at(50, -4), who.arms[1], dark, who.tool2)
        + f'{low}{body}{who.on}'
        + f'<g transform="translate({hip.go(up, 62)}) rotate({n(who.lean * 0.6 + who.tilt)})">{head(who)}</g>'
        + with_tool(at(50, 4), who.arms[0], who.robe, who.tool)
        + '</g>'
    )
