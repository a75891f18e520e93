/*
 * Checks how the second weapon Tentacles chooses a victim, launches its poison dart, and hurts and
 * poisons with it. `open` starts the stage with the row set in `beforeEach` and makes the charge
 * end at once. The dart is a single node that is shown and hidden by its opacity, so the tests
 * take an opacity above 0 as the launch and 0 as the end of the flight.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DWType, EnemyBuff } from '../../../src/common/Types';
import { stepUntil } from '../../support/engine';
import { addKnifeAndFireRows, addUpgradeRow, type Duel, openDuel } from './weapons';

/** Damage of the dart, seconds to the next search, damage of the poison per second, seconds of poison. */
const upgradeRow = '400*1.5*50*3';

beforeEach(() => {
  addKnifeAndFireRows();
  addUpgradeRow(DWType.Tentacles, { atk: 1, var: upgradeRow });
});
afterEach(() => void vi.restoreAllMocks());

function open(): Duel {
  const battle = openDuel(DWType.Tentacles);
  const { player } = battle.world;
  for (const blade of player.followPlayerIn!.getKnives()) blade.active = false;
  vi.spyOn(player, 'playDwXuliAnim').mockImplementation((done) => done?.());
  return battle;
}
const dart = ({ world }: Duel) => world.addEntitySys.effectNode.child('dart')!;
const stepUntilLaunch = (battle: Duel) => stepUntil(() => dart(battle).opacity > 0);

test('a poison dart hurts and poisons the enemy with the most blood, but not its neighbours', () => {
  const battle = open();
  // The enemies stand at x = -100, 0 and 100. The strongest is in the middle, so a hit that spread
  // would reach a neighbour on either side.
  const crowd = [5, 9000, 300].map((blood, i) => battle.addEnemy(100 * (i - 1), 500, 20, blood));
  stepUntilLaunch(battle);
  battle.runSeconds(0.5);
  expect(crowd.map(({ lost }) => lost[0])).toEqual([undefined, 400, undefined]);
  expect(crowd.map(({ enemy }) => enemy.hasBuff(EnemyBuff.Poison))).toEqual([false, true, false]);
  battle.runSeconds(3);

  // Amounts below 100 are poison, which sets them apart from the 400 of the dart. Three seconds at
  // 50 would give 150; the bound leaves room for ticks at the ends.
  const poison = crowd[1]!.lost.filter((lost) => lost < 100).reduce((all, lost) => all + lost, 0);
  expect(poison).toBeGreaterThan(140);
});

test.each([1 / 60, 1 / 20])('with ticks of %f s, a poison dart hits its victim from any distance', (dt) => {
  const battle = open();
  const { enemy, lost } = battle.addEnemy(0, 400);
  // The changing distance varies how much of the way is left for the last tick of the flight,
  // where a dart with long ticks could jump past its victim. The dart is hidden again at the end
  // of each round, so the next wait really sees a new launch.
  for (const distance of [300, 317, 333, 351]) {
    enemy.node.y = battle.world.player.getPositionForMap().y + distance;
    lost.length = 0;
    stepUntilLaunch(battle);
    battle.step(Math.ceil(0.5 / dt), dt);
    expect([dart(battle).opacity, lost.includes(400)]).toEqual([0, true]);
  }
});

test('a poison dart whose victim dies before the hit bursts where the victim was, and hurts nobody', () => {
  const battle = open();
  // With 900 blood against 500, the first enemy is the one chosen.
  const [victim, other] = [battle.addEnemy(0, 600, 20, 900), battle.addEnemy(60, 600, 20, 500)];
  stepUntilLaunch(battle);
  battle.step(2);
  victim.enemy.bloodChange(-1e6);
  const { y } = victim.enemy.node;
  battle.runSeconds(0.5);
  expect([dart(battle).opacity, other.lost]).toEqual([0, []]);

  const burst = battle.world.addEntitySys.effectNode.child('burst')!;
  // The burst and the enemies have different parents, so its position is converted through world
  // coordinates before the comparison.
  expect(Math.round(battle.world.addEntitySys.enemyNode.toLocal(burst.toWorld()).y)).toBe(Math.round(y));
});

test('no poison dart is launched before there is an enemy; the next pause begins when a victim is found', () => {
  const battle = open();
  const { player } = battle.world;
  battle.runSeconds(3);
  expect(player.playDwXuliAnim).not.toHaveBeenCalled();
  battle.addEnemy(0, 500);
  battle.runSeconds(0.12);
  expect(player.playDwXuliAnim).toHaveBeenCalledTimes(1);

  // The pause of 1.5 s counts from the search that found the victim: 1.4 s later there is no
  // second charge yet, 1.6 s later there is.
  battle.runSeconds(1.4);
  expect(player.playDwXuliAnim).toHaveBeenCalledTimes(1);
  battle.runSeconds(0.2);
  expect(player.playDwXuliAnim).toHaveBeenCalledTimes(2);
});

test('booster and strong state don’t change the damage by poison darts; a flying dart vanishes when the stage ends', () => {
  const battle = open();
  const { player } = battle.world;
  const { lost } = battle.addEnemy(0, 500);
  player.enterDWStrong(true);
  player.updateState(4);
  stepUntilLaunch(battle);
  battle.runSeconds(0.45);
  expect([lost[0], player.dwEffectAtk]).toEqual([400, 50]);
  stepUntilLaunch(battle);

  // The second dart is in flight here, and it must be hidden at once, without another tick.
  player.followPlayerIn!.gameOver();
  expect(dart(battle).opacity).toBe(0);
  player.followPlayerIn!.setWeapon(0);
  expect(battle.world.addEntitySys.effectNode.child('burst')).toBeNull();
});
