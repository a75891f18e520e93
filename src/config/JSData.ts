/** Tables that builds for mini-game hosts contain; only the channel "WeiXin" reads them. Their offers and shared
 *  messages differ from those in the table files, and they have four more parameters. */
import type { Row } from './records/table';

interface Tables {
  /** These three are always empty, and nothing reads them. */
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

const [tables] = Object.values(
  // `npm run resources` makes .embedded.json. Without `exhaustive` a build would skip it, as its name begins with a dot
  import.meta.glob<Tables>('../../resources/.embedded.json', { eager: true, import: 'default', exhaustive: true }),
);
export const JSData = tables!;
