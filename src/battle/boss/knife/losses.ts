/** When a knife bearer loses knives: at shares of the blood with which it came. */
import { KVTools } from '../../../common/KVTools';

export interface Loss {
  /** Of its blood, at which it happens. */
  share: number;
  /** Knives that become blades of the hero, and knives that leave nothing. */
  thrown: number;
  discarded: number;
}

const groups = (text: string): number[][] =>
  text === '' ? [] : text.split('#').map((group) => KVTools.stringToNumber(group, '*'));

/** "percent*all*thrown" each. */
export const readLosses = (text: string): Loss[] =>
  groups(text).map(([percent = 0, all = 0, thrown = 0]) => ({ share: percent / 100, thrown, discarded: all - thrown }));

/** "from*to*count*thrown" each: single knives, spread evenly between two percentages; chance draws which are thrown. */
export function drawLosses(text: string): Loss[] {
  return groups(text).flatMap(([from = 0, to = 0, count = 0, thrown = 0]) => {
    const left = Array.from({ length: count }, (_, i) => i);
    const drawn = new Set<number>();
    while (drawn.size < Math.min(thrown, count)) drawn.add(left.splice(KVTools.random_int(0, left.length - 1), 1)[0]!);
    const step = (from - to) / (count + 1);
    return Array.from({ length: count }, (_, i) => ({
      share: (from - step * (i + 1) + KVTools.random_int(-2, 2)) / 100,
      thrown: drawn.has(i) ? 1 : 0,
      discarded: drawn.has(i) ? 0 : 1,
    }));
  });
}
