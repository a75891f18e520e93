/** Finds out how empty a battle was, from counts of the enemies in view at regular times. */

/** Seconds of game time between two counts. The first count comes this long after the player can move the hero. */
export const COUNT_INTERVAL = 0.25;
/** The view is called nearly empty if at most FEW enemies are in it for LEAST_STRETCH seconds or longer. */
export const FEW = 1;
export const LEAST_STRETCH = 4;

export interface Count {
  /** Number of enemies and boss parts whose centres are in view. */
  enemies: number;
  isBossFight: boolean;
}

/** All values are in seconds of game time. */
export interface Emptiness {
  /** Time until the first enemy was in view, and until five were; null if that never happened. */
  firstAt: number | null;
  fiveAt: number | null;
  /** Longest time without an enemy in view, except in boss fights. */
  longestAlone: number;
  /** Sum of all stretches in which the view was nearly empty, except in boss fights. */
  nearlyEmpty: number;
}

export function measureEmptiness(counts: readonly Count[]): Emptiness {
  const secondsUntil = (least: number) => {
    const index = counts.findIndex(({ enemies }) => enemies >= least);
    return index < 0 ? null : (index + 1) * COUNT_INTERVAL;
  };
  const longStretches = stretchesWithAtMost(FEW, counts).filter((seconds) => seconds >= LEAST_STRETCH);
  return {
    firstAt: secondsUntil(1),
    fiveAt: secondsUntil(5),
    longestAlone: Math.max(...stretchesWithAtMost(0, counts)),
    nearlyEmpty: longStretches.reduce((sum, seconds) => sum + seconds, 0),
  };
}

/** Lengths of the stretches with at most this many enemies in view, in seconds. Some lengths may be 0. */
function stretchesWithAtMost(most: number, counts: readonly Count[]): number[] {
  const stretches = [0];
  for (const { enemies, isBossFight } of counts) {
    if (isBossFight || enemies > most) stretches.push(0);
    else stretches[stretches.length - 1]! += COUNT_INTERVAL;
  }
  return stretches;
}
