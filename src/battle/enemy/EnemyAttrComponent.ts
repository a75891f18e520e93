import type { EnemyAttr } from '../../common/Types';
import { Component } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';

/** What the skill rows make of an enemy: how it starts, when it wakes, and its behaviours. */
export class EnemyAttrComponent extends Component {
  attr: EnemyAttr[] = [];

  init(_entity: EntityEnemy): void {}
  updateGameLogic(_dt: number): void {}
  hasAttribution(kind: EnemyAttr): boolean {
    return this.attr.includes(kind);
  }
  die(): void {}
}
