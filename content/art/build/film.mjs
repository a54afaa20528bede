// Draws the shots of the film at the start, scenes/film-*.svg: node film.mjs [name ...]
import { C, F, FORCE, mix, n, rng, smooth, text } from './lib.mjs';
import { INK, ln, fl, hall, wall, cloud, still, man } from './scene.mjs';
import { grad, rect, all, disc, glow, times, at, keep, use, shade, hills, grass, birds, stars, layer as shot, paint, W, H } from './painting.mjs';
import { rays, smoke, embers, mist, tree } from './props.mjs';

// A shot's camera goes from one place to the other, in units from the picture's middle, with its zoom.
const film = (name, title, from, to, draw) => shot(`film-${name}`, title, () => `<g data-camera="${[...from, ...to].join(' ')}">\n${draw().join('\n')}\n</g>`);
// What lies deep moves little with the camera. drift: its own way; cycle: frames that each of its drawings is shown;
// comes: as in logo.mjs.
const layer = (depth, body, o = {}) => `<g data-depth="${depth}"${Object.entries(o).map(([key, value]) => ` data-${key}="${value}"`).join('')}>${body}</g>`;
const moving = (depth, count, draw, o) => layer(depth, times(count, i => `<g>${draw(i / count, i)}</g>`), { cycle: 2, ...o });
const words = (s, x = 1200, first = 16) => layer(0, text(s, x, 938, 60, C.silk0, { a: 'middle', w: 'bold', f: F.title, ls: 10, x: ` paint-order="stroke" stroke="#1A100C" stroke-width="9" stroke-linejoin="round"` }), { comes: `${first} ${first + 14} 0 14` });
const dusk = () => layer(0, rect(0, 760, W, 320, grad([0, '#120C0A', 0], [1, '#120C0A', .8])));

// A banner in the wind; phase: 0 to 1.
const waving = (x, y, h, who, phase) => {
  const w = h * .37, fh = h * .54, top = y - h * .98, { c, t } = FORCE[who], lift = u => h * .035 * u ** .7 * Math.sin((u * 1.15 - phase) * 2 * Math.PI) - h * .02 * u;
  const edge = (v, k = 8) => Array.from({ length: k + 1 }, (_, i) => [x + w * i / k * (1 - .03 * Math.cos(phase * 6.28)), top + v + lift(i / k)]);
  const low = edge(fh).map(([a, b], i) => [a, b - fh * .2 * (1 - Math.abs(i - 4) / 4)]).reverse(), fold = u => `M${n(x + w * u)} ${n(top + lift(u) + 4)}Q${n(x + w * (u + .05))} ${n(top + fh * .4 + lift(u))} ${n(x + w * u)} ${n(top + fh * .78 + lift(u))}`;
  const slope = Math.atan2(lift(.6) - lift(.4), w * .2) * 57.3;
  return ln(`M${x} ${y}V${n(y - h)}`, h * .022 + 2) + ln(`M${x} ${y}V${n(y - h)}`, h * .012 + .6, '#A5713F') + fl(`M${x - 5} ${n(y - h)}l5 ${n(-h * .08)} 5 ${n(h * .08)}z`, C.bronze3, 1.6) +
    fl(smooth(edge(0)) + smooth(low).replace('M', 'L') + 'Z', c, h * .007 + 1) + ln([.22, .48, .76].map(u => fold((u + phase) % 1 * .9 + .05)).join(''), h * .016, mix(c, '#FFF0D0', .35), .3) +
    `<g transform="translate(${n(x + w * .5)} ${n(top + fh * .56 + lift(.5))}) skewY(${n(slope)})">${text(who, 0, 0, n(w * .7), t, { a: 'middle', w: 'bold', f: F.title })}</g>`;
};
// Poses of one stride, to be used often.
const stride = (figure, seconds, count, skins, colour) => Array.from({ length: count }, (_, i) => keep(still(figure, 'run', n(seconds * i / count, 3), skins, colour)));

