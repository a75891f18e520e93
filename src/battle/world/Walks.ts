/** Steps through lists that change meanwhile. Whoever is in the list at first is stepped once: who joins waits for the
 *  next time, and who leaves is left out. A step may walk through another list, or through the same one. */
import { KVTools } from '../../common/KVTools';

export class Walks {
  /** For each walk that goes on, who has left meanwhile. */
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
