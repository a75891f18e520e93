/*
 * Checks the ring of blades that second weapons share: its layout, speed and hits, the burns and
 * booster of Fire, and the blades that a knife boss loses. Some tests use a duel with an enemy on
 * the ring and read its `lost` list; others open a plain stage and look at the hero's values or
 * the nodes of the ring. Lost blades go through `dropBlade`, which hands them to the hero.
 */
import { beforeEach, expect, test } from 'vitest';
import { EntityDWKnife } from '../../../src/battle/deputy/EntityDWKnife';
import { DWType, HeroState } from '../../../src/common/Types';
import { TData } from '../../../src/save/TData';
import { openStage, round, type Stage } from '../hero/stage';
import { addKnifeAndFireRows, addUpgradeRow, openDuel } from './weapons';

beforeEach(addKnifeAndFireRows);

/** Starts a stage with an enemy that stands on the ring of blades. */
function fight(weapon: DWType) {
  // The ring has a radius of 85, so the blades pass right over this enemy.
  const battle = openDuel(weapon);
  return { ...battle, ...battle.addEnemy(85, 0, 10) };
}

test('a second weapon has a ring of six blades at equal distances, each with its own shadow', () => {
  const { hero } = openStage({ weapon: DWType.Knife });
  const knives = hero.followPlayerIn!.getKnives();
  expect(knives.map(({ rotation }) => rotation)).toEqual([0, 60, 120, 180, 240, 300]);
  // Blade 1 is turned by 60 degrees: x = 85 * sin 60° = 73.61 and y = 85 * cos 60° = 42.5.
  expect([round(knives[0]!), round(knives[1]!)]).toEqual([
    { x: 0, y: 85 },
    { x: 73.61, y: 42.5 },
  ]);
  expect(new Set(knives.map((node) => node.get(EntityDWKnife)!.shadow)).size).toBe(6);
});

// The normal speed is 320 degrees per second, so 160 in 0.5 s. A gold stage multiplies it by 1.5,
// and the state `StrongIII` doubles that again.
test.each([
  ['normal', false, HeroState.Normal, -160],
  ['gold', true, HeroState.Normal, -240],
  ['gold', true, HeroState.StrongIII, -480],
])('on a %s stage (gold: %s, hero state %i), blades turn by %i degrees in 0.5 s', (_name, gold, state, degrees) => {
  const { hero, world, seconds } = openStage({ weapon: DWType.Knife });
  world.isGoldLevel = gold;
  hero.gameWillStart();
  hero.updateState(state);
  const holder = hero.followPlayerIn!;
  const halo = holder.node.child('strongDW');
  expect(halo !== null).toBe(state === HeroState.StrongIII);

  const from = holder.node.rotation;
  seconds(0.5);
  // The difference can exceed a full turn, as with -480, so the holder's rotation has to run on
  // without being wrapped to 360 degrees.
  expect(holder.node.rotation - from).toBeCloseTo(degrees);
});

test('an enemy that stands on the blade ring is hit 16 times in 3 s', () => {
  const { lost, runSeconds } = fight(DWType.Knife);
  // The first second is left out of the count, so the three measured spans begin with the ring
  // already in motion.
  runSeconds(1);
  for (let i = 0; i < 3; i++) {
    lost.length = 0;
    runSeconds(3);
    // At 320 degrees per second, with a blade every 60 degrees, 320 / 60 = 5.33 blades pass per
    // second, which makes 16 in 3 s.
    expect(lost).toEqual(Array(16).fill(100));
  }
});

test('one touch by a Fire blade does 33 damage at once, and 16.6 in each of thirty burns', () => {
  const { lost, enemy, step, runSeconds } = fight(DWType.Fire);
  for (let i = 0; i < 60 && lost.length === 0; i++) step();
  // Moves the enemy off the ring right after the first touch, so that the entries which follow
  // come from burning alone.
  enemy.node.x += 400;
  runSeconds(5);
  // One touch and thirty burns give 31 entries and 33 + 30 * 16.6 = 531 damage in total. `round`
  // is borrowed here to round two numbers that are not a position.
  expect([lost.length, lost[0], round({ x: lost[1]!, y: lost.reduce((sum, part) => sum + part) })]).toEqual([
    31,
    33,
    { x: 16.6, y: 531 },
  ]);
});

