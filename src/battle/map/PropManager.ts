/** The props that work at the moment, and the time that each has left. */
import { GValue } from '../../common/GValue';
import { PropType } from '../../common/Types';
import { Component } from '../../engine';

/** The overlay of the slow prop begins to fade out this many seconds before the prop ends. */
const FADE_SECONDS = 0.2;

export class PropManager extends Component {
  /** In seconds. */
  private readonly activeProps = new Map<PropType, { elapsed: number; duration: number }>();
  private durations: Record<PropType, number> = { 1: 0, 2: 0, 3: 0, 4: 0 };

  init(): void {
    this.durations = {
      [PropType.Strong]: GValue.StrongTime,
      [PropType.Slow]: GValue.SlowTime,
      [PropType.Gold]: GValue.GoldTime,
      [PropType.DWStrong]: GValue.DWStrongTime,
    };
  }

  /** `duration` in seconds, or -1 for the usual one. A given duration never shortens a prop that already works. */
  addProp(kind: PropType, duration = -1): void {
    if (kind === PropType.Slow) GValue.EffectUI.showPropSlowAnim(true);

    const activeProp = this.activeProps.get(kind);
    const secondsLeft = activeProp ? activeProp.duration - activeProp.elapsed : 0;
    const isGiven = duration > 0;
    if (isGiven && secondsLeft >= duration) return;
    this.activeProps.set(kind, { elapsed: 0, duration: isGiven ? duration : this.durations[kind] });
  }

  removeProp(kind: PropType): void {
    this.activeProps.delete(kind);
    if (kind === PropType.Slow) GValue.EffectUI.showPropSlowAnim(false);
  }

  hasProp(kind: PropType): boolean {
    return this.activeProps.has(kind);
  }

  /** Share of the prop's time that is left; 0 or less if none is. */
  getProgress(kind: PropType): number {
    const activeProp = this.activeProps.get(kind);
    return activeProp ? 1 - activeProp.elapsed / activeProp.duration : 0;
  }

  updateGameLogic(dt: number): void {
    for (const [kind, prop] of [...this.activeProps]) {
      prop.elapsed += dt;
      if (kind === PropType.Slow && prop.duration - prop.elapsed < FADE_SECONDS)
        GValue.EffectUI.showPropSlowAnim(false);
      GValue.EntityWorld.gameUI.refreshPropProgress(kind, this.getProgress(kind));
      if (prop.elapsed > prop.duration) this.removeProp(kind);
    }
  }

  /** Ends the effects of all props, but their timers and the slow prop's overlay stay on the screen. */
  clear(): void {
    this.activeProps.clear();
  }
}
