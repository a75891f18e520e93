import { definePrefab, Node, register } from '../../engine';
import { BossKnivesCtrl } from '../boss/BossKnivesCtrl';
import { EntityAddSys } from './EntityAddSys';

export function registerSpawn(): void {
  register('EntityAddSys', EntityAddSys);
  register('BossKnivesCtrl', BossKnivesCtrl);
  // the knife boss's ring holder; the spawner adds its component
  definePrefab('prefab/battle/enemy/EnemyFollow', [], () => new Node());
}
