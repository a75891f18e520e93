/** Paper lanterns on a string, seen from above. They hang between the members of the boss Circle. */
import { type Art, filled, place, repeat, stroke } from '../kit/draw';
import { litFromPoint } from '../kit/light';
import { curve, ellipse } from '../kit/outline';
import { ink, palette } from '../kit/palette';

const string = 'M-39 -4Q-20 9 0 4T39 -4';
const lamps: readonly (readonly [x: number, y: number, size: number, color: string])[] = [
  [-23, 3, 0.75, palette.orange],
  [23, 1, 0.75, palette.orange],
  [0, 4, 1, palette.coral],
];

/** For a frame of 80 x 40 units. */
export const lanterns = (): Art =>
  stroke(string, ink, 6) +
  stroke(string, palette.gold, 2.4) +
  repeat(lamps.length, (i) => {
    const [x, y, size, base] = lamps[i]!;
    const paper = litFromPoint(curve('-12,0 -8,-10 8,-10 12,0 8,10 -8,10'), {
      base,
      light: palette.lemon,
      lineWidth: 4,
      darkEdge: 2,
      lightRadius: 15,
      inside: stroke('M-5 -12Q-8 0 -5 12M5 -12Q8 0 5 12', ink, 1.5, 'opacity=".35"'),
    });
    return place(x, y, paper + filled(ellipse(0, 0, 3.4), '#fffbe2'), { scale: size });
  });
