/** Tests snakes with the game's own table rows and images: the images set the distance between segments. */
import { describe, expect, it, vi } from 'vitest';
import { registeredBosses } from '../../../../src/battle/boss/live';
import type { CEntitySnake } from '../../../../src/battle/boss/snake/CEntitySnake';
import { IceGland } from '../../../../src/battle/deputy/ice/IceGland';
import { E_CTag } from '../../../../src/common/CommonEnum';
import { GValue } from '../../../../src/common/GValue';
import { BossType, DWType, EnemyBuff } from '../../../../src/common/Types';
import { PfNum } from '../../../../src/common/widgets/PfNum';
import { GConfig } from '../../../../src/config/GConfig';
import { Collider, type Node } from '../../../../src/engine';
import { GAudio } from '../../../../src/services/GAudio';
import { frameTime } from '../../../support/battle';
import { stepUntil } from '../../../support/engine';
import { addRow } from '../arena';
import { openSnakeStage, segmentNodes } from './pit';

/**
 * Compares local coordinates, so both nodes must have the same parent.
 */
const distance = (a: Node, b: Node) => Math.hypot(a.x - b.x, a.y - b.y);
const cutTail = (snake: CEntitySnake, damage: number) => snake.attack(0, damage, E_CTag.Boss_SnakeTail);

