/*
 * Checks how enemies, knives and allies are created: the stock that is filled before a stage, the
 * blood and the places of new enemies, and the rules by which some are left out. Nearly everything
 * goes through `addEntitySys`, whose nodes are pooled, so a removed enemy's node and entity serve
 * the next one. Several tests therefore look for traces of the former use. `GValue` and the tables
 * in `GConfig` are shared state that the tests set before they create anything.
 */
import { expect, test, vi } from 'vitest';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { randomEnemyData } from '../../../src/battle/spawn/enemies';
import { ShadowMode } from '../../../src/battle/world/ShadowOwnerComponent';
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { KVTools } from '../../../src/common/KVTools';
import { EnemyAttr, StageType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigAttrData } from '../../../src/config/records/stages';
import { Sprite } from '../../../src/engine';
import { TData } from '../../../src/save/TData';
import { addMonster, openWorld } from '../../support/battle';

/**
 * An area without size, so that each enemy stands exactly on the point and its position can be
 * compared.
 */
const at = (x: number, y: number) => ({ x, y, width: 0, height: 0 });

// The columns after the type are the ticks until `done`, and the enemies and knives in stock by
// then. One tick less must not be enough.
test.each([
  ['boss', StageType.Boss, 2, 10, 0],
  ['gold', StageType.Gold, 7, 60, 0],
  ['normal', StageType.Normal, 13, 90, 30],
])(
  'before a %s stage, its stock of enemies and knives is created in several ticks',
  (_kind, type, ticks, enemies, knives) => {
    const { world, step } = openWorld();
    const { enemyNode, itemNode } = world.addEntitySys;
    // `itemNode` may already have children, so only the increase counts as stock.
    const before = itemNode.children.length;
    world.levelType = type;
    const done = vi.fn();
    world.addEntitySys.preLoadStart(done);
    step(ticks - 1);
    expect(done).not.toHaveBeenCalled();
    step();
    expect([done.mock.calls.length, enemyNode.children.length, itemNode.children.length - before]).toEqual([
      1,
      enemies,
      knives,
    ]);
    // Enemies in stock wait inactive and far to the left of the view.
    expect(enemyNode.children.every(({ active, x }) => !active && x === -10000)).toBe(true);
  },
);

test('enemies created on the home screen are not created again while the stage loads', () => {
  const { world, step } = openWorld();
  const { enemyNode } = world.addEntitySys;
  world.addEntitySys.startFillingStock(StageType.Gold);
  // 13 ticks create 52 enemies, four per tick. The stage then adds only the missing 8; without
  // regard to the stock there would be 112.
  step(13);
  expect(enemyNode.children).toHaveLength(52);
  world.levelType = StageType.Gold;
  const done = vi.fn();
  world.addEntitySys.preLoadStart(done);
  step(2);
  expect([done.mock.calls.length, enemyNode.children.length]).toEqual([1, 60]);
});

test('the edge ring is added only once, with six knives; each further knife makes it larger', () => {
  const { world, step } = openWorld();
  const { player, addEntitySys: sys } = world;
  const ring = vi.spyOn(player, 'edgeRadiusChange');
  sys.addPlayerFollowEdge();
  sys.addPlayerFollowEdge();
  step(2);
  // The edge ring has six of the 12 knives. A second ring would bring the total to 18.
  expect([player.followPlayerEdge!.knivesCmp.knives.length, world.knifes.length]).toEqual([6, 12]);
  expect(ring.mock.calls[0]).toEqual([160]);
  // Seven knives more than the first six make the radius 35 larger than 160, which is 5 for each.
  expect(KVTools.getEdgeRadiusByKnifeCount(13)).toBe(195);
});

test('the factors for knife rings and for lost stages change the blood of a new enemy only once', () => {
  const { world } = openWorld();
  // 100 * 1.3 * 0.8 = 104. If the factors piled up from one enemy to the next, the second would
  // have 108.16.
  Object.assign(GValue, { EdgeKnifeEnemyBloodFactor: 1.3, StageFailFinish: true, FailRatio: 0.8 });
  const enemies = world.addEntitySys.AddEnemy(addMonster(1), 3, at(10, 20));
  expect(enemies.map(({ data, node }) => [data.blood, node.x, node.y])).toEqual(Array(3).fill([104, 10, 20]));
  // `GValue` is shared, so the factors would otherwise change the blood in later tests.
  Object.assign(GValue, { EdgeKnifeEnemyBloodFactor: 1, StageFailFinish: false });
});

test('enemies that must not appear in a stage, or have no row, are not created', () => {
  const { world } = openWorld();
  const { addEntitySys: sys } = world;
  // An enemy names its skills by the ids of attribute rows, so each skill needs a row of its own
  // before the enemy can refer to it.
  const skill = (id: number, attr: number) => {
    GConfig.addAttrData(Object.assign(new ConfigAttrData(), { id, attr }));
    return addMonster(id, { attr: [id, 99999] });
  };
  const joined = skill(70, EnemyAttr.Connect);
  const tenfold = skill(71, EnemyAttr.TenTimes);
  // Returns how many enemies were created from each of the two rows, `joined` first.
  const made = (offer: string, stage: number) => {
    GConfig.addGbData(Enum_Gb.TimesTen, offer);
    world.curLevel = stage;
    return [joined, tenfold].map((row) => sys.AddEnemy(row, 1, at(0, 0)).length);
  };
  vi.spyOn(TData, 'getTenTimesStage').mockReturnValue(12);
  // `joined` is refused in each case. `tenfold` appears only if the offer is '1' and the stage is
  // later than the 12 that `getTenTimesStage` returns; stage 12 itself does not count.
  expect([made('1', 13), made('1', 12), made('1', 11), made('0', 13)]).toEqual([[0, 1], [0, 0], [0, 0], [0, 0]]); // biome-ignore format: one line
  expect(sys.addSleepEnemys(404, { x: 0, y: 0 })).toBeNull();
  expect(sys.addPauseEnemy(404, 3, 1, [])).toEqual([]);
});

