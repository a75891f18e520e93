/** Writes the configuration tables and stage maps, which `data/` generates. */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { withImports } from './imports';
import type { Step } from './index';

export const tables: Step = {
  name: 'tables',
  quick: true,
  sources: ['tools/steps/tables.ts', ...withImports('data/files.ts')],
  async run(folder) {
    // Imported only when the step runs, so that listing the steps doesn't load the generator.
    const { fileContents } = await import('../../data/files');
    for (const [path, content] of Object.entries(fileContents())) {
      const file = `${folder}/${path}.json`;
      // Keys may contain folders: `config/a` becomes `config/a.json`, whose folder must exist
      // before the file is written.
      await mkdir(dirname(file), { recursive: true });
      await writeFile(file, JSON.stringify(content));
    }
  },
};
