/** The props in effect and the time that each has left. */
import type { PropType } from '../../common/Types';
import { Component } from '../../engine';

export class PropManager extends Component {
  init(): void {}
  /** `duration` in seconds; without one the kind's own. A running timer is only ever prolonged by a given duration. */
  addProp(_kind: PropType, _duration = -1): void {}
  removeProp(_kind: PropType): void {}
  hasProp(_kind: PropType): boolean {
    return false;
  }
  /** Share of the time that is left, 0 when the prop is not in effect. */
  getProgress(_kind: PropType): number {
    return 0;
  }
  updateGameLogic(_dt: number): void {}
  clear(): void {}
}
