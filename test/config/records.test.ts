/*
 * Checks how the record classes turn the text cells of a table row into numbers, lists, points and
 * lookup tables. A record gets its defaults when it is constructed, and `loadData` then overwrites
 * them from the row. Some positions are fractions of the view, so `GValue.Size_View` must be set
 * before a row is read; `beforeEach` does that.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import {
  ConfigMapBossCircleData,
  ConfigMapBossData,
  ConfigMapBossElectrData,
  ConfigMapBossFireData,
  ConfigMapBossSnakeData,
} from '../../src/config/records/bosses';
import { GuideData } from '../../src/config/records/guide';
import {
  ConfigCageData,
  ConfigLevelData,
  ConfigMapEnemyAreaData,
  ConfigPauseData,
} from '../../src/config/records/stages';
import type { Row } from '../../src/config/records/table';
import { ConfigUnlockArmsSub, DiamondExchangeData } from '../../src/config/records/upgrades';

beforeEach(() => {
  GValue.Size_View = { width: 720, height: 1280 };
});

function read<T extends { loadData(row: Row): void }>(type: new () => T, row: Row): T {
  const record = new type();
  record.loadData(row);
  return record;
}

test('a record keeps its default value if a key is missing, but converts an empty cell', () => {
  // An absent key leaves the field alone; a present but empty cell is converted and replaces the
  // default 5 by NaN. The text "0" must become a list with 0, not an empty list.
  expect(read(ConfigLevelData, {})).toMatchObject({ bossIcon: 5, bossList: [], bgId: 1, moreGold: false });
  expect(read(ConfigLevelData, { bossI: '', btp: '' })).toMatchObject({ bossIcon: Number.NaN, bossList: [] });
  expect(read(ConfigLevelData, { btp: '0' }).bossList).toEqual([0]);
});

test('two records do not share their default lists and points', () => {
  const one = new ConfigLevelData();
  // These changes would leak into the next record if the defaults were shared objects instead of
  // new ones for each instance.
  one.bossList.push(7);
  one.mainMapPos.x = 7;
  expect(new ConfigLevelData()).toMatchObject({ bossList: [], mainMapPos: { x: 0, y: 0 } });
});

test('the table row of a wave is read as groups of enemies, seconds and ranges', () => {
  // In `mo`, `#` separates steps, `*` separates enemies within a step, and a comma separates id
  // and count. So the second step holds 13301 once and 13302 twice.
  const { enemyArr, duration, size } = read(ConfigPauseData, {
    mo: '13301,1#13301,1*13302,2#13303,1',
    in: '0.1*0.6*1',
    are: '-400*400#0*10',
  });
  expect(enemyArr).toEqual([
    [{ x: 13301, y: 1 }],
    [
      { x: 13301, y: 1 },
      { x: 13302, y: 2 },
    ],
    [{ x: 13303, y: 1 }],
  ]);
  expect(duration).toEqual([0.1, 0.6, 1]);
  expect(size).toEqual([
    { x: -400, y: 400 },
    { x: 0, y: 10 },
  ]);
  // An empty cell does not give an empty list but one step with the id 0 and the count 0.
  expect(read(ConfigPauseData, { mo: '' }).enemyArr).toEqual([[{ x: 0, y: 0 }]]);
});

test('the x of a cage is a fraction of the view width, and a cage with too few numbers is logged', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const cage = new ConfigCageData();
  // The fraction 0.2 comes after y in the cell; with the view width 720 it gives x = 144.
  cage.loadData('1*50*1*100*0.2*100');
  expect(cage).toEqual({ wave: 1, blood: 50, color: 1, y: 100, x: 144, gold: 100 });
  expect(log).not.toHaveBeenCalled();
  cage.loadData('1*50');
  expect(log).toHaveBeenCalledWith('cage data error', '1*50');
  log.mockRestore();
});

test('a sleeping enemy without a position is logged and stays in the list, at (0, 0)', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { enemys } = read(ConfigMapEnemyAreaData, { id: '1', mon: '10101*10102', ang: '90', pos: '5*6', wpo: '7*8' });
  expect(enemys).toEqual([
    { id: 10101, rotate: 90, pos: { x: 5, y: 6 }, awakePos: { x: 7, y: 8 } },
    { id: 10102, rotate: 0, pos: { x: 0, y: 0 }, awakePos: { x: 0, y: 0 } },
  ]);
  // The second enemy lacks its angle, `pos` and `awakePos`, yet there is one message, not three.
  expect(log).toHaveBeenCalledOnce();
  log.mockRestore();
});

test.each([
  ['180*270', 180, 270],
  ['180', 45, 45],
  ['1*2*3', 45, 45],
])('a snake with the cell rp "%s" turns by %d to %d degrees a second', (rp, min, max) => {
  expect(read(ConfigMapBossSnakeData, { rp })).toMatchObject({ speed_rotate_min: min, speed_rotate_max: max });
});

test('in the rows of the snake and of Circle, groups with too few numbers are skipped', () => {
  expect(read(ConfigMapBossSnakeData, { fl: '0.3*0.6#0.3', col: '255*76' })).toMatchObject({
    list_follow_min: [0.3],
    list_follow_max: [0.6],
    color: { r: 185, g: 42, b: 42 },
  });
  // The group `10102*180` has no third part. It is left out of all three lists, so an enemy, its
  // angle and its lines still match by index.
  expect(read(ConfigMapBossCircleData, { en: '10101*90*1-2#10102*180', dl: '1*45#2' })).toMatchObject({
    list_enemy: [10101],
    list_angle: [90],
    list_dline: [[1, 2]],
    dic_line: { 1: 45 },
  });
});

test('rows of boss stages and bosses have default values for missing cells', () => {
  // The fractions of `pp` are multiplied by the view: 0.5 * 720 = 360 and 0.23 * 1280 = 294.4,
  // here with its rounding error because the comparison is exact.
  expect(read(ConfigMapBossData, { id: '1', pp: '0.5*0.23' })).toMatchObject({
    player: { x: 360, y: 294.40000000000003 },
    friend: { x: 580, y: 200 },
    friend2: { x: 150, y: 200 },
    friend3: { x: 580, y: 200 },
  });
  expect(read(ConfigMapBossFireData, {})).toMatchObject({ il: 0, ir: 1, ih: 2, hp: 10_000 });
  expect(read(ConfigMapBossElectrData, { attack: '', hp: '5' })).toMatchObject({ attack: [''], enemys: [], hp: 5 });
});

test('the cells of the weapon tree are read as tables, without incomplete groups', () => {
  // `2` in `star` has no `=` and `2*1*1` in `show_star` has one part too many, so both vanish. In
  // `funs`, weapon 5 keeps an empty entry although its only part is no pair. `dic_level_fun` is
  // `dic_fun_level` with keys and values swapped.
  const tree = read(ConfigUnlockArmsSub, {
    star: '1=1*2*3#2#3=5',
    show_star: '1*1#2*1*1',
    level: '4*-1#1*2',
    funs: '4=1*10&2*25&3*50#5=4',
    spe: '10*1',
  });
  expect(tree).toMatchObject({
    dic_star: { 1: [1, 2, 3], 3: [5] },
    dic_show_star: { 1: 1 },
    dic_fun_level: { 4: -1, 1: 2 },
    dic_level_fun: { [-1]: 4, 2: 1 },
    dic_funsLv: { 4: { 1: 10, 2: 25, 3: 50 }, 5: {} },
  });
});

test('the offers of the diamond exchange are listed in the order of their keys, eg1 first', () => {
  const row = read(DiamondExchangeData, { id: '99999', eg2: '20*60', eg1: '10*30', stage: '1*50' });
  expect(row).toMatchObject({
    type: 2,
    stageMin: 1,
    stateMax: 50,
    list: [
      { x: 10, y: 30 },
      { x: 20, y: 60 },
    ],
  });
  expect(read(DiamondExchangeData, {}).type).toBe(0);
});

test('an offset of the tutorial with more than two parts is read as (0, 0)', () => {
  expect(read(GuideData, { uep: '0*120', hsp: '1*2*3', htm: '.5' })).toMatchObject({
    uiEnd: { x: 0, y: 120 },
    handStart: { x: 0, y: 0 },
    handDelay: 0.5,
    uiScale: 1,
  });
});
