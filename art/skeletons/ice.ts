/** Animations of the ice boss, a sleepy giant whose fists float beside it, and of the cold air around it. */
import { glows, light, mixed, rising } from './effects';
import { type Figure, many, type Part, type Pose, type Poses } from './figure';
import { arch, at, into, out, smooth, wave, way, within } from './motion';

type Place = readonly [x: number, y: number];
interface Stance {
  /** How far the whole giant is moved up, and to the right. */
  height?: number;
  aside?: number;
  /** Scale of the body: width and height. */
  size?: readonly [number, number];
  left?: Place;
  right?: Place;
  /** Degrees by which the fists are turned inwards. */
  twist?: number;
  eyes?: 'eye' | 'shut' | 'open';
  /** How far the mouth is open; 0: closed. */
  mouth?: number;
  /** Size of the puffed-up cheeks; 0: hidden. */
  cheeks?: number;
  /** How far the brows are raised. */
  brows?: number;
  /** Opacity of the marks that show where the fists will land. */
  threat?: number;
}

/** Where the left fist rests; the right fist is its mirror image. */
const REST: Place = [-150, -60];
/** Where the left fist strikes the ground. */
const STRIKE: Place = [-154, -56];
const ICICLES = 9;
const between = (t: number, from: Place, to: Place): Place => [way(t, from[0], to[0]), way(t, from[1], to[1])];
const opposite = ([x, y]: Place): Place => [-x, y];

const crown = (i: number, extra = 0): Pose => {
  const angle = (i - (ICICLES - 1) / 2) * 17;
  const size = [0.62, 0.82, 0.74, 1, 1.16, 1, 0.74, 0.82, 0.62][i]! + extra;
  return { ...at(92 + 42 * size, angle), turn: angle, scale: size };
};

function poses(stance: Stance): Poses {
  const { height = 0, aside = 0, size = [1, 1], left = REST, right = opposite(left) } = stance;
  const { twist = 0, eyes = 'eye', mouth = 0, cheeks = 0, brows = 0, threat = 0 } = stance;
  const sides = (name: string, x: number, y: number, pose: Pose = {}, flip = false): Poses => ({
    [`left${name}`]: { x: -x, y, ...pose, ...(flip && { scale: [-1, 1] as const }) },
    [`right${name}`]: { x, y, ...pose },
  });
  return {
    giant: { x: aside, y: height },
    body: { scale: size },
    ...many(ICICLES, 'icicle', (i) => crown(i)),
    beard: { y: -77 - 8 * mouth },
    ...(cheeks > 0 && sides('Cheek', 58, -58, { scale: cheeks })),
    mouth: mouth > 0.05 ? { y: -64, scale: [0.6 + 0.4 * mouth, mouth], frame: 'mouth' } : { y: -64, frame: 'lips' },
    ...sides('Eye', 40, -17, { frame: eyes }),
    ...sides('Brow', 42, 9 + 7 * brows, {}, true),
    ...(threat > 0 && sides('Target', -STRIKE[0], STRIKE[1], { opacity: threat })),
    tou: { y: 60 },
    zuoquan2: { x: left[0], y: left[1], turn: twist },
    zuoquan: { x: right[0], y: right[1], turn: -twist },
  };
}

const onBody = (frame: string): Part => ({ frame, on: 'body' });
const colored = new Set(['body', 'icicle', 'leftFist', 'rightFist', 'eye', 'cheek', 'lump']);
const skin = (number: number) => (frame: string) => (colored.has(frame) ? `${frame}_${number}` : frame);

