"""The player's own deeds. Most have the cloth of flags or men apart, in white, to be laid over in a realm's colour."""
import math

from actors import actor
from canvas import UNDYED, W, cover, glow, grad, layer, rect, scene, undyed
from common import C, FORCE, Chance, mix, n
from painting import at, beams, birds, disc, grass, hills, shade, stars
from people import man
from props import (
    CLOTH,
    blaze,
    cauldron,
    court,
    dais,
    embers,
    fallen,
    flying,
    folds,
    guard,
    hung,
    person,
    pike,
    pole,
    rays,
    seat,
    smoke,
    tree,
)
from stills import still
from things import INK, cloud, hall, lamp, pillar, shape, stroke, wall


OURS = '#AD3628'


def conquest_flag(c):
    return flying(1216, 92, 1.12, c)


def conquest_old(c):
    """Over the parapet, where it came down."""
    return at(
        602,
        752,
        1,
        shape(
            'M0 4Q50 -12 116 -2Q180 -14 236 4L230 150Q212 196 188 160Q162 228 124 186Q88 232 58 174Q30 204 10 156Z',
            c,
            3.4,
        )
        + folds(
            c,
            'M36 -4Q50 90 30 182Q46 190 58 174Q74 90 66 -8ZM146 -6Q160 90 140 200Q170 204 188 160Q196 80 182 -8Z',
        ),
    )


def conquerors():
    def cheer(x, y, k, **o):
        return actor(
            x,
            y,
            k,
            **dict(
                robe=UNDYED,
                trim=C.bronze3,
                legs='#3A3030',
                narrow=True,
                armour='#C89F5E',
                hat='helm',
                cap=UNDYED,
                mood='shout',
                arms=[(-112, -82), (-36, -74)],
                feet=[(22, 0), (-20, 0)],
            )
            | o,
        )

    blade = (
        '<g transform="rotate(-70)">'
        + shape('M0 -5H96L110 0L96 5H0Z', '#E4E9E2', 2.2)
        + shape('M-10 -10H0V10H-10Z', C.bronze2, 2)
        + '</g>'
    )
    return (
        cheer(
            1010, 752, 1.45, lean=-12, feet=[(40, 0), (-44, 0)], hip=(0, -104), arms=[(-40, -54), (-10, -30)], tilt=-16
        )
        + cheer(
            1380,
            752,
            1.45,
            facing=-1,
            lean=-12,
            feet=[(40, 0), (-44, 0)],
            hip=(0, -104),
            arms=[(-20, -60), (0, -40)],
            tilt=-16,
        )
        + cheer(800, 752, 1.4, tool=blade)
        + cheer(620, 752, 1.34)
        + cheer(460, 752, 1.3, tool=blade)
        + cheer(1600, 752, 1.36, facing=-1)
        + cheer(1770, 752, 1.34, facing=-1, tool=blade)
        + cheer(1930, 752, 1.28, facing=-1, tool=blade)
    )


@scene('deed-conquest', 'A city taken: the old flag falls, ours rises', edge=0.35)
def deed_conquest():
    return (
        cover(grad((0, '#C9784A'), (0.45, '#F2B870'), (0.75, '#FBE6B4')))
        + rays(1200, 520, '#FFF3CC', 0.28)
        + disc(1200, 560, 210, '#F6E0A0')
        + cloud(420, 250, 1.4, '#FBE9C8', '#D8A870', 0.9)
        + cloud(2040, 200, 1.6, '#FBE9C8', '#D8A870', 0.9)
        + hills(19, 720, 170, 330, '#B5785A', '#E9C08A', alpha=0.3, ink='#6A3426')
        + smoke(300, 760, 1.3, '#4A2E2A', 0.4)
        + smoke(2140, 740, 1.5, '#4A2E2A', 0.4)
        + '<path d="M0 800Q1200 770 2400 800V1080H0Z" fill="'
        + grad((0, '#C99A66'), (1, '#7A5030'))
        + '"/>'
        + ''.join(
            hall(x, y, w, w * 0.6, line=3, columns=5, tiles='#5A4A44')
            for x, y, w in [(230, 830, 260), (520, 850, 210), (1960, 840, 240), (2240, 850, 260)]
        )
        + shape('M330 1090L380 760H2020L2070 1090Z', grad((0, '#E0C494'), (1, '#9A7448')), 4)
        + stroke('M370 850H2030M360 930H2040M346 1010H2054', 3, '#7A5430', 0.5)
        + ''.join(shape(f'M{388 + i * 98} 764V704H{446 + i * 98}V764Z', '#D9BC8A', 3.4) for i in range(17))
        + shape('M372 752H2028V784H372Z', '#CBAA74', 3.4)
        + shape('M1060 1090V930Q1200 820 1340 930V1090Z', '#2A1710', 4)
        + glow(1200, 1030, 120, 110, '#F6B45A', 0.6)
        # the pole, and those who pull
        + stroke('M1210 752V52', 20)
        + stroke('M1210 752V52', 13, '#A5713F')
        + shape('M1196 56L1210 8L1224 56Z', C.bronze2, 3)
        + stroke('M1202 84L1096 436M1218 388L1300 470', 5)
        + stroke('M1202 84L1096 436M1218 388L1300 470', 2.6, '#E9D2A0')
        + conquerors()
        + birds([(1740, 330), (1800, 300), (1866, 320), (620, 210), (560, 236)], '#5A3A2E', 1.7)
    )


