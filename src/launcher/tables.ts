/** The ten configuration tables that are loaded at the start, with the functions that read their content. */
import { KVTools } from '../common/KVTools';
import { loadJson } from '../config/files';
import { GConfig } from '../config/GConfig';
import {
  fillBosses,
  fillLevels,
  fillLoginRewards,
  fillMainWeaponRows,
  fillMonsters,
  fillPauses,
  fillSecondWeaponRows,
  fillSkills,
  fillSmallTables,
  fillStreams,
} from '../config/tables';
import { engine, loadCode } from '../engine';
import { ADShareMgr } from '../platform/ADShareMgr';
import { LMReport } from '../platform/LMReport';
import { GFunc } from '../services/GFunc';

type Embedded = 'merge1' | 'level' | 'main' | 'sub' | 'skill' | 'suc' | 'boss_merge' | 'loginReward';
interface Table {
  path: string;
  fill(content: unknown): void;
  /** Name in `JSData`, the tables inside the program. A table without this name is always loaded from its file. */
  embedded?: Embedded;
}

export const tables: readonly Table[] = [
  {
    path: 'config/global_advershare_share_guide_merge',
    embedded: 'merge1',
    fill(content) {
      fillSmallTables(content, ADShareMgr);
      // Usable rows from the server replace this table's rows with the same id, even if they arrived earlier.
      LMReport.dealParam();
    },
  },
  { path: 'config/level', embedded: 'level', fill: fillLevels },
  {
    path: 'config/main',
    embedded: 'main',
    fill(content) {
      fillMainWeaponRows(content);
      GFunc.getArmsMainChange();
    },
  },
  { path: 'config/sub', embedded: 'sub', fill: fillSecondWeaponRows },
  { path: 'config/moster', fill: fillMonsters },
  { path: 'config/skill', embedded: 'skill', fill: fillSkills },
  { path: 'config/suc', embedded: 'suc', fill: fillStreams },
  { path: 'config/pause', fill: fillPauses },
  { path: 'config/boss_merge', embedded: 'boss_merge', fill: fillBosses },
  { path: 'config/sign', embedded: 'loginReward', fill: fillLoginRewards },
];

/** Loads a table and calls `done`. A file that fails is loaded again. All this ends once `isWanted()` returns false. */
export function loadTable(table: Table, isWanted: () => boolean, done: () => void) {
  const { path, embedded, fill } = table;
  const read = (content: unknown) => {
    if (isWanted()) fill(content);
  };
  const finish = (fault?: string) => {
    if (!isWanted()) return;
    if (!fault) return done();
    KVTools.error(`${path}:`, fault);
    loadTable(table, isWanted, done);
  };

  const isEmbedded = GConfig.isWx && embedded !== undefined;
  if (!isEmbedded) {
    // Retries need no pause here: the loader itself limits how often it tries.
    loadJson(path, { enciphered: GConfig.ConfigEnCode }, read, (error) => finish(error?.message));
    return;
  }

  // the callback runs in the next tick, like those of loaded files
  loadCode(() => import('../config/JSData')).then(({ JSData }) =>
    engine.clock.after(0, () => {
      read(JSData[embedded]);
      finish();
    }),
  );
}
