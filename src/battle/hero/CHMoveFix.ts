/** During a stage, moves the hero out of walls and blocks, and then back into the view. */
import { GValue } from '../../common/GValue';
import { type Collider, Component } from '../../engine';
import { BLOCK_TAG, blockSize, positionAtWall, positionOnLayerOf, sideOfBlock } from '../contact/limits';
import { Touched } from '../contact/Touched';

/** The hero may overlap walls and blocks by this much, so that a hero who is pushed against them stays in contact. */
const ALLOWED_OVERLAP = 4;
const ABOUT_EQUAL = 4;

export class CHMoveFix extends Component {
  /** 0 until the battle begins. */
  private radius = 0;
  private readonly touched = new Touched();

  override onLoad(): void {
    this.touched.listen(this.node);
  }

  init(collider: Collider | null): void {
    if (collider?.shape.kind === 'circle') this.radius = collider.shape.radius * this.node.scaleX;
  }

  updateGameLogic(): void {
    const hasBattleBegun = this.radius > 0;
    if (!hasBattleBegun || GValue.EntityWorld.m_gameOver) return;
    this.fixPositionByWall();
    this.fixPositionByScreen();
  }

  private fixPositionByWall(): void {
    const { node } = this;
    const { mapTop: mapPosition } = GValue.EntityWorld.mapMgr;
    const distanceFromAnyWall = this.radius - ALLOWED_OVERLAP;
    const reach = { straight: distanceFromAnyWall, round: distanceFromAnyWall, box: distanceFromAnyWall };

    for (const collider of this.touched) {
      if (collider.tag === BLOCK_TAG) {
        this.moveOutOfBlock(collider);
        continue;
      }

      const wall = collider.node.parent;
      if (!wall) continue;
      const wallPosition = { x: wall.x + mapPosition.x, y: wall.y + mapPosition.y };
      const nearestAllowed = positionAtWall(collider, node, wallPosition, reach)?.at;
      if (!nearestAllowed) continue;
      node.x = nearestAllowed.x;
      node.y = nearestAllowed.y;
    }
  }

  private moveOutOfBlock(block: Collider): void {
    const { node, radius } = this;
    const centre = positionOnLayerOf(node, block.node);
    const size = blockSize(block);
    const contactDistance = { x: size.width / 2 + radius, y: size.height / 2 + radius };
    const overlapX = contactDistance.x - Math.abs(node.x - centre.x);
    const overlapY = contactDistance.y - Math.abs(node.y - centre.y);

    const isHeroCentreInside = Math.min(overlapX, overlapY) >= radius;
    const { side } = sideOfBlock(node, centre, size);
    let leavesOnX = side === 'x'; // the hero is left or right of the block
    let leavesOnY = side === 'y';
    if (isHeroCentreInside || side === 'corner') {
      // the hero leaves on the axis with less overlap, or on both if the overlaps are about equal
      const isAboutEqual = Math.abs(overlapX - overlapY) <= ABOUT_EQUAL;
      leavesOnX = isAboutEqual || overlapX < overlapY;
      leavesOnY = isAboutEqual || overlapX > overlapY;
    }

    const moveOut = (axis: 'x' | 'y') => {
      const direction = node[axis] < centre[axis] ? -1 : 1;
      const limit = centre[axis] + direction * (contactDistance[axis] - ALLOWED_OVERLAP);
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
