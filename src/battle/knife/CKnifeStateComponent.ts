/** The state of a knife, and whether it has changed since the knife's last `updateGameLogic` (`isDirty`). */
import { KnifeState } from '../../common/Types';
import { Component } from '../../engine';
import type { KnifeEvents } from './events';
import { acceptsState, REACTIONS, type Reaction } from './states';

export class CKnifeStateComponent extends Component {
  state: KnifeState = KnifeState.Attack;
  isDirty = false;

  override onLoad(): void {
    const events = this.node.events<KnifeEvents>();
    events.on('updateState', this.updateState, this);
    events.on('resetDirty', this.resetDirty, this);
  }

  updateState(state: KnifeState): void {
    if (!acceptsState(this.state, this.isDirty, state)) return;
    this.state = state;
    this.isDirty = true;
  }

  resetDirty(): void {
    this.isDirty = false;
  }

  /** What a change of state makes the knife do; undefined if there is nothing to do. */
  get reaction(): Reaction | undefined {
    return this.isDirty ? REACTIONS[this.state] : undefined;
  }
}
