/** Effects of a stage: the hero's death and revival, the stone at the exit, and light around the edge of the screen. */
import { places } from '../battle/places';
import { palette } from '../kit/palette';
import { flash, flung, glows, light, mixed, pale, ray, rising, spread, twinkle } from './effects';
import { type Figure, type Movement, many, type Pose } from './figure';
import { arch, at, into, out, shown, smooth, wave, way, within } from './motion';

const { cream, danger, gold, lemon, orange } = palette;

// --- The hero's death and revival

const death: Figure = {
  atlas: light,
  parts: {
    ring: { frame: 'ring', color: danger },
    ...many(9, 'streak', () => ({ frame: 'streak', color: danger })),
    star: { frame: 'burst', color: danger },
    ...many(5, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? cream : '#ffc9c4' })),
    // The hero's hood falls apart, and the scarf flies off.
    ...many(4, 'hood', (i) => ({ frame: `chunk${i % 3}`, color: cream })),
    ...many(2, 'scarf', () => ({ frame: 'feather', color: orange })),
    flash: { frame: 'ball', color: pale },
  },
  animations: {
    idle: {
      seconds: 0.75,
      poses: (t) => ({
        ring: spread(t, 0.3, 1.5),
        ...many(9, 'streak', (i) => ray(within(t, 0, 0.8), i, 9, 50, 200, 1.2)),
        star: { scale: 0.4 + 0.6 * out(t * 4), turn: 25 * t, opacity: 1 - within(t, 0.25, 0.5) },
        ...many(5, 'puff', (i) => ({ ...flung(within(t, 0.1, 1), i, 5, 60, { from: 10, size: 0.6 }), turn: 40 * t })),
        ...many(4, 'hood', (i): Pose => {
          const far = at(way(out(t), 14, 105 + 20 * (i % 2)), 45 + 90 * i);
          return { ...far, turn: (i % 2 ? 300 : -260) * t, scale: 0.42, opacity: 1 - within(t, 0.7, 1) };
        }),
        ...many(2, 'scarf', (i): Pose => {
          const side = i ? 1 : -1;
          const [x, y] = [side * (15 + 70 * out(t)), -20 + 70 * arch(0.8 * t) - 40 * t];
          return { x, y, turn: side * (60 + 200 * t), scale: 0.4, opacity: 1 - within(t, 0.75, 1) };
        }),
        ...(t < 0.2 && { flash: { scale: 1.2 * (1 - within(t, 0.08, 0.2)) } }),
      }),
    },
  },
};

const revival: Figure = {
  atlas: light,
  parts: {
    ground: glows('ring', gold),
    pillar: glows('glow', lemon),
    core: glows('ball', pale),
    ...many(10, 'spark', () => ({ frame: 'spark', color: pale })),
    flash: glows('glow', pale),
  },
  animations: {
    play: {
      seconds: 0.6,
      poses: (t) => ({
        ground: { y: -30, scale: [way(out(t), 0.2, 1.9), way(out(t), 0.1, 0.95)], opacity: shown(t, 0.15, 0.5) },
        pillar: { y: 190, scale: [1.7 * (1 - 0.8 * into(t)), 5.5], opacity: shown(t, 0.12, 0.6) },
        core: { y: 170, scale: [0.7 * (1 - 0.8 * into(t)), 6], opacity: 0.8 * shown(t, 0.12, 0.5) },
        ...many(10, 'spark', (i) => ({
          x: (mixed(i) - 0.5) * 150,
          y: way(out(within(t, 0.2 * mixed(i, 1), 1)), -50, 90 + 110 * mixed(i, 2)),
          scale: 0.5 + 0.7 * mixed(i, 3),
          turn: 120 * t,
          opacity: shown(t, 0.2, 0.4),
        })),
        flash: { scale: 0.6 + 2.4 * out(t), opacity: 0.9 * (1 - t) },
      }),
    },
  },
};

// --- The stone that blocks the exit of a stage; its middle lies 20 below (0, 0)

