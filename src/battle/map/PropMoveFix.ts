/** Moves a prop: it drifts across the screen, bounces off walls, blocks and the view's edges, blinks, and ends. */
import { GValue } from '../../common/GValue';
import { act, Collider, Component, type Vec2 } from '../../engine';
import { BLOCK_TAG, blockSize, holdAtWall, sideOfBlock, turnAtBlock } from '../contact/limits';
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
      node.opacity = 255;
      GValue.EntityWorld.removeProp(this.prop);
      return;
    }
    if (this.life < BLINK && !this.blinking) {
      this.blinking = true;
      node.run(act.forever(act.sequence(act.fadeTo(0.1, 50), act.fadeTo(0.1, 255))));
    }
    node.x += this.heading.x * this.speed * dt;
    node.y += this.heading.y * this.speed * dt;
    const turn = this.touched.size > 0 ? this.holdAtWalls() : this.holdInView();
    if (turn.x) this.heading.x *= -1;
    if (turn.y) this.heading.y *= -1;
  }

  /** The margin is the prop's radius in screen units, whatever the map's scale. */
  private holdInView(): { x: boolean; y: boolean } {
    const { node, radius } = this;
    const { width, height } = GValue.Size_View;
    const at = node.toWorld();
    const x = Math.min(Math.max(at.x, radius), width - radius);
    const y = Math.min(Math.max(at.y, radius), height - radius);
    const held = node.parent!.toLocal({ x, y });
    const turn = { x: x !== at.x, y: y !== at.y };
    if (turn.x) node.x = held.x;
    if (turn.y) node.y = held.y;
    return turn;
  }

  private holdAtWalls(): { x: boolean; y: boolean } {
    const { node, radius } = this;
    const { mapTop } = GValue.EntityWorld.mapMgr;
    const reach = { straight: radius, round: radius - SINK, box: radius - SINK };
    const turn = { x: false, y: false };
    for (const wall of this.touched) {
      const owner = wall.node.parent!;
      const at = { x: owner.x + mapTop.x, y: owner.y + mapTop.y };
      if (wall.tag === BLOCK_TAG) {
        // it is not moved out: the turn alone carries it away, once for each contact
        if (!this.touched.handle(wall)) continue;
        const centre = { x: at.x + wall.node.x, y: at.y + wall.node.y };
        const bounce = turnAtBlock(sideOfBlock(node, centre, blockSize(wall)), this.heading);
        turn.x ||= bounce.x;
        turn.y ||= bounce.y;
        continue;
      }
      const held = holdAtWall(wall, node, at, reach);
      if (!held) continue;
      Object.assign(node, held.at);
      turn.x ||= held.x;
      turn.y ||= held.y;
    }
    return turn;
  }
}
