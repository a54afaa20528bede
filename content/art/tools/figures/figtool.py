#!/usr/bin/env python3
"""Figure tool: previews clips as contact sheets and lays out the atlas for the build.

  figtool.py sheet general.fig run -w general,horse.bay,weapon.ji,red -n 8 -o run.png
  figtool.py sheet infantry.fig all -w spear,red -o all.png      (one row for each clip)
  figtool.py sheet general.fig run+attack-front -w general,horse.bay,weapon.ji,red   (strike at the gallop)
  figtool.py still general.fig run 0.2 -w general,horse.bay,weapon.ji,red      (one pose as an SVG group, for pictures)

Needs python3 and rsvg-convert only.  The pose maths here is the reference
for the C++ runtime; docs/figures.md explains it.
"""
import sys, os, re, math, subprocess, glob, argparse

HERE = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../figures')

# ---------------------------------------------------------------- loading
PARTS = {}


def load_parts():
    parts = PARTS
    for f in sorted(glob.glob(os.path.join(HERE, 'parts', '*.svg'))):
        text = open(f, encoding='utf-8').read()
        for m in re.finditer(r'^<g id="([^"]+)" data-box="([^"]+)"[^>]*>\n(.*?)^</g>', text, re.S | re.M):
            parts[m[1]] = ([float(v) for v in m[2].split()], m[3])
    return parts


def text_of(path):
    """Its lines; dress.py makes some of the files."""
    import dress

    made = dress.FILES.get(os.path.basename(path))
    return made() if made else open(path, encoding='utf-8')


class Figure:
    def __init__(self, path):
        self.bones, self.index, self.slots = [], {}, []
        self.skins, self.dyes, self.clips, self.scale = {}, {}, {}, 0.5
        self.read(path, 1.0)

    def read(self, path, size):
        skin = clip = None
        for n, line in enumerate(text_of(path), 1):
            w = [] if line.lstrip().startswith('#') else line.split()
            if not w:
                continue
            k = w[0]
            if k == 'include':
                self.read(os.path.join(os.path.dirname(path), w[1]), size * (float(w[2]) if len(w) > 2 else 1))
            elif k == 'scale':
                self.scale = float(w[1])
            elif k == 'bone':
                x, y, a, l = map(float, w[3:7])
                bone = dict(
                    name=w[1],
                    parent=self.index.get(w[2], -1),
                    x=x * size,
                    y=y * size,
                    a=a,
                    l=l * size,
                    free='free' in w[7:],
                    size=size,
                )
                if w[1] in self.index:
                    self.bones[self.index[w[1]]] = bone  # named again: moved
                else:
                    self.index[w[1]] = len(self.bones)
                    self.bones.append(bone)
            elif k == 'slot':
                tone = [v for v in w[4:] if v not in ('hidden', 'first')]
                slot = dict(
                    name=w[1],
                    bone=self.index[w[2]],
                    part=w[3],
                    size=size,
                    hidden='hidden' in w[4:],
                    colour=colour(tone[0]) if tone else (1, 1, 1, 1),
                )
                self.slots.insert(0 if 'first' in w[4:] else len(self.slots), slot)
            elif k == 'dye':
                self.dyes.setdefault(w[1], []).extend(p.split('=') for p in w[2:])
            elif k == 'skin':
                skin = self.skins.setdefault(w[1], dict(wear={}, side=None))
            elif k == 'wear':
                skin['wear'][w[1]] = w[2]
            elif k == 'side':
                skin['side'] = w[1]
            elif k == 'clip':
                clip = self.clips.setdefault(w[1], dict(tracks=[]))
                if len(w) > 2:
                    clip['len'], clip['loop'] = float(w[2]), 'loop' in w
                if 'like' in w:
                    clip['tracks'] = list(self.clips[w[w.index('like') + 1]]['tracks'])
            elif k == 'mark':
                pass  # a moment the game listens for
            elif k in ('angle', 'offset', 'stretch', 'tint', 'show'):
                keys = []
                for tok in w[2:]:
                    t, v = tok.split(':', 1)
                    ease = 'linear'
                    if v[-1] in '~|':
                        ease, v = ('ease' if v[-1] == '~' else 'hold'), v[:-1]
                    if k == 'tint':
                        v = colour(v)
                    elif k != 'show':
                        v = [float(q) for q in v.split(',')]
                        if k == 'offset':
                            v = [q * size for q in v]
                    keys.append((float(t), v, ease))
                clip['tracks'] = [q for q in clip['tracks'] if q[:2] != (k, w[1])] + [(k, w[1], keys)]
            else:
                sys.exit(f'{path}:{n}: unknown word {k}')


