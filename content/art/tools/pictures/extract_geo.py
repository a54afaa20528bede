#!/usr/bin/python3
"""Reads coast, lakes and rivers of ancient China's area out of the public GSHHG data
(Debian: gmt-gshhg-low, python3-netcdf4) and writes geo.json beside this file.
Only needed when the area or the simplification changes: geo.json is kept here."""
import json, os
from netCDF4 import Dataset

W, E, S, N = 98.0, 130.0, 23.0, 45.0
TOL = 0.006
D = '/usr/share/gmt-gshhg/binned_%s_i.nc'


def bins(d):
    size = int(d['Bin_size_in_minutes'][0]) / 60.0
    nx = int(d['N_bins_in_360_longitude_range'][0])
    for b in range(int(d['N_bins_in_file'][0])):
        lon0, lat0 = (b % nx) * size, 90 - size * (b // nx + 1)
        if lon0 + size > W and lon0 < E and lat0 + size > S and lat0 < N:
            yield b, lon0, lat0, size


def points(X, Y, a, n, lon0, lat0, size):
    return [
        (round(lon0 + (int(X[i]) & 65535) * size / 65535, 4), round(lat0 + (int(Y[i]) & 65535) * size / 65535, 4))
        for i in range(a, a + n)
    ]


def stitch(lines, eps=0.0012):
    k = lambda p: (round(p[0] / eps), round(p[1] / eps))
    near = lambda p: [(k(p)[0] + i, k(p)[1] + j) for i in (-1, 0, 1) for j in (-1, 0, 1)]
    starts = {}
    for i, l in enumerate(lines):
        starts.setdefault(k(l[0]), []).append(i)
    used, out = [False] * len(lines), []
    ends = {k(l[-1]) for l in lines}
    order = sorted(range(len(lines)), key=lambda i: any(q in ends for q in near(lines[i][0])))
    for i in order:
        if used[i]:
            continue
        used[i] = True
        cur = list(lines[i])
        while True:
            nxt = [j for q in near(cur[-1]) for j in starts.get(q, []) if not used[j]]
            if not nxt:
                break
            j = nxt[0]
            used[j] = True
            cur += lines[j][1:]
        out.append(cur)
    return out


def simplify(p, tol):
    if len(p) < 3:
        return p
    keep, st = {0, len(p) - 1}, [(0, len(p) - 1)]
    while st:
        a, b = st.pop()
        (x0, y0), (x1, y1) = p[a], p[b]
        L = ((x1 - x0) ** 2 + (y1 - y0) ** 2) ** 0.5
        best, bi = tol, -1
        for i in range(a + 1, b):
            x, y = p[i]
            d = (
                abs((x1 - x0) * (y0 - y) - (x0 - x) * (y1 - y0)) / L
                if L > 1e-9
                else ((x - x0) ** 2 + (y - y0) ** 2) ** 0.5
            )
            if d > best:
                best, bi = d, i
        if bi > 0:
            keep.add(bi)
            st += [(a, bi), (bi, b)]
    return [p[i] for i in sorted(keep)]


def shore():
    d = Dataset(D % 'GSHHS')
    d.set_auto_mask(False)
    v = {k: d[k][:] for k in d.variables}
    byid = {}
    for b, lon0, lat0, size in bins(v):
        f = int(v['Id_of_first_segment_in_a_bin'][b])
        for s in range(f, f + int(v['N_segments_in_a_bin'][b])):
            info = int(v['Embedded_npts_levels_exit_entry_for_a_segment'][s])
            n, level = info >> 9, (info >> 6) & 7
            p = points(
                v['Relative_longitude_from_SW_corner_of_bin'],
                v['Relative_latitude_from_SW_corner_of_bin'],
                int(v['Id_of_first_point_in_a_segment'][s]),
                n,
                lon0,
                lat0,
                size,
            )
            if n > 1:
                byid.setdefault((level, int(v['Id_of_GSHHS_ID'][s])), []).append(p)
    out = []
    for (level, gid), ls in byid.items():
        for l in stitch(ls):
            out.append(dict(level=level, id=gid, p=simplify(l, TOL)))
    return out


def rivers():
    d = Dataset(D % 'river')
    d.set_auto_mask(False)
    v = {k: d[k][:] for k in d.variables}
    by = {}
    for b, lon0, lat0, size in bins(v):
        f = int(v['Id_of_first_segment_in_a_bin'][b])
        for s in range(f, f + int(v['N_segments_in_a_bin'][b])):
            p = points(
                v['Relative_longitude_from_SW_corner_of_bin'],
                v['Relative_latitude_from_SW_corner_of_bin'],
                int(v['Id_of_first_point_in_a_segment'][s]),
                int(v['N_points_for_a_segment'][s]),
                lon0,
                lat0,
                size,
            )
            if len(p) > 1:
                by.setdefault(int(v['Hierarchial_level_of_a_segment'][s]), []).append(p)
    return [dict(level=k, p=simplify(l, TOL)) for k, ls in by.items() for l in stitch(ls)]


# Named rivers: (name, width class, way-points to route through the river data, points added by hand at the end).
# The lower Yellow River is drawn by hand on its ancient northern course; the Huai reaches the sea by itself.
NAMED = [
    (
        '河水',
        3,
        [
            (102.0, 36.0),
            (103.8, 36.06),
            (106.3, 38.3),
            (107.0, 40.4),
            (109.8, 40.5),
            (111.2, 40.1),
            (110.5, 37.5),
            (110.3, 34.7),
            (112.5, 34.85),
            (113.5, 34.95),
        ],
        [
            (113.95, 35.08),
            (114.3, 35.36),
            (114.72, 35.6),
            (114.98, 35.95),
            (115.12, 36.4),
            (115.5, 36.85),
            (116.05, 37.22),
            (116.45, 37.66),
            (116.72, 38.05),
            (117.15, 38.38),
            (117.75, 38.62),
        ],
    ),
    (
        '江水',
        3,
        [
            (102.9, 27.2),
            (104.6, 28.75),
            (106.6, 29.6),
            (108.4, 30.8),
            (110.4, 31.0),
            (111.3, 30.7),
            (112.2, 30.3),
            (113.1, 29.45),
            (114.3, 30.6),
            (116.0, 29.75),
            (117.0, 30.5),
            (118.4, 31.4),
            (118.8, 32.1),
            (119.4, 32.2),
        ],
        [(119.9, 32.12), (120.25, 31.93), (120.75, 31.9), (121.1, 31.72), (121.6, 31.6)],
    ),
    ('汉水', 2, [(106.6, 33.1), (109.0, 32.7), (110.8, 32.8), (112.1, 32.05), (112.6, 31.2), (114.25, 30.57)], []),
    (
        '淮水',
        2,
        [(113.5, 32.4), (115.0, 32.4), (117.4, 32.95)],
        [(118.1, 33.05), (118.6, 33.2), (119.05, 33.52), (119.6, 33.78), (120.05, 34.08), (120.4, 34.2)],
    ),
    ('渭水', 2, [(104.2, 35.0), (105.9, 34.6), (107.2, 34.35), (108.9, 34.4), (110.25, 34.6)], []),
    ('汾水', 2, [(112.1, 38.7), (112.5, 37.8), (111.7, 36.5), (111.2, 35.6), (110.5, 35.4)], []),
    ('泾水', 1, [(107.0, 35.5), (108.3, 34.9), (109.0, 34.45)], []),
    ('洛水', 1, [(110.2, 34.1), (112.0, 34.5), (113.0, 34.85)], []),
    ('北洛', 1, [(108.2, 36.9), (109.4, 35.8), (110.15, 34.65)], []),
    ('湘水', 1, [(111.6, 26.6), (112.9, 28.2), (112.9, 28.9)], []),
    ('赣水', 1, [(115.0, 26.8), (115.9, 28.6), (116.1, 29.6)], []),
    ('颍水', 1, [(113.3, 34.3), (115.0, 33.4), (116.4, 32.6)], []),
    ('岷江', 1, [(103.6, 31.6), (103.8, 30.0), (104.6, 28.8)], []),
    ('嘉陵', 1, [(106.0, 33.6), (106.1, 31.0), (106.5, 29.6)], []),
    ('沁水', 1, [(112.3, 36.6), (112.9, 35.2), (113.4, 35.0)], []),
    ('桑干', 1, [(112.9, 39.4), (115.3, 40.2), (116.8, 39.4)], [(117.2, 39.15), (117.7, 38.95)]),
    ('辽水', 1, [(123.6, 42.4), (122.6, 41.2), (122.1, 40.85)], []),
    ('滹沱', 1, [(113.0, 38.9), (114.3, 38.2), (115.6, 38.2)], []),
    ('沅水', 1, [(109.8, 27.2), (110.6, 28.4), (112.0, 28.9)], []),
]


def route(lines):
    import heapq

    pts, adj, grid = [], [], {}
    for l in lines:
        for i, p in enumerate(l):
            pts.append(p)
            adj.append([])
            if i:
                adj[-1].append(len(pts) - 2)
                adj[-2].append(len(pts) - 1)
    g = 0.05
    for i, p in enumerate(pts):
        grid.setdefault((int(p[0] / g), int(p[1] / g)), []).append(i)
    dist = lambda a, b: (((a[0] - b[0]) * 0.82) ** 2 + (a[1] - b[1]) ** 2) ** 0.5

    def near(p):
        return min(range(len(pts)), key=lambda i: dist(pts[i], p))

    def path(a, b):
        q, seen = [(0, a, -1)], {}
        while q:
            c, i, f = heapq.heappop(q)
            if i in seen:
                continue
            seen[i] = f
            if i == b:
                break
            for j in adj[i]:
                if j not in seen:
                    heapq.heappush(q, (c + dist(pts[i], pts[j]), j, i))
            cx, cy = int(pts[i][0] / g), int(pts[i][1] / g)
            for dx in (-1, 0, 1):
                for dy in (-1, 0, 1):
                    for j in grid.get((cx + dx, cy + dy), []):
                        if j not in seen:
                            heapq.heappush(q, (c + 5 * dist(pts[i], pts[j]) + 0.01, j, i))
        out, i = [], b
        while i != -1 and i in seen:
            out.append(pts[i])
            i = seen[i]
        return out[::-1]

    res = []
    for name, w, way, tail in NAMED:
        ids = [near(p) for p in way]
        p = []
        for a, b in zip(ids, ids[1:]):
            p += path(a, b)[1 if p else 0 :]
        res.append(dict(name=name, w=w, p=simplify(p + tail, 0.012)))
    return res


LAKES = {'云梦泽': (113.0, 29.2), '彭蠡': (116.3, 29.1), '震泽': (120.2, 31.2)}

if __name__ == '__main__':
    sh = shore()
    lines = [l for l in (r['p'] for r in rivers())]
    coast = sorted((s['p'] for s in sh if s['level'] == 1 and len(s['p']) > 7), key=len, reverse=True)
    lakes = []
    for name, c in LAKES.items():
        c2 = [
            s['p']
            for s in sh
            if s['level'] == 2
            and len(s['p']) > 12
            and abs(sum(q[0] for q in s['p']) / len(s['p']) - c[0]) < 0.5
            and abs(sum(q[1] for q in s['p']) / len(s['p']) - c[1]) < 0.4
        ]
        if c2:
            lakes.append(dict(name=name, p=max(c2, key=len)))
    g = dict(coast=coast, lakes=lakes, rivers=route(lines))
    print(
        len(coast),
        [len(c) for c in coast[:6]],
        [(c[0], c[-1]) for c in coast[:3]],
        [(l['name'], len(l['p'])) for l in lakes],
        [(r['name'], len(r['p'])) for r in g['rivers']],
    )
    json.dump(
        g,
        open(os.path.join(os.path.dirname(os.path.abspath(__file__)), 'geo.json'), 'w'),
        separators=(',', ':'),
        ensure_ascii=False,
    )
