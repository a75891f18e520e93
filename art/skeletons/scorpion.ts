/** Animations of the scorpion boss: rolling plates, six legs, two claws, and a tail with a lantern over its back. */
import * as ending from './ending';
import { type Figure, many, type Part, type Pose, type Poses } from './figure';
import { arch, at, into, out, smooth, spring, wave, way, within } from './motion';

/** Position and width factor of the plates on the scorpion's back, from tail to head. */
const plates: readonly (readonly [y: number, size: number])[] = [
  [70, 0.66],
  [50, 0.84],
  [27, 0.96],
  [3, 1],
  [-21, 0.97],
  [-45, 0.86],
];
const HEAD = -66;
const LINKS = 8;
const RING = 42;

interface Stance {
  /** How far the claws are moved outwards and ahead, and the degrees by which they are open. */
  wide: number;
  ahead: number;
  open: number;
  /** Scale of the body; below 1, the scorpion ducks. */
  size: number;
  /** How far the tail has whipped towards the head. */
  whip: number;
  /** Time of the legs' swing (1 is one period), and how far the legs are folded, from 0 to 1. */
  step: number;
  folded: number;
  /** Time of the wave that runs through the plates; 1 is one period. */
  roll: number;
  alarm: boolean;
  blink: number;
}
const rest: Stance = {
  wide: 0,
  ahead: 0,
  open: 12,
  size: 1,
  whip: 0,
  step: 0,
  folded: 0,
  roll: 0,
  alarm: false,
  blink: 1,
};

function poses(stance: Partial<Stance>, whole: Pose = {}): Poses {
  const { wide, ahead, open, size, whip, step, folded, roll, alarm, blink } = { ...rest, ...stance };
  const sides = (name: string, pose: (mirror: 1 | -1) => Pose): Poses => ({ [name]: pose(1), [`${name}2`]: pose(-1) });
  return {
    scorpion: whole,
    ...many(6, 'leg', (i): Pose => {
      const mirror = i < 3 ? 1 : -1;
      const row = (i % 3) - 1;
      const swing = 13 * wave(step, (i % 2) / 2 + (mirror > 0 ? 0 : 0.5));
      const turn = 24 * row + swing + folded * (70 - 24 * row);
      return { x: -mirror * way(folded, 92, 74), y: 4 - 42 * row, turn: -mirror * turn, scale: [-mirror, 1] };
    }),
    // The deadly circle of each claw lies 50 below this bone.
    ...sides('dabi', (mirror) => ({
      x: -mirror * (76 + wide),
      y: -38 - ahead,
      turn: mirror * open * 0.4,
      scale: [mirror, 1],
    })),
    ...sides('thumb', () => ({ x: 16, y: -56, turn: -open })),
    body: { scale: size },
    ...many(plates.length, 'plate', (i): Pose => {
      const [y, scale] = plates[i]!;
      return { x: 3 * wave(roll, i / 6), y: y + 2 * wave(2 * roll, i / 6), scale: [scale, 0.9] };
    }),
    head: { x: 3 * wave(roll, 1), y: HEAD - 3 * wave(2 * roll, 1) },
    ...sides('eye', (mirror) => ({ x: -mirror * 27, y: -10, scale: [mirror, blink] })),
    ...sides('brow', (mirror) => ({
      x: -mirror * 29,
      y: 9 - 12 * (1 - blink),
      turn: mirror * 16,
      scale: [mirror, 1],
    })),
    tail: { x: 4 * wave(roll, 0.3), y: 150 - 95 * whip, scale: 1 + 0.16 * arch(whip), turn: 5 * wave(roll, 0.1) },
    ...many(LINKS, 'link', (i): Pose => at(RING, 180 + (360 / LINKS) * i)),
    lantern: { ...(alarm && { frame: 'alarm' }) },
  };
}

const limb = (frame: string): Part => ({ frame, on: 'scorpion' });
const colored = new Set(['plate', 'smallPlate', 'claw', 'thumb', 'leg', 'link']);
const skins = Object.fromEntries(
  [1, 2, 3, 4].map((number) => [number, (frame: string) => (colored.has(frame) ? `${frame}_${number}` : frame)]),
);

