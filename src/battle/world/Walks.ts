/** Calls a function for each item of a list. Items may be added meanwhile, or removed with `remove`: removed items are
 *  skipped, new ones wait for the next call of `each`. The function itself may call `each`, also with the same list. */
import { KVTools } from '../../common/KVTools';

export class Walks {
  /** For each call of `each` that is running: the items that were removed since it began. */
  private readonly removedDuringCalls: Set<object>[] = [];

  each<T extends object>(list: readonly T[], callback: (item: T) => void): void {
    const removed = new Set<object>();
    this.removedDuringCalls.push(removed);
    try {
      for (const item of [...list]) {
        if (!removed.has(item)) callback(item);
      }
    } finally {
      this.removedDuringCalls.pop();
    }
  }

  remove<T extends object>(list: T[], item: T): void {
    const wasInList = KVTools.arrRemove(list, item);
    if (wasInList) for (const removed of this.removedDuringCalls) removed.add(item);
  }
}
