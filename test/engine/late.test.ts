import { afterEach, expect, test, vi } from 'vitest';
import { Pixels } from '../../src/engine/resources/atlas';
import { pageFiles } from '../../src/engine/resources/files';

afterEach(() => vi.unstubAllGlobals());

/** A line on which each file waits until it is let through. */
function slowLine() {
  const open = new Map<string, () => void>();
  vi.stubGlobal('createImageBitmap', async () => ({}));
  vi.stubGlobal(
    'fetch',
    (path: string) => new Promise((resolve) => open.set(path, () => resolve(new Response('content')))),
  );
  return {
    asked: () => [...open.keys()].map((path) => /([^/]+)\.\w+$/.exec(path)![1]),
    bring: (path: string) => open.get(`resources/${path}`)!(),
  };
}

test('late pictures and sounds wait for the home screen; what is then asked for again comes next', async () => {
  const line = slowLine();
  const files = pageFiles();
  const come = vi.fn();
  const bring = (atlas: string, hasFirst: boolean) =>
    files.bringLate!(atlas, new Pixels(`resources/${atlas}.webp`, 9, 9, null), hasFirst, () => come(atlas));

  files.holdLate!(['enemy', 'map']);
  for (const clip of ['a', 'b', 'c', 'd']) files.read(`resources/${clip}.mp3`, () => {}, true);
  expect([bring('map', false), bring('enemy', false), bring('hero', true), bring('shop', false)]).toEqual([
    true,
    true,
    true,
    false,
  ]);
  files.hurry!('a');
  expect(line.asked()).toEqual([]);

  files.holdLate!(null);
  expect(line.asked()).toEqual(['hero', 'enemy', 'map', 'a']);
  const whole = vi.fn();
  expect([files.hurry!('c'), files.hurry!('map', whole), files.hurry!('shop', whole)]).toEqual([false, true, false]);
  expect(line.asked()).toEqual(['hero', 'enemy', 'map', 'a', 'c']);

  line.bring('map.webp');
  await vi.waitFor(() => expect(whole).toHaveBeenCalled());
  expect([come.mock.calls, whole.mock.calls.length, files.lacks!('map'), files.lacks!('hero')]).toEqual([
    [['map']],
    1,
    false,
    true,
  ]);
});

test('a late picture that fails is asked for until it comes, and whoever waits for it hears once', async () => {
  vi.useFakeTimers();
  let failures = 9;
  vi.stubGlobal('createImageBitmap', async () => ({}));
  const fetch = vi.fn(async () => {
    if (failures-- > 0) throw new TypeError('no network');
    return new Response('content');
  });
  vi.stubGlobal('fetch', fetch);
  const files = pageFiles();
  const [come, waits] = [vi.fn(), vi.fn()];
  const pixels = new Pixels('resources/map.webp', 9, 9, null);
  files.holdLate!(['map']);
  files.bringLate!('map', pixels, false, come);
  files.holdLate!(null);
  files.hurry!('map', waits);
  await vi.advanceTimersByTimeAsync(10_000);
  expect([pixels.image, files.lacks!('map'), files.lacks!(), waits.mock.calls.length]).toEqual([null, true, true, 0]);
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect([fetch.mock.calls.length, files.lacks!('map'), files.lacks!()]).toEqual([10, false, false]);
  expect([come.mock.calls.length, waits.mock.calls.length]).toEqual([1, 1]);
});
