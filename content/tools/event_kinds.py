#!/usr/bin/env python3
"""The kinds of entries that a historical event can have, as the program describes them; run by itself, it lists them.

The program's packer tells.  It is built first, unless DUNMERE_PACKER names one.
"""
import collections, functools, os, subprocess, sys

PROJECT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__))))

# cells: name -> "number", "yes-no", "text", or what the cell names, such as "city".
Kind = collections.namedtuple('Kind', 'name number element role cells')

@functools.cache
def event_kinds():
    packer = os.environ.get('DUNMERE_PACKER')
    if not packer:
        subprocess.run([os.path.join(PROJECT, 'tools/prepare'), 'release', 'packer'], stdout=sys.stderr, check=True)
        packer = os.path.join(PROJECT, 'build/release/packer')
    listing = subprocess.run([packer, '--event-kinds'], stdout=subprocess.PIPE, encoding='utf-8', check=True).stdout
    return [read(line) for line in listing.splitlines()]

def read(line):
    name, number, element, role, *cells = line.split('\t')
    return Kind(name, number, element, role, dict(cell.split(':') for cell in cells))

if __name__ == '__main__':
    for kind in event_kinds(): print(f'{kind.role:9}  {kind.name}: ' + ', '.join(f'{c} ({what})' for c, what in kind.cells.items()))
