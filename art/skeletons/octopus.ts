/** Animations of the octopus boss: a head whose eyes show which attack comes next, and arms that wave, slam and spit. */
import { type Bend, chain, links } from './chain';
import { type Figure, many, type Part, type Pose, type Poses } from './figure';
import { arch, out, smooth, wave, way, within } from './motion';
import { LINK } from './octopusPictures';

const atlas = 'skel/package_octopusArms';
const colored = new Set(['head', 'lid', 'sleeve', 'link', 'root', 'pad', 'tip', 'petal']);
const skin = (number: number) => (frame: string) => (colored.has(frame) ? `${frame}_${number}` : frame);
const skins = { 1: skin(1), 2: skin(2), 3: skin(3) };

// --- Arms

/** Number of links in an arm; with its tip, the arm is 440 long. */
const LINKS = 8;
const lengths = Array.from({ length: LINKS }, (_, i) => LINK.long * LINK.next ** i);
/** Distance from the root of the bone that the arm's collider follows. */
const BEND = 345;
/** Distance from the root at which a climbing bulge vanishes. */
const TOP = 420;

interface Stance extends Bend {
  /** Whether the arm shows its suckers. */
  under?: boolean;
  /** How far the tip is open, like a flower, from 0 to 1. */
  open?: number;
  /** Distances from the root of the bulges that climb through the arm. */
  bulges?: readonly number[];
}

function arm({ under = false, open = 0, bulges = [], ...bend }: Stance, count = LINKS): Poses {
  const { size = 1 } = bend;
  const { poses, at, end } = chain(LINK, count, bend);
  if (under) for (let i = 0; i < count; i++) poses[`link${i}`] = { ...poses[`link${i}`], frame: 'pad' };
  const swollen = Object.fromEntries(
    bulges.flatMap((far, i) => {
      // A bulge grows near the root, and shrinks near the tip.
      const swells = Math.min(1, far / 50, (TOP - far) / 50);
      const scale = (0.85 + 0.55 * swells) * (1 - far / 800);
      const pose = { ...at(far), turn: bend.turn(Math.floor((far / 440) * LINKS)), scale };
      return [
        [`bulgeInk${i}`, pose],
        [`bulge${i}`, pose],
      ];
    }),
  );
  return {
    ...poses,
    ...swollen,
    rootInk: { scale: size },
    root: { turn: bend.turn(0), scale: size },
    tip: { ...end, scale: size * (1 + 0.25 * open) * (count / LINKS) ** -0.9 },
    ...(count === LINKS && { ch: at(BEND), hole: {}, surf: {} }),
    ...(open > 0 && {
      ...many(5, 'petal', (i) => ({ ...end, turn: end.turn! + (i - 2) * 44 * open, scale: 0.5 + 0.6 * open })),
      glow: { ...end, scale: 0.2 + 0.8 * open, opacity: open },
    }),
  };
}

const parts = (count: number): Record<string, Part> => ({
  ...many(5, 'petal', () => ({ frame: 'petal', y: 26 })),
  ...many(2, 'bulgeInk', () => ({ frame: 'rootInk' })),
  ...links(LINK, count, { rootInk: { frame: 'rootInk' }, root: { frame: 'root' }, tip: { frame: 'tip' } }),
  ...many(2, 'bulge', () => ({ frame: 'root' })),
  glow: { frame: 'glow' },
  ch: {},
});

const sway = (t: number, size: number) => (i: number) => size * (i / LINKS) * wave(t, -i / 9);
/** Directions of the links while an arm shoots: its tip is straight above the root and points 9 degrees to the right. */
const aim = (() => {
  const sum = (of: (i: number) => number) => lengths.reduce((all, length, i) => all + length * of(i), 0);
  const back = sum((i) => i / (LINKS - 1)) / sum((i) => 1 - i / (LINKS - 1));
  return (i: number) => 9 * (-back + (1 + back) * (i / (LINKS - 1)));
})();

