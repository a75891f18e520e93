// Brings the packages up to date when they are missing or older than the lock file. Needs nothing but Node.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
const lock = `${root}/package-lock.json`;
const mark = `${root}/node_modules/.installed-lock`;

/** Runs a command in the project's folder and hands its output through; the exit code comes back. */
export function run(command, args, options = {}) {
  const done = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (done.error) console.error(`${command}: ${done.error.message}`);
  return done.status ?? 1;
}

export function install() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major === 20 ? minor < 19 : major === 22 ? minor < 12 : major < 23) {
    console.error(`Tolvane needs Node 20.19, 22.12 or newer; this is ${process.versions.node}.`);
    process.exit(1);
  }
  // some packages bring programs of their own for each system
  const wanted = `${process.platform} ${process.arch}\n${readFileSync(lock, 'utf8')}`;
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return;
  console.log('Installing packages (once; about a minute on a slow line) …');
  // all of them, also where NODE_ENV or npm's settings say otherwise; on Windows npm only runs in a shell
  const npm = 'npm ci --include=dev --include=optional --no-fund --no-audit --loglevel=error';
  const code = run(npm, [], { shell: true });
  // npm writes this file last, and may tell success without it
  if (code !== 0 || !existsSync(`${root}/node_modules/.package-lock.json`)) {
    console.error('The packages could not be installed; see the lines above.');
    process.exit(code || 1);
  }
  writeFileSync(mark, wanted);
}
