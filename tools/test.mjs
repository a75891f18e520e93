// `npm test`: installs packages and builds resources if needed, then checks the code, and runs all tests, also in a
// browser. `npm test home panel` runs only unit tests that have one of these words in their path.
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { install, root, run } from './install.mjs';

await install();
const node = process.execPath;
const bin = `${root}/node_modules`;
let passed = 0;
let failed = 0;

function check(title, args) {
  console.log(`\n— ${title}`);
  const ok = run(node, args) === 0;
  if (ok) passed++;
  else failed++;
  return ok;
}

function tests(project) {
  const report = `${root}/node_modules/.report-${project}.json`;
  rmSync(report, { force: true });
  const code = run(node, [
    `${bin}/vitest/vitest.mjs`,
    'run',
    '--project',
    project,
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${report}`,
  ]);
  const counts = existsSync(report) ? JSON.parse(readFileSync(report, 'utf8')) : {};
  passed += counts.numPassedTests ?? 0;
  failed += counts.numFailedTests ?? 0;
  if (code !== 0 && !counts.numFailedTests) failed++; // an error outside all tests, as in a test file that can't be loaded
}

const areas = process.argv.slice(2);
if (areas.length > 0) {
  const built = run(node, ['--import', 'tsx', 'tools/resources.ts']);
  process.exit(built || run(node, [`${bin}/vitest/vitest.mjs`, 'run', '--project', 'unit', ...areas]));
}

check('format, lint, import circles', [`${bin}/@biomejs/biome/bin/biome`, 'check', '--error-on-warnings', '.']);
check('import order', ['--import', 'tsx', 'tools/borders.ts']);
check('types', [`${bin}/typescript/bin/tsc`]);
check('resources', ['--import', 'tsx', 'tools/resources.ts']);
console.log('\n— tests');
tests('unit');

const { findBrowser } = await import('./browser.mjs');
const browser = await findBrowser();
if (browser) {
  process.env.CHROMIUM = browser;
  if (check('build', ['--import', 'tsx', 'tools/build.ts', '--pages'])) tests('browser');
} else if (process.env.CI) {
  console.log('\nNo Chromium was found: the browser part could not run.');
  failed++;
} else console.log('\nLEFT OUT: the browser part. Install Chromium or name one in CHROMIUM to run it.');

console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed === 0 ? 0 : 1);
