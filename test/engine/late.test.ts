import { afterEach, expect, test, vi } from 'vitest';
import { Pixels } from '../../src/engine/resources/atlas';
import { pageFiles } from '../../src/engine/resources/files';
import type { Part } from '../../src/engine/types';

afterEach(() => vi.unstubAllGlobals());

/** Replaces `fetch`: each file that is requested arrives only when `bring` is called for it. */
function slowLine() {
  const open = new Map<string, () => void>();
  vi.stubGlobal('createImageBitmap', async () => ({}));
  vi.stubGlobal(
    'fetch',
    (path: string) => new Promise((resolve) => open.set(path, () => resolve(new Response('content')))),
  );
  return {
    asked: () => [...open.keys()].map((path) => /([^/]+)\.\w+$/.exec(path)![1]),
    bring: (...names: string[]) => {
      for (const name of names) open.get(`resources/${name}`)!();
    },
  };
}
const late = (atlas: string, part: Part = 'rest', leads = false) => {
  const file = part === 'rest' ? atlas : `${atlas}.${part}`;
  return { atlas, part, leads, pixels: new Pixels(`resources/${file}.webp`, 9, 9, null) };
};

test('images and sounds for later wait for the home screen; then those that are requested again come first', async () => {
  const line = slowLine();
  const files = pageFiles();
  const come = vi.fn();
  const bring = (atlas: string, leads: boolean) => files.bringLate!(late(atlas, 'rest', leads), () => come(atlas));

  files.want!('first', ['enemy', 'map']);
  for (const clip of ['a', 'b', 'c']) files.read(`resources/${clip}.mp3`, () => {}, true);
  expect([bring('map', true), bring('enemy', true), bring('hero', false), bring('shop', true)]).toEqual([
    true,
    true,
    true,
    false,
  ]);
  files.hurry!('a');
  expect(line.asked()).toEqual([]);

  files.want!('rest', []);
  expect(line.asked()).toEqual(['hero', 'enemy', 'map']);
  const whole = vi.fn();
  expect([files.hurry!('c'), files.hurry!('map', whole), files.hurry!('shop', whole)]).toEqual([false, true, false]);
  expect(line.asked()).toEqual(['hero', 'enemy', 'map', 'c']);

  line.bring('map.webp', 'hero.webp', 'c.mp3');
  await vi.waitFor(() => expect(whole).toHaveBeenCalled());
  expect([come.mock.calls.length, whole.mock.calls.length, files.lacks!('map'), files.lacks!('enemy')]).toEqual([
    2,
    1,
    false,
    true,
  ]);
  line.bring('enemy.webp');
  await vi.waitFor(() => expect(line.asked()).toEqual(['hero', 'enemy', 'map', 'c', 'a', 'b']));
});

test('a new player gets the "second" images before everything else, and an atlas counts as loaded with them', async () => {
  const line = slowLine();
  const files = pageFiles();
  files.want!('first', ['enemy', 'over']);
  for (const image of [late('over', 'rest', true), late('enemy', 'second', true), late('enemy'), late('hero')])
    files.bringLate!(image, () => {});
  files.read('resources/song.mp3', () => {}, true);

  files.want!('second', []);
  const there = vi.fn();
  files.hurry!('song');
  for (const atlas of ['enemy', 'hero']) if (!files.hurry!(atlas, () => there(atlas))) there(atlas);
  expect([line.asked(), there.mock.calls]).toEqual([['enemy.second'], [['hero']]]);
  line.bring('enemy.second.webp');
  await vi.waitFor(() => expect(line.asked()).toEqual(['enemy.second', 'song']));
  expect([there.mock.calls, files.lacks!('enemy')]).toEqual([[['hero'], ['enemy']], true]);
  // the atlas "over" has no second image, so all of it is needed
  expect(files.hurry!('over', () => there('over'))).toBe(true);
  expect(line.asked()).toEqual(['enemy.second', 'song', 'over']);

  files.want!('rest', []);
  expect(files.hurry!('enemy', () => there('all of enemy'))).toBe(true);
  line.bring('over.webp', 'enemy.webp');
  await vi.waitFor(() => expect(there).toHaveBeenLastCalledWith('all of enemy'));
  expect(line.asked()).not.toContain('hero');
});

const busy = (status: number) => async () => new Response('later', { status });

