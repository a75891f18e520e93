/*
 * Drives a whole battle tick by tick and checks what depends on time: the length of a tick, the
 * change of day, rewards for time away, slow motion, and the clean-up of enemies and knives.
 * `openWorld` supplies the world and the functions that advance it, while much of the checked
 * state is in the shared objects `GValue` and `TData`. Tests about the calendar replace
 * `engine.clock.now`, so wall-clock time can jump without any ticks. Values that a tick reads must
 * therefore be set before the next `step`.
 */
import { expect, test, vi } from 'vitest';
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { GConfig } from '../../../src/config/GConfig';
import { Node } from '../../../src/engine';
import { GSDK } from '../../../src/platform/GSDK';
import { TData } from '../../../src/save/TData';
import { GFunc } from '../../../src/services/GFunc';
import { addLevel, addMonster, type Battle, openWorld } from '../../support/battle';

test('a tick of more than 0.2 s counts as 1/60 s, and the hero stops while the battle is paused or hidden', () => {
  const { world, step } = openWorld();
  const hero = vi.spyOn(world.player, 'updateGameLogic');
  const heroSecondsFor = (dt: number) => {
    // The spy is cleared first, so the first recorded call belongs to this tick. If the hero was
    // not updated there is no call, and the result is `undefined`.
    hero.mockClear();
    step(1, dt);
    return hero.mock.calls[0]?.[0];
  };
  expect(heroSecondsFor(0.2)).toBe(0.2);
  expect(heroSecondsFor(0.25)).toBe(1 / 60);
  world.inGuide = true;
  GValue.OnlineTime = 0;
  expect(heroSecondsFor(0.1)).toBeUndefined();
  // Online time goes on during the pause, although the hero gets no update.
  expect(GValue.OnlineTime).toBe(0.1);
  world.inGuide = false;
  world.inBack = true;
  expect(heroSecondsFor(0.1)).toBeUndefined();
});

test('a new day begins at midnight on an open page, and when the player comes back on a later day', () => {
  const HOUR = 3_600_000;
  const { engine, step } = openWorld({ record: { isLoginRewardCollected: 1, loginRewardDay: 3, loginDay: 5 } });
  // The clock starts at 22:00 on May 1 in local time, two hours before the day changes.
  const now = vi.spyOn(engine.clock, 'now').mockReturnValue(new Date(2024, 4, 1, 22).getTime());
  TData.timeStamp = engine.clock.now();
  TData.LastData.loginTime = engine.clock.now();
  const comeBack = (hours: number) => {
    engine.app.setHidden(true);
    // The time passes while the page is hidden, so the game can notice it only after it is shown
    // again.
    now.mockReturnValue(engine.clock.now() + hours * HOUR);
    engine.app.setHidden(false);
    step();
    return [TData.LastData.loginDay, TData.getLoginRewardDay()];
  };
  expect(comeBack(1)).toEqual([5, 3]);
  // The clock has moved from 23:00 to 01:00. Both day counters go up by one, and the next return
  // at 03:00 leaves them alone.
  expect(comeBack(2)).toEqual([6, 4]);
  expect(comeBack(2)).toEqual([6, 4]);
  const second = 1 / 3600;
  // One second less than 21 hours after 03:00 is 23:59:59, still the same day.
  expect(comeBack(21 - second)).toEqual([6, 4]);
  // This passes midnight without hiding the page, so only the running ticks can detect the new
  // day.
  now.mockReturnValue(engine.clock.now() + 2000);
  step(90);
  expect(TData.LastData.loginDay).toBe(7);
});

