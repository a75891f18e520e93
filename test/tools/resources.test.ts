import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { buildResources } from '../../tools/resources';
import { type Step, steps } from '../../tools/steps';

/** Files from which a step makes something, though it does not name them itself. */
test.each([
  ['animations', 'art/battle/hero.ts'],
  ['animations', 'art/kit/outline.ts'],
  ['package_mainmapui', 'art/battle/hero.ts'],
  ['tables', 'data/stages/score.ts'],
  ['tables', 'data/given/merged.json'],
])('%s is built again when %s changes', (name, source) => {
  expect(steps.find((step) => step.name === name)!.sources).toContain(source);
});

test('tables are enciphered anew when the key changes', async () => {
  vi.resetModules();
  const { settings } = await import('../../src/common/settings');
  settings.cipherKey = 'another key';
  const { tables } = await import('../../tools/steps/tables');
  expect(tables.settings).toContain('another key');
});

test('what a killed run has left is cleared up, and not what another one is at', async () => {
  const ended = spawnSync(process.execPath, ['-e', '']).pid;
  const folders = [ended, process.pid].map((run) => `resources/.test-${run}`);
  for (const folder of folders) mkdirSync(`${folder}/images`, { recursive: true });
  await buildResources([]);
  const left = folders.map((folder) => existsSync(folder));
  for (const folder of folders) rmSync(folder, { recursive: true, force: true });
  expect(left).toEqual([false, true]);
});

test('other settings build a step anew; its older files go, and all of them with the step', async () => {
  const run = vi.fn(async (folder: string) => {
    mkdirSync(`${folder}/.test`);
    writeFileSync(`${folder}/.test/${step.settings}`, '');
  });
  const step: Step = { name: 'test', sources: [], quick: true, run };
  const all = steps as Step[];
  all.push(step);
  const made: string[][] = [];
  for (const key of ['a', 'a', 'b']) {
    step.settings = [key];
    await buildResources([step]);
    made.push(readdirSync('resources/.test'));
  }
  all.pop();
  await buildResources([]);
  made.push(readdirSync('resources/.test'));
  rmSync('resources/.test', { recursive: true });
  expect([made, run.mock.calls.length]).toEqual([[['a'], ['a'], ['b'], []], 2]);
});
