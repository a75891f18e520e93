/*
 * These tests check `outlineDistance`, `Motion` and `weaponsOwnedAt`. A bar is looked at four
 * times, 0.1 s apart, and each look makes a `Motion` from the one before. The last body and motion
 * form a `Thing`, whose distance from a point is then asked for now or for a later time; negative
 * distances lie inside the outline.
 */
import { expect, test } from 'vitest';
import { weaponsOwnedAt } from '../../data/tree';
import type { Body } from '../../src/engine/collision/body';
import { outlineDistance, type Thing } from '../../tools/autoplay/eyes';
import { Motion } from '../../tools/autoplay/Motion';

const RADIAN = Math.PI / 180;

/** A bar 600 long and 40 wide that begins at `from` and points to the right, turned anticlockwise by `degrees`. */
function bar(degrees: number, from = { x: 0, y: 0 }): Body {
  const [x, y] = [Math.cos(degrees * RADIAN), Math.sin(degrees * RADIAN)];
  const middle = { x: from.x + 300 * x, y: from.y + 300 * y };
  // (ux, uy) runs from the middle to one end and (vx, vy) from the middle to a long side. With a
  // radius of 0, `Motion` takes the angle from (ux, uy).
  return { ...middle, ux: 300 * x, uy: 300 * y, vx: -20 * y, vy: 20 * x, radius: 0 } as Body;
}
/** What the automatic player knows of a bar after four looks; `at` returns the bar for each time. */
function afterFourLooks(at: (seconds: number) => Body): Thing {
  const looks = [0, 0.1, 0.2, 0.3].map(at);
  let motion: Motion | undefined;
  // The first look has no predecessor and measures nothing, the second gives a velocity, and only
  // the third can give a bend, which needs two velocities.
  for (const body of looks) motion = new Motion(body, motion, 0.1);
  return { kind: 'hazard', body: looks.at(-1)!, motion: motion!, isAttackable: false };
}

test('the automatic player predicts where a bar that turns round one end will be', () => {
  const sweep = afterFourLooks((seconds) => bar(100 * seconds));
  // the bar has turned by 30 degrees now, and by 60 after 0.3 s
  for (const far of [100, 350, 590]) {
    const point = { x: far * Math.cos(60 * RADIAN), y: far * Math.sin(60 * RADIAN) };
    expect(outlineDistance(sweep, point, 0.3)).toBeLessThan(0);
    expect(outlineDistance(sweep, point)).toBeGreaterThan(20);
  }
});

test('the automatic player predicts where a flying bar will be, and finds the shortest path out of it', () => {
  const flight = afterFourLooks((seconds) => bar(0, { x: 0, y: 400 * seconds }));
  // The bar has risen to 400 * 0.3 = 120 and rises 80 more in 0.2 s. The point is 25 above that
  // centre line, so 5 outside the half width of 20.
  expect(outlineDistance(flight, { x: 300, y: 120 + 80 + 25 }, 0.2)).toBeCloseTo(5);
  expect(outlineDistance(flight, { x: 300, y: 125 })).toBeCloseTo(-15);
});

test('the automatic player expects a thing to move on even if hardly any time has passed since the last look', () => {
  const flight = afterFourLooks((seconds) => bar(0, { x: 0, y: 400 * seconds }));
  // 0.002 s is less than `LEAST_SECONDS`, so the earlier velocity is taken over. Measured from the
  // unmoved body it would be 0, and the distance 105 - 20 = 85.
  const motion = new Motion(flight.body, flight.motion, 0.002);
  expect(outlineDistance({ ...flight, motion }, { x: 300, y: 120 + 80 + 25 }, 0.2)).toBeCloseTo(5);
});

test('`weaponsOwnedAt` lists each second weapon from the stage on at which the player should own it', () => {
  // Gives the first stage from 1 to 449 whose list contains weapon `i + 1`, or undefined if none
  // does.
  const first = Array.from({ length: 9 }, (_, i) =>
    Array.from({ length: 449 }, (_, stage) => stage + 1).find((stage) => weaponsOwnedAt(stage).includes(i + 1)),
  );
  expect(first).toEqual([3, 11, 31, 53, 86, 147, 201, 251, 284]);
  expect(weaponsOwnedAt(449)).not.toContain(10);
});
