/**
 * What the deaths of the spider, the bird and the scorpion have in common: limbs draw in one after the other, the body
 * trembles and swells, light breaks through its cracks, then the limbs fly off and the body vanishes in a flash.
 *
 * A figure adds `...ending.under` and `...ending.over` to its parts, behind and in front of the body, and `endingFrames`
 * to its atlas. Its death animation calls the functions below with the animation's time, from 0 to 1.
 */
import { type Art, faint, halo, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { palette } from '../kit/palette';
import { glows, pale } from './effects';
import { many, type Part, type Pose, type Poses } from './figure';
import { into, out, smooth, wave, within } from './motion';

/** Seconds of the spider's death animation: more than the 38 animation frames until it bursts, so it never starts again. */
export const ENDING = 1.3;

const RAYS = 7;
const CRACKS = 7;
const light = (frame: string, on: string, color: string): Part => ({ ...glows(frame, color), on });

/** Rays of light behind the body, on a bone in the middle of the body. */
export const under = (on: string): Record<string, Part> =>
  many(RAYS, 'endRay', () => light('endRay', on, palette.lemon));
export const over = (on: string): Record<string, Part> => ({
  // The inner end of each crack lies on the bone.
  ...many(CRACKS, 'endCrack', () => ({ frame: 'endCrack', on, y: 54 })),
  endHeart: light('endGlow', on, palette.lemon),
  endFlash: light('endGlow', on, pale),
});

/** How far limb `i` of `count` is drawn in, from 0 to 1. */
export const drawnIn = (t: number, i: number, count: number): number =>
  smooth(within(t, 0.04 + (0.4 * i) / count, 0.2 + (0.4 * i) / count));
/** Scale of the body while it swells. */
export const swollen = (t: number): number =>
  1 - 0.08 * smooth(within(t, 0, 0.08)) + 0.36 * into(within(t, 0.1, 0.92)) + 0.02 * wave(9 * t) * within(t, 0.3, 0.6);
/** Pose of the whole boss while it trembles. */
export const trembling = (t: number): Pose => {
  const force = 2 + 7 * within(t, 0.1, 0.9);
  return { x: force * wave(11 * t), y: 0.6 * force * wave(8 * t, 0.2), turn: 0.5 * force * wave(7 * t, 0.4) };
};
/** How far the i-th loose part has flown off, from 0 to 1. */
export const flown = (t: number, i = 0): number => out(within(t, 0.7 + 0.015 * (i % 5), 1));
/** Poses of the light and the cracks; `radius` is that of the body. */
export function lights(t: number, radius: number): Poses {
  const size = radius / 100;
  const open = within(t, 0.34, 0.9);
  return {
    ...(open > 0 && {
      ...many(RAYS, 'endRay', (i): Pose => {
        const angle = (360 / RAYS) * i + 50 * t;
        const long = size * (0.5 + 0.9 * within(open, 0.09 * ((i * 3) % RAYS), 1));
        const [x, y] = [Math.sin((angle * Math.PI) / 180), Math.cos((angle * Math.PI) / 180)];
        return {
          x: 110 * long * x,
          y: 110 * long * y,
          turn: angle,
          scale: [0.8 * size, long],
          opacity: 0.9 * open,
        };
      }),
      ...many(CRACKS, 'endCrack', (i): Pose | null => {
        const own = out(within(open, 0.07 * ((i * 3) % CRACKS), 0.9));
        const long = size * (0.3 + 0.7 * own) * (i % 3 ? 1 : 0.86);
        return own > 0
          ? {
              turn: (360 / CRACKS) * i + 14 * Math.sin(5 * i),
              scale: [size * (i % 2 ? -1 : 1) * (0.5 + 0.5 * own), long],
            }
          : null;
      }),
      endHeart: { scale: size * (0.2 + 0.5 * open), opacity: open },
    }),
    ...(t > 0.66 && {
      endFlash: { scale: size * (0.5 + 2.1 * into(within(t, 0.66, 0.95))), opacity: out(within(t, 0.66, 0.9)) },
    }),
  };
}

/** A forked crack full of light, which reaches from the middle to the edge of a body of radius 100. */
function crack(): Art {
  const arm = 'M0 44L8 17L-5 -4L5 -42M-5 -4L-21 -27';
  return stroke(arm, '#ff9a2e', 20, 'opacity=".7"') + stroke(arm, palette.lemon, 13) + stroke(arm, '#ffffff', 6);
}

// These images are so soft that half the resolution is enough.
const soft = { detail: 0.5 };
export const endingFrames = (): Frames => ({
  endCrack: frame(60, 108, crack(), soft),
  // A ray of light that gets wider away from the body.
  endRay: frame(
    60,
    160,
    faint('M-7 80L-28 -80H28L7 80Z', [
      [0, '#ffffff', 0],
      [1, '#ffffff', 0.9],
    ]),
    soft,
  ),
  endGlow: frame(
    150,
    150,
    halo(74, [
      [0, '#ffffff', 1],
      [0.5, '#ffffff', 0.9],
      [1, '#ffffff', 0],
    ]),
    soft,
  ),
});
