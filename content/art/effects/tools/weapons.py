"""Weapons, torches and drums, and what hides men."""
import random
from math import sin, cos, pi

from strokes import *

EARTH = '#4a3a28', '#6d5638', '#957b51'

def clods(f, wide=30):
    """Earth that breaks open round something; it flies up in the first frames."""
    r, s = random.Random(4), path(f'M{-wide},2 Q{-wide*.4:.0f},-9 0,-7 T{wide},2 Q0,11 {-wide},2Z', EARTH[0], INK, 3)
    for i in range(7):
        x, z = r.uniform(-1, 1)*wide, r.uniform(5, 11); y = -3 - (0, 26, 44, 0, 0)[f]*r.random(); a = r.uniform(0, 6)
        s += path(poly([(x + cos(a + u)*z*k, y + sin(a + u)*z*.8*k) for u, k in ((0, 1), (1.3, .8), (2.6, 1.1), (4, .7), (5, 1))]), EARTH[1 + i % 2], INK, 2.6)
    return s

def shaft(f, top):
    """Rises in four frames; the fifth is half sunk."""
    h = (90, 230, 340, 310, 150)[f]
    s = inked(f'M0,0 V{-h+50}', '#6e3a22', 6) + ''.join(path(f'M-3,{-y} h6', line='#c89f5e', w=4) for y in range(40, h - 90, 60))
    return s + at(top, 0, -h) + clods(f)

TASSEL = path('M0,62 C-14,74 -17,92 -10,108 C-5,96 5,96 10,108 C17,92 14,74 0,62Z', '#ad3628', INK, 3)

def spear(t, f, c): return shaft(f, TASSEL + path('M0,-4 L-12,40 L-5,66 L5,66 L12,40Z', c[3], INK, 3.5) + path('M0,2 L9,40 L2,62Z', c[4]))

def dagger_axe(t, f, c):
    return shaft(f, path('M-5,18 H5 V74 H-5Z', c[2], INK, 3) + path('M4,26 C-26,24 -52,32 -70,50 C-46,46 -24,46 -4,50 L-3,86 L5,86 L5,44 L34,46 L36,30Z', c[3], INK, 3.5) + path('M0,30 C-26,29 -46,34 -58,43 C-40,38 -20,38 0,40Z', c[4]) + at(TASSEL, 0, 28, .8))

def fire_arrow(t, f, c):
    """Flies to the right; the pitch behind its head burns, and the flames trail."""
    s = glow(-40, 0, 70, c[1], .5, 26) + flames(f*1.4 + 3, c, [(-10, 0, -91, 190)], 8) + inked('M-128,0 L4,0', '#b99f74', 4)
    s += path('M-130,0 L-146,-12 L-116,-10 L-104,0 L-116,10 L-146,12Z', '#ad3628', INK, 3) + path('M0,-8 L28,0 L0,8 L6,0Z', '#cfc9b8', INK, 3)
    s += flames(f*1.4, c, [(-4, -6, -70, 66), (-10, -3, -84, 132), (-4, 5, -102, 86)], 9)
    r = random.Random(2)
    for i in range(6):
        q = (t + r.random()) % 1; s += disc(-60 - 150*q, r.uniform(-16, 16)*(.4 + q), 5*(1-q) + 1, c[3], 1 - q)
    return s + disc(-4, 0, 10, c[3], line=c[1], w=3) + disc(-3, 0, 5, c[4])

def torch(t, f, c):
    """Thrown to the right, end over end; its flames stream behind."""
    a = 2*pi*t; x, y = cos(a)*62, sin(a)*62
    handle = path('M-66,-7 L44,-12 L44,12 L-66,7Z', '#8a5a34', INK, 4.5) + path('M-50,-1 L30,-4', line='#c08a52', w=4) + path('M34,-17 L70,-20 C82,-10 82,10 70,20 L34,17Z', '#5e4424', INK, 4.5) + path('M44,-17 L52,18 M58,-19 L66,19', line='#c89f5e', w=4)
    s = glow(x - 50, y, 95, c[1], .5, 60)
    s += flames(f*1.3, c, [(round(x), round(y - 14), -70, 120), (round(x - 6), round(y), -88, 215), (round(x), round(y + 12), -106, 140)], 24)
    s += at(handle, turn=360*t) + flames(f*1.3 + 2, c, [(round(x + 10), round(y - 4), -62, 74), (round(x + 12), round(y + 8), -100, 90)], 19)
    return s + disc(x + 8, y, 13, c[3]) + disc(x + 10, y, 7, c[4])

