/** Animations of the spider boss: it hangs on its thread, lands, walks and dies. */
import * as ending from './ending';
import { type Figure, many, type Part, type Pose, type Poses } from './figure';
import { arch, out, smooth, wave, way, within } from './motion';

/** Angles of a leg: where it starts on the body, and where thigh and shin point. 0 is the front, 90 the right. */
type Leg = readonly [hip: number, thigh: number, shin: number];
interface Stance {
  /** The legs on the right, then those on the left, each from front to back. */
  legs: readonly [readonly Leg[], readonly Leg[]];
  /** How far from the middle the legs start. */
  hips: number;
  /** Scale of the body. */
  size: number;
  /** How far the fangs are open, and how far the eyes look down. */
  jaw: number;
  look: number;
}

const both = (legs: readonly Leg[]) => [legs, legs] as const;
const standing: readonly Leg[] = [
  [40, 56, 4],
  [70, 80, 34],
  [102, 100, 140],
  [134, 124, 172],
];
/** The spider hangs on its thread with its legs drawn in. */
const hanging: Stance = {
  legs: both([
    [24, 10, -30],
    [60, 40, -40],
    [112, 140, 216],
    [146, 168, 214],
  ]),
  hips: 52,
  size: 0.94,
  jaw: 0,
  look: -3,
};
/** The spider at the moment when it touches the ground. */
const landed: Stance = {
  legs: both([
    [38, 44, 36],
    [70, 74, 70],
    [104, 104, 108],
    [136, 136, 144],
  ]),
  hips: 80,
  size: 1.07,
  jaw: 10,
  look: 3,
};
/** A walking spider: neighbouring legs step alternately, and so do opposite legs. */
function walking(t: number): Stance {
  const side = (start: number) =>
    standing.map(([hip, thigh, shin], i): Leg => {
      const swing = 13 * wave(t, start + i / 2);
      const lift = 12 * Math.max(0, wave(t, start + i / 2 + 0.25));
      return [hip, thigh + swing, shin + swing + (i < 2 ? -lift : lift)];
    });
  return { legs: [side(0), side(0.5)], hips: 64, size: 1, jaw: 3 * wave(2 * t), look: 2 * wave(t) };
}
/** The stance between `a` (at t = 0) and `b` (at t = 1). */
function between(a: Stance, b: Stance, t: number): Stance {
  const side = (k: 0 | 1) =>
    a.legs[k].map((leg, i): Leg => {
      const other = b.legs[k][i]!;
      return [way(t, leg[0], other[0]), way(t, leg[1], other[1]), way(t, leg[2], other[2])];
    });
  return {
    legs: [side(0), side(1)],
    hips: way(t, a.hips, b.hips),
    size: way(t, a.size, b.size),
    jaw: way(t, a.jaw, b.jaw),
    look: way(t, a.look, b.look),
  };
}

const toward = (distance: number, degrees: number) => {
  const angle = (degrees * Math.PI) / 180;
  return { x: distance * Math.sin(angle), y: -distance * Math.cos(angle) };
};
const THIGH = 41;
/** Height of the body's middle above (0, 0). */
const HEIGHT = 24;

function poses({ legs, hips, size, jaw, look }: Stance, whole: Pose = {}, blink = 1): Poses {
  const limbs = (k: 0 | 1) => {
    const mirror = k ? -1 : 1;
    const place = ({ x, y }: { x: number; y: number }, angle: number): Pose => ({
      x: mirror * x,
      y,
      turn: mirror * (90 - angle),
      scale: [mirror, 1],
    });
    const knees = legs[k].map(([hip, thigh]) => {
      const [from, along] = [toward(hips, hip), toward(THIGH, thigh)];
      return { x: from.x + along.x, y: from.y + along.y };
    });
    return {
      ...many(4, k ? 'leftThigh' : 'rightThigh', (i) => place(toward(hips, legs[k][i]![0]), legs[k][i]![1])),
      ...many(4, k ? 'leftShin' : 'rightShin', (i) => place(knees[i]!, legs[k][i]![2])),
    };
  };
  const sides = (name: string, x: number, y: number, flip = true): Poses => ({
    [`left${name}`]: { x: -x, y, scale: [flip ? -1 : 1, name === 'Eye' ? blink : 1] },
    [`right${name}`]: { x, y, scale: [1, name === 'Eye' ? blink : 1] },
  });
  return {
    spider: { ...whole, x: whole.x ?? 0, y: HEIGHT + (whole.y ?? 0) },
    ...limbs(0),
    ...limbs(1),
    ...sides('Jaw', 17 + jaw * 0.4, -96),
    body: { scale: size },
    ...sides('SmallEye', 68, -40),
    ...sides('Eye', 33, -60 - look, false),
    ...sides('Brow', 35, -35 - look + (1 - blink) * -9),
    crown: { y: 76 },
  };
}

