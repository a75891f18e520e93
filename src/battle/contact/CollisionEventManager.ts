/** Queues new contacts of the hero, of blades, and of knives of hero and allies, until they are handled or dropped. */
import { type Collider, engine } from '../../engine';

/** The touched collider, then the one that reported the contact. */
export type ContactEvent = readonly [other: Collider, own: Collider];
export type ContactQueue = 'hero' | 'knife' | 'deputyWeapon';

const emptyQueues = (): Record<ContactQueue, ContactEvent[]> => ({ hero: [], knife: [], deputyWeapon: [] });

class ContactEvents {
  private queues = emptyQueues();

  /** Called when the battle of a stage begins: forgets earlier contacts and turns collisions on. */
  init(): void {
    this.clear();
    this.setCollisionAble(true);
  }

  /** Both colliders of a contact may report it. Only reports by colliders of three groups are queued. */
  addCollisionEvent(other: Collider, own: Collider): void {
    const { group } = own.node;
    if (group === 'hero' || group === 'knife' || group === 'deputyWeapon') this.queues[group].push([other, own]);
  }

  /** Takes all contacts out of a queue, and returns them, oldest first. */
  takeContacts(queue: ContactQueue): readonly ContactEvent[] {
    const taken = this.queues[queue];
    this.queues[queue] = [];
    return taken;
  }

  clear(): void {
    this.queues = emptyQueues();
  }

  /** While collisions are off, no contact in the whole game is reported, neither its start nor its end. */
  setCollisionAble(able: boolean): void {
    engine.contacts.enabled = able;
  }
}

export const CollisionEventManager = new ContactEvents();
