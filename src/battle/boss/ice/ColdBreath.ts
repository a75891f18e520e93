/** The ice giant's breath, which slows the hero down for a while. */
import { exactNumbers } from '../../../common/cells';
import { GValue } from '../../../common/GValue';

export class ColdBreath {
  private next: { seconds: number; factor: number } | null = null;
  private coldSecondsLeft = 0;

  /** `params`: "seconds*factor", with a factor on the hero's speed. If unreadable, the next breath slows nobody. */
  prepare(params: string): void {
    const numbers = exactNumbers(params, 2);
    this.next = numbers && { seconds: numbers[0], factor: numbers[1] };
  }

  /** Slows the hero with the values from `prepare`. If the hero is slow already, the seconds add to those left. */
  blow(): void {
    if (!this.next) return;
    GValue.EntityWorld.playerSpeedFactor = this.next.factor;
    this.coldSecondsLeft += this.next.seconds;
    GValue.EffectUI.showPropSlowPlayerAnim(true);
  }

  step(dt: number): void {
    if (this.coldSecondsLeft <= 0) return;
    this.coldSecondsLeft -= dt;
    if (this.coldSecondsLeft <= 0) this.endCold();
  }

  end(): void {
    this.next = null;
    if (this.coldSecondsLeft > 0) this.endCold();
  }

  private endCold(): void {
    this.coldSecondsLeft = 0;
    GValue.EntityWorld.playerSpeedFactor = 1;
    GValue.EffectUI.showPropSlowPlayerAnim(false);
  }
}
