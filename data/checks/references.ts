/** Checks that each row that a table or map names exists exactly once, and that no row is unused. */
import { Enum_Gb } from '../../src/common/CommonEnum';
import { stringToNumber } from '../../src/common/cells';
import { BossType, DWType, EnemyAttr } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { type BossRowOf, bossSections, type ConfigMapBossBaseData } from '../../src/config/records/bosses';
import type { Dictionary, Row } from '../../src/config/records/table';
import type { Data, Fault, Rules } from './index';

const stars = (cell: string) => stringToNumber(cell, '*');

/** Kind of boss -> name of its table. */
const kinds: Readonly<Record<number, string>> = Object.fromEntries(
  Object.entries(bossSections).map(([kind, [section]]) => [kind, section]),
);

const tables = (): Readonly<Record<string, Dictionary<unknown>>> => ({
  suc: GConfig.EnemyConDict,
  pause: GConfig.PauseDict,
  moster: GConfig.EnemyDict,
  skill: GConfig.AttrDict,
  boss: GConfig.MapBossDict,
  ...Object.fromEntries(Object.entries(GConfig.bossTables).map(([kind, table]) => [kinds[Number(kind)], table])),
});

/** A cell (`by`) that names a row of another table. */
interface Use {
  by: string;
  table: string;
  id: number;
}

/** Returns the parameters of all attacks of one kind; an attack is "wait*lasts*kind=parameters". */
const attacks = (schedule: readonly string[], kind: number) =>
  schedule
    .map((entry) => entry.split('='))
    .filter(([times]) => stars(times!)[2] === kind)
    .map(([, parameters = '']) => parameters);
const firsts = (cell: string) => cell.split('&').map((item) => stars(item)[0] ?? 0);

/** Yields the ids of all monsters that bosses send out, each with the cell that names them. */
function* monstersOfBosses(): Generator<[by: string, ids: readonly number[]]> {
  for (const row of Object.values(GConfig.BossKnifeDict)) yield [`boss_knife ${row.id}, mid`, [row.enemyId]];
  for (const row of Object.values(GConfig.MapBossCircleDict)) yield [`boss_circle ${row.id}, en`, row.list_enemy];
  for (const row of Object.values(GConfig.MapBossFireDict)) {
    const sent = row.enemys.map((entry) => entry.split('=')).filter(([, , kind]) => Number(kind) === 1);
    yield [`boss_fire ${row.id}, enemys`, sent.flatMap(([, , , items = '']) => firsts(items))];
  }
  for (const row of Object.values(GConfig.MapBossElectrDict)) {
    const sent = row.attack.map((entry) => entry.split('=')[1]).filter((items) => items !== undefined);
    yield [`boss_electr ${row.id}, attack`, sent.flatMap(firsts)];
  }
  for (const row of Object.values(GConfig.MapBossIceDict)) {
    const stabs = attacks(row.attack, 1).flatMap((items) => items.split('&'));
    yield [`boss_ice ${row.id}, attack`, stabs.map((stab) => stars(stab)[5]).filter((id) => id !== undefined)];
  }
  for (const row of Object.values(GConfig.MapBossBirdDict)) {
    const eggs = attacks(row.attack, 2).flatMap((items) => items.split('&'));
    yield [`boss_bird ${row.id}, attack`, eggs.flatMap((egg) => egg.split(':').slice(1).flatMap(firsts))];
  }
  for (const row of Object.values(GConfig.MapBossOctopusDict))
    yield [`boss_octopus ${row.id}, attack`, attacks(row.attack, 3).flatMap(firsts)];
  for (const row of Object.values(GConfig.MapBossFlowerDict))
    yield [`boss_flower ${row.id}, attack`, attacks(row.attack, 5).flatMap(firsts)];
  for (const row of Object.values(GConfig.MapBossSiameseDict))
    if (row.monster) yield [`boss_siamese ${row.id}, ms`, firsts(row.monster)];
}

/** Returns the bosses that come out of a dying boss, from "kind*row#…"; row 0 means none. */
export const splitOff = (row: ConfigMapBossBaseData): [kind: number, id: number][] =>
  row.die_boss
    .split('#')
    .map(stars)
    .filter(([, id = 0]) => id > 0) as [number, number][];