test('a pooled node keeps its shadow, and serves only one enemy even if it was returned to the pool twice', () => {
  const { world, step } = openWorld();
  const { addEntitySys: sys } = world;
  const frames = vi.spyOn(GValue.Atlas_Shadow, 'frame');
  // a member of the boss Circle, whose shadow follows it in another way
  const first = sys._addEntityEnemy(
    randomEnemyData(addMonster(1, { imageId: 114 })),
    { x: 0, y: 0 },
    ShadowMode.Member,
  );
  expect(frames).toHaveBeenLastCalledWith('se_113');
  const { node, shadow } = first!;
  // The node is moved to another parent first, to show that its removal brings it back to
  // `enemyNode`.
  world.player.node.add(node);
  sys.removeEnemy(node);
  // If the second return put the node into the pool again, the two enemies created below would
  // share it.
  sys.removeEnemy(node);
  expect([node.active, node.parent === sys.enemyNode]).toEqual([false, true]);
  const [again] = sys.AddEnemy(addMonster(1, { imageId: 122 }), 1, at(5, 5));
  // The number in the shadow's name is not the image id minus a constant: 114 leads to 113, but
  // 122 to 120.
  expect(frames).toHaveBeenLastCalledWith('se_120');
  expect([again!.node, again!.shadow]).toEqual([node, shadow]);
  expect(shadow.get(Sprite)).not.toBeNull();
  // Although the map is displaced by 300, the shadow must end up 20 to the right of its enemy. It
  // follows in the usual way again, and no longer as that of a member.
  world.mapMgr.mapBottom.x = 300;
  step();
  expect(shadow.x).toBe(node.x + 20);
  const [other] = sys.AddEnemy(addMonster(1), 1, at(5, 5));
  expect(other!.node).not.toBe(node);
});

test('groups appear beyond the edge to which the path leads, waves beyond the edge they name', () => {
  const { world } = openWorld();
  const { addEntitySys: sys, mapMgr } = world;
  addMonster(1);
  Object.assign(mapMgr.mapTop, { x: 50, y: -700 });
  const box = (enemies: readonly EntityEnemy[]) => {
    const places = enemies.map(({ node }) => node.toWorld());
    const [xs, ys] = [places.map(({ x }) => x), places.map(({ y }) => y)];
    return { left: Math.min(...xs), right: Math.max(...xs), low: Math.min(...ys), high: Math.max(...ys) };
  };
  // The area is relative to the centre of the view, (360, 640): x runs from 360 - 420 = -60 to
  // 780, and y from 640 - 350 = 290 to 1790. Beyond the left edge only the y range matters, beyond
  // the top edge only the x range.
  const area = { x: -420, y: -350, width: 840, height: 1500 };
  mapMgr.curDirTag = 3;
  const left = box(sys.addContinueEnemys('1,60', area));
  expect(left.left).toBeGreaterThanOrEqual(-180);
  expect(left.right).toBeLessThanOrEqual(-155);
  expect([left.low >= 290, left.high <= 1790, left.high - left.low > 900]).toEqual([true, true, true]);
  mapMgr.curDirTag = 1;
  const top = box(sys.addContinueEnemys('1,60', area));
  expect([top.low >= 1435, top.high <= 1460, top.left >= -60, top.right <= 780]).toEqual([true, true, true, true]);

  // The first range leads outwards from x = 870, to 920 at most; the second lies around the middle
  // of the height, 640 - 100 to 640 + 100.
  const ranges = [{ x: 0, y: 50 }, { x: -100, y: 100 }]; // biome-ignore format: one line
  const right = box(sys.addPauseEnemy(1, 60, 4, ranges));
  expect([right.left >= 870, right.right <= 920, right.low >= 540, right.high <= 740]).toEqual(Array(4).fill(true));
});

test('an enemy that a boss throws out is harmless for 0.4 s, but not the next enemy on its node', () => {
  const { world, step } = openWorld();
  const { addEntitySys: sys } = world;
  const row = addMonster(1);
  const thrown = sys.addBossFireEnemys(1, { x: 0, y: 1 }, { x: 100, y: 100 })!;
  const until = (ticks: number) => {
    step(ticks);
    return thrown.isJustThrown;
  };
  // 23 ticks are still within 0.4 s, 25 are not.
  expect([until(0), until(23), until(2)]).toEqual([true, true, false]);
  const other = sys.addBossFireEnemys(1, { x: 0, y: 1 }, { x: 100, y: 100 })!;
  // This enemy is removed while it is still harmless, so the flag is set when its entity is used
  // again and has to be cleared.
  sys.removeEnemy(other.node);
  const [next] = sys.AddEnemy(row, 1, at(0, 0));
  expect([next, next!.isJustThrown]).toEqual([other, false]);
});

test('dropped knives start at the same position, each with a different rotation', () => {
  const { world } = openWorld();
  const knives = world.addEntitySys.addDropKnife(3, { x: 100, y: 200 }, { x: 0, y: 1 });
  expect(knives.map(({ node }) => [node.x, node.y])).toEqual(Array(3).fill([100, 200]));
  expect(new Set(knives.map(({ node }) => node.rotation)).size).toBe(3);
});

test('no ally is added if the table has no row for it', () => {
  const { world } = openWorld();
  expect(world.addEntitySys.addFriend(99)).toBeNull();
  expect(world.Friends.size).toBe(0);
});
