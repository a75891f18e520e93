/** The configuration tables and stage maps, as `data/` makes them. */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { encode } from '../../src/common/cipher';
import { settings } from '../../src/common/settings';
import { withImports } from './imports';
import type { Step } from './index';

const { configCipher, mapCipher, cipherKey, cipherVector } = settings;

export const tables: Step = {
  name: 'tables',
  quick: true,
  sources: ['tools/steps/tables.ts', 'src/common/cipher.ts', ...withImports('data/files.ts')],
  settings: [configCipher, mapCipher, cipherKey, cipherVector],
  async run(folder) {
    const { files } = await import('../../data/files');
    for (const [path, content] of Object.entries(files())) {
      const text = JSON.stringify(content);
      const enciphered = path.startsWith('config/') ? configCipher : path.startsWith('map/') && mapCipher;
      const file = `${folder}/${path}.${enciphered ? 'txt' : 'json'}`;
      await mkdir(dirname(file), { recursive: true });
      await writeFile(file, enciphered ? encode(text) : text);
    }
  },
};
