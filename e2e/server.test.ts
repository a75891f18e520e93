import { execFileSync } from 'node:child_process';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { TestServer } from '../tools/testServer';
import { openSite, type Site } from './support';

// Both builds live in this one file, so that they run one after the other: Vite refuses a second at the same time.
function builtWith(settings: Record<string, string>) {
  const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
  const built = { folder } as { folder: string; server: TestServer; site: Site; steps: () => string[] };
  beforeAll(async () => {
    const server = await new TestServer().listen();
    Object.assign(built, { server, steps: () => server.reports.map(({ reportId }) => reportId) });
    execFileSync(
      process.execPath,
      [
        join('node_modules', 'vite', 'bin', 'vite.js'),
        ...['build', '--mode', 'test', '--outDir', folder, '--emptyOutDir', '--logLevel', 'warn'],
      ],
      { env: { ...process.env, ...settings, TOLVANE_SERVER: server.url } },
    );
    built.site = await openSite(folder);
  });
  afterAll(async () => {
    await built.site?.close();
    await built.server?.close();
    rmSync(folder, { recursive: true, force: true });
  });
  return built;
}

describe('a build with a server', () => {
  const built = builtWith({});
  test('talks to it from another origin, without asking permission first', async () => {
    const { server, site, steps } = built;
    const methods = new Set<string>();
    await site.open('', (page) =>
      page.on('request', (request) => {
        if (request.url().startsWith(server.url)) methods.add(request.method());
      }),
    );
    await expect.poll(steps, { timeout: 60_000 }).toContain('04-00-99');
    expect(steps()).toEqual(expect.arrayContaining(['04-00-1', '01', '04-00-7', '04-00-9']));
    expect([...methods]).toEqual(['POST']);
    expect(server.invalidRequests).toEqual([]);
  });
});

describe('the build for a mini-game host', () => {
  const built = builtWith({ TOLVANE_ENVIRONMENT: 'publish', TOLVANE_CHANNEL: 'WeiXin' });
  test('logs in there and opens its home screen, with its files under their plain paths', async () => {
    const { folder, site, steps } = built;
    expect(existsSync(join(folder, 'resources/map/map_1.json'))).toBe(true);
    const page = await site.open('sandbox.html?host=WeiXin');
    await expect.poll(steps, { timeout: 120_000 }).toEqual(expect.arrayContaining(['04-00-2', '04-00-3', '04-00-99']));
    expect(await page.evaluate(() => 'wx' in globalThis)).toBe(true);
  });
});
