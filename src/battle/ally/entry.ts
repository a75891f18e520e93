/** Where allies fly when they join the battle. */
import { GValue } from '../../common/GValue';
import { engine, type Node, type Vec2 } from '../../engine';
import { Direction } from '../map/path';
import { pointAlong } from '../motion/headings';

/** Heading of an ally that comes in: along the path, or to the right if the path is diagonal. */
export function entryHeading(pathDirection: number): Vec2 {
  if (pathDirection === Direction.Up) return { x: 0, y: 1 };
  if (pathDirection === Direction.Down) return { x: 0, y: -1 };
  return { x: pathDirection === Direction.Left ? -1 : 1, y: 0 };
}

/** Position on `layer` where an ally's entry ends. `depth`: distance from the view's edge behind the ally;
 *  `aside`: distance from the middle of that edge, to the right on vertical paths, otherwise down. */
export function entryGoal(layer: Node, pathDirection: number, depth: number, aside: number): Vec2 {
  const heading = entryHeading(pathDirection);
  const { width, height } = GValue.Size_View;
  const middleOfEdge = layer.toLocal({ x: (width / 2) * (1 - heading.x), y: (height / 2) * (1 - heading.y) });
  const { x, y } = pointAlong(middleOfEdge, heading, depth);
  return heading.x === 0 ? { x: x + aside, y } : { x, y: y - aside };
}

/** Random heading back to the edge where allies enter. Its length, up to 1.41, speeds the ally up until it bounces. */
export function randomHeadingToRear(pathDirection: number): Vec2 {
  const { x, y } = entryHeading(pathDirection);
  const aside = 2 * engine.random() - 1;
  return x === 0 ? { x: aside, y: -y } : { x: -x, y: aside };
}
