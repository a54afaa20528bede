// Draws the player's own deeds, scenes/deed-*.svg: node deeds.mjs [name ...]
import { C, mix, n } from './lib.mjs';
import { INK, ln, fl, hall, wall, cloud, still, man, lamp, pillar } from './scene.mjs';
import { grad, rect, all, disc, glow, times, at, shade, hills, grass, birds, stars, beams, layer, scene, paint, H } from './painting.mjs';
import { actor } from './actors.mjs';
import { CLOTH, person, snow, embers, smoke, blaze, tree, cauldron, court, dais, seat, pole, flying, fallen, hung, rays } from './props.mjs';

// Each deed-X has a layer deed-X-flag, and some deed-X-old: the same cloth in white, to be laid over it in a realm's colour.
const OURS = '#AD3628', THEIRS = '#7E8AA0';

const conquest = { flag: c => flying(1216, 92, 1.12, c), old: c => fallen(690, 880, 1.02, c, 16) };

scene('deed-conquest', 'A city taken: the old flag falls, ours rises', () => {
  const cheer = (x, y, k, o = {}) => actor(x, y, k, { robe: '#7A5A3A', trim: C.bronze3, legs: '#3A3030', narrow: true, armour: '#C89F5E', hat: 'helm', mood: 'shout', arms: [[64, 10], [-98, -76]], feet: [[22, 0], [-20, 0]], ...o }), blade = `<g transform="rotate(-70)">${fl('M0 -5H96L110 0L96 5H0Z', '#E4E9E2', 2.2) + fl('M-10 -10H0V10H-10Z', C.bronze2, 2)}</g>`;
  return all(grad([0, '#C9784A'], [.45, '#F2B870'], [.75, '#FBE6B4'])) + rays(1200, 520, '#FFF3CC', .28) + disc(1200, 560, 210, '#F6E0A0') + cloud(420, 250, 1.4, '#FBE9C8', '#D8A870', .9) + cloud(2040, 200, 1.6, '#FBE9C8', '#D8A870', .9) + hills(19, 720, 170, 330, '#B5785A', '#E9C08A', { a: .3, line: '#6A3426' }) + smoke(300, 760, 1.3, '#4A2E2A', .4) + smoke(2140, 740, 1.5, '#4A2E2A', .4) +
    `<path d="M0 800Q1200 770 2400 800V1080H0Z" fill="${grad([0, '#C99A66'], [1, '#7A5030'])}"/>` + [[230, 830, 260], [520, 850, 210], [1960, 840, 240], [2240, 850, 260]].map(([x, y, w]) => hall(x, y, w, w * .6, { sw: 3, cols: 5, roof: '#5A4A44' })).join('') +
    fl('M330 1090L380 760H2020L2070 1090Z', grad([0, '#E0C494'], [1, '#9A7448']), 4) + ln('M370 850H2030M360 930H2040M346 1010H2054', 3, '#7A5430', .5) + times(17, i => fl(`M${388 + i * 98} 764V704H${446 + i * 98}V764Z`, '#D9BC8A', 3.4)) + fl('M372 752H2028V784H372Z', '#CBAA74', 3.4) + fl('M1060 1090V930Q1200 820 1340 930V1090Z', '#2A1710', 4) + glow(1200, 1030, 120, 110, '#F6B45A', .6) +
    // the pole, and those who pull
    ln('M1210 752V52', 20) + ln('M1210 752V52', 13, '#A5713F') + fl('M1196 56L1210 8L1224 56Z', C.bronze2, 3) + ln('M1202 84L1096 436M1218 388L1300 470', 5) + ln('M1202 84L1096 436M1218 388L1300 470', 2.6, '#E9D2A0') +
    cheer(1010, 752, 1.45, { lean: -12, feet: [[40, 0], [-44, 0]], hip: [0, -104], arms: [[-40, -54], [-10, -30]], tilt: -16 }) + cheer(1380, 752, 1.45, { dir: -1, lean: -12, feet: [[40, 0], [-44, 0]], hip: [0, -104], arms: [[-20, -60], [0, -40]], tilt: -16 }) +
    cheer(800, 752, 1.4, { tool2: blade }) + cheer(620, 752, 1.34) + cheer(460, 752, 1.3, { tool2: blade }) + cheer(1600, 752, 1.36, { dir: -1, arms: [[30, -40], [60, 20]] }) + cheer(1770, 752, 1.34, { dir: -1, tool2: blade }) + cheer(1930, 752, 1.28, { dir: -1, tool2: blade }) + conquest.old(THEIRS) + birds([[1740, 330], [1800, 300], [1866, 320], [620, 210], [560, 236]], '#5A3A2E', 1.7);
}, { edge: .35 });