def entering(ours=UNDYED):
    """The victor's general before the gate, between his men and under his banners."""
    men = [still('infantry', 'idle', t, 'spear,red', ours) for t in (0, 0.3, 0.6)]
    rows = [(x, 850 + i % 2 * 34, 1.25 + i % 2 * 0.12) for i, x in enumerate(range(330, 800, 92))]
    return (
        pole(ours, 'M560 850V190', 15)
        + flying(566, 196, 1.02, ours)
        + pole(ours, 'M1830 850V190', 15)
        + at(1824, 196, 1, '<g transform="scale(-1 1)">' + flying(0, 0, 1.02, ours) + '</g>')
        + ''.join(
            at(x, y, k, men[i % 3]) + at(W - x, y, 1, f'<g transform="scale({-k} {k})">{men[(i + 1) % 3]}</g>')
            for i, (x, y, k) in enumerate(rows)
        )
        + '<g transform="translate(1200 1010) scale(2.25)">'
        + still('general', 'idle', 0.4, 'general,horse.black,weapon.ji,red', ours)
        + '</g>'
    )


def capital_flag(c):
    return fallen(660, 940, 0.95, c, 4)


def capital_taken(victor=UNDYED, loser=UNDYED):
    return (
        cover(grad((0, '#6E2E34'), (0.35, '#C9623A'), (0.6, '#F6C074'), (0.8, '#FFEBB8')))
        + rays(1200, 420, '#FFE9B0', 0.24)
        + glow(1200, 430, 900, 460, '#FFD98A', 0.8)
        + cloud(330, 190, 1.5, '#F2B884', '#C97A54', 0.8)
        + cloud(2080, 230, 1.6, '#F2B884', '#C97A54', 0.8)
        + smoke(470, 560, 1.3, '#3A1E22', 0.45)
        + smoke(1990, 540, 1.5, '#3A1E22', 0.45)
        + ''.join(
            hall(x, 560, w, w * 0.62, line=3, columns=6, tiles='#4A3438', posts='#8E2F22', lit='#FFD98A')
            for x, w in [(520, 300), (820, 340), (1580, 340), (1880, 300)]
        )
        + hall(1200, 560, 640, 470, line=3.4, columns=9, tiles='#3E2C34', posts='#A0362A', lit='#FFE0A0')
        + wall(1200, 800, 2500, 250, line=3.4, merlons=54, gate=0.09, colour='#C99A66')
        + glow(1200, 740, 170, 130, '#FFD98A', 0.9)
        + '<path d="M0 795H2400V1080H0Z" fill="'
        + grad((0, '#D9A468'), (0.5, '#8A5636'), (1, '#4A2C22'))
        + '"/>'
        + shade(1200, 1012, 300, 22, 0.5)
        + entering(victor)
        + capital_flag(loser)
        + shade(1730, 1012, 150, 16, 0.5)
        + cauldron(1730, 1010, 1.15, '#B5863E')
        + cauldron(1935, 1030, 0.95, '#A87C3E')
        + birds([(980, 130), (1040, 104), (1104, 126)], '#5A2A26', 1.8)
    )


scene('deed-capital-taken', 'A capital taken: its tripods leave through the gate', edge=0.45)(capital_taken)
scene('event-ying-regained', 'Event: the old capital sees the red flags again', edge=0.45)(
    lambda: capital_taken(FORCE['楚'].colour, FORCE['秦'].colour)
)


def ruin_flag(c):
    return fallen(1060, 930, 1.1, c, 4)