describe('a snake', () => {
  it('enters in about five seconds, then waits until the fight begins', () => {
    const { snake, ready, runSeconds, step } = openSnakeStage();
    const boss = snake(1);
    runSeconds(4.9);
    expect(ready).not.toHaveBeenCalled();
    // 12 ticks are 0.2 s, so the entrance must end between 4.9 s and 5.1 s.
    step(12);
    expect(ready.mock.calls).toEqual([[boss]]);
    const [head] = segmentNodes(boss);
    const { x, y } = head!.toWorld();
    expect(y > 698 && y < 704).toBe(true);
    runSeconds(1);
    expect(head!.toWorld()).toEqual({ x, y });
    boss.setBossBegin(true);
    step(60);
    expect(head!.toWorld()).not.toEqual({ x, y });
  });

  it('moves 220 units per second while the finger is down, and stops while it is lifted', () => {
    const { world, snake, step } = openSnakeStage();
    const boss = snake(4);
    const [head] = segmentNodes(boss);
    const distanceInOneSecond = () => {
      let sum = 0;
      for (let i = 0; i < 60; i++) {
        const { x, y } = head!;
        step();
        // Adds up the way of each tick instead of measuring from start to end, because a curved
        // path would make the straight distance too short. Snake 4 has no entrance, so it can be
        // measured at once.
        sum += Math.hypot(head!.x - x, head!.y - y);
      }
      return Math.round(sum);
    };
    expect(distanceInOneSecond()).toBe(220);
    world.setTouching(false);
    expect(distanceInOneSecond()).toBe(0);
    // Whether the finger is down is also kept in the global `GValue`, so it is set back for the
    // tests that follow.
    world.setTouching(true);
  });

  it('is a chain without gaps, and every segment follows the path of the head', () => {
    const { snake, step } = openSnakeStage();
    const boss = snake(1);
    boss.setBossBegin(true);
    const chain = segmentNodes(boss);
    const passed: { x: number; y: number }[] = [];
    for (let i = 0; i < 10 * 60; i++) {
      step();
      passed.push({ x: chain[0]!.x, y: chain[0]!.y });
    }
    for (const piece of chain.slice(1)) {
      const near = Math.min(
        ...passed.slice(1).map((to, i) => {
          // `slice(1)` shifts the index by one, so `from` and `to` are neighbouring points of the
          // path. `along` is where the foot of the perpendicular falls between them, limited to
          // 0..1. With `from` (0, 0), `to` (10, 0) and a piece at (4, 3) it is 0.4, and the
          // distance is 3. The head must move in every tick, since two equal points would give NaN
          // and fail the test.
          const from = passed[i]!;
          const [dx, dy] = [to.x - from.x, to.y - from.y];
          const along = ((piece.x - from.x) * dx + (piece.y - from.y) * dy) / (dx * dx + dy * dy);
          const share = Math.min(1, Math.max(0, along));
          return Math.hypot(piece.x - from.x - dx * share, piece.y - from.y - dy * share);
        }),
      );
      expect(near).toBeLessThan(0.4);
    }
    const radii = chain.map((node) => (node.get(Collider)!.shape as { radius: number }).radius);
    expect(radii).toEqual([70, 50, 50, 50, 50, 50, 50, 30]);
    // The centres may be at most 20 further apart than touching circles: 70 + 50 + 20 = 140 behind
    // the head, and 50 + 30 + 20 = 100 before the tail.
    for (let i = 1; i < chain.length; i++)
      expect(distance(chain[i]!, chain[i - 1]!)).toBeLessThan(radii[i]! + radii[i - 1]! + 20);
  });

  it('loses only its tail to a hit of any size, and no blood to cuts on other segments', () => {
    const { snake, step } = openSnakeStage();
    const boss = snake(1);
    const shown = vi.spyOn(PfNum.prototype, 'setString');
    // Hits the segment just before the tail. No number may appear, since only the tail can lose
    // blood.
    boss.attack(0, 10_000, E_CTag.Boss_SnakeHead + 6);
    expect(shown).not.toHaveBeenCalled();
    cutTail(boss, 10_000);
    step();
    // Of 8 segments 7 remain: the surplus of the 10,000 is not passed on to the next one. The
    // number shown is the blood that is left, so after the next cut 850 - 100.5 = 749.5 appears as
    // 750.
    expect([segmentNodes(boss).length, shown.mock.calls.flat()]).toEqual([7, ['850']]);
    cutTail(boss, 100.5);
    expect(shown.mock.lastCall).toEqual(['750']);
    shown.mockRestore();
  });

  it('dies with its head; 1.73 s later the stage can end, and a new weapon appears there; all segments pay gold', () => {
    const { world, hud, snake, step } = openSnakeStage();
    const drop = vi.spyOn(world, 'bossDropDW').mockImplementation(() => {});
    const boss = snake(5);
    const free = vi.fn();
    boss.setDieCall(free);
    step(120);
    for (let i = 0; i < 3; i++) cutTail(boss, 1e9);
    // Although no segment is left, the dying snake can still be found at its aim node until it is
    // removed.
    expect([boss.isDead, segmentNodes(boss).length, world.getRangeEnemys(boss.aimNode.toWorld(), 1)]).toEqual([
      true,
      0,
      [boss],
    ]);
    const { x, y } = boss.aimNode.toWorld();
    const ticks = stepUntil(() => registeredBosses().length === 0);
    // 52 frames of 1/30 s are 104 ticks. The tolerance allows for a tick of rounding at either
    // end.
    expect(Math.abs(ticks - 52 * frameTime * 60)).toBeLessThanOrEqual(1.5);
    const [[at]] = drop.mock.calls as [[{ x: number; y: number }]];
    expect(Math.hypot(at.x - x, at.y - y)).toBeLessThan(40);
    expect(free.mock.calls).toEqual([[at, 2]]);
    step(40);
    const paid = hud.calls.filter(([name]) => name === 'playGoldEnemyDie').map(([, , gold]) => gold);
    // Both lists are sorted, because the order in which the segments pay doesn't matter.
    expect(paid.sort()).toEqual([...GConfig.bossTables[BossType.Snake][5]!.list_gold].sort());
  });

  it('burns after a cut by a fire blade, but not while the finger is lifted; the next tail does not burn', () => {
    const { world, snake, step } = openSnakeStage({ cur_sub: DWType.Fire });
    const boss = snake(4);
    vi.spyOn(world.player, 'dwEffectAtk', 'get').mockReturnValue(1000);
    boss.attack(1, 1, E_CTag.Boss_SnakeTail);
    // The spy comes after the cut, so only numbers from burning are counted.
    const shown = vi.spyOn(PfNum.prototype, 'setString');
    world.setTouching(false);
    step(60);
    expect(shown).not.toHaveBeenCalled();
    world.setTouching(true);
    step(61);
    expect(shown.mock.calls.length).toBeGreaterThanOrEqual(8);
    shown.mockRestore();
    cutTail(boss, 1e9);
    expect(boss.hasBuff(EnemyBuff.Firing)).toBe(false);
  });

  it('no longer touches an ice column when the tail that touched it is gone', () => {
    const { world, snake, step } = openSnakeStage();
    const boss = snake(1);
    step(60);
    const touched = new Set<Node>();
    // Keeps the set in step with the reports of the ice column: a node is added on contact and
    // taken out when it leaves.
    const owner = {
      enemyCollision: (node: Node) => touched.add(node),
      enemyLeave: (node: Node) => touched.delete(node),
    };
    const { itemNode } = world.addEntitySys;
    const column = IceGland.create(itemNode, owner);
    const { x, y } = itemNode.toLocal(boss.aimNode.toWorld());
    // only the tip of the ice column reaches the tail
    Object.assign(column.node, { x, y: y - 370 });
    step(2);
    // The column is told of the node of the whole snake, not of the segment. That node lives on
    // when the tail is cut off, so the contact must be ended expressly, or the set would never
    // become empty.
    expect([...touched]).toEqual([boss.node]);
    cutTail(boss, 1e9);
    step(2);
    expect(touched.size).toBe(0);
  });

  it('calls `onReady` at once if its table row has no entrance; if the row has no segments, no snake is created', () => {
    const { snake, ready } = openSnakeStage();
    const boss = snake(4);
    // No step has run yet, so the call must come while the snake is being created.
    expect(ready.mock.calls).toEqual([[boss]]);
    addRow(BossType.Snake, { id: 90, list_hp: [] });
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    snake(90);
    log.mockRestore();
    // For the row without segments `onReady` is still called, but without a boss, and only the
    // first snake is registered.
    expect([ready.mock.lastCall, registeredBosses()]).toEqual([[], [boss]]);
  });

  it('kills a hero of radius 10 who touches its head of radius 70 or its tail of radius 30', () => {
    const { world, snake } = openSnakeStage();
    addRow(BossType.Snake, { id: 90, list_hp: [1, 1] });
    const boss = snake(90);
    const [head, tail] = segmentNodes(boss);
    // Puts the tail 500 to the right of the head, so that the two can be tested apart. The head
    // kills up to 70 + 10 = 80, and the tail from 500 - 30 - 10 = 460 onwards.
    Object.assign(tail!, { x: head!.x + 500 });
    const dies = (x: number) => {
      const { player } = world;
      const spot = head!.toWorld({ x, y: 0 });
      Object.assign(player.node, player.node.parent!.toLocal(spot));
      return boss.isPlayerDie(player.node, { x: 0, y: 0 }, 10);
    };
    expect([dies(79), dies(81), dies(461), dies(459)]).toEqual([true, false, true, false]);
    expect(GValue.DicBossEnemy.get(BossType.Snake)!.size).toBe(1);
  });
});

