/*
 * Checks how TData loads, repairs, changes and saves the player's record. A test starts a headless
 * game, often with prepared texts in its storage, calls initData to read them, and then compares
 * the getters with what savedRecord parses from the storage. TData, GConfig and GValue are global,
 * so startHeadlessGame has to come before the calls on TData, and beforeEach sets the
 * configuration that the expected numbers depend on. Many setters take a last argument that saves
 * the record at once.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Enum_Gb, Enum_PropertyId } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { ConfigLevelData } from '../../src/config/records/stages';
import { ConfigUnlockArmsSub } from '../../src/config/records/upgrades';
import type { Engine } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { startHeadlessGame } from '../support/run';

const HOUR = 3_600_000;
/**
 * Months count from 0, so this is noon on the first of May in local time. Thirteen hours earlier
 * is 23:00 of the day before, eleven hours earlier is 01:00 of the same day.
 */
const NOON = new Date(2024, 4, 1, 12).getTime();

/**
 * Gives an empty object if nothing has been saved, so a comparison fails with a readable
 * difference instead of an exception.
 */
const savedRecord = (engine: Engine) => JSON.parse(engine.storage.get('LastData') ?? '{}');

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // The value 0 and the empty object stand for tables that have not been read, in which case
  // upgrade levels are not limited.
  GConfig.MaxMainLevel = 0;
  GConfig.MaxSubLevel = {};
  GConfig.UnlockSub = null;
  // Only these stages exist. Tests rely on 12 being the last one and on 13 being absent.
  for (const level of [1, 2, 12]) GConfig.LevelDict[level] = Object.assign(new ConfigLevelData(), { level });
  GConfig.addGbData(Enum_Gb.PowerMax, '60');
  GConfig.addGbData(Enum_Gb.PowerRecoverTime, '120');
});

test('a new record is stored with the fields that later builds and servers expect', () => {
  const engine = startHeadlessGame();
  TData.initData();
  TData.saveLastData();
  const text = engine.storage.get('LastData')!;
  const advice =
    'other builds and servers read these fields: add new ones at the end in src/save/record.ts, then change the number here';
  // The number of fields reveals an added or removed one. The length of the text also reveals a
  // longer or shorter name or default, and the pattern below fixes the order at both ends.
  expect(Object.keys(JSON.parse(text)), advice).toHaveLength(60);
  expect(text, advice).toHaveLength(1008);
  expect(text).toMatch(
    /^{"loginTime":0,"version":10004,"nick":"","avatar":"","splash":0,.*"yearGift":{},"isRankClicked":0,"shopGiftTime":0,"shopGiftCounts":{},"purchases":""}$/,
  );
});

test('saved progress and settings are restored at the next start, and ids are stored in ascending order', () => {
  const engine = startHeadlessGame();
  TData.initData();
  TData.setGold(1234);
  TData.setPropertyLv_Sub(7, 3);
  TData.setPropertyLv_Sub(2, 5);
  TData.addListSub(7);
  // Saves the record at once, so the text read below also holds the gold and the levels set
  // before. The weapons are added as 7, 2 on purpose, to show that the list gets sorted.
  TData.addListSub(2, true);
  TData.setSettingMusic(0);
  TData.setLoadingReport(4);
  const text = engine.storage.get('LastData')!;
  expect(text).toContain('"propertys_sub":{"2":5,"7":3},"list_sub":[2,7]');

  // The second start gets nothing but the three stored texts, so the values checked below can only
  // come from them.
  startHeadlessGame({
    stored: {
      LastData: text,
      SettingData: engine.storage.get('SettingData')!,
      loadingReport: engine.storage.get('loadingReport')!,
    },
  });
  TData.initData();
  expect(TData.getGold()).toBe(1234);
  expect(TData.getListSub()).toEqual([2, 7]);
  expect(TData.SettingData).toEqual({ shake: 1, sound: 1, music: 0 });
  expect(TData.getLoadingReport(4)).toBe(true);
  expect(TData.getLoadingReport(5)).toBe(false);
});