def deed_realm_falls(headless=False):
    def tablet(x, y, k, a):
        return (
            f'<g transform="translate({x} {y}) rotate({a}) scale({k})">'
            + shape('M-20 0V-92Q0 -116 20 -92V0Z', '#6E2A20', 2.6)
            + stroke('M0 -84V-14', 6, C.bronze2, 0.8)
            + shape('M-30 0H30V12H-30Z', '#3A1A14', 2.4)
            + '</g>'
        )

    return (
        cover(grad((0, '#3E4254'), (0.45, '#8A7E84'), (0.72, '#D9B89A')))
        + disc(1640, 520, 150, '#E8A07A', 0.85)
        + glow(1640, 520, 520, 330, '#F6CFA8', 0.6)
        + hills(23, 680, 200, 360, '#6A6A7A', '#A89C98', alpha=0.3, ink='#2E303E')
        # what is left of the temple
        + smoke(600, 520, 1.2, '#2E2A36', 0.45)
        + shape('M60 850L130 796H1150L1220 850Z', '#B5A89A', 3.2)
        + shape('M20 900L60 850H1220L1260 900Z', '#9A8E84', 3.2)
        + ''.join(
            shape(
                f'M{x - 36} 810V{810 - h}'
                + (
                    f'L{x - 12} {786 - h}L{x + 4} {804 - h}L{x + 20} {770 - h}L{x + 36} {812 - h}'
                    if i > 2
                    else f'H{x + 36}'
                )
                + 'V810Z',
                '#8A3A30',
                3.6,
            )
            + rect(x + 8, 816 - h, 26, h - 8, '#2A1014', 0.35)
            + shape(f'M{x - 50} 822V796H{x + 50}V822Z', '#7E746E', 3)
            for i, (x, h) in enumerate([(180, 380), (400, 420), (640, 400), (870, 250), (1060, 130)])
        )
        + shape(
            'M70 470Q220 400 300 250H620Q760 400 880 470L820 520L760 470L700 530L640 462L560 500L470 452'
            'L380 492L300 450L190 500L150 456Z',
            '#3A3E4C',
            3.8,
        )
        + stroke(
            ''.join(f'M{320 + i * 22} 262Q{260 + i * 30} 360 {170 + i * 46} 452' for i in range(13)),
            2.6,
            '#6A7084',
            0.8,
        )
        + shape('M286 222H636V258H286Z', '#2A2C38', 3.4)
        + shape(
            'M520 262L590 300L560 350L640 372L600 430L700 420L760 470L700 530L640 462L560 500L540 420L490 380'
            'L540 330Z',
            '#1E1C26',
            3,
        )
        + '<g transform="translate(1010 812) rotate(-34)">'
        + shape('M-260 -18H120V18H-260Z', '#6E3028', 3.4)
        + stroke('M-240 -6H100', 3, '#A8584A')
        + '</g>'
        + ''.join(
            shape(
                f'M{760 + i * 28} {830 - i * 37 % 34}l20 -14 22 10 -6 18 -30 2z',
                ('#4A4E5C', '#6E3028', '#8A7E76')[i % 3],
                2.4,
            )
            for i in range(16)
        )
        + '<path d="M0 870Q700 830 1300 850T2400 840V1080H0Z" fill="'
        + grad((0, '#A8937C'), (1, '#4A4044'))
        + '"/>'
        + grass(61, 150, 870, 1060, '#6A6458', 0.7)
        # the victors leave
        + ''.join(
            at(
                x,
                858 - i * 2,
                0.62 - i * 0.03,
                still('infantry', 'run', (0, 0.15, 0.3, 0.45)[i % 4], 'spear,red', UNDYED),
            )
            for i, x in enumerate((1480, 1580, 1680, 1780, 1880, 1980, 2080))
        )
        + tree(2140, 900, 1.35, 5, '#2E2A30', deep=4)
        + birds([(1900, 330), (1960, 300), (2030, 322), (1340, 250), (1290, 276)], '#241E24', 2)
        + tablet(150, 960, 1.2, -12)
        + tablet(330, 980, 1.1, 82)
        + tablet(250, 950, 1.05, 8)
        + cauldron(500, 1000, 0.95, '#8A6A3A')
        + '<g transform="translate(700 1010) rotate(98)">'
        + cauldron(0, 0, 0.9, '#7A5E36')
        + '</g>'
        + ruin_flag(UNDYED)
        + shade(1560, 1010, 190, 16, 0.4)
        + actor(
            1570,
            1008,
            2.2,
            facing=-1,
            robe='#EDE6D6',
            trim='#8A7E74',
            belt='#6A5E58',
            hat='guan',
            old=True,
            beard=2,
            headless=headless,
            kneel=True,
            hip=(0, -56),
            lean=30,
            tilt=18,
            arms=[(56, 12), (64, 20)],
            mood='shut',
        )
        + actor(
            1800,
            1030,
            1.55,
            facing=-1,
            robe='#6E6A72',
            trim='#B5A89A',
            hat='bun',
            kneel=True,
            hip=(0, -56),
            lean=34,
            tilt=16,
            arms=[(10, -130), (40, -110)],
            mood='sad',
        )
    )


scene('deed-realm-falls', 'A realm is no more: he who ruled it bows before its flag', edge=0.5)(deed_realm_falls)
scene('deed-realm-falls-king', 'He, whoever he is', edge=0.5, box=(1290, 511, 317, 361))(
    lambda: deed_realm_falls(headless=True)
)


@layer('deed-snow', 'Snow to lay over a deed in winter, again and again side by side', (480, 0, 720, 540))
def deed_snow():
    q = Chance(27)
    return ''.join(
        disc(q.between(486, 1194), q.between(6, 534), q.between(1.6, 4.4), '#F3EEE6', q.between(0.45, 0.95))
        for _ in range(44)
    )