test.each<[string, number, (signal: AbortSignal) => Promise<Response>]>([
  ['breaks', 10_000, () => Promise.reject(new TypeError('no network'))],
  ['leads to a restarting server', 10_000, busy(503)],
  ['has made too many requests', 10_000, busy(429)],
  [
    // some browsers don't tell why a request was aborted
    'goes silent',
    80_000,
    (signal) => new Promise((_come, lost) => signal.addEventListener('abort', () => lost(new DOMException()))),
  ],
])('an image whose connection %s is requested until it arrives, and is reported once', async (_how, half, fail) => {
  vi.useFakeTimers();
  let failures = 9;
  vi.stubGlobal('createImageBitmap', async () => ({}));
  const fetch = vi.fn(async (_path: string, { signal }: RequestInit & { signal: AbortSignal }) =>
    failures-- > 0 ? fail(signal) : new Response('content'),
  );
  vi.stubGlobal('fetch', fetch);
  const files = pageFiles();
  const [come, waits] = [vi.fn(), vi.fn()];
  const map = late('map', 'rest', true);
  files.want!('first', ['map']);
  files.bringLate!(map, come);
  files.want!('rest', []);
  files.hurry!('map', waits);
  await vi.advanceTimersByTimeAsync(half);
  expect([map.pixels.image, files.lacks!('map'), files.lacks!(), waits.mock.calls.length]).toEqual([
    null,
    true,
    true,
    0,
  ]);
  await vi.advanceTimersByTimeAsync(half);
  vi.useRealTimers();
  expect([fetch.mock.calls.length, files.lacks!('map'), files.lacks!()]).toEqual([10, false, false]);
  expect([come.mock.calls.length, waits.mock.calls.length]).toEqual([1, 1]);
  // the second request goes past the browser's cache, which may have kept the wrong response
  expect(fetch.mock.calls[1]![1].cache).toBe('reload');
});

test('an image that the server lacks is reported as an error, and arrives if it is requested again later', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('createImageBitmap', async () => ({}));
  const fetch = vi.fn(async () => new Response('none', { status: 404 }));
  vi.stubGlobal('fetch', fetch);
  const files = pageFiles();
  const answer = vi.fn();
  files.want!('first', []);
  files.bringLate!(late('enemy', 'second'), () => {});
  files.bringLate!(late('enemy'), () => {});
  files.want!('second', []);
  files.hurry!('enemy', answer);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(answer.mock.calls).toEqual([[expect.objectContaining({ final: true })]]);
  expect(fetch).toHaveBeenCalledTimes(4);

  fetch.mockImplementation(async () => new Response('content'));
  expect(files.hurry!('enemy', answer)).toBe(true);
  await vi.advanceTimersByTimeAsync(0);
  vi.useRealTimers();
  expect(answer).toHaveBeenLastCalledWith(null);
});

test('what the first stage waits for arrives after a network failure, while everything else is still held back', async () => {
  vi.useFakeTimers();
  let isBroken = false;
  vi.stubGlobal('createImageBitmap', async () => ({}));
  const fetch = vi.fn(async () => {
    if (isBroken) throw new TypeError('no network');
    return new Response('content');
  });
  vi.stubGlobal('fetch', fetch);
  const files = pageFiles();
  const there = vi.fn();
  files.want!('first', []);
  files.bringLate!(late('enemy', 'second'), () => {});
  files.bringLate!(late('enemy'), () => {});
  isBroken = true;
  files.want!('second', []);
  files.hurry!('enemy', () => there('enemy'));
  await vi.advanceTimersByTimeAsync(4000);
  isBroken = false;
  // stands for a sound that could not be loaded before and is requested again
  files.read('resources/hurt.mp3', (error) => there(error ?? 'hurt'), true);
  await vi.advanceTimersByTimeAsync(4000);
  vi.useRealTimers();
  expect(there.mock.calls.flat().sort()).toEqual(['enemy', 'hurt']);
  expect(files.lacks!('enemy')).toBe(true);
});

test('a file that takes a minute is not given up while parts of it keep arriving', async () => {
  vi.useFakeTimers();
  const fetch = vi.fn(async (_path: string, { signal }: { signal: AbortSignal }) => {
    const bits = (line: ReadableStreamDefaultController) => {
      signal.addEventListener('abort', () => line.error(new DOMException()));
      for (let i = 1; i <= 6; i++) setTimeout(() => line.enqueue(new Uint8Array(5)), i * 10_000);
      setTimeout(() => line.close(), 60_000);
    };
    return new Response(new ReadableStream({ start: bits }));
  });
  vi.stubGlobal('fetch', fetch);
  const come = vi.fn();
  pageFiles().read('resources/level.json', (_error, bytes) => come(bytes?.byteLength));
  await vi.advanceTimersByTimeAsync(70_000);
  vi.useRealTimers();
  expect([come.mock.calls, fetch.mock.calls.length]).toEqual([[[30]], 1]);
});
