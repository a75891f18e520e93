/** The hero as it comes out of its pool, and the empty holder of a knife ring. */
import { definePrefab } from '../../engine';
import { CEntityFollowPlayer } from '../knife/CEntityFollowPlayer';
import { CEntityPlayer } from './CEntityPlayer';

export function defineHeroPrefabs(): void {
  definePrefab('prefab/battle/hero/Hero', [], (root) => {
    root.group = 'hero';
    root.getOrAdd(CEntityPlayer);
  });
  definePrefab('prefab/battle/hero/heroMainFollow', [], (root) => {
    root.getOrAdd(CEntityFollowPlayer);
  });
}
