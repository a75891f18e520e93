/*
 * Plays boss fights from the moment the map reaches the boss point until the stage is won or left.
 * The bosses are `TestBoss` objects, which take one second to enter, count how often they are told
 * to begin, and die on request. An introduction takes control from the hero, collisions and
 * touches, and the tests check that each way out of it gives them back: closing the card, the
 * death of the boss, or the death of the hero. Most tests add their table rows first, then open a
 * world and step it to the boss.
 */
import { expect, test, vi } from 'vitest';
import { goHome } from '../../../src/battle/world/goHome';
import { pauseFight, resumeFight } from '../../../src/battle/world/introduction';
import { GValue } from '../../../src/common/GValue';
import { engine } from '../../../src/engine';
import { addLevel, addMonster, addStream, addWave, type Battle, openWorld } from '../../support/battle';
import { stepUntil } from '../../support/engine';
import { addEncounter, bosses, TestBoss } from './boss';

/**
 * `oId` is the id of the table row that `addEncounter` adds. The tests share this object.
 */
const boss = { x: 600, y: 700, oId: 40 };

function startAndReachBoss(battle: Battle, map: object = {}): void {
  addLevel({ level: 2 }, { boss, ...map });
  battle.start();
  // Gives up after 300 ticks without an error; the assertions that follow then fail.
  for (let i = 0; i < 300 && !battle.world.encounter.isRunning; i++) battle.step();
}

test('an introduced boss begins to fight when the boss card is closed, and later bosses come at their times', () => {
  // Each pair is the row of a boss and the seconds until it comes. Row 1 is used twice on purpose,
  // for the keys checked below.
  addEncounter(40, [[1, 0], [2, 2], [1, 4]], { pause: true, tip: 'ice', player: { x: 360, y: 300 } }); // biome-ignore format: one line
  const battle = openWorld();
  const { world, hud, runSeconds, step } = battle;
  // With this entry the HUD holds back the callback of the boss card, and the test closes the card
  // by calling it.
  hud.heldCallbacks.set('showBossTips', null);
  startAndReachBoss(battle);
  expect([world.mapMgr.mapStop, world.mapMgr.mapOver]).toEqual([true, true]);
  runSeconds(0.5);
  expect([world.player.touchAble, world.touchAvaliable, engine.contacts.enabled, world.shieldNode.active]).toEqual([
    false,
    false,
    false,
    true,
  ]);
  expect(bosses().length).toBe(0);
  runSeconds(0.4);
  expect([world.player.node.x, world.player.node.y, bosses().length]).toEqual([360, 300, 1]);
  // The boss due after 2 s has not come, although more time has passed: the times count from the
  // closing of the card.
  runSeconds(4);
  const [first] = bosses();
  expect([bosses().length, first!.begun, world.shieldNode.active, hud.calls.at(-1)]).toEqual([
    1,
    0,
    false,
    ['showBossTips'],
  ]);
  hud.heldCallbacks.get('showBossTips')!();
  expect([first!.begun, world.player.touchAble, world.touchAvaliable, engine.contacts.enabled]).toEqual([
    1,
    true,
    true,
    true,
  ]);

  runSeconds(1.9);
  expect(bosses().length).toBe(1);
  runSeconds(2.2);
  const [, second, third] = bosses();
  // The third boss has the same row as the first, which is still alive, so it gets the key 100001
  // instead of 1.
  expect([first, second, third].map((one) => [one!.row.id, one!.key])).toEqual([
    [1, 1],
    [2, 2],
    [1, 100001],
  ]);
  runSeconds(1.1);
  expect(bosses().map(({ begun }) => begun)).toEqual([1, 1, 1]);

  first!.die();
  second!.die();
  // Two of three bosses are dead, and the fight must go on until the last one is.
  step();
  expect(world.encounter.isRunning).toBe(true);
  third!.die();
  expect([world.encounter.isRunning, world.mapMgr.bossData, hud.calls.at(-1)]).toEqual([
    false,
    null,
    ['pauseEnemyFinish', 1],
  ]);
});

test('a boss introduction ends slow motion, which does not begin again until a finger is lifted after it', () => {
  const { world, start, runSeconds } = openWorld();
  addLevel({ level: 2 });
  start();
  // Slow motion starts some time after the finger has left the screen, so 0.6 s are added to the
  // touch.
  const liftFinger = () => {
    for (const phase of ['start', 'end'] as const) engine.touch(phase, 1, 360, 640);
    runSeconds(0.6);
  };

  liftFinger();
  expect(engine.timeScale).toBeLessThan(1);
  pauseFight(world);
  expect(engine.timeScale).toBe(1);

  // A second without any touch shows that time alone does not bring slow motion back.
  resumeFight(world);
  runSeconds(1);
  expect(engine.timeScale).toBe(1);
  liftFinger();
  expect(engine.timeScale).toBeLessThan(1);
});

