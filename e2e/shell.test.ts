import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Enum_Loading } from '../src/common/CommonEnum';
import type { AdManager } from '../src/platform/shellAds';
import { openSite, type Site, waitForStep } from './support';

declare const adManager: AdManager;

let site: Site;
beforeAll(async () => {
  site = await openSite();
});
afterAll(() => site?.close());

const waitForHomeScreen = (page: Page) => waitForStep(page, Enum_Loading.Main);
const waitForAd = (page: Page) =>
  expect.poll(() => page.evaluate(() => adManager.isRewardedAdReady()), { timeout: 10_000 }).toBe(true);
const showAd = (page: Page) =>
  page.evaluate(() => {
    const rewards: boolean[] = [];
    Object.assign(globalThis, { rewards });
    adManager.showRewardedAd((earned) => rewards.push(earned));
  });
const rewardsIn = (page: Page) => page.evaluate(() => (globalThis as unknown as { rewards: boolean[] }).rewards);

test('in the app shell the game saves when an ad opens, and only an ad watched to its end is rewarded', async () => {
  const faults: string[] = [];
  const page = await site.open('shell.html', (page) => page.on('pageerror', (error) => faults.push(error.message)));
  await waitForHomeScreen(page);
  await waitForAd(page);
  await page.evaluate(() => localStorage.removeItem('LastData'));
  await showAd(page);
  await page.waitForSelector('#ad');
  expect(await page.evaluate(() => localStorage.getItem('LastData'))).toContain('"stage":1');
  await page.click('#ad button');
  expect(await rewardsIn(page)).toEqual([false]);

  await waitForAd(page);
  await showAd(page);
  const hasEnded = () => document.querySelector('#ad')?.textContent?.includes('0');
  await page.waitForFunction(hasEnded, null, { timeout: 60_000 });
  await page.click('#ad button');
  expect(await rewardsIn(page)).toEqual([true]);
  expect(faults).toEqual([]);
});

test.each([
  ['ads=none', false],
  ['ads=broken', true],
])('in the app shell with "%s" a video ad is ready: %s, but none is ever shown', async (how, loads) => {
  const page = await site.open(`shell.html?${how}`);
  await page.waitForTimeout(2000);
  expect(await page.evaluate(() => adManager.isRewardedAdReady())).toBe(loads);
  await showAd(page);
  await page.waitForTimeout(200);
  expect(await rewardsIn(page)).toEqual(loads ? [false] : []);
  expect(await page.locator('#ad').count()).toBe(0);
});

test('the page for players contains no adManager', async () => {
  const page = await site.open();
  await waitForHomeScreen(page);
  expect(await page.evaluate(() => 'adManager' in globalThis)).toBe(false);
});