def colour(h):
    h = h + 'ff' if len(h) == 6 else h
    return tuple(int(h[i : i + 2], 16) / 255 for i in (0, 2, 4, 6))


# ---------------------------------------------------------------- posing
def sample(keys, t):
    if t <= keys[0][0]:
        return keys[0][1]
    for (t0, v0, e), (t1, v1, _) in zip(keys, keys[1:]):
        if t < t1:
            if e == 'hold' or isinstance(v0, str):
                return v0
            f = (t - t0) / (t1 - t0)
            if e == 'ease':
                f = f * f * (3 - 2 * f)
            return [a + (b - a) * f for a, b in zip(v0, v1)]
    return keys[-1][1]


def tracks(fig, clip, t):
    """`run+attack` is the first clip with the second laid over the rider: bone `hip` and all below it."""
    names = clip.split('+')
    under = {i for i, b in enumerate(fig.bones) if b['name'] == 'hip'}
    for i, b in enumerate(fig.bones):
        if b['parent'] in under:
            under.add(i)
    for n, name in enumerate(names):
        c = fig.clips[name]
        for kind, who, keys in c['tracks']:
            b = fig.index.get(who, next((s['bone'] for s in fig.slots if s['name'] == who), 0))
            if n == 0 or b in under:
                yield kind, who, keys, t % c['len'] if n == 0 and len(names) > 1 else t


def pose(fig, clip, t, wear):
    """Returns [(part, matrix, colour)] back to front."""
    nb = len(fig.bones)
    ang, off, scl = [0.0] * nb, [(0, 0)] * nb, [(1, 1)] * nb
    part = {s['name']: s['part'] for s in fig.slots}
    col = {s['name']: s['colour'] for s in fig.slots}
    side, shown = None, {s['name'] for s in fig.slots if not s['hidden']}
    for name in filter(None, wear):
        if name not in fig.skins:
            sys.exit('no skin ' + name)
        part.update(fig.skins[name]['wear'])
        side = fig.skins[name]['side'] or side
    for kind, who, keys, t in tracks(fig, clip, t):
        v = sample(keys, t)
        if kind == 'angle':
            ang[fig.index[who]] = v[0]
        elif kind == 'offset':
            off[fig.index[who]] = v
        elif kind == 'stretch':
            scl[fig.index[who]] = v
        elif kind == 'tint':
            for s in [who] if who != '*' else col:
                col[s] = tuple(a * b for a, b in zip(col[s], v))
        elif kind == 'show':
            shown.add(who)  # `=` is the part the slot wears, `=_x` that part's sister `…_x`
            if v[0] != '=':
                part[who] = v
            elif part[who] + v[1:] in PARTS:
                part[who] += v[1:]
    world, turn = [], []
    for i, b in enumerate(fig.bones):
        p = b['parent']
        a = b['a'] + ang[i]
        if p < 0:
            m, up, tip = (1, 0, 0, 1, 0, 0), 0, 0
        else:
            m, up, tip = world[p], turn[p], fig.bones[p]['l']
        x, y = b['x'] + off[i][0], b['y'] + off[i][1] + tip
        px, py = m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]
        tw = a if b['free'] else a + up
        c, s = math.cos(math.radians(tw)), math.sin(math.radians(tw))
        sx, sy = scl[i]
        world.append((c * sx, s * sx, -s * sy, c * sy, px, py))
        turn.append(tw)
    out = []
    for s in fig.slots:
        n = part[s['name']]
        if n[0] != '-' and s['name'] in shown and col[s['name']][3] > 0:
            out.append((n, side, s['size'], world[s['bone']], col[s['name']]))
    return out


