/** Animations of the octopus boss: its head, long arms that slam, shoot and spit, and short arms that only sway. */
import { type Bend, bendChain, chainParts } from './chain';
import { type Figure, numbered, type Part, type Pose, type Poses } from './figure';
import { easeInOut, easeOut, lerp, progress, upAndDown, wave } from './motion';
import { LINK } from './octopusPictures';

const atlas = 'skel/package_octopusArms';
const coloredFrames = new Set(['head', 'lid', 'sleeve', 'link', 'root', 'pad', 'tip', 'petal']);
const skinFrames = (number: number) => (frame: string) => (coloredFrames.has(frame) ? `${frame}_${number}` : frame);
const skins = { 1: skinFrames(1), 2: skinFrames(2), 3: skinFrames(3) };

const LINKS = 8;
/** Approximate length of a long arm. */
const ARM_LENGTH = 440;
const linkLengths = Array.from({ length: LINKS }, (_, i) => LINK.length * LINK.nextScale ** i);
/** The bone that the arm's collider follows: its name in the game, and its usual distance from the root. */
const COLLIDER_BONE = 'ch';
const COLLIDER_DISTANCE = 345;
/** Bulges move up the arm, and vanish at this distance from its root. */
const BULGE_END = 420;

interface ArmStance extends Bend {
  showsSuckers?: boolean;
  /** How far the tip is open, like a flower, from 0 to 1. */
  open?: number;
  /** For each bulge that moves up the arm: its distance from the arm's root. */
  bulges?: readonly number[];
}

function armPoses({ showsSuckers = false, open = 0, bulges = [], ...bend }: ArmStance, count = LINKS): Poses {
  const { size = 1 } = bend;
  const isWholeArm = count === LINKS;
  const { poses, pointAt, end } = bendChain(LINK, count, bend);

  if (showsSuckers) {
    for (let i = 0; i < count; i++) poses[`link${i}`] = { ...poses[`link${i}`], frame: 'pad' };
  }

  // A short arm ends where its links are still wide, so it needs a larger tip.
  const tipSize = size * (1 + 0.25 * open) * (count / LINKS) ** -0.9;

  const bulgePoses = Object.fromEntries(
    bulges.flatMap((distance, i) => {
      // A bulge grows near the root, and shrinks near the tip.
      const swells = Math.min(1, distance / 50, (BULGE_END - distance) / 50);
      const scale = (0.85 + 0.55 * swells) * (1 - distance / 800);
      const link = Math.floor((distance / ARM_LENGTH) * LINKS);
      const pose = { ...pointAt(distance), turn: bend.turn(link), scale };
      return [
        [`bulgeInk${i}`, pose],
        [`bulge${i}`, pose],
      ];
    }),
  );

  return {
    ...poses,
    ...bulgePoses,
    rootInk: { scale: size },
    root: { turn: bend.turn(0), scale: size },
    tip: { ...end, scale: tipSize },
    ...(isWholeArm && { [COLLIDER_BONE]: pointAt(COLLIDER_DISTANCE), hole: {}, surf: {} }),
    ...(open > 0 && {
      ...numbered(5, 'petal', (i) => ({ ...end, turn: end.turn! + (i - 2) * 44 * open, scale: 0.5 + 0.6 * open })),
      glow: { ...end, scale: 0.2 + 0.8 * open, opacity: open },
    }),
  };
}

const armParts = (count: number): Record<string, Part> => ({
  ...numbered(5, 'petal', () => ({ frame: 'petal', y: 26 })),
  ...numbered(2, 'bulgeInk', () => ({ frame: 'rootInk' })),
  ...chainParts(LINK, count, { rootInk: { frame: 'rootInk' }, root: { frame: 'root' }, tip: { frame: 'tip' } }),
  ...numbered(2, 'bulge', () => ({ frame: 'root' })),
  glow: { frame: 'glow' },
  [COLLIDER_BONE]: {},
});

const swayingTurn = (t: number, sway: number) => (i: number) => sway * (i / LINKS) * wave(t, -i / 9);
/** Directions of an arm's links while it shoots: the tip is straight above the root and points 9° to the right. */
const aimedTurn = (() => {
  const sum = (of: (i: number) => number) => linkLengths.reduce((all, length, i) => all + length * of(i), 0);
  const back = sum((i) => i / (LINKS - 1)) / sum((i) => 1 - i / (LINKS - 1));
  return (i: number) => 9 * (-back + (1 + back) * (i / (LINKS - 1)));
})();

