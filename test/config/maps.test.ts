/*
 * Checks the way of a map from a JSON file to a record in `GConfig.MapDict`. `readMap` is tested
 * directly for defaults and conversions. `preLoadMap` runs in a headless engine that gets its
 * files from the test, and the test steps this engine before it looks at the callbacks. The
 * loading tests use different stage numbers, since `MapDict` is shared.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { preLoadMap } from '../../src/config/files';
import { GConfig } from '../../src/config/GConfig';
import { readMap } from '../../src/config/mapRecords';
import { createHeadlessEngine, stepTicks } from '../support/engine';

const file = {
  id: 301,
  bgW: 1570.6,
  bgH: 3100,
  vL: [
    { x: 600, y: 0 },
    { x: 600, y: 2240 },
  ],
  wL: [
    { dr: 2, ax: 0, x: 12.5, y: 3100, wt: 3100 },
    { dr: 5, wt: 90, cL: [{ x: 3, sx: -1 }] },
  ],
  eL: [],
  cL: [{ id: 1, oId: 10101, x: 600, y: 700, wt: 600, ht: 10 }],
  pL: [{ id: 3.9, x: 600, y: 1940, dir: [1, 3, 4], oId: [10111, 10112] }],
  aL: [],
  boss: { x: 600, y: 2238, oId: 15 },
  bP: { dir: [], oId: [] },
  iL: [{ id: 1, x: 9, y: 9 }],
};

const error = vi.spyOn(console, 'error').mockImplementation(() => {});
afterEach(() => error.mockClear());

test('a map file is read into records, with defaults for what it leaves out', () => {
  const map = readMap(file);
  expect(map).toMatchObject({ bgW: 1570, bL: [], wE: 0, boss: { oId: 15 }, bP: { dir: [], oId: [] } });
  expect(map.wL[0]).toMatchObject({ ax: 0, ay: 0.5, sx: 1, rt: 0, ty: 0, x: 12.5, cL: [] });
  expect(map.wL[1]!.cL[0]).toMatchObject({ x: 3, sx: -1, sy: 1 });
  // `dir` has three entries but `oId` only two, so the third id is filled up with NaN and the
  // lists keep equal lengths. The id 3.9 is cut to 3.
  expect(map.pL[0]).toMatchObject({ id: 3, dir: [1, 3, 4], oId: [10111, 10112, Number.NaN] });
});

test('the numbers in a map file may also be written as texts', () => {
  // The reviver of `JSON.parse` sees every value, also nested ones, so the numbers at any depth
  // become texts.
  const asTexts = JSON.parse(JSON.stringify(file), (_key, value) =>
    typeof value === 'number' ? String(value) : value,
  );
  expect(readMap(asTexts)).toEqual(readMap(file));
});

test('a loaded map is stored under the stage that was requested, not under the id in its file', () => {
  const engine = createHeadlessEngine({ files: { 'resources/map/map_100.json': file } });
  const loaded = vi.fn();
  preLoadMap(100, loaded);
  stepTicks(engine, 3);
  expect(loaded).toHaveBeenCalledWith(GConfig.MapDict[100]);
});

test.each([
  ['a map without a path', { 'resources/map/map_7.json': { ...file, vL: undefined } }, '"vL" is no list'],
  [
    'a map with a stop that has no position',
    { 'resources/map/map_7.json': { ...file, pL: [{ id: 1, y: 1940, dir: [1], oId: [10111] }] } },
    '"x" is no number',
  ],
  [
    'a map with an incomplete point in its path',
    { 'resources/map/map_7.json': { ...file, vL: [{ x: 1 }] } },
    '"y" is no number',
  ],
  ['a missing map', {}, ''],
])('%s is logged once and not stored, and the caller is told that loading failed', (_name, files, reason) => {
  const engine = createHeadlessEngine({ files });
  const [loaded, failed] = [vi.fn(), vi.fn()];
  preLoadMap(7, loaded, failed);
  // In the next test, 600 ticks are enough for three requests, so a second error or callback would
  // show up here within that time.
  stepTicks(engine, 600);
  expect(failed).toHaveBeenCalledOnce();
  expect(loaded).not.toHaveBeenCalled();
  expect(GConfig.MapDict[7]).toBeUndefined();
  expect(error).toHaveBeenCalledOnce();
  expect(error).toHaveBeenCalledWith('map/map_7:', expect.stringContaining(reason));
});

test('after a lost connection a map is requested again until it is loaded', () => {
  let tries = 0;
  const engine = createHeadlessEngine({
    read(path) {
      // `tries` goes up only for this map, since `&&` skips it for other paths. Requests 1 and 2
      // throw, request 3 gets the file, and the final count of 3 shows that no request follows the
      // success.
      if (path.endsWith('map_8.json') && ++tries < 3) throw new Error('connection lost');
      return new TextEncoder().encode(JSON.stringify(file));
    },
  });
  const loaded = vi.fn();
  preLoadMap(8, loaded);
  stepTicks(engine, 600);
  expect(loaded).toHaveBeenCalledOnce();
  expect(tries).toBe(3);
});
