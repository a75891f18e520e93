/*
 * Checks that CPoolMgr fills its node pools, hands nodes out, takes them back and reports failed
 * requests. createPools supplies ten simple prefabs; after that init and initGamePool fill
 * different pools, and the getters depend on these having run.
 */
import { expect, test, vi } from 'vitest';
import { PoolType } from '../../src/common/Types';
import { Node } from '../../src/engine';
import { CPoolMgr } from '../../src/services/CPoolMgr';
import { startHeadlessGame } from '../support/run';

function createPools() {
  startHeadlessGame();
  const pools = new Node().getOrAdd(CPoolMgr);
  pools.prefabArray = Array.from({ length: 10 }, (_, i) => ({ name: `p${i}`, instantiate: () => new Node(`p${i}`) }));
  return pools;
}

test('node pools are filled in two steps, and an empty pool creates new nodes', () => {
  const pools = createPools();
  pools.init();
  // Pools that still show 0 here are filled by initGamePool, which leaves the others at their
  // size.
  expect(pools.poolArray.map((pool) => pool.size)).toEqual([1, 1, 1, 30, 0, 0, 0, 0, 6, 0]);

  pools.initGamePool();
  expect(pools.poolArray.map((pool) => pool.size)).toEqual([1, 1, 1, 30, 60, 5, 1, 0, 6, 10]);

  // The pool holds 60 enemies, so the last one has to be created on demand. The set also shows
  // that no node is handed out twice.
  const enemies = new Set(Array.from({ length: 61 }, () => pools.getEnemy()));
  expect([enemies.size, enemies.has(null)]).toEqual([61, false]);

  const spark = pools.getCollEffect()!;
  pools.put(PoolType.EFFECT, spark);
  expect(pools.getCollEffect()).toBe(spark);
});

test('the error for a missing pool or node names the type of the pool', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const pools = createPools();
  expect(pools.getKnife()).toBeNull();
  pools.initGamePool();
  expect(pools.get(PoolType.COUNT)).toBeNull();
  pools.put(PoolType.PROP, null);
  // The types follow the order of the calls: the knife pool before any filling, COUNT, which lies
  // one past the last pool, and the attempt to put null into an existing pool.
  expect(error.mock.calls.flat()).toEqual([3, 10, 5].map((type) => `can't get pool of type:${type}`));
});
