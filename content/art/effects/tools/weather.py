"""Fire that runs, wind, rain and hail."""
import random
from math import sin, cos, pi

from strokes import *

def surge(t, f, c):
    """A wave of fire that runs to the left over scorched ground."""
    s = disc(20, 2, 130, '#2c1e19', .55, ry=17, more=' filter="url(#b3)"') + glow(0, -40, 110, c[1], .45, 50)
    return s + flames(f*8/6, c, [(104, 0, 62, 52), (78, 0, 50, 74), (48, 0, 36, 104), (14, 0, 20, 142), (-18, 0, 2, 168), (-46, 0, -22, 132), (-70, 0, -46, 84)], 25)

def crescent_band(R, a, long, w, flat):
    """Pointed at both ends."""
    edge = lambda k: [(cos(a + long*i/18)*(R + k*w*sin(pi*i/18)), sin(a + long*i/18)*(R*flat + k*w*.6*sin(pi*i/18))) for i in range(19)]
    return poly(edge(1) + edge(-1)[::-1])

def swirl(t, f, c):
    """One turn of a whirlwind; straw and leaves fly with it."""
    s, front = disc(0, 0, 100, c[1], .3, ry=28), ''
    for k in range(4):
        a = 2*pi*(t + k)/4 + .3*k; R = 104 - 9*(k % 2)
        band = path(crescent_band(R, a, 2.2, 19, .27), c[0], o=.5) + path(crescent_band(R, a + .12, 1.9, 14, .27), c[3 - k % 2], o=.95) + path(crescent_band(R + 3, a + .5, 1.1, 5, .27), c[4])
        if sin(a + 1.1) > 0: front += band
        else: s += group(band, o=.6)
    for i in range(4):
        a = 2*pi*(t + i*.31); x, y = cos(a)*(112 + 8*sin(i*2)), sin(a)*34 + 9*sin(i*3); bit = at(path('M-13,0 Q0,-7 13,0 Q0,6 -13,0Z', ('#c9a24e', '#7e9a4e', '#a8763c')[i % 3], INK, 3), x, y, .6, i*70 + 360*t)
        if sin(a) > 0: front += bit
        else: s += bit
    return s + front

def downpour(t, f, c):
    """A dark cloud empties itself; f runs on from the first drops to the last."""
    r = random.Random(17); open_, close = out(t/.22), span(t, .72, 1); s = disc(0, 2, 150, c[1], .6*(1 - close), ry=26)
    for i in range(46):
        x = r.uniform(-132, 132); q = (t*2.6 + r.random()) % 1; y = -700 + 700*q; long = r.uniform(60, 130); k = 1 - abs(x)/300
        if r.random() < open_*(1 - close*.8): s += path(strip([(x - y*.1, y), (x - (y - long)*.1, max(y - long, -690))], 9*k + 2, .1), c[3 + i % 2], o=.9)
    for i in range(13):
        q = (t*3 + r.random()) % 1; x = r.uniform(-130, 130); y = r.uniform(-16, 16); s += path(f'M{x-22*q:.0f},{y-16*sin(pi*q):.0f} Q{x-10*q:.0f},{y+2:.0f} {x:.0f},{y:.0f} Q{x+10*q:.0f},{y+2:.0f} {x+22*q:.0f},{y-18*sin(pi*q):.0f}', line=c[4], w=4.5*(1 - q) + 1, o=(1 - q*.6)*(1 - close))
    puffs = [(x*open_, -712 + y, k*(.5 + .5*open_)) for x, y, k in ((-150, 12, 40), (-104, -14, 54), (-44, -34, 64), (26, -36, 66), (88, -18, 56), (146, 10, 42), (-70, 16, 46), (0, 18, 50), (70, 16, 46))]
    return s + cloud(puffs, '#3d4a5c', '#5d6e83', '#8496aa', 1 - close)

