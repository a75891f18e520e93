/** Brings the enemies. */
import { register } from '../../engine';
import { EnemyActionMoveComponent } from './EnemyActionMoveComponent';
import { EnemyBuffComponent } from './EnemyBuffComponent';
import { EnemyCollisionBlockListener } from './EnemyCollisionBlockListener';
import { EnemyCollisionWallListener } from './EnemyCollisionWallListener';
import { EnemyMoveFix } from './EnemyMoveFix';
import { EnemyStateComponent } from './EnemyStateComponent';
import { EntityEnemy } from './EntityEnemy';
import { defineEnemyPrefab } from './prefab';

export function registerEnemy(): void {
  register('EntityEnemy', EntityEnemy);
  // what bosses and allies put on their own bodies
  register('EnemyActionMoveComponent', EnemyActionMoveComponent);
  register('EnemyMoveFix', EnemyMoveFix);
  register('EnemyBuffComponent', EnemyBuffComponent);
  register('EnemyStateComponent', EnemyStateComponent);
  register('EnemyCollisionWallListener', EnemyCollisionWallListener);
  register('EnemyCollisionBlockListener', EnemyCollisionBlockListener);
  defineEnemyPrefab();
}
