/** Measures the JavaScript time of a frame in headless Chromium: with the engine, and with sprites of PixiJS alone. */
import { createServer } from 'vite';
import { openBrowser } from '../../e2e/support';
import { median, type Row } from './measure';

/** Least number of frames to measure in each turn, after the same number of frames to warm up. */
const FRAMES = 100;
const TURNS = 3;
/** With these headers the browser's clock is exact to a few microseconds. */
const headers = { 'Cross-Origin-Opener-Policy': 'same-origin', 'Cross-Origin-Embedder-Policy': 'require-corp' };

export default async function drawing(): Promise<Row[]> {
  const server = await createServer({ server: { port: 0, host: '127.0.0.1', hmr: false, headers }, logLevel: 'error' });
  await server.listen();
  const browser = await openBrowser();
  const times: Record<'engine' | 'plain', number[]> = { engine: [], plain: [] };
  try {
    for (let turn = 0; turn < TURNS; turn++)
      for (const way of ['engine', 'plain'] as const) {
        const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
        await page.goto(`${server.resolvedUrls!.local[0]}sandbox.html?bench=${way}`);
        await page.waitForFunction(`window.frameTimes?.length >= ${2 * FRAMES}`, undefined, {
          timeout: 60_000,
          polling: 200,
        });
        times[way].push(...(await page.evaluate<number[]>(`window.frameTimes.slice(${FRAMES})`)));
        await page.close();
      }
  } finally {
    await browser.close();
    await server.close();
  }

  return [
    {
      what: 'a frame with 2000 moving nodes, JavaScript in Chromium',
      ours: median(times.engine),
      unit: 'ms',
      other: { name: 'plain sprites', value: median(times.plain) },
      aim: 'at most 1.5 times the alternative',
    },
  ];
}
