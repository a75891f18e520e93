import { existsSync, readFileSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';

/** A module and all that it imports by a relative path, from the project's root. */
export function withImports(file: string, found = new Set<string>()): Set<string> {
  if (found.has(file)) return found;
  found.add(file);
  for (const [, path] of readFileSync(file, 'utf8').matchAll(
    /^(?:import(?! type)|export(?! type)|\}).*? from '(\.[^']+)'/gm,
  )) {
    const module = join(dirname(file), path!);
    const candidates = [`${module}.ts`, module, join(module, 'index.ts')];
    const target = candidates.find((name) => existsSync(name) && statSync(name).isFile());
    // a missing one is told by whoever runs the module
    if (target) withImports(target, found);
  }
  return found;
}
