/*
 * Puts the running game into awkward situations in a real browser: failing requests, an old page
 * that comes back, a boss that throws, a lost WebGL context and windows that change their size.
 * One site serves all these tests, and opening a page closes the contexts of the test before, so
 * storage does not carry over. Whatever must be in place before the game loads, such as routes, a
 * fake clock, listeners or a small window, goes into the `watch` callback. After that the tests
 * drive the page by taps, events or evaluated code, and poll for the outcome.
 */
import type { Page, Request, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Enum_Loading } from '../src/common/CommonEnum';
import { openSite, type Site, START, waitForStep } from './support';

/** Milliseconds to wait for the game, long enough if it has to request each file several times. */
const PATIENCE = 120_000;

let site: Site;
beforeAll(async () => {
  site = await openSite();
});
afterAll(() => site?.close());

/**
 * The index is the number of earlier requests for the same path: the first gets status 429, the
 * second an HTML page with a good status, the third a reset connection.
 */
const faults = [
  (route: Route) => route.fulfill({ status: 429 }),
  (route: Route) => route.fulfill({ contentType: 'text/html', body: '<!doctype html><title>Welcome, guest</title>' }),
  (route: Route) => route.abort('connectionreset'),
];
/** For this file the last fault is a request without a response. */
const SILENT = '/level.json';

/** Makes the first requests for each script or resource fail, once with every fault. Returns the counts of requests. */
async function failFirstRequests(page: Page): Promise<Map<string, number>> {
  // The caller gets this same map while the route goes on filling it, so counts read later are up
  // to date.
  const requestCounts = new Map<string, number>();
  await page.route(/\/(assets|resources)\//, (route) => {
    const path = new URL(route.request().url()).pathname;
    const earlier = requestCounts.get(path) ?? 0;
    requestCounts.set(path, earlier + 1);
    // True for the third request only, when `earlier` is 2. Returning without settling the route
    // leaves that request pending, so the game has to give it up by itself.
    const staysSilent = path.endsWith(SILENT) && earlier === faults.length - 1;
    if (staysSilent) return;
    // From the fourth request on, `faults[3]` and beyond are undefined, and `??` lets the request
    // through. A fault returns a promise, so `continue` does not run after it.
    return faults[earlier]?.(route) ?? route.continue();
  });
  return requestCounts;
}

test('the first stage begins even if the first three requests for each file fail', async () => {
  let requestCounts = new Map<string, number>();
  // Matches by part of the path, because built names contain more than the test knows. A file that
  // was not requested yet counts as 0.
  const countOf = (part: string) => [...requestCounts].find(([path]) => path.includes(part))?.[1] ?? 0;
  const openRequests = new Set<Request>();
  const page = await site.open('', async (page) => {
    // Must come before the page loads, so that the timeouts of the game run on the clock that the
    // loop below advances.
    await page.clock.install();
    page.on('request', (request) => openRequests.add(request));
    page.on('requestfinished', (request) => openRequests.delete(request));
    page.on('requestfailed', (request) => openRequests.delete(request));
    requestCounts = await failFirstRequests(page);
  });

  // advances the page's clock until the game gives up the silent request, but not while another file is loading
  while (countOf(SILENT) <= faults.length) {
    // Also true when no request is open, so pauses between two attempts are skipped too. While
    // another file is loading, a jump of the clock could make the game give up that one as well.
    const isOnlySilentLeft = [...openRequests].every((request) => request.url().endsWith(SILENT));
    if (isOnlySilentLeft) await page.clock.fastForward(1000);
    // Real time, in which the browser can send requests and report their events.
    await page.waitForTimeout(50);
  }

  await waitForStep(page, Enum_Loading.Main, PATIENCE);
  for (const part of ['/assets/canvas-', '/assets/index-', SILENT])
    expect(countOf(part), part).toBeGreaterThan(faults.length);
  for (let tap = 0; tap < 3; tap++) {
    await page.touchscreen.tap(...START);
    await page.waitForTimeout(1000);
  }
  await waitForStep(page, Enum_Loading.GameStart, PATIENCE);
}, 300_000);

test('an old page that is shown again starts with the record that a newer page has saved', async () => {
  const old = await site.open('sandbox.html?play=');
  const waitForHomeScreen = (page: Page) =>
    page.waitForFunction(() => globalThis.game?.pagePositionOf('btn_start'), null, { timeout: PATIENCE });
  await waitForHomeScreen(old);
  // The browser does not really hide the page. The event alone makes the game act as if it did,
  // and the page stays open to be shown again.
  await old.evaluate(() => dispatchEvent(new Event('pagehide')));

  // A page of the same context shares its localStorage. `site.open` would close the context, and
  // the old page with it.
  const newer = await old.context().newPage();
  await newer.goto(old.url());
  await waitForHomeScreen(newer);
  await newer.evaluate(() => {
    Object.assign(game.record, { stage: 12, gold: 9999 });
    dispatchEvent(new Event('pagehide'));
  });
  await newer.close();

  await old.evaluate(() => dispatchEvent(new Event('pageshow')));
  // Evaluating fails while the page is being replaced; null then makes the poll try again.
  const found = () => old.evaluate(() => [game.record.stage, game.record.gold]).catch(() => null);
  await expect.poll(found, { timeout: PATIENCE }).toEqual([12, 9999]);
  await waitForHomeScreen(old);
  // Checked again once the home screen is there, so that a start that overwrites the record would
  // be noticed.
  expect(await found()).toEqual([12, 9999]);
});

