/** A component that takes fingers by itself, without listeners on its node. */
import { Component } from '../node/Component';
import type { Touch } from '../types';

export type TouchPhase = 'start' | 'move' | 'end' | 'cancel';

export abstract class TouchTaker extends Component {
  /** false: fingers go through to what lies behind. */
  takesTouch(): boolean {
    return true;
  }

  /** A finger that went down on the node. `cancel` also when it was lifted outside. */
  onTouch?(phase: TouchPhase, touch: Touch): void;
}
