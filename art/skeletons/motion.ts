/** Functions that help to compute the poses of figures; `t` is a time, usually from 0 to 1. */

const clamp = (t: number) => Math.min(1, Math.max(0, t));
/** 0 until the time `from`, then rises evenly to 1 at the time `to`. */
export const progress = (t: number, from: number, to: number): number => clamp((t - from) / (to - from));
export const easeOut = (t: number): number => 1 - (1 - clamp(t)) ** 3;
export const easeIn = (t: number): number => clamp(t) ** 3;
export const easeInOut = (t: number): number => clamp(t) ** 2 * (3 - 2 * clamp(t));
/** Easing from 0 to 1 that overshoots a little before the end and comes back. */
export const easeWithOvershoot = (t: number): number => 1 + 2.7 * (clamp(t) - 1) ** 3 + 1.7 * (clamp(t) - 1) ** 2;
/** Changes evenly with t: `from` at t = 0, `to` at t = 1, and beyond `to` if t is greater than 1. */
export const lerp = (from: number, to: number, t: number): number => from + (to - from) * t;
/** Rises from 0 to 1 and falls back to 0. */
export const upAndDown = (t: number): number => Math.sin(Math.PI * clamp(t));
/** A sine wave from -1 to 1; one period lasts from t = 0 to t = 1. */
export const wave = (t: number, phase = 0): number => Math.sin(2 * Math.PI * (t + phase));
/** Opacity that fades in, stays 1 and fades out; the durations of both fades are shares of the time. */
export const fadeInOut = (t: number, fadeIn: number, fadeOut = fadeIn): number =>
  Math.min(1, t / fadeIn, (1 - t) / fadeOut);
/** The point at this distance from (0, 0) in this direction: 0 degrees is up, 90 is right. */
export const polarPoint = (distance: number, degrees: number): { x: number; y: number } => {
  const angle = (degrees * Math.PI) / 180;
  return { x: distance * Math.sin(angle), y: distance * Math.cos(angle) };
};
