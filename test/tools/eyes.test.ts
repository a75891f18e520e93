import { expect, test } from 'vitest';
import { weaponsOwnedAt } from '../../data/tree';
import type { Body } from '../../src/engine/collision/body';
import { outlineDistance, type Thing } from '../../tools/autoplay/eyes';
import { Motion } from '../../tools/autoplay/Motion';

const RADIAN = Math.PI / 180;

/** A line 600 long and 40 wide, so many degrees anticlockwise from the right-hand direction; it begins at `from`. */
function line(degrees: number, from = { x: 0, y: 0 }): Body {
  const [x, y] = [Math.cos(degrees * RADIAN), Math.sin(degrees * RADIAN)];
  const middle = { x: from.x + 300 * x, y: from.y + 300 * y };
  return { ...middle, ux: 300 * x, uy: 300 * y, vx: -20 * y, vy: 20 * x, radius: 0 } as Body;
}
/** What an eye knows after four looks in a row. */
function seen(at: (seconds: number) => Body): Thing {
  const looks = [0, 0.1, 0.2, 0.3].map(at);
  let motion: Motion | undefined;
  for (const body of looks) motion = new Motion(body, motion, 0.1);
  return { kind: 'hazard', body: looks.at(-1)!, motion: motion!, isPrey: false };
}

test('a line that turns round a boss is seen to turn', () => {
  const sweep = seen((seconds) => line(100 * seconds));
  // 30 degrees now, 60 after 0.3 s; its tip would be far outside if it flew on straight
  for (const far of [100, 350, 590]) {
    const point = { x: far * Math.cos(60 * RADIAN), y: far * Math.sin(60 * RADIAN) };
    expect(outlineDistance(sweep, point, 0.3)).toBeLessThan(0);
    expect(outlineDistance(sweep, point)).toBeGreaterThan(20);
  }
});

test('a line that flies is seen to fly, and the way out of it is the short one', () => {
  const flight = seen((seconds) => line(0, { x: 0, y: 400 * seconds }));
  expect(outlineDistance(flight, { x: 300, y: 120 + 80 + 25 }, 0.2)).toBeCloseTo(5);
  expect(outlineDistance(flight, { x: 300, y: 125 })).toBeCloseTo(-15);
});

test('what moved before time stood still is expected to move on', () => {
  const flight = seen((seconds) => line(0, { x: 0, y: 400 * seconds }));
  const motion = new Motion(flight.body, flight.motion, 0.002);
  expect(outlineDistance({ ...flight, motion }, { x: 300, y: 120 + 80 + 25 }, 0.2)).toBeCloseTo(5);
});

test('a player has the second weapons that the tree gives by then', () => {
  const first = Array.from({ length: 9 }, (_, i) =>
    Array.from({ length: 449 }, (_, stage) => stage + 1).find((stage) => weaponsOwnedAt(stage).includes(i + 1)),
  );
  expect(first).toEqual([3, 11, 31, 53, 86, 147, 201, 251, 284]);
  expect(weaponsOwnedAt(449)).not.toContain(10);
});