const tentacle: Figure = {
  atlas,
  parts: { hole: { frame: 'hole' }, ...parts(LINKS), surf: { frame: 'surf' } },
  skins,
  animations: {
    idle: { seconds: 2.4, poses: (t) => arm({ turn: sway(t, 13) }) },
    // The arm rears up towards the viewer, which makes it shorter and larger, and slams down flat.
    clap: {
      seconds: 0.95,
      events: { pai: 0.5333, back: 0.7333 },
      poses: (t) => {
        const time = 0.95 * t;
        const rears = smooth(within(time, 0, 0.38));
        const falls = within(time, 0.44, 0.5333) ** 2;
        const up = rears * (1 - falls);
        const flat = arch(within(time, 0.5, 0.8));
        return arm({
          turn: (i) => 5 * up * wave(3 * t) * (i / LINKS),
          long: 1 - 0.42 * up + 0.03 * flat,
          size: 1 + 0.2 * up,
          wide: () => 1 + 0.22 * flat,
          under: up > 0.3,
        });
      },
    },
    laser: {
      seconds: 3.3,
      poses: (t) => {
        const time = 3.3 * t;
        const aims = smooth(within(time, 0, 0.25)) * (1 - smooth(within(time, 3.05, 3.3)));
        const swells = 0.1 * arch(within(time, 0.5, 1.05));
        return arm({
          turn: (i) => aims * aim(i),
          wide: (far) => 1 + swells * (far / 200),
          open: smooth(within(time, 0.15, 0.8)) * (1 - within(time, 3.05, 3.25)),
        });
      },
    },
    // Two bulges climb the arm: small enemies, which are spat out after 0.8 and 1.4 seconds.
    spit: {
      seconds: 2.4,
      poses: (t) => {
        const time = 2.4 * t;
        const climbs = [0, 0.6].map((start) => TOP * within(time, start, start + 0.8));
        const opens = arch(within(time, 0.7, 0.95)) + arch(within(time, 1.3, 1.55));
        return arm({
          turn: (i) => 10 * (i / LINKS) * smooth(within(time, 0, 0.5)) * (1 - smooth(within(time, 2, 2.4))),
          bulges: climbs,
          open: 0.8 * opens,
        });
      },
    },
    spit2: { seconds: 0.6, poses: (t) => arm({ turn: (i) => 14 * (1 - t) * wave(2 * t) * (i / LINKS) }) },
  },
};

/** Number of links in the short arms that hang out from under the sleeves. */
const FRINGE = 5;
const hang = (t: number, size: number) =>
  arm({ turn: (i) => 180 + size * (i / 2) * wave(t, -i / 7), size: 0.45 }, FRINGE);
const limb: Figure = {
  atlas,
  parts: parts(FRINGE),
  skins,
  animations: {
    in: { seconds: 1.8, poses: (t) => hang(t, 13) },
    idle: { seconds: 0.8, poses: (t) => hang(2 * t, 9 * (1 - t)) },
  },
};

// --- Head and sleeves

interface Mood {
  /** Scale of the head; two numbers: width and height. */
  size?: number | readonly [number, number];
  x?: number;
  y?: number;
  turn?: number;
  /** Share of the eyes that the lids cover. */
  lids?: number;
  mouth?: number;
  /** Distance by which the sleeves sink. */
  droop?: number;
  /** Degrees by which the dizzy eyes have turned; if left out, the eyes are not dizzy. */
  spin?: number;
}

