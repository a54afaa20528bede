#!/usr/bin/env python3
"""Writes the era files, Config/dm02/Times* and Config/Extend/HistoryEvents*, from the tables in world/.

  build_world.py              the places and roads are those of art/map
  build_world.py FOLDER       those of its cities.tsv and roads.tsv
  build_world.py --check      write nothing, and name the files that are not what the tables give

Run check_world.py afterwards.  Python's standard library only, and the program (see program.py).
"""
import itertools, math, os, re, sys, zlib, xml.etree.ElementTree as ET
from xml.sax.saxutils import escape, quoteattr
from program import event_kinds, least_experience

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
CHECK = sys.argv[1:] == ['--check']
MAP = sys.argv[1] if len(sys.argv) > 1 and not CHECK else os.path.join(ROOT, 'art/map')
PERIODS = [
    (int(r.get('From')), int(r.get('To')))
    for r in ET.parse(os.path.join(ROOT, 'Config/Extend/TimesYear.xml')).getroot()
]
RATE = {'pass': 1, 'town': 3, 'city': 4, 'capital': 5, 'lair': 1, 'gate': 1}
SHAPE = {'lair': 'Lair', 'gate': 'Gate'}  # the others are drawn by their land and population


def tsv(path):
    rows = [l.rstrip('\n').split('\t') for l in open(path, encoding='utf-8') if l.strip()]
    if rows[0][0].startswith('# name'):
        rows[0][0] = 'name'  # the map's tables have their heads in a comment
    rows = [r for r in rows if r[0][0] != '#']
    return [dict(zip(rows[0], r)) for r in rows[1:]]


def world(name):
    return tsv(os.path.join(ROOT, 'world', name + '.tsv'))


outdated = []


def write(path, text):
    file = os.path.join(ROOT, 'Config', path + '.xml')
    if CHECK:
        if not os.path.exists(file) or open(file, 'rb').read() != text.encode():
            outdated.append(f'Config/{path}.xml')
        return
    with open(file, 'w', encoding='utf-8', newline='\n') as f:
        f.write(text)


HEAD = '<?xml version="1.0" encoding="utf-8"?>\n'


def records(path, rows):
    write(
        path,
        HEAD
        + '<root>\n'
        + ''.join('  <RECORD ' + ' '.join(f'{k}={quoteattr(str(v))}' for k, v in r.items()) + '/>\n' for r in rows)
        + '</root>\n',
    )


# ---- people ------------------------------------------------------------------------------------------------
def grades(table, column, levels):
    """id -> the level from which a general commands the skill."""
    return {
        r.get('Sequence'): levels[int(r.get(column)) - 1]
        for r in ET.parse(os.path.join(ROOT, 'Config/dm02', table + '.xml')).getroot()
    }


MAGIC = grades('Magic', 'Level', (1, 8, 15, 25, 35))
# Whoever isn't told casts the last magic that he can pay for. These do nothing while his ranks are full, so they come first.
CALL_MEN = {
    r.get('Sequence')
    for r in ET.parse(os.path.join(ROOT, 'Config/dm02/Magic.xml')).getroot()
    if r.get('TITLE') in ('Magic509', 'Magic524')
}
WISE = grades('Wise', 'WiseLevel', (1, 10, 20))


def experience(level, name):
    """Somewhere on the way from this level to the next, at another place for each man."""
    way = zlib.crc32(name.encode()) % 70 / 100
    least = least_experience(level)
    return least + 1 + int(way * (least_experience(level + 1) - least))


ITEMS = [r.attrib for r in ET.parse(os.path.join(ROOT, 'Config/dm02/Item.xml')).getroot()]


def fit(item, level):
    """An ordinary item above his level gives way to the next plainer one of its kind."""
    i = next((i for i, r in enumerate(ITEMS) if r['Name'] == item), None)
    while i is not None and ITEMS[i].get('Attrib') != 'ONLYONE' and int(ITEMS[i]['Level']) > level:
        i -= 1
    return ITEMS[i]['Name'] if i is not None else item


PORTRAITS = {
    r['source']: r['path'].removeprefix('Shape/')
    for r in tsv(os.path.join(ROOT, 'pictures.tsv'))
    if r['kind'] == 'portrait'
}


def face(name):
    return PORTRAITS.get(name) or sys.exit(f'{name} has no portrait in pictures.tsv')


def in_play(fame):
    """Strength as the game has it: a quarter as far apart as fame, so that men count beside their general."""
    return 46 + int(fame) // 4


FIT = 51  # with less health than this, no king calls a man to his borders


def health(items):
    """He begins with what his arms add to it; his levels add the rest."""
    return FIT - sum(int(r['MaxHP'] or 0) for r in ITEMS if r['Name'] in items)


