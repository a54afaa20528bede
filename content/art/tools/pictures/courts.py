"""Courts for events of any year, beside the council of scenes.py: over a map, with gifts, at a lord's table."""

from actors import actor
from canvas import W, glow, grad, rect, ruler, scene
from common import C
from painting import at, beams, birds, disc, drape, hills, mat, room, shade, stars
from people import man
from props import cauldron, dais, jue, person, seat
from things import flame, lamp, pillar, roof, shape, stroke, wall

SILK, RIVER = '#EBDDBF', '#4F7F8A'


def pointer(length):
    return stroke(f'M-14 0H{length}', 8) + stroke(f'M-14 0H{length}', 4.4, C.bronze2)


def land():
    """A map on a low table, seen from above its near edge."""
    peak = 'l26 -40 14 18 12 -14 24 36'
    towns = [(1010, 858), (1130, 900), (1262, 850), (1370, 898), (1180, 826), (1440, 846)]
    return (
        shade(1210, 1010, 430, 26, 0.5)
        + shape('M800 930L890 790H1530L1620 930Z', '#5A2E1E', 3.6)
        + shape('M800 930H1620V962H800Z', '#3A1C14', 3.4)
        + stroke('M850 962V1012M1570 962V1012', 22)
        + stroke('M850 962V1012M1570 962V1012', 14, '#5A2E1E')
        + shape('M842 918L918 802H1502L1578 918Z', SILK, 2.8)
        + stroke('M870 904L936 814H1484L1550 904Z', 2.4, C.bronze1, 0.8)
        + stroke('M930 822C1010 850 980 880 1080 878S1200 818 1290 832S1400 880 1540 872', 9, RIVER, 0.85)
        + stroke('M1100 908C1180 880 1220 896 1330 872', 6, RIVER, 0.7)
        + stroke(f'M960 846{peak}M1300 826{peak}M1214 900{peak}', 3, '#5E6E4E')
        + stroke('M1010 858L1130 900L1262 850L1370 898M1180 826L1262 850L1440 846', 3, '#8A5A34', 0.8)
        + ''.join(
            shape(f'M{x - 9} {y}V{y - 12}H{x + 9}V{y}Z', '#2A1B14', 1.6)
            + stroke(f'M{x} {y - 12}V{y - 48}', 4)
            + shape(f'M{x} {y - 48}L{x + 28} {y - 40}L{x} {y - 30}Z', colour, 2)
            for (x, y), colour in zip(towns, (C.cinnabar, C.cinnabar, '#34527E', '#34527E', '#D9A33A', C.cinnabar))
        )
    )


def war_council(headless=False, robe='#2E2A32'):
    return (
        room(y=740, back=('#1A1620', '#4A2A26'), floor=('#4A2A20', '#170D0B'))
        + shape('M690 130H1710V700H690Z', '#2A1512', 5)
        + rect(706, 146, 988, 540, grad((0, '#27384E'), (0.7, '#5E6E7E'), (1, '#B98A62')))
        + f'<svg x="706" y="146" width="988" height="540" viewBox="706 146 988 540">'
        + stars(5, 60, 420)
        + disc(1216, 330, 92, '#F6E4B4')
        + hills(21, 640, 150, 170, '#34485A', '#2A3644', foot=700, alpha=0.5)
        + hills(8, 690, 90, 130, '#24303A', '#1A2228', foot=700, alpha=0.4)
        + '</svg>'
        + stroke('M953 146V686M1447 146V686', 9, '#3A1C16')
        + drape(690, 130, 190, 590, '#7A2A20')
        + drape(1710, 130, 190, 590, '#7A2A20', False)
        + glow(1210, 800, 760, 420, '#FFC878', 0.62)
        + ''.join(
            person(x, 880, k, robe=robe, hat='helm', armour=C.bronze1, narrow=True, facing=way, beard=beard)
            for x, k, robe, way, beard in (
                (250, 1.6, '#5A2A22', 1, 1),
                (450, 1.55, '#3E4A48', 1, 0.7),
                (2000, 1.55, '#4A3A52', -1, 1.2),
                (2190, 1.6, '#5A4A2A', -1, 0),
            )
        )
        + land()
        + shade(640, 1012, 170, 16, 0.5)
        + actor(
            650,
            1010,
            2.6,
            headless=headless,
            robe=robe,
            trim=C.bronze2,
            belt=C.cinnabar,
            hat='mian',
            beard=1.2,
            lean=17,
            tilt=4,
            feet=[(42, 0), (-34, 0)],
            hip=(0, -108),
            arms=[(24, 20, 1.05), (84, 40)],
            mood='proud',
            hang=38,
            tool=f'<g transform="rotate(20)">{pointer(134)}</g>',
        )
        + shade(1790, 1012, 170, 16, 0.5)
        + actor(
            1780,
            1010,
            2.45,
            facing=-1,
            robe='#3F5A66',
            trim=C.silk1,
            hat='guan',
            beard=2,
            old=True,
            lean=8,
            arms=[(30, -34, 1.05), (58, 4)],
            mood='sad',
            hang=40,
        )
        + lamp(540, 800, 1.2)
        + lamp(1880, 800, 1.2)
        + pillar(120, 1020, 96, 1020, '#8E2F22')
        + pillar(2280, 1020, 96, 1020, '#8E2F22')
        + beams(84, '#241210')
    )


