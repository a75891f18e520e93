/** How flying knives, props and some shots bounce off walls, blocks and the edges of the view. */
import { GValue } from '../../common/GValue';
import type { Node, Vec2 } from '../../engine';
import { BLOCK_TAG, blockSize, positionAtWall, type Reach, sideOfBlock, type Turn, turnAtBlock } from './limits';
import type { Touched } from './Touched';

/** Tells which parts of the heading must be reversed. Walls also push the body back; blocks only reverse its heading,
 *  once per contact. `layer`: position of the walls' layer, seen from the body's layer. */
export function moveOutOfWalls(
  body: Node,
  heading: Vec2,
  touched: Touched,
  reach: Reach,
  layer: Vec2 = { x: 0, y: 0 },
): Turn {
  const turn = { x: false, y: false };
  for (const other of touched) {
    const owner = other.node.parent;
    if (!owner) continue;

    const position = { x: owner.x + layer.x, y: owner.y + layer.y };
    let bounce: Turn | null = null;
    if (other.tag === BLOCK_TAG) {
      const centre = { x: position.x + other.node.x, y: position.y + other.node.y };
      if (touched.markHandled(other)) bounce = turnAtBlock(sideOfBlock(body, centre, blockSize(other)), heading);
    } else {
      const held = positionAtWall(other, body, position, reach);
      if (held) Object.assign(body, held.at);
      bounce = held;
    }

    turn.x ||= bounce?.x ?? false;
    turn.y ||= bounce?.y ?? false;
  }
  return turn;
}

/** Keeps the body's centre inside the view, at least `margin` view units from the edges. */
export function moveIntoView(body: Node, margin = 0): Turn {
  const { width, height } = GValue.Size_View;
  const inView = body.toWorld();
  const x = Math.min(Math.max(inView.x, margin), width - margin);
  const y = Math.min(Math.max(inView.y, margin), height - margin);

  const turn = { x: x !== inView.x, y: y !== inView.y };
  const position = body.parent?.toLocal({ x, y }) ?? body;
  if (turn.x) body.x = position.x;
  if (turn.y) body.y = position.y;
  return turn;
}
