/*
 * Plays through updates of the game that happen while a player has an old page open. Each test
 * works on its own copy of the sandbox build, since it deletes files there and renames folders. A
 * test removes a file, publishes a newer build into the same folder and lets the automatic player
 * press START, then checks whether the page reloads. The order of removing, publishing and opening
 * decides which build lacks the file.
 */
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page, Route } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type {} from '../sandbox/play';
import { recordForStage } from '../tools/autoplay/record';
import { builds } from './builds';
import { findBuiltFile, openSite, type Site } from './support';

const PATIENCE = { timeout: 120_000 };
const STAGE = 12;
const MAP = `map/map_${STAGE}.json`;

let folder: string;
let site: Site;
beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
  cpSync(builds.sandbox, folder, { recursive: true });
  // Both servers of the site then read from this copy, so changes to its files reach the open
  // page.
  site = await openSite(folder);
});
afterEach(async () => {
  await site?.close();
  rmSync(folder, { recursive: true, force: true });
});

/** Publishes a newer build, with the same program but other names for the folders of `resources/`. */
function publishUpdate(): void {
  const page = join(folder, 'sandbox.html');
  const resources = join(folder, 'resources');
  // The list is read before the loop, so the copies are not copied again. The old folders stay,
  // and an old page still finds its other files.
  for (const name of readdirSync(resources).filter((name) => name.includes('-'))) {
    cpSync(join(resources, name), join(resources, `${name}-newer`), { recursive: true });
    // For example, `a-1` becomes `a-1-newer` throughout the page, including the release data that
    // `findBuiltFile` reads.
    writeFileSync(page, readFileSync(page, 'utf8').replaceAll(name, `${name}-newer`));
  }
}

const waitForHomeScreen = (page: Page) =>
  page.waitForFunction(() => globalThis.game?.pagePositionOf('btn_start'), null, PATIENCE);
/** Opens the home screen of a player who has reached STAGE and has collected all gifts of the login calendar, which
 *  would cover START. `play` starts the automatic player there. */
async function open(watch?: (page: Page) => unknown) {
  const page = await site.open('sandbox.html?play=', async (page) => {
    await watch?.(page);
    await page.addInitScript(
      (text) => {
        // The script runs at every load of the page, so without this check a reload would
        // overwrite what the game has saved.
        if (!localStorage.getItem('LastData')) localStorage.setItem('LastData', text);
      },
      JSON.stringify({ ...recordForStage(STAGE), loginRewardWeek: 5 }),
    );
  });
  await waitForHomeScreen(page);
  // A reload forgets this setting, so tests call `play` again afterwards.
  const play = () => page.evaluate(() => Object.assign(game, { plays: 'all' }));
  return { page, play, stamina: () => page.evaluate(() => game.record.power) };
}

test.each([
  ['a map', MAP],
  ['an image that loads late', 'images/game/package_enemy.webp'],
])('if an old page lacks %s after an update, START loads the new build for no stamina', async (_what, path) => {
  const content = readFileSync(findBuiltFile(folder, path));
  rmSync(findBuiltFile(folder, path));
  const { page, play, stamina } = await open();
  const before = await stamina();
  // With no stamina at the start, the comparison below could not show that none was spent.
  expect(before).toBeGreaterThan(0);
  publishUpdate();
  // `findBuiltFile` now reads the new page and points to a `-newer` folder, so the file returns in
  // the new build while the old one still lacks it.
  writeFileSync(findBuiltFile(folder, path), content);
  // the player has borrowed a second weapon for watching a video
  await page.evaluate('GValue.ArmsSub_TryFinish = 4');
  await play();
  const isNew = () =>
    document.getElementById('release')?.textContent?.includes('-newer') && globalThis.game?.pagePositionOf('btn_start');
  await page.waitForFunction(isNew, null, PATIENCE);
  expect([await stamina(), await page.evaluate('GValue.ArmsSub_TryFinish')]).toEqual([before, 4]);
  await play();
  await page.waitForFunction(() => game.isFighting, null, PATIENCE);
});

test.each<[string, (route: Route) => unknown]>([
  ['the server is busy', (route) => route.fulfill({ status: 503, body: 'Service Unavailable' })],
  ['the connection is down', (route) => route.abort('internetdisconnected')],
])(
  'if the home screen has found a newer build, but %s at START, the stage begins in the old build',
  async (_what, fault) => {
    const old = readFileSync(join(folder, 'sandbox.html'), 'utf8');
    // Removed before publishing, so both builds lack this image.
    rmSync(findBuiltFile(folder, 'images/MainMapUI/package_mainmapui.webp'));
    publishUpdate();
    let asked = 0;
    const { page, play } = await open((page) =>
      page.route('**/sandbox.html*', (route) => {
        // The first request is the page itself and gets the old build. The second sees the newer
        // one, and those from the third on meet the fault.
        asked++;
        if (asked === 1) return route.fulfill({ contentType: 'text/html', body: old });
        return asked === 2 ? route.continue() : fault(route);
      }),
    );

    // START must not come before the home screen has asked for the page a second time.
    await expect.poll(() => asked, PATIENCE).toBe(2);
    let loads = 0;
    page.on('load', () => loads++);
    await play();
    await page.waitForFunction(() => game.isFighting, null, PATIENCE);
    // More than two requests prove that the game asked again after the home screen's check; no
    // load proves that it stayed in the old build.
    expect([asked > 2, loads]).toEqual([true, 0]);
  },
);

test('if a map is missing and the server sends the old page once more, the next START loads the new build', async () => {
  const old = readFileSync(join(folder, 'sandbox.html'), 'utf8');
  // Has to be found before publishing, when the page still names the old folders. It is deleted
  // after the copying, so the new build keeps its map.
  const map = findBuiltFile(folder, MAP);
  publishUpdate();
  rmSync(map);
  let pages = 0;
  const { page, play } = await open((page) =>
    page.route('**/sandbox.html*', (route) => {
      // `&&` counts navigations alone: the first two get the old page, the third the new one.
      // Other requests for the page see the new build right away.
      const isOld = route.request().isNavigationRequest() && ++pages <= 2;
      return isOld ? route.fulfill({ contentType: 'text/html', body: old }) : route.continue();
    }),
  );

  // the first START loads the old page once more, the second one the new page
  for (let start = 1; start <= 2; start++) {
    // Waits from before START, since the load could otherwise be over before anyone listens.
    const reloaded = page.waitForEvent('load', PATIENCE);
    await play();
    await reloaded;
    await waitForHomeScreen(page);
  }
  await play();
  await page.waitForFunction(() => game.isFighting, null, PATIENCE);
});

test('if even the newest build lacks a map, the game shows a message and does not reload', async () => {
  const { page, play } = await open();
  let loads = 0;
  page.on('load', () => loads++);
  // Deleted without publishing, so asking the server again leads to the same build.
  rmSync(findBuiltFile(folder, MAP));
  await play();
  await page.waitForFunction(() => game.shownTexts().includes('This stage could not be loaded.'), null, PATIENCE);
  expect(loads).toBe(0);
});
