/** Somebody whom an ally or a weapon has in its eye. Enemies come from a pool: the same node may soon be another one. */
import type { Node, Vec2 } from '../../engine';
import type { Target } from '../boss/kinds';

export class Aim {
  private readonly life;
  private seen: Vec2 = { x: 0, y: 0 };

  constructor(readonly target: Target) {
    this.life = target.alive;
    this.look();
  }

  /** The node is nobody's now, or somebody else's. */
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

  /** Where it is, or was when it went, in the view. */
  get world(): Vec2 {
    if (!this.gone) this.look();
    return this.seen;
  }
  /** The same in a layer. */
  place(layer: Node): Vec2 {
    return layer.toLocal(this.world);
  }
}