test('invalid values in the stored record are replaced by defaults, and never saved as null', () => {
  // Covers a number as text, null, a fraction, words in place of numbers, bad entries inside a map
  // and a list, and a field that the record does not have.
  const stored = {
    stage: '12',
    gold: null,
    power: 7.9,
    time_power: 'soon',
    propertys: { 1: '9', 2: 'x' },
    list_sub: [1, 'x', '3'],
    nick: 'Ada',
    yearGift: { 20240501: 1 },
    unknown: 5,
  };
  const engine = startHeadlessGame({ stored: { LastData: JSON.stringify(stored) } });
  TData.initData();
  TData.saveLastData();
  const record = savedRecord(engine);
  // The text '12' becomes 12 and 7.9 is cut to 7, while null and 'soon' become 0. In the list 'x'
  // is dropped and '3' becomes 3.
  expect(record).toMatchObject({ stage: 12, gold: 0, power: 7, time_power: 0, propertys: { 1: 9 }, list_sub: [1, 3] });
  // The stored nick is not taken over even though it is a proper string, whereas yearGift keeps
  // its content.
  expect(record).toMatchObject({ nick: '', yearGift: { 20240501: 1 } });
  expect(record).not.toHaveProperty('unknown');
  // JSON.stringify writes NaN as null, so this also catches a failed conversion in a field that is
  // not compared above.
  expect(engine.storage.get('LastData')).not.toContain('null');
});

// The first text is cut off and cannot be parsed. The other three are valid JSON, but none of them
// is an object with fields.
test.each(['{"stage":12', '[12]', '12', 'null'])(
  'the game starts with a broken record (%s), and keeps its text',
  (text) => {
    const engine = startHeadlessGame({ stored: { LastData: text, SettingData: '{', loadingReport: 'x' } });
    TData.initData();
    TData.newDayRefresh();
    expect(TData.getStage()).toBe(1);
    expect(TData.SettingData.music).toBe(1);
    // The unreadable text is kept under a second key, because the new record that starts at stage
    // 1 takes its place under LastData.
    expect(engine.storage.get('LastData.broken')).toBe(text);
    expect(savedRecord(engine).stage).toBe(1);
  },
);

test('the text of a second broken record does not replace that of the first one', () => {
  // The older text is from stage 12 and the newer one from stage 300; the one that was kept first
  // stays.
  const engine = startHeadlessGame({ stored: { LastData: '{"stage":300', 'LastData.broken': '{"stage":12' } });
  TData.initData();
  expect(engine.storage.get('LastData.broken')).toBe('{"stage":12');
});

test('if another page has saved newer progress, this page reloads and does not overwrite it', () => {
  const engine = startHeadlessGame({ stored: { LastData: '{"stage":6}' } });
  TData.initData();
  TData.setGold(5, true);
  // Replaced so that the request to reload can be counted while the test goes on with the same
  // page.
  const restart = vi.spyOn(engine.app, 'reloadPage').mockImplementation(() => {});
  expect([TData.reloadIfRecordOutdated(), savedRecord(engine).gold]).toEqual([false, 5]);

  // Writing to the storage directly plays the part of the other page, as TData is not told about
  // it.
  engine.storage.set('LastData', '{"stage":12}');
  engine.storage.set('SettingData', '{"music":0}');
  TData.setGold(7, true);
  TData.saveSettingData();
  // Both saves must leave the texts of the other page alone, the settings as well as the record.
  expect([engine.storage.get('LastData'), engine.storage.get('SettingData')]).toEqual(['{"stage":12}', '{"music":0}']);
  expect(restart).toHaveBeenCalled();

  // if the stored record was deleted, there is no newer progress, so saving works again
  engine.storage.remove('LastData');
  TData.setGold(8, true);
  expect(savedRecord(engine).gold).toBe(8);
});

// An existing stage wins over passStage, so 2 stays 2 even with passStage 11. If the stage is
// missing, null or below 1, the game goes on after passStage, so 7 leads to 8 and 0 to 1. A stage
// beyond the last one, such as 450, falls back to 12.
test.each([
  [{ stage: 0, passStage: 1 }, 2],
  [{ stage: -1, passStage: 0 }, 1],
  [{ stage: 450, passStage: 3 }, 12],
  [{ stage: 2, passStage: 11 }, 2],
  [{ stage: null, passStage: 7 }, 8],
  [{ passStage: 7 }, 8],
  [{}, 1],
])('a record with %j continues at stage %i, and upgrade levels are at least 1', (stored, stage) => {
  startHeadlessGame({
    stored: { LastData: JSON.stringify({ ...stored, propertys: { 1: -4 }, propertys_sub: { 2: -1 } }) },
  });
  TData.initData();
  TData.correctStage();
  expect([TData.getStage(), TData.getPropertyLv(1), TData.getPropertyLv_Sub(2)]).toEqual([stage, 1, 1]);
});

