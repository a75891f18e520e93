/**
 * How bosses end, for all of them alike. In 1.27 seconds the limbs draw in one after the other, the body trembles and
 * swells, light breaks through cracks, then what it wears and its limbs fly off and it is gone in a flash; the game's own
 * splash follows.
 *
 * A figure takes `...ending.under` and `...ending.over` into its parts, below and above the body, `endingFrames` into its
 * atlas, and asks the functions below for a clip of `ENDING` seconds whose time runs from 0 to 1.
 */
import { type Art, dice, faint, halo, place, stroke } from '../kit/draw';
import { type Frames, film, frame } from '../kit/frames';
import { round } from '../kit/outline';
import { palette } from '../kit/palette';
import { into, many, out, type Part, type Pose, type Poses, smooth, wave, within } from './figure';

/** A little more than the 38 frames that the game waits, so that the clip does not begin again. */
export const ENDING = 1.3;

const RAYS = 7;
/** The soft pictures are drawn so much smaller than they are shown: nobody sees it, and the files stay light. */
const SOFT = 2;
const light = (frame: string, on: string, color: string): Part => ({ frame, on, color, additive: true });

/** Parts on the bone `on`, whose middle is that of the body. */
export const under = (on: string): Record<string, Part> =>
  many(RAYS, 'endRay', () => light('endRay', on, palette.lemon));
export const over = (on: string): Record<string, Part> => ({
  endCracks: { frame: 'endCrack0', on },
  endFlash: light('endGlow', on, '#fffbe2'),
});

/** Of the limb `i` of `count`: 0 stretched, 1 drawn in. */
export const drawnIn = (t: number, i: number, count: number): number =>
  smooth(within(t, 0.04 + (0.4 * i) / count, 0.2 + (0.4 * i) / count));
/** Of the body. */
export const swollen = (t: number): number =>
  1 - 0.08 * smooth(within(t, 0, 0.08)) + 0.36 * into(within(t, 0.1, 0.92)) + 0.02 * wave(9 * t) * within(t, 0.3, 0.6);
/** Of the whole boss. */
export const trembling = (t: number): Pose => {
  const force = 2 + 7 * within(t, 0.1, 0.9);
  return { x: force * wave(11 * t), y: 0.6 * force * wave(8 * t, 0.2), turn: 0.5 * force * wave(7 * t, 0.4) };
};
/** How far what flies off has come, 0 to 1. */
export const flown = (t: number, i = 0): number => out(within(t, 0.7 + 0.015 * (i % 5), 1));
/** Light and cracks, of a body so large. */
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
          scale: [SOFT * 0.8 * size, SOFT * long],
          opacity: 0.9 * open,
        };
      }),
      endCracks: { frame: `endCrack${Math.min(2, Math.floor(open * 3))}`, scale: SOFT * size },
    }),
    ...(t > 0.66 && {
      endFlash: { scale: SOFT * size * (0.5 + 2.1 * into(within(t, 0.66, 0.95))), opacity: out(within(t, 0.66, 0.9)) },
    }),
  };
}

/** Cracks that run over a body of radius 100; they grow from 0 to 2. */
function cracks(stage: number): Art {
  const chance = dice(77);
  const arms = Array.from({ length: 7 }, (_, i) => {
    const angle = ((i + 0.5 * chance()) / 7) * 2 * Math.PI;
    const at = (far: number, off: number) =>
      `${round(100 * far * Math.cos(angle + off))} ${round(100 * far * Math.sin(angle + off))}`;
    const [a, b, c] = [0.3 * chance(), -0.25 * chance(), 0.2 * chance()];
    const steps = [
      `M${at(0.1, 0)}L${at(0.34, a)}`,
      `L${at(0.56, b)}`,
      `L${at(0.9, c)}M${at(0.56, b)}L${at(0.78, b - 0.3)}`,
    ];
    return steps.slice(0, 1 + Math.max(0, stage - (i % 2))).join('');
  }).join('');
  const width = 7 + 3 * stage;
  return (
    stroke(arms, '#ff9a2e', width + 7, 'opacity=".7"') +
    stroke(arms, palette.lemon, width) +
    stroke(arms, '#ffffff', width * 0.45)
  );
}

export const endingFrames = (): Frames => ({
  ...film('endCrack', 3, 200 / SOFT, 200 / SOFT, (_t, i) => place(0, 0, cracks(i), { scale: 1 / SOFT })),
  // Widens away from the body.
  endRay: frame(
    30,
    80,
    faint('M-3.5 40L-14 -40H14L3.5 40Z', [
      [0, '#ffffff', 0],
      [1, '#ffffff', 0.9],
    ]),
  ),
  endGlow: frame(
    75,
    75,
    halo(37, [
      [0, '#ffffff', 1],
      [0.5, '#ffffff', 0.9],
      [1, '#ffffff', 0],
    ]),
  ),
});
