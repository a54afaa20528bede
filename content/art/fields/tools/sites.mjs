// Draws what a battle is fought for: node tools/sites.mjs [name ...]. Each lies in a field's foreground, behind its
// bushes. Earth is painted in currentColor, which the field gives; see ../NOTES.md.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import * as t from './things.mjs';
const { rng, n, line, fill, mix } = t;
const OUT = path.join(path.dirname(path.dirname(fileURLToPath(import.meta.url))), 'sites');
const WIDTH = 3840, HEIGHT = 648, MIDDLE = WIDTH / 2, FOOT = 553;
const INK = '#2A1E18', EARTH = 'currentColor', SHADE = '#5A3418', LIGHT = '#FFF3D2';
const TILE = '#46524E', WOOD = '#7C4F31', RED = '#A8442F', SILK = '#E9D3A2', BRONZE = '#C89F5E';
const wash = (d, c, o) => `<path d="${d}" fill="${c}" fill-opacity="${o}"/>`;
const box = (x, y, w, h) => `M${n(x)} ${n(y)}h${n(w)}v${n(h)}h${n(-w)}z`;
const both = make => make(1) + make(-1);

// Layers of rammed earth between y0 and y1, the seams of their boards, and what the rain has washed out.
function layers(seed, x0, x1, y0, y1, step = 13) {
  const r = rng(seed); let rows = '', seams = '', rain = '';
  for (let y = y1 - step; y > y0 + 5; y -= step) {
    for (let x = x0 + r.in(4, 50); x < x1 - 14;) { const l = Math.min(r.in(60, 240), x1 - x - 5); rows += `M${n(x, 0)} ${n(y + r.in(-1, 1))}h${n(l, 0)}`; x += l + r.in(10, 46); }
    for (let x = x0 + r.in(20, 130); x < x1 - 10; x += r.in(110, 260)) seams += `M${n(x, 0)} ${n(y)}v${-step + 3}`;
  }
  for (let x = x0 + r.in(20, 90); x < x1 - 20; x += r.in(60, 210)) rain += `M${n(x, 0)} ${n(y0)}l${n(r.in(5, 12))} 0l${n(-r.in(2, 5))} ${n((y1 - y0) * r.in(.25, .62))}z`;
  return wash(rain, SHADE, .13) + line(rows, 1.5, SHADE, .42) + line(seams, 1.2, SHADE, .26);
}
// A parapet from x0 to x1 with its foot at y.
function merlons(x0, x1, y, size = 1) {
  const count = Math.round((x1 - x0) / (30 * size)), step = (x1 - x0) / count, w = step * .64; let d = `M${n(x0)} ${n(y)}`;
  for (let i = 0; i < count; i++) d += `v${n(-13 * size)}h${n(w)}v${n(13 * size)}h${n(step - w)}`;
  return d;
}
// A man behind the parapet, whose foot is at y.
const ARMS = {
  spear: line('M11 6V-46', 3.4, INK) + line('M11 6V-45', 1.5, BRONZE) + fill('M11 -60L14 -50L11 -44L8 -50Z', '#EDE6D2', 1.3, INK),
  halberd: line('M11 6V-52', 3.4, INK) + line('M11 6V-51', 1.5, BRONZE) + fill('M13 -50Q4 -50 -4 -43Q4 -45 10 -44L10 -36H13Z', '#EDE6D2', 1.3, INK),
  bow: line('M-13 -14Q2 -24 17 -14', 3.6, INK) + line('M-13 -14Q2 -24 17 -14', 1.7, BRONZE) + line('M2 -20V-6', 2.6, INK),
};
const guard = (x, y, arm, s = 1, flip = false) => t.place(x, y, s, flip,
  (arm === 'bow' ? '' : ARMS[arm]) + fill('M-11 8V-8Q-10 -15 -3 -16H4Q10 -15 11 -8V8Z', '#6B4636', 1.7, INK) + line('M-9 -7H9M-9 -1H9M0 -14V6', 1.1, '#C9A06A', .8)
  + fill('M-5 -25H6V-18Q1 -13 -5 -18Z', '#E0B088', 1.4, INK) + fill('M-8 -17V-26Q-6 -34 1 -34Q8 -33 9 -26V-17L6 -18V-24H-5V-18Z', '#4E4A45', 1.6, INK) + (arm === 'bow' ? ARMS.bow : ''));
