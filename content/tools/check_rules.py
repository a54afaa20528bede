#!/usr/bin/env python3
"""Proves that the rule tables are whole, hang together and keep the ranges that the game's formulas need.

  check_rules.py              check every table of Config/ and Scripts/Excel/ that build_world.py does not write

It names file, row and fault, and looks figures and sounds up in art and audio.  What a magic or a skill does, the
tests of battles hold; whether a picture can be drawn, the build.  Python's standard library only, and the program (see
program.py).  Exit code 1 when something is wrong.
"""
import collections, functools, glob, itertools, os, re, sys
from check_world import (
    COLUMNS,
    ERA,
    ROOT,
    Battle,
    Force,
    Global,
    Item,
    Magic,
    Wise,
    found,
    known,
    missing,
    number,
    read,
    report,
    rows,
    shape,
    table,
    whole,
    wrong,
)

sys.path.append(os.path.join(ROOT, 'art/tools/figures'))
import figtool


def words(text):
    """The words of each line."""
    return [line.split() for line in text.strip().splitlines()]


# Columns that name a sound, or a tune by its number.
SOUNDS = words(
    '''
dm02/Magic Sound
dm02/Terrain SoundTrack
Extend/GeneralSpeech Speech
Extend/GeneralType RushSound YieldSound VictorySound DeathSound
Extend/MusicInfo ID'''
)
# The least and the most of a column.
RANGES = {
    path: [(column, int(low), int(high)) for column, low, high in (r.split('-') for r in ranges)]
    for path, *ranges in words(
        '''
dm02/Magic MP-0-99 ATTACK-0-200 Level-1-5 Frame-1-99 Speed-1-99
dm02/Wise WiseLevel-1-3
dm02/Item Level-1-150 SearchType-1-6 Rate-0-100 Speed-0-8 Sort-1-999
Extend/GeneralPromotion City-0-67 Level-0-150 Strength-0-150 Intellect-0-150
Extend/GeneralLevelUp HP-0-30 MP-0-30 Strength-0-10 Intellect-0-10
Extend/MagicExtend Attack-1-99 Attrib-0-5 Direction-0-2 Format-0-1 Scale-1-99
Extend/AssaultCG FullScreen-0-1 Position-0-2 Frame-0-1
Extend/EnchantMaterials Add-1-9 Min-0-100 Chance-0-100
Extend/ItemPrice Price-1-99999'''
    )
}
# Numbered texts that the game asks for; those in braces take a {0} and a {1}.
TEXTS = '''3 4 5 6 8 9 43 44 57 58 59 63 64 73 94 142 143 144 150 152 153 168 169 170 173 174 175
178 182 183 184 185 186 187 188 191 192 193 194 199
{205} {206} {207} {208} {209} 210 211 212 213 215 216 217 218 221 222 223 224 225 226
231 232 233 234 235 239 241 242 245 248 249 251'''.split()


def items(row, tag):
    return [''.join(i.text) for i in row.rows if i.tag == tag]


def values(row, column):
    return row.attrib[column].split(',') if column in row.attrib else items(row, column)


def lines(path):
    return [
        l.rstrip('\n').split('\t')
        for l in open(os.path.join(ROOT, path), encoding='utf-8')
        if l.strip() and l[0] != '#'
    ]


# ---- what may be named -------------------------------------------------------------------------------------
Prices, Clips = (
    table('Extend/ItemPrice'),
    table('Extend/MagicExtendAnimConfig'),
)
Pictures = {p: (kind, source) for p, kind, source, *_ in lines('pictures.tsv')[1:]}
Upper = {p.upper() for p in Pictures}
Eras = sorted(
    int(re.search(r'(\d+)_King', os.path.basename(f))[1])
    for f in glob.glob(os.path.join(ROOT, 'Config/dm02/Times*_King.xml'))
)
People = {n: g for i in Eras for n, g in table(f'dm02/Times{i}_General').items()}
Sounds = {
    n.replace('_', '-')
    for n in re.findall(r'^fx_(\w+)\(\)', open(os.path.join(ROOT, 'audio/effects.sh'), encoding='utf-8').read(), re.M)
}
Scores = {os.path.basename(f)[:-4] for f in glob.glob(os.path.join(ROOT, 'audio/music/*.abc'))}
Sounds |= Scores | {str(int(s)) for s in Scores if s.isdigit()}