test('the booster doubles the burn damage, and shows only one image even if it begins twice', () => {
  const { hero } = openStage({ weapon: DWType.Fire });
  const holder = hero.followPlayerIn!;
  holder.startGame();
  const burns = () => Math.round(10 * hero.dwEffectAtk) / 10;
  const halos = () => holder.node.children.filter(({ name }) => name === 'dwStrong').map(({ opacity }) => opacity);
  const seen = [[burns(), hero.dWAtk, halos()]];
  // The booster is switched on twice in a row: the second time must neither double the values
  // again nor add an image. Switching it off leaves the image in place with opacity 0.
  for (const on of [true, true, false]) {
    hero.enterDWStrong(on);
    seen.push([burns(), hero.dWAtk, halos()]);
  }
  expect(seen).toEqual([
    [16.6, 33, []],
    [33.2, 66, [255]],
    [33.2, 66, [255]],
    [16.6, 33, [0]],
  ]);

  holder.setWeapon(0);
  expect(holder.node.children).toEqual([]);
});

test('an upgrade of the weapon Fire counts for the burn damage of the next stage', () => {
  addUpgradeRow(DWType.Fire, { lv: 2, atk: 36, var: '3.5*200' });
  const { hero } = openStage({ weapon: DWType.Fire });
  // The level rises after the stage was opened, so the new burn damage can come only from values
  // that `gameWillStart` works out afresh.
  TData.setPropertyLv_Sub(DWType.Fire, 2);
  hero.gameWillStart();
  expect(hero.dwEffectAtk).toBe(20);
});

/** Lets a blade that the knife boss has lost land at `x` and `y` from the hero. */
function dropBlade({ world, hero }: Stage, x: number, y: number) {
  const [blade] = world.addEntitySys.addDWKnife(1, DWType.Knife);
  world.addKnife(blade!);
  world.addEntitySys.itemNode.add(blade!.node);
  const at = world.addEntitySys.itemNode.toLocal(hero.node.toWorld({ x, y }));
  // The blade needs its place before it is handed to the hero, because its flight to the ring
  // starts from there.
  Object.assign(blade!.node, at);
  hero.addKnifeIn(blade!.node);
  return blade!;
}

test('without a second weapon, a blade from the knife boss starts a new ring: it flies 200 units in 16 ticks', () => {
  const stage = openStage();
  stage.step();
  const blade = dropBlade(stage, 0, 285);

  const holder = stage.hero.followPlayerIn!;
  expect(holder.getKnives()).toEqual([blade.node]);
  const ring = holder.dwCom!;
  // The ring is driven directly, tick by tick, so the rest of the stage stands still. After 15
  // ticks the blade must still be on its way; the 16th has to put it exactly on the radius of 85.
  for (let i = 0; i < 15; i++) ring.updateGameLogic(1 / 60);
  expect(blade.node.y).toBeGreaterThan(85);
  ring.updateGameLogic(1 / 60);
  expect([blade.node.x, blade.node.y, blade.node.rotation]).toEqual([0, 85, 0]);

  const second = dropBlade(stage, 0, -285);
  // With two blades the ring is divided into halves. The new one gets 180 degrees and the first
  // keeps 0.
  expect([second.node.rotation, blade.node.rotation]).toEqual([180, 0]);
  for (let i = 0; i < 60; i++) ring.updateGameLogic(1 / 60);
  expect(round(second.node)).toEqual({ x: 0, y: -85 });
});

test('a blade that the knife boss lost fades out and is destroyed if the hero wears another weapon than Knife', () => {
  const stage = openStage({ weapon: DWType.Fire });
  const { hero, world, seconds } = stage;
  // A copy, so that a change to the holder's own list would be noticed in the comparison below.
  const before = [...hero.followPlayerIn!.getKnives()];
  const blade = dropBlade(stage, 100, 100);
  const { shadow } = blade;
  seconds(1);
  expect(hero.followPlayerIn!.getKnives()).toEqual(before);
  // The six Fire blades remain, while the lost blade, its shadow and its entry in `world.knifes`
  // must all be gone.
  expect([before.length, blade.isValid, shadow!.isValid, world.knifes.includes(blade)]).toEqual([
    6,
    false,
    false,
    false,
  ]);
});