def captive_flag(c):
    return ''.join(hung(x, 120, 170, 320, c) for x in (900, 1170, 1440))


def throne_hall(absent=()):
    """With its courtiers, but for those at these places."""
    return (
        court(windows=[], back=('#241614', '#6A2A22'))
        + shape('M60 700V200H470V700Z', '#F4D9A0', 4)
        + glow(265, 480, 520, 420, '#FFE3A8', 0.75)
        + shape('M60 700V200H120L108 716ZM470 700V200H410L422 716Z', '#5A2A1E', 3.6)
        + '<path d="M60 700H470L900 1080H-60Z" fill="#FFE0A0" fill-opacity=".28"/>'
        + shape('M560 830L470 900H1560L1640 830Z', '#A8382A', 3.2)
        + stroke('M556 842L484 890H1552L1622 842Z', 4, C.bronze2)
        + captive_flag(OURS)
        + pillar(1610, 800, 66, 800, '#8E2F22')
        + dais(1960, 800, 760)
        + seat(2050, 806, 1.25)
        + glow(1950, 560, 420, 420, '#F6B45A', 0.4)
        + ''.join(
            person(
                x,
                y,
                k,
                facing=1 if i < 3 else -1,
                robe=robe,
                hat='guan',
                beard=beard,
                old=beard > 1,
                arms=[(60, -26), (66, -20)],
                mood='proud' if i % 2 else 'calm',
            )
            for i, (x, y, k, robe, beard) in enumerate(
                [
                    (640, 760, 1.3, '#65477F', 2),
                    (800, 756, 1.25, '#3F5A48', 0),
                    (950, 754, 1.25, '#34527E', 1),
                    (1110, 754, 1.25, '#7A5A2A', 2),
                    (1270, 756, 1.28, '#5E6E62', 1),
                    (1430, 760, 1.3, '#7A3A4A', 0),
                ]
            )
            if x not in absent
        )
    )


def led_in(ours=UNDYED, theirs=UNDYED, headless=True):
    """The victor before his throne, and the king whom his men bring to him."""

    def escort(x, y, k, **o):
        return shade(x, y, 60 * k, 9 * k, 0.45) + guard(
            x, y, k, **dict(robe=ours, trim='#C9A45C', armour='#C89F5E', cap=ours, mood='proud', tool=pike(150)) | o
        )

    bonds = 'M-36 -121Q-25 -114 -31 -103M-42 -119Q-31 -112 -37 -101M-34 -104Q-40 -90 -32 -80'
    noose, coil = 'M-12 -166Q4 -152 22 -160', 'M-2 2Q-18 28 -4 38Q12 34 2 2'
    return (
        actor(
            1900,
            806,
            2.2,
            facing=-1,
            robe=ours,
            trim=C.bronze2,
            belt=C.jade,
            hat='mian',
            beard=1.3,
            headless=headless,
            arms=[(0, -14, 1.02), (70, 30)],
            mood='proud',
        )
        + escort(720, 1000, 2.05, arms=[(64, -24), (96, 60)], tool=pike(80))  # below the flags, which are laid over it
        + shade(1000, 1010, 170, 16, 0.45)
        + actor(
            1000,
            1008,
            2.4,
            robe=theirs,
            trim=C.bronze3,
            belt=C.jade,
            hat='loose',
            beard=1,
            headless=headless,
            lean=8,
            tilt=16,
            mood='sad',
            narrow=True,
            feet=[(34, 0), (-30, 0)],
            arms=[(112, 158), (118, 160)],
            on=stroke(noose, 8) + stroke(noose, 5, '#C9A46A'),
        )
        + at(1000, 1008, 2.4, stroke(bonds, 6) + stroke(bonds, 3.4, '#E0C48A'))
        + escort(
            1450,
            1010,
            2.25,
            beard=0.8,
            feet=[(44, 0), (-38, -4, 18)],
            hip=(0, -108),
            arms=[(64, -24), (126, 150)],
            tool2=stroke(coil, 4.4) + stroke(coil, 2.6, '#C9A46A'),
        )
        + stroke('M1050 626Q1170 830 1306 776', 9)
        + stroke('M1050 626Q1170 830 1306 776', 5.4, '#C9A46A')
    )


def deed_captive(headless=False):
    return throne_hall() + led_in(headless=headless) + pillar(560, 1020, 84, 1020, '#8E2F22') + beams(84, '#2A1210')


scene('deed-captive', 'A king is led in with a cord round his neck', edge=0.5)(deed_captive)
scene('deed-captive-kings', 'Both kings, whoever they are', edge=0.5, box=(881, 150, 1178, 544))(
    lambda: deed_captive(headless=True)
)


