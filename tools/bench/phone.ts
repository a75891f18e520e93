/** Measures the built game as on an old phone: its first start on mobile connections, and the frames of battles. The
 *  browser slows down the processor, and for the start also the connection. Full speed is measured, too. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { build } from 'vite';
import { openBrowser } from '../../e2e/support';
import { recordForStage } from '../autoplay/record';
import { serveOverHttp2 } from '../fastServer';
import { busiestStages, median, type Row } from './measure';
import { type Marks, recordMarks, START, steps } from './page';

declare const marks: Marks;

interface Phone {
  /** 4 means a quarter of the processor's speed. */
  slowdown: number;
  /** Download speed in megabits per second, and least number of milliseconds until a response begins. */
  connection?: readonly [speed: number, delay: number];
}
const OPENINGS = 3;
const PATIENCE = { timeout: 300_000, polling: 50 };
const connections = {
  'slow 4G': { connection: [1.6, 400], aims: ['1.5 s', '7 s', '2.5 s'] },
  'fast 4G': { connection: [9, 170], aims: ['', '3 s', '2.5 s'] },
} as const;
/** Stages whose frames are measured: ordinary, crowded, gold and boss stages. */
const stages = [2, busiestStages.ordinary, busiestStages.gold, 10, 40, 70];
const FIGHT_SECONDS = 15;

async function openPage(browser: Browser, url: string, { slowdown, connection }: Phone, stage?: number): Promise<Page> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    ignoreHTTPSErrors: true,
  });
  const page = await context.newPage();
  await page.addInitScript(recordMarks, steps);
  if (stage)
    await page.addInitScript((text) => localStorage.setItem('LastData', text), JSON.stringify(recordForStage(stage)));

  const devtools = await context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  if (connection) {
    const [megabits, latency] = connection;
    const bytes = (megabits * 1e6) / 8; // per second
    const conditions = { offline: false, latency, downloadThroughput: bytes, uploadThroughput: bytes / 2 };
    await devtools.send('Network.emulateNetworkConditions', conditions);
  }
  await page.goto(url, { waitUntil: 'commit' });
  return page;
}

/** Seconds until the page shows a text or an image, until START can be pressed, and from START to the battle. */
async function measureStart(browser: Browser, url: string, phone: Phone): Promise<number[]> {
  const page = await openPage(browser, url, phone);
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

async function measureStarts(browser: Browser, url: string): Promise<Row[]> {
  const slowPhones = Object.values(connections).map(({ connection }) => ({ slowdown: 4, connection }));
  const phones: Phone[] = [{ slowdown: 1 }, ...slowPhones];
  /** For each phone and each start, the three numbers that `measureStart` returned. */
  const startsOfPhones: number[][][] = phones.map(() => []);
  // the phones take turns, so that a busy machine slows all of them alike
  for (let turn = 0; turn < OPENINGS; turn++)
    for (const [i, phone] of phones.entries()) startsOfPhones[i]!.push(await measureStart(browser, url, phone));

  const medians = startsOfPhones.map((starts) => [0, 1, 2].map((i) => median(starts.map((times) => times[i]!))));
  const [atFullSpeed, ...slowed] = medians;
  return Object.entries(connections).flatMap(([name, { aims }], connection) =>
    ['until the page shows anything', 'until START can be pressed', 'from START to the battle'].map((what, i) => ({
      what: `${name}, processor at a quarter of its speed: ${what}`,
      ours: slowed[connection]![i]!,
      unit: 's',
      other: { name: 'at full speed', value: atFullSpeed![i]! },
      aim: aims[i]!,
    })),
  );
}

/** Milliseconds that the engine takes for a frame of a battle: the 95th percentile, and the longest time. */
async function measureFrameTimes(
  browser: Browser,
  url: string,
  stage: number,
  slowdown: number,
): Promise<[number, number]> {
  const page = await openPage(browser, `${url}sandbox.html?play=all`, { slowdown }, stage);
  await page.waitForFunction(() => globalThis.game?.isFighting, null, PATIENCE);
  await page.evaluate(() => game.frameTimes.splice(0));
  await page.waitForTimeout(FIGHT_SECONDS * 1000);
  const times = (await page.evaluate(() => game.frameTimes)).sort((a, b) => a - b);
  await page.context().close();
  return [times[Math.floor(times.length * 0.95)]!, times.at(-1)!];
}

async function measureFights(browser: Browser, url: string): Promise<Row[]> {
  const rows: Row[] = [];
  const [oldPhoneSlowdown, noSlowdown] = [6, 1];
  for (const stage of stages) {
    const slowed = await measureFrameTimes(browser, url, stage, oldPhoneSlowdown);
    const atFullSpeed = await measureFrameTimes(browser, url, stage, noSlowdown);
    const goals = [
      ['95 % of the ticks take at most', 'within 16.7 ms'],
      ['longest tick', 'within 50 ms'],
    ] as const;
    for (const [i, [what, aim]] of goals.entries())
      rows.push({
        what: `stage ${stage}, processor at a sixth of its speed: ${what}`,
        ours: slowed[i]!,
        unit: 'ms',
        other: { name: 'at full speed', value: atFullSpeed[i]! },
        aim,
      });
  }
  return rows;
}

export default async function phone(words: readonly string[]): Promise<Row[]> {
  const browser = await openBrowser();
  const buildAndMeasure = async (mode: string, measure: (browser: Browser, url: string) => Promise<Row[]>) => {
    const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
    try {
      await build({ logLevel: 'warn', mode, build: { outDir: folder, emptyOutDir: true } });
      const server = await serveOverHttp2(folder);
      const rows = await measure(browser, server.url);
      server.close();
      return rows;
    } finally {
      rmSync(folder, { recursive: true, force: true });
    }
  };

  try {
    return [
      ...(words.includes('fights') ? [] : await buildAndMeasure('production', measureStarts)),
      ...(words.includes('starts') ? [] : await buildAndMeasure('test', measureFights)),
    ];
  } finally {
    await browser.close();
  }
}
