#!/usr/bin/env python3
"""Proves that the rule tables are whole, hang together and keep the ranges that the game's formulas need, and names file, row and fault.

  check_rules.py              check every table of Config/ and Scripts/Excel/ that build_world.py does not write

Pictures, figures and sounds are looked up in art and audio.  Python's standard library only.  Exit code 1 when something is wrong.
"""
import collections, glob, os, re, sys
from check_world import COLUMNS, ERA, ROOT, Battle, Force, Global, Item, Magic, Wise, found, known, missing, read, report, rows, shape, table, whole, wrong
sys.path += [os.path.join(ROOT, 'art', folder, 'tools') for folder in ('items', 'figures')]
import dress
import items as things

# Which columns name what; 0 and nothing name nothing.
LINKS = [l.split() for l in '''
dm02/Item Force:forceid Battle:battleid
dm02/Magic SCRIPT:effect Sound:sound
dm02/Terrain SoundTrack:sound
Extend/AideGroup Major:general Aide:general Skill:magic
Extend/GeneralHiddenAttributes Name:general Wise:wise
Extend/GeneralMagicExtend Name:general Magic:attack
Extend/GeneralLevelUp Name:general
Extend/GeneralSpeech Name:general Speech:sound
Extend/GeneralFace Name:general
Extend/GeneralFaceAnim Name:general
Extend/GeneralType RushSound:sound YieldSound:sound VictorySound:sound DeathSound:sound
Extend/AssaultCG Name:general
Extend/AwardConfig Name:general Award:item
Extend/ObjectHiddenAttributes Name:item Wise:wise
Extend/ObjectMagicExtend Name:item Magic:attack
Extend/WeaponSpine Name:item
Extend/HorseSpine Name:item
Extend/ItemPrice Name:item
Extend/TournamentAward Name:item
Extend/Fuben Thing:item Award:item
Extend/MagicGroup Sequence:magic Group:magic
Extend/WiseDescription Sequence:wise
Extend/GeneralPromotion Wise:wise MagicExtend:attack
Extend/MagicExtend Release:animation Fly:animation Hit:animation
Extend/MusicInfo ID:music
Extend/TimesInfo Name:text Description:text
Excel/DataForce BlueID:soldier RedID:soldier BlueCavalryID:soldier RedCavalryID:soldier BlueDeadHorseID:deadhorse RedDeadHorseID:deadhorse ThrownWeaponID:missile'''.split('\n')[1:]]
# Names that stand beside ids, for readers.
NAMED = 'AideGroup Skill SkillName, GeneralHiddenAttributes Wise WiseName, ObjectHiddenAttributes Wise WiseName, GeneralPromotion Wise WiseName, GeneralMagicExtend Magic MagicName, ObjectMagicExtend Magic MagicName'
RANGES = {k: [(c, int(a), int(b)) for c, a, b in (r.split('-') for r in v)] for k, *v in (l.split() for l in '''
dm02/Magic MP-0-99 ATTACK-0-200 Level-1-5 Frame-1-99 Speed-1-99
dm02/Wise WiseLevel-1-3
dm02/Item Level-1-150 SearchType-1-6 Rate-0-100 Speed-0-8 Sort-1-999
Extend/GeneralPromotion City-0-67 Level-0-150 Strength-0-150 Intellect-0-150
Extend/GeneralLevelUp HP-0-30 MP-0-30 Strength-0-10 Intellect-0-10
Extend/MagicExtend Attack-1-99 Attrib-0-5 Direction-0-2 Format-0-1 Scale-1-99
Extend/AssaultCG FullScreen-0-1 Position-0-2 Frame-0-1
Extend/EnchantMaterials Add-1-9 Min-0-100 Chance-0-100
Extend/ItemPrice Price-1-99999'''.split('\n')[1:])}
# Numbered texts that the game asks for; those in braces take a {0} and a {1}.
TEXTS = '''3 4 5 6 8 9 43 44 57 58 59 63 64 73 94 142 143 144 150 152 153 168 169 170 173 174 175 178 182 183 184 185 186 187 188 191 192 193 194 199
{205} {206} {207} {208} {209} 210 211 212 213 215 216 217 218 221 222 223 224 225 226 231 232 233 234 235 239 241 242 245 248 249 251'''.split()
# The classes of battle magic: highest m_level, rows of Things_Magic that they play, pictures that they name themselves.
EFFECTS = {l.split()[0]: l.split()[1:] for l in '''
Magic101
Magic102
Magic501
Magic504 2 36004-36012
Magic505 2 44001 44003 44005-44011
Magic506 9 49001-49008
Magic507 2 33001
Magic508 2 18002 18003
Magic509 3
Magic510 2 15001-15003 15007
Magic511 2 15007-15010
Magic512 3 27002 27005 27008
Magic513 2 51001
Magic524 3
Magic526 - 28001-28005 28011 MAGIC/018/m018E074-2 MAGIC/018/m018E074-3 MAGIC/018/m018E074-4 MAGIC/018/m018E074-5
Magic537 - 15008
Magic540 - magic/010/M010swa1 magic/010/M010swa2 magic/010/M010swa3
Magic543 - 42001-42004
Magic544
Magic546 2 29001 29002
Magic548 2 20002 magic/010/M010swb1 magic/010/M010swb2 magic/010/M010swb3 magic/010/M010swb4
Magic549 1 31001 31002
Magic550 2 11001 11002
Magic551 2 32002
Magic553 1 46001-46016
Magic554 2 21001 21002
Magic555 9 38001-38008
Magic556 1 19002
Magic557 1 35001 35002
Magic559 2 37001 37002
Magic561 2 25003 25006
Magic562 2 45001 45002
Magic566 1 30001 30014 30015 Shadow
Magic567 1 14001
Magic585 - 23001-23016
Magic592 1 40002 40003
Magic594 - 39001 39002 39011-39014
Magic598 - 22001 magic/012/m012fans0001 magic/012/m012fans0008
Magic600 1 47004
Magic605 - 24001-24005
Magic606 - 48017-48032
Magic607 - 41001 41005 41008-41010
Magic610
MagicGroup'''.split('\n')[1:]}
# The strategist skills: class, ids of levels 1 to 3, and the figures that their descriptions must name.
SKILLS = [(l.split(':')[0].strip(), l.split(':')[1].split(), l.split(':')[2].split()) for l in '''
Wise001: 1 18 38: 15 25 40
Wise002: 2 19 39: 15 25 40
Wise004: 4 25 51: 15 25 40
Wise005: 5 27 50: 15 25 40
Wise006: 6 34 55: 8 15 25
Wise007: 7 35 53: 1 2 3
Wise008: 8 36 56: 15 25 45
Wise009: 9 37 52: 1 2 3
Wise011: 11 40 57: 1 1 1
Wise012: 12 41 58: 1 1 1
Wise013: 13 42 60: 25% 40% 60%
Wise014: 14 43 61: 20% 35% 50%
Wise015: 15 44 62: 10 20 30
Wise016: 16 45 63: 1 2 3
Wise017: 17 46 64: 2 3 5
Wise020: 20 48 66: 10 20 30
Wise021: 21 47 65:
Wise022: 22 49 67: 5 8 15
Wise015: 28:
Wise026: 26:
Wise026: 54:
: 3:'''.split('\n')[1:]] + [(f'Wise{i:03}', [str(i)], []) for i in (10, 23, 24, 29, 30, 31, 32, 33, 59, *range(68, 82))]
EDITORS = 'King General City Path NewKing Item Magic Wise MagicExtend Force Battle GeneralShortName AwardConfig GeneralFace GeneralHiddenAttributes GeneralLevelUp GeneralMagicExtend GeneralPromotion GeneralType ItemPrice LovePoem TimesYear ObjectHiddenAttributes ObjectMagicExtend TournamentAward AssaultCG MagicGroup GeneralFaceAnim Things_Flags'.split()