test("the sandbox shows a boss, names its class when it fails, and does not touch the player's record", async () => {
  const page = await site.open('sandbox.html?boss=spider');
  await page.waitForFunction('globalThis.GValue?.DicBossEnemy.size > 0', null, { timeout: PATIENCE });
  // Listens before the fault is planted, or the message could come too early to be seen.
  const named = page.waitForEvent('console', (message) =>
    message.text().includes('CEntityBossSpider.lateUpdate failed'),
  );
  // `nothing` is not defined, so the next call of `lateUpdate` throws a ReferenceError. The
  // dictionary holds a map of bosses per kind, hence the two steps to the first boss.
  await page.evaluate('[...[...GValue.DicBossEnemy.values()][0].values()][0].lateUpdate = () => nothing()');
  await named;
  await page.evaluate(() => dispatchEvent(new Event('pagehide')));
  // Copies all stored keys into a plain object, so a single key of any name fails the test.
  expect(await page.evaluate(() => ({ ...localStorage }))).toEqual({});
});

test('the game rests while its WebGL context is lost, and renders everything again when it is restored', async () => {
  const page = await site.open('sandbox.html?play=');
  await page.waitForFunction(() => globalThis.game?.pagePositionOf('btn_start'), null, { timeout: PATIENCE });
  await page.waitForTimeout(2000);
  const before = await page.screenshot();

  const [restLog, resumeLog] = ['进入后台', '进入前台'];
  const isLogged = (text: string) => page.waitForEvent('console', (message) => message.text().includes(text));
  // Asking for `webgl2` again returns the context that the game already uses. The handle keeps one
  // extension object for both losing and restoring it.
  const context = await page.evaluateHandle(() =>
    document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context'),
  );
  // The listener comes first in the array, so it is waiting before the context is lost.
  await Promise.all([isLogged(restLog), context.evaluate((extension) => extension!.loseContext())]);
  await page.waitForTimeout(500);
  await Promise.all([isLogged(resumeLog), context.evaluate((extension) => extension!.restoreContext())]);
  await page.waitForTimeout(1000);

  // a screenshot of a dark page would be a much smaller file
  expect((await page.screenshot()).length).toBeGreaterThan(0.8 * before.length);
});

test.each([
  ['on its side, and then turned upright', { width: 844, height: 390 }],
  ['in half a screen that then grows', { width: 390, height: 422 }],
])('a game that was opened %s fills the whole screen of the phone', async (_how, window) => {
  // The context starts at 390 by 844, so the window has to change before the page loads.
  const page = await site.open('', (page) => page.setViewportSize(window));
  await page.waitForSelector('canvas');
  await page.setViewportSize({ width: 390, height: 844 });
  const size = () => page.locator('canvas').boundingBox();
  await expect.poll(size).toMatchObject({ width: 390, height: 844 });
});

test.each<[string, boolean, { width: number; height: number }]>([
  ['lies on its side', false, { width: 844, height: 600 }],
  ['is offline', true, { width: 390, height: 422 }],
])('a phone that %s does not reload the page when the window changes its size', async (_how, isOffline, window) => {
  const page = await site.open();
  await page.waitForSelector('canvas');
  // A mark on the global object, which a reload would replace and the mark would vanish.
  await page.evaluate(() => Object.assign(globalThis, { isSame: true }));
  await page.context().setOffline(isOffline);
  await page.setViewportSize(window);
  // That nothing happens cannot be polled for, so a reload gets this long to show itself.
  await page.waitForTimeout(1500);
  expect(await page.evaluate(() => 'isSame' in globalThis)).toBe(true);
});

test('a window that changes its size again and again reloads the page only once, and never after a touch', async () => {
  let loads = 0;
  const page = await site.open('', (page) => {
    // Registered before the page is opened, so the first load counts as well.
    page.on('load', () => loads++);
    return page.setViewportSize({ width: 390, height: 422 });
  });
  const change = async () => {
    for (const height of [844, 422, 844]) {
      // After a reload the canvas has to be back before the window changes again.
      await page.waitForSelector('canvas');
      await page.setViewportSize({ width: 390, height });
      await page.waitForTimeout(1000);
    }
  };

  await change();
  // One load for opening and one reload, although the height changed three times: 422 to 844, to
  // 422 and to 844.
  expect(loads).toBe(2);

  await page.goto(page.url());
  await page.waitForSelector('canvas');
  await page.touchscreen.tap(195, 10);
  await change();
  // The `goto` is the third load. The changes after the tap must add none.
  expect(loads).toBe(3);
});
