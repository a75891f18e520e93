/** Brings the spawner. */
import { definePrefab, Node, register } from '../../engine';
import { EntityAddSys } from './EntityAddSys';

export function registerSpawn(): void {
  register('EntityAddSys', EntityAddSys);
  // the knife bearer's ring holder; the spawner adds its component
  definePrefab('prefab/battle/enemy/EnemyFollow', [], () => new Node());
}