# ---------------------------------------------------------------- drawing
def dyed(fig, parts, name, side):
    base, _, dye = name.partition('@')
    if base not in parts:
        sys.exit('no part ' + base)
    body = parts[base][1]
    for d in filter(None, [*dye.split('+'), side]):
        if d not in fig.dyes:
            sys.exit('no dye ' + d)
        swap = dict(fig.dyes[d])
        body = re.sub('#[0-9a-f]{6}', lambda q: swap.get(q[0], q[0]), body)
    return body


def draw(fig, parts, items):
    out = []
    for name, side, size, m, c in items:
        body = dyed(fig, parts, name, side)
        f = ''
        if c != (1, 1, 1, 1):
            q = ''.join('%02x' % min(255, round(v * 255)) for v in c)
            TINTS[q] = c
            f = f' filter="url(#t{q})"'
        s = f' scale({size})' if size != 1 else ''
        out.append(f'<g transform="matrix({" ".join("%.4f" % v for v in m)}){s}"{f}>{body}</g>')
    return '\n'.join(out)


TINTS = {}


def tints():
    return ''.join(
        f'<filter id="t{q}" color-interpolation-filters="sRGB" x="-20%" y="-20%" width="140%"'
        ' height="140%"><feComponentTransfer>'
        f'<feFuncR type="linear" slope="{c[0]:.3f}"/><feFuncG type="linear" slope="{c[1]:.3f}"/>'
        f'<feFuncB type="linear" slope="{c[2]:.3f}"/><feFuncA type="linear" slope="{c[3]:.3f}"/>'
        '</feComponentTransfer></filter>'
        for q, c in TINTS.items()
    )


def defs():
    f = os.path.join(HERE, 'parts', 'defs.txt')
    return open(f, encoding='utf-8').read() if os.path.exists(f) else ''


def render(svg, out):
    subprocess.run(['rsvg-convert', '-o', out], input=svg.encode(), check=True)


def sheet(a):
    fig, parts = Figure(a.figure), load_parts()
    clips = list(fig.clips) if a.clip == 'all' else a.clip.split(',')
    looks = [w.split(',') for w in a.wear.split('/')]
    rows = [(c, w) for w in looks for c in clips]
    k, (cw, ch) = a.zoom, a.cell
    body = []
    for r, (c, w) in enumerate(rows):
        L = fig.clips[c.split('+')[-1]]
        n = a.frames
        for i in range(n):
            t = L['len'] * i / (n if L['loop'] else n - 1 or 1)
            x, y = cw * (i + a.foot), ch * (r + 1) - 18 * k
            body.append(
                f'<path d="M{cw*i+4} {y}h{cw-8}" stroke="#000" stroke-opacity=".18" stroke-width="1.5"/>'
                f'<g transform="translate({x:.1f} {y}) scale({k})">{draw(fig, parts, pose(fig, c, t, w))}</g>'
            )
        body.append(
            f'<text x="5" y="{ch*r+13}" font-size="11" font-family="sans-serif" fill="#3a3028">{c}'
            f' {L["len"]}s — {" ".join(w)}</text>'
        )
    W, H = cw * a.frames, ch * len(rows)
    render(
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{W}" height="{H}"><defs>{defs()}{tints()}</defs>'
        f'<rect width="{W}" height="{H}" fill="{a.back}"/>' + '\n'.join(body) + '</svg>',
        a.out,
    )


