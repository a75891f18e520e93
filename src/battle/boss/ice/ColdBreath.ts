/** The ice giant's breath, which slows the hero down for a while. */
import { exactNumbers } from '../../../common/cells';
import { GValue } from '../../../common/GValue';

export class ColdBreath {
  private armed: { seconds: number; factor: number } | null = null;
  /** Seconds for which the hero stays slow. */
  private left = 0;

  /** "seconds*factor on the hero's way"; anything else slows nobody. */
  arm(params: string): void {
    const numbers = exactNumbers(params, 2);
    this.armed = numbers && { seconds: numbers[0], factor: numbers[1] };
  }

  /** What was armed last counts, and comes on top of what is left. */
  blow(): void {
    if (!this.armed) return;
    GValue.EntityWorld.playerSpeedFactor = this.armed.factor;
    this.left += this.armed.seconds;
    GValue.EffectUI.showPropSlowPlayerAnim(true);
  }

  step(dt: number): void {
    if (this.left <= 0) return;
    this.left -= dt;
    if (this.left <= 0) this.warm();
  }

  end(): void {
    this.armed = null;
    if (this.left > 0) this.warm();
  }

  /** The hero gets its speed back. */
  private warm(): void {
    this.left = 0;
    GValue.EntityWorld.playerSpeedFactor = 1;
    GValue.EffectUI.showPropSlowPlayerAnim(false);
  }
}
