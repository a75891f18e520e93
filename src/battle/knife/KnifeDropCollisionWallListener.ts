/** Tells a knife that may bounce off walls and blocks which of them its large collider (`landNode`) touches. */
import type { Collider } from '../../engine';
import { CHeroCollisionWallListener } from '../contact/CHeroCollisionWallListener';

export class KnifeDropCollisionWallListener extends CHeroCollisionWallListener {
  /** A contact counts even if it began while the knife was still on its ring. */
  override onContactStay(other: Collider): void {
    this.onContactEnter(other);
  }
}
