/** Moves props, saw wheels and the fourth ally's petals, which can bounce off walls, blocks and the view's edges.
 *  Belongs on the node with the round collider, on a layer that does not scroll. */
import { GValue } from '../../common/GValue';
import { Collider, Component, type Vec2 } from '../../engine';
import { moveIntoView, moveOutOfWalls } from './bounce';
import type { Turn } from './limits';
import { Touched } from './Touched';

/** How far the body may reach into a round wall. */
const OVERLAP = 6;

export abstract class FreeFlight extends Component {
  protected heading: Vec2 = { x: 0, y: 0 };
  protected speed = 0; // units per second
  private radius = 0;
  protected readonly touched = new Touched();

  /** Reads the body's radius. Must be called again when the node's scale has changed. */
  protected readRadius(): void {
    const { shape } = this.node.get(Collider)!;
    this.radius = shape.kind === 'circle' ? shape.radius * this.node.scaleX : 0;
  }

  override onContactEnter(other: Collider): void {
    if (other.node.group === 'wall' || other.node.group === 'block') this.touched.enter(other);
  }

  override onContactExit(other: Collider): void {
    this.touched.leave(other);
  }

  /** Moves the body along its heading, through all obstacles. */
  protected moveAhead(dt: number): void {
    const { node, heading, speed } = this;
    node.x += heading.x * speed * dt;
    node.y += heading.y * speed * dt;
  }

  protected fly(dt: number): void {
    this.moveAhead(dt);
    // at the edges of the view, the radius counts as a distance on the screen: it is not multiplied by the map's scale
    const turn = this.touched.size > 0 ? this.keepOutOfWalls() : moveIntoView(this.node, this.radius);
    if (turn.x || turn.y) this.bounce(turn);
  }

  /** Called when the body bounces. `x` and `y` tell which parts of its heading must be reversed. */
  protected bounce({ x, y }: Turn): void {
    if (x) this.heading.x *= -1;
    if (y) this.heading.y *= -1;
  }

  private keepOutOfWalls(): Turn {
    const { radius } = this;
    const reach = { straight: radius, round: radius - OVERLAP, box: radius - OVERLAP };
    return moveOutOfWalls(this.node, this.heading, this.touched, reach, GValue.EntityWorld.mapMgr.mapTop);
  }
}
