/** `npm run resources`: builds `resources/` in parallel steps, without those whose sources and files are unchanged.
 *  The dev server runs it with `--quick` and with `--slow`, and gets messages about sources and built files. */
import { type ChildProcess, fork } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname, join, relative } from 'node:path/posix';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { MessageError } from '../data/slip';
import { type Step, steps } from './steps/index';

const script = fileURLToPath(import.meta.url);
const root = fileURLToPath(new URL('..', import.meta.url));
const resourcesFolder = join(root, 'resources');
const recordFile = join(resourcesFolder, '.built.json');

/** For each step: digest of its sources ('' if it must run again), paths of its built files, and their digest. */
type Built = Record<string, { sources: string; files: string[]; made: string }>;

function readRecord(): Built {
  if (!existsSync(recordFile)) return {};
  try {
    return JSON.parse(readFileSync(recordFile, 'utf8'));
  } catch {
    return {}; // the file is damaged: without a record, all steps run again
  }
}

function* filesBelow(path: string): Generator<string> {
  if (!existsSync(path)) return;
  if (!statSync(path).isDirectory()) yield path;
  else for (const name of readdirSync(path).sort()) yield* filesBelow(join(path, name));
}

/** Digest of the given files, and of all files in the given folders. */
function digest(folder: string, paths: readonly string[]): string {
  const hash = createHash('sha256');
  for (const path of paths)
    for (const file of filesBelow(join(folder, path))) hash.update(relative(folder, file)).update(readFileSync(file));
  return hash.digest('hex');
}

/** Times of the last changes of the given files, and of all files in the given folders. */
const changeTimes = (paths: Iterable<string>): string =>
  [...paths].flatMap((path) => [...filesBelow(join(root, path))].map((file) => statSync(file).ctimeMs)).join();

const sleeper = new Int32Array(new SharedArrayBuffer(4));
/** Moves a file. Windows can't replace a file while it is being read, so this tries again for up to two seconds. */
function moveFile(from: string, to: string, giveUpAt = performance.now() + 2000): void {
  try {
    renameSync(from, to);
  } catch (error) {
    const { code = '' } = error as NodeJS.ErrnoException;
    const isInUse = ['EPERM', 'EACCES', 'EBUSY'].includes(code);
    if (!isInUse || performance.now() > giveUpAt) throw error;
    Atomics.wait(sleeper, 0, 0, 20);
    moveFile(from, to, giveUpAt);
  }
}

/** Records what a step has built, or forgets a removed step. Deletes its old files that no step builds any more. */
function updateRecordAndCleanUp(step: string, newEntry?: Built[string]): void {
  const { [step]: oldEntry, ...otherSteps } = readRecord();
  const record = newEntry ? { ...otherSteps, [step]: newEntry } : otherSteps;

  const neededFiles = new Set(Object.values(record).flatMap(({ files }) => files));
  for (const file of oldEntry?.files ?? [])
    if (!neededFiles.has(file)) rmSync(join(resourcesFolder, file), { force: true });

  const temporaryFile = join(resourcesFolder, `.built-${process.pid}.json`);
  writeFileSync(temporaryFile, JSON.stringify(record));
  moveFile(temporaryFile, recordFile);
}

/** Runs slow steps one after another in a child process, so that several runners use several cores. */
export class StepRunner {
  #child: ChildProcess | undefined;
  #exit: Promise<unknown[]> | undefined;
  #sourceTimes = '';