def drum(t, f, c):
    """The great drum on its stand, and the drummer behind it: left, right, left, right."""
    beat = (t*2) % 1; hit = (1 - beat)**2; left = f < 4
    s = disc(10, 0, 190, INK, .25, ry=26)
    def arm(x, d, up):
        hand = (x + d*(30 + 14*up), -238 - 74*up + 16*(1 - up)); tip = (hand[0] - d*46, hand[1] - 16*up + 34*(1 - up))
        return inked(line([(x, -250), (x + d*34, -222 - 30*up), hand]), '#ad3628', 17) + inked(line([hand, tip]), '#c08a52', 6) + disc(*tip, 9, '#ebcf97', line=INK, w=3) + disc(*hand, 8, '#e0b184', line=INK, w=3)
    s += path('M-34,-130 L-30,-262 H30 L34,-130Z', '#ad3628', INK, 5) + path('M-22,-262 L6,-214 M22,-262 L0,-226', line=c[3], w=7) + path('M-32,-190 H32 V-176 H-32Z', c[0], INK, 3)
    s += disc(0, -286, 25, '#e0b184', line=INK, w=4, ry=28) + path('M-26,-290 C-26,-326 26,-326 26,-290 C10,-302 -10,-302 -26,-290Z', INK) + disc(0, -320, 10, INK) + path('M-28,-296 L28,-296', line='#ad3628', w=7) + path('M-12,-286 h8 M4,-286 h8 M-7,-270 q7,7 14,0', line=INK, w=3.4)
    s += inked('M-100,0 L-62,-110 M100,0 L62,-110 M-84,-42 H84', c[1], 13)
    body = path('M-112,-58 C-60,-78 60,-78 112,-58 V46 C60,68 -60,68 -112,46Z', '#ad3628', INK, 6) + path('M-100,-2 C-50,18 50,18 100,-2', line=c[3], w=6) + path('M-60,6 q14,-26 28,0 t28,0 t28,0 t28,0', line=c[3], w=5)
    body += ''.join(disc(x, 34 - abs(x)*.07, 5, c[3], line=INK, w=2.4) for x in range(-96, 97, 24)) + disc(0, -60, 112, '#f0e2c0', line=INK, w=6, ry=30) + disc(0, -60, 92, 'none', line=c[3], w=4, ry=22) + disc(-24 if left else 24, -60, 12 + 30*beat, 'none', 1 - beat, '#8a5a34', 4, 4 + 8*beat)
    s += at(body, 0, -134 + 5*hit, 1) + arm(-28, -1, 1 - hit if left else 1 - beat*.4) + arm(28, 1, 1 - beat*.4 if left else 1 - hit)
    return ''.join(path(line([(d*x, y - 180) for x, y in arc(150 + 130*q, -.55, .55)]), line=c[4], w=12*(1 - q) + 2, o=1 - q) for d in (-1, 1) for q in (beat/2, beat/2 + .5)) + s

def thicket(t, f, c):
    """Bushes that hide men."""
    r, s = random.Random(11), disc(0, 0, 120, INK, .25, ry=16)
    for x, y, k in ((-70, -30, 44), (64, -34, 46), (-6, -58, 56), (-36, -14, 36), (34, -12, 38)):
        leaf = [(x + cos(a)*k*(1 if i % 2 else .82), y + sin(a)*k*(.9 if i % 2 else .72)) for i, a in enumerate(2*pi*i/22 for i in range(22))]
        s += path(poly(leaf), c[1], INK, 4.5) + path(poly([(x + (px-x)*.7 - 5, y + (py-y)*.66 - 8) for px, py in leaf]), c[2])
        s += ''.join(path(f'M{x + r.uniform(-.6, .5)*k:.0f},{y + r.uniform(-.6, .4)*k:.0f} q6,-9 13,-2', line=c[3], w=3.4) for _ in range(5))
    return s

def standard(t, f, c):
    """A war banner with tails, in the wind."""
    wave = lambda x, y: (x, y + 9*sin(2*pi*(x/110 - t))*min(1, x/60))
    top, low = [wave(x, -330) for x in range(4, 150, 9)], [wave(x, -232 - x*.1) for x in range(4, 150, 9)]
    s = disc(0, 0, 16, INK, .3, ry=5) + inked('M0,0 V-346', '#6e3a22', 6) + path('M0,-384 L-9,-362 L0,-346 L9,-362Z', '#c89f5e', INK, 3.5)
    tails = [wave(176, -322), wave(150, -300), wave(182, -284), wave(150, -264), wave(172, -246)]
    s += path(poly(top + tails + low[::-1]), c[2], INK, 4.5) + path(line([(x, y + 10) for x, y in top]) + line([(x, y - 10) for x, y in low]), line=c[3], w=4)
    x, y = wave(74, -286)
    return s + disc(x, y, 25, c[3], line=INK, w=3) + disc(x, y, 17, 'none', line=c[2], w=4) + disc(x, y, 6, c[2])

def dart(t, f, c):
    """An arrow so swift that it draws a streak of light."""
    s = ''.join(path(strip([(-20 - i*36, 2.5*sin(i*1.3 - 2*pi*t)) for i in range(9)], w, .02), col, o=o) for w, col, o in ((30, c[2], .4), (17, c[3], .7), (7, c[4], .95)))
    s += inked('M-124,0 L0,0', c[1], 4) + path('M-126,0 L-142,-13 L-110,-11 L-98,0 L-110,11 L-142,13Z', '#ad3628', INK, 3.2) + path('M-6,-11 L32,0 L-6,11 L3,0Z', '#e4dfd0', INK, 3.4)
    return s + path(strip([(34, 0), (-30, -26)], 6, .05) + strip([(34, 0), (-30, 26)], 6, .05), c[4], o=.8)
