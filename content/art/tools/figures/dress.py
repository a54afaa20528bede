#!/usr/bin/env python3
"""Dresses the riders of general.fig as the portraits show them: prints the skins that the build adds as dress.fig.
It also makes ranks.fig and coats.fig, so that soldiers and their horses are not all one.

  dress.py              all of them: one for each realm, and one for each portrait that pictures.tsv names
  dress.py bai-qi chu   only these
"""
import functools, os, sys

HERE = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../figures')
sys.path.append(os.path.join(HERE, '../tools/portraits'))
import portrait

NAMED = 'beard', 'hair', 'head', 'beast', 'robe', 'hold'  # dress.tsv has a row for each of their words
SIDES = {'#ad3628': '#ae3729', '#7e241b': '#7f251c', '#d9604a': '#da614b'}  # a cloth of these colours is no side's


@functools.cache
def table(path):
    rows = [
        l.rstrip('\n').split('\t')
        for l in open(os.path.join(HERE, path), encoding='utf-8')
        if l.strip() and l[0] != '#'
    ]
    return [dict(zip(rows[0], r)) for r in rows[1:]]


def apart(a, b):
    return sum((int(a[i : i + 2], 16) - int(b[i : i + 2], 16)) ** 2 for i in (1, 3, 5))


def dyes():
    for d in portrait.DYES:
        pairs = (q.lower().split('=') for q in d['colours'].split())
        yield f"{d['parameter']}.{d['value']}", {a: SIDES.get(b, b) for a, b in pairs}
    for r in table('realms.tsv'):
        keys = '#ad3628 #7e241b #d9604a #41302a #6b5546'.split()
        yield f"realm.{r['realm']}", dict(zip(keys, (r[c] for c in ('cloth', 'shade', 'light', 'plates', 'lit'))))


def wears(looks):
    """What a portrait's parameters put into each slot."""
    worn, defaults = {}, {l['parameter']: l['default'] for l in portrait.LAYERS}
    looks = {**defaults, 'skin': 'warm', 'hair-colour': 'black', 'cloth': 'red', 'neck': 'man', **looks}
    for parameter in NAMED:
        known = {'none'}.union(*(r['value'].split() for r in table('dress.tsv') if r['parameter'] == parameter))
        for word in set(looks.get(parameter, 'none').split('+')) - known:
            sys.exit(f'figures/dress.tsv: no row says what a rider wears for {parameter}={word}')
    for row in table('dress.tsv'):
        value = looks.get(row['parameter'], '')
        if row['parameter'] != 'any' and (
            row['parameter'] == 'realm' or not set(value.split('+')) & set(row['value'].split())
        ):
            continue
        for word in row['wear'].split():
            slot, part = word.split('=')
            part, _, dye = part.replace('*', value.replace('-', '_')).partition('@')
            worn[slot] = (
                part
                + '@' * bool(dye)
                + '+'.join(f'{d}.{looks[d]}' if d in looks else d for d in filter(None, dye.split('+')))
            )
    return worn


def skins():
    pictures = table('../../pictures.tsv')
    portraits = [p for p in pictures if p['kind'] == 'portrait']
    realms = table('realms.tsv')
    flags = {r['realm']: r['realm'] for r in realms}
    for p in pictures:
        name = p['path'].split('/')[-1]
        if p['path'].startswith('Shape/Map/Flags/') and p['kind'] == 'flag' and name not in flags:
            colour = p['source'].split()[1].lower()
            flags[name] = min(realms, key=lambda r: apart(r['cloth'], colour))['realm']
    clothes = next(r['wear'] for r in table('dress.tsv') if r['parameter'] == 'realm').split()
    for flag, realm in flags.items():
        yield 'realm.' + flag, {w.split('=')[0]: f"{w.split('=')[1]}@realm.{realm}" for w in clothes}
    people = {**{r[0]: portrait.parse(r[-1]) for r in portrait.people()}, **portrait.invented(len(portraits))}
    for p in portraits:
        name, worn = p['path'].split('/')[-1], wears(people[p['source']])
        held = worn.pop('off', None)
        yield name, worn
        if held:
            yield name + '.holding', {'off': held}  # general.fig has his gestures


def lines(only=()):
    if not only:
        yield from (f"dye {name} {' '.join(f'{a}={b}' for a, b in pairs.items())}" for name, pairs in dyes())
    for name, worn in skins():
        if only and name not in only and name != 'realm.' + only[-1]:
            continue
        yield f'skin {name}'
        yield from (f'wear {slot} {part}' for slot, part in worn.items())


def ranks():
    """For each skin of soldiers, `spear`, two more men in their own colours: `2.spear` and `3.spear`."""
    body = {'head': 'i_head_helmet', 'torso': 'i_torso', 'beard': '-'} | {
        f'{limb}_{side}': part
        for limb, part in (('arm', 'i_arm'), ('fore', 'i_fore'), ('leg', 'i_thigh'), ('shin', 'i_shin'))
        for side in 'nf'
    }
    troops = {}
    for file in 'troops.fig', 'rider.fig':
        for line in open(os.path.join(HERE, file), encoding='utf-8'):
            word = line.split()
            if word[:1] == ['skin']:
                worn = troops.setdefault(word[1], {})
            if word[:1] == ['wear']:
                worn[word[1]] = word[2]
    for row in table('ranks.tsv'):
        yield f"dye man.{row['man']} {row['colours']}"
        for name, worn in troops.items():
            if name in ('pennant', 'riderless'):
                continue
            man = {**body, **worn}
            if man['head'] != 'i_head_woman':
                man['beard'] = row['beard']
            yield f"skin {row['man']}.{name}"
            yield from (
                f"wear {slot} {part}" + f"@man.{row['man']}" * (slot in body and part != '-')
                for slot, part in man.items()
            )


def coats():
    """The second and third man's horse: `2.horse.bay`."""
    horse, skins = {}, {}
    for file in 'horse.fig', 'horses.fig':
        for line in open(os.path.join(HERE, file), encoding='utf-8'):
            word = line.split()
            if word[:1] == ['slot']:
                horse[word[1]] = word[3]
            if word[:1] == ['skin']:
                worn = skins.setdefault(word[1], {})
            if word[:1] == ['wear']:
                worn[word[1]] = word[2]
    for row in table('coats.tsv'):
        coat = f"{row['man']}.{row['horse']}"
        yield f"dye {coat} {row['colours']}"
        yield f"skin {row['man']}.horse.{row['horse']}"
        for slot, part in {**horse, 'front': 'h_front@bay', **skins['horse.' + row['horse']]}.items():
            if '@' in part:
                yield f"wear {slot} {part.split('@')[0]}@{coat}"


FILES = {'dress.fig': lines, 'ranks.fig': ranks, 'coats.fig': coats}

if __name__ == '__main__':
    print(*lines(sys.argv[1:]), sep='\n')
