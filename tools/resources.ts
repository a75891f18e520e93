/** `npm run resources`: runs the steps that fill `resources/`, side by side, and only those whose sources changed. */
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { cpus } from 'node:os';
import { dirname, join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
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

/** Each step works in a process and an empty folder of its own. */
function runAside(step: Step, folder: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = fileURLToPath(import.meta.url);
    const child = spawn(process.execPath, ['--import', 'tsx', script, '--step', step.name, folder], {
      cwd: root,
      stdio: 'inherit',
    });
    child.on('error', reject);
    child.on('exit', (code) => (code === 0 ? resolve() : reject(new Error(`resources: "${step.name}" failed`))));
  });
}

async function build(step: Step, sum: string): Promise<void> {
  const start = performance.now();
  // Two runs may go on side by side.
  const folder = join(target, `.${step.name}-${process.pid}`);
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  await runAside(step, folder);
  const files = [...filesBelow(folder)].map((file) => relative(folder, file));
  for (const file of files) {
    mkdirSync(dirname(join(target, file)), { recursive: true });
    renameSync(join(folder, file), join(target, file));
  }
  rmSync(folder, { recursive: true });
  for (const old of readRecord()[step.name]?.files ?? [])
    if (!files.includes(old)) rmSync(join(target, old), { force: true });
  writeFileSync(`${folder}.json`, JSON.stringify({ ...readRecord(), [step.name]: { digest: sum, files } }));
  renameSync(`${folder}.json`, record);
  console.log(`  ${step.name}: ${files.length} files, ${((performance.now() - start) / 1000).toFixed(1)} s`);
}

async function main(): Promise<void> {
  mkdirSync(target, { recursive: true });
  const built = readRecord();
  const stale = steps
    .map((step) => ({ step, sum: digest(step) }))
    .filter(({ step, sum }) => {
      const last = built[step.name];
      return last?.digest !== sum || last.files.some((file) => !existsSync(join(target, file)));
    });
  if (stale.length === 0) return;
  console.log(`Building resources: ${stale.map(({ step }) => step.name).join(', ')} …`);
  const waiting = [...stale];
  const worker = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) await build(next.step, next.sum);
  };
  await Promise.all(Array.from({ length: Math.min(cpus().length, stale.length) }, worker));
  const seenAndHeard = [...filesBelow(target)].filter((file) => !/^(\.|config|map)/.test(relative(target, file)));
  const bytes = seenAndHeard.reduce((sum, file) => sum + statSync(file).size, 0);
  console.log(`Pictures, figures, fonts and sound: ${(bytes / 1e6).toFixed(1)} MB (at most 9)`);
}

const [flag, name, folder] = process.argv.slice(2);
if (flag === '--step') await steps.find((step) => step.name === name)?.run(folder!);
else
  await main().catch((error: Error) => {
    console.error(error.message);
    process.exitCode = 1;
  });