def number(row, column): return int(row.attrib[column]) if whole(row.attrib.get(column, '')) else 0
def items(row, tag): return [''.join(i.text) for i in row.rows if i.tag == tag]
def values(row, column): return row.attrib[column].split(',') if column in row.attrib else items(row, column)
def lines(path): return [l.rstrip('\n').split('\t') for l in open(os.path.join(ROOT, path), encoding='utf-8') if l.strip() and l[0] != '#']

# ---- what may be named -------------------------------------------------------------------------------------
Prices, Effects, Things, Clips = table('Extend/ItemPrice'), table('Extend/MagicEffects'), table('dm02/Things_Magic'), table('Extend/MagicExtendAnimConfig')
Pictures = {p: (kind, source) for p, kind, source, *_ in lines('pictures.tsv')[1:]}
Upper = {p.upper() for p in Pictures}
Eras = sorted(int(re.search(r'(\d+)_King', os.path.basename(f))[1]) for f in glob.glob(os.path.join(ROOT, 'Config/dm02/Times*_King.xml')))
People = {n: g for i in Eras for n, g in table(f'dm02/Times{i}_General').items()}
Sounds = {n.replace('_', '-') for n in re.findall(r'^fx_(\w+)\(\)', open(os.path.join(ROOT, 'audio/effects.sh'), encoding='utf-8').read(), re.M)}
Scores = {os.path.basename(f)[:-4] for f in glob.glob(os.path.join(ROOT, 'audio/music/*.abc'))}
NAMES = {'general': (People, 'a general of any era'), 'item': (Item, 'an item'), 'magic': (Magic, 'a magic'), 'wise': (Wise, 'a strategist skill'), 'text': (table('Language/LanguageUIText'), 'a text of LanguageUIText'),
         'attack': (table('Extend/MagicExtend'), 'a special attack'), 'animation': (Clips, 'an animation'), 'effect': (Effects, 'an effect of MagicEffects'),
         'forceid': ({f.attrib['ID'] for f in Force.values()}, 'the ID of a troop kind'), 'battleid': ({b.attrib['ID'] for b in Battle.values()}, 'the ID of a formation'),
         'soldier': (table('dm02/Things_Soldier'), 'in Things_Soldier'), 'deadhorse': (table('dm02/Things_DeadHorse'), 'in Things_DeadHorse'), 'missile': (table('dm02/Things_ThrownWeapon'), 'in Things_ThrownWeapon'),
         'sound': (Sounds | Scores, 'a sound of audio'), 'music': ({str(int(s)) for s in Scores if s.isdigit()}, 'a tune of audio')}

