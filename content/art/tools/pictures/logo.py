"""What comes before the first screen: the mark, whose layers move, and a word to the reader."""

from common import C, Chance, FONTS, gradient, n, publish, svg, text, vtext
from stills import still
from things import cloud, ridge, shape, stroke


# A bronze mirror of the time shows the rider of the first screen.
W = 960
H = 836
x = 480
y = 330
R = 268


def comes(first, last, dx, dy, body):
    """The layer appears from frame `first` to `last`, on its way from (dx, dy); pictures.tsv lists the frames."""
    return f'<g data-comes="{first} {last} {dx} {dy}">{body}</g>'


signs = 28
shan = stroke('M-17 9H17M-17 9L-11 -9M0 9V-14M17 9L11 -9', 4.5, '#3A2814', 0.8)
rim = [f'<g transform="rotate({n(i * 360 / signs, 2)}) translate(0 -290)">{shan}</g>' for i in range(signs)]
mirror = (
    f'<g transform="translate({x} {y})">\n'
    + f'<circle r="314" fill="url(#bronze)" stroke="{C.bronze0}" stroke-width="4"/>'
    + f'<circle r="306" fill="none" stroke="{C.bronze3}" stroke-width="3"/>\n'
    + ''.join(rim)
    + f'<circle r="{R + 5}" fill="{C.lacquer0}" stroke="{C.bronze3}" stroke-width="3"/></g>'
)


def hill(seed, base, amp, step, fill):
    r = ridge(seed, base, amp, step, W, H)
    return f'<path d="{r.d}" fill="url(#{fill})"/>' + stroke(r.top, 2.4, '#23352F', 0.5)


def haze(cx, cy, size):
    return cloud(cx, cy, size, '#FBF0D4', '#D8B980', 0.92)


cliff = (
    '<path d="M150 700V520C260 490 420 486 560 500C600 506 604 524 570 534C550 544 556 566 520 576'
    + 'C480 592 480 640 440 700Z" fill="url(#rock)" stroke="#14110F" stroke-width="4"/>'
    + stroke('M240 530Q360 510 480 514M300 570Q380 556 450 560', 3, '#8FA083', 0.4)
)
rider = still('general', 'spell', 0.62, 'general,horse.bay,weapon.ji,red')


def glyph(s, i):
    return comes(
        20 + i * 2,
        25 + i * 2,
        0,
        22,
        text(s, 192 + i * 160, 806, 138, C.bronze3, anchor='middle', weight='bold', font=FONTS.title),
    )


seal = (
    f'<rect x="762" y="690" width="52" height="116" rx="5" fill="{C.cinnabar}"/>'
    + '<rect x="767" y="695" width="42" height="106" rx="3" fill="none" stroke="#FBE6C8"'
    + ' stroke-width="2"/>'
    + vtext('战国', 788, 740, 36, '#FFF1D8', weight='bold', leading=1.28)
)

publish(
    'art/scenes/logo.svg',
    svg(
        W,
        H,
        "\n<title>The game's mark: its layers move in, frame by frame</title>\n"
        + f'<defs><clipPath id="in"><circle cx="{x}" cy="{y}" r="{R}"/></clipPath>\n'
        + gradient('bronze', (0, C.bronze2), (0.5, C.bronze1), (1, C.bronze0))
        + gradient('sky', (0, '#D9B67C'), (0.5, '#F0D9A8'), (1, '#F8EBCB'))
        + gradient('sun', (0, '#DA5A41'), (1, '#BA3728'))
        + '\n'
        + gradient('far', (0, '#A9B7A8'), (1, '#EBDDB8'))
        + gradient('middle', (0, '#7FA197'), (1, '#D9D6B0'))
        + gradient('near', (0, '#4E8378'), (1, '#B9C6A2'))
        + gradient('rock', (0, '#3E4F42'), (0.5, '#2A342F'), (1, '#161311'))
        + f'</defs>\n{comes(1, 7, 0, 0, mirror)}\n'
        + '<g clip-path="url(#in)">\n'
        + comes(4, 10, 0, 0, f'<rect width="{W}" height="{H}" fill="url(#sky)"/>')
        + '\n'
        + comes(6, 24, 0, 260, '<circle cx="520" cy="270" r="142" fill="url(#sun)"/>')
        + '\n'
        + comes(6, 18, 0, 110, hill(12, 470, 170, 130, 'far'))
        + f'\n{comes(10, 34, 150, 0, haze(640, 400, 0.8) + haze(290, 330, 0.62))}\n'
        + comes(8, 20, 0, 130, hill(31, 530, 150, 170, 'middle'))
        + '\n'
        + comes(10, 22, 0, 150, hill(77, 590, 130, 190, 'near'))
        + f'\n{comes(12, 24, -150, 70, cliff)}\n'
        + '</g>\n'
        + comes(16, 28, -80, 0, f'<g transform="translate(440 506) scale(.96)">{rider}</g>')
        + '\n'
        + '\n'.join(glyph(each, i) for i, each in enumerate(('竹', '帛', '山', '河')))
        + f'\n{comes(31, 34, 0, -34, seal)}\n',
    ),
)

