import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, rmSync } from 'node:fs';
import { expect, test } from 'vitest';
import { buildResources } from '../../tools/resources';
import { steps } from '../../tools/steps';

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

test('what a killed run has left is cleared up, and not what another one is at', async () => {
  const ended = spawnSync(process.execPath, ['-e', '']).pid;
  const folders = [ended, process.pid].map((run) => `resources/.test-${run}`);
  for (const folder of folders) mkdirSync(`${folder}/images`, { recursive: true });
  await buildResources([]);
  const left = folders.map((folder) => existsSync(folder));
  for (const folder of folders) rmSync(folder, { recursive: true, force: true });
  expect(left).toEqual([false, true]);
});
