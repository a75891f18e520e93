/** A behaviour that a skill row gives to an enemy. It stays on the node while one life after the other has it. */
import type { ConfigAttrData } from '../../config/records/stages';
import { Component } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';

export abstract class EnemyAttrBaseCom extends Component {
  enemyEntity!: EntityEnemy;
  attrData!: ConfigAttrData;

  /** A life begins. The enemy stands in its layer; its mover starts later. */
  init(enemy: EntityEnemy, row: ConfigAttrData): void {
    this.enemyEntity = enemy;
    this.attrData = row;
  }

  updateGameLogic(_dt: number): void {}

  /** The enemy was killed. */
  die(): void {}

  /** A life ends in whatever way: takes back what it has put on others or hung on the enemy. */
  release(): void {}
}
