/** Base class for handling the contacts that one queue has collected. */
import { Component } from '../../engine';
import { CollisionEventManager, type ContactEvent, type ContactQueue } from './CollisionEventManager';

export abstract class CBaseCollisionHandleSystem extends Component {
  protected abstract readonly queue: ContactQueue;

  updateGameLogic(): void {
    for (const event of CollisionEventManager.takeContacts(this.queue))
      if (event[0].node?.isValid) this.handelCollisionEvent(event);
  }

  protected abstract handelCollisionEvent(event: ContactEvent): void;
}
