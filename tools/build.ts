/** `npm run build`: writes the game to `dist/` as plain files for any static host. */
import { build } from 'vite';
import { buildResources, giveUp } from './resources';

await buildResources().catch(giveUp);
await build({ logLevel: 'warn' });
