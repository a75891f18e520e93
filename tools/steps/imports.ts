import { existsSync, readFileSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';

/** Finds the paths in imports and re-exports of the project's own modules. Imports of types are left out. */
const IMPORT = /^(?:import(?! type)|export(?! type)|\}).*? from '(\.[^']+)'/gm;

/** Paths of a module and of all modules that it imports, directly or not, but without packages. */
export function withImports(file: string, found = new Set<string>()): Set<string> {
  if (found.has(file)) return found;
  found.add(file);

  for (const [, path] of readFileSync(file, 'utf8').matchAll(IMPORT)) {
    const module = join(dirname(file), path!);
    const candidates = [`${module}.ts`, module, join(module, 'index.ts')];
    const target = candidates.find((name) => existsSync(name) && statSync(name).isFile());
    // a missing module is ignored here: Node reports it when the step runs
    if (target) withImports(target, found);
  }
  return found;
}
