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
  const build = { TOLVANE_ENVIRONMENT: 'publish', TOLVANE_CHANNEL: 'WeiXin', TOLVANE_SERVER: server.url };
  execFileSync(
    process.execPath,
    [vite, 'build', '--mode', 'test', '--outDir', folder, '--emptyOutDir', '--logLevel', 'warn'],
    {
      env: { ...process.env, ...build },
    },
  );
  site = await openSite(folder);
});
afterAll(async () => {
  await site?.close();
  await server?.close();
  rmSync(folder, { recursive: true, force: true });
});

test('the build for a mini-game host logs in there and opens its home screen', async () => {
  const page = await site.open('sandbox.html?host=WeiXin');
  const steps = () => server.reports.map(({ reportId }) => reportId);
  await expect.poll(steps, { timeout: 120_000 }).toEqual(expect.arrayContaining(['04-00-2', '04-00-3', '04-00-99']));
  expect(await page.evaluate(() => 'wx' in globalThis)).toBe(true);
});
