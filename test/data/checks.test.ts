import { expect, test, vi } from 'vitest';
import { check } from '../../data/checks';
import { files } from '../../data/files';

type Rows = Record<string, string>[];

/** The first three stages alone, with a boss at the end of the second. */
function small() {
  const all = structuredClone(files()) as Record<string, unknown>;
  const merged = all['config/global_advershare_share_guide_merge'] as { global: Rows };
  merged.global.find(({ id }) => id === '8')!.ver = '3';
  const made = {
    merged,
    level: (all['config/level'] as Rows).slice(0, 3),
    sub: all['config/sub'] as Rows,
    moster: all['config/moster'] as Rows,
    skill: all['config/skill'] as Rows,
    suc: all['config/suc'] as Rows,
    pause: all['config/pause'] as Rows,
    boss: [{ id: '2', tpe: '7', bId: '1', per: '10' }] as Rows,
    spider: [{ id: '1', dboss: '7*2', denemys: '10201*2' }, { id: '2' }] as Rows,
    map: all['map/map_2'] as { eL: object[]; cL: { oId: number }[]; boss?: object },
    file: all,
  };
  made.map.boss = { x: 600, y: 2699, oId: 2 };
  made.level[1]!.btp = '7';
  Object.assign(all, {
    'config/level': made.level,
    'config/boss_merge': { boss: made.boss, boss_spider: made.spider },
  });
  return made;
}
type Small = ReturnType<typeof small>;

test('a sound set has no faults', () => {
  expect(check(small().file)).toEqual([]);
});

const without = (rows: Rows, id: string) => {
  rows.splice(
    rows.findIndex((row) => row.id === id),
    1,
  );
};

test.each<[fault: string, change: (data: Small) => void]>([
  ['level 2: no row', ({ level }) => without(level, '2')],
  ['map_3: no file', ({ file }) => delete file['map/map_3']],
  ['level 3: one too many', ({ merged }) => Object.assign(merged.global.find(({ id }) => id === '8')!, { ver: '2' })],
  ['map/map_2: "cL" is no list', ({ map }) => delete (map as Partial<typeof map>).cL],
  ['moster 10101: twice', ({ moster }) => moster.push({ ...moster[0]! })],
  ['sub 4 12: twice', ({ sub }) => sub.push({ fun: '4', lv: '12' })],
  ['map_2 cL 1, oId: no suc 10201', ({ suc }) => without(suc, '10201')],
  ['map_1 pL 1, oId: no pause 10112', ({ pause }) => without(pause, '10112')],
  ['map_2 boss, oId: no boss 2', ({ boss }) => without(boss, '2')],
  ['pause 10111, mo: no moster 10105', ({ moster }) => without(moster, '10105')],
  ['suc 10101, com: no moster 10101', ({ moster }) => without(moster, '10101')],
  ['moster 10101, fun: no skill 400', ({ skill }) => without(skill, '400')],
  ['skill 0, fun: not 10001', ({ skill }) => without(skill, '0')],
  ['boss 2, bId: no boss_spider 1', ({ spider }) => without(spider, '1')],
  ['boss_spider 1, dboss: no boss_spider 2', ({ spider }) => without(spider, '2')],
  ['boss_spider 1, denemys: no moster 7', ({ spider }) => Object.assign(spider[0]!, { denemys: '7*2' })],
  ['pause 7: nothing names it', ({ pause }) => pause.push({ id: '7', mo: '10101,1' })],
  ['map_2 eL: not empty', ({ map }) => map.eL.push({ id: 1, oId: 1, x: 0, y: 0, wt: 0, ht: 0 })],
  ['boss 2, bId: 1 rows for 2 bosses', ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7' })],
  ['boss 2, per: 1 times for 2 bosses', ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7', bId: '1*2' })],
  ['boss 2, bId: boss_spider 2 twice', ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7', bId: '1*2', per: '0*1' })],
  ['boss 2, bId: boss_spider 1 twice', ({ spider }) => Object.assign(spider[1]!, { dboss: '7*1' })],
  ['level 2, btp: lacks 7', ({ level }) => Object.assign(level[1]!, { btp: '0' })],
  ['level 1, mas: no sub 1 50', ({ sub }) => sub.splice(49, 1)],
  ['unlockSub 4, funs: no sub 2 25', ({ sub }) => sub.splice(324, 1)],
])('%s', (fault, change) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const data = small();
  change(data);
  expect(check(data.file).map((text) => text.replace(/ \[.*/, ''))).toContain(fault);
});
