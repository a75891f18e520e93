import { type Collider, Component } from '../../engine';
import type { EnemyEvents } from './events';

/** Sits on a body's collider and tells the owner above it which blocks the body touches. */
export class EnemyCollisionBlockListener extends Component {
  override onContactEnter(other: Collider): void {
    if (other.node.group === 'block') this.node.parent?.events<EnemyEvents>().emit('blockCollision', other);
  }

  override onContactExit(other: Collider): void {
    if (other.node.group === 'block') this.node.parent?.events<EnemyEvents>().emit('blockLeave', other);
  }
}