def path_of(name):
    """Of a table as the workshop calls it."""
    return next((p for p in COLUMNS if p.split('/')[1] in (name, 'Data' + name)), None)


@functools.cache
def rows_of(name):
    """By what names them: their keys, or the column after a dot. People and places are those of all eras."""
    name, _, column = name.partition('.')
    if name in ('General', 'City'):
        return {n: r for i in Eras for n, r in table(f'dm02/Times{i}_{name}').items()}
    named = table(path_of(name))
    return {r.attrib[column]: r for r in named.values()} if column else named


# ---- tables, references, texts -----------------------------------------------------------------------------
def tables():
    for path in [p for p in COLUMNS if p not in ERA] + ['dm02/Message']:
        if not read(path):
            continue
        shape(path)
        for r in rows(path) if path in COLUMNS else []:
            for c, column in COLUMNS[path].items():
                if column.kind == 'number' and not r.attrib[c] and path != 'Extend/MagicEffects':
                    wrong(r, f'{c} has no number')
            for c, low, high in RANGES.get(path, []):
                if r.attrib[c] and not (whole(r.attrib[c]) and low <= number(r, c) <= high):
                    wrong(r, f'{c}={r.attrib[c]} lies outside {low} to {high}')


def links():
    """Whoever is named exists; 0 and nothing name nobody. Names that stand beside numbers for readers are theirs."""
    for path, columns in COLUMNS.items():
        for column, (_, names) in columns.items() if path not in ERA else ():
            for r in rows(path) if names else ():
                named = [v for v in values(r, column) if v not in ('', '0')]
                there = [rows_of(names)[v].attrib for v in named if known(r, v, rows_of(names), 'in ' + names)]
                right = [a.get('NAME', a.get('Name')) for a in there]
                if column + 'Name' in columns and [v for v in values(r, column + 'Name') if v] != right:
                    wrong(r, f'{column}Name must read ' + ' '.join(right))
    for path, *columns in SOUNDS:
        for r in rows(path):
            for column in columns:
                known(r, r.attrib[column], Sounds, 'a sound of audio', optional=True)
    for name in ('GeneralHiddenAttributes', 'ObjectHiddenAttributes'):
        for r in rows('Extend/' + name):
            if len(items(r, 'Chance')) != len(items(r, 'Wise')):
                wrong(r, 'needs one Chance for each skill')


def texts():
    for t in TEXTS:
        row = rows_of('LanguageUIText').get(t.strip('{}'))
        if not row:
            found.append(('Config/Language/LanguageUIText.xml', 1, f'text {t.strip("{}")} is missing'))
            continue
        for language in ('CN', 'EN'):
            if sorted(re.findall(r'\{.*?\}', row.attrib[language])) != (['{0}', '{1}'] if t[0] == '{' else []):
                wrong(row, f'text {t.strip("{}")}: {language} has the wrong places for names')
            if not row.attrib[language]:
                wrong(row, f'text {t.strip("{}")} has no {language}')
    for column in ('Up', 'Down'):  # the quiz shows three second lines and accepts one
        seen = collections.Counter(r.attrib[column] for r in rows('Extend/LovePoem'))
        for r in rows('Extend/LovePoem'):
            if seen[r.attrib[column]] > 1:
                wrong(r, f'{column} "{r.attrib[column]}" stands twice')


