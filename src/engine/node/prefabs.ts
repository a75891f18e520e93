/** Prefabs: functions that build a node tree, each known by a path. */
import { useless } from '../resources/errors';
import type { Kind } from '../resources/kinds';
import type { AssetRef, Prefab } from '../types';
import { Node } from './Node';

/** Adds children and components to `root`, which is named after the last part of the path. A node that the builder
 *  returned would be lost, so `undefined` in the return type makes the compiler reject that. */
// biome-ignore lint/suspicious/noConfusingVoidType: `void` alone would allow a builder that returns a node
type Builder = (root: Node) => void | undefined;

interface Definition {
  needs: readonly AssetRef[];
  build: Builder;
}

const prefabs = new Map<string, Definition>();

export function definePrefab(path: string, needs: readonly AssetRef[], build: Builder): void {
  prefabs.set(path, { needs, build });
}

export const prefabKind: Kind<Prefab> = {
  needs: (path) => prefabs.get(path)?.needs ?? [],
  read(path, _files, done) {
    const definition = prefabs.get(path);
    if (!definition) return done(useless(path, 'there is no such prefab'), null);
    const name = path.slice(path.lastIndexOf('/') + 1);
    const prefab: Prefab = {
      name,
      instantiate() {
        const root = new Node(name);
        definition.build(root);
        return root;
      },
    };
    done(null, prefab);
  },
};
