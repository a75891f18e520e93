/** The beat of allies that throw something: at the end of each period they take aim and gather, then they let go. */
import { actionFrameTime as frameTime } from '../../common/clock';
import type { Skeleton } from '../../engine';
import { GFunc } from '../../services/GFunc';
import type { CEntityAlly } from './CEntityAlly';

/** From the first sign to the throw. */
const GATHERS = 11 * frameTime;

/** Seconds between two throws, and while it is strong. */
export interface Period {
  readonly attackTime: number;
  readonly attackTimeStrong: number;
}

export class Charge<Aim> {
  /** `aim` answers null when there is nobody to aim at: the period begins anew all the same. `time`: seconds of the first
   *  period that are over already. */
  constructor(
    private readonly ally: CEntityAlly,
    private readonly row: Period,
    private readonly skeleton: Skeleton,
    private readonly aim: () => Aim | null,
    private readonly launch: (aim: Aim) => void,
    private time = 0,
  ) {
    const rest = (shown: string) => shown === 'show' && GFunc.play_skel(skeleton, 'hide');
    skeleton.onComplete(rest, this);
  }

  step(dt: number): void {
    const { ally, row } = this;
    this.time += dt;
    if (this.time < (ally.stateStrong ? row.attackTimeStrong : row.attackTime)) return;
    this.time = 0;
    const aim = this.aim();
    if (aim === null) return;
    GFunc.play_skel(this.skeleton, 'show');
    // the stage may be over by then, or the hero dead
    ally.after(GATHERS, () => ally.fighting && this.launch(aim));
  }
}
