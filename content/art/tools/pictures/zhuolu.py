"""The challenge's small map, in the manner of the large one."""
import math
from types import SimpleNamespace

from common import FONTS, Chance, brush, publish, smooth, svg, text
from geography import road_points, road_table
from world_map import definitions, grove, is_behind, is_crowded, is_near, peak

W, H = 2048, 1536
PLACES = {
    name: SimpleNamespace(name=name, x=x, y=y, kind=kind)
    for name, x, y, kind in [
        ('有熊', 400, 1230, 'city'),
        ('阪泉', 560, 850, 'town'),
        ('冀州', 1020, 860, 'city'),
        ('大泽', 1400, 1060, 'town'),
        ('凶黎谷', 1230, 520, 'pass'),
        ('九黎', 1560, 340, 'capital'),
    ]
}
ROADS = [('有熊', '阪泉'), ('阪泉', '冀州'), ('冀州', '大泽'), ('冀州', '凶黎谷'), ('凶黎谷', '九黎')]
RANGES = [
    [(40, 420), (330, 480), (700, 330), (1080, 420)],
    [(1360, 620), (1700, 560), (2010, 660)],
    [(980, 170), (1400, 120), (1990, 190)],
    [(110, 700), (170, 1000), (70, 1330)],
    [(760, 1440), (1120, 1380)],
    [(1820, 330), (1980, 440)],
    [(90, 150), (560, 130)],
]
# fmt: off
RIVER = [
    (760, 470), (800, 610), (770, 720), (860, 830), (900, 980),
    (1010, 1090), (1130, 1120), (1260, 1210), (1420, 1230), (1560, 1210),
]
LAKE = [
    (1500, 1200), (1560, 1100), (1660, 1060), (1740, 950), (1880, 930), (1970, 1020),
    (1940, 1160), (1980, 1280), (1850, 1380), (1700, 1330), (1570, 1320),
]
# fmt: on
FOG = [(1500, 420, 620, 300), (1080, 640, 520, 190), (480, 560, 380, 150), (1500, 900, 420, 140)]
LINES = [road_points(*road, places=PLACES) for road in ROADS] + [RIVER]


def is_taken(x, y, height):
    return (
        any(abs(c.x - x) < 60 + height * 0.5 and -70 < y - c.y < 60 + height for c in PLACES.values())
        or math.hypot(x - 1740, y - 1170) < 290
        or any(is_near(x, y - height * 0.3, line, 16 + height * 0.4) for line in LINES)
    )


def mountains(chance):
    peaks = []
    for line in RANGES:
        for _ in range(26 * (len(line) - 1)):
            t = chance() * (len(line) - 1)
            (ax, ay), (bx, by) = line[int(t) : int(t) + 2]
            height = chance.between(70, 150)
            x = ax + (bx - ax) * (t % 1) + chance.between(-50, 50)
            y = ay + (by - ay) * (t % 1) + chance.between(-50, 50)
            if not is_taken(x, y, height) and not is_crowded(x, y, height, peaks):
                peaks.append((x, y, height))
    return peaks


def trees(chance, peaks):
    drawn = ''
    for _ in range(170):
        x, y, size = chance() * W, chance() * H, chance.between(0.8, 1.25)
        if not is_taken(x, y, 22) and not is_behind(x, y, peaks):
            drawn += grove(x, y, size)
    return drawn


def world():
    chance = Chance(2699)
    peaks = mountains(chance)
    woods = trees(chance, peaks)
    drawn = '\n'.join(peak(*place, chance) for place in sorted(peaks, key=lambda p: p[1]))
    river, lake = brush(RIVER, lambda t: 5 + 17 * t), smooth(LAKE, True)
    fog = ''.join(f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="url(#fog)"/>' for x, y, rx, ry in FOG)
    pale = {'font': FONTS.title, 'anchor': 'middle', 'more': ' font-weight="bold" fill-opacity=".6"'}
    names = text('涿 鹿 之 野', 830, 1190, 64, '#6A5442', **pale) + text('瀚 海', 1770, 1190, 56, '#35606A', **pale)
    body = f"""<title>The plain of Zhuolu</title>{definitions()}
<radialGradient id="fog"><stop offset="0" stop-color="#F3F1EA" stop-opacity=".62"/>\
<stop offset="1" stop-color="#F3F1EA" stop-opacity="0"/></radialGradient>
<rect width="{W}" height="{H}" fill="#DAD2B4"/>
<ellipse cx="420" cy="1200" rx="800" ry="560" fill="url(#t1)"/>\
<ellipse cx="1640" cy="1140" rx="700" ry="520" fill="url(#t3)"/>\
<ellipse cx="1560" cy="300" rx="900" ry="480" fill="url(#t4)"/>
<g stroke="#3C6068" stroke-width="4" stroke-linejoin="round"><path d="{river}"/><path d="{lake}"/></g>\
<g fill="#8FB9B8"><path d="{river}"/><path d="{lake}"/></g>
<path d="{woods}" fill="#56764F" fill-opacity=".42"/>
{drawn}
{fog}
{names}
<rect width="{W}" height="{H}" filter="url(#stain)" opacity=".45"/>\
<rect width="{W}" height="{H}" filter="url(#silk)" opacity=".5"/>"""
    return svg(W, H, body)


def place_table():
    return '# name\tx\ty\tkind\n' + ''.join(f'{p.name}\t{p.x}\t{p.y}\t{p.kind}\n' for p in PLACES.values())


publish('art/map/zhuolu/world.svg', world)
publish('art/map/zhuolu/cities.tsv', place_table)
publish('art/map/zhuolu/roads.tsv', lambda: road_table(ROADS, PLACES))
