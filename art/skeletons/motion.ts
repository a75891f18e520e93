/** Movement as functions of a time that runs from 0 to 1: of these the poses of all figures are made. */

const clamp = (t: number) => Math.min(1, Math.max(0, t));
/** How far t has come from one time to another, 0 to 1. */
export const within = (t: number, from: number, to: number): number => clamp((t - from) / (to - from));
/** Quick at first; slow at first; slow at both ends. */
export const out = (t: number): number => 1 - (1 - clamp(t)) ** 3;
export const into = (t: number): number => clamp(t) ** 3;
export const smooth = (t: number): number => clamp(t) ** 2 * (3 - 2 * clamp(t));
/** Past the end and back, as something soft that stops. */
export const spring = (t: number): number => 1 + 2.7 * (clamp(t) - 1) ** 3 + 1.7 * (clamp(t) - 1) ** 2;
/** From one value to another. */
export const way = (t: number, from: number, to: number): number => from + (to - from) * t;
/** There and back, 0 to 1 to 0. */
export const arch = (t: number): number => Math.sin(Math.PI * clamp(t));
/** A wave that comes round as t runs from 0 to 1. */
export const wave = (t: number, phase = 0): number => Math.sin(2 * Math.PI * (t + phase));
/** 1 with short ends: comes and goes within these shares of the time. */
export const shown = (t: number, comes: number, goes = comes): number => Math.min(1, t / comes, (1 - t) / goes);
/** A place by its distance and angle, clockwise from straight up. */
export const at = (distance: number, degrees: number): { x: number; y: number } => {
  const angle = (degrees * Math.PI) / 180;
  return { x: distance * Math.sin(angle), y: distance * Math.cos(angle) };
};