const CHUNKS = 12;
/** Where the i-th chunk lies in the stone, in rows of four. */
const chunkAt = (i: number) => ({ x: -144 + 96 * (i % 4), y: 62 - 84 * Math.floor(i / 4) });
/** The light that comes out of the open exit when the stone is gone. */
const freeWay = (t: number, strength: number): Record<string, Pose> => ({
  flash: { y: -30, scale: [4.6, 2.6], opacity: strength * (0.22 + 0.06 * wave(t)) },
  ...many(6, 'spark', (i) => {
    const pose = rising(t, i, -150 + 60 * i, -110, 190, 0.8);
    return { ...pose, opacity: strength * pose.opacity! };
  }),
});
const burst = (place: number): Movement => {
  const { stone, hedge } = places[place]!;
  return {
    seconds: 0.9,
    poses: (t) => ({
      glow: { y: -20, scale: 1 + 0.2 * out(t), opacity: 1 - within(t, 0, 0.4) },
      ...many(5, 'dust', (i) => {
        const own = out(within(t, 0.04 * i, 0.9));
        return {
          x: (-150 + 75 * i) * (1 + 0.6 * own),
          y: (i % 2 ? 45 : -75) * (1 + own),
          scale: way(own, 1, 3),
          opacity: 0.85 * (1 - within(t, 0.3, 0.95)),
        };
      }),
      ...many(CHUNKS, 'chunk', (i): Pose => {
        const { x, y } = chunkAt(i);
        // Chunks near the middle of the stone fly first.
        const own = within(t, 0.05 + 0.0006 * Math.hypot(x, y), 1);
        const far = out(own) * (1.5 + 0.8 * mixed(i));
        return {
          x: x * (1 + far) + 50 * (mixed(i, 1) - 0.5) * far,
          y: y * (1 + far) + 60 * mixed(i, 2) * far,
          turn: (mixed(i, 3) - 0.5) * 500 * own,
          scale: 1.05 * (1 - into(own)),
          color: i % 5 === 3 ? hedge : stone,
        };
      }),
      ...many(5, 'streak', (i) => ({
        ...at(way(out(t), 60, 330), 72 * i + 20),
        turn: 72 * i - 70,
        scale: 1.8 * (1 - within(t, 0.1, 0.6)),
      })),
      // In the end only the light of the open exit remains.
      ...freeWay(0, within(t, 0.6, 1)),
      ...(t < 0.5 && { flash: flash(within(t, 0, 0.4), 4.5) }),
    }),
  };
};
const endStone: Figure = {
  atlas: light,
  parts: {
    glow: glows('slab', gold),
    ...many(5, 'dust', () => ({ frame: 'puff', color: '#e3d5ee' })),
    ...many(CHUNKS, 'chunk', (i) => ({ frame: `chunk${i % 3}` })),
    ...many(5, 'streak', () => glows('streak', lemon)),
    ...many(6, 'spark', () => ({ frame: 'spark', color: pale })),
    flash: glows('ball', pale),
  },
  animations: {
    light: {
      seconds: 1.6,
      poses: (t) => ({
        glow: { y: -20, scale: 1 + 0.015 * wave(t), opacity: 0.55 + 0.35 * wave(t) },
        ...many(6, 'spark', (i) => twinkle(t, i, -180 + 72 * i, i % 2 ? 105 : 75 - 22 * i, 1.1)),
      }),
    },
    idle: { seconds: 1.6, poses: (t) => freeWay(t, 1) },
    ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((place) => [`play${place}`, burst(place)])),
  },
};

// --- Light around the edge of the screen: in gold stages, and while time is slow

