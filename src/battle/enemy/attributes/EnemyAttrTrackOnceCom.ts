/** The enemy flies along a path once and is removed at its end, like the purses of gold stages. */
import type { ConfigAttrData } from '../../../config/records/stages';
import type { EntityEnemy } from '../EntityEnemy';
import { EnemyPathCom } from './paths';

export class EnemyAttrTrackOnceCom extends EnemyPathCom {
  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    this.jumpToFirstPoint();
  }

  override updateGameLogic(dt: number): void {
    if (this.trackArr.length < 2 || !this.walk(dt)) return;
    this.endIndex++;
    if (this.endIndex < this.trackArr.length) this.refreshDir();
    else this.enemyEntity.removeSelf();
  }
}
