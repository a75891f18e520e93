import { readFileSync } from 'node:fs';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname } from 'node:path';
import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Enum_Loading } from '../src/common/CommonEnum';
import { builds } from './builds';
import { advanceClock, openSite, type Site, START, waitForStep } from './support';

let site: Site;
beforeAll(async () => {
  site = await openSite();
});
afterAll(() => site?.close());

/** Removes functions that a browser of 2021 may lack. */
function removeNewFunctions(): void {
  const typedArrays = Object.getPrototypeOf(Int8Array.prototype);
  const newer: Record<string, object[]> = {
    at: [Array.prototype, String.prototype, typedArrays],
    findLast: [Array.prototype, typedArrays],
    findLastIndex: [Array.prototype, typedArrays],
    toSorted: [Array.prototype, typedArrays],
    toReversed: [Array.prototype, typedArrays],
    toSpliced: [Array.prototype],
    with: [Array.prototype, typedArrays],
    hasOwn: [Object],
    groupBy: [Object, Map],
    structuredClone: [globalThis],
    OffscreenCanvas: [globalThis],
  };

  for (const [name, owners] of Object.entries(newer)) for (const owner of owners) Reflect.deleteProperty(owner, name);
}

/** Forbids `eval` in the page: the renderer can't generate code for its shaders, and loads another script instead. */
const forbidEval = (page: Page) =>
  page.route(/\/$/, async (route) => {
    const response = await route.fetch();
    const headers = { ...response.headers(), 'content-security-policy': "script-src 'self' 'unsafe-inline'" };
    await route.fulfill({ response, headers });
  });

test.each<[string, number, (page: Page) => unknown]>([
  ['a browser of 2021', 0, (page) => page.addInitScript(removeNewFunctions)],
  ['a site that forbids eval', 1, forbidEval],
])(
  '%s: the first stage starts without an error, and the renderer loads %i scripts as a substitute for eval',
  async (_what, expectedScripts, prepare) => {
    const faults: string[] = [];
    let extraScripts = 0;
    const page = await site.open('', async (page) => {
      page.on('pageerror', (error) => faults.push(error.message));
      page.on('console', (message) => message.text().startsWith('engine:') && faults.push(message.text()));
      page.on('request', (request) => request.url().includes('withoutEval') && extraScripts++);
      await prepare(page);
    });

    await waitForStep(page, Enum_Loading.Main);
    await page.waitForTimeout(2000);
    await page.touchscreen.tap(...START);
    await waitForStep(page, Enum_Loading.GameStart);
    await page.waitForTimeout(3000);
    expect([faults, extraScripts]).toEqual([[], expectedScripts]);
  },
);

/** Returns a function that lets `respond` handle the first `times` requests for a script. */
const faultyResponse = (respond: (route: Route) => unknown) => (page: Page, script: RegExp, times: number) => {
  let left = times;
  return page.route(script, (route) => (left-- > 0 ? respond(route) : route.continue()));
};
const halve = faultyResponse(async (route) => {
  const response = await route.fetch();
  const script = await response.text();
  // an open bracket at the end: without it, a script that is cut between two statements has no syntax error
  return route.fulfill({ response, body: `${script.slice(0, script.length / 2)}\n(` });
});
const lose = faultyResponse((route) => route.fulfill({ status: 404 }));
const sendAsText = faultyResponse((route) => route.fulfill({ contentType: 'text/plain', body: 'export {}' }));
/** Blocks the file only as a script: the page can still download it with `fetch`, and finds no fault. */
const block = faultyResponse((route) =>
  route.request().resourceType() === 'script' ? route.abort('blockedbyclient') : route.continue(),
);
const empty = faultyResponse((route) => route.fulfill({ contentType: 'text/javascript', body: '' }));
/** A bad connection: in each of five page loads, the script and the page's first check for the script are lost. */
const loseRepeatedly = (page: Page, script: RegExp) => {
  let checks = 0;
  return page.route(script, (route) => {
    const isCheck = route.request().resourceType() === 'fetch';
    const arrives = checks >= 10 || (isCheck && checks++ % 2 === 1);
    return arrives ? route.continue() : route.abort('connectionreset');
  });
};

/** Seconds without a response. The page waits less than half as long, and then requests the file again. */
const LONG_SILENCE = 40;

const browserFault = 'This browser cannot open the game';
const serverFault = 'The game could not be loaded';

