import type { EnemyAnim } from '../../common/Types';
import { Component, type Vec2 } from '../../engine';

/** How an enemy breathes, flinches, burns and bursts. */
export class EnemyAnimComponent extends Component {
  preLoad(): void {}
  updateGameLogic(_dt: number): void {}
  addAnimAct(_anim: EnemyAnim, _place?: Vec2, _angle?: number, _dieCall?: () => void): void {}
  removeAnimAct(_anim: EnemyAnim): void {}
  hasAnimAct(_anim: EnemyAnim): boolean {
    return false;
  }
}
