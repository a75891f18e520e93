/** Places on the phone's screen: fitting what was designed 720 units wide, and moving things between layers. */
import { type Engine, engine, type Node, type Vec2 } from '../engine';
import { GValue } from './GValue';

const fits = new WeakMap<Engine, number>();

/** Scales a full-screen node down on views narrower than 720 : 1280. The scale is taken once per run. */
export function adjustScreen(node: Node): void {
  const { width, height } = GValue.Size_View;
  const fit = fits.get(engine) || width / ((height / 1280) * 720);
  fits.set(engine, fit);
  if (fit < 1) {
    node.scaleX = fit;
    node.scaleY = fit;
  }
}

/** Whether a point lies that far inside the view, edges included. */
export function isInScreen({ x, y }: Vec2, margin = 0): boolean {
  const { width, height } = GValue.Size_View;
  return x >= margin && x <= width - margin && y >= margin && y <= height - margin;
}

/** Moves a node under another parent without moving it on the screen; rotation and scale are not made up for. */
export function changeParent(node: Node, parent: Node): void {
  const { x, y } = parent.toLocal(node.toWorld());
  parent.add(node);
  node.x = x;
  node.y = y;
}
