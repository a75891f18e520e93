/** Animations of the scorpion boss: the plates on its back, six legs, two claws, and a tail with a sting. */
import * as ending from './ending';
import { type Figure, numbered, type Part, type Pose, type Poses } from './figure';
import { easeIn, easeInOut, easeOut, easeWithOvershoot, lerp, polarPoint, progress, upAndDown, wave } from './motion';

/** Position and width factor of the plates on the scorpion's back, from tail to head. */
const plates: readonly (readonly [y: number, size: number])[] = [
  [70, 0.66],
  [50, 0.84],
  [27, 0.96],
  [3, 1],
  [-21, 0.97],
  [-45, 0.86],
];
const BODY_RADIUS = 100;
const HEAD_Y = -66;
const TAIL_LINKS = 6;
const TAIL_RADIUS = 39;

interface Stance {
  /** How far the claws are moved outwards, and how far ahead. */
  outwards: number;
  ahead: number;
  /** Degrees by which the claws are open. */
  open: number;
  /** Scale of the body; below 1, the scorpion ducks. */
  size: number;
  /** How far the tail has whipped towards the head. */
  whip: number;
  /** Time of the legs' swing; 1 is one period. */
  step: number;
  /** How far the legs are folded; 1 is completely. */
  folded: number;
  /** Time of the wave that runs through the plates; 1 is one period. */
  roll: number;
  alarm: boolean;
  eyesOpen: number;
}
const restingStance: Stance = {
  outwards: 0,
  ahead: 0,
  open: 12,
  size: 1,
  whip: 0,
  step: 0,
  folded: 0,
  roll: 0,
  alarm: false,
  eyesOpen: 1,
};

/** The tail is rolled up: its links lie in a ring, which begins at the body. When the tail whips, its end flies ahead. */
function tailPose(link: number, whip: number): Pose {
  const share = link / TAIL_LINKS;
  const angle = 180 - 240 * share;
  const { x, y } = polarPoint(TAIL_RADIUS, angle);
  return { x: x * (1 - 0.6 * whip * share), y: y - 95 * whip * share, turn: angle - 90, scale: lerp(1.1, 0.9, share) };
}

function scorpionPoses(stance: Partial<Stance>, whole: Pose = {}): Poses {
  const { outwards, ahead, open, size, whip, step, folded, roll, alarm, eyesOpen } = { ...restingStance, ...stance };
  const onBothSides = (name: string, pose: (mirror: 1 | -1) => Pose): Poses => ({
    [name]: pose(1),
    [`${name}2`]: pose(-1),
  });

  return {
    scorpion: whole,
    ...numbered(6, 'leg', (i): Pose => {
      const mirror = i < 3 ? 1 : -1;
      const row = (i % 3) - 1;
      const swing = 13 * wave(step, (i % 2) / 2 + (mirror > 0 ? 0 : 0.5));
      const turn = 24 * row + swing + folded * (70 - 24 * row);
      return { x: -mirror * lerp(92, 74, folded), y: 4 - 42 * row, turn: -mirror * turn, scale: [-mirror, 1] };
    }),
    // The game finds the claws by the names `dabi` and `dabi2`; the deadly circle of each lies 50 below its bone.
    ...onBothSides('dabi', (mirror) => ({
      x: -mirror * (76 + outwards),
      y: -38 - ahead,
      turn: mirror * open * 0.4,
      scale: [mirror, 1],
    })),
    ...onBothSides('thumb', () => ({ x: 22, y: -42, turn: -open })),
    body: { scale: size },
    ...numbered(plates.length, 'plate', (i): Pose => {
      const [y, scale] = plates[i]!;
      return { x: 3 * wave(roll, i / 6), y: y + 2 * wave(2 * roll, i / 6), scale: [scale, 0.9] };
    }),
    head: { x: 3 * wave(roll, 1), y: HEAD_Y - 3 * wave(2 * roll, 1) },
    ...onBothSides('eye', (mirror) => ({ x: -mirror * 27, y: -10, scale: [mirror, eyesOpen] })),
    ...onBothSides('brow', (mirror) => ({
      x: -mirror * 29,
      y: 9 - 12 * (1 - eyesOpen),
      turn: mirror * 16,
      scale: [mirror, 1],
    })),
    tail: { x: 4 * wave(roll, 0.3), y: 150, turn: 5 * wave(roll, 0.1) },
    ...numbered(TAIL_LINKS, 'link', (i) => tailPose(i, whip)),
    sting: { ...tailPose(TAIL_LINKS, whip), ...(alarm && { frame: 'alarm' }) },
  };
}