function garrison(seed, x0, x1, y, gap, s = 1) {
  const r = rng(seed); let d = '';
  for (let x = x0 + r.in(.2, 1) * gap; x < x1 - 12; x += gap * r.in(.45, 1.5)) d += guard(x, y, r.pick(['spear', 'spear', 'halberd', 'bow']), s, r() < .5);
  return d;
}
function wall(seed, x0, x1, foot, height, o = {}) {
  const top = foot - height, id = 'e' + seed;
  return (o.men ? garrison(seed, x0, x1, top + 2, o.men, o.size) : '')
    + fill(merlons(x0, x1, top, o.size) + `V${foot}H${n(x0)}Z`, EARTH, 2.2, INK) + wash(box(x0, top + 1, x1 - x0, 6), LIGHT, .34) + line(`M${n(x0)} ${top + 8}H${n(x1)}`, 1.6, SHADE, .6)
    + layers(seed, x0, x1, top + 8, foot) + `<defs>${t.fade(id, [0, SHADE, .001], [1, SHADE, .34])}</defs><path d="${box(x0, foot - height * .5, x1 - x0, height * .5)}" fill="url(#${id})"/>`;
}
// Hipped roof with lifted eaves; (x, y) is the middle of the eaves.
function roof(x, y, w, h, c = TILE, ridge = .3) {
  const e = w / 2, r = e * ridge * 1.6, k = Math.max(4, Math.round(w / 13)); let d = '';
  for (let i = 0; i <= k; i++) { const s = i / k * 2 - 1; d += `M${n(x + s * r)} ${n(y - h + 3)}Q${n(x + s * (r + (e - r) * .3))} ${n(y - h * .42)} ${n(x + s * e * .94)} ${n(y - 1 - Math.abs(s) ** 3 * h * .1)}`; }
  return fill(`M${n(x - e)} ${n(y - h * .13)}Q${n(x - r - (e - r) * .36)} ${n(y - h * .38)} ${n(x - r)} ${n(y - h)}H${n(x + r)}Q${n(x + r + (e - r) * .36)} ${n(y - h * .38)} ${n(x + e)} ${n(y - h * .13)}Q${n(x + e * .72)} ${n(y + 4)} ${n(x + e * .4)} ${n(y + 4)}H${n(x - e * .4)}Q${n(x - e * .72)} ${n(y + 4)} ${n(x - e)} ${n(y - h * .13)}Z`, c, 2.1, INK)
    + line(d, 1.2, mix(c, '#FFFFFF', .34), .75) + fill(box(x - r - 5, y - h - 5, 2 * r + 10, 7), mix(c, '#120C0A', .34), 1.8, INK);
}
// A timber storey on the floor y, under its own roof.
function storey(x, y, w, h, eaves, rise, o = {}) {
  const k = o.posts || Math.max(2, Math.round(w / 34)); let posts = '', lattice = '';
  for (let i = 0; i <= k; i++) posts += `M${n(x - w / 2 + w * i / k)} ${n(y)}v${n(-h)}`;
  for (let i = 0; i < k; i++) if (i !== k / 2 - .5) { const a = x - w / 2 + w * i / k, s = w / k; lattice += `M${n(a + s * .3)} ${n(y - h * .86)}v${n(h * .5)}m${n(s * .2)} 0v${n(-h * .5)}m${n(s * .2)} 0v${n(h * .5)}`; }
  return fill(box(x - w / 2, y - h, w, h), o.wall || SILK, 2, INK) + wash(box(x - w / 2, y - h, w, h * .3), '#3A2418', .42) + line(lattice, 1.6, WOOD, .9)
    + line(posts, 6, INK) + line(posts, 3.4, o.post || RED) + fill(box(x - w / 2 - 7, y - h * .3, w + 14, h * .12), WOOD, 1.5, INK) + roof(x, y - h + 2, eaves, rise, o.roof);
}
// A bastion that stands out of the wall, with a timber lookout.
function bastion(seed, x, foot, height, w, o = {}) {
  const top = foot - height, b = w * .09;
  return (o.lookout === 0 ? garrison(seed + 3, x - w / 2, x + w / 2, top + 2, 34) : storey(x, top + 4, w * .62, 36, w * 1.02, 32, { posts: 3, wall: '#D9BE8C' }) + both(s => guard(x + s * w * .4, top + 2, s > 0 ? 'spear' : 'halberd', 1, s < 0)))
    + fill(`M${n(x - w / 2 - b)} ${foot + 3}L` + merlons(x - w / 2, x + w / 2, top).slice(1) + `L${n(x + w / 2 + b)} ${foot + 3}Z`, EARTH, 2.4, INK)
    + wash(`M${n(x - w / 2)} ${top}H${n(x + w / 2)}L${n(x + w / 2 + b)} ${foot + 3}H${n(x - w / 2 - b)}Z`, LIGHT, .2) + layers(seed, x - w / 2 - 2, x + w / 2 - w * .16, top + 8, foot)
    + wash(`M${n(x + w * .34)} ${top}H${n(x + w / 2)}L${n(x + w / 2 + b)} ${foot + 3}H${n(x + w * .38)}Z`, SHADE, .3) + line(`M${n(x - w / 2)} ${top + 8}H${n(x + w / 2)}`, 1.6, SHADE, .6);
}
// A gateway under a lintel of timber, shut.
function gate(x, foot, w, h) {
  const a = w / 2, u = w * .42; let studs = '';
  for (let j = 0; j < 5; j++) for (let i = 0; i < 3; i++) for (const s of [-1, 1]) studs += `<circle cx="${n(x + s * (w * .08 + i * w * .12))}" cy="${n(foot - h * (.12 + j * .17))}" r="${n(w * .022)}"/>`;
  return fill(`M${n(x - a - 12)} ${foot}L${n(x - u - 10)} ${n(foot - h - 15)}H${n(x + u + 10)}L${n(x + a + 12)} ${foot}Z`, WOOD, 2.2, INK) + line(`M${n(x - u - 13)} ${n(foot - h - 7)}H${n(x + u + 13)}`, 1.5, '#D9A86C', .7)
    + fill(`M${n(x - a)} ${foot}L${n(x - u)} ${n(foot - h)}H${n(x + u)}L${n(x + a)} ${foot}Z`, '#7A2F22', 2.2, INK) + wash(`M${n(x - a)} ${foot}L${n(x - u)} ${n(foot - h)}H${n(x + u)}L${n(x + u + 1)} ${n(foot - h * .8)}H${n(x - u - 1)}Z`, '#1E0F0A', .45)
    + `<g fill="${BRONZE}" stroke="${INK}" stroke-width=".9">${studs}</g>` + line(`M${x} ${foot}V${n(foot - h)}`, 2.2, INK) + both(s => `<circle cx="${n(x + s * w * .07)}" cy="${n(foot - h * .42)}" r="${n(w * .045)}" fill="none" stroke="${BRONZE}" stroke-width="2"/>`);
}
// The place's name is written on it by the game (Surroundings.cpp). Its middle lies at (x, y).
const board = (x, y) => fill(box(x - 68, y - 18, 136, 36), '#4A2418', 2.2, INK) + line(box(x - 62, y - 12.5, 124, 25), 1.6, BRONZE, .9);
// What the attackers have left on a wall: a ladder with hooks, arrows.
function ladder(x, foot, h, lean) {
  const rail = [[-8, -7], [8, 7]].map(([a, b]) => `M${x + a} ${foot + 5}L${x + lean + b} ${n(foot - h)}`).join(''), steps = Math.round(h / 12); let rungs = '';
  for (let i = 1; i < steps; i++) { const k = i / steps; rungs += `M${n(x + lean * k - 7.6)} ${n(foot - h * k)}h15`; }
  return line(rail + rungs, 5, INK) + line(rungs, 2, '#C79A62') + line(rail, 2.6, '#B98A56') + line(`M${x + lean - 7} ${n(foot - h)}q-1 -9 6 -9M${x + lean + 7} ${n(foot - h)}q-1 -9 6 -9`, 2.6, INK);
}
function arrows(seed, x0, x1, y0, y1, count) {
  const r = rng(seed); let shafts = '', feathers = '';
  for (let i = 0; i < count; i++) { const x = r.in(x0, x1), y = r.in(y0, y1), a = r.in(9, 14) * (r() < .5 ? 1 : -1), b = -r.in(5, 10); shafts += `M${n(x)} ${n(y)}l${n(a)} ${n(b)}`; feathers += `M${n(x + a * .72)} ${n(y + b * .72)}l${n(a * .3)} ${n(b * .3)}`; }
  return line(shafts, 2, INK, .85) + line(feathers, 4, '#F1E7CB') + line(feathers, 1, INK, .8);
}
// Roofs within the walls, paler the farther they stand.
function houses(seed, x0, x1, y, gap, o = {}) {
  const r = rng(seed), all = []; let d = '';
  for (let x = x0 + r.in(.3, 1) * gap; x < x1 - 30; x += gap * r.in(.6, 1.4)) all.push([x, r.in(0, 16), r.in(74, 120)]);
  for (const [x, up, w] of all.sort((a, b) => b[1] - a[1])) d += fill(box(x - w * .38, y - up - 12, w * .76, 40), '#E2CFA2', 1.6, '#5A4A3C') + roof(x, y - up - 10, w, r.in(20, 27), mix(o.roof || '#74817A', '#D9D3B4', up / 40), .42);
  return d;
}
// A palace on its terraces of earth.
function palace(x, y, s) {
  const c = '#7F8B84', w = { wall: '#EBDDB8', post: '#BE7558', roof: c };
  return `<g transform="translate(${x} ${y}) scale(${s})">` + fill('M-190 40L-176 -26H176L190 40Z', '#D8C498', 2, '#5A4A3C') + storey(-112, -26, 88, 30, 124, 30, w) + storey(112, -26, 88, 30, 124, 30, w)
    + fill('M-96 -20L-88 -62H88L96 -20Z', '#DDCBA2', 2, '#5A4A3C') + line('M-92 -40H92', 1.4, '#8A6B4A', .6) + storey(0, -62, 128, 34, 178, 34, w) + storey(0, -112, 76, 22, 116, 38, w) + '</g>';
}

