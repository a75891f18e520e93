/** Keeps the hero out of walls and blocks, and inside the view. */
import { GValue } from '../../common/GValue';
import { type Collider, Component } from '../../engine';
import { BLOCK_TAG, blockSize, holdAtWall, positionInSpaceOf, sideOfBlock } from '../contact/limits';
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
    const centre = positionInSpaceOf(node, block.node);
    const size = blockSize(block);
    const reach = { x: size.width / 2 + radius, y: size.height / 2 + radius };
    const overlapX = reach.x - Math.abs(node.x - centre.x);
    const overlapY = reach.y - Math.abs(node.y - centre.y);

    // off a corner, or with its centre inside the block, the hero leaves on the axis with less overlap, or on both
    const isCentreInside = Math.min(overlapX, overlapY) >= radius;
    const side = isCentreInside ? 'corner' : sideOfBlock(node, centre, size).side;
    const isAboutEqual = Math.abs(overlapX - overlapY) <= SINK;
    const leavesOnX = side === 'x' || (side === 'corner' && (isAboutEqual || overlapX < overlapY));
    const leavesOnY = side === 'y' || (side === 'corner' && (isAboutEqual || overlapX > overlapY));

    const moveOut = (axis: 'x' | 'y') => {
      const direction = node[axis] < centre[axis] ? -1 : 1;
      const limit = centre[axis] + direction * (reach[axis] - SINK);
      if ((limit - node[axis]) * direction > 0) node[axis] = limit;
    };
    if (leavesOnX) moveOut('x');
    if (leavesOnY) moveOut('y');
  }

  private fixPositionByScreen(): void {
    const { node, radius } = this;
    const { MapScale, Size_View } = GValue;
    const clamp = (value: number, size: number) => Math.min(Math.max(value, radius), size - radius);
    const inView = { x: node.x * MapScale, y: node.y * MapScale };
    const clamped = { x: clamp(inView.x, Size_View.width), y: clamp(inView.y, Size_View.height) };
    if (clamped.x === inView.x && clamped.y === inView.y) return;

    node.x = clamped.x / MapScale;
    node.y = clamped.y / MapScale;
  }
}