const openNextHomeScreen = ({ engine, step }: Battle) => {
  // The reference to the old home screen is dropped before the scene loads, and a few ticks let
  // the new one open.
  GValue.HomeUI = null;
  engine.scenes.load('Game');
  step(3);
};
test.each<[string, (battle: Battle) => void]>([
  ['after a second on the same home screen', ({ runSeconds }) => runSeconds(1)],
  ['when the home screen opens the next time', openNextHomeScreen],
  [
    'after the stage that was running',
    (battle) => {
      battle.world.m_gameClick = true;
      battle.runSeconds(130);
      openNextHomeScreen(battle);
    },
  ],
  [
    'when the page is hidden and shown again',
    ({ engine, step }) => {
      engine.app.setHidden(true);
      engine.app.setHidden(false);
      step(3);
    },
  ],
])('if the device has slept for nine hours without any event, the player gets stamina and gold %s', (_when, goOn) => {
  for (const isServerKnown of [true, false]) {
    const battle = openWorld({ record: { stage: 2 } });
    GConfig.addGbData(Enum_Gb.PowerMax, '60');
    GConfig.addGbData(Enum_Gb.PowerRecoverTime, '120');
    addLevel({ level: 2, offlineGoldMax: 12_000, offlineGoldPre: 50 });
    const start = battle.engine.clock.now();
    // The rewards must come with a known server time and also with a time stamp of 0.
    TData.timeStamp = isServerKnown ? start : 0;
    // Both reward times are stored in seconds, whereas the clock returns milliseconds.
    TData.setTimePower(start / 1000);
    TData.setTimeOfflineGold(start / 1000);
    TData.setPower(11);
    TData.setOfflineGold(0);
    // the next regular stamina and gold would come within a second
    Object.assign(GValue, { PowerTime: 1, OfflineGoldTime: 1 });
    // Only the clock jumps. No tick runs for these nine hours, as on a sleeping device.
    vi.spyOn(battle.engine.clock, 'now').mockReturnValue(start + 9 * 3_600_000);
    goOn(battle);
    // Nine hours are 32,400 s, which is 270 intervals of 120 s, so stamina stops at its maximum of
    // 60. Gold stops at 12,000 in the same way. The flag is included so that a failure shows which
    // case broke.
    expect([isServerKnown, TData.getPower(), TData.getOfflineGold()]).toEqual([isServerKnown, 60, 12_000]);
  }
});

test('the game reports every 30 s that the player is online, and counts from 0 again after each report', () => {
  const { step } = openWorld();
  const report = vi.spyOn(GSDK, 'sendOnlineReport').mockImplementation(() => {});
  GValue.OnlineTime = 29.9;
  step(1, 0.15);
  // 29.9 + 0.15 is 30.05, but the excess of 0.05 is dropped and counting restarts at exactly 0.
  expect([report.mock.calls.length, GValue.OnlineTime]).toEqual([1, 0]);
});

test('when the finger is lifted, everything slows down, and an overlay fades in within 40 ticks', () => {
  const { world, step, start, engine, runSeconds } = openWorld();
  addLevel({ level: 2 });
  start();
  engine.touch('start', 1, 360, 640);
  step();
  world.setTouching(false);
  const seen: Record<number, number> = {};
  for (let tick = 1; tick <= 41; tick++) {
    step();
    seen[tick] = world.touchShield.opacity;
  }
  // Each tick adds about 6.5 to the opacity: 20 ticks give 130.1 and 39 give 253.7. The 40th would
  // exceed 255, so the value is capped there.
  expect([seen[1], seen[20], seen[39], seen[40], seen[41]].map((opacity) => Math.round(opacity! * 10) / 10)).toEqual([
    6.5, 130.1, 253.7, 255, 255,
  ]);
  expect(engine.timeScale).toBe(0.02);
  const second = vi.spyOn(GFunc, 'checkPowerRecover');
  runSeconds(100);
  // At a time scale of 0.02, 100 real seconds are only 2 seconds of game time, and the check runs
  // once in each of these.
  expect(second.mock.calls.length).toBe(2);

  // Touching again restores both speeds at once, without waiting for a tick.
  world.setTouching(true);
  expect([engine.timeScale, GValue.PauseSlowRatio, world.touchShield.active]).toEqual([1, 1, false]);
});

