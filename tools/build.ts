/** `npm run build`: writes the game to `dist/` as plain files for any static host. With `--pages` the sandbox is in it, as
 *  the browser's tests need it. */
import { build } from 'vite';
// refuses wrong settings before anything is built
import '../src/common/settings';
import { buildResources, giveUp } from './resources';

await buildResources().catch(giveUp);
await build({ logLevel: 'warn', mode: process.argv.includes('--pages') ? 'test' : 'production' });
