// `npm test`: checks the code and runs all tests, those in a browser only if it finds one and the build works.
// `npm test home panel` runs only unit tests that have one of these words in their path.
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { installIfNeeded, root, runCommand } from './install.mjs';

await installIfNeeded();
const node = process.execPath;
const modules = `${root}/node_modules`;
let passed = 0;
let failed = 0;

function runCheck(title, args) {
  console.log(`\n— ${title}`);
  const isPassed = runCommand(node, args) === 0;
  if (isPassed) passed++;
  else failed++;
  return isPassed;
}

function runTests(project) {
  const report = `${modules}/.report-${project}.json`;
  rmSync(report, { force: true });
  const code = runCommand(node, [
    `${modules}/vitest/vitest.mjs`,
    'run',
    '--project',
    project,
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${report}`,
  ]);

  const { numPassedTests = 0, numFailedTests = 0 } = existsSync(report) ? JSON.parse(readFileSync(report, 'utf8')) : {};
  passed += numPassedTests;
  failed += numFailedTests;
  // an error outside all tests, as in a test file that can't be loaded
  if (code !== 0 && numFailedTests === 0) failed++;
}

const words = process.argv.slice(2);
if (words.length > 0) {
  const code = runCommand(node, ['--import', 'tsx', 'tools/resources.ts']);
  process.exit(code || runCommand(node, [`${modules}/vitest/vitest.mjs`, 'run', '--project', 'unit', ...words]));
}

runCheck('format, lint, import cycles', [`${modules}/@biomejs/biome/bin/biome`, 'check', '--error-on-warnings', '.']);
runCheck('imports between folders', ['--import', 'tsx', 'tools/borders.ts']);
runCheck('types', [`${modules}/typescript/bin/tsc`]);
runCheck('resources', ['--import', 'tsx', 'tools/resources.ts']);
console.log('\n— unit tests');
runTests('unit');

const { findBrowser } = await import('./browser.mjs');
const browser = await findBrowser();
const advice = 'Install Chromium, Chrome or Edge, or set CHROMIUM to the path of a browser.';
if (browser) {
  process.env.CHROMIUM = browser;
  if (runCheck('build, and tests in a browser', ['--import', 'tsx', 'tools/build.ts', '--tests'])) runTests('browser');
} else if (process.env.CI) {
  console.log(`\nFAILED: the browser tests could not run, since no browser was found. ${advice}`);
  failed++;
} else console.log(`\nLEFT OUT: the browser tests, since no browser was found. ${advice}`);

console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed === 0 ? 0 : 1);