test('slow motion does not start in a pause, or after the end of a stage, and does not outlast the scene', () => {
  const { world, engine, step } = openWorld();
  const canSlowDown = (hold: Partial<typeof world>) => {
    // The assigned values stay on the world after the call, so later calls must reset the flag
    // that an earlier one set.
    Object.assign(world, hold);
    world.setTouching(false);
    const slow = !GValue.PlayerTouching;
    // Ends the slow motion again, so that each call starts from the touched state.
    world.setTouching(true);
    return slow;
  };
  expect(canSlowDown({})).toBe(true);
  expect(canSlowDown({ inGuide: true })).toBe(false);
  expect(canSlowDown({ inGuide: false, m_gameOver: true })).toBe(false);
  expect(canSlowDown({ m_gameOver: false, touchAvaliable: false })).toBe(false);
  expect(canSlowDown({ touchAvaliable: true })).toBe(true);
  // The scene is left in slow motion on purpose: the new world must start at full speed although
  // nobody touched the screen again.
  world.setTouching(false);
  GValue.HomeUI = null;
  engine.scenes.load('Game');
  step(3);
  expect(GValue.EntityWorld).not.toBe(world);
  expect([engine.timeScale, GValue.PlayerTouching]).toEqual([1, true]);
});

test('slow motion ends when the hero dies', () => {
  const { world, step, start } = openWorld();
  addLevel({ level: 2 });
  start();
  world.setTouching(false);
  step(3);
  // The flag alone changes nothing yet; the next tick notices it and ends the slow motion.
  world.player.isDead = true;
  step();
  expect([GValue.PauseSlowRatio, world.touchShield.active]).toEqual([1, false]);
});

test('enemies that are removed during a tick are not updated any more, new ones only from the next tick on', () => {
  const { world, step, start } = openWorld();
  addLevel({ level: 2 });
  start();
  const [a, b, c] = world.addEntitySys.AddEnemy(addMonster(1), 3, { x: 600, y: 900, width: 0, height: 0 });
  const [late] = world.addEntitySys.AddEnemy(addMonster(1), 1, { x: 600, y: 900, width: 0, height: 0 });
  // `a` is passed twice, yet it must be updated once and be gone after its removal.
  world.addEnemys([a!, b!, c!, a!]);
  const stepped: string[] = [];
  const names = new Map([
    [a, 'a'],
    [b, 'b'],
    [c, 'c'],
    [late, 'late'],
  ]);
  for (const [enemy, name] of names)
    vi.spyOn(enemy!, 'updateGameLogic').mockImplementation(() => {
      stepped.push(name);
      if (name !== 'a') return;
      // The lists change while the world is still walking through them: `a` removes itself and
      // `b`, which has not had its turn, and adds `late`.
      world.removeEnemy(a!);
      world.removeEnemy(b!);
      world.addEnemy(late!);
    });
  step();
  // `b` is skipped, `c` keeps its turn despite the shifted list, and `late` has to wait.
  expect(stepped).toEqual(['a', 'c']);
  step();
  expect(stepped).toEqual(['a', 'c', 'c', 'late']);
});

test('knives on the ground far outside the view are removed from the lists, with their hidden copies', () => {
  const { world, step, start } = openWorld();
  addLevel({ level: 2 });
  start();
  const at = (x: number) => {
    const node = new Node();
    node.x = x;
    return { node } as never;
  };
  world.landKnifes.push(at(-201), at(-500), at(-199), at(921));
  // The two lists belong together by index, so the x values 0 to 3 show which copies survive.
  world.landEdgeKnives.push(at(0), at(1), at(2), at(3));
  step();
  // The limit lies about 200 units outside the view: -201 and 921 are removed, while -199 stays.
  expect(world.landKnifes.map(({ node }) => node.x)).toEqual([-199]);
  expect(world.landEdgeKnives.map(({ node }) => node.x)).toEqual([2]);
});
