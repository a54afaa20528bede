// Paints the challenge's small map in the manner of the large one: map/zhuolu/world.svg, cities.tsv and roads.tsv.
import { F, rng, smooth, brush, text, svg, write } from './lib.mjs';
import { roadPts, roadTable } from './geo.mjs';
import { world, peak, tuft, distSeg } from './map.mjs';

const W = 2048, H = 1536;
const PLACES = [['有熊', 400, 1230, 'city'], ['阪泉', 560, 850, 'town'], ['冀州', 1020, 860, 'city'], ['大泽', 1400, 1060, 'town'],
  ['凶黎谷', 1230, 520, 'pass'], ['九黎', 1560, 340, 'capital']].map(([name, x, y, kind]) => ({ name, x, y, kind }));
const ROADS = ['有熊 阪泉', '阪泉 冀州', '冀州 大泽', '冀州 凶黎谷', '凶黎谷 九黎'].map(r => r.split(' '));
const RANGES = [[[40, 420], [330, 480], [700, 330], [1080, 420]], [[1360, 620], [1700, 560], [2010, 660]], [[980, 170], [1400, 120], [1990, 190]],
  [[110, 700], [170, 1000], [70, 1330]], [[760, 1440], [1120, 1380]], [[1820, 330], [1980, 440]], [[90, 150], [560, 130]]];
const RIVER = [[760, 470], [800, 610], [770, 720], [860, 830], [900, 980], [1010, 1090], [1130, 1120], [1260, 1210], [1420, 1230], [1560, 1210]];
const LAKE = [[1500, 1200], [1560, 1100], [1660, 1060], [1740, 950], [1880, 930], [1970, 1020], [1940, 1160], [1980, 1280], [1850, 1380], [1700, 1330], [1570, 1320]];
const FOG = [[1500, 420, 620, 300], [1080, 640, 520, 190], [480, 560, 380, 150], [1500, 900, 420, 140]];

const places = Object.fromEntries(PLACES.map(p => [p.name, p])), lines = [...ROADS.map(r => roadPts(...r, 14, places)), RIVER];
const blocked = (x, y, h) => PLACES.some(c => Math.abs(c.x - x) < 60 + h * .5 && y - c.y > -70 && y - c.y < 60 + h) || Math.hypot(x - 1740, y - 1170) < 290 ||
  lines.some(q => q.some((p, i) => i && distSeg([x, y - h * .3], q[i - 1], p) < 16 + h * .4));
const r = rng(2699), peaks = [];
for (const range of RANGES) for (let i = 0; i < 26 * (range.length - 1); i++) {
  const t = r() * (range.length - 1), a = range[t | 0], b = range[(t | 0) + 1], h = r.in(70, 150);
  const x = a[0] + (b[0] - a[0]) * (t % 1) + r.in(-50, 50), y = a[1] + (b[1] - a[1]) * (t % 1) + r.in(-50, 50);
  if (!blocked(x, y, h) && !peaks.some(p => Math.hypot((p[0] - x) * .8, (p[1] - y) * 1.9) < 25 + h * .16)) peaks.push([x, y, h]);
}
let trees = '';
for (let i = 0; i < 170; i++) {
  const x = r() * W, y = r() * H, s = r.in(.8, 1.25);
  if (!blocked(x, y, 22) && !peaks.some(p => Math.abs(p[0] - x) < p[2] && y < p[1] + 16 && y > p[1] - p[2])) for (let j = 0; j < 3; j++) trees += tuft(x + (j - 1) * 10 * s, y + j % 2 * 4, s);
}
const river = brush(RIVER, t => 5 + 17 * t), lake = smooth(LAKE, true);
const words = (s, x, y, size, colour) => text(s, x, y, size, colour, { f: F.title, a: 'middle', x: ' font-weight="bold" fill-opacity=".6"' });
write('map/zhuolu/world.svg', svg(W, H, `<title>The plain of Zhuolu</title>${world().defs.replace(/^<clipPath.*\n/m, '')}
<radialGradient id="fog"><stop offset="0" stop-color="#F3F1EA" stop-opacity=".62"/><stop offset="1" stop-color="#F3F1EA" stop-opacity="0"/></radialGradient>
<rect width="${W}" height="${H}" fill="#DAD2B4"/>
<ellipse cx="420" cy="1200" rx="800" ry="560" fill="url(#t1)"/><ellipse cx="1640" cy="1140" rx="700" ry="520" fill="url(#t3)"/><ellipse cx="1560" cy="300" rx="900" ry="480" fill="url(#t4)"/>
<g stroke="#3C6068" stroke-width="4" stroke-linejoin="round"><path d="${river}"/><path d="${lake}"/></g><g fill="#8FB9B8"><path d="${river}"/><path d="${lake}"/></g>
<path d="${trees}" fill="#56764F" fill-opacity=".42"/>
${peaks.sort((a, b) => a[1] - b[1]).map(p => peak(...p, r)).join('\n')}
${FOG.map(([x, y, rx, ry]) => `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="url(#fog)"/>`).join('')}
${words('涿 鹿 之 野', 830, 1190, 64, '#6A5442')}${words('瀚 海', 1770, 1190, 56, '#35606A')}
<rect width="${W}" height="${H}" filter="url(#stain)" opacity=".45"/><rect width="${W}" height="${H}" filter="url(#silk)" opacity=".5"/>`));
write('map/zhuolu/cities.tsv', '# name\tx\ty\tkind\n' + PLACES.map(p => [p.name, p.x, p.y, p.kind].join('\t') + '\n').join(''));
write('map/zhuolu/roads.tsv', roadTable(ROADS, places));