export const ice: Figure = {
  atlas: 'skel/package_ice',
  parts: {
    giant: {},
    leftTarget: { frame: 'target', on: 'giant' },
    rightTarget: { frame: 'target', on: 'giant' },
    ...many(ICICLES, 'icicle', () => onBody('icicle')),
    body: { frame: 'body', on: 'giant' },
    pale: onBody('pale'),
    beard: onBody('beard'),
    leftCheek: onBody('cheek'),
    rightCheek: onBody('cheek'),
    mouth: onBody('lips'),
    leftEye: onBody('eye'),
    rightEye: onBody('eye'),
    leftBrow: onBody('brow'),
    rightBrow: onBody('brow'),
    ...many(7, 'lump', () => ({ frame: 'lump', on: 'giant' })),
    tou: { on: 'body' },
    zuoquan2: { frame: 'leftFist', on: 'giant' },
    zuoquan: { frame: 'rightFist', on: 'giant' },
  },
  skins: { 1: skin(1), 2: skin(2), 3: skin(3), 4: skin(4) },
  animations: {
    // The giant lands fists first, looks around and yawns.
    in_1: {
      seconds: 2.4,
      events: { baolie: 0.4 },
      poses: (t) => {
        const seconds = 2.4 * t;
        const fall = into(within(seconds, 0, 0.36));
        const hit = arch(within(seconds, 0.36, 0.75));
        const down = smooth(within(seconds, 0.55, 0.95));
        const yawn = arch(within(seconds, 1.05, 2.05));
        const left = between(down, between(fall, [-95, -40], [-140, -105]), REST);
        return poses({
          height: way(fall, 950, 0),
          size: [1 + 0.16 * hit - 0.04 * yawn, 1 - 0.2 * hit + 0.07 * yawn],
          left: between(yawn, left, [-178, 20]),
          // The right fist pats the yawning mouth.
          right: between(yawn, opposite(left), [72, -58 + 6 * wave(3 * t)]),
          eyes: seconds < 0.36 || yawn > 0.15 ? 'shut' : seconds < 0.95 ? 'open' : 'eye',
          mouth: 0.95 * yawn,
          brows: yawn,
        });
      },
    },
    idle_1: {
      seconds: 2,
      poses: (t) =>
        poses({
          height: 3 * wave(t),
          size: [1 - 0.015 * wave(t), 1 + 0.02 * wave(t)],
          left: [REST[0] + 3 * wave(t, 0.2), REST[1] + 7 * wave(t, 0.3)],
          right: [-REST[0] + 3 * wave(t, 0.6), REST[1] + 7 * wave(t, 0.55)],
          eyes: t > 0.78 && t < 0.9 ? 'shut' : 'eye',
        }),
    },
    // Both fists rise, so slowly that the player can get away, stay up for a moment, and slam down.
    shake_1: {
      seconds: 1.6,
      events: { liewen: 1 },
      poses: (t) => {
        const seconds = 1.6 * t;
        const up = within(seconds, 0, 0.7);
        const slam = into(within(seconds, 0.86, 1));
        const back = smooth(within(seconds, 1.25, 1.6));
        const hit = arch(within(seconds, 1, 1.3));
        const tremble = seconds > 0.7 && seconds < 0.86 ? 3 * wave(seconds * 11) : 0;
        const raised = between(up, REST, [-104 + tremble, 70]);
        return poses({
          height: 8 * up * (1 - slam),
          size: [1 + 0.1 * hit - 0.03 * up * (1 - slam), 1 - 0.12 * hit + 0.05 * up * (1 - slam)],
          left: between(back, between(slam, raised, STRIKE), REST),
          twist: 24 * up * (1 - slam),
          eyes: seconds > 0.3 && seconds < 1.3 ? 'open' : 'eye',
          mouth: 0.45 * within(seconds, 0.3, 0.5) * (1 - within(seconds, 1.2, 1.4)),
          brows: -0.8 * up * (1 - back),
          threat: within(seconds, 0.1, 0.4) * (1 - within(seconds, 1, 1.1)),
        });
      },
    },
    // The giant breathes in until its cheeks are round, then roars.
    bellow_1: {
      seconds: 1.7,
      events: { hanqi: 0.7 },
      poses: (t) => {
        const seconds = 1.7 * t;
        const full = smooth(within(seconds, 0, 0.55)) * (1 - out(within(seconds, 0.66, 0.78)));
        const roar = within(seconds, 0.66, 0.76) * (1 - smooth(within(seconds, 1.3, 1.6)));
        return poses({
          aside: 3 * roar * wave(seconds * 9),
          height: 6 * full,
          size: [1 + 0.1 * full + 0.03 * roar, 1 + 0.1 * full - 0.02 * roar],
          left: [REST[0] - 26 * full - 20 * roar, REST[1] + 14 * full - 14 * roar],
          eyes: seconds < 0.62 ? 'shut' : roar > 0.2 ? 'open' : 'eye',
          mouth: 1.15 * roar,
          cheeks: full > 0.1 ? 0.55 + 0.55 * full : 0,
          brows: full - roar,
        });
      },
    },
    // The giant turns stiff and pale, its fists drop one after the other, then it falls to pieces, from the crown down.
    die_1: {
      seconds: 1.8,
      events: { suikuai: 0.5 },
      poses: (t) => {
        const seconds = 1.8 * t;
        const stiff = within(seconds, 0, 0.15);
        const whole = seconds < 1.35;
        const shiver = whole ? 2.5 * wave(seconds * 12) : 0;
        const drop = (from: number): Pose => {
          const own = within(seconds, from, from + 0.5);
          return { y: REST[1] - 120 * into(own), opacity: 1 - within(own, 0.6, 1) };
        };
        const standing = poses({ aside: shiver, eyes: 'open', mouth: 0.3, brows: 1 });
        const falls = (i: number): Pose => {
          const own = within(seconds, 0.85 + 0.05 * ((i * 4) % ICICLES), 1.4 + 0.05 * ((i * 4) % ICICLES));
          const { x = 0, y = 0, turn = 0, scale = 1 } = crown(i);
          return {
            x: x * (1 + 0.5 * own),
            y: y - 190 * into(own),
            turn: turn * (1 + 3 * own),
            scale,
            opacity: 1 - within(own, 0.7, 1),
          };
        };
        const lump = (i: number): Pose => {
          const own = within(seconds, 1.35, 1.8);
          const { x, y } = at(i === 6 ? 0 : 62, 60 * i + 20);
          return {
            x: x * (1 + 1.1 * out(own)),
            y: y + 40 * arch(own) - 110 * into(own),
            turn: 60 * i + 130 * own,
            scale: (1.2 + 0.5 * mixed(i, 5)) * (1 - 0.5 * own),
          };
        };
        const face = Object.fromEntries(
          Object.entries(standing).filter(([name]) => whole || name === 'giant' || name === 'tou'),
        );
        return {
          ...face,
          ...(whole && { body: {}, pale: { opacity: 0.55 * stiff } }),
          ...many(ICICLES, 'icicle', (i) => (whole ? falls(i) : null)),
          ...many(7, 'lump', (i) => (whole ? null : lump(i))),
          zuoquan2: { x: REST[0] - 10 * within(seconds, 0.5, 1), turn: -50 * within(seconds, 0.5, 1), ...drop(0.5) },
          zuoquan: {
            x: -REST[0] + 10 * within(seconds, 0.62, 1.1),
            turn: 50 * within(seconds, 0.62, 1.1),
            ...drop(0.62),
          },
        };
      },
    },
  },
};

