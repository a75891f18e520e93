/** For the browser tests: serves the built game, and opens it in a browser. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright-core';
import { type Plugin, preview } from 'vite';
import { expect } from 'vitest';
import type { Enum_Loading } from '../src/common/CommonEnum';
import { addressOf } from '../src/engine/resources/release';
import { findBrowser } from '../tools/browser.mjs';
import { builds } from './builds';

export interface Site {
  /** Closes the last page, and opens one in a window as large as a phone. `watch` gets the page before it loads. */
  open(path?: string, watch?: (page: Page) => unknown): Promise<Page>;
  close(): Promise<void>;
}

export const openBrowser = async (): Promise<Browser> =>
  chromium.launch({
    executablePath: (await findBrowser()) ?? '',
    args: ['--disable-quic', '--no-first-run', '--disable-background-networking', '--disable-component-update'],
  });

/** Lets browsers keep the files whose names change with their content. */
const cacheForGood: Plugin = {
  name: 'cache',
  configurePreviewServer({ middlewares }) {
    middlewares.use(({ url = '' }, response, next) => {
      if (/^\/(assets|resources)\//.test(url)) response.setHeader('Cache-Control', 'max-age=31536000, immutable');
      next();
    });
  },
};
const serve = (folder: string) =>
  preview({
    logLevel: 'warn',
    plugins: [cacheForGood],
    build: { outDir: folder },
    preview: { host: '127.0.0.1', port: 0 },
  });

/** Path of a file of `resources/` in a built game that contains sandbox.html. */
export function findBuiltFile(folder: string, path: string): string {
  const [, release] = /id="release">(.*?)</.exec(readFileSync(join(folder, 'sandbox.html'), 'utf8'))!;
  return join(folder, addressOf(`resources/${path}`, JSON.parse(release!).folders));
}

/** Serves the game as players get it; sandbox.html and shell.html come from a build of their own. If there is a `folder`,
 *  all pages come from there. */
export async function openSite(folder?: string): Promise<Site> {
  const game = await serve(folder ?? builds.game);
  const sandbox = await serve(folder ?? builds.sandbox);
  const browser = await openBrowser();
  return {
    async open(path = '', watch) {
      for (const context of browser.contexts()) await context.close();
      const context = await browser.newContext({
        viewport: { width: 390, height: 844 },
        // renders only a quarter of the pixels: without a GPU they take most of a frame's time
        deviceScaleFactor: 0.5,
        hasTouch: true,
      });
      const page = await context.newPage();
      await watch?.(page);
      const site = /^(sandbox|shell)\.html/.test(path) ? sandbox : game;
      await page.goto(site.resolvedUrls!.local[0]! + path);
      return page;
    },
    async close() {
      await browser.close();
      await game.close();
      await sandbox.close();
    },
  };
}

/** Advances the clock of a page, in steps of `atOnce` seconds, and gives the page a moment to react after each step.
 *  The test must have called `page.clock.install()`. */
export async function advanceClock(page: Page, seconds: number, atOnce = 5): Promise<void> {
  for (let left = seconds; left > 0; left -= atOnce) {
    await page.clock.fastForward(atOnce * 1000);
    await page.waitForTimeout(100);
  }
}

/** Centre of the start button, in pixels of the page. */
export const START = [195, 612] as const;

/** Waits until the game has reported this step of its start. */
export const waitForStep = (page: Page, step: Enum_Loading, timeout = 60_000): Promise<void> =>
  expect
    .poll(() => page.evaluate(() => localStorage.getItem('loadingReport')).catch(() => ''), { timeout })
    .toContain(`"${step}"`);
