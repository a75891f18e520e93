/** Fits nodes to narrow screens, checks whether points are in the view, and moves nodes to other parents. */
import { type Engine, engine, type Node, type Vec2 } from '../engine';
import { GValue } from './GValue';

const scales = new WeakMap<Engine, number>();

/** Scales a node down if the view is narrower than 720 : 1280. The scale is computed only once. */
export function adjustScreen(node: Node): void {
  const { width, height } = GValue.Size_View;
  const scale = scales.get(engine) || width / ((height / 1280) * 720);
  scales.set(engine, scale);

  if (scale < 1) {
    node.scaleX = scale;
    node.scaleY = scale;
  }
}

/** Whether a point is in the view, at least `margin` units from its edges. A negative `margin` enlarges the view. */
export function isInScreen({ x, y }: Vec2, margin = 0): boolean {
  const { width, height } = GValue.Size_View;
  return x >= margin && x <= width - margin && y >= margin && y <= height - margin;
}

/** The node's position on the screen stays, but its rotation and scale there may change. */
export function changeParent(node: Node, parent: Node): void {
  const { x, y } = parent.toLocal(node.toWorld());
  parent.add(node);
  node.x = x;
  node.y = y;
}
