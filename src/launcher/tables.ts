/** The ten configuration tables of a start: where each lies, its name in the embedded copy, and who reads it. */
import { KVTools } from '../common/KVTools';
import { loadJson } from '../config/files';
import { GConfig } from '../config/GConfig';
import {
  fillBosses,
  fillLevels,
  fillMain,
  fillMerged,
  fillMonsters,
  fillPauses,
  fillSign,
  fillSkills,
  fillSub,
  fillWaves,
} from '../config/tables';
import { engine, type LoadError } from '../engine';
import { ADShareMgr } from '../platform/ADShareMgr';
import { LMReport } from '../platform/LMReport';
import { GFunc } from '../services/GFunc';

type Embedded = 'merge1' | 'level' | 'main' | 'sub' | 'skill' | 'suc' | 'boss_merge' | 'loginReward';
interface Table {
  path: string;
  fill(content: unknown): void;
  /** Without one the table always comes from its file. */
  embedded?: Embedded;
}

export const tables: readonly Table[] = [
  {
    path: 'config/global_advershare_share_guide_merge',
    embedded: 'merge1',
    fill(content) {
      fillMerged(content, ADShareMgr);
      // The server's rows may have come first.
      LMReport.dealParam();
    },
  },
  { path: 'config/level', embedded: 'level', fill: fillLevels },
  {
    path: 'config/main',
    embedded: 'main',
    fill(content) {
      fillMain(content);
      GFunc.getArmsMainChange();
    },
  },
  { path: 'config/sub', embedded: 'sub', fill: fillSub },
  { path: 'config/moster', fill: fillMonsters },
  { path: 'config/skill', embedded: 'skill', fill: fillSkills },
  { path: 'config/suc', embedded: 'suc', fill: fillWaves },
  { path: 'config/pause', fill: fillPauses },
  { path: 'config/boss_merge', embedded: 'boss_merge', fill: fillBosses },
  { path: 'config/sign', embedded: 'loginReward', fill: fillSign },
];

/** Milliseconds until a file that was there and could not be read is fetched anew. */
const UNREADABLE_MS = 5000;

/** Asks until the table is read, and tells it once; `wanted` says whether anybody still waits. */
export function loadTable(table: Table, wanted: () => boolean, done: () => void) {
  const { path, embedded, fill } = table;
  const again = () => {
    if (wanted()) loadTable(table, wanted, done);
  };
  const answer = (error: LoadError | null, content: unknown) => {
    if (!wanted()) return;
    let failure = error;
    if (!failure)
      try {
        fill(content);
        return done();
      } catch (fault) {
        failure = { message: String(fault), final: true };
      }
    KVTools.error(`${path}: ${failure.message}`);
    // The loader spaces the repeats of what it could not fetch.
    if (!failure.final) return again();
    engine.assets.release(GConfig.ConfigEnCode ? 'text' : 'json', path);
    engine.clock.after(UNREADABLE_MS, again);
  };
  if (!GConfig.isWx || !embedded) return loadJson(path, GConfig.ConfigEnCode, answer);
  import('../config/JSData').then(
    ({ JSData }) => engine.clock.after(0, () => answer(null, JSData[embedded])),
    (fault) => engine.clock.after(0, () => answer({ message: String(fault), final: true }, null)),
  );
}
