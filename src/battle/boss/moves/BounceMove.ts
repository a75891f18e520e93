/** The boss flies straight, and bounces off walls and the view's edges. With `turns` it faces the way it flies. */
import type { Node, Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { Roaming } from '../../motion/Roaming';
import type { Move } from './moves';

/** The boss makes the last degrees of a turn in one step. */
const SNAP = 10;

export class BounceMove implements Move {
  private readonly roaming: Roaming;

  constructor(
    private readonly boss: Node,
    body: Node,
    private readonly speed: number,
    heading: Vec2,
    private readonly turns: boolean,
  ) {
    this.roaming = new Roaming(boss, body, heading);
  }

  step(dt: number): void {
    this.roaming.step(dt, this.speed);
    if (!this.turns) return;
    const { boss } = this;
    const { x, y } = this.roaming.heading;
    const wanted = GFunc.getTarRotate(boss.rotation, GFunc.get_rotate_by_xy(x, y));
    const left = wanted - boss.rotation;
    boss.rotation = Math.abs(left) < SNAP ? wanted : boss.rotation + left / 2;
  }
}
