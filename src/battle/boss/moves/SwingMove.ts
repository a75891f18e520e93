/** The boss floats from side to side around the middle of its range. */
import { GValue } from '../../../common/GValue';
import type { Node, Vec2 } from '../../../engine';
import type { Move } from './moves';

const RETURN_SPEED = 600;

export class SwingMove implements Move {
  private readonly centre: number;

  /** If `speed` is negative, the boss starts to the left. `middle`: middle of the range, from the view's centre. */
  constructor(
    private readonly boss: Node,
    private speed: number,
    private readonly halfWidth: number,
    middle: Vec2,
  ) {
    const { x, y } = GValue.ViewCenter;
    this.centre = GValue.EntityWorld.addEntitySys.enemyNode.toLocal({ x: x + middle.x, y: y + middle.y }).x;
  }

  step(dt: number): void {
    const { boss, centre, halfWidth } = this;
    const hasNoRange = halfWidth <= 0;
    if (hasNoRange) {
      this.stepTowardsMiddle(dt);
      return;
    }

    boss.x += this.speed * dt;
    const direction = Math.sign(this.speed);
    const isInRange = direction * (boss.x - centre) < halfWidth;
    if (isInRange) return;

    boss.x = centre + direction * halfWidth;
    this.speed = -this.speed;
  }

  /** Moves the boss one step towards the middle. If it is flying away from there, this step only turns it around. */
  stepTowardsMiddle(dt: number): void {
    const { boss, centre } = this;
    const direction = Math.sign(this.speed);
    const distanceAhead = direction * (centre - boss.x);
    if (distanceAhead < 0) this.speed = -this.speed;
    else boss.x += direction * Math.min(distanceAhead, RETURN_SPEED * dt);
  }
}
