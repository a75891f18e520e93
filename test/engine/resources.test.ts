/*
 * Checks how assets are loaded, kept and released by a headless engine that reads from a table of
 * files or through a given `read` function. The callback of `load` comes in a later tick, so tests
 * call `stepTicks` before they look at results, while `getLoaded` shows directly what is held. An
 * error has `final` set for a missing or unreadable file, but not for a broken connection. Further
 * tests cover atlas frames, prefabs, stages and the addresses of images.
 */
import { expect, test, vi } from 'vitest';
import { Component, cutFrame, definePrefab, type LoadError, Node } from '../../src/engine';
import { Sound } from '../../src/engine/audio/sound';
import { SHOWS_IMAGE } from '../../src/engine/node/life';
import { kinds } from '../../src/engine/resources/kinds';
import { createHeadlessEngine, stepTicks } from '../support/engine';

/**
 * The sheet has 1.5 pixels per view unit, except for `soft`, which has its own scale.
 */
const sheet = {
  frames: {
    whole: { frame: { x: 0, y: 0, w: 30, h: 60 } },
    trimmed: {
      frame: { x: 40, y: 0, w: 15, h: 30 },
      sourceSize: { w: 45, h: 30 },
      spriteSourceSize: { x: 30, y: 0 },
      borders: { left: 3, right: 3, top: 6, bottom: 6 },
    },
    soft: { frame: { x: 0, y: 60, w: 6, h: 6 }, scale: 0.75 },
  },
  meta: { image: 'sheet.webp', scale: '1.5' },
};

test('an asset that fails and is requested again at once is loaded after growing pauses, until it succeeds', () => {
  const out: Record<string, number[]> = { lost: [], missing: [] };
  const came: unknown[] = [];
  let there = false;
  const engine = createHeadlessEngine({
    read(path) {
      const name = /(\w+)\.json/.exec(path)![1]!;
      out[name]!.push(Math.round((engine.clock.now() - start) / 100) / 10);
      // A file has content once `there` is set. Before that, null means that it does not exist,
      // which makes the error final, and an exception means a lost connection, which does not.
      if (there) return new TextEncoder().encode('1');
      if (name === 'missing') return null;
      throw new Error('no network');
    },
  });
  const start = engine.clock.now();
  const loadUntilSuccess = (path: string) => {
    engine.assets.load('json', path, (error, asset) => {
      expect(error?.final).toBe(asset ? undefined : path === 'missing');
      if (asset) came.push(asset);
      else loadUntilSuccess(path);
    });
  };
  loadUntilSuccess('lost');
  loadUntilSuccess('missing');
  stepTicks(engine, 12 * 60);
  // The first repeat comes at once, then the pauses double from 0.2 to 3.2 seconds. The next one
  // is 5 instead of 6.4 seconds: 6.2 + 5 = 11.2.
  const spaced = [0, 0, 0.2, 0.6, 1.4, 3, 6.2, 11.2];
  expect(out).toEqual({ lost: spaced, missing: spaced });
  there = true;
  stepTicks(engine, 5 * 60);
  expect(came).toEqual([1, 1]);
});

test('an asset that the game refuses is downloaded again by the next load', () => {
  // A string is the raw text of the file, here JSON with its own quotes; other values arrive in
  // the game as equal JSON content.
  const files: Record<string, unknown> = { 'resources/a.json': '"no table"' };
  const engine = createHeadlessEngine({ files });
  const done = vi.fn();
  engine.assets.load('json', 'a', done);
  stepTicks(engine, 1);
  files['resources/a.json'] = [1];
  engine.assets.load('json', 'a', done);
  stepTicks(engine, 1);
  // Up to here, the second load was answered with the content in memory, although the file had
  // changed.
  engine.assets.markUnusable('json', 'a');
  engine.assets.load('json', 'a', done);
  stepTicks(engine, 1);
  expect(done.mock.calls.map(([, content]) => content)).toEqual(['no table', 'no table', [1]]);
});

