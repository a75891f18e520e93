/** `npm run build`: writes the game to `dist/` as plain files for any static host. */
import { build } from 'vite';
import './resources';

await build({ logLevel: 'warn' });
