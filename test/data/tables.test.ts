/*
 * Pins the game's balance tables through sample rows and through rules that hold between
 * neighbouring rows. The upgrade rows are read straight from their module, while stage rows come
 * out of the built `config/level` table, which several tests share without changing it. Table
 * cells are strings, so comparisons of size convert them with Number first, and a row is found by
 * its level minus one.
 */
import { expect, test } from 'vitest';
import { isGold } from '../../data/balance';
import { fileContents } from '../../data/files';
import given from '../../data/given/enemies.json';
import givenLevels from '../../data/given/levels.json';
import { mainRows, subRows } from '../../data/upgrades';
import { stringToNumber } from '../../src/common/cells';
import { DWType } from '../../src/common/Types';
import type { Row } from '../../src/config/records/table';

test.each([
  [1, 1, 60, 1],
  [9, 9, 375, 1],
  [10, 10, 412, 2],
  [29, 46, 2250, 2],
  [30, 48, 2457, 3],
  [100, 307, 34_750, 6],
  [589, 663_700, 379_403_000, 30],
  [590, 666_700, 383_197_000, 31],
  [600, 696_700, 423_287_000, 31],
])('the knives at upgrade level %d have attack %d, price %d and image %d', (id, atk, gd, ima) => {
  expect(mainRows[id - 1]).toEqual({ id: `${id}`, atk: `${atk}`, gd: `${gd}`, ima: `${ima}` });
});

test('attack and price rise with every upgrade level of the knives and of each second weapon', () => {
  for (const rows of [mainRows, subRows])
    rows.forEach((row, i) => {
      // The first row has no predecessor, and where `fun` changes a new weapon starts over at low
      // values, so neither pair is compared. Knife rows have no `fun`, so they form one unbroken
      // series.
      const last = rows[i - 1];
      if (!last || last.fun !== row.fun) return;
      expect(Number(row.atk)).toBeGreaterThan(Number(last.atk));
      expect(Number(row.gd)).toBeGreaterThan(Number(last.gd));
    });
});

test('each level makes the skill of a second weapon stronger, except for Knife, Wing and Mecha', () => {
  // Adding up the numbers of a skill, as 3.5 + 53500 for '3.5*53500', shows that the total grows,
  // not that every number in it does.
  const sum = ({ var: numbers }: Row) => stringToNumber(String(numbers), '*').reduce((all, number) => all + number, 0);
  const weaponsWithFixedSkill: number[] = [DWType.Knife, DWType.Wing, DWType.Mecha];
  for (const weapon of Object.values(DWType)) {
    const rows = subRows.filter(({ fun }) => Number(fun) === weapon);
    expect(rows).toHaveLength(weapon <= DWType.Fire ? 300 : mainRows.length);
    if (weaponsWithFixedSkill.includes(weapon)) continue;
    // Because slice(1) shifts the index by one, rows[i] is the level just before `row`.
    for (const [i, row] of rows.slice(1).entries())
      expect(sum(row), `weapon ${weapon}, level ${row.lv}`).toBeGreaterThan(sum(rows[i]!));
  }
});

test.each([
  [1, 300, 16_500, ''],
  [2, 1, 21, '360*2*1.5*71'],
  [2, 300, 21_800, '360*2*1.5*21850'],
  [3, 300, 26_700, '3.5*53500'],
  [4, 1, 40, '1.5*400*6*256'],
  [4, 15, 81, '1.5*400*6*354'],
  [4, 16, 84, '1.5*400*6*362'],
])('second weapon %d at level %d has the right attack and skill numbers', (fun, lv, atk, numbers) => {
  // Weapons 1 to 4 have 300 rows each, so weapon 4 at level 16 is at index 3 * 300 + 15 = 915.
  expect(subRows[(fun - 1) * 300 + lv - 1]).toMatchObject({ fun: `${fun}`, lv: `${lv}`, atk: `${atk}`, var: numbers });
});

test('the built tables contain all rows of data/given without changes', () => {
  const all = fileContents();
  // A built table may hold more rows than the given one and in another order, but each given row
  // must be there with equal cells.
  for (const [table, rows] of Object.entries({ ...given, level: givenLevels }))
    expect(all[`config/${table}`]).toEqual(expect.arrayContaining(rows as unknown[]));
});

const levels = fileContents()['config/level'] as Record<string, string>[];

test('from stage 102 on each stage pays more than the one before: for knives, as a gift, and as offline gold', () => {
  // Index 101 is stage 102, so the first comparison is with stage 101.
  for (const key of ['kgd', 'gbd', 'mpr', 'prm'])
    for (const [i, row] of levels.entries())
      if (i >= 101) expect(Number(row[key]), `${key} of level ${row.id}`).toBeGreaterThan(Number(levels[i - 1]![key]));
});

test('in each of the first 204 stages enemies drop at most 6, 7, 9 or 11 knives', () => {
  for (const { id, drn } of levels.slice(0, 204)) expect(['6', '7', '9', '11'], `level ${id}`).toContain(drn);
});

test('there are 45 gold stages: stage 3, and those that end with 5 from stage 15 on', () => {
  // Stages 15, 25 and so on up to 445 are 44, and stage 3 makes 45.
  expect(levels.filter(({ gold }) => gold === '1')).toHaveLength(45);
  expect([3, 5, 15, 25, 445].map(isGold)).toEqual([true, false, true, true, true]);
});

test.each([
  [10, { btp: '2', bossI: '10', bossDp: '-5*25', sud: '2', kgd: '20', mpr: '15', prm: '7200', gbd: '2160', bId: '3' }],
  [100, { spv: '150', sph: '80', kgd: '100', mpr: '85', prm: '40800', gbd: '12240', mas: '169', mmp: '3763*162' }],
  [101, { mpr: '332', prm: '79793', gbd: '36000', kgd: '120' }],
  [200, { btp: '9', bossDp: '0*0', kgd: '1932', mpr: '2708', prm: '649985', gbd: '966000', mas: '267' }],
  [204, { kgd: '2060', gbd: '1030000', mpr: '2932', prm: '703565', mmp: '7520*-131', par: '1' }],
])('the row of stage %d has the right boss, rewards and speeds', (level, cells) => {
  expect(levels[level - 1]).toMatchObject(cells);
});
