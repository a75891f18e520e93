/** The game's own tables and maps, as its sources give them. */
import { files } from '../../data/files';
import { GConfig } from '../../src/config/GConfig';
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
} from '../../src/config/tables';

const fills = {
  'config/level': fillLevels,
  'config/main': fillMain,
  'config/sub': fillSub,
  'config/moster': fillMonsters,
  'config/skill': fillSkills,
  'config/suc': fillWaves,
  'config/pause': fillPauses,
  'config/boss_merge': fillBosses,
  'config/sign': fillSign,
};
const offers = { addAdShareData() {}, addShareData() {} };

export function fillTables(): void {
  const all = files();
  for (const [name, fill] of Object.entries(fills)) fill(all[name]);
  fillMerged(all['config/global_advershare_share_guide_merge'], offers);
  for (const stage in GConfig.MapDict) delete GConfig.MapDict[stage];
}

/** Reads a file of `resources/` that the data's sources make. */
export function readData(path: string): Uint8Array | null {
  const content = files()[path.slice('resources/'.length, -'.json'.length)];
  return content === undefined ? null : new TextEncoder().encode(JSON.stringify(content));
}
