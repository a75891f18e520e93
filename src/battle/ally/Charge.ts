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

interface ChargeOptions<Aim> {
  period: Period;
  /** Plays the charge animation. */
  skeleton: Skeleton;
  /** Returns null if there is no target. */
  takeAim: () => Aim | null;
  launch: (aim: Aim) => void;
  /** How much shorter the first period is. */
  secondsPassed?: number;
}

export class Charge<Aim> {
  private secondsPassed: number;

  constructor(
    private readonly ally: CEntityAlly,
    private readonly options: ChargeOptions<Aim>,
  ) {
    const { skeleton, secondsPassed = 0 } = options;
    this.secondsPassed = secondsPassed;
    const hideAfterShow = (animation: string) => animation === 'show' && GFunc.play_skel(skeleton, 'hide');
    skeleton.onComplete(hideAfterShow, this);
  }

  step(dt: number): void {
    const { ally } = this;
    const { period, skeleton, takeAim, launch } = this.options;
    const periodSeconds = ally.stateStrong ? period.attackTimeStrong : period.attackTime;
    this.secondsPassed += dt;
    if (this.secondsPassed < periodSeconds) return;
    this.secondsPassed = 0;

    const aim = takeAim();
    if (aim === null) return; // no target: the next attempt comes after another period

    GFunc.play_skel(skeleton, 'show');
    ally.after(CHARGE_SECONDS, () => {
      if (ally.mayFight) launch(aim); // unless the stage has ended or the hero has died meanwhile
    });
  }
}
