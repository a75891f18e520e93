/** Animations of the ice boss, a sleepy giant whose fists float beside it, and of the cold air around it. */
import { fixedRandom, glowingPart, lightAtlas, risingPose } from './effects';
import { type Figure, numbered, type Part, type Pose, type Poses } from './figure';
import { easeIn, easeInOut, easeOut, lerp, polarPoint, progress, upAndDown, wave } from './motion';

/**
 * In poses y grows upwards, unlike in the drawings: a falling giant goes from 950 to 0.
 */
type Point = readonly [x: number, y: number];
/**
 * What an animation may change about the giant. Each field left out takes its default in
 * `giantPoses`, so an empty stance is the giant at rest.
 */
interface Stance {
  /** How far the whole giant is moved up, and to the right. */
  height?: number;
  aside?: number;
  /** Scale of the body: width and height. */
  size?: readonly [number, number];
  leftFist?: Point;
  /**
   * If left out, it mirrors `leftFist`, so a symmetric animation sets the left one alone.
   */
  rightFist?: Point;
  /** Degrees by which the fists are turned inwards. */
  twist?: number;
  /**
   * These are frame names. `skinFrames` numbers 'eye', while 'shut' and 'open' are the same in all
   * four skins.
   */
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
const FIST_REST: Point = [-150, -60];
/** Where the left fist strikes the ground. */
const FIST_STRIKE: Point = [-154, -56];
/**
 * `iciclePose` lists one size for each icicle, so a new count needs a new list.
 */
const ICICLES = 9;
/** Names by which the game finds these bones. */
const HEAD_BONE = 'tou';
const LEFT_FIST = 'zuoquan2';
const RIGHT_FIST = 'zuoquan';

const lerpPoint = (from: Point, to: Point, t: number): Point => [lerp(from[0], to[0], t), lerp(from[1], to[1], t)];
const mirroredPoint = ([x, y]: Point): Point => [-x, y];

/**
 * The icicles fan out symmetrically, 17 degrees apart, from -68 to 68. Larger ones sit further
 * out: the middle one, i = 4, has angle 0, size 1.16 and distance 92 + 42 * 1.16 = 140.72.
 */
const iciclePose = (i: number): Pose => {
  const angle = (i - (ICICLES - 1) / 2) * 17;
  const size = [0.62, 0.82, 0.74, 1, 1.16, 1, 0.74, 0.82, 0.62][i]!;
  return { ...polarPoint(92 + 42 * size, angle), turn: angle, scale: size };
};

/**
 * Turns a stance into poses for the giant's parts; the animations calculate a few progress values
 * and leave the rest to this. Parts without a pose stay hidden, which is how cheeks, lips and
 * targets come and go. The pale layer and the lumps get no pose here, as `die_1` adds them itself.
 */
function giantPoses(stance: Stance): Poses {
  // The default of `rightFist` reads `leftFist`, so `leftFist` must be unpacked before it.
  const { height = 0, aside = 0, size = [1, 1], leftFist = FIST_REST, rightFist = mirroredPoint(leftFist) } = stance;
  const { twist = 0, eyes = 'eye', mouth = 0, cheeks = 0, brows = 0, threat = 0 } = stance;
  const onBothSides = (name: string, x: number, y: number, pose: Pose): Poses => ({
    [`left${name}`]: { x: -x, y, ...pose },
    [`right${name}`]: { x, y, ...pose },
  });

  // The lips stand in for the mouth up to an opening of 0.05. Beyond that the mouth widens less
  // than it opens: at 0.3 its scale is 0.72 by 0.3, and the beard sinks to -79.4 to make room.
  return {
    giant: { x: aside, y: height },
    body: { scale: size },
    ...numbered(ICICLES, 'icicle', (i) => iciclePose(i)),
    beard: { y: -77 - 8 * mouth },
    ...(cheeks > 0 && onBothSides('Cheek', 58, -58, { scale: cheeks })),
    ...(mouth <= 0.05 && { lips: { y: -64 } }),
    mouth: { y: -64, scale: [0.6 + 0.4 * mouth, mouth] },
    ...onBothSides('Eye', 40, -17, { frame: eyes }),
    leftBrow: { x: -42, y: 9 + 7 * brows, scale: [-1, 1] },
    rightBrow: { x: 42, y: 9 + 7 * brows },
    ...(threat > 0 && onBothSides('Target', -FIST_STRIKE[0], FIST_STRIKE[1], { opacity: threat })),
    [HEAD_BONE]: { y: 60 },
    [LEFT_FIST]: { x: leftFist[0], y: leftFist[1], turn: twist },
    [RIGHT_FIST]: { x: rightFist[0], y: rightFist[1], turn: -twist },
  };
}

const bodyPart = (frame: string): Part => ({ frame, parent: 'body' });
const coloredFrames = new Set(['body', 'icicle', 'leftFist', 'rightFist', 'eye', 'cheek', 'lump']);
/**
 * Adds the skin's number to coloured frames only: for skin 2, 'body' becomes 'body_2', but 'beard'
 * stays 'beard'.
 */
const skinFrames = (number: number) => (frame: string) => (coloredFrames.has(frame) ? `${frame}_${number}` : frame);

export const ice: Figure = {
  atlas: 'skel/package_ice',
  parts: {
    giant: {},
    leftTarget: { frame: 'target', parent: 'giant' },
    rightTarget: { frame: 'target', parent: 'giant' },
    ...numbered(ICICLES, 'icicle', () => bodyPart('icicle')),
    body: { frame: 'body', parent: 'giant' },
    pale: bodyPart('pale'),
    beard: bodyPart('beard'),
    leftCheek: bodyPart('cheek'),
    rightCheek: bodyPart('cheek'),
    lips: bodyPart('lips'),
    mouth: bodyPart('mouth'),
    leftEye: bodyPart('eye'),
    rightEye: bodyPart('eye'),
    leftBrow: bodyPart('brow'),
    rightBrow: bodyPart('brow'),
    ...numbered(7, 'lump', () => ({ frame: 'lump', parent: 'giant' })),
    [HEAD_BONE]: { parent: 'body' },
    [LEFT_FIST]: { frame: 'leftFist', parent: 'giant' },
    [RIGHT_FIST]: { frame: 'rightFist', parent: 'giant' },
  },
  skins: { 1: skinFrames(1), 2: skinFrames(2), 3: skinFrames(3), 4: skinFrames(4) },
  animations: {
    // The giant lands fists first, opens its eyes and yawns.
    in_1: {
      seconds: 2.4,
      events: { baolie: 0.4 },
      // The steps are timed in seconds, like the event, so `2.4` here must equal `seconds` above.
      // The same holds for the other animations that convert `t`.
      poses: (t) => {
        const seconds = 2.4 * t;
        const fall = easeIn(progress(seconds, 0, 0.36));
        // The body is squashed flat on landing and springs back before the yawn starts at 1.05.
        const hit = upAndDown(progress(seconds, 0.36, 0.75));
        const down = easeInOut(progress(seconds, 0.55, 0.95));
        const yawn = upAndDown(progress(seconds, 1.05, 2.05));
        // The fall is over at 0.36 and `down` starts at 0.55, so the fists stay low for a moment
        // and pass from one path to the next without a jump.
        const left = lerpPoint(lerpPoint([-95, -40], [-140, -105], fall), FIST_REST, down);

        return giantPoses({
          height: lerp(950, 0, fall),
          size: [1 + 0.16 * hit - 0.04 * yawn, 1 - 0.2 * hit + 0.07 * yawn],
          leftFist: lerpPoint(left, [-178, 20], yawn),
          // The right fist pats the yawning mouth.
          rightFist: lerpPoint(mirroredPoint(left), [72, -58 + 6 * wave(3 * t)], yawn),
          eyes: seconds < 0.36 || yawn > 0.15 ? 'shut' : seconds < 0.95 ? 'open' : 'eye',
          mouth: 0.95 * yawn,
          brows: yawn,
        });
      },
    },
    idle_1: {
      seconds: 2,
      // The fists have their own phases, so that they float out of step with the body and each
      // other. Whole waves per loop keep the seam invisible. The blink lasts 0.12 of the loop, or
      // 0.24 seconds.
      poses: (t) =>
        giantPoses({
          height: 3 * wave(t),
          size: [1 - 0.015 * wave(t), 1 + 0.02 * wave(t)],
          leftFist: [FIST_REST[0] + 3 * wave(t, 0.2), FIST_REST[1] + 7 * wave(t, 0.3)],
          rightFist: [-FIST_REST[0] + 3 * wave(t, 0.6), FIST_REST[1] + 7 * wave(t, 0.55)],
          eyes: t > 0.78 && t < 0.9 ? 'shut' : 'eye',
        }),
    },
    // Both fists rise slowly, stay up for a moment, and slam down.
    shake_1: {
      seconds: 1.6,
      events: { liewen: 1 },
      poses: (t) => {
        const seconds = 1.6 * t;
        // `up` stays at 1 after 0.7 seconds; what brings the fists down again is `slam`. Hence the
        // product `up * (1 - slam)` below, which rises, holds and returns to 0.
        const up = progress(seconds, 0, 0.7);
        // The slam ends at second 1, the time of the event `liewen`; move both together.
        const slam = easeIn(progress(seconds, 0.86, 1));
        const back = easeInOut(progress(seconds, 1.25, 1.6));
        const hit = upAndDown(progress(seconds, 1, 1.3));
        // The fists tremble just in the pause between rising and slamming. The right fist mirrors
        // the left, so they shake towards and away from each other.
        const tremble = seconds > 0.7 && seconds < 0.86 ? 3 * wave(seconds * 11) : 0;
        const raised = lerpPoint(FIST_REST, [-104 + tremble, 70], up);

        // The targets are fully visible from 0.4 seconds until the fists land on them at 1, then
        // fade within 0.1 seconds.
        return giantPoses({
          height: 8 * up * (1 - slam),
          size: [1 + 0.1 * hit - 0.03 * up * (1 - slam), 1 - 0.12 * hit + 0.05 * up * (1 - slam)],
          leftFist: lerpPoint(lerpPoint(raised, FIST_STRIKE, slam), FIST_REST, back),
          twist: 24 * up * (1 - slam),
          eyes: seconds > 0.3 && seconds < 1.3 ? 'open' : 'eye',
          mouth: 0.45 * progress(seconds, 0.3, 0.5) * (1 - progress(seconds, 1.2, 1.4)),
          brows: -0.8 * up * (1 - back),
          threat: progress(seconds, 0.1, 0.4) * (1 - progress(seconds, 1, 1.1)),
        });
      },
    },
    // The giant breathes in until its cheeks are round, then roars.
    bellow_1: {
      seconds: 1.7,
      events: { hanqi: 0.7 },
      poses: (t) => {
        const seconds = 1.7 * t;
        // The breath leaves between 0.66 and 0.78 while the roar swells, so the cheeks empty as
        // the mouth opens.
        const breath = easeInOut(progress(seconds, 0, 0.55)) * (1 - easeOut(progress(seconds, 0.66, 0.78)));
        const roar = progress(seconds, 0.66, 0.76) * (1 - easeInOut(progress(seconds, 1.3, 1.6)));

        // The cheeks appear at a scale of about 0.6 once `breath` passes 0.1, instead of growing
        // from a dot. The brows go from raised at full breath to lowered at full roar.
        return giantPoses({
          aside: 3 * roar * wave(seconds * 9),
          height: 6 * breath,
          size: [1 + 0.1 * breath + 0.03 * roar, 1 + 0.1 * breath - 0.02 * roar],
          leftFist: [FIST_REST[0] - 26 * breath - 20 * roar, FIST_REST[1] + 14 * breath - 14 * roar],
          eyes: seconds < 0.62 ? 'shut' : roar > 0.2 ? 'open' : 'eye',
          mouth: 1.15 * roar,
          cheeks: breath > 0.1 ? 0.55 + 0.55 * breath : 0,
          brows: breath - roar,
        });
      },
    },
    // The giant turns stiff and pale, its fists drop one after the other, then its icicles, and its body breaks into
    // lumps, which lie there until the end.
    die_1: {
      seconds: 1.8,
      events: { suikuai: 0.5 },
      poses: (t) => {
        const seconds = 1.8 * t;
        const stiff = progress(seconds, 0, 0.15);
        // At 1.35 seconds the picture switches at once: body, face and icicles go, and the lumps
        // take their place.
        const whole = seconds < 1.35;
        const shiver = whole ? 2.5 * wave(seconds * 12) : 0;

        // Gives height and opacity only; the caller adds x and turn. A fist falls from -60 to -180
        // in half a second and fades over the last 40 percent of that.
        const droppingFist = (startSeconds: number): Pose => {
          const ownTime = progress(seconds, startSeconds, startSeconds + 0.5);
          return { y: FIST_REST[1] - 120 * easeIn(ownTime), opacity: 1 - progress(ownTime, 0.6, 1) };
        };

        const fallingIcicle = (i: number): Pose => {
          // Multiplying by 4 modulo 9 scatters the order without repeats: icicles 0, 7, 5, 3 and 1
          // start first, 0.05 seconds apart.
          const ownTime = progress(seconds, 0.85 + 0.05 * ((i * 4) % ICICLES), 1.4 + 0.05 * ((i * 4) % ICICLES));
          const { x = 0, y = 0, turn = 0, scale = 1 } = iciclePose(i);
          return {
            x: x * (1 + 0.5 * ownTime),
            y: y - 190 * easeIn(ownTime),
            turn: turn * (1 + 3 * ownTime),
            scale,
            opacity: 1 - progress(ownTime, 0.7, 1),
          };
        };

        // Six lumps form a ring and the seventh, i = 6, starts in the middle. They hop while they
        // sink, and lie still from 1.6 seconds on because `ownTime` stays at 1. `fixedRandom`
        // gives a lump the same size in every frame.
        const fallingLump = (i: number): Pose => {
          const ownTime = progress(seconds, 1.35, 1.6);
          const { x, y } = polarPoint(i === 6 ? 0 : 62, 60 * i + 20);
          return {
            x: x * (1 + 0.4 * easeOut(ownTime)),
            y: lerp(y, 0.5 * y - 60, easeIn(ownTime)) + 30 * upAndDown(ownTime),
            turn: 60 * i + 100 * ownTime,
            scale: 1.2 + 0.5 * fixedRandom(i, 5),
          };
        };

        const standing = giantPoses({ aside: shiver, eyes: 'open', mouth: 0.3, brows: 1 });
        // After the break just the root and the head bone remain, so the game can still find that
        // bone.
        const remaining = Object.fromEntries(
          Object.entries(standing).filter(([name]) => whole || name === 'giant' || name === HEAD_BONE),
        );

        // Later entries replace earlier ones, so the order matters: `body: {}` drops the scale
        // from the stance, and the falling icicles and fists override those of `standing`.
        return {
          ...remaining,
          ...(whole && { body: {}, pale: { opacity: 0.55 * stiff } }),
          ...numbered(ICICLES, 'icicle', (i) => (whole ? fallingIcicle(i) : null)),
          ...numbered(7, 'lump', (i) => (whole ? null : fallingLump(i))),
          [LEFT_FIST]: {
            x: FIST_REST[0] - 10 * progress(seconds, 0.5, 1),
            turn: -50 * progress(seconds, 0.5, 1),
            ...droppingFist(0.5),
          },
          [RIGHT_FIST]: {
            x: -FIST_REST[0] + 10 * progress(seconds, 0.62, 1.1),
            turn: 50 * progress(seconds, 0.62, 1.1),
            ...droppingFist(0.62),
          },
        };
      },
    },
  },
};

/** Cold air around the giant; in the animation `show` it rolls outwards, far over the ground. */
export const iceAir: Figure = {
  atlas: lightAtlas,
  parts: {
    ring: glowingPart('ring', '#bfeaff'),
    ...numbered(14, 'cloud', () => ({ frame: 'puff', color: '#bfe6ff' })),
    ...numbered(10, 'flake', () => ({ frame: 'spark', color: '#eaf8ff' })),
  },
  animations: {
    idle: {
      seconds: 3,
      // Uses 6 of the 14 clouds and 5 of the 10 flakes; the others and the ring belong to `show`.
      poses: (t) => ({
        ...numbered(6, 'cloud', (i) => {
          const { x, y } = polarPoint(165, 60 * i + 20 * wave(t, i / 6));
          // Flattens the circle to a thin ellipse around y = -95: the radius of 165 gives a height
          // of at most 19.8 either way.
          return { x, y: -95 + 0.12 * y, scale: [1.5, 0.6], opacity: 0.22 + 0.08 * wave(t, i / 3) };
        }),
        ...numbered(5, 'flake', (i) => risingPose(t, i, 330 * fixedRandom(i) - 165, -90, 120, 0.6)),
      }),
    },
    show: {
      seconds: 1.3,
      poses: (t) => ({
        ring: { scale: lerp(0.5, 5, easeOut(t)), opacity: 0.7 * (1 - progress(t, 0.3, 0.9)) },
        ...numbered(14, 'cloud', (i) => {
          // Clouds start in four groups, 0.02 of the animation apart, and all end at 0.9.
          const ownTime = progress(t, 0.02 * (i % 4), 0.9);
          // Each cloud has a sector of 360 / 14 degrees and is shifted by up to half of it, so the
          // ring looks uneven but has no large gaps.
          return {
            ...polarPoint(
              lerp(90, 480 + 120 * fixedRandom(i), easeOut(ownTime)),
              (360 * (i + 0.5 * fixedRandom(i, 1))) / 14,
            ),
            turn: 90 * ownTime,
            scale: 1 + 2.6 * easeOut(ownTime),
            opacity: 0.38 * (1 - progress(ownTime, 0.45, 1)),
          };
        }),
        ...numbered(10, 'flake', (i) => ({
          ...polarPoint(lerp(100, 300 + 260 * fixedRandom(i, 2), easeOut(t)), 36 * i + 14),
          turn: 300 * t,
          scale: 1.3 * (1 - 0.5 * t),
          opacity: 1 - progress(t, 0.6, 1),
        })),
      }),
    },
  },
};
