import { readFileSync } from 'node:fs';
import { transformWithOxc } from 'vite';
import { expect, test } from 'vitest';

test('browsers that are too old for the game can read the script that tells them so', async () => {
  const [, script] = /<script>(.*?)<\/script>/s.exec(readFileSync('index.html', 'utf8'))!;
  const writtenFor = async (target: string) =>
    (await transformWithOxc(script!, 'page.js', { target, sourcemap: false })).code;
  expect(await writtenFor('es2017')).toBe(await writtenFor('esnext'));
});
