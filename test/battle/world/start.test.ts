/*
 * Starts stages under different conditions and checks what happens up to the first seconds of
 * play: the reported steps, the images requested, help after losses, the guide card, failed
 * loading and the offer of an ally. Where the start should succeed, `start` carries it through to
 * the battle; where it should fail, `world.gameStart` is called directly and the ticks are stepped
 * by hand. Much of the input is global state in `GValue`, `TData` and `GConfig`, which has to be
 * set before the stage starts.
 */
import { expect, test, vi } from 'vitest';
import { allyKinds } from '../../../src/battle/ally/allies';
import { weakenEnemiesAfterLosses } from '../../../src/battle/world/stageStart';
import { Enum_Gb, Enum_Loading } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigLevelData } from '../../../src/config/records/stages';
import { ConfigFriendData } from '../../../src/config/records/upgrades';
import { Component, engine } from '../../../src/engine';
import { ADShareMgr } from '../../../src/platform/ADShareMgr';
import { GSDK } from '../../../src/platform/GSDK';
import { TData } from '../../../src/save/TData';
import { GAudio } from '../../../src/services/GAudio';
import { addLevel, frameTime, openWorld, TICK } from '../../support/battle';
import { resetAudio } from '../../support/run';

test('the start of a stage reports each of its steps, in order', () => {
  // Makes the sounds count as not loaded yet. Step 102 is reported only in that case, so it is
  // missing from the second start below.
  resetAudio();
  const { start } = openWorld();
  addLevel({ level: 2 });
  const steps: number[] = [];
  vi.spyOn(GSDK, 'sendLoadingReport').mockImplementation((step: number) => void steps.push(step));
  start();
  expect(steps).toEqual([101, 102, 103, 104, 105, 106, 107]);
  expect(GAudio.hasLoadAudioGroup()).toBe(true);

  const again = openWorld();
  // Empties the same array instead of making a new one, because the spy keeps pushing into this
  // one.
  steps.length = 0;
  again.start();
  expect(steps).toEqual([101, 103, 104, 105, 106, 107]);
});

// The part "second" is used only when a new player starts stage 1, with the rest following once
// the hero is in. A player at stage 77 gets the rest at once, even in stage 1.
test.each([
  [1, 1, ['images of part second', 'hero has entered', 'images of part rest']],
  [1, 25, ['images of part rest', 'hero has entered']],
  [77, 1, ['images of part rest', 'hero has entered', 'images of part rest']],
])('if the player has reached stage %i, the start of stage %i has these steps: %j', (stage, level, order) => {
  const { start, engine } = openWorld({ record: { stage } });
  addLevel({ level });
  const events: string[] = [];
  vi.spyOn(engine.assets, 'setNeededImages').mockImplementation((part) => void events.push(`images of part ${part}`));
  vi.spyOn(GSDK, 'sendLoadingReport').mockImplementation((step: number) => {
    if (step === Enum_Loading.GameStart) events.push('hero has entered');
  });
  start(level);
  expect(events).toEqual(order);
});

test('a stage starts even if sounds that were requested before are still loading', () => {
  const { start, world, step } = openWorld();
  addLevel({ level: 1 });
  GAudio.newPlayerInit();
  step();
  // Pretends that the requested sounds are unfinished. A start that waited for them would never
  // set `m_gameStart`.
  GAudio.loadOver = false;
  start(1);
  expect(world.m_gameStart).toBe(true);
});

test('if all files are loaded, the battle begins less than 2.5 seconds after the start of the stage', () => {
  const { start, world, engine } = openWorld();
  addLevel({ level: 2 });
  // Taken from the engine's clock, which counts in milliseconds, so 2500 below are the 2.5
  // seconds.
  const before = engine.clock.now();
  start();
  expect(engine.clock.now() - before).toBeLessThan(2500);
  expect([world.loadingNode.active, world.gameUINode.active]).toEqual([false, true]);
});

