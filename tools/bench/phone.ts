/** Measures the built game as on an old phone: its first start on a slow connection, and the ticks of a battle. The
 *  browser slows down connection and processor. Each figure stands beside the one at full speed. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { build } from 'vite';
import { openBrowser } from '../../e2e/support';
import { recordOf } from '../autoplay/record';
import { serveFast } from '../fastServer';
import { middle, type Row } from './measure';
import { type Marks, START, steps, watch } from './page';

declare const marks: Marks;

interface Phone {
  /** How many times slower the processor is. */
  slower: number;
  /** Speed in megabits per second, and milliseconds until a response begins. */
  line?: readonly [speed: number, delay: number];
}
const OPENINGS = 3;
const PATIENCE = { timeout: 300_000, polling: 50 };
const lines = {
  'slow 4G': { line: [1.6, 400], aims: ['1.5 s', '7 s', '2.5 s'] },
  'fast 4G': { line: [9, 170], aims: ['', '3 s', '2.5 s'] },
} as const;
/** Stages to measure: ordinary, crowded, gold and boss stages. */
const stages = [2, 104, 385, 10, 40, 70];
const FIGHT_SECONDS = 15;

async function open(browser: Browser, url: string, { slower, line }: Phone, stage?: number): Promise<Page> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    ignoreHTTPSErrors: true,
  });
  const page = await context.newPage();
  await page.addInitScript(watch, steps);
  if (stage)
    await page.addInitScript((text) => localStorage.setItem('LastData', text), JSON.stringify(recordOf(stage)));
  const devtools = await context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slower });
  if (line) {
    const [speed, latency] = [(line[0] * 1e6) / 8, line[1]];
    const conditions = { offline: false, latency, downloadThroughput: speed, uploadThroughput: speed / 2 };
    await devtools.send('Network.emulateNetworkConditions', conditions);
  }
  await page.goto(url, { waitUntil: 'commit' });
  return page;
}

/** Three times in seconds: until the page shows anything, until START can be pressed, and from START to the battle. */
async function start(browser: Browser, url: string, phone: Phone): Promise<number[]> {
  const page = await open(browser, url, phone);
  await page.waitForFunction(() => marks.home !== undefined, null, PATIENCE);
  while (!(await page.evaluate(() => marks.start))) {
    await page.touchscreen.tap(START.x, START.y);
    await page.waitForTimeout(100);
  }
  await page.waitForFunction(() => marks.battle !== undefined, null, PATIENCE);
  const times = await page.evaluate(() => [
    performance.getEntriesByName('first-contentful-paint')[0]!.startTime,
    marks.home!,
    marks.battle! - marks.start!,
  ]);
  await page.context().close();
  return times.map((time) => time / 1000);
}

async function starts(browser: Browser, url: string): Promise<Row[]> {
  const phones: Phone[] = [{ slower: 1 }, ...Object.values(lines).map(({ line }) => ({ slower: 4, line }))];
  const times: number[][][] = phones.map(() => []);
  // the phones take turns, so that a busy machine slows all of them alike
  for (let i = 0; i < OPENINGS; i++)
    for (const [n, phone] of phones.entries()) times[n]!.push(await start(browser, url, phone));
  const [unslowed, ...slowed] = times.map((runs) => [0, 1, 2].map((what) => middle(runs.map((run) => run[what]!))));
  return Object.entries(lines).flatMap(([name, { aims }], n) =>
    ['until the first picture', 'until START can be pressed', 'from START to the battle'].map((what, i) => ({
      what: `${name}, a quarter of the speed: ${what}`,
      ours: slowed[n]![i]!,
      unit: 's',
      other: { name: 'unslowed', value: unslowed![i]! },
      aim: aims[i]!,
    })),
  );
}

/** Two times in ms: 95 % of the ticks in a fight are shorter than the first; the second is the longest tick. */
async function ticks(browser: Browser, url: string, stage: number, slower: number): Promise<[number, number]> {
  const page = await open(browser, `${url}sandbox.html?play=all`, { slower }, stage);
  await page.waitForFunction(() => globalThis.game?.isFighting, null, PATIENCE);
  await page.evaluate(() => game.frames.splice(0));
  await page.waitForTimeout(FIGHT_SECONDS * 1000);
  const times = (await page.evaluate(() => game.frames)).sort((a, b) => a - b);
  await page.context().close();
  return [times[Math.floor(times.length * 0.95)]!, times.at(-1)!];
}

async function fights(browser: Browser, url: string): Promise<Row[]> {
  const rows: Row[] = [];
  for (const stage of stages) {
    const [late, longest] = await ticks(browser, url, stage, 6);
    const [otherLate, otherLongest] = await ticks(browser, url, stage, 1);
    const what = `stage ${stage}, a sixth of the speed:`;
    const beside = (value: number) => ({ unit: 'ms', other: { name: 'unslowed', value } });
    rows.push(
      { what: `${what} the worst twentieth of the ticks`, ours: late, ...beside(otherLate), aim: 'within 16.7 ms' },
      { what: `${what} the longest tick`, ours: longest, ...beside(otherLongest), aim: 'within 50 ms' },
    );
  }
  return rows;
}

export default async function phone(words: readonly string[]): Promise<Row[]> {
  const browser = await openBrowser();
  const measure = async (mode: string, of: (browser: Browser, url: string) => Promise<Row[]>) => {
    const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
    try {
      await build({ logLevel: 'warn', mode, build: { outDir: folder, emptyOutDir: true } });
      const server = await serveFast(folder);
      const rows = await of(browser, server.url);
      server.close();
      return rows;
    } finally {
      rmSync(folder, { recursive: true, force: true });
    }
  };
  try {
    return [
      ...(words.includes('fights') ? [] : await measure('production', starts)),
      ...(words.includes('starts') ? [] : await measure('test', fights)),
    ];
  } finally {
    await browser.close();
  }
}