// A steep rock: pale at its foot like all that is far, hewn by strokes of the brush, with pines on its shoulders.
const FLANK = [[0, 0], [.07, .2], [.105, .4], [.19, .5], [.235, .7], [.33, .82], [.4, .95]];
function crag(seed, x, w, h, o = {}) {
  const r = rng(seed), foot = FOOT + 8, ink = o.back ? '#5F766E' : '#33453E', id = 'c' + seed, at = (u, v) => [x - w / 2 + u * w, foot - v * h];
  const left = FLANK.map(([u, v]) => at(u + r.in(-.02, .02), v + r.in(-.03, .03) * (v > 0))), right = FLANK.map(([u, v]) => at(1 - u * r.in(.92, 1.12) + r.in(-.012, .012), v * (1 - u * r.in(0, .2)))).reverse();
  const peak = at(r.in(.44, .54), 1), all = [...left, peak, ...right], top = t.smooth(all, false, .09), ridge = [peak]; let cuts = '', green = '';
  for (let v = .86; v > 0; v -= r.in(.09, .17)) ridge.push(at(.52 + (.86 - v) * .12 + (ridge.length % 2 ? .035 : -.02) + r.in(-.012, .012), v));
  for (const side of [left, right]) for (const [px, py] of side.slice(1, -1)) for (let i = 1; i < 4; i++) {
    const k = i * r.in(.13, .2), a = px + (peak[0] - px) * k, b = py + h * r.in(-.03, .05), l = h * r.in(.09, .2) * (1 - i * .15), s = Math.sign(px - peak[0]);
    if (b + l < foot - 12) cuts += `M${n(a)} ${n(b)}q${n(-s * 3)} ${n(l * .5)} ${n(s * r.in(1, 8))} ${n(l)}`;
  }
  for (const [px, py] of [left[3], right[3], left[5]].slice(0, o.pines ?? 3)) green += t.pine(px + (peak[0] - px) * .1, py + 4, r.in(.36, .54), '#4E7F6C', 1 + Math.floor(r() * 4));
  const shade = `M${ridge.map(p => n(p[0]) + ' ' + n(p[1])).join('L')}L${n(right.at(-1)[0])} ${foot}` + [...right].reverse().map(p => `L${n(p[0])} ${n(p[1])}`).join('') + 'Z';
  return `<defs>${t.fade(id, ...(o.back ? [[0, '#8DB1A8', .9], [.5, '#BFD0B8', .9], [1, '#EDE6C2', .9]] : [[0, '#3F7268', .74], [.55, '#6E9684', .5], [1, '#C9CDA4', .5]]))}</defs>` + fill(top + 'Z', EARTH) + `<path d="${top}Z" fill="url(#${id})"/>` + wash(shade, '#1F3F3A', o.back ? .07 : .15)
    + line(cuts, 1.8, ink, o.back ? .3 : .5) + line(top, o.back ? 1.8 : 2.4, ink, o.back ? .5 : .85) + green;
}
const fence = (x0, x1, y, h, seed) => { const r = rng(seed); let d = ''; for (let x = x0; x < x1; x += 11) d += `M${n(x)} ${y}v${n(-h * r.in(.86, 1.1))}`; return line(`M${x0 - 4} ${n(y - h * .62)}H${x1}M${x0 - 4} ${n(y - h * .25)}H${x1}`, 4.6, INK) + line(d, 7, INK) + line(d, 4, '#A87C4C') + line(`M${x0 - 4} ${n(y - h * .62)}H${x1}M${x0 - 4} ${n(y - h * .25)}H${x1}`, 2.2, '#C9A06A'); };
// Crossed stakes on a beam, against chariots.
const stakes = (x, y, s) => { let d = ''; for (let i = 0; i < 5; i++) d += `M${-44 + i * 22 - 13} 2l28 -40M${-44 + i * 22 + 13} 2l-28 -40`; return t.place(x, y, s, false, line(d, 5, INK) + line(d, 2.6, '#B98A56') + line('M-62 -18H62', 6.5, INK) + line('M-62 -18H62', 3.6, '#8E6238')); };
const CLOTH = ['#DCC79A', '#D2B888', '#E3D2AB'];
function tent(x, y, s, seed, o = {}) {
  const r = rng(seed), c = o.cloth || r.pick(CLOTH), w = 74, h = 78, dark = mix(c, '#5A3A20', .32);
  return place3(x, y, s, line(`M0 ${-h + 4}V${-h - 17}`, 4, INK) + line(`M0 ${-h + 4}V${-h - 16}`, 1.8, BRONZE)
    + fill(`M${-w} 2L${-w + 9} -30Q-26 -46 0 ${-h}Q26 -46 ${w - 9} -30L${w} 2Z`, c, 2.3, INK) + fill(`M0 ${-h}Q26 -46 ${w - 9} -30L${w} 2H24L20 -30Z`, dark, 0)
    + line(`M${-w + 9} -30Q-30 -22 -20 -31Q0 -22 20 -31Q42 -22 ${w - 9} -30`, 2, INK, .8) + line(`M-38 -41L-46 0M38 -41L46 0M-17 -56L-21 -31M17 -56L20 -31`, 1.3, '#6B4A2C', .7)
    + fill('M-16 2L-9 -28H9L16 2Z', '#3B241A', 1.8, INK) + fill('M-16 2L-9 -28L0 -28Q-4 -12 -22 2Z', mix(c, '#FFF6DC', .4), 1.5, INK)
    + line(`M${-w + 9} -30L${-w - 20} 3M${w - 9} -30L${w + 20} 3`, 1.4, INK, .8));
}
const place3 = (x, y, s, body) => t.place(x, y, s, false, body);
const pavilion = (x, y, s, trim) => place3(x, y, s, line('M0 -128V-152', 4.4, INK) + line('M0 -128V-151', 2, BRONZE) + fill('M-112 2V-62H112V2Z', '#E6D6AE', 2.4, INK) + wash('M52 2V-62H112V2Z', '#5A3418', .22) + fill('M-132 -56Q-52 -76 -22 -130H22Q52 -76 132 -56Q66 -44 0 -44T-132 -56Z', '#D0B582', 2.4, INK)
  + line('M-16 -128Q-34 -78 -78 -52M16 -128Q34 -78 78 -52M0 -130V-46', 1.5, '#6B4A2C', .7) + line('M-128 -52Q-66 -39 0 -39T128 -52', 5, trim) + fill('M-30 2L-22 -44H22L30 2Z', '#3B241A', 2, INK) + fill('M-30 2L-22 -44H-6Q-10 -16 -40 2ZM30 2L22 -44H6Q10 -16 40 2Z', '#EEE2C0', 1.7, INK) + line('M-76 -48V0M76 -48V0', 1.4, '#6B4A2C', .6));
