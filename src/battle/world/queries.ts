/** Searches for the targets of weapons, allies and healers. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { Node, Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { bossKinds, type Target } from '../boss/kinds';
import { registeredBosses } from '../boss/live';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import { distance } from '../motion/headings';
import type { CEntityWorld } from './CEntityWorld';

const WHOLE_SCREEN = 2000;

const aimPointOf = (target: Target) => (target.aimNode ?? target.node).toWorld();
const isInSquare = (a: Vec2, b: Vec2, half: number) => KVTools.isVec2DiffRange(a, b, half);

const livingOnScreen = (enemies: readonly EntityEnemy[]) =>
  enemies.filter((enemy) => !enemy.isDead && GFunc.isInScreen(enemy.node.toWorld()));

/** The `count` nearest targets, nearest first. If two are equally near, the earlier one in the list is first. */
function takeNearest<T>(targets: readonly T[], count: number, distanceOf: (target: T) => number): T[] {
  return targets
    .map((target) => ({ target, distance: distanceOf(target) }))
    .sort((a, b) => a.distance - b.distance)
    .slice(0, count)
    .map(({ target }) => target);
}

export function findInSquare(world: CEntityWorld, point: Vec2, half: number): Target[] {
  const enemies: Target[] = world.Enemys.filter(
    (enemy) => !enemy.isDead && isInSquare(enemy.node.toWorld(), point, half + enemy.radius),
  );
  return enemies.concat(registeredBosses().flatMap((boss) => boss.getListDWLasterTarget(point, half)));
}

/** Finds enemies on the screen. Only if they are too few, adds bosses, but never Circle. */
export function findStrongestEnemiesThenBosses(world: CEntityWorld, count: number): Target[] {
  const living = livingOnScreen(world.Enemys).filter((enemy) => enemy.getHp() > 0);
  const strong = living.filter((enemy) => enemy.getHp() > 1);
  const weak = living.filter((enemy) => enemy.getHp() <= 1);
  strong.reverse(); // of two enemies with equal blood, the later one comes first
  strong.sort((a, b) => b.getHp() - a.getHp());
  const found: Target[] = [...strong, ...weak].slice(0, count);

  for (const { type, isNeverStrongest } of bossKinds) {
    if (isNeverStrongest || found.length >= count) continue;

    for (const boss of GValue.DicBossEnemy.get(type)?.values() ?? []) {
      const partsToHit = boss.getListDWLasterTarget({ x: 0, y: 0 }, WHOLE_SCREEN);
      found.push(...partsToHit);
    }
  }
  return found.slice(0, count);
}

export function findNearest<T extends Target>(targets: readonly T[], point: Vec2, count: number): T[] {
  return takeNearest(targets, count, (target) => distance(aimPointOf(target), point) - (target.radius ?? 0));
}

export function findFarthest(world: CEntityWorld, point: Vec2): Target | null {
  let found: Target | null = null;
  let longestDistance = 0;
  const bosses = registeredBosses().flatMap((boss) => boss.getListDWLasterTarget(point, GValue.Size_View.height));
  for (const target of [...livingOnScreen(world.Enemys), ...bosses]) {
    const targetDistance = distance(aimPointOf(target), point);
    if (targetDistance < longestDistance) continue;
    longestDistance = targetDistance;
    found = target;
  }
  return found;
}

/** For healers: `at` is a position on the enemy layer. */
export function findInSquareOnMap(world: CEntityWorld, at: Vec2, half: number): EntityEnemy[] {
  return world.Enemys.filter(({ node }) => isInSquare(node, at, half));
}

export function findNearestWounded<T extends Target>(layer: Node, targets: readonly T[], at: Vec2, count: number): T[] {
  const wounded = targets.filter((target) => !target.isFullBlood?.());
  return takeNearest(wounded, count, (target) => distance(layer.toLocal(aimPointOf(target)), at));
}
