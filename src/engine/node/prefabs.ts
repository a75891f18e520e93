/** Node trees that are built again and again, by the path under which the game knows them. */
import { useless } from '../resources/errors';
import type { Kind } from '../resources/kinds';
import type { AssetRef, Prefab } from '../types';
import { Node } from './Node';

/** Puts into the root, which is called like the file, what stands on it.
 *  A node of the builder's own would be lost: `undefined` refuses one, where `void` alone takes any. */
// biome-ignore lint/suspicious/noConfusingVoidType: see above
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
