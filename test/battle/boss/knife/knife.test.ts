/*
 * Tests the boss that carries a ring of knives: its way in, the touch of its knives, the loss of
 * knives as its blood falls, and the clean-up after its death. `openDuel` adds the boss directly
 * through the world's entity system and hands out the ring's own list of knives, which shrinks
 * while a test runs. The loss entries are tested twice, through a fight and directly through the
 * functions that read them or make random ones.
 */
import { describe, expect, it, test, vi } from 'vitest';
import { makeRandomLosses, readLosses } from '../../../../src/battle/boss/knife/BossKnivesDropCtrl';
import type { EntityFollowEnemy } from '../../../../src/battle/boss/knife/EntityFollowEnemy';
import { CEntityKnife } from '../../../../src/battle/knife/CEntityKnife';
import { CHRotate } from '../../../../src/battle/world/CHRotate';
import { GValue } from '../../../../src/common/GValue';
import { BossType } from '../../../../src/common/Types';
import type { ConfigKnifeBossData } from '../../../../src/config/records/bosses';
import type { Node, Vec2 } from '../../../../src/engine';
import { addMonster } from '../../../support/battle';
import { createHeadlessEngine } from '../../../support/engine';
import { addRow, openArena } from '../arena';

/** Brings in a knife boss, and waits `enter` ticks: with 90 it has arrived, and its knives are in their slots. */
function openDuel(row: Partial<ConfigKnifeBossData>, enter = 90) {
  addMonster(500, { blood: { x: 1000, y: 1000 } });
  // With 1000 blood, a hit of 10 takes exactly one percent, which is the unit of the shares in
  // `dropParam1`.
  const usual = { enemyId: 500, knifeCount: 6, start: { x: 360, y: 1408 }, end: { x: 360, y: 896 } };
  addRow(BossType.Knife, usual, row);
  const arena = openArena(BossType.Knife);
  const { world, step, ready } = arena;
  const created = vi.fn();
  world.addEntitySys.addBoss(BossType.Knife, 1, ready, created);
  const boss = world.Enemys[0]!;
  const ring = boss.followWeapon as EntityFollowEnemy;
  step(enter);
  return { ...arena, boss, ring, knives: ring.knivesCmp.knives, created };
}
/**
 * Knives are children of the ring, so their distance from the origin is the radius. At least one
 * knife must be left.
 */
const radius = (knives: readonly Node[]) => Math.round(Math.hypot(knives[0]!.x, knives[0]!.y));

test('the knife boss enters in about a second; its knives kill the hero, and clash with the hero’s knives', () => {
  const { world, step, boss, ring, knives, ready, created } = openDuel({}, 30);
  expect([created.mock.calls.length, boss.isBoss, boss.actionAble]).toEqual([1, true, false]);
  const screenY = () => Math.round(boss.node.toWorld().y - world.mapMgr.mapTop.y);
  // After 30 of about 60 ticks the boss is halfway from 1408 to 896: 1408 − 256 = 1152.
  expect(Math.abs(screenY() - 1152)).toBeLessThan(12);
  expect(ready).not.toHaveBeenCalled();
  step(31);
  expect([Math.abs(screenY() - 896) < 2, ready.mock.calls.length]).toEqual([true, 1]);

  // The hero's death is only counted, not carried out, so the same hero can go on to the clash of
  // knives.
  const die = vi.spyOn(world.player, 'die').mockImplementation(() => {});
  const spark = vi.spyOn(world.addEntitySys, 'addCollisionEffect').mockImplementation(() => {});
  // A turning ring would carry the tip away from the point that `touch` aims at.
  ring.node.get(CHRotate)!.setRotateAble(false);
  const tip = () => knives[0]!.get(CEntityKnife)!.attackNode.toWorld();
  /** Moves the bearer until the tip of a knife is at a point of the view. */
  const touch = (at: () => Vec2) => {
    for (let i = 0; i < 3; i++) {
      // Both points are read anew in each pass, because the step at the end of the pass can move
      // the boss or its target. The boss is shifted by the gap between them.
      const [from, to] = [tip(), at()];
      Object.assign(boss.node, { x: boss.node.x + to.x - from.x, y: boss.node.y + to.y - from.y });
      step();
    }
  };
  touch(() => world.player.node.toWorld());
  expect([die.mock.calls.length > 0, spark.mock.calls.length]).toEqual([true, 0]);
  world.player.followPlayerOut.heroRotate.setRotateAble(false);
  touch(() => (world.knifes[0] as CEntityKnife).attackNode.toWorld());
  expect(spark).toHaveBeenCalled();
});