// Loss counts stand before the `#` and their blood factors after it, in the same order. With
// "2*3#0.8*0.7", 2 losses give 0.8, and 3 or more give 0.7. With "3*2", 2 losses give nothing,
// since they are below the first count. A missing factor also means no change, as in "2*3#0.8"
// with 3 losses.
test.each([
  ['2*3#0.8*0.7', 1, null],
  ['2*3#0.8*0.7', 2, 0.8],
  ['2*3#0.8*0.7', 3, 0.7],
  ['2*3#0.8*0.7', 9, 0.7],
  ['3*2#0.7*0.8', 2, null],
  ['2*3', 5, null],
  ['2*3#0.8', 3, null],
  ['', 5, null],
])('with `failParam` "%s" and %i losses in a row, the blood factor is %s', (failParam, StageFailCount, ratio) => {
  Object.assign(GValue, { StageFail: 12, StageFailCount });
  weakenEnemiesAfterLosses(Object.assign(new ConfigLevelData(), { level: 12, failParam }));
  expect(GValue.StageFailFinish ? GValue.FailRatio : null).toBe(ratio);
  // The losses belong to stage 12, so stage 13 must get no help, and the flag left by the call
  // before must be cleared.
  weakenEnemiesAfterLosses(Object.assign(new ConfigLevelData(), { level: 13, failParam }));
  expect(GValue.StageFailFinish).toBe(false);
});

test('the first stage is paused by a card two seconds after the first touch, until the card is closed', () => {
  const { start, world, runSeconds, step } = openWorld();
  addLevel({ level: 1 });
  // Filled by the mock once the card opens, so that the test can close the card when it wants to.
  let close = () => {};
  vi.spyOn(GValue.GuideUI, 'popup_panelLevelGuide').mockImplementation((closed) => {
    close = closed;
  });
  start(1);
  runSeconds(1.9);
  expect(world.inGuide).toBe(false);
  runSeconds(0.2);
  // The map's top moves down as the battle goes on. A value below 0 shows that the map was moving
  // before the pause, and the same value a second later shows that it has stopped.
  const at = world.mapMgr.mapTop.y;
  expect(at).toBeLessThan(0);
  runSeconds(1);
  expect([world.inGuide, world.mapMgr.mapTop.y]).toEqual([true, at]);
  close();
  step(30);
  expect(world.mapMgr.mapTop.y).toBeLessThan(at);
});

test('the card of the first stage does not open if the hero is dead', () => {
  const { start, world, runSeconds } = openWorld();
  addLevel({ level: 1 });
  start(1);
  world.player.isDead = true;
  // Goes a full second past the moment at which the card would open.
  runSeconds(3);
  expect(world.inGuide).toBe(false);
});

test.each([
  ['a map', 'map_9.json'],
  ['an atlas that every battle needs', 'package_light.json'],
  ['a boss', 'skel_boss_spider.json'],
])('if %s can’t be loaded, the player gets the stamina back and a message that leads home', (_what, file) => {
  const { world, popups, step } = openWorld({
    // The chosen file is answered with an empty JSON object: it can be read and parsed, but has
    // none of the content that the battle needs.
    read: (path) => (path.endsWith(file) ? new TextEncoder().encode('{}') : null),
  });
  addLevel({ level: 9, bossList: [BossType.Spider] });
  // Without this entry, the start has to take map 9 from its file, which the first case makes
  // useless.
  delete GConfig.MapDict[9];
  GConfig.addGbData(Enum_Gb.PowerUse, '4');
  TData.setPower(3);
  world.gameStart(9);
  for (let i = 0; i < 300 && popups.length === 0; i++) step();
  const [name, text, confirm] = popups[0]!;
  // A start costs 4 stamina, and the player has 3 at this point, so giving it back makes 3 + 4 =
  // 7.
  expect([name, text, TData.getPower()]).toEqual(['PanelShare', 'This stage could not be loaded.', 7]);
  (confirm as () => void)();
  step(3);
  // Confirming the message replaces the world, and the new one must not count as started.
  expect([GValue.EntityWorld === world, GValue.EntityWorld.m_gameClick]).toEqual([false, false]);
});

test('if the server has a newer game, the stage does not start, and the player gets the stamina back', () => {
  const { world, popups, step } = openWorld();
  addLevel({ level: 9 });
  GConfig.addGbData(Enum_Gb.PowerUse, '4');
  TData.setPower(3);
  vi.spyOn(engine.app, 'reloadIfOutdated').mockReturnValue(true);
  // Keeps the callback, so that the answer about the newer game arrives only when the test gives
  // it.
  let answer = (_isNewer: boolean) => {};
  vi.spyOn(engine.app, 'confirmNewerBuild').mockImplementation((done) => {
    answer = done;
  });
  GValue.IsInGame = true;
  world.gameStart(9);
  step(300);
  // Without an answer the start stays on hold, even after 300 steps: no stamina is returned, and
  // the battle's display remains hidden.
  expect([TData.getPower(), world.gameUINode.active, GValue.EntityWorld === world]).toEqual([3, false, true]);
  answer(true);
  step(3);
  // Unlike a failed load, this case gives the 4 stamina back without opening a message.
  expect([TData.getPower(), popups, world.gameUINode.active]).toEqual([7, [], false]);
});

