/** The enemy patrols a closed path. */
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import type { ConfigAttrData } from '../../../config/records/stages';
import type { Vec2 } from '../../../engine';
import type { EntityEnemy } from '../EntityEnemy';
import { EnemyPathCom } from './paths';

/** A patrol begins once the enemy is `NEAR` the first point, or moves at most `RESTING` in a tick. */
const NEAR = 5;
const RESTING = 1;

export class EnemyAttrTrackCom extends EnemyPathCom {
  /** Whether the patrol has begun. */
  private moveStart = false;
  private lastPosition: Vec2 | null = null;

  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    this.moveStart = false;
    this.lastPosition = null;
  }

  override updateGameLogic(dt: number): void {
    if (!this.enemyEntity.moveAble) return;
    if (!this.moveStart) this.startPatrolIfReady();
    else if (this.trackArr.length >= 2 && this.walk(dt)) {
      this.endIndex = (this.endIndex + 1) % this.trackArr.length;
      this.refreshDir();
    }
  }

  private startPatrolIfReady(): void {
    const { lastPosition } = this;
    const position = { x: this.node.x, y: this.node.y };
    this.lastPosition = position;

    const isAtFirstPoint = KVTools.isVec2DiffRange(this.trackArr[0]!, position, NEAR);
    const hasHardlyMoved = lastPosition !== null && KVTools.isVec2DiffRange(lastPosition, position, RESTING);
    const isSlowMotion = !GValue.PlayerTouching; // then even enemies on their way hardly move
    const hasStopped = hasHardlyMoved && !isSlowMotion; // by itself, it will not get to the first point
    if (!isAtFirstPoint && !hasStopped) return;

    this.moveStart = true;
    this.jumpToFirstPoint();
  }
}
