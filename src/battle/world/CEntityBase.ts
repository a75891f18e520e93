/** Base class of the hero, enemies, knives and other entities. The engine doesn't call their `updateGameLogic`. */
import { Component } from '../../engine';

export class CEntityBase extends Component {
  /** The entity's side, an `EntityTag`. Negative while a thrown knife flies. */
  teamID = 0;

  /** `dt`: seconds of battle time since the last call. */
  updateGameLogic(_dt: number): void {}
}