const lookout = (x, y, s, flip) => t.place(x, y, s, flip, line('M-30 2L-20 -118M30 2L20 -118M-28 -24L24 -66M28 -24L-24 -66M-26 -66H26M-28 -24H28', 6, INK) + line('M-30 2L-20 -118M30 2L20 -118M-28 -24L24 -66M28 -24L-24 -66M-26 -66H26M-28 -24H28', 3.2, '#A87C4C')
  + guard(-6, -122, 'spear', 1) + fill('M-32 -136H32V-116H-32Z', '#B98A56', 2.1, INK) + line('M-20 -136V-116M-8 -136V-116M4 -136V-116M16 -136V-116', 1.3, INK, .6) + line('M-28 -136V-168M28 -136V-168', 4.4, INK) + line('M-28 -136V-168M28 -136V-168', 2, '#B98A56') + fill('M-42 -164Q-14 -172 0 -192Q14 -172 42 -164Z', '#B99550', 2.1, INK) + line('M-26 -167L-4 -186M26 -167L4 -186M0 -190V-166', 1.2, '#6E5326', .8));
const cart = (x, y, s, flip) => t.place(x, y, s, flip, line('M26 -30L104 -12', 5, INK) + line('M26 -30L104 -12', 2.6, '#B98A56') + fill('M-50 -28H44V-42H-50Z', '#A8794A', 2.1, INK) + fill('M-42 -42Q-38 -64 -22 -61Q-8 -74 6 -61Q26 -68 34 -42Z', '#D9C59E', 2, INK) + line('M-22 -61Q-20 -50 -24 -42M6 -61Q8 -50 4 -42', 1.4, '#6B4A2C')
  + `<circle cx="-6" cy="-24" r="25" fill="none" stroke="${INK}" stroke-width="7"/><circle cx="-6" cy="-24" r="25" fill="none" stroke="#8E6238" stroke-width="3.6"/>` + line('M-6 -49V1M-31 -24H19M-24 -42L12 -6M12 -42L-24 -6', 2.6, '#5E3F26') + '<circle cx="-6" cy="-24" r="5.5" fill="#C89F5E" stroke="#2A1E18" stroke-width="1.8"/>');
