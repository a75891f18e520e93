/*
 * Follows a knife from the end of its flight to its next owner: what it leaves on the ground, who
 * may take it and how it reaches its slot. `layKnife` ends a flight at once near the hero, and the
 * following ticks let the hero pick up what is in reach. With the edge and side rings open, a
 * landed knife has a twin in each of two further lists of the world, in the same order, and all
 * three lists must change together.
 */
import { describe, expect, it, vi } from 'vitest';
import { CEntityKnife } from '../../../src/battle/knife/CEntityKnife';
import type { KnifeEvents } from '../../../src/battle/knife/events';
import { DropType } from '../../../src/battle/knife/states';
import { Enum_Audio } from '../../../src/common/CommonEnum';
import { EntityTag } from '../../../src/common/Types';
import { Collider, type Vec2 } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { openStage, type Stage } from '../hero/stage';

/** Puts a knife on the ground, `x`, `y` away from the hero if the map has not moved. */
function layKnife({ world, hero }: Stage, x: number, y = 0): CEntityKnife {
  const [knife] = world.addEntitySys.addDropKnife(1, { x: hero.node.x + x, y: hero.node.y + y }, { x: 0, y: 0 });
  knife!.dropOver();
  // `dropOver` leaves another knife object on the ground, so the last entry of the list is
  // returned instead of the one that was dropped.
  return world.landKnifes.at(-1)!;
}

describe('landing', () => {
  it('a knife that lands leaves a blinking knife, and a hidden twin for each extra ring', () => {
    const stage = openStage({ edge: true, side: true });
    const { world } = stage;
    const [flying] = world.addEntitySys.addDropKnife(1, { x: 100, y: 200 }, { x: 1, y: 0 });
    world.addKnife(flying!);
    // The flight takes 54 ticks and covers 362.25 units, which brings the knife from x = 100 to
    // about 462.
    stage.step(54);
    expect(flying!.isValid || world.knifes.includes(flying!)).toBe(false);

    const lists = [world.landKnifes, world.landEdgeKnives, world.landSideKnives];
    expect(lists.map((list) => list.map(({ node }) => [node.opacity, Math.round(node.x), node.scaleX]))).toEqual([
      [[255, 462, 1]],
      [[0, 462, -1]],
      [[0, 462, 1]],
    ]);
    expect(lists.every(([knife]) => world.knifes.includes(knife!) && knife!.teamID === 0)).toBe(true);
    expect(world.landKnifes[0]!.node.child('light')).not.toBeNull();
  });

  it('a knife that the knife boss loses becomes a blade for the hero, unless it was thrown away for good', () => {
    const { world, hero } = openStage();
    // The spy replaces the method, so the blade stays out of the ring and can be examined below.
    const given = vi.spyOn(hero, 'addKnifeIn').mockImplementation(() => {});
    for (const discarded of [true, false]) {
      const [knife] = world.addEntitySys.AddKnife(1, -EntityTag.Enemy);
      Object.assign(knife!.node, { x: 50, y: 60, rotation: 20 });
      knife!.bossDiscarded = discarded;
      knife!.initDrop({ x: 1, y: 0 }, DropType.ThrownFromRing);
      knife!.dropOver();
      // Neither case leaves a knife on the ground, and the thrown knife is gone in both. The
      // discarded one runs first, so the single call comes from the second round.
      expect([given.mock.calls.length, world.landKnifes.length, knife!.isValid]).toEqual([discarded ? 0 : 1, 0, false]);
    }
    const [blade] = given.mock.calls[0]!;
    // The blade takes over the position, but its rotation is 90 degrees more than the 20 of the
    // knife.
    expect(blade).toMatchObject({ x: 50, y: 60, rotation: 110, parent: world.addEntitySys.itemNode });
    expect(world.knifes.map(({ node }) => node)).toContain(blade);
  });
});

it('a new team applies to all colliders of a knife, a new group only to the collider at the tip', () => {
  const { world } = openStage();
  const [knife] = world.addEntitySys.AddKnife(1, EntityTag.None);
  const events = knife!.node.events<KnifeEvents>();
  events.emit('changeTag', 4);
  events.emit('changeKnifeAttackGroup', 'otherKnife');
  expect(knife!.teamID).toBe(4);
  // The tip comes first in the subtree; the second collider keeps the group `landKnife`.
  expect(knife!.node.getAllInSubtree(Collider).map(({ tag, node }) => [tag, node.group])).toEqual([
    [4, 'otherKnife'],
    [4, 'landKnife'],
  ]);
});

