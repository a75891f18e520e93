import { defineConfig } from 'vitest/config';
// refuses wrong settings before a page is served or a test runs
import './src/common/settings.ts';
import { early } from './tools/early.ts';
import { licenses } from './tools/licenses.ts';
import { release } from './tools/release.ts';

/** Build settings are environment variables that begin with TOLVANE_; `src/common/settings.ts` reads them. */
const settings = Object.fromEntries(Object.entries(process.env).filter(([name]) => name.startsWith('TOLVANE_')));

/** Faults tell whose they are. */
const keepNames = { class: true, function: false };

export default defineConfig(({ command, mode }) => ({
  base: './',
  publicDir: false,
  appType: 'mpa',
  define: { __SETTINGS__: JSON.stringify(settings), __BUILT__: `${command === 'build'}` },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 900,
    // players get the game alone, the browser's tests its other pages, too
    rolldownOptions: {
      input: mode === 'production' ? 'index.html' : ['index.html', 'sandbox.html', 'shell.html'],
      output: { minify: { mangle: { keepNames }, compress: { keepNames } } },
    },
  },
  plugins: [release(mode === 'production'), early(), licenses()],
  test: {
    // the game logs much, and tests provoke its faults; `--silent=false` shows it all
    silent: 'passed-only',
    projects: [
      // seconds on a quiet machine, but more than half a minute on a busy one
      { extends: true, test: { name: 'unit', include: ['test/**/*.test.ts'], testTimeout: 120_000 } },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['e2e/**/*.test.ts'],
          testTimeout: 180_000,
          hookTimeout: 60_000,
          // a browser without graphics hardware keeps two cores busy
          maxWorkers: 3,
          // with a number of workers of its own it has to wait for the unit tests
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
}));
