/** The knives of one of the hero's rings, in the order of their slots. */
import { Component, type Node } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { RingType } from './rings';

export class CPlayerKnivesComponent extends Component {
  type: RingType = 1;
  player!: CEntityPlayer;
  /** The knife at place i of n holds slot i. */
  readonly knives: Node[] = [];
  isDirty = false;
  strongNode: Node | null = null;
  startGame = false;

  init(_player: CEntityPlayer, _type: RingType = 1): void {}
  addKnife(_knife: Node): void {}
  reduceKnife(_knife: Node): void {}
  /** Tells each knife its slot; gives the number of knives. */
  emitAllKnivesCountChange(): number {
    return this.knives.length;
  }
  resetDirty(): void {}
  enterStrong(_on: 0 | 1): void {}
  emitAllKnivesChangeSkin(): void {}
}
