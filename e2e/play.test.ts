import { mkdirSync, rmSync } from 'node:fs';
import type { CDPSession, Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type {} from '../sandbox/play';
import { recordForStage } from '../tools/autoplay/record';
import { isHarmlessError } from '../tools/autoplay/usual';
import { openSite, type Site } from './support';

/** Milliseconds to wait for anything on the screen, long enough for a busy machine. */
const PATIENCE = 120_000;
const SHOTS = 'shots/play';

let site: Site;
beforeAll(async () => {
  rmSync(SHOTS, { recursive: true, force: true });
  mkdirSync(SHOTS, { recursive: true });
  site = await openSite();
});
afterAll(() => site?.close());

/** Collects unusual errors in a page, failed requests, and requests that an upright phone should not make. */
function collectFaults(page: Page): string[] {
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(error.message));
  page.on('console', (message) => {
    if (message.type() === 'error' && !isHarmlessError(message.text())) faults.push(message.text());
  });
  page.on('request', (request) => {
    if (request.url().includes('WXGameSDK')) faults.push('the browser loads the adapter for mini-game hosts');
    if (request.url().includes('sides')) faults.push('an upright phone loads the background for wide windows');
  });
  page.on('requestfailed', (request) => faults.push(`${request.url()} ${request.failure()?.errorText}`));
  page.on('response', (response) => {
    if (response.status() >= 400) faults.push(`${response.url()} ${response.status()}`);
  });
  return faults;
}

/** Makes the page's connection as slow as slow 4G: 1.6 Mbit/s, with a latency of 400 ms. */
async function slowDown(page: Page): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  const [downloadThroughput, uploadThroughput] = [200_000, 94_000]; // bytes per second
  const conditions = { offline: false, latency: 400, downloadThroughput, uploadThroughput };
  await devtools.send('Network.emulateNetworkConditions', conditions);
}

class Player {
  private shots = 0;
  private constructor(
    readonly page: Page,
    private readonly fingers: CDPSession,
  ) {}
  static async at(page: Page): Promise<Player> {
    return new Player(page, await page.context().newCDPSession(page));
  }

  /** Waits until one of the named nodes is visible, and returns its name. */
  async waitFor(...names: string[]): Promise<string> {
    const isThere = (names: string[]) => names.find((name) => globalThis.game?.pagePositionOf(name));
    try {
      const seen = await this.page.waitForFunction(isThere, names, { timeout: PATIENCE, polling: 50 });
      return (await seen.jsonValue())!;
    } catch (fault) {
      await this.takeScreenshot('stuck');
      throw fault;
    }
  }
  async takeScreenshot(name: string): Promise<void> {
    await this.page.screenshot({ path: `${SHOTS}/${++this.shots}-${name}.png` });
  }
  async tap(name: string): Promise<void> {
    await this.waitFor(name);
    await this.press(name);
  }
  /** Taps a node until it is gone: a new button may not react yet. If it disappears by itself, that counts, too. */
  async press(name: string): Promise<void> {
    await expect
      .poll(
        async () => {
          const at = await this.page.evaluate((name) => game.pagePositionOf(name), name);
          if (at) await this.page.touchscreen.tap(at.x, at.y);
          return at;
        },
        { timeout: PATIENCE, interval: 700 },
      )
      .toBeNull();
  }
  async drag(from: { x: number; y: number }, to: { x: number; y: number }): Promise<void> {
    const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', at?: { x: number; y: number }) =>
      this.fingers.send('Input.dispatchTouchEvent', { type, touchPoints: at ? [at] : [] });
    await send('touchStart', from);
    await send('touchMove', { x: (from.x + to.x) / 2, y: (from.y + to.y) / 2 });
    await send('touchMove', to);
    await this.page.waitForTimeout(100);
    await send('touchEnd');
  }

  /** Lets the automatic player fight until one of the named nodes is visible, and returns its name. */
  async playUntil(...names: string[]): Promise<string> {
    await this.page.evaluate(() => Object.assign(game, { plays: 'battle', hurries: true }));
    const seen = await this.waitFor(...names);
    await this.page.evaluate(() => Object.assign(game, { plays: 'nothing', hurries: false }));
    return seen;
  }
  record = () => this.page.evaluate(() => game.record);
}

/** Wins the next stage and takes the gold (`b_get3`: tripled). Returns the buttons pressed outside the home screen. */
async function win(player: Player, goldButton: 'b_get' | 'b_get3'): Promise<string[]> {
  const { stage } = await player.record();
  const closeNewWeapon = 'btn_close';
  const closeExplanation = 'close'; // the explanation comes in every try of the first battle
  const pressed: string[] = [];
  for (;;) {
    const button = await player.playUntil(closeNewWeapon, 'revive', goldButton, 'b_get', closeExplanation);
    pressed.push(button);
    await player.takeScreenshot(`stage-${stage}-${button}`);
    await player.press(button);

    // after a loss without gold, there is only `b_get`
    const leadsHome = button === goldButton || button === 'b_get';
    if (!leadsHome) continue;
    const isWon = (await player.record()).stage > stage;
    if (isWon) return pressed;

    // lost: tries again; before that the tutorial may begin, if there is enough gold for an upgrade
    await player.waitFor('btn_start');
    await player.page.waitForTimeout(2000);
    const isTutorialOpen = await player.page.evaluate(() => game.pagePositionOf('circle') !== null);
    if (isTutorialOpen) await learnToBuy(player);
    await player.tap('btn_start');
  }
}

