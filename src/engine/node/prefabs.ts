/** Node trees that are built again and again, by the path under which the game knows them. */
import { useless } from '../resources/errors';
import type { Kind } from '../resources/kinds';
import type { AssetRef, Prefab } from '../types';
import type { Node } from './Node';

interface Definition {
  needs: readonly AssetRef[];
  build: () => Node;
}

const prefabs = new Map<string, Definition>();

export function definePrefab(path: string, needs: readonly AssetRef[], build: () => Node): void {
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
        const node = definition.build();
        node.name = name;
        return node;
      },
    };
    done(null, prefab);
  },
};
