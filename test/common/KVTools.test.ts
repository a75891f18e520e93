/*
 * Checks the small helpers in `KVTools`: formatting, version comparison, random numbers, calendar
 * days, knife rings, view geometry and lists. Each test starts with a new headless game whose
 * clock is fixed, and the helpers for days and for the view depend on that shared state.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { KVTools } from '../../src/common/KVTools';
import { startHeadlessGame } from '../support/run';

/**
 * Half past midnight, so that one hour earlier is already another calendar day.
 */
const now = new Date(2024, 2, 1, 0, 30).getTime();
beforeEach(() => {
  startHeadlessGame({ now });
});

test.each([
  [999, '999'],
  [-5, '-5'],
  [1000, '1.00k'],
  [12_345, '12.3k'],
  [123_456, '123k'],
  [1_239_999, '1.23m'],
  [999_999_999, '999m'],
  [5_000_000_000, '5000m'],
])('the number %d is written as "%s"', (value, text) => {
  // Digits are cut off, not rounded: 1,239,999 becomes 1.23m. Millions are the largest unit here.
  expect(KVTools.numberToString(value)).toBe(text);
});

test.each([
  ['2.0.3', '2.0.3', 0],
  ['2.0.10', '2.0.9', 1],
  ['1', '1.0', -1],
  ['1.02', '1.2', 0],
  ['1.x', '1.2', 0],
])('comparing version %s with version %s returns %d', (a, b, order) => {
  // Parts are compared as numbers, so 10 is above 9 and `02` equals `2`. A part that is not a
  // number decides nothing, and a version with fewer parts is the lower one.
  expect(KVTools.version_compare(a, b)).toBe(order);
});

describe('random whole numbers', () => {
  // With 400 draws from at most four values, missing one of them by chance is practically
  // impossible.
  const distinctResults = (min: number, max: number) =>
    [...new Set(Array.from({ length: 400 }, () => KVTools.random_int(min, max)))].sort((a, b) => a - b);

  test('random_int returns all numbers from one limit to the other, both included', () => {
    expect(distinctResults(3, 6)).toEqual([3, 4, 5, 6]);
    expect(distinctResults(3, 3)).toEqual([3]);
    // A fractional lower limit is not rounded, and the upper limit is not exceeded.
    expect(distinctResults(0.5, 1)).toEqual([0.5, 1]);
  });
});

test('isLaterDay compares calendar days, not spans of 24 hours', () => {
  expect(KVTools.isLaterDay(now - 3_600_000)).toBe(true); // 23:30 of the day before, February 29
  expect(KVTools.isLaterDay(new Date(2024, 2, 1).getTime())).toBe(false);
  // A moment in the future does not count as an earlier day.
  expect(KVTools.isLaterDay(now + 86_400_000)).toBe(false);
  expect(KVTools.isLaterDay(0)).toBe(true);
});

test('the radius of a knife ring grows by 5 for each knife above six', () => {
  // For 20 knives, 14 are above six, which gives 140 + 14 * 5 = 210.
  expect([3, 6, 7, 20].map(KVTools.getRadiusByKnifeCount)).toEqual([140, 140, 145, 210]);
  // The edge and side radii lie 20 above and 20 below the ring radius of 145.
  expect(KVTools.getEdgeRadiusByKnifeCount(7)).toBe(165);
  expect(KVTools.getSideRadiusByKnifeCount(7)).toBe(125);
});

test('a point on the edge is in the view, and subScreen converts points to another origin', () => {
  GValue.Size_View = { width: 720, height: 1280 };
  expect(KVTools.isInSreen({ x: 720, y: 0 })).toBe(true);
  expect(KVTools.isInSreen({ x: 720, y: 0 }, 1)).toBe(false);
  // Only x changes, by half the width of the view: 400 - 360 = 40.
  expect(KVTools.subScreen(2, { x: 400, y: 10 })).toEqual({ x: 40, y: 10 });
});

test('arrContain finds the element 0, and arrRemove removes only the first of two equal elements', () => {
  const list = [0, 1, 0];
  expect(KVTools.arrContain(list, 0)).toBe(true);
  expect(KVTools.arrRemove(list, 0)).toBe(true);
  expect(list).toEqual([1, 0]);
  expect(KVTools.arrRemove(list, 7)).toBe(false);
});
