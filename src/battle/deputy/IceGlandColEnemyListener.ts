/** Tells `owner` when an enemy touches an ice column or saw wheel, and when that ends. Ignores some boss parts. */
import { type Collider, Component, type Node } from '../../engine';
import { lastingDamageTarget, targetOfEndedContact } from '../contact/hits';

export interface TouchListener {
  enemyCollision(node: Node): void;
  enemyLeave(node: Node): void;
}

export class IceGlandColEnemyListener extends Component {
  owner!: TouchListener;

  override onContactEnter(other: Collider): void {
    const node = other.node.group === 'enemy' ? lastingDamageTarget(other) : null;
    if (node) this.owner.enemyCollision(node);
  }

  /** Does not check the group, which may have changed since: so `enemyLeave` is also called for walls and blocks. */
  override onContactExit(other: Collider): void {
    const node = targetOfEndedContact(other);
    if (node) this.owner.enemyLeave(node);
  }
}
