/** Checks tables and maps: `findDataFaults` reads them like the game, and returns messages about what is wrong.
 *  Only this folder may import from `src/battle/`: the rest of `data/` builds the resources, and loads no engine code. */
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { type MapData, readMap } from '../../src/config/mapRecords';
import { tables } from '../../src/launcher/tables';
import type { Files } from '../files';
import { bossAttackRules, bossRules } from './bosses';
import { endings } from './endings';
import { mapRules } from './maps';
import { references } from './references';
import { varietyRules } from './variety';

/** A message like "level 7, btp: what is wrong, and what would be right". Many begin with table, row and cell. */
export type Fault = string;

/** What a rule gets: the files, and the maps by stage. The tables are in `GConfig`. */
export interface Data {
  files: Files;
  maps: ReadonlyMap<number, MapData>;
}

/** Each key is a rule, written as a true sentence. Its function returns messages about data that break the rule. */
export type Rules = Readonly<Record<string, (data: Data) => Iterable<Fault>>>;

const allRules: readonly Rules[] = [
  references,
  bossAttackRules,
  { ...endings, ...bossRules, ...mapRules, ...varietyRules },
];

/** Empties the tables in `GConfig`, because loading new files only adds or replaces rows. */
function emptyTables(): void {
  const tablesOfGConfig = Object.entries(GConfig)
    .filter(([name]) => /(Dict?|GbData|MaxSubLevel)$/.test(name))
    .map(([, table]) => table);
  for (const table of [...tablesOfGConfig, ...Object.values(GConfig.bossTables)])
    if (typeof table === 'object') for (const key of Object.keys(table)) delete table[key];
}

/** Returns messages about faults in the files. Each group of rules relies on the groups before it, so the later groups
 *  are left out once there is a fault. */
export function findDataFaults(files: Files, ...groups: readonly Rules[]): Fault[] {
  const faults: Fault[] = [];
  const tryToRead = (path: string, read: () => void) => {
    try {
      read();
    } catch (error) {
      faults.push(`${path}: ${(error as Error).message} [rule: the game can read every file]`);
    }
  };

  // some points in the tables are fractions of the view, so its size must be known first
  GValue.Size_View = { width: 720, height: 1280 };
  emptyTables();
  for (const { path, fill } of tables) tryToRead(path, () => fill(files[path]));

  const maps = new Map<number, MapData>();
  for (const [path, content] of Object.entries(files)) {
    const level = Number(/^map\/map_(\d+)$/.exec(path)?.[1]);
    if (level) tryToRead(path, () => maps.set(level, readMap(content)));
  }

  const groupsToCheck = groups.length > 0 ? groups : allRules;
  for (const [i, rules] of groupsToCheck.entries()) {
    if (i > 0 && faults.length > 0) break;
    for (const [rule, findFaults] of Object.entries(rules))
      for (const fault of findFaults({ files, maps })) faults.push(`${fault} [rule: ${rule}]`);
  }
  return faults;
}
