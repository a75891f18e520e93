/** Base class of the hero, enemies, knives and other entities. The engine doesn't update them: their owners do. */
import { Component } from '../../engine';

export class CEntityBase extends Component {
  /** The entity's side, an `EntityTag`. Negative while a knife flies to the ground. */
  teamID = 0;

  /** Called every tick. `dt`: seconds of battle time. */
  updateGameLogic(_dt: number): void {}
}
