/** Keeps the hero out of walls and blocks, and inside the view. */
import { GValue } from '../../common/GValue';
import { type Collider, Component } from '../../engine';
import { BLOCK_TAG, blockSize, holdAtWall, placeFor, sideOfBlock } from '../contact/limits';
import { Touched } from '../contact/Touched';

/** The hero may overlap walls and blocks by this much, so that contact lasts while the finger pushes on. */
const SINK = 4;

export class CHMoveFix extends Component {
  private radius = 0;
  private collider: Collider | null = null;
  private readonly touched = new Touched();

  override onLoad(): void {
    this.touched.listen(this.node);
  }

  /** Called at the start of a stage with the hero's round collider. */
  init(collider: Collider | null): void {
    this.collider = collider;
    if (collider?.shape.kind === 'circle') this.radius = collider.shape.radius * this.node.scaleX;
  }

  updateGameLogic(): void {
    if (!this.collider || GValue.EntityWorld.m_gameOver) return;
    this.fixPositionByWall();
    this.fixPositionByScreen();
  }

  private fixPositionByWall(): void {
    const { node } = this;
    const reach = this.radius - SINK;
    for (const other of this.touched) {
      if (other.tag === BLOCK_TAG) {
        this.moveOutOfBlock(other);
        continue;
      }
      const wall = other.node.parent;
      if (!wall) continue;
      const { mapTop } = GValue.EntityWorld.mapMgr;
      const wallAt = { x: wall.x + mapTop.x, y: wall.y + mapTop.y };
      const held = holdAtWall(other, node, wallAt, { straight: reach, round: reach, box: reach });
      if (!held) continue;
      node.x = held.at.x;
      node.y = held.at.y;
    }
  }

  private moveOutOfBlock(block: Collider): void {
    const { node, radius } = this;
    const centre = placeFor(node, block.node);
    const size = blockSize(block);
    const half = { x: size.width / 2 + radius, y: size.height / 2 + radius };
    const out = (axis: 'x' | 'y') => {
      const towards = node[axis] < centre[axis] ? -1 : 1;
      const limit = centre[axis] + towards * (half[axis] - SINK);
      if ((limit - node[axis]) * towards > 0) node[axis] = limit;
    };
    // Off a corner, or with its centre inside the block, the hero leaves on the axis with the smaller overlap; if both
    // overlaps are about equal, on both.
    const x = half.x - Math.abs(node.x - centre.x);
    const y = half.y - Math.abs(node.y - centre.y);
    const even = Math.abs(x - y) <= SINK;
    const side = Math.min(x, y) >= radius ? 'corner' : sideOfBlock(node, centre, size).side;
    if (side === 'x' || (side === 'corner' && (even || x < y))) out('x');
    if (side === 'y' || (side === 'corner' && (even || x > y))) out('y');
  }

  private fixPositionByScreen(): void {
    const { node, radius } = this;
    const { MapScale, Size_View } = GValue;
    const hold = (at: number, size: number) => Math.min(Math.max(at, radius), size - radius);
    const seen = { x: node.x * MapScale, y: node.y * MapScale };
    const held = { x: hold(seen.x, Size_View.width), y: hold(seen.y, Size_View.height) };
    if (held.x === seen.x && held.y === seen.y) return;
    node.x = held.x / MapScale;
    node.y = held.y / MapScale;
  }
}