film('1-banners', 'Seven realms', [0, -46, 1.34], [0, 0, 1.02], () => {
  const spearman = keep(still('infantry', 'idle', .4, 'spear,red', '#3A2420')), realms = [...'燕齐赵秦魏韩楚'], far = (i, k) => Math.abs(i - 3) * k;
  return [
    layer(.1, all(grad([0, '#B9583E'], [.4, '#F0A868'], [.72, '#FBE6B4'])) + rays(1200, 620, '#FFF3CC', .26) + glow(1200, 620, 760, 520, '#FFF0C0', .8) + disc(1200, 600, 190, '#D9482F')),
    layer(.2, cloud(560, 250, 1.5, '#FBE3C0', '#D89A6A', .9) + cloud(1840, 200, 1.7, '#FBE3C0', '#D89A6A', .9) + cloud(1330, 130, .9, '#FBE3C0', '#D89A6A', .8), { drift: '60 0' }),
    layer(.3, hills(19, 740, 210, 340, '#A88A86', '#F0CFA0', { a: .35 })),
    layer(.5, hills(43, 800, 150, 300, '#7E6A66', '#D9A878', { a: .4 }) + mist(740, .5, '#FBE6C4')),
    layer(.85, `<path d="M0 850Q1200 770 2400 850V1080H0Z" fill="${grad([0, '#9A6A44'], [1, '#2E1C18'])}"/>` + grass(5, 170, 830, 1000, '#5A3A28', .8)),
    moving(1, 12, phase => realms.map((who, i) => waving(1160 + (i - 3) * 206, 900 - far(i, 10), 600 - far(i, 34), who, (phase + i * .29) % 1)).join(''), { cycle: 3 }),
    layer(1.3, times(25, i => use(spearman, 60 + i * 96, 1218 + i * 37 % 40, 1.7))),
    dusk(), words('周室既微　七国并立')];
});

film('2-march', 'An army on the march', [-165, 0, 1.04], [165, 0, 1.04], () => {
  const foot = stride('infantry', .6, 9, 'spear,red', '#2E2C33'), horse = stride('general', .52, 8, 'general,horse.black,weapon.ji,red', '#2E2C33'), small = (phase, i, x, y, k) => use(foot[(i + x * 7) % 9], x, y, k);
  const dust = (seed, y, k) => { const q = rng(seed); return times(16, i => glow(i * 160 + q.in(-40, 40), y + q.in(-20, 20), 190 * k, 62 * k, '#E9C08A', .5)); };
  return [
    layer(.08, all(grad([0, '#4A3A52'], [.4, '#B9604A'], [.66, '#F6B46A'])) + glow(1560, 600, 900, 460, '#FFD890', .8) + disc(1560, 590, 230, '#F6D79A')),
    layer(.2, hills(71, 690, 190, 360, '#8A5A5A', '#E09A66', { a: .3 }) + birds([[900, 240], [980, 210], [1060, 246], [1130, 226]], '#3A2430', 1.6)),
    moving(.45, 9, (phase, i) => `<path d="M0 730Q700 690 1300 716T2400 700V1080H0Z" fill="${grad([0, '#7A4A44'], [1, '#5A3430'])}"/>` + times(44, j => small(phase, i, 20 + j * 54, 720 - Math.sin(j / 6) * 10, .42)) + times(6, j => waving(150 + j * 400, 722, 150, '秦', (phase + j * .3) % 1)), { cycle: 3, drift: '160 0' }),
    layer(.9, `<path d="M0 820Q900 780 1500 812T2400 800V1080H0Z" fill="${grad([0, '#A8683E'], [1, '#2A1816'])}"/>` + grass(23, 200, 830, 1060, '#4A2A20', .8)),
    moving(1, 9, (phase, i) => times(14, j => small(phase, i + j * 4, 30 + j * 128, 872 + j % 2 * 8, 1.45)) + [340, 880].map((x, j) => waving(x, 880, 560, '秦', (phase + j * .4) % 1)).join(''), { cycle: 3, drift: '600 0' }),
    moving(1, 8, (phase, i) => shade(1730, 900, 190, 16, .4) + use(horse[i], 1730, 896, 1.75), { drift: '600 0' }),
    moving(1.15, 9, (phase, i) => times(14, j => small(phase, i + j * 5 + 2, 90 + j * 150, 1010 + j % 2 * 10, 1.9)), { cycle: 3, drift: '660 0' }),
    layer(1.3, dust(8, 1010, 1.2), { drift: '-120 0' }),
    dusk(), words('兵车千乘　岁无宁日')];
});