test('if local storage is full, each attempt to save is reported, and the next save still has all changes', () => {
  const engine = startHeadlessGame();
  // Kept so that the storage can work again later in the test.
  const write = engine.storage.set;
  engine.storage.set = () => {
    throw new Error('full');
  };
  const other: string[] = [];
  const reports: string[] = [];
  // Collects what TData hands to the platform. Both saves must still reach saveData although the
  // local write throws.
  TData.platform = {
    saveData: (key) => other.push(key),
    sendSaveDataErr: (key) => reports.push(`9999-${key}`),
    initAdShareCount() {},
  };
  const printed = vi.spyOn(console, 'error').mockImplementation(() => {});
  TData.saveUserID('secret');
  TData.setGold(60, true);
  // The error is printed, but the user id that was being saved must not show up in the log.
  expect(JSON.stringify(printed.mock.calls)).not.toContain('secret');
  expect(reports).toEqual(['9999-LastData', '9999-LastData']);
  expect(other).toEqual(['LastData', 'LastData']);

  engine.storage.set = write;
  // Saves the whole record, so the 60 gold from the failed attempt is written together with the
  // new diamond.
  TData.setDiamond(1, true);
  expect(savedRecord(engine)).toMatchObject({ gold: 60, diamond: 1 });
});

test('the record never accepts NaN or infinite numbers', () => {
  startHeadlessGame();
  TData.setGold(80);
  // NaN leaves the old amount and an infinite level adds no entry, but a negative amount is taken
  // as 0. JSON could store neither NaN nor infinity as a number.
  TData.setGold(Number.NaN);
  TData.setPropertyLv(1, Number.POSITIVE_INFINITY);
  expect(TData.getGold()).toBe(80);
  expect(TData.LastData.propertys).toEqual({});

  TData.setGold(-5);
  expect(TData.getGold()).toBe(0);
});

// The maximum is 60 here. The clock starts only when spending takes the stamina from the maximum
// to below it, as from 60 to 56. At 65 the remaining 61 is still enough, at 59 the clock is left
// as it was, and 3 cannot pay for 4, so nothing changes.
test.each([
  { power: 60, left: 56, spent: true, restarted: true },
  { power: 65, left: 61, spent: true, restarted: false },
  { power: 59, left: 55, spent: true, restarted: false },
  { power: 3, left: 3, spent: false, restarted: false },
])(
  'spending 4 of $power stamina leaves $left, and starts the recovery: $restarted',
  ({ power, left, spent, restarted }) => {
    startHeadlessGame({ now: NOON });
    GValue.PowerTime = 0;
    TData.setPower(power);
    expect(TData.usePower(4)).toBe(spent);
    expect(TData.getPower()).toBe(left);
    // The record holds the start of the recovery in seconds, while NOON is in milliseconds.
    expect(TData.getTimePower()).toBe(restarted ? NOON / 1000 : 0);
    expect(GValue.PowerTime).toBe(restarted ? 120 : 0);
  },
);

test('a new day resets the counts of the day, and continues the login reward if the last one was collected', () => {
  const used = {
    todayArmsSubTryCount: 1,
    todayFriendCount: 2,
    todayFailShareCount: 3,
    todayGiftGoldCount: 4,
    todayGiftPowerCount: 5,
    hasGiftGold: 1,
    hasGiftPower: 1,
    isRankClicked: 1,
  };
  // Returns the reward day, the reward week and the number of login days after the refresh. By
  // default the last login was the evening before.
  const daily = (day: number, week: number, taken: number, last = NOON - 13 * HOUR) => {
    startHeadlessGame({ now: NOON });
    Object.assign(TData.LastData, { loginTime: last, loginRewardDay: day, loginRewardWeek: week });
    Object.assign(TData.LastData, { isLoginRewardCollected: taken, loginDay: 9 }, used);
    TData.newDayRefresh();
    return [TData.getLoginRewardDay(), TData.getLoginRewardWeek(), TData.loginDay];
  };
  // A login earlier on the same day changes nothing, and the next line checks that the counts are
  // untouched too.
  expect(daily(7, 2, 1, NOON - 11 * HOUR)).toEqual([7, 2, 9]);
  expect(TData.LastData).toMatchObject(used);
  expect(daily(6, 2, 1)).toEqual([7, 2, 10]);
  // Day 7 is followed by day 1 of the next week.
  expect(daily(7, 2, 1)).toEqual([1, 3, 10]);
  expect(TData.LastData).toMatchObject(Object.fromEntries(Object.keys(used).map((count) => [count, 0])));
  // An uncollected reward keeps its day and week, yet the login still counts, from 9 to 10.
  expect(daily(3, 1, 0)).toEqual([3, 1, 10]);
});

