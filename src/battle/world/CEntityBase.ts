/** Base class of the hero, enemies, knives and other entities. The engine doesn't call their `updateGameLogic`. */
import { Component } from '../../engine';

export class CEntityBase extends Component {
  /** Team of the hero or of a knife, an `EntityTag`; enemies and allies keep 0. Negative while a thrown knife flies. */
  teamID = 0;

  /** `dt`: seconds of battle time in this tick. */
  updateGameLogic(_dt: number): void {}
}
