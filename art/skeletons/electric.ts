/** Effects of the electric boss: lightning, its deadly beam, and its death. */
import {
  fixedRandom,
  flashPose,
  flyingOffPose,
  flyingStreakPose,
  glowingPart,
  growingRingPose,
  lightAtlas,
  risingPose,
} from './effects';
import { type Figure, hidden, numbered, type Pose } from './figure';
import { FAN } from './light';
import { easeIn, easeOut, fadeInOut, lerp, polarPoint, progress, upAndDown, wave } from './motion';

/**
 * Colours here need all six hex digits, because `toRgb` reads the pairs at positions 1, 3 and 5; a
 * short form such as #fff would turn blue into NaN.
 */
const violet = '#c56bff';
const paleYellow = '#fff3c9';

/** The lightning image of part `i`. It is picked anew `changes` times while t goes from 0 to 1. */
const lightningFrameName = (t: number, i: number, changes: number) =>
  `bolt${Math.floor(3 * fixedRandom(Math.floor(t * changes), i))}`;

/** How far sparks fly from the electric ball, to show where the beam will be. */
const SPARK_REACH = 400;
/**
 * Sets the number of parts as well as their delays, so the sparks stay evenly spread when it
 * changes.
 */
const SPARKS = 9;
/**
 * `size` scales the glow, the core and the arcs together. The arcs jump to a new angle and image
 * `changes` times; at t = 1 the step is `changes` itself, so the last sample gets one more pick.
 */
const ballPoses = (t: number, size: number, changes: number) => ({
  glow: { scale: size * (1 + 0.12 * wave(3 * t)), opacity: 0.8 },
  core: { scale: size * (0.5 + 0.05 * wave(5 * t, 0.3)) },
  ...numbered(4, 'arc', (i): Pose => {
    // The seed i + 7 keeps the angle independent of the image, which is picked with seed i in the
    // same step.
    const turn = 90 * i + 360 * fixedRandom(Math.floor(t * changes), i + 7);
    return { turn, frame: lightningFrameName(t, i, changes), scale: [0.55 * size, 0.7 * size], opacity: 0.95 };
  }),
});

/** Distance from the electric ball to the middle of the boss's disc. The beam will turn around that point. */
export const DISC_DISTANCE = 135;
/** Distances from the middle of the boss's disc to the three arrows that show in which direction the beam will turn. */
const ARROW_DISTANCES = [240, 345, 460] as const;
/**
 * Here `t` is the progress of the sweep, which `show` does not start at 0. The fan stays still
 * while the arrows move; `opacity` fades both.
 */
const turnWarningPoses = (t: number, opacity: number) => ({
  fan: { y: DISC_DISTANCE, opacity: 0.85 * opacity },
  ...numbered(ARROW_DISTANCES.length, 'arrow', (i): Pose => {
    // The sweep runs from 183 degrees to 176 + FAN.degrees. The arrows share this angle, so they
    // stay in one line with the disc's middle.
    const angle = 180 + lerp(3, FAN.degrees - 4, t);
    // This point is relative to (0, 0), the ball, so DISC_DISTANCE is added to y below to make the
    // arrows circle the disc's middle.
    const { x, y } = polarPoint(ARROW_DISTANCES[i]!, angle);
    return {
      x,
      y: y + DISC_DISTANCE,
      turn: angle + 90,
      scale: 1 + 0.2 * i,
      opacity: opacity * fadeInOut(t, 0.15, 0.25),
    };
  }),
});

const LINE_LENGTH = 220;
/**
 * Pieces of lightning in each of the beam's two layers; one piece covers 220 / 4 = 55 units.
 */
const PIECES = 4;

/**
 * Poses find their parts by name, so `numbered` needs the same name and count in `parts` and
 * `poses`. A pose at t = 0 for an unlisted part makes `skeletonFile` throw, while a part without a
 * pose is just hidden.
 */
