/*
 * Plays stages up to the moment that decides them and checks which popups open, in which order and
 * how often. Many tests use `startWithLastEnemy` to bring the battle to the point where one death
 * is enough for a win, then step the simulation and read `battle.popups`, where opened popups are
 * recorded with their arguments. Conditions that may hold a win back, such as the icon, a living
 * boss or a dead hero, are set by hand on the world or the HUD. About 30 steps make half a second,
 * so the step counts around an expectation mark the earliest and latest moment allowed.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { CEntityWorld } from '../../../src/battle/world/CEntityWorld';
import type { Enum_AdShareType } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { GConfig } from '../../../src/config/GConfig';
import { ADShareMgr } from '../../../src/platform/ADShareMgr';
import { TData } from '../../../src/save/TData';
import { GFunc } from '../../../src/services/GFunc';
import { addLevel, addMonster, type Battle, openWorld } from '../../support/battle';
import { addEncounter, bosses } from './boss';

// The spies sit on shared objects such as `GFunc` and `TData`. Without this, an unlocked weapon
// mocked in one test would still be unlocked in the next.
afterEach(() => void vi.restoreAllMocks());

/** Starts a stage with a short map and one enemy, and waits until the view has reached the map's end or the bosses. */
function startWithLastEnemy(battle: Battle, map: object = {}) {
  const { world, step } = battle;
  // `map` is spread last, so a caller can add a `boss` or replace the path. The two points are
  // only 700 apart, which a map speed of 5000 covers quickly.
  addLevel({ level: 2, mapSpeedV: 5000, reviveCount: 1 }, { vL: [{ x: 600, y: 0 }, { x: 600, y: 700 }], ...map }); // biome-ignore format: one line
  battle.start();
  const place = { x: 600, y: 1500, width: 0, height: 0 };
  // The speed of zero keeps the enemy where it is, so that it does not move while the map runs out
  // and the test decides when it dies.
  const [enemy] = world.addEntitySys.AddEnemy(addMonster(101, { speed: { x: 0, y: 0 } }), 1, place);
  world.addEnemy(enemy!);
  // The limit of 600 steps ends the loop even if neither condition comes true; the test then fails
  // at its own expectations instead of hanging.
  for (let i = 0; i < 600 && !(world.mapMgr.mapOver || world.encounter.isRunning); i++) step();
  step(30);
  return enemy!;
}
/** Makes the stage unlock second weapon 1. `owned`: whether the player has this weapon already. */
const mockUnlockedWeapon = (owned = false) => {
  vi.spyOn(GFunc, 'getOverUnlockFun').mockReturnValue(1);
  // The list holds the weapons that the player has. With `[]`, weapon 1 counts as new; with `[1]`,
  // the unlock has nothing to show.
  vi.spyOn(TData, 'getListSub').mockReturnValue(owned ? [1] : []);
};
/**
 * Joins the popup's name with its first argument, which is the win flag for `PanelOver` and the
 * weapon's number for `PanelNew`: "PanelOver true", "PanelNew 1".
 */
const namesOfPopups = ({ popups }: Battle) => popups.map(([name, win]) => `${name} ${win}`);

test('a stage is won when no enemy is left and the icon "x10" has landed; the result follows after 0.5 s', () => {
  const battle = openWorld();
  const { world, hud, step } = battle;
  const enemy = startWithLastEnemy(battle);
  hud.tenTimesOver = false;
  // Gold can be a fraction. The result below must show 13, so the count has to be rounded; cutting
  // off the fraction would give 12.
  hud.goldCount = 12.9999999;
  enemy.removeSelf();
  // Sixty steps are twice the delay of the result, so only the icon can be what holds the win back
  // here.
  step(60);
  expect(world.m_gameOver).toBe(false);
  hud.tenTimesOver = true;
  step();
  expect(world.m_gameOver).toBe(true);
  // With the step above, 30 steps have passed since the icon landed and nothing may be open yet;
  // the next 5 must bring the result.
  step(29);
  expect(namesOfPopups(battle)).toEqual([]);
  step(5);
  expect(battle.popups).toEqual([['PanelOver', true, 13, expect.anything()]]);
});

