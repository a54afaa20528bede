// People who act: jointed bodies in robes, armour or rags, seen from the side and facing right.
// actor(x, y, k, o) stands on (x, y) and is about 230 high at k = 1. Angles are in degrees: 0 ahead, 90 down, -90 up.
import { C, n, mix, smooth } from './lib.mjs';
import { INK, ln, fl } from './scene.mjs';
const rad = Math.PI / 180;
const go = (p, a, l) => [p[0] + Math.cos(a * rad) * l, p[1] + Math.sin(a * rad) * l];
const between = (a, b, t) => [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t];
const xy = p => `${n(p[0])} ${n(p[1])}`;
const side = (a, b, d) => {
  const l = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;
  return [(-(b[1] - a[1]) / l) * d, ((b[0] - a[0]) / l) * d];
};
const plus = (a, b) => [a[0] + b[0], a[1] + b[1]];
const minus = (a, b) => [a[0] - b[0], a[1] - b[1]];
// Where the knee is: ahead of the line from hip to foot.
const knee = (h, f, l = 60) => {
  const d = Math.hypot(f[0] - h[0], f[1] - h[1]),
    m = between(h, f, 0.5),
    o = Math.sqrt(Math.max(0, l * l - (d * d) / 4));
  const s = side(h, f, -o);
  return plus(m, s);
};
// A limb of three joints with its width at each.
export const limb = (a, b, c, w, colour, line = 2.2) => {
  const s1 = side(a, b, 1),
    s2 = side(b, c, 1),
    m = [(s1[0] + s2[0]) / 2, (s1[1] + s2[1]) / 2],
    at = (p, s, d) => [p[0] + s[0] * d, p[1] + s[1] * d];
  return fl(
    smooth(
      [at(a, s1, w[0]), at(b, m, w[1]), at(c, s2, w[2]), at(c, s2, -w[2]), at(b, m, -w[1]), at(a, s1, -w[0])],
      true,
      0.14,
    ),
    colour,
    line,
  );
};
const hand = (p, a, skin) =>
  `<g transform="translate(${xy(p)}) rotate(${n(a)})">${fl('M-4 -6Q6 -8 14 -4Q17 0 13 4Q5 8 -4 6Z', skin, 1.8)}${ln('M5 -1L13 0', 1.2, mix(skin, '#5A2A1A', 0.6))}</g>`;
const fist = (p, a, skin) =>
  `<g transform="translate(${xy(p)}) rotate(${n(a)})">${fl('M-4 -6Q8 -9 11 -3Q12 5 6 7L-4 6Z', skin, 1.8)}${ln('M4 -6V4', 1.2, mix(skin, '#5A2A1A', 0.6))}</g>`;