const rack = (x, y, s) => place3(x, y, s, [-24, -12, 0, 12, 24].map(a => `<g transform="translate(${a - 11} -4) rotate(${a * .2})">${ARMS.spear}</g>`).join('') + line('M-36 2L-30 -30M36 2L30 -30M-38 -24H38', 5.4, INK) + line('M-36 2L-30 -30M36 2L30 -30M-38 -24H38', 2.8, '#8E6238'));
const smoke = (x, y, s) => `<path transform="translate(${x} ${y}) scale(${s})" d="M-5 0C-22 -36 12 -56 -4 -92C-20 -128 20 -146 10 -196C34 -150 4 -126 14 -92C24 -58 -4 -38 8 0Z" fill="#F4EAD0" fill-opacity=".5"/>`;
const rick = (x, y, s) => place3(x, y, s, fill('M-30 2Q-36 -26 -20 -38Q-8 -62 0 -64Q8 -62 20 -38Q36 -26 30 2Z', '#D9B45E', 2, INK) + line('M-16 -34Q-22 -16 -20 0M0 -56V0M16 -34Q22 -16 20 0M-22 -36Q0 -28 22 -36', 1.4, '#8A6528', .8));

const sites = {
  // The capital's walls fill the whole distance: palaces and roofs within, bastions, the great gate.
  city() {
    const foot = FOOT + 5, h = 116, out = [];
    out.push(palace(1300, foot - h - 6, .92), palace(2600, foot - h - 2, .78), palace(430, foot - h, .7), palace(3420, foot - h, .74));
    out.push(houses(4, 0, 1090, foot - h - 4, 130), houses(9, 1460, 1760, foot - h - 4, 120), houses(5, 2090, 2460, foot - h - 4, 125), houses(6, 2760, WIDTH, foot - h - 4, 135));
    out.push(wall(11, -20, WIDTH + 20, foot, h, { men: 62 }));
    for (const [i, x] of [-1640, -1230, -820, -410, 410, 820, 1230, 1640].entries()) out.push(bastion(20 + i, MIDDLE + x, foot, h + 14, 118, { lookout: i % 4 % 3 ? 0 : 1 }));
    out.push(...[[-1010, 14], [-600, -12], [590, 12], [1440, -14]].map(([x, lean]) => ladder(MIDDLE + x, foot + 2, h + 6, lean)), arrows(3, 300, WIDTH - 300, foot - h + 16, foot - 26, 44));
    const top = foot - 142;
    out.push(storey(MIDDLE, top + 4, 236, 42, 316, 36, { posts: 7 }), storey(MIDDLE, top - 62, 156, 30, 232, 46, { posts: 5 }));
    out.push(both(s => guard(MIDDLE + s * 140, top + 2, 'spear', 1, s < 0)));
    out.push(fill(`M${MIDDLE - 186} ${foot + 4}L` + merlons(MIDDLE - 164, MIDDLE + 164, top).slice(1) + `L${MIDDLE + 186} ${foot + 4}Z`, EARTH, 2.6, INK), wash(`M${MIDDLE - 164} ${top}h328l22 ${foot + 4 - top}h-372Z`, LIGHT, .24), layers(31, MIDDLE - 166, MIDDLE + 166, top + 8, foot), line(`M${MIDDLE - 164} ${top + 8}h328`, 1.7, SHADE, .6), gate(MIDDLE, foot + 4, 92, 82), board(MIDDLE, foot - 113));
    return out;
  },
  // A low wall around thatch, between fields; the country is seen on both sides.
  town() {
    const foot = FOOT + 5, h = 66, x0 = 1210, x1 = 2630, top = foot - 112, out = [], thatch = { roof: '#B99B5C' };
    out.push(smoke(1500, foot - h - 34, .6), smoke(2290, foot - h - 36, .7), storey(2090, foot - h + 6, 96, 44, 146, 36, { wall: '#E2CFA2', roof: '#66726C' }), houses(42, x0 + 10, 1740, foot - h - 2, 104, thatch), houses(47, 2160, x1 - 20, foot - h - 2, 108, thatch));
    out.push(wall(12, x0, x1, foot, h, { men: 120 }));
    out.push(ladder(1490, foot + 2, h + 6, 10), ladder(2330, foot + 2, h + 6, -10), arrows(5, x0 + 60, x1 - 60, foot - h + 14, foot - 18, 16));
    for (const x of [x0 + 8, x1 - 8]) out.push(bastion(51 + x % 7, x, foot, h + 10, 92));
    out.push(storey(MIDDLE, top + 4, 128, 38, 190, 40, { posts: 4, roof: '#566159' }), fill(`M${MIDDLE - 116} ${foot + 3}L` + merlons(MIDDLE - 102, MIDDLE + 102, top).slice(1) + `L${MIDDLE + 116} ${foot + 3}Z`, EARTH, 2.5, INK), wash(`M${MIDDLE - 102} ${top}h204l14 ${foot + 3 - top}h-232Z`, LIGHT, .24), layers(33, MIDDLE - 104, MIDDLE + 104, top + 8, foot), gate(MIDDLE, foot + 3, 64, 54), board(MIDDLE, foot - 84));
    out.push(rick(1040, foot + 3, .95), rick(1098, foot + 5, .7), fence(880, 1130, foot + 6, 26, 3), rick(2790, foot + 4, .85), fence(2720, 3010, foot + 6, 26, 4), cart(2880, foot + 8, .72));
    return out;
  },
  // A gorge, shut by a wall from rock to rock.
  pass() {
    const foot = FOOT + 6, h = 118, top = foot - 140, out = [], rocks = [];
    for (const s of [-1, 1]) for (const [i, [x, w, high, back]] of [[470, 300, 300, 1], [800, 330, 400, 1], [1150, 340, 330, 1], [1500, 320, 420, 1], [1850, 330, 330, 1], [1760, 420, 250], [1420, 400, 330], [1060, 420, 262], [720, 400, 366], [420, 280, 236]].entries())
      rocks.push([back ? 0 : 1, crag(60 + i * 2 + (s > 0), MIDDLE + s * x, w, high * (s > 0 ? .94 : 1), { back, pines: back ? 0 : 3 })]);
    out.push(...rocks.filter(k => !k[0]).map(k => k[1]), ...rocks.filter(k => k[0]).map(k => k[1]));
    out.push(wall(13, MIDDLE - 330, MIDDLE + 330, foot, h, { men: 54 }), ladder(MIDDLE - 222, foot + 2, h + 6, 10), arrows(6, MIDDLE - 260, MIDDLE + 260, foot - h + 16, foot - 24, 9), both(s => bastion(70 + s, MIDDLE + s * 316, foot + 2, h + 24, 104)));
    out.push(storey(MIDDLE, top + 4, 220, 42, 300, 36, { posts: 7 }), storey(MIDDLE, top - 62, 146, 30, 220, 46, { posts: 5 }), both(s => guard(MIDDLE + s * 130, top + 2, 'halberd', 1, s < 0)));
    out.push(fill(`M${MIDDLE - 170} ${foot + 4}L` + merlons(MIDDLE - 150, MIDDLE + 150, top).slice(1) + `L${MIDDLE + 170} ${foot + 4}Z`, EARTH, 2.6, INK), wash(`M${MIDDLE - 150} ${top}h300l20 ${foot + 4 - top}h-340Z`, LIGHT, .24), layers(32, MIDDLE - 152, MIDDLE + 152, top + 8, foot), gate(MIDDLE, foot + 4, 84, 78), board(MIDDLE, foot - 110));
    return out;
  },
  // Two camps, each behind its own army.
  camp() {
    const foot = FOOT + 4, out = [];
    for (const s of [-1, 1]) {
      const at = x => MIDDLE + s * x, r = rng(80 + s), back = [];
      for (let x = 470; x < 1500; x += r.in(105, 150)) back.push(tent(at(x), foot - 15, r.in(.6, .72), 80 + Math.floor(r() * 3)));
      out.push(...back, smoke(at(690), foot - 40, .8), smoke(at(1290), foot - 36, .65), lookout(at(430), foot, .95, s > 0), lookout(at(1510), foot - 2, .85, s < 0));
      out.push(tent(at(640), foot, .98, 81), tent(at(800), foot + 1, .9, 82), pavilion(at(1010), foot + 1, .92, s < 0 ? '#AD3628' : '#24564A'), tent(at(1210), foot, .95, 80), tent(at(1370), foot + 1, .88, 81));
      out.push(rack(at(892), foot + 4, .8), rack(at(1122), foot + 4, .8), cart(at(1460), foot + 6, .75, s < 0), ...[330, 470, 560, 720, 1290, 1590].map(x => stakes(at(x), foot + 8, .72)));
    }
    return out;
  },
};
// What a siege does to a wall that stands on y 0 and is 116 high. The field's grass hides its lowest 6.
const damage = {
  // Stones have torn pieces off the parapet and split the wall.
  scars: [[-48, -136, 96, 130], () => {
    const crack = 'M-16 -104L-9 -88L-19 -79L-12 -66L-24 -52L-18 -44L-27 -28L-24 -22L-27 -14L-20 -22L-22 -28L-11 -43L-17 -50L-5 -65L-11 -77L2 -88L-2 -104Z', chip = (d, s) => fill(d, '#9A7248', 1.9, INK) + wash(s, '#2A1812', .45);
    return [fill(crack, '#3A261C', 1.4, INK),
      chip('M-34 -118L-30 -104L-20 -108L-12 -94L-2 -102L8 -96L14 -110L24 -118Z', 'M-34 -118L-31 -107L-20 -111L-12 -99L-2 -106L8 -101L14 -112L22 -118Z'),
      chip('M20 -74L30 -80L42 -73L40 -60L29 -56L19 -62Z', 'M20 -74L30 -80L42 -73L32 -72L24 -64L19 -62Z'), chip('M-40 -44L-32 -50L-23 -45L-25 -35L-35 -33Z', 'M-40 -44L-32 -50L-23 -45L-31 -44L-35 -33Z')];
  }],
  // The wall has come down; smoke hides what was behind it.
  breach: [[-112, -206, 224, 200], () => {
    const r = rng(17), out = [], left = [[-82, -133], [-70, -112], [-74, -92], [-52, -78], [-50, -58], [-30, -40]], right = [[28, -40], [46, -56], [44, -76], [66, -88], [64, -108], [80, -133]];
    const way = (points, dx = 0) => points.map(([x, y]) => `${n(x + dx)} ${y}`).join('L');
    const puff = (x, y, s, c, o = 1) => `<path d="${t.lobes(x, y, 25 * s, 17 * s, 7, x * 7 + y + 999, .2)}" fill="${c}" fill-opacity="${o}"/>`;
    for (const [x, y, s, o] of [[8, -184, .8, .3], [-16, -170, 1, .45], [26, -162, 1.1, .5], [-46, -146, 1.1, .7], [4, -148, 1.4, .75], [54, -141, 1.1, .7]]) out.push(puff(x, y, s, '#85776B', o));
    out.push(`<defs>${t.fade('gap', [0, '#75675B'], [.45, '#5B4C42'], [1, '#33251F'])}</defs><path d="M${way(left)}L${way(right)}Z" fill="url(#gap)"/>`);
    for (const [x, y, s, c] of [[-40, -130, 1.3, '#7C6E62'], [38, -130, 1.3, '#7C6E62'], [0, -134, 1.5, '#827468'], [2, -112, 1.5, '#74665A'], [10, -90, .9, '#665649']]) out.push(puff(x, y, s, c));
    out.push(line('M-22 -22L30 -96M10 -18L-18 -80', 6.5, INK), line('M-22 -22L30 -96M10 -18L-18 -80', 3.4, '#4A3226'));
    // The wall is as thick as what is seen of it where it has broken.
    out.push(fill(`M${way(left)}L${way([...left].reverse(), 15)}Z`, EARTH, 1.8, INK), wash(`M${way(left)}L${way([...left].reverse(), 15)}Z`, SHADE, .5), line(`M${way(right)}`, 2.4, INK));
    out.push(fill('M-106 8L-88 -7L-66 -12L-52 -30L-34 -34L-20 -52L-4 -46L12 -54L26 -40L44 -36L60 -17L84 -11L106 8Z', EARTH, 2.3, INK), wash('M-106 8L-88 -7L-66 -12L-52 -30L-34 -34L-24 -12L-50 8ZM26 -40L44 -36L60 -17L84 -11L106 8H30L44 -10Z', SHADE, .26));
    for (let i = 0; i < 26; i++) {
      const x = r.in(-1, 1) * 92, y = r.in(-.82, .12) * (1 - Math.abs(x) / 100) * 46 + 4, s = r.in(4, 13) * (1 - Math.abs(x) / 190), k = 5 + Math.floor(r() * 3), turn = r() * 6; let d = '';
      for (let j = 0; j < k; j++) { const a = turn + j / k * 2 * Math.PI, f = r.in(.78, 1.15) * s; d += `${j ? 'L' : 'M'}${n(x + Math.cos(a) * f)} ${n(y + Math.sin(a) * f * .7)}`; }
      out.push(fill(d + 'Z', EARTH, 1.6, INK), wash(d + 'Z', i % 3 ? SHADE : LIGHT, i % 3 ? .2 : .3));
    }
    return out;
  }],
};

const drawn = { ...Object.fromEntries(Object.entries(sites).map(([name, make]) => [name, [[0, 0, WIDTH, HEIGHT], make]])), ...damage };
for (const name of process.argv.length > 2 ? process.argv.slice(2) : Object.keys(drawn)) {
  const [frame, make] = drawn[name], body = make().join('\n'), shapes = t.shapes();
  const text = `<svg xmlns="http://www.w3.org/2000/svg" width="${frame[2]}" height="${frame[3]}" viewBox="${frame.join(' ')}" color="#CDB587"><g stroke-linecap="round" stroke-linejoin="round">\n${shapes}\n${body}\n</g></svg>\n`;
  fs.mkdirSync(OUT, { recursive: true });
  fs.writeFileSync(path.join(OUT, name + '.svg'), text.replaceAll('href="#s', 'href="#site').replaceAll('id="s', 'id="site')); // the field's own shapes are s0, s1 ...
}