const tentacle: Figure = {
  atlas,
  parts: { hole: { frame: 'hole' }, ...armParts(LINKS), surf: { frame: 'surf' } },
  skins,
  animations: {
    idle: { seconds: 2.4, poses: (t) => armPoses({ turn: swayingTurn(t, 13) }) },
    // The arm rears up towards the viewer, which makes it shorter and wider, and slams down flat.
    clap: {
      seconds: 0.95,
      events: { pai: 0.5333, back: 0.7333 },
      poses: (t) => {
        const time = 0.95 * t;
        const rears = easeInOut(progress(time, 0, 0.38));
        const falls = progress(time, 0.44, 0.5333) ** 2;
        const up = rears * (1 - falls);
        const flattened = upAndDown(progress(time, 0.5, 0.8));

        return armPoses({
          turn: (i) => 5 * up * wave(3 * t) * (i / LINKS),
          lengthFactor: 1 - 0.42 * up + 0.03 * flattened,
          size: 1 + 0.2 * up,
          widthFactor: () => 1 + 0.22 * flattened,
          showsSuckers: up > 0.3,
        });
      },
    },
    laser: {
      seconds: 3.3,
      poses: (t) => {
        const time = 3.3 * t;
        const aims = easeInOut(progress(time, 0, 0.25)) * (1 - easeInOut(progress(time, 3.05, 3.3)));
        const swells = 0.1 * upAndDown(progress(time, 0.5, 1.05));
        return armPoses({
          turn: (i) => aims * aimedTurn(i),
          widthFactor: (distance) => 1 + swells * (distance / 200),
          open: easeInOut(progress(time, 0.15, 0.8)) * (1 - progress(time, 3.05, 3.25)),
        });
      },
    },
    // Two bulges climb the arm, as if small enemies were inside, and vanish near its tip after 0.8 and 1.4 seconds.
    spit: {
      seconds: 2.4,
      poses: (t) => {
        const time = 2.4 * t;
        const climbs = [0, 0.6].map((start) => BULGE_END * progress(time, start, start + 0.8));
        const opens = upAndDown(progress(time, 0.7, 0.95)) + upAndDown(progress(time, 1.3, 1.55));
        return armPoses({
          turn: (i) => 10 * (i / LINKS) * easeInOut(progress(time, 0, 0.5)) * (1 - easeInOut(progress(time, 2, 2.4))),
          bulges: climbs,
          open: 0.8 * opens,
        });
      },
    },
    spit2: { seconds: 0.6, poses: (t) => armPoses({ turn: (i) => 14 * (1 - t) * wave(2 * t) * (i / LINKS) }) },
  },
};

/** Number of links in the short arms that hang out from under the sleeves. */
const FRINGE_LINKS = 5;
const hangingPoses = (t: number, sway: number) =>
  armPoses({ turn: (i) => 180 + sway * (i / 2) * wave(t, -i / 7), size: 0.45 }, FRINGE_LINKS);
const fringeArm: Figure = {
  atlas,
  parts: armParts(FRINGE_LINKS),
  skins,
  animations: {
    in: { seconds: 1.8, poses: (t) => hangingPoses(t, 13) },
    idle: { seconds: 0.8, poses: (t) => hangingPoses(2 * t, 9 * (1 - t)) },
  },
};

// --- Head and sleeves

/** Name by which the game finds the bone in the middle of the head. */
const HEAD_BONE = 'shuzi';

interface HeadStance {
  /** Scale of the head; two numbers: width and height. */
  size?: number | readonly [number, number];
  x?: number;
  y?: number;
  turn?: number;
  /** How far the eyelids are lowered, from 0 to 1. Even at 1 the eyes stay a little open. */
  lids?: number;
  mouth?: number;
  /** Distance by which the sleeves, the wide parts beside the head, sink. */
  droop?: number;
  /** Degrees by which the dizzy eyes have turned; if left out, the eyes are not dizzy. */
  spin?: number;
}