film('3-fire', 'A city on fire', [0, -10, 1.04], [0, -34, 1.2], () => {
  const tongues = (x, y, k, seed) => phase => { // each flame breathes at its own time
    const q = rng(seed), beats = Array.from({ length: 5 }, () => q()), tongue = (w, h, c, late) => `<path d="${times(5, i => {
      const a = (i - 2) * w * .36, beat = Math.sin((phase + beats[i] + late) * 6.283), t = h * (.78 + .2 * beat) * (1 - Math.abs(i - 2) * .15), s = w * .08 * Math.cos((phase + beats[i]) * 6.283);
      return `M${n(a - w * .27)} 50C${n(a - w * .38)} ${n(-t * .3)} ${n(a - w * .02 + s)} ${n(-t * .5)} ${n(a - w * .06 + s * 2)} ${n(-t)}C${n(a + w * .2 + s)} ${n(-t * .6)} ${n(a + w * .38)} ${n(-t * .3)} ${n(a + w * .27)} 50Z`;
    })}" fill="${c}"/>`;
    return at(x, y, k, tongue(150, 260, '#D9482A', 0) + tongue(116, 180, '#F39A35', .2) + tongue(78, 104, '#FFE08A', .4));
  };
  const fires = [[560, 480, 1.5, 3], [760, 440, 1.4, 9], [980, 350, 1.7, 4], [1200, 290, 1.9, 5], [1430, 350, 1.7, 6], [1640, 440, 1.5, 7], [1850, 490, 1.5, 8]].map(f => tongues(...f)), men = stride('infantry', .6, 9, 'spear,red', '#2A1618'), burning = { sw: 3, roof: '#1E141C', wall: '#5A1F1C', lit: '#FFB04A' };
  return [
    layer(.1, all(grad([0, '#140F1E'], [.34, '#4E1E26'], [.6, '#C9562E'], [.74, '#FFB45A'])) + stars(31, 80, 240) + glow(1200, 560, 1200, 520, '#FF8A3A', .7)),
    layer(.3, [[700, 480, 1.7], [1080, 380, 1.6], [1500, 420, 2], [1880, 500, 1.5], [400, 540, 1.4]].map(([x, y, k]) => smoke(x, y, k, '#140E16', .55)).join(''), { drift: '50 -110' }),
    moving(.7, 10, phase => fires.map(f => f(phase)).join(''), { cycle: 3 }),
    layer(.7, [[560, 570, 320], [1850, 570, 340], [850, 530, 300], [1560, 530, 320]].map(([x, y, w]) => hall(x, y, w, w * .62, { ...burning, cols: 6 })).join('') + hall(1200, 520, 560, 350, { ...burning, sw: 3.4, cols: 9 }) + wall(1200, 770, 2040, 230, { sw: 3.4, m: 46, gate: .08, c: '#5E3A34' }) + glow(1200, 710, 190, 140, '#FFB04A', .85) + rect(0, 768, W, 312, '#A8542E')),
    layer(1, `<path d="M0 762H2400V1080H0Z" fill="${grad([0, '#A8542E'], [.35, '#4E2A22'], [1, '#140C0E'])}"/>` + ln('M1130 774Q1040 880 860 1080M1270 774Q1340 880 1480 1080', 4, '#1A1010', .4)),
    moving(1.1, 9, (phase, i) => [[700, 850, 1], [800, 866, 1.06], [610, 872, 1.1], [910, 856, 1], [500, 880, 1.12]].map(([x, y, k], j) => use(men[(i + j * 2) % 9], x, y, k, true)).join(''), { cycle: 3, drift: '-130 30' }),
    layer(1.1, shade(1790, 990, 170, 16, .5) + at(1790, 985, 1.5, still('general', 'idle', .4, 'general,horse.black,weapon.ji,red', '#2A1618'), true)),
    layer(1.5, embers(44, 150, 100, 2300, 100, 1060), { drift: '120 -420' }),
    layer(1.8, embers(45, 50, 100, 2300, 300, 1060), { drift: '-90 -640' }),
    dusk(), words('百年名城　一炬成灰')];
});