// An arm in a wide sleeve that hangs from the wrist; narrow: a rider's or a worker's.
const arm = (s, [u, f, l = 1], o) => {
  const e = go(s, u, 40 * l),
    w = go(e, f, 36 * l),
    back = go(e, f, 28 * l),
    dk = mix(o.robe, '#120C0A', 0.34),
    g = (o.grip ? fist : hand)(w, f, o.skin);
  if (o.bare)
    return (
      limb(s, e, w, [10, 8, 5.5], o.skin) +
      ln(`M${xy(between(s, e, 0.3))}L${xy(between(s, e, 0.8))}`, 1.4, mix(o.skin, '#5A2A1A', 0.5)) +
      g
    );
  if (o.narrow)
    return (
      g +
      limb(s, e, back, [12, 10, 8], o.robe) +
      ln(`M${xy(plus(back, side(e, back, 8)))}L${xy(minus(back, side(e, back, 8)))}`, 4, o.trim)
    );
  const q = side(e, w, 1),
    down = q[1] >= 0 ? q : [-q[0], -q[1]],
    hang = o.hang ?? 34,
    wind = o.wind || 0;
  const top = minus(back, [down[0] * 10, down[1] * 10]),
    low = [back[0] + down[0] * 14 - wind * 18, back[1] + down[1] * 14 + hang - Math.abs(wind) * 8],
    sag = [e[0] - wind * 12 + down[0] * 8, e[1] + down[1] * 8 + hang * 0.62],
    pit = plus(s, [-6, 16]),
    sh = plus(s, [-2, -12]),
    el = minus(e, [down[0] * 13, down[1] * 13]);
  return (
    g +
    fl(
      `M${xy(sh)}Q${xy(el)} ${xy(top)}Q${xy([(top[0] + low[0]) / 2 + 6, (top[1] + low[1]) / 2])} ${xy(low)}Q${xy(sag)} ${xy(pit)}Q${xy(plus(s, [-18, 2]))} ${xy(sh)}Z`,
      o.robe,
      2.4,
    ) +
    `<path d="M${xy(low)}Q${xy(sag)} ${xy(pit)}L${xy(between(pit, e, 0.4))}Q${xy(between(e, sag, 0.5))} ${xy(between(low, top, 0.35))}Z" fill="${dk}" fill-opacity=".55"/>` +
    ln(
      `M${xy(plus(top, [-1, 2]))}Q${xy([(top[0] + low[0]) / 2 + 3, (top[1] + low[1]) / 2])} ${xy(plus(low, [1, -2]))}`,
      5,
      o.trim,
    ) +
    ln(`M${xy(between(s, e, 0.7))}Q${xy(between(e, sag, 0.35))} ${xy(between(top, low, 0.62))}`, 1.6, dk)
  );
};
// Heads: the neck is at (0, 0), the crown about 40 above. mood: calm, angry, sad, shout, proud, old eyes closed ("shut").
const hats = {
  none: () => '',
  loose: h => fl('M-15 -22C-26 -10 -22 14 -32 26C-14 22 -6 8 -8 -8ZM6 -38C-2 -52 -20 -46 -18 -30Z', h, 2),
  bun: h => fl('M-10 -38Q-13 -53 -2 -54Q9 -52 5 -39Z', h, 2) + ln('M-13 -43L11 -46', 2.4, C.bronze3),
  guan: () =>
    fl('M-13 -34Q-16 -58 -8 -60L10 -55Q14 -42 13 -33Q0 -39 -13 -34Z', '#241915', 2.2) +
    ln('M-17 -40L16 -43', 2.6, C.bronze2) +
    ln('M-12 -32Q-6 -12 4 3', 1.4, '#241915'),
  fury: h =>
    fl(
      'M-17 -26L-30 -44L-19 -40L-24 -60L-11 -48L-10 -68L-1 -51L6 -70L9 -50L20 -60L14 -40L18 -30Q0 -40 -17 -26Z',
      h,
      2.2,
    ) + `<g transform="translate(0 -28) rotate(-9)">${hats.guan()}</g>`,
  tall: () =>
    fl('M-13 -33Q-20 -82 -10 -92L10 -88Q16 -60 13 -32Q0 -39 -13 -33Z', '#241915', 2.2) +
    ln('M-15 -44Q0 -50 14 -44M-6 -88L-4 -46M4 -89L5 -47', 1.8, C.bronze1) +
    ln('M-12 -32Q-6 -12 4 3', 1.6, '#7E241B'),
  crown: () =>
    fl('M-12 -34L-15 -48Q-9 -46 -7 -55Q-2 -48 0 -58Q3 -48 8 -54Q10 -46 15 -47L12 -34Q0 -39 -12 -34Z', C.bronze2, 2) +
    ln('M-18 -39L19 -42', 2.4, C.bronze3) +
    `<circle cx="1" cy="-42" r="3" fill="${C.jadeL}"/>`,
  mian: () =>
    fl('M-13 -33V-52L10 -54V-33Q0 -39 -13 -33Z', '#241915', 2.2) +
    fl('M-30 -60L29 -53V-48L-30 -54Z', '#17100E', 2.2) +
    ln('M28 -49V-25M22 -50V-27M16 -51V-30M-28 -55V-32M-22 -54V-33M-16 -53V-35', 2.4, C.cinnabarL) +
    ln('M28 -36v4M22 -38v4M16 -40v4M-28 -43v4M-22 -43v4', 3, C.bronze3),
  nomad: () =>
    fl('M-16 -28Q-18 -54 0 -55Q17 -53 16 -29Q0 -35 -16 -28Z', '#8E2F22', 2.2) +
    fl('M-19 -24Q-20 -35 0 -37Q20 -36 19 -26Q0 -31 -19 -24Z', '#5A4030', 2.2) +
    ln('M-14 -30l-2 5M-7 -33l-1 5M0 -34v5M8 -33l1 5M14 -31l2 4', 1.6, '#9A7A58') +
    fl('M-4 -54Q-18 -84 -42 -78Q-24 -70 -12 -50Z', '#4A3324', 2) +
    fl('M-15 -24L-22 2L-11 -4Z', '#5A4030', 2),
  helm: (h, c) =>
    fl('M-17 -12Q-22 -50 1 -52Q20 -50 17 -28L4 -30L-4 -12L-8 6L-19 4Z', '#4E4742', 2.2) +
    ln('M-17 -26Q0 -36 17 -29M0 -52V-33', 1.8, '#8E8478') +
    fl('M0 -50Q-8 -74 -28 -66Q-14 -62 -8 -48Z', c || C.cinnabar, 2),
  cloth: (h, c) =>
    fl('M-16 -22Q-18 -44 0 -43Q16 -42 15 -28Q0 -35 -16 -22ZM-14 -26L-32 -14L-30 -30Z', c || '#6A5442', 2.2),
  straw: () =>
    fl('M-34 -22Q-8 -56 0 -58Q10 -54 32 -20Q0 -36 -34 -22Z', '#C9A45C', 2.2) +
    ln('M-18 -34L-2 -54M0 -36V-56M16 -32L3 -54', 1.2, '#7A5A2C'),
  lady: h =>
    fl('M-14 -34Q-22 -58 -2 -60Q18 -58 10 -38Z', h, 2) +
    ln('M-20 -46L16 -52M14 -52l8 6', 2.4, C.bronze3) +
    `<circle cx="18" cy="-53" r="3.4" fill="${C.cinnabarL}"/>`,
};
export const head = o => {
  const { skin, hair, mood = 'calm', beard = 0 } = o,
    dk = mix(skin, '#6A2E1C', 0.45),
    h = o.old ? '#CFC7B8' : hair;
  const brow = {
    calm: 'M7 -26Q12 -29 17 -27',
    angry: 'M6 -30L17 -25',
    sad: 'M7 -25L16 -30',
    shout: 'M6 -29Q12 -32 17 -28',
    proud: 'M6 -28L17 -27',
    shut: 'M8 -26L17 -26',
  }[mood];
  const mouth =
    mood === 'shout'
      ? fl('M10 -9L17 -11L16 -4Q11 -2 10 -9Z', '#5A1A14', 1.4)
      : ln(
          { sad: 'M11 -6Q14 -9 17 -7', angry: 'M11 -7L17 -8' }[mood] || 'M11 -8Q14 -6 17 -8',
          1.8,
          o.hat === 'lady' ? '#A5302A' : '#6A3626',
        );
  return (
    fl('M-9 6L-8 -8L8 -6L7 8Z', skin, 2) +
    fl(
      'M-12 -8C-17 -22 -12 -38 2 -39C12 -39 16 -32 16 -26L17 -21L22 -14L18 -12L18 -8L16 -5L16 0Q9 5 2 2Q-4 0 -8 -6Z',
      skin,
      2.2,
    ) +
    `<path d="M-8 -6Q0 2 14 1L15 0Q9 5 2 2Q-4 0 -8 -6Z" fill="${dk}" fill-opacity=".5"/>` +
    (mood === 'shut'
      ? ln('M9 -19Q13 -17 16 -19', 2)
      : fl('M7.500 -19.500Q11 -23.500 17 -20.500Q13 -17 7.500 -19.500Z', '#F8F0E0', 1.5) +
        `<circle cx="13.600" cy="-20.300" r="2" fill="${INK}"/>` +
        ln('M7 -20Q11 -24 17 -21', 2)) +
    ln(brow, 2.4, o.old ? '#A9A092' : hair) +
    mouth +
    (beard
      ? fl(
          `M1 -3Q6 1 11 -5L18 -4Q20 ${n(4 + beard * 8)} ${n(14 - beard)} ${n(10 + beard * 14)}Q${n(4 - beard)} ${n(6 + beard * 10)} 1 -3Z`,
          h,
          1.8,
        ) +
        ln(`M8 0Q12 ${n(6 + beard * 6)} ${n(12)} ${n(6 + beard * 10)}`, 1.2, mix(h, '#FFFFFF', 0.25)) +
        ln('M10 -10Q15 -12 20 -7', 2.6, h)
      : '') +
    fl('M16 -28Q8 -31 2 -26Q-2 -22 -2 -15L-5 -7L-10 -3C-18 -10 -19 -40 2 -42Q15 -41 16 -28Z', h, 2.2) +
    fl('M-3 -20Q3 -22 2 -15Q0 -11 -3 -13Z', skin, 1.5) +
    (hats[o.hat || 'bun'] || hats.none)(h, o.cap)
  );
};
export function actor(x, y, k, o = {}) {
  const p = {
    robe: '#7A3A2C',
    trim: C.silk1,
    skin: '#E3B48C',
    hair: '#2A1F1B',
    hat: 'bun',
    belt: '#3A241A',
    lean: 0,
    tilt: 0,
    hip: [0, -112],
    feet: [
      [16, 0],
      [-16, 0],
    ],
    arms: [
      [70, 30],
      [95, 60],
    ],
    wind: 0,
    hem: 1,
    ...o,
  };
  const dk = mix(p.robe, '#120C0A', 0.34),
    lt = mix(p.robe, '#FFF0D0', 0.22),
    up = -90 + p.lean,
    H = p.hip,
    N = go(H, up, 62),
    across = a => [-Math.sin(up * rad) * a, Math.cos(up * rad) * a];
  const S = plus(go(H, up, 50), across(4)),
    B = plus(go(H, up, 50), across(-4)),
    [ff, fb] = p.feet,
    kf = knee(H, ff),
    kb = knee(H, fb),
    W = p.wind;
  const shoe = f =>
      `<g transform="translate(${xy(f)})${f[2] ? ` rotate(${f[2]})` : ''}">${fl('M-10 -8L6 -9Q20 -6 24 0L-11 1Z', p.shoe || '#2A1F1B', 2)}</g>`,
    ankle = f => [f[0] - 2, f[1] - 8];
  const leg = (h, q, f) =>
    p.legs === 'bare'
      ? limb(h, q, ankle(f), [14, 10, 6], p.skin) + shoe(f)
      : shoe(f) + limb(h, q, ankle(f), [16, 13, 9], p.legs) + ln(`M${xy(plus(ankle(f), [-9, -8]))}l18 2`, 3, p.trim);
  const hip1 = plus(H, [5, 0]),
    hip2 = plus(H, [-5, 0]),
    wF = plus(H, across(17)),
    wB = plus(H, across(-18));
  let low;
  if (p.kneel) {
    // sitting on the heels, or upright on the knees when the hip is high
    const a = H[0],
      b = H[1];
    low =
      fl(
        `M${n(a - 20)} ${n(b - 4)}C${n(a - 44)} ${n(b + 14)} ${n(a - 52)} -18 ${n(a - 62)} -2H${n(a + 62)}C${n(a + 60)} -26 ${n(a + 44)} ${n(b + 12)} ${n(a + 18)} ${n(b - 4)}Z`,
        p.robe,
        2.4,
      ) +
      `<path d="M${n(a - 18)} ${n(b)}C${n(a - 42)} ${n(b + 16)} ${n(a - 50)} -18 ${n(a - 60)} -4H${n(a - 10)}Q${n(a - 22)} -20 ${n(a - 4)} ${n(b + 6)}Z" fill="${dk}" fill-opacity=".5"/>` +
      ln(
        `M${n(a + 8)} ${n(b + 10)}Q${n(a + 34)} ${n(b * 0.5)} ${n(a + 48)} -10M${n(a - 8)} ${n(b + 14)}Q${n(a + 6)} -18 ${n(a + 4)} -8`,
        1.8,
        dk,
      ) +
      ln(`M${n(a - 60)} -4H${n(a + 60)}`, 5, p.trim);
  } else if (p.legs) {
    low =
      leg(hip2, kb, fb) +
      leg(hip1, kf, ff) +
      fl(
        `M${xy(wB)}Q${xy(between(wB, kb, 0.6))} ${xy(plus(kb, [-18 - W * 16, -6]))}L${xy(plus(between(kb, kf, 0.5), [0, 6]))}L${xy(plus(kf, [12 - W * 8, -2]))}Q${xy(plus(between(wF, kf, 0.5), [8, 0]))} ${xy(wF)}Z`,
        p.robe,
        2.4,
      ) +
      ln(
        `M${xy(plus(kb, [-16 - W * 16, -8]))}L${xy(plus(between(kb, kf, 0.5), [0, 3]))}L${xy(plus(kf, [10 - W * 8, -4]))}`,
        5,
        p.trim,
      ) +
      ln(`M${xy(H)}L${xy(between(kb, kf, 0.4))}`, 1.8, dk);
  } else {
    const hf = [Math.max(ff[0], fb[0]) + 22 - W * 10, ff[0] > fb[0] ? ff[1] - 7 : fb[1] - 7],
      hb = [Math.min(ff[0], fb[0]) - 24 - W * 42, (ff[0] > fb[0] ? fb[1] : ff[1]) - 7 - Math.abs(W) * 14],
      m = [(hf[0] + hb[0]) / 2, Math.max(hf[1], hb[1]) + 5],
      kneeF = kf[0] > kb[0] ? kf : kb,
      kneeB = kf[0] > kb[0] ? kb : kf;
    const shin = (q, f) => ln(`M${xy(q)}L${xy(ankle(f))}`, 15, p.shoe || '#2A1F1B'); // seen where the hem flies up
    low =
      shin(kb, fb) +
      shoe(fb) +
      shin(kf, ff) +
      shoe(ff) +
      fl(
        `M${xy(wB)}C${xy(plus(wB, [-8, 26]))} ${xy([Math.min(kneeB[0], (wB[0] + hb[0]) / 2) - 4 - W * 8, kneeB[1]])} ${xy(hb)}Q${xy(m)} ${xy(hf)}C${xy([Math.max(kneeF[0] + 8, between(wF, hf, 0.62)[0] - 3), kneeF[1] + 22])} ${xy([Math.max(kneeF[0] + 6, between(wF, hf, 0.3)[0] - 3), kneeF[1] - 16])} ${xy(wF)}Z`,
        p.robe,
        2.4,
      ) +
      `<path d="M${xy(wB)}C${xy(plus(wB, [-8, 26]))} ${xy([Math.min(kneeB[0], (wB[0] + hb[0]) / 2) - 4 - W * 8, kneeB[1]])} ${xy(hb)}Q${xy(between(hb, m, 0.6))} ${xy(between(hb, hf, 0.36))}Q${xy([H[0] - 4, kneeB[1]])} ${xy(between(wB, wF, 0.3))}Z" fill="${dk}" fill-opacity=".5"/>` +
      ln(
        `M${xy(between(wB, wF, 0.6))}Q${xy(between(kneeB, kneeF, 0.7))} ${xy(between(hb, hf, 0.62))}M${xy(between(wB, wF, 0.85))}Q${xy(plus(kneeF, [6, 0]))} ${xy(between(hb, hf, 0.85))}`,
        1.8,
        dk,
      ) +
      ln(`M${xy(plus(hb, [2, -3]))}Q${xy(plus(m, [0, -4]))} ${xy(plus(hf, [-2, -3]))}`, 6, p.trim);
  }
  const chest = p.bare ? p.skin : p.robe,
    nB = plus(N, across(-8)),
    nF = plus(N, across(8)),
    sB = plus(go(H, up, 54), across(-20)),
    sF = plus(go(H, up, 48), across(17));
  let body = fl(
    `M${xy(wB)}Q${xy(plus(go(H, up, 28), across(-23)))} ${xy(sB)}Q${xy(plus(sB, go([0, 0], up, 8)))} ${xy(nB)}L${xy(nF)}Q${xy(plus(sF, go([0, 0], up, 10)))} ${xy(sF)}Q${xy(plus(go(H, up, 26), across(19)))} ${xy(wF)}Z`,
    chest,
    2.4,
  );
  body += p.bare
    ? ln(
        `M${xy(plus(go(H, up, 40), across(16)))}Q${xy(plus(go(H, up, 34), across(4)))} ${xy(plus(go(H, up, 40), across(-4)))}M${xy(plus(go(H, up, 20), across(14)))}L${xy(plus(go(H, up, 20), across(2)))}M${xy(plus(go(H, up, 10), across(14)))}L${xy(plus(go(H, up, 10), across(3)))}`,
        1.8,
        mix(p.skin, '#5A2A1A', 0.55),
      )
    : p.armour
      ? Array.from({ length: 5 }, (_, i) =>
          ln(
            `M${xy(plus(go(H, up, 6 + i * 10), across(-20)))}L${xy(plus(go(H, up, 6 + i * 10), across(17)))}`,
            2,
            p.armour,
          ),
        ).join('') +
        ln(
          `M${xy(plus(go(H, up, 2), across(-7)))}L${xy(plus(go(H, up, 50), across(-8)))}M${xy(plus(go(H, up, 2), across(6)))}L${xy(plus(go(H, up, 46), across(6)))}`,
          1.6,
          p.armour,
        )
      : ln(
          `M${xy(plus(N, across(2)))}L${xy(plus(go(H, up, 34), across(14)))}L${xy(plus(go(H, up, 6), across(-2)))}`,
          5.5,
          p.trim,
        ) + ln(`M${xy(plus(nB, [2, 4]))}L${xy(plus(go(H, up, 26), across(2)))}`, 1.6, lt);
  body +=
    ln(`M${xy(plus(wB, [0, -1]))}Q${xy(plus(H, [0, 4]))} ${xy(plus(wF, [0, -1]))}`, 8, INK) +
    ln(`M${xy(plus(wB, [0, -1]))}Q${xy(plus(H, [0, 4]))} ${xy(plus(wF, [0, -1]))}`, 5, p.belt);
  const sleeve = (g, a, grip) =>
    arm(g, a, { ...p, robe: a === p.arms[1] ? dk : p.robe, bare: p.bare || p.bareArms, grip });
  const held = (t, s, a) => {
    if (!t) return '';
    const l = a[2] || 1,
      w = go(go(s, a[0], 40 * l), a[1], 40 * l);
    return `<g transform="translate(${xy(w)})">${t}</g>`;
  };
  return `<g transform="translate(${n(x)} ${n(y)}) scale(${n(k * (p.dir || 1), 3)} ${n(k, 3)})${p.turn ? ` rotate(${p.turn})` : ''}">${p.behind || ''}${held(p.tool2, B, p.arms[1])}${sleeve(B, p.arms[1], !!p.tool2)}${low}${body}${p.on || ''}<g transform="translate(${xy(N)}) rotate(${n(p.lean * 0.6 + p.tilt)})">${head(p)}</g>${held(p.tool, S, p.arms[0])}${sleeve(S, p.arms[0], !!p.tool)}</g>`;
}
