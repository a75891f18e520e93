/** Checks that stages, waves, enemies and bosses name only rows that exist, and finds rows that none of them names. */
import { Enum_Gb } from '../../src/common/CommonEnum';
import { stringToNumber } from '../../src/common/cells';
import { BossType, DWType, EnemyAttr } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { type BossRowOf, bossSections, type ConfigMapBossBaseData } from '../../src/config/records/bosses';
import type { Dictionary, Row } from '../../src/config/records/table';
import type { Data, Fault, Rules } from './index';

/**
 * Reads the numbers of a cell that are separated by "*": "5*20" gives 5 and 20.
 */
export const readNumbers = (text: string) => stringToNumber(text, '*');

/**
 * Maps the number of a boss kind to the name of its table. These names are the keys in
 * `tablesByName` and the start of the names from `namesOfFamily`, so rules can go from a kind to a
 * table and back.
 */
export const bossTableNames: Readonly<Record<number, string>> = Object.fromEntries(
  Object.entries(bossSections).map(([kind, [table]]) => [kind, table]),
);

/**
 * This is a function so that the tables are taken from `GConfig` when a rule runs, after the files
 * were loaded. The keys must be the names that `referencesIn` puts into `table`, or existing rows
 * would be reported as missing.
 */
const tablesByName = (): Readonly<Record<string, Dictionary<unknown>>> => ({
  suc: GConfig.EnemyConDict,
  pause: GConfig.PauseDict,
  moster: GConfig.EnemyDict,
  skill: GConfig.AttrDict,
  boss: GConfig.MapBossDict,
  ...Object.fromEntries(
    Object.entries(GConfig.bossTables).map(([kind, table]) => [bossTableNames[Number(kind)], table]),
  ),
});

/** A cell (`by`) that names the row `id` of `table`. */
interface Reference {
  by: string;
  /**
   * May also be a name that no table has, for a boss of an unknown kind. The lookup then fails,
   * and the cell is reported.
   */
  table: string;
  id: number;
}

/** Returns the parameters of all attacks of one kind; an attack is "wait*lasts*kind=parameters". */
const parametersOf = (attacks: readonly string[], kind: number) =>
  attacks
    .map((entry) => entry.split('='))
    .filter(([times]) => readNumbers(times!)[2] === kind)
    .map(([, parameters = '']) => parameters);

/**
 * Returns the number at the start of each item: "10701*3&10702*5" gives 10701 and 10702. An item
 * without a number counts as 0 and is looked up like any other id, so it isn't silently dropped.
 */
const firstNumbers = (items: string) => items.split('&').map((item) => readNumbers(item)[0] ?? 0);