/** Buys a knife upgrade if none is bought yet. The tutorial marks the button to press: first `circle`, then `rect`. */
async function learnToBuy(player: Player): Promise<void> {
  const { gold, propertys } = await player.record();
  const knifeLevel = propertys[1] ?? 1;
  if (knifeLevel > 1) return;

  await player.waitFor('circle');
  await player.takeScreenshot('home-with-gold');
  expect(gold).toBeGreaterThan(0);
  expect(await player.page.evaluate(() => game.shownNumber('node_gold_num'))).toBe(`${gold}`);

  await player.tap('circle');
  await player.waitFor('rect');
  await player.takeScreenshot('upgrade');
  await player.tap('rect');

  const bought = await player.record();
  expect(bought.propertys).toEqual({ 1: 2 });
  expect(bought.gold).toBeLessThan(gold);
  // a tap beside the upgrade page closes it
  await player.page.touchscreen.tap(195, 130);
}

test.each<[string, object | null, boolean?]>([
  ['a new player', null],
  ['a new player on a slow connection', null, true],
  ['a player in stage 12', recordForStage(12)],
])('%s reaches the home screen without an error, and no file is requested twice', async (_who, record, isSlow) => {
  let faults: string[] = [];
  const files: string[] = [];
  const page = await site.open('', async (page) => {
    faults = collectFaults(page);
    page.on('request', (request) => files.push(request.url()));
    const store = (text: string) => localStorage.setItem('LastData', text);
    if (record) await page.addInitScript(store, JSON.stringify(record));
    if (isSlow) await slowDown(page);
  });
  const steps = () => page.evaluate(() => localStorage.getItem('loadingReport'));
  await expect.poll(steps, { timeout: PATIENCE }).toContain('"99"');
  // in these two seconds the home screen requests files for the first stage, some of which the page is preloading
  await page.waitForTimeout(2000);
  expect(faults).toEqual([]);
  expect(files).toEqual([...new Set(files)]);
  // the page's loading bar would cover the game
  expect(await page.locator('#progress').count()).toBe(0);
  // Firefox reports an error for the preload link of a script that comes after the program's script element
  const first = await page.evaluate(() => document.querySelector('[href*="/index-"], [src*="/index-"]')!.tagName);
  expect(first).toBe('LINK');
});

test('a stage begins without its tune and the images of its result, and the result waits for these images', async () => {
  const heldBack: Route[] = [];
  const page = await site.open('sandbox.html?play=', async (page) => {
    await page.route(/\/bgm(?!_gold)|package_over.*webp/, (route) => void heldBack.push(route));
    const store = (text: string) => localStorage.setItem('LastData', text);
    // all gifts of the login calendar are collected: the next one would cover START
    await page.addInitScript(store, JSON.stringify({ ...recordForStage(12), loginRewardWeek: 5 }));
  });
  const player = await Player.at(page);
  await player.tap('btn_start');
  await page.waitForFunction(() => game.isFighting, null, { timeout: PATIENCE });

  await page.evaluate('GValue.EntityWorld.addPanelOver(false)');
  await page.waitForTimeout(2000);
  expect(await page.evaluate(() => game.pagePositionOf('PanelOver'))).toBeNull();

  for (const route of heldBack) await route.continue();
  await player.waitFor('b_get');
  await player.takeScreenshot('late-result');
});

test('a new player learns to drag, wins, buys an upgrade, gets a second weapon, and keeps all after a reload', async () => {
  let faults: string[] = [];
  const page = await site.open('sandbox.html?play=', (page) => {
    faults = collectFaults(page);
  });
  const player = await Player.at(page);
  const isLoading = () => globalThis.game?.shownTexts().some((text) => text.startsWith('Resource Loading'));
  await page.waitForFunction(isLoading, null, { timeout: PATIENCE });
  await player.takeScreenshot('loading');
  await player.waitFor('btn_start');
  await player.takeScreenshot('home');

  await player.tap('btn_start');
  await player.waitFor('fingerGuide');
  await player.takeScreenshot('finger');
  const from = await page.evaluate(() => game.heroPosition);
  await player.drag({ x: 195, y: 600 }, { x: 250, y: 500 });
  await expect.poll(() => page.evaluate(() => game.heroPosition.x), { timeout: PATIENCE }).toBeGreaterThan(from.x + 20);
  await player.playUntil('close');
  await player.takeScreenshot('card');
  await player.tap('close');
  await win(player, 'b_get3');

  await learnToBuy(player);

  await player.tap('btn_start');
  expect(await win(player, 'b_get')).toContain('btn_close');
  await player.waitFor('btn_start');
  await player.takeScreenshot('second-weapon');
  const before = await player.record();
  expect(before).toMatchObject({ stage: 3, list_sub: [1], cur_sub: 1 });

  await page.reload();
  await player.waitFor('btn_start');
  await player.takeScreenshot('reloaded');
  const { stage, propertys, list_sub, cur_sub } = before;
  expect(await player.record()).toMatchObject({ stage, gold: before.gold, propertys, list_sub, cur_sub });
  // the advertising for other games would have defined this variable
  expect(await page.evaluate(() => 'QuilloData' in globalThis)).toBe(false);
  expect(faults).toEqual([]);
}, 600_000);