function headPoses({ size = 1, x = 0, y = 0, turn = 0, lids = 0.45, mouth = 0.5, droop = 0, spin }: HeadStance): Poses {
  const onBothSides = (name: string, pose: (side: 1 | -1) => Pose): Poses => ({
    [`left${name}`]: pose(-1),
    [`right${name}`]: pose(1),
  });
  const isDizzy = spin !== undefined;

  return {
    ...onBothSides('Sleeve', (side) => ({ x: side * 258, y: 100 - droop, scale: [2 * side, 2] })),
    octopus: { x, y, turn, scale: size },
    head: {},
    ...onBothSides('Eye', (side) => ({
      x: side * 42,
      y: -46,
      ...(isDizzy && { frame: 'dizzy', turn: side * spin }),
    })),
    ...(!isDizzy &&
      onBothSides('Lid', (side) => ({ x: side * 42, y: -46 + lerp(26, 2, lids), scale: [side, 0.7 + 0.75 * lids] }))),
    mouth: { y: -78, scale: mouth },
    cap: { y: 78, x: 8, turn: 6 },
    [HEAD_BONE]: { y: 7 },
  };
}

const headAndSleeves: Figure = {
  atlas,
  parts: {
    leftSleeve: { frame: 'sleeve' },
    rightSleeve: { frame: 'sleeve' },
    octopus: {},
    head: { frame: 'head', parent: 'octopus' },
    leftEye: { frame: 'eye', parent: 'octopus' },
    rightEye: { frame: 'eye', parent: 'octopus' },
    leftLid: { frame: 'lid', parent: 'octopus' },
    rightLid: { frame: 'lid', parent: 'octopus' },
    mouth: { frame: 'mouth', parent: 'octopus' },
    cap: { frame: 'cap', parent: 'octopus' },
    [HEAD_BONE]: { parent: 'octopus' },
  },
  skins,
  animations: {
    in: {
      seconds: 1.5,
      poses: (t) => {
        const wobble = 0.05 * wave(3 * t) * (1 - t);
        return headPoses({ size: [1 + wobble, 1 - wobble], lids: lerp(0.1, 0.45, easeInOut(progress(t, 0.6, 1))) });
      },
    },
    idle: {
      seconds: 2.6,
      poses: (t) =>
        headPoses({
          size: [1 + 0.012 * wave(t), 1 - 0.012 * wave(t)],
          x: 3 * wave(t, 0.2),
          turn: 1.5 * wave(t, 0.3),
          lids: 0.45 + 0.5 * upAndDown(progress(t, 0.7, 0.84)),
          mouth: 0.5 + 0.06 * wave(2 * t),
        }),
    },
    // The octopus breathes in, then blows.
    laser: {
      seconds: 2,
      poses: (t) => {
        const breath = easeInOut(progress(t, 0, 0.42)) * (1 - easeOut(progress(t, 0.46, 0.56)));
        const blows = progress(t, 0.46, 0.56) * (1 - progress(t, 0.93, 1));
        return headPoses({
          size: [1 + 0.12 * breath - 0.03 * blows, 1 + 0.06 * breath + 0.03 * blows],
          turn: blows * lerp(-7, 7, progress(t, 0.5, 1)),
          x: 2.5 * blows * wave(16 * t),
          lids: Math.min(1, 0.45 + progress(t, 0, 0.1) * 0.55),
          mouth: 0.5 - 0.25 * breath + 0.7 * blows,
        });
      },
    },
    // The eyes spin, the sleeves sink, and the head shrinks like an emptying balloon.
    die: {
      seconds: 2.8,
      poses: (t) => {
        const time = 2.8 * t;
        const empties = easeInOut(progress(time, 0.5, 2));
        const shakes = 1 - progress(time, 0, 0.7);

        return headPoses({
          size: [1 - 0.3 * empties + 0.08 * shakes * wave(12 * t), 1 - 0.48 * empties - 0.08 * shakes * wave(12 * t)],
          x: 12 * empties * wave(5 * t),
          y: -26 * empties,
          turn: 14 * empties * wave(4 * t),
          mouth: 0.9 - 0.4 * empties,
          droop: 34 * easeOut(progress(time, 0, 0.6)) + 4 * wave(6 * t),
          spin: 1100 * t,
        });
      },
    },
  },
};

export const octopus: Readonly<Record<string, Figure>> = {
  skel_boss_octopus: headAndSleeves,
  skel_boss_octopus_tentacle: tentacle,
  skel_boss_octopus_body: fringeArm,
};
