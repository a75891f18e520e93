import type { ConfigAttrData } from '../../config/records/enemy';
import { EnemyBaseComponent } from './EnemyBaseComponent';
import type { EntityEnemy } from './EntityEnemy';

/** A behaviour that a skill row gives to an enemy. */
export abstract class EnemyAttrBaseCom extends EnemyBaseComponent {
  enemyEntity!: EntityEnemy;
  attrData!: ConfigAttrData;

  init(enemy: EntityEnemy, row: ConfigAttrData): void {
    this.enemyEntity = enemy;
    this.attrData = row;
  }

  updateGameLogic(_dt: number): void {}

  /** Only when the enemy is killed. */
  die(): void {}

  /** At every end of a life: killed, taken away, or the next enemy on the node lacks this behaviour. */
  release(): void {}
}
