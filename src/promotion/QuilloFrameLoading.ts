/** Long work in small steps, so that no frame has to wait for it. */
import { type Component, engine } from '../engine';

/** Milliseconds between two slices of an owner that has no timers. */
const SLICE_MS = 10;

export const QuilloFrameLoading = {
  /** Each step of the work is one `yield`. A slice ends with the first step that goes past `budget` milliseconds; the
   *  owner's next tick goes on. */
  frameingLoad(owner: Partial<Pick<Component, 'after'>>, work: Iterator<unknown>, budget: number): Promise<void> {
    return new Promise((resolve, reject) => {
      const slice = () => {
        const start = performance.now();
        try {
          do {
            if (work.next().done) return resolve();
          } while (performance.now() - start <= budget);
        } catch (fault) {
          return reject(fault);
        }
        if (owner.after) owner.after(0, slice);
        else engine.clock.after(SLICE_MS, slice);
      };
      slice();
    });
  },
};
