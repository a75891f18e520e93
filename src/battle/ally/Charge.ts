/** Timer of allies that throw something: it tells them when to aim, and when to throw. */
import { actionFrameTime as frameTime } from '../../common/clock';
import type { Skeleton } from '../../engine';
import { GFunc } from '../../services/GFunc';
import type { CEntityAlly } from './CEntityAlly';

/** Seconds from the start of the charge animation to the throw. */
const CHARGE_SECONDS = 11 * frameTime;

/** Seconds from one attempt to throw to the next, usually and in the strong state. */
export interface Period {
  readonly attackTime: number;
  readonly attackTimeStrong: number;
}

export class Charge<Aim> {
  /** `takeAim` returns null if there is no target. `secondsPassed`: seconds of the first period that count as over. */
  constructor(
    private readonly ally: CEntityAlly,
    private readonly row: Period,
    private readonly skeleton: Skeleton,
    private readonly takeAim: () => Aim | null,
    private readonly launch: (aim: Aim) => void,
    private secondsPassed = 0,
  ) {
    const hideAfterShow = (animation: string) => animation === 'show' && GFunc.play_skel(skeleton, 'hide');
    skeleton.onComplete(hideAfterShow, this);
  }

  step(dt: number): void {
    const { ally, row } = this;
    const periodSeconds = ally.stateStrong ? row.attackTimeStrong : row.attackTime;
    this.secondsPassed += dt;
    if (this.secondsPassed < periodSeconds) return;
    this.secondsPassed = 0;

    const aim = this.takeAim();
    if (aim === null) return; // no target: the next attempt comes after another period

    GFunc.play_skel(this.skeleton, 'show');
    ally.after(CHARGE_SECONDS, () => {
      if (ally.mayFight) this.launch(aim); // unless the stage has ended or the hero has died meanwhile
    });
  }
}
