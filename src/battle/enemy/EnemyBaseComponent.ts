import { Component } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';

export class EnemyBaseComponent extends Component {
  /** Called once for each pooled node. */
  preLoad(_enemy: EntityEnemy): void {}
}