const ruin = { flag: c => fallen(1060, 930, 1.1, c, 4) };

scene('deed-realm-falls', 'A realm is no more: the last to bow before its flag', () => {
  const tablet = (x, y, k, a) => `<g transform="translate(${x} ${y}) rotate(${a}) scale(${k})">${fl('M-20 0V-92Q0 -116 20 -92V0Z', '#6E2A20', 2.6)}${ln('M0 -84V-14', 6, C.bronze2, .8)}${fl('M-30 0H30V12H-30Z', '#3A1A14', 2.4)}</g>`;
  return all(grad([0, '#3E4254'], [.45, '#8A7E84'], [.72, '#D9B89A'])) + disc(1640, 520, 150, '#E8A07A', .85) + glow(1640, 520, 520, 330, '#F6CFA8', .6) + hills(23, 680, 200, 360, '#6A6A7A', '#A89C98', { a: .3, line: '#2E303E' }) +
    // what is left of the temple
    smoke(600, 520, 1.2, '#2E2A36', .45) + fl('M60 850L130 796H1150L1220 850Z', '#B5A89A', 3.2) + fl('M20 900L60 850H1220L1260 900Z', '#9A8E84', 3.2) +
    [[180, 380], [400, 420], [640, 400], [870, 250], [1060, 130]].map(([x, h], i) => fl(`M${x - 36} 810V${810 - h}${i > 2 ? `L${x - 12} ${786 - h}L${x + 4} ${804 - h}L${x + 20} ${770 - h}L${x + 36} ${812 - h}` : `H${x + 36}`}V810Z`, '#8A3A30', 3.6) + rect(x + 8, 816 - h, 26, h - 8, '#2A1014', .35) + fl(`M${x - 50} 822V796H${x + 50}V822Z`, '#7E746E', 3)).join('') +
    fl('M70 470Q220 400 300 250H620Q760 400 880 470L820 520L760 470L700 530L640 462L560 500L470 452L380 492L300 450L190 500L150 456Z', '#3A3E4C', 3.8) + ln(times(13, i => `M${320 + i * 22} 262Q${260 + i * 30} 360 ${170 + i * 46} 452`), 2.6, '#6A7084', .8) + fl('M286 222H636V258H286Z', '#2A2C38', 3.4) + fl('M520 262L590 300L560 350L640 372L600 430L700 420L760 470L700 530L640 462L560 500L540 420L490 380L540 330Z', '#1E1C26', 3) +
    `<g transform="translate(1010 812) rotate(-34)">${fl('M-260 -18H120V18H-260Z', '#6E3028', 3.4)}${ln('M-240 -6H100', 3, '#A8584A')}</g>` + times(16, i => fl(`M${760 + i * 28} ${830 - (i * 37) % 34}l20 -14 22 10 -6 18 -30 2z`, ['#4A4E5C', '#6E3028', '#8A7E76'][i % 3], 2.4)) +
    `<path d="M0 870Q700 830 1300 850T2400 840V1080H0Z" fill="${grad([0, '#D6CBBE'], [1, '#5E5A60'])}"/>` + grass(61, 150, 870, 1060, '#6A6458', .7) +
    // the victors leave
    [1480, 1580, 1680, 1780, 1880, 1980, 2080].map((x, i) => at(x, 858 - i * 2, .62 - i * .03, still('infantry', 'run', [0, .15, .3, .45][i % 4], 'spear,red', '#4A4040'))).join('') + tree(2140, 900, 1.35, 5, '#2E2A30', { deep: 4 }) + birds([[1900, 330], [1960, 300], [2030, 322], [1340, 250], [1290, 276]], '#241E24', 2) +
    tablet(150, 960, 1.2, -12) + tablet(330, 980, 1.1, 82) + tablet(250, 950, 1.05, 8) + cauldron(500, 1000, .95, '#8A6A3A') + `<g transform="translate(700 1010) rotate(98)">${cauldron(0, 0, .9, '#7A5E36')}</g>` + ruin.flag(THEIRS) +
    shade(1560, 1010, 190, 16, .4) + actor(1570, 1008, 2.2, { dir: -1, robe: '#EDE6D6', trim: '#8A7E74', belt: '#6A5E58', hat: 'guan', old: true, beard: 2, kneel: true, hip: [0, -56], lean: 30, tilt: 18, arms: [[56, 12], [64, 20]], mood: 'shut' }) + actor(1800, 1030, 1.55, { dir: -1, robe: '#6E6A72', trim: '#B5A89A', hat: 'bun', kneel: true, hip: [0, -56], lean: 34, tilt: 16, arms: [[10, -130], [40, -110]], mood: 'sad' }) + snow(27, 130, '#E9E2D8', 4);
}, { edge: .5 });

