/** In the battle, gold is counted in fractions. The player is paid whole pieces. */
import type { Gold } from '../../common/amounts';

/** Rounds down. Adding fractions may give 12.9999999 instead of 13: that must not cost the player a piece of gold. */
export const wholeGold = (gold: number): Gold => Math.floor(gold + 1e-6);

/** Divides gold among coins. The last coin gets what is left, so that the sum is `total`. */
export function splitGold(coins: number, total: number): number[] {
  const goldPerCoin: number[] = [];
  let rest = total;
  for (let i = 0; i < coins; i++) {
    const isLast = i === coins - 1;
    goldPerCoin.push(isLast ? rest : total / coins);
    rest -= total / coins;
  }
  return goldPerCoin;
}
