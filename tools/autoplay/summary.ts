/** Sums up all stages that were played, in a few lines of text. */
import { isGold } from '../../data/balance';
import { bossLevels } from '../../data/levels';
import type { Result } from './play';

export interface Played extends Result {
  seed: number;
  /** Number of this try: 1 for the first time that the stage was played. */
  tries: number;
}

const isWon = ({ end }: Played) => end === 'won';
const isOrdinary = ({ stage }: Played) => !(stage in bossLevels) && !isGold(stage);
const distinct = <T>(all: readonly T[]) => [...new Set(all)];
const round = (all: readonly number[]) => distinct([Math.min(...all), Math.max(...all)].map(Math.round)).join(' to ');

/** Stages with this many seconds without an enemy in view are listed. */
const ALONE = 8;

export function* summary(played: readonly Played[], isCareer: boolean): Generator<string> {
  const won = played.filter(isWon);
  const lost = played.filter(({ end }) => end === 'lost');
  const ends = [
    won.length > 0 && `${won.length} won (${won.filter(({ revives }) => revives === 0).length} without a revive)`,
    lost.length > 0 && `${lost.length} lost`,
    played.some(({ end }) => end === 'stuck') && `${played.filter(({ end }) => end === 'stuck').length} stuck`,
  ];
  yield ends.filter(Boolean).join(', ') || 'nothing was played to its end';
  if (lost.length > 0) yield `lost: ${distinct(lost.map(({ stage }) => stage)).join(', ')}`;
  const most = Math.max(...played.map(({ alone }) => alone));
  const alone = distinct(played.filter((one) => one.alone >= ALONE).map(({ stage }) => stage));
  const where = alone.length > 0 ? `; ${ALONE} s or longer at stage ${alone.join(', ')}` : '';
  if (played.length > 0) yield `nobody in sight for at most ${most.toFixed(1)} s${where}`;
  yield* treasures(played);
  const medians = played.map(({ median }) => median).sort((a, b) => a - b);
  if (medians.length > 0)
    yield `median frame ${medians[Math.floor(medians.length / 2)]!.toFixed(3)} ms, of the busiest stage ${medians.at(-1)!.toFixed(3)} ms`;
  yield* killers(played);
  if (isCareer) {
    yield* tries(played, 10);
    yield* tries(played, 50);
    yield* ordinary(played, 50);
    yield* offPlan(played);
  } else if (distinct(played.map(({ seed }) => seed)).length > 1) yield* stages(played);
}

/** How soon gold stages are full of purses, and how long the view is without a purse. */
function* treasures(played: readonly Played[]): Generator<string> {
  const all = played.filter(({ stage }) => isGold(stage));
  if (all.length === 0) return;
  const most = (numbers: readonly number[]) => Math.max(...numbers).toFixed(1);
  const five = most(all.map(({ five, seconds }) => five ?? seconds));
  const alone = most(all.map(({ alone }) => alone));
  yield `gold stages: five purses after at most ${five} s, none for at most ${alone} s, ${round(all.map(({ seconds }) => seconds))} s`;
}

/** What killed the hero, and how often the player was warned. */
function* killers(played: readonly Played[]): Generator<string> {
  const all = played.flatMap(({ stage, deaths }) => deaths.map((death) => ({ stage, ...death })));
  if (all.length === 0) return;
  const seen = (some: typeof all) => `${Math.round((100 * some.filter(({ sign }) => sign).length) / some.length)} %`;
  yield `${all.length} deaths, ${seen(all)} could be seen coming:`;
  const kinds = distinct(all.map(({ by }) => by)).map((by) => all.filter((death) => death.by === by));
  for (const some of kinds.sort((a, b) => b.length - a.length)) {
    const where = distinct(some.map(({ stage }) => stage)).join(', ');
    yield `${`${some.length}`.padStart(6)} by ${some[0]!.by}, ${seen(some)} seen coming, at stage ${where}`;
  }
}

/** One line for each stage, about all games with different seeds. */
function* stages(played: readonly Played[]): Generator<string> {
  for (const stage of distinct(played.map((one) => one.stage))) {
    const all = played.filter((one) => one.stage === stage);
    const won = all.filter(isWon);
    const fights = won.flatMap(({ fight }) => fight ?? []);
    const times = won.length > 0 ? `, ${round(won.map(({ seconds }) => seconds))} s` : '';
    const boss = fights.length > 0 ? `, the boss ${round(fights)} s` : '';
    const free = won.filter(({ revives }) => revives === 0).length;
    yield `stage ${stage}: ${won.length} of ${all.length} won, ${free} without a revive${times}${boss}`;
  }
}

/** One line for every `size` stages: how many tries they took. */
function* tries(played: readonly Played[], size: number): Generator<string> {
  const groupOf = ({ stage }: Played) => Math.ceil(stage / size);
  for (const group of distinct(played.map(groupOf))) {
    const all = played.filter((one) => groupOf(one) === group);
    const first = all.filter((one) => one.tries === 1);
    const hardest = all.reduce((most, one) => (one.tries > most.tries ? one : most));
    const share = Math.round((100 * first.filter(isWon).length) / first.length);
    const name = `${size * (group - 1) + 1}-${size * group}`.padEnd(8);
    const most = hardest.tries > 1 ? `, most at stage ${hardest.stage}: ${hardest.tries}` : '';
    yield `${name} ${`${share}`.padStart(3)} % won at the first try, ${all.length} tries for ${first.length}${most}`;
  }
}

/** One line for every `size` stages, without boss and gold stages: how hard they are, and what knives do there. */
function* ordinary(played: readonly Played[], size: number): Generator<string> {
  const first = played.filter((one) => isOrdinary(one) && one.tries === 1);
  const groupOf = ({ stage }: Played) => Math.ceil(stage / size);
  for (const group of distinct(first.map(groupOf))) {
    const all = first.filter((one) => groupOf(one) === group);
    const won = Math.round((100 * all.filter(isWon).length) / all.length);
    const cut = Math.round((100 * all.reduce((sum, one) => sum + one.cut, 0)) / all.length);
    const name = `${size * (group - 1) + 1}-${size * group}`;
    yield `ordinary stages ${name}: ${won} % won at the first try, ${cut} % of the damage done by knives`;
  }
}

/** A new second weapon begins at level 1. After this many stages it should have the planned level. */
const CATCH_UP = 6;

/** Where the upgrade levels differ most from the planned ones. */
function* offPlan(played: readonly Played[]): Generator<string> {
  const hasLong = ({ seed, stage, weapon }: Played) =>
    played.some((one) => one.seed === seed && one.stage === stage - CATCH_UP && one.weapon === weapon);
  const off = [
    ['knives', played.map((one) => [one.stage, one.level - one.expected.level])],
    [
      'second weapon, once it has caught up',
      played.filter((one) => one.weapon && hasLong(one)).map((one) => [one.stage, one.second - one.expected.level]),
    ],
  ] as const;
  for (const [what, levels] of off) {
    const [stage, by] = [...levels].sort(([, a], [, b]) => Math.abs(b!) - Math.abs(a!))[0] ?? [0, 0];
    yield `${what}: at most ${Math.abs(by!)} levels ${by! < 0 ? 'behind' : 'ahead of'} plan, at stage ${stage}`;
  }
}
