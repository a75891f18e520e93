/*
 * Fills small upgrade tables and checks what the upgrade functions conclude from them and the
 * saved progress. Levels and gold are set through `TData` and the tables through `GConfig`, and
 * each question is then asked of `GFunc`. The number 0 stands for no second weapon in the answers.
 */
import { beforeEach, expect, test } from 'vitest';
import { Enum_Gb, Enum_PropertyId } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { ConfigLevelData } from '../../src/config/records/stages';
import {
  ConfigPropertyArmsMainData,
  ConfigPropertyArmsSubData,
  ConfigUnlockArmsSub,
} from '../../src/config/records/upgrades';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { startHeadlessGame } from '../support/run';

const { ArmsMain, ArmsSub, GoldKill } = Enum_PropertyId;

beforeEach(() => {
  startHeadlessGame();
  for (let lv = 1; lv <= 600; lv++) {
    // Levels 1 to 9 have look 1, and then it changes every 20 levels: 10 gives 2, 30 gives 3, and
    // 600 gives 2 + 29 = 31.
    const imageId = lv < 10 ? 1 : 2 + Math.floor((lv - 10) / 20);
    GConfig.addPropertyArmsMainData(Object.assign(new ConfigPropertyArmsMainData(), { lv, gd: 10 * lv, imageId }));
  }
  for (const fun of [1, 2, 3])
    for (let lv = 1; lv <= 80; lv++)
      GConfig.addPropertyArmsSubData(Object.assign(new ConfigPropertyArmsSubData(), { fun, lv, gd: 100 * fun }));
});

test('an upgrade can be bought only with enough gold, and only if there is a next level', () => {
  TData.setPropertyLv(ArmsMain, 5);
  // Level 5 costs 10 × 5 = 50, so 49 is one short.
  TData.setGold(49);
  expect(GFunc.canPropertyLvup(ArmsMain)).toBe(false);

  TData.setGold(50);
  expect(GFunc.canPropertyLvup(ArmsMain)).toBe(true);

  TData.setGold(1e9);
  // 600 is the last row, so no amount of gold helps. The two calls at the end have no rows in the
  // tables at all.
  TData.setPropertyLv(ArmsMain, 600);
  expect(GFunc.canPropertyLvup(ArmsMain)).toBe(false);
  expect(GFunc.canPropertyLvup(GoldKill)).toBe(false);
  expect(GFunc.canPropertyLvup(ArmsSub, 9)).toBe(false);
});

test('the first owned second weapon that can be upgraded is found, and so are those not owned yet', () => {
  TData.addListSub(2);
  TData.addListSub(3);
  expect(GFunc.getCanPropertyArmsSubLvupFun()).toBe(0);
  TData.setGold(300);
  // Weapon 2 is at its last level, so the search goes on to weapon 3, which costs exactly the 300
  // gold.
  TData.setPropertyLv_Sub(2, 80);
  expect(GFunc.getCanPropertyArmsSubLvupFun()).toBe(3);
  expect(GFunc.getUnGetArmsSubList()).toEqual([1]);
});

test('the main weapon changes its look at levels 1, 10, 30, 50 … 590', () => {
  // While this list is empty there is no current look. `getArmsMainChange` has to run first, as
  // the next steps show.
  GValue.List_Main_Change = [];
  expect(GFunc.getCurMainChange()).toBeNull();

  const levels = GFunc.getArmsMainChange().map((row) => row.lv);
  expect(levels).toEqual([1, 10, ...Array.from({ length: 29 }, (_, i) => 30 + 20 * i)]);

  const look = (level: number) => {
    TData.setPropertyLv(ArmsMain, level);
    return GFunc.getCurMainChange()?.imageId;
  };
  expect([9, 10, 29, 30, 600].map(look)).toEqual([1, 2, 2, 3, 31]);
});

test('a finished stage unlocks its second weapon only if the required weapons have reached their levels', () => {
  GConfig.UnlockSub = new ConfigUnlockArmsSub();
  // Weapon 3 belongs to stage 30 and requires weapon 1 at level 3 and weapon 2 at level 5. Both
  // conditions must hold, so weapon 1 alone gives 0.
  GConfig.UnlockSub.loadData({ level: '3*30', funs: '3=1*3&2*5' });
  const row = (level: number) => Object.assign(new ConfigLevelData(), { level });
  TData.setPropertyLv_Sub(1, 3);
  expect(GFunc.getOverUnlockFun(row(30))).toBe(0);

  TData.setPropertyLv_Sub(2, 5);
  expect(GFunc.getOverUnlockFun(row(30))).toBe(3);
  expect([GFunc.getOverUnlockFun(row(31)), GFunc.getOverUnlockFun(null)]).toEqual([0, 0]);
});

test('the stage map is unlocked at the stage that the tables name', () => {
  const isUnlocked = (stage: number, next: boolean) => {
    TData.LastData.stage = stage;
    return GFunc.is_mainmap_unlock(next);
  };
  GConfig.addGbData(Enum_Gb.UnlockMainmap, '20');
  // With `next` false, stage 20 itself is enough; with true, the stage must be beyond 20.
  expect([isUnlocked(19, false), isUnlocked(20, false), isUnlocked(20, true), isUnlocked(21, true)]).toEqual([
    false,
    true,
    false,
    true,
  ]);

  // An empty entry keeps the map locked, however far the player is.
  GConfig.addGbData(Enum_Gb.UnlockMainmap, '');
  expect(isUnlocked(400, false)).toBe(false);
});

test('a trial offers an owned second weapon that is not worn now, unless one has reached the level of the trial', () => {
  const offeredTrial = (...levels: number[]) => {
    startHeadlessGame();
    for (const [i, level] of levels.entries()) {
      TData.addListSub(i + 1);
      TData.setPropertyLv_Sub(i + 1, level);
    }
    // Starts with a weapon that isn't offered, so that a result of 0 proves the call wrote it.
    GValue.ArmsSub_TryWill = 9;
    GFunc.randomTrySub(50, [1, 2]);
    return GValue.ArmsSub_TryWill;
  };
  expect(offeredTrial()).toBe(0);
  expect(offeredTrial(10, 60)).toBe(0);
  // Level 50 equals the level of the trial, which already rules the trial out.
  expect(offeredTrial(10, 50)).toBe(0);
  // weapon 1 is worn, so it can't be offered
  expect(offeredTrial(10)).toBe(0);
  // Repeated because the choice is random. Weapon 3 is owned too, but it isn't in the list passed
  // above and never comes up.
  expect(Array.from({ length: 10 }, () => offeredTrial(10, 20, 30))).toEqual(Array(10).fill(2));
});
