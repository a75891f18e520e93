import { Component } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';

export class EnemyBaseComponent extends Component {
  /** Once per node, before anybody sees it: its components have not loaded yet. */
  preLoad(_enemy: EntityEnemy): void {}
}
