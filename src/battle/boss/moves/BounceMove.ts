/** The boss flies straight, and bounces off walls, blocks and the view's edges. If `turns` is true, it turns to face
 *  its direction. */
import type { Node, Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { Roaming } from '../../motion/Roaming';
import type { Move } from './moves';

/** Each step turns the boss by half of the angle that is left, or by the whole angle if it is less than this. */
const SNAP_DEGREES = 10;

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
    const rest = wanted - boss.rotation;
    boss.rotation = Math.abs(rest) < SNAP_DEGREES ? wanted : boss.rotation + rest / 2;
  }
}