# ---- tables, references, texts -----------------------------------------------------------------------------
def tables():
    for path in [p for p in COLUMNS if p not in ERA] + ['dm02/Message']:
        if not read(path): continue
        shape(path)
        for r in rows(path) if path in COLUMNS else []:
            for c in COLUMNS[path]:
                if c[0] == '#' and not r.attrib[c[1:]] and path != 'dm02/Item': wrong(r, f'{c[1:]} has no number')
            for c, low, high in RANGES.get(path, []):
                if r.attrib[c] and not low <= number(r, c) <= high: wrong(r, f'{c}={r.attrib[c]} lies outside {low} to {high}')

def links():
    for path, *columns in LINKS:
        for r in rows(path):
            for column, target in (c.split(':') for c in columns):
                for value in values(r, column):
                    if value not in ('', '0'): known(r, value, *NAMES[target])
    for name, ids, names in (n.split() for n in NAMED.split(',')):
        of = {'Skill': Magic, 'Wise': Wise, 'Magic': NAMES['attack'][0]}[ids]
        for r in rows('Extend/' + name):
            right = [of[i].attrib.get('NAME') or of[i].attrib.get('Name') for i in items(r, ids) if i in of]
            if items(r, names) != right: wrong(r, f'{names} must read ' + ' '.join(right))
            if 'Hidden' in name and len(items(r, 'Chance')) != len(right): wrong(r, 'needs one Chance for each skill')

