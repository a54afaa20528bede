"""People in robes, drawn simply: 200 high at size 1, facing right. actors.py has those who act."""
from types import SimpleNamespace

from common import C, mix, n
from things import shape, stroke

LINE = 2.2
BLACK, SHOE, LIPS, ROUGE, GREY = '#241915', '#2A1F1B', '#8A4630', '#B9392E', '#CFC7B8'
USUAL = dict(
    robe='#7A3A2C',
    trim=C.silk1,
    belt='#3A241A',
    skin='#E0B088',
    hair='#2A1F1B',
    hat='bun',
    cap='#6A5442',  # the colour of a cloth round the head
    beard=0,  # its length
    old=False,
    pose='stand',  # or walk, kneel, back, front
    front=False,  # for one who kneels
    arm='stand',  # the hands in the sleeves; or point, raise, hold, work, low
    tool='',  # drawn in the hand
    facing=1,  # -1: left
    lean=0,
)
ARMS = {'point': -28, 'raise': -62, 'hold': 12, 'work': -118, 'low': 48}


def hat(who):
    if who.hat == 'mian' and who.front:
        return (
            shape('M-11 -12V-27H11V-12Z', BLACK, LINE)
            + shape('M-25 -31H25V-26H-25Z', '#1A1210', LINE)
            + stroke(
                'M-21 -25V-13M-14 -25V-14M-7 -25V-15M0 -25V-15M7 -25V-15M14 -25V-14M21 -25V-13', 2, C.cinnabar_light
            )
        )
    return {
        'none': '',
        'bun': shape('M-10 -17Q-12 -28 -4 -28Q4 -28 2 -17Z', who.hair, LINE) + stroke('M-12 -18H4', 2, C.bronze2),
        'guan': shape('M-13 -11Q-14 -34 -6 -36L7 -32Q10 -20 10 -11Q-2 -16 -13 -11Z', BLACK, LINE)
        + stroke('M-16 -17H14', 2, C.bronze2)
        + stroke('M9 -8Q10 4 3 13', 1.4, BLACK),
        'crown': shape('M-8 -15L-11 -25Q-6 -23 -5 -29Q-1 -25 0 -32Q1 -25 5 -29Q6 -23 10 -25L7 -15Z', C.bronze2, 1.6)
        + stroke('M-18 -19L17 -21', 2.2, C.bronze3)
        + f'<circle cx="17" cy="-21" r="2.4" fill="{C.jade_light}"/>',
        'mian': shape('M-11 -12V-26H8V-12Z', BLACK, LINE)
        + shape('M-22 -30L22 -27V-23L-22 -26Z', '#1A1210', LINE)
        + stroke('M21 -24V-10M16 -24V-11M-20 -26V-12M-15 -26V-13', 2, C.cinnabar_light),
        'cloth': shape('M-14 -5Q-15 -22 0 -21Q12 -20 12 -9Q-2 -14 -14 -5ZM-13 -8L-25 0L-22 -11Z', who.cap, LINE),
        'straw': shape('M-26 -8Q-4 -36 0 -34Q6 -34 25 -6Q0 -14 -26 -8Z', '#C9A45C', LINE)
        + stroke('M-12 -13L0 -32M12 -11L1 -32', 1, '#7A5A2C'),
        'lady': shape('M-14 -10Q-22 -32 -6 -34Q10 -34 6 -15Z', who.hair, LINE)
        + stroke('M-20 -26L10 -20M6 -24L14 -30', 2, C.bronze3)
        + f'<circle cx="14" cy="-30" r="2.6" fill="{C.cinnabar_light}"/>',
        'helm': shape('M-14 4Q-18 -24 0 -24Q13 -23 12 -8L2 -9L-4 8Z', '#4A4038', LINE)
        + shape('M-4 -23Q-12 -38 -24 -32Q-14 -30 -12 -20Z', C.cinnabar, 1.6),
    }[who.hat]


def face_ahead(who):
    chin = 12 + who.beard * 6
    beard = f'M-8 7Q0 4 8 7Q7 {chin} 0 {16 + who.beard * 10}Q-7 {chin} -8 7Z'
    return (
        shape('M-11 -10Q-13 6 0 15Q13 6 11 -10Q0 -20 -11 -10Z', who.skin, LINE)
        + stroke('M-7 -2H-3M3 -2H7', 2.2)
        + stroke('M-8 -6L-2 -5M8 -6L2 -5', 1.5)
        + stroke('M0 -1V4', 1.2, LIPS)
        + stroke('M-3 8H3', 1.6, ROUGE if who.hat == 'lady' else LIPS)
        + (shape(beard, '#D9D2C4' if who.old else who.hair, 1.4) if who.beard else '')
        + shape('M-12 2Q-16 -20 0 -20Q16 -20 12 2Q11 -9 0 -11Q-11 -9 -12 2Z', GREY if who.old else who.hair, LINE)
    )


def face_aside(who):
    chin, curl = 14 + who.beard * 5, 12 + who.beard * 5
    beard = f'M-2 7Q4 9 10 7Q10 {chin} 5 {17 + who.beard * 12}Q-2 {curl} -2 7Z'
    lock = 'L-12 34L-20 30Q-18 10 -15 0' if who.hat == 'lady' else ''
    hair = f'M11 -7Q10 -18 -2 -18Q-15 -16 -13 1Q-12 8 -7 10{lock}Q-7 2 -3 -4Q4 -6 11 -7Z'
    return (
        shape('M-8 -13Q-12 2 -6 11Q1 17 8 11L10 6L13.500 3L11 -3Q12 -12 3 -15Q-4 -16 -8 -13Z', who.skin, LINE)
        + stroke('M5 -2H9', 2.2)
        + stroke('M4 -6L10 -6.500', 1.6)
        + stroke('M6 8H9', 1.4, LIPS)
        + (shape(beard, '#D9D2C4' if who.beard > 1 and who.old else who.hair, 1.4) if who.beard else '')
        + shape(hair, GREY if who.old else who.hair, LINE)
    )


