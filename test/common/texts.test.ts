/*
 * Checks the texts for amounts and countdowns. Amounts are cut off, not rounded: 1999 gives
 * `1.99k` with three digits and `1.9k` with one decimal.
 */
import { expect, test } from 'vitest';
import { getNumK, getNumString, getTimeSecondStr } from '../../src/common/texts';

test.each([
  [999, '999'],
  [1000, '1.00k'],
  [1005, '1.00k'],
  [1999, '1.99k'],
  [99_999, '99.9k'],
  [999_999, '999k'],
  [1_200_000, '1.20m'],
  [999_999_999, '999m'],
  [1e9, '1.00b'],
  [1e12, '1000b'],
])('getNumString(%d) returns "%s"', (n, text) => expect(getNumString(n)).toBe(text));

test.each([
  [999, '999'],
  [1000, '1k'],
  [1050, '1k'],
  [1999, '1.9k'],
  [12_345, '12.3k'],
  [1_500_000, '1500k'],
])('getNumK(%d) returns "%s"', (n, text) => expect(getNumK(n)).toBe(text));

// The hours appear only when they are not 0, and they wrap at 60, so 216,000 s looks like 0.
test.each([
  [0, '00:00'],
  [59, '00:59'],
  [61, '01:01'],
  [3599, '59:59'],
  [3600, '01:00:00'],
  [3661, '01:01:01'],
  [215_999, '59:59:59'],
  [216_000, '00:00'],
])('a countdown of %d seconds shows "%s"', (seconds, text) => expect(getTimeSecondStr(seconds)).toBe(text));
