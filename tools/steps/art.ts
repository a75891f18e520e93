/** The pictures: one step an atlas, made again when a file changes from which it is drawn. */
import { existsSync, readFileSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { atlases } from '../../art';
import type { AtlasPlan } from '../../art/kit/frames';
import type { Step } from './index';

/** A module and all that it imports by a relative path, from the project's root. */
export function withImports(file: string, found = new Set<string>()): Set<string> {
  if (found.has(file)) return found;
  found.add(file);
  for (const [, path] of readFileSync(file, 'utf8').matchAll(
    /^(?:import(?! type)|export(?! type)|\}).*? from '(\.[^']+)'/gm,
  )) {
    const module = join(dirname(file), path!);
    const candidates = [`${module}.ts`, module, join(module, 'index.ts')];
    withImports(candidates.find((name) => existsSync(name) && statSync(name).isFile())!, found);
  }
  return found;
}

export const art: Step[] = Object.entries(atlases).map(([path, module]) => ({
  name: path.split('/').at(-1)!,
  sources: ['tools/steps/art.ts', 'art/kit/pack.ts', ...withImports(`art/${module}.ts`)],
  async run(folder) {
    const { pack } = await import('../../art/kit/pack');
    const plan: AtlasPlan = await import(`../../art/${module}`);
    await pack(`${folder}/${path}`, plan);
  },
}));