/** Yields cells of boss tables with the ids of monsters that they name, except those that come out of dying bosses. */
function* monstersOfBosses(): Generator<[by: string, ids: readonly number[]]> {
  for (const row of Object.values(GConfig.BossKnifeDict)) yield [`boss_knife ${row.id}, mid`, [row.enemyId]];

  for (const row of Object.values(GConfig.MapBossCircleDict)) yield [`boss_circle ${row.id}, en`, row.list_enemy];

  for (const row of Object.values(GConfig.MapBossFireDict)) {
    // These entries have four parts between "=" signs: the third is the kind, and the fourth lists
    // the monsters. Only entries of kind 1 are read for monsters.
    const spitAttacks = row.enemys.map((entry) => entry.split('=')).filter(([, , kind]) => Number(kind) === 1);
    yield [`boss_fire ${row.id}, enemys`, spitAttacks.flatMap(([, , , items = '']) => firstNumbers(items))];
  }

  for (const row of Object.values(GConfig.MapBossElectrDict)) {
    // Entries without "=" carry no items and are dropped before `firstNumbers` would try to split
    // them.
    const firedItems = row.attack.map((entry) => entry.split('=')[1]).filter((items) => items !== undefined);
    yield [`boss_electr ${row.id}, attack`, firedItems.flatMap(firstNumbers)];
  }

  for (const row of Object.values(GConfig.MapBossIceDict)) {
    const stabs = parametersOf(row.attack, 1).flatMap((items) => items.split('&'));
    // The id is the sixth number of a stab. Shorter stabs name no monster, so they are skipped
    // instead of counting as 0.
    const ids = stabs.map((stab) => readNumbers(stab)[5]).filter((id) => id !== undefined);
    yield [`boss_ice ${row.id}, attack`, ids];
  }

  for (const row of Object.values(GConfig.MapBossBirdDict)) {
    // An egg has parts separated by ":". The first part names no monsters and is cut off below;
    // each later part is a list for `firstNumbers`.
    const eggs = parametersOf(row.attack, 2).flatMap((items) => items.split('&'));
    yield [`boss_bird ${row.id}, attack`, eggs.flatMap((egg) => egg.split(':').slice(1).flatMap(firstNumbers))];
  }

  // Here the whole parameters of an attack of kind 3 are a list of monsters; for the flower boss
  // below, it is kind 5.
  for (const row of Object.values(GConfig.MapBossOctopusDict))
    yield [`boss_octopus ${row.id}, attack`, parametersOf(row.attack, 3).flatMap(firstNumbers)];

  for (const row of Object.values(GConfig.MapBossFlowerDict))
    yield [`boss_flower ${row.id}, attack`, parametersOf(row.attack, 5).flatMap(firstNumbers)];

  for (const row of Object.values(GConfig.MapBossSiameseDict))
    if (row.monster) yield [`boss_siamese ${row.id}, ms`, firstNumbers(row.monster)];
}

/**
 * The kind selects the table, and the id is the row in it. The order matters, because cells like
 * "kind*row" are cast to this type without a check.
 */
export type BossId = [kind: number, id: number];

/** Returns the bosses that come out of a dying boss, from "kind*row#…"; row 0 means none. */
export const bossesInside = (row: ConfigMapBossBaseData): BossId[] =>
  row.die_boss
    .split('#')
    .map(readNumbers)
    .filter(([, id = 0]) => id > 0) as BossId[];

/** Returns the waves of bosses that come before a siamese boss, from "kind,row*kind,row". */
export const forerunnerWaves = (waves: readonly string[]): BossId[][] =>
  waves.filter((wave) => wave !== '').map((wave) => wave.split('*').map((boss) => stringToNumber(boss, ',') as BossId));

/** Returns the forerunners of a boss, and the bosses that come out of it when it dies. */
export const relativesOf = (row: BossRowOf<BossType>): BossId[] => [
  ...('preBoss' in row ? forerunnerWaves(row.preBoss).flat() : []),
  ...('die_boss' in row ? bossesInside(row) : []),
];

/**
 * Pairs each boss row with the name of its table, because the row itself holds only the number of
 * its kind.
 */
export const bossRowsWithTable = () =>
  Object.entries(GConfig.bossTables).flatMap(([kind, table]) =>
    Object.values<BossRowOf<BossType>>(table).map((row) => [bossTableNames[Number(kind)]!, row] as const),
  );

/**
 * Two rules read this list: one looks for rows that are named but missing, the other for rows that
 * exist but are not named. So when a new cell can name a row, it must be added here, or the second
 * rule will ask to remove rows that are in use.
 */
