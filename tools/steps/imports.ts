import { existsSync, readFileSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';

const IMPORT_OF_OWN_CODE = /^(?:import(?! type)|export(?! type)|\}).*? from '(\.[^']+)'/gm;

/** Sources of the steps for images and fonts: the `package.json` of a package changes with each new version. */
export const imagePackages = ['sharp', 'opentype.js', '@fontsource/baloo-2', '@fontsource/lilita-one'].map(
  (name) => `node_modules/${name}/package.json`,
);

/** Paths of a module and of all modules that it imports, directly or not, without packages and types. */
export function withImports(file: string, found = new Set<string>()): Set<string> {
  if (found.has(file)) return found;
  found.add(file);

  for (const [, path] of readFileSync(file, 'utf8').matchAll(IMPORT_OF_OWN_CODE)) {
    const module = join(dirname(file), path!);
    const candidates = [`${module}.ts`, module, join(module, 'index.ts')];
    const target = candidates.find((name) => existsSync(name) && statSync(name).isFile());
    // a missing module is ignored here: Node reports it when the step runs
    if (target) withImports(target, found);
  }
  return found;
}