def flat(fig, parts, items, swap={}):
    """One pose as text; tints are multiplied into the colours, so that it needs no filter."""
    for name, side, size, m, c in items:
        tint = lambda q: '#' + ''.join('%02x' % round(int(q[i : i + 2], 16) * c[i // 2]) for i in (1, 3, 5))
        body = re.sub('#[0-9a-f]{6}', lambda q: tint(swap.get(q[0], q[0])), dyed(fig, parts, name, side))
        s = f' scale({size})' if size != 1 else ''
        yield f'<g transform="matrix({" ".join("%.4g" % v for v in m)}){s}">{body.strip()}</g>'


def still(figure, clip, seconds, skins, dyes={}):
    """One pose; dyes: more colours to swap."""
    fig, parts = Figure(figure), load_parts()
    return '\n'.join(flat(fig, parts, pose(fig, clip, seconds, skins), dyes)) + '\n'


def print_still(a):
    print(still(a.figure, a.clip, a.time, a.wear.split(','), dict(q.split('=') for q in a.dye.split())), end='')


def worn_parts(figures):
    """Every part that these figure files can show, by its name in the atlas: shapes, box and size."""
    parts, want = load_parts(), {}
    for f in figures:
        fig = Figure(f)
        sides = [s['side'] for s in fig.skins.values() if s['side']] or [None]
        size = {s['name']: s['size'] for s in fig.slots}
        names = {(s['part'], s['size']) for s in fig.slots}
        for s in fig.skins.values():
            names |= {(p, size[k]) for k, p in s['wear'].items() if k in size}
        for c in fig.clips.values():
            for kind, who, keys in c['tracks']:
                for _, v, _ in keys if kind == 'show' else ():
                    worn = {s['part'] for s in fig.slots if s['name'] == who} | {
                        s['wear'][who] for s in fig.skins.values() if who in s['wear']
                    }
                    names |= (
                        {(w + v[1:], size[who]) for w in worn if w + v[1:] in parts}
                        if v[0] == '='
                        else {(v, size[who])}
                    )
        for n, z in names:
            if n == '-':
                continue
            bodies = {s: dyed(fig, parts, n, s) for s in sides}
            plain = len(set(bodies.values())) == 1
            for s in sides[:1] if plain else sides:
                key = n + (f'*{z:g}' if z != 1 else '') + ('' if plain else f'/{s}')
                want[key] = (bodies[s], parts[n.split('@')[0]][0], z)
    return want


def atlas(figures, width=2048):
    """All of them in one picture: (shapes, width and height, table of where each lies)."""
    items = sorted(worn_parts(figures).items(), key=lambda kv: (-kv[1][1][3] * kv[1][2], kv[0]))
    W, x, y, rowh, svg, tsv, drawn = width, 1, 1, 0, [], [], {}
    for key, (body, (bx, by, bw, bh), z) in items:
        w, h = math.ceil(bw * z), math.ceil(bh * z)
        if (body, z) not in drawn:  # a dye may change nothing
            if x + w + 2 > W:
                x, y, rowh = 1, y + rowh + 2, 0
            svg.append(f'<svg x="{x}" y="{y}" width="{w}" height="{h}" viewBox="{bx} {by} {w/z} {h/z}">{body}</svg>')
            drawn[body, z] = x, y
            x += w + 2
            rowh = max(rowh, h)
        left, top = drawn[body, z]
        tsv.append(f'{key}\t{left}\t{top}\t{w}\t{h}\t{bx*z:g}\t{by*z:g}')
    H = y + rowh + 1
    return (
        f'<defs>{defs()}</defs>' + '\n'.join(svg),
        (W, H),
        'part\tx\ty\tw\th\tleft\ttop\n' + '\n'.join(sorted(tsv)) + '\n',
    )


p = argparse.ArgumentParser()
sub = p.add_subparsers(required=True)
s = sub.add_parser('sheet')
s.set_defaults(go=sheet)
s.add_argument('figure')
s.add_argument('clip')
s.add_argument('-w', '--wear', default='', help='skins joined by commas; several looks joined by /')
s.add_argument('-n', '--frames', type=int, default=8)
s.add_argument('-z', '--zoom', type=float, default=1)
s.add_argument('-c', '--cell', type=lambda v: [int(q) for q in v.split('x')], default=[190, 190])
s.add_argument('-f', '--foot', type=float, default=0.45, help='where the root stands in its cell')
s.add_argument('-b', '--back', default='#cbbf9f')
s.add_argument('-o', '--out', default='sheet.png')
t = sub.add_parser('still')
t.set_defaults(go=print_still)
t.add_argument('figure')
t.add_argument('clip')
t.add_argument('time', type=float)
t.add_argument('-w', '--wear', default='')
t.add_argument('-d', '--dye', default='', help="more colours to swap: '#ad3628=#65277c ...'")
if __name__ == '__main__':
    a = p.parse_args()
    a.go(a)
