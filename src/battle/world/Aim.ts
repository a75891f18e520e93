/** A target at which an ally or a weapon aims. Enemies are pooled: after a death, another enemy may get the node. */
import type { Node, Vec2 } from '../../engine';
import type { Target } from '../boss/kinds';

export class Aim {
  private readonly life;
  private lastPosition: Vec2 = { x: 0, y: 0 };

  constructor(readonly target: Target) {
    this.life = target.untilDeath;
    this.updatePosition();
  }

  /** Whether an enemy died or was removed, or the node of a boss or its part was destroyed. Dead bosses may keep it. */
  get isGone(): boolean {
    return this.life?.ended || !this.target.node.isValid;
  }
  get isGoneOrDead(): boolean {
    return this.isGone || this.target.isDead;
  }

  private updatePosition(): void {
    const { node, aimNode } = this.target;
    this.lastPosition = (aimNode ?? node).toWorld();
  }

  /** Position of the target in the view. If `isGone`, the last known position. */
  get positionInView(): Vec2 {
    if (!this.isGone) this.updatePosition();
    return this.lastPosition;
  }
  positionOn(layer: Node): Vec2 {
    return layer.toLocal(this.positionInView);
  }
}
