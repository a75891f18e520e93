/*
 * Checks how knives are spread over the hero's rings, and how these rings turn, follow the hero
 * and take part in its tick. The rings start with six knives, and addKnives puts more on the ring
 * of the given type. A new number of knives takes effect in the ticks that follow, which set the
 * radius and the slots, so the tests step before they read positions. The strong state and a gold
 * stage change the speed of the rings on top of that.
 */
import { describe, expect, it, vi } from 'vitest';
import type { CEntityPlayer } from '../../../src/battle/hero/CEntityPlayer';
import { CKnifeInit } from '../../../src/battle/knife/CKnifeInit';
import { CKnifeStateComponent } from '../../../src/battle/knife/CKnifeStateComponent';
import { CMoveWithOwnerNode } from '../../../src/battle/knife/CMoveWithOwnerNode';
import type { KnifeEvents } from '../../../src/battle/knife/events';
import type { RingType } from '../../../src/battle/knife/rings';
import { GValue } from '../../../src/common/GValue';
import { EntityTag, HeroState, KnifeState } from '../../../src/common/Types';
import { openStage, round, type Stage, TICK } from './stage';

const addKnives = ({ world, hero }: Stage, count: number, type: RingType = 1) => {
  for (const knife of world.addEntitySys.AddKnife(count, -1, type)) {
    world.addKnife(knife);
    knife.node.getOrAdd(CKnifeInit).init(hero, type);
  }
};
const mainSpin = (hero: CEntityPlayer) => hero.followPlayerOut.heroRotate.rotateSpeed;
const mainKnives = (hero: CEntityPlayer) => hero.followPlayerOut.knivesCmp.knives;

describe('size and spin', () => {
  // The base radius is 140, 160 or 120 for types 1, 3 and 4, and every knife beyond six adds 5:
  // type 1 with 7 more has 140 + 7 × 5 = 175.
  it.each([
    [1, 0, 140],
    [1, 1, 145],
    [1, 7, 175],
    [3, 0, 160],
    [3, 4, 180],
    [4, 0, 120],
    [4, 2, 130],
  ] as const)('ring %i with %i more than six knives has radius %i', (type, more, radius) => {
    const stage = openStage({ edge: true, side: true });
    addKnives(stage, more, type);
    stage.step(2);
    expect(stage.hero.ring(type).radius).toBe(radius);
  });

  it('knives on a larger ring keep their speed, and the end of the strong state restores speed and attack', () => {
    const stage = openStage();
    addKnives(stage, 7);
    stage.step(2);
    const { hero } = stage;
    // Seven more knives widen the ring to 175. As 256 × 175 = 320 × 140, the knives are as fast
    // along this circle as they would be at 320 on a radius of 140. The strong state then
    // multiplies 256 by the StrongRT of 2 and the attack by 1.5.
    expect([mainSpin(hero), hero.curAttack]).toEqual([256, 10]);
    hero.updateState(HeroState.StrongIII);
    expect([mainSpin(hero), hero.curAttack]).toEqual([512, 15]);
    hero.updateState(HeroState.Normal);
    expect([mainSpin(hero), hero.curAttack]).toEqual([256, 10]);
  });

  it('in a gold stage all rings turn faster, and the edge ring turns the other way', () => {
    const { world, hero } = openStage({ edge: true });
    world.isGoldLevel = true;
    hero.gameWillStart();
    expect([mainSpin(hero), hero.followPlayerEdge?.heroRotate.rotateSpeed, hero.initDWSpeed]).toEqual([480, -480, 480]);
  });
});

describe('slots', () => {
  it('six knives are spread evenly over the ring and point along it', () => {
    const { hero, step } = openStage({ edge: true });
    step(6);
    // The second knife sits at 60 degrees: 140 × cos 60° = 70 and 140 × sin 60° = 121.24.
    // Rotations start at 90 and lose 60 per slot.
    expect(mainKnives(hero).map(round)[1]).toEqual({ x: 70, y: 121.24 });
    expect(mainKnives(hero).map(({ rotation }) => Math.round(rotation))).toEqual([90, 30, -30, -90, -150, -210]);
    const [first] = hero.followPlayerEdge!.knivesCmp.knives;
    // The first knife of the edge ring has the same rotation as on the main ring, but is mirrored
    // by its scaleX of -1.
    expect([round(first!), first!.rotation, first!.scaleX]).toEqual([{ x: 160, y: 0 }, 90, -1]);
  });

  it('after a new knife the others glide to their new slots, after a lost one they move inwards at once', () => {
    const stage = openStage();
    const { hero, step } = stage;
    step(6);
    addKnives(stage, 1);
    step();
    const second = mainKnives(hero)[1]!;
    // The second slot moves from 60° at radius 140 to 360 / 7 = 51.4° at radius 145, which is 21.9
    // away. At 550 per second a tick covers 9.17, so about 12.7 is left after the first tick and
    // 3.6 after the second, and the third one arrives.
    const target = { x: 145 * Math.cos((2 * Math.PI) / 7), y: 145 * Math.sin((2 * Math.PI) / 7) };
    const left = () => Math.hypot(second.x - target.x, second.y - target.y);
    expect(left()).toBeCloseTo(21.9 - 550 / 60, 0);
    step();
    expect(left()).toBeGreaterThan(1);
    step();
    expect(left()).toBeCloseTo(0, 6);

    hero.followPlayerOut.knivesCmp.reduceKnife(mainKnives(hero)[6]!);
    step();
    // A single tick is enough to get back to the radius of 140; a glide would need three ticks for
    // the same 21.9.
    expect(Math.hypot(second.x, second.y)).toBeLessThan(141);
  });

  it('several new knives in one tick change the slots of the ring only once', () => {
    const stage = openStage();
    stage.step(2);
    const told: (readonly [number, number])[] = [];
    // The listeners are on the six old knives and record slot and knife count, so one change of
    // the ring leaves six entries, each with 6 + 3 = 9.
    for (const knife of mainKnives(stage.hero))
      knife.events<KnifeEvents>().on('updateCount', (slot) => told.push(slot), told);
    addKnives(stage, 3);
    expect(told).toEqual([]);
    stage.step(3);
    expect(told).toEqual([0, 1, 2, 3, 4, 5].map((i) => [i, 9]));
  });

  it('a knife that moves to its slot is slowed down by slow motion only once', () => {
    const stage = openStage();
    stage.step(6);
    GValue.PauseSlowRatio = 0.02;
    addKnives(stage, 1);
    stage.step(60);
    const second = mainKnives(stage.hero)[1]!;
    // In 60 ticks the knife covers 550 × 0.02 = 11. With the ratio applied twice it would be just
    // 0.22 from its start, which the tolerance of 0.5 doesn't let pass.
    expect(Math.hypot(second.x - 70, second.y - 121.24)).toBeCloseTo(550 * 0.02, 0);
  });
});

