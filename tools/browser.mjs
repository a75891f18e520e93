import { existsSync } from 'node:fs';
import { delimiter } from 'node:path';
import { chromium } from 'playwright-core';

/** Path of an installed Chromium: from the variable CHROMIUM, on the PATH, or Chrome or Edge in their usual folders. */
export async function findBrowser() {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
  const found = (process.env.PATH ?? '').split(delimiter).flatMap((folder) => names.map((name) => `${folder}/${name}`));
  const file = [process.env.CHROMIUM ?? '', ...found].find((file) => file && existsSync(file));
  if (file) return file;
  for (const channel of ['chrome', 'msedge']) {
    const browser = await chromium.launchServer({ channel }).catch(() => null);
    await browser?.close();
    if (browser) return browser.process().spawnfile;
  }
}
