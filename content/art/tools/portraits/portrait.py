#!/usr/bin/env python3
"""Portrait tool: composes a portrait from a line of parameters.

  portrait.py one 'force=qin face=square eyes=stern head=crown-king ...' out.svg   (or .png)
  portrait.py seed 1234 general out.png
  portrait.py seeds general,king,lady sheet.png --count 48
  portrait.py people people.tsv sheet.png --cell 192
  portrait.py part eyes sheet.png          (every fragment of one kind, side by side)
  portrait.py alike people.tsv 20          (the pairs that differ least)

Needs python3 and rsvg-convert only.  NOTES in ../figures/NOTES.md.
"""
import sys, os, re, random, subprocess, glob, argparse, base64, itertools, tempfile
from concurrent.futures import ThreadPoolExecutor

HERE = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../portraits')


def table(name):
    rows = [
        l.rstrip('\n').split('\t')
        for l in open(os.path.join(HERE, name), encoding='utf-8')
        if l.strip() and l[0] != '#'
    ]
    return [dict(zip(rows[0], r)) for r in rows[1:]]


FRAG = {}
for f in glob.glob(os.path.join(HERE, 'parts', '*.svg')):
    kind = os.path.basename(f)[:-4]
    for m in re.finditer(r'^<g id="([^"]+)"[^>]*>\n(.*?)^</g>', open(f, encoding='utf-8').read(), re.S | re.M):
        FRAG[kind, m[1]] = m[2]
DEFS = open(os.path.join(HERE, 'parts', 'defs.txt'), encoding='utf-8').read()
LAYERS, DYES, LOOKS, POSES = (table(f'{name}.tsv') for name in ('layers', 'dyes', 'looks', 'poses'))
ABOVE_THE_NECK = {l['file'] for l in LAYERS if l['transform'].startswith('matrix')}


def parse(line):
    return dict(w.split('=', 1) for w in line.split())


def posed(words, layer):
    """The SVG transform that the words of `pose=` give a layer."""
    out = []
    for word in filter(None, words.split(',')):
        rows = [r for r in POSES if r['word'] == word]
        if not rows:
            sys.exit(f'no pose called {word}')
        for r in rows:
            if layer in r['layers'].split(',') or r['layers'] == 'head' and layer in ABOVE_THE_NECK:
                x, y = map(float, r['about'].split())
                out.append(f'translate({x:g} {y:g}) {r["transform"]} translate({-x:g} {-y:g})')
    return ' '.join(out)


def compose(p, uid=''):
    """The fragments in layer order, with the key colours exchanged."""
    p = {**{l['parameter']: l['default'] for l in LAYERS}, **p}
    out = []
    for l in LAYERS:
        names = p[l['parameter']].split('+')
        for name in names:
            if not l['suffix'] and name != 'none' and (l['file'], name) not in FRAG:
                sys.exit(f"no {l['file']} called {name}")
        body = ''.join(FRAG.get((l['file'], name + l['suffix']), '') for name in names)
        if not body.strip():
            continue
        body = body.replace('class="iris"', f'transform="{posed(p.get("pose", ""), "iris")}"')
        transform = f'{posed(p.get("pose", ""), l["file"])} {l["transform"]}'.strip()
        out.append(f'<g transform="{transform}">{body}</g>' if transform else body)
    s = DEFS + ''.join(out)
    pairs = {}
    for d in DYES:
        if p.get(d['parameter']) == d['value']:
            pairs.update(q.lower().split('=') for q in d['colours'].split())
    s = re.sub('#[0-9a-f]{6}', lambda m: pairs.get(m[0], m[0]), s)
    if uid:
        s = re.sub(r'(id="|url\(#|href="#)', lambda m: m[1] + uid, s)
    return s


def roll(seed, role, fixed={}):
    """A portrait for a seed: each parameter is drawn from looks.tsv, except those already fixed."""
    r, p = random.Random(f'{role}/{seed}'), dict(fixed)
    for l in LOOKS:
        if l['parameter'] in fixed:
            continue
        if role not in l['role'].split(',') and l['role'] != '*':
            continue
        if l['when'] and not all(p.get(c.split('=')[0]) in c.split('=')[1].split('|') for c in l['when'].split()):
            continue
        p[l['parameter']] = r.choice(l['values'].split())
    return p


def svg(body, w, h, vb):
    return (
        '<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
        f'width="{w}" height="{h}" viewBox="{vb}">{body}</svg>'
    )


def write(text, out):
    if out.endswith('.svg'):
        open(out, 'w', encoding='utf-8').write(text)
    else:
        subprocess.run(
            ['rsvg-convert', '--unlimited'] + (['-o', out] if out != '-' else []), input=text.encode(), check=True
        )


