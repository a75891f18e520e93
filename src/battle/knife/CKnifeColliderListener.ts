/** Throws a knife out of its ring when the knife's node gets the event `throwKnife`. */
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
