/*
 * Shows that `findDataFaults` accepts three small stages and reports the expected sentence after a
 * certain kind of damage. `smallStages` builds the stages anew for every case and returns the same
 * arrays and objects twice: by name, for the change, and inside `file`, which the check reads. A
 * change must therefore alter them in place; a new array would not reach the check. The first test
 * shows that the undamaged data has no faults, so what the other cases find comes from their
 * change.
 */
import { expect, test, vi } from 'vitest';
import { findDataFaults } from '../../data/checks';
import { references } from '../../data/checks/references';
import { fileContents } from '../../data/files';

type Rows = Record<string, string>[];

/**
 * Both cells are compared as text. The row must exist: without a match, `findIndex` gives -1 and
 * `splice` would remove the last row.
 */
const removeWeaponLevel = (sub: Rows, weapon: number, level: number) =>
  sub.splice(
    sub.findIndex(({ fun, lv }) => fun === `${weapon}` && lv === `${level}`),
    1,
  );

/** Returns tables and files of three small correct stages. Stage 2 has a boss: a spider that throws out another one. */
function smallStages() {
  // The real tables are cloned, because the cases change rows of `sub`, `global`, `unlockSub` and
  // `friend3`.
  const { 'config/sub': sub, 'config/global_advershare_share_guide_merge': merged } = structuredClone(fileContents());
  const { global, unlockSub, friend3 } = merged as { global: Rows; unlockSub: Record<string, string>; friend3: Rows };
  // Parameter 8 limits the number of stages; 3 fits the three rows of `level`.
  global.find(({ id }) => id === '8')!.ver = '3';
  // `suc` is the id of the row for the stream in `cL`, and `pause` the id of the row for the wave
  // at the stop in `pL`.
  const makeMap = (suc: number, pause: number) => ({
    vL: [
      { x: 600, y: 0 },
      { x: 600, y: 2000 },
    ],
    wL: [],
    eL: [] as object[],
    cL: [{ id: 1, oId: suc, x: 0, y: 0, wt: 0, ht: 0 }],
    pL: [{ id: 1, x: 0, y: 0, dir: [1], oId: [pause] }],
    aL: [],
  });
  const second = { ...makeMap(12, 22), boss: { x: 0, y: 0, oId: 2 } };
  // The rows refer to each other by id, and a row that nothing names would be a fault. Map 2 names
  // boss 2, whose `tpe` 7 and `bId` 1 lead to spider 1; its `dboss` cell `7*2` leads to spider 2.
  // Maps 1 and 3 name stream 11 and wave 21, and these name the enemies 31 and 32.
  const tables = {
    level: [{ id: '1' }, { id: '2', btp: '7' }, { id: '3' }].map((row) => ({ mas: '50', ...row })) as Rows,
    moster: [
      { id: '31', fun: '400' },
      { id: '32', fun: '' },
    ] as Rows,
    skill: [
      { id: '0', fun: '10001' },
      { id: '100', fun: '1' },
      { id: '400', fun: '4' },
    ] as Rows,
    suc: [
      { id: '11', com: '31,1#31,2' },
      { id: '12', com: '31,1*32,1' },
    ] as Rows,
    pause: [
      { id: '21', mo: '31,1#32,1' },
      { id: '22', mo: '32,1*31,1' },
    ] as Rows,
    boss: [{ id: '2', tpe: '7', bId: '1', per: '10' }] as Rows,
    spider: [
      { id: '1', tpe: '7', dboss: '7*2', denemys: '31*2' },
      { id: '2', tpe: '7' },
    ] as Rows,
    sub: sub as Rows,
  };
  // `boss` and `spider` are taken out because they go into one merged file; the other lists get a
  // file each.
  const { boss, spider, ...lists } = tables;
  const file: Record<string, unknown> = {
    ...Object.fromEntries(Object.entries(lists).map(([name, rows]) => [`config/${name}`, rows])),
    'config/main': [],
    'config/sign': [],
    'config/boss_merge': { boss, boss_spider: spider },
    'config/global_advershare_share_guide_merge': merged,
    'map/map_1': makeMap(11, 21),
    'map/map_2': second,
    'map/map_3': makeMap(11, 21),
  };
  return { ...tables, global, unlockSub, friend3, map: second, file };
}
type SmallStages = ReturnType<typeof smallStages>;

test('the data checks find no fault in three small correct stages', () => {
  expect(findDataFaults(smallStages().file, references)).toEqual([]);
});

const removeRow = (rows: Rows, id: string) => {
  rows.splice(
    rows.findIndex((row) => row.id === id),
    1,
  );
};

