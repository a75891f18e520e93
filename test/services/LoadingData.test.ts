/*
 * Checks the order, the progress and the retries of LoadingData. The faked loader notes each
 * request in `asked` and answers inside the call, so a batch has succeeded or given up by the time
 * loadRes returns. `failures` decides how often a path fails first.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { engine } from '../../src/engine';
import { LoadingData } from '../../src/services/LoadingData';
import { startHeadlessGame } from '../support/run';

/** Requests in their order, and how many more times each path will fail. */
let asked: string[];
let failures: Record<string, number>;

beforeEach(() => {
  startHeadlessGame();
  asked = [];
  failures = {};
  const answer = (kind: string, path: string, done: (error: unknown, asset: unknown) => void) => {
    asked.push(`${kind} ${path}`);
    const left = failures[path] ?? 0;
    // Counts down with each request: a path set to 3 fails three times and succeeds on the fourth.
    // A path without an entry succeeds at once.
    failures[path] = left - 1;
    done(left > 0 ? { message: 'lost', final: false } : null, left > 0 ? null : {});
  };
  vi.spyOn(engine.assets, 'load').mockImplementation(answer as never);
  vi.spyOn(engine.assets, 'loadImage').mockImplementation(((url: string, done: never) =>
    answer('url', url, done)) as never);
});

test('LoadingData loads files one after another, ordered by kind, and reports progress after each', () => {
  const loader = new LoadingData();
  const progress: number[] = [];
  // The files are added in nearly the reverse of the expected order, which shows that the kind
  // decides. The two prefabs keep the order in which they were added.
  loader.addListResJson('j');
  loader.addListResWebTexture('w');
  loader.addListResSpine('s');
  loader.addListResImage('i');
  loader.addListResAtlas('a');
  loader.addListResPf('p1');
  loader.addListResPf('p2');
  let inside = 0;
  loader.loadRes(
    () => {
      inside = loader.getProgress();
    },
    () => progress.push(loader.getResNumCur()),
  );
  expect(asked).toEqual(['prefab p1', 'prefab p2', 'atlas a', 'frame i', 'skeleton s', 'url w', 'json j']);
  expect(progress).toEqual([1, 2, 3, 4, 5, 6, 7]);
  // Progress is still 100 inside the callback for success and is back at 0 afterwards, ready for
  // another batch.
  expect([inside, loader.getProgress()]).toEqual([100, 0]);
});

test('LoadingData succeeds at once if nothing is queued', () => {
  const done = vi.fn();
  new LoadingData().loadRes(done);
  expect(done).toHaveBeenCalledOnce();
});

test('LoadingData has five retries for all its batches together', () => {
  const loader = new LoadingData();
  const [first, second, giveUp] = [vi.fn(), vi.fn(), vi.fn()];
  loader.showReloginUI = giveUp;
  failures = { a: 3, b: 9 };
  loader.addListResPf('a');
  loader.loadRes(first);
  loader.addListResPf('b');
  loader.loadRes(second);
  // File a uses three retries and then loads, which leaves two for b. After its third request the
  // loader gives up and calls showReloginUI instead of the second callback.
  expect(asked.map((path) => path.at(-1)).join('')).toBe('aaaabbb');
  expect([first, second, giveUp].map((fn) => fn.mock.calls.length)).toEqual([1, 0, 1]);
});

test('LoadingData skips a file that fails after setLoadForce(false)', () => {
  const loader = new LoadingData();
  const done = vi.fn();
  loader.setLoadForce(false);
  failures = { a: 9 };
  loader.addListResAtlas('a');
  loader.loadRes(done);
  // One request and no retry, yet the batch still counts as done.
  expect([asked.length, done.mock.calls.length]).toEqual([1, 1]);
});
