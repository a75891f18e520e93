import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Engine } from '../src/engine';
import { openSite, type Site } from './support';

const PATIENCE = 60_000;

let site: Site;
beforeAll(async () => {
  site = await openSite();
});
afterAll(() => site?.close());

test("images from another server can load, and those that never arrive don't hold up the game's own files", async () => {
  const asked: string[] = [];
  const page = await site.open('sandbox.html?promotion=more&pictures=https', (page) =>
    page.route('https://pictures.example/**', (route) => {
      const url = route.request().url();
      asked.push(url);
      if (!url.endsWith('/share.png?1')) return;
      return route.fulfill({
        path: 'resources/share.png',
        headers: { 'access-control-allow-origin': '*' },
      });
    }),
  );

  const tree = () => page.evaluate(() => (globalThis as unknown as { dump(): string }).dump());
  await expect.poll(tree, { timeout: PATIENCE }).toContain(' https://pictures.example/resources/share.png?1');
  // only a few images from other servers are requested at the same time
  await expect.poll(() => asked.length).toBe(5);

  const load = () =>
    new Promise((resolve) => {
      const { engine } = globalThis as unknown as { engine: Engine };
      engine.assets.load('json', 'config/level', (error) => resolve(error));
    });
  expect(await page.evaluate(load)).toBeNull();
});
