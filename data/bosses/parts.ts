/** Helpers for the rows of bosses: cells, blood, gold, and the small enemies that bosses send out (servants). */
import { type BossStage, bossHits, planFor } from '../balance';
import type { Cells } from '../rows';
import { type EnemyName, monsterRow } from '../stages/enemies';
import { requirePossibleHits } from '../stages/line';

/** Joins numbers that belong together: "1*2*3". */
export const item = (...numbers: (number | string)[]) => numbers.join('*');
/** Joins the entries of a cell: "entry#entry". */
export const list = (...entries: string[]) => entries.join('#');
/** Players learn a boss's attacks better if they come a second time in the same order. */
export const twice = (...attacks: string[]) => [...attacks, ...attacks];
/** An attack as text, "wait*lasts*kind=item&item": seconds before it, seconds that it lasts at least, and its kind. */
export const attack = (wait: number, lasts: number, kind: number, ...items: string[]) =>
  `${item(wait, lasts, kind)}=${items.join('&')}`;

/** Blood for one part of a boss. The shares of all parts and bosses that must die in a stage add up to about 1. */
export const bloodFor = (level: BossStage, share = 1) =>
  Number((bossHits[level] * planFor(level).attack * share).toPrecision(3));
export const goldFor = (level: number, share = 0.7) => Math.round(planFor(level).gold * share);

/** Default values of table cells for most kinds of bosses; `src/config/records/bosses.ts` has their full names. */
export const defaultCells = { hpd: 0, scale: 1, mt: 0, sm: 0, sr: 0, kil: 1 };
export const skin = (image: number) => ({ sh: image });
export const bounce = (speed: number, direction: string) => ({ mt: 2, sm: speed, md: direction });
/** `reach`: how far the boss swings to each side. */
export const swing = (speed: number, reach: number) => ({ mt: 4, sm: speed, floatX: reach });

/** The servants of each boss stage. `hits`: how many kill a runner, on average; fewer than in stages without a boss,
 *  since the hero also fights the boss. */
const servantsByStage = {
  30: { hits: 5.8, kinds: ['runner', 'bouncer'] },
  40: { hits: 5.7, kinds: ['runner', 'bouncer'] },
  50: { hits: 5.6, kinds: ['runner', 'sprinter'] },
  60: { hits: 5.2, kinds: ['bouncer'] },
  70: { hits: 5.2, kinds: ['bouncer', 'sprinter'] },
  80: { hits: 5.2, kinds: ['runner', 'bouncer'] },
  90: { hits: 5.3, kinds: ['runner'] },
  100: { hits: 5.3, kinds: ['runner', 'thorn'] },
  110: { hits: 5.6, kinds: ['bouncer', 'sprinter'] },
  120: { hits: 5.6, kinds: ['bouncer'] },
  140: { hits: 4.3, kinds: ['runner', 'sprinter'] },
  160: { hits: 4.6, kinds: ['bouncer', 'thorn'] },
  180: { hits: 4.6, kinds: ['bouncer', 'sprinter'] },
  200: { hits: 4.8, kinds: ['runner', 'thorn'] },
  210: { hits: 5.3, kinds: ['bouncer'] },
  220: { hits: 5.6, kinds: ['runner', 'thorn'] },
  240: { hits: 5.7, kinds: ['bouncer', 'sprinter'] },
  250: { hits: 5.8, kinds: ['ricochet'] },
  270: { hits: 4.2, kinds: ['ricochet'] },
  290: { hits: 4.8, kinds: ['ricochet'] },
  300: { hits: 4.8, kinds: ['zapper'] },
  320: { hits: 5.7, kinds: ['zapper'] },
  340: { hits: 6, kinds: ['sprinter'] },
  350: { hits: 6.1, kinds: ['runner', 'ricochet'] },
  370: { hits: 5.5, kinds: ['ricochet', 'thorn'] },
  390: { hits: 5.3, kinds: ['ricochet', 'runner'] },
  410: { hits: 5.6, kinds: ['runner'] },
  430: { hits: 5.5, kinds: ['bouncer'] },
} as const satisfies Record<number, { hits: number; kinds: readonly EnemyName[] }>;
type ServantsByStage = typeof servantsByStage;

export function servantId<L extends keyof ServantsByStage>(
  level: L,
  name: ServantsByStage[L]['kinds'][number],
): number {
  const kinds: readonly EnemyName[] = servantsByStage[level].kinds;
  return 10_051 + 100 * level + kinds.indexOf(name);
}
export const servantRows: readonly Cells[] = Object.entries(servantsByStage).flatMap(([key, { hits, kinds }]) => {
  const level = Number(key);
  requirePossibleHits(hits, `data/bosses/parts.ts: "hits: ${hits}" for the servants of stage ${level}`);
  const { attack, speed, resistance } = planFor(level);
  const stage = { level, attack, speed, resistance, hits, knives: 25, gold: 0 };
  return kinds.map((name, i) => monsterRow(10_051 + 100 * level + i, name, stage));
});
