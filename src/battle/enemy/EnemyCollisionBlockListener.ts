import { type Collider, Component } from '../../engine';
import type { EnemyEvents } from './events';

/** Belongs on a collider's node: tells the parent node when the collider starts or stops touching a block. */
export class EnemyCollisionBlockListener extends Component {
  override onContactEnter(other: Collider): void {
    if (other.node.group === 'block') this.node.parent?.events<EnemyEvents>().emit('blockCollision', other);
  }

  override onContactExit(other: Collider): void {
    if (other.node.group === 'block') this.node.parent?.events<EnemyEvents>().emit('blockLeave', other);
  }
}