function* referencesIn({ maps }: Data): Generator<Reference> {
  for (const [level, map] of maps) {
    for (const area of map.cL) yield { by: `map_${level} cL ${area.id}, oId`, table: 'suc', id: area.oId };
    for (const stop of map.pL)
      for (const id of stop.oId) yield { by: `map_${level} pL ${stop.id}, oId`, table: 'pause', id };
    for (const id of map.bP?.oId ?? []) yield { by: `map_${level} bP, oId`, table: 'pause', id };
    if (map.boss) yield { by: `map_${level} boss, oId`, table: 'boss', id: map.boss.oId };
  }

  for (const row of Object.values(GConfig.PauseDict))
    for (const entry of row.enemyArr.flat()) yield { by: `pause ${row.id}, mo`, table: 'moster', id: entry.x };
  for (const row of Object.values(GConfig.EnemyConDict))
    for (const [i, group] of row.enemy.split('#').entries()) {
      // A cell like "10701,5#" has an empty second group, which is skipped. An empty first group
      // is not skipped, so the lookup of its id can report it.
      const mayBeEmpty = i > 0; // the first group must bring enemies
      if (group === '' && mayBeEmpty) continue;
      // Groups are separated by "#", entries by "*" and the numbers of an entry by ",", and the
      // first number is the id of the monster.
      for (const entry of group.split('*'))
        yield { by: `suc ${row.id}, com`, table: 'moster', id: stringToNumber(entry, ',')[0] ?? 0 };
    }
  for (const [by, ids] of monstersOfBosses()) for (const id of ids) yield { by, table: 'moster', id };
  for (const row of Object.values(GConfig.EnemyDict))
    for (const id of row.attr) yield { by: `moster ${row.id}, fun`, table: 'skill', id };

  // An unknown kind still yields a reference, to a table like "boss kind 99". As no table has this
  // name, the cell gets reported; leaving the reference out would hide the mistake.
  const referenceToBoss = (by: string, [kind, id]: BossId): Reference => ({
    by,
    table: bossTableNames[kind] ?? `boss kind ${kind}`,
    id,
  });
  // `type` and `bId` are parallel lists: the kind at one index belongs to the row at the same
  // index. Where a row is missing, 0 is looked up instead.
  for (const row of Object.values(GConfig.MapBossDict))
    for (const [i, kind] of row.type.entries()) yield referenceToBoss(`boss ${row.id}, bId`, [kind, row.bId[i] ?? 0]);
  for (const [table, row] of bossRowsWithTable()) {
    // Only some boss tables have these columns. A row without `die_boss` is skipped as a whole, so
    // its `die_enemys` isn't read either.
    if (!('die_boss' in row)) continue;
    for (const boss of bossesInside(row)) yield referenceToBoss(`${table} ${row.id}, dboss`, boss);
    if (row.die_enemys)
      for (const entry of row.die_enemys.split('#'))
        yield { by: `${table} ${row.id}, denemys`, table: 'moster', id: readNumbers(entry)[0] ?? 0 };
  }
  for (const row of Object.values(GConfig.MapBossSiameseDict))
    for (const boss of forerunnerWaves(row.preBoss).flat()) yield referenceToBoss(`boss_siamese ${row.id}, pb`, boss);
}

/** Rows that may exist even if no cell names them, and the reason. */
const allowedWithoutUse: Readonly<Record<string, string>> = {
  'skill 0': 'the game gives it to smaller enemies that come out of another one',
  'skill 100': 'the game gives it to enemies that another one has spat out',
  'boss 1': 'rows in data/given must stay; this one has a knife boss, which no stage uses yet',
  'boss_knife 2': 'rows in data/given must stay',
};

/** Table -> what to do about a row that nothing refers to. */
const remedies: Readonly<Record<string, string>> = {
  boss: 'write "boss" and this id at the end of the line of a stage in data/stages/score.ts',
  moster: 'if a boss sends it out, add that to `monstersOfBosses` in data/checks/references.ts; otherwise remove it',
};

/** Returns the names of a boss and of all bosses that come out of it, directly or later. */
function namesOfFamily([kind, id]: BossId, parents: readonly string[] = []): string[] {
  const table = bossTableNames[kind];
  const name = `${table} ${id}`;
  // `parents` are the names on the way down to this boss. If bosses contain each other in a
  // circle, the recursion ends here, and the name is returned once more: A with B inside, which
  // has A inside, gives A, B, A. `repeatedNames` then reports A.
  if (parents.includes(name)) return [name];

  // A row that doesn't exist counts as a boss with nothing inside. That it is missing is reported
  // by the rule about cells that name a row.
  const row = tablesByName()[table ?? '']?.[id] as ConfigMapBossBaseData | undefined;
  const children = row && 'die_boss' in row ? bossesInside(row) : [];
  return [name, ...children.flatMap((child) => namesOfFamily(child, [...parents, name]))];
}