def texts():
    for t in TEXTS:
        row = NAMES['text'][0].get(t.strip('{}'))
        if not row: found.append(('Config/Language/LanguageUIText.xml', 1, f'text {t.strip("{}")} is missing')); continue
        for language in ('CN', 'EN'):
            if sorted(re.findall(r'\{.*?\}', row.attrib[language])) != (['{0}', '{1}'] if t[0] == '{' else []): wrong(row, f'text {t.strip("{}")}: {language} has the wrong places for names')
            if not row.attrib[language]: wrong(row, f'text {t.strip("{}")} has no {language}')
    for column in ('Up', 'Down'):                                              # the quiz shows three second lines and accepts one
        seen = collections.Counter(r.attrib[column] for r in rows('Extend/LovePoem'))
        for r in rows('Extend/LovePoem'):
            if seen[r.attrib[column]] > 1: wrong(r, f'{column} "{r.attrib[column]}" stands twice')

# ---- pictures and figures ----------------------------------------------------------------------------------
def tokens(text): return [t for t in text.split(',') if t and t[0] not in '#@$!' and t != 'SCROVER']

def pictures():
    """Every picture that a table names is in pictures.tsv, and what is there has a source in art."""
    def need(r, path):
        if path.upper() not in Upper: wrong(r, f'the picture "{path}" is not in pictures.tsv')
    for path, column in (('dm02/Magic', 'Icon'), ('dm02/Wise', 'Icon'), ('dm02/Item', 'Sprite'), ('Excel/DataForce', 'Icon'), ('Excel/DataForce', 'Sprite'), ('Excel/DataBattle', 'Icon'), ('Extend/AssaultCG', 'Shape'),
                         ('Extend/GeneralNewFace', 'Face'), ('Extend/GeneralFace', 'Face'), ('Extend/TimesInfo', 'Scene'), ('Extend/EventsBG', 'Path'), *(('dm02/Terrain', c) for c in ('Floor', 'Foreground', 'Midground', 'Background'))):
        for r in rows(path):
            for value in values(r, column): need(r, 'Shape/' + value)
    for r in rows('Excel/DataResourcePath'): need(r, r.attrib['Path'])
    for g in People.values(): need(g, 'Shape/' + g.attrib['FACE'])
    for m in Magic.values():
        for i in range(number(m, 'Frame')): need(m, f'Shape{m.attrib["Directory"]}{i + 1}')
    for path in [p for p in COLUMNS if 'Things_' in p or p in ('Extend/MagicExtendAnimConfig', 'Extend/GeneralFaceAnim')]:
        for r in rows(path):
            clips = [v for c, v in r.attrib.items() if v[:1] == '#']
            if not all(map(tokens, clips)) or not clips: wrong(r, 'an animation without pictures never ends')
            for t in {t for c in clips for t in tokens(c)}: need(r, 'Shape' + r.attrib['Directory'] + t)
    art = lambda *p: os.path.exists(os.path.join(ROOT, 'art', *p))
    def drawn(recipe):
        try: return things.draw(recipe)
        except (KeyError, TypeError, ValueError): return None
    effects, people = {l[0]: int(l[2]) for l in lines('art/effects/effects.tsv')[1:]}, {l[0] for l in lines('art/portraits/people.tsv')[1:]}
    for n, line in enumerate(open(os.path.join(ROOT, 'pictures.tsv'), encoding='utf-8'), 1):
        if n < 3: continue
        path, kind, source, frame, turn = line.rstrip('\n').split('\t')
        words = source.split(' ')
        good = {'army': lambda: art('fields/army', source + '.svg'), 'effect': lambda: 1 <= int(frame) <= effects.get(source, 0), 'scene': lambda: art('scenes', source + '.svg'), 'field': lambda: art('fields', words[0] + '.svg'), 'map': lambda: art('map', source + '.svg'), 'view': lambda: art('../views/pictures', source + '.svg'),
                'portrait': lambda: source in people or re.fullmatch(r'[a-z-]+-\d{3}', source), 'flag': lambda: len(words) == 2,
                'icon': lambda: re.fullmatch(r'#[0-9A-F]{6}', words[-1]) and art('icons', words[0].removesuffix('.svg') + '.svg'),
                'figure': lambda: not (set(words[1:]) - figure(words[0])['skin']) and frame in figure(words[0])['clip'],
                'item': lambda: drawn(source), 'terrain': lambda: len(words) == 4}.get('figure' if kind in ('troop', 'runner') else kind)
        if not good or not good(): found.append(('pictures.tsv', n, f'{path}: art has no {kind} "{source}" {frame}'))

