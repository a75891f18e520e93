/** Moves a petal, a shot of the fourth ally, until the petal turns back. Petals bounce at random angles. */
import { engine, type Vec2 } from '../../../engine';
import { FreeFlight } from '../../contact/FreeFlight';
import type { Turn } from '../../contact/limits';
import { rotationFromUp, unitVector } from '../../motion/headings';

/** The random part of a heading is picked from a range of this width around 0. Then the heading gets length 1. */
const SPREAD = 1.6;

export class FriendBulletMoveFix extends FreeFlight {
  init(speed: number): void {
    this.readRadius();
    this.speed = speed;
  }

  setDir(heading: Vec2): void {
    this.heading = heading;
    this.node.rotation = rotationFromUp(heading);
  }

  updateGameLogic(dt: number): void {
    this.fly(dt);
  }

  protected override bounce({ x, y }: Turn): void {
    if (x) this.setDir(randomBounce(this.heading, 'x', 'y'));
    if (y) this.setDir(randomBounce(this.heading, 'y', 'x'));
  }
}

/** Reverses one part of the heading and picks the other at random, unless that would result in no direction at all. */
function randomBounce(heading: Vec2, axis: 'x' | 'y', other: 'x' | 'y'): Vec2 {
  const reversed = { ...heading, [axis]: -heading[axis] };
  const randomized = unitVector({ ...reversed, [other]: SPREAD * (engine.random() - 0.5) });
  return randomized.x === 0 && randomized.y === 0 ? reversed : randomized;
}
