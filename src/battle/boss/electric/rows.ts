/** Reads the arms and the attacks of an electric boss from its table row. */
import { exactNumbers } from '../../../common/cells';
import type { Beat } from '../AttackSchedule';

export interface ArmRow {
  /** Number of the arm, from 1. */
  index: number;
  /** Degrees clockwise; 0 points down. */
  angle: number;
  blood: number;
}

/** An attack. `lasts`: seconds that the lines stay, or that the guns stay open after firing. */
export interface Shot extends Beat {
  /** The enemies that each gun fires. null: the arms shoot lines instead. */
  readonly young: readonly Young[] | null;
}
export interface Young {
  readonly enemy: number;
  readonly delay: number;
}

/** Reads entries like "angle*blood". An unreadable one is left out; the other arms keep their numbers. */
export const readArms = (entries: readonly string[]): ArmRow[] =>
  entries.flatMap((entry, i) => {
    const fields = exactNumbers(entry, 2);
    return fields ? [{ index: i + 1, angle: fields[0], blood: Math.trunc(fields[1]) }] : [];
  });

/** Reads "wait*lasts" for lines, "wait*lasts=enemy*delay&…" for guns. Unreadable entries are left out. */
export const readShots = (entries: readonly string[]): Shot[] =>
  entries.flatMap((entry) => {
    const [times = '', young] = entry.split('=');
    const fields = exactNumbers(times, 2);
    return fields ? [{ wait: fields[0], lasts: fields[1], young: young === undefined ? null : readYoung(young) }] : [];
  });

const readYoung = (text: string): Young[] =>
  text.split('&').flatMap((item) => {
    const fields = exactNumbers(item, 2);
    return fields ? [{ enemy: Math.trunc(fields[0]), delay: Math.max(0, fields[1]) }] : [];
  });
