/** The tables inside the program; builds with a web page leave them out. Only the channel "WeiXin" reads them. Offers
 *  and shared messages differ from those in the table files, and four parameters are added. */
import type { Row } from './records/table';

interface Tables {
  /** Always empty: monsters and pauses are loaded from files on all channels, and rescue waves never. */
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
