#!/usr/bin/env python3
"""What the program itself says about the content that it reads; run by itself, it lists the kinds of event entries.

The program's packer tells.  It is built first, unless DUNMERE_PACKER names one.
"""
import functools
import os
import subprocess
import sys
from collections import namedtuple

PROJECT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__))))

# cells: name -> "number", "yes-no", "text", or what the cell names, such as "city".
Kind = namedtuple('Kind', 'name number element role cells')
# kind: "number", "list" or nothing; names: the table whose rows it names, or nothing.
Column = namedtuple('Column', 'kind names')


@functools.cache
def ask(question):
    packer = os.environ.get('DUNMERE_PACKER')
    if not packer:
        subprocess.run([os.path.join(PROJECT, 'tools/prepare'), 'release', 'packer'], stdout=sys.stderr, check=True)
        packer = os.path.join(PROJECT, 'build/release/packer')
    answer = subprocess.run([packer, question], stdout=subprocess.PIPE, encoding='utf-8', check=True).stdout
    return [line.split('\t') for line in answer.splitlines()]


def event_kinds():
    """The kinds of entries that a historical event can have."""
    return [
        Kind(name, number, element, role, dict(cell.split(':') for cell in cells))
        for name, number, element, role, *cells in ask('--event-kinds')
    ]


def table_columns():
    """'dm02/Item' -> its columns as the game spells them."""
    return {
        path.split('/', 1)[1].replace('Times{0}_', ''): {
            name: Column(kind, names) for name, kind, names in (column.split(':') for column in columns)
        }
        for path, *columns in ask('--tables')
    }


def kept_names():
    """What a city's guards are called, and the player's force in events."""
    return ask('--kept-names')[0]


def least_experience(level):
    """What it takes, as in GeneralInfo::GetLevelExperience; somebody of that level has more."""
    return {2: 200, 3: 377, 4: 771}.get(level) or 531 * level + (level - 5) * (137 * level - 548) // 2 - 1353


if __name__ == '__main__':
    for kind in event_kinds():
        cells = ', '.join(f'{name} ({what})' for name, what in kind.cells.items())
        print(f'{kind.role:9}  {kind.name}: {cells}')
