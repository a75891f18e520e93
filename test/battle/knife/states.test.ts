import { expect, it } from 'vitest';
import { acceptsState } from '../../../src/battle/knife/states';
import { KnifeState } from '../../../src/common/Types';

it.each([
  // current state, whether the knife still has to react to it, new state, whether the knife accepts the new state
  ['Attack', false, 'Attack', false],
  ['Capture', true, 'Attack', false],
  ['Capture', true, 'Defence', false],
  ['Capture', false, 'Attack', true],
  ['Release', true, 'Attack', false],
  ['Release', true, 'Capture', true],
  ['Init', true, 'Attack', true],
  ['Attack', true, 'Release', true],
] as const)('a knife in state %s (pending: %s) accepts state %s: %s', (current, pending, wanted, accepted) => {
  expect(acceptsState(KnifeState[current], pending, KnifeState[wanted])).toBe(accepted);
});
