/** If the tables lack a number that a second weapon reads, the weapon logs an error and goes on with other numbers. */
import { expect, test, vi } from 'vitest';
import { DWType } from '../../../src/common/Types';
import { openWorld } from '../../support/battle';
import { loadRealTables } from '../../support/tables';

test.each(Object.entries(DWType))(
  'the tables have all numbers that the second weapon %s (id %i) reads',
  (_, weapon) => {
    loadRealTables();
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    const { start, world } = openWorld({ record: { cur_sub: weapon } });
    start();
    world.player.enterDWStrong(true);
    const complaints = error.mock.calls.filter(([, about]) => about === weapon);
    expect(complaints, '`var` in data/upgrades.ts or its booster in data/given/merged.json is too short').toEqual([]);
  },
);
