// `npm start`: installs and builds what is missing, then serves the game.
import { install, root, run } from './install.mjs';

install();
const code = run(process.execPath, ['--import', 'tsx', 'tools/resources.ts']);
if (code !== 0) process.exit(code);

const { createServer } = await import('vite');
const server = await createServer({
  root,
  logLevel: 'warn',
  server: { host: process.env.HOST ?? '127.0.0.1', port: Number(process.env.PORT ?? 5173) },
});
await server.listen();
const urls = server.resolvedUrls;
console.log(`\nTolvane runs at ${[...(urls?.local ?? []), ...(urls?.network ?? [])].join('  ')}  (Ctrl+C ends it)`);