export const electric: Record<string, Figure> = {
  // Sparks around the blood numbers on the boss's head and arms.
  skel_electr_shine: {
    atlas: lightAtlas,
    parts: { star: glowingPart('star', paleYellow), ...numbered(4, 'spark', () => glowingPart('spark', violet)) },
    animations: {
      hide: hidden,
      show: {
        seconds: 0.6,
        // The sparks start 36 from the middle and end between 50 and 72, since `flyingOffPose`
        // shortens the reach by up to 30%.
        poses: (t) => ({
          star: { x: -26, y: 28, scale: 0.5 * upAndDown(t), turn: 90 * t, opacity: upAndDown(t) },
          ...numbered(4, 'spark', (i) => flyingOffPose(t, i, 4, 72, { from: 36, size: 0.7 })),
        }),
      },
    },
  },
  skel_electr_ball: {
    atlas: lightAtlas,
    parts: {
      fan: { ...glowingPart('fan', violet), y: -FAN.reach / 2, x: FAN.margin - FAN.width / 2 },
      way: glowingPart('streak', violet),
      ...numbered(SPARKS, 'spark', (i) => glowingPart(i % 2 ? 'spark' : 'dot', i % 2 ? paleYellow : violet)),
      glow: glowingPart('glow', violet),
      ...numbered(4, 'arc', (i) => glowingPart('bolt0', i % 2 ? paleYellow : violet)),
      core: glowingPart('ball', paleYellow),
      ...numbered(ARROW_DISTANCES.length, 'arrow', () => ({ frame: 'chevron', color: paleYellow })),
    },
    animations: {
      hide: hidden,
      // Shown once, near the end of the boss's entry.
      shine: {
        seconds: 0.45,
        // Only the ball has poses here, so the fan, the arrows, the way and its sparks stay
        // hidden.
        poses: (t) => ({ ...ballPoses(t, 0.7 * upAndDown(t), 4) }),
      },
      show: {
        seconds: 0.3,
        // The end must meet the start of `idle`: the ball grows to 0.35 + 0.55 = 0.9, the fan
        // reaches full opacity, and the sweep completes just before `idle` begins it again.
        poses: (t) => ({
          ...ballPoses(t, 0.35 + 0.55 * easeOut(t), 3),
          ...turnWarningPoses(0.25 + 0.75 * t, easeOut(t)),
        }),
      },
      idle: {
        seconds: 0.4,
        poses: (t) => ({
          ...ballPoses(t, 0.9, 4),
          ...turnWarningPoses(t, 1),
          way: { y: -SPARK_REACH / 2, turn: 90, scale: [SPARK_REACH / 170, 0.7 + 0.3 * wave(2 * t)], opacity: 0.7 },
          ...numbered(SPARKS, 'spark', (i): Pose => {
            // Each spark runs 1/9 ahead of the previous one: at t = 0, spark 3 is a third of the
            // way, at y = -147. The remainder makes t = 1 equal to t = 0, so the loop has no jump.
            const ownTime = (t + i / SPARKS) % 1;
            return {
              x: 14 * wave(ownTime * 1.5, fixedRandom(i)) * (0.4 + ownTime),
              y: -20 - (SPARK_REACH - 20) * ownTime,
              turn: 200 * ownTime,
              scale: (i % 2 ? 1 : 0.7) * (1.1 - 0.5 * ownTime),
              opacity: fadeInOut(ownTime, 0.1, 0.3),
            };
          }),
        }),
      },
    },
  },
  // The beam. The game makes it ten times as long, so its zigzags are squeezed here.
  skel_electr_line: {
    atlas: lightAtlas,
    parts: {
      glow: glowingPart('pillar', violet),
      beam: glowingPart('pillar', '#f2b8ff'),
      ...numbered(2 * PIECES, 'piece', (i) => glowingPart('bolt0', i < PIECES ? violet : '#ffffff')),
    },
    animations: {
      hide: hidden,
      show: {
        seconds: 0.4,
        poses: (t) => ({
          glow: { y: -LINE_LENGTH / 2, scale: [0.5 + 0.06 * wave(2 * t), LINE_LENGTH / 120], opacity: 0.75 },
          beam: { y: -LINE_LENGTH / 2, scale: [0.2, LINE_LENGTH / 120] },
          ...numbered(2 * PIECES, 'piece', (i): Pose => {
            const step = Math.floor(t * 6);
            // This is the same number that picks the image, so both change in the same step: 0.4
            // gives bolt1, flipped.
            const side = fixedRandom(step, i) > 0.5 ? 1 : -1;
            // i % PIECES puts pieces 0 and 4 on the same spot, at y = -27.5, so the narrower white
            // layer lies over the violet one. After the turn by 90 degrees, the first scale runs
            // along the beam.
            return {
              y: (-LINE_LENGTH / PIECES) * ((i % PIECES) + 0.5),
              turn: 90,
              frame: lightningFrameName(t, i, 6),
              scale: [LINE_LENGTH / PIECES / 152, side * (i < PIECES ? 0.75 : 0.5)],
            };
          }),
        }),
      },
    },
  },
  skel_electr_eye_shine: {
    atlas: lightAtlas,
    parts: { glow: glowingPart('glow', '#ff8bd0'), star: glowingPart('star', paleYellow) },
    animations: {
      show: {
        seconds: 0.7,
        poses: (t) => ({
          glow: { scale: [0.75 * upAndDown(t), 0.4 * upAndDown(t)], opacity: upAndDown(t) },
          star: { scale: [1.2 * upAndDown(t), 0.5 * upAndDown(t)], opacity: upAndDown(t) },
        }),
      },
    },
  },
  // Light breaks out of the swelling disc, which then bursts into a ring of sparks.
  skel_electr_die: {
    atlas: lightAtlas,
    parts: {
      glow: glowingPart('glow', violet),
      ...numbered(9, 'ray', (i) => glowingPart('streak', i % 2 ? paleYellow : violet)),
      ...numbered(5, 'arc', (i) => glowingPart('bolt0', i % 2 ? violet : '#ffffff')),
      ring: glowingPart('ring', paleYellow),
      ...numbered(16, 'spark', (i) => glowingPart('spark', i % 2 ? paleYellow : violet)),
      ...numbered(7, 'chunk', (i) => ({ frame: `chunk${i % 3}`, color: i % 2 ? '#f0b23a' : '#7d5aa8' })),
      flash: glowingPart('ball', paleYellow),
    },
    animations: {
      hide: hidden,
      // The disc bursts after 1.5 seconds (45 animation frames).
      show: {
        seconds: 2.2,
        poses: (t) => {
          // `grows` and `bursts` share the limit 0.68, which is 1.5 of the 2.2 seconds. Change
          // both together, or the phases overlap or leave a gap.
          const grows = progress(t, 0, 0.68);
          const bursts = progress(t, 0.68, 1);
          // Hides the glow, rays and arcs at the first sample of the burst. The burst's own parts
          // need no such switch, as their poses have opacity 0 while `bursts` is 0.
          const beforeBurst = bursts > 0 ? 0 : 1;

          return {
            glow: { scale: lerp(0.8, 3.4, easeIn(grows)), opacity: beforeBurst * 0.8 },
            ...numbered(9, 'ray', (i): Pose => {
              // The rays break out one after another: ray 0 while `grows` goes from 0 to 0.2, ray
              // 8 from 0.64 to 0.84, so all are out before the burst.
              const ownTime = progress(grows, 0.08 * i, 0.08 * i + 0.2);
              const angle = 40 * i + 60 * t;
              return {
                ...polarPoint(60 + 90 * ownTime, angle),
                turn: angle + 90,
                scale: [1.3 * ownTime, 1.4],
                opacity: beforeBurst * ownTime,
              };
            }),
            ...numbered(5, 'arc', (i): Pose => {
              // The number for this step sets both the angle and the image: 0.4 gives 144 degrees
              // and bolt1.
              const step = Math.floor(t * 24);
              const angle = 360 * fixedRandom(step, i);
              return {
                ...polarPoint(75, angle),
                turn: angle + 60,
                frame: lightningFrameName(t, i, 24),
                opacity: beforeBurst * progress(grows, 0.1, 0.3),
              };
            }),
            ring: growingRingPose(bursts, 0.5, 3),
            ...numbered(16, 'spark', (i) => flyingStreakPose(bursts, i, 16, 60, 330, 2)),
            ...numbered(7, 'chunk', (i) => flyingOffPose(bursts, i, 7, 300, { from: 50, size: 0.8 })),
            flash: flashPose(bursts, 6),
          };
        },
      },
    },
  },
  // The smoke drifts outwards, where the boss's head does not hide it.
  skel_electr_die_smoke: {
    atlas: lightAtlas,
    parts: numbered(5, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? '#4b3a63' : '#6b5786' })),
    animations: {
      show: {
        seconds: 1.2,
        // Index 0 gives every puff the same random delay in `risingPose`, so i / 5 alone spaces
        // them evenly. The negative height moves them down, from y = 10 to -75.
        poses: (t) => numbered(5, 'puff', (i) => risingPose((t + i / 5) % 1, 0, 16 * wave(i / 5), 10, -85, 0.75)),
      },
    },
  },
};