test('a win that unlocks a new weapon waits for the icon "x10", shows the weapon, and then one result', () => {
  const battle = openWorld();
  mockUnlockedWeapon();
  const enemy = startWithLastEnemy(battle);
  // Read before the enemy is removed, because the popup must receive the place where it died.
  const at = enemy.node.toWorld();
  battle.hud.tenTimesOver = false;
  enemy.removeSelf();
  battle.step(60);
  expect(namesOfPopups(battle)).toEqual([]);
  battle.hud.tenTimesOver = true;
  battle.step(45);
  const [name, weapon, from, close] = battle.popups[0]!;
  expect([name, weapon, from, battle.world.m_gameOver]).toEqual(['PanelNew', 1, at, true]);
  // Calls the closing callback that the popup was given. The result must wait for it, which is why
  // `PanelOver` comes second in the list below.
  (close as () => void)();
  battle.step(60);
  expect(namesOfPopups(battle)).toEqual(['PanelNew 1', 'PanelOver true']);
});

test('a win that unlocks a weapon that the player has already shows only the result', () => {
  const battle = openWorld();
  mockUnlockedWeapon(true);
  startWithLastEnemy(battle).removeSelf();
  battle.step(45);
  expect(namesOfPopups(battle)).toEqual(['PanelOver true']);
  battle.step(600);
  expect(namesOfPopups(battle)).toEqual(['PanelOver true']);
});

test('a new weapon is shown even if the last enemy died before the end of the map', () => {
  const battle = openWorld();
  mockUnlockedWeapon();
  addLevel({ level: 2 });
  battle.start();
  const { world } = battle;
  const [enemy] = world.addEntitySys.AddEnemy(addMonster(101), 1, { x: 600, y: 900, width: 0, height: 0 });
  world.addEnemy(enemy!);
  battle.step();
  enemy!.removeSelf();
  // Long enough for the map to reach its end after the early death. The popup is never closed
  // here, so no `PanelOver` follows it.
  battle.runSeconds(20);
  expect(namesOfPopups(battle)).toEqual(['PanelNew 1']);
});

// The last column is the time in seconds from the second boss's death to the popup. For 2.8,
// nothing may be open after 2.4 s and the weapon must be there after 2.9 s; for 7.8, the limits
// are 7.4 s and 7.9 s. The weapon must therefore appear even when no boss asks for it, only later.
test.each([
  ['both call `bossDropDW`', [true, true], 2.8],
  ['none of them calls `bossDropDW`', [false, false], 7.8],
])('after the death of two bosses, the new weapon is shown once if %s', (_what, asks, after) => {
  // The number 40 is repeated as `oId` in the map below, which is how the stage finds this
  // encounter.
  addEncounter(40, [[1, 0], [2, 0]]); // biome-ignore format: one line
  const battle = openWorld();
  const { world, runSeconds } = battle;
  mockUnlockedWeapon();
  const drop = vi.spyOn(world, 'bossDropDW');
  if (!asks[0]) drop.mockImplementation(() => {});
  startWithLastEnemy(battle, { boss: { x: 600, y: 690, oId: 40 } }).removeSelf();
  runSeconds(2);
  const [first, second] = bosses();
  first!.die(0.1);
  runSeconds(0.5);
  // The death of the first boss alone must not show the weapon, as the second one is still alive.
  expect(namesOfPopups(battle)).toEqual([]);
  second!.die(1);
  runSeconds(after - 0.4);
  expect(namesOfPopups(battle)).toEqual([]);
  runSeconds(0.5);
  expect(namesOfPopups(battle)).toEqual(['PanelNew 1']);
  // Ten seconds reach past the later of the two moments, so a second popup from the other way of
  // showing the weapon would be noticed.
  runSeconds(10);
  expect(namesOfPopups(battle)).toEqual(['PanelNew 1']);
});

