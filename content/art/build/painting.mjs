// What scenes are painted with: light, grounds, rooms; and the frame that writes a scene to scenes/.
import { C, n, rng, svg, write, mix } from './lib.mjs';
import { ln, fl, ridge, still } from './scene.mjs';
export const W = 2400,
  H = 1080,
  X = 1200; // X: the middle
export let defs, id;
export const stops = st =>
  st.map(([o, c, a = 1]) => `<stop offset="${o}" stop-color="${c}"${a < 1 ? ` stop-opacity="${a}"` : ''}/>`).join('');
export const grad = (...st) => {
  defs.push(`<linearGradient id="g${++id}" x1="0" y1="0" x2="0" y2="1">${stops(st)}</linearGradient>`);
  return `url(#g${id})`;
};
export const rect = (x, y, w, h, c, o = 1) =>
  `<rect x="${n(x)}" y="${n(y)}" width="${n(w)}" height="${n(h)}" fill="${c}"${o < 1 ? ` fill-opacity="${o}"` : ''}/>`;
export const all = (c, o) => rect(0, 0, W, H, c, o);
export const disc = (x, y, r, c, o = 1) =>
  `<circle cx="${n(x)}" cy="${n(y)}" r="${n(r)}" fill="${c}"${o < 1 ? ` fill-opacity="${o}"` : ''}/>`;
export const glow = (x, y, rx, ry, c, o = 0.9) => {
  defs.push(
    `<radialGradient id="g${++id}">${stops([
      [0, c, o],
      [0.45, c, o * 0.45],
      [1, c, 0],
    ])}</radialGradient>`,
  );
  return `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(rx)}" ry="${n(ry)}" fill="url(#g${id})"/>`;
};
export const times = (k, f) => Array.from({ length: k }, (_, i) => f(i)).join('');
export const at = (x, y, k, s, flip) =>
  `<g transform="translate(${n(x)} ${n(y)}) scale(${n(flip ? -k : k, 3)} ${n(k, 3)})">${s}</g>`;
export const keep = s => {
  defs.push(`<g id="g${++id}">${s}</g>`);
  return `#g${id}`;
}; // drawn once, used often
export const use = (h, x, y, k, flip) =>
  `<use href="${h}" transform="translate(${n(x)} ${n(y)}) scale(${n(flip ? -k : k, 3)} ${n(k, 3)})"/>`;
export const shade = (x, y, rx, ry = rx * 0.13, o = 0.35) =>
  `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(rx)}" ry="${n(ry)}" fill="#1A100A" fill-opacity="${o}"/>`;
export const hills = (seed, y, amp, step, top, bot, o = {}) => {
  // a chain of hills with brush strokes down the slopes
  const r = ridge(seed, y, amp, step, W, o.foot || H, o),
    q = rng(seed + 1),
    c = o.line || '#23352F',
    a = o.a ?? 0.45,
    w = o.w || 2.6;
  let d = '';
  r.pts.forEach((p, i) => {
    if (i % 5 === 3)
      for (let j = 0; j < 3; j++)
        d += `M${n(p[0] + 6 + j * 9)} ${n(p[1] + 8 + j * 14)}q${n(q.in(2, 10))} ${n(amp * 0.12)} ${n(q.in(-6, 14))} ${n(amp * q.in(0.2, 0.34))}`;
  });
  return `<path d="${r.d}" fill="${grad([0, top], [1, bot])}"/>` + ln(r.top, w, c, a) + ln(d, w * 0.7, c, a * 0.6);
};
export const grass = (seed, k, y0, y1, c = '#5F6E3C', o = 0.6) => {
  const q = rng(seed);
  let d = '';
  for (let i = 0; i < k; i++) {
    const t = q() ** 1.3,
      y = y0 + t * (y1 - y0),
      z = 0.4 + t * 1.1,
      x = q.in(0, W);
    d += `M${n(x)} ${n(y)}q${n(-3 * z)} ${n(-9 * z)} ${n(-8 * z)} ${n(-13 * z)}M${n(x)} ${n(y)}q${n(z)} ${n(-11 * z)} ${n(3 * z)} ${n(-17 * z)}M${n(x)} ${n(y)}q${n(4 * z)} ${n(-8 * z)} ${n(10 * z)} ${n(-11 * z)}`;
  }
  return ln(d, 2.2, c, o);
};
export const birds = (l, c = '#4A3A2E', k = 1) =>
  l
    .map(([x, y]) =>
      ln(
        `M${x - 13 * k} ${y - 5 * k}q${8 * k} ${-3 * k} ${13 * k} ${5 * k}q${5 * k} ${-9 * k} ${14 * k} ${-7 * k}`,
        3 * k,
        c,
        0.85,
      ),
    )
    .join('');