function mood({ size = 1, x = 0, y = 0, turn = 0, lids = 0.45, mouth = 0.5, droop = 0, spin }: Mood): Poses {
  const sides = (name: string, pose: (side: 1 | -1) => Pose): Poses => ({
    [`left${name}`]: pose(-1),
    [`right${name}`]: pose(1),
  });
  return {
    ...sides('Sleeve', (side) => ({ x: side * 258, y: 100 - droop, scale: [2 * side, 2] })),
    octopus: { x, y, turn, scale: size },
    head: {},
    ...sides('Eye', (side) => ({
      x: side * 42,
      y: -46,
      ...(spin !== undefined && { frame: 'dizzy', turn: side * spin }),
    })),
    ...(spin === undefined && {
      ...sides('Lid', (side) => ({ x: side * 42, y: -46 + way(lids, 26, 2), scale: [side, 0.7 + 0.75 * lids] })),
    }),
    mouth: { y: -78, scale: mouth },
    cap: { y: 78, x: 8, turn: 6 },
    shuzi: { y: 7 },
  };
}

const octopusBody: Figure = {
  atlas,
  parts: {
    leftSleeve: { frame: 'sleeve' },
    rightSleeve: { frame: 'sleeve' },
    octopus: {},
    head: { frame: 'head', on: 'octopus' },
    leftEye: { frame: 'eye', on: 'octopus' },
    rightEye: { frame: 'eye', on: 'octopus' },
    leftLid: { frame: 'lid', on: 'octopus' },
    rightLid: { frame: 'lid', on: 'octopus' },
    mouth: { frame: 'mouth', on: 'octopus' },
    cap: { frame: 'cap', on: 'octopus' },
    shuzi: { on: 'octopus' },
  },
  skins,
  animations: {
    in: {
      seconds: 1.5,
      poses: (t) => {
        const wobble = 0.05 * wave(3 * t) * (1 - t);
        return mood({ size: [1 + wobble, 1 - wobble], lids: way(smooth(within(t, 0.6, 1)), 0.1, 0.45) });
      },
    },
    idle: {
      seconds: 2.6,
      poses: (t) =>
        mood({
          size: [1 + 0.012 * wave(t), 1 - 0.012 * wave(t)],
          x: 3 * wave(t, 0.2),
          turn: 1.5 * wave(t, 0.3),
          lids: 0.45 + 0.5 * arch(within(t, 0.7, 0.84)),
          mouth: 0.5 + 0.06 * wave(2 * t),
        }),
    },
    // The octopus breathes in with its eyes shut, then blows.
    laser: {
      seconds: 2,
      poses: (t) => {
        const breath = smooth(within(t, 0, 0.42)) * (1 - out(within(t, 0.46, 0.56)));
        const blows = within(t, 0.46, 0.56) * (1 - within(t, 0.93, 1));
        return mood({
          size: [1 + 0.12 * breath - 0.03 * blows, 1 + 0.06 * breath + 0.03 * blows],
          turn: blows * way(within(t, 0.5, 1), -7, 7),
          x: 2.5 * blows * wave(16 * t),
          lids: Math.min(1, 0.45 + within(t, 0, 0.1) * 0.55),
          mouth: 0.5 - 0.25 * breath + 0.7 * blows,
        });
      },
    },
    // The eyes spin, the sleeves go limp, and the head shrinks like an emptying balloon.
    die: {
      seconds: 2.8,
      poses: (t) => {
        const time = 2.8 * t;
        const empties = smooth(within(time, 0.5, 2));
        const shakes = 1 - within(time, 0, 0.7);
        return mood({
          size: [1 - 0.3 * empties + 0.08 * shakes * wave(12 * t), 1 - 0.48 * empties - 0.08 * shakes * wave(12 * t)],
          x: 12 * empties * wave(5 * t),
          y: -26 * empties,
          turn: 14 * empties * wave(4 * t),
          mouth: 0.9 - 0.4 * empties,
          droop: 34 * out(within(time, 0, 0.6)) + 4 * wave(6 * t),
          spin: 1100 * t,
        });
      },
    },
  },
};

export const octopus: Readonly<Record<string, Figure>> = {
  skel_boss_octopus: octopusBody,
  skel_boss_octopus_tentacle: tentacle,
  skel_boss_octopus_body: limb,
};