const captive = { flag: c => [900, 1170, 1440].map(x => hung(x, 120, 170, 320, c)).join('') };

scene('deed-captive', 'A king is led in with a cord round his neck', () => court({ windows: [], back: ['#241614', '#6A2A22'] }) + fl('M60 700V200H470V700Z', '#F4D9A0', 4) + glow(265, 480, 520, 420, '#FFE3A8', .75) + fl('M60 700V200H120L108 716ZM470 700V200H410L422 716Z', '#5A2A1E', 3.6) + `<path d="M60 700H470L900 1080H-60Z" fill="#FFE0A0" fill-opacity=".28"/>` + fl('M560 830L470 900H1560L1640 830Z', '#A8382A', 3.2) + ln('M556 842L484 890H1552L1622 842Z', 4, C.bronze2) + captive.flag(OURS) +
  pillar(1610, 800, 66, 800, '#8E2F22') + dais(1960, 800, 760) + seat(2050, 806, 1.25) + glow(1950, 560, 420, 420, '#F6B45A', .4) +
  [[640, 760, 1.3, '#65477F', 2], [800, 756, 1.25, '#3F5A48', 0], [950, 754, 1.25, '#34527E', 1], [1110, 754, 1.25, '#7A5A2A', 2], [1270, 756, 1.28, '#5E6E62', 1], [1430, 760, 1.3, '#7A3A4A', 0]].map(([x, y, k, robe, beard], i) => person(x, y, k, { dir: i < 3 ? 1 : -1, robe, hat: 'guan', beard, old: beard > 1, arms: [[60, -26], [66, -20]], mood: i % 2 ? 'proud' : 'calm' })).join('') +
  actor(1900, 806, 2.2, { dir: -1, robe: '#5A1F1A', trim: C.bronze2, belt: C.jade, hat: 'mian', beard: 1.3, arms: [[0, -14, 1.02], [70, 30]], mood: 'proud' }) +
  person(690, 1000, 2.05, { robe: '#6E5236', legs: '#3A3030', narrow: true, armour: '#C89F5E', hat: 'helm', arms: [[24, 6], [60, 20]], mood: 'angry' }) + shade(1000, 1010, 170, 16, .45) + actor(1000, 1008, 2.5, { robe: '#F1ECDF', trim: '#B9B0A0', belt: '#8A7E70', hat: 'loose', beard: 1.2, lean: 10, tilt: 20, feet: [[34, 0], [-30, 0]], arms: [[56, -6, .95], [62, 2, .95]], mood: 'sad', hang: 40, tool: at(8, -12, 1, fl('M-14 0H18V14H-14Z', C.jadeL, 2.2) + fl('M-6 -14H10V0H-6Z', C.jadeL, 2.2)), on: ln('M-12 -166Q4 -152 22 -160', 8) + ln('M-12 -166Q4 -152 22 -160', 5, '#C9A46A') }) + ln('M1040 610Q1200 760 1366 706', 9) + ln('M1040 610Q1200 760 1366 706', 5.4, '#C9A46A') +
  person(1450, 1010, 2.25, { robe: '#7A5A3A', legs: '#3A3030', narrow: true, armour: '#E0B868', hat: 'helm', beard: .8, feet: [[44, 0], [-38, -4, 18]], hip: [0, -108], arms: [[40, -10], [126, 150]], mood: 'proud' }) + pillar(560, 1020, 84, 1020, '#8E2F22') + beams(84, '#2A1210'), { edge: .5 });

const lost = { flag: c => `<g transform="translate(560 300) rotate(28)">${pole(c, 'M0 240V-110', 9)}${flying(4, -104, .52, c)}</g>` };