def figure(name, seen={}):
    """Skins and clips of a figure and all that it includes."""
    if name not in seen:
        seen[name] = collections.defaultdict(set)
        made = dress.FILES.get(name)  # the build writes these
        for word, *rest in (l.split() for l in (made() if made else open(os.path.join(ROOT, 'art/figures', name), encoding='utf-8')) if l.strip() and l[0] != '#'):
            if word == 'include':
                for k, v in figure(rest[0]).items(): seen[name][k] |= v
            elif word in ('skin', 'clip'): seen[name][word].add(rest[0])
    return seen[name]

def bodies():
    def dressed(r, path, clips=(), prefix=''):
        _, file, skin = path.split('/')
        name = {'weapons': 'weapons.fig', 'horses': 'horses.fig'}.get(file, file + '.fig')
        if not os.path.exists(os.path.join(ROOT, 'art/figures', name)) or prefix + skin not in figure(name)['skin']: return wrong(r, f'no figure "{path}"')
        for c in clips:
            if r.attrib[c] not in figure(name)['clip']: wrong(r, f'{c}: {path} has no clip "{r.attrib[c]}"')
    models = table('dm02/Things_General')
    for r in rows('Excel/DataForce'): dressed(r, r.attrib['Spine'], ('Idle', 'Run', 'Attack', 'Dead'))
    for r in rows('Extend/GeneralType'):
        dressed(r, r.attrib['Spine'], 'Idle Run AttackFront AttackBack Hit Spell SpellArrow Dead'.split())
        for side in ('Green', 'Red'): known(r, str(int(Global[f'GeneralType{side}Start']) + int(Global['GeneralTypeStep']) * (number(r, 'Type') - 1)), models, 'in Things_General', who='body ' + r.attrib['Type'])
    for r in rows('Extend/WeaponSpine'): dressed(r, r.attrib['Path'], prefix='weapon.')
    for r in rows('Extend/HorseSpine'): dressed(r, r.attrib['Path'], prefix='horse.')

# ---- battle ------------------------------------------------------------------------------------------------
def span(text): a, _, b = text.partition('-'); return map(str, range(int(a), int(b or a) + 1))

