/** Tells a flying knife what it touches; it sits on the land collider and goes when the knife lies still. */
import type { Collider } from '../../engine';
import { CHeroCollisionWallListener } from '../contact/CHeroCollisionWallListener';

export class KnifeDropCollisionWallListener extends CHeroCollisionWallListener {
  /** It may have touched a block on its ring already. */
  override onContactStay(other: Collider): void {
    this.onContactEnter(other);
  }
}
