/** The game's own tables and maps, as its sources give them. */
import { files } from '../../data/files';
import { GConfig } from '../../src/config/GConfig';
import { tables } from '../../src/launcher/tables';

/** Made once: nobody who reads them changes them. */
const all = files();

export function fillTables(): void {
  for (const { path, fill } of tables) fill(all[path]);
  for (const stage in GConfig.MapDict) delete GConfig.MapDict[stage];
}

/** Reads a file of `resources/` that the data's sources make. */
export function readData(path: string): Uint8Array | null {
  const content = all[path.slice('resources/'.length, -'.json'.length)];
  return content === undefined ? null : new TextEncoder().encode(JSON.stringify(content));
}
