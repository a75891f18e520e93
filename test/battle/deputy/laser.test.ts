/*
 * Checks the laser weapon: the geometry of its beams, the rhythm and size of its hits, its choice
 * of victims, and its sound. The tests place enemies around the hero, step the stage, and read the
 * `LaserComponent` nodes below the holder together with the `lost` lists. Beams and hum are often
 * checked as a pair, because the sound has to stop as soon as the last beam is gone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LaserComponent } from '../../../src/battle/deputy/laser/LaserComponent';
import { distance } from '../../../src/battle/motion/headings';
import { pauseFight, resumeFight } from '../../../src/battle/world/introduction';
import { Enum_Audio, Enum_Gb } from '../../../src/common/CommonEnum';
import { DWType, HeroState } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { Node } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { resetAudio } from '../../support/run';
import { round } from '../hero/stage';
import { addKnifeAndFireRows, addUpgradeRow, type Duel, openDuel } from './weapons';

const open = (): Duel => {
  const battle = openDuel(DWType.Laser);
  // the blades of the laser weapon would cut, too
  for (const blade of battle.world.player.followPlayerIn!.getKnives()) blade.active = false;
  // the hum starts in the same tick as a beam only if its clip is loaded
  GAudio.preLoad(Enum_Audio.laserAtk);
  battle.step();
  return battle;
};
/**
 * Counts what hangs below the holder, so a beam that has ended must have left this tree to be
 * counted as gone.
 */
const beams = ({ world }: Duel) => world.player.followPlayerIn!.node.getAllInSubtree(LaserComponent);
const hums = () => GAudio.isPlaying(Enum_Audio.laserAtk);

beforeEach(() => {
  resetAudio();
  addKnifeAndFireRows();
  // The tests expect two beams and 7.1 damage per hit, a tenth of the last number. The row below
  // stands behind the boosted case with four beams and double damage.
  addUpgradeRow(DWType.Laser, { atk: 1, var: '360*2*1.5*71' });
  GConfig.addGbData(Enum_Gb.PropDWParam + DWType.Laser - 1, '2*4*2');
});
afterEach(() => void vi.restoreAllMocks());

test('a laser beam runs from a circle around the hero to the edge of its victim', () => {
  const battle = open();
  battle.addEnemy(300, 0, 50);
  battle.step();
  const [{ node }] = beams(battle) as [LaserComponent];
  const [ray, , tip] = node.children;
  // The beam starts 68 units from the hero, and the victim's edge lies at 300 - 50 = 250, which
  // leaves a length of 250 - 68 = 182. The ray is 50 units long when unscaled, hence the factor.
  expect([round(node), Math.round(node.rotation), Math.round(ray!.scaleY * 50), Math.round(tip!.y)]).toEqual([
    { x: 68, y: 0 },
    90,
    182,
    182,
  ]);
});

test('a laser beam still ends at the edge of its victim after the hero has moved', () => {
  const battle = open();
  const { enemy } = battle.addEnemy(300, 0, 50);
  battle.step();
  battle.world.player.node.x += 25;
  battle.step();
  const [{ node }] = beams(battle) as [LaserComponent];
  // The tip must lie one enemy radius, 50, from the victim's centre, although the hero came 25
  // units closer and the beam had to shrink.
  expect(Math.round(distance(node.children[2]!.toWorld(), enemy.node.toWorld()))).toBe(50);
});

test('a laser beam hits 12 times in 1.55 s: the first hit comes at once, and the beam starts anew after 1.5 s', () => {
  const battle = open();
  const { lost } = battle.addEnemy(0, 200);
  // 3/64 has an exact binary form, so 33 steps add up to precisely 1.546875 s, just past the
  // restart at 1.5 s. Steps with rounding errors could shift a hit across a limit.
  battle.step(33, 3 / 64);
  expect(lost.map((damage) => Math.round(damage * 100) / 100)).toEqual(Array(12).fill(7.1));
});

