/** What the props that the hero has taken make of it, and their captions. */
import { HeroState, type PropType } from '../../common/Types';
import { Component } from '../../engine';
import type { CEntityPlayer } from './CEntityPlayer';

export class PlayerStateComponent extends Component {
  state: HeroState = HeroState.Normal;
  dwStrong = false;

  init(_player: CEntityPlayer): void {}
  /** Seconds; -1 = the prop's own duration. */
  onProp(_kind: PropType, _seconds = -1): void {}
  updateGameLogic(_dt: number): void {}
  setDWStrong(_on: boolean): void {}
  playDWMechaInviciableFontAct(): void {}
}
