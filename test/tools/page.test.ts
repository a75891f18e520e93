/*
 * Compiles the inline script of index.html for es2017 and for the newest target; equal results
 * show that it has no syntax that es2017 lacks.
 */
import { readFileSync } from 'node:fs';
import { transformWithOxc } from 'vite';
import { expect, test } from 'vitest';

test('the script in index.html also runs in browsers that are too old for the game, to tell the player so', async () => {
  const [, script] = /<script>(.*?)<\/script>/s.exec(readFileSync('index.html', 'utf8'))!;
  const writtenFor = async (target: string) =>
    (await transformWithOxc(script!, 'page.js', { target, sourcemap: false })).code;
  expect(await writtenFor('es2017')).toBe(await writtenFor('esnext'));
});
