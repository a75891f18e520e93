/** Base class of components that get the touches of their node without adding listeners. */
import { Component } from '../node/Component';
import type { Touch } from '../types';

export type TouchPhase = 'start' | 'move' | 'end' | 'cancel';

export abstract class TouchTaker extends Component {
  /** Returns false if touches should go through to the nodes behind. */
  takesTouch(): boolean {
    return true;
  }

  /** `cancel` can also mean that the finger was lifted outside the node. */
  onTouch?(phase: TouchPhase, touch: Touch): void;
}