it('every ring follows the hero in the same tick', () => {
  // With a scale other than 1, a mix-up of world and layer coordinates would show in the positions
  // of the rings.
  const { hero, step } = openStage({ edge: true, side: true, scale: 0.8 });
  Object.assign(hero.node, { x: 123, y: 456 });
  step();
  for (const { node } of hero.ringHolders()) {
    expect(round(node)).toEqual({ x: 123, y: 456 });
    expect(node.get(CMoveWithOwnerNode)).not.toBeNull();
  }
});

it('a new knife for the edge ring is in its slot after one tick', () => {
  const stage = openStage({ edge: true });
  stage.step(3);
  addKnives(stage, 1, 3);
  const { node, knivesCmp } = stage.hero.followPlayerEdge!;
  const knife = knivesCmp.knives[6]!;
  stage.step();
  expect(knife.parent).toBe(node);
  // The seventh knife widens the edge ring to 160 + 5 = 165, and the new knife is there without a
  // glide.
  expect(Math.hypot(knife.x, knife.y)).toBeCloseTo(165);
  expect(knife.child('colliderNode')?.group).toBe('knife');
  expect(stage.world.knifes.at(-1)?.teamID).toBe(EntityTag.PlayerEdge);
  expect(knife.get(CKnifeStateComponent)?.state).toBe(KnifeState.Attack);
});

it('a tick updates the hero in a fixed order, except the weapon of a dead hero and contacts in a gold stage', () => {
  const { world, hero } = openStage({ edge: true, side: true });
  const steps: string[] = [];
  const log = (name: string) => () => void steps.push(name);
  vi.spyOn(hero.logicPlayer, 'updateLogic').mockImplementation(log('rings'));
  vi.spyOn(hero.CMoveFix, 'updateGameLogic').mockImplementation(log('clamp'));
  // The stage is opened without a second weapon, so a stub takes its place; the other updates are
  // replaced by log entries, which leaves just the calls and their order to compare.
  hero.followPlayerIn = { updateGameLogic: log('weapon') } as never;
  vi.spyOn(hero.followPlayerOut, 'updateGameLogic').mockImplementation(log('main'));
  vi.spyOn(hero.pickupCom, 'updateGameLoginc').mockImplementation(log('pick-up'));
  vi.spyOn(hero.followPlayerEdge!, 'updateGameLogic').mockImplementation(log('edge'));
  vi.spyOn(hero.followPlayerSide!, 'updateGameLogic').mockImplementation(log('side'));
  vi.spyOn(hero.colEnemyCom, 'updateGameLogic').mockImplementation(log('contact'));
  vi.spyOn(hero.stateCom, 'updateGameLogic').mockImplementation(log('state'));
  const all = ['rings', 'clamp', 'weapon', 'main', 'pick-up', 'edge', 'side', 'contact', 'state'];
  const without = (left: string) => all.filter((step) => step !== left);
  const tick = () => {
    steps.length = 0;
    hero.updateGameLogic(TICK);
    // This is the same array in every tick, so a result has to be compared before the next call
    // empties it.
    return steps;
  };
  expect(tick()).toEqual(all);
  hero.isDead = true;
  expect(tick()).toEqual(without('weapon'));
  hero.isDead = false;
  world.isGoldLevel = true;
  expect(tick()).toEqual(without('contact'));
});

it('the aura of a strong hero shows the radius that the ring had before the last new knife', () => {
  const stage = openStage();
  stage.step(2);
  stage.hero.updateState(HeroState.StrongIII);
  const aura = stage.hero.followPlayerOut.knivesCmp.strongNode!;
  addKnives(stage, 1);
  stage.step(2);
  // The aura's scale is a radius divided by 130. A new knife sets it at once from the radius of
  // that moment, before the ring has grown: the seventh knife leaves it at 140, and the eighth
  // brings it to 145.
  expect(aura.scaleX).toBeCloseTo(140 / 130);
  addKnives(stage, 1);
  expect(aura.scaleX).toBeCloseTo(145 / 130);
  stage.hero.updateState(HeroState.Normal);
  expect(aura.isValid).toBe(false);
});
