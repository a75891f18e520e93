import type { EnemyBuff } from '../../common/Types';
import { Component } from '../../engine';

/** Who carries buffs; burning and poison hurt it when it lets itself be hurt. */
export interface BuffOwner {
  buffHurt?(damage: number): void;
}

/** The timed states that hits put on an enemy: slowed, frozen, burning, poisoned, being healed. */
export class EnemyBuffComponent extends Component {
  /** The set of buffs has changed since the look was last refreshed. */
  isDirty = false;

  init(_entity: BuffOwner): void {}
  reset(): void {}
  addBuff(_buff: EnemyBuff): void {}
  removeBuff(_buff: EnemyBuff): void {}
  hasBuff(_buff: EnemyBuff): boolean {
    return false;
  }
  updateGameLogic(_dt: number): void {}
}