@scene('deed-submission', 'A king who has not been beaten brings the maps of his land', edge=0.5)
def deed_submission():
    """In the hall of deed-captive, whose flags hang here too."""

    def chest(x, y, k):
        return at(
            x,
            y,
            k,
            ''.join(
                shape(f'M{i} -62H{i + 20}V-36H{i}Z', '#E4C88E', 2.2) + stroke(f'M{i} -50H{i + 20}', 3, '#A8382A')
                for i in range(-62, 50, 24)
            )
            + shape('M-76 0V-44H76V0Z', '#5A2A1E', 3)
            + stroke('M-76 -30H76M-76 -12H76', 3, C.bronze2),
        )

    scroll = shape('M-34 -22H40V-2H-34Z', '#E9D7A8', 2.4) + ''.join(
        shape(f'M{i} -26H{i + 9}V2H{i}Z', C.bronze2, 2) for i in (-42, 39)
    )
    return (
        throne_hall(absent=(950, 1110))
        # he comes down to meet him
        + actor(
            1660,
            940,
            2.25,
            facing=-1,
            robe='#5A1F1A',
            trim=C.bronze2,
            belt=C.jade,
            headless=True,
            lean=6,
            arms=[(40, -6), (52, 6)],
        )
        + shade(1230, 1010, 190, 16, 0.45)
        + actor(
            1230,
            1008,
            2.4,
            robe='#3F4E6E',
            trim='#D9CBA8',
            belt=C.bronze2,
            headless=True,
            kneel=True,
            hip=(0, -56),
            lean=12,
            tilt=8,
            arms=[(16, -30), (20, -28)],
            tool=scroll,
        )
        + chest(960, 1010, 1.3)
        + shade(700, 1010, 150, 14, 0.4)
        + actor(
            700,
            1008,
            2,
            robe='#6E6A72',
            trim='#B5A89A',
            hat='guan',
            kneel=True,
            hip=(0, -56),
            lean=34,
            tilt=16,
            arms=[(56, 12), (64, 20)],
            mood='shut',
        )
        + pillar(560, 1020, 84, 1020, '#8E2F22')
        + beams(84, '#2A1210')
    )


def lost_flag(c):
    return (
        '<g transform="translate(560 300) rotate(28)">' + pole(c, 'M0 240V-110', 9) + f'{flying(4, -104, 0.52, c)}</g>'
    )


def deed_capital_lost(headless=False):
    return (
        cover(grad((0, '#161428'), (0.4, '#4A2430'), (0.62, '#C9562E'), (0.74, '#F6A24A')))
        + stars(31, 90, 260)
        + glow(620, 560, 900, 420, '#FF8A3A', 0.65)
        + smoke(360, 500, 1.5, '#140E18', 0.6)
        + smoke(760, 440, 1.8, '#140E18', 0.6)
        + smoke(1040, 540, 1.2, '#140E18', 0.5)
        + hills(37, 640, 150, 330, '#3A1E2A', '#8A3A2A', alpha=0.4, ink='#14080E', env=lambda t: 0.2 if t < 0.5 else 1)
        + blaze(330, 470, 1.1, 3)
        + blaze(620, 390, 1.5, 4)
        + blaze(930, 480, 1.2, 6)
        + hall(330, 580, 260, 160, line=3, columns=5, tiles='#1E141C', posts='#4A1A18', lit='#FFB04A')
        + hall(930, 580, 280, 170, line=3, columns=5, tiles='#1E141C', posts='#4A1A18', lit='#FFB04A')
        + hall(620, 580, 440, 290, line=3.2, columns=8, tiles='#1E141C', posts='#4A1A18', lit='#FFB04A')
        + lost_flag(OURS)
        + wall(620, 700, 1060, 140, line=3.2, merlons=36, gate=0.09, colour='#5A3230')
        + glow(620, 670, 120, 80, '#FFB04A', 0.8)
        + '<path d="M0 696Q700 670 1200 720Q1700 700 2400 640V1080H0Z" fill="'
        + grad((0, '#7A3A2A'), (0.35, '#3A2028'), (1, '#120C14'))
        + '"/>'
        + shape('M640 704Q760 800 1100 830Q1600 880 1700 1090H1000Q940 930 760 850Q600 780 600 704Z', '#8E4A34', 0)
        + grass(71, 160, 760, 1070, '#1E141C', 0.8)
        + ''.join(
            actor(
                x,
                y,
                k,
                robe=('#5E4A44', '#6A5A54', '#4E4650')[i],
                legs='#2A2028',
                narrow=True,
                hat=('cloth', 'bun', 'straw')[i],
                lean=16,
                feet=[(40, 0), (-38, -4, 20)],
                hip=(0, -106),
                arms=[(40, -20), (60, 20)],
                mood='sad',
                behind=shape('M-70 -170Q-76 -120 -30 -110Q0 -120 -4 -160Q-30 -190 -70 -170Z', '#8A6A4A', 2.4),
            )
            for i, (x, y, k) in enumerate([(760, 790, 0.62), (880, 822, 0.7), (1010, 842, 0.8)])
        )
        + shape(
            'M1180 1090Q1300 960 1560 940Q1900 890 2410 900V1090Z', grad((0, '#3A2430'), (1, '#0E0A12')), 4, '#0A060C'
        )
        + stroke('M1420 990Q1640 950 1900 960M1700 1030Q1960 990 2300 990', 4, '#8A4A3A', 0.5)
        + person(
            2230,
            960,
            1.7,
            robe='#5A4A5E',
            hat='guan',
            old=True,
            beard=2,
            facing=-1,
            lean=14,
            arms=[(30, -120), (60, -90)],
            mood='sad',
        )
        + person(
            2080,
            970,
            1.55,
            robe='#7A5A4A',
            hat='lady',
            skin='#F2D3B0',
            facing=-1,
            lean=8,
            arms=[(20, -110), (60, -20)],
            mood='sad',
        )
        + shade(1650, 966, 250, 20, 0.5)
        + '<g transform="translate(1660 962) scale(-2.050 2.050)">'
        + at(0, 0, 1.55, still('rider', 'idle', 0.3, 'riderless,horse.white,red', '#5A4A4A'))
        + actor(
            12,
            -58,
            1,
            robe='#26222A',
            trim=C.bronze2,
            belt=C.cinnabar,
            legs='#3A2E34',
            hat='crown',
            beard=1.1,
            headless=headless,
            lean=-4,
            tilt=4,
            feet=[(38, -4), (32, -8)],
            arms=[(4, -16, 1.02), (60, 10)],
            mood='sad',
            hang=44,
        )
        + '</g>'
        + embers(73, 150, 0, 1900, 90, 960)
    )


