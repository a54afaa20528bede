#!/usr/bin/env python3
"""Shows a battlefield as the game's camera sees it, with two armies on it.

  battlefield.py grass out.png                       (camera at x 0, z -30)
  battlefield.py desert out.png --x 600 --z 120 --width 2400 --apart 300

Needs python3, rsvg-convert and ImageMagick's convert.  The numbers are explained in fields/NOTES.md.
"""
import argparse, base64, math, os, subprocess, sys

TOOLS = os.path.dirname(os.path.abspath(__file__))
HERE, FIGURES = (os.path.join(TOOLS, '..', folder) for folder in ('fields', 'figures'))
sys.path.insert(0, os.path.join(TOOLS, 'figures'))
import figtool

UNIT = 2.25  # canvas pixels of one unit in the distance and at the middle of the view
FOCAL = 540 / math.tan(math.radians(19))  # field of view 38 degrees, 1080 high
SIN, COS = math.sin(math.radians(20)), math.cos(math.radians(20))
RIG_Y, RIG_Z = 238, -655  # where the camera's parent stands
TILE_W, TILE_H = 1100, 400  # units covered by one ground tile
FAR, NEAR = 200, -560  # the ground reaches from z 200 to below the screen
DRIFT = {'background': -100, 'midground': -200, 'foreground': -300}  # at camera x 1000


def png(path, scale):
    return subprocess.run(['rsvg-convert', '-z', str(scale), path], check=True, capture_output=True).stdout


def image(data, x, y, w, h):
    return (
        f'<image x="{x:.1f}" y="{y:.1f}" width="{w:.1f}" height="{h:.1f}" preserveAspectRatio="none"'
        f' href="data:image/png;base64,{base64.b64encode(data).decode()}"/>'
    )


class Camera:
    def __init__(self, x, z, width):
        self.x, self.z, self.width = x, z, width

    def see(self, x, y, z):
        """Canvas position of a point, and the pixels of one unit there."""
        x, y, z = x - self.x, y - RIG_Y, z - self.z - RIG_Z
        depth, up = z * COS - y * SIN, y * COS + z * SIN
        return self.width / 2 + FOCAL * x / depth, 540 - FOCAL * up / depth, FOCAL / depth


def distance(field, cam):
    """The three layers in the distance: seen without perspective by a camera of their own."""
    out, eye = [], cam.z / 180 * 50 - 150
    for layer, drift in DRIFT.items():
        path = os.path.join(HERE, field, layer + '.svg')
        if not os.path.exists(path):
            continue
        w, h = size(path)
        x = cam.width / 2 - w / 2 + drift * cam.x / 1000 * UNIT
        out.append(image(png(path, 1), x, 540 + (128 + eye) * UNIT - h, w, h))
    return ''.join(out)


def size(path):
    head = open(path, encoding='utf-8').read(400)
    return [float(head.split(k + '="')[1].split('"')[0]) for k in ('width', 'height')]


def ground(field, cam, shade):
    w, h = size(os.path.join(HERE, field, 'ground.svg'))
    tile = png(os.path.join(HERE, field, 'ground.svg'), 2)
    w, h = w * 2, h * 2
    corners = []
    for u, v, z in ((0, 0, 200), (1, 0, 200), (1, 1, -200), (0, 1, -200)):
        px, py, _ = cam.see((u - 0.5) * TILE_W, 0, z)
        corners += [u * w, v * h, px, py]
    top = cam.see(0, 0, FAR)[1]
    row = int(top)  # nothing above: towards the horizon it would take minutes
    out = subprocess.run(
        [
            'convert',
            'png:-',
            '-virtual-pixel',
            'Tile',
            '-define',
            f'distort:viewport={cam.width}x{1080 - row}+0+{row}',
            '-distort',
            'Perspective',
            ' '.join('%.3f' % c for c in corners),
            'png:-',
        ],
        input=tile,
        check=True,
        capture_output=True,
    ).stdout
    stops = ''  # the tint runs evenly over the depth, so it is bent on the screen
    for i in range(17):
        z = FAR + (NEAR - FAR) * i / 16
        y = cam.see(0, 0, z)[1]
        c = [a + (b - a) * i / 16 for a, b in zip(*shade)]
        stops += f'<stop offset="{(y - top) / (1080 - top):.4f}" stop-color="rgb({c[0]:.0f},{c[1]:.0f},{c[2]:.0f})"/>'
        if y > 1080:
            break
    return (
        f'<defs><clipPath id="g"><rect y="{top:.1f}" width="{cam.width}" height="1080"/></clipPath>'
        f'<linearGradient id="tint" x1="0" y1="0" x2="0" y2="1">{stops}</linearGradient></defs>'
        f'<g clip-path="url(#g)">{image(out, 0, row, cam.width, 1080 - row)}<rect y="{top:.1f}"'
        f' width="{cam.width}" height="{1080 - top:.1f}" fill="url(#tint)"'
        ' style="mix-blend-mode:multiply"/></g>'
    )