def magics():
    """Every class of effect is cast by some magic, at a level that it knows, with all its pictures, and somebody can learn it."""
    cast = {Effects[m.attrib['SCRIPT']].attrib['Class'] for m in Magic.values() if m.attrib['SCRIPT'] in Effects}
    for e in Effects.values():
        if not known(e, e.attrib['Class'], EFFECTS, 'a class of effect'): continue
        top, *parts = EFFECTS[e.attrib['Class']] or ['-']
        if top != '-' and not 0 <= int(e.attrib.get('m_level', -1)) <= int(top): wrong(e, f'm_level must lie between 0 and {top}')
        if (e.attrib['Class'] == 'Magic101') != (e.attrib['SCRIPT'] in ('101', '112')): wrong(e, '101 and 112 are the healing magics, and no others')
        for p in parts:
            if p[0].isdigit(): [known(e, i, Things, 'in Things_Magic') for i in span(p)]
            elif 'Shape/' + p not in Pictures: wrong(e, f'the picture "Shape/{p}" is not in pictures.tsv')
    for c in EFFECTS:
        if c not in cast: found.append(('Config/dm02/Magic.xml', 1, f'no magic casts {c}'))
    for i in (11, 25, 43, 78, 96, 102, 108):
        if str(i) not in Magic: found.append(('Config/dm02/Magic.xml', 1, f'magic {i} is missing; the game names it'))
    groups = table('Extend/MagicGroup')
    taught = {s for g in People.values() for s in g.attrib['SKILL'].split(',')[1::2]} | {str(number(i, 'Skill') - 1000) for i in Item.values()} | {s for a in rows('Extend/AideGroup') for s in items(a, 'Skill')}
    taught |= {'25', '108', '43', '96', '102', '78'} | {s for g in groups.values() for s in items(g, 'Group')}                     # parts of combined magics
    for i, m in Magic.items():
        if (i in groups) != (m.attrib['SCRIPT'] == 'MagicGroup'): wrong(m, 'MagicGroup rows and SCRIPT "MagicGroup" must agree')
        if i not in taught: wrong(m, 'nobody knows it and no book teaches it')
        if m.attrib['SCRIPT'] in ('101', '112') and m.attrib['ATTACK'] not in m.attrib['NOTE']: wrong(m, 'NOTE must name what it heals')
        for j, o in Magic.items():
            if m.attrib['SCRIPT'] == o.attrib['SCRIPT'] != 'MagicGroup' and i != j:
                gain = [number(m, 'MP') - number(o, 'MP'), number(m, 'Level') - number(o, 'Level'), number(o, 'ATTACK') - number(m, 'ATTACK')]
                if min(gain) >= 0 < max(gain): wrong(m, f'{o.attrib["NAME"]} does the same, costs no more and hits no less')
    for r in NAMES['attack'][0].values():
        if r.attrib['Hit'] in Clips and '@' not in Clips[r.attrib['Hit']].attrib['Anim']: wrong(r, 'its Hit animation has no event, so it does nothing')
        if not re.fullmatch(r'(-?\d+,-?\d+(,-?\d+)?)?', r.attrib['Offset']): wrong(r, 'Offset is written "x,y"')

def skills():
    """Every strategist skill does what the game makes of its id, its text says so, and somebody can have it."""
    text, seen = table('Extend/WiseDescription'), set()
    taught = {s for g in People.values() for s in g.attrib['WISESKILL'].split(',')[1::2]} | {i.attrib['Skill'] for i in Item.values()}
    taught |= {s for t in ('GeneralHiddenAttributes', 'ObjectHiddenAttributes', 'GeneralPromotion') for r in rows('Extend/' + t) for s in items(r, 'Wise')}
    for kind, ids, figures in SKILLS:
        for level, i in enumerate(ids, 1):
            seen.add(i); r = Wise.get(i)
            if not r: found.append(('Config/dm02/Wise.xml', 1, f'skill {i} is missing')); continue
            if r.attrib['Execute'] != kind: wrong(r, f'Execute must be "{kind}"')
            if len(ids) > 1 and number(r, 'WiseLevel') != level: wrong(r, f'WiseLevel must be {level}')
            if i not in text or not text[i].attrib['Description']: wrong(r, 'has no WiseDescription')
            elif figures and not re.search(rf'(?<!\d){figures[level - 1]}(?!\d)', text[i].attrib['Description']): wrong(text[i], f'must name {figures[level - 1]}', r.attrib['NAME'])
            if i not in taught: wrong(r, 'nobody has it and no book teaches it')
    for i in Wise.keys() - seen: wrong(Wise[i], 'the game knows no such skill')

