/** The boss walks in the direction that it faces. A plan says when it turns towards the hero and when it goes
 *  straight. */
import { GValue } from '../../../common/GValue';
import type { Node } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import type { Move } from './moves';

/** The boss does not turn if it faces the hero up to this many degrees. */
const AIMED = 5;

interface Phase {
  turns: boolean;
  seconds: number;
}

export class FollowMove implements Move {
  private readonly plan: Phase[];
  private phase = 0;
  private time = 0;
  /** Degrees per second by which the boss turns in the next step. */
  private turn = 0;

  /** `plan`: phases like "turns*seconds", repeated without end. If `turns` is 0, or without phases, it goes
   *  straight. */
  constructor(
    private readonly boss: Node,
    private readonly speed: number,
    private readonly turnSpeed: number,
    plan: readonly string[],
  ) {
    this.plan = plan
      .map((phase) => phase.split('*').map(Number))
      .filter((phase) => phase.length === 2 && !phase.some(Number.isNaN))
      .map(([kind, seconds]) => ({ turns: kind !== 0, seconds: seconds! }));
  }

  step(dt: number): void {
    const { boss } = this;
    const way = GFunc.get_speedXY_by_rotate(boss.rotation, this.speed * dt);
    boss.x += way.x;
    boss.y += way.y;
    const rotation = boss.rotation + this.turn * dt;
    boss.rotation = rotation >= 360 ? rotation - 360 : rotation < 0 ? rotation + 360 : rotation;

    const phase = this.plan[this.phase];
    this.turn = phase?.turns ? this.turnToHero() : 0;
    this.time += dt;
    if (!phase || this.time < phase.seconds) return;
    this.phase = (this.phase + 1) % this.plan.length;
    this.time = 0;
  }

  private turnToHero(): number {
    const { boss } = this;
    const hero = boss.parent!.toLocal(GValue.EntityWorld.player.node.toWorld());
    const wanted = GFunc.get_rotate_by_xy(hero.x - boss.x, hero.y - boss.y);
    const left = GFunc.getTarRotate(boss.rotation, wanted) - boss.rotation;
    return Math.abs(left) <= AIMED ? 0 : Math.sign(left) * this.turnSpeed;
  }
}
