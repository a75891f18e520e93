/** How allies come into a stage, and which way they roam first. */
import { GValue } from '../../common/GValue';
import { engine, type Node, type Vec2 } from '../../engine';
import { Direction } from '../map/path';
import { pointAlong } from '../motion/headings';

/** The way in, over the edge of the view that lies behind the hero when the map runs to that side. */
export function wayIn(side: number): Vec2 {
  if (side === Direction.Up) return { x: 0, y: 1 };
  if (side === Direction.Down) return { x: 0, y: -1 };
  return { x: side === Direction.Left ? -1 : 1, y: 0 };
}

/** The place in its layer where an ally arrives: so deep behind the middle of that edge, and so far aside: to the right on
 *  ways that run up or down, downwards on all others. */
export function arrival(layer: Node, side: number, depth: number, aside: number): Vec2 {
  const heading = wayIn(side);
  const { width, height } = GValue.Size_View;
  const edge = layer.toLocal({ x: (width / 2) * (1 - heading.x), y: (height / 2) * (1 - heading.y) });
  const { x, y } = pointAlong(edge, heading, depth);
  return heading.x === 0 ? { x: x + aside, y } : { x, y: y - aside };
}

/** Back to that edge, aside by chance: until the first bounce it is up to 1.41 times too fast. */
export function backToEdge(side: number): Vec2 {
  const { x, y } = wayIn(side);
  const aside = 2 * engine.random() - 1;
  return x === 0 ? { x: aside, y: -y } : { x: -x, y: aside };
}