test('the stage is not won while a boss that another boss has thrown out is alive', () => {
  addEncounter(40, [[1, 0]]);
  const battle = openWorld();
  const { world, runSeconds } = battle;
  startWithLastEnemy(battle, { boss: { x: 600, y: 690, oId: 40 } }).removeSelf();
  runSeconds(1.5);
  // Adds a boss directly to the world, outside the encounter's own list, as a boss does when it
  // throws out a part.
  world.addEntitySys.addBoss(6, 2, undefined, undefined, false, 0, { x: 600, y: 900 });
  const [first, part] = bosses();
  first!.die();
  runSeconds(3);
  // The encounter is already over, yet nothing has opened: its end is not enough for a win as long
  // as the thrown part lives.
  expect([world.encounter.isRunning, namesOfPopups(battle)]).toEqual([false, []]);
  part!.die();
  runSeconds(1);
  expect(namesOfPopups(battle)).toEqual(['PanelOver true']);
});

test('if hero and last enemy die in the same tick, the stage is won after a revive, and lost without one', () => {
  for (const revived of [true, false]) {
    const battle = openWorld();
    const { world, runSeconds } = battle;
    const enemy = startWithLastEnemy(battle);
    // Set before the enemy is removed, so that the stage finds no enemy left while the hero is
    // already dead.
    world.player.isDead = true;
    enemy.removeSelf();
    runSeconds(2);
    // For two seconds the stage is neither won nor lost, because the choice about the revive is
    // still open.
    expect([world.m_gameOver, namesOfPopups(battle)]).toEqual([false, []]);
    if (revived) world.player.isDead = false;
    else world.addPanelOver(false);
    runSeconds(1);
    // A late loss must change nothing. After a revive the win stands, and after the loss above no
    // second result may open, so both rounds end with exactly one popup.
    world.addPanelOver(false);
    runSeconds(1);
    expect(namesOfPopups(battle)).toEqual([`PanelOver ${revived}`]);
  }
});

test('if hero and boss die together in a stage that unlocks a weapon, the weapon is shown soon after the revive', () => {
  addEncounter(40, [[1, 0]]);
  const battle = openWorld();
  const { world, runSeconds } = battle;
  mockUnlockedWeapon();
  startWithLastEnemy(battle, { boss: { x: 600, y: 690, oId: 40 } }).removeSelf();
  runSeconds(2);
  // The boss dies while the hero is dead, so the weapon can't be shown at once. It must not be
  // lost either: two seconds after the revive it has to be there.
  world.player.isDead = true;
  bosses()[0]!.die();
  runSeconds(1);
  world.player.isDead = false;
  runSeconds(2);
  expect(namesOfPopups(battle)).toEqual(['PanelNew 1']);
});

test('losses in a row are counted for one stage, and begin at 1 again when another stage is lost', () => {
  const counted: number[][] = [];
  for (const level of [12, 12, 13, 12]) {
    const { world } = openWorld();
    // Carries the counts of the previous round over into this one, so that the losses follow one
    // another. The first round begins with 0 and 0.
    Object.assign(GValue, { StageFail: counted.at(-1)?.[0] ?? 0, StageFailCount: counted.at(-1)?.[1] ?? 0 });
    Object.assign(world, { curLevel: level, levelData: {} });
    world.addPanelOver(false);
    counted.push([GValue.StageFail, GValue.StageFailCount]);
  }
  // The first loss of 12 gives 1 and the second gives 2. Stage 13 differs from the remembered
  // stage and starts at 1, and 12 starts at 1 again, because 13 came between.
  expect(counted).toEqual([[12, 1], [12, 2], [13, 1], [12, 1]]); // biome-ignore format: one line
});

