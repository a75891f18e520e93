/** `npm run resources`: runs the steps that fill `resources/`, side by side, and only those whose sources changed.
 *  `--quick` and `--slow` choose among them; the dev server, which starts both, hears what was read and made. */
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname, join, relative } from 'node:path/posix';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { MessageError } from '../data/slip';
import { type Step, steps } from './steps/index';

const root = fileURLToPath(new URL('..', import.meta.url));
const target = join(root, 'resources');
const record = join(target, '.built.json');

/** What each step has made: the digest of its sources at that time, and that of its files. */
type Built = Record<string, { sources: string; files: string[]; made: string }>;

const readRecord = (): Built => (existsSync(record) ? JSON.parse(readFileSync(record, 'utf8')) : {});

function* filesBelow(path: string): Generator<string> {
  if (!existsSync(path)) return;
  if (!statSync(path).isDirectory()) yield path;
  else for (const name of readdirSync(path).sort()) yield* filesBelow(join(path, name));
}

/** Of files, and of all that lies in folders. */
function digest(folder: string, paths: readonly string[]): string {
  const hash = createHash('sha256');
  for (const path of paths)
    for (const file of filesBelow(join(folder, path))) hash.update(relative(folder, file)).update(readFileSync(file));
  return hash.digest('hex');
}

const nap = new Int32Array(new SharedArrayBuffer(4));
/** Windows lets nobody replace a file while somebody reads it: tries again for up to two seconds. */
function replace(old: string, file: string, end = performance.now() + 2000): void {
  try {
    renameSync(file, old);
  } catch (error) {
    const { code = '' } = error as NodeJS.ErrnoException;
    if (!['EPERM', 'EACCES', 'EBUSY'].includes(code) || performance.now() > end) throw error;
    Atomics.wait(nap, 0, 0, 20);
    replace(old, file, end);
  }
}

/** Writes into the record what a step has made, or that there is no such step. Files that nobody makes any more go. */
function note(step: string, made?: Built[string]): void {
  const { [step]: last, ...others } = readRecord();
  const built = made ? { ...others, [step]: made } : others;
  const kept = new Set(Object.values(built).flatMap(({ files }) => files));
  for (const old of last?.files ?? []) if (!kept.has(old)) rmSync(join(target, old), { force: true });
  const written = join(target, `.built-${process.pid}.json`);
  writeFileSync(written, JSON.stringify(built));
  replace(record, written);
}

/** In a process of its own, so that every core has something to draw. */
function runAside(step: Step, folder: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = fileURLToPath(import.meta.url);
    const child = spawn(process.execPath, ['--import', 'tsx', script, '--step', step.name, folder], {
      cwd: root,
      stdio: 'inherit',
    });
    child.on('error', reject);
    child.on('exit', (code) => (code === 0 ? resolve() : reject(new MessageError(`resources: "${step.name}" failed`))));
  });
}

async function build(step: Step): Promise<void> {
  const start = performance.now();
  const changes = () =>
    step.sources.flatMap((path) => [...filesBelow(join(root, path))].map((file) => statSync(file).ctimeMs)).join();
  const before = changes();
  const sources = digest(root, step.sources);
  // Two runs may go on side by side.
  const folder = join(target, `.${step.name}-${process.pid}`);
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  try {
    await (step.quick ? step.run(folder) : runAside(step, folder));
  } catch (error) {
    rmSync(folder, { recursive: true, force: true });
    throw error;
  }
  const other = readRecord()[step.name]?.sources;
  // another run was faster, and read the sources after they had changed
  if (other !== sources && other === digest(root, step.sources)) return rmSync(folder, { recursive: true });
  const files = [...filesBelow(folder)].map((file) => relative(folder, file));
  const made = digest(folder, files);
  for (const file of files) {
    mkdirSync(dirname(join(target, file)), { recursive: true });
    replace(join(target, file), join(folder, file));
  }
  rmSync(folder, { recursive: true });
  // an edit that was undone meanwhile may be in it: then it runs again next time
  note(step.name, { sources: changes() === before ? sources : '', files, made });
  console.log(`  ${step.name}: ${files.length} files, ${((performance.now() - start) / 1000).toFixed(1)} s`);
}

const isRunning = (id: number): boolean => {
  try {
    return process.kill(id, 0);
  } catch (error) {
    // it may be somebody else's
    return (error as NodeJS.ErrnoException).code !== 'ESRCH';
  }
};

/** What runs that were killed have left. */
function clearUp(): void {
  for (const name of readdirSync(target)) {
    const [, run] = /^\..+-(\d+)(?:\.json)?$/.exec(name) ?? [];
    if (run && !isRunning(Number(run))) rmSync(join(target, name), { recursive: true, force: true });
  }
}

/** Runs the stale ones of the given steps. A fault in one does not hold up the others. */
export async function buildResources(chosen: readonly Step[] = steps): Promise<void> {
  mkdirSync(target, { recursive: true });
  clearUp();
  const built = readRecord();
  for (const name of Object.keys(built)) if (!steps.some((step) => step.name === name)) note(name);
  const stale = chosen.filter(({ name, sources }) => {
    const last = built[name];
    return last?.sources !== digest(root, sources) || last.made !== digest(target, last.files);
  });
  if (stale.length === 0) return;
  console.log(`Building resources: ${stale.map(({ name }) => name).join(', ')} …`);
  const waiting = [...stale];
  const failures: unknown[] = [];
  const worker = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift())
      try {
        await build(next);
      } catch (error) {
        failures.push(error);
      }
  };
  await Promise.all(Array.from({ length: Math.min(availableParallelism(), stale.length) }, worker));
  if (failures.length > 0) throw failures[0];
  const seenAndHeard = readdirSync(target)
    .filter((name) => !/^(\.|config|map)/.test(name))
    .flatMap((name) => [...filesBelow(join(target, name))]);
  const bytes = seenAndHeard.reduce((sum, file) => sum + statSync(file).size, 0);
  console.log(`Pictures, figures, fonts and sound: ${(bytes / 1e6).toFixed(1)} MB (at most 9)`);
}

export function giveUp(error: unknown): never {
  console.error(error instanceof MessageError ? error.message : error);
  process.exit(1);
}

async function main(flag?: string, name?: string, folder?: string): Promise<void> {
  if (flag === '--step') return steps.find((step) => step.name === name)?.run(folder!);
  const chosen = flag ? steps.filter(({ quick }) => (quick ?? false) === (flag === '--quick')) : steps;
  process.send?.({ sources: chosen.flatMap(({ sources }) => sources) });
  await buildResources(chosen);
  const built = readRecord();
  process.send?.({ made: chosen.map(({ name }) => built[name]?.made).join() });
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await main(...process.argv.slice(2)).catch(giveUp);
