/** What the row of an electric boss says: its arms and what they do in turn. */
import { exactNumbers } from '../../../common/cells';
import type { Beat } from '../AttackSchedule';

export interface ArmRow {
  /** From 1 on. */
  index: number;
  /** Clockwise; 0 points down. */
  angle: number;
  blood: number;
}

/** `lasts`: seconds that the lines stay out, or the gun after it has fired. */
export interface Shot extends Beat {
  /** What each gun sends out; null: the arms shoot lines. */
  readonly young: readonly Young[] | null;
}
export interface Young {
  readonly enemy: number;
  readonly delay: number;
}

/** "angle*blood"; an unreadable one leaves its place on the disc empty. */
export const readArms = (entries: readonly string[]): ArmRow[] =>
  entries.flatMap((entry, i) => {
    const fields = exactNumbers(entry, 2);
    return fields ? [{ index: i + 1, angle: fields[0], blood: Math.trunc(fields[1]) }] : [];
  });

/** "wait*lasts" for lines, "wait*lasts=enemy*delay&…" for guns; unreadable ones are left out. */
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
