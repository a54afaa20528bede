"""Draws the pictures that are kept as SVG files, and the tables of the maps.

  python3 content/art/tools/pictures                    all of them
  python3 content/art/tools/pictures fields/grass hall  those below a folder, or of that name
  python3 content/art/tools/pictures --check            only says what is not as these scripts draw it, or breaks
                                                        the rules of STYLE.md
"""
import importlib
import sys
from multiprocessing import Pool
from pathlib import Path

import style
from common import ART, PICTURES

CONTENT = ART.parent


def draw(path):
    drawn = PICTURES[path]
    return path, drawn() if callable(drawn) else drawn


def main(*words):
    for script in sorted(Path(__file__).parent.glob('[a-z]*.py')):
        if script.stem != 'extract_geo':
            importlib.import_module(script.stem)
    is_check = '--check' in words
    names = [word for word in words if word != '--check']
    wanted = [path for path in PICTURES if not names or any(f'/{name}{end}' in path for name in names for end in './')]
    if not wanted:
        sys.exit(f'no picture is called {" or ".join(names)}')
    changed = []
    with Pool() as pool:
        for path, text in pool.imap(draw, wanted):
            file = CONTENT / path
            if not file.exists() or file.read_text('utf-8') != text:
                changed.append(path)
                if not is_check:
                    file.parent.mkdir(parents=True, exist_ok=True)
                    file.write_text(text, 'utf-8')
    if is_check and (problems := style.problems()):
        sys.exit('\n'.join(problems) + '\nagainst content/art/STYLE.md')
    if is_check and changed:
        sys.exit('\n'.join(changed) + '\nnot what the scripts draw: change those, then run content/art/tools/pictures')
    print(f'{len(wanted)} drawn, {len(changed)} changed')


if __name__ == '__main__':
    main(*sys.argv[1:])