def hail(t, f, c):
    """Stones of ice beat down slantwise, and lie in heaps."""
    r, s = random.Random(23), disc(0, 2, 130, c[3], .5, ry=22)
    for i in range(34):
        x, q = r.uniform(-125, 125), (t + r.random()) % 1; y = -560 + 560*q; k = r.uniform(7, 14)
        s += path(strip([(x - y*.16, y), (x - (y - 96)*.16, y - 96)], k*1.3, .05), c[3], o=.55) + disc(x - y*.16, y, k, c[4], line=c[0], w=3) + disc(x - y*.16 + k*.2, y + k*.2, k*.5, c[2], .6)
    for i in range(10):
        q = (t*2 + r.random()) % 1; x = r.uniform(-110, 110); d = r.uniform(-50, 50); s += disc(x + d*q, -70*sin(pi*q)*(.4 + r.random()*.6), 6, c[4], 1 - q*.5, c[0], 2.6)
    return s + ''.join(disc(x, y, k, c[4 - i % 2], line=c[0], w=3) for i, (x, y, k) in enumerate(sorted(((r.uniform(-120, 120), r.uniform(-14, 16), r.uniform(7, 13)) for _ in range(26)), key=lambda p: p[1])))

def whirlwind(t, f, c):
    """The whole column, for its foot and for pictures of its own."""
    s = disc(0, 2, 70, '#4a3a28', .35, ry=13); ph = 2*pi*t
    for i in range(14):
        v = i/13; R, x, y = 22 + 92*v**1.3, 12*sin(v*5 + ph), -8 - 280*v
        for k in range(3):
            a = ph*2 + i*1.15 + k*2.09; front = sin(a + 1) > 0
            band = path(crescent_band(R, a, 2.1, 6 + 6*v, .24), c[0], o=.6) + path(crescent_band(R, a + .1, 1.9, 4 + 5*v, .24), c[3 if front else 1], o=.95 if front else .6)
            s += group(band + (path(crescent_band(R, a + .5, 1.1, 2 + 2*v, .24), c[4]) if front else ''), f'translate({x:.1f} {y:.1f})')
    return s + cloud([(x + 8*sin(ph + x), -6 - abs(x)*.05, k) for x, k in ((-60, 13), (-34, 18), (0, 20), (34, 18), (60, 13))], '#a08a66', '#c9b68e', '#e8dab8', .85, False)

def march_dust(t, f, c):
    """Rolls up from the feet of many men; soft, without ink."""
    r, s = random.Random(31), ''
    for layer, (col, k, o) in enumerate(((c[0], 1, .8), (c[1], .86, .85), (c[2], .6, .8))):
        r.seed(31)
        for i in range(22):
            q = (t + r.random()) % 1; x = r.uniform(-125, 125); z = r.uniform(26, 44)*sin(pi*q)**.5*k
            s += disc(x*(.8 + .4*q) + layer*4, -14 - 120*q*r.uniform(.5, 1) - layer*6, z, col, o*(1 - q*.6))
    return s

def water(t, f, c):
    """A spring breaks out: a column of strands that opens at the top and falls back in arcs."""
    r, up, fall = random.Random(9), out(t/.36), span(t, .55, 1)
    H, s = 320*up*(1 - fall**1.7), disc(0, 2, 120*out(t/.5), c[2], .7*(1 - fall*.6), ry=20*out(t/.5), line=c[0], w=3)
    arcs = []
    for i, x in enumerate((-114, 112, -88, 92, -62, 60, -36, 38)):
        far, rise = out(span(t, .1 + .02*i, .62)), (34 + 9*(i % 3))*up
        arcs.append(([(x*v**.8, -H*(1 - v**2.6) - rise*sin(pi*min(v*1.7, 1))) for v in (u/14*far for u in range(15))], (15 - i*.6)*(1 - .5*fall)))
    def strand(way, w): return poly([(x, y - w*sin(pi*(.2 + .8*i/14))) for i, (x, y) in enumerate(way)] + [(x*(1 - .07*sin(pi*i/14)), y + w*sin(pi*(.2 + .8*i/14))) for i, (x, y) in enumerate(way)][::-1])
    if H > 14:
        trunk = lambda k, dx=0: poly([(dx + d*k*(24 + 12*v**4 + 20*(1-v)**4 + 3*sin(v*9 - f*1.6 + d)), -H*v) for d, vs in ((-1, range(13)), (1, range(12, -1, -1))) for v in (u/12 for u in vs)])
        for way, w in arcs: s += path(strand(way, w), c[1], INK, 4.5) + path(strand(way, w*.5), c[3])
        s += path(trunk(1), c[1], INK, 5) + path(trunk(.74, 3), c[2])
        for i, x in enumerate((-17, -8, 2, 10, 18)):
            lo = ((i*.37 + t*2.2) % 1)*.7; s += path(strip([(x*(1 + .3*v**3) + 3*sin(v*8 + i), -H*v) for v in (lo + .36*u/8 for u in range(9))], 9, .05), c[4 - i % 2], o=.95)
        s += cloud([(x*(1 + .2*sin(f + x)), -H + y, k*up*(1 - .4*fall)) for x, y, k in ((-40, -18, 13), (38, -20, 14), (-20, -30, 20), (20, -32, 19), (0, -40, 22), (0, -12, 26))], c[2], c[3], c[4])
        for i, (way, w) in enumerate(arcs): s += disc(*way[-1], w*.6, c[4], line=c[0], w=2.6) + disc(way[-1][0]*1.08, way[-1][1] - 22, w*.35, c[4], line=c[0], w=2.2)
    k = span(t, 0, .25)*(1 - span(t, .65, 1))
    crown = ''.join(path(f'M{x-11},2 Q{x*1.1:.0f},{-20*k:.0f} {x*1.42:.0f},{-(62 - abs(x)*.3)*k*(1 + .2*sin(f*2 + x)):.0f} Q{x*1.2 + 9:.0f},{-14*k:.0f} {x+11},4Z', c[3 + i % 2], c[0], 3) for i, x in enumerate((-84, -62, -42, -22, 22, 42, 62, 84)))
    return s + (group(crown, o=min(1, k*2)) if k > .05 else '')