test('`load` calls back in the next tick, also for a loaded asset; unreadable content is a final error', () => {
  const engine = createHeadlessEngine({
    files: { 'resources/a.json': { x: 1 }, 'resources/bad.json': '{', 'resources/t.json': '"é"' },
  });
  for (let i = 0; i < 2; i++) {
    const done = vi.fn();
    engine.assets.load('json', 'a', done);
    expect(done).not.toHaveBeenCalled();
    stepTicks(engine, 1);
    expect(done).toHaveBeenCalledWith(null, { x: 1 });
  }
  let failure: LoadError | null = null;
  const text = vi.fn();
  engine.assets.load('json', 'bad', (error) => {
    failure = error;
  });
  engine.assets.load('json', 't', text);
  stepTicks(engine, 1);
  expect(failure).toMatchObject({ final: true });
  expect(text).toHaveBeenCalledWith(null, 'é');
});

test('frames of an atlas have their size in view units', () => {
  const engine = createHeadlessEngine({ files: { 'resources/images/sheet.json': sheet } });
  engine.assets.load('atlas', 'images/sheet', () => {});
  // The atlas is available without a tick; just the callback waits for one.
  const atlas = engine.assets.getLoaded('atlas', 'images/sheet')!;
  expect(atlas.frame('whole')).toMatchObject({ width: 20, height: 40, rawWidth: 20, offset: { x: 0, y: 0 } });
  // The frame is 15 pixels wide and starts at 30 of 45, so its centre, 37.5, lies 15 pixels to the
  // right of the full image's centre, 22.5. That is an offset of 10 view units.
  expect(atlas.frame('trimmed')).toMatchObject({
    width: 10,
    rawWidth: 30,
    offset: { x: 10, y: 0 },
    edges: { left: 2, top: 4 },
  });
  expect(atlas.frame('soft')).toMatchObject({ width: 8, rawHeight: 8 });
  expect(atlas.frame('nobody')).toBeNull();
  const parts = cutFrame(atlas.frame('whole')!, 2, 3);
  expect(parts).toHaveLength(6);
  // Two columns and three rows, counted row by row: part 3 is the right one in the second row.
  // `area` is in pixels, while width and height are in view units.
  expect(parts[3]).toMatchObject({ width: 10, height: 40 / 3, area: { x: 15, y: 20, width: 15, height: 20 } });
});

test('a prefab loads the assets that it needs, and creates independent nodes named after its path', () => {
  const engine = createHeadlessEngine({ files: { 'resources/images/sheet.json': sheet } });
  definePrefab('prefab/test/Thing', [{ kind: 'atlas', path: 'images/sheet' }], (node) => {
    // The needed atlas must be loaded before this function runs, otherwise reading its frame would
    // throw.
    node.width = engine.assets.getLoaded('atlas', 'images/sheet')!.frame('whole')!.width;
  });
  definePrefab('prefab/test/Poor', [{ kind: 'atlas', path: 'images/none' }], () => {});
  const failed = vi.fn();
  engine.assets.load('prefab', 'prefab/test/Thing', () => {});
  engine.assets.load('prefab', 'prefab/test/Poor', failed);
  engine.assets.load('prefab', 'prefab/test/Nobody', failed);
  stepTicks(engine, 1);
  const prefab = engine.assets.getLoaded('prefab', 'prefab/test/Thing')!;
  const [a, b] = [prefab.instantiate(), prefab.instantiate()];
  expect([a.name, a.width, a.parent, a === b]).toEqual(['Thing', 20, null, false]);
  // One error is for the prefab whose atlas does not exist, the other for the path that was not
  // defined.
  expect(failed.mock.calls).toEqual([
    [expect.objectContaining({ final: true }), null],
    [expect.objectContaining({ final: true }), null],
  ]);
});

