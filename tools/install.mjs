// Installs the packages if some are missing, or not those of the lock file. Needs nothing but Node.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
const lock = `${root}/package-lock.json`;
/** npm's own list of the packages it has installed; npm writes this file last. */
const installedList = `${root}/node_modules/.package-lock.json`;

/** Runs a command in the project's folder and hands its output through; the exit code comes back. */
export function run(command, args, options = {}) {
  const done = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (done.error) console.error(`${command}: ${done.error.message}`);
  return done.status ?? 1;
}

/** The packages that a lock file lists, by their paths. */
const readPackages = (file) => JSON.parse(readFileSync(file, 'utf8')).packages;

/** Whether a package runs on this system or processor. A list like ['!win32'] names those that it does not run on. */
const runsOn = (names, own) => !names || names.includes(own) || names[0].startsWith('!');

/** Whether `node_modules` holds the packages of the lock file, built for this machine. */
function isInstalled() {
  try {
    const installed = readPackages(installedList);

    const isUsable = Object.entries(installed).every(
      ([path, { os, cpu }]) =>
        existsSync(`${root}/${path}/package.json`) && runsOn(os, process.platform) && runsOn(cpu, process.arch),
    );

    const { '': _project, ...wanted } = readPackages(lock);
    const isCurrent = Object.entries(wanted).every(([path, { version, optional }]) =>
      path in installed ? installed[path].version === version : optional,
    );

    return isUsable && isCurrent;
  } catch {
    // a list is missing or damaged; if it is the lock file, npm says what is wrong with it
    return false;
  }
}

/** Runs npm and returns its exit code. After Ctrl+C npm removes what it has installed so far, which would break an install
 *  that begins meanwhile, so this waits for the end of npm. A second Ctrl+C ends npm at once. */
function runNpm(command) {
  return new Promise((resolve) => {
    // on Windows npm only runs in a shell
    const npm = spawn(command, { cwd: root, stdio: 'inherit', shell: true });
    let interrupted = 0;
    const interrupt = () => {
      interrupted ||= Date.now();
      // `npm start` passes every Ctrl+C on, so a single one arrives twice within some milliseconds
      if (Date.now() - interrupted > 300) npm.kill('SIGKILL');
    };
    process.on('SIGINT', interrupt);
    npm.on('exit', (code) => {
      process.off('SIGINT', interrupt);
      resolve(code ?? 1);
    });
  });
}

export async function install() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major === 20 ? minor < 19 : major === 22 ? minor < 12 : major < 23) {
    console.error(`Tolvane needs Node 20.19, 22.12 or newer; this is ${process.versions.node}.`);
    process.exit(1);
  }
  if (isInstalled()) return;
  console.log('Installing packages (once; about a minute on a slow line) …');
  // all of them, also where NODE_ENV or npm's settings say otherwise
  const npm = 'npm ci --include=dev --include=optional --no-fund --no-audit --loglevel=error';
  const code = await runNpm(npm);
  // npm sometimes reports success though it has not finished
  if (code !== 0 || !existsSync(installedList)) {
    console.error('The packages could not be installed; see the lines above.');
    process.exit(code || 1);
  }
}
