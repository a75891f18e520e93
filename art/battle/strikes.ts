/** What the second weapons send out: light, without an ink line. */
import { type Art, flat, halo, place } from '../kit/draw';
import { box, star } from '../kit/outline';

const white = '#ffffff';
const pink = '#ff2fa4';

/** A beam of the Laser, 54 high and the same at every height, so that it can be stretched. `half`: with its glow. */
export function ray(half: number, edge = pink): Art {
  const band = (share: number, fill: string, opacity: number) =>
    flat(box(-half * share, -27, 2 * half * share, 54), fill, `opacity="${opacity}"`);
  return (
    band(1, edge, 0.22) + band(0.72, edge, 0.45) + band(0.5, edge, 1) + band(0.32, '#ffc4ea', 1) + band(0.2, white, 1)
  );
}
/** Where it leaves the ring, 56 across. */
export const muzzle = (i: number): Art =>
  halo(27, [
    [0.25, white, 1],
    [0.5, pink, 0.8],
    [1, pink, 0],
  ]) + place(0, 0, flat(star(4, 25 - i * 5, 5), white), { turn: i * 45 });
/** Where it burns its victim, 84 across. */
export const contact = (i: number): Art =>
  halo(36, [
    [0.15, white, 1],
    [0.45, pink, 0.75],
    [1, pink, 0],
  ]) +
  place(0, 0, flat(star(7, 41 - (i % 2) * 8, 11), '#ff8ad0', 'opacity=".9"'), { turn: i * 22 }) +
  place(0, 0, flat(star(5, 28 + i * 3, 9), white), { turn: i * 40 });
