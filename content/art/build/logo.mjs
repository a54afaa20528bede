// Draws what comes before the first screen: scenes/logo.svg, whose layers move, and scenes/notice.svg.
import { C, F, n, rng, svg, write, text, vtext } from './lib.mjs';
import { ln, fl, ridge, cloud, still } from './scene.mjs';
const linear = (id, ...stops) => `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops.map(([o, c]) => `<stop offset="${o}" stop-color="${c}"/>`).join('')}</linearGradient>`;

{ // A bronze mirror of the time shows the rider of the first screen.
  const W = 960, H = 836, x = 480, y = 330, R = 268;
  // From frame `first` to `last` the layer appears, on its way from (dx, dy) to its place. pictures.tsv lists the frames.
  const comes = (first, last, dx, dy, body) => `<g data-comes="${first} ${last} ${dx} ${dy}">${body}</g>`;

  const signs = 28, shan = ln('M-17 9H17M-17 9L-11 -9M0 9V-14M17 9L11 -9', 4.5, '#3A2814', .8);
  const rim = Array.from({ length: signs }, (_, i) => `<g transform="rotate(${n(i * 360 / signs, 2)}) translate(0 -290)">${shan}</g>`);
  const mirror = `<g transform="translate(${x} ${y})">
<circle r="314" fill="url(#bronze)" stroke="${C.bronze0}" stroke-width="4"/><circle r="306" fill="none" stroke="${C.bronze3}" stroke-width="3"/>
${rim.join('')}<circle r="${R + 5}" fill="${C.lacquer0}" stroke="${C.bronze3}" stroke-width="3"/></g>`;

  const hill = (seed, base, amp, step, fill) => {
    const r = ridge(seed, base, amp, step, W, H);
    return `<path d="${r.d}" fill="url(#${fill})"/>` + ln(r.top, 2.4, '#23352F', .5);
  };
  const haze = (cx, cy, size) => cloud(cx, cy, size, '#FBF0D4', '#D8B980', .92);
  const cliff = '<path d="M150 700V520C260 490 420 486 560 500C600 506 604 524 570 534C550 544 556 566 520 576C480 592 480 640 440 700Z" fill="url(#rock)" stroke="#14110F" stroke-width="4"/>' +
    ln('M240 530Q360 510 480 514M300 570Q380 556 450 560', 3, '#8FA083', .4);
  const rider = still('general', 'spell', .62, 'general,horse.bay,weapon.ji,red');
  const glyph = (s, i) => comes(20 + i * 2, 25 + i * 2, 0, 22, text(s, 192 + i * 160, 806, 138, C.bronze3, { a: 'middle', w: 'bold', f: F.title }));
  const seal = `<rect x="762" y="690" width="52" height="116" rx="5" fill="${C.cinnabar}"/><rect x="767" y="695" width="42" height="106" rx="3" fill="none" stroke="#FBE6C8" stroke-width="2"/>` +
    vtext('战国', 788, 740, 36, '#FFF1D8', { w: 'bold', lh: 1.28 });

  write('scenes/logo.svg', svg(W, H, `
<title>The game's mark: its layers move in, frame by frame</title>
<defs><clipPath id="in"><circle cx="${x}" cy="${y}" r="${R}"/></clipPath>
${linear('bronze', [0, C.bronze2], [.5, C.bronze1], [1, C.bronze0])}${linear('sky', [0, '#D9B67C'], [.5, '#F0D9A8'], [1, '#F8EBCB'])}${linear('sun', [0, '#DA5A41'], [1, '#BA3728'])}
${linear('far', [0, '#A9B7A8'], [1, '#EBDDB8'])}${linear('middle', [0, '#7FA197'], [1, '#D9D6B0'])}${linear('near', [0, '#4E8378'], [1, '#B9C6A2'])}${linear('rock', [0, '#3E4F42'], [.5, '#2A342F'], [1, '#161311'])}</defs>
${comes(1, 7, 0, 0, mirror)}
<g clip-path="url(#in)">
${comes(4, 10, 0, 0, `<rect width="${W}" height="${H}" fill="url(#sky)"/>`)}
${comes(6, 24, 0, 260, '<circle cx="520" cy="270" r="142" fill="url(#sun)"/>')}
${comes(6, 18, 0, 110, hill(12, 470, 170, 130, 'far'))}
${comes(10, 34, 150, 0, haze(640, 400, .8) + haze(290, 330, .62))}
${comes(8, 20, 0, 130, hill(31, 530, 150, 170, 'middle'))}
${comes(10, 22, 0, 150, hill(77, 590, 130, 190, 'near'))}
${comes(12, 24, -150, 70, cliff)}
</g>
${comes(16, 28, -80, 0, `<g transform="translate(440 506) scale(.96)">${rider}</g>`)}
${['竹', '帛', '山', '河'].map(glyph).join('\n')}
${comes(31, 34, 0, -34, seal)}
`));
}

{ // A word to the reader, on bamboo: the title, then each column from right to left.
  const columns = ['告读者', '', '本作取材于战国史事', '人物言行年月疆界', '多有增删不可尽信', '', '久坐伤身每过一岁', '请离席片刻再议天下', ''];
  const W = 1920, H = 1080, w = 92, h = 720, top = 180, left = (W - columns.length * w) / 2, q = rng(6);

  const slip = (words, i) => {
    const x = left + (columns.length - 1 - i) * w, y = top + q.in(-7, 7);
    const grain = Array.from({ length: 4 }, () => `M${n(x + q.in(12, w - 12))} ${n(top + q.in(20, 200))}v${n(q.in(120, 420))}`).join('');
    return fl(`M${x + 2} ${n(y)}H${x + w - 2}V${n(y + h)}H${x + 2}Z`, 'url(#bamboo)', 2.4) +
      ln(`M${x + 6} ${n(y + 4)}V${n(y + h - 4)}`, 3, '#F6E6BE', .8) + ln(grain, 1.6, '#A9803F', .35) +
      ln(`M${x + 4} ${n(top + 470 + q.in(-60, 60))}h${w - 8}`, 2, '#A9803F', .5) +
      (i ? vtext(words, x + w / 2, top + 138, 48, C.ink0, { w: 'bold', lh: 1.22, f: F.title })
        : vtext(words, x + w / 2, top + 152, 62, C.cinnabarD, { w: 'bold', lh: 1.4, f: F.title }));
  };
  const cord = y => { // it dips and rises from slip to slip
    const waves = columns.map((_, i) => `Q${left + (i + .5) * w} ${y + (i % 2 ? -7 : 7)} ${left + (i + 1) * w} ${y}`).join('');
    const line = `M${left - 26} ${y}H${left}${waves}h26`;
    return ln(line, 9) + ln(line, 5, C.cinnabar) + ln(line, 1.4, C.cinnabarL);
  };

  write('scenes/notice.svg', svg(W, H, `
<title>A word to the reader</title>
<defs>${linear('bamboo', [0, '#EBD3A0'], [.5, '#DDBE82'], [1, '#C9A566'])}<radialGradient id="light"><stop offset="0" stop-color="#6A3A22" stop-opacity=".7"/><stop offset="1" stop-color="#000000" stop-opacity="0"/></radialGradient></defs>
<rect width="${W}" height="${H}" fill="#000000"/><ellipse cx="960" cy="540" rx="900" ry="560" fill="url(#light)"/>
${columns.map(slip).join('\n')}${cord(top + 64)}${cord(top + h - 60)}
`));
}
