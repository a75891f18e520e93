/*
 * These tests run `installIfNeeded` in real child processes, inside a small temporary project
 * whose only package is the local folder `tool`. Each test gets a new project, shared through
 * `root`. Most tests let a first start install everything, change something on disk, and then look
 * at whether the next starts install again. A start counts as installing if it prints anything to
 * its standard output. The last test interrupts an install that is still running.
 */
import { spawn, spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { afterEach, beforeEach, expect, test } from 'vitest';

let root: string;
const write = (file: string, content: object) => writeFileSync(join(root, file), JSON.stringify(content));
/**
 * The version stands both in the tool's own package.json and in the lock file, so both must change
 * together. npm links a `file:` package into node_modules, hence the two entries for it.
 */
const writeProject = (toolVersion: string) => {
  write('tool/package.json', { name: 'tool', version: toolVersion });
  write('package-lock.json', {
    lockfileVersion: 3,
    packages: {
      '': { devDependencies: { tool: 'file:tool' } },
      tool: { version: toolVersion, dev: true },
      'node_modules/tool': { resolved: 'tool', link: true },
    },
  });
};
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'install-'));
  mkdirSync(join(root, 'tool'));
  write('package.json', { devDependencies: { tool: 'file:tool' } });
  writeProject('1.0.0');
  // The script is copied so that it runs from within the temporary project and not from the real
  // one.
  cpSync('tools/install.mjs', join(root, 'tools/install.mjs'));
});
afterEach(() => rmSync(root, { recursive: true }));

/**
 * Code given with `-e` resolves a relative import from the working directory, which `start` sets
 * to `root`.
 */
const installCode = "import('./tools/install.mjs').then(({ installIfNeeded }) => installIfNeeded())";
/**
 * With NODE_ENV=production npm leaves out devDependencies by default. `tool` is one, so an install
 * that didn't ask for them would miss it.
 */
const env = { ...process.env, NODE_ENV: 'production' };
/** Whether the start installed packages. */
const start = () =>
  spawnSync(process.execPath, ['-e', installCode], { cwd: root, env, encoding: 'utf8' }).stdout !== '';
/**
 * On Windows npm is a command script, which needs a shell to run.
 */
const npm = (command: string) => spawnSync(`npm ${command}`, { cwd: root, shell: true });

test('the first start installs all packages, even with NODE_ENV=production, and the second start none', () => {
  const installs = [start(), start()];
  const isInstalled = existsSync(join(root, 'node_modules/tool'));
  expect([installs, isInstalled]).toEqual([[true, false], true]);
});

/**
 * npm records here what it has really put into node_modules, as opposed to package-lock.json,
 * which says what should be there.
 */
const npmList = 'node_modules/.package-lock.json';
// Each row has a title, whether the start after the change should install, and the change itself.
test.each([
  ['installs nothing after a plain npm ci', false, () => npm('ci')],
  [
    'installs the old packages after a reverted update',
    true,
    () => {
      // The install has to run between the two writes: node_modules then records 2.0.0 while the
      // lock file asks for 1.0.0 again.
      writeProject('2.0.0');
      npm('install');
      writeProject('1.0.0');
    },
  ],
  ['installs a package that is missing', true, () => rmSync(join(root, 'node_modules/tool'))],
  ['installs all packages after an install that did not finish', true, () => rmSync(join(root, npmList))],
  [
    'installs packages again that were built for another system',
    true,
    () => {
      // Only the `os` of the installed package changes. Its version still matches the lock file,
      // so comparing versions alone would find nothing to do.
      const { packages } = JSON.parse(readFileSync(join(root, npmList), 'utf8'));
      write(npmList, { packages: { ...packages, tool: { ...packages.tool, os: ['another'] } } });
    },
  ],
  [
    'installs nothing when only an optional package is missing',
    false,
    () => {
      const lock = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'));
      write('package-lock.json', {
        packages: { ...lock.packages, 'node_modules/other': { version: '1.0.0', optional: true } },
      });
    },
  ],
  [
    'installs an optional package for this machine that is missing',
    true,
    () => {
      const { platform, arch } = process;
      // The system and processor come from the running machine, so the package suits it wherever
      // the test runs. Being optional is then no reason to leave it out.
      const native = { optional: true, os: [platform], cpu: [arch] };
      mkdirSync(join(root, 'native'));
      write('native/package.json', { name: 'native', version: '1.0.0' });
      write('package.json', {
        devDependencies: { tool: 'file:tool' },
        optionalDependencies: { native: 'file:native' },
      });
      const { packages } = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'));
      write('package-lock.json', {
        lockfileVersion: 3,
        packages: {
          ...packages,
          '': { devDependencies: { tool: 'file:tool' }, optionalDependencies: { native: 'file:native' } },
          native: { ...native, version: '1.0.0' },
          'node_modules/native': { ...native, resolved: 'native', link: true },
        },
      });
    },
  ],
])('a start %s', (_title, installs, change) => {
  // This start brings the project to a fully installed state, so that only `change` can cause the
  // next install.
  start();
  change();
  // The second value is false in each row: one install must be enough to repair the project, or
  // every start would install again.
  expect([start(), start()]).toEqual([installs, false]);
});

// Windows can't send a signal to a group of processes
test.skipIf(process.platform === 'win32')(
  'after Ctrl+C the start says that it is stopping, and ends only when npm has ended',
  async () => {
    // npm runs the project's own `install` script as part of an install, which keeps npm busy
    // until the signal comes.
    write('package.json', { devDependencies: { tool: 'file:tool' }, scripts: { install: 'node slow.cjs' } });
    // The script writes `running` last, when its SIGINT handler is in place. After the signal it
    // takes another second before it writes `ended`, and the long timer keeps it alive until then.
    writeFileSync(
      join(root, 'slow.cjs'),
      `const { writeFileSync } = require('node:fs');
    process.on('SIGINT', () => setTimeout(() => { writeFileSync('ended', ''); process.exit(1); }, 1000));
    setTimeout(() => {}, 60_000);
    writeFileSync('running', '');`,
    );

    // `detached` gives the child a process group of its own. The negative pid below signals that
    // whole group, as Ctrl+C in a terminal does, without hitting the test runner.
    const child = spawn(process.execPath, ['-e', installCode], { cwd: root, env, detached: true });
    let output = '';
    child.stdout.on('data', (text) => {
      output += text;
    });
    const end = new Promise((resolve) => child.on('exit', resolve));
    while (!existsSync(join(root, 'running'))) await setTimeout(20);
    process.kill(-child.pid!, 'SIGINT');
    // The exit code would be null if the signal had killed the start. `ended` must exist by then,
    // which shows that the start has waited for npm's script.
    expect([await end, existsSync(join(root, 'ended'))]).toEqual([expect.any(Number), true]);
    expect(output).toContain('Stopping');
  },
);
