/** On what hurts for as long as it touches, glands and saw wheels: hears who begins and who ends to touch it. */
import { type Collider, Component, type Node } from '../../engine';
import { lastingLeft, lastingTarget } from '../contact/hits';

export interface LastingHurter {
  enemyCollision(node: Node): void;
  enemyLeave(node: Node): void;
}

export class IceGlandColEnemyListener extends Component {
  owner!: LastingHurter;

  override onContactEnter(other: Collider): void {
    const node = other.node.group === 'enemy' ? lastingTarget(other) : null;
    if (node) this.owner.enemyCollision(node);
  }

  /** By now it may be of another group. */
  override onContactExit(other: Collider): void {
    const node = lastingLeft(other);
    if (node) this.owner.enemyLeave(node);
  }
}