test('two laser beams hit the nearest enemies; boosted, four beams do double damage and start farther out', () => {
  // Silences the log and records the messages, which are counted further down.
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const battle = open();
  const { world, step } = battle;
  const crowd = [100, 150, 200, 250, 300].map((y) => battle.addEnemy(0, y, 10));
  const struck = () => crowd.map(({ lost }) => Math.round(10 * (lost[0] ?? 0)) / 10);
  step();
  expect([struck(), beams(battle).length]).toEqual([[7.1, 7.1, 0, 0, 0], 2]);
  // The arrays are emptied in place because the duel goes on writing into these same objects.
  for (const { lost } of crowd) lost.length = 0;
  world.player.enterDWStrong(true);
  // The two beams that already burn need several steps until their next hit is due.
  step(7);
  expect(struck()).toEqual([14.2, 14.2, 14.2, 14.2, 0]);
  // Boosted beams start 90 units from the hero instead of 68.
  expect(beams(battle).map(({ node }) => Math.round(node.y))).toEqual([90, 90, 90, 90]);
  // The message appears twice, as often as beams are added when two become four.
  expect(error.mock.calls.filter(([text]) => text === '激光不够--').length).toBe(2);
  world.player.updateState(HeroState.StrongIII);
  for (const { lost } of crowd) lost.length = 0;
  step(7);
  // In this state a hit does three times the normal damage: 3 * 7.1 = 21.3.
  expect(struck()[0]).toBe(21.3);
});

test('a laser beam aims at the `aimNode` of a boss, and tells `laserAttack` its damage and angle', () => {
  const battle = open();
  const [node, tail] = [new Node('boss'), new Node('tail')];
  node.add(Object.assign(tail, { x: 40 }));
  const { weaponNode } = battle.world.addEntitySys;
  weaponNode.add(node);
  const hero = battle.world.player.node.toWorld();
  Object.assign(node, weaponNode.toLocal({ x: hero.x - 300, y: hero.y }));
  const laserAttack = vi.fn();
  // A plain object with a separate aim point takes the boss's place. Its `reach` differs from its
  // `radius`, so the test can tell which of them shortens the beam.
  const boss = { node, aimNode: tail, isDead: false, radius: 130, reach: 30, hurt: vi.fn(), laserAttack };
  vi.spyOn(battle.world, 'getRangeEnemys').mockReturnValue([boss]);
  battle.step();
  expect(laserAttack.mock.calls.map((told) => told.map((number) => Math.round(10 * number) / 10))).toEqual([
    [7.1, -90],
  ]);
  const [{ node: beam }] = beams(battle) as [LaserComponent];
  // The tail is 40 units nearer than the node, at 260. Taking off the start at 68 and the `reach`
  // of 30 leaves 162; with the radius of 130 it would be 62.
  expect(Math.round(beam.children[2]!.y)).toBe(260 - 68 - 30);
});

test('laser beams leave enemies that die or get out of reach; their sound plays while there is a beam', () => {
  const battle = open();
  const { step } = battle;
  expect(hums()).toBe(false);
  const first = battle.addEnemy(200, 0);
  const second = battle.addEnemy(0, -200);
  step();
  expect([beams(battle).length, hums()]).toEqual([2, true]);
  // Moves the enemy from 200 to 700 units away, out of reach but still alive.
  second.enemy.node.y -= 500;
  step();
  expect(beams(battle).length).toBe(1);
  first.enemy.bloodChange(-1e6);
  step();
  expect([beams(battle).length, hums()]).toEqual([0, false]);
});

test('laser beams stop while a boss is introduced, and hit again once the boss card is closed', () => {
  const battle = open();
  const { lost } = battle.addEnemy(0, 200);
  const hits = (then: (world: Duel['world']) => void) => {
    then(battle.world);
    // Emptied after the switch, so that hits from before it do not count.
    lost.length = 0;
    battle.runSeconds(5);
    return [lost.length > 0, hums()];
  };
  // The order matters: the fight is paused by the first call and resumed by the second, in the
  // same battle.
  expect([hits(pauseFight), hits(resumeFight)]).toEqual([
    [false, false],
    [true, true],
  ]);
});

test('laser beams end when the hero dies; a change of weapons removes everything that the laser has added', () => {
  const battle = open();
  const holder = battle.world.player.followPlayerIn!;
  battle.addEnemy(200, 0);
  battle.step();
  holder.die();
  // No step lies between the death and this check, so `die` itself has to remove the beam and stop
  // the hum.
  expect([beams(battle).length, hums()]).toEqual([0, false]);
  holder.revive();
  battle.step();
  expect([beams(battle).length, hums()]).toEqual([1, true]);
  holder.setWeapon(0);
  expect([holder.node.children, hums()]).toEqual([[], false]);
});