def troops():
    n = len(Force)
    if sorted(number(f, 'Index') for f in Force.values()) != [*range(1, n + 1)]: found.append(('Scripts/Excel/DataForce.lua', 1, 'Index must count from 1 without gaps'))
    for f in Force.values():
        if len(items(f, 'Force')) != n + 1: wrong(f, f'Force needs {n + 1} values, one for each kind and a spare one')
        if (f.attrib['IsArchers'] == 'True') != (number(f, 'ThrownWeaponID') > 0): wrong(f, 'archers, and only they, need a ThrownWeaponID')
        if not re.fullmatch(r'\d\.\d+', f.attrib['AttackSpeed']): wrong(f, 'AttackSpeed is written in seconds, as 1.8')
    ids = sorted(number(b, 'ID') for b in Battle.values())
    if ids != [1 << i for i in range(len(ids))]: found.append(('Scripts/Excel/DataBattle.lua', 1, 'the IDs must be 1, 2, 4, 8 and so on'))
    for b in Battle.values():
        if len(items(b, 'Battle')) != len(ids): wrong(b, f'Battle needs {len(ids)} values')
    names = [r.attrib['ShortName'] for r in rows('Excel/DataGeneralShortName')]
    for r in rows('Excel/DataGeneralShortName'):
        if names.count(r.attrib['ShortName']) > 1: wrong(r, 'the same ShortName stands twice')

# ---- goods -------------------------------------------------------------------------------------------------
GAINS = 'STR INT MaxHP MaxMP Speed HP MP Spirit Loyal Tire'.split()

def goods():
    first, sort, spine = {}, collections.Counter((i.attrib['TYPE'], i.attrib['Sort']) for i in Item.values()), {'WEAPON': table('Extend/WeaponSpine'), 'HORSE': table('Extend/HorseSpine')}
    extras = {n: {(t, x) for t in ('ObjectHiddenAttributes', 'ObjectMagicExtend') for x in items(table('Extend/' + t).get(n, i), 'Wise') + items(table('Extend/' + t).get(n, i), 'Magic')} for n, i in Item.items()}
    for n, i in Item.items():
        kind, unique, skill = i.attrib['TYPE'][6:], i.attrib['Attrib'] == 'ONLYONE', number(i, 'Skill')
        if not known(i, kind, ('WEAPON', 'HORSE', 'THING', 'MISC'), 'a TYPE after JEWEL_'): continue
        if first.setdefault(kind, i) is i and (unique or number(i, 'Level') > 1 or skill): wrong(i, 'the first of a kind replaces what an enchanting destroys, so it must be plain and of level 1')
        if kind in spine:
            known(i, n, spine[kind], f'in {kind.title()}Spine'); known(i, i.attrib['WeaponObject'], table(f'dm02/Things_{kind.title()}'), f'in Things_{kind.title()}')
        if (kind == 'HORSE') != (number(i, 'Speed') > 0): wrong(i, 'horses, and only they, have a Speed')
        if kind != 'MISC' and any(number(i, c) for c in ('HP', 'MP', 'Spirit', 'Loyal', 'Tire', 'Force', 'Battle', 'Skill')): wrong(i, 'what is worn cannot be eaten or read')
        if skill and (skill < 1000 and known(i, str(skill), Wise, 'a strategist skill') or skill >= 1000 and known(i, str(skill - 1000), Magic, 'a magic')):
            name = (Wise[str(skill)] if skill < 1000 else Magic[str(skill - 1000)]).attrib['NAME']
            if n != name + ('策' if skill < 1000 else '简'): wrong(i, f'teaches {name}: its name must say so')
        if not i.attrib['Description']: wrong(i, 'has no description')
        if unique == (n in Prices) and n != '通天令牌': wrong(i, 'unique items have no price, all others have one')
        if sort[i.attrib['TYPE'], i.attrib['Sort']] > 1: wrong(i, f'Sort {i.attrib["Sort"]} stands twice')
    def cost(i): return number(Prices[i.attrib['Name']], 'Price') if i.attrib['Name'] in Prices else 0
    for a in Item.values():                                                    # nothing is better in everything and no dearer
        for b in Item.values():
            if a is b or a.attrib['TYPE'] != b.attrib['TYPE'] or a.attrib['Attrib'] != b.attrib['Attrib'] or any(number(x, c) for x in (a, b) for c in ('Skill', 'Force', 'Battle')) or '通天令牌' in (a.attrib['Name'], b.attrib['Name']): continue
            more = [number(a, c) - number(b, c) for c in GAINS] + [len(extras[a.attrib['Name']]) - len(extras[b.attrib['Name']])]
            if min(more) >= 0 < max(more) and cost(a) <= cost(b) and number(a, 'Level') <= number(b, 'Level'): wrong(b, f'{a.attrib["Name"]} is better in everything and no dearer')
    for r in rows('Extend/TournamentAward'):
        if Item.get(r.attrib['Name']) and Item[r.attrib['Name']].attrib['Attrib'] != 'ONLYONE': wrong(r, 'a champion gets unique things')
    above = []
    for r in rows('Extend/GeneralPromotion'):                                  # a ruler takes the first title that he reaches
        needs = [number(r, c) for c in ('Level', 'Strength', 'Intellect')]
        for other, title in above:
            if all(x <= y for x, y in zip(other, needs)): wrong(r, f'nobody takes it: {title} stands above and asks no more', r.attrib['Title'])
        above.append((needs, r.attrib['Title']))

