/** Keeps the contacts that began since the last tick until the handlers of hero, knives and deputy weapons take them. */
import { type Collider, engine } from '../../engine';

/** The touched collider, then the one that reported the contact. */
export type ContactEvent = readonly [other: Collider, own: Collider];
export type ContactQueue = 'hero' | 'knife' | 'deputyWeapon';

const empty = (): Record<ContactQueue, ContactEvent[]> => ({ hero: [], knife: [], deputyWeapon: [] });

class ContactEvents {
  private queues = empty();

  /** At stage start: nothing of the time before counts, and contacts are reported again. */
  init(): void {
    this.clear();
    this.setCollisionAble(true);
  }

  /** Both sides of a contact report it; only the group of the reporting side decides, so each counts once. */
  addCollisionEvent(other: Collider, own: Collider): void {
    const { group } = own.node;
    if (group === 'hero' || group === 'knife' || group === 'deputyWeapon') this.queues[group].push([other, own]);
  }

  /** What came since the last call, in the order of the contacts. */
  take(queue: ContactQueue): readonly ContactEvent[] {
    const taken = this.queues[queue];
    this.queues[queue] = [];
    return taken;
  }

  clear(): void {
    this.queues = empty();
  }

  /** Off: nothing in the whole game touches anything. */
  setCollisionAble(able: boolean): void {
    engine.contacts.enabled = able;
  }
}

export const CollisionEventManager = new ContactEvents();
