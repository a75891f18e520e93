/** The flight of a dropped or thrown knife: it spins, may bounce, and slows down until it lands. */
import { Component, type Vec2 } from '../../engine';
import { moveIntoView, moveOutOfWalls } from '../contact/bounce';
import type { Reach } from '../contact/limits';
import { Touched } from '../contact/Touched';
import type { KnifeEvents } from './events';

/** Degrees that the knife turns for each unit that it flies. */
const SPIN = 3;
/** Speed that the knife loses in each tick: if it bounces off walls, and if it flies through them. */
const SPEED_LOSS_PER_TICK = { bouncing: 15, free: 10 };
const REACH: Reach = { straight: 0, round: -6, box: 35 - 6 };

export class KnifeThrowCtrl extends Component {
  private initSpeed = 0;
  private speed = 0;
  private dir: Vec2 = { x: 0, y: 0 };
  private checkWalls = true;
  private readonly touched = new Touched();

  init(speed: number, direction: Vec2, checkWalls = true): void {
    this.initSpeed = speed;
    this.speed = speed;
    const length = Math.hypot(direction.x, direction.y) || 1;
    this.dir = { x: direction.x / length, y: direction.y / length };
    this.checkWalls = checkWalls;
    this.touched.listen(this.node);
  }

  updateGameLogic(dt: number): void {
    const { node } = this;
    const step = this.speed * dt;
    node.x += this.dir.x * step;
    node.y += this.dir.y * step;
    node.rotation += SPIN * step;

    if (this.checkWalls) {
      const { touched, dir } = this;
      // while the knife touches a wall or a block, the edge of the view does not hold it back
      const isReversed = touched.size > 0 ? moveOutOfWalls(node, dir, touched, REACH) : moveIntoView(node);
      this.dir = { x: isReversed.x ? -dir.x : dir.x, y: isReversed.y ? -dir.y : dir.y };
    }

    this.speed -= this.checkWalls ? SPEED_LOSS_PER_TICK.bouncing : SPEED_LOSS_PER_TICK.free;
    const { scale } = this; // depends on the speed
    node.scaleX = scale;
    node.scaleY = scale;

    const hasLanded = this.speed < 0;
    if (hasLanded) node.events<KnifeEvents>().emit('dropOver'); // removes this knife, and may put another on the ground
  }

  /** The knife seems to rise and fall: its scale grows from 1.7 to 2, jumps to 1.49 (on purpose) and shrinks to 1. */
  private get scale(): number {
    const { speed, initSpeed } = this;
    const fallSpeed = 0.7 * initSpeed;
    const isRising = speed > fallSpeed;
    return isRising ? 2 - (speed - fallSpeed) / initSpeed : 1 + (0.7 * speed) / initSpeed;
  }
}