# ---- the table editor --------------------------------------------------------------------------------------
def editor():
    """Every column that the editor offers exists, and its choices fit what stands there."""
    described = collections.defaultdict(dict)
    for r in rows('Extend/ConfigPropertyDescription'):
        config, name, kind = r.attrib['Config'], r.attrib['Property'], number(r, 'Select')
        if not known(r, config, EDITORS, 'a table of the editor', who=config): continue
        path = next((p for p in COLUMNS if p.split('/')[1] in (config, 'Data' + config, {'NewKing': 'General'}.get(config))), None)
        columns = [c.lstrip('#+*') for c in COLUMNS[path]] + (['FLAGNUM', 'SELECT'] if config == 'NewKing' else [])
        known(r, name, columns, f'a column of {config}', who=config)
        if name in described[config]: wrong(r, f'{name} is described twice', config)
        described[config][name] = r
        if not r.attrib['Name'] or not r.attrib['Description']: wrong(r, f'{name} needs a label and a help text', config)
        if not (0 <= kind <= 30 or kind == 1000): wrong(r, f'{name}: Select {kind} opens nothing', config)
        one, two = r.attrib['Param1'], r.attrib['Param2']
        if kind == 1:
            target = one.replace('Config/', '', 1).replace('Times{0}_', '')
            if {**COLUMNS, 'Extend/MagicEffects': ['SCRIPT']}.get(target, [''])[0].lstrip('#') != two: wrong(r, f'{name}: no table {one} with the key {two}', config)
        there = [v for e in (Eras if path in ERA else [0]) for x in rows(path.replace('/', f'/Times{e}_') if e else path) for v in (values(x, name) if name in columns else [])]
        if kind == 3 and config != 'NewKing': [known(r, v, one.split(','), f'among the choices of {config}.{name}', who=config) for v in set(there)]
        if kind == 22:
            low, high = (int(p) if whole(p) else 0 for p in (one, two))
            for v in set(there):
                if whole(v) and (low and int(v) < low or high and int(v) > high): wrong(r, f'{name}: {v} stands in the table and lies outside {one} to {two}', config)
    for config in EDITORS:
        if config not in described: found.append(('Config/Extend/ConfigPropertyDescription.xml', 1, f'{config} has no rows, so its form is empty'))

if __name__ == '__main__':
    for check in (tables, links, texts, pictures, bodies, magics, skills, troops, goods, editor): check()
    for file in missing: found.append((file, 1, 'the game asks for this file'))
    missing.clear()
    sys.exit(report(f'{len(COLUMNS) - len(ERA)} tables, {len(Magic)} magics, {len(Wise)} skills, {len(Item)} items, {len(Pictures)} pictures'))
