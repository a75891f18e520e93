import { definePrefab, register } from '../engine';
import { defineEnemyEffect } from './boss/CEnemyEffect';
import { CHeroCollisionWallListener } from './contact/CHeroCollisionWallListener';
import { defineBlade, EntityDWKnife } from './deputy/EntityDWKnife';
import { defineHolder, EntityPlayerDeputyFollow } from './deputy/EntityPlayerDeputyFollow';
import { EnemyActionMoveComponent } from './enemy/EnemyActionMoveComponent';
import { EnemyBuffComponent } from './enemy/EnemyBuffComponent';
import { EnemyCollisionBlockListener } from './enemy/EnemyCollisionBlockListener';
import { EnemyCollisionWallListener } from './enemy/EnemyCollisionWallListener';
import { EnemyMoveFix } from './enemy/EnemyMoveFix';
import { EnemyStateComponent } from './enemy/EnemyStateComponent';
import { defineEnemyPrefab } from './enemy/EntityEnemy';
import { defineHeroPrefabs } from './hero/prefabs';
import { defineKnifePrefabs } from './knife/prefabs';
import { defineWalls } from './map/CEntityWall';
import { defineBlock } from './map/EntityBlock';
import { defineCage } from './map/EntityCage';
import { defineProp } from './map/EntityProp';
import { CHRotate } from './world/CHRotate';
import { defineGame } from './world/scene';

/** Those that are looked up by their names. */
const components = {
  CHRotate,
  CHeroCollisionWallListener,
  EnemyActionMoveComponent,
  EnemyMoveFix,
  EnemyBuffComponent,
  EnemyStateComponent,
  EnemyCollisionWallListener,
  EnemyCollisionBlockListener,
  EntityDWKnife,
  EntityPlayerDeputyFollow,
};

/** All but the HUD. */
export function registerBattle(): void {
  for (const [name, type] of Object.entries(components)) register(name, type);
  defineGame();
  defineWalls();
  defineBlock();
  defineCage();
  defineProp();
  defineHeroPrefabs();
  defineKnifePrefabs();
  defineEnemyPrefab();
  defineBlade();
  defineHolder();
  defineEnemyEffect();
  // the knife bearer's ring holder; the spawner adds its component
  definePrefab('prefab/battle/enemy/EnemyFollow', [], () => {});
}
