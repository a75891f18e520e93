import type { EnemyMoveType } from '../../common/Types';
import { Component, type Node, type Vec2 } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';

/** Keeps a round body inside the view, off the walls and out of the blocks, and tells which part of its heading bounces.
 *  Enemies have one; bosses and allies bind it to themselves and turn on its flags. */
export class EnemyMoveFix extends Component {
  /** The heading that the rules look at. */
  curDir: Vec2 = { x: 0, y: 0 };
  /** The x or y part of the heading has to be mirrored; who reads them clears them. */
  _dxDirty = false;
  _dyDirty = false;

  init(_entity: EntityEnemy): void {}
  initByMoveType(_moveType: EnemyMoveType, _colliderNode: Node): void {}
  initProperty(): void {}
  resetRadius(): void {}
  updateGameLogic(_dt: number): void {}
  fixPositionByScreen(): void {}
  fixPositionByScreenTest(): void {}
  /** False when neither a wall nor a block is touched. */
  fixPositionByWall(): boolean {
    return false;
  }
  fixPositionByWallTest(): boolean {
    return false;
  }
  fixPositionByBlock(): boolean {
    return false;
  }
  isCollideWallTimesEnd(): boolean {
    return false;
  }
}
