import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { addressOf } from '../../src/engine/resources/release';
import { digest } from '../../tools/release';

test('a folder gets another name when a file changes, comes, goes or is renamed, and only then', () => {
  const folders: string[] = [];
  const mark = (files: Record<string, string>) => {
    const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
    folders.push(folder);
    mkdirSync(join(folder, 'game'));
    for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text);
    return digest(folder);
  };
  const first = mark({ 'a.json': '1', 'game/b.json': '2' });
  expect(mark({ 'game/b.json': '2', 'a.json': '1', '.built.json': 'notes' })).toBe(first);
  const others = [
    { 'a.json': '1', 'game/b.json': '3' },
    { 'a.json': '1' },
    { 'a.json': '1', 'game/c.json': '2' },
    { 'a.json': '1', 'game/b.json': '2', 'c.json': '' },
  ].map(mark);
  expect(new Set([first, ...others]).size).toBe(5);
  for (const folder of folders) rmSync(folder, { recursive: true });
});

test.each([
  ['resources/images/game/a.webp', 'resources/images-12/game/a.webp'],
  ['resources/share.png', 'resources/share.png'],
  ['resources/map/map_1.json', 'resources/map/map_1.json'],
  ['https://pictures.example/resources/images/a.png', 'https://pictures.example/resources/images/a.png'],
])('%s is found at %s', (path, address) => {
  expect(addressOf(path, { images: 'images-12' })).toBe(address);
});

test('who misses a file hears so, though the server is silent when asked for its page', async () => {
  vi.useFakeTimers();
  vi.resetModules();
  vi.stubGlobal('document', { getElementById: () => ({ textContent: '{"folders":{}}' }) });
  vi.stubGlobal('location', { href: 'https://game.example/' });
  const silent = (_page: string, { signal }: RequestInit) =>
    new Promise((_, lost) => signal?.addEventListener('abort', lost));
  vi.stubGlobal('fetch', silent);
  const { lookForNewer } = await import('../../src/engine/resources/release');
  const answered = vi.fn();
  lookForNewer().then(answered);
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  vi.unstubAllGlobals();
  expect(answered).toHaveBeenCalled();
});
