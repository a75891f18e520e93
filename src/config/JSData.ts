/** A second copy of the tables inside the program, for the channel that loads only monsters and pauses from files. Only
 *  that channel imports this one, since it is large. */
import type { Row } from './records/table';

interface Tables {
  /** Empty texts: these three always come from their files, or from nowhere. */
  monster: '';
  pause: '';
  rescue: '';
  sub: Row[];
  suc: Row[];
  level: Row[];
  skill: Row[];
  main: Row[];
  boss_merge: Readonly<Record<string, Row[]>>;
  merge1: Readonly<Record<string, Row[] | Row>>;
  loginReward: Row[];
}

// Built with the other resources.
const [tables] = Object.values(
  // exhaustive: its name begins with a dot, which a build would pass over
  import.meta.glob<Tables>('../../resources/.embedded.json', { eager: true, import: 'default', exhaustive: true }),
);
export const JSData = tables!;
