/*
 * Places enemies with chosen positions and blood in a battle world, and checks which of them its
 * searches return and in what order. The helper creates the enemies through the same system as the
 * battle and keeps them in creation order. Expected results can therefore be written as indices
 * such as `[2, 1]`.
 */
import { expect, test } from 'vitest';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import type { Vec2 } from '../../../src/engine';
import { addMonster, openWorld } from '../../support/battle';
import { addEncounter, bosses } from './boss';

/** Opens a battle with these enemies. `at` tells the indices of the enemies that a search has found. */
function openBattleWithEnemies(...enemies: [x: number, y: number, blood: number][]) {
  const { world } = openWorld();
  const made = enemies.map(([x, y, blood]) => {
    const row = addMonster(101, { blood: { x: blood, y: blood } });
    const [enemy] = world.addEntitySys.AddEnemy(row, 1, { x, y, width: 0, height: 0 });
    world.addEnemy(enemy!);
    return enemy!;
  });
  // An object that is not among the created enemies, such as a boss, gives -1 here.
  return { world, made, at: (found: readonly unknown[]) => found.map((one) => made.indexOf(one as EntityEnemy)) };
}

test('weapons find enemies whose body is partly in a square, healers only those whose middle is in it', () => {
  const { world, made, at } = openBattleWithEnemies([330, 640, 5], [360, 610, 5], [360, 500, 5], [360, 640, 5]);
  // The dead enemy stands exactly in the middle of both squares. The weapon search must leave it
  // out, but the healer search still returns it.
  made[3]!.isDead = true;
  for (const enemy of made) enemy.radius = 40;
  // Enemy 0 is 30 units from the middle. That is outside a reach of 10, but its radius of 40
  // extends into the square.
  expect(at(world.getRangeEnemys({ x: 360, y: 640 }, 10))).toEqual([0, 1]);
  // Here the radius does not count: enemies 0 and 1 are exactly 30 units away, so the limit itself
  // is included.
  expect(at(world.getRangeEnemysForMap({ x: 360, y: 640 }, 30))).toEqual([0, 1, 3]);
});

test('the strongest enemies are found first, of two equal ones the later one, and then bosses', () => {
  const { world, at } = openBattleWithEnemies(
    [100, 100, 5],
    [200, 100, 9],
    [300, 100, 9],
    [400, 100, 3],
    [900, 100, 99],
  );
  // The enemy with 99 blood stands at x = 900, outside the view, and is missing from all these
  // results.
  expect(at(world.getScreenHpMaxEnemys(2))).toEqual([2, 1]);
  expect(at(world.getScreenHpMaxEnemys(3))).toEqual([2, 1, 0]);
  addEncounter(40, []);
  world.addEntitySys.addBoss(6, 1);
  expect(world.getScreenHpMaxEnemys(5).at(-1)).toBe(bosses()[0]);
  // Four ordinary enemies already fill the requested count, so the boss gets no place.
  expect(at(world.getScreenHpMaxEnemys(4))).toEqual([2, 1, 0, 3]);
});

test('searches find the nearest enemies in order, the farthest one, and the nearest that have lost blood', () => {
  const from: Vec2 = { x: 360, y: 600 };
  const { world, made, at } = openBattleWithEnemies(
    [370, 600, 5],
    [310, 600, 5],
    [390, 600, 5],
    [360, 605, 5],
    [410, 600, 5],
  );
  for (const enemy of made) enemy.radius = 0;
  expect(at(world.getNeareastEnemys(made.slice(0, 4), from, 3))).toEqual([3, 0, 2]);
  // Enemies 1 and 4 are both 50 units away, and the later one wins.
  expect(at([world.getFarthestEnemys(from)])).toEqual([4]);
  made[0]!.bloodChange(-1);
  made[2]!.bloodChange(-1);
  // Three are requested, but only the two hurt enemies qualify: 0 at 10 units and 2 at 30.
  expect(at(world.getNeareastEnemysForMap(made, from, 3))).toEqual([0, 2]);
});