def general(p, here, present, princes):
    """princes: who doesn't reign yet, and what he is called until he does."""
    free, level = here['from'], int(here['level']) * 3 // 2
    items = {kind: fit(p[kind], level) for kind in ('Weapon', 'Horse', 'Thing')}
    since = -9999 if free in ('', '野') else int(free)

    def pairs(ids, levels, last_resort=()):
        ids = sorted(ids.split(), key=lambda i: (i not in last_resort, levels[i]))
        basic = min(ids, key=lambda i: (i in last_resort, levels[i]))  # is always commanded
        return [f'{1 if i == basic else levels[i]},{i}' for i in ids]

    def plans(ids):
        """The first is in use until he is told otherwise: the best that he commands, as rivals choose theirs."""
        rank = {pair: tuple(map(int, pair.split(','))) for pair in pairs(ids, WISE)}
        best = max((pair for pair in rank if rank[pair][0] <= level), key=rank.get)
        return sorted(rank, key=lambda pair: pair != best)

    return {
        'NAME': princes.get(p['name'], p['name']),
        'FACE': face(p['name']),
        'STR': in_play(p['STR']),
        'INT': p['INT'],
        'BaseHP': health(items.values()),
        'BaseMP': round(33 + 75 * (int(p['INT']) / 100) ** 3),
        'Loyal': 60 + 4 * int(p['CONSTANCY']),
        'Spirit': p['Spirit'],
        'POS': ' '.join(here['city'] if to >= since else '未' for _, to in PERIODS),
        'BaseEXP': experience(level, p['name']),
        'CITY': '' if free else here['city'],
        'Status': '野' if free == '野' else '未' if free else '登',
        **items,
        'BattleArray': ' '.join(p['BattleArray']),
        'UseBattleArray': p['BattleArray'][0],
        'Force': ' '.join(p['Force']),
        'UseForce': p['Force'][0],
        'LoyalKing': princes.get(here['king'], here['king']),
        'BLOOD': princes.get(p['BLOOD'], p['BLOOD']) if p['BLOOD'] in present else '',
        'CONSTANCY': p['CONSTANCY'],
        'TYPE': p['TYPE'],
        'FLAGS': 0,
        'SKILL': ','.join(pairs(p['SKILL'], MAGIC, CALL_MEN)),
        'WISESKILL': ','.join(plans(p['WISESKILL'])),
        'Description': p['Description'],
        **({'ThroneName': p['name']} if p['name'] in princes else retired.get(p['name'], {})),
    }


# ---- places and roads --------------------------------------------------------------------------------------
UNIT = 2  # pixels of the map picture per map unit


def city(c, place, garrison):
    """The ruler commands where he stands, else the strongest; the wisest of the others advises."""
    lead = max(garrison, key=lambda g: (g['NAME'] == c['king'], int(g['STR'])), default={'NAME': ''})
    wise = max([g for g in garrison if g is not lead], key=lambda g: int(g['INT']), default=lead)
    spot = f'{int(place["x"]) // UNIT},{int(place["y"]) // UNIT}'
    return {
        'NAME': c['name'],
        'KING': c['king'],
        'MAJOR': lead['NAME'],
        'WISE': wise['NAME'],
        'POPULATION': int(c['population']) * 1000,
        'DEFENSE': int(c['defence']) * 1000,
        'MONEY': int(c['money']) * 100,
        'POS': spot,
        'FLAGPOS': spot,
        'RATE': RATE[place['kind']],
        'FLAGS': 0,
        **({'SHAPE': shape} if (shape := SHAPE.get(place['kind'], place.get('land'))) else {}),
    }


def road(line):
    """A point about every 20 units, because the game takes the route with the fewest points for the shortest."""
    start, end, length, curve = line
    p = [tuple(float(v) / UNIT for v in q.split(',')) for q in curve.split()]
    p = [p[0], *p, p[-1]]
    fine = []
    for a, b, c, d in zip(p, p[1:], p[2:], p[3:]):  # Catmull-Rom through the artist's points
        for i in range(20):
            t = i / 20
            fine.append(
                tuple(
                    0.5 * (2 * B + (C - A) * t + (2 * A - 5 * B + 4 * C - D) * t * t + (3 * B - A - 3 * C + D) * t**3)
                    for A, B, C, D in zip(a, b, c, d)
                )
            )
    fine.append(p[-1])
    total = sum(map(math.dist, fine, fine[1:]))
    step, walked, points = total / max(2, round(total / 20)), 0, []
    for a, b in zip(fine, fine[1:]):
        walked += math.dist(a, b)
        if walked >= step * (len(points) + 1) and walked < total - step / 2:
            points.append(b)
    return {
        'Start': start,
        'End': end,
        'Length': int(length) // UNIT,
        'Point': ' '.join(f'{x:.0f},{y:.0f}' for x, y in points),
    }


# ---- events ------------------------------------------------------------------------------------------------
KINDS = {k.name: k for k in event_kinds()}


