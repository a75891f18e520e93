/** The tables hold all the numbers that a second weapon reads. Where one is missing it would fight on with old ones. */
import { expect, test, vi } from 'vitest';
import { DWType } from '../../../src/common/Types';
import { openWorld } from '../../support/battle';
import { fillTables } from '../../support/tables';

test.each(Object.entries(DWType))('%s, weapon %i', (_, weapon) => {
  fillTables();
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { start, world } = openWorld({ record: { cur_sub: weapon } });
  start();
  world.player.enterDWStrong(true);
  const complaints = error.mock.calls.filter(([, about]) => about === weapon);
  expect(complaints, '`var` in data/upgrades.ts or its booster in data/given/merged.json is too short').toEqual([]);
});