test.each([
  ['offered if it is the first one, which is free', { allowed: 1, used: 0, first: true, level: 12, offer: 0 }, true],
  ['offered in stages with free revives', { allowed: 1, used: 0, first: false, level: 1, offer: 0 }, true],
  ['offered for a video', { allowed: 1, used: 0, first: false, level: 12, offer: 1 }, true],
  ['not offered without a video', { allowed: 1, used: 0, first: false, level: 12, offer: 0 }, false],
  ['not offered if all revives are used up', { allowed: 1, used: 1, first: true, level: 1, offer: 1 }, false],
])('a revive is %s', (_what, { allowed, used, first, level, offer }, able) => {
  const { world } = openWorld();
  addLevel({ level, reviveCount: allowed });
  // `reviveCount` has two meanings: in the level's row it is the number of revives allowed, on the
  // world the number already used. In the last case 1 of 1 is used, so neither the first revive,
  // the free stage nor the video helps.
  Object.assign(world, { curLevel: level, levelData: GConfig.getLevelData(level), reviveCount: used });
  vi.spyOn(TData, 'isFirstRevive').mockReturnValue(first);
  vi.spyOn(ADShareMgr, 'getActualAdShare').mockReturnValue(offer as Enum_AdShareType);
  expect(world.isReviveAble()).toBe(able);
});

test('if popups can’t be loaded, the revive counts as given up, and a win leads back to the home screen', () => {
  const { world, step } = openWorld();
  // Passes null to the callback at once, which is how a popup that can't be loaded is reported.
  const open = vi.spyOn(GFunc, 'createPrefabByName').mockImplementation((_name, _parent, created) => created?.(null));
  const giveUp = vi.fn();
  world.addPanelRevive(giveUp);
  expect(giveUp).toHaveBeenCalledOnce();
  mockUnlockedWeapon();
  world.levelData = {} as never;
  world.bossDropDW({ x: 0, y: 0 });
  step(40);
  // A failed popup must not stop the chain: without the weapon's popup the result is tried, and
  // without the result the game goes home.
  expect(open.mock.calls.map(([name]) => name)).toEqual(['PanelRevive', 'PanelNew', 'PanelOver']);
  step(3);
  expect(GValue.EntityWorld).not.toBe(world);
});

test.each([
  ['a victory', (world: CEntityWorld) => world.addPanelOver(true)],
  ['a death', (world: CEntityWorld) => world.addPanelRevive(() => {})],
])('after %s, the loading cover is visible if the popup takes long to load', (_what, end) => {
  const { start, world, runSeconds } = openWorld();
  addLevel({ level: 1 });
  start(1);
  // This mock never calls its callback, so the popup stays in loading until the test finishes it
  // by hand.
  const open = vi.spyOn(GFunc, 'createPrefabByName').mockImplementation(() => {});
  end(world);
  const isSeen = () => world.loadingNode.isActive && world.loadingNode.opacity > 0;
  // The checks at 2.9 s and 3.1 s enclose the moment at which the cover appears, about three
  // seconds after the end.
  runSeconds(2.9);
  expect(isSeen()).toBe(false);
  runSeconds(0.2);
  expect(isSeen()).toBe(true);
  // Completes the load through the recorded callback. No step follows, so the cover has to vanish
  // within this call.
  open.mock.calls[0]![2]?.({ create: vi.fn() } as never);
  expect(isSeen()).toBe(false);
});

test('after a win, props disappear, the end stone bursts, and the hero leaves the map', () => {
  const battle = openWorld();
  const { world, step, runSeconds } = battle;
  addLevel({ level: 2 });
  battle.start();
  const prop = world.addProp(1);
  const out = vi.spyOn(world.player, 'playOutMapAct');
  const done = vi.fn();
  world.m_gameOver = true;
  world.gamePass(done);
  expect([world.Props, prop.node.parent]).toEqual([[], null]);
  runSeconds(0.4);
  // a burning enemy may still die after the win, which shakes the view
  world.shake();
  // At 0.9 s the hero must still be on the way out. The callback may come only later, and exactly
  // once, even though the shake fell into this time.
  runSeconds(0.5);
  expect(done).not.toHaveBeenCalled();
  // the end stone's animation takes a second, because its file is missing
  runSeconds(1.5);
  step(3);
  expect([done.mock.calls.length, out.mock.calls.length]).toEqual([1, 1]);
});