test('a boss without an introduction begins to fight when it has entered and the hero can move', () => {
  addEncounter(40, [[1, 0], [2, 0]]); // biome-ignore format: one line
  const battle = openWorld();
  const { world, runSeconds } = battle;
  startAndReachBoss(battle);
  runSeconds(0.9);
  expect(bosses().map(({ begun }) => begun)).toEqual([0, 0]);
  // After 1.4 s both bosses have entered, but they wait as long as the hero can't move.
  world.player.touchAble = false;
  runSeconds(0.5);
  expect(bosses().map(({ begun }) => begun)).toEqual([0, 0]);
  // Only the flag is set, so the boss stays in the list, and the test can see that it was passed
  // over.
  bosses()[1]!.isDead = true;
  world.player.touchAble = true;
  runSeconds(0.5);
  expect(bosses().map(({ begun }) => begun)).toEqual([1, 0]);
});

test('a boss that is still entering when the boss card is closed begins to fight only once', () => {
  addEncounter(40, [[1, 0], [2, 0]], { pause: true, player: { x: 360, y: 300 } }); // biome-ignore format: one line
  const battle = openWorld();
  startAndReachBoss(battle);
  battle.runSeconds(5);
  // A boss that was started both by the closing of the card and by the end of its own entry would
  // show 2.
  expect(bosses().map(({ begun }) => begun)).toEqual([1, 1]);
});

test('if the only boss dies while it enters, no boss card is shown, the hero can move, and the stage is won', () => {
  addEncounter(40, [[1, 0]], { pause: true, player: { x: 360, y: 300 } });
  const battle = openWorld();
  const { world, hud, runSeconds, popups } = battle;
  startAndReachBoss(battle);
  stepUntil(() => bosses().length > 0);
  // The boss dies right after its creation, well before its entry of one second is over.
  bosses()[0]!.die();
  runSeconds(3);
  expect(hud.calls.filter(([name]) => name === 'showBossTips')).toEqual([]);
  expect([world.player.touchAble, world.shieldNode.active, popups[0]?.slice(0, 2)]).toEqual([
    true,
    false,
    ['PanelOver', true],
  ]);
});

test('if the hero dies while a boss enters, popups can be touched, and the next stage has collisions again', () => {
  addEncounter(40, [[1, 0]], { pause: true, player: { x: 360, y: 300 } });
  const battle = openWorld();
  const { world, step, popups } = battle;
  startAndReachBoss(battle);
  step();
  expect(world.shieldNode.active).toBe(true);
  world.player.die();
  // the first popup opens before the boss has entered, which would remove the touch blocker in any case
  for (let i = 0; i < 180 && popups.length === 0; i++) step();
  expect([popups.length, world.shieldNode.active]).toEqual([1, false]);
  goHome();
  step(3);
  // The world has to be read again, because going home replaces it. `engine` is shared by both
  // worlds, so collisions that were left disabled would be missing in the next stage.
  const next = GValue.EntityWorld;
  next.gameStart(2);
  for (let i = 0; i < 300 && !next.m_gameStart; i++) step();
  expect([next === world, next.m_gameStart, engine.contacts.enabled]).toEqual([false, true, true]);
});

test('a hero that is revived while a boss is introduced can move only when the boss card is closed', () => {
  addEncounter(40, [[1, 0], [2, 0]], { pause: true, tip: 'ice', player: { x: 360, y: 300 } }); // biome-ignore format: one line
  const battle = openWorld();
  const { world, hud, runSeconds } = battle;
  hud.heldCallbacks.set('showBossTips', null);
  startAndReachBoss(battle);
  runSeconds(0.5);
  vi.spyOn(world, 'isReviveAble').mockReturnValue(true);
  world.player.die();
  runSeconds(3);
  // The revival falls into the introduction, so it must not give control back by itself; that is
  // left to the card.
  world.player.revive();
  runSeconds(6);
  expect([world.player.touchAble, bosses().map(({ begun }) => begun)]).toEqual([false, [0, 0]]);
  hud.heldCallbacks.get('showBossTips')!();
  expect([world.player.touchAble, bosses().map(({ begun }) => begun)]).toEqual([true, [1, 1]]);
});

