/** Animations of the spider boss: it hangs on its thread, lands, walks and dies. */
import { palette } from '../kit/palette';
import { fixedRandom } from './effects';
import * as ending from './ending';
import { type Figure, numbered, type Part, type Pose, type Poses } from './figure';
import { easeIn, easeInOut, easeOut, lerp, polarPoint, progress, upAndDown, wave } from './motion';

/** Angles of a leg: where it starts on the body, and where thigh and shin point. 0 is the front, 90 the side. */
type Leg = readonly [hip: number, thigh: number, shin: number];
const RIGHT = 0;
const LEFT = 1;
type Side = typeof RIGHT | typeof LEFT;

interface Stance {
  /** The legs on the right, then those on the left, each from front to back. */
  legs: readonly [readonly Leg[], readonly Leg[]];
  /** How far from the middle the legs start. */
  hips: number;
  /** Scale of the body. */
  size: number;
  /** How far the fangs are open. */
  jaw: number;
  /** How far the large eyes and the brows are moved down. */
  look: number;
}

const sameOnBothSides = (legs: readonly Leg[]) => [legs, legs] as const;
const standing: readonly Leg[] = [
  [44, 60, 12],
  [70, 80, 44],
  [98, 102, 134],
  [126, 126, 168],
];
/** The spider hangs on its thread with its legs pulled in. */
const hanging: Stance = {
  legs: sameOnBothSides([
    [34, 26, -16],
    [64, 62, -8],
    [112, 122, 190],
    [150, 160, 218],
  ]),
  hips: 52,
  size: 0.94,
  jaw: 0,
  look: -3,
};
/** The spider at the moment when it touches the ground. */
const landed: Stance = {
  legs: sameOnBothSides([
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
/** The legs of a dead spider: the knees point outwards, and the feet are under the body. */
const curledLegs: readonly Leg[] = [
  [38, 44, -96],
  [70, 72, -62],
  [104, 104, 238],
  [136, 134, 274],
];
/** A walking spider: neighbouring legs step alternately, and so do opposite legs. */
function walkingStance(t: number): Stance {
  const side = (start: number) =>
    standing.map(([hip, thigh, shin], i): Leg => {
      const swing = 9 * wave(t, start + i / 2);
      const lift = 12 * Math.max(0, wave(t, start + i / 2 + 0.25));
      return [hip, thigh + swing, shin + swing + (i < 2 ? -lift : lift)];
    });
  return { legs: [side(0), side(0.5)], hips: 64, size: 1, jaw: 3 * wave(2 * t), look: 2 * wave(t) };
}
const blendLeg = (a: Leg, b: Leg, t: number): Leg => [lerp(a[0], b[0], t), lerp(a[1], b[1], t), lerp(a[2], b[2], t)];
function blendStances(a: Stance, b: Stance, t: number): Stance {
  const blendLegs = (side: Side) => a.legs[side].map((leg, i) => blendLeg(leg, b.legs[side][i]!, t));

  return {
    legs: [blendLegs(RIGHT), blendLegs(LEFT)],
    hips: lerp(a.hips, b.hips, t),
    size: lerp(a.size, b.size, t),
    jaw: lerp(a.jaw, b.jaw, t),
    look: lerp(a.look, b.look, t),
  };
}

const pointAtLegAngle = (distance: number, degrees: number) => {
  const angle = (degrees * Math.PI) / 180;
  return { x: distance * Math.sin(angle), y: -distance * Math.cos(angle) };
};
const THIGH_LENGTH = 60;
const BODY_RADIUS = 100;
/** Height of the body's middle above (0, 0). */
const BODY_HEIGHT = 24;

/** Poses of the legs on one side. Thighs and shins are drawn to the right, and mirrored for the left side. */
function legPoses(side: Side, { legs, hips }: Stance): Poses {
  const mirror = side === LEFT ? -1 : 1;
  const limbPose = (joint: { x: number; y: number }, angle: number): Pose => ({
    x: mirror * joint.x,
    y: joint.y,
    turn: mirror * (90 - angle),
    scale: [mirror, 1],
  });

  const poses = legs[side].map(([hip, thigh, shin]) => {
    const hipJoint = pointAtLegAngle(hips, hip);
    const alongThigh = pointAtLegAngle(THIGH_LENGTH, thigh);
    const knee = { x: hipJoint.x + alongThigh.x, y: hipJoint.y + alongThigh.y };
    return { thigh: limbPose(hipJoint, thigh), shin: limbPose(knee, shin) };
  });
  const sideName = side === LEFT ? 'left' : 'right';
  return {
    ...numbered(poses.length, `${sideName}Thigh`, (i) => poses[i]!.thigh),
    ...numbered(poses.length, `${sideName}Shin`, (i) => poses[i]!.shin),
  };
}

/** `whole` is the pose of the spider as a whole; `eyesOpen` is 1 if the large eyes are open, near 0 if closed. */
function spiderPoses(stance: Stance, whole: Pose = {}, eyesOpen = 1): Poses {
  const { size, jaw, look } = stance;
  const onBothSides = (name: string, x: number, y: number, height = 1): Poses => ({
    [`left${name}`]: { x: -x, y, scale: [-1, height] },
    [`right${name}`]: { x, y, scale: [1, height] },
  });

  return {
    spider: { ...whole, x: whole.x ?? 0, y: BODY_HEIGHT + (whole.y ?? 0) },
    ...legPoses(RIGHT, stance),
    ...legPoses(LEFT, stance),
    body: { scale: size },
    head: { y: -57 },
    ...onBothSides('Jaw', 17 + jaw * 0.4, -40),
    ...onBothSides('SmallEye', 57, 4),
    // The left eye is not mirrored, so that light falls on both eyes from the same side.
    leftEye: { x: -26, y: -6 - look, scale: [0.9, 0.9 * eyesOpen] },
    rightEye: { x: 26, y: -6 - look, scale: [0.9, 0.9 * eyesOpen] },
    ...onBothSides('Brow', 28, 18 - look + (1 - eyesOpen) * -9),
    crown: { y: 64 },
  };
}

const scrapColors = [
  palette.coral,
  palette.gold,
  palette.sky,
  palette.leaf,
  palette.pink,
  palette.orange,
  palette.violet,
] as const;
const SCRAPS = 21;
const SCRAPS_SECONDS = 1.7;
/** The i-th scrap of paper that shoots out from under the dying spider; `time` in seconds. */
function scrapPose(time: number, i: number): Pose | null {
  const start = 0.45 + 0.035 * i;
  const flight = progress(time, start, start + 0.5 + 0.2 * fixedRandom(i));
  if (flight === 0 || flight === 1) return null;

  // neighbours in time fly in different directions
  const angle = 137.5 * i;
  const { x, y } = polarPoint(lerp(60, 190 + 70 * fixedRandom(i, 1), easeOut(flight)), angle);
  return { x, y: BODY_HEIGHT + y, turn: angle + (i % 2 ? 200 : -200) * flight, scale: 1 - 0.8 * easeIn(flight) };
}

const spiderPart = (frame: string): Part => ({ frame, parent: 'spider' });
const headPart = (frame: string): Part => ({ frame, parent: 'head' });
const coloredFrames = new Set(['thigh', 'shin', 'body', 'head', 'brow']);
const skinFrames = (number: number) => (frame: string) => (coloredFrames.has(frame) ? `${frame}_${number}` : frame);

export const spider: Figure = {
  atlas: 'skel/package_spider',
  parts: {
    spider: {},
    ...numbered(SCRAPS, 'scrap', (i) => ({ frame: 'scrap', color: scrapColors[i % scrapColors.length]! })),
    ...ending.lightPartsBehind('spider'),
    // The front legs come last, because they cover the other legs. `x` moves the image's joint onto the bone.
    ...Object.fromEntries(
      ['right', 'left'].flatMap((side) =>
        [3, 2, 1, 0].flatMap((i) => [
          [`${side}Shin${i}`, { ...spiderPart('shin'), x: 32 }],
          [`${side}Thigh${i}`, { ...spiderPart('thigh'), x: 24 }],
        ]),
      ),
    ),
    body: spiderPart('body'),
    leftJaw: headPart('jaw'),
    rightJaw: headPart('jaw'),
    head: { frame: 'head', parent: 'body' },
    leftSmallEye: headPart('smallEye'),
    rightSmallEye: headPart('smallEye'),
    leftEye: headPart('eye'),
    rightEye: headPart('eye'),
    leftBrow: headPart('brow'),
    rightBrow: headPart('brow'),
    ...ending.lightPartsInFront('body'),
    crown: { frame: 'crown', parent: 'body' },
  },
  skins: { 1: skinFrames(1), 2: skinFrames(2), 3: skinFrames(3) },
  animations: {
    in: {
      seconds: 1.6,
      poses: (t) => {
        const twitchingLegs = (legs: readonly Leg[], phase: number) =>
          legs.map(
            ([hip, thigh, shin], i): Leg => [
              hip,
              thigh + 5 * wave(t, phase + i / 4),
              shin + 9 * wave(t, phase + i / 4),
            ],
          );
        const legs = [twitchingLegs(hanging.legs[0], 0), twitchingLegs(hanging.legs[1], 0.4)] as const;

        return spiderPoses({ ...hanging, legs, look: hanging.look + 2 * wave(t) }, { turn: 3 * wave(t) });
      },
    },
    // The spider lands flat, bounces, and stands up into its first step.
    change: {
      seconds: 0.7,
      poses: (t) => {
        const fall = easeOut(progress(t, 0, 0.2));
        const stand = easeInOut(progress(t, 0.4, 1));
        const stance = blendStances(blendStances(hanging, landed, fall), walkingStance(0), stand);
        return spiderPoses(
          { ...stance, size: stance.size + 0.05 * upAndDown(progress(t, 0.15, 0.45)) },
          { y: 7 * upAndDown(progress(t, 0.45, 0.85)) },
        );
      },
    },
    idle: {
      seconds: 0.9,
      poses: (t) =>
        spiderPoses(walkingStance(t), { y: 1.5 * wave(2 * t) }, 1 - 0.9 * upAndDown(progress(t, 0.8, 0.97))),
    },
    die: {
      seconds: ending.DYING_SECONDS,
      poses: (t) => {
        // The front legs curl in first, right and left in turn.
        const curlingLegs = (side: Side) =>
          landed.legs[side].map((leg, i) => blendLeg(leg, curledLegs[i]!, ending.limbPullProgress(t, 2 * i + side, 8)));
        const stance: Stance = {
          legs: [curlingLegs(RIGHT), curlingLegs(LEFT)],
          hips: lerp(72, 12, ending.slipProgress(t)),
          size: ending.dyingBodyScale(t),
          jaw: 12,
          look: 2,
        };
        const whole = spiderPoses(stance, ending.tremblingPose(t), lerp(1.15, 0.35, progress(t, 0.05, 0.15)));

        const crown = ending.loosePose(whole.crown!, { x: 70, y: 190 }, t);
        return { ...whole, crown, ...ending.lightPoses(t, BODY_RADIUS) };
      },
    },
    // Shown behind the dying spider, in a skeleton of its own.
    scraps: {
      seconds: SCRAPS_SECONDS,
      poses: (t) => numbered(SCRAPS, 'scrap', (i) => scrapPose(t * SCRAPS_SECONDS, i)),
    },
  },
};
