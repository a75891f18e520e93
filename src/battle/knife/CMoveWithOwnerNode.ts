/** Keeps the node of a ring at the position of the hero or the knife boss, who may be on another layer. */
import { Component, type Node, type Vec2 } from '../../engine';

export class CMoveWithOwnerNode extends Component {
  private owner: Node | null = null;
  private entity: Component | null = null;
  private followed: Component | null = null;
  offset: Vec2 = { x: 0, y: 0 };

  /** `entity` follows `followed`, or `owner` if `followed` is null. */
  init(owner: Node, entity: Component, followed: Component | null = null, offset: Vec2 = { x: 0, y: 0 }): void {
    this.owner = owner;
    this.entity = entity;
    this.followed = followed;
    this.offset = offset;
    this.updatePosition({ force: true });
  }

  override lateUpdate(): void {
    this.updatePosition({ force: false });
  }

  private updatePosition({ force }: { force: boolean }): void {
    if (!this.owner || !this.entity) return;
    const { node } = this.entity;
    let target: Vec2 = this.owner;
    if (this.followed) {
      const world = this.followed.node.toWorld();
      target = (node.parent ?? node).toLocal(world);
    }
    const isAtTarget = target.x === node.x && target.y === node.y;
    if (isAtTarget && !force) return;

    node.x = target.x + this.offset.x;
    node.y = target.y + this.offset.y;
  }
}
