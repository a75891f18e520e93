import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { AdManager } from '../src/platform/shellAds';
import { openSite, type Site } from './support';

declare const adManager: AdManager;

let site: Site;
beforeAll(async () => {
  site = await openSite();
});
afterAll(() => site?.close());

const home = { timeout: 60_000 };
const hasStarted = (page: Page) =>
  expect.poll(() => page.evaluate(() => localStorage.getItem('loadingReport')), home).toContain('"99"');
const isReady = (page: Page) =>
  expect.poll(() => page.evaluate(() => adManager.isRewardedAdReady()), { timeout: 10_000 }).toBe(true);
const play = (page: Page) =>
  page.evaluate(() => {
    const told: boolean[] = [];
    Object.assign(globalThis, { told });
    adManager.showRewardedAd((earned) => told.push(earned));
  });
const told = (page: Page) => page.evaluate(() => (globalThis as unknown as { told: boolean[] }).told);

test('in its shell the game rests behind an ad, and only one that was watched to its end is paid', async () => {
  const faults: string[] = [];
  const page = await site.open('shell.html', (page) => page.on('pageerror', (error) => faults.push(error.message)));
  await hasStarted(page);
  await isReady(page);
  await page.evaluate(() => localStorage.removeItem('LastData'));
  await play(page);
  await page.waitForSelector('#ad');
  expect(await page.evaluate(() => localStorage.getItem('LastData'))).toContain('"stage":1');
  await page.click('#ad button');
  expect(await told(page)).toEqual([false]);

  await isReady(page);
  await play(page);
  await page.waitForFunction(() => document.querySelector('#ad')?.textContent?.includes('0'), null, home);
  await page.click('#ad button');
  expect(await told(page)).toEqual([true]);
  expect(faults).toEqual([]);
});

test.each([
  ['ads=none', false],
  ['ads=broken', true],
])('with %s a video loads: %s, and none is ever shown', async (how, loads) => {
  const page = await site.open(`shell.html?${how}`);
  await page.waitForTimeout(2000);
  expect(await page.evaluate(() => adManager.isRewardedAdReady())).toBe(loads);
  await play(page);
  await page.waitForTimeout(200);
  expect(await told(page)).toEqual(loads ? [false] : []);
  expect(await page.locator('#ad').count()).toBe(0);
});

test('the game alone knows no shell', async () => {
  const page = await site.open();
  await hasStarted(page);
  expect(await page.evaluate(() => 'adManager' in globalThis)).toBe(false);
});