  /** Starts a new child if a source was edited: a process loads each module only once, so it would not see the edit. */
  childForNextStep(): ChildProcess {
    const sourceTimes = changeTimes(new Set(steps.flatMap(({ sources }) => sources)));
    if (this.#child?.connected && sourceTimes === this.#sourceTimes) return this.#child;

    this.end();
    this.#sourceTimes = sourceTimes;
    this.#child = fork(script, ['--steps'], { cwd: root, execArgv: ['--import', 'tsx'] });
    this.#exit = once(this.#child, 'exit');
    return this.#child;
  }

  async run({ name }: Step, folder: string): Promise<void> {
    const child = this.childForNextStep();
    // if the child has just ended, sending fails; without the callback, Node would throw that error. `#exit` tells it, too
    child.send({ name, folder }, () => {});
    const [reply] = await Promise.race([once(child, 'message'), this.#exit!]);
    if (reply === 'done') return;

    this.#child = undefined;
    throw new MessageError(`tools/resources.ts: the step "${name}" failed; its error is printed above`);
  }

  /** Without a connection the child gets no more steps, so it ends by itself. */
  end(): void {
    if (this.#child?.connected) this.#child.disconnect();
  }
}

/** Runs the steps that a `StepRunner` sends to this process. */
function runRequestedSteps(): void {
  process.on('message', async ({ name, folder }: { name: string; folder: string }) => {
    try {
      await steps.find((step) => step.name === name)!.run(folder);
    } catch (error) {
      exitWithError(error);
    }
    // if the other process was killed, nobody waits for the reply
    if (process.connected) process.send!('done');
  });
}

async function buildStep(step: Step, runner: StepRunner): Promise<void> {
  const start = performance.now();
  const timesBefore = changeTimes(step.sources);
  const sourcesDigest = digest(root, step.sources);

  // the folder's name contains the process id, because another process may build the same step at the same time
  const folder = join(resourcesFolder, `.${step.name}-${process.pid}`);
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  try {
    await (step.quick ? step.run(folder) : runner.run(step, folder));
  } catch (error) {
    rmSync(folder, { recursive: true, force: true });
    throw error;
  }

  const recordedDigest = readRecord()[step.name]?.sources;
  // the sources have changed meanwhile, and another run has built them as they are now: this result is dropped
  if (recordedDigest !== sourcesDigest && recordedDigest === digest(root, step.sources))
    return rmSync(folder, { recursive: true });

  const files = [...filesBelow(folder)].map((file) => relative(folder, file));
  const filesDigest = digest(folder, files);
  for (const file of files) {
    mkdirSync(dirname(join(resourcesFolder, file)), { recursive: true });
    moveFile(join(folder, file), join(resourcesFolder, file));
  }
  rmSync(folder, { recursive: true });

  // if a source was edited during the run, the files may be outdated: without a digest the step runs again next time
  const haveSourcesChanged = changeTimes(step.sources) !== timesBefore;
  updateRecordAndCleanUp(step.name, { sources: haveSourcesChanged ? '' : sourcesDigest, files, made: filesDigest });
  console.log(`  ${step.name}: ${files.length} files, ${((performance.now() - start) / 1000).toFixed(1)} s`);
}

const isProcessRunning = (id: number): boolean => {
  try {
    return process.kill(id, 0);
  } catch (error) {
    // with any other error the process exists, but belongs to another user
    return (error as NodeJS.ErrnoException).code !== 'ESRCH';
  }
};

/** Deletes temporary files and folders, unless the process whose id is in their name is running. */
function deleteLeftovers(): void {
  for (const name of readdirSync(resourcesFolder)) {
    const [, processId] = /^\..+-(\d+)(?:\.json)?$/.exec(name) ?? [];
    if (processId && !isProcessRunning(Number(processId)))
      rmSync(join(resourcesFolder, name), { recursive: true, force: true });
  }
}

/** Runs the given steps, but not those whose sources and files are unchanged. If one fails, the others still run. */
export async function buildResources(chosen: readonly Step[] = steps): Promise<void> {
  mkdirSync(resourcesFolder, { recursive: true });
  deleteLeftovers();
  const record = readRecord();
  const removedSteps = Object.keys(record).filter((name) => !steps.some((step) => step.name === name));
  for (const name of removedSteps) updateRecordAndCleanUp(name);

  const staleSteps = chosen.filter(({ name, sources }) => {
    const entry = record[name];
    return entry?.sources !== digest(root, sources) || entry.made !== digest(resourcesFolder, entry.files);
  });
  if (staleSteps.length === 0) return;

  console.log(`Building resources: ${staleSteps.map(({ name }) => name).join(', ')} …`);
  const waiting = [...staleSteps];
  const failures: unknown[] = [];
  const buildWaitingSteps = async () => {
    const runner = new StepRunner();
    for (let next = waiting.shift(); next; next = waiting.shift())
      try {
        await buildStep(next, runner);
      } catch (error) {
        failures.push(error);
      }
    runner.end();
  };
  const workerCount = Math.min(availableParallelism(), staleSteps.length);
  await Promise.all(Array.from({ length: workerCount }, buildWaitingSteps));
  if (failures.length > 0) throw failures[0];

  // quick steps only build tables: at the first `npm start`, they end before there are images and sounds to measure
  if (staleSteps.every(({ quick }) => quick)) return;
  const mediaFiles = readdirSync(resourcesFolder)
    .filter((name) => !/^(\.|config|map)/.test(name))
    .flatMap((name) => [...filesBelow(join(resourcesFolder, name))]);
  const bytes = mediaFiles.reduce((sum, file) => sum + statSync(file).size, 0);
  console.log(
    `Size of images, animations, fonts and sounds: ${(bytes / 1e6).toFixed(1)} MB (it should stay below 9 MB)`,
  );
}

export function exitWithError(error: unknown): never {
  console.error(error instanceof MessageError ? error.message : error);
  process.exit(1);
}

async function main(flag?: string): Promise<void> {
  if (flag === '--steps') return runRequestedSteps();

  const wantsQuickSteps = flag === '--quick';
  const chosen = flag ? steps.filter(({ quick = false }) => quick === wantsQuickSteps) : steps;
  process.send?.({ sources: chosen.flatMap(({ sources }) => sources) });
  await buildResources(chosen);

  const record = readRecord();
  process.send?.({ made: chosen.map(({ name }) => record[name]?.made).join() });
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await main(process.argv[2]).catch(exitWithError);
