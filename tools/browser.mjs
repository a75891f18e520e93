import { existsSync } from 'node:fs';
import { delimiter } from 'node:path';
import { chromium } from 'playwright-core';

/** Path of a browser: the one that CHROMIUM names, one on the PATH, or an installed Chrome or Edge; else undefined. */
export async function findBrowser() {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
  const folders = (process.env.PATH ?? '').split(delimiter);
  const onPath = folders.flatMap((folder) => names.map((name) => `${folder}/${name}`));
  const file = [process.env.CHROMIUM ?? '', ...onPath].find((path) => path && existsSync(path));
  if (file) return file;

  for (const channel of ['chrome', 'msedge']) {
    const browser = await chromium.launchServer({ channel }).catch(() => null);
    await browser?.close();
    if (browser) return browser.process().spawnfile;
  }
}
