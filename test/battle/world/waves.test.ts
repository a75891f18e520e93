/*
 * Checks when enemies enter a stage and when they leave it again: timed streams, waves that stop
 * the map, filled areas, sleeping enemies and rescue waves. Each test first registers monsters and
 * tables, then adds a level whose lists refer to them by `oId` or a similar id, and then starts
 * the battle. Time passes only through steps, so the counts just before and just after a moment
 * show the exact time of an event. The `hud` records its calls, which shows when a wave is
 * reported as finished.
 */
import { expect, test, vi } from 'vitest';
import { GValue } from '../../../src/common/GValue';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigEnemyOutData, ConfigMapEnemyAreaData } from '../../../src/config/records/stages';
import { addLevel, addMonster, addStream, addWave, type Battle, openWorld } from '../../support/battle';
import { stepUntil } from '../../support/engine';

const point = { id: 1, x: 600, y: 700, wt: 600, ht: 10 };

/** Returns a function that steps to the given time of the battle and returns the number of live enemies. */
function enemyCounter({ world, step }: Battle) {
  // The function remembers the ticks already made, so times count from the creation of the counter
  // and must not decrease between calls.
  let ticks = 0;
  return (seconds: number) => {
    step(Math.round(seconds * 60) - ticks);
    ticks = Math.round(seconds * 60);
    return world.Enemys.length;
  };
}
const killAll = ({ world }: Battle) => {
  // The loop runs over a copy, because removing an enemy changes `world.Enemys`.
  for (const enemy of [...world.Enemys]) enemy.removeSelf();
};

test('a stream sends its groups one after another at equal intervals, and pauses while the hero is dead', () => {
  for (const id of [101, 102, 103]) addMonster(id);
  // `#` separates groups, `*` the kinds within a group, and a comma the id from the count. The
  // first group has 2 + 1 enemies. The second has 4, since monster 999 does not exist.
  addStream(1, 3, '101,2*102,1#103,4*999,5');
  const battle = openWorld();
  addLevel({ level: 2 }, { cL: [{ ...point, oId: 1 }] });
  battle.start();
  const alive = enemyCounter(battle);
  expect([alive(2.9), alive(3.1)]).toEqual([0, 3]);
  battle.world.player.isDead = true;
  expect(alive(13.1)).toBe(3);
  battle.world.player.isDead = false;
  // The second group was due at 6 s. The hero was dead for 10 s, from 3.1 to 13.1, so it comes at
  // 16 s. After that there are no groups left.
  expect([alive(15.9), alive(16.1), alive(19.5)]).toEqual([3, 7, 7]);
});

test('the map stands still during a wave, until all its groups have come and all their enemies are gone', () => {
  addMonster(101);
  // The delays within one wave add up: its groups come after 2 s and after 2 + 3 = 5 s.
  addWave(11, [2, 101, 1], [3, 101, 1]);
  addWave(12, [1, 101, 1]);
  const battle = openWorld();
  const { world, hud, step } = battle;
  addLevel({ level: 2 }, { pL: [{ id: 1, x: 600, y: 900, dir: [1, 4], oId: [11, 12] }] });
  battle.start();
  // The counter below must start when the map stops, as the delays of the wave count from there.
  stepUntil(() => world.mapMgr.mapStop);
  const alive = enemyCounter(battle);
  // Both waves of this stop run side by side: the enemy of wave 12 comes at 1 s, the first one of
  // wave 11 at 2 s.
  expect([alive(0.9), alive(1.1), alive(2.1)]).toEqual([0, 1, 2]);
  alive(4);
  killAll(battle);
  step();
  // No enemy is alive, but the group due at 5 s is still to come, so the map must not move on.
  expect(world.mapMgr.mapStop).toBe(true);
  expect([alive(4.9), alive(5.1)]).toEqual([0, 1]);
  expect(hud.calls.filter(([name]) => name === 'pauseEnemyFinish')).toEqual([]);
  killAll(battle);
  // Removing the last enemy ends the wave immediately, without another tick.
  expect(world.mapMgr.mapStop).toBe(false);
  expect(hud.calls.filter(([name]) => name === 'pauseEnemyFinish')).toEqual([['pauseEnemyFinish', 1]]);
});

test('the enemies of the last wave come after its announcement, and not while the hero is dead', () => {
  addMonster(101);
  addWave(11, [0, 101, 1]);
  const battle = openWorld();
  const { world, hud, step } = battle;
  addLevel({ level: 2 }, { pL: [{ id: 1, x: 600, y: 700, dir: [1], oId: [11] }] });
  // An entry in `heldCallbacks` makes the HUD keep the callback of the announcement, so the test
  // decides when the announcement ends.
  hud.heldCallbacks.set('showEnemyCome', null);
  battle.start();
  step(300);
  // Even after 300 ticks the wave with a delay of 0 s has sent nobody, because the announcement is
  // still open.
  expect([world.mapMgr.mapStop, world.Enemys.length]).toEqual([true, 0]);
  hud.heldCallbacks.get('showEnemyCome')!();
  world.player.isDead = true;
  step(60);
  expect(world.Enemys.length).toBe(0);
  world.player.isDead = false;
  step(2);
  expect(world.Enemys.length).toBe(1);
});

