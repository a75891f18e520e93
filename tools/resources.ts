/** `npm run resources`: runs the steps that fill `resources/`, side by side, and only those whose sources changed.
 *  `--quick` and `--slow` choose among them; the dev server, which starts both, hears what was read and made. */
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { cpus } from 'node:os';
import { dirname, join, relative } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { Slip } from '../data/slip';
import { type Step, steps } from './steps/index';

const root = dirname(dirname(fileURLToPath(import.meta.url)));
const target = join(root, 'resources');
const record = join(target, '.built.json');

/** Of each step: the digest of its sources when it last ran, and the files it made. */
type Built = Record<string, { digest: string; files: string[] }>;

const readRecord = (): Built => (existsSync(record) ? JSON.parse(readFileSync(record, 'utf8')) : {});

function* filesBelow(path: string): Generator<string> {
  if (!existsSync(path)) return;
  if (!statSync(path).isDirectory()) yield path;
  else for (const name of readdirSync(path).sort()) yield* filesBelow(join(path, name));
}

function digest(step: Step): string {
  const hash = createHash('sha256');
  for (const source of step.sources)
    for (const file of filesBelow(join(root, source))) {
      hash.update(relative(root, file));
      hash.update(readFileSync(file));
    }
  return hash.digest('hex');
}

/** Writes the record anew; files that only the last one names go. */
function note(last: Built, built: Built): void {
  const filesOf = (some: Built) => Object.values(some).flatMap(({ files }) => files);
  const made = new Set(filesOf(built));
  for (const old of filesOf(last)) if (!made.has(old)) rmSync(join(target, old), { force: true });
  const written = join(target, `.built-${process.pid}.json`);
  writeFileSync(written, JSON.stringify(built));
  renameSync(written, record);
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
    child.on('exit', (code) => (code === 0 ? resolve() : reject(new Slip(`resources: "${step.name}" failed`))));
  });
}

const isSame = (one: string, other: string) => existsSync(other) && readFileSync(one).equals(readFileSync(other));

/** Tells whether any file differs from what was there. */
async function build(step: Step, sum: string): Promise<boolean> {
  const start = performance.now();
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
  const before = readRecord()[step.name];
  // another run was faster, and read the sources after they had changed
  if (before?.digest !== sum && before?.digest === digest(step)) {
    rmSync(folder, { recursive: true });
    return true;
  }
  const files = [...filesBelow(folder)].map((file) => relative(folder, file));
  const differs =
    before?.files.length !== files.length || files.some((file) => !isSame(join(folder, file), join(target, file)));
  for (const file of files) {
    mkdirSync(dirname(join(target, file)), { recursive: true });
    renameSync(join(folder, file), join(target, file));
  }
  rmSync(folder, { recursive: true });
  const last = readRecord();
  note(last, { ...last, [step.name]: { digest: sum, files } });
  console.log(`  ${step.name}: ${files.length} files, ${((performance.now() - start) / 1000).toFixed(1)} s`);
  return differs;
}

const isRunning = (id: number): boolean => {
  try {
    return process.kill(id, 0);
  } catch (error) {
    // it may be somebody else's
    return (error as NodeJS.ErrnoException).code !== 'ESRCH';
  }
};

/** What runs that were killed have left: a build of the game would take it for pictures of the game. */
function clearUp(): void {
  for (const name of readdirSync(target)) {
    const [, run] = /^\..+-(\d+)(?:\.json)?$/.exec(name) ?? [];
    if (run && !isRunning(Number(run))) rmSync(join(target, name), { recursive: true, force: true });
  }
}

/** Runs the stale ones of the given steps; tells whether anything looks or sounds different now. A fault in one does not
 *  hold up the others. */
export async function buildResources(chosen: readonly Step[] = steps): Promise<boolean> {
  mkdirSync(target, { recursive: true });
  clearUp();
  const last = readRecord();
  const names = steps.map(({ name }) => name);
  const built = Object.fromEntries(Object.entries(last).filter(([name]) => names.includes(name)));
  if (Object.keys(built).length < Object.keys(last).length) note(last, built);
  const stale = chosen
    .map((step) => ({ step, sum: digest(step) }))
    .filter(({ step, sum }) => {
      const last = built[step.name];
      return last?.digest !== sum || last.files.some((file) => !existsSync(join(target, file)));
    });
  if (stale.length === 0) return false;
  console.log(`Building resources: ${stale.map(({ step }) => step.name).join(', ')} …`);
  const waiting = [...stale];
  const failures: unknown[] = [];
  let differs = false;
  const worker = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift())
      try {
        differs = (await build(next.step, next.sum)) || differs;
      } catch (error) {
        failures.push(error);
      }
  };
  await Promise.all(Array.from({ length: Math.min(cpus().length, stale.length) }, worker));
  if (failures.length > 0) throw failures[0];
  const seenAndHeard = readdirSync(target)
    .filter((name) => !/^(\.|config|map)/.test(name))
    .flatMap((name) => [...filesBelow(join(target, name))]);
  const bytes = seenAndHeard.reduce((sum, file) => sum + statSync(file).size, 0);
  console.log(`Pictures, figures, fonts and sound: ${(bytes / 1e6).toFixed(1)} MB (at most 9)`);
  return differs;
}

export function giveUp(error: unknown): never {
  console.error(error instanceof Slip ? error.message : error);
  process.exit(1);
}

async function main(flag?: string, name?: string, folder?: string): Promise<void> {
  if (flag === '--step') return steps.find((step) => step.name === name)?.run(folder!);
  const chosen = flag ? steps.filter(({ quick }) => (quick ?? false) === (flag === '--quick')) : steps;
  process.send?.({ sources: chosen.flatMap(({ sources }) => sources) });
  const differs = await buildResources(chosen);
  process.send?.({ differs });
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await main(...process.argv.slice(2)).catch(giveUp);