export const stars = (seed, k, y) => {
  const q = rng(seed);
  return times(k, () => disc(q.in(0, W), q() ** 1.3 * y, q.in(1, 2.8), '#FFF3D0', q.in(0.4, 1)));
};
// A room: wall, windows, beams, floor. l: colours from dark to light.
export const window_ = (x, y, w, h, c = '#E8C98A', o = 1) => {
  let d = '';
  for (let i = 1; i < 6; i++) d += `M${n(x + (w * i) / 6)} ${y}V${y + h}`;
  for (let i = 1; i < Math.round((h / w) * 6); i++) d += `M${x} ${n(y + (i * w) / 6)}H${x + w}`;
  return (
    rect(x, y, w, h, c, o) +
    ln(d, 3, '#2A1710') +
    `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="none" stroke="#2A1710" stroke-width="10"/><rect x="${x}" y="${y}" width="${w}" height="${h}" fill="none" stroke="#6E3A26" stroke-width="4"/>`
  );
};
export const room = (o = {}) => {
  const { y = 740, back = ['#3A2019', '#5A3326'], floor = ['#4A2A1E', '#21130E'], beam = '#2A1710' } = o;
  let d = '';
  for (let i = -14; i <= 14; i++) d += `M${X + i * 110} ${y}L${X + i * 330} ${H}`;
  for (const t of [0.1, 0.27, 0.55]) d += `M0 ${n(y + (H - y) * t)}H${W}`;
  let s =
    rect(0, 0, W, y, grad([0, back[0]], [1, back[1]])) +
    (o.windows || []).map(([x, yy, w, h, c]) => window_(x, yy, w, h, c)).join('') +
    rect(0, y, W, H - y, grad([0, floor[0]], [1, floor[1]])) +
    ln(d, 2, '#120A07', 0.55) +
    rect(0, y - 14, W, 16, beam) +
    ln(`M0 ${y - 14}H${W}`, 2, C.bronze1, 0.6);
  return s;
};
export const beams = (y = 92, c = '#3A1D14') => {
  let d = '',
    e = '';
  for (let x = 20; x < W; x += 120) {
    d += `M${x} ${y * 0.5}l24 -20 24 20 -24 20z`;
    e += `M${x + 66} ${y * 0.5 - 12}h32v24h-22v-12h10`;
  }
  return (
    rect(0, 0, W, y, c) +
    ln(d, 3, '#4F8A78', 0.8) +
    ln(e, 3, C.bronze2, 0.75) +
    rect(0, y, W, 12, '#1A0E0A') +
    ln(`M0 ${y}H${W}`, 3, C.bronze2, 0.8)
  );
};
export const drape = (x, y, w, h, c = '#8E2F22', left = true) => {
  const s = left ? 1 : -1,
    a = x,
    d = mix(c, '#120C0A', 0.35);
  return (
    fl(
      `M${a} ${y}H${a + s * w}Q${a + s * w * 0.8} ${y + h * 0.45} ${a + s * w * 0.28} ${y + h * 0.62}Q${a + s * w * 0.36} ${y + h * 0.8} ${a + s * w * 0.3} ${y + h}H${a}Z`,
      c,
      3,
    ) +
    ln(
      `M${a + s * w * 0.75} ${y}Q${a + s * w * 0.55} ${y + h * 0.4} ${a + s * w * 0.22} ${y + h * 0.6}M${a + s * w * 0.45} ${y}Q${a + s * w * 0.36} ${y + h * 0.35} ${a + s * w * 0.14} ${y + h * 0.58}M${a + s * w * 0.12} ${y + h * 0.66}V${y + h}M${a + s * w * 0.22} ${y + h * 0.66}V${y + h}`,
      3,
      d,
    ) +
    fl(`M${a} ${y + h * 0.59}L${a + s * w * 0.3} ${y + h * 0.6}V${y + h * 0.65}H${a}Z`, C.bronze2, 2.4)
  );
};
export const mat = (x, y, w) =>
  fl(`M${x - w / 2} ${y}L${x - w / 2 + 14} ${y - 14}H${x + w / 2 - 14}L${x + w / 2} ${y}Z`, '#B98F4E', 2) +
  ln(`M${x - w / 2 + 8} ${y - 4}H${x + w / 2 - 8}`, 2, '#7E241B');