scene('deed-capital-lost', 'The capital burns, and its king looks back', edge=0.5)(deed_capital_lost)
scene('deed-capital-lost-king', 'The king, whoever he is', edge=0.5, box=(1495, 233, 295, 336))(
    lambda: deed_capital_lost(headless=True)
)


def unity_flag(c):
    return ''.join(hung(x, 112, 124, 214, c) for x in (520, 700, 880, 1520, 1700, 1880))


def unity_court(headless=True):
    """The victor before his throne; his ministers on one side, his generals on the other."""
    gui = shape('M-9 22V-26L0 -38L9 -26V22Z', C.jade_light, 2.2) + stroke('M0 -30V18', 1.6, C.jade_dark)
    tablet = shape('M-5 26V-40Q0 -46 5 -40V26Z', '#E9D7A8', 2.2)
    court = dict(robe=UNDYED, cap=UNDYED, headless=headless, tool2='<g/>')
    return (
        ''.join(shade(x, 850, 120, 12, 0.5) for x in (520, 700, 880, 1520, 1700, 1880))
        + ''.join(
            actor(
                x, 850, 1.85, hat='guan', beard=x % 3, trim=C.silk1, tool=tablet, arms=((58, -34), (80, -43)), **court
            )
            for x in (520, 700, 880)
        )
        + ''.join(
            actor(
                x,
                850,
                1.85,
                facing=-1,
                hat='helm',
                beard=1,
                trim=C.bronze2,
                narrow=True,
                armour='#C89F5E',
                arms=((60, -30), (82, -40)),
                behind=shape('M-14 -172C-44 -150 -58 -80 -62 -14Q-40 -4 -16 -10Z', mix(UNDYED, '#120C0A', 0.34), 2.4),
                **court,
            )
            for x in (1880, 1700, 1520)
        )
        + shade(1200, 800, 190, 16, 0.5)
        + actor(
            1200,
            800,
            2.4,
            hat='mian',
            beard=1.3,
            trim=C.bronze2,
            belt=C.jade,
            tool=gui,
            arms=((52, -36), (74, -47)),
            hang=44,
            **court,
        )
    )


