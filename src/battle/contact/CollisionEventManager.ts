/** Queues new contacts of the hero, of knives and of second weapons' blades, until the next tick handles them. */
import { type Collider, engine } from '../../engine';

/** The touched collider, then the one that reported the contact. */
export type ContactEvent = readonly [other: Collider, own: Collider];
export type ContactQueue = 'hero' | 'knife' | 'deputyWeapon';

const emptyQueues = (): Record<ContactQueue, ContactEvent[]> => ({ hero: [], knife: [], deputyWeapon: [] });

class ContactEvents {
  private queues = emptyQueues();

  /** Called when a stage starts: forgets earlier contacts and turns collisions on. */
  init(): void {
    this.clear();
    this.setCollisionAble(true);
  }

  /** Both colliders of a contact may report it. Only reports by the hero, knives and blades are queued. */
  addCollisionEvent(other: Collider, own: Collider): void {
    const { group } = own.node;
    if (group === 'hero' || group === 'knife' || group === 'deputyWeapon') this.queues[group].push([other, own]);
  }

  /** The contacts since the last call, oldest first. */
  take(queue: ContactQueue): readonly ContactEvent[] {
    const taken = this.queues[queue];
    this.queues[queue] = [];
    return taken;
  }

  clear(): void {
    this.queues = emptyQueues();
  }

  /** If false, there are no collisions in the whole game. */
  setCollisionAble(able: boolean): void {
    engine.contacts.enabled = able;
  }
}

export const CollisionEventManager = new ContactEvents();
