/*
 * Checks when files that can wait are downloaded, who is told once they arrive, and how failed or
 * cut-off downloads are repeated. A test gets its loader from `pageFiles`, registers work with
 * `downloadLater` or `read`, and moves through stages with `setNeededImages`; `prioritize` then
 * brings an atlas or a sound forward. The network is a stubbed `fetch`, so a test decides when a
 * response comes and what is wrong with it. Tests about pauses and timeouts run on fake timers.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Pixels } from '../../src/engine/resources/atlas';
import { type Files, pageFiles } from '../../src/engine/resources/files';
import { kinds } from '../../src/engine/resources/kinds';
import type { AtlasPart, Loaded } from '../../src/engine/types';

// Restores stubbed globals but not timers, so a test that turns on fake timers has to turn them
// off itself.
afterEach(() => vi.unstubAllGlobals());

/** Replaces `fetch`: each file that is requested arrives only when `deliver` is called for it. */
function manualNetwork() {
  // Maps a path to the function that answers its request. Entries stay after delivery, so the keys
  // list what has been requested so far, in the order of the first requests.
  const open = new Map<string, () => void>();
  vi.stubGlobal('createImageBitmap', async () => ({}));
  vi.stubGlobal(
    'fetch',
    (path: string) => new Promise((resolve) => open.set(path, () => resolve(new Response('content')))),
  );
  return {
    // Strips the folder and the last extension: `resources/enemy.second.webp` becomes
    // `enemy.second`.
    requested: () => [...open.keys()].map((path) => /([^/]+)\.\w+$/.exec(path)![1]),
    // Takes names with their extension, like `map.webp`, and throws if that file has not been
    // requested yet.
    deliver: (...names: string[]) => {
      for (const name of names) open.get(`resources/${name}`)!();
    },
  };
}
const keep = (bytes: Uint8Array) => bytes;
/**
 * The part is in the file name unless it is `rest`: `enemy` with `second` gives
 * `resources/enemy.second.webp`, with `rest` it gives `resources/enemy.webp`.
 */
const lateImage = (atlas: string, part: AtlasPart = 'rest', { isFirstOfAtlas = false } = {}) => {
  const file = part === 'rest' ? atlas : `${atlas}.${part}`;
  return { atlas, part, isFirstOfAtlas, pixels: new Pixels(`resources/${file}.webp`, 9, 9) };
};

test('images and sounds for later wait for the home screen; then those that are requested again come first', async () => {
  const network = manualNetwork();
  const files = pageFiles();
  const come = vi.fn();
  const downloadLater = (atlas: string, options?: { isFirstOfAtlas: boolean }) =>
    files.downloadLater!(lateImage(atlas, 'rest', options), () => come(atlas));

  files.setNeededImages!('home', ['enemy', 'map']);
  for (const clip of ['a', 'b', 'c']) files.read!(`resources/${clip}.mp3`, keep, () => {}, { isLate: true });
  // The first image of an atlas is refused if the needed list lacks that atlas, as with `shop`.
  // `hero` is not on the list either, but is not marked as a first image.
  expect([
    downloadLater('map', { isFirstOfAtlas: true }),
    downloadLater('enemy', { isFirstOfAtlas: true }),
    downloadLater('hero'),
    downloadLater('shop', { isFirstOfAtlas: true }),
  ]).toEqual([true, true, true, false]);
  files.prioritize!('a');
  expect(network.requested()).toEqual([]);

  files.setNeededImages!('rest', []);
  // `enemy` precedes `map` as in the needed list, although `map` was registered first.
  expect(network.requested()).toEqual(['hero', 'enemy', 'map']);
  const whole = vi.fn();
  // The result tells whether there is an image to wait for: `map` is still on its way, `c` is a
  // sound, and `shop` was refused above. So `whole` will be called for `map` alone.
  expect([files.prioritize!('c'), files.prioritize!('map', whole), files.prioritize!('shop', whole)]).toEqual([
    false,
    true,
    false,
  ]);
  // `c` starts while three images are still open, ahead of `a`, which was asked for earlier.
  expect(network.requested()).toEqual(['hero', 'enemy', 'map', 'c']);

  network.deliver('map.webp', 'hero.webp', 'c.mp3');
  await vi.waitFor(() => expect(whole).toHaveBeenCalled());
  expect([
    come.mock.calls.length,
    whole.mock.calls.length,
    files.hasMissingImages!('map'),
    files.hasMissingImages!('enemy'),
  ]).toEqual([2, 1, false, true]);
  network.deliver('enemy.webp');
  await vi.waitFor(() => expect(network.requested()).toEqual(['hero', 'enemy', 'map', 'c', 'a', 'b']));
});

