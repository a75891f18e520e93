/** Animations of the bird boss, a clockwork toy that flaps, blinks, shoots and dives, and its fire, light and dust. */
import { palette } from '../kit/palette';
import { glowingPart, lightAtlas } from './effects';
import * as ending from './ending';
import { type Figure, numbered, type Part, type Pose, type Poses } from './figure';
import { easeIn, easeInOut, easeOut, easeWithOvershoot, lerp, polarPoint, progress, upAndDown, wave } from './motion';

interface Stance {
  /** Degrees by which the wings are raised. */
  wings: number;
  /** How far the wings are folded, from 0 to 1. */
  folded: number;
  /** Recoil of the cannons; 1 is the strongest. */
  recoil: number;
  /** 0: shut, 1: open. */
  eyesOpen: number;
  alarm: boolean;
  /** Turns of the key that winds the bird up. */
  keyTurns: number;
  beak: number;
  bob: number;
}
/** Name by which the game finds the bone of the eyes. */
const EYES_BONE = 'yanguang';
const restingStance: Stance = {
  wings: 0,
  folded: 0,
  recoil: 0,
  eyesOpen: 1,
  alarm: false,
  keyTurns: 0,
  beak: 0,
  bob: 0,
};

/** Poses of the bird's parts; `paokou` and `paokou2` are the cannons. `whole` is the pose of the bird as a whole. */
function birdPoses(stance: Partial<Stance>, whole: Pose = {}): Poses {
  const { wings, folded, recoil, eyesOpen, alarm, keyTurns, beak, bob } = { ...restingStance, ...stance };
  const onBothSides = (name: string, pose: (mirror: 1 | -1) => Pose): Poses => ({
    [name]: pose(1),
    [`${name}2`]: pose(-1),
  });

  return {
    bird: whole,
    key: { y: 292 + bob, scale: [Math.cos(2 * Math.PI * keyTurns), 1] },
    ...onBothSides('wing', (mirror) => ({
      x: -mirror * lerp(176, 120, folded),
      y: lerp(150, 200, folded) + bob,
      turn: mirror * (wings - 30 * folded),
      scale: [mirror, 1],
    })),
    back: { y: 150 + bob },
    ...onBothSides('paokou', (mirror) => ({
      x: -mirror * 160,
      y: 34 * recoil,
      scale: [mirror * (1 + 0.06 * recoil), 1 - 0.14 * recoil],
    })),
    head: { y: 0.5 * bob },
    [EYES_BONE]: { y: -20 + 0.5 * bob },
    ...onBothSides('lamp', (mirror) => ({ x: -mirror * 42, y: 8, ...(alarm && { frame: 'alarm' }) })),
    ...onBothSides('lid', (mirror) => ({
      x: -mirror * 42,
      y: 8 + lerp(4, 34, eyesOpen),
      turn: mirror * 8,
      scale: [1, lerp(1.15, 0.35, eyesOpen)],
    })),
    beak: { y: -42 - 4 * beak, scale: [1, 1 + 0.3 * beak] },
  };
}

const partOn = (frame: string, bone = 'bird'): Part => ({ frame, parent: bone });
const coloredFrames = new Set(['back', 'wing', 'head', 'drum', 'lid']);
/** Gives the cannons the names by which the game finds them. */
const withGameNames = (all: Poses): Poses =>
  Object.fromEntries(
    Object.entries(all).map(([name, pose]) => [{ paokou: 'paokou3', paokou2: 'paokou4' }[name] ?? name, pose]),
  );
const makeMovement = (seconds: number, stance: (t: number) => readonly [Partial<Stance>, Pose?]) => ({
  seconds,
  poses: (t: number) => withGameNames(birdPoses(...stance(t))),
});