/** Returns the waves of bosses that come before a siamese boss, from "kind,row*kind,row". */
export const before = (waves: readonly string[]): [kind: number, id: number][][] =>
  waves
    .filter((wave) => wave !== '')
    .map((wave) => wave.split('*').map((pair) => stringToNumber(pair, ',') as [number, number]));

/** Returns the rows of all bosses, each with the name of its table. */
export const bossRows = () =>
  Object.entries(GConfig.bossTables).flatMap(([kind, table]) =>
    Object.values<BossRowOf<BossType>>(table).map((row) => [kinds[Number(kind)]!, row] as const),
  );

function* uses({ maps }: Data): Generator<Use> {
  const boss = (by: string, [kind, id]: readonly [number, number]): Use => ({
    by,
    table: kinds[kind] ?? `boss kind ${kind}`,
    id,
  });
  for (const [level, map] of maps) {
    for (const area of map.cL) yield { by: `map_${level} cL ${area.id}, oId`, table: 'suc', id: area.oId };
    for (const point of map.pL)
      for (const id of point.oId) yield { by: `map_${level} pL ${point.id}, oId`, table: 'pause', id };
    for (const id of map.bP?.oId ?? []) yield { by: `map_${level} bP, oId`, table: 'pause', id };
    if (map.boss) yield { by: `map_${level} boss, oId`, table: 'boss', id: map.boss.oId };
  }
  for (const row of Object.values(GConfig.PauseDict))
    for (const entry of row.enemyArr.flat()) yield { by: `pause ${row.id}, mo`, table: 'moster', id: entry.x };
  for (const row of Object.values(GConfig.EnemyConDict))
    for (const entry of row.enemy.split(/[#*]/))
      yield { by: `suc ${row.id}, com`, table: 'moster', id: stringToNumber(entry, ',')[0] ?? 0 };
  for (const [by, ids] of monstersOfBosses()) for (const id of ids) yield { by, table: 'moster', id };
  for (const row of Object.values(GConfig.EnemyDict))
    for (const id of row.attr) yield { by: `moster ${row.id}, fun`, table: 'skill', id };

  for (const row of Object.values(GConfig.MapBossDict))
    for (const [i, kind] of row.type.entries()) yield boss(`boss ${row.id}, bId`, [kind, row.bId[i] ?? 0]);
  for (const [section, row] of bossRows()) {
    if (!('die_boss' in row)) continue;
    for (const pair of splitOff(row)) yield boss(`${section} ${row.id}, dboss`, pair);
    if (row.die_enemys)
      for (const entry of row.die_enemys.split('#'))
        yield { by: `${section} ${row.id}, denemys`, table: 'moster', id: stars(entry)[0] ?? 0 };
  }
  for (const row of Object.values(GConfig.MapBossSiameseDict))
    for (const pair of before(row.preBoss).flat()) yield boss(`boss_siamese ${row.id}, pb`, pair);
}

/** Rows that may exist although no cell names them, and the reason. */
const kept: Readonly<Record<string, string>> = {
  'skill 0': 'children of an enemy that splits carry it',
  'skill 100': 'what a vomiting enemy spits out carries it',
  'boss 1': 'a given row; its knife boss waits for a stage',
  'boss_knife 2': 'a given row',
};

/** Added to the message about a row that no cell names: how that usually happens, by table. */
const hints: Readonly<Record<string, string>> = {
  boss: '; the line of its stage in data/stages/score.ts should end with it',
  moster: '; if a boss sends it out, add that to `monstersOfBosses` in data/checks/references.ts',
};

/** Returns the names of a boss and of all bosses that come out of it, directly or later. */
function family(kind: number, id: number, above: readonly string[] = []): string[] {
  const name = `${kinds[kind]} ${id}`;
  if (above.includes(name)) return [name];
  const row = tables()[kinds[kind] ?? '']?.[id] as ConfigMapBossBaseData | undefined;
  const children = row && 'die_boss' in row ? splitOff(row) : [];
  return [name, ...children.flatMap(([k, i]) => family(k, i, [...above, name]))];
}
const twice = (names: readonly string[]) => [...new Set(names.filter((name, i) => names.indexOf(name) !== i))];

const keys: Readonly<Record<string, readonly string[]>> = { sub: ['fun', 'lv'], sign: ['sid'] };

/** Yields all tables with their names. A file is one table, or contains several. */
function* lists({ files }: Data): Generator<[name: string, rows: readonly Row[]]> {
  for (const [path, content] of Object.entries(files)) {
    if (!path.startsWith('config/')) continue;
    if (Array.isArray(content)) yield [path.slice('config/'.length), content];
    else
      for (const [section, rows] of Object.entries(content as object)) if (Array.isArray(rows)) yield [section, rows];
  }
}

export const references: Rules = {
  *'levels run from 1 without a gap, as many as parameter 8 in data/given/merged.json says, each with its map'({
    maps,
  }): Generator<Fault> {
    const count = GConfig.getWhole(Enum_Gb.MaxLevel);
    for (let level = 1; level <= count; level++) {
      if (!GConfig.getLevelData(level)) yield `level ${level}: no row`;
      if (!maps.has(level)) yield `map_${level}: no file`;
    }
    for (const level of Object.keys(GConfig.LevelDict)) if (Number(level) > count) yield `level ${level}: one too many`;
    for (const level of maps.keys()) if (level > count) yield `map_${level}: one too many`;
  },

  *'a map has a way of two points or more'({ maps }): Generator<Fault> {
    for (const [level, { vL }] of maps) if (vL.length < 2) yield `map_${level} vL: ${vL.length} points`;
  },

  *'no id stands twice in a table'(data): Generator<Fault> {
    for (const [name, rows] of lists(data)) {
      const ids = rows.map((row) =>
        (keys[name] ?? [row.group === undefined ? 'id' : 'group']).map((key) => row[key]).join(' '),
      );
      for (const id of twice(ids)) yield `${name} ${id}: twice`;
    }
  },

  *'whatever is named has a row'(data): Generator<Fault> {
    const all = tables();
    for (const { by, table, id } of uses(data)) if (!all[table]?.[id]) yield `${by}: no ${table} ${id}`;
    const needed = { 0: EnemyAttr.SplitMin, 100: EnemyAttr.Normal };
    for (const [id, kind] of Object.entries(needed))
      if (GConfig.getAttrData(Number(id))?.attr !== kind) yield `skill ${id}, fun: not ${kind}`;
  },

  *'no row is without a use'(data): Generator<Fault> {
    const used = new Set([...uses(data)].map(({ table, id }) => `${table} ${id}`));
    for (const [name, table] of Object.entries(tables()))
      for (const id of Object.keys(table))
        if (!used.has(`${name} ${id}`) && !kept[`${name} ${id}`])
          yield `${name} ${id}: nothing names it${hints[name] ?? ''}`;
  },

  *'a map names nothing that is never loaded'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      if (map.eL.length > 0) yield `map_${level} eL: not empty`;
      if (map.aL.length > 0) yield `map_${level} aL: not empty`;
      if (map.wE !== 0) yield `map_${level} wE: not 0`;
    }
  },

  *'each boss of a stage has its kind, row and time'(): Generator<Fault> {
    for (const { id, type, bId, time } of Object.values(GConfig.MapBossDict)) {
      if (type.length !== bId.length) yield `boss ${id}, bId: ${bId.length} rows for ${type.length} bosses`;
      if (time.length < type.length) yield `boss ${id}, per: ${time.length} times for ${type.length} bosses`;
    }
  },

  *'a row of a boss is of the kind whose table it stands in'(): Generator<Fault> {
    for (const [kind, table] of Object.entries(GConfig.bossTables))
      for (const { id, type } of Object.values(table))
        if (type !== Number(kind)) yield `${kinds[Number(kind)]} ${id}, tpe: ${type}, not ${kind}`;
  },

  *'a boss never lives twice at once'(): Generator<Fault> {
    for (const { id, type, bId } of Object.values(GConfig.MapBossDict))
      for (const name of twice(type.flatMap((kind, i) => family(kind, bId[i] ?? 0))))
        yield `boss ${id}, bId: ${name} twice`;
    for (const row of Object.values(GConfig.MapBossSiameseDict))
      for (const wave of before(row.preBoss))
        for (const name of twice(wave.flatMap(([kind, i]) => family(kind, i))))
          yield `boss_siamese ${row.id}, pb: ${name} twice`;
  },

  *'a level loads every kind of boss that it can bring'({ maps }): Generator<Fault> {
    const sections = Object.entries(kinds);
    const kindOf = (name: string) => Number(sections.find(([, section]) => section === name.split(' ')[0])?.[0]);
    for (const [level, { boss }] of maps) {
      const row = boss && GConfig.getMapBossData(boss.oId);
      if (!row) continue;
      const loaded = new Set<number>(GConfig.getLevelData(level)?.bossList);
      // the game loads these together with the siamese boss
      if (loaded.has(BossType.Siamese))
        for (const kind of [BossType.Spider, BossType.Scorpion, BossType.Electr, BossType.Snake]) loaded.add(kind);
      const names = row.type.flatMap((kind, i) => {
        const waves =
          kind === BossType.Siamese ? before(GConfig.getConfigBossData(kind, row.bId[i] ?? 0)?.preBoss ?? []) : [];
        return [[kind, row.bId[i] ?? 0] as const, ...waves.flat()].flatMap(([k, id]) => family(k, id));
      });
      for (const kind of new Set(names.map(kindOf))) if (!loaded.has(kind)) yield `level ${level}, btp: lacks ${kind}`;
    }
  },

  *'second weapons have the levels that trials and the unlock tree ask for'(): Generator<Fault> {
    const lent = Object.values(GConfig.LevelDict).map(({ subTryLv }) => subTryLv);
    for (const [name, weapon] of Object.entries(DWType)) {
      const lacking = lent.find((lv) => !GConfig.getPropertyArmsSubData(weapon, lv));
      if (lacking !== undefined) yield `sub, lv: ${name} ${weapon} has no level ${lacking}`;
    }
    for (const [weapon, needs] of Object.entries(GConfig.UnlockSub?.dic_funsLv ?? {}))
      for (const [other, lv] of Object.entries(needs))
        if (!GConfig.getPropertyArmsSubData(Number(other), lv))
          yield `unlockSub ${weapon}, funs: no sub ${other} ${lv}`;
  },

  *'unlockSub in data/given/merged.json: every second weapon can be won, and put on in the tree at home'(): Generator<Fault> {
    const { UnlockSub } = GConfig;
    if (!UnlockSub) return;
    const { dic_star, dic_show_star, dic_fun_level, dic_level_fun, dic_funsLv, dic_funsSpecial } = UnlockSub;
    const tiers = new Map<number, number>();
    for (let tier = 1; dic_star[tier]; tier++) for (const weapon of dic_star[tier]!) tiers.set(weapon, tier);
    for (const [name, weapon] of Object.entries(DWType)) {
      const tier = tiers.get(weapon);
      if (!tier) yield `unlockSub, star: ${name} ${weapon} has no place`;
      else if ((dic_show_star[weapon] ?? 0) < tier)
        yield `unlockSub, show_star: ${name} ${weapon} stays unseen, its tier is ${tier}`;
      // if one stage unlocks two weapons, the player gets only the last one
      if (dic_level_fun[dic_fun_level[weapon]!] !== weapon && !dic_funsSpecial[weapon])
        yield `unlockSub, level: no stage of its own gives ${name} ${weapon}`;
      if (dic_fun_level[weapon]! < 0 && !dic_funsLv[weapon])
        yield `unlockSub, funs: ${name} ${weapon} waits for no other weapon, so that everybody begins with it`;
      const waiting = Object.keys(dic_funsLv).filter((other) => dic_funsLv[Number(other)]![weapon]);
      if (waiting.length > 1)
        yield `unlockSub, funs: ${waiting.join(' and ')} wait for ${name} ${weapon}, whose head shows only one`;
    }
  },
};