export const rack = (x, y, w, k = 6) => {
  let s =
    ln(
      `M${x} ${y}V${y - 210}M${x + w} ${y}V${y - 210}M${x - 12} ${y - 90}H${x + w + 12}M${x - 12} ${y - 180}H${x + w + 12}`,
      11,
    ) +
    ln(
      `M${x} ${y}V${y - 210}M${x + w} ${y}V${y - 210}M${x - 12} ${y - 90}H${x + w + 12}M${x - 12} ${y - 180}H${x + w + 12}`,
      6,
      '#7A4A2E',
    );
  for (let i = 0; i < k; i++) {
    const a = x + (w * (i + 0.5)) / k;
    s +=
      ln(`M${a} ${y}V${y - 290}`, 6) +
      ln(`M${a} ${y}V${y - 290}`, 3, '#A5713F') +
      (i % 2
        ? fl(`M${a - 7} ${y - 288}L${a} ${y - 340}L${a + 7} ${y - 288}Z`, '#C9CDBE', 2) +
          fl(`M${a - 9} ${y - 286}h18l-4 26h-10z`, C.cinnabar, 1.6)
        : fl(
            `M${a - 5} ${y - 292}L${a} ${y - 326}L${a + 5} ${y - 292}ZM${a + 4} ${y - 288}Q${a + 30} ${y - 292} ${a + 44} ${y - 278}Q${a + 24} ${y - 274} ${a + 4} ${y - 272}Z`,
            '#C9CDBE',
            2,
          ));
  }
  return s;
};
export const soldiers = () =>
  [0, 0.2, 0.4]
    .map(t => keep(still('infantry', 'idle', t * 2, 'spear,red')))
    .concat([0, 0.15, 0.3, 0.45].map(t => keep(still('infantry', 'run', t, 'spear,red'))));
export const S = {};
const frame = (name, title, b, [x, y, w, h] = [0, 0, W, H]) =>
  write(
    `scenes/${name}.svg`,
    svg(
      1920,
      H,
      `\n<title>${title}</title>\n<defs>${defs.join('\n')}</defs>\n<g transform="translate(-240 0)">\n${b}\n</g>\n`,
      ` data-full="${x - 240} ${y} ${w} ${h}"`,
    ),
  );
// What lies over a scene, on nothing: white cloth that the game dyes. box: the part of the scene that it covers.
export const layer = (name, title, draw, box) =>
  (S[name] = () => {
    defs = [];
    id = 0;
    frame(name, title, draw(), box);
  });
