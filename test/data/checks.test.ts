import { expect, test, vi } from 'vitest';
import { check } from '../../data/checks';
import { references } from '../../data/checks/references';
import { files } from '../../data/files';

type Rows = Record<string, string>[];

/** Returns the files of three small stages without faults. Stage 2 has a boss: a spider out of which others come. */
function small() {
  const { 'config/sub': sub, 'config/global_advershare_share_guide_merge': merged } = structuredClone(files());
  const { global, unlockSub } = merged as { global: Rows; unlockSub: Record<string, string> };
  global.find(({ id }) => id === '8')!.ver = '3';
  const map = (suc: number, pause: number) => ({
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
  const second = { ...map(12, 22), boss: { x: 0, y: 0, oId: 2 } };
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
  const { boss, spider, ...lists } = tables;
  const file: Record<string, unknown> = {
    ...Object.fromEntries(Object.entries(lists).map(([name, rows]) => [`config/${name}`, rows])),
    'config/main': [],
    'config/sign': [],
    'config/boss_merge': { boss, boss_spider: spider },
    'config/global_advershare_share_guide_merge': merged,
    'map/map_1': map(11, 21),
    'map/map_2': second,
    'map/map_3': map(11, 21),
  };
  return { ...tables, global, unlockSub, map: second, file };
}
type Small = ReturnType<typeof small>;

test('a sound set has no faults', () => {
  expect(check(small().file, references)).toEqual([]);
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
  ['level 3: one too many', ({ global }) => Object.assign(global.find(({ id }) => id === '8')!, { ver: '2' })],
  ['map/map_2: "cL" is no list', ({ map }) => delete (map as Partial<typeof map>).cL],
  ['map_2 vL: 1 points', ({ map }) => map.vL.shift()],
  ['map/map_2: "x" is no number in {"y":0}', ({ map }) => delete (map.vL[0] as Partial<(typeof map.vL)[0]>).x],
  ['moster 31: twice', ({ moster }) => moster.push({ ...moster[0]! })],
  ['sub 4 12: twice', ({ sub }) => sub.push({ fun: '4', lv: '12' })],
  ['map_2 cL 1, oId: no suc 12', ({ suc }) => without(suc, '12')],
  ['map_1 pL 1, oId: no pause 21', ({ pause }) => without(pause, '21')],
  ['map_2 boss, oId: no boss 2', ({ boss }) => without(boss, '2')],
  ['pause 21, mo: no moster 32', ({ moster }) => without(moster, '32')],
  ['suc 12, com: no moster 32', ({ moster }) => without(moster, '32')],
  ['moster 31, fun: no skill 400', ({ skill }) => without(skill, '400')],
  ['skill 0, fun: not 10001', ({ skill }) => without(skill, '0')],
  ['boss 2, bId: no boss_spider 1', ({ spider }) => without(spider, '1')],
  ['boss_spider 1, dboss: no boss_spider 2', ({ spider }) => without(spider, '2')],
  ['boss_spider 1, denemys: no moster 7', ({ spider }) => Object.assign(spider[0]!, { denemys: '7*2' })],
  ['pause 7: nothing names it', ({ pause }) => pause.push({ id: '7', mo: '31,1' })],
  ['map_2 eL: not empty', ({ map }) => map.eL.push({ id: 1, oId: 1, x: 0, y: 0, wt: 0, ht: 0 })],
  ['boss_spider 2, tpe: 8, not 7', ({ spider }) => Object.assign(spider[1]!, { tpe: '8' })],
  ['boss 2, bId: 1 rows for 2 bosses', ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7' })],
  ['boss 2, per: 1 times for 2 bosses', ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7', bId: '1*2' })],
  ['boss 2, bId: boss_spider 2 twice', ({ boss }) => Object.assign(boss[0]!, { tpe: '7*7', bId: '1*2', per: '0*1' })],
  ['boss 2, bId: boss_spider 1 twice', ({ spider }) => Object.assign(spider[1]!, { dboss: '7*1' })],
  ['level 2, btp: lacks 7', ({ level }) => Object.assign(level[1]!, { btp: '0' })],
  ['sub, lv: Knife 1 has no level 50', ({ sub }) => sub.splice(49, 1)],
  ['unlockSub 4, funs: no sub 2 25', ({ sub }) => sub.splice(324, 1)],
  ['unlockSub, star: Mecha 10 has no place', ({ unlockSub }) => Object.assign(unlockSub, { star: '1=1*2*3#7=10' })],
  ['unlockSub, show_star: Holy 9 stays unseen, its tier is 5', ({ unlockSub }) => delete unlockSub.show_star],
  [
    'unlockSub, level: no stage of its own gives Ice 5',
    ({ unlockSub }) => Object.assign(unlockSub, { level: '5*9#6*9' }),
  ],
  [
    'unlockSub, funs: Holy 9 waits for no other weapon, so that everybody begins with it',
    ({ unlockSub }) => Object.assign(unlockSub, { funs: unlockSub.funs!.replace(/#9=.*/, '') }),
  ],
  [
    'unlockSub, funs: 6 and 7 wait for Ice 5, whose head shows only one',
    ({ unlockSub }) => Object.assign(unlockSub, { funs: `${unlockSub.funs}#7=5*140` }),
  ],
])('%s', (fault, change) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const data = small();
  change(data);
  expect(check(data.file, references).map((text) => text.replace(/ \[.*/, ''))).toContain(fault);
});
