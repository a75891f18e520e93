/** Checks the rows of knife bosses: how many knives they lose. */
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { readNumbers } from '../references';

export const knifeRules: Rules = {
  *'a knife boss loses only knives that it has'(): Generator<Fault> {
    for (const { id, knifeCount, dropParam1, dropParam2 } of Object.values(GConfig.BossKnifeDict)) {
      // An empty column means no losses, so it must give an empty list rather than one entry read
      // from an empty text.
      const readLosses = (text: string) => (text ? text.split('#').map(readNumbers) : []);
      const [first, second] = [readLosses(dropParam1), readLosses(dropParam2)];

      // The number of lost knives is second in an entry of `dropParam1`, but third in one of
      // `dropParam2`. Losses of 3, 4 and 5 make 12, which is reported for a boss with 10 knives;
      // losing exactly all of them is allowed.
      const lostCounts = [...first.map(([, lost = 0]) => lost), ...second.map(([, , lost = 0]) => lost)];
      const allLost = lostCounts.reduce((a, b) => a + b, 0);
      if (allLost > knifeCount)
        yield `boss_knife ${id}, par1 and par2: the boss loses ${allLost} knives, but has only ${knifeCount}`;
      if (second.some(([, , lost = 0, thrown = 0]) => thrown > lost))
        yield `boss_knife ${id}, par2: in "${dropParam2}" the boss throws more knives than it loses`;
    }
  },
};