test('a new player gets the "second" images before everything else, and an atlas counts as loaded with them', async () => {
  const network = manualNetwork();
  const files = pageFiles();
  files.setNeededImages!('first', ['enemy', 'over']);
  for (const image of [
    lateImage('over', 'rest', { isFirstOfAtlas: true }),
    lateImage('enemy', 'second', { isFirstOfAtlas: true }),
    lateImage('enemy'),
    lateImage('hero'),
  ])
    files.downloadLater!(image, () => {});
  files.read!('resources/song.mp3', keep, () => {}, { isLate: true });

  files.setNeededImages!('second', []);
  const there = vi.fn();
  files.prioritize!('song');
  // For `hero` the result is false: this stage does not wait for it, and the callback is not used,
  // so the loop calls `there` itself.
  for (const atlas of ['enemy', 'hero']) if (!files.prioritize!(atlas, () => there(atlas))) there(atlas);
  expect([network.requested(), there.mock.calls]).toEqual([['enemy.second'], [['hero']]]);
  network.deliver('enemy.second.webp');
  await vi.waitFor(() => expect(network.requested()).toEqual(['enemy.second', 'song']));
  expect([there.mock.calls, files.hasMissingImages!('enemy')]).toEqual([[['hero'], ['enemy']], true]);
  // the atlas "over" has no second image, so all of it is needed
  expect(files.prioritize!('over', () => there('over'))).toBe(true);
  expect(network.requested()).toEqual(['enemy.second', 'song', 'over']);

  files.setNeededImages!('rest', []);
  // In the `rest` stage the same call waits for the remaining image. That image has to be
  // requested at once, or `deliver` would throw on the next line.
  expect(files.prioritize!('enemy', () => there('all of enemy'))).toBe(true);
  network.deliver('over.webp', 'enemy.webp');
  await vi.waitFor(() => expect(there).toHaveBeenLastCalledWith('all of enemy'));
  expect(network.requested()).not.toContain('hero');
});

const respondWithStatus = (status: number) => async () => new Response('later', { status });

// The number is half of the time, in milliseconds, that the image may take: after it the image is
// still missing, after twice as long it must be there.
test.each<[string, number, (signal: AbortSignal) => Promise<Response>]>([
  ['breaks', 10_000, () => Promise.reject(new TypeError('no network'))],
  ['leads to a restarting server', 10_000, respondWithStatus(503)],
  ['has made too many requests', 10_000, respondWithStatus(429)],
  [
    // some browsers don't tell why a request was aborted
    'goes silent',
    80_000,
    (signal) => new Promise((_come, lost) => signal.addEventListener('abort', () => lost(new DOMException()))),
  ],
])('an image whose connection %s is requested until it arrives, and is reported once', async (_how, half, fail) => {
  vi.useFakeTimers();
  // Counted down by the `fetch` below: requests 1 to 9 see 9 to 1 and fail, the tenth sees 0 and
  // succeeds.
  let failures = 9;
  vi.stubGlobal('createImageBitmap', async () => ({}));
  const fetch = vi.fn(async (_path: string, { signal }: RequestInit & { signal: AbortSignal }) =>
    failures-- > 0 ? fail(signal) : new Response('content'),
  );
  vi.stubGlobal('fetch', fetch);
  const files = pageFiles();
  const [come, waits] = [vi.fn(), vi.fn()];
  const map = lateImage('map', 'rest', { isFirstOfAtlas: true });
  files.setNeededImages!('first', ['map']);
  files.downloadLater!(map, come);
  files.setNeededImages!('rest', []);
  files.prioritize!('map', waits);
  await vi.advanceTimersByTimeAsync(half);
  expect([
    map.pixels.image,
    files.hasMissingImages!('map'),
    files.hasMissingImages!(),
    waits.mock.calls.length,
  ]).toEqual([null, true, true, 0]);
  await vi.advanceTimersByTimeAsync(half);
  vi.useRealTimers();
  expect([fetch.mock.calls.length, files.hasMissingImages!('map'), files.hasMissingImages!()]).toEqual([
    10,
    false,
    false,
  ]);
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
  files.setNeededImages!('first', []);
  files.downloadLater!(lateImage('enemy', 'second'), () => {});
  files.downloadLater!(lateImage('enemy'), () => {});
  files.setNeededImages!('second', []);
  files.prioritize!('enemy', answer);
  await vi.advanceTimersByTimeAsync(60_000);
  // One call with one argument: the repeated 404 responses lead to a single report, not to one for
  // each request.
  expect(answer.mock.calls).toEqual([[expect.objectContaining({ final: true })]]);
  expect(fetch).toHaveBeenCalledTimes(4);

  fetch.mockImplementation(async () => new Response('content'));
  // The new request starts immediately, so advancing the time by 0 ms, which just lets promises
  // settle, is enough for the image to arrive.
  expect(files.prioritize!('enemy', answer)).toBe(true);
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
  files.setNeededImages!('first', []);
  files.downloadLater!(lateImage('enemy', 'second'), () => {});
  files.downloadLater!(lateImage('enemy'), () => {});
  isBroken = true;
  files.setNeededImages!('second', []);
  files.prioritize!('enemy', () => there('enemy'));
  await vi.advanceTimersByTimeAsync(4000);
  isBroken = false;
  // stands for a sound that could not be loaded before and is requested again
  files.read!('resources/hurt.mp3', keep, (error) => there(error ?? 'hurt'), { isLate: true });
  await vi.advanceTimersByTimeAsync(4000);
  vi.useRealTimers();
  // A failed read would put its error in this list. Sorting leaves open which of the two arrives
  // first.
  expect(there.mock.calls.flat().sort()).toEqual(['enemy', 'hurt']);
  expect(files.hasMissingImages!('enemy')).toBe(true);
});

