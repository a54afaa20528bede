// Draws what lies at the viewer's feet, before the men: node tools/near.mjs. (0, 0) stands on the ground.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import * as t from './things.mjs';
const { rng, n, line, fill, mix } = t;
const OUT = path.join(path.dirname(path.dirname(fileURLToPath(import.meta.url))), 'near');
const INK = '#2A2A1E';

// Blades that spring from one root, the farther ones darker.
function blades(seed, x, y, count, high, wide, c, o = {}) {
  const r = rng(seed), all = [];
  for (let i = 0; i < count; i++) { const k = (i + r.in(.2, .8)) / count * 2 - 1; all.push([k, high * r.in(.62, 1) * (1 - k * k * .34), r()]); }
  all.sort((a, b) => b[1] - a[1]);
  return all.map(([k, h, q], i) => { const tip = x + k * wide, foot = x + k * wide * .2, w = o.w || 3.4, bend = k * wide * .34;
    return fill(`M${n(foot - w)} ${n(y)}Q${n(foot + bend * .3 - w)} ${n(y - h * .6)} ${n(tip)} ${n(y - h)}Q${n(foot + bend * .5 + w * 1.6)} ${n(y - h * .55)} ${n(foot + w)} ${n(y)}Z`, mix(c, i < count / 2 ? '#22382A' : '#F0E9B0', i < count / 2 ? .28 : q * .2), 1.3, INK, .75); }).join('');
}
const shade = (w, h = 5) => `<ellipse cx="2" cy="1" rx="${w}" ry="${h}" fill="#3A3A20" fill-opacity=".2"/>`;
const stone = (x, y, s, c, seed) => t.rock(x, y, s, c, seed);
const flower = (x, y, c) => [0, 72, 144, 216, 288].map(a => `<ellipse cx="${x}" cy="${y - 3.4}" rx="2.3" ry="3.4" transform="rotate(${a} ${x} ${y})" fill="${c}" stroke="${INK}" stroke-width=".7"/>`).join('') + `<circle cx="${x}" cy="${y}" r="1.9" fill="#E8B84A"/>`;
const arrow = (x, y, turn) => `<g transform="translate(${x} ${y}) rotate(${turn})">${line('M0 0V-50', 3, INK)}${line('M0 0V-50', 1.4, '#C9A06A')}${fill('M0 -36L6 -42V-54L0 -49L-6 -54V-42Z', '#E8DFC6', 1.2, INK)}</g>`;
// A chariot's wheel, sunk into the ground: many thin spokes, some of them gone.
function wheel() {
  const R = 50; let spokes = '';
  for (let i = 0; i < 22; i++) if (![3, 4, 9, 15].includes(i)) { const a = i / 22 * 2 * Math.PI; spokes += `M${n(11 * Math.cos(a))} ${n(11 * Math.sin(a))}L${n((R - 5) * Math.cos(a))} ${n((R - 5) * Math.sin(a))}`; }
  const rim = `M${n(R * Math.cos(-1.2))} ${n(R * Math.sin(-1.2))}A${R} ${R} 0 1 1 ${n(R * Math.cos(-2))} ${n(R * Math.sin(-2))}`;
  return `<clipPath id="ground"><path d="M-90 -110H90V-3Q50 4 10 -2T-60 1T-90 -2Z"/></clipPath><g clip-path="url(#ground)"><g transform="translate(0 -22) rotate(-14) scale(.94 1)">` + line(spokes, 4.4, INK) + line(spokes, 2.2, '#A9794A') + line(rim, 11.5, INK) + line(rim, 7.6, '#8A5C38') + line(rim, 1.6, '#C99A62', .8)
    + `<circle r="12.5" fill="#8A5C38" stroke="${INK}" stroke-width="2"/><circle r="5" fill="#C89F5E" stroke="${INK}" stroke-width="1.6"/></g></g>`;
}
// Each: the part that is drawn, as small as may be; its colour; its shapes.
const things = {
  grass: ['-58 -56 116 64', '#6E8B48', c => shade(44) + blades(3, -18, 2, 9, 50, 34, c) + blades(5, 18, 3, 8, 38, 30, c) + flower(-4, -35, '#F7EFD2') + flower(26, -27, '#F7EFD2') + line('M-4 -31Q-6 -14 -10 0M26 -23Q24 -12 20 0', 1.3, INK, .7)],
  tuft: ['-42 -46 84 54', '#7C9450', c => shade(30) + blades(8, 0, 2, 10, 40, 36, c)],
  stones: ['-86 -42 172 50', '#B0A98C', c => shade(62) + stone(-20, 0, .95, c, 4) + stone(26, 2, .6, mix(c, '#FFF3D2', .12), 7) + blades(12, 50, 3, 6, 28, 20, '#6E8B48') + blades(13, -54, 3, 5, 22, 16, '#6E8B48')],
  wheel: ['-80 -82 166 92', '', () => shade(66, 6) + wheel() + arrow(58, 2, 24) + blades(21, -46, 3, 7, 30, 22, '#6E8B48') + blades(22, 34, 4, 6, 24, 20, '#7C9450')],
  reeds: ['-56 -122 112 130', '#72894C', c => shade(48) + blades(31, 0, 2, 11, 92, 46, c, { w: 2.8 }) + [[-16, -78, -6], [9, -90, 3], [27, -66, 10]].map(([x, y, a]) => line(`M${n(x * .4)} 0Q${n(x * .6)} ${n(y * .5)} ${x} ${y}`, 2.2, INK) + `<g transform="rotate(${a} ${x} ${y})">${fill(`M${x - 3.6} ${y + 4}V${y - 14}Q${x} ${y - 20} ${x + 3.6} ${y - 14}V${y + 4}Q${x} ${y + 8} ${x - 3.6} ${y + 4}Z`, '#8A5A34', 1.5, INK)}${line(`M${x} ${y - 18}v-9`, 1.5, INK)}</g>`).join('')],
  thorn: ['-62 -42 124 50', '#A8925A', c => shade(46) + blades(41, 0, 2, 13, 34, 52, c, { w: 2 }) + blades(43, 6, 3, 8, 22, 40, '#BFA566', { w: 2 })],
  skull: ['-70 -58 140 66', '', () => shade(52) + stone(34, 1, .5, '#C08E60', 3) + `<g transform="translate(-10 -2) rotate(-9)">` + fill('M-13 -26Q-32 -27 -42 -46Q-25 -40 -12 -36ZM13 -26Q32 -27 42 -46Q25 -40 12 -36Z', '#D8C49A', 1.8, INK) + fill('M-15 -36Q0 -43 15 -36Q17 -24 9 -15L8 0Q0 5 -8 0L-9 -15Q-17 -24 -15 -36Z', '#F1E7CB', 2, INK) + fill('M-11 -27Q-4 -28 -5 -20Q-10 -19 -11 -27ZM11 -27Q4 -28 5 -20Q10 -19 11 -27ZM-4 -5L-2 -10L0 -5ZM4 -5L2 -10L0 -5Z', '#4A3626') + '</g>' + blades(45, -44, 3, 6, 20, 22, '#A8925A', { w: 2 })],
  stump: ['-78 -46 156 58', '#8A6242', c => shade(56) + fill('M-38 4Q-24 -4 -24 -30H22Q22 -6 40 4Q20 8 8 3T-14 5T-38 4Z', c, 2.2, INK) + `<ellipse cx="-1" cy="-30" rx="23" ry="7.5" fill="#DDBB86" stroke="${INK}" stroke-width="2"/><ellipse cx="-2" cy="-30" rx="13" ry="4" fill="none" stroke="#9A7144" stroke-width="1.4"/><ellipse cx="-2" cy="-30" rx="5" ry="1.5" fill="none" stroke="#9A7144" stroke-width="1.3"/>` + line('M-16 -20Q-17 -8 -24 0M-4 -20V-3M12 -21Q13 -8 22 0', 1.6, INK, .55) + fill('M-24 -17Q-11 -22 -9 -14Q-17 -9 -23 -10ZM20 -13Q32 -18 34 -11Q27 -7 21 -7Z', '#7FA05A', 1.4, INK) + blades(51, 46, 4, 7, 30, 24, '#54793F') + blades(53, -48, 4, 6, 24, 20, '#54793F')],
  fern: ['-64 -68 128 80', '#4F7A48', c => { const r = rng(6); let d = shade(50); for (const [a, l] of [[-70, 46], [-42, 58], [-14, 62], [16, 60], [44, 56], [70, 44]]) { let leaf = ''; for (let i = 1; i < 9; i++) { const y = -l * i / 9, w = 11 * Math.sin(Math.PI * (i + 1) / 11) + 2; leaf += `M0 ${n(y)}Q${n(w * .7)} ${n(y - 6)} ${n(w)} ${n(y - 1)}Q${n(w * .5)} ${n(y + 3)} 0 ${n(y + 2)}M0 ${n(y)}Q${n(-w * .7)} ${n(y - 6)} ${n(-w)} ${n(y - 1)}Q${n(-w * .5)} ${n(y + 3)} 0 ${n(y + 2)}`; } d += `<g transform="translate(${n(a * .12)} 2) rotate(${a})">${fill(leaf, mix(c, '#E9E6A8', r.in(0, .2)), 1, INK, .7)}${line(`M0 0V${-l}`, 1.7, INK)}</g>`; } return d; }],
};
fs.mkdirSync(OUT, { recursive: true });
for (const [name, [box, colour, draw]] of Object.entries(things)) {
  const body = draw(colour);
  fs.writeFileSync(path.join(OUT, name + '.svg'), `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}" data-anchor="0 0"><g stroke-linecap="round" stroke-linejoin="round">\n${t.shapes()}\n${body}\n</g></svg>\n`);
}
