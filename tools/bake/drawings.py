"""Each kind of picture: its SVG text at the size it is baked in, and its size and anchor in the game's units."""
import colorsys
import functools
import math
import re
import sys
from dataclasses import dataclass, replace
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[2] / 'content'
ART = CONTENT / 'art'
sys.path += [str(ART / 'tools' / folder) for folder in ('effects', 'figures', 'items', 'portraits')]
import dress  # noqa: E402
import effects  # noqa: E402
import figtool  # noqa: E402
import heads  # noqa: E402
import items  # noqa: E402
import portrait as portraits  # noqa: E402

ICON_UNITS = 96
PORTRAIT_UNITS = 256
PORTRAIT_PIXELS = 576  # shown up to 292 units high, with 2 pixels a unit on a 4K screen
SMALL_PORTRAIT_PIXELS = 320  # of invented people, and in samples
HEAD_PIXELS_PER_UNIT = 2.25
INVENTED_PEOPLE = 140
MAP_PIXELS_PER_UNIT = 2
SPRITE_PIXELS_PER_UNIT = 2  # effects and figures
FIELD_PIXELS_PER_UNIT = 2.25
TROOP_UNITS_PER_PIXEL = 0.14
TERRAIN_PIXELS = (640, 480)
GROUND_UNITS = (1100, 400)
SNOW_HUE = 0.55
ATLAS_FIGURES = ('infantry', 'rider', 'general', 'chariot')
SECONDS_INTO_CLIP = {'run': 0.1, 'attack': 0.3, 'dead': math.inf}  # the pose that stands for a clip; else its first


@dataclass(frozen=True)
class Drawing:
    body: str
    box: tuple  # the part that is baked, in the body's own numbers: left, top, width, height
    pixels: tuple
    units: tuple
    origin: tuple = None  # the anchor in the body's numbers; None: the middle
    margins: str = None  # of a nine-sliced picture: "top right bottom left"
    style: str = ''  # attributes that the body inherits

    def svg(self):
        return (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
                f'width="{self.pixels[0]}" height="{self.pixels[1]}" viewBox="{" ".join(map(str, self.box))}" '
                f'preserveAspectRatio="none" {self.style}>{self.body}</svg>')

    def anchor(self):
        """In units from the lower left corner."""
        left, top, width, height = self.box
        x, y = self.origin or (left + width / 2, top + height / 2)
        return (x - left) / width * self.units[0], (top + height - y) / height * self.units[1]

    def doubled(self):
        return replace(self, pixels=tuple(2 * side for side in self.pixels))


def drawing(body, box, pixels_per_unit=1, **more):
    """One pixel for each of the body's own units."""
    size = tuple(round(side) for side in box[2:])
    return Drawing(body, box, size, tuple(side / pixels_per_unit for side in size), **more)


def read(path, pixels_per_unit=1):
    """An SVG file, with what its data-full, data-anchor and data-slice say."""
    found = re.search(r'<svg\b([^>]*)>(.*)</svg>', path.read_text('utf-8'), re.S)
    root = dict(re.findall(r'([\w:-]+)="([^"]*)"', found[1])) if found else {}
    if 'viewBox' not in root:
        raise ValueError(f'{path} has no <svg> with a viewBox')
    numbers = lambda name: tuple(map(float, root.get(name, '').split()))
    own = ('xmlns', 'xmlns:xlink', 'width', 'height', 'viewBox', 'preserveAspectRatio')
    return drawing(found[2], numbers('data-full') or numbers('viewBox'), pixels_per_unit, origin=numbers('data-anchor'),
                   margins=root['data-slice'] if any(numbers('data-slice')) else None,
                   style=' '.join(f'{name}="{value}"' for name, value in root.items() if name not in own))


def around_origin(body, corners):
    """A sprite that holds all the corners, with its anchor on a whole unit."""
    step = SPRITE_PIXELS_PER_UNIT
    left, top = (math.floor(round(min(axis), 3) / step) * step for axis in zip(*corners))
    right, bottom = (math.ceil(round(max(axis), 3) / step) * step for axis in zip(*corners))
    return drawing(body, (left, top, right - left, bottom - top), step, origin=(0, 0))


def corners_of(box, matrix):
    left, top, width, height = box
    a, b, c, d, e, f = matrix
    return [(a * x + c * y + e, b * x + d * y + f) for x in (left, left + width) for y in (top, top + height)]


def view(name):
    return read(CONTENT / 'views/pictures' / f'{name}.svg')


def scene(name, frame=math.inf):
    """At that frame, if its layers move: data-comes="first last x y" has one appear on its way from (x, y)."""
    picture = read(ART / 'scenes' / f'{name}.svg')

    def moved(found):
        first, last, x, y = map(float, found[1].split())
        missing = 1 - min(max((frame - first + 1) / (last - first + 1), 0), 1)
        return f'opacity="{1 - missing:.3f}" transform="translate({x * missing ** 2:.2f} {y * missing ** 2:.2f})"'
    return replace(picture, body=re.sub(r'data-comes="([^"]*)"', moved, picture.body))