test('`release` keeps assets that another asset needs, a node shows or a load has requested', () => {
  const engine = createHeadlessEngine({ files: { 'resources/images/sheet.json': sheet } });
  const { assets } = engine;
  const ref = { kind: 'atlas', path: 'images/sheet' } as const;
  for (const name of ['A', 'B']) {
    definePrefab(name, [ref], () => {});
    assets.load('prefab', name, () => {});
  }
  stepTicks(engine, 1);
  const isLoaded = () => assets.getLoaded(ref.kind, ref.path) !== null;
  assets.release('prefab', 'A', true);
  // `B` still needs the sheet, so releasing `A` drops just `A`.
  expect([assets.getLoaded('prefab', 'A'), isLoaded()]).toEqual([null, true]);
  class Shows extends Component {
    /**
     * Answers yes for whatever image it is asked about, so the sheet counts as shown while the
     * node lives.
     */
    override [SHOWS_IMAGE] = () => true;
  }
  const node = new Node();
  engine.scenes.root.add(node);
  node.getOrAdd(Shows);
  assets.release('prefab', 'B', true);
  expect(isLoaded()).toBe(true);
  node.destroy();
  assets.load(ref.kind, ref.path, () => {});
  assets.release(ref.kind, ref.path); // the asset was requested again, and this request still runs
  expect(isLoaded()).toBe(true);
  // The tick completes the request, and then nothing holds the sheet any more.
  stepTicks(engine, 1);
  assets.release(ref.kind, ref.path);
  expect(isLoaded()).toBe(false);
});

test('clearing the graphics memory keeps the images that the stage needs', () => {
  const paths = ['images/home', 'images/battle'];
  const { assets } = createHeadlessEngine({
    files: Object.fromEntries(paths.map((path) => [`resources/${path}.json`, sheet])),
  });
  for (const path of paths) assets.load('atlas', path, () => {});
  const freed: string[] = [];
  for (const path of paths)
    assets.getLoaded('atlas', path)!.images[0]!.releaseGraphics = () => {
      freed.push(path);
    };
  assets.freeGraphicsExcept(new Set([assets.getLoaded('atlas', 'images/battle')]));
  expect(freed).toEqual(['images/home']);
});

test("a new player's first stage gets its sounds before their files are loaded; later stages wait for the files", () => {
  const engine = createHeadlessEngine();
  const { assets } = engine;
  const clip = new Sound('audio/hit', { seconds: 1 });
  let come = () => {};
  // Hands out the clip as soon as reading begins, while `done`, which reports the finished file,
  // is held back until the test calls `come`.
  const read = vi.spyOn(kinds.sound, 'read').mockImplementation((_path, _files, done, _need, begun) => {
    begun(clip);
    come = () => done(null, clip);
  });
  const heard: [string, unknown][] = [];
  const load = (who: string) => assets.load('sound', 'hit', (_error, sound) => heard.push([who, sound]));
  load('start');
  assets.setNeededImages('second');
  load('first stage');
  stepTicks(engine, 1);
  // `start` asked before the stage was set and keeps waiting for the file, though the clip has
  // already been handed out.
  expect(heard).toEqual([['first stage', clip]]);
  assets.setNeededImages('rest');
  load('second stage');
  stepTicks(engine, 1);
  expect(heard).toHaveLength(1);
  come();
  stepTicks(engine, 1);
  expect(heard.slice(1)).toEqual([
    ['start', clip],
    ['second stage', clip],
  ]);
  read.mockRestore();
});

test("images are loaded only from https addresses and the game's own files", () => {
  const engine = createHeadlessEngine();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const errors: boolean[] = [];
  // The first two are accepted. URL parsers drop tabs, line breaks and leading control characters,
  // so the last three are read differently from how they look: a tab between two slashes vanishes
  // and leaves `//`, which begins a host name.
  const urls = [
    'https://x.test/a.png',
    'own/a.png',
    'http://x.test/a.png',
    'data:image/png,x',
    '//x.test/a',
    '../../a',
    '/\t/x.test/a',
    'ht\ntp://x.test/a',
    '\u0001//x.test/a',
  ];
  for (const url of urls) engine.assets.loadImage(url, (error) => errors.push(error !== null));
  stepTicks(engine, 1);
  expect(errors).toEqual([false, false, ...Array(7).fill(true)]);
  warn.mockRestore();
});
