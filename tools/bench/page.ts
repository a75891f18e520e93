/** Measures the built game in headless Chromium: time and downloads until it can be played, JavaScript time of a frame
 *  in two busy stages, and memory after thirty stages in one page. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Page, Response } from 'playwright-core';
import { build } from 'vite';
import { openSite, type Site } from '../../e2e/support';
import type {} from '../../sandbox/play';
import { recordForStage } from '../autoplay/record';
import { busiestStages, median, type Row } from './measure';

const PATIENCE = { timeout: 1_800_000, polling: 100 };
/** How many times the page is opened to measure the time until the home screen is ready. */
const OPENINGS = 5;
/** At least this many frames are measured in each stage, unless the fight ends before. */
const FRAMES = 300;
/** A point on the start button, in pixels of the page. */
export const START = { x: 195, y: 610 };
/** Numbers that the game writes into `localStorage`: home screen is ready, stage was started, hero is in the stage. */
export const steps = { home: '"99"', start: '"100"', battle: '"107"' };
type Step = keyof typeof steps;

export interface Marks extends Partial<Record<Step, number>> {
  textures: number;
}
declare const marks: Marks;

/** Runs in the page before the game: records when a step is reached, and counts the textures in graphics memory. */
export function recordMarks(steps: Readonly<Record<Step, string>>): void {
  const marks: Marks = { textures: 0 };
  Object.assign(globalThis, { marks });
  const { setItem } = Storage.prototype;
  Storage.prototype.setItem = function (key, value) {
    for (const [name, step] of Object.entries(steps) as [Step, string][])
      if (key === 'loadingReport' && value.includes(step)) marks[name] ??= performance.now();
    setItem.call(this, key, value);
  };

  const { createTexture, deleteTexture } = WebGL2RenderingContext.prototype;
  WebGL2RenderingContext.prototype.createTexture = function () {
    marks.textures++;
    return createTexture.call(this);
  };
  WebGL2RenderingContext.prototype.deleteTexture = function (texture) {
    if (texture) marks.textures--;
    deleteTexture.call(this, texture);
  };
}

/** Size of a download in bytes, if the server gzips all text files. */
async function downloadSize(response: Response): Promise<number> {
  const body = await response.body();
  return /\.(webp|png|mp3|woff2)$/.test(response.url()) ? body.length : gzipSync(body).length;
}

/** Opens the game and waits for its home screen. `home`: milliseconds until then. */
async function openHome(site: Site, responses: Response[] = []): Promise<{ page: Page; home: number }> {
  const page = await site.open('', (page) => {
    void page.addInitScript(recordMarks, steps);
    page.on('response', (response) => responses.push(response));
  });
  await page.waitForFunction(() => marks.home !== undefined, null, PATIENCE);
  return { page, home: await page.evaluate(() => marks.home!) };
}

async function measureOpening(site: Site): Promise<Row[]> {
  const homes: number[] = [];
  for (let i = 0; i < OPENINGS; i++) homes.push((await openHome(site)).home);

  const responses: Response[] = [];
  const { page } = await openHome(site, responses);
  const downloadsSoFar = async (label: string): Promise<Row[]> => {
    const sizes = await Promise.all(responses.map(async (one) => ({ url: one.url(), bytes: await downloadSize(one) })));
    const sum = (some: typeof sizes) => some.reduce((all, { bytes }) => all + bytes, 0) / 1000;
    return [
      {
        what: `JavaScript downloaded until ${label}`,
        ours: sum(sizes.filter(({ url }) => url.endsWith('.js'))),
        unit: 'KB',
      },
      { what: `all files downloaded until ${label}`, ours: sum(sizes), unit: 'KB' },
      { what: `requests until ${label}`, ours: sizes.length, unit: 'files' },
    ];
  };
  const [scripts, all, requests] = await downloadsSoFar('the home screen');

  while (!(await page.evaluate(() => marks.start))) {
    await page.touchscreen.tap(START.x, START.y);
    await page.waitForTimeout(200);
  }
  await page.waitForFunction(() => marks.battle !== undefined, null, PATIENCE);
  const startTime = await page.evaluate(() => marks.battle! - marks.start!);

  return [
    { what: 'from opening the page to the home screen', ours: median(homes) / 1000, unit: 's', aim: 'within 2 s' },
    { ...scripts!, aim: 'at most 400 KB' },
    { ...all!, aim: 'at most 3000 KB' },
    requests!,
    { what: 'from the start button to the battle of stage 1', ours: startTime / 1000, unit: 's' },
    ...(await downloadsSoFar('stage 1')),
  ];
}

/** Opens a page in which the automatic player begins with the given stage. `level`: upgrade level of the knives. */
function openAutoplay(site: Site, stage: number, level?: number): Promise<Page> {
  const record = recordForStage(stage);
  if (level) record.propertys = { 1: level };
  return site.open('sandbox.html?play=all', (page) => {
    void page.addInitScript(recordMarks, steps);
    void page.addInitScript((text) => localStorage.setItem('LastData', text), JSON.stringify(record));
  });
}

async function measureFrames(site: Site): Promise<Row[]> {
  const rows: Row[] = [];
  for (const [kind, stage] of Object.entries(busiestStages)) {
    const page = await openAutoplay(site, stage);
    await page.waitForFunction(() => globalThis.game?.isFighting, null, PATIENCE);
    // the first seconds are not measured, since a fight begins with few enemies
    await page.waitForTimeout(10_000);
    await page.evaluate(() => game.frameTimes.splice(0));
    await page.waitForFunction((count) => game.frameTimes.length > count || !game.isFighting, FRAMES, PATIENCE);
    const ours = median(await page.evaluate(() => game.frameTimes));
    rows.push({ what: `a frame of stage ${stage} (${kind}), JavaScript in Chromium`, ours, unit: 'ms' });
  }
  return rows;
}

async function measureMemory(site: Site): Promise<Row[]> {
  const [firstStage, knifeLevel] = [1, 300];
  const page = await openAutoplay(site, firstStage, knifeLevel);
  const devtools = await page.context().newCDPSession(page);
  await page.waitForFunction(() => globalThis.game !== undefined, null, PATIENCE);
  await page.evaluate(() => Object.assign(game, { hurries: true }));

  const memoryAfter = async (stages: number) => {
    const isHome = (stage: number) => game.record.stage > stage && game.pagePositionOf('btn_start') !== null;
    await page.waitForFunction(isHome, stages, PATIENCE);
    await devtools.send('HeapProfiler.collectGarbage');
    const { usedSize } = await devtools.send('Runtime.getHeapUsage');
    return { heap: usedSize / 1e6, textures: await page.evaluate(() => marks.textures) };
  };

  const early = await memoryAfter(5);
  const late = await memoryAfter(30);
  return [
    { what: `heap after stage 30 (after stage 5: ${early.heap.toFixed(1)} MB)`, ours: late.heap, unit: 'MB' },
    { what: `textures after stage 30 (after stage 5: ${early.textures})`, ours: late.textures, unit: 'textures' },
  ];
}

export default async function page(): Promise<Row[]> {
  const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
  let site: Site | undefined;
  try {
    await build({ logLevel: 'warn', mode: 'test', build: { outDir: folder, emptyOutDir: true } });
    site = await openSite(folder);
    return [...(await measureOpening(site)), ...(await measureFrames(site)), ...(await measureMemory(site))];
  } finally {
    await site?.close();
    rmSync(folder, { recursive: true, force: true });
  }
}