# A word to the reader, on bamboo: the title, then each column from right to left.
columns = ['告读者', '', '本作取材于战国史事', '人物言行年月疆界', '多有增删不可尽信', '', '久坐伤身每过一岁', '请离席片刻再议天下', '']
W = 1920
H = 1080
w = 92
h = 720
top = 180
left = (W - len(columns) * w) / 2
q = Chance(6)


def slip(words, i):
    x = left + (len(columns) - 1 - i) * w
    y = top + q.between(-7, 7)
    grain = ''.join(
        f'M{n(x + q.between(12, w - 12))} {n(top + q.between(20, 200))}v{n(q.between(120, 420))}' for _ in range(4)
    )
    return (
        shape(f'M{n(x + 2)} {n(y)}H{n(x + w - 2)}V{n(y + h)}H{n(x + 2)}Z', 'url(#bamboo)', 2.4)
        + stroke(f'M{n(x + 6)} {n(y + 4)}V{n(y + h - 4)}', 3, '#F6E6BE', 0.8)
        + stroke(grain, 1.6, '#A9803F', 0.35)
        + stroke(f'M{n(x + 4)} {n(top + 470 + q.between(-60, 60))}h{w - 8}', 2, '#A9803F', 0.5)
        + (
            vtext(words, x + w / 2, top + 138, 48, C.ink0, weight='bold', leading=1.22, font=FONTS.title)
            if i
            else vtext(words, x + w / 2, top + 152, 62, C.cinnabar_dark, weight='bold', leading=1.4, font=FONTS.title)
        )
    )


def cord(y):
    """It dips and rises from slip to slip."""
    waves = ''.join(
        f'Q{n(left + (i + 0.5) * w)} {y + (-7 if i % 2 else 7)} {n(left + (i + 1) * w)} {y}'
        for i, _ in enumerate(columns)
    )
    line = f'M{n(left - 26)} {y}H{n(left)}{waves}h26'
    return stroke(line, 9) + stroke(line, 5, C.cinnabar) + stroke(line, 1.4, C.cinnabar_light)


publish(
    'art/scenes/notice.svg',
    svg(
        W,
        H,
        '\n<title>A word to the reader</title>\n'
        + '<defs>'
        + gradient('bamboo', (0, '#EBD3A0'), (0.5, '#DDBE82'), (1, '#C9A566'))
        + '<radialGradient id="light"><stop offset="0" stop-color="#6A3A22" stop-opacity=".7"/>'
        + '<stop offset="1" stop-color="#000000" stop-opacity="0"/></radialGradient></defs>\n'
        + f'<rect width="{W}" height="{H}" fill="#000000"/>'
        + '<ellipse cx="960" cy="540" rx="900" ry="560" fill="url(#light)"/>\n'
        + '\n'.join(slip(each, i) for i, each in enumerate(columns))
        + f'{cord(top + 64)}{cord(top + h - 60)}\n',
    ),
)
