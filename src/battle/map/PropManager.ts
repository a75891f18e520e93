/** The props in effect and the time that each has left. */
import { GValue } from '../../common/GValue';
import { PropType } from '../../common/Types';
import { Component } from '../../engine';

/** Seconds before its end at which the overlay of the slow prop fades. */
const FADE = 0.2;

interface Running {
  kind: PropType;
  elapsed: number;
  duration: number;
}

export class PropManager extends Component {
  private running: Running[] = [];
  private durations: Record<PropType, number> = { 1: 0, 2: 0, 3: 0, 4: 0 };

  init(): void {
    this.durations = {
      [PropType.Strong]: GValue.StrongTime,
      [PropType.Slow]: GValue.SlowTime,
      [PropType.Gold]: GValue.GoldTime,
      [PropType.DWStrong]: GValue.DWStrongTime,
    };
  }

  private find(kind: PropType): Running | undefined {
    return this.running.find((prop) => prop.kind === kind);
  }

  /** `duration` in seconds; without one the kind's own. A given duration never shortens what runs already. */
  addProp(kind: PropType, duration = -1): void {
    if (kind === PropType.Slow) GValue.EffectUI.showPropSlowAnim(true);
    const running = this.find(kind);
    const wanted = duration > 0 ? duration : this.durations[kind];
    if (!running) this.running.push({ kind, elapsed: 0, duration: wanted });
    else if (duration <= 0 || running.duration - running.elapsed < duration)
      Object.assign(running, { elapsed: 0, duration: wanted });
  }

  removeProp(kind: PropType): void {
    this.running = this.running.filter((prop) => prop.kind !== kind);
    if (kind === PropType.Slow) GValue.EffectUI.showPropSlowAnim(false);
  }

  hasProp(kind: PropType): boolean {
    return this.find(kind) !== undefined;
  }

  /** Share of the time that is left, 0 when the prop is not in effect. */
  getProgress(kind: PropType): number {
    const running = this.find(kind);
    return running ? 1 - running.elapsed / running.duration : 0;
  }

  updateGameLogic(dt: number): void {
    for (const prop of [...this.running]) {
      prop.elapsed += dt;
      if (prop.kind === PropType.Slow && prop.duration - prop.elapsed < FADE) GValue.EffectUI.showPropSlowAnim(false);
      GValue.EntityWorld.gameUI.refreshPropProgress(prop.kind, this.getProgress(prop.kind));
      if (prop.elapsed > prop.duration) this.removeProp(prop.kind);
    }
  }

  /** Leaves the overlay and the HUD's rings as they are. */
  clear(): void {
    this.running = [];
  }
}
