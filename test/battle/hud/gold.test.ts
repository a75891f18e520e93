/*
 * Follows gold from a kill to the counter of the HUD: the frame in which each coin arrives, the
 * amount that it adds and the reuse of coin nodes. The HUD is registered once, while `beforeEach`
 * opens and starts a fresh battle for each test, and `runFrames` then moves its clock. Spies on
 * the counter or on `addGoldCount` turn arrivals into lists that can be compared. The last test
 * uses the same clock for the win that a flying icon holds back.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { GameUI } from '../../../src/battle/hud/GameUI';
import { splitGold, wholeGold } from '../../../src/battle/hud/gold';
import { registerHud } from '../../../src/battle/hud/register';
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { EnemyAttr } from '../../../src/common/Types';
import type { PfNum } from '../../../src/common/widgets/PfNum';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigAttrData } from '../../../src/config/records/stages';
import { addLevel, addMonster, type Battle, frameTime, openWorld } from '../../support/battle';

let battle: Battle;
let hud: GameUI;

registerHud();
beforeEach(() => {
  battle = openWorld();
  hud = battle.world.gameUI;
  addLevel({});
  battle.start();
});

const runFrames = (frames: number) => battle.step(frames, frameTime);
const high = { x: 200, y: 900 };
const low = { x: 200, y: 300 };

test.each([
  ['upper', high, 15],
  ['lower', low, 22],
])('3 coins from the %s half of the screen bring 10 gold: the counter shows 3, 6, 10', (_half, from, frames) => {
  const shown: string[] = [];
  const number = (hud as unknown as { _goldNum: PfNum })._goldNum;
  vi.spyOn(number, 'setString').mockImplementation((text) => shown.push(text));
  hud.playGoldFlyEffect(3, 10, from);
  // Stopping one frame short proves that no coin arrives early. Two coins then arrive in the same
  // frame, 15 or 22, and the third one frame later.
  runFrames(frames - 1);
  expect(shown).toEqual([]);
  runFrames(1);
  expect(shown).toEqual(['3', '6']);
  runFrames(1);
  expect(shown.at(-1)).toBe('10');
});

test('the gold of many kills, divided among coins and added up again, is exactly the same', () => {
  let seed = 1;
  const random = () => {
    // The fixed seed makes the sequence repeatable: 1 gives 48271, then 182605794. The product
    // stays far below 2 ** 53, so no digit is lost.
    seed = (seed * 48271) % 2147483647;
    return seed;
  };
  for (let stage = 0; stage < 2000; stage++) {
    const drops = Array.from({ length: 60 }, () => random() % 40);
    // The comparator ignores its arguments and mixes the coins of different kills, because the
    // order of addition can change the rounding of a floating-point sum.
    const coins = drops.flatMap((gold) => splitGold(3, gold)).sort(() => (random() % 3) - 1);
    const sum = coins.reduce((all, gold) => all + gold, 0);
    expect(wholeGold(sum)).toBe(drops.reduce((all, gold) => all + gold, 0));
  }
});

test('a dying boss pays with ten coins within 23 animation frames, and the coins can be used again', () => {
  const arrivals: number[] = [];
  vi.spyOn(hud, 'addGoldCount').mockImplementation((gold) => arrivals.push(gold));
  hud.playGoldEnemyDie(high, 25);
  const counts = [12, 16, 17, 19, 20, 21, 22, 23].map((frame, i, all) => {
    // The list holds frames counted from the death, so each round runs the difference to the one
    // before: 12, then 4, then 1.
    runFrames(frame - (all[i - 1] ?? 0));
    return arrivals.length;
  });
  expect(counts).toEqual([1, 2, 3, 6, 7, 8, 9, 10]);
  const coins = hud.node.children.filter((node) => node.name === 'coin');
  hud.playGoldFlyEffect(10, 10, high);
  // A second flight of ten must reuse the first ten nodes; new ones would make this list longer.
  expect(hud.node.children.filter((node) => node.name === 'coin')).toEqual(coins);
  expect(coins.every((coin) => coin.active)).toBe(true);
});

test('the coins of a purse fall to the lower edge of the screen and then fly to the counter', () => {
  hud.playGoldEnemyGoldFlyAct(1, 0.4, high);
  const coin = hud.node.children.find((node) => node.name === 'coin')!;
  let lowest = 0;
  for (let i = 0; i < 60; i++) {
    runFrames(1);
    if (coin.x > -9999) lowest = Math.min(lowest, coin.y);
  }
  expect(lowest).toBeGreaterThanOrEqual(-640 + 50);
  expect(lowest).toBeLessThanOrEqual(-640 + 200);
  expect(hud.goldCount).toBe(0.4);
});

test('a stage can’t be won for 32 animation frames after the death of the enemy whose icon "x10" flies', () => {
  const { world } = battle;
  GConfig.addGbData(Enum_Gb.TimesTen, '1');
  GConfig.addAttrData(Object.assign(new ConfigAttrData(), { id: 1, attr: EnemyAttr.TenTimes }));
  const [enemy] = world.addEntitySys.AddEnemy(addMonster(1, { attr: [1] }), 1, { ...high, width: 0, height: 0 });
  // With the path reported as over and the enemy dead, the flying icon is what still delays the
  // win.
  vi.spyOn(world.mapMgr, 'mapOver', 'get').mockReturnValue(true);
  enemy!.die();
  runFrames(31);
  expect(world.m_gameOver).toBe(false);
  runFrames(3);
  expect([world.m_gameOver, hud.tenTimesIcon?.x, hud.tenTimesIcon?.y]).toEqual([true, 0, 0]);
});
