/** Spreads long work over several frames, so that the game doesn't stutter. */
import { type Component, engine } from '../engine';

/** The work pauses for at least this many milliseconds if `owner` has no timers. */
const PAUSE_MS = 10;

export const QuilloFrameLoading = {
  /** Runs the steps of `work`, which end with `yield`, and pauses after a step if `budget` milliseconds are over. */
  frameingLoad(owner: Partial<Pick<Component, 'after'>>, work: Iterator<unknown>, budget: number): Promise<void> {
    return new Promise((resolve, reject) => {
      const runSomeSteps = () => {
        const start = performance.now();
        try {
          do {
            if (work.next().done) return resolve();
          } while (performance.now() - start <= budget);
        } catch (fault) {
          return reject(fault);
        }

        if (owner.after) owner.after(0, runSomeSteps);
        else engine.clock.after(PAUSE_MS, runSomeSteps);
      };
      runSomeSteps();
    });
  },
};
