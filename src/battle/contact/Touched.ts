/** The walls and blocks that a body touches now, oldest contact first. */
import type { Collider, Node } from '../../engine';
import type { WallEvents } from './CHeroCollisionWallListener';

export class Touched {
  private readonly list: Collider[] = [];
  private readonly handled = new Set<Collider>();

  get size(): number {
    return this.list.length;
  }

  /** The body's collider needs a `CHeroCollisionWallListener`, which sends these events. */
  listen(body: Node): void {
    const events = body.events<WallEvents>();
    events.on('wallCollision', this.enter, this);
    events.on('wallLeave', this.leave, this);
  }

  enter(other: Collider): void {
    if (!this.list.includes(other)) this.list.push(other);
  }

  leave(other: Collider): void {
    const index = this.list.indexOf(other);
    if (index >= 0) this.list.splice(index, 1);
    this.handled.delete(other);
  }

  /** True only for the first call during a contact, and for the first one after `forgetHandled`. */
  markHandled(other: Collider): boolean {
    if (this.handled.has(other)) return false;
    this.handled.add(other);
    return true;
  }

  forgetHandled(): void {
    this.handled.clear();
  }

  clear(): void {
    this.list.length = 0;
    this.handled.clear();
  }

  [Symbol.iterator](): Iterator<Collider> {
    return this.list[Symbol.iterator]();
  }
}
