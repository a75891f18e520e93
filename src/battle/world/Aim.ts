/** A target at which an ally or a weapon aims. Enemies are pooled: after a death, another enemy may get the node. */
import type { Node, Vec2 } from '../../engine';
import type { Target } from '../boss/kinds';

export class Aim {
  private readonly life;
  private seen: Vec2 = { x: 0, y: 0 };

  constructor(readonly target: Target) {
    this.life = target.alive;
    this.look();
  }

  /** Whether the target was removed. Its node may belong to another enemy now. */
  get gone(): boolean {
    return this.life?.ended || !this.target.node.isValid;
  }
  get lost(): boolean {
    return this.gone || this.target.isDead;
  }

  private look(): void {
    const { node, aimNode } = this.target;
    this.seen = (aimNode ?? node).toWorld();
  }

  /** Position of the target in the view. If the target was removed, the last known position. */
  get world(): Vec2 {
    if (!this.gone) this.look();
    return this.seen;
  }
  /** Position of the target on a layer. */
  place(layer: Node): Vec2 {
    return layer.toLocal(this.world);
  }
}
