"""The film at the start: a camera goes through the layers of one scene after the other, while its own tune plays.

  python3 tools/bake/film.py FILM.mp4 TUNE SCENE.svg...

content/art/tools/pictures/film.py says what the layers' attributes mean."""
import io
import math
import subprocess
import sys
import xml.etree.ElementTree as xml
from multiprocessing import Pool
from multiprocessing.pool import ThreadPool

from PIL import Image

FRAMES_PER_SECOND = 30  # the game's steps
SHOT_FRAMES = 112  # a bar of the tune
FADE_FRAMES = 9
SIZE = 1600, 900
ZOOM = SIZE[1] / 1080  # at which a whole scene is seen; its layers are drawn with a pixel for each unit
QUALITY = 23  # x264's: more is smaller
SVG = '{http://www.w3.org/2000/svg}'
xml.register_namespace('', SVG[1:-1])


def numbers(text):
    return [float(number) for number in text.split()]


class Drawing:
    """What an SVG shows, cut to what is not empty."""

    def __init__(self, svg):
        drawn = subprocess.run(['rsvg-convert', '--unlimited'], input=svg.encode(), stdout=subprocess.PIPE, check=True)
        whole = Image.open(io.BytesIO(drawn.stdout)).convert('RGBA')
        self.middle = [side / 2 for side in whole.size]
        self.box = whole.getbbox()
        is_solid = whole.getchannel('A').getextrema()[0] == 255
        self.picture = whole.crop(self.box).convert('RGB' if is_solid else 'RGBa')  # RGBa: no dark seams

    def show(self, picture, x, y, zoom, share):
        """Lays it over the picture, whose middle shows its point (x, y)."""
        target, source = [], []
        for axis, look in enumerate((x, y)):
            begin = SIZE[axis] / 2 - (self.middle[axis] + look - self.box[axis]) * zoom
            length = self.picture.size[axis] * zoom
            first, last = max(math.ceil(begin), 0), min(math.floor(begin + length), SIZE[axis])
            if first >= last:
                return
            target += [(first, last)]
            source += [((first - begin) / zoom, (last - begin) / zoom)]
        (left, right), (top, bottom) = source
        size = [last - first for first, last in target]
        shown = self.picture.resize(size, Image.Resampling.BILINEAR, (left, top, right, bottom))
        mask = None
        if shown.mode == 'RGBa':
            shown = shown.convert('RGBA')
            mask = shown.getchannel('A').point([round(alpha * share) for alpha in range(256)])
        picture.paste(shown, (target[0][0], target[1][0]), mask)


class Layer:
    def __init__(self, node, drawings):
        own = lambda name, usual: numbers(node.get(f'data-{name}', usual))
        (self.depth,), (self.cycle,) = own('depth', '1'), own('cycle', '0')
        self.drift, self.comes = own('drift', '0 0'), own('comes', '0 0 0 0')
        self.drawings = drawings

    def show(self, picture, frame, camera):
        first, last, *way = self.comes
        missing = 1 - min(max((frame - first + 1) / (last - first + 1), 0), 1)
        drawing = self.drawings[int(frame / self.cycle) % len(self.drawings) if self.cycle else 0]
        x, y = (camera[axis] * self.depth - self.drift[axis] * (frame / SHOT_FRAMES - 0.5) - way[axis] * missing ** 2
                for axis in (0, 1))
        drawing.show(picture, x, y, ZOOM * (1 + (camera[2] - 1) * self.depth), 1 - missing)


class Shot:
    def __init__(self, scene):
        root = xml.parse(scene).getroot()
        box, definitions = root.get('data-full'), xml.tostring(root.find(f'{SVG}defs'), 'unicode')
        left, top, width, height = numbers(box)

        def draw(part):
            return Drawing(f'<svg xmlns="{SVG[1:-1]}" width="{width}" height="{height}" viewBox="{box}">{definitions}'
                           f'<g transform="translate({left} {top})">{xml.tostring(part, "unicode")}</g></svg>')
        stage = root.find(f'.//{SVG}g[@data-camera]')
        path = numbers(stage.get('data-camera'))
        self.start, self.end = path[:3], path[3:]
        with ThreadPool() as pool:
            self.layers = [Layer(node, pool.map(draw, node if node.get('data-cycle') else [node])) for node in stage]

    def frame(self, number):
        share = (1 - math.cos(math.pi * number / (SHOT_FRAMES - 1))) / 2
        camera = [start + (end - start) * share for start, end in zip(self.start, self.end)]
        picture = Image.new('RGB', SIZE)
        for layer in self.layers:
            layer.show(picture, number, camera)
        light = min(number, SHOT_FRAMES - 1 - number, FADE_FRAMES) / FADE_FRAMES
        return (Image.blend(Image.new('RGB', SIZE), picture, light) if light < 1 else picture).tobytes()


def begin(shot):
    """In each process of a pool: handed over with every frame, the drawings would take longer than the frame."""
    global shown
    shown = shot


def frame(number):
    return shown.frame(number)


def main(film, tune, *scenes):
    seconds = len(scenes) * SHOT_FRAMES / FRAMES_PER_SECOND
    encoder = subprocess.Popen(
        ['ffmpeg', '-v', 'error', '-y', '-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', '%dx%d' % SIZE,
         '-r', str(FRAMES_PER_SECOND), '-i', '-', '-i', tune,
         '-t', str(seconds), '-af', f'afade=out:st={seconds - 1}:d=1', '-c:a', 'aac', '-b:a', '128k',
         '-vf', 'scale=out_color_matrix=bt709', '-colorspace', 'bt709', '-pix_fmt', 'yuv420p',
         '-c:v', 'libx264', '-preset', 'medium', '-tune', 'animation', '-crf', str(QUALITY),
         '-refs', '1', '-bf', '1',  # else the game would have to keep more pictures in memory
         '-f', 'mp4', film],
        stdin=subprocess.PIPE)
    for scene in scenes:
        with Pool(initializer=begin, initargs=[Shot(scene)]) as pool:
            for pixels in pool.imap(frame, range(SHOT_FRAMES)):
                encoder.stdin.write(pixels)
    encoder.stdin.close()
    sys.exit(encoder.wait())


if __name__ == '__main__':
    main(*sys.argv[1:])
