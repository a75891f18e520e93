/** Poses that many figures use: lights, sparks or smoke that fly off, flash, grow, twinkle or rise. `t` is the time. */
import type { Part, Pose } from './figure';
import { easeIn, easeOut, lerp, polarPoint, progress, upAndDown } from './motion';

/** The atlas with the images of lights, smoke and splinters (`light.ts`). */
export const lightAtlas = 'skel/package_light';
/** Colour of the brightest part of many lights. */
export const warmWhite = '#fffbe2';
/** A part that brightens what lies behind it. */
export const glowingPart = (frame: string, color: string): Part => ({ frame, color, additive: true });

/** A number from 0 to 1 that looks random, but is always the same for the same `i` and `seed`. */
export function fixedRandom(i: number, seed = 0): number {
  const bits = Math.imul(i + 1, 374_761_393) + Math.imul(seed + 1, 668_265_263);
  const more = Math.imul(bits ^ (bits >>> 13), 1_274_126_177);
  return ((more ^ (more >>> 16)) >>> 0) / 2 ** 32;
}

/** Opacity: a part is hidden until its own time begins. */
const visibleAfterStart = (t: number) => (t > 0 ? 1 : 0);

/** The i-th of `count` parts that fly off in all directions, while they turn, shrink and fade. */
export function flyingOffPose(
  t: number,
  i: number,
  count: number,
  reach: number,
  { from = 0, size = 1, start = 0 } = {},
): Pose {
  const angle = (360 * (i + 0.6 * fixedRandom(i))) / count;
  const ownTime = progress(t, start + 0.12 * fixedRandom(i, 1), 1);
  return {
    ...polarPoint(lerp(from, reach * (0.7 + 0.3 * fixedRandom(i, 2)), easeOut(ownTime)), angle),
    turn: angle + 140 * ownTime,
    scale: size * (0.7 + 0.6 * fixedRandom(i, 3)) * (1 - easeIn(ownTime)),
    opacity: visibleAfterStart(ownTime) * (1 - progress(ownTime, 0.6, 1)),
  };
}
/** The i-th of `count` streaks of light that fly off in all directions and point outwards. */
export function flyingStreakPose(t: number, i: number, count: number, from: number, reach: number, size = 1): Pose {
  const angle = (360 * (i + 0.5 * fixedRandom(i))) / count;
  const moved = easeOut(t);
  return {
    ...polarPoint(lerp(from, reach * (0.75 + 0.25 * fixedRandom(i, 2)), moved), angle),
    turn: angle - 90,
    scale: [size * (0.5 + moved) * (1 - 0.7 * easeIn(t)), size * (1 - 0.6 * t)],
    opacity: visibleAfterStart(t) * (1 - progress(t, 0.5, 1)),
  };
}
/** A light that grows quickly and fades. */
export const flashPose = (t: number, size: number): Pose => ({
  scale: size * (0.4 + 0.6 * easeOut(t * 2.5)),
  opacity: visibleAfterStart(t) * (1 - progress(t, 0.25, 1)),
});
/** A ring that grows from one scale to another and fades. */
export const growingRingPose = (t: number, from: number, to: number): Pose => ({
  scale: lerp(from, to, easeOut(t)),
  opacity: visibleAfterStart(t) * (1 - progress(t, 0.35, 1)),
});
/** A small star that lights up and goes out once while t grows by 1, at another time for each `i`. */
export const twinklingPose = (t: number, i: number, x: number, y: number, size = 1): Pose => {
  const ownTime = (t + fixedRandom(i)) % 1;
  return { x, y, turn: 60 * ownTime, scale: size * upAndDown(ownTime * 1.6), opacity: ownTime < 0.63 ? 1 : 0 };
};
/** A part that appears, moves up by `height` and fades once while t grows by 1, at another time for each `i`. */
export const risingPose = (t: number, i: number, x: number, from: number, height: number, size = 1): Pose => {
  const ownTime = (t + fixedRandom(i, 4)) % 1;
  return {
    x: x + 8 * Math.sin(6 * ownTime + i),
    y: from + height * ownTime,
    scale: size * (0.5 + 0.5 * upAndDown(ownTime)),
    opacity: upAndDown(ownTime),
  };
};
