import { execFileSync } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { ConsoleMessage } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type {} from '../sandbox/play';
import { TestServer } from '../tools/testServer';
import { findBuiltFile, openSite, type Site } from './support';

const PATIENCE = { timeout: 120_000 };

/** Ids of the reports that the game sends when it logs in at a host, and when it shows its home screen. */
const LOGIN = ['04-00-2', '04-00-3'];
const HOME_SCREEN = '04-00-99';

// Both builds are tested in this file, so that they run one after another: Vite can't build both at the same time.
function buildWith(settings: Record<string, string>) {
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

describe('a build with a server and enciphered files', () => {
  const built = buildWith({
    TOLVANE_CONFIG_CIPHER: '1',
    TOLVANE_MAP_CIPHER: '1',
    TOLVANE_CIPHER_KEY: 'abcdefghijklmnop',
    TOLVANE_CIPHER_VECTOR: '0123456789abcdef',
  });
  test('the game reports to a server on another origin, without preflight requests', async () => {
    const { server, site, steps } = built;
    const methods = new Set<string>();
    await site.open('', (page) =>
      page.on('request', (request) => {
        if (request.url().startsWith(server.url)) methods.add(request.method());
      }),
    );
    await expect.poll(steps, { timeout: 60_000 }).toContain(HOME_SCREEN);
    expect(steps()).toEqual(expect.arrayContaining(['04-00-1', '01', '04-00-7', '04-00-9']));
    expect([...methods]).toEqual(['POST']);
    expect(server.invalidRequests).toEqual([]);
  });

  test('if the server had only half of a table and of a map, the game goes on when the whole files are there', async () => {
    const { folder, site } = built;
    /** Returns a function that writes the whole file again. */
    const halve = (path: string) => {
      const file = findBuiltFile(folder, path);
      const content = readFileSync(file);
      writeFileSync(file, content.subarray(0, content.length / 2));
      return () => writeFileSync(file, content);
    };
    const completeTable = halve('config/level.json');
    const completeMap = halve('map/map_1.json');
    const page = await site.open('sandbox.html?play=all');

    const predicate = (message: ConsoleMessage) => message.text().includes('config/level:');
    await page.waitForEvent('console', { ...PATIENCE, predicate });
    completeTable();
    const isRefused = () => globalThis.game?.shownTexts().includes('This stage could not be loaded.');
    await page.waitForFunction(isRefused, null, PATIENCE);
    completeMap();
    const isFighting = async () => {
      // the simulated player presses START, but not this message's button
      const button = await page.evaluate(() => game.pagePositionOf('n_btn_sure'));
      if (button) await page.touchscreen.tap(button.x, button.y);
      return page.evaluate(() => game.isFighting);
    };
    await expect.poll(isFighting, PATIENCE).toBe(true);
  });
});

describe('the build for a mini-game host', () => {
  const built = buildWith({ TOLVANE_ENVIRONMENT: 'publish', TOLVANE_CHANNEL: 'WeiXin' });
  test('the game logs in at a mini-game host and opens its home screen, and its files keep their plain paths', async () => {
    const { folder, site, steps } = built;
    expect(existsSync(join(folder, 'resources/map/map_1.json'))).toBe(true);
    const page = await site.open('sandbox.html?host=WeiXin');
    await expect.poll(steps, { timeout: 120_000 }).toEqual(expect.arrayContaining([...LOGIN, HOME_SCREEN]));
    expect(await page.evaluate(() => 'wx' in globalThis)).toBe(true);
  });
});
