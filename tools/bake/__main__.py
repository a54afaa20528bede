"""Turns content/ into the files that a pack is made of, and lists them for tools/packer; and into the film at the start.

  python3 tools/bake CACHE_FOLDER LIST_FILE FILM_FILE

A line of the list is `kind, name, file`, apart by tabs. The kinds are text, bytes and picture; a picture's line
goes on with width, height and anchor in units.
"""
import functools
import os
import re
import shutil
import subprocess
import sys
import tempfile
from pathlib import Path

import drawings
import raster
from cache import Cache
from drawings import ART, CONTENT

AUDIO = CONTENT / 'audio'
MOST_PIXELS_TO_DOUBLE = 1_000_000  # a backdrop at 2 pixels a unit would take a tenth of a second to decode
PIXELS_PER_SECOND = 1_000_000
TUNE_SECONDS, FILM_SECONDS = 10, 100
# The roles of invented people, whose faces are nobody's yet
SPARE = {
    'general': '武将', 'lady-general': '女将', 'strategist': '谋士', 'minister': '大夫', 'lord': '君侯', 'lady': '女子',
    'wanderer': '游侠',
}
FILM_MAKER, FILM_TUNE = Path(__file__).with_name('film.py'), 'film'


@functools.cache
def text_of(path):
    return Path(path).read_text('utf-8')


def files(folder, pattern):
    """(name from the folder on without its ending, path), sorted."""
    return [(path.relative_to(folder).with_suffix('').as_posix(), path) for path in sorted(folder.glob(pattern))]


class Listing:
    def __init__(self, cache):
        self.cache = cache
        self.lines = []
        self.margins = []

    def add(self, kind, name, path, *numbers):
        self.lines.append('\t'.join([kind, name, str(path), *(f'{number:g}' for number in numbers)]) + '\n')

    def add_made_text(self, name, text):
        self.add('text', name, self.cache.ask(name, [text], text.encode))

    def add_picture(self, name, drawing):
        svg, seconds = drawing.svg(), drawing.pixels[0] * drawing.pixels[1] / PIXELS_PER_SECOND
        path = self.cache.ask(name, [text_of(raster.__file__), svg], lambda: raster.render(svg), seconds)
        self.add('picture', name, path, *drawing.units, *drawing.anchor())

    def add_view_picture(self, name, drawing):
        self.add_picture(name, drawing)
        if drawing.pixels[0] * drawing.pixels[1] <= MOST_PIXELS_TO_DOUBLE:
            self.add_picture(name + '@2', drawing.doubled())
        if drawing.margins:
            self.margins.append(f'{name}\t{drawing.margins}\n')

    def add_sound(self, name, sources, seconds=0):
        sources = [name, text_of(AUDIO / 'build.sh'), *sources]
        self.add('bytes', f'Sound/{name}', self.cache.ask(name, sources, lambda: make_sound(name), seconds))


def make_sound(name):
    with tempfile.TemporaryDirectory() as folder:
        made = subprocess.run(['sh', AUDIO / 'build.sh', folder, name], stdout=subprocess.PIPE, text=True, check=True,
                              env=os.environ | {'TMPDIR': folder})  # which an interrupted bake also deletes
        return Path(made.stdout.strip()).read_bytes()


def add_texts(listing):
    for folder, pattern in (CONTENT, 'Version.txt'), (CONTENT, 'Config/**/*.*'), (CONTENT / 'views', '**/*.xml'):
        for name, path in files(folder, pattern):
            listing.add('text', name, path)
    listing.add('text', 'map/cities', ART / 'map/cities.tsv')  # for the templates' sample maps
    listing.add('text', 'map/peaks', ART / 'map/peaks.tsv')


def whose(portrait):
    """A spare one is told by its role and number: 武将7."""
    role, _, number = portrait.rpartition('-')
    return f'{SPARE[role]}{int(number)}' if role in SPARE else portrait


def add_listed_pictures(listing):
    """These have no twin `@2`, which would outlive a modder's replacement; they hold more pixels instead."""
    table = CONTENT / 'pictures.tsv'
    people = ''
    for number, line in enumerate(text_of(table).splitlines(), 1):
        if not line or line.startswith(('#', 'path\t')):
            continue
        name, *columns = line.split('\t')
        try:
            listing.add_picture(name, drawings.listed(*(columns + ['', ''])[:4]))
        except (KeyError, OSError, TypeError, ValueError, SystemExit) as error:
            sys.exit(f'{table}:{number}: cannot draw {name}: {error!r}')
        if columns[0] == 'portrait':
            listing.add_picture(name.replace('/Face/', '/Head/'), drawings.head(columns[1]))
            people += f'{name}\t{whose(columns[1])}\n'
    listing.add_made_text('portraits', people)  # whom each shows, for the workshop