test('if the map reaches a boss point while a wave is running, the boss fight starts after the wave', () => {
  addMonster(101);
  addWave(11, [0, 101, 1], [1, 101, 1]);
  addEncounter(40, [[1, 0]]);
  const battle = openWorld();
  const { world, runSeconds } = battle;
  // The wave's point, at y = 690, lies just before the boss point at 700, so the wave is running
  // when the map arrives there.
  addLevel({ level: 2 }, { boss, pL: [{ id: 1, x: 600, y: 690, dir: [1], oId: [11] }] });
  battle.start();
  for (const enemies of [1, 1]) {
    runSeconds(1.5);
    expect([world.encounter.isRunning, world.Enemys.length]).toEqual([false, enemies]);
    // The wave has two groups of one enemy. Its second group is still to come when the first enemy
    // is removed, so the fight has to wait for that one, too.
    world.Enemys[0]!.removeSelf();
  }
  runSeconds(0.1);
  expect([world.encounter.isRunning, world.mapMgr.mapStop]).toEqual([true, true]);
});

test('a boss comes only when all enemies are dead and no stream has enemies left', () => {
  addEncounter(40, [[1, 0]]);
  addMonster(101);
  addStream(1, 5, '101,1');
  const battle = openWorld();
  const { world, runSeconds } = battle;
  addLevel({ level: 2 }, { boss, cL: [{ id: 1, x: 600, y: 650, wt: 600, ht: 10, oId: 1 }] });
  battle.start();
  world.addEnemys(world.addEntitySys.AddEnemy(addMonster(101), 1, { x: 0, y: 900, width: 0, height: 0 }));
  runSeconds(4);
  expect([world.encounter.isRunning, bosses().length]).toEqual([true, 0]);
  world.Enemys[0]!.removeSelf();
  // No enemy is alive now, but the stream still has one to send, which is enough to hold back the
  // boss.
  runSeconds(0.5);
  expect([world.Enemys.length, bosses().length]).toEqual([0, 0]);
  runSeconds(1);
  world.Enemys[0]!.removeSelf();
  runSeconds(0.1);
  expect(bosses().length).toBe(1);
});

test.each([
  ['the boss fight has no table row', () => addEncounter(41, [])],
  ['its boss has no table row', () => addEncounter(40, [[77, 0]])],
  ['its boss has an introduction but no table row', () => addEncounter(40, [[77, 0]], { pause: true })],
])('the boss fight ends and the stage is won if %s', (what, addRows) => {
  addRows();
  const battle = openWorld();
  const { world, runSeconds, popups } = battle;
  // No row has the id 999. The id is set back right after the start, because other tests use the
  // same object.
  if (what.startsWith('the boss fight')) boss.oId = 999;
  startAndReachBoss(battle);
  boss.oId = 40;
  runSeconds(3);
  expect([world.encounter.isRunning, popups[0]?.slice(0, 2)]).toEqual([false, ['PanelOver', true]]);
});

test('when a boss dies whose row says "clear", all plain enemies die, too, and their gold is paid at once', () => {
  // Row 3 is the one for which `addEncounter` sets `clear`.
  addEncounter(40, [[3, 0]]);
  const battle = openWorld();
  const { world, hud, runSeconds, step } = battle;
  startAndReachBoss(battle);
  runSeconds(1.5);
  const row = addMonster(101, { dropGold: 7 });
  world.addEnemys(world.addEntitySys.AddEnemy(row, 3, { x: 600, y: 900, width: 0, height: 0 }));
  // The death animation lasts a second, but the enemies are gone after five ticks: they die with
  // the boss and not when it is removed. Three enemies with 7 gold each pay 21.
  bosses()[0]!.die(1);
  step(2);
  expect(world.Enemys.length).toBe(3);
  step(3);
  expect([world.Enemys.length, hud.goldCount]).toEqual([0, 21]);
});

test('a boss that another boss throws out appears at the given position and rotation', () => {
  // The list of bosses is empty; the call is needed for `TestBoss` and the rows 1 to 3.
  addEncounter(40, []);
  const { world } = openWorld();
  const thrown = world.addEntitySys.addBoss(6, 1, undefined, undefined, false, 30, { x: 100, y: 200 })!;
  expect([thrown.node.x, thrown.node.y, thrown.node.rotation]).toEqual([100, 200, 30]);
  expect(thrown).toBeInstanceOf(TestBoss);
  expect(GValue.DicBossEnemy.get(6)!.get(1)).toBe(thrown);
});
