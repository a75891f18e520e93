/** `npm run build`: writes the game to `dist/` as plain files for any static host. */
import { build } from 'vite';
// refuses wrong settings before anything is built
import '../src/common/settings';
import { buildResources, giveUp } from './resources';

await buildResources().catch(giveUp);
await build({ logLevel: 'warn' });
