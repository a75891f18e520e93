import { existsSync } from 'node:fs';
import { delimiter } from 'node:path';
import { chromium } from 'playwright-core';

/** Path of Chromium, Chrome or Edge; undefined if none is found. The path in CHROMIUM, if it exists, comes first. */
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
