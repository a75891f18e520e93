import { spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';

test('the first start installs all packages, whatever NODE_ENV says, and the second none', () => {
  const root = mkdtempSync(join(tmpdir(), 'install-'));
  const files = {
    'package.json': { devDependencies: { tool: 'file:tool' } },
    'tool/package.json': { name: 'tool', version: '1.0.0' },
    'package-lock.json': {
      lockfileVersion: 3,
      packages: {
        '': { devDependencies: { tool: 'file:tool' } },
        tool: { version: '1.0.0', dev: true },
        'node_modules/tool': { resolved: 'tool', link: true },
      },
    },
  };
  mkdirSync(join(root, 'tool'));
  for (const [name, content] of Object.entries(files)) writeFileSync(join(root, name), JSON.stringify(content));
  cpSync('tools/install.mjs', join(root, 'tools/install.mjs'));
  const start = () => {
    const code = "import('./tools/install.mjs').then(({ install }) => install())";
    const env = { ...process.env, NODE_ENV: 'production' };
    return spawnSync(process.execPath, ['-e', code], { cwd: root, env, encoding: 'utf8' }).stdout !== '';
  };
  const told = [start(), start()];
  const isThere = existsSync(join(root, 'node_modules/tool'));
  rmSync(root, { recursive: true });
  expect([told, isThere]).toEqual([[true, false], true]);
});
