/** Helpers for the rows of bosses: cells, blood, gold, and the small enemies that bosses send out (servants). */
import { type BossStage, bossHits, planFor } from '../balance';
import type { Cells } from '../rows';
import { type EnemyName, monsterRow } from '../stages/enemies';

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

const servantsByStage = {
  30: ['runner', 'bouncer'],
  40: ['runner', 'bouncer'],
  50: ['runner', 'sprinter'],
  60: ['bouncer'],
  70: ['bouncer', 'sprinter'],
  80: ['runner', 'bouncer'],
  90: ['runner'],
  100: ['runner', 'thorn'],
  110: ['bouncer', 'sprinter'],
  120: ['bouncer'],
  140: ['runner', 'sprinter'],
  160: ['bouncer', 'thorn'],
  180: ['bouncer', 'sprinter'],
  200: ['runner', 'thorn'],
  210: ['bouncer'],
  220: ['runner', 'thorn'],
  240: ['bouncer', 'sprinter'],
  250: ['ricochet'],
  270: ['ricochet'],
  290: ['ricochet'],
  300: ['zapper'],
  320: ['zapper'],
  340: ['sprinter'],
  350: ['runner', 'ricochet'],
  370: ['ricochet', 'thorn'],
  390: ['ricochet', 'runner'],
  410: ['runner'],
  430: ['bouncer'],
} as const satisfies Record<number, readonly EnemyName[]>;
type StageWithServants = keyof typeof servantsByStage;

export function servantId<L extends StageWithServants>(level: L, name: (typeof servantsByStage)[L][number]): number {
  const names: readonly EnemyName[] = servantsByStage[level];
  return 10_051 + 100 * level + names.indexOf(name);
}
/** Servants have only this share of the blood that is planned for their kind, since the hero also fights the boss. */
const SERVANT_HITS = 0.75;
export const servantRows: readonly Cells[] = Object.entries(servantsByStage).flatMap(([key, names]) => {
  const level = Number(key);
  const { attack, hits, speed, resistance } = planFor(level);
  const stage = { level, attack, speed, resistance, hits: SERVANT_HITS * hits, knives: 25, gold: 0 };
  return names.map((name, i) => monsterRow(10_051 + 100 * level + i, name, stage));
});
