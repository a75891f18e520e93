/** Moves a prop: it drifts across the screen, bounces off walls, blocks and the view's edges, blinks, and ends. */
import { GValue } from '../../common/GValue';
import { act, Collider, Component, type Vec2 } from '../../engine';
import { bounceOffTouched, bounceOffView } from '../contact/bounce';
import type { Turn } from '../contact/limits';
import { Touched } from '../contact/Touched';
import type { EntityProp } from './EntityProp';

/** Seconds before its end at which a prop begins to blink. */
const BLINK = 4;
/** How far it may sink into round obstacles. */
const SINK = 6;

export class PropMoveFix extends Component {
  private prop!: EntityProp;
  private radius = 0;
  /** Units a second. */
  private speed = 0;
  private heading: Vec2 = { x: 0, y: 0 };
  private life = 0;
  private blinking = false;
  private readonly touched = new Touched();

  init(prop: EntityProp, speed: number, heading: Vec2, life: number): void {
    const { shape } = this.node.get(Collider)!;
    const length = Math.hypot(heading.x, heading.y);
    this.prop = prop;
    this.radius = shape.kind === 'circle' ? shape.radius * this.node.scaleX : 0;
    this.speed = speed;
    this.heading = { x: heading.x / length, y: heading.y / length };
    this.life = life;
    this.blinking = false;
    this.touched.clear();
  }

  override onContactEnter(other: Collider): void {
    if (other.node.group === 'wall' || other.node.group === 'block') this.touched.enter(other);
  }

  override onContactExit(other: Collider): void {
    this.touched.leave(other);
  }

  updateGameLogic(dt: number): void {
    const { node } = this;
    this.life -= dt;
    if (this.life <= 0) {
      GValue.EntityWorld.removeProp(this.prop);
      return;
    }
    if (this.life < BLINK && !this.blinking) {
      this.blinking = true;
      node.run(act.forever(act.sequence(act.fadeTo(0.1, 50), act.fadeTo(0.1, 255))));
    }
    node.x += this.heading.x * this.speed * dt;
    node.y += this.heading.y * this.speed * dt;
    // the margin is the prop's radius in screen units, whatever the map's scale
    const turn = this.touched.size > 0 ? this.holdAtWalls() : bounceOffView(node, this.radius);
    if (turn.x) this.heading.x *= -1;
    if (turn.y) this.heading.y *= -1;
  }

  private holdAtWalls(): Turn {
    const { radius } = this;
    const reach = { straight: radius, round: radius - SINK, box: radius - SINK };
    return bounceOffTouched(this.node, this.heading, this.touched, reach, GValue.EntityWorld.mapMgr.mapTop);
  }
}