export const scorpion: Figure = {
  atlas: 'skel/package_scorpion',
  parts: {
    scorpion: {},
    ...ending.under('scorpion'),
    ...many(6, 'leg', () => limb('leg')),
    // The thumbs lie behind the palms.
    thumb: { frame: 'thumb', on: 'dabi', y: -22 },
    thumb2: { frame: 'thumb', on: 'dabi2', y: -22 },
    dabi: { frame: 'claw', on: 'scorpion', y: -50 },
    dabi2: { frame: 'claw', on: 'scorpion', y: -50 },
    body: { on: 'scorpion' },
    ...many(plates.length, 'plate', () => ({ frame: 'plate', on: 'body' })),
    head: { frame: 'smallPlate', on: 'body' },
    ...Object.fromEntries(
      ['eye', 'eye2', 'brow', 'brow2'].map((name) => [name, { frame: name.replace('2', ''), on: 'head' }]),
    ),
    tail: { on: 'scorpion' },
    ...many(LINKS, 'link', () => ({ frame: 'link', on: 'tail' })),
    lantern: { frame: 'lantern', on: 'tail' },
    ...ending.over('body'),
  },
  skins,
  animations: {
    // The scorpion drives in like a toy car: everything is drawn in and shakes a little.
    in: {
      seconds: 0.6,
      poses: (t) =>
        poses({ ahead: -10, open: 2, step: 2 * t, folded: 0.5, roll: t }, { x: 2 * wave(3 * t), turn: wave(2 * t) }),
    },
    change: {
      seconds: 0.8,
      poses: (t) => {
        const up = spring(within(t, 0.1, 0.5));
        const snap = arch(within(t, 0.5, 0.68)) + arch(within(t, 0.72, 0.9));
        return poses({
          ahead: way(up, -10, 0),
          wide: 10 * arch(within(t, 0.1, 0.9)),
          open: way(up, 2, 12) + 26 * snap,
          folded: way(up, 0.5, 0),
          size: 1 + 0.08 * arch(within(t, 0.1, 0.5)),
          whip: 0.12 * snap,
        });
      },
    },
    idle: {
      seconds: 0.9,
      poses: (t) =>
        poses({
          step: 2 * t,
          roll: t,
          open: 12 + 9 * wave(t),
          ahead: 4 * wave(2 * t),
          blink: 1 - 0.9 * arch(within(t, 0.8, 0.97)),
        }),
    },
    // The tail throws missiles; then the scorpion leans back and scrapes the ground. When this is over, it runs.
    missile: {
      seconds: 1.46,
      poses: (t) => {
        const time = 1.46 * t;
        const back = -0.18 * arch(within(time, 0, 0.27));
        const whip = back + out(within(time, 0.2, 0.34)) - smooth(within(time, 0.5, 0.9));
        const leans = smooth(within(time, 0.85, 1.05));
        const scrapes = within(time, 0.95, 1.46);
        return poses(
          {
            whip,
            alarm: (time > 0.27 && time < 0.54) || leans > 0.5,
            size: 1 - 0.06 * arch(within(time, 0.18, 0.54)) - 0.08 * leans,
            wide: 8 * arch(within(time, 0, 0.9)) + 20 * leans,
            ahead: -18 * leans,
            open: way(leans, 12, 40),
            step: 3 * scrapes,
          },
          { y: 16 * leans + 5 * wave(3 * scrapes), turn: 3 * wave(3 * scrapes) },
        );
      },
    },
    // The scorpion ducks, spreads its claws and stays in this pose.
    charge: {
      seconds: 0.4,
      poses: (t) => {
        const far = spring(t);
        return poses({ wide: 26 * far, ahead: -14 * far, open: way(far, 12, 44), size: 1 - 0.08 * far, alarm: true });
      },
    },
    // The claws close and form a wedge.
    spurt: {
      seconds: 0.2,
      poses: (t) => {
        const far = out(t);
        return poses({
          wide: way(far, 26, -24),
          ahead: way(far, -14, 42),
          open: way(far, 44, -4),
          folded: far,
          size: way(far, 0.92, 1),
          alarm: true,
        });
      },
    },
    // A little longer than the game waits until the scorpion bursts.
    die: {
      seconds: 2.2,
      poses: (t) => {
        const fold = ending.drawnIn(t, 0, 2);
        const flicker = Math.floor(t * 24) % 3 === 0 && t < 0.6;
        const shape = poses(
          {
            folded: fold,
            wide: -10 * fold,
            ahead: -16 * fold,
            open: way(fold, 40, -4),
            size: ending.swollen(t),
            whip: 0.25 * into(within(t, 0.1, 0.7)),
            alarm: !flicker,
            blink: way(within(t, 0.05, 0.15), 1.15, 0.35),
          },
          ending.trembling(t),
        );
        return { ...fallingApart(shape, t), ...ending.lights(t, 100) };
      },
    },
  },
};

/** Returns the poses with legs, claws and tail flying off the body. */
function fallingApart(shape: Poses, t: number): Poses {
  const leave = ([name, pose]: [string, Pose], i: number): [string, Pose] => {
    if (!/^(leg|dabi|tail)/.test(name)) return [name, pose];
    const own = ending.flown(t, i);
    const { x = 0, y = 0, turn = 0 } = pose;
    const far = 1 + (1.4 + 0.1 * (i % 4)) * own;
    return [name, { ...pose, x: x * far, y: y * far, turn: turn + (i % 2 ? 200 : -160) * own }];
  };
  return Object.fromEntries(Object.entries(shape).map(leave));
}

/** The pulsing light on the ground below the scorpion. */
export const scorpionShine: Figure = {
  atlas: 'skel/package_scorpion',
  parts: { light: { frame: 'glow', additive: true } },
  skins: Object.fromEntries([1, 2, 3, 4].map((number) => [number, (frame: string) => `${frame}_${number}`])),
  animations: {
    idle: { seconds: 1.6, poses: (t) => ({ light: { scale: 3 + 0.3 * wave(t), opacity: 0.4 + 0.12 * wave(t) } }) },
  },
};
