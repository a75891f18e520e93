/** Stores table rows, most of them in `GConfig`. There is one function for each table file that the game loads when it
 *  starts. Embedded tables, checks and tests use the same functions. */
import { int } from '../common/cells';
import { error } from '../common/log';
import { GConfig } from './GConfig';
import { bossSections, ConfigMapBossData } from './records/bosses';
import { GuideData } from './records/guide';
import {
  ConfigAttrData,
  ConfigEnemyConData,
  ConfigEnemyData,
  ConfigLevelData,
  ConfigPauseData,
} from './records/stages';
import type { Dictionary, Row } from './records/table';
import {
  ADShareData,
  ConfigFriend2Data,
  ConfigFriend3Data,
  ConfigFriend4Data,
  ConfigFriendData,
  ConfigLoginRewardData,
  ConfigPropertyArmsMainData,
  ConfigPropertyArmsSubData,
  ConfigUnlockArmsSub,
  DiamondExchangeData,
  ShareData,
} from './records/upgrades';

type Fill = (content: unknown) => void;

/** Returns a function that passes each row to `add` as a record. A row whose key becomes NaN is logged and skipped. */
function rowReader<T extends { loadData(row: Row): void }>(
  name: string,
  type: new () => T,
  key: keyof T,
  add: (record: T, id: number) => void,
): Fill {
  return (content) => {
    if (!Array.isArray(content)) throw new Error(`${name} is no list of rows`);
    for (const row of content) {
      const record = new type();
      record.loadData(row);

      const id = record[key] as number;
      if (Number.isFinite(id)) add(record, id);
      else error(`${name}: a row without a key`, JSON.stringify(row));
    }
  };
}

class UnreadRow {
  id = 0;
  row: Row = {};
  loadData(row: Row): void {
    this.row = row;
    this.id = int(String(row.id ?? 0));
  }
}
/** For long tables of which a stage needs only a few rows: each row is converted when it is first used. */
function lazyRowReader<T extends { loadData(row: Row): void }>(
  name: string,
  type: new () => T,
  table: Dictionary<T>,
): Fill {
  const defineEntry = (id: number, descriptor: PropertyDescriptor) =>
    Object.defineProperty(table, id, { ...descriptor, configurable: true, enumerable: true });
  const storeRecord = (id: number, record: T) => defineEntry(id, { value: record, writable: true });

  return rowReader(name, UnreadRow, 'id', ({ row }, id) => {
    const convertRow = () => {
      const record = new type();
      record.loadData(row);
      storeRecord(id, record);
      return record;
    };
    defineEntry(id, { get: convertRow, set: (record: T) => storeRecord(id, record) });
  });
}

/** For a file with several tables by name, each with its own reader. A table that the file lacks is not touched. */
const mergedFileReader = (fileName: string, readers: Record<string, Fill>) => (content: unknown) => {
  if (typeof content !== 'object' || content === null) throw new Error(`${fileName} has no sections`);
  for (const [table, read] of Object.entries(readers))
    if (table in content) read((content as Record<string, unknown>)[table]);
};

/** Receives the rows about ads and shares; in the game this is `ADShareMgr`. */
export interface Offers {
  addAdShareData(row: ADShareData): void;
  addShareData(row: ShareData): void;
}

export const fillLevels = rowReader('level', ConfigLevelData, 'level', (row) => GConfig.addLevelData(row));
export const fillMainWeaponRows = rowReader('main', ConfigPropertyArmsMainData, 'lv', (row) =>
  GConfig.addPropertyArmsMainData(row),
);
export const fillSecondWeaponRows = rowReader('sub', ConfigPropertyArmsSubData, 'lv', (row) =>
  GConfig.addPropertyArmsSubData(row),
);
export const fillMonsters = lazyRowReader('moster', ConfigEnemyData, GConfig.EnemyDict);
export const fillSkills = rowReader('skill', ConfigAttrData, 'id', (row) => GConfig.addAttrData(row));
export const fillStreams = rowReader('suc', ConfigEnemyConData, 'id', (row) => GConfig.addEnemyConData(row));
export const fillPauses = lazyRowReader('pause', ConfigPauseData, GConfig.PauseDict);
export const fillLoginRewards = rowReader('sign', ConfigLoginRewardData, 'sid', (row) =>
  GConfig.addLoginRewardData(row),
);

const bossTables: Readonly<Dictionary<Dictionary<object>>> = GConfig.bossTables;
export const fillBosses = mergedFileReader('boss_merge', {
  boss: rowReader('boss', ConfigMapBossData, 'id', (row) => GConfig.addMapBossData(row)),
  ...Object.fromEntries(
    Object.entries(bossSections).map(([kind, [section, type]]) => {
      const table = bossTables[Number(kind)]!;
      const fill = rowReader<{ id: number; loadData(row: Row): void }>(section, type, 'id', (row, id) => {
        table[id] = row;
      });
      return [section, fill];
    }),
  ),
});

export function fillSmallTables(content: unknown, offers: Offers): void {
  const storeParameters = (rows: unknown) => {
    for (const { id, ver: value } of rows as { id: string; ver: string }[]) GConfig.addGbData(int(id), value);
  };
  const storeWeaponTree = (row: unknown) => {
    const tree = new ConfigUnlockArmsSub();
    tree.loadData(row as Row);
    GConfig.UnlockSub = tree;
  };

  const readTables = mergedFileReader('the merged file', {
    global: storeParameters,
    advershare: rowReader('advershare', ADShareData, 'id', (row) => offers.addAdShareData(row)),
    share: rowReader('share', ShareData, 'id', (row) => offers.addShareData(row)),
    guide: rowReader('guide', GuideData, 'id', (row, id) => GConfig.addGuideData(id, row)),
    friend: rowReader('friend', ConfigFriendData, 'id', (row, id) => GConfig.addFriendData(id, row)),
    friend2: rowReader('friend2', ConfigFriend2Data, 'id', (row, id) => GConfig.addFriend2Data(id, row)),
    friend3: rowReader('friend3', ConfigFriend3Data, 'id', (row, id) => GConfig.addFriend3Data(id, row)),
    friend4: rowReader('friend4', ConfigFriend4Data, 'id', (row, id) => GConfig.addFriend4Data(id, row)),
    exchange: rowReader('exchange', DiamondExchangeData, 'id', (row, id) => GConfig.addDiamondExchangeData(id, row)),
    unlockSub: storeWeaponTree,
  });
  readTables(content);
}