def entry(line, princes):
    kind, text = line.split(' ', 1)
    given = {m[0]: (m[1], m[2].strip().replace('\\n', '\n')) for m in re.findall(r'(\w+)(=|>=|<=)(.*?)(?= \w+[<>]?=|$)', text)}
    cells = ''
    for cell, what in KINDS[kind].cells.items():
        op, value = given.pop(cell, ('', ''))
        if what == 'yes-no':
            kindOf, value = {'': 0, 'True': 1, 'False': 2}[value], None
        elif what == 'number':
            kindOf, value = {'': 0, '=': 1, '>=': 2, '<=': 3}[op], value or 0
        else:
            kindOf, value = 1 if op else 0, princes.get(value, value) if what in ('king', 'general') else value
        cells += (
            f'        <{cell} Type="{kindOf}"' + ('' if value is None else f' Value={quoteattr(str(value))}') + '/>\n'
        )
    if given:
        sys.exit(f'{line}: {kind} has no ' + ', '.join(given))
    number, element = KINDS[kind].number, KINDS[kind].element
    return f'    <ListCondition Type="{number}">\n      <{element}>\n{cells}      </{element}>\n    </ListCondition>\n'


def versions(block):
    """"Each A=1,2 B=3,4" makes two events of one, in which {A} and {B} are 1 and 3, and 2 and 4."""
    each = re.search(r'^Each (.*)\n', block, re.M)
    if not each:
        return [block]
    words = {word: values.split(',') for word, values in (given.split('=') for given in each[1].split())}
    block = block.replace(each[0], '')
    return [
        re.sub(r'{(\w+)}', lambda name: words[name[1]][i], block) for i in range(len(next(iter(words.values()))))
    ]


def events(path, princes):
    text = re.sub(r'^#.*\n', '', open(path, encoding='utf-8').read(), flags=re.M)
    out = ''
    for block in itertools.chain(*map(versions, re.split(r'^== ', text, flags=re.M)[1:])):
        head, story, *lines = [l for l in block.split('\n') if l]
        name, picture = head.split(' | ')
        if any(l.startswith('King ') and ' Active=' not in l for l in lines):
            # On the map it would take a fallen king's name from the event that tells of his end.
            if not lines[0].startswith('HistoryTime '):
                lines.insert(0, 'HistoryTime')
            lines[0] += ' MonthNum=0'
        out += (
            f'  <HistoryEvents IsSystem="True" IsRepeat="False" IsHappen="False" Name={quoteattr(name)}'
            f' Descript={quoteattr(story)} Picture={quoteattr(picture)}>\n'
            + ''.join(entry(l, princes) for l in lines)
            + '  </HistoryEvents>\n'
        )
    return '<GameRecord>\n' + out + '</GameRecord>\n'


# ---- the eras ----------------------------------------------------------------------------------------------
people = {p['name']: p for p in world('people')}
formerly = {p['name']: p['prince'] for p in world('princes') if p['prince']}
retired = {p['name']: {'ThroneName': p['retired']} for p in world('princes') if p.get('retired')}
eras = world('eras')
for era in eras + world('challenges'):
    folder = os.path.join(MAP, era.get('map', ''))
    places = {p['name']: p for p in tsv(os.path.join(folder, 'cities.tsv'))}
    roads = [
        l.rstrip('\n').split('\t')
        for l in open(os.path.join(folder, 'roads.tsv'), encoding='utf-8')
        if l.strip() and l[0] != '#'
    ]
    n, name = era['era'], f'dm02/Times{era["era"]}'
    stand = world('people' + n)
    kings = [f.split('=') for f in era['forces'].split()]
    present = {h['name'] for h in stand}
    princes = {name: prince for name, prince in formerly.items() if name in present - {k for k, _ in kings}}
    generals = [general(people[h['name']], h, present, princes) for h in stand]
    cities = [city(c, places[c['name']], [g for g in generals if g['CITY'] == c['name']]) for c in world('cities' + n)]
    records(name + '_King', [{'NAME': k, 'FLAGNUM': flag, 'SELECT': 1, 'Type': 4} for k, flag in kings])
    records(name + '_City', cities)
    records(name + '_General', generals)
    records(
        name + '_Path', map(road, sorted(roads, key=lambda r: int(r[2])))
    )  # of two chains of as many roads the first found is taken
    write(
        name + '_System',
        HEAD + f'<root>\n  <TIME>{escape(era["title"])}</TIME>\n  <YEAR>{era["year"]}</YEAR>\n  '
        f'<TotalKing>{len(kings)}</TotalKing>\n'
        f'  <TotalGeneral>{len(generals)}</TotalGeneral>\n  <TotalCity>{len(cities)}</TotalCity>\n</root>\n',
    )
    write('Extend/HistoryEvents' + n, events(os.path.join(ROOT, 'world', f'events{n}.txt'), princes))
write(
    'dm02/Dunmar_System',
    HEAD + f'<root>\n  <TotalTimes>{len(eras)}</TotalTimes>\n  <TotalGeneralType/>\n  <TotalThings/>\n  '
    '<FontDirectory/>\n  <DefaultFont/>\n  <TotalForce/>\n'
    + ''.join(
        f'  <Times{int(e["era"]):02}>Times{e["era"]}.INI, {escape(e["title"])}</Times{int(e["era"]):02}>\n'
        for e in eras
    )
    + '</root>\n',
)
if outdated:
    sys.exit('\n'.join(outdated) + '\nnot what the tables in world/ give: run content/tools/build_world.py')
