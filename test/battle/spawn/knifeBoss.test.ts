/*
 * Plays the start of a fight against a knife boss: its entry from above, the knives it gets, and
 * what happens when they touch the hero or one of the hero's knives. `Ring` takes the place of the
 * boss's knife ring, so that the knives stay where the test puts them. The single test runs in
 * order, as each part needs the boss and the knives of the part before.
 */
import { expect, test, vi } from 'vitest';
import type { BossRing } from '../../../src/battle/boss/BossKnivesCtrl';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { CEntityKnife } from '../../../src/battle/knife/CEntityKnife';
import type { KnifeEvents } from '../../../src/battle/knife/events';
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigKnifeBossData } from '../../../src/config/records/bosses';
import { Component, type Node, register, type Vec2 } from '../../../src/engine';
import { addLevel, addMonster, openWorld } from '../../support/battle';

/** A ring written for the test: it stays on its boss, and its knives stand around it. */
class Ring extends Component implements BossRing {
  boss!: EntityEnemy;
  readonly knivesCmp = {
    knives: [] as Node[],
    // The knife has to be told its owner by the event; being in the list is not enough for that.
    addKnife: (knife: Node) => {
      this.knivesCmp.knives.push(knife);
      knife.events<KnifeEvents>().emit('updateOwner', { node: this.node });
    },
  };
  init(boss: EntityEnemy): void {
    this.boss = boss;
  }
  /**
   * Copies the position but not the rotation, so the knives don't circle around the boss.
   */
  updateGameLogic(): void {
    const { x, y } = this.boss.node;
    Object.assign(this.node, { x, y });
  }
}

test('the knife boss enters within a second; its knives kill the hero and clash with its own', () => {
  // The name must be registered before the boss is created, or the boss would not get this ring.
  register('EntityFollowEnemy', Ring);
  addMonster(500, { blood: { x: 100000, y: 100000 } });
  const row = { id: 1, enemyId: 500, knifeCount: 6, start: { x: 360, y: 1408 }, end: { x: 360, y: 896 } };
  GConfig.addKnifeBossData(Object.assign(new ConfigKnifeBossData(), row));
  const { world, start, step } = openWorld();
  addLevel({ level: 2 });
  start();
  const ready = vi.fn();
  const created = vi.fn();
  world.addEntitySys.addBoss(BossType.Knife, 1, ready, created);
  const [boss] = world.Enemys;
  expect([created.mock.calls.length, boss!.isBoss, boss!.actionAble]).toEqual([1, true, false]);
  step(30);
  // The end points in the row are positions in the view, so the map's scroll is subtracted.
  const screenY = () => Math.round(boss!.node.toWorld().y - world.mapMgr.mapTop.y);
  // Halfway between 1408 and 896 is 1152. The boss covers 512 in about 60 ticks, or 8.5 per tick,
  // so the tolerance of 12 allows for little more than one tick.
  expect(Math.abs(screenY() - 1152)).toBeLessThan(12);
  expect(ready).not.toHaveBeenCalled();
  step(31);
  expect([Math.abs(screenY() - 896) < 2, ready.mock.calls.length]).toEqual([true, 1]);

  const { knives } = (boss!.followWeapon as unknown as Ring).knivesCmp;
  expect(knives.map((knife) => knife.children.some(({ name }) => name === 'tail'))).toEqual(Array(6).fill(true));
  expect(world.knifes.filter(({ node }) => knives.includes(node)).map(({ teamID }) => teamID)).toEqual(
    Array(6).fill(2),
  );
  // Both methods are replaced so that calls are only counted. The hero lives on, which the second
  // contact needs.
  const die = vi.spyOn(world.player, 'die').mockImplementation(() => {});
  const spark = vi.spyOn(world.addEntitySys, 'addCollisionEffect').mockImplementation(() => {});
  /** Puts the tip of one of them on a point of the view. */
  const touch = (knife: Node, at: Vec2) => {
    const tip = knife.get(CEntityKnife)!.attackNode.toWorld();
    // Moves the whole knife by the distance from its tip to the target: with the tip at (10, 50)
    // and the target at (30, 20), by (20, -30).
    Object.assign(knife, { x: knife.x + at.x - tip.x, y: knife.y + at.y - tip.y });
    step(2);
  };
  touch(knives[0]!, world.player.node.toWorld());
  expect([die.mock.calls.length, spark.mock.calls.length]).toEqual([1, 0]);
  // If the hero's knives went on turning, the target would have moved away before the contact is
  // noticed.
  world.player.followPlayerOut.heroRotate.setRotateAble(false);
  touch(knives[1]!, (world.knifes[0] as CEntityKnife).attackNode.toWorld());
  expect(spark).toHaveBeenCalled();
});
