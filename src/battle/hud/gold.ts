/** Gold is earned in fractions and paid in whole pieces. */
import type { Gold } from '../../common/amounts';

/** Shares add up to a hair less than their whole number, which must not cost a piece. */
export const wholeGold = (gold: number): Gold => Math.floor(gold + 1e-6);

/** What each of so many coins carries: the last takes what the others leave, so that the sum is the total. */
export function shares(coins: number, total: number): number[] {
  const list: number[] = [];
  let left = total;
  for (let i = 0; i < coins; i++) {
    list.push(i === coins - 1 ? left : total / coins);
    left -= total / coins;
  }
  return list;
}
