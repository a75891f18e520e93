/** The game's own tables and maps, as its sources give them. */
import { files } from '../../data/files';
import { GConfig } from '../../src/config/GConfig';
import { tables } from '../../src/launcher/tables';

export function fillTables(): void {
  const all = files();
  for (const { path, fill } of tables) fill(all[path]);
  for (const stage in GConfig.MapDict) delete GConfig.MapDict[stage];
}

/** Reads a file of `resources/` that the data's sources make. */
export function readData(path: string): Uint8Array | null {
  const content = files()[path.slice('resources/'.length, -'.json'.length)];
  return content === undefined ? null : new TextEncoder().encode(JSON.stringify(content));
}