test.each<[string, string, (page: Page) => Promise<unknown>]>([
  [
    'a browser without a canvas to draw on',
    browserFault,
    (page) => page.addInitScript(() => Object.assign(HTMLCanvasElement.prototype, { getContext: () => null })),
  ],
  [
    'a browser that finds a syntax error in the program',
    browserFault,
    (page) => halve(page, /assets\/index-/, Infinity),
  ],
  [
    'a browser that finds a syntax error in the renderer',
    browserFault,
    (page) => halve(page, /assets\/canvas-/, Infinity),
  ],
  ['a server without the program', serverFault, (page) => lose(page, /assets\/index-/, Infinity)],
  ['a server that sends the program as text', serverFault, (page) => sendAsText(page, /assets\/index-/, Infinity)],
  ['a server without the renderer', serverFault, (page) => lose(page, /assets\/canvas-/, Infinity)],
  ['an ad blocker that blocks the program', serverFault, (page) => block(page, /assets\/index-/, Infinity)],
])('%s: the page shows a message, and requests nothing more', async (_what, sentence, spoil) => {
  const page = await site.open('', async (page) => {
    await page.clock.install();
    await spoil(page);
  });
  await page.getByText(sentence).waitFor({ timeout: 30_000 });
  // from now on the page must not reload, nor request its scripts again
  const requests: string[] = [];
  page.on('request', (request) => /(\/|\.js)$/.test(request.url()) && requests.push(request.url()));
  await advanceClock(page, LONG_SILENCE);
  expect(await page.getByText(sentence).isVisible()).toBe(true);
  expect(requests).toEqual([]);
});

test.each([
  ['was cut off', /assets\/index-/, halve],
  ['was cut off', /assets\/canvas-/, halve],
  ['was missing', /assets\/index-/, lose],
  ['was empty', /assets\/canvas-/, empty],
  ['was lost by a bad connection several times', /assets\/index-/, loseRepeatedly],
])('a script that %s is requested again, in two page loads in a row: %s', async (_what, part, spoil) => {
  const page = await site.open();
  for (let time = 1; time <= 2; time++) {
    await spoil(page, part, 1);
    await page.reload();
    await page.locator('canvas').waitFor({ timeout: 60_000 });
    expect(await page.locator('#unable').isVisible()).toBe(false);
  }
});

async function serveBuiltGame(respondToFirst: (response: ServerResponse, program: Buffer) => unknown) {
  let programRequests = 0;
  const server = createServer((request, response) => {
    const path = request.url === '/' ? '/index.html' : request.url!;
    const types: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript' };
    const isProgram = path.startsWith('/assets/index-');
    response.setHeader('content-type', types[extname(path)] ?? 'application/octet-stream');

    const content = readFileSync(`${builds.game}${path}`);
    if (isProgram && programRequests++ === 0) respondToFirst(response, content);
    else response.end(content);
  });
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  return { server, programRequests: () => programRequests };
}

test.each<[string, boolean, (response: ServerResponse, program: Buffer, page: Page) => unknown]>([
  ['never arrives is requested again', true, (_response, _program, page) => advanceClock(page, LONG_SILENCE)],
  ['arrives empty is requested again', true, (response) => response.end()],
  [
    'arrives slowly is not requested again',
    false,
    async (response, program, page) => {
      const size = Math.ceil(program.length / LONG_SILENCE);
      for (let at = 0; at < program.length; at += size) {
        response.write(program.subarray(at, at + size));
        await advanceClock(page, 1, 1);
      }
      response.end();
    },
  ],
])('a program that %s', async (_what, isRequestedAgain, respondFirst) => {
  const page = await site.open('', (page) => page.clock.install());
  let firstResponse: unknown;
  const { server, programRequests } = await serveBuiltGame((response, program) => {
    firstResponse = respondFirst(response, program, page);
  });
  await page.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`, { waitUntil: 'commit' });
  await page.locator('canvas').waitFor({ timeout: 90_000 });
  await firstResponse;
  expect(programRequests() > 1).toBe(isRequestedAgain);
  server.closeAllConnections();
  server.close();
});

test('the game also loads from an address that contains a name and a password', async () => {
  const { server } = await serveBuiltGame((response, program) => response.end(program));
  const page = await site.open();
  const { port } = server.address() as AddressInfo;
  await page.goto(`http://name:secret@127.0.0.1:${port}/`, { waitUntil: 'commit' });
  await waitForStep(page, Enum_Loading.Main);
  server.closeAllConnections();
  server.close();
});

test('the page reloads if a necessary script is lost after the canvas has appeared', async () => {
  const page = await site.open();
  await page.locator('canvas').waitFor({ timeout: 60_000 });
  const renewed = page.waitForEvent('load', { timeout: 30_000 });
  await page.evaluate(() => dispatchEvent(new Event('lost')));
  await renewed;
});

test('a script with a syntax error that an app has put into the page does not stop the game', async () => {
  let loads = 0;
  const page = await site.open('', async (page) => {
    page.on('load', () => loads++);
    await page.addInitScript(() =>
      addEventListener('DOMContentLoaded', () => {
        document.head.append(Object.assign(document.createElement('script'), { textContent: 'no script' }));
      }),
    );
  });

  await waitForStep(page, Enum_Loading.Main);
  await page.waitForTimeout(5000);
  expect([loads, await page.locator('#unable').isVisible()]).toEqual([1, false]);
});