it('a cut on a snake’s tail plays the hurt sound twice, one on its armour once; a dead hero cuts nothing', () => {
  const { world, snake } = openSnakeStage();
  const boss = snake(1);
  const cry = vi.spyOn(GAudio, 'playEnemyHurtSound').mockImplementation(() => {});
  cutTail(boss, 1);
  expect(cry.mock.calls.length).toBe(2);
  boss.attack(0, 1, E_CTag.Boss_SnakeHead);
  expect(cry.mock.calls.length).toBe(3);
  world.player.isDead = true;
  cutTail(boss, 1e9);
  expect([cry.mock.calls.length, segmentNodes(boss).length]).toEqual([3, 8]);
  cry.mockRestore();
});

it('four snakes come within four seconds and start by themselves; slow motion works until the last one has died', () => {
  const { world, step, runSeconds } = openSnakeStage();
  const snakes = () => registeredBosses() as unknown as CEntitySnake[];
  world.mapStop = false;
  world.encounter.begin({ oId: 7 } as never);
  for (let i = 0; snakes().length === 0 && i < 600; i++) step();
  runSeconds(3.9);
  expect(snakes().length).toBe(4);
  const heads = snakes().map((one) => segmentNodes(one)[0]!);
  // Copies the numbers, because the nodes themselves go on moving. Nothing here calls
  // `setBossBegin`, so movement shows that the snakes started alone.
  const places = heads.map(({ x, y }) => ({ x, y }));
  runSeconds(1);
  expect(heads.map((head, i) => distance(head, places[i] as Node) > 100)).toEqual([true, true, true, true]);
  // Kills the snakes one after another and lifts the finger after each death. While another snake
  // lives, this must reach `PlayerTouching`; after the fourth death it no longer does, hence the
  // single false at the end.
  const slows = snakes().map((one) => {
    stepUntil(
      () => one.isDead,
      () => cutTail(one, 1e12),
    );
    world.setTouching(false);
    const slow = !GValue.PlayerTouching;
    world.setTouching(true);
    return slow;
  });
  expect(slows).toEqual([true, true, true, false]);
  // Longer than the 1.73 s a dead snake needs to disappear, so the last one is gone and the
  // encounter can end.
  runSeconds(2);
  expect([registeredBosses().length, world.encounter.isRunning]).toEqual([0, false]);
});