def add_view_pictures(listing):
    for name, path in files(ART, 'ui/*.svg') + files(CONTENT / 'views/pictures', '*.svg'):
        listing.add_view_picture(name, drawings.read(path))
    for name, _ in files(ART / 'icons', '*.svg'):
        listing.add_view_picture(f'icon/{name}', drawings.icon(name, '#FFFFFF'))
    for name, _ in files(ART / 'map', '*.svg') + files(ART / 'map', 'land/*.svg'):
        if name not in ('world', 'terrain'):
            listing.add_view_picture(f'map/{name}', drawings.map_mark(name))
    listing.add_made_text('pictures', ''.join(listing.margins))

    # Most scenes are in the pack under the names of pictures.tsv, and these names of people stand in samples only.
    templates = ''.join(text_of(path) for _, path in files(CONTENT / 'views', '**/*.xml'))
    for name in sorted(set(re.findall(r'\bscenes/([\w-]+)', templates))):
        listing.add_picture(f'scenes/{name}', drawings.scene(name))
    for name in sorted(drawings.named_people().keys() & re.findall(r'\w+', portrait_values(templates))):
        listing.add_picture(f'portrait/{name}', drawings.portrait(name, drawings.SMALL_PORTRAIT_PIXELS))


def portrait_values(templates):
    """The attribute values that name portraits, outright or through a part's `portrait/{attribute}`."""
    attributes = set(re.findall(r'portrait/\{(\w+)', templates))
    pairs = re.findall(r'([\w-]+)="([^"]*)"', templates)
    return ' '.join(value for attribute, value in pairs if attribute in attributes or 'portrait/' in value)


def add_figures(listing):
    for name, path in files(ART, 'figures/*.fig'):
        listing.add('text', name, path)
    for name, text in drawings.figure_dresses().items():
        listing.add_made_text(f'figures/{name}', text)
    atlas, table = drawings.figure_atlas()
    listing.add_picture('figures/atlas', atlas)
    listing.add_made_text('figures/atlas-table', table)
    for name, part in drawings.fine_parts().items():
        listing.add_picture(f'figures/fine/{name}', part)


def add_sounds(listing):
    for name, path in files(AUDIO / 'music', '*.abc'):
        if name != FILM_TUNE:
            listing.add_sound(name, [text_of(path), text_of(AUDIO / 'score.py')], TUNE_SECONDS)
    recipe = re.compile(r'^fx_(\w+)\(\).*?^\}\n', re.S | re.M)
    script = text_of(AUDIO / 'effects.sh')
    for found in recipe.finditer(script):
        listing.add_sound(found[1].replace('_', '-'), [found[0], recipe.sub('', script)])


def ask_film(cache):
    scenes = [path for _, path in files(ART, 'scenes/film-*.svg')]
    sources = [FILM_MAKER, AUDIO / 'build.sh', AUDIO / 'score.py', AUDIO / 'music' / f'{FILM_TUNE}.abc', *scenes]
    return cache.ask('the film', map(text_of, sources), lambda: make_film(scenes), FILM_SECONDS)


def make_film(scenes):
    with tempfile.TemporaryDirectory() as folder:
        tune, film = Path(folder) / 'tune', Path(folder) / 'film.mp4'
        tune.write_bytes(make_sound(FILM_TUNE))
        subprocess.run([sys.executable, '-B', FILM_MAKER, film, tune, *scenes], check=True)
        return film.read_bytes()


def list_all(cache_folder):
    listing = Listing(Cache(Path(cache_folder).resolve()))
    for add in add_texts, add_listed_pictures, add_view_pictures, add_figures, add_sounds:
        add(listing)
    return listing


def main(cache_folder, list_file, film_file):
    listing = list_all(cache_folder)
    film = ask_film(listing.cache)
    listing.cache.bake()
    Path(list_file).write_text(''.join(listing.lines), 'utf-8')
    Path(film_file).parent.mkdir(exist_ok=True)
    shutil.copyfile(film, film_file)


if __name__ == '__main__':
    if len(sys.argv) != 4:
        sys.exit(__doc__)
    main(*sys.argv[1:])