test.each([
  ['its enemies are unknown', [11]],
  ['its table row is missing', [99]],
  ['it names no table row', []],
])('a wave ends, and the map moves on, if %s', (_what, oId) => {
  addWave(11, [0.5, 999, 3]);
  const battle = openWorld();
  // `dir` gets as many entries as `oId`, so the last case has neither.
  addLevel({ level: 2 }, { pL: [{ id: 1, x: 600, y: 700, dir: oId.map(() => 1), oId }] });
  battle.start();
  battle.runSeconds(5);
  // A wave that can produce no enemies must still finish, or the map would stand still forever.
  expect([battle.world.mapMgr.mapStop, battle.world.waves.isWaveRunning]).toEqual([false, false]);
});

test('if the view passes another stop during a wave, even around a corner, the wave of that stop comes afterwards', () => {
  addMonster(101);
  addWave(11, [0, 101, 1]);
  const battle = openWorld();
  const { world, runSeconds, hud } = battle;
  const at = (y: number) => ({ id: y, x: 600, y, dir: [1], oId: [11] });
  // The stops at 900 and 910 are only 10 units apart, and the path turns 5 units after the second
  // one. A moving view can therefore pass the second stop and the corner before the first wave is
  // over.
  const vL = [{ x: 600, y: 0 }, { x: 600, y: 915 }, { x: 2600, y: 915 }]; // biome-ignore format: one line
  addLevel({ level: 2, mapSpeedV: 300, mapSpeedH: 300 }, { vL, pL: [at(900), at(910)] });
  battle.start();
  for (const finished of [1, 2]) {
    runSeconds(4);
    expect([world.mapMgr.mapStop, world.Enemys.length]).toEqual([true, 1]);
    killAll(battle);
    // The number passed to the HUD counts the finished waves, so a lost second stop would show up
    // here.
    expect(hud.calls.at(-1)).toEqual(['pauseEnemyFinish', finished]);
  }
});

test('an area of enemies is filled at once, except for a strip on the side of its anchor', () => {
  addMonster(101);
  GConfig.addEnemyOutData(Object.assign(new ConfigEnemyOutData(), { id: 5, param: '101*20#999*1' }));
  const { start, world, step } = openWorld();
  addLevel({ level: 2 }, { eL: [{ ...point, oId: 5, x: 300, y: 700, wt: 400, ht: 200, ax: 0, ay: 1 }] });
  const made = vi.spyOn(world.addEntitySys, 'AddEnemy');
  start();
  step(2);
  // The area reaches from 300 to 700 in x and from 500 to 700 in y. The anchor (0, 1) is at its
  // low x and high y, so 100 units are cut off there, leaving 400 to 700 and 500 to 600.
  expect(made.mock.calls[0]![2]).toEqual({ x: 400, y: 500, width: 300, height: 100 });
  // The unknown monster 999 adds nobody to the 20 enemies.
  expect(world.Enemys.length).toBe(20);
});

test('sleeping enemies join the battle when they wake up, but not if they were removed before', () => {
  addMonster(101);
  const sleeper = (y: number) => ({ id: 101, rotate: 0, pos: { x: 0, y }, awakePos: { x: 0, y } });
  GConfig.addMapAreaEnemyData(
    Object.assign(new ConfigMapEnemyAreaData(), { id: 7, enemys: [sleeper(0), sleeper(10), sleeper(400)] }),
  );
  const { start, world, step, runSeconds } = openWorld();
  addLevel({ level: 2 }, { aL: [{ id: 1, x: 600, y: 1300, oId: 7 }] });
  const made = vi.spyOn(world.addEntitySys, 'addSleepEnemys');
  start();
  step(5);
  expect(world.Enemys.length).toBe(0);
  const [, second] = made.mock.results.map(({ value }) => value);
  // The second sleeper is removed before it wakes up, and waking must not bring it back.
  second.removeSelf();
  runSeconds(2);
  // Only the first sleeper has joined. The third one lies 400 units further on and is not in the
  // battle yet.
  expect(world.Enemys).toEqual([made.mock.results[0]!.value]);
});

test('rows of a rescue wave are removed when the view has moved past them', () => {
  addMonster(101);
  addMonster(102);
  const cage = { wave: 1, blood: 10, color: 0, y: 100, x: 270, gold: 5 };
  GConfig.addWaveEnemyData(
    Object.assign(GConfig.getWaveEnemyData(1) ?? ({} as never), {
      id: 8,
      startY: 300,
      waveY: 900,
      enemyCount: 4,
      enemyId: [101, 102],
      place: [[2, 3], []],
      cage: [cage],
    }),
  );
  const { start, world, runSeconds } = openWorld();
  addLevel({ level: 2 }, { wE: 8 });
  start();
  // The places 2 and 3 of the first row get monster 101 and its other places 102. The second row
  // names no places, so all four are 102.
  expect(world.Enemys.map(({ data, node }) => [data.id, node.x])).toEqual([
    [102, 330],
    [101, 510],
    [101, 690],
    [102, 870],
    ...[330, 510, 690, 870].map((x) => [102, x]),
  ]);
  GValue.PlayerTouching = true;
  world.player.isDead = false;
  for (const enemy of world.Enemys) enemy.actionAble = false;
  world.player.node.x = -5000;
  runSeconds(5);
  // One row of four is gone although nobody killed it, and the other row remains.
  expect(world.Enemys.length).toBe(4);
});
