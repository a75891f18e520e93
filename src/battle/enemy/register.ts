import { register } from '../../engine';
import { EnemyActionMoveComponent } from './EnemyActionMoveComponent';
import { EnemyAnimComponent } from './EnemyAnimComponent';
import { EnemyAttrComponent } from './EnemyAttrComponent';
import { EnemyBuffComponent } from './EnemyBuffComponent';
import { EnemyCollisionBlockListener } from './EnemyCollisionBlockListener';
import { EnemyCollisionWallListener } from './EnemyCollisionWallListener';
import { EnemyDropComponent } from './EnemyDropComponent';
import { EnemyMoveFix } from './EnemyMoveFix';
import { EnemySpeedUpMoveComponent } from './EnemySpeedUpMoveComponent';
import { EnemyStateComponent } from './EnemyStateComponent';
import { EnemyUIComponent } from './EnemyUIComponent';
import { EntityEnemy } from './EntityEnemy';

export function registerEnemy(): void {
  register('EntityEnemy', EntityEnemy);
  register('EnemyActionMoveComponent', EnemyActionMoveComponent);
  register('EnemySpeedUpMoveComponent', EnemySpeedUpMoveComponent);
  register('EnemyMoveFix', EnemyMoveFix);
  register('EnemyAttrComponent', EnemyAttrComponent);
  register('EnemyAnimComponent', EnemyAnimComponent);
  register('EnemyUIComponent', EnemyUIComponent);
  register('EnemyBuffComponent', EnemyBuffComponent);
  register('EnemyStateComponent', EnemyStateComponent);
  register('EnemyDropComponent', EnemyDropComponent);
  register('EnemyCollisionWallListener', EnemyCollisionWallListener);
  register('EnemyCollisionBlockListener', EnemyCollisionBlockListener);
}
