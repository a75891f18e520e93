/** `npm run build`: writes the game to `dist/` as plain files for any static host. With `--tests` it leaves `dist/` alone
 *  and writes the builds for the browser tests. */
import { build } from 'vite';
import { builds } from '../e2e/builds';
// throws if a setting is wrong, before anything is built
import '../src/common/settings';
import { buildResources, exitWithError } from './resources';

await buildResources().catch(exitWithError);
if (process.argv.includes('--tests')) {
  await build({ logLevel: 'warn', build: { outDir: builds.game } });
  await build({ logLevel: 'warn', build: { outDir: builds.sandbox }, mode: 'test' });
} else await build({ logLevel: 'warn' });
