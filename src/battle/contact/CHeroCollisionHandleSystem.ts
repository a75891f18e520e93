/** Tells the hero when it begins to touch an enemy's knife or an active hazard. Other code checks enemies and walls. */
import { CBaseCollisionHandleSystem } from './CBaseCollisionHandleSystem';
import type { ColliderEvents } from './CNodeCollider';
import type { ContactEvent } from './CollisionEventManager';

export class CHeroCollisionHandleSystem extends CBaseCollisionHandleSystem {
  protected readonly queue = 'hero';

  protected handelCollisionEvent([other, own]: ContactEvent): void {
    if (other.node.group !== 'otherKnife') return;
    // a hazard with tag 0 is harmless for now
    if (other.tag === 0 || other.tag === own.tag) return;
    own.node.events<ColliderEvents>().emit('emitEvent', ['dieByKnife', other]);
  }
}
