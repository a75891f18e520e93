import type { EnemyHurtState, EnemyMoveType } from '../../common/Types';
import type { EnemyData } from '../../config/records/enemy';
import { Component, type Vec2 } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { EntityEnemy } from './EntityEnemy';

/** What turns and moves an enemy. */
export abstract class EnemyMoveBaseComponent extends Component {
  player: CEntityPlayer | null = null;
  enemy!: EntityEnemy;
  moveType: EnemyMoveType | 0 = 0;
  curDir: Vec2 = { x: 0, y: 0 };
  firstInScreen = false;

  init(_player: CEntityPlayer | null, _enemy: EntityEnemy, _data: EnemyData): void {}
  updateGameLogic(_dt: number): void {}
  setCurDir(_dir: Vec2, _atOnce = false): void {}
  hurt(_state: EnemyHurtState): void {}
}
