/** Base class of behaviours that skill rows give to enemies. Enemies are pooled: a later one may reuse this object. */
import type { ConfigAttrData } from '../../config/records/stages';
import { Component } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';

export abstract class EnemyAttrBaseCom extends Component {
  enemyEntity!: EntityEnemy;
  attrData!: ConfigAttrData;

  /** Called for each new enemy with this behaviour. Its node is already on the enemy layer, but does not move yet. */
  init(enemy: EntityEnemy, row: ConfigAttrData): void {
    this.enemyEntity = enemy;
    this.attrData = row;
  }

  updateGameLogic(_dt: number): void {}

  /** Called when the enemy is killed, just before `release`. */
  die(): void {}

  /** Ends the behaviour: must undo effects on other enemies, and destroy added nodes. */
  release(): void {}
}