scene('deed-capital-lost', 'The capital burns, and its king looks back', () => all(grad([0, '#161428'], [.4, '#4A2430'], [.62, '#C9562E'], [.74, '#F6A24A'])) + stars(31, 90, 260) + glow(620, 560, 900, 420, '#FF8A3A', .65) + smoke(360, 500, 1.5, '#140E18', .6) + smoke(760, 440, 1.8, '#140E18', .6) + smoke(1040, 540, 1.2, '#140E18', .5) + hills(37, 640, 150, 330, '#3A1E2A', '#8A3A2A', { a: .4, line: '#14080E', env: t => t < .5 ? .2 : 1 }) +
  blaze(330, 470, 1.1, 3) + blaze(620, 390, 1.5, 4) + blaze(930, 480, 1.2, 6) + hall(330, 580, 260, 160, { sw: 3, cols: 5, roof: '#1E141C', wall: '#4A1A18', lit: '#FFB04A' }) + hall(930, 580, 280, 170, { sw: 3, cols: 5, roof: '#1E141C', wall: '#4A1A18', lit: '#FFB04A' }) + hall(620, 580, 440, 290, { sw: 3.2, cols: 8, roof: '#1E141C', wall: '#4A1A18', lit: '#FFB04A' }) + lost.flag(OURS) + wall(620, 700, 1060, 140, { sw: 3.2, m: 36, gate: .09, c: '#5A3230' }) + glow(620, 670, 120, 80, '#FFB04A', .8) +
  `<path d="M0 696Q700 670 1200 720Q1700 700 2400 640V1080H0Z" fill="${grad([0, '#7A3A2A'], [.35, '#3A2028'], [1, '#120C14'])}"/>` + fl('M640 704Q760 800 1100 830Q1600 880 1700 1090H1000Q940 930 760 850Q600 780 600 704Z', '#8E4A34', 0) + grass(71, 160, 760, 1070, '#1E141C', .8) +
  [[760, 790, .62], [880, 822, .7], [1010, 842, .8]].map(([x, y, k], i) => actor(x, y, k, { robe: ['#5E4A44', '#6A5A54', '#4E4650'][i], legs: '#2A2028', narrow: true, hat: ['cloth', 'bun', 'straw'][i], lean: 16, feet: [[40, 0], [-38, -4, 20]], hip: [0, -106], arms: [[40, -20], [60, 20]], mood: 'sad', behind: fl('M-70 -170Q-76 -120 -30 -110Q0 -120 -4 -160Q-30 -190 -70 -170Z', '#8A6A4A', 2.4) })).join('') +
  fl('M1180 1090Q1300 960 1560 940Q1900 890 2410 900V1090Z', grad([0, '#3A2430'], [1, '#0E0A12']), 4, '#0A060C') + ln('M1420 990Q1640 950 1900 960M1700 1030Q1960 990 2300 990', 4, '#8A4A3A', .5) +
  person(2230, 960, 1.7, { robe: '#5A4A5E', hat: 'guan', old: true, beard: 2, dir: -1, lean: 14, arms: [[30, -120], [60, -90]], mood: 'sad' }) + person(2080, 970, 1.55, { robe: '#7A5A4A', hat: 'lady', skin: '#F2D3B0', dir: -1, lean: 8, arms: [[20, -110], [60, -20]], mood: 'sad' }) + shade(1650, 966, 250, 20, .5) +
  `<g transform="translate(1660 962) scale(-2.050 2.050)">${at(0, 0, 1.55, still('rider', 'idle', .3, 'riderless,horse.white,red', '#5A4A4A'))}${actor(12, -58, 1, { robe: '#26222A', trim: C.bronze2, belt: C.cinnabar, legs: '#3A2E34', hat: 'crown', beard: 1.1, lean: -4, tilt: 4, feet: [[38, -4], [32, -8]], arms: [[4, -16, 1.02], [60, 10]], mood: 'sad', hang: 44 })}</g>` + embers(73, 150, 0, 1900, 90, 960), { edge: .5 });

const unity = { flag: c => [130, 478, 772, 1628, 1922, 2270].map((x, i) => hung(x, 130, [190, 180, 160, 160, 180, 190][i], 310, c)).join('') };

