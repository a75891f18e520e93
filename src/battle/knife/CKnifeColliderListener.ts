/** The event `throwKnife` takes a knife off its ring's list at once. The knife's next `updateGameLogic` throws it. */
import { KnifeState } from '../../common/Types';
import { Component } from '../../engine';
import type { KnifeEvents } from './events';

export class CKnifeColliderListener extends Component {
  override onLoad(): void {
    this.node.events<KnifeEvents>().on('throwKnife', this.throwKnife, this);
  }

  throwKnife(team: number): void {
    const knife = this.node.events<KnifeEvents>();
    knife.emit('changeTag', team);
    knife.emit('noticeOwnerLeave');
    knife.emit('updateState', KnifeState.Release);
    knife.emit('stopResetPos');
  }
}
