/** Keeps its node at fixed distances from the edges of another, for example the view's. */
import { type Arranger, attend, leave, rearrange } from '../node/arrange';
import { Component } from '../node/Component';
import type { Node } from '../node/Node';

type Side = 'left' | 'right' | 'top' | 'bottom';

export class Edges extends Component implements Arranger {
  private ownTarget: Node | null = null;
  private watched: Node | null = null;
  private readonly gaps: { [S in Side]?: number | undefined } = {};

  constructor() {
    super();
    attend(this.node, this);
  }

  /** null: the parent. */
  get target(): Node | null {
    return this.ownTarget;
  }
  set target(target: Node | null) {
    this.ownTarget = target;
    rearrange(this);
  }

  /** From the target's edge inwards. Two opposite ones stretch the node. */
  get left(): number | undefined {
    return this.gaps.left;
  }
  set left(gap: number | undefined) {
    this.keep('left', gap);
  }
  get right(): number | undefined {
    return this.gaps.right;
  }
  set right(gap: number | undefined) {
    this.keep('right', gap);
  }
  get top(): number | undefined {
    return this.gaps.top;
  }
  set top(gap: number | undefined) {
    this.keep('top', gap);
  }
  get bottom(): number | undefined {
    return this.gaps.bottom;
  }
  set bottom(gap: number | undefined) {
    this.keep('bottom', gap);
  }

  override onEnable(): void {
    rearrange(this);
  }

  /** Needed only after the target has moved; changes of size are noticed. */
  apply(): void {
    this.arrange();
  }

  arrange(): void {
    const { node, gaps } = this;
    const parent = node.parent;
    const target = this.ownTarget ?? parent;
    if (!parent || !target || !this.isValid || !target.isValid) return;
    if (this.watched !== target) {
      if (this.watched) leave(this.watched, this);
      this.watched = target;
      attend(target, this);
    }
    let left = -target.anchorX * target.width;
    let bottom = -target.anchorY * target.height;
    let right = left + target.width;
    let top = bottom + target.height;
    if (target !== parent) {
      const low = parent.toLocal(target.toWorld({ x: left, y: bottom }));
      const high = parent.toLocal(target.toWorld({ x: right, y: top }));
      [left, bottom, right, top] = [low.x, low.y, high.x, high.y];
    }
    const width = node.width * node.scaleX;
    const height = node.height * node.scaleY;
    if (gaps.left !== undefined && gaps.right !== undefined)
      node.width = (right - gaps.right - left - gaps.left) / (node.scaleX || 1);
    if (gaps.bottom !== undefined && gaps.top !== undefined)
      node.height = (top - gaps.top - bottom - gaps.bottom) / (node.scaleY || 1);
    if (gaps.left !== undefined) node.x = left + gaps.left + node.anchorX * node.width * node.scaleX;
    else if (gaps.right !== undefined) node.x = right - gaps.right - (1 - node.anchorX) * width;
    if (gaps.bottom !== undefined) node.y = bottom + gaps.bottom + node.anchorY * node.height * node.scaleY;
    else if (gaps.top !== undefined) node.y = top - gaps.top - (1 - node.anchorY) * height;
  }

  private keep(side: Side, gap: number | undefined): void {
    this.gaps[side] = gap;
    rearrange(this);
  }
}
