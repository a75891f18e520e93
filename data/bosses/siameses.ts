/** Siamese bosses: other bosses come first and leave eggs. Small heads hatch and merge into a big one, which splits. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { bloodFor, defaultCells, goldFor, item, list, servantId, skin } from './parts';

/**
 * Only these four kinds may come first: a new one must also go into `forerunnerKinds` in
 * data/checks/bosses.ts.
 */
const { Spider, Snake, Electr, Scorpion } = BossType;
/**
 * Commas join kind and id, and stars join the bosses of one wave, so spiders 20 and 21 become
 * "kind,20*kind,21".
 */
const wave = (...bosses: readonly (readonly [kind: number, id: number])[]) =>
  bosses.map((boss) => boss.join()).join('*');

const [SNAP, SPIN] = [1, 2];
/** The texts of this boss's attacks begin with "kind*lasts*wait", unlike those of `attack` in parts.ts. */
const snapClaws = (wait: number, seconds: number) => `${item(SNAP, seconds + 0.6, wait)}=${seconds}`;
const spinClaws = (wait: number, turns: number, secondsPerTurn: number, reach: number) => {
  // The attack gets 1.4 seconds on top of the turning, rounded to tenths: 2 turns of 1 second last
  // 3.4, and 3 turns last 4.4.
  const lasts = Math.round(10 * (turns * secondsPerTurn + 1.4)) / 10;
  return `${item(SPIN, lasts, wait)}=${item(turns, secondsPerTurn, reach)}`;
};

/**
 * The waves must hold at least two bosses in all, none with `dboss` or `denemys`: players can't
 * steer for a while after these bosses die, so enemies coming out could kill the hero.
 */
const forerunners = (...waves: string[]) => ({ pb: list(...waves) });
interface SmallHeads {
  speed: number;
  /** Longest time until the small heads merge, counted from the moment when they may merge again (`pt`). */
  mergeSeconds: number;
  /**
   * Each row keeps mergeBelow < appearBelow < breakAbove, like 190, 300 and 460. The gap between
   * the last two keeps a link from flickering when the distance hovers around one value.
   */
  links: { appearBelow: number; breakAbove: number; mergeBelow: number };
}
const smallHeads = ({ speed, mergeSeconds, links }: SmallHeads) => ({
  sm: speed,
  me: mergeSeconds,
  sl: links.appearBelow,
  al: links.breakAbove,
  il: links.mergeBelow,
});
/**
 * The speed goes into `bm` here, because `sm` in the same row already holds the speed of the small
 * heads.
 */
const largeHead = (head: { speed: number; turnSpeed: number; secondsUntilTurn: number }) => ({
  sr: head.turnSpeed,
  mti: head.secondsUntilTurn,
  bm: head.speed,
});
/**
 * `countPerHead` must be at least 2, or the check of `ms` fails.
 */
const enemiesToSpit = (monster: number, countPerHead: number, interval: number) => ({
  ms: item(monster, countPerHead, interval),
});

const tip = 'Only the big head can be hurt. Strike before it splits!';
const siamese = { tpe: BossType.Siamese, ...defaultCells, tp: '0*290', ttd: 1, pl: 2, pt: 4, tip };

/**
 * Blood shares of a stage, forerunners included, must add up to 1 within a hundredth. Stage 320:
 * 0.138 (spider) + 0.106 (scorpion) + about 0.62 (seven snake segments) + 0.136 here. Whoever
 * changes one share must balance the others.
 */
export const boss_siamese = [
  row({
    id: 1,
    ...siamese,
    hp: bloodFor(300, 0.166),
    gold: goldFor(300, 0.5),
    ...skin(1),
    ...forerunners(wave([Spider, 20], [Spider, 21]), wave([Snake, 8]), wave([Snake, 9])),
    ...smallHeads({ speed: 250, mergeSeconds: 9, links: { appearBelow: 300, breakAbove: 460, mergeBelow: 190 } }),
    ...largeHead({ speed: 75, turnSpeed: 85, secondsUntilTurn: 3 }),
    ...enemiesToSpit(servantId(300, 'zapper'), 3, 6),
    attack: list(snapClaws(0.6, 1.4), spinClaws(0.8, 2, 1, 230)),
  }),
  row({
    id: 2,
    ...siamese,
    hp: bloodFor(320, 0.136),
    gold: goldFor(320, 0.5),
    ...skin(2),
    ...forerunners(wave([Spider, 22], [Scorpion, 20]), wave([Snake, 10])),
    ...smallHeads({ speed: 310, mergeSeconds: 8, links: { appearBelow: 320, breakAbove: 480, mergeBelow: 200 } }),
    ...largeHead({ speed: 85, turnSpeed: 90, secondsUntilTurn: 2.9 }),
    ...enemiesToSpit(servantId(320, 'zapper'), 4, 6),
    attack: list(spinClaws(0.8, 2, 1, 190), snapClaws(0.8, 1.4)),
  }),
  row({
    id: 3,
    ...siamese,
    hp: bloodFor(340, 0.0904),
    gold: goldFor(340, 0.5),
    ...skin(3),
    ...forerunners(wave([Electr, 10]), wave([Snake, 11]), wave([Snake, 12]), wave([Snake, 13])),
    ...smallHeads({ speed: 330, mergeSeconds: 7, links: { appearBelow: 340, breakAbove: 500, mergeBelow: 210 } }),
    ...largeHead({ speed: 85, turnSpeed: 105, secondsUntilTurn: 2.7 }),
    ...enemiesToSpit(servantId(340, 'sprinter'), 3, 7),
    attack: list(snapClaws(0.8, 1.3), spinClaws(0.8, 3, 1, 240)),
  }),
];
