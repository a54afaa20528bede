"""People who act: jointed bodies in robes, armour or rags, seen from the side and facing right.

Angles are in degrees: 0 ahead, 90 down, -90 up.
"""
import math
from types import SimpleNamespace
from typing import NamedTuple

from common import C, mix, n, nearest, smooth
from faces import head, skin_of
from things import INK, shape, stroke

import heads

USUAL = dict(
    robe='#7A3A2C',
    trim=C.silk1,
    skin='#E3B48C',
    hair='#2A1F1B',
    hat='bun',  # see faces.py
    person=None,  # of the portraits, whose own head it is
    headless=False,  # for whom the game knows: the view lays his head over him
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

PLATES = '#41302A'  # of armour
HANDS_MEET = 27  # nearer to each other they are joined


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


def shaded(colour):
    return mix(colour, '#120C0A', 0.34)


def lit(colour):
    return mix(colour, '#FFF0D0', 0.22)


def limb(a, b, c, widths, colour, line=2.2, shade=None):
    """Three joints, with half the width at each; the side away from the light is in shade."""
    first, last = side(a, b, 1), side(b, c, 1)
    middle = (first.x + last.x) / 2, (first.y + last.y) / 2
    joints = list(zip((a, b, c), (first, middle, last), widths))
    away = 1 if middle[1] > middle[0] else -1

    def edge(share):
        return [(p[0] + s[0] * d * share, p[1] + s[1] * d * share) for p, s, d in joints]

    return shape(smooth(edge(1) + edge(-1)[::-1], True, 0.14), colour, line) + shape(
        smooth(edge(0.84 * away) + edge(0.2 * away)[::-1], True, 0.14), shade or shaded(colour), 0
    )


def hand(at, angle, skin, grips):
    lines = mix(skin, '#5A2410', 0.62)
    if grips:
        drawn = shape('M-5 -6.500C3 -10 13 -9 14 0C14 8 4 10 -5 6.500Z', skin, 2)
        drawn += stroke('M6.500 -5.500V4M10.500 -4.500V4', 1.3, lines)
    else:
        drawn = shape(
            'M-5 -6.500C0 -8 3 -8 5 -9C8 -14 13 -13 12 -9L19 -6C23 -4 23 -1 20 0C22 2 20 5 17 5C13 9 4 9 -5 6.500Z',
            skin,
            2,
        )
        drawn += stroke('M11 -3L20 -0.500M10 1.500L17 4.500', 1.3, lines)
    return f'<g transform="translate({at}) rotate({n(angle)})">{drawn}</g>'


UPPER_ARM, FOREARM, CUFF = 38, 36, 27  # their lengths, the last from the elbow to the end of the sleeve


def wrist_of(shoulder, angles):
    upper, lower, length = (*angles, 1)[:3]
    return shoulder.go(upper, UPPER_ARM * length).go(lower, FOREARM * length)


def reaching(shoulder, target):
    """The angles of an arm that reaches it, with the elbow down."""
    across, down = target.x - shoulder.x, target.y - shoulder.y
    far = min(math.hypot(across, down), UPPER_ARM + FOREARM - 1)
    bend = math.acos((UPPER_ARM**2 + far**2 - FOREARM**2) / (2 * UPPER_ARM * far))
    upper = math.degrees(math.atan2(down, across) + bend)
    elbow = shoulder.go(upper, UPPER_ARM)
    return upper, math.degrees(math.atan2(target.y - elbow.y, target.x - elbow.x))


def arm(who, shoulder, angles, robe, grips):
    upper, lower, length = (*angles, 1)[:3]
    elbow = shoulder.go(upper, UPPER_ARM * length)
    wrist, cuff = elbow.go(lower, FOREARM * length), elbow.go(lower, CUFF * length)
    skin, tan = who.skin, mix(who.skin, '#7A3414', 0.32)
    if who.bare or who.bare_arms:
        return limb(shoulder, elbow, wrist, (12, 9.5, 6.5), skin, shade=tan) + hand(wrist, lower, skin, grips)
    wristlet = limb(elbow, elbow.to(wrist, 0.5), wrist, (8, 7, 6.5), skin, shade=tan) + hand(wrist, lower, skin, grips)
    if who.narrow:
        edge = side(elbow, cuff, 9)
        band = f'M{cuff + edge}L{cuff - edge}'
        shoulder_plate = ''
        if who.armour:
            tip, out = shoulder.to(elbow, 0.62), side(shoulder, elbow, 15)
            top = shoulder.to(elbow, -0.22)
            shoulder_plate = shape(
                f'M{top - (out.x * 0.6, out.y * 0.6)}Q{shoulder - (out.x * 1.3, out.y * 1.3)} {tip - out}L{tip + out}'
                f'Q{shoulder + (out.x * 1.3, out.y * 1.3)} {top + (out.x * 0.6, out.y * 0.6)}Z',
                PLATES,
                2.2,
            ) + ''.join(
                stroke(f'M{at - (out.x * 0.95, out.y * 0.95)}L{at + (out.x * 0.95, out.y * 0.95)}', 2, who.armour)
                for at in (shoulder.to(elbow, 0.06), shoulder.to(elbow, 0.34), tip)
            )
        return (
            wristlet
            + limb(shoulder, elbow, cuff, (14, 11.5, 9), robe)
            + stroke(band, 7.5, INK)
            + stroke(band, 4, who.trim)
            + shoulder_plate
        )
    is_raised = math.sin(math.radians(lower)) < -0.5 and math.cos(math.radians(lower)) < 0.45
    return (raised_sleeve if is_raised else wide_sleeve)(who, shoulder, elbow, wrist, cuff, robe, wristlet)


def raised_sleeve(who, shoulder, elbow, wrist, cuff, robe, inside):
    """It has slid down the forearm and hangs from the elbow."""
    cuff = elbow.to(wrist, 0.5)
    edge, hang = side(elbow, cuff, 14), who.hang
    band = f'M{cuff + edge}L{cuff - edge}'
    return (
        shape(
            f'M{shoulder + (-10, 12)}Q{elbow + (-16, hang * 0.9)} {elbow + (2, hang)}'
            f'Q{elbow + (18, hang * 0.55)} {elbow + (14, -4)}Z',
            shaded(robe),
            2.2,
        )
        + inside
        + limb(shoulder, elbow, cuff, (15, 16, 14), robe)
        + stroke(band, 8, INK)
        + stroke(band, 5, who.trim)
    )


def wide_sleeve(who, shoulder, elbow, wrist, cuff, robe, inside):
    """It hangs from the wrist, which comes out of it."""
    down, wind = side(elbow, wrist, 1), who.wind
    if down.y < 0:
        down = Point(-down.x, -down.y)
    ahead = Point(wrist.x - elbow.x, wrist.y - elbow.y)
    top = cuff - (down.x * 12, down.y * 12)
    low = Point(cuff.x + down.x * 14 - wind * 18, cuff.y + down.y * 14 + who.hang - abs(wind) * 8)
    sag = Point(elbow.x - wind * 12 + down.x * 8, elbow.y + down.y * 8 + who.hang * 0.62)
    pit, over = shoulder + (-8, 18), shoulder + (-2, -14)
    bend = Point((top.x + low.x) / 2, (top.y + low.y) / 2)
    mouth = bend + (ahead.x * 0.3, ahead.y * 0.3)
    shade = f'M{low}Q{sag} {pit}Q{shoulder + (-19, 4)} {shoulder + (-13, -6)}Q{elbow.to(sag, 0.3)} {top.to(low, 0.62)}Z'
    return (
        shape(f'M{top}Q{mouth} {low}Q{bend} {top}Z', mix(robe, '#120C0A', 0.62), 2.2)
        + inside
        + shape(
            f'M{over}Q{elbow - (down.x * 15, down.y * 15)} {top}Q{bend + (4, 0)} {low}'
            f'Q{sag} {pit}Q{shoulder + (-20, 2)} {over}Z',
            robe,
            2.2,
        )
        + f'<path d="{shade}" fill="{shaded(robe)}"/>'
        + stroke(f'M{top + (-2, 3)}Q{bend + (1, 0)} {low + (-1, -4)}', 5, who.trim)
        + stroke(f'M{shoulder.to(elbow, 0.8)}Q{elbow.to(sag, 0.3)} {top.to(low, 0.55) - (ahead.x * 0.2, 0)}', 1.6)
    )


def face(**looks):
    """A head alone."""
    return head(SimpleNamespace(**USUAL | looks))


def ankle(foot):
    return foot + (-2, -8)


def shoe(who, foot, turn):
    turned = f' rotate({turn})' if turn else ''
    drawn = shape('M-11 -9L7 -10C13 -6 21 -8 27 -11C28 -4 26 1 22 2L-12 2Z', who.shoe, 2.2)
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
        + f'Q{n(x - 22)} -20 {n(x - 4)} {n(y + 6)}Z" fill="{dark}"/>'
        + stroke(
            f'M{n(x + 8)} {n(y + 10)}Q{n(x + 34)} {n(y * 0.5)} {n(x + 48)} -10M{n(x - 8)} {n(y + 14)}'
            f'Q{n(x + 6)} -18 {n(x + 4)} -8',
            1.6,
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
        + f'<path d="M{back + (1, 2)}Q{back.to(behind, 0.6) + (1, 0)} {behind + (-17 - wind * 16, -7)}'
        + f'L{behind.to(hem, 0.5) + (0, -2)}Q{back.to(behind, 0.5) + (10, 0)} {back.to(front, 0.36)}Z" fill="{dark}"/>'
        + stroke(f'M{behind + (-16 - wind * 16, -8)}L{hem + (0, 3)}L{ahead + (10 - wind * 8, -4)}', 5, who.trim)
        + stroke(f'M{hip}L{behind.to(ahead, 0.4)}', 1.6)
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
        + f'Q{Point(hip.x - 4, last.y)} {back.to(front, 0.3)}Z" fill="{dark}"/>'
        + stroke(
            f'M{back.to(front, 0.6)}Q{last.to(first, 0.7)} {behind.to(ahead, 0.62)}'
            f'M{back.to(front, 0.85)}Q{first + (6, 0)} {behind.to(ahead, 0.85)}',
            1.6,
        )
        + stroke(f'M{behind + (2, -3)}Q{sag + (0, -4)} {ahead + (-2, -3)}', 6, who.trim)
    )


def chest(who, at):
    """at(height, across): a point of the trunk."""
    outline = (
        f'M{at(-4, -21)}Q{at(26, -27)} {at(52, -23)}Q{at(64, -18)} {at(69, -10)}L{at(69, 9)}'
        f'Q{at(64, 18)} {at(52, 22)}Q{at(26, 25)} {at(-4, 20)}Z'
    )
    rear = f'M{at(-3, -20)}Q{at(26, -25.5)} {at(52, -21.5)}Q{at(63, -17)} {at(68, -10)}Q{at(34, -14)} {at(-3, -5)}Z'
    fore = f'M{at(58, 17)}Q{at(50, 21)} {at(40, 22)}L{at(4, 19)}L{at(8, 14)}Q{at(38, 17)} {at(58, 17)}Z'

    def tones(colour, shade, light):
        return shape(outline, colour, 2.2) + f'<path d="{rear}" fill="{shade}"/>' + f'<path d="{fore}" fill="{light}"/>'

    if who.bare:
        muscles = f'M{at(42, 18)}Q{at(35, 4)} {at(42, -6)}M{at(22, 16)}L{at(22, 3)}M{at(11, 16)}L{at(11, 4)}'
        tan = mix(who.skin, '#7A3414', 0.32)
        return tones(who.skin, tan, mix(who.skin, '#FFF2DC', 0.42)) + stroke(
            muscles, 1.8, mix(who.skin, '#5A2A1A', 0.6)
        )
    if who.armour:
        rows = ''.join(
            stroke(f'M{at(8 + i * 11, -22)}Q{at(4 + i * 11, 0)} {at(8 + i * 11, 21)}', 2, who.armour) for i in range(5)
        )
        seams = stroke(''.join(f'M{at(2, x)}L{at(56, x * 0.9)}' for x in (-13, -4, 5, 14)), 1.4)
        scarf = shape(f'M{at(66, -14)}Q{at(56, 0)} {at(66, 14)}L{at(73, 9)}Q{at(66, 0)} {at(74, -10)}Z', who.trim, 1.8)
        return tones(PLATES, shaded(PLATES), lit(PLATES)) + seams + rows + scarf
    lapel = f'M{at(74, -12)}L{at(16, 13)}L{at(25, 21)}L{at(46, 11)}L{at(62, 17)}L{at(70, 12)}L{at(56, 4)}L{at(76, -6)}Z'
    return (
        tones(who.robe, shaded(who.robe), lit(who.robe))
        + shape(f'M{at(74, -6)}L{at(50, 7)}L{at(64, 15)}L{at(74, 9)}L{at(64, 4)}Z', C.silk0, 1.6)
        + shape(lapel, who.trim, 1.8)
    )


def sash(who, at):
    """With a buckle of jade."""
    band = f'M{at(-5, -22)}Q{at(-9, 0)} {at(-5, 21)}L{at(7, 22)}Q{at(3, 0)} {at(7, -23)}Z'
    return (
        shape(band, who.belt, 2)
        + stroke(f'M{at(3.5, -21)}Q{at(-0.5, 0)} {at(3.5, 20)}', 1.6, mix(who.belt, '#FFF0D0', 0.5))
        + shape(f'M{at(-8, 8)}L{at(-7, 15)}L{at(6, 16)}L{at(5, 9)}Z', C.jade if who.belt != C.jade else C.bronze3, 1.5)
    )


def trunk(who):
    """at(height, across): a point of it, from the hip up and from the middle ahead."""
    up, hip = -90 + who.lean, Point(*who.hip)
    ahead = Point(0, 0).go(up + 90, 1)
    return lambda height, distance: hip.go(up, height) + (ahead.x * distance, ahead.y * distance)


def nod(who):
    return who.lean * 0.6 + who.tilt


def place_of_head(x, y, size, **looks):
    """Where a view lays the own head of one who is headless: left, top, width, height and turn."""
    who = SimpleNamespace(**USUAL | looks)
    _, top, width, height = heads.BOX
    middle = trunk(who)(68, 0).go(nod(who) - 90, -top - height / 2)
    left, top = x + middle.x * size * who.facing - width * size / 2, y + middle.y * size - height * size / 2
    return [nearest(value) for value in (left, top, width * size, height * size, nod(who) * who.facing)]


def actor(x, y, size, **looks):
    """Stands on (x, y), about 230 high at size 1. looks: see USUAL."""
    who = SimpleNamespace(**USUAL | looks)
    if who.person:
        who.skin = skin_of(who.person)
    at, hip, dark = trunk(who), Point(*who.hip), shaded(who.robe)
    feet, turns = zip(*((Point(*foot[:2]), foot[2] if len(foot) > 2 else 0) for foot in who.feet))
    knees = [knee(hip, foot, 57 if who.legs else 60) for foot in feet]  # a robe needs some room for them
    if who.kneel:
        low = kneeling(who, hip, dark)
    else:
        low = (short_robe if who.legs else long_robe)(who, hip, at(0, 20), at(0, -21), knees, feet, turns, dark)

    shoulders, arms = (at(52, -7), at(52, 10)), list(who.arms)
    hands = [wrist_of(*each) for each in zip(shoulders, arms)]
    are_joined = math.dist(*hands) < HANDS_MEET and not (who.tool and who.tool2)
    if are_joined:
        arms[1] = reaching(shoulders[1], hands[0] + (3, 1))

    def with_tool(shoulder, angles, robe, tool):
        drawn = ''
        if tool:
            drawn = f'<g transform="translate({wrist_of(shoulder, angles).go(angles[1], 6)})">{tool}</g>'
        return drawn + arm(who, shoulder, angles, robe, bool(tool) or are_joined)

    turned = f' rotate({who.turn})' if who.turn else ''
    own = '' if who.headless else f'<g transform="translate({at(68, 0)}) rotate({n(nod(who))})">{head(who)}</g>'
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({n(size * who.facing, 3)} {n(size, 3)}){turned}">{who.behind}'
        + with_tool(shoulders[1], arms[1], dark, who.tool2)
        + f'{low}{chest(who, at)}{sash(who, at)}{who.on}{own}'
        + with_tool(shoulders[0], arms[0], who.robe, who.tool)
        + '</g>'
    )
