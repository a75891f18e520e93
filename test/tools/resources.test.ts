import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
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

test('what a killed run has left is cleared up, and not what another one is at', async () => {
  const ended = spawnSync(process.execPath, ['-e', '']).pid;
  const folders = [ended, process.pid].map((run) => `resources/.test-${run}`);
  for (const folder of folders) mkdirSync(`${folder}/images`, { recursive: true });
  await buildResources([]);
  const left = folders.map((folder) => existsSync(folder));
  for (const folder of folders) rmSync(folder, { recursive: true, force: true });
  expect(left).toEqual([false, true]);
});

test('older files of a step go, and all of them with the step', async () => {
  const source = 'resources/.test-source';
  const run = vi.fn(async (folder: string) => {
    mkdirSync(`${folder}/.test`);
    writeFileSync(`${folder}/.test/${readFileSync(source, 'utf8')}`, '');
  });
  const step: Step = { name: 'test', sources: [source], quick: true, run };
  const all = steps as Step[];
  all.push(step);
  const made: string[][] = [];
  for (const name of ['a', 'a', 'b']) {
    writeFileSync(source, name);
    await buildResources([step]);
    made.push(readdirSync('resources/.test'));
  }
  all.pop();
  await buildResources([]);
  made.push(readdirSync('resources/.test'));
  rmSync('resources/.test', { recursive: true });
  rmSync(source);
  expect([made, run.mock.calls.length]).toEqual([[['a'], ['a'], ['b'], []], 2]);
});

test('a run that began before an edit does not undo what a faster one has made after it', async () => {
  const source = 'resources/.test-source';
  const made = 'resources/.test-made';
  const step: Step = {
    name: 'test',
    sources: [source],
    quick: true,
    async run(folder) {
      const read = readFileSync(source, 'utf8');
      if (read === 'old') {
        writeFileSync(source, 'new');
        await buildResources([step]);
      }
      mkdirSync(folder, { recursive: true });
      writeFileSync(`${folder}/.test-made`, read);
    },
  };
  writeFileSync(source, 'old');
  // the dev server shows what the other run has made
  expect([await buildResources([step]), readFileSync(made, 'utf8')]).toEqual([true, 'new']);
  rmSync(source);
  await buildResources([]);
});
