/** Checks the rows of flowers: their heads and vines. */
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { readNumbers } from '../references';
import { type AttackForms, acceptAnything, itemListCheck, oneItemCheck, readAttacksWithItems } from './common';

/**
 * None of these kinds has `warningSeconds`, so `faultOfAttack` checks only the form of their
 * parameters and no warning time.
 */
export const flowerAttacks: AttackForms = {
  1: { check: itemListCheck(4) },
  2: { check: itemListCheck(5) },
  3: { check: itemListCheck(3) },
  4: { check: acceptAnything },
  5: { check: oneItemCheck(2) },
};

export const flowerRules: Rules = {
  *'a flower has all heads and vines that its attacks use'(): Generator<Fault> {
    for (const { id, head, vine, attack } of Object.values(GConfig.MapBossFlowerDict)) {
      // Only the first number of each head counts here. A shorter list such as 0, 1 passes, while
      // 1, 0 or a fourth head is reported.
      const heads = head.map((text) => readNumbers(text)[0]);
      if (heads.length > 3 || heads.some((number, i) => number !== i))
        yield `boss_flower ${id}, head: the heads must have the numbers 0, 1 and 2 in this order, not ${heads.join()}`;

      const vines = vine.map((text) => readNumbers(text)[0]);
      // Kinds 4 and 5 have no entry, so the loop below skips them. For the others, the first
      // number of each item must be in the list: a kind 1 item that starts with 3 needs a vine
      // with number 3.
      const partsByAttack: Readonly<Record<number, typeof heads>> = { 1: vines, 2: heads, 3: heads };
      for (const { attackNumber, type, items } of readAttacksWithItems(attack)) {
        const parts = partsByAttack[type];
        if (!parts) continue;
        for (const [number] of items.map(readNumbers))
          if (!parts.includes(number))
            yield `boss_flower ${id}, attack ${attackNumber}: there is no head or vine ${number}, only ${parts.join()}`;
      }
    }
  },
};