def punctuation():
    """Sentences have Chinese marks. A list of names keeps its commas, also as an example between “ and ”."""
    letter = '[\u4e00-\u9fff」』》”）]'
    half = re.compile(f'{letter}[,:!?();]|[,:!?();]{letter}')
    for file in glob.glob(os.path.join(ROOT, 'Config/*/*.[xt][mx][lt]')) + glob.glob(
        os.path.join(ROOT, 'Scripts/*.lua')
    ):
        for n, line in enumerate(open(file, encoding='utf-8'), 1):
            line = re.sub('“.*?”|&#10;', '', line)
            texts = [line] if file.endswith('.txt') else re.findall('"[^"]*"|>[^<>]*<', line)
            for text in texts:
                if re.search('[，。！？；：]', text) and (mark := half.search(text)):
                    found.append(
                        (os.path.relpath(file, ROOT), n, f'"{mark[0]}": a half-width mark in a Chinese sentence')
                    )


# ---- pictures and figures ----------------------------------------------------------------------------------
def tokens(text):
    return [t for t in text.split(',') if t and t[0] not in '#@$!' and t != 'SCROVER']


def pictures():
    """Every picture that a table names is in pictures.tsv."""

    def need(r, path):
        if path.upper() not in Upper:
            wrong(r, f'the picture "{path}" is not in pictures.tsv')

    for path, column in (
        ('dm02/Magic', 'Icon'),
        ('dm02/Wise', 'Icon'),
        ('dm02/Item', 'Sprite'),
        ('Excel/DataForce', 'Icon'),
        ('Excel/DataForce', 'Sprite'),
        ('Excel/DataBattle', 'Icon'),
        ('Extend/AssaultCG', 'Shape'),
        ('Extend/GeneralNewFace', 'Face'),
        ('Extend/GeneralFace', 'Face'),
        ('Extend/TimesInfo', 'Scene'),
        ('Extend/EventsBG', 'Path'),
        *(('dm02/Terrain', c) for c in ('Floor', 'Foreground', 'Midground', 'Background')),
    ):
        for r in rows(path):
            for value in values(r, column):
                need(r, 'Shape/' + value)
    for r in rows('Excel/DataResourcePath'):
        need(r, r.attrib['Path'])
    for g in People.values():
        need(g, 'Shape/' + g.attrib['FACE'])
    for m in Magic.values():
        for i in range(number(m, 'Frame')):
            need(m, f'Shape{m.attrib["Directory"]}{i + 1}')
    for path in [
        p for p in COLUMNS if 'Things_' in p or p in ('Extend/MagicExtendAnimConfig', 'Extend/GeneralFaceAnim')
    ]:
        for r in rows(path):
            clips = [v for c, v in r.attrib.items() if v[:1] == '#']
            if not all(map(tokens, clips)) or not clips:
                wrong(r, 'an animation without pictures never ends')
            for t in {t for c in clips for t in tokens(c)}:
                need(r, 'Shape' + r.attrib['Directory'] + t)


@functools.cache
def figure(name):
    return figtool.Figure(os.path.join(ROOT, 'art/figures', name))


def bodies():
    def dressed(r, path, clips=(), prefix=''):
        _, file, skin = path.split('/') if path.count('/') == 2 else ('', '', '')
        name = {'weapons': 'weapons.fig', 'horses': 'horses.fig'}.get(file, file + '.fig')
        if not os.path.exists(os.path.join(ROOT, 'art/figures', name)) or prefix + skin not in figure(name).skins:
            return wrong(r, f'no figure "{path}"')
        for c in clips:
            if r.attrib[c] not in figure(name).clips:
                wrong(r, f'{c}: {path} has no clip "{r.attrib[c]}"')

    models = table('dm02/Things_General')
    for r in rows('Excel/DataForce'):
        dressed(r, r.attrib['Spine'], ('Idle', 'Run', 'Attack', 'Dead'))
    for r in rows('Extend/GeneralType'):
        dressed(r, r.attrib['Spine'], 'Idle Run AttackFront AttackBack Hit Spell SpellArrow Dead'.split())
        for side in ('Green', 'Red'):
            known(
                r,
                str(int(Global[f'GeneralType{side}Start']) + int(Global['GeneralTypeStep']) * (number(r, 'Type') - 1)),
                models,
                'in Things_General',
                who='body ' + r.attrib['Type'],
            )
    for r in rows('Extend/WeaponSpine'):
        dressed(r, r.attrib['Path'], prefix='weapon.')
    for r in rows('Extend/HorseSpine'):
        dressed(r, r.attrib['Path'], prefix='horse.')


