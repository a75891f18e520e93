/** The boss walks in the direction that it faces. In some phases it also turns towards the hero. */
import { GValue } from '../../../common/GValue';
import type { Node } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import type { Move } from './moves';

/** The boss doesn't turn if the hero is at most this many degrees off its direction. */
const AIMED_DEGREES = 5;

interface Phase {
  turns: boolean;
  seconds: number;
}

export class FollowMove implements Move {
  private readonly plan: Phase[];
  private phaseIndex = 0;
  private secondsInPhase = 0;
  private turnRate = 0;

  /** `plan`: phases like "turns*seconds", which repeat. If `turns` is 0, or without phases, the boss goes straight. */
  constructor(
    private readonly boss: Node,
    private readonly speed: number,
    private readonly turnSpeed: number,
    plan: readonly string[],
  ) {
    this.plan = plan
      .map((phase) => phase.split('*').map(Number))
      .filter((phase) => phase.length === 2 && !phase.some(Number.isNaN))
      .map(([turns, seconds]) => ({ turns: turns !== 0, seconds: seconds! }));
  }

  step(dt: number): void {
    const { boss } = this;
    const stepForward = GFunc.get_speedXY_by_rotate(boss.rotation, this.speed * dt);
    boss.x += stepForward.x;
    boss.y += stepForward.y;

    let rotation = boss.rotation + this.turnRate * dt;
    if (rotation >= 360) rotation -= 360;
    else if (rotation < 0) rotation += 360;
    boss.rotation = rotation;

    const phase = this.plan[this.phaseIndex];
    // for the next step, in degrees per second
    this.turnRate = phase?.turns ? this.turnRateToHero() : 0;

    this.secondsInPhase += dt;
    const phaseIsOver = phase && this.secondsInPhase >= phase.seconds;
    if (!phaseIsOver) return;
    this.phaseIndex = (this.phaseIndex + 1) % this.plan.length;
    this.secondsInPhase = 0;
  }

  private turnRateToHero(): number {
    const { boss } = this;
    const hero = boss.parent!.toLocal(GValue.EntityWorld.player.node.toWorld());
    const wanted = GFunc.get_rotate_by_xy(hero.x - boss.x, hero.y - boss.y);
    const degreesLeft = GFunc.getTarRotate(boss.rotation, wanted) - boss.rotation;
    return Math.abs(degreesLeft) <= AIMED_DEGREES ? 0 : Math.sign(degreesLeft) * this.turnSpeed;
  }
}
