/** The boss floats from side to side around the middle of its range. */
import { GValue } from '../../../common/GValue';
import type { Node, Vec2 } from '../../../engine';
import type { Move } from './moves';

/** Units per second on the way back to the middle. */
const RETURN = 600;

export class SwingMove implements Move {
  private readonly centre: number;

  /** A negative `speed` starts to the left. `half`: half the range's width. `place`: its middle, from the view's
   *  centre. */
  constructor(
    private readonly boss: Node,
    private speed: number,
    private readonly half: number,
    place: Vec2,
  ) {
    const { x, y } = GValue.ViewCenter;
    this.centre = GValue.EntityWorld.addEntitySys.enemyNode.toLocal({ x: x + place.x, y: y + place.y }).x;
  }

  step(dt: number): void {
    const { boss, centre, half } = this;
    if (half <= 0) {
      this.rest(dt);
      return;
    }
    boss.x += this.speed * dt;
    const side = Math.sign(this.speed);
    if (side * (boss.x - centre) < half) return;
    boss.x = centre + side * half;
    this.speed = -this.speed;
  }

  /** Moves the boss back to the middle. If it is flying away from there, this step only turns it around. */
  rest(dt: number): void {
    const { boss, centre } = this;
    const side = Math.sign(this.speed);
    const left = side * (centre - boss.x);
    if (left < 0) this.speed = -this.speed;
    else boss.x += side * Math.min(left, RETURN * dt);
  }
}
