/** The game's real tables and maps, for tests. */
import { fileContents } from '../../data/files';
import { GConfig } from '../../src/config/GConfig';
import { tables } from '../../src/launcher/tables';

/** Don't change these contents: the tests of a file share them. */
const contents = fileContents();

export function loadRealTables(): void {
  for (const { path, fill } of tables) fill(contents[path]);
  for (const stage in GConfig.MapDict) delete GConfig.MapDict[stage];
}

/** Returns the content of a file in `resources/` that is made from `data/`, or null if there is none. */
export function readRealTable(path: string): Uint8Array | null {
  const content = contents[path.slice('resources/'.length, -'.json'.length)];
  return content === undefined ? null : new TextEncoder().encode(JSON.stringify(content));
}
