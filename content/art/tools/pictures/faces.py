"""Heads for everybody in a picture: those of the figures on the field, a known person's own, or turned to us or away."""
import functools

from common import C, mix, n
from things import INK, shape, stroke

import dress
import heads

# What each word for a hat puts into the slots, over a man's bound hair or a lady's.
HATS = {
    'none': '',
    'loose': 'locks=g_locks hair=g_hair_wild',
    'fury': 'locks=g_locks hair=g_hair_wild hat=g_hat_small',
    'bun': 'hair=g_hair_pin',
    'guan': 'hat=g_hat_official',
    'cap': 'hat=g_hat_jade',
    'tall': 'hat=g_hat_deerskin',
    'crown': 'crown=g_hat_gold',
    'mian': 'crown=g_hat_mian',
    'helm': 'hat=g_helm_iron',
    'cloth': 'hat=g_hat_kerchief',
    'straw': 'hat=g_hat_bamboo',
    'lady': 'head=g_face_woman locks=g_locks hair=g_hair_lady_high crown=g_hat_pins',
}
BEARDS = (0, 'none'), (0.7, 'moustache'), (0.95, 'goatee'), (1.15, 'short'), (1.6, 'full'), (9, 'sage')  # by length


@functools.cache
def own(person):
    """What a known person's portrait puts into the slots."""
    looks = next(row[-1] for row in dress.portrait.people() if row[0] == person)
    return dress.wears(dress.portrait.parse(looks))


def skin_of(person):
    return heads.dyes()[own(person)['head'].split('@')[1]]['#e2b088']


def worn(who):
    """The same for anybody else."""
    length = next(name for most, name in BEARDS if who.beard <= most)
    looks = {'head': 'g_face_old' if who.old else 'g_face', 'beard': f'g_beard_{length}', 'hair': 'g_hair_bound'}
    hat = 'cap' if who.hat == 'guan' and not who.beard else who.hat  # the young don't all look alike
    looks |= dict(each.split('=') for each in HATS[hat].split())
    if looks['head'] == 'g_face_woman':
        del looks['beard']
    return looks


def colours(who):
    """The keys in which the parts are drawn, for one who has no portrait."""
    hair, cap = '#CFC7B8' if who.old else who.hair, who.cap or who.trim
    return {
        '#e2b088': who.skin,
        '#c48a62': mix(who.skin, '#7A3414', 0.32),
        '#935a3c': mix(who.skin, '#5A2410', 0.56),
        '#f6d3ae': mix(who.skin, '#FFF2DC', 0.42),
        '#7a452c': mix(who.skin, '#5A2010', 0.7),
        '#2a2220': hair,
        '#14100f': mix(hair, '#120C0A', 0.5),
        '#5e4f46': mix(hair, '#FFF0D0', 0.24),
        '#ad3628': cap,
        '#7e241b': mix(cap, '#120C0A', 0.34),
        '#d9604a': mix(cap, '#FFF0D0', 0.3),
    }


def head(who):
    """On a neck at (0, 0)."""
    if who.person:
        return heads.draw(own(who.person), who.mood)
    return heads.draw(worn(who), who.mood, colours(who))


def from_the_front(who):
    """The same head, turned towards us."""
    keys = colours(who)
    skin, shade, hair = who.skin, keys['#c48a62'], keys['#2a2220']
    white = '<path stroke="#f8eedc" stroke-width="3.4" d="M-11.500,-28H-5.500M5.500,-28H11.500"/>'
    pupils = f'<circle cx="-8" cy="-27.800" r="2" fill="{INK}"/><circle cx="8" cy="-27.800" r="2" fill="{INK}"/>'
    long = 4 + 16 * who.beard
    beard = (
        shape(
            f'M-17 -24Q-15 -15 -8 -17Q0 -21 8 -17Q15 -15 17 -24Q20 -4 9 {n(long * 0.6)}Q0 {n(long + 6)} -9 {n(long * 0.6)}'
            'Q-20 -4 -17 -24Z',
            hair,
            1.6,
        )
        + stroke(
            f'M-6 -4Q-4 {n(long * 0.3)} -2 {n(long * 0.7)}M6 -4Q4 {n(long * 0.3)} 2 {n(long * 0.7)}',
            1.4,
            keys['#5e4f46'],
        )
        + shape('M-5 -13Q0 -15 5 -13Q0 -9 -5 -13Z', mix(skin, '#8A2A1C', 0.55), 0)
    )
    return (
        shape('M-9 -14H9V6H-9Z', shade, 2.2)
        + shape('M-20 -31Q-25 -33 -23 -25Q-22 -19 -18 -21ZM20 -31Q25 -33 23 -25Q22 -19 18 -21Z', skin, 2)
        + shape('M-19 -38Q-20 -14 -10 -4Q0 1 10 -4Q20 -14 19 -38Q16 -58 0 -58Q-16 -58 -19 -38Z', skin, 2.2)
        + f'<path d="M-18 -38Q-19 -14 -9 -5Q-3 -2 0 -2Q-10 -10 -11 -30Z" fill="{shade}"/>'
        + white
        + pupils
        + stroke('M-13 -29Q-8.500 -32.500 -4.500 -29M4.500 -29Q8.500 -32.500 13 -29', 2.2)
        + stroke('M-14 -35L-4.500 -33.500M14 -35L4.500 -33.500', 3, hair)
        + stroke('M0 -28Q3.500 -21 2 -19.500H-2', 1.7, keys['#935a3c'])
        + stroke('M-5 -12H5', 2.2, '#B3302A' if who.hat == 'lady' else keys['#7a452c'])
        + (beard if who.beard else '')
        + shape('M-20 -28Q-26 -62 0 -62Q26 -62 20 -28Q18 -42 10 -46Q0 -49 -10 -46Q-18 -42 -20 -28Z', hair, 2.2)
        + stroke('M-14 -46Q-8 -56 -2 -57M14 -46Q8 -56 2 -57', 1.5, keys['#5e4f46'])
        + hat_ahead(who, keys)
    )


