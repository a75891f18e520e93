import { type Collider, Component } from '../../engine';
import type { EnemyEvents } from './events';

/** Belongs on a collider's node: tells the parent node when the collider starts or stops touching a wall. */
export class EnemyCollisionWallListener extends Component {
  override onContactEnter(other: Collider): void {
    if (other.node.group === 'wall') this.node.parent?.events<EnemyEvents>().emit('wallCollision', other);
  }

  override onContactExit(other: Collider): void {
    if (other.node.group === 'wall') this.node.parent?.events<EnemyEvents>().emit('wallLeave', other);
  }
}