scene('deed-unity', 'All under heaven is one: the new throne hall', () => {
  const giant = (x, y, k, d) => at(x, y, k, fl('M-50 0H50V-26H-50Z', '#4A3420', 3) + man(0, -26, 1.1, { pose: 'front', robe: '#B5863E', trim: '#EBCF97', skin: '#D9A85A', hair: '#8A6230', belt: '#7A5424', hat: 'bun', beard: 1 }) + ln('M34 -200V-24', 8) + ln('M34 -200V-24', 5, '#D9A85A') + fl('M26 -196L34 -236L42 -196Z', '#EBCF97', 2.2), d), bow = (x, y, k, c, d) => shade(x, y, 66 * k, 9 * k, .4) + actor(x, y, k, { dir: d, robe: c, trim: C.silk1, hat: 'guan', kneel: true, hip: [0, -56], lean: 38, tilt: 24, arms: [[52, -4], [60, 4]], mood: 'shut' });
  return all(grad([0, '#2A1612'], [.5, '#8A4A26'], [1, '#3A1E16'])) + rays(1200, 360, '#FFE3A0', .16, 26) + glow(1200, 380, 820, 560, '#FFCF7A', .8) + disc(1200, 340, 250, '#E9B45A') + `<circle cx="1200" cy="340" r="250" fill="none" stroke="${INK}" stroke-width="4"/><circle cx="1200" cy="340" r="222" fill="none" stroke="#FFE9B0" stroke-width="6"/>` + ln(times(24, i => { const a = i / 24 * 6.2832; return `M${n(1200 + 176 * Math.cos(a))} ${n(340 + 176 * Math.sin(a))}L${n(1200 + 208 * Math.cos(a))} ${n(340 + 208 * Math.sin(a))}`; }), 9, '#B5562E') +
    `<path d="M0 760H2400V1080H0Z" fill="${grad([0, '#6A3A26'], [1, '#1C0F0C'])}"/>` + ln(times(17, i => `M${1200 + (i - 8) * 90} 760L${1200 + (i - 8) * 300} 1080`) + 'M0 800H2400M0 870H2400M0 970H2400', 2.6, '#120A07', .5) +
    [[620, 780, 62], [1780, 780, 62]].map(([x, y, w]) => pillar(x, y, w, 780, '#A8382A')).join('') + unity.flag(OURS) + [[330, 830, 84], [2070, 830, 84]].map(([x, y, w]) => pillar(x, y, w, 830, '#A8382A')).join('') +
    // steps up to the throne
    times(7, i => { const w = 470 + i * 66, y = 606 + i * 34; return fl(`M${1200 - w / 2} ${y}H${1200 + w / 2}V${y + 34}H${1200 - w / 2}Z`, mix('#E9CF9A', '#8A5A34', i / 8), 3); }) + fl('M1090 606H1310L1390 846H1010Z', '#A8382A', 3) + ln('M1102 610L1030 840M1298 610L1370 840', 5, C.bronze2) + ln(times(6, i => `M${1080 - i * 11} ${640 + i * 34}H${1320 + i * 11}`), 2.4, '#5A1A14', .6) +
    fl('M1050 606V440Q1060 370 1200 366Q1340 370 1350 440V606Z', '#5A1F1A', 3.6) + fl('M1040 450Q1060 350 1200 346Q1340 350 1360 450L1336 440Q1320 384 1200 380Q1080 384 1064 440Z', C.bronze2, 3) + man(1200, 604, 1.75, { pose: 'kneel', front: true, robe: '#26222A', trim: C.bronze2, belt: C.cinnabar, hat: 'mian', beard: 1 }) +
    [[868, 770, 1.02], [742, 806, 1.2], [600, 856, 1.4], [440, 920, 1.62], [262, 992, 1.86], [70, 1066, 2.1]].map(([x, y, k]) => giant(x, y, k) + giant(2400 - x, y, k, true)).join('') + lamp(935, 860, 1) + lamp(1465, 860, 1) +
    [[1010, 930, 1.15, '#65477F'], [860, 990, 1.35, '#3F5A48'], [1030, 1050, 1.5, '#34527E'], [700, 1060, 1.6, '#7A3A2C']].map(([x, y, k, c]) => bow(x, y, k, c, 1) + bow(2400 - x, y, k, mix(c, '#8A6A2A', .45), -1)).join('') + beams(84, '#2A1210');
}, { edge: .45 });

const cloths = { 'deed-conquest': conquest, 'deed-realm-falls': ruin, 'deed-captive': captive, 'deed-capital-lost': lost, 'deed-unity': unity };

// Where they lie in the scene, from its upper left corner; Deed.xml and Ending.xml place them by it.
const BOXES = {
  'deed-conquest-flag': [1212, 76, 428, 321], 'deed-conquest-old': [590, 862, 332, 166],
  'deed-capital-lost-flag': [546, 207, 243, 212], 'deed-realm-falls-flag': [971, 867, 352, 210],
  'deed-captive-flag': [811, 116, 718, 328], 'deed-unity-flag': [31, 126, 2338, 318],
};
for (const [name, parts] of Object.entries(cloths))
  for (const part in parts) layer(`${name}-${part}`, `To dye and lay over ${name}`, () => parts[part](CLOTH), BOXES[`${name}-${part}`]);

paint();