/** Cold air around the giant; in the animation `show` it rolls over the whole field. */
export const iceAir: Figure = {
  atlas: light,
  parts: {
    ring: glows('ring', '#bfeaff'),
    ...many(14, 'cloud', () => ({ frame: 'puff', color: '#bfe6ff' })),
    ...many(10, 'flake', () => ({ frame: 'spark', color: '#eaf8ff' })),
  },
  animations: {
    idle: {
      seconds: 3,
      poses: (t) => ({
        ...many(6, 'cloud', (i) => {
          const { x, y } = at(165, 60 * i + 20 * wave(t, i / 6));
          return { x, y: -95 + 0.12 * y, scale: [1.5, 0.6], opacity: 0.22 + 0.08 * wave(t, i / 3) };
        }),
        ...many(5, 'flake', (i) => rising(t, i, 330 * mixed(i) - 165, -90, 120, 0.6)),
      }),
    },
    show: {
      seconds: 1.3,
      poses: (t) => ({
        ring: { scale: way(out(t), 0.5, 5), opacity: 0.7 * (1 - within(t, 0.3, 0.9)) },
        ...many(14, 'cloud', (i) => {
          const own = within(t, 0.02 * (i % 4), 0.9);
          return {
            ...at(way(out(own), 90, 480 + 120 * mixed(i)), (360 * (i + 0.5 * mixed(i, 1))) / 14),
            turn: 90 * own,
            scale: 1 + 2.6 * out(own),
            opacity: 0.38 * (1 - within(own, 0.45, 1)),
          };
        }),
        ...many(10, 'flake', (i) => ({
          ...at(way(out(t), 100, 300 + 260 * mixed(i, 2)), 36 * i + 14),
          turn: 300 * t,
          scale: 1.3 * (1 - 0.5 * t),
          opacity: 1 - within(t, 0.6, 1),
        })),
      }),
    },
  },
};
