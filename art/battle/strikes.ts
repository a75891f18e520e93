/** What the second weapons send out: light, without an ink line. */
import { type Art, around, dice, flat, halo, place } from '../kit/draw';
import { box, type Point, star } from '../kit/outline';
import { arc, lightning } from './effects';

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

const yellow = '#ffe23d';
const violet = '#ff8bff';

/** A bolt of the Electricity, 236 high from edge to edge and drawn half as wide as it is shown. */
export function bolt(i: number, boosted: boolean): Art {
  const chance = dice((boosted ? 61 : 23) + 7 * i);
  const [top, bottom]: Point[] = [
    [0, -116],
    [0, 116],
  ];
  const color = boosted ? violet : yellow;
  const main = arc(top!, bottom!, chance, 15);
  return lightning(arc(top!, bottom!, chance, 17), 1.6, color) + lightning(main, boosted ? 5 : 3.6, color);
}
/** Arcs that crawl round the ring, 250 across. */
export function arcs(boosted: boolean): Art {
  const chance = dice(boosted ? 5 : 17);
  const color = boosted ? violet : yellow;
  const at = (angle: number, r: number): Point => [Math.cos(angle) * r, Math.sin(angle) * r];
  const one = () => lightning(arc(at(0, 104), at(0.95, 104), chance, 16), boosted ? 5 : 3.6, color);
  return (
    halo(122, [
      [0.62, color, 0],
      [0.84, color, boosted ? 0.55 : 0.4],
      [1, color, 0],
    ]) +
    around(5, one()) +
    around(5, one(), 36)
  );
}
