/** Light that several figures share: its parts, and how it flies off, flashes, spreads or twinkles. t runs from 0 to 1. */
import type { Part, Pose } from './figure';
import { arch, at, into, out, way, within } from './motion';

/** The atlas that holds the pictures of all light. */
export const light = 'skel/package_light';
/** The heart of whatever shines. */
export const pale = '#fffbe2';
/** A part that adds its light to what lies behind. */
export const glows = (frame: string, color: string): Part => ({ frame, color, additive: true });

/** A number from 0 to 1, without order but always the same for an i and a seed. */
export function mixed(i: number, seed = 0): number {
  const bits = Math.imul(i + 1, 374_761_393) + Math.imul(seed + 1, 668_265_263);
  const more = Math.imul(bits ^ (bits >>> 13), 1_274_126_177);
  return ((more ^ (more >>> 16)) >>> 0) / 2 ** 32;
}

/** Nothing shows before its time has come. */
const begun = (t: number) => (t > 0 ? 1 : 0);

/** Flies off from the middle, the i-th of `count`, turns as it goes, shrinks and fades. */
export function flung(
  t: number,
  i: number,
  count: number,
  reach: number,
  { from = 0, size = 1, start = 0 } = {},
): Pose {
  const angle = (360 * (i + 0.6 * mixed(i))) / count;
  const own = within(t, start + 0.12 * mixed(i, 1), 1);
  return {
    ...at(way(out(own), from, reach * (0.7 + 0.3 * mixed(i, 2))), angle),
    turn: angle + 140 * own,
    scale: size * (0.7 + 0.6 * mixed(i, 3)) * (1 - into(own)),
    opacity: begun(own) * (1 - within(own, 0.6, 1)),
  };
}
/** A streak of light that points away from the middle. */
export function ray(t: number, i: number, count: number, from: number, reach: number, size = 1): Pose {
  const angle = (360 * (i + 0.5 * mixed(i))) / count;
  const way01 = out(t);
  return {
    ...at(way(way01, from, reach * (0.75 + 0.25 * mixed(i, 2))), angle),
    turn: angle - 90,
    scale: [size * (0.5 + way01) * (1 - 0.7 * into(t)), size * (1 - 0.6 * t)],
    opacity: begun(t) * (1 - within(t, 0.5, 1)),
  };
}
/** Bright at once, then gone. */
export const flash = (t: number, size: number): Pose => ({
  scale: size * (0.4 + 0.6 * out(t * 2.5)),
  opacity: begun(t) * (1 - within(t, 0.25, 1)),
});
/** A ring that runs outward. */
export const spread = (t: number, from: number, to: number): Pose => ({
  scale: way(out(t), from, to),
  opacity: begun(t) * (1 - within(t, 0.35, 1)),
});
/** A small star that lights up and goes out again, `times` in a loop. */
export const twinkle = (t: number, i: number, x: number, y: number, size = 1): Pose => {
  const own = (t + mixed(i)) % 1;
  return { x, y, turn: 60 * own, scale: size * arch(own * 1.6), opacity: own < 0.63 ? 1 : 0 };
};
/** Rises and fades, again and again. */
export const rising = (t: number, i: number, x: number, from: number, height: number, size = 1): Pose => {
  const own = (t + mixed(i, 4)) % 1;
  return {
    x: x + 8 * Math.sin(6 * own + i),
    y: from + height * own,
    scale: size * (0.5 + 0.5 * arch(own)),
    opacity: arch(own),
  };
};
