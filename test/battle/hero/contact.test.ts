/*
 * Checks at which distance, and under which conditions, a touch kills the hero. The first group
 * puts enemies around the hero at (360, 640) and lets a whole step decide, so the order of the
 * enemy list and the state of the stage count. The second calls the touch functions for bosses
 * directly with nodes made by hand, without a world. Many of the distances lie just inside or just
 * outside the limit.
 */
import { describe, expect, it } from 'vitest';
import {
  touchesDeadlyMember,
  touchesFireBoss,
  touchesSiameseBoss,
  touchesSnakeBoss,
} from '../../../src/battle/hero/touch';
import { GValue } from '../../../src/common/GValue';
import { BossType, EnemyAction } from '../../../src/common/Types';
import { Collider, Node } from '../../../src/engine';
import { addEnemy, openStage } from './stage';

describe('touch of an enemy', () => {
  // The reach is the enemy's radius plus 10 for the hero, and 60 itself still counts. At (45, 45)
  // each axis is below 60 but the distance is about 63.6, so the limit is a circle and not a
  // square.
  it.each([
    [60, 0, true],
    [60.01, 0, false],
    [45, 45, false],
  ])('an enemy of radius 50 at a distance of (%d, %d) kills the hero: %s', (x, y, deadly) => {
    const { world, hero, step } = openStage();
    addEnemy(world, { x: 360 + x, y: 640 + y }, 50);
    step();
    expect(hero.isDead).toBe(deadly);
  });

  it('while the first enemy in reach is asleep, no other enemy or boss kills the hero', () => {
    const { world, hero, step } = openStage();
    const sleeper = addEnemy(world, { x: 360, y: 640 }, 50, { stateCom: { state: EnemyAction.Sleep } });
    addEnemy(world, { x: 360, y: 640 }, 50);
    // This boss reports a touch whenever it is asked.
    const boss = { node: new Node(), isPlayerDie: () => true };
    GValue.DicBossEnemy.set(BossType.Spider, new Map([[1, boss]]) as never);
    step();
    expect(hero.isDead).toBe(false);
    // Takes out the sleeper and the enemy added after it. Only the boss is left, so the death that
    // follows proves that the sleeper had held it back, too.
    world.Enemys.splice(world.Enemys.indexOf(sleeper), 2);
    step();
    expect(hero.isDead).toBe(true);
  });

  it('an enemy that a boss has just thrown does not kill the hero, but another enemy in reach does', () => {
    const { world, hero, step } = openStage();
    // Unlike a sleeper, a thrown enemy is merely passed over: it stands first in the list, and the
    // one behind it still kills.
    addEnemy(world, { x: 360, y: 640 }, 50, { isJustThrown: true });
    step();
    expect(hero.isDead).toBe(false);
    addEnemy(world, { x: 360, y: 640 }, 50);
    step();
    expect(hero.isDead).toBe(true);
  });

  it('enemies do not kill the hero in a gold stage or just after a revive', () => {
    const { world, hero, step } = openStage();
    addEnemy(world, { x: 360, y: 640 }, 50);
    world.isGoldLevel = true;
    step();
    // Set back before the hero becomes invincible, so that each of the two steps is covered by one
    // protection alone.
    world.isGoldLevel = false;
    hero.invincible = true;
    hero.invincibleTime = 5;
    step();
    expect(hero.isDead).toBe(false);
  });
});

describe('bosses of several parts', () => {
  // All nodes lie at y 0 and the hero at x 0, so the given x is the distance.
  const at = (x: number) => Object.assign(new Node(), { x });
  const hero = at(0);

  it.each([
    [80, 500, true],
    [80.01, 500, false],
    [500, 40, true],
    [500, 40.01, false],
  ])('a snake with its head at %d and its tail at %d kills the hero: %s', (head, tail, deadly) => {
    // The limits are 10 + 70 = 80 for the head and 10 + 30 = 40 for the tail. The middle part at
    // 400 is out of reach in each case.
    expect(touchesSnakeBoss(hero, 10, [at(head), at(400), at(tail)], [70, 50, 30])).toBe(deadly);
  });

  it('the boss Circle does not kill if the first member that touches the hero is harmless', () => {
    // Touches the hero: the distance 30 is below 10 + 25.
    const member = (isDead: boolean) => ({ node: at(30), radius: 25, isDead, stateCom: { state: 0 } }) as never;
    expect(touchesDeadlyMember(hero, 10, [member(false)])).toBe(true);
    expect(touchesDeadlyMember(hero, 10, [member(true), member(false)])).toBe(false);
  });

  it('the boss Fire kills the hero with its head or a hand', () => {
    const hand = at(55);
    // The reach of a hand comes from its collider: 10 + 45 = 55, exactly its distance. The node at
    // 0 has no collider and doesn't kill, although it lies on the hero.
    hand.getOrAdd(Collider).shape = { kind: 'circle', offset: { x: 0, y: 0 }, radius: 45 };
    expect(touchesFireBoss(hero, 10, at(200), 190, [])).toBe(true);
    expect(touchesFireBoss(hero, 10, at(200), 100, [at(0), hand])).toBe(true);
    expect(touchesFireBoss(hero, 10, at(200), 100, [at(0)])).toBe(false);
  });

  it('the siamese boss kills only at a distance below 110, and only while its body is visible', () => {
    const body = at(109.9);
    expect(touchesSiameseBoss(hero, 10, body, 100)).toBe(true);
    expect(touchesSiameseBoss(hero, 10, at(110), 100)).toBe(false);
    // At scale 0.8 the whole limit shrinks, 0.8 * 110 = 88, so 89 is out of reach. Scaling the
    // radius alone would give 90 and kill.
    const small = Object.assign(at(89), { scaleX: 0.8, scaleY: 0.8 });
    expect(touchesSiameseBoss(hero, 10, small, 100)).toBe(false);
    body.active = false;
    expect(touchesSiameseBoss(hero, 10, body, 100)).toBe(false);
  });
});