# ---- battle ------------------------------------------------------------------------------------------------
CAST_BY_EFFECTS = {'25', '43', '78', '96', '102', '108'}  # magic/effects/Combinations.cpp
DEFAULT_SKILL = '11'  # of a general who has none


def magics():
    """Somebody can learn every magic, and none does more than another of its kind and costs no more."""
    for i in sorted({DEFAULT_SKILL, *CAST_BY_EFFECTS} - {*Magic}):
        found.append(('Config/dm02/Magic.xml', 1, f'magic {i} is missing; the game names it'))
    groups = table('Extend/MagicGroup')
    taught = (
        {s for g in People.values() for s in g.attrib['SKILL'].split(',')[1::2]}
        | {str(number(i, 'Skill') - 1000) for i in Item.values()}
        | {s for a in rows('Extend/AideGroup') for s in items(a, 'Skill')}
        | {s for g in groups.values() for s in items(g, 'Group')}
        | CAST_BY_EFFECTS
    )
    for i, m in Magic.items():
        if (i in groups) != (m.attrib['SCRIPT'] == 'MagicGroup'):
            wrong(m, 'MagicGroup rows and SCRIPT "MagicGroup" must agree')
        if i not in taught:
            wrong(m, 'nobody knows it and no book teaches it')
        if m.attrib['SCRIPT'] in ('101', '112') and m.attrib['ATTACK'] not in m.attrib['NOTE']:
            wrong(m, 'NOTE must name what it heals')
        for j, o in Magic.items():
            if m.attrib['SCRIPT'] == o.attrib['SCRIPT'] != 'MagicGroup' and i != j:
                gain = [
                    number(m, 'MP') - number(o, 'MP'),
                    number(m, 'Level') - number(o, 'Level'),
                    number(o, 'ATTACK') - number(m, 'ATTACK'),
                ]
                if min(gain) >= 0 < max(gain):
                    wrong(m, f'{o.attrib["NAME"]} does the same, costs no more and hits no less')
    for r in rows_of('MagicExtend').values():
        if r.attrib['Hit'] in Clips and '@' not in Clips[r.attrib['Hit']].attrib['Anim']:
            wrong(r, 'its Hit animation has no event, so it does nothing')
        if not re.fullmatch(r'(-?\d+,-?\d+(,-?\d+)?)?', r.attrib['Offset']):
            wrong(r, 'Offset is written "x,y"')


def skills():
    """Somebody can have every strategist skill."""
    taught = {s for g in People.values() for s in g.attrib['WISESKILL'].split(',')[1::2]} | {
        i.attrib['Skill'] for i in Item.values()
    }
    taught |= {
        s
        for t in ('GeneralHiddenAttributes', 'ObjectHiddenAttributes', 'GeneralPromotion')
        for r in rows('Extend/' + t)
        for s in items(r, 'Wise')
    }
    for i, r in Wise.items():
        if i not in taught:
            wrong(r, 'nobody has it and no book teaches it')


