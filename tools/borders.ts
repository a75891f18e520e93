/** Checks the static imports in `src/`: no folder may import from a folder further down in `order`. An `import type` on
 *  one line is always allowed, since types are gone at run time. */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, normalize } from 'node:path';

const order = [
  ['engine'],
  ['common'],
  ['config'],
  ['save'],
  ['services'],
  ['platform'],
  ['promotion'],
  ['battle'],
  ['panel'],
  ['result', 'home'],
  ['launcher'],
  ['game.ts'],
  ['main.ts'],
];
const positionOf = (file: string) => order.findIndex((names) => names.includes(file.split('/')[1] ?? ''));

/** Why a file may not import this path; null if it may. */
function importFault(file: string, path: string): string | null {
  if (path.startsWith('pixi.js') && !file.startsWith('src/engine/view/pixi/'))
    return 'only files in src/engine/view/pixi/ may do that';
  if (!path.startsWith('.')) return null;

  const imported = normalize(join(dirname(file), path)).replaceAll('\\', '/');
  const position = positionOf(imported === 'src/game' ? 'src/game.ts' : imported);
  if (position > positionOf(file)) return 'a folder may import only from folders listed before it in tools/borders.ts';
  if (imported.startsWith('src/engine/') && !file.startsWith('src/engine/')) return 'import from src/engine instead';
  return null;
}

let faults = 0;
for (const name of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
  if (!name.endsWith('.ts')) continue;
  const file = join('src', name).replaceAll('\\', '/');
  readFileSync(file, 'utf8')
    .split('\n')
    .forEach((line, i) => {
      const match = /^(?:import(?! type)|export(?! type)|\}).*? from '([^']+)'|^import '([^']+)'/.exec(line);
      const path = match?.[1] ?? match?.[2];
      const fault = path && importFault(file, path);
      if (!fault) return;
      faults++;
      console.error(`${file}:${i + 1} imports ${path}: ${fault}`);
    });
}
process.exitCode = faults > 0 ? 1 : 0;