test('an upgrade level above the last row of the table is lowered, but not before the table has been read', () => {
  startHeadlessGame();
  TData.setPropertyLv(Enum_PropertyId.ArmsMain, 120);
  // The maximum is still 0, so 120 must come back unchanged. Cutting it now would cost the player
  // levels.
  expect(TData.getPropertyLv(Enum_PropertyId.ArmsMain)).toBe(120);

  GConfig.MaxMainLevel = 100;
  expect(TData.getPropertyLv(Enum_PropertyId.ArmsMain)).toBe(100);

  const engine = startHeadlessGame();
  TData.setPropertyLv_Sub(2, 80);
  GConfig.MaxSubLevel = { 2: 75 };
  expect(TData.getPropertyLv_Sub(2)).toBe(75);
  // The test sets 80 and then only reads, so the 75 in the storage shows that reading lowers the
  // saved level as well.
  expect(savedRecord(engine).propertys_sub).toEqual({ 2: 75 });
});

test('second weapons are kept in ascending order; the first is equipped, later ones are new until they are equipped', () => {
  startHeadlessGame();
  GValue.FirstGetSub = false;
  // Weapon 7 comes first and is equipped, so it never counts as new. The second 4 must not appear
  // twice in either list.
  for (const weapon of [7, 1, 4, 4]) TData.addListSub(weapon);
  expect(TData.getListSub()).toEqual([1, 4, 7]);
  expect(TData.getCurSubFun()).toBe(7);
  expect(GValue.FirstGetSub).toBe(true);
  expect(TData.getListNewSub()).toEqual([1, 4]);

  TData.setCurSubFun(4);
  expect(TData.getListNewSub()).toEqual([1]);
});

test('second weapons of earlier stages are given in order of stages, then those that only need other weapons', () => {
  startHeadlessGame();
  GConfig.UnlockSub = new ConfigUnlockArmsSub();
  // Weapons 1, 2 and 3 belong to stages 2, 10 and 11. Weapons 5 and 6 have negative numbers here
  // and depend on weapon 1 instead, at level 3 and level 9.
  GConfig.UnlockSub.loadData({ level: '5*-1#3*11#1*2#2*10#6*-2', funs: '5=1*3#6=1*9' });
  TData.LastData.stage = 11;
  TData.setPropertyLv_Sub(1, 3);
  TData.dwAdjustStage();
  // At stage 11 only the stages before it count, so weapon 3 is left out. Weapon 1 at level 3 is
  // enough for 5 but not for 6.
  expect(TData.getListSub()).toEqual([1, 2, 5]);
  // The first weapon given is equipped. In the order of the text that would be 5, so getting 1
  // proves the order of stages.
  expect(TData.getCurSubFun()).toBe(1);
});

test('setStage ignores stages that do not exist, but saves the record in any case', () => {
  const engine = startHeadlessGame();
  expect(TData.setStage(12, true)).toBe(true);
  TData.setGold(5);
  // The stage is already 12, so the result is false, but the call still saves the gold set just
  // before.
  expect(TData.setStage(12, true)).toBe(false);
  expect(TData.setStage(13)).toBe(false);
  expect(savedRecord(engine)).toMatchObject({ stage: 12, gold: 5 });
});

test('the record keeps the stage in which the player first got the second knife ring', () => {
  startHeadlessGame();
  TData.LastData.stage = 20;
  TData.addEdgeKnife();
  TData.LastData.stage = 30;
  // The second call must not move the stage from 20 to 30, since the strength of enemies is worked
  // out from it.
  TData.addEdgeKnife();
  expect([TData.hasEdgeKnife(), TData.getEdgeKnifeStage()]).toEqual([true, 20]);
});
