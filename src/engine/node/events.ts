/** Lists of event listeners, for nodes, buttons, skeletons, the app and others. */
import { logFailure } from '../log';
import type { EventMap, Events } from '../types';

type Callback = (a?: unknown, b?: unknown) => void;
interface Entry {
  fn: Callback;
  owner: object;
  isRemoved: boolean;
}

const isDestroyed = (owner: object) => (owner as { isValid?: boolean }).isValid === false;

/** A function that is added twice for the same owner is one listener. Listeners of destroyed owners aren't called. */
export class Listeners<A extends readonly [a?: unknown, b?: unknown] = []> {
  /** Each change creates a new list, so that a running `emit`, which uses the old one, doesn't skip other listeners. */
  private entries: readonly Entry[] = [];

  constructor(private readonly description: string) {}

  add(fn: (...args: A) => void, owner: object): void {
    const entries = this.entries.filter((entry) => !isDestroyed(entry.owner));
    const isKnown = entries.some((entry) => entry.fn === (fn as unknown) && entry.owner === owner);
    if (!isKnown) entries.push({ fn: fn as unknown as Callback, owner, isRemoved: false });
    this.entries = entries;
  }

  /** Removes the listeners with this function and this owner; an argument that is left out matches all. */
  remove(fn?: (...args: A) => void, owner?: object): void {
    this.entries = this.entries.filter((entry) => {
      const keep = (fn && entry.fn !== (fn as unknown)) || (owner && entry.owner !== owner);
      if (!keep) entry.isRemoved = true;
      return keep;
    });
  }

  get size(): number {
    return this.entries.length;
  }

  emit(...[a, b]: A): void {
    for (const entry of this.entries) {
      if (entry.isRemoved || isDestroyed(entry.owner)) continue;
      try {
        entry.fn.call(entry.owner, a, b);
      } catch (error) {
        logFailure(`listener of ${this.description}`, error);
      }
    }
  }
}

/** The listeners of one node, by event name. */
export class Emitter<E extends EventMap<E>> implements Events<E> {
  private readonly listenersByName = new Map<string, Listeners<readonly [a?: unknown, b?: unknown]>>();

  on<K extends keyof E & string>(name: K, fn: (...args: E[K]) => void, owner: object): void {
    const list = this.listenersByName.get(name) ?? new Listeners(`"${name}"`);
    this.listenersByName.set(name, list);
    list.add(fn as never, owner);
  }

  off<K extends keyof E & string>(name: K, fn?: (...args: E[K]) => void, owner?: object): void {
    const list = this.listenersByName.get(name);
    list?.remove(fn as never, owner);
    if (list?.size === 0) this.listenersByName.delete(name);
  }

  emit<K extends keyof E & string>(name: K, ...args: E[K]): void {
    this.listenersByName.get(name)?.emit(...(args as readonly [a?: unknown, b?: unknown]));
  }

  hasListener(name: string): boolean {
    return this.listenersByName.has(name);
  }
}
