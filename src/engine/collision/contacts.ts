/** Finds out which colliders touch, and calls the contact hooks of the components on both nodes. */
import { logFailure } from '../log';
import type { EngineOptions } from '../types';
import { areTouching, Body, type Contact } from './body';
import type { Collider } from './Collider';

/** Some unused nodes are at (-10000, -10000), so colliders with both x and y below this limit touch nothing. */
const PARKED = -5000;

const BOUNDS_PER_BODY = 4;

/** The bodies of one collision group that can touch something in the current tick. */
class GroupBodies {
  readonly bodies: Body[] = [];
  /** Left, right, bottom and top of each body, in one array for speed. */
  bounds = new Float64Array(BOUNDS_PER_BODY * 64);

  add(body: Body): void {
    const at = this.bodies.length * BOUNDS_PER_BODY;
    this.bodies.push(body);
    const isFull = at === this.bounds.length; // never at first: `bounds` begins with room for 64 bodies
    if (isFull) {
      const larger = new Float64Array(at * 2);
      larger.set(this.bounds);
      this.bounds = larger;
    }

    this.bounds[at] = body.x - body.boundsHalfWidth;
    this.bounds[at + 1] = body.x + body.boundsHalfWidth;
    this.bounds[at + 2] = body.y - body.boundsHalfHeight;
    this.bounds[at + 3] = body.y + body.boundsHalfHeight;
  }
}

class Contacts {
  enabled = true;
  /** By group index; undefined for groups that can't touch anything. */
  private readonly groups: (GroupBodies | undefined)[] = [];
  private readonly pairs: (readonly [GroupBodies, GroupBodies])[];
  /** In the order in which their colliders became active, so contacts are always reported in the same order. */
  private readonly bodies = new Set<Body>();
  private contacts: Contact[] = [];
  private currentPass = 0;

  constructor(names: readonly string[], pairs: readonly (readonly [string, string])[]) {
    const group = (name: string) => (this.groups[names.indexOf(name)] ??= new GroupBodies());
    this.pairs = pairs.map(([a, b]) => [group(a), group(b)]);
  }

  add(collider: Collider): Body {
    const body = new Body(collider);
    this.bodies.add(body);
    return body;
  }

  remove(body: Body): void {
    body.isActive = false;
    this.bodies.delete(body);
  }

  update(): void {
    if (!this.enabled) return;
    this.currentPass++;
    this.collectBodies();

    const touching: Contact[] = [];
    for (const [groupA, groupB] of this.pairs) this.collectContacts(groupA, groupB, touching);

    const previous = this.contacts;
    // A copy, because `endContact` may add to `this.contacts`: if a hook has switched contacts off, those that end now
    // are kept until contacts are on again. The last loop below must not see them.
    this.contacts = touching.slice();
    for (const contact of previous) {
      const isStillTouching = contact.lastTouchPass === this.currentPass; // set by `collectContacts`
      if (!isStillTouching) this.endContact(contact);
    }

    for (const contact of touching) {
      // The hooks of earlier contacts may have switched contacts off, or removed one of the two bodies.
      if (!this.enabled) break;
      if (!isInPlay(contact.a) || !isInPlay(contact.b)) continue;
      const hook = contact.isStartReported ? 'onContactStay' : 'onContactEnter';
      contact.isStartReported = true;
      reportContact(hook, contact);
    }
  }

  private collectBodies(): void {
    for (const group of this.groups) if (group) group.bodies.length = 0;
    for (const body of this.bodies) {
      const group = this.groups[body.collider.node.groupIndex];
      if (!group || !isInPlay(body)) continue;
      const hasArea = body.updateShape();
      if (hasArea && (body.x > PARKED || body.y > PARKED)) group.add(body);
    }
  }

  private collectContacts(groupA: GroupBodies, groupB: GroupBodies, touching: Contact[]): void {
    const { bodies, bounds } = groupB;
    for (let i = 0; i < groupA.bodies.length; i++) {
      const a = groupA.bodies[i]!;
      const from = i * BOUNDS_PER_BODY;
      const left = groupA.bounds[from]!;
      const right = groupA.bounds[from + 1]!;
      const bottom = groupA.bounds[from + 2]!;
      const top = groupA.bounds[from + 3]!;

      // Within one group, each pair of bodies is compared only once.
      const first = groupA === groupB ? i + 1 : 0;
      for (let j = first, at = first * BOUNDS_PER_BODY; j < bodies.length; j++, at += BOUNDS_PER_BODY) {
        const boundsOverlap =
          bounds[at]! <= right && bounds[at + 1]! >= left && bounds[at + 2]! <= top && bounds[at + 3]! >= bottom;
        if (boundsOverlap && areTouching(a, bodies[j]!)) touching.push(this.recordTouch(a, bodies[j]!));
      }
    }
  }

  private recordTouch(a: Body, b: Body): Contact {
    let contact = a.contacts.find((c) => c.b === b) ?? b.contacts.find((c) => c.b === a);
    if (!contact) {
      contact = { a, b, lastTouchPass: 0, isStartReported: false };
      a.contacts.push(contact);
    }
    contact.lastTouchPass = this.currentPass;
    return contact;
  }

  private endContact(contact: Contact): void {
    // if a hook has switched contacts off, this one ends when they are on again, unless the bodies touch then
    if (!this.enabled) {
      this.contacts.push(contact);
      return;
    }

    const { a } = contact;
    a.contacts.splice(a.contacts.indexOf(contact), 1);
    if (contact.isStartReported) reportContact('onContactExit', contact);
  }
}

/** `isActive` alone is not enough: a destroyed node's body stays active until `onDisable` is called. */
const isInPlay = (body: Body) => body.isActive && body.collider.isValid;

function reportContact(hook: 'onContactEnter' | 'onContactStay' | 'onContactExit', { a, b }: Contact): void {
  callContactHook(hook, a.collider, b.collider);
  callContactHook(hook, b.collider, a.collider);
}

function callContactHook(
  hook: 'onContactEnter' | 'onContactStay' | 'onContactExit',
  own: Collider,
  other: Collider,
): void {
  for (const component of own.node.components) {
    if (!component[hook] || !component.isValid) continue;
    try {
      component[hook](other, own);
    } catch (error) {
      logFailure(`${component.constructor.name}.${hook}`, error, own.node);
    }
  }
}

export let contacts = new Contacts([], []);

export function resetContacts({ groups, pairs }: EngineOptions): Contacts {
  contacts = new Contacts(groups, pairs);
  return contacts;
}
