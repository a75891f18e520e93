/** The props that work at the moment, and the time that each has left. */
import { GValue } from '../../common/GValue';
import { PropType } from '../../common/Types';
import { Component } from '../../engine';

/** The overlay of the slow prop begins to fade out this many seconds before the prop ends. */
const FADE_SECONDS = 0.2;

interface ActiveProp {
  kind: PropType;
  elapsed: number;
  duration: number;
}

export class PropManager extends Component {
  private activeProps: ActiveProp[] = [];
  private durations: Record<PropType, number> = { 1: 0, 2: 0, 3: 0, 4: 0 };

  init(): void {
    this.durations = {
      [PropType.Strong]: GValue.StrongTime,
      [PropType.Slow]: GValue.SlowTime,
      [PropType.Gold]: GValue.GoldTime,
      [PropType.DWStrong]: GValue.DWStrongTime,
    };
  }

  private findActiveProp(kind: PropType): ActiveProp | undefined {
    return this.activeProps.find((prop) => prop.kind === kind);
  }

  /** `duration` in seconds, or -1 for the usual one. A given duration never shortens a prop that already works. */
  addProp(kind: PropType, duration = -1): void {
    if (kind === PropType.Slow) GValue.EffectUI.showPropSlowAnim(true);

    const activeProp = this.findActiveProp(kind);
    const isGiven = duration > 0;
    const newDuration = isGiven ? duration : this.durations[kind];
    if (!activeProp) {
      this.activeProps.push({ kind, elapsed: 0, duration: newDuration });
      return;
    }

    const secondsLeft = activeProp.duration - activeProp.elapsed;
    if (!isGiven || secondsLeft < duration) Object.assign(activeProp, { elapsed: 0, duration: newDuration });
  }

  removeProp(kind: PropType): void {
    this.activeProps = this.activeProps.filter((prop) => prop.kind !== kind);
    if (kind === PropType.Slow) GValue.EffectUI.showPropSlowAnim(false);
  }

  hasProp(kind: PropType): boolean {
    return this.findActiveProp(kind) !== undefined;
  }

  /** Share of the prop's time that is left; 0 or less if none is. */
  getProgress(kind: PropType): number {
    const activeProp = this.findActiveProp(kind);
    return activeProp ? 1 - activeProp.elapsed / activeProp.duration : 0;
  }

  updateGameLogic(dt: number): void {
    for (const prop of [...this.activeProps]) {
      prop.elapsed += dt;
      if (prop.kind === PropType.Slow && prop.duration - prop.elapsed < FADE_SECONDS)
        GValue.EffectUI.showPropSlowAnim(false);
      GValue.EntityWorld.gameUI.refreshPropProgress(prop.kind, this.getProgress(prop.kind));
      if (prop.elapsed > prop.duration) this.removeProp(prop.kind);
    }
  }

  /** Ends the effects of all props, but their timers and the slow prop's overlay stay on the screen. */
  clear(): void {
    this.activeProps = [];
  }
}