scene('event-war-council', 'Event: over the map the king points where to march, and one warns him', edge=0.55)(
    war_council
)
ruler('event-war-council', (400, 250, 640, 780), war_council, edge=0.55)


def torch(x, y, k):
    return at(
        x,
        y,
        k,
        stroke('M0 0V-200M-34 0L0 -70L34 0', 11)
        + stroke('M0 0V-200M-34 0L0 -70L34 0', 6, '#6E4A2E')
        + shape('M-30 -230H30L20 -196H-20Z', C.bronze1, 3)
        + flame(0, -226, 2.6),
    )


def casket():
    """Open, with something in it that gives light."""
    return (
        glow(26, -24, 92, 80, '#F4FFE4', 0.8)
        + shape('M-8 -8L-16 -52H66L60 -8Z', '#4A1A16', 2.4)
        + '<circle cx="26" cy="-20" r="17" fill="#E8FFE8" stroke="#2A4A3E" stroke-width="2.200"/>'
        + '<path d="M15 -26Q20 -34 30 -32" fill="none" stroke="#FFF" stroke-width="3.400"/>'
        + shape('M-12 18V-10H64V18Z', '#8E2F22', 2.4)
        + stroke('M-12 -2H64M26 -10V8', 3, C.bronze3)
    )


def gifts(headless=False, robe='#2E2A32'):
    return (
        rect(0, 0, W, 760, grad((0, '#18202E'), (0.7, '#3E4658'), (1, '#8A6250')))
        + stars(11, 90, 420)
        + hills(31, 560, 130, 230, '#2E3A4A', '#3A4250', foot=760, alpha=0.4)
        + wall(700, 760, 1500, 150, colour='#6E5A4A', merlons=26, gate=0.1)
        + rect(0, 756, W, 330, grad((0, '#6A4A36'), (1, '#2A1A14')))
        + stroke('M0 830H2400M0 930H2400M420 756L240 1080M900 756L820 1080M1380 756L1400 1080', 3, '#1A100C', 0.35)
        + glow(1180, 760, 800, 460, '#FFB45E', 0.42)
        + shape('M1480 760H2400V300H1480Z', '#4A1E18', 4)
        + ''.join(rect(x, 330, 88, 430, '#D9B47A' if i % 2 else '#A8382A') for i, x in enumerate(range(1500, 2400, 88)))
        + roof(1960, 330, 1120, 190, '#26302E', 4)
        + shape('M1400 880L1440 790H2400V880Z', '#B99A6E', 3.4)
        + shape('M1400 880H2400V930H1400Z', '#8A6A48', 3.4)
        + shape('M1300 970L1330 930H2400V970Z', '#B99A6E', 3.4)
        + shape('M1300 970H2400V1010H1300Z', '#8A6A48', 3.4)
        + seat(1860, 850, 1.05)
        + ''.join(
            man(x, y, k, arm='hold', robe=robe, hat=hat, beard=beard, old=beard > 1.5)
            for x, y, k, robe, hat, beard in (
                (190, 880, 1.65, '#3F5A66', 'guan', 1),
                (330, 900, 1.7, '#5A3A4A', 'cap', 0),
                (480, 880, 1.65, '#4A5A3E', 'guan', 2),
            )
        )
        + at(
            262,
            1010,
            1.1,
            shape('M-120 0V-60H120V0Z', '#5A2A1E', 3)
            + ''.join(
                shape(f'M{38 * i} -60V-106Q{38 * i + 19} -122 {38 * i + 38} -106V-60Z', colour, 2.4)
                for i, colour in enumerate(('#34527E', '#D9A33A', '#3F7D6B', '#AD3628', '#65477F', C.silk1), -3)
            )
            + stroke('M-120 -34H120', 4, C.bronze2),
        )
        + torch(700, 900, 1.25)
        + shade(960, 1014, 220, 18, 0.5)
        + actor(
            960,
            1012,
            2.65,
            robe='#3E6A78',
            trim=C.silk1,
            belt=C.bronze2,
            hat='tall',
            beard=1,
            kneel=True,
            hip=(0, -62),
            lean=14,
            tilt=-16,
            arms=[(4, -14, 1.05), (8, -10, 1.05)],
            hang=34,
            tool=casket(),
        )
        + shade(1640, 872, 150, 14, 0.45)
        + actor(
            1650,
            870,
            2.35,
            headless=headless,
            facing=-1,
            robe=robe,
            trim=C.bronze2,
            belt=C.cinnabar,
            hat='mian',
            beard=1,
            lean=13,
            feet=[(38, 0), (-28, 0)],
            hip=(0, -108),
            arms=[(26, -10, 1.02), (70, 20)],
            hang=36,
        )
        + person(2090, 880, 1.8, facing=-1, robe='#7A5A2A', hat='guan', beard=1.8, old=True, arms=[(30, -50), (60, 0)])
        + person(2260, 884, 1.8, facing=-1, robe='#5A3A4A', hat='lady', skin='#F2D3B0', arms=[(40, -60), (60, 0)])
    )


