import { existsSync } from 'node:fs';
import { cp } from 'node:fs/promises';
import { defineConfig } from 'vitest/config';

/** Build settings are environment variables that begin with TOLVANE_; `src/common/settings.ts` reads them. */
const settings = Object.fromEntries(Object.entries(process.env).filter(([name]) => name.startsWith('TOLVANE_')));

export default defineConfig({
  base: './',
  publicDir: false,
  appType: 'mpa',
  define: { __SETTINGS__: JSON.stringify(settings) },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 900,
    rolldownOptions: { input: ['index.html', 'sandbox.html', 'shell.html'].filter(existsSync) },
  },
  plugins: [
    {
      name: 'resources',
      apply: 'build',
      async writeBundle({ dir }) {
        if (dir)
          await cp('resources', `${dir}/resources`, { recursive: true, filter: (file) => !/\/\.[^/]*$/.test(file) });
      },
    },
  ],
  test: {
    projects: [
      { extends: true, test: { name: 'unit', include: ['test/**/*.test.ts'], testTimeout: 20_000 } },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['e2e/**/*.test.ts'],
          testTimeout: 180_000,
          hookTimeout: 60_000,
          fileParallelism: false,
        },
      },
    ],
  },
});
