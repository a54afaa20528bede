// Draws what comes before the first screen: scenes/logo.svg, whose layers move, and scenes/notice.svg.
// data-comes="first last x y": during these frames a layer appears, on its way from (x, y). pictures.tsv lists the frames.
import { C, F, n, rng, svg, write, text, vtext } from './lib.mjs';
import { ln, fl, ridge, cloud, still } from './scene.mjs';
const comes = (first, last, x, y, body) => `<g data-comes="${first} ${last} ${x} ${y}">${body}</g>`;
const linear = (id, ...stops) => `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops.map(([o, c]) => `<stop offset="${o}" stop-color="${c}"/>`).join('')}</linearGradient>`;

{ // A bronze mirror of the time shows the rider of the first screen.
  const W = 960, H = 900, x = 480, y = 330, R = 268, shan = 'M-17 9H17M-17 9L-11 -9M0 9V-14M17 9L11 -9';
  const around = (k, f) => Array.from({ length: k }, (_, i) => `<g transform="rotate(${n(i * 360 / k, 2)})">${f(i)}</g>`).join('');
  const mirror = `<g transform="translate(${x} ${y})"><circle r="314" fill="url(#bronze)" stroke="${C.bronze0}" stroke-width="4"/><circle r="306" fill="none" stroke="${C.bronze3}" stroke-width="3"/>${around(28, () => `<g transform="translate(0 -290)">${ln(shan, 4.5, '#3A2814', .8)}</g>`)}<circle r="${R + 5}" fill="${C.lacquer0}" stroke="${C.bronze3}" stroke-width="3"/></g>`;
  const hill = (seed, base, amp, step, c, low, line = '#23352F') => { const r = ridge(seed, base, amp, step, W, H); return `<path d="${r.d}" fill="url(#${c})"/>` + ln(r.top, 2.4, line, .5); };
  const glyph = (s, i) => comes(20 + i * 2, 25 + i * 2, 0, 22, text(s, 192 + i * 160, 806, 138, C.bronze3, { a: 'middle', w: 'bold', f: F.title }));
  write('scenes/logo.svg', svg(W, H, `
<title>The game's mark: its layers move in, frame by frame</title>
<defs><clipPath id="in"><circle cx="${x}" cy="${y}" r="${R}"/></clipPath>
${linear('bronze', [0, C.bronze2], [.5, C.bronze1], [1, C.bronze0])}${linear('sky', [0, '#D9B67C'], [.5, '#F0D9A8'], [1, '#F8EBCB'])}${linear('sun', [0, '#DA5A41'], [1, '#BA3728'])}
${linear('h1', [0, '#A9B7A8'], [1, '#EBDDB8'])}${linear('h2', [0, '#7FA197'], [1, '#D9D6B0'])}${linear('h3', [0, '#4E8378'], [1, '#B9C6A2'])}${linear('rock', [0, '#3E4F42'], [.5, '#2A342F'], [1, '#161311'])}</defs>
${comes(1, 7, 0, 0, mirror)}
<g clip-path="url(#in)">
${comes(4, 10, 0, 0, `<rect width="${W}" height="${H}" fill="url(#sky)"/>`)}
${comes(6, 24, 0, 260, `<circle cx="520" cy="270" r="142" fill="url(#sun)"/>`)}
${comes(6, 18, 0, 110, hill(12, 470, 170, 130, 'h1'))}
${comes(10, 34, 150, 0, cloud(640, 400, .8, '#FBF0D4', '#D8B980', .92) + cloud(290, 330, .62, '#FBF0D4', '#D8B980', .92))}
${comes(8, 20, 0, 130, hill(31, 530, 150, 170, 'h2'))}
${comes(10, 22, 0, 150, hill(77, 590, 130, 190, 'h3'))}
${comes(12, 24, -150, 70, `<path d="M150 700V520C260 490 420 486 560 500C600 506 604 524 570 534C550 544 556 566 520 576C480 592 480 640 440 700Z" fill="url(#rock)" stroke="#14110F" stroke-width="4"/>` + ln('M240 530Q360 510 480 514M300 570Q380 556 450 560', 3, '#8FA083', .4))}
</g>
${comes(16, 28, -80, 0, `<g transform="translate(440 506) scale(.96)">${still('general', 'spell', .62, 'general,horse.bay,weapon.ji,red')}</g>`)}
${['竹', '帛', '山', '河'].map(glyph).join('\n')}
${comes(31, 34, 0, -34, `<rect x="762" y="690" width="52" height="116" rx="5" fill="${C.cinnabar}"/><rect x="767" y="695" width="42" height="106" rx="3" fill="none" stroke="#FBE6C8" stroke-width="2"/>${vtext('战国', 788, 740, 36, '#FFF1D8', { w: 'bold', lh: 1.28 })}`)}
`));
}

{ // A word to the reader, on bamboo.
  const W = 1920, H = 1080, q = rng(6), w = 92, h = 720, top = 180, lines = ['告读者', '', '本作取材于战国史事', '人物言行年月疆界', '多有增删不可尽信', '', '久坐伤身每过一岁', '请离席片刻再议天下', ''];
  const left = W / 2 - lines.length * w / 2;
  const slip = (s, i) => { const x = left + (lines.length - 1 - i) * w, dy = q.in(-7, 7); let d = ''; for (let j = 0; j < 4; j++) { const a = x + q.in(12, w - 12); d += `M${n(a)} ${n(top + q.in(20, 200))}v${n(q.in(120, 420))}`; }
    return fl(`M${x + 2} ${n(top + dy)}H${x + w - 2}V${n(top + h + dy)}H${x + 2}Z`, 'url(#bamboo)', 2.4) + ln(`M${x + 6} ${n(top + dy + 4)}V${n(top + h + dy - 4)}`, 3, '#F6E6BE', .8) + ln(d, 1.6, '#A9803F', .35) + ln(`M${x + 4} ${n(top + 470 + q.in(-60, 60))}h${w - 8}`, 2, '#A9803F', .5) + vtext(s, x + w / 2, top + (i ? 138 : 152), i ? 48 : 62, i ? C.ink0 : C.cinnabarD, { w: 'bold', lh: i ? 1.22 : 1.4, f: F.title }); };
  const cord = y => { let d = ''; for (let i = 0; i <= lines.length; i++) { const x = left + i * w; d += i ? `Q${x - w / 2} ${y + (i % 2 ? 7 : -7)} ${x} ${y}` : `M${x - 26} ${y}L${x} ${y}`; } return ln(d + 'l26 0', 9) + ln(d + 'l26 0', 5, C.cinnabar) + ln(d + 'l26 0', 1.4, C.cinnabarL); };
  write('scenes/notice.svg', svg(W, H, `
<title>A word to the reader</title>
<defs>${linear('bamboo', [0, '#EBD3A0'], [.5, '#DDBE82'], [1, '#C9A566'])}<radialGradient id="light"><stop offset="0" stop-color="#6A3A22" stop-opacity=".7"/><stop offset="1" stop-color="#000000" stop-opacity="0"/></radialGradient></defs>
<rect width="${W}" height="${H}" fill="#000000"/><ellipse cx="960" cy="540" rx="900" ry="560" fill="url(#light)"/>
${lines.map(slip).join('\n')}${cord(top + 64)}${cord(top + h - 60)}
`));
}