scene('event-gifts', 'Event: by torchlight an envoy opens his casket before the king', edge=0.5)(gifts)
ruler('event-gifts', (1390, 180, 460, 700), gifts, edge=0.5)


def table(x, y, k):
    """With what a guest gets."""
    return at(
        x,
        y,
        k,
        shape('M-92 0L-78 -26H78L92 0Z', '#7A2A20', 2.8)
        + shape('M-92 0H92V12H-92Z', '#3A1612', 2.6)
        + stroke('M-78 12V40M78 12V40', 10)
        + stroke('M-78 12V40M78 12V40', 6, '#5A2018')
        + shape('M-58 -14H-18Q-22 2 -38 2Q-54 2 -58 -14Z', C.bronze2, 2)
        + shape('M-54 -15Q-38 -32 -22 -15Z', '#C98A4A', 2)
        + shape('M22 -12V-34Q22 -40 30 -42V-50H44V-42Q52 -40 52 -34V-12Z', C.bronze1, 2),
    )


@scene('event-guests', "Event: at a lord's table the guest on the last mat stands up", edge=0.5)
def guests():
    def guest(x, y, k, way, robe, hat, beard, arms):
        looks = dict(robe=robe, hat=hat, beard=beard, old=beard > 1.5, kneel=True, hip=(0, -56))
        return (
            mat(x, y + 4, 190 * k / 1.7)
            + actor(x, y, k, facing=way, arms=arms, **looks)
            + table(x + way * 112 * k / 1.7, y + 8, k / 1.9)
        )

    return (
        room(
            y=700,
            back=('#3A2418', '#8A5A34'),
            floor=('#6E4630', '#24150F'),
            windows=[(x, 180, 180, 330, '#F0C98A') for x in (150, 400, 1820, 2070)],
        )
        + shape('M860 170H1540V600H860Z', '#2A1512', 5)
        + rect(876, 186, 648, 398, '#E4CF9E')
        + '<svg x="876" y="186" width="648" height="398" viewBox="876 186 648 398">'
        + disc(1400, 290, 46, C.cinnabar, 0.85)
        + hills(17, 500, 190, 190, '#8FA79A', '#C9C29A', foot=590, alpha=0.4)
        + hills(40, 560, 120, 150, '#4F6A62', '#8FA08A', foot=590, alpha=0.5)
        + birds([(1010, 300), (1060, 276), (1120, 300)], '#3A2D25', 0.8)
        + '</svg>'
        + stroke('M1092 186V584M1308 186V584', 6, '#5A3A24')
        + glow(1200, 560, 800, 460, '#FFD08A', 0.5)
        + dais(1200, 740, 620)
        + man(1200, 752, 1.95, pose='kneel', front=True, robe='#65477F', trim=C.bronze2, hat='crown', beard=0.9)
        + at(
            1200,
            770,
            1,
            shape('M-150 0L-128 -30H128L150 0Z', '#7A2A20', 3)
            + shape('M-150 0H150V16H-150Z', '#3A1612', 3)
            + cauldron(-66, -12, 0.34)
            + at(64, -14, 0.9, jue),
        )
        + guest(520, 826, 1.55, 1, '#3F7D6B', 'guan', 1.8, [(30, -40), (66, 10)])
        + guest(1800, 826, 1.55, -1, '#34527E', 'guan', 1.1, [(40, 0), (66, 10)])
        + guest(260, 930, 1.85, 1, '#8A5A2A', 'cloth', 0.9, [(48, 6), (66, 10)])
        + guest(2120, 930, 1.85, -1, '#7A3A4A', 'cap', 0, [(20, -60), (66, 10)])
        + mat(790, 1030, 300)
        + shade(770, 1022, 160, 16, 0.5)
        + actor(
            790,
            1018,
            2.6,
            robe='#B9A27A',
            trim='#5E4424',
            belt='#3A241A',
            hat='bun',
            beard=0.7,
            lean=6,
            tilt=-6,
            feet=[(40, 0), (-30, 0)],
            arms=[(6, -22, 1.03), (92, 60)],
            mood='proud',
            hang=36,
            behind=stroke('M-46 -96L34 -132', 13) + stroke('M-46 -96L34 -132', 8, '#3A4A46'),
        )
        + guest(1610, 990, 2.2, -1, '#4A5A3E', 'guan', 1.3, [(10, -66), (60, 0)])
        + pillar(90, 1030, 96, 1030, '#8E2F22')
        + pillar(2310, 1030, 96, 1030, '#8E2F22')
        + beams(84, '#3A1D14')
    )