def from_behind(who):
    keys = colours(who)
    return (
        shape('M-9 -14H9V6H-9Z', keys['#c48a62'], 2.2)
        + shape('M-20 -30Q-24 -62 0 -62Q24 -62 20 -30Q18 -10 9 -6H-9Q-18 -10 -20 -30Z', keys['#2a2220'], 2.2)
        + stroke('M-12 -14Q-15 -40 -4 -54M12 -14Q15 -40 4 -54M0 -10V-54', 1.5, keys['#5e4f46'])
        + hat_ahead(who, keys)
    )


def hat_ahead(who, keys):
    """From before or behind, where it is the same."""
    cap, dark = keys["#ad3628"], keys["#7e241b"]
    if who.hat == 'mian':
        strings = ''.join(f'M{x} -72V-52' for x in (-30, -23, -16, 16, 23, 30))
        return (
            shape('M-17 -52Q-18 -74 -14 -78H14Q18 -74 17 -52Q0 -58 -17 -52Z', '#2C1E19', 2.2)
            + shape('M-18 -52Q0 -59 18 -52V-58Q0 -65 -18 -58Z', cap, 1.8)
            + stroke(strings, 3.4, INK)
            + stroke(strings, 2, C.silk1)
            + stroke(''.join(f'M{x} -67V-65M{x} -58V-56' for x in (-30, -23, -16, 16, 23, 30)), 3, C.cinnabar)
            + shape('M-36 -84H36L34 -73H-34Z', '#41302A', 2.2)
            + stroke('M-33 -75.500H33', 2, C.bronze2)
        )
    if who.hat == 'lady':
        return (
            shape('M-13 -58Q-26 -82 0 -92Q26 -82 13 -58Q0 -64 -13 -58Z', keys['#2a2220'], 2.2)
            + stroke('M-24 -68L24 -74', 4.4)
            + stroke('M-24 -68L24 -74', 2.2, C.bronze3)
            + f'<circle cx="24" cy="-74" r="3.600" fill="{C.cinnabar}" stroke="{INK}" stroke-width="1.400"/>'
        )
    if who.hat == 'helm':
        return (
            shape('M-23 -16Q-29 -70 0 -72Q29 -70 23 -16L15 -12Q18 -36 14 -42H-14Q-18 -36 -15 -12Z', '#41302A', 2.2)
            + stroke('M-22 -44Q0 -50 22 -44M-19 -56Q0 -62 19 -56', 2.2, C.bronze2)
            + shape('M-4 -71Q-14 -92 4 -94Q16 -88 5 -71Z', cap, 2)
        )
    if who.hat == 'guan':
        return (
            shape('M-17 -50Q-16 -86 0 -90Q16 -86 17 -50Q0 -57 -17 -50Z', '#2C1E19', 2.2)
            + stroke('M-7 -56Q-8 -76 -3 -86M7 -56Q8 -76 3 -86', 1.6, C.bronze1)
            + shape('M-18 -50Q0 -57 18 -50V-56Q0 -63 -18 -56Z', cap, 1.6)
            + stroke('M-25 -66L25 -69', 4)
            + stroke('M-25 -66L25 -69', 2, C.bronze3)
        )
    if who.hat == 'cloth':
        return shape('M-22 -40Q-25 -66 0 -67Q25 -66 22 -40Q0 -52 -22 -40Z', cap, 2.2) + stroke(
            'M-17 -48Q-6 -60 8 -60', 1.6, dark
        )
    if who.hat == 'crown':
        return (
            shape('M-15 -54L-20 -74L-9 -67L0 -82L9 -67L20 -74L15 -54Q0 -60 -15 -54Z', C.bronze2, 2.2)
            + f'<circle cx="0" cy="-64" r="3.400" fill="{C.jade_light}" stroke="{INK}" stroke-width="1.400"/>'
        )
    return shape('M-8 -59Q-14 -78 0 -79Q14 -78 8 -59Z', keys['#2a2220'], 2.2) + stroke(
        'M-17 -68L17 -71', 2.2, C.bronze3
    )