test('a file that takes a minute is not given up while parts of it keep arriving, and its parts are joined in order', async () => {
  vi.useFakeTimers();
  const fetch = vi.fn(async (_path: string, { signal }: { signal: AbortSignal }) => {
    const sendSlowly = (line: ReadableStreamDefaultController) => {
      // Giving up aborts the signal, which breaks the stream, so a timeout that came too early
      // would show in the checks below.
      signal.addEventListener('abort', () => line.error(new DOMException()));
      // Sends [1, 0] after 10 s and so on up to [6, 0] after 60 s. The last part and the closing
      // are due at the same moment; the part comes first because its timer was set first.
      for (let i = 1; i <= 6; i++) setTimeout(() => line.enqueue(Uint8Array.of(i, 0)), i * 10_000);
      setTimeout(() => line.close(), 60_000);
    };
    return new Response(new ReadableStream({ start: sendSlowly }));
  });
  vi.stubGlobal('fetch', fetch);
  const come = vi.fn();
  pageFiles().read!('resources/hurt.mp3', keep, (_error, bytes) => come([...bytes!]));
  await vi.advanceTimersByTimeAsync(70_000);
  vi.useRealTimers();
  expect([come.mock.calls, fetch.mock.calls.length]).toEqual([[[[1, 0, 2, 0, 3, 0, 4, 0, 5, 0, 6, 0]]], 1]);
});

test.each<[string, (files: Files, done: Loaded<unknown>) => void]>([
  ['a table', (files, done) => files.readJson('resources/level.json', done)],
  [
    'a sound',
    (files, done) => {
      const lengths = { 'audio/hurt': { seconds: 8 } };
      // Supplies the table with the expected length, 8 seconds, without a delay.
      const need = (_kind: string, _path: string, done: Loaded<never>) => done(null, lengths as never);
      kinds.sound.read('audio/hurt', files, done, need, () => {});
    },
  ],
])('%s of which the browser has kept only half is downloaded again', async (_what, read) => {
  // Eight characters, of which the kept half is `[1,2`: as JSON it cannot be parsed, and as a
  // sound it lasts 4 seconds instead of 8. A request with `cache` set to `reload` gets all of it.
  const whole = '[1,2,34]';
  vi.stubGlobal(
    'fetch',
    async (_path: string, { cache }: RequestInit) => new Response(cache === 'reload' ? whole : whole.slice(0, 4)),
  );
  // a browser in which each byte of a sound lasts a second
  vi.stubGlobal(
    'OfflineAudioContext',
    class {
      decodeAudioData = async ({ byteLength }: ArrayBuffer) => ({ duration: byteLength });
    },
  );

  const done = vi.fn();
  read(pageFiles(), done);
  await vi.waitFor(() => expect(done).toHaveBeenCalledWith(null, expect.anything()));
});
