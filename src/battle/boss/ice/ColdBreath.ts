/** The ice giant's breath, which slows the hero down for a while. */
import { exactNumbers } from '../../../common/cells';
import { GValue } from '../../../common/GValue';

export class ColdBreath {
  private armed: { seconds: number; factor: number } | null = null;
  /** Seconds for which the hero stays slow. */
  private left = 0;

  /** Prepares the next breath. `params`: "seconds*factor", with the factor on the hero's speed; unreadable: no
   *  breath. */
  arm(params: string): void {
    const numbers = exactNumbers(params, 2);
    this.armed = numbers && { seconds: numbers[0], factor: numbers[1] };
  }

  /** Slows the hero by the factor prepared last, and adds its seconds to those that are left. */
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

  /** Gives the hero full speed again. */
  private warm(): void {
    this.left = 0;
    GValue.EntityWorld.playerSpeedFactor = 1;
    GValue.EffectUI.showPropSlowPlayerAnim(false);
  }
}