const scorpionPart = (frame: string): Part => ({ frame, parent: 'scorpion' });
const coloredFrames = new Set(['plate', 'smallPlate', 'claw', 'thumb', 'leg', 'link']);
const skins = Object.fromEntries(
  [1, 2, 3, 4].map((number) => [number, (frame: string) => (coloredFrames.has(frame) ? `${frame}_${number}` : frame)]),
);

export const scorpion: Figure = {
  atlas: 'skel/package_scorpion',
  parts: {
    scorpion: {},
    ...ending.lightPartsBehind('scorpion'),
    ...numbered(6, 'leg', () => scorpionPart('leg')),
    // The thumbs come first, because they lie behind the palms.
    thumb: { frame: 'thumb', parent: 'dabi' },
    thumb2: { frame: 'thumb', parent: 'dabi2' },
    dabi: { frame: 'claw', parent: 'scorpion', y: -50 },
    dabi2: { frame: 'claw', parent: 'scorpion', y: -50 },
    body: { parent: 'scorpion' },
    ...numbered(plates.length, 'plate', () => ({ frame: 'plate', parent: 'body' })),
    head: { frame: 'smallPlate', parent: 'body' },
    ...Object.fromEntries(
      ['eye', 'eye2', 'brow', 'brow2'].map((name) => [name, { frame: name.replace('2', ''), parent: 'head' }]),
    ),
    tail: { parent: 'scorpion' },
    ...numbered(TAIL_LINKS, 'link', () => ({ frame: 'link', parent: 'tail' })),
    sting: { frame: 'sting', parent: 'tail' },
    ...ending.lightPartsInFront('body'),
  },
  skins,
  animations: {
    // The scorpion drives in like a toy car: its legs and claws are pulled in, and it shakes a little.
    in: {
      seconds: 0.6,
      poses: (t) =>
        scorpionPoses(
          { ahead: -10, open: 2, step: 2 * t, folded: 0.5, roll: t },
          { x: 2 * wave(3 * t), turn: wave(2 * t) },
        ),
    },
    change: {
      seconds: 0.8,
      poses: (t) => {
        const up = easeWithOvershoot(progress(t, 0.1, 0.5));
        const snap = upAndDown(progress(t, 0.5, 0.68)) + upAndDown(progress(t, 0.72, 0.9));

        return scorpionPoses({
          ahead: lerp(-10, 0, up),
          outwards: 10 * upAndDown(progress(t, 0.1, 0.9)),
          open: lerp(2, 12, up) + 26 * snap,
          folded: lerp(0.5, 0, up),
          size: 1 + 0.08 * upAndDown(progress(t, 0.1, 0.5)),
          whip: 0.12 * snap,
        });
      },
    },
    idle: {
      seconds: 0.9,
      poses: (t) =>
        scorpionPoses({
          step: 2 * t,
          roll: t,
          open: 12 + 9 * wave(t),
          ahead: 4 * wave(2 * t),
          eyesOpen: 1 - 0.9 * upAndDown(progress(t, 0.8, 0.97)),
        }),
    },
    // The tail whips, as if it threw missiles; then the scorpion leans back and scrapes the ground.
    missile: {
      seconds: 1.46,
      poses: (t) => {
        const time = 1.46 * t;
        const back = -0.18 * upAndDown(progress(time, 0, 0.27));
        const whip = back + easeOut(progress(time, 0.2, 0.34)) - easeInOut(progress(time, 0.5, 0.9));
        const leans = easeInOut(progress(time, 0.85, 1.05));
        const scrapes = progress(time, 0.95, 1.46);

        return scorpionPoses(
          {
            whip,
            alarm: (time > 0.27 && time < 0.54) || leans > 0.5,
            size: 1 - 0.06 * upAndDown(progress(time, 0.18, 0.54)) - 0.08 * leans,
            outwards: 8 * upAndDown(progress(time, 0, 0.9)) + 20 * leans,
            ahead: -18 * leans,
            open: lerp(12, 40, leans),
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
        const crouch = easeWithOvershoot(t);
        return scorpionPoses({
          outwards: 26 * crouch,
          ahead: -14 * crouch,
          open: lerp(12, 44, crouch),
          size: 1 - 0.08 * crouch,
          alarm: true,
        });
      },
    },
    // The claws close and form a wedge.
    spurt: {
      seconds: 0.2,
      poses: (t) => {
        const closing = easeOut(t);
        return scorpionPoses({
          outwards: lerp(26, -24, closing),
          ahead: lerp(-14, 42, closing),
          open: lerp(44, -4, closing),
          folded: closing,
          size: lerp(0.92, 1, closing),
          alarm: true,
        });
      },
    },
    // The scorpion bursts shortly before the end of this animation, which would start again otherwise.
    die: {
      seconds: 2.2,
      poses: (t) => {
        const fold = ending.limbPullProgress(t, 0, 2);
        const flicker = Math.floor(t * 24) % 3 === 0 && t < 0.6;
        const shape = scorpionPoses(
          {
            folded: fold,
            outwards: -10 * fold,
            ahead: -16 * fold,
            open: lerp(40, -4, fold),
            size: ending.dyingBodyScale(t),
            whip: 0.25 * easeIn(progress(t, 0.1, 0.7)),
            alarm: !flicker,
            eyesOpen: lerp(1.15, 0.35, progress(t, 0.05, 0.15)),
          },
          ending.tremblingPose(t),
        );

        return { ...fallApart(shape, t), ...ending.lightPoses(t, BODY_RADIUS) };
      },
    },
  },
};

/** Where the loose parts of a dying scorpion fly to. The claws take their thumbs with them, and the tail its sting. */
const wayOfLooseParts: Readonly<Record<string, { x: number; y: number }>> = {
  dabi: { x: -190, y: -50 },
  dabi2: { x: 190, y: -50 },
  tail: { x: 20, y: 200 },
};
/** The legs slip under the body; claws and tail fly off. */
function fallApart(shape: Poses, t: number): Poses {
  const slip = ending.slipProgress(t);
  const looseParts = Object.keys(wayOfLooseParts);
  const moveOff = ([name, pose]: [string, Pose]): [string, Pose] => {
    const way = wayOfLooseParts[name];
    if (way) return [name, ending.loosePose(pose, way, t, looseParts.indexOf(name))];
    const { x = 0, y = 0 } = pose;
    if (name.startsWith('leg')) return [name, { ...pose, x: x * (1 - 0.8 * slip), y: y * (1 - slip) + 20 * slip }];
    return [name, pose];
  };
  return Object.fromEntries(Object.entries(shape).map(moveOff));
}

/** The pulsing light on the ground below the scorpion. The bird boss has it, too. */
export const scorpionShine: Figure = {
  atlas: 'skel/package_scorpion',
  parts: { light: { frame: 'glow', additive: true } },
  skins: Object.fromEntries([1, 2, 3, 4].map((number) => [number, (frame: string) => `${frame}_${number}`])),
  animations: {
    idle: { seconds: 1.6, poses: (t) => ({ light: { scale: 3 + 0.3 * wave(t), opacity: 0.4 + 0.12 * wave(t) } }) },
  },
};
