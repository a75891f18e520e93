import { type AssetRef, type Class, type Component, definePrefab, registerComponent } from '../engine';
import { CEnemyEffect } from './boss/CEnemyEffect';
import { CHeroCollisionWallListener } from './contact/CHeroCollisionWallListener';
import { defineBladePrefab, EntityDWKnife } from './deputy/EntityDWKnife';
import { EntityPlayerDeputyFollow } from './deputy/EntityPlayerDeputyFollow';
import { EnemyActionMoveComponent } from './enemy/EnemyActionMoveComponent';
import { EnemyBuffComponent } from './enemy/EnemyBuffComponent';
import { EnemyCollisionBlockListener } from './enemy/EnemyCollisionBlockListener';
import { EnemyCollisionWallListener } from './enemy/EnemyCollisionWallListener';
import { EnemyMoveFix } from './enemy/EnemyMoveFix';
import { EnemyStateComponent } from './enemy/EnemyStateComponent';
import { EntityEnemy } from './enemy/EntityEnemy';
import { CEntityPlayer } from './hero/CEntityPlayer';
import { CEntityFollowPlayer } from './knife/CEntityFollowPlayer';
import { defineKnifePrefabs } from './knife/prefabs';
import { defineWalls } from './map/CEntityWall';
import { BLOCK_PREFAB, EntityBlock } from './map/EntityBlock';
import { EntityCage } from './map/EntityCage';
import { defineProp } from './map/EntityProp';
import { CHRotate } from './world/CHRotate';
import { defineGameScene } from './world/scene';

/** Components that other code may find or add by their names, for example `node.get('EntityDWKnife')`. */
const componentsByName = {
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

/** Prefabs that begin as an empty node with the component that is named here. */
const prefabComponents: Readonly<Record<string, Class<Component>>> = {
  'prefab/battle/hero/heroMainFollow': CEntityFollowPlayer,
  'prefab/battle/hero/heroDeputyFollow': EntityPlayerDeputyFollow,
  'prefab/battle/enemy/Enemy': EntityEnemy,
  [BLOCK_PREFAB]: EntityBlock,
  'prefab/battle/cage/Cage': EntityCage,
  'prefab/battle/effect/EnemyEffect': CEnemyEffect,
};

export function registerBattle(): void {
  for (const [name, type] of Object.entries(componentsByName)) registerComponent(name, type);

  const noFiles: readonly AssetRef[] = [];
  for (const [path, type] of Object.entries(prefabComponents))
    definePrefab(path, noFiles, (root) => void root.getOrAdd(type));
  definePrefab('prefab/battle/hero/Hero', noFiles, (root) => {
    root.group = 'hero';
    root.getOrAdd(CEntityPlayer);
  });

  defineGameScene();
  defineWalls();
  defineProp();
  defineKnifePrefabs();
  defineBladePrefab();

  // holds the knife ring of the knife boss: the code that adds the ring also adds its component
  definePrefab('prefab/battle/enemy/EnemyFollow', noFiles, () => {});
}
