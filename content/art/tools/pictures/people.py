"""People in few words: how they stand, seen from the side, from the front or from behind. About 200 high at size 1."""
from types import SimpleNamespace

from actors import USUAL, actor, shaded
from common import C, mix, n
from faces import from_behind, from_the_front
from things import shape, stroke

SIZE = 0.87  # of an actor
ARMS = {  # the nearer one, then the farther
    'stand': ((62, 4), (70, 12)),
    'point': ((4, -24), (78, 20)),
    'raise': ((-36, -70), (66, 10)),
    'hold': ((58, -14), (66, -4)),
    'work': ((-84, -128), (-30, -100)),
    'low': ((74, 44), (60, 34)),
}


def trunk(who, low):
    """Shoulders, crossed lapels and sash, from the hip at (0, low) up."""
    return (
        shape(
            f'M-25 {low + 4}Q-30 {low - 30} -31 {low - 50}Q-26 {low - 62} -11 {low - 68}H11'
            f'Q26 {low - 62} 31 {low - 50}Q30 {low - 30} 25 {low + 4}Z',
            who.robe,
            2.2,
        )
        + f'<path d="M-24 {low + 3}Q-29 {low - 30} -30 {low - 50}Q-25 {low - 61} -14 {low - 66}L-10 {low + 3}Z"'
        f' fill="{shaded(who.robe)}"/>'
    )


def lapels(who, low):
    return (
        shape(f'M-10 {low - 70}L0 {low - 48}L10 {low - 70}Z', C.silk0, 1.6)
        + shape(f'M13 {low - 71}L-16 {low - 12}L-6 {low - 8}L21 {low - 62}Z', who.trim, 1.8)
        + shape(f'M-13 {low - 71}L16 {low - 12}L6 {low - 8}L-21 {low - 62}Z', who.trim, 1.8)
    )


def sash(who, low):
    return (
        shape(f'M-26 {low - 9}Q0 {low - 5} 26 {low - 9}L26 {low + 3}Q0 {low + 7} -26 {low + 3}Z', who.belt, 2)
        + stroke(f'M-24 {low - 5}Q0 {low - 1} 24 {low - 5}', 1.6, mix(who.belt, '#FFF0D0', 0.5))
        + shape(f'M-5 {low - 9}H5V{low + 8}H-5Z', C.jade if who.belt != C.jade else C.bronze3, 1.5)
    )


def shoes(who):
    return ''.join(shape(f'M{4 * way} -8L{7 * way} 3H{25 * way}L{27 * way} -8Z', who.shoe, 2) for way in (-1, 1))


def skirt(who, low):
    if who.kneel:
        outline = f'M-24 {low}C-40 {low + 10} -66 -26 -64 0H64C66 -26 40 {low + 10} 24 {low}Z'
        shade = f'M-23 {low + 2}C-39 {low + 11} -64 -26 -62 -2H-26Q-36 -20 -10 {low + 2}Z'
        folds = f'M-8 {low + 10}Q-20 {low / 2} -34 -10M8 {low + 10}Q20 {low / 2} 34 -10M0 {low + 14}V-10'
        hem = 'M-62 -4H62'
    else:
        outline = f'M-24 {low}C-30 {low + 40} -38 -40 -40 -6Q0 4 40 -6C38 -40 30 {low + 40} 24 {low}Z'
        shade = f'M-23 {low}C-29 {low + 40} -37 -40 -39 -7Q-28 -4 -16 -3Q-14 -50 -9 {low}Z'
        folds = f'M-6 {low + 12}Q-8 -50 -6 -10M10 {low + 12}Q16 -50 18 -10'
        hem = 'M-38 -8Q0 1 38 -8'
    return (
        ('' if who.kneel else shoes(who))
        + shape(outline, who.robe, 2.2)
        + f'<path d="{shade}" fill="{shaded(who.robe)}"/>'
        + stroke(folds, 1.6)
        + stroke(hem, 5, who.trim)
    )


def joined_hands(who, low):
    """In the sleeves, before the sash."""
    top = low - 50
    arms = ''
    for way in (-1, 1):
        colour = shaded(who.robe) if way < 0 else who.robe
        arms += shape(
            f'M{24 * way} {top - 6}Q{40 * way} {top} {42 * way} {top + 30}Q{42 * way} {low + 6} {26 * way} {low + 16}'
            f'L{2 * way} {low + 26}L0 {low - 14}Q{20 * way} {low - 16} {22 * way} {top + 14}Z',
            colour,
            2.2,
        ) + stroke(f'M{30 * way} {top + 8}Q{34 * way} {top + 30} {22 * way} {low}', 1.6)
    return (
        arms
        + shape(f'M-9 {low - 18}Q0 {low - 24} 9 {low - 18}L8 {low - 6}Q0 {low - 2} -8 {low - 6}Z', who.skin, 1.8)
        + stroke(f'M0 {low - 20}V{low - 5}', 1.3, mix(who.skin, '#5A2410', 0.62))
        + stroke(f'M-5 {low - 12}L-4 {low + 24}M5 {low - 12}L4 {low + 24}', 5, who.trim)
    )


def facing(who):
    """Towards us."""
    low = -56 if who.kneel else -112
    return (
        skirt(who, low)
        + trunk(who, low)
        + lapels(who, low)
        + sash(who, low)
        + f'<g transform="translate(0 {low - 68})">{from_the_front(who)}</g>'
        + joined_hands(who, low)
    )


def turned(who):
    """Away from us."""
    low = -112
    sleeves = ''.join(
        shape(
            f'M{22 * way} {low - 60}Q{40 * way} {low - 50} {42 * way} {low - 16}L{38 * way} {low + 12}'
            f'Q{28 * way} {low + 10} {23 * way} {low - 4}Z',
            shaded(who.robe) if way < 0 else who.robe,
            2.2,
        )
        for way in (-1, 1)
    )
    return (
        skirt(who, low)
        + trunk(who, low)
        + sleeves
        + stroke(f'M0 {low - 60}V{low - 10}', 1.6)
        + sash(who, low)
        + f'<g transform="translate(0 {low - 68})">{from_behind(who)}</g>'
    )


def man(x, y, size, *, pose='stand', arm='stand', front=False, **looks):
    """Stands on (x, y). pose: stand, walk, kneel, front or back; front: for one who kneels; arm: see ARMS."""
    size *= SIZE
    kneels = pose == 'kneel'
    ground = f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{n((70 if kneels or front else 46) * size)}" ry="{n(8 * size)}"'
    ground += ' fill="#120C0A" fill-opacity=".26"/>'
    if pose in ('front', 'back') or front:
        who = SimpleNamespace(**USUAL | looks | dict(kneel=kneels))
        drawn = turned(who) if pose == 'back' else facing(who)
        return f'{ground}<g transform="translate({n(x)} {n(y)}) scale({n(size, 3)})">{drawn}</g>'
    looks = dict(arms=ARMS[arm]) | looks
    if kneels:
        looks |= dict(kneel=True, hip=(0, -56))
    if pose == 'walk':
        looks |= dict(feet=((30, 0), (-28, -3, 14)))
    return ground + actor(x, y, size, **looks)