film('4-king', 'A king alone on his terrace', [0, 40, 1.32], [0, 0, 1.02], () => {
  const q = rng(12), lights = times(70, () => disc(q.in(500, 1900), 690 + q.in(0, 70), q.in(1.6, 3.6), '#FFD27A', q.in(.5, 1)));
  const post = x => fl(`M${x - 20} 900V780H${x + 20}V900Z`, '#8A8296', 3.4) + fl(`M${x - 27} 782V764H${x + 27}V782Z`, '#A8A0B0', 3.4) + fl(`M${x - 18} 764Q${x - 26} 734 ${x} 722Q${x + 26} 734 ${x + 18} 764Z`, '#8A8296', 3.4);
  const slab = x => fl(`M${x - 70} 880V828H${x + 70}V880Z`, '#5E586E', 3) + ln(`M${x - 44} 866v-24h30v14h-14M${x + 44} 866v-24h-30v14h14`, 4, '#8A8296', .8);
  return [
    layer(.06, all(grad([0, '#0E1226'], [.45, '#2E3A5E'], [.66, '#8A7E92'], [.76, '#D9A890'])) + stars(7, 150, 520) + glow(1200, 390, 620, 520, '#F6ECD0', .55) + disc(1200, 390, 210, '#F6ECD0') + disc(1140, 340, 34, '#E0D2B0', .6) + disc(1270, 440, 52, '#E0D2B0', .5)),
    layer(.16, cloud(520, 330, 1.5, '#6A6E8E', '#8A8EAA', .8) + cloud(1790, 250, 1.7, '#6A6E8E', '#8A8EAA', .8) + cloud(1420, 520, 1.1, '#7E7E9A', '#9A9AB2', .8), { drift: '110 0' }),
    layer(.25, hills(15, 690, 190, 340, '#3E4664', '#8E86A0', { a: .35, line: '#1A1E34' })),
    layer(.4, hills(88, 760, 110, 300, '#2A3048', '#4E5068', { a: .4, line: '#12162A' }) + lights + mist(700, .28, '#C9C0D0')),
    layer(1, rect(0, 892, W, 188, grad([0, '#6E687E'], [1, '#1C1A28'])) + ln(times(25, i => `M${1200 + (i - 12) * 110} 900L${1200 + (i - 12) * 190} 1080`) + 'M0 930H2400M0 990H2400', 2.6, '#1A1828', .5) +
      fl('M0 796H2400V816H0ZM0 816H2400V896H0Z', '#7A7488', 3.4) + times(12, i => slab(100 + i * 200) + post(i * 200))),
    moving(1, 10, phase => shade(1200, 1000, 150, 18, .5) + king(1200, 1000, 2.5, phase), { cycle: 4 }),
    layer(1.5, tree(90, 1130, 2, 5, '#0E101C', { deep: 5 }) + `<g transform="translate(2400 0) scale(-1 1)">${tree(60, 1140, 2.1, 11, '#0E101C', { deep: 5 })}</g>`),
    dusk(), words('天下恶乎定？', 830), words('孰能一之？', 1570, 46)];
});
const king = (x, y, k, phase) => { // the wind takes his sleeves and his cloak
  const s = Math.sin(phase * 6.283), t = Math.cos(phase * 6.283);
  return at(x, y, k, fl(`M-18 -150C-34 -100 ${n(-44 + s * 3)} -40 ${n(-52 + s * 7)} -4Q${n(s * 4)} ${n(8 + t * 2)} ${n(50 + s * 8)} -5C${n(44 + s * 4)} -50 32 -100 18 -150Z`, '#7E241B', 2.4)) +
    man(x, y, k, { pose: 'back', robe: '#1E1A22', trim: C.bronze2, belt: C.cinnabar, hat: 'mian' });
};

paint();