def troops():
    n = len(Force)
    if sorted(number(f, 'Index') for f in Force.values()) != [*range(1, n + 1)]:
        found.append(('Scripts/Excel/DataForce.lua', 1, 'Index must count from 1 without gaps'))
    for f in Force.values():
        if len(items(f, 'Force')) != n + 1:
            wrong(f, f'Force needs {n + 1} values, one for each kind and a spare one')
        if (f.attrib['IsArchers'] == 'True') != (number(f, 'ThrownWeaponID') > 0):
            wrong(f, 'archers, and only they, need a ThrownWeaponID')
        if not re.fullmatch(r'\d\.\d+', f.attrib['AttackSpeed']):
            wrong(f, 'AttackSpeed is written in seconds, as 1.8')
    ids = sorted(number(b, 'ID') for b in Battle.values())
    if ids != [1 << i for i in range(len(ids))]:
        found.append(('Scripts/Excel/DataBattle.lua', 1, 'the IDs must be 1, 2, 4, 8 and so on'))
    for b in Battle.values():
        if len(items(b, 'Battle')) != len(ids):
            wrong(b, f'Battle needs {len(ids)} values')
    names = [r.attrib['ShortName'] for r in rows('Excel/DataGeneralShortName')]
    for r in rows('Excel/DataGeneralShortName'):
        if names.count(r.attrib['ShortName']) > 1:
            wrong(r, 'the same ShortName stands twice')


# ---- goods -------------------------------------------------------------------------------------------------
GAINS = 'STR INT MaxHP MaxMP Speed HP MP Spirit Loyal Tire'.split()
TOKEN = '通天令牌'  # opens the challenge, and is only won


def goods():
    """Each item is what its kind asks for."""
    first, sort = {}, collections.Counter((i.attrib['TYPE'], i.attrib['Sort']) for i in Item.values())
    spine = {'WEAPON': table('Extend/WeaponSpine'), 'HORSE': table('Extend/HorseSpine')}
    for n, i in Item.items():
        kind, unique, skill = i.attrib['TYPE'][6:], i.attrib['Attrib'] == 'ONLYONE', number(i, 'Skill')
        if not known(i, kind, ('WEAPON', 'HORSE', 'THING', 'MISC'), 'a TYPE after JEWEL_'):
            continue
        if first.setdefault(kind, i) is i and (unique or number(i, 'Level') > 1 or skill):
            wrong(i, 'the first of a kind replaces what an enchanting destroys, so it must be plain and of level 1')
        if kind in spine:
            known(i, n, spine[kind], f'in {kind.title()}Spine')
            known(i, i.attrib['WeaponObject'], table(f'dm02/Things_{kind.title()}'), f'in Things_{kind.title()}')
        if (kind == 'HORSE') != (number(i, 'Speed') > 0):
            wrong(i, 'horses, and only they, have a Speed')
        if kind != 'MISC' and any(
            number(i, c) for c in ('HP', 'MP', 'Spirit', 'Loyal', 'Tire', 'Force', 'Battle', 'Skill')
        ):
            wrong(i, 'what is worn cannot be eaten or read')
        if skill:
            book(i, skill)
        if not i.attrib['Description']:
            wrong(i, 'has no description')
        if unique == (n in Prices) and n != TOKEN:
            wrong(i, 'unique items have no price, all others have one')
        if sort[i.attrib['TYPE'], i.attrib['Sort']] > 1:
            wrong(i, f'Sort {i.attrib["Sort"]} stands twice')


def book(item, skill):
    """It is called after what it teaches."""
    if skill < 1000:
        key, of, what, ending = str(skill), Wise, 'a strategist skill', '策'
    else:
        key, of, what, ending = str(skill - 1000), Magic, 'a magic', '简'
    if known(item, key, of, what):
        name = of[key].attrib['NAME']
        if item.attrib['Name'] != name + ending:
            wrong(item, f'teaches {name}: its name must say so')


def bargains():
    """Nothing is better in everything than another of its kind, and no dearer."""
    extras = {
        n: {
            (t, x)
            for t in ('ObjectHiddenAttributes', 'ObjectMagicExtend')
            for x in items(table('Extend/' + t).get(n, i), 'Wise') + items(table('Extend/' + t).get(n, i), 'Magic')
        }
        for n, i in Item.items()
    }

    def cost(i):
        return number(Prices[i.attrib['Name']], 'Price') if i.attrib['Name'] in Prices else 0

    alike = collections.defaultdict(list)
    for n, i in Item.items():
        if n != TOKEN and not any(number(i, c) for c in ('Skill', 'Force', 'Battle')):
            alike[i.attrib['TYPE'], i.attrib['Attrib']].append(i)
    for a, b in (pair for kind in alike.values() for pair in itertools.permutations(kind, 2)):
        more = [number(a, c) - number(b, c) for c in GAINS]
        more.append(len(extras[a.attrib['Name']]) - len(extras[b.attrib['Name']]))
        if min(more) >= 0 < max(more) and cost(a) <= cost(b) and number(a, 'Level') <= number(b, 'Level'):
            wrong(b, f'{a.attrib["Name"]} is better in everything and no dearer')


