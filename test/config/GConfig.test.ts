/*
 * Checks how rows of text cells become the tables and parameters in GConfig, and how they are
 * looked up there. The tests pass small rows to the fill functions or to `addParameterIfUsable`
 * and then read the result through GConfig. GConfig is shared by the tests, so a test fills in the
 * rows it needs before it reads them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { BossType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { addParameterIfUsable } from '../../src/config/parameters';
import {
  fillBosses,
  fillLevels,
  fillMainWeaponRows,
  fillSecondWeaponRows,
  fillSmallTables,
} from '../../src/config/tables';

/**
 * The empty implementation keeps expected errors out of the output. `mockClear` below forgets only
 * the calls, so the silence lasts for the whole file.
 */
const log = vi.spyOn(console, 'error').mockImplementation(() => {});
beforeEach(() => {
  log.mockClear();
});

const offers = { addAdShareData() {}, addShareData() {} };

test('a row replaces an earlier one with the same key, and `MaxMainLevel` is the highest level of all rows', () => {
  fillMainWeaponRows([
    { id: '7', atk: '1' },
    { id: '3', atk: '1' },
    { id: '3', atk: '2' },
    { id: '0', atk: '9' },
  ]);
  // The rows come unsorted, so neither the last id (0) nor the number of rows could pass for the
  // highest level, 7.
  expect(GConfig.getPropertyArmsMainData(3)?.atk).toBe(2);
  expect(GConfig.MaxMainLevel).toBe(7);
});

test('a table row without a key is logged and skipped', () => {
  fillLevels([{ id: '' }, { id: '2' }]);
  expect(Object.keys(GConfig.LevelDict)).toEqual(['2']);
  expect(log).toHaveBeenCalledOnce();
  expect(() => fillLevels('{}')).toThrow('level is no list of rows');
});

test('the row of a boss is found by the kind of the boss and the id of the row', () => {
  fillBosses({ boss_snake: [{ id: '1', sp: '220' }], boss_spider: [{ id: '1', hp: '600' }] });
  expect(GConfig.getConfigBossData(BossType.Snake, 1)?.speed_move).toBe(220);
  expect(GConfig.getConfigBossData(BossType.Spider, 1)?.hp).toBe(600);
  expect(GConfig.getConfigBossData(BossType.Ice, 1)).toBeUndefined();
  // A known kind without this row gives undefined, but an unknown kind gives null.
  expect(GConfig.getConfigBossData(99 as BossType, 1)).toBeNull();
});

test('if several rows of the diamond exchange include a stage, the one with the lowest id is used', () => {
  const row = (id: string, stage: string) => ({ id, stage, eg1: '1*1' });
  fillSmallTables({ exchange: [row('5', '1*9'), row('2', '5*20')] }, offers);
  // The row with id 5 covers stages 1 to 9 and the one with id 2 covers 5 to 20, both ends
  // included. Stage 7 lies in both and gets id 2, although that row comes second in the table.
  expect([1, 7, 20, 21].map((stage) => GConfig.getDiamondExchangeGoldData(stage)?.id)).toEqual([5, 2, 2, undefined]);
});

test.each([
  { saved: 450, rows: [400, 300], found: 400, kept: 400 },
  { saved: 400, rows: [400], found: 400, kept: 400 },
  { saved: 250, rows: [100], found: 100, kept: 100 },
  { saved: 50, rows: [100], found: undefined, kept: 50 },
])(
  'if only levels $rows have rows, the saved level $saved uses row $found and becomes $kept',
  ({ saved, rows, found, kept }) => {
    // The fake save reads and writes this variable, so a corrected level can be checked after the
    // lookup.
    let level = saved;
    GConfig.saved = {
      getPropertyLv: () => level,
      setPropertyLv() {},
      getPropertyLv_Sub: () => level,
      setPropertyLv_Sub(_weapon, lower) {
        level = lower;
      },
    };
    const fun = String(saved + 1000); // a weapon of its own for each case
    fillSecondWeaponRows(rows.map((lv) => ({ fun, lv: String(lv) })));
    expect(GConfig.getPropertyData_Sub(Number(fun))?.lv).toBe(found);
    expect(level).toBe(kept);
  },
);

test.each([
  [8, '300', true],
  ['8', 'abc', false],
  [8, '', false],
  [8, '300x', false],
  ['8.5', '300', false],
  ['', '300', false],
  [9, '', false],
  [9, '2.5', true],
  [10, '', true],
  [5, '2', false],
  [5, '2*x', false],
  [17, '10*1.3*20*1.5', true],
  [17, '10*1.3*20', false],
  [1003, '1*70#2*100', true],
  [1031, '2021*1*20', false],
  [1014, '北京*上海', true],
  [77_777, 'anything', true],
  [8, null, false],
])('parameter %s from the server with the value "%s" is stored: %s', (id, ver, taken) => {
  // With an old value in place, a refused parameter can be told from one that was stored: the old
  // value must survive.
  GConfig.addGbData(Number(id), 'old');
  expect(addParameterIfUsable({ id, ver })).toBe(taken);
  expect(GConfig.getGbData(Number(id))).toBe(taken ? ver : 'old');
  expect(log).toHaveBeenCalledTimes(taken ? 0 : 1);
});