def deed_unity(headless=False):
    def giant(x, d=None):
        """One of the twelve that are cast from the arms of all realms."""
        bronze = dict(robe='#B5863E', trim='#EBCF97', skin='#D9A85A', hair='#8A6230', belt='#7A5424')
        return at(
            x,
            850,
            1.9,
            shape('M-50 0H50V-26H-50Z', '#4A3420', 3) + man(0, -26, 1.1, pose='front', hat='bun', beard=1, **bronze),
            d,
        )

    def ray(i):
        a = i / 24 * 6.2832
        return (
            f'M{n(1200 + 236 * math.cos(a))} {n(400 + 236 * math.sin(a))}'
            f'L{n(1200 + 270 * math.cos(a))} {n(400 + 270 * math.sin(a))}'
        )

    def step(i):
        half = 250 + i * 44
        return shape(
            f'M{1200 - half} {780 + i * 30}H{1200 + half}V{810 + i * 30}H{1200 - half}Z',
            mix('#E9CF9A', '#8A5A34', i / 5),
            3,
        )

    return (
        cover(grad((0, '#2A1612'), (0.5, '#8A4A26'), (1, '#3A1E16')))
        + rays(1200, 400, '#FFE3A0', 0.16, 26)
        + glow(1200, 420, 900, 560, '#FFCF7A', 0.8)
        + disc(1200, 400, 318, '#E9B45A')
        + f'<circle cx="1200" cy="400" r="318" fill="none" stroke="{INK}" stroke-width="4"/>'
        + '<circle cx="1200" cy="400" r="288" fill="none" stroke="#FFE9B0" stroke-width="7"/>'
        + stroke(''.join(ray(i) for i in range(24)), 10, '#B5562E')
        + '<path d="M0 740H2400V1080H0Z" fill="'
        + grad((0, '#7A4630'), (1, '#1C0F0C'))
        + '"/>'
        + stroke(
            ''.join(f'M{1200 + (i - 8) * 110} 740L{1200 + (i - 8) * 300} 1080' for i in range(17))
            + 'M0 780H2400M0 850H2400M0 960H2400',
            2.6,
            '#120A07',
            0.5,
        )
        + ''.join(pillar(x, 760, 62, 760, '#A8382A') for x in (610, 790, 1610, 1790))
        + unity_flag(OURS)
        + ''.join(pillar(x, 800, 84, 800, '#A8382A') for x in (405, 1995))
        + giant(250)
        + giant(2150, True)
        + shape('M1056 782V420Q1066 330 1200 326Q1334 330 1344 420V782Z', '#5A1F1A', 3.6)
        + shape(
            'M1044 430Q1064 310 1200 306Q1336 310 1356 430L1330 420Q1314 346 1200 342Q1086 346 1070 420Z', C.bronze2, 3
        )
        + stroke('M1084 440V770M1316 440V770', 4, C.bronze1)
        + ''.join(step(i) for i in range(4))
        + shape('M1090 780H1310L1400 1080H1000Z', '#A8382A', 3)
        + stroke('M1104 782L1020 1080M1296 782L1380 1080', 5, C.bronze2)
        + lamp(1000, 900, 1.1)
        + lamp(1400, 900, 1.1)
        + unity_court(headless)
        + beams(84, '#2A1210')
    )


scene('deed-unity', 'All under heaven is one: the victor before his throne, amid his court', edge=0.45)(deed_unity)
scene('deed-unity-people', 'All of them, whoever they are', edge=0.45, box=(387, 85, 1626, 517))(
    lambda: deed_unity(headless=True)
)


def fall_flag(c):
    """Torn from one of its cords."""
    return f'<g transform="translate(1020 96) rotate(9)">{hung(0, 0, 180, 268, c)}</g>'


SLIP, SLIPS = 33.8, 19  # the width of one, and how many: the columns of a text of size 26, which Ending.xml lays over


def annals(x, y, h):
    """An open book of bamboo, still without words."""
    q = Chance(12)

    def slip(i):
        a = x + i * SLIP
        b = y + q.between(-5, 5)
        grain = ''.join(
            f'M{n(a + q.between(7, SLIP - 7))} {n(y + q.between(20, 160))}v{n(q.between(90, 330))}' for _ in range(2)
        )
        return (
            shape(
                f'M{n(a + 1)} {n(b)}H{n(a + SLIP - 1)}V{n(b + h)}H{n(a + 1)}Z',
                q.pick(('#DDBE82', '#E4C88E', '#D6B678')),
                2.2,
            )
            + stroke(f'M{n(a + 4)} {n(b + 4)}V{n(b + h - 4)}', 2.2, '#F6E6BE', 0.8)
            + stroke(grain, 1.3, '#A9803F', 0.35)
        )

    def cord(at):
        bends = ''.join(
            f'Q{n(x + (i + 0.5) * SLIP)} {at + (-5 if i % 2 else 5)} {n(x + (i + 1) * SLIP)} {at}' for i in range(SLIPS)
        )
        line = f'M{x - 18} {at + 5}L{x} {at}{bends}l18 6'
        return stroke(line, 6.5) + stroke(line, 3.6, C.cinnabar)

    return (
        rect(x + 12, y + 16, SLIP * SLIPS, h, '#0A0608', 0.45)
        + ''.join(slip(i) for i in range(SLIPS))
        + cord(y + 26)
        + cord(y + h - 26)
    )


