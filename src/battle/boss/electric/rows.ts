/** Reads the arms and the attacks of an electric boss from its table row. */
import { exactNumbers } from '../../../common/cells';
import type { AttackTimes } from '../AttackSchedule';

export interface ArmRow {
  /** Number of the arm, from 1. */
  index: number;
  /** Degrees clockwise; 0 points down. */
  angle: number;
  blood: number;
}

/** An attack. `lasts`: seconds that the beams stay, or that the arms stay drawn back to fire their guns. */
export interface Shot extends AttackTimes {
  /** The enemies that each gun fires. null: the arms shoot beams instead. */
  readonly servants: readonly Servant[] | null;
}
/** An enemy (its id) that a gun fires, and the seconds until the gun fires it. */
export interface Servant {
  readonly enemy: number;
  readonly delay: number;
}

/** Reads entries like "angle*blood". An unreadable one is left out; the other arms keep their numbers. */
export const readArms = (entries: readonly string[]): ArmRow[] =>
  entries.flatMap((entry, i) => {
    const fields = exactNumbers(entry, 2);
    if (!fields) return [];
    const [angle, blood] = fields;
    return [{ index: i + 1, angle, blood: Math.trunc(blood) }];
  });

/** Reads "wait*lasts" for beams, "wait*lasts=enemy*delay&…" for guns. Unreadable entries and enemies are left out. */
export const readShots = (entries: readonly string[]): Shot[] =>
  entries.flatMap((entry) => {
    const [times = '', servants] = entry.split('=');
    const fields = exactNumbers(times, 2);
    if (!fields) return [];
    const [wait, lasts] = fields;
    return [{ wait, lasts, servants: servants === undefined ? null : readServants(servants) }];
  });

const readServants = (text: string): Servant[] =>
  text.split('&').flatMap((item) => {
    const fields = exactNumbers(item, 2);
    if (!fields) return [];
    const [enemy, delay] = fields;
    return [{ enemy: Math.trunc(enemy), delay: Math.max(0, delay) }];
  });
