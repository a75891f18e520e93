// Installs the packages if needed. Imports only what is part of Node, since packages may be missing.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
const lock = `${root}/package-lock.json`;
/** npm's own list of the packages it has installed; npm writes this file last. */
const installedList = `${root}/node_modules/.package-lock.json`;

/** Runs a command in the project's folder, shows its output, and returns its exit code (1 if it has none). */
export function runCommand(command, args) {
  const { error, status } = spawnSync(command, args, { cwd: root, stdio: 'inherit' });
  if (error) console.error(`${command} could not be run: ${error.message}`);
  return status ?? 1;
}

const packagesByPath = (lockFile) => JSON.parse(readFileSync(lockFile, 'utf8')).packages;

/** Whether a package supports this system or processor (`own`). Always true for lists like ['!win32']. */
const supports = (names, own) => !names || names.includes(own) || names[0].startsWith('!');

/** The C library of this system; undefined if it isn't Linux. */
function ownLibc() {
  if (process.platform !== 'linux') return undefined;
  return process.report.getReport().header.glibcVersionRuntime ? 'glibc' : 'musl';
}
/** Whether a package has programs for exactly this kind of machine, such as Vite's native part. */
const isMadeForThisMachine = ({ os, cpu, libc }) =>
  os?.includes(process.platform) && cpu?.includes(process.arch) && (!libc || libc.includes(ownLibc()));

/** Whether `node_modules` has the lock file's packages. Optional ones may be missing, but not those for this machine:
 *  npm also leaves them out if their download fails, and still reports success. */
function isInstalled() {
  try {
    const installed = packagesByPath(installedList);

    const isUsable = Object.entries(installed).every(
      ([path, { os, cpu }]) =>
        existsSync(`${root}/${path}/package.json`) && supports(os, process.platform) && supports(cpu, process.arch),
    );

    const { '': _project, ...wanted } = packagesByPath(lock);
    const isCurrent = Object.entries(wanted).every(([path, entry]) =>
      path in installed ? installed[path].version === entry.version : entry.optional && !isMadeForThisMachine(entry),
    );

    return isUsable && isCurrent;
  } catch {
    // `installedList` or `lock` is missing or damaged; if it is `lock`, `npm ci` will complain about that
    return false;
  }
}

/** Runs npm, and waits until it has ended: after Ctrl+C npm removes the packages that it has installed so far, which
 *  would break a new install. A second Ctrl+C ends the wait, unless it comes at once. */
function runNpm(commandLine) {
  return new Promise((resolve) => {
    // on Windows npm only runs in a shell
    const npm = spawn(commandLine, { cwd: root, stdio: 'inherit', shell: true });

    let firstInterrupt = 0;
    const onInterrupt = () => {
      if (!firstInterrupt) console.log('\nStopping: npm first removes the packages that it has installed so far …');
      firstInterrupt ||= Date.now();
      // `npm start` may pass Ctrl+C on, too: then the first one comes twice within some milliseconds
      if (Date.now() - firstInterrupt > 300) npm.kill('SIGKILL');
    };
    process.on('SIGINT', onInterrupt);

    npm.on('exit', (code) => {
      process.off('SIGINT', onInterrupt);
      resolve(code ?? 1);
    });
  });
}

/** Ends the program if this version of Node is not supported, or if the packages can't be installed. */
export async function installIfNeeded() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  const isSupported = (major === 20 && minor >= 19) || (major === 22 && minor >= 12) || major > 22;
  if (!isSupported) {
    console.error(`Tolvane needs Node 20.19, 22.12 or newer, but this is Node ${process.versions.node}.`);
    process.exit(1);
  }
  if (isInstalled()) return;

  console.log('Installing packages (only once; takes about a minute on a slow connection) …');
  // includes development and optional packages even if NODE_ENV or npm's settings exclude them
  const npm = 'npm ci --include=dev --include=optional --no-fund --no-audit --loglevel=error';
  const code = await runNpm(npm);
  // npm may exit with 0 although it has not written this file
  if (code !== 0 || !existsSync(installedList)) {
    console.error('The packages could not be installed. If npm printed an error, it is above.');
    process.exit(code || 1);
  }
}