/** Opens a battle in which an ally can be offered. `owned`: whether the player already has allies 2 and 3. */
function openBattleWithOffer(owned: boolean) {
  const battle = openWorld();
  GConfig.addFriendData(1, Object.assign(new ConfigFriendData(), { id: 1 }));
  vi.spyOn(ADShareMgr, 'getActualAdShare').mockReturnValue(1);
  Object.assign(TData.LastData, { friend: owned ? 1 : 0, friend3: owned ? 1 : 0 });
  addLevel({ level: 6 });
  return battle;
}

test('an ally is offered after two losses in a row, and the offer pauses the battle', () => {
  // One loss is below the limit, so this first battle must run without an offer; the second one,
  // with 2, differs only in that count.
  GValue.Level_FailCount = 1;
  const first = openBattleWithOffer(false);
  first.start(6);
  first.step(30);
  expect(first.popups).toEqual([]);

  GValue.Level_FailCount = 2;
  const { start, step, world, popups } = openBattleWithOffer(false);
  start(6);
  step(30);
  // `PlayerTouching` is true as well, so it is the guide flag that pauses the battle here, not the
  // slow motion of a lifted finger.
  expect([popups[0]![0], world.inGuide, GValue.PlayerTouching]).toEqual(['PanelFriend', true, true]);
  // Of the popup's recorded entries, number 3 accepts the offer and number 4 closes it.
  const close = popups[0]![4] as () => void;
  close();
  expect(world.inGuide).toBe(false);
});

/**
 * An ally with only the members that the merge needs. Its `moveToPos` arrives at once: it takes
 * itself out of the list that holds it and destroys its node, so the time measured below does not
 * depend on a walk.
 */
class TestAlly extends Component {
  readonly data = { id: 1 };
  readonly stateStrong = 0;
  init(): void {}
  updateGameLogic(): void {}
  enterStrong(): void {}
  setStopMove(): void {}
  moveToPos(): void {
    for (const kind of GValue.EntityWorld.allies) if (kind.get(1) === (this as Component)) kind.delete(1);
    this.node.destroy();
  }
}

test('three allies merge into the fourth 49 animation frames after the player has accepted the offer', () => {
  // `allyKinds` is shared, so its entries are copied here and put back at the end of the test.
  const usual = { ...allyKinds };
  const row = () => ({ id: 1 });
  const kind = { row, component: TestAlly, layer: 'enemyNode' } as const;
  Object.assign(allyKinds, {
    1: { ...kind, list: 'Friends' },
    2: { ...kind, list: 'Friend2s' },
    3: { ...kind, list: 'Friend3s' },
    4: { ...kind, list: 'Friend4s' },
  });
  GValue.Level_FailCount = 2;
  const { start, step, world, popups } = openBattleWithOffer(true);
  start(6);
  step(30);
  const take = popups[0]![3] as () => void;
  // The player owns allies 2 and 3, so accepting ally 1 completes the three. They are all in the
  // battle for a moment, while the map is stopped for the merge.
  take();
  const count = () => world.allies.map(({ size }) => size);
  expect([count(), world.mapStop, world.inGuide]).toEqual([[1, 1, 1, 0], true, false]);
  // Converts 49 animation frames into ticks and stops one tick short. By then the three are gone,
  // the fourth is not there yet, and the map still stands.
  step(Math.floor((49 * frameTime) / TICK) - 1);
  expect([count(), world.mapStop]).toEqual([[0, 0, 0, 0], true]);
  step(3);
  expect([count(), world.mapStop]).toEqual([[0, 0, 0, 1], false]);
  // The entries are deleted first, because `Object.assign` only adds or overwrites: a kind that
  // was not in the copy would otherwise remain.
  for (const number of [1, 2, 3, 4] as const) delete allyKinds[number];
  Object.assign(allyKinds, usual);
});
