/** What every battle entity has: a side, and a step that its owner calls. No entity runs by itself. */
import { Component } from '../../engine';

export class CEntityBase extends Component {
  /** An `EntityTag`; negative while a knife flies to the ground. */
  teamID = 0;

  /** One step of `dt` battle seconds. */
  updateGameLogic(_dt: number): void {}
}