def rewards():
    """Champions win what nobody sells, and every title can be reached."""
    for r in rows('Extend/TournamentAward'):
        if Item.get(r.attrib['Name']) and Item[r.attrib['Name']].attrib['Attrib'] != 'ONLYONE':
            wrong(r, 'a champion gets unique things')
    above = []
    for r in rows('Extend/GeneralPromotion'):  # a ruler takes the first title that he reaches
        needs = [number(r, c) for c in ('Level', 'Strength', 'Intellect')]
        for other, title in above:
            if all(x <= y for x, y in zip(other, needs)):
                wrong(r, f'nobody takes it: {title} stands above and asks no more', r.attrib['Title'])
        above.append((needs, r.attrib['Title']))


# ---- the table editor --------------------------------------------------------------------------------------
def editor():
    """Every column that the editor offers exists, and its choices fit what stands there."""
    described = collections.defaultdict(dict)
    for r in rows('Extend/ConfigPropertyDescription'):
        config, name, kind = r.attrib['Config'], r.attrib['Property'], number(r, 'Select')
        path = path_of({'NewKing': 'General'}.get(config, config))
        if not path:
            wrong(r, f'there is no table {config}', config)
            continue
        columns = [*COLUMNS[path]] + (['FLAGNUM', 'SELECT'] if config == 'NewKing' else [])
        known(r, name, columns, f'a column of {config}', who=config)
        if name in described[config]:
            wrong(r, f'{name} is described twice', config)
        described[config][name] = r
        if not r.attrib['Name'] or not r.attrib['Description']:
            wrong(r, f'{name} needs a label and a help text', config)
        if not (0 <= kind <= 30 or kind == 1000):
            wrong(r, f'{name}: Select {kind} opens nothing', config)
        one, two = r.attrib['Param1'], r.attrib['Param2']
        if kind in (1, 4) or kind == 0 and two and ',' not in one:  # a table and its key
            target = path_of(COLUMNS[path][name].names)
            file = 'Config/' + (target.replace('/', '/Times{0}_') if target in ERA else target)
            if (one, two) != (file, next(iter(COLUMNS[target]))):
                wrong(r, f'{name} names rows of {file}', config)
        there = [
            v
            for e in (Eras if path in ERA else [0])
            for x in rows(path.replace('/', f'/Times{e}_') if e else path)
            for v in (values(x, name) if name in columns else [])
        ]
        if kind == 3 and config != 'NewKing':
            [known(r, v, one.split(','), f'among the choices of {config}.{name}', who=config) for v in set(there)]
        if kind == 22:
            low, high = (int(p) if whole(p) else 0 for p in (one, two))
            for v in set(there):
                if whole(v) and (low and int(v) < low or high and int(v) > high):
                    wrong(r, f'{name}: {v} stands in the table and lies outside {one} to {two}', config)


if __name__ == '__main__':
    for check in (
        tables,
        links,
        texts,
        punctuation,
        pictures,
        bodies,
        magics,
        skills,
        troops,
        goods,
        bargains,
        rewards,
        editor,
    ):
        check()
    for file in missing:
        found.append((file, 1, 'the game asks for this file'))
    missing.clear()
    sys.exit(
        report(
            f'{len(COLUMNS) - len(ERA)} tables, {len(Magic)} magics, {len(Wise)} skills, {len(Item)}'
            f' items, {len(Pictures)} pictures'
        )
    )