const [WIDE, HIGH] = [720, 1280];
/** Point on the frame: t runs from 0 to 1, clockwise from the upper left. `free`: distance to the nearest corner. */
const along = (t: number) => {
  const [w, h] = [WIDE - 36, HIGH - 36];
  let left = (((t % 1) + 1) % 1) * 2 * (w + h);
  for (const [side, long] of [w, h, w, h].entries()) {
    if (left <= long) {
      const [x, y] = [left - long / 2, (side % 2 ? w : h) / 2];
      const place = [
        { x, y },
        { x: y, y: -x },
        { x: -x, y: -y },
        { x: -y, y: x },
      ][side]!;
      return { ...place, turn: 90 * side, free: Math.min(left, long - left) };
    }
    left -= long;
  }
  return { x: -w / 2, y: h / 2, turn: 0, free: 0 };
};
const goldRim: Figure = {
  atlas: light,
  parts: {
    ...many(4, 'warmth', () => glows('fade', orange)),
    ...many(4, 'side', () => ({ frame: 'edge', color: gold })),
    ...many(4, 'corner', () => ({ frame: 'corner', color: gold })),
    ...many(4, 'glint', () => glows('glow', pale)),
    ...many(10, 'spark', () => ({ frame: 'spark', color: lemon })),
  },
  animations: {
    play: {
      seconds: 2,
      poses: (t) => ({
        ...many(4, 'warmth', (i) => {
          const flat = i % 2 === 1;
          const [long, deep] = [(flat ? WIDE : HIGH) / 64, 1.5 + 0.2 * wave(t, i / 4)];
          const off = (flat ? HIGH : WIDE) / 2 - 32 * deep;
          const sides = [{ x: -off }, { y: off }, { x: off }, { y: -off }];
          return { ...sides[i], turn: 90 * i, scale: [deep, long], opacity: 0.42 + 0.1 * wave(t, i / 4) };
        }),
        ...many(4, 'side', (i) => {
          const flat = i % 2 === 0;
          const off = (flat ? HIGH : WIDE) / 2 - 18;
          const sides = [{ y: off }, { x: off }, { y: -off }, { x: -off }];
          return { ...sides[i], turn: 90 * i, scale: [((flat ? WIDE : HIGH) - 138) / 64, 1] };
        }),
        ...many(4, 'corner', (i) => ({
          x: (i === 0 || i === 3 ? -1 : 1) * (WIDE / 2 - 44),
          y: (i < 2 ? 1 : -1) * (HIGH / 2 - 44),
          turn: 90 * i,
        })),
        ...many(4, 'glint', (i) => {
          // At the end of a loop, each glint is where the next one began.
          const { x, y, turn, free } = along((t + i) / 4);
          return { x, y, turn, scale: [1.3, 0.34], opacity: Math.min(1, free / 100) };
        }),
        ...many(10, 'spark', (i) => {
          const { x, y } = along(0.05 + i / 10);
          return twinkle(t, i, x, y, 1.1);
        }),
      }),
    },
  },
};

/** Cold light from all edges of the screen, which is up to 960 wide and 1700 high. The middle stays clear. */
const veil = (t: number, strength: number): Record<string, Pose> => ({
  ...many(4, 'cold', (i) => {
    const flat = i % 2 === 1;
    const deep = (flat ? 6.4 : 4.2) + 0.25 * wave(t, i / 4);
    const off = (flat ? 850 : 480) - 32 * deep;
    const sides = [{ x: -off }, { y: off }, { x: off }, { y: -off }];
    return {
      ...sides[i],
      turn: 90 * i,
      scale: [deep, (flat ? 960 : 1700) / 64],
      opacity: strength * (0.78 + 0.08 * wave(t, i / 4)),
    };
  }),
  ...many(12, 'flake', (i) => ({
    x: (i % 2 ? 1 : -1) * (300 + 26 * mixed(i) + 6 * wave(t, mixed(i, 2))),
    y: -560 + 100 * i + 12 * wave(t, mixed(i, 1)),
    turn: 12 * wave(t, mixed(i, 3)) + 40 * i,
    scale: 0.7 + 0.6 * mixed(i, 4),
    opacity: strength * (0.65 + 0.3 * wave(t, mixed(i, 5))),
  })),
});
const slow: Figure = {
  atlas: light,
  parts: {
    ...many(4, 'cold', () => ({ frame: 'fade', color: '#4fb4ff' })),
    ring: glows('line', '#9fdcff'),
    ring2: glows('line', '#9fdcff'),
    ...many(12, 'flake', () => ({ frame: 'spark', color: '#eafaff' })),
  },
  animations: {
    play: { seconds: 1, poses: (t) => veil(t, 1) },
    play2: {
      seconds: 2.03,
      poses: (t) => {
        const ring = (from: number): Pose => {
          const own = within(t, from, from + 0.55);
          return { scale: way(smooth(own), 7.5, 1.2), opacity: 0.5 * arch(own) };
        };
        return {
          ...veil(2 * t, Math.min(1, out(t * 3) * (1 + 0.25 * arch(within(t, 0, 0.7))))),
          ring: ring(0),
          ring2: ring(0.22),
        };
      },
    },
  },
};

export const stage: Record<string, Figure> = {
  'images/skel/skel_player_die': death,
  'images/skel/skel_player_revive': revival,
  'images/skel/skel_pass_bomb': endStone,
  skel_goldlv_rim: goldRim,
  skel_prop_slow: slow,
};
