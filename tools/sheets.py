"""Pictures that a play script takes, laid out on sheets."""
import shutil
import subprocess
import sys
from pathlib import Path

from PIL import Image, ImageDraw

ROOT = Path(__file__).resolve().parent.parent
HEIGHT = 1080
GAP, CAPTION = 8, 20  # pixels


def folder_argument(usage):
    if len(sys.argv) > 2 or any(word.startswith('-') for word in sys.argv[1:]):
        sys.exit(usage)
    return Path(sys.argv[1] if sys.argv[1:] else ROOT / 'build/sheets')


def take_pictures(script, width, folder):
    shutil.rmtree(folder, ignore_errors=True)
    subprocess.run([ROOT / 'play', '--script', ROOT / 'tests/play/scripts' / script, '--size', f'{width}x{HEIGHT}',
                    '--shots', folder], check=True, stdout=subprocess.DEVNULL)
    return sorted(folder.glob('*.png'))


def make_sheet(pictures, columns, rows, shrink):
    across, down = Image.open(pictures[0]).width // shrink + GAP, HEIGHT // shrink + CAPTION + GAP
    sheet = Image.new('RGB', (columns * across + GAP, rows * down + GAP), '#41302A')
    for index, path in enumerate(pictures):
        x, y = GAP + index % columns * across, GAP + index // columns * down
        sheet.paste(Image.open(path).reduce(shrink), (x, y))
        ImageDraw.Draw(sheet).text((x, y + HEIGHT // shrink + 4), path.stem, fill='#EBCF97')
    return sheet


def save_sheets(pictures, stem, columns, rows, shrink):
    for page, first in enumerate(range(0, len(pictures), columns * rows), 1):
        path = f'{stem}-{page}.png'
        make_sheet(pictures[first:first + columns * rows], columns, rows, shrink).save(path)
        print(path)
