import { Component } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';

export class EnemyBaseComponent extends Component {
  protected enemy!: EntityEnemy;

  /** Called once for each pooled node. */
  preLoad(enemy: EntityEnemy): void {
    this.enemy = enemy;
  }
}
