import { definePrefab, register } from '../engine';
import { CEnemyEffect, defineEnemyEffect } from './boss/CEnemyEffect';
import { CEntityDWLaserTarget } from './boss/CEntityDWLaserTarget';
import { CHeroCollisionHandleSystem } from './contact/CHeroCollisionHandleSystem';
import { CHeroCollisionWallListener } from './contact/CHeroCollisionWallListener';
import { CKnifeCollisionHandleSystem } from './contact/CKnifeCollisionHandleSystem';
import { CNodeCollider } from './contact/CNodeCollider';
import { DeputyWeaponCollisionHandleSys } from './contact/DeputyWeaponCollisionHandleSys';
import { defineBlade, EntityDWKnife } from './deputy/EntityDWKnife';
import { defineHolder, EntityPlayerDeputyFollow } from './deputy/EntityPlayerDeputyFollow';
import { EnemyActionMoveComponent } from './enemy/EnemyActionMoveComponent';
import { EnemyBuffComponent } from './enemy/EnemyBuffComponent';
import { EnemyCollisionBlockListener } from './enemy/EnemyCollisionBlockListener';
import { EnemyCollisionWallListener } from './enemy/EnemyCollisionWallListener';
import { EnemyMoveFix } from './enemy/EnemyMoveFix';
import { EnemyStateComponent } from './enemy/EnemyStateComponent';
import { EntityEnemy } from './enemy/EntityEnemy';
import { defineEnemyPrefab } from './enemy/prefab';
import { CEntityPlayer } from './hero/CEntityPlayer';
import { defineHeroPrefabs } from './hero/prefabs';
import { CEntityFollowPlayer } from './knife/CEntityFollowPlayer';
import { CEntityKnife } from './knife/CEntityKnife';
import { defineKnifePrefabs } from './knife/prefabs';
import { CEntityWall, defineWalls } from './map/CEntityWall';
import { defineBlock, EntityBlock } from './map/EntityBlock';
import { defineCage, EntityCage } from './map/EntityCage';
import { defineProp, EntityProp } from './map/EntityProp';
import { MapManager } from './map/MapManager';
import { PropManager } from './map/PropManager';
import { PropMoveFix } from './map/PropMoveFix';
import { EntityAddSys } from './spawn/EntityAddSys';
import { CEntityWorld } from './world/CEntityWorld';
import { CHRotate } from './world/CHRotate';
import { ShadowOwnerComponent } from './world/ShadowOwnerComponent';
import { defineGame } from './world/scene';
import { WorldEffectSystem } from './world/WorldEffectSystem';

/** Few are looked up by their names, but faults of the built game tell them. */
const components = {
  CEntityWorld,
  CHRotate,
  ShadowOwnerComponent,
  WorldEffectSystem,
  MapManager,
  CEntityWall,
  EntityBlock,
  EntityCage,
  EntityProp,
  PropMoveFix,
  PropManager,
  EntityAddSys,
  CNodeCollider,
  CHeroCollisionWallListener,
  CHeroCollisionHandleSystem,
  CKnifeCollisionHandleSystem,
  DeputyWeaponCollisionHandleSys,
  CEntityPlayer,
  CEntityKnife,
  CEntityFollowPlayer,
  EntityEnemy,
  EnemyActionMoveComponent,
  EnemyMoveFix,
  EnemyBuffComponent,
  EnemyStateComponent,
  EnemyCollisionWallListener,
  EnemyCollisionBlockListener,
  EntityDWKnife,
  EntityPlayerDeputyFollow,
  CEnemyEffect,
  CEntityDWLaserTarget,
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