describe('pick-up', () => {
  it.each([
    [179.9, 0, true],
    [180, 0, false],
    [150, 150, false],
  ])('a hero with six knives picks up a knife that is (%d, %d) away: %s', (x, y, taken) => {
    const stage = openStage();
    stage.step(2);
    Object.assign(stage.world.mapMgr.mapTop, { x: -200, y: -300 });
    // The map has moved by (-200, -300), so adding 200 and 300 puts the knife exactly `x`, `y`
    // away from the hero in the view. The distance must be below 180; (150, 150) is about 212 away
    // and fails, although each part is below 180.
    layKnife(stage, x + 200, y + 300);
    stage.step();
    expect(stage.hero.getKnivesCount()).toBe(taken ? 7 : 6);
  });

  it('the hero picks up all knives in reach at once, each with its own twins', () => {
    const stage = openStage({ edge: true, side: true });
    const { world, hero } = stage;
    stage.step(2);
    const near: Vec2[] = [
      { x: 100, y: 0 },
      { x: 0, y: 100 },
    ];
    for (const { x, y } of near) layKnife(stage, x, y);
    const far = layKnife(stage, 500);
    // A copy is needed, because the pick-up removes entries from the list.
    const twins = [...world.landEdgeKnives];
    stage.step();
    // Each of the three rings had six knives and gains two.
    expect(hero.rings.map(({ holder }) => holder!.knivesCmp.knives.length)).toEqual([8, 8, 8]);
    expect(world.landKnifes).toEqual([far]);
    expect(world.landEdgeKnives).toEqual([twins[2]]);

    const [first] = twins;
    // The hidden twin becomes a full knife of the edge ring: it gets the team of that ring, full
    // opacity and its node as parent.
    expect([first!.teamID, first!.node.opacity, first!.node.parent]).toEqual([
      EntityTag.PlayerEdge,
      255,
      hero.followPlayerEdge!.node,
    ]);
  });

  it('a picked-up knife flies to its slot with one sound, even if another is lost, and no longer shines there', () => {
    const stage = openStage();
    stage.step(6);
    const { node } = layKnife(stage, 100);
    stage.step(2);
    const { knivesCmp } = stage.hero.followPlayerOut;
    // The first round measures an undisturbed flight. The second takes a knife off the ring, which
    // must neither stop nor speed up the one on its way.
    for (const loseKnife of [() => {}, () => knivesCmp.reduceKnife(knivesCmp.knives[0]!)]) {
      loseKnife();
      const at = { x: node.x, y: node.y };
      stage.step();
      expect(Math.hypot(node.x - at.x, node.y - at.y)).toBeCloseTo(350 / 60);
    }

    stage.step(120);
    expect(Math.hypot(node.x, node.y)).toBeCloseTo(140);
    expect(vi.mocked(GAudio.playSound).mock.calls.filter(([path]) => path === Enum_Audio.pick_knife)).toHaveLength(1);
    expect(node.child('k_p_shine')).toBeNull();
    expect(node.child('light')).toBeNull();
  });

  it('after a won stage the hero picks up all knives, the last one first, and they fly faster', () => {
    const stage = openStage();
    const { world, hero } = stage;
    // At (-300, 300) even the nearest knife is about 424 away, far out of the normal reach of 180.
    const knives = [300, 400, 500].map((x) => layKnife(stage, -x, 300).node);
    world.m_gameOver = true;
    hero.pickupAllKnives();
    // The first six entries are the knives that the hero had before.
    expect(hero.followPlayerOut.knivesCmp.knives.slice(6)).toEqual([...knives].reverse());
    stage.step(2);
    const { x, y } = knives[0]!;
    stage.step();
    // 850 / 60 is about 14.2 units in a tick, against 350 / 60 or about 5.8 during a stage.
    expect(Math.hypot(knives[0]!.x - x, knives[0]!.y - y)).toBeCloseTo(850 / 60);
  });

  it('a knife that a dead hero picks up has no visible shadow until the rings return', () => {
    const stage = openStage();
    stage.step(2);
    stage.hero.die();
    const knife = layKnife(stage, 50);
    stage.step(3);
    // The knife counts as the hero's seventh even while he is dead; just its shadow waits for
    // `revive`.
    expect([knife.node.get(CEntityKnife)?.shadow?.active, stage.hero.getKnivesCount()]).toEqual([false, 7]);
    stage.hero.followPlayerOut.revive();
    expect(knife.shadow?.active).toBe(true);
  });
});