export const bird: Figure = {
  atlas: 'skel/package_bird',
  parts: {
    bird: {},
    ...ending.lightPartsBehind('back'),
    key: partOn('key'),
    wing: partOn('wing'),
    wing2: partOn('wing'),
    back: partOn('back'),
    paokou3: { ...partOn('drum') },
    paokou4: { ...partOn('drum') },
    head: partOn('head'),
    [EYES_BONE]: { parent: 'bird' },
    ...Object.fromEntries(
      ['lamp', 'lamp2', 'lid', 'lid2', 'beak'].map((name) => [name, partOn(name.replace('2', ''), EYES_BONE)]),
    ),
    spring: partOn('spring'),
    spring2: partOn('spring'),
    ...ending.lightPartsInFront('back'),
  },
  skins: Object.fromEntries(
    [1, 2, 3].map((skin) => [skin, (frame: string) => (coloredFrames.has(frame) ? `${frame}_${skin}` : frame)]),
  ),
  animations: {
    in: makeMovement(0.5, (t) => [
      { wings: 24 * wave(t), bob: 5 * wave(t, 0.25), keyTurns: t, eyesOpen: 0.2 },
      { turn: 1.5 * wave(t) },
    ]),
    change: makeMovement(0.8, (t) => {
      const up = easeWithOvershoot(progress(t, 0.2, 0.7));
      return [
        {
          wings: lerp(24, 0, up),
          eyesOpen: 0.2 + 0.8 * up,
          beak: upAndDown(progress(t, 0.4, 0.9)),
          bob: 10 * upAndDown(progress(t, 0, 0.5)),
          keyTurns: t,
        },
      ];
    }),
    idle: makeMovement(1.4, (t) => [
      {
        wings: 7 * wave(t),
        bob: 5 * wave(t, 0.2),
        keyTurns: t,
        beak: 0.4 * upAndDown(progress(t, 0.1, 0.3)),
        eyesOpen: 1 - upAndDown(progress(t, 0.8, 0.92)),
      },
    ]),
    // The wings fold and the key spins; then the bird keeps this pose while it falls.
    rush: makeMovement(0.3, (t) => [
      { folded: easeOut(t), alarm: true, eyesOpen: 0.6, keyTurns: 2 * t, wings: -10 * t },
      { scale: [1 - 0.05 * easeOut(t), 1 + 0.07 * easeOut(t)] },
    ]),
    // The bird has hit the ground, and staggers.
    back: makeMovement(1.1, (t) => {
      const flattened = 1 - easeInOut(progress(t, 0, 0.25));
      const turn = 7 * wave(2 * t) * (1 - t);

      return [
        {
          folded: 1 - easeInOut(progress(t, 0.1, 0.4)),
          eyesOpen: 0.35 + 0.4 * t,
          wings: 16 * wave(3 * t) * (1 - t),
          keyTurns: -t,
        },
        // `y` lifts the leaning bird, or else its lower cannon could kill below the red strip that warned of the rush.
        { turn, y: 3.2 * Math.abs(turn), scale: [1 + 0.12 * flattened, 1 - 0.16 * flattened] },
      ];
    }),
    laser: makeMovement(1.2, (t) => [
      {
        alarm: t > 0.1 && t < 0.95,
        eyesOpen: lerp(1, 0.45, upAndDown(progress(t, 0, 1)) ** 0.4),
        wings: 6 * wave(t),
        keyTurns: t,
      },
    ]),
    bullet2: makeMovement(0.2, (t) => [{ recoil: easeOut(t), beak: upAndDown(t), eyesOpen: 0.8 }]),
    bulletb: makeMovement(0.35, (t) => [{ recoil: 1 - easeWithOvershoot(t), eyesOpen: 0.8 + 0.2 * t }]),
    // Just before the end of this animation, the game hides the bird and shows a splash instead.
    die: makeMovement(1.7, (t) => [
      {
        wings: -46 * easeInOut(progress(t, 0, 0.3)),
        keyTurns: -4 * t,
        eyesOpen: 0.3,
        alarm: Math.floor(t * 22) % 3 !== 0,
        recoil: 0.3 * upAndDown(3 * t),
      },
      ending.tremblingPose(t),
    ]),
  },
};
const BACK_RADIUS = 150;
const dieInOnePiece = bird.animations.die!;
bird.animations.die = {
  seconds: dieInOnePiece.seconds,
  /** The key, the wings and the cannons (`paokou`) fly off, two springs jump out, and the bird vanishes in light. */
  poses(t) {
    const looseParts = Object.keys(dieInOnePiece.poses(t)).filter((name) => /^(key|wing|paokou)/.test(name));
    const flyOff = ([name, pose]: [string, Pose]): [string, Pose] => {
      const i = looseParts.indexOf(name);
      if (i < 0) return [name, pose];
      const { x = 0, y = 0 } = pose;
      return [name, ending.loosePose(pose, { x: 0.9 * x, y: 0.9 * (y - 60) }, t, i)];
    };
    const shape = Object.fromEntries(Object.entries(dieInOnePiece.poses(t)).map(flyOff));

    const sprung = easeWithOvershoot(progress(t, 0.3, 0.5));
    const springs = t > 0.3 && {
      spring: { x: -70, y: 250 + 30 * sprung, turn: -24, scale: [1, sprung] as const },
      spring2: { x: 84, y: 240 + 30 * sprung, turn: 30, scale: [1, sprung] as const },
    };

    const opacity = 1 - easeIn(progress(t, 0.9, 1));
    const faded = Object.entries({ ...shape, ...springs }).map(([name, pose]) => [name, { ...pose, opacity }]);

    return { ...Object.fromEntries(faded), ...ending.lightPoses(t, BACK_RADIUS) };
  },
};

// --- The bird's effects: fire of its jets, light on its cannons, dust where it lands

/** Number of tips of the image `burst`, which looks the same again when it has turned by one tip. */
const BURST_TIPS = 11;

const makeShowAnimation = (seconds: number, poses: (t: number) => Poses) => ({ show: { seconds, poses } });

export const birdEffects: Readonly<Record<string, Figure>> = {
  /** The fire of the bird's jets, which points up. */
  skel_effect_spray: {
    atlas: lightAtlas,
    parts: numbered(6, 'puff', (i) => glowingPart('puff', i % 2 ? palette.lemon : palette.orange)),
    animations: makeShowAnimation(0.4, (t) =>
      numbered(6, 'puff', (i): Pose => {
        const ownTime = (t + i / 6) % 1;
        return {
          x: 8 * wave(ownTime, i / 3),
          y: 10 + 90 * ownTime,
          scale: 0.55 * (1 - 0.7 * ownTime),
          opacity: 0.9 * (1 - ownTime),
        };
      }),
    ),
  },
  skel_gun_shine: {
    atlas: lightAtlas,
    parts: { ring: glowingPart('ring', palette.orange), star: glowingPart('burst', palette.lemon) },
    animations: makeShowAnimation(0.4, (t) => ({
      ring: { scale: 0.42 + 0.06 * wave(t), opacity: 0.8 },
      star: { scale: 0.34 + 0.05 * wave(2 * t), turn: ((3 * 360) / BURST_TIPS) * t },
    })),
  },
  skel_effect_rushsmoke: {
    atlas: lightAtlas,
    parts: numbered(9, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? '#e9dcc8' : '#cbb9b0' })),
    animations: makeShowAnimation(0.8, (t) =>
      numbered(
        9,
        'puff',
        (i): Pose => ({
          ...polarPoint(130 * easeOut(t), -80 + 20 * i),
          scale: 0.4 + 0.7 * easeOut(t),
          opacity: 0.9 * (1 - easeIn(t)),
        }),
      ),
    ),
  },
};