// The light from the middle, and the silk that all is painted on.
const silk = o => {
  const t = o.silk ?? 0.38;
  defs.push(`<radialGradient id="lamp">${stops([
    [0, '#FFD68A', 0.85],
    [0.4, '#F6A24A', 0.3],
    [1, '#F6A24A', 0],
  ])}</radialGradient><radialGradient id="edge" cx=".5" cy=".46" r=".72">${stops([
    [0.55, '#120C0A', 0],
    [1, '#120C0A', o.edge ?? 0.4],
  ])}</radialGradient>
<filter id="silk" x="0" y="0" width="1" height="1"><feTurbulence type="fractalNoise" baseFrequency=".55 .018" numOctaves="2" seed="3" result="a"/><feTurbulence type="fractalNoise" baseFrequency=".018 .55" numOctaves="2" seed="8" result="b"/><feComposite in="a" in2="b" operator="arithmetic" k2=".5" k3=".5"/><feColorMatrix values="0 0 0 0 .2  0 0 0 0 .13  0 0 0 0 .07  1.1 1.1 0 0 -.93"/><feComponentTransfer><feFuncA type="discrete" tableValues="0 .16 .34 .55"/></feComponentTransfer></filter>`);
  return `${all('url(#edge)')}${t ? `<rect width="${W}" height="${H}" filter="url(#silk)" opacity="${t}"/>` : ''}`;
};
export const scene = (name, title, draw, o = {}) =>
  (S[name] = () => {
    defs = [];
    id = 0;
    const b = draw();
    frame(name, title, `${b}\n${silk(o)}`);
  });
// Something that moves in a scene, or lies before what does: only the part of the box [x, y, width, height].
export const piece = (name, title, box, draw, o = {}) =>
  (S[name] = () => {
    defs = [];
    id = 0;
    const b = draw();
    frame(name, title, `<mask id="own" style="mask-type:alpha">${b}</mask>${b}\n<g mask="url(#own)">${silk(o)}</g>`, box);
  });
export const waves = (y, h, w, c, line, off = 0) => {
  let d = `M${-w + off} ${H}V${y}`,
    e = '';
  for (let x = -w + off; x < W + w; x += w) {
    d += `C${n(x + w * 0.32)} ${n(y - h * 0.05)} ${n(x + w * 0.4)} ${n(y - h)} ${n(x + w * 0.78)} ${n(y - h * 0.92)}C${n(x + w * 1.04)} ${n(y - h * 0.84)} ${n(x + w)} ${n(y - h * 0.42)} ${n(x + w * 0.82)} ${n(y - h * 0.5)}C${n(x + w * 0.84)} ${n(y - h * 0.16)} ${n(x + w * 0.92)} ${n(y)} ${n(x + w)} ${y}`;
    e += `M${n(x + w * 0.14)} ${n(y + h * 0.24)}C${n(x + w * 0.42)} ${n(y + h * 0.12)} ${n(x + w * 0.46)} ${n(y - h * 0.74)} ${n(x + w * 0.76)} ${n(y - h * 0.74)}M${n(x + w * 0.3)} ${n(y + h * 0.3)}C${n(x + w * 0.52)} ${n(y + h * 0.16)} ${n(x + w * 0.54)} ${n(y - h * 0.5)} ${n(x + w * 0.74)} ${n(y - h * 0.56)}M${n(x + w * 0.86)} ${n(y + h * 0.2)}q${n(w * 0.12)} ${n(h * 0.1)} ${n(w * 0.24)} 0`;
  }
  return fl(d + `V${H}Z`, c, 3, '#1E3A46') + ln(e, 3.4, line, 0.8);
};
export const bare = (x, y, k, c = '#3A2A22') =>
  at(
    x,
    y,
    k,
    fl(
      'M-16 0Q-6 -60 -14 -120Q-40 -160 -84 -176L-82 -184Q-36 -174 -12 -146Q-14 -200 -40 -250L-32 -254Q-6 -214 0 -166Q12 -210 52 -236L56 -228Q22 -196 12 -140Q40 -150 78 -140V-132Q36 -138 12 -112Q8 -50 20 0Z',
      c,
      2.4,
    ) +
      ln(
        'M-84 -180L-112 -210M-60 -180L-74 -214M-36 -252L-60 -286M-34 -252L-26 -292M54 -232L88 -250M40 -224L42 -262M78 -136L108 -150',
        3.4,
        c,
      ),
  );
// Draws the scenes that the command line names, or else all that were described.
export const paint = () => {
  const want = process.argv.slice(2);
  for (const k in S) if (!want.length || want.includes(k)) S[k]();
};