// One change may cause several faults: without enemy 32, for example, both `pause 21` and `suc 12`
// point to nothing, and each has its own case. Cells that list several values must agree in
// number: `tpe` `7*7` with `bId` `1*2` means two bosses, so the single time in `per` is one too
// few.
test.each<[fault: string, change: (data: SmallStages) => void]>([
  ['level 2: this row is missing', ({ level }) => removeRow(level, '2')],
  ['map_3: this file is missing', ({ file }) => delete file['map/map_3']],
  [
    'level 3: parameter 8 allows only 2 stages',
    ({ global }) => Object.assign(global.find(({ id }) => id === '8')!, { ver: '2' }),
  ],
  ['map/map_2: "cL" is no list', ({ map }) => delete (map as Partial<typeof map>).cL],
  ['map_2 vL: the path has 1 points', ({ map }) => map.vL.shift()],
  ['map/map_2: "x" is no number in {"y":0}', ({ map }) => delete (map.vL[0] as Partial<(typeof map.vL)[0]>).x],
  ['moster 31: several rows have this id', ({ moster }) => moster.push({ ...moster[0]! })],
  ['sub 4 12: several rows have this id', ({ sub }) => sub.push({ fun: '4', lv: '12' })],
  ['map_2 cL 1, oId: there is no row 12 in the table suc', ({ suc }) => removeRow(suc, '12')],
  ['map_1 pL 1, oId: there is no row 21 in the table pause', ({ pause }) => removeRow(pause, '21')],
  ['map_2 boss, oId: there is no row 2 in the table boss', ({ boss }) => removeRow(boss, '2')],
  ['pause 21, mo: there is no row 32 in the table moster', ({ moster }) => removeRow(moster, '32')],
  ['suc 12, com: there is no row 32 in the table moster', ({ moster }) => removeRow(moster, '32')],
  ['suc 11, com: there is no row 0 in the table moster', ({ suc }) => Object.assign(suc[0]!, { com: '31,1*' })],
  ['moster 31, fun: there is no row 400 in the table skill', ({ skill }) => removeRow(skill, '400')],
  [
    'friend3 1 in data/given/merged.json: the column for speedBullet is missing or 0',
    ({ friend3 }) => delete friend3[0]!.sb,
  ],
  ['skill 0, fun: must be 10001', ({ skill }) => removeRow(skill, '0')],
  ['boss 2, bId: there is no row 1 in the table boss_spider', ({ spider }) => removeRow(spider, '1')],
  ['boss_spider 1, dboss: there is no row 2 in the table boss_spider', ({ spider }) => removeRow(spider, '2')],
  [
    'boss_spider 1, denemys: there is no row 7 in the table moster',
    ({ spider }) => Object.assign(spider[0]!, { denemys: '7*2' }),
  ],
  ['pause 7: no cell names this row; remove it', ({ pause }) => pause.push({ id: '7', mo: '31,1' })],
  ['map_2 eL: must be empty', ({ map }) => map.eL.push({ id: 1, oId: 1, x: 0, y: 0, wt: 0, ht: 0 })],
  ['boss_spider 2, tpe: must be 7, not 8', ({ spider }) => Object.assign(spider[1]!, { tpe: '8' })],
  [
    'boss 2, bId: the number of rows is 1, but tpe names 2 bosses',
    ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7' }),
  ],
  [
    'boss 2, per: the number of times is 1, but tpe names 2 bosses',
    ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7', bId: '1*2' }),
  ],
  [
    'boss 2, bId: boss_spider 2 could come twice',
    ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7', bId: '1*2', per: '0*1' }),
  ],
  ['boss 2, bId: boss_spider 1 could come twice', ({ spider }) => Object.assign(spider[1]!, { dboss: '7*1' })],
  ['level 2, btp: kind 7 is missing', ({ level }) => Object.assign(level[1]!, { btp: '0' })],
  ['sub, lv: Knife (1) needs a row for level 50', ({ sub }) => removeWeaponLevel(sub, 1, 50)],
  [
    'unlockSub, funs: weapon 4 waits for level 25 of weapon 2, which has no such level',
    ({ sub }) => removeWeaponLevel(sub, 2, 25),
  ],
  ['unlockSub, star: Mecha (10) has no tier', ({ unlockSub }) => Object.assign(unlockSub, { star: '1=1*2*3#7=10' })],
  [
    'unlockSub, show_star: Holy (9) would stay hidden; its number must be at least 5, its tier',
    ({ unlockSub }) => delete unlockSub.show_star,
  ],
  [
    'unlockSub, level: Ice (5) needs a stage of its own that unlocks it',
    ({ unlockSub }) => Object.assign(unlockSub, { level: '5*9#6*9' }),
  ],
  [
    'unlockSub, funs: Holy (9) must wait for a stage or another weapon, or all players would start with it',
    ({ unlockSub }) => Object.assign(unlockSub, { funs: unlockSub.funs!.replace(/#9=.*/, '') }),
  ],
  [
    'unlockSub, funs: 6 and 7 wait for Ice (5), but only one weapon may',
    ({ unlockSub }) => Object.assign(unlockSub, { funs: `${unlockSub.funs}#7=5*140` }),
  ],
])('a data check reports "%s"', (fault, change) => {
  // Damaged rows may also be logged while they are read, which would only clutter the output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const data = smallStages();
  change(data);
  // The checks append the rule to a fault as ` [rule: ...]`. It is cut off, and the rest must
  // match a whole sentence of the list; other faults may be there too.
  expect(findDataFaults(data.file, references).map((text) => text.replace(/ \[rule: .*/, ''))).toContain(fault);
});
