/*
 * These tests check when `buildResources` runs a step again and what it leaves on disk. They work
 * in the real `resources` folder, with names that begin with `.test-`. The main group adds a step
 * of its own to the shared list `steps`, which writes one file for each word of a source file, so
 * the names of the files show which text was read. Several tests edit that source at awkward
 * moments during a build. `StepRunner`, which runs slow steps in child processes, is tested
 * separately.
 */
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { buildResources, StepRunner } from '../../tools/resources';
import { type Step, steps } from '../../tools/steps';

/** Files that a step uses without naming them: it finds them through the imports of its modules. */
test.each([
  ['animations', 'art/battle/hero.ts'],
  ['animations', 'art/kit/outline.ts'],
  ['package_mainmapui', 'art/battle/hero.ts'],
  ['tables', 'data/stages/score.ts'],
  ['tables', 'data/given/merged.json'],
  ['shield', 'node_modules/sharp/package.json'],
  ['icon', 'node_modules/opentype.js/package.json'],
  ['fonts', 'node_modules/@fontsource/baloo-2/package.json'],
  ['bgm', 'node_modules/wasm-media-encoders/package.json'],
])('the step "%s" of the resources runs again when %s changes', (name, source) => {
  expect(steps.find((step) => step.name === name)!.sources).toContain(source);
});

test('temporary folders of killed runs are deleted, but not those of a run that goes on', async () => {
  // `spawnSync` returns only after the process has ended, so this pid belongs to a run that is
  // over, while `process.pid` belongs to one that goes on.
  const ended = spawnSync(process.execPath, ['-e', '']).pid;
  const folders = [ended, process.pid].map((run) => `resources/.test-${run}`);
  for (const folder of folders) mkdirSync(`${folder}/images`, { recursive: true });
  // Even without a step to run, a build clears up old temporary folders.
  await buildResources([]);
  const left = folders.map((folder) => existsSync(folder));
  // The folders are deleted before the check, so that a failure leaves nothing behind.
  for (const folder of folders) rmSync(folder, { recursive: true, force: true });
  expect(left).toEqual([false, true]);
});

test('a slow step has failed if its process ends before the step is done', async () => {
  const runner = new StepRunner();
  // The run isn't awaited yet, because the process must be killed in the middle of it.
  const run = runner.run(steps[0]!, 'resources/.test-unfinished');
  runner.childForNextStep().kill();
  await expect(run).rejects.toThrow('failed');
});

describe('building resources', () => {
  const source = 'resources/.test-source';
  const made = 'resources/.test-made';
  const write = (text: string) => writeFileSync(source, text);
  /** Writes a file for each word in the source. */
  const writeWords = async (folder: string) => {
    // A step writes into the temporary folder that it is given; the build then moves the result to
    // `made`.
    mkdirSync(`${folder}/.test-made`);
    for (const word of readFileSync(source, 'utf8').split(' ')) writeFileSync(`${folder}/.test-made/${word}`, word);
  };
  const step = { name: 'test', sources: [source], quick: true, run: vi.fn() } satisfies Step;
  // This is the same array as `steps`, not a copy, so `push` and `pop` change what the build
  // knows.
  const all = steps as Step[];
  beforeEach(() => {
    rmSync(made, { recursive: true, force: true });
    all.push(step);
    // The reset sets the count of calls to 0 and drops a `mockImplementationOnce` that wasn't
    // used.
    step.run.mockReset().mockImplementation(writeWords);
  });
  afterEach(async () => {
    all.pop();
    // The step is no longer in the list, so this build must delete the files it made but keep
    // their folder.
    await buildResources([]);
    expect(readdirSync(made)).toEqual([]);
    rmSync(made, { recursive: true });
    rmSync(source);
  });

  test('a step runs if its sources or files have changed, and files that it no longer makes are deleted', async () => {
    const changes = [
      () => write('a b'),
      () => {},
      () => write('b c'),
      () => writeFileSync(`${made}/c`, 'of a run that was killed'),
    ];

    const runs: [number, string[]][] = [];
    for (const change of changes) {
      change();
      await buildResources([step]);
      runs.push([step.run.mock.calls.length, readdirSync(made)]);
    }
    // The counts add up: the unchanged source causes no second run, the edit does, and so does the
    // tampered file `c`, although the source is the same.
    expect(runs).toEqual([
      [1, ['a', 'b']],
      [1, ['a', 'b']],
      [2, ['b', 'c']],
      [3, ['b', 'c']],
    ]);
  });

  test('a step that began before an edit does not replace what a faster run has made after the edit', async () => {
    write('old');
    // Only the outer run uses this function. The build inside it calls `writeWords`, which
    // finishes first with the file `new`; the late file `old` must then be dropped.
    step.run.mockImplementationOnce(async (folder) => {
      write('new');
      await buildResources([step]);
      mkdirSync(`${folder}/.test-made`, { recursive: true });
      writeFileSync(`${folder}/.test-made/old`, '');
    });
    await buildResources([step]);
    expect(readdirSync(made)).toEqual(['new']);
  });

  test('a step runs again if it has read an edit that was undone before the step ended', async () => {
    write('old');
    step.run.mockImplementationOnce(async (folder) => {
      // The step reads `new`, but the source says `old` again when it ends. Comparing only the
      // text before and after would miss this and keep the wrong file.
      write('new');
      await writeWords(folder);
      // the times of files are only exact to some milliseconds
      await setTimeout(20);
      write('old');
    });
    await buildResources([step]);
    await buildResources([step]);
    expect(readdirSync(made)).toEqual(['old']);
  });

  test('if a source is edited while a step waits for its turn, the step runs again when the edit is undone', async () => {
    write('old');
    // The first step edits the source after the build has begun but before the second step reads
    // it. If the build noted the source's state at its own start, undoing the edit would look like
    // no change, and the file `new` would stay.
    await buildResources([{ name: 'before', sources: [], quick: true, run: async () => write('new') }, step]);
    write('old');
    await buildResources([step]);
    expect(readdirSync(made)).toEqual(['old']);
  });

  test('after an edit the next slow step runs in a new process, and the old process ends', async () => {
    write('old');
    await buildResources([step]);

    // Without an edit the runner hands out the same process again. After one it needs a new
    // process, since the old one may have loaded modules from before the edit.
    const runner = new StepRunner();
    const first = runner.childForNextStep();
    const second = runner.childForNextStep();
    write('new');
    const afterEdit = runner.childForNextStep();
    // The runner ends before the checks, so that a failed one leaves no process running.
    runner.end();

    expect(second).toBe(first);
    expect(afterEdit).not.toBe(first);
    // without a connection a process ends by itself
    expect(first.connected).toBe(false);
  });
});
