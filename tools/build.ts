/** `npm run build`: writes the game to `dist/` as plain files for any static host. `--pages` adds sandbox.html and
 *  shell.html for the browser tests. */
import { build } from 'vite';
// throws if a setting is wrong, before anything is built
import '../src/common/settings';
import { buildResources, exitWithError } from './resources';

await buildResources().catch(exitWithError);
await build({ logLevel: 'warn', mode: process.argv.includes('--pages') ? 'test' : 'production' });
