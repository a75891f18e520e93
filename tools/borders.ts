/** Checks the imports in `src/`: no folder may import from a folder further down in this list. Imports of types are
 *  always allowed, since they are gone at run time. */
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
const rank = (file: string) => order.findIndex((names) => names.includes(file.split('/')[1] ?? ''));

let faults = 0;
for (const name of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
  if (!name.endsWith('.ts')) continue;
  const file = join('src', name).replaceAll('\\', '/');
  readFileSync(file, 'utf8')
    .split('\n')
    .forEach((line, i) => {
      const from = /^(?:import(?! type)|export(?! type)|\}).*? from '([^']+)'|^import '([^']+)'/.exec(line);
      const path = from?.[1] ?? from?.[2];
      if (!path) return;
      const inside = path.startsWith('.') ? normalize(join(dirname(file), path)).replaceAll('\\', '/') : '';
      const known = inside === 'src/game' ? 'src/game.ts' : inside;
      const fault =
        (path.startsWith('pixi.js') && !file.startsWith('src/engine/view/pixi/') && 'only the drawing may use it') ||
        (inside && rank(known) > rank(file) && 'it stands above this folder') ||
        (inside.startsWith('src/engine/') && !file.startsWith('src/engine/') && 'use the engine by its index');
      if (!fault) return;
      faults++;
      console.error(`${file}:${i + 1} imports ${path}: ${fault}`);
    });
}
process.exitCode = faults > 0 ? 1 : 0;