/**
 * An entry is a repeat if the same name occurs earlier. From a, b, a, a the last two remain, and
 * the set turns them into a single a.
 */
const repeatedNames = (names: readonly string[]) => [...new Set(names.filter((name, i) => names.indexOf(name) !== i))];

/** Columns that together identify a row, for tables that have neither "group" nor "id". */
const keyColumns: Readonly<Record<string, readonly string[]>> = { sub: ['fun', 'lv'], sign: ['sid'] };

/** Yields all tables with their names. A file is one table, or contains several. */
function* tablesInFiles({ files }: Data): Generator<[name: string, rows: readonly Row[]]> {
  for (const [path, content] of Object.entries(files)) {
    if (!path.startsWith('config/')) continue;
    // A file that is an array is one table, named after its path: "config/boss" gives "boss". In
    // any other file, each property with an array is a table, and other properties are ignored.
    if (Array.isArray(content)) yield [path.slice('config/'.length), content];
    else for (const [table, rows] of Object.entries(content as object)) if (Array.isArray(rows)) yield [table, rows];
  }
}

/**
 * This group comes first in `findDataFaults`, since later rules look up rows without reporting the
 * missing ones.
 */
export const references: Rules = {
  // The comparison is negated so that text which is no number fails too: it becomes `NaN`, which
  // is neither above 0 nor at most 0.
  *'every number of an ally is above 0'(): Generator<Fault> {
    const { FriendDict, Friend2Dict, Friend3Dict, Friend4Dict } = GConfig;
    for (const [table, rows] of Object.entries({
      friend: FriendDict,
      friend2: Friend2Dict,
      friend3: Friend3Dict,
      friend4: Friend4Dict,
    }))
      for (const row of Object.values(rows))
        for (const [field, value] of Object.entries(row))
          if (!(Number(value) > 0))
            yield `${table} ${row.id} in data/given/merged.json: the column for ${field} is missing or 0`;
  },

  *'stages run from 1 to the number in parameter 8 of data/given/merged.json, each with a row and a map'({
    maps,
  }): Generator<Fault> {
    // The number of stages comes from the data itself. The loop finds gaps up to this count, and
    // the two lines at the end find rows and maps beyond it.
    const count = GConfig.getIntegerParameter(Enum_Gb.MaxLevel);
    for (let level = 1; level <= count; level++) {
      if (!GConfig.getLevelData(level)) yield `level ${level}: this row is missing`;
      if (!maps.has(level)) yield `map_${level}: this file is missing`;
    }
    const tooMany = `parameter 8 allows only ${count} stages`;
    for (const level of Object.keys(GConfig.LevelDict)) if (Number(level) > count) yield `level ${level}: ${tooMany}`;
    for (const level of maps.keys()) if (level > count) yield `map_${level}: ${tooMany}`;
  },

  *'the path of a map has at least two points'({ maps }): Generator<Fault> {
    for (const [level, { vL }] of maps) if (vL.length < 2) yield `map_${level} vL: the path has ${vL.length} points`;
  },

  *'an id occurs only once in a table'(data): Generator<Fault> {
    // This reads the rows from the files, not from `GConfig`: there a later row replaces an
    // earlier one with the same id, so no repeat would be left to find.
    for (const [name, rows] of tablesInFiles(data)) {
      const idOf = (row: Row) => {
        const columns = keyColumns[name] ?? [row.group === undefined ? 'id' : 'group'];
        // The space keeps pairs of columns apart: 1 and 12 give "1 12", while 11 and 2 give "11
        // 2". Without it, both would be "112".
        return columns.map((column) => row[column]).join(' ');
      };
      for (const id of repeatedNames(rows.map(idOf))) yield `${name} ${id}: several rows have this id`;
    }
  },

  *'if a cell names a row, the row exists'(data): Generator<Fault> {
    const tables = tablesByName();
    for (const { by, table, id } of referencesIn(data))
      if (!tables[table]?.[id]) yield `${by}: there is no row ${id} in the table ${table}`;

    // The game hands out these two skills by itself, so no cell leads to them. A missing row is a
    // fault here too, because its kind is `undefined`.
    const fixedSkills = { 0: EnemyAttr.SplitMin, 100: EnemyAttr.Normal };
    for (const [id, kind] of Object.entries(fixedSkills))
      if (GConfig.getAttrData(Number(id))?.attr !== kind) yield `skill ${id}, fun: must be ${kind}`;
  },

  *'each row is named by a cell of another table or map'(data): Generator<Fault> {
    // A row counts as named even if the row that names it is unused. Once an unused monster is
    // removed, its skills may therefore appear as unused in the next check.
    const named = new Set([...referencesIn(data)].map(({ table, id }) => `${table} ${id}`));
    for (const [name, table] of Object.entries(tablesByName()))
      for (const id of Object.keys(table))
        if (!named.has(`${name} ${id}`) && !allowedWithoutUse[`${name} ${id}`])
          yield `${name} ${id}: no cell names this row; ${remedies[name] ?? 'remove it'}`;
  },

  *'maps leave out eL, aL and wE, whose tables the game never loads'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      if (map.eL.length > 0) yield `map_${level} eL: must be empty`;
      if (map.aL.length > 0) yield `map_${level} aL: must be empty`;
      if (map.wE !== 0) yield `map_${level} wE: must be 0`;
    }
  },

  *'each boss of a stage has its kind, row and time'(): Generator<Fault> {
    for (const { id, type, bId, time } of Object.values(GConfig.MapBossDict)) {
      const kinds = `tpe names ${type.length} bosses`;
      // The numbers of kinds and rows must be equal, while there may be more times than kinds: two
      // kinds, two rows and three times pass.
      if (type.length !== bId.length) yield `boss ${id}, bId: the number of rows is ${bId.length}, but ${kinds}`;
      if (time.length < type.length) yield `boss ${id}, per: the number of times is ${time.length}, but ${kinds}`;
    }
  },

  *'the kind in the row of a boss fits the table'(): Generator<Fault> {
    for (const [kind, table] of Object.entries(GConfig.bossTables))
      for (const { id, type } of Object.values(table))
        if (type !== Number(kind)) yield `${bossTableNames[Number(kind)]} ${id}, tpe: must be ${kind}, not ${type}`;
  },

  *'two bosses with the same row never live at the same time'(): Generator<Fault> {
    // The families of all bosses in the row go into one list, so this also finds a boss that
    // stands in the row and comes out of another one as well.
    for (const { id, type, bId } of Object.values(GConfig.MapBossDict))
      for (const name of repeatedNames(type.flatMap((kind, i) => namesOfFamily([kind, bId[i] ?? 0]))))
        yield `boss ${id}, bId: ${name} could come twice`;
    for (const row of Object.values(GConfig.MapBossSiameseDict))
      for (const wave of forerunnerWaves(row.preBoss))
        for (const name of repeatedNames(wave.flatMap((boss) => namesOfFamily(boss))))
          yield `boss_siamese ${row.id}, pb: ${name} could come twice`;
  },

  *'a stage loads the images of every kind of boss that can come'({ maps }): Generator<Fault> {
    const tables = Object.entries(bossTableNames);
    // Goes back from a name like "boss_knife 2" to the number of the kind, by the table name
    // before the space.
    const kindOf = (name: string) => Number(tables.find(([, table]) => table === name.split(' ')[0])?.[0]);

    for (const [level, { boss }] of maps) {
      const row = boss && GConfig.getMapBossData(boss.oId);
      if (!row) continue;

      // If the stage has no row, the set starts empty, and each kind that can come is reported.
      const loaded = new Set<number>(GConfig.getLevelData(level)?.bossList);
      // the game loads these together with the siamese boss
      if (loaded.has(BossType.Siamese))
        for (const kind of [BossType.Spider, BossType.Scorpion, BossType.Electr, BossType.Snake]) loaded.add(kind);

      const names = row.type.flatMap((kind, i) => {
        const id = row.bId[i] ?? 0;
        // Only a siamese boss has forerunners. They are added before the families are resolved, so
        // the bosses inside forerunners count too.
        const waves = kind === BossType.Siamese ? (GConfig.getConfigBossData(kind, id)?.preBoss ?? []) : [];
        const bosses: BossId[] = [[kind, id], ...forerunnerWaves(waves).flat()];
        // The arrow function is needed: `flatMap` also passes the index, which `namesOfFamily`
        // would take for `parents`.
        return bosses.flatMap((one) => namesOfFamily(one));
      });
      for (const kind of new Set(names.map(kindOf)))
        if (!loaded.has(kind)) yield `level ${level}, btp: kind ${kind} is missing`;
    }
  },

  *'second weapons have all levels that trials and the weapon tree need'(): Generator<Fault> {
    // Each second weapon needs the trial levels of all stages, not just of those where it is
    // tried. For each weapon only the first missing level is reported.
    const trialLevels = Object.values(GConfig.LevelDict).map(({ subTryLv }) => subTryLv);
    for (const [name, weapon] of Object.entries(DWType)) {
      const missing = trialLevels.find((level) => !GConfig.getPropertyArmsSubData(weapon, level));
      if (missing !== undefined) yield `sub, lv: ${name} (${weapon}) needs a row for level ${missing}`;
    }

    for (const [weapon, needs] of Object.entries(GConfig.UnlockSub?.dic_funsLv ?? {}))
      for (const [other, level] of Object.entries(needs))
        if (!GConfig.getPropertyArmsSubData(Number(other), level))
          yield `unlockSub, funs: weapon ${weapon} waits for level ${level} of weapon ${other}, which has no such level`;
  },

  *'unlockSub in data/given/merged.json lets players unlock every second weapon, and find it in the weapon tree'(): Generator<Fault> {
    const { UnlockSub } = GConfig;
    if (!UnlockSub) return;
    const { dic_star, dic_show_star, dic_fun_level, dic_level_fun, dic_funsLv, dic_funsSpecial } = UnlockSub;

    const tierOf = new Map<number, number>();
    // Tiers are counted from 1 until one is missing. Weapons behind a gap get no tier, and are
    // reported below.
    for (let tier = 1; dic_star[tier]; tier++) for (const weapon of dic_star[tier]!) tierOf.set(weapon, tier);

    for (const [key, weapon] of Object.entries(DWType)) {
      const name = `${key} (${weapon})`;
      const tier = tierOf.get(weapon);
      if (!tier) yield `unlockSub, star: ${name} has no tier`;
      else if ((dic_show_star[weapon] ?? 0) < tier)
        yield `unlockSub, show_star: ${name} would stay hidden; its number must be at least ${tier}, its tier`;

      // if one stage unlocks two weapons, the player gets only the last one
      const stage = dic_fun_level[weapon]!;
      // `dic_level_fun` holds one weapon per stage. If weapons 3 and 4 both have stage 20 and the
      // entry for 20 is 4, then 3 is reported, unless it is in `dic_funsSpecial`.
      if (dic_level_fun[stage] !== weapon && !dic_funsSpecial[weapon])
        yield `unlockSub, level: ${name} needs a stage of its own that unlocks it`;
      // A negative stage means that no stage unlocks the weapon, so it needs an entry in
      // `dic_funsLv`, with the levels of other weapons that it waits for.
      if (stage < 0 && !dic_funsLv[weapon])
        yield `unlockSub, funs: ${name} must wait for a stage or another weapon, or all players would start with it`;

      // Collects the weapons that wait for a level of this one. A level of 0 is falsy, so it
      // doesn't count as waiting.
      const followers = Object.keys(dic_funsLv).filter((other) => dic_funsLv[Number(other)]![weapon]);
      if (followers.length > 1)
        yield `unlockSub, funs: ${followers.join(' and ')} wait for ${name}, but only one weapon may`;
    }
  },
};
