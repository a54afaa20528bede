"""The head that a rider has on the field, by itself: for pictures in which people stand on their own feet."""
import functools
import re

import dress
import figtool

SLOTS = 'locks', 'head', 'beard', 'hair', 'crown', 'hat', 'horns'
BOX = -72, -118, 144, 164  # holds everybody's hat, beard and hair; in its middle is the temple
BROWS = {  # on another face than the usual calm one
    'angry': 'M7,-38 L18.500,-32',
    'sad': 'M7.500,-32.500 Q13,-36 18,-37.500',
    'shout': 'M7,-37 Q13,-40 18.500,-36',
    'proud': 'M7,-35 Q12,-38.500 18.500,-35.500',
}
EYE = r'<path stroke="#f8eedc".*?/><circle.*?/>'
LID, SHUT = r'd="M(9,-30|9,-28.5|7.5,-28)[^"]*', 'd="M9,-27.500 C11.500,-25 15.500,-25 18,-27'
LIPS = r' <path fill="none" stroke="#7a452c".*?/>'
MOUTHS = {  # over the beard
    'shout': '<path stroke="#1d1613" stroke-width="1.4" stroke-linejoin="round" fill="#5a1a14"'
    ' d="M11.500,-15 L20,-16 C20.500,-12 19,-7 15.500,-6.500 C12.500,-7 11.500,-11 11.500,-15Z"/>'
    '<path fill="#f8eedc" d="M12.800,-14.300 L19.200,-15 L19,-12.800 L13,-12.200Z"/>',
    'sad': '<path fill="none" stroke="#7a452c" stroke-width="1.8" stroke-linecap="round"'
    ' d="M12,-11 C14,-13.500 17,-13.500 18.500,-12"/>',
}

parts = functools.cache(figtool.load_parts)
dyes = functools.cache(lambda: dict(dress.dyes()))


def in_mood(part, mood):
    if mood == 'shut':
        part = re.sub(LID, SHUT, re.sub(EYE, '', part))
    if mood in BROWS:
        part = re.sub(r'(stroke="#2a2220".*?d=")[^"]*', rf'\g<1>{BROWS[mood]}', part, count=1)
    return re.sub(LIPS, '', part) if mood in MOUTHS else part


def draw(worn, mood='calm', colours={}):
    """worn: what is in the slots, as dress.wears says; colours: of who has no portrait."""
    drawn = ''
    for slot in SLOTS:
        name, _, dye = worn.get(slot, '-').partition('@')
        if name == '-':
            continue
        swap = dict(colours)
        for one in filter(None, dye.split('+')):
            swap |= dyes()[one]
        part = in_mood(parts()[name][1], mood) if slot in ('head', 'beard') else parts()[name][1]
        drawn += re.sub('#[0-9a-f]{6}', lambda key: swap.get(key[0], key[0]), part)
        if slot == 'beard' or slot == 'head' and worn.get('beard', '-') == '-':
            drawn += MOUTHS.get(mood, '')
    return drawn.replace('\n', '')
