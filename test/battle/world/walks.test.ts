/*
 * Checks that a list may change while `Walks.each` goes through it, even from nested walks.
 */
import { expect, test } from 'vitest';
import { Walks } from '../../../src/battle/world/Walks';

test('`Walks.each` skips items that were removed meanwhile, also by another call of `each` within its callback', () => {
  const walks = new Walks();
  const list = ['a', 'b', 'c', 'd'].map((name) => ({ name }));
  const [, b, c] = list;
  const stepped: string[] = [];
  walks.each(list, ({ name }) => {
    stepped.push(name);
    if (name !== 'a') return;
    walks.remove(list, b!);
    walks.each(list, (one) => {
      stepped.push(`a${one.name}`);
      // The inner walk removes `c`, which the outer walk has not reached yet, so both must skip
      // it. `e` is added during the walk and gets no turn.
      if (one.name === 'a') walks.remove(list, c!);
    });
    list.push({ name: 'e' });
  });
  expect(stepped).toEqual(['a', 'aa', 'ad', 'd']);
});