@scene('deed-fall', 'The realm is lost: by a lamp in the empty hall its historian writes it down', edge=0.5)
def deed_fall():
    def rolled(x, y, k=1):
        return at(
            x,
            y,
            k,
            shape('M-52 -9H52V9H-52Z', '#CDA868', 2.4)
            + stroke(''.join(f'M{i} -8V8' for i in range(-44, 48, 9)), 1.6, '#7A5527', 0.8)
            + f'<circle cx="52" cy="0" r="9" fill="#E4C88E" stroke="{INK}" stroke-width="2.2"/>'
            + stroke('M-22 -9V9M24 -9V9', 3.4, C.cinnabar),
        )

    return (
        court(y=610, windows=[], back=('#120F18', '#3A2230'), floor=('#3E2426', '#120B0C'))
        # the doors stand open on what is left of the city
        + shape('M486 610V150H770V610Z', grad((0, '#26304A'), (0.55, '#8A5A5E'), (0.8, '#E08A52')), 4)
        + disc(690, 250, 34, '#F2E6CC', 0.95)
        + ''.join(
            shape(f'M{x} 560V{560 - h}L{x + 12} {548 - h}L{x + w} {566 - h}V560Z', '#2A1C26', 2)
            for x, w, h in [(500, 46, 40), (560, 60, 66), (634, 40, 30), (690, 66, 52)]
        )
        + at(600, 520, 0.5, smoke(0, 0, 1, '#1A141C', 0.6))
        + at(716, 530, 0.42, smoke(0, 0, 1, '#1A141C', 0.6))
        + rect(488, 552, 280, 58, '#4A3036')
        + shape('M486 610V150H446L420 640ZM770 610V150H806L830 640Z', '#5A2A1E', 3.6)
        + '<path d="M486 610H770L1060 1080H200Z" fill="#E0A070" fill-opacity=".12"/>'
        # the throne that nobody sits on
        + shape('M880 610V584H1140V610Z', '#2E1614', 3)
        + shape('M920 584V420Q930 370 1010 366Q1090 370 1100 420V584Z', '#4A1A18', 3.4)
        + shape('M912 430Q926 356 1010 350Q1094 356 1108 430L1090 424Q1078 384 1010 380Q942 384 930 424Z', C.bronze1, 3)
        + shape('M906 520H1114V584H906Z', '#5A221C', 3)
        + fall_flag(OURS)
        + pillar(850, 640, 54, 640, '#6E241C')
        + pillar(1180, 640, 54, 640, '#6E241C')
        + glow(800, 520, 380, 300, '#FFB45A', 0.7)
        # he writes
        + shade(690, 640, 150, 14, 0.5)
        + actor(
            650,
            640,
            2.15,
            robe='#4E4A56',
            trim='#C9BFA8',
            belt='#2A242A',
            hat='guan',
            old=True,
            beard=2.2,
            kneel=True,
            hip=(0, -56),
            lean=16,
            tilt=22,
            arms=[(44, -8), (70, -14)],
            mood='sad',
            hang=30,
            tool=stroke('M-4 12L12 -34', 5) + stroke('M-4 12L12 -34', 3, '#C9A46A') + stroke('M-5 14L-8 22', 5, INK),
        )
        + shape('M740 556H1000V572H740Z', '#6E3A26', 3)
        + shape('M758 572H778V640H758ZM962 572H982V640H962Z', '#4A241A', 3)
        + shape('M764 546L784 538H900L914 548V556H764Z', '#E4C88E', 2.4)
        + stroke(''.join(f'M{i} 540V554' for i in range(790, 908, 13)), 1.6, '#7A5527', 0.7)
        + lamp(950, 556, 0.8)
        + rolled(600, 648)
        + rolled(512, 652, 0.9)
        + rolled(560, 634, 0.9)
        + annals(1244, 62, 556)
        + embers(74, 24, 480, 820, 120, 520)
        + beams(46, '#1E100E')
    )


def cloth(over, ray, box, draw):
    """Where each lies in the scene, from its upper left corner; Deed.xml and Ending.xml place them by it."""
    return layer(f'{over}-{ray}', f'To dye and lay over {over}', box)(lambda: draw(CLOTH))


cloth('deed-conquest', 'flag', (1212, 76, 428, 321), conquest_flag)
cloth('deed-conquest', 'old', (590, 732, 260, 232), conquest_old)
cloth('deed-capital-lost', 'flag', (546, 207, 243, 212), lost_flag)
cloth('deed-capital-taken', 'flag', (500, 850, 410, 230), capital_flag)
cloth('deed-realm-falls', 'flag', (971, 867, 352, 210), ruin_flag)
cloth('deed-captive', 'flag', (811, 116, 718, 328), captive_flag)
cloth('deed-unity', 'flag', (440, 104, 1520, 230), unity_flag)
cloth('deed-fall', 'flag', (880, 70, 240, 320), fall_flag)
LED_IN = (600, 180, 1440, 840)
undyed('deed-captive-ours', 'The victors, to dye and lay over deed-captive', LED_IN, light=0.85)(
    lambda: led_in(theirs='#000000')
)
undyed('deed-captive-theirs', 'The captive, to dye and lay over deed-captive', LED_IN, light=0.85)(
    lambda: led_in(ours='#000000')
)
undyed('deed-unity-court', 'To dye and lay over deed-unity', (400, 330, 1620, 540))(unity_court)
undyed('deed-conquest-men', 'To dye and lay over deed-conquest', (420, 400, 1560, 290))(conquerors)
undyed('deed-capital-taken-men', 'To dye and lay over deed-capital-taken', (280, 160, 1840, 900))(entering)
