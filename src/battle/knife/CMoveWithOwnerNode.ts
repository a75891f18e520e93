/** Lets a knife ring, or the holder of the second weapon, follow the hero or the knife boss. */
import { Component, type Node, type Vec2 } from '../../engine';

export class CMoveWithOwnerNode extends Component {
  private owner: Node | null = null;
  private follower: Component | null = null;
  private followed: Component | null = null;
  offset: Vec2 = { x: 0, y: 0 };

  init(owner: Node, follower: Component, followed: Component | null = null, offset: Vec2 = { x: 0, y: 0 }): void {
    this.owner = owner;
    this.follower = follower;
    this.followed = followed;
    this.offset = offset;
    this.updatePosition({ isFirst: true });
  }

  override lateUpdate(): void {
    this.updatePosition();
  }

  /** Moves `follower` to `followed` (if that is null: to `owner`, which must be on the same layer) plus `offset`. */
  private updatePosition({ isFirst = false } = {}): void {
    if (!this.owner || !this.follower) return;
    const { node } = this.follower;
    let target: Vec2 = this.owner;
    if (this.followed) {
      const positionInView = this.followed.node.toWorld();
      target = (node.parent ?? node).toLocal(positionInView);
    }
    const isAtTarget = target.x === node.x && target.y === node.y;
    // meant for followers without an offset, which need no change then; the first time, an offset must still be added
    if (isAtTarget && !isFirst) return;

    node.x = target.x + this.offset.x;
    node.y = target.y + this.offset.y;
  }
}
