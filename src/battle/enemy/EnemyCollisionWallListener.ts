import { type Collider, Component } from '../../engine';
import type { EnemyEvents } from './events';

/** Sits on a body's collider and tells the owner above it which walls the body touches. */
export class EnemyCollisionWallListener extends Component {
  override onContactEnter(other: Collider): void {
    if (other.node.group === 'wall') this.node.parent?.events<EnemyEvents>().emit('wallCollision', other);
  }

  override onContactExit(other: Collider): void {
    if (other.node.group === 'wall') this.node.parent?.events<EnemyEvents>().emit('wallLeave', other);
  }
}