def map_mark(name):
    return read(ART / 'map' / f'{name}.svg', MAP_PIXELS_PER_UNIT)


def field(name, site='', earth='', *dyes):
    """A layer of a battlefield, perhaps with a site behind its bushes, of earth in that colour, or a ground's cover.
    What stands before a site may have its earth in place of one."""
    layer = read(ART / 'fields' / f'{name}.svg', FIELD_PIXELS_PER_UNIT)
    if layer.origin:  # a thing at the viewer's feet
        return layer.doubled()
    if name.endswith('/ground'):
        cover = read(ART / 'fields' / f'{site}.svg').body if site else ''
        return replace(layer.doubled(), units=GROUND_UNITS, body=layer.body + cover)
    if site.startswith('#'):
        layer = replace(layer, style=f'color="{site}"')
    elif site:
        before, near = layer.body.split('<g id="near">')
        walls = read(ART / 'fields/sites' / f'{site}.svg').body
        for dye in dyes:
            walls = walls.replace(*dye.split('='))
        layer = replace(layer, body=f'{before}<g color="{earth}">{walls}</g><g>{near}')
    left, top, width, height = layer.box
    return replace(layer, origin=(left + width / 2, top + height))


def in_snow(layer):
    """What is green lies under snow; the dark outlines stay."""
    def covered(found):
        hue, light, saturation = colorsys.rgb_to_hls(*(int(part, 16) / 255 for part in found.groups()))
        if not 1 / 6 < hue < 0.49 or light < 0.22:
            return found[0]
        white = colorsys.hls_to_rgb(SNOW_HUE, min(0.62 + 0.42 * light, 0.97), 0.28 * saturation)
        return '#' + ''.join(f'{round(255 * part):02X}' for part in white)
    return replace(layer, body=re.sub('#' + 3 * '([0-9A-Fa-f]{2})' + '(?=")', covered, layer.body))


def army_mark(name):
    return read(ART / 'fields/army' / f'{name}.svg', SPRITE_PIXELS_PER_UNIT)


def icon(name, colour):
    """A file may also name a drawing of art/items as its `data-thing`."""
    source = read(ART / 'icons' / f'{name.removesuffix(".svg")}.svg')
    thing = re.search('data-thing="([^"]*)"', source.style)
    style = re.sub(r'(^| )(color|data-thing)="[^"]*"', '', source.style) + f' color="{colour}"'
    return replace(source, body=items.sign(thing[1]) if thing else source.body, pixels=(ICON_UNITS, ICON_UNITS),
                   units=(ICON_UNITS, ICON_UNITS), style=style)


def item(recipe):
    side = items.SIDE
    return Drawing(items.draw(recipe), (-side / 2, -side / 2, side, side), (side, side), (ICON_UNITS, ICON_UNITS))


def flag(letters, colour):
    """A state's flag in another colour, with other letters."""
    model = map_mark('flag-qin' if len(letters) == 1 else 'flag-zhongshan')
    red, green, blue = bytes.fromhex(colour[1:])
    ink = '#2B1C08' if 0.299 * red + 0.587 * green + 0.114 * blue > 150 else '#FFF1D8'
    body = re.sub(r'(<path [^>]*fill=")#\w+', rf'\g<1>{colour}', model.body)
    return replace(model, body=re.sub(r'fill="#\w+">[^<]*</text>', f'fill="{ink}">{letters}</text>', body))


@functools.cache
def named_people():
    return {row[0]: portraits.parse(row[-1]) for row in portraits.people()}


@functools.cache
def invented_people():
    return portraits.invented(INVENTED_PEOPLE)


def looks_of(name):
    return named_people().get(name) or invented_people()[name]


def portrait(name, side=None):
    side = side or (PORTRAIT_PIXELS if name in named_people() else SMALL_PORTRAIT_PIXELS)
    return Drawing(portraits.compose(looks_of(name)), (0, 0, 512, 512), (side, side), (PORTRAIT_UNITS, PORTRAIT_UNITS))


def head(name):
    """As he has it on the field, for scenes that he stands in."""
    units = heads.BOX[2:]
    return Drawing(heads.draw(dress.wears(looks_of(name))), heads.BOX,
                   tuple(round(side * HEAD_PIXELS_PER_UNIT) for side in units), units)


@functools.cache
def effect_rows():
    return {row['name']: row for row in effects.rows()}


