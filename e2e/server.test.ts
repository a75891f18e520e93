import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';
import { type PreviewServer, preview } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestServer } from '../tools/testServer';

const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
let server: TestServer;
let site: PreviewServer;
let browser: Browser;

beforeAll(async () => {
  server = await new TestServer().listen();
  const vite = join('node_modules', 'vite', 'bin', 'vite.js');
  execFileSync(process.execPath, [vite, 'build', '--outDir', folder, '--emptyOutDir', '--logLevel', 'warn'], {
    env: { ...process.env, TOLVANE_SERVER: server.url },
  });
  site = await preview({ logLevel: 'warn', build: { outDir: folder }, preview: { host: '127.0.0.1', port: 0 } });
  browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? 'chromium' });
});
afterAll(async () => {
  await browser?.close();
  await site?.close();
  await server?.close();
  rmSync(folder, { recursive: true, force: true });
});

test('a build with a server talks to it from another origin, without asking permission first', async () => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const methods = new Set<string>();
  page.on('request', (request) => {
    if (request.url().startsWith(server.url)) methods.add(request.method());
  });
  await page.goto(site.resolvedUrls!.local[0]!);
  await expect.poll(() => server.reports.map(({ reportId }) => reportId), { timeout: 60_000 }).toContain('04-00-99');
  const steps = server.reports.map(({ reportId }) => reportId);
  expect(steps).toEqual(expect.arrayContaining(['04-00-1', '01', '04-00-7', '04-00-9']));
  expect([...methods]).toEqual(['POST']);
  expect(server.misfits).toEqual([]);
});
