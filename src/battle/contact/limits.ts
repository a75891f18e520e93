/** Computes how walls and blocks stop or turn a moving body. Nothing is moved here: the callers do that. */
import type { Collider, Node, Vec2 } from '../../engine';

/** Tags of wall colliders: four kinds of straight walls, named by where they stand, and three of round ones. */
export const WallTag = { Above: 0, Below: 1, Left: 2, Right: 3, Circle: 4, WideCircle: 5, RoundBox: 6 } as const;
export const isStraightWall = (tag: number): boolean => tag >= WallTag.Above && tag <= WallTag.Right;
export const BLOCK_TAG = 101;

/** How far the body's centre must stay from a wall. Negative: the centre may enter the wall. */
export interface Reach {
  straight: number;
  /** Added to the radius of a round wall. */
  round: number;
  /** For a `RoundBox`, a box that acts as a round wall: added to its radius, which is half the box's width. */
  box: number;
}
/** Which parts of a heading a bounce must reverse. */
export interface Turn {
  x: boolean;
  y: boolean;
}
export interface Correction extends Turn {
  at: Vec2;
}

/** The collider's box, or the square around a round collider. */
function boxOf(collider: Collider): { offset: Vec2; width: number; height: number } {
  const { shape } = collider;
  return shape.kind === 'box' ? shape : { offset: shape.offset, width: shape.radius * 2, height: shape.radius * 2 };
}

/** Where a wall moves a body that is too close; null if the wall does not move it. `wall`: the wall's collider;
 *  `wallAt`: position of the collider's parent, on the body's layer. */
export function positionAtWall(wall: Collider, body: Node, wallAt: Vec2, reach: Reach): Correction | null {
  if (isStraightWall(wall.tag)) return positionAtStraightWall(wall, body, wallAt, reach.straight);

  const wallRadius = boxOf(wall).width / 2;
  let at: Vec2 | null = null;
  if (wall.tag === WallTag.Circle || wall.tag === WallTag.WideCircle)
    at = pushOut(body, { x: wallAt.x + wall.node.x, y: wallAt.y + wall.node.y }, wallRadius + reach.round);
  else if (wall.tag === WallTag.RoundBox)
    at = pushOut(body, positionOnLayerOf(body, wall.node), wallRadius + reach.box);
  return at && { at, x: true, y: true };
}

function positionAtStraightWall(wall: Collider, body: Node, wallAt: Vec2, reach: number): Correction | null {
  const axis = wall.tag === WallTag.Above || wall.tag === WallTag.Below ? 'y' : 'x';
  const awayFromWall = wall.tag === WallTag.Below || wall.tag === WallTag.Left ? 1 : -1;
  // straight walls are rotated so that the top side of their box faces the area between the walls
  const { offset, height } = boxOf(wall);
  const limit = wallAt[axis] + awayFromWall * (offset.y + height / 2 + reach);

  const isFarEnough = (limit - body[axis]) * awayFromWall <= 0;
  if (isFarEnough) return null;
  if (axis === 'x') return { at: { x: limit, y: body.y }, x: true, y: false };
  return { at: { x: body.x, y: limit }, x: false, y: true };
}

/** The position of `node` in the coordinates in which `body` moves. */
export function positionOnLayerOf(body: Node, node: Node): Vec2 {
  const world = node.toWorld();
  return body.parent ? body.parent.toLocal(world) : world;
}

/** The point on a circle nearest to `point`. Null if `point` is not inside the circle, or is exactly its centre. */
export function pushOut(point: Vec2, centre: Vec2, radius: number): Vec2 | null {
  const x = point.x - centre.x;
  const y = point.y - centre.y;
  const distance = Math.hypot(x, y);
  if (distance >= radius || distance === 0) return null;
  return { x: centre.x + (x * radius) / distance, y: centre.y + (y * radius) / distance };
}

/** A block's size before scaling. Width and height are swapped if the block is turned by about 90 or 270 degrees. */
export function blockSize(block: Collider): { width: number; height: number } {
  const { width, height } = boxOf(block);
  const degrees = Math.abs(block.node.parent?.rotation ?? 0);
  const isSideways = (degrees > 80 && degrees < 100) || (degrees > 260 && degrees < 280);
  return isSideways ? { width: height, height: width } : { width, height };
}

/** Where a point is, seen from a block: left, right or inside ('x'), above or below ('y'), or off a corner. */
export interface BlockSide {
  side: 'x' | 'y' | 'corner';
  /** Signs of the point's offset from the block's centre: -1, 0 or 1. */
  x: number;
  y: number;
}
export function sideOfBlock(point: Vec2, centre: Vec2, size: { width: number; height: number }): BlockSide {
  const x = point.x - centre.x;
  const y = point.y - centre.y;
  let side: BlockSide['side'] = 'corner';
  if (Math.abs(y) <= size.height / 2) side = 'x';
  else if (Math.abs(x) <= size.width / 2) side = 'y';
  return { side, x: Math.sign(x), y: Math.sign(y) };
}

/** Which of a heading's x and y a block reverses: the one in `side`, at a corner each that leads towards the block. */
export function turnAtBlock({ side, x, y }: BlockSide, heading: Vec2): Turn {
  if (side !== 'corner') return { x: side === 'x', y: side === 'y' };
  return { x: heading.x * x < 0, y: heading.y * y < 0 };
}