def people(file=os.path.join(HERE, 'people.tsv')):
    rows = [l.rstrip('\n').split('\t') for l in open(file, encoding='utf-8') if l.strip() and l[0] != '#'][1:]
    for c, what in ((0, 'name'), (1, 'pinyin')):
        seen = [r[c] for r in rows]
        if len(set(seen)) < len(seen):
            sys.exit(f'{what} twice: ' + ' '.join({n for n in seen if seen.count(n) > 1}))
    return rows


def invented(count):
    """general-001 ... from seeds, in no state's colours: {name: parameters}."""
    roles = 'general general strategist general minister lady wanderer general lord lady-general'.split()
    return {
        f'{r}-{i // len(roles) * roles.count(r) + roles[:i % len(roles)].count(r) + 1:03d}': {
            'force': 'none',
            **roll(i, r),
        }
        for i in range(count)
        for r in [roles[i % len(roles)]]
    }


SEEN = dict(
    head=3, beard=3, hair=2, face=2, eyes=2, hold=2, brows=1, nose=1, marks=1, robe=1, cloth=1, skin=1, force=1
) | {'hair-colour': 2}


def alike(looks, count):
    """The pairs of names with the fewest differences, weighed by how much one sees them."""
    pairs = [
        (sum(w for k, w in SEEN.items() if p.get(k) != q.get(k)), a, b)
        for (a, p), (b, q) in itertools.combinations(looks.items(), 2)
        if a.split('·')[0] != b.split('·')[0]
    ]
    return sorted(pairs)[:count]


def sheet(items, out, cell, cols):
    n, lab = len(items), 24 if cell >= 120 else 0
    rows = (n + cols - 1) // cols
    with tempfile.TemporaryDirectory() as t:

        def one(i):
            f = os.path.join(t, f'{i}.png')
            write(svg(compose(items[i][1]), cell, cell, '0 0 512 512'), f)
            return base64.b64encode(open(f, 'rb').read()).decode()

        with ThreadPoolExecutor(os.cpu_count()) as ex:
            pics = list(ex.map(one, range(n)))
    body = '<rect width="100%" height="100%" fill="#1e1512"/>'
    for i, (name, _) in enumerate(items):
        x, y = i % cols * (cell + 4) + 4, i // cols * (cell + 4 + lab) + 4
        body += f'<image x="{x}" y="{y}" width="{cell}" height="{cell}" xlink:href="data:image/png;base64,{pics[i]}"/>'
        if lab:
            body += (
                f'<text x="{x+cell/2}" y="{y+cell+17}" fill="#ebcf97" font-size="15" text-anchor="middle"'
                f' font-family="LXGW WenKai,Noto Serif CJK SC">{name}</text>'
            )
    W, H = cols * (cell + 4) + 4, rows * (cell + 4 + lab) + 4
    write(svg(body, W, H, f'0 0 {W} {H}'), out)


def main():
    a = argparse.ArgumentParser()
    a.add_argument('what')
    a.add_argument('arg', nargs='+')
    a.add_argument('--cell', type=int, default=192)
    a.add_argument('--cols', type=int, default=8)
    a.add_argument('--size', type=int, default=512)
    a.add_argument('--count', type=int, default=48)
    a.add_argument('--with', dest='also', default='')
    o = a.parse_args()
    if o.what == 'one':
        write(svg(compose(parse(o.arg[0])), o.size, o.size, '0 0 512 512'), o.arg[1])
    elif o.what == 'seed':
        p = roll(o.arg[0], o.arg[1])
        print(' '.join(f'{k}={v}' for k, v in p.items()))
        write(svg(compose(p), o.size, o.size, '0 0 512 512'), o.arg[2])
    elif o.what == 'seeds':
        roles = o.arg[0].split(',')
        states = [d['value'] for d in DYES if d['parameter'] == 'force']
        sheet(
            [
                (f'{r} {i}', {'force': states[(i * 3 + n) % len(states)], **roll(i, r), **parse(o.also)})
                for i in range(o.count)
                for n, r in enumerate(roles)
            ][: o.count],
            o.arg[1],
            o.cell,
            o.cols,
        )
    elif o.what == 'people':
        sheet([(r[0], parse(r[-1])) for r in people(o.arg[0])], o.arg[1], o.cell, o.cols)
    elif o.what == 'alike':
        for differences, a, b in alike({r[0]: parse(r[-1]) for r in people(o.arg[0])}, int(o.arg[1])):
            print(differences, a, b)
    elif o.what == 'part':
        par = next(l['parameter'] for l in LAYERS if l['file'] == o.arg[0])
        ids = [i for k, i in FRAG if k == o.arg[0] and not i.endswith('-back')]
        sheet([(i, {**parse(o.also), par: i}) for i in ids], o.arg[1], o.cell, o.cols)


if __name__ == '__main__':
    main()
