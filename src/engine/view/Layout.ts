/** Arranges the active children of its node in a row, a column or a grid. */
import { type Arranger, addArranger, queueLayout } from '../node/arrange';
import { Component } from '../node/Component';
import type { Node } from '../node/Node';
import type { Vec2 } from '../types';

export interface Padding {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/** Ignores the children's scales, so that a button that is scaled while pressed doesn't move its neighbours. */
export class Layout extends Component implements Arranger {
  private ownKind: 'row' | 'column' | 'grid' = 'row';
  private ownGap: Vec2 = { x: 0, y: 0 };
  private ownPadding: Padding = { left: 0, right: 0, top: 0, bottom: 0 };
  private ownReverse = false;
  private ownFitToContent = true;

  constructor() {
    super();
    addArranger(this.node, this);
  }

  /** A row sets only the children's x, a column only their y. A grid fills the node's width row by row from the top. */
  get kind(): 'row' | 'column' | 'grid' {
    return this.ownKind;
  }
  set kind(kind: 'row' | 'column' | 'grid') {
    this.ownKind = kind;
    queueLayout(this);
  }

  /** `layout.gap.x = 5` works, too: even reading `gap` makes the layout update. */
  get gap(): Vec2 {
    queueLayout(this);
    return this.ownGap;
  }
  set gap(gap: Vec2) {
    this.ownGap = gap;
    queueLayout(this);
  }

  /** `layout.padding.left = 5` works, too: even reading `padding` makes the layout update. */
  get padding(): Padding {
    queueLayout(this);
    return this.ownPadding;
  }
  set padding(padding: Padding) {
    this.ownPadding = padding;
    queueLayout(this);
  }

  /** Whether rows go from right to left, and a column from bottom to top. */
  get reverse(): boolean {
    return this.ownReverse;
  }
  set reverse(reverse: boolean) {
    this.ownReverse = reverse;
    queueLayout(this);
  }

  /** Whether the node gets the width of the row, or the height of the column or grid, each with the padding. */
  get fitToContent(): boolean {
    return this.ownFitToContent;
  }
  set fitToContent(fit: boolean) {
    this.ownFitToContent = fit;
    queueLayout(this);
  }

  arrange(): void {
    if (!this.isValid || !this.enabled) return;
    const children = this.node.children.filter((child) => child.active);
    if (this.ownKind === 'row') this.arrangeRow(children);
    else if (this.ownKind === 'column') this.arrangeColumn(children);
    else this.arrangeGrid(children);
  }

  private arrangeRow(children: readonly Node[]): void {
    const { node, ownGap: gap, ownPadding: padding } = this;
    const gaps = gap.x * Math.max(0, children.length - 1);
    const contentWidth = children.reduce((sum, child) => sum + child.width, gaps);
    if (this.ownFitToContent) node.width = padding.left + contentWidth + padding.right;

    const left = -node.anchorX * node.width;
    const isLeftwards = this.ownReverse;
    let nextStart = isLeftwards ? left + node.width - padding.right : left + padding.left;
    for (const child of children) {
      const leftEdge = isLeftwards ? nextStart - child.width : nextStart;
      child.x = leftEdge + child.anchorX * child.width;
      nextStart = leftEdge + (isLeftwards ? -gap.x : child.width + gap.x);
    }
  }

  private arrangeColumn(children: readonly Node[]): void {
    const { node, ownGap: gap, ownPadding: padding } = this;
    const gaps = gap.y * Math.max(0, children.length - 1);
    const contentHeight = children.reduce((sum, child) => sum + child.height, gaps);
    if (this.ownFitToContent) node.height = padding.top + contentHeight + padding.bottom;

    const bottom = -node.anchorY * node.height;
    const isUpwards = this.ownReverse;
    let nextStart = isUpwards ? bottom + padding.bottom : bottom + node.height - padding.top;
    for (const child of children) {
      const lowerEdge = isUpwards ? nextStart : nextStart - child.height;
      child.y = lowerEdge + child.anchorY * child.height;
      nextStart = lowerEdge + (isUpwards ? child.height + gap.y : -gap.y);
    }
  }

  private arrangeGrid(children: readonly Node[]): void {
    const { node, ownGap: gap, ownPadding: padding } = this;
    const maxWidth = node.width - padding.left - padding.right;
    const roundingError = 1e-6;
    const rows: { children: Node[]; width: number; height: number }[] = [];
    for (const child of children) {
      const row = rows.at(-1);
      const fits = row && row.width + gap.x + child.width <= maxWidth + roundingError;
      if (fits) {
        row.children.push(child);
        row.width += gap.x + child.width;
        row.height = Math.max(row.height, child.height);
      } else rows.push({ children: [child], width: child.width, height: child.height });
    }

    const gaps = gap.y * Math.max(0, rows.length - 1);
    const contentHeight = rows.reduce((sum, row) => sum + row.height, gaps);
    if (this.ownFitToContent) node.height = padding.top + contentHeight + padding.bottom;
    let rowTop = (1 - node.anchorY) * node.height - padding.top;

    const left = -node.anchorX * node.width;
    const isLeftwards = this.ownReverse;
    for (const row of rows) {
      const rowBottom = rowTop - row.height;
      // the next child's right edge if `isLeftwards`, otherwise its left edge
      let nextStart = isLeftwards ? left + node.width - padding.right : left + padding.left;
      for (const child of row.children) {
        const leftEdge = isLeftwards ? nextStart - child.width : nextStart;
        child.x = leftEdge + child.anchorX * child.width;
        child.y = rowBottom + child.anchorY * child.height;
        nextStart = leftEdge + (isLeftwards ? -gap.x : child.width + gap.x);
      }
      rowTop -= row.height + gap.y;
    }
  }
}