def sleeve(who):
    if who.arm == 'stand':
        return (
            shape('M-12 -44C-22 -30 -18 -12 -6 -6L10 22L34 18L34 -14L12 -20Q6 -44 -12 -44Z', who.robe, LINE)
            + stroke('M30 18V-12', 3, who.trim)
            + shape('M32 -15Q40 -15 40 -9Q39 -4 33 -5Z', who.skin, 1.4)
        )
    angle = ARMS[who.arm]
    tool = f'<g transform="translate(50 1) rotate({-angle - who.lean})">{who.tool}</g>' if who.tool else ''
    return (
        f'<g transform="translate(-2 -40) rotate({angle})">'
        + shape('M-9 -6Q2 -14 10 -6L44 -4L46 14L26 26L4 12Q-8 8 -9 -6Z', who.robe, LINE)
        + tool
        + shape('M43 -4L53 -5Q58 0 54 6L45 8Z', who.skin, 1.6)
        + '</g>'
    )


def chest(who, dark):
    if who.front or who.pose == 'back':
        drawn = shape('M-19 -46Q0 -54 19 -46L30 6L38 10L24 20L17 8H-17L-24 20L-38 10L-30 6Z', who.robe, LINE)
        drawn += stroke('M-9 -48L9 -22M9 -48L-9 -22', 3.4, who.trim) if who.front else stroke('M0 -48V4', 1.2, dark)
    else:
        drawn = shape('M-17 -45Q0 -54 14 -45L19 6Q0 12 -20 6Z', who.robe, LINE)
        drawn += stroke('M1 -49L12 -26L2 -2', 3.4, who.trim)
    drawn += stroke('M-19 4Q0 10 19 4', 4.6, who.belt)
    if who.front:  # the hands in the sleeves
        drawn += shape('M-30 -6Q-14 -12 0 -7Q14 -12 30 -6L24 12Q10 18 0 15Q-10 18 -24 12Z', who.robe, LINE)
        return drawn + stroke('M-4 -6V14M4 -6V14', 2.6, who.trim)
    return drawn if who.pose == 'back' else drawn + sleeve(who)


def skirt(who, dark):
    if who.pose == 'kneel' and who.front:
        return (
            shape('M-52 0C-54 -24 -32 -44 -18 -46H18C32 -44 54 -24 52 0Z', who.robe, LINE)
            + stroke('M-52 0H52', 3, who.trim)
            + stroke('M-20 -34Q-34 -22 -40 -6M20 -34Q34 -22 40 -6', 1.6, dark)
        )
    if who.pose == 'kneel':
        return (
            shape('M-38 0C-42 -26 -28 -44 -18 -46H18C34 -42 46 -18 50 0Z', who.robe, LINE)
            + stroke('M-30 -3Q6 -10 46 -4M4 -34Q22 -28 34 -8', 1.6, dark)
            + stroke('M-38 0H50', 3, who.trim)
        )
    if who.pose == 'walk':
        return (
            shape('M-20 -114C-28 -70 -42 -34 -44 -6L-26 -2L-8 -8L10 -2H36C34 -44 26 -82 19 -114Z', who.robe, LINE)
            + shape('M-42 -6L-24 -2L-26 4H-46ZM14 -4H34L42 4H14Z', SHOE, 1.6)
            + stroke('M-10 -90Q-16 -46 -18 -12M8 -90Q14 -50 12 -10', 1.6, dark)
        )
    return (
        shape('M-20 -114C-28 -70 -34 -30 -36 -3Q0 5 34 -3C30 -40 26 -80 19 -114Z', who.robe, LINE)
        + stroke('M-12 -92Q-18 -50 -20 -8M6 -92Q10 -50 10 -6', 1.6, dark)
        + stroke('M-35 -5Q0 3 33 -5', 3.4, who.trim)
        + ('' if who.front or who.pose == 'back' else shape('M14 -2H36L42 4H12Z', SHOE, 1.4))
    )


def man(x, y, size, **looks):
    """Stands on (x, y). looks: see USUAL."""
    who = SimpleNamespace(**USUAL | looks)
    who.front = who.front or who.pose == 'front'
    dark = mix(who.robe, '#120C0A', 0.32)
    if who.front:
        head = face_ahead(who)
    elif who.pose == 'back':
        head = shape('M-11 -12Q-13 8 -5 12H6Q13 8 11 -12Q0 -22 -11 -12Z', who.hair, LINE)
    else:
        head = face_aside(who)
    neck = 0 if who.front or who.pose == 'back' else 1
    return (
        f'<g transform="translate({n(x)} {n(y)}) scale({n(size * who.facing, 3)} {n(size, 3)})">{skirt(who, dark)}'
        f'<g transform="translate(0 {-48 if who.pose == "kneel" else -112}) rotate({who.lean})">{chest(who, dark)}'
        f'<g transform="translate({neck} -64)">{shape("M-5 8H5V18H-5Z", who.skin, 1.4)}{head}{hat(who)}</g></g></g>'
    )