def dust(t, f, c):
    """A puff at somebody's feet, highest in its middle."""
    r, g = random.Random(3), out(t)
    puffs = [(x*(.7 + .6*g) + r.uniform(-5, 5), -8 - (1 - abs(x)/78)*r.uniform(10, 44)*g, (7 + 17*(1 - abs(x)/84) + 6*g)*(1 - .45*t*t)) for x in (-66, -50, -36, -22, -8, 6, 20, 34, 48, 62, -14, 14)]
    return cloud(puffs, c[1], c[2], c[3], 1 - span(t, .4, 1.05))

def blast(t, f, c):
    """Burning oil bursts apart: a fan of flames, then smoke."""
    if f == 0: return glow(0, -50, 90, c[2], .8) + flames(0, c, [(-26, -6, -34, 74), (26, -6, 34, 74), (0, -4, 0, 104)], 22)
    r, g, die, gone = random.Random(14), out(t/.34), span(t, .36, .8), span(t, .68, 1)
    s = glow(0, -100, 185*g, c[2], .75*(1 - die), 140*g) + disc(0, 0, 150*g, '#2c1e19', .5*(1 - gone), ry=22*g, more=' filter="url(#b3)"')
    puffs = [(x*(.6 + .6*die) + r.uniform(-12, 12), -34 - (r.uniform(10, 70) + 80*(i % 3)*cos(x/75))*(.35 + .65*die), r.uniform(30, 50)*(.6 + .5*die)) for i, x in enumerate(range(-96, 97, 12))]
    s += cloud(sorted(puffs, key=lambda q: q[1]), '#3a2d27', '#5d4a3d', '#846d5a', .9*span(t, .16, .42)*(1 - gone), False)
    if die < 1:
        def fan(n, long, wide, ramp):
            angles = [-74 + 148*i/(n-1) for i in range(n)]
            return flames(f*1.7, ramp, [(round(sin(a*pi/180)*44*g), round(-14 - cos(a*pi/180)*22*g - 60*die), round(a*(1 - .35*die)), (.62 + .38*cos(a*pi/90) + .12*sin(a*3))*long*g*(1 - die)**.7) for a in angles], wide*(1 - .75*die)*min(1, g*1.25))
        s += fan(11, 205, 27, c) + fan(7, 128, 22, c[1:] + [c[4]])
        s += disc(0, -30 - 60*die, 46*g*(1 - die), c[3], ry=24*g*(1 - die)) + disc(0, -34 - 60*die, 34*g*(1 - die), c[4], ry=18*g*(1 - die))
    for i in range(14):
        a = -pi*(i + .5)/14 + r.uniform(-.1, .1); q = out(t*1.15); v = r.uniform(.75, 1.1); x, y = cos(a)*200*q*v, -50 + sin(a)*230*q*v + 240*t*t
        if y < 0: s += path(strip([(x, y), (x - cos(a)*26*(1 - t), y - sin(a)*26*(1 - t))], 11*(1 - t) + 2, .1), c[3 - i % 2], o=1 - gone)
    return s