describe('the ring of the knife boss', () => {
  it('has a radius that shrinks by 5 units for each lost knife, down to 140', () => {
    // An entry reads percent of blood*lost knives*blades among them. Each hit of 10 reaches the
    // next entry: 99, 98, then 97 percent.
    const { boss, knives, step } = openDuel({ knifeCount: 15, dropParam1: '99*1*0#98*8*0#97*1*0' });
    expect([knives.length, radius(knives)]).toEqual([15, 185]);
    // The first number in a row is the total of lost knives so far: 1, 1 + 8, 1 + 8 + 1. The
    // radius is 110 + 5 for each knife, so 15 knives give 185 and 6 give 140; 5 would give 135,
    // but the lower limit holds.
    const after = [1, 9, 10].map((hits) => {
      boss.buffHurt(10);
      step(60);
      return [hits, knives.length, radius(knives)];
    });
    expect(after).toEqual([
      [1, 14, 180],
      [9, 6, 140],
      [10, 5, 140],
    ]);
  });

  it('has only one loss of knives per hit, however hard, and never loses more knives than it has', () => {
    const { world, boss, knives, step } = openDuel({ dropParam1: '95*1*1#90*1*0#85*9*9' });
    world.player.addKnifeIn = vi.fn();
    // One hit takes the blood to 50 percent, below all three shares, yet only the first entry is
    // used. The later hits of 1 each use up one more.
    boss.buffHurt(500);
    expect(knives.length).toBe(5);
    boss.bloodChange(100);
    expect(knives.length).toBe(5);
    boss.buffHurt(1);
    boss.buffHurt(1);
    // The third entry asks for 9 knives, but only 4 are left. Blades come from the first entry (1)
    // and the third (4), none from the second, which makes the 5 calls expected below.
    expect(knives.length).toBe(0);
    step(240);
    // five of the six lost knives become blades
    expect(vi.mocked(world.player.addKnifeIn)).toHaveBeenCalledTimes(5);
  });

  it('is removed with all its knives after the bearer’s death; slow motion ends at once', () => {
    const { world, boss, ring, knives, step } = openDuel({});
    world.setTouching(false);
    // The ring's list changes as knives go, so a copy is needed to ask about the same knives
    // later.
    const left = [...knives];
    boss.buffHurt(1000);
    // Touching was set to false above. The death sets it back at once, while the knives stay until
    // later.
    expect([GValue.PlayerTouching, left.every(({ isValid }) => isValid)]).toEqual([true, true]);
    step(120);
    expect([ring.node.isValid, left.some(({ isValid }) => isValid)]).toEqual([false, false]);
    expect(world.knifes.filter(({ node }) => left.includes(node))).toEqual([]);
  });
});

test('random losses of the knife boss are one knife each, spread evenly between two shares of its blood', () => {
  createHeadlessEngine();
  expect(readLosses('95*3*1')).toEqual([{ share: 0.95, asBlades: 1, discarded: 2 }]);
  // Three losses between 80 and 40 percent split the gap into four steps of 10, hence 70, 60 and
  // 50. One loss between 30 and 10 sits at 20. Each may stray by about 2 percent.
  const losses = makeRandomLosses('80*40*3*2#30*10*1*5');
  expect(losses.length).toBe(4);
  losses.forEach(({ share }, i) => {
    expect(Math.abs(share - [0.7, 0.6, 0.5, 0.2][i]!)).toBeLessThan(0.0201);
  });
  // Which two of the first three become blades is left open. The second group asks for 5 blades,
  // but its single knife can give only one.
  expect([losses.slice(0, 3).filter(({ asBlades }) => asBlades === 1).length, losses[3]!.asBlades]).toEqual([2, 1]);
  expect(losses.every(({ asBlades, discarded }) => asBlades + discarded === 1)).toBe(true);
});