def armies(cam, apart):
    """Both sides in the square formation, 100 men each, `apart` units between their fronts."""
    parts = figtool.load_parts()
    foot, horse, chief = (figtool.Figure(os.path.join(FIGURES, f + '.fig')) for f in ('infantry', 'rider', 'general'))
    men = []
    for side, dye in ((-1, 'red'), (1, 'blue')):
        front = apart / 2
        for column in range(10):
            for place in range(10):
                x, z = front + 48 * column + (48 if column > 6 else 0), (place + 1) // 2 * 32 * (1 if place % 2 else -1)
                if column < 2:
                    fig, wear, clip = horse, ['lancer', 'horse.red-roan' if side > 0 else 'horse.bay', dye], 'idle'
                else:
                    fig, wear, clip = (
                        foot,
                        [['spear', 'sword', 'crossbow'][(column // 2) % 3], dye],
                        'run' if column < 5 else 'idle',
                    )
                men.append((z, side * x, fig, wear, clip, (column * 7 + place * 3) % 10 / 10, side))
        men.append(
            (
                0,
                side * (front + 48 * 7),
                chief,
                ['general', 'horse.bay' if side < 0 else 'horse.black', 'weapon.ji', dye],
                'idle',
                0,
                side,
            )
        )
    out, drawn = [], {}
    for z, x, fig, wear, clip, t, side in sorted(men, key=lambda m: -m[0]):
        px, py, unit = cam.see(x, 0, z)
        if not -150 < px < cam.width + 150:
            continue
        name = clip + '.' + wear[0] if clip + '.' + wear[0] in fig.clips else clip
        look = (id(fig), name, t, *wear)
        if look not in drawn:  # every pose once, as a picture: filters on 200 figures take minutes
            body = figtool.draw(fig, parts, figtool.pose(fig, name, t * fig.clips[name]['len'], wear))
            svg = (
                '<svg xmlns="http://www.w3.org/2000/svg" width="440" height="400" viewBox="-220 -380 440'
                f' 400"><defs>{figtool.defs()}{figtool.tints()}</defs>{body}</svg>'
            )
            data = subprocess.run(['rsvg-convert'], input=svg.encode(), check=True, capture_output=True).stdout
            drawn[look] = f'm{len(drawn)}', image(data, -220, -380, 440, 400)
        k, r = fig.scale * unit / UNIT, {'general': 34, 'lancer': 24}.get(wear[0], 10) * unit
        out.append(
            f'<ellipse cx="{px:.1f}" cy="{py:.1f}" rx="{r:.1f}" ry="{r * .26:.1f}" fill="#2A1E14"'
            f' fill-opacity=".32"/><use href="#{drawn[look][0]}" transform="translate({px:.1f} {py:.1f})'
            f' scale({-side * k:.4f} {k:.4f})"/>'
        )
    return '<defs>' + ''.join(f'<g id="{i}">{g}</g>' for i, g in drawn.values()) + '</defs>' + '\n'.join(out)


def shades(field):
    for line in open(os.path.join(HERE, 'fields.tsv'), encoding='utf-8'):
        w = line.rstrip('\n').split('\t')
        if w[0] == field:
            return [[int(c[i : i + 2], 16) for i in (1, 3, 5)] for c in w[3:5]]
    sys.exit('no field ' + field)


p = argparse.ArgumentParser()
p.add_argument('field')
p.add_argument('out')
p.add_argument('--x', type=float, default=0)
p.add_argument('--z', type=float, default=-30)
p.add_argument('--width', type=int, default=1920)
p.add_argument('--apart', type=float, default=260)
p.add_argument('--empty', action='store_true')
p.add_argument('--zoom', type=float, default=1)
a = p.parse_args()
cam = Camera(a.x, a.z, a.width)
body = distance(a.field, cam) + ground(a.field, cam, shades(a.field)) + ('' if a.empty else armies(cam, a.apart))
svg = (
    f'<svg xmlns="http://www.w3.org/2000/svg" width="{a.width}" height="1080" viewBox="0 0 {a.width} 1080">{body}</svg>'
)
subprocess.run(['rsvg-convert', '--unlimited', '-z', str(a.zoom), '-o', a.out], input=svg.encode(), check=True)
