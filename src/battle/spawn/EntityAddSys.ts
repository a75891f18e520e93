/** Makes everything that appears on the stage and puts it on its layer. When something appears is decided elsewhere. */
import type { BossType, PropType } from '../../common/Types';
import type { ConfigEnemyData, EnemyData } from '../../config/records/enemy';
import type { ConfigCageData } from '../../config/records/wave';
import { Component, type Node, type Rect, type Vec2 } from '../../engine';
import type { CPoolMgr } from '../../services/CPoolMgr';
import type { CEntityFriend } from '../ally/CEntityFriend';
import type { Boss, BossDone } from '../boss/kinds';
import type { EntityDWKnife } from '../deputy/EntityDWKnife';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { CEntityKnife } from '../knife/CEntityKnife';
import type { EntityProp } from '../map/EntityProp';
import { ShadowMode } from '../world/ShadowOwnerComponent';

export class EntityAddSys extends Component {
  // Layers. Shadows, items, enemies and walls scroll with the map and share its coordinates; the others stand still.
  mapBg!: Node;
  mapWall!: Node;
  shadowNode!: Node;
  itemNode!: Node;
  propNode!: Node;
  enemyNode!: Node;
  effectNode!: Node;
  playerNode!: Node;
  weaponNode!: Node;

  poolMgr!: CPoolMgr;
  player: CEntityPlayer | null = null;

  init(_poolMgr: CPoolMgr): void {}
  /** Makes enemies and knives for the coming stage, ten a tick. */
  preLoadStart(_done: () => void): void {}

  addPlayer(): CEntityPlayer {
    throw new Error('not built yet');
  }
  addPlayerFollowEdge(): void {}
  addPlayerFollowSide(): void {}

  addFriend(_id: number, _merge: boolean): CEntityFriend | null {
    return null;
  }
  addFriend2(_id: number): Component | null {
    return null;
  }
  addFriend3(_id: number): Component | null {
    return null;
  }
  addFriend4(_id: number, _at: Vec2): Component | null {
    return null;
  }

  AddKnife(_count: number, _team = -1, _ring = 1): CEntityKnife[] {
    return [];
  }
  addDropKnife(_count: number, _at: Vec2, _direction: Vec2): CEntityKnife[] {
    return [];
  }
  createMainKnifeShadow(_knife: Node, _skin: number): Node {
    throw new Error('not built yet');
  }
  /** Blades of a second weapon with their shadows; the weapon places them. */
  addDWKnife(_count: number, _weapon: number): EntityDWKnife[] {
    return [];
  }
  createDWShadow(_blade: Node, _weapon: number): Node {
    throw new Error('not built yet');
  }

  addEntityCage(_cage: ConfigCageData, _at: Vec2): Node {
    throw new Error('not built yet');
  }
  addProp(_kind: PropType): EntityProp {
    throw new Error('not built yet');
  }
  removeProp(_node: Node): void {}
  /** The spark of two clashing knives. */
  addCollisionEffect(_world: Vec2): void {}

  /** Null for kinds that must not appear in this stage. */
  _addEntityEnemy(
    _data: EnemyData,
    _at: Vec2 = { x: 0, y: 0 },
    _shadow: ShadowMode = ShadowMode.Enemy,
  ): EntityEnemy | null {
    return null;
  }
  /** Neither started nor registered. */
  AddEnemy(_row: ConfigEnemyData, _count: number, _area?: Rect): EntityEnemy[] {
    return [];
  }
  addContinueEnemys(_group: string, _area: Rect): EntityEnemy[] {
    return [];
  }
  addPauseEnemy(_id: number, _count: number, _side: number, _size: readonly [Vec2, Vec2]): EntityEnemy[] {
    return [];
  }
  addSleepEnemys(_id: number, _at: Vec2, _rotation = 0): EntityEnemy | null {
    return null;
  }
  /** An enemy that a boss throws out: started, heading and registered. `at` in the enemy layer. */
  addBossFireEnemys(_id: number, _direction: Vec2, _at: Vec2): EntityEnemy | null {
    return null;
  }
  /** Parks an enemy's node for the next one. */
  removeEnemy(_node: Node): void {}
  createEnemyShadow(_enemy: Node, _imageId: number, _mode: ShadowMode = ShadowMode.Enemy): Node {
    throw new Error('not built yet');
  }

  /** `at` and `rotation` only without `moveIn`, for a boss that another one throws out. */
  addBoss(
    _type: BossType,
    _id: number,
    _onReady?: BossDone,
    _onCreated?: BossDone,
    _moveIn = true,
    _rotation = 0,
    _at: Vec2 = { x: 0, y: 0 },
  ): Boss | null {
    return null;
  }

  addFireLine(
    _parent: Node,
    _at: Vec2,
    _rotation: number,
    _warn: number,
    _show: number,
    _last: number,
    _variant: number,
  ): Node {
    throw new Error('not built yet');
  }
  addGroundflaw(_world: Vec2, _rotation: number, _hold: number): void {}
  addIceStab(_skin: string, _world: Vec2, _scale: number, _warn: number, _active: number): void {}
  addScorpionMissile(_skin: string, _world: Vec2, _scale: number, _warn: number, _active: number): void {}
  addCommonLaster(
    _parent: Node,
    _start: Vec2,
    _warn: number,
    _active: number,
    _angle: number,
    _length?: number,
  ): void {}
  addBounceLaster(
    _live: Node[],
    _start: Vec2,
    _warn: number,
    _active: number,
    _direction: Vec2,
    _min: Vec2,
    _max: Vec2,
  ): void {}
}