const limb = (frame: string): Part => ({ frame, on: 'spider' });
const onBody = (frame: string): Part => ({ frame, on: 'body' });
const colored = new Set(['thigh', 'shin', 'body', 'brow']);
const skin = (number: number) => (frame: string) => (colored.has(frame) ? `${frame}_${number}` : frame);

export const spider: Figure = {
  atlas: 'skel/package_spider',
  parts: {
    spider: {},
    ...ending.under('spider'),
    // The front legs cover the legs behind them.
    ...Object.fromEntries(
      ['right', 'left'].flatMap((side) =>
        [3, 2, 1, 0].flatMap((i) => [
          [`${side}Shin${i}`, limb('shin')],
          [`${side}Thigh${i}`, limb('thigh')],
        ]),
      ),
    ),
    leftJaw: limb('jaw'),
    rightJaw: limb('jaw'),
    body: limb('body'),
    leftSmallEye: onBody('smallEye'),
    rightSmallEye: onBody('smallEye'),
    leftEye: onBody('eye'),
    rightEye: onBody('eye'),
    leftBrow: onBody('brow'),
    rightBrow: onBody('brow'),
    ...ending.over('body'),
    crown: onBody('crown'),
  },
  skins: { 1: skin(1), 2: skin(2), 3: skin(3) },
  animations: {
    in: {
      seconds: 1.6,
      poses: (t) => {
        const twitch = (legs: readonly Leg[], phase: number) =>
          legs.map(
            ([hip, thigh, shin], i): Leg => [
              hip,
              thigh + 5 * wave(t, phase + i / 4),
              shin + 9 * wave(t, phase + i / 4),
            ],
          );
        const legs = [twitch(hanging.legs[0], 0), twitch(hanging.legs[1], 0.4)] as const;
        return poses({ ...hanging, legs, look: hanging.look + 2 * wave(t) }, { turn: 3 * wave(t) });
      },
    },
    // The spider lands flat, bounces, and stands up into its first step.
    change: {
      seconds: 0.7,
      poses: (t) => {
        const fall = out(within(t, 0, 0.2));
        const stand = smooth(within(t, 0.4, 1));
        const stance = between(between(hanging, landed, fall), walking(0), stand);
        return poses(
          { ...stance, size: stance.size + 0.05 * arch(within(t, 0.15, 0.45)) },
          { y: 7 * arch(within(t, 0.45, 0.85)) },
        );
      },
    },
    idle: {
      seconds: 0.9,
      poses: (t) => poses(walking(t), { y: 1.5 * wave(2 * t) }, 1 - 0.9 * arch(within(t, 0.8, 0.97))),
    },
    die: {
      seconds: ending.ENDING,
      poses: (t) => {
        // The front legs curl in first, right and left in turn.
        const curl = (k: 0 | 1) =>
          landed.legs[k].map((leg, i): Leg => {
            const own = ending.drawnIn(t, 2 * i + k, 8);
            const other = hanging.legs[k][i]!;
            return [way(own, leg[0], other[0]), way(own, leg[1], other[1]), way(own, leg[2], other[2])];
          });
        const stance: Stance = {
          legs: [curl(0), curl(1)],
          hips: way(within(t, 0.5, 0.9), 72, 88),
          size: ending.swollen(t),
          jaw: 12,
          look: 2,
        };
        const whole = poses(stance, ending.trembling(t), way(within(t, 0.05, 0.15), 1.15, 0.35));
        return { ...fallingApart(whole, t), ...ending.lights(t, 100) };
      },
    },
  },
};

/** Returns the poses with legs and crown flying off the body. */
function fallingApart(whole: Poses, t: number): Poses {
  const leave = ([name, pose]: [string, Pose], i: number): [string, Pose] => {
    const own = ending.flown(t, i);
    if (name === 'crown') return [name, { y: 76 + 190 * own, x: 70 * own, turn: 260 * own }];
    if (!/Thigh|Shin/.test(name)) return [name, pose];
    const { x = 0, y = 0, turn = 0 } = pose;
    const far = 1 + (1.5 + 0.12 * (i % 4)) * own;
    return [name, { ...pose, x: x * far, y: y * far, turn: turn + (i % 2 ? 200 : -160) * own }];
  };
  return Object.fromEntries(Object.entries(whole).map(leave));
}
