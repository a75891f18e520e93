import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Enum_Loading } from '../src/common/CommonEnum';
import { openSite, reached, type Site, START } from './support';

let site: Site;
beforeAll(async () => {
  site = await openSite();
});
afterAll(() => site?.close());

/** Takes away what came after 2021. */
function beOld(): void {
  const bytes = Object.getPrototypeOf(Int8Array.prototype);
  const newer: Record<string, object[]> = {
    at: [Array.prototype, String.prototype, bytes],
    findLast: [Array.prototype, bytes],
    findLastIndex: [Array.prototype, bytes],
    toSorted: [Array.prototype, bytes],
    toReversed: [Array.prototype, bytes],
    toSpliced: [Array.prototype],
    with: [Array.prototype, bytes],
    hasOwn: [Object],
    groupBy: [Object, Map],
    structuredClone: [globalThis],
    OffscreenCanvas: [globalThis],
  };
  for (const [name, owners] of Object.entries(newer)) for (const owner of owners) Reflect.deleteProperty(owner, name);
}

test('a browser of 2021 comes into the first stage without a fault', async () => {
  const faults: string[] = [];
  const page = await site.open('', async (page) => {
    page.on('pageerror', (error) => faults.push(error.message));
    page.on('console', (message) => message.text().startsWith('engine:') && faults.push(message.text()));
    await page.addInitScript(beOld);
  });
  await reached(page, Enum_Loading.Main);
  await page.waitForTimeout(2000);
  await page.touchscreen.tap(...START);
  await reached(page, Enum_Loading.GameStart);
  await page.waitForTimeout(3000);
  expect(faults).toEqual([]);
});

/** Answers with the first half of a script, that many times. */
const halve = (page: Page, part: RegExp, times: number) => {
  let left = times;
  return page.route(part, async (route: Route) => {
    if (left-- <= 0) return route.continue();
    const response = await route.fetch();
    const body = await response.text();
    return route.fulfill({ response, body: body.slice(0, body.length / 2) });
  });
};
const sentence = (page: Page) => page.getByText('This browser cannot open the game');

test.each<[string, (page: Page) => Promise<unknown>]>([
  ['draw', (page) => page.addInitScript(() => Object.assign(HTMLCanvasElement.prototype, { getContext: () => null }))],
  ['read the program', (page) => halve(page, /assets\/game-/, Infinity)],
  ['read the part that draws', (page) => halve(page, /assets\/canvas-/, Infinity)],
])('a browser that can not %s says so, and rests', async (_what, spoil) => {
  const page = await site.open('', spoil);
  await sentence(page).waitFor({ timeout: 30_000 });
  let loads = 0;
  page.on('load', () => loads++);
  await page.waitForTimeout(5000);
  expect(await sentence(page).isVisible()).toBe(true);
  expect(loads).toBe(0);
});

test.each([/assets\/game-/, /assets\/canvas-/])('a script that came in half is asked for again: %s', async (part) => {
  const page = await site.open('', (page) => halve(page, part, 1));
  await reached(page, Enum_Loading.Main);
  expect(await sentence(page).isVisible()).toBe(false);
  // also on a later day
  await halve(page, part, 1);
  await page.reload();
  await page.locator('canvas').waitFor({ timeout: 60_000 });
  expect(await sentence(page).isVisible()).toBe(false);
});

test("a stranger's broken script does not stop the game", async () => {
  let loads = 0;
  const page = await site.open('', async (page) => {
    page.on('load', () => loads++);
    await page.addInitScript(() =>
      addEventListener('DOMContentLoaded', () => {
        document.head.append(Object.assign(document.createElement('script'), { textContent: 'no script' }));
      }),
    );
  });
  await reached(page, Enum_Loading.Main);
  await page.waitForTimeout(5000);
  expect([loads, await sentence(page).isVisible()]).toEqual([1, false]);
});
