/** The flight of a dropped or thrown knife: it slides, spins, bounces and slows down until it lands. */
import { GValue } from '../../common/GValue';
import { Collider, Component, type Vec2 } from '../../engine';
import { BLOCK_TAG, blockSize, holdAtWall, type Reach, sideOfBlock, turnAtBlock } from '../contact/limits';
import { Touched } from '../contact/Touched';
import type { CEntityKnife } from './CEntityKnife';
import type { KnifeEvents } from './events';

/** Degrees for each unit of the way. */
const SPIN = 3;
/** Speed lost in each tick, however long it is: with and without walls. */
const LOSS = { bouncing: 15, free: 10 };
const REACH: Reach = { straight: 0, round: -6, box: 35 - 6 };

export class KnifeThrowCtrl extends Component {
  private collider: Collider | null = null;
  private initSpeed = 0;
  private speed = 0;
  private dir: Vec2 = { x: 0, y: 0 };
  private checkWalls = true;
  private readonly touched = new Touched();

  /** `speed` in units per second. */
  init(knife: CEntityKnife, speed: number, direction: Vec2, checkWalls = true): void {
    this.collider = knife.landNode.get(Collider);
    this.initSpeed = speed;
    this.speed = speed;
    const length = Math.hypot(direction.x, direction.y) || 1;
    this.dir = { x: direction.x / length, y: direction.y / length };
    this.checkWalls = checkWalls;
    const events = this.node.events<KnifeEvents>();
    events.on('wallCollision', this.wallCollision, this);
    events.on('wallLeave', this.wallLeave, this);
  }

  private wallCollision(other: Collider): void {
    this.touched.enter(other);
  }

  private wallLeave(other: Collider): void {
    this.touched.leave(other);
  }

  updateGameLogic(dt: number): void {
    if (!this.collider) return;
    const { node } = this;
    const step = this.speed * dt;
    node.x += this.dir.x * step;
    node.y += this.dir.y * step;
    node.rotation += SPIN * step;
    if (this.checkWalls) {
      // what touches a wall or block may leave the view there
      if (this.touched.size > 0) this.bounceOffTouched();
      else this.bounceOffView();
    }
    this.speed -= this.checkWalls ? LOSS.bouncing : LOSS.free;
    const scale = this.scale;
    node.scaleX = scale;
    node.scaleY = scale;
    if (this.speed >= 0) return;
    this.speed = 0;
    node.events<KnifeEvents>().emit('dropOver');
  }

  /** The knife rises, drops at once when three tenths of its speed are gone, and sinks to the ground. */
  private get scale(): number {
    const { speed, initSpeed: full } = this;
    return speed > 0.7 * full ? 2 - (speed - 0.7 * full) / full : 1 + (0.7 * speed) / full;
  }

  private bounceOffTouched(): void {
    const { node, dir } = this;
    let turnX = false;
    let turnY = false;
    for (const other of this.touched) {
      const owner = other.node.parent;
      if (!owner) continue;
      if (other.tag === BLOCK_TAG) {
        if (!this.touched.handle(other)) continue;
        const centre = { x: owner.x + other.node.x, y: owner.y + other.node.y };
        const turn = turnAtBlock(sideOfBlock(node, centre, blockSize(other)), dir);
        turnX ||= turn.x;
        turnY ||= turn.y;
        continue;
      }
      const held = holdAtWall(other, node, owner, REACH);
      if (!held) continue;
      node.x = held.at.x;
      node.y = held.at.y;
      turnX ||= held.x;
      turnY ||= held.y;
    }
    this.turn(turnX, turnY);
  }

  private bounceOffView(): void {
    const { node } = this;
    const parent = node.parent;
    if (!parent) return;
    const { width, height } = GValue.Size_View;
    const seen = node.toWorld();
    const at = { x: Math.min(Math.max(seen.x, 0), width), y: Math.min(Math.max(seen.y, 0), height) };
    const inside = parent.toLocal(at);
    if (at.x !== seen.x) node.x = inside.x;
    if (at.y !== seen.y) node.y = inside.y;
    this.turn(at.x !== seen.x, at.y !== seen.y);
  }

  private turn(x: boolean, y: boolean): void {
    this.dir = { x: x ? -this.dir.x : this.dir.x, y: y ? -this.dir.y : this.dir.y };
  }
}
