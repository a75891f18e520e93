/*
 * Checks the conversions between rotations in degrees and direction vectors, where 0 points to
 * negative y and 90 to negative x.
 */
import { expect, test } from 'vitest';
import { GFunc } from '../../src/services/GFunc';

test.each([
  [0, [0, -8]],
  [90, [-8, 0]],
  [180, [0, 8]],
  [270, [8, 0]],
  [360, [0, -8]],
  [-90, [8, 0]],
  [630, [8, 0]],
  [Number.NaN, [0, 0]],
])('rotation %d becomes the vector %j', (rotation, [x, y]) => {
  expect(GFunc.get_speedXY_by_rotate(rotation, 8)).toEqual({ x, y });
});

test.each([
  [0, -1, 0],
  [-1, 0, 90],
  [0, 1, 180],
  [1, 0, 270],
  [-1, -1, 45],
  [1, -1, 315],
  [0, 0, 270],
])('the vector (%d, %d) has the rotation %d', (x, y, rotation) =>
  expect(GFunc.get_rotate_by_xy(x, y)).toBeCloseTo(rotation),
);

test('getTarRotate returns a rotation that is reached by the shorter turn', () => {
  expect([GFunc.getTarRotate(350, 10), GFunc.getTarRotate(10, 350), GFunc.getTarRotate(0, 180)]).toEqual([
    370, -10, 180,
  ]);
  // Whole turns in the starting value are kept: 690 points like 330, so 120 more degrees give 810,
  // which points like 90.
  expect([GFunc.getTarRotate(690, 90), GFunc.getTarRotate(-700, 30)]).toEqual([810, -690]);
});
