import { defineConfig } from 'vitest/config';
// throws if a setting is wrong, before a page is served or a test runs
import './src/common/settings.ts';
import { preloadLinksAndLogo } from './tools/early.ts';
import { licenses } from './tools/licenses.ts';
import { hashedResources } from './tools/release.ts';

/** Build settings are environment variables that begin with TOLVANE_; `src/common/settings.ts` reads them. */
const settings = Object.fromEntries(Object.entries(process.env).filter(([name]) => name.startsWith('TOLVANE_')));

/** Class names survive minifying, so that logged errors name the class. */
const keepNames = { class: true, function: false };

export default defineConfig(({ command, mode }) => ({
  base: './',
  publicDir: false,
  appType: 'mpa',
  define: { __SETTINGS__: JSON.stringify(settings), __BUILT__: `${command === 'build'}` },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 900,
    // players get only the game's page; builds for tests contain the other pages, too
    rolldownOptions: {
      input: mode === 'production' ? 'index.html' : ['index.html', 'sandbox.html', 'shell.html'],
      output: { minify: { mangle: { keepNames }, compress: { keepNames } } },
    },
  },
  plugins: [hashedResources(), preloadLinksAndLogo(), licenses()],
  test: {
    // hides what passed tests log; `--silent=false` shows it
    silent: 'passed-only',
    projects: [
      // the slowest tests take seconds on an idle machine, but may take more than half a minute on a busy one
      { extends: true, test: { name: 'unit', include: ['test/**/*.test.ts'], testTimeout: 120_000 } },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['e2e/**/*.test.ts'],
          testTimeout: 180_000,
          hookTimeout: 60_000,
          // without a GPU each browser keeps about two cores busy
          maxWorkers: 3,
          // runs after the unit tests: Vitest can't mix projects with different `maxWorkers`
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
}));
