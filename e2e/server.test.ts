import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestServer } from '../tools/testServer';
import { openSite, type Site } from './support';

const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
let server: TestServer;
let site: Site;

beforeAll(async () => {
  server = await new TestServer().listen();
  const vite = join('node_modules', 'vite', 'bin', 'vite.js');
  execFileSync(
    process.execPath,
    [vite, 'build', '--mode', 'test', '--outDir', folder, '--emptyOutDir', '--logLevel', 'warn'],
    {
      env: { ...process.env, TOLVANE_SERVER: server.url },
    },
  );
  site = await openSite(folder);
});
afterAll(async () => {
  await site?.close();
  await server?.close();
  rmSync(folder, { recursive: true, force: true });
});

test('a build with a server talks to it from another origin, without asking permission first', async () => {
  const methods = new Set<string>();
  await site.open('', (page) =>
    page.on('request', (request) => {
      if (request.url().startsWith(server.url)) methods.add(request.method());
    }),
  );
  const steps = () => server.reports.map(({ reportId }) => reportId);
  await expect.poll(steps, { timeout: 60_000 }).toContain('04-00-99');
  expect(steps()).toEqual(expect.arrayContaining(['04-00-1', '01', '04-00-7', '04-00-9']));
  expect([...methods]).toEqual(['POST']);
  expect(server.misfits).toEqual([]);
});