def effect(name, frame, degrees):
    """Frames count from 1; the turn is clockwise about the pivot, and mirrored with the picture."""
    row = effect_rows()[name]
    cos, sin = math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
    across, up = row['zx'], row['zy']
    matrix = (cos * across, sin * up, -sin * across, cos * up, 0, -float(row['lift']))
    body = f'<defs>{effects.DEFS}</defs><g transform="matrix{matrix}">{effects.shapes(row, frame - 1)}</g>'
    sprite = around_origin(body, corners_of((-row['px'], -row['py'], row['w'], row['h']), matrix))
    # Enlarging adds no pixels, and shrinking leaves at least a quarter.
    zooms = (max(abs(zoom), 1) if abs(zoom) >= 0.25 else abs(zoom) * 4 for zoom in (across, up))
    return replace(sprite, pixels=tuple(round(side / zoom * row['detail']) for side, zoom in zip(sprite.pixels, zooms)))


figure_parts = functools.cache(figtool.load_parts)


@functools.cache
def skeleton(file):
    return figtool.Figure(ART / 'figures' / file)


def figure(file, skins, clip, seconds=None):
    """One pose of a clip."""
    body, parts = skeleton(file), figure_parts()
    own = next((f'{clip}.{skin}' for skin in skins if f'{clip}.{skin}' in body.clips), clip)  # a weapon's own motion
    pose = figtool.pose(body, own, min(seconds or SECONDS_INTO_CLIP.get(clip, 0), body.clips[own]['len']), skins)
    corners = [corner for part, _, size, matrix, _ in pose
               for corner in corners_of([size * n for n in parts[part.partition('@')[0]][0]], matrix)]
    return around_origin(f'<defs>{figtool.defs()}</defs>' + ''.join(figtool.flat(body, parts, pose)), corners)


def troop(file, skins, clip, seconds):
    """A figure as small as it stands on the map, facing left."""
    pose = figure(file, skins, clip, seconds)
    left, top, width, height = pose.box
    units = (width * TROOP_UNITS_PER_PIXEL, height * TROOP_UNITS_PER_PIXEL)
    return replace(pose, body=f'<g transform="scale(-1 1)">{pose.body}</g>', box=(-left - width, top, width, height),
                   units=units, pixels=tuple(round(3 * side) for side in units))


def terrain(*colours):
    """The battlefields under the map, with these colours for plain, water, desert and woods."""
    spring = read(ART / 'map/terrain.svg')
    swapped = dict(zip(('#40A040', '#2040A0', '#E0E0A0', '#006020'), colours))
    body = re.sub('|'.join(swapped), lambda found: swapped[found[0]], spring.body)
    return replace(spring, body=body, pixels=TERRAIN_PIXELS, units=TERRAIN_PIXELS)


def runner(file, skins, clip, seconds):
    """A figure that a magic sends: in gold instead of a side's red, and heading left."""
    pose = figure(file, skins, clip, seconds)
    body = pose.body.replace('#ad3628', '#e0a422').replace('#7e241b', '#8a5a14').replace('#d9604a', '#f7cf4a')
    left, top, width, height = pose.box
    return replace(pose, body=f'<g transform="scale(-1 1)">{body}</g>', box=(-left - width, top, width, height))


def figure_atlas():
    """The parts of all figures, and the table of where they lie."""
    body, size, table = figtool.atlas([ART / 'figures' / f'{name}.fig' for name in ATLAS_FIGURES])
    return drawing(body, (0, 0, *size)), table


def fine_parts():
    """A general's parts with twice the pixels, each by itself, for where he is shown large: {name: drawing}."""
    drawn = {}
    for key, (body, (left, top, width, height), size) in figtool.worn_parts([ART / 'figures/general.fig']).items():
        name, _, side = key.partition('/')
        if side in ('', 'blue'):  # which the game dyes
            units = tuple(math.ceil(edge * size) for edge in (width, height))
            box = left, top, units[0] / size, units[1] / size
            drawn[name] = Drawing(f'<defs>{figtool.defs()}</defs>{body}', box, units, units).doubled()
    return drawn


def figure_dresses():
    """The files that clothe figures after their portraits, and the ranks: {name: text}."""
    return {name.removesuffix('.fig'): '\n'.join(lines()) + '\n' for name, lines in dress.FILES.items()}


def listed(kind, source, frame, turn):
    """By the columns of content/pictures.tsv."""
    words = source.split(' ')
    return {
        'army': lambda: army_mark(source),
        'effect': lambda: effect(source, int(frame), float(turn or 0)),
        'field': lambda: field(*words),
        'figure': lambda: figure(words[0], words[1:], frame),
        'flag': lambda: flag(*words),
        'icon': lambda: icon(*words).doubled(),
        'item': lambda: item(source),
        'map': lambda: map_mark(source),
        'portrait': lambda: portrait(source),
        'runner': lambda: runner(words[0], words[1:], frame, float(turn)),
        'scene': lambda: scene(source, float(frame or 'inf')),
        'terrain': lambda: terrain(*words),
        'town': lambda: map_mark(source).doubled(),
        'troop': lambda: troop(words[0], words[1:], frame, float(turn)),
        'view': lambda: view(source),
        'winter': lambda: in_snow(field(*words)),
    }[kind]()
