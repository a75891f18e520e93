/*
 * Loads the tables built into the program through `fillSmallTables` and checks its two outputs:
 * parameters stored in GConfig, and offers handed to callbacks.
 */
import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import { GConfig } from '../../src/config/GConfig';
import { JSData } from '../../src/config/JSData';
import { fillSmallTables } from '../../src/config/tables';

test('the tables that are part of the program have additional parameters and offers', () => {
  const offered: number[] = [];
  fillSmallTables(JSData.merge1, { addAdShareData: ({ id }) => offered.push(id), addShareData() {} });
  expect([1033, 1034, 1035, 1036].map((id) => GConfig.getGbData(id))).toEqual(['2', '2*7', '5', '3']);
  expect(offered).toContain(103);
});

test('the image of each shared message exists as a file', () => {
  const pictures = new Set<string>();
  fillSmallTables(JSData.merge1, { addAdShareData() {}, addShareData: ({ imageUrl }) => pictures.add(imageUrl) });
  // The paths are relative, so `existsSync` needs the tests to run from the directory that holds
  // `resources`.
  expect([...pictures].map((path) => [path, existsSync(path)])).toEqual([['resources/share.png', true]]);
});
