// `npm start`: installs packages and builds resources if needed, then serves the game. The page shows edits by itself.
import { installIfNeeded, root } from './install.mjs';
import { liveResources } from './liveResources.mjs';

await installIfNeeded();

const { createServer } = await import('vite');
const server = await createServer({
  root,
  logLevel: 'warn',
  plugins: [liveResources()],
  server: { host: process.env.HOST ?? '127.0.0.1', port: Number(process.env.PORT ?? 5173) },
});
await server.listen();

const { local = [], network = [] } = server.resolvedUrls ?? {};
console.log(`\nTolvane runs at ${[...local, ...network].join('  ')}  (Ctrl+C ends it)`);
