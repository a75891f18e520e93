/** Calls a function for each item of a list, while items may be added and removed: removed items are skipped, and new
 *  ones wait for the next call of `each`. The function itself may call `each`, also with the same list. */
import { KVTools } from '../../common/KVTools';

export class Walks {
  /** For each call of `each` that is running: the items that were removed since it began. */
  private readonly gone: Set<object>[] = [];

  each<T extends object>(list: readonly T[], step: (one: T) => void): void {
    const gone = new Set<object>();
    this.gone.push(gone);
    try {
      for (const one of [...list]) if (!gone.has(one)) step(one);
    } finally {
      this.gone.pop();
    }
  }

  leave<T extends object>(list: T[], one: T): void {
    if (KVTools.arrRemove(list, one)) for (const gone of this.gone) gone.add(one);
  }
}
