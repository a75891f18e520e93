/** Sums up all games that were played, as lines of text. */
import { goals, isGold, plannedBossSeconds } from '../../data/balance';
import { bossLevels } from '../../data/levels';
import { stages } from '../../data/stages';
import { FEW, LEAST_STRETCH } from './enemyCounts';
import type { Result } from './play';

export interface Played extends Result {
  seed: number;
  /** Number of this try: 1 for the first time that the stage was played. */
  tries: number;
}

const isWon = ({ end }: Played) => end === 'won';
const isPlain = ({ stage }: Played) => !(stage in bossLevels) && !isGold(stage);
const countWithoutRevive = (played: readonly Played[]) => played.filter(({ revives }) => revives === 0).length;
const formatPercent = (part: number, whole: number) => `${Math.round((100 * part) / whole)} %`;
const mean = (all: readonly number[]) => all.reduce((sum, one) => sum + one, 0) / all.length;
const formatMean = (seconds: readonly number[]) => `${mean(seconds).toFixed(1)} s on average`;
const unique = <T>(all: readonly T[]) => [...new Set(all)];
const formatRange = (all: readonly number[]) =>
  unique([Math.min(...all), Math.max(...all)].map(Math.round)).join(' to ');
const formatStages = (all: readonly { stage: number }[]) => {
  const stages = unique(all.map(({ stage }) => stage));
  return `in stage${stages.length > 1 ? 's' : ''} ${stages.join(', ')}`;
};

/** Stages are listed if no enemy was in view for this many seconds or longer, except in boss fights. */
const LONG_ALONE = 8;

export function* summaryLines(played: readonly Played[], isCareer: boolean): Generator<string> {
  if (played.length === 0) {
    yield 'no game was played to its end';
    return;
  }
  const won = played.filter(isWon);
  const lost = played.filter(({ end }) => end === 'lost');
  const stuck = played.filter(({ end }) => end === 'stuck');
  const ends = [
    won.length > 0 && `${won.length} won (${countWithoutRevive(won)} without a revive)`,
    lost.length > 0 && `${lost.length} lost (${formatStages(lost)})`,
    stuck.length > 0 && `${stuck.length} stuck (${formatStages(stuck)})`,
  ];
  yield `games: ${ends.filter(Boolean).join(', ')}`;
  if (won.length > 0) {
    const withoutRevive = formatPercent(countWithoutRevive(won), played.length);
    const length = formatMean(won.map(({ seconds }) => seconds));
    yield `won: ${formatPercent(won.length, played.length)} of the games, ${withoutRevive} without a revive; a won game lasts ${length}`;
  }

  const longest = Math.max(...played.map(({ longestAlone }) => longestAlone));
  const long = played.filter(({ longestAlone }) => longestAlone >= LONG_ALONE);
  const where = long.length > 0 ? `; ${LONG_ALONE} s or longer ${formatStages(long)}` : '';
  yield `longest time without an enemy in view: ${longest.toFixed(1)} s${where}`;
  yield* emptinessLines(played);
  yield* goldStageLines(played);

  const medians = played.map(({ median }) => median).sort((a, b) => a - b);
  const median = medians[Math.floor(medians.length / 2)]!.toFixed(3);
  yield `time of the game logic in a frame: median ${median} ms, in the busiest stage ${medians.at(-1)!.toFixed(3)} ms`;
  yield* deathLines(played);

  if (isCareer) {
    yield* triesLines(played, 10);
    yield* triesLines(played, 50);
  }
  yield* plainStageLines(played, 50);
  if (isCareer) yield* levelLines(played);
  else if (unique(played.map(({ seed }) => seed)).length > 1) yield* linesByStage(played);
}

/** Whether the view moves up at first, and not sideways. */
const beginsUpwards = ({ stage }: Played) => {
  const [start, next] = stages[stage]!.map.vL;
  return start!.x === next!.x;
};

/** How long players wait for the first enemy, and how often they have hardly any enemy later. */
function* emptinessLines(played: readonly Played[]): Generator<string> {
  const all = played.filter(({ stage }) => !isGold(stage));
  if (all.length === 0) return;
  for (const isUpwards of [true, false]) {
    const waits = all
      .filter((game) => beginsUpwards(game) === isUpwards)
      .map(({ firstAt, seconds }) => firstAt ?? seconds);
    const direction = isUpwards ? 'upwards' : 'sideways';
    if (waits.length > 0) yield `first enemy in view in stages that begin ${direction}: after ${formatMean(waits)}`;
  }

  const share = formatPercent(all.filter(({ nearlyEmpty }) => nearlyEmpty > 0).length, all.length);
  const sum = formatMean(all.map(({ nearlyEmpty }) => nearlyEmpty));
  yield `${LEAST_STRETCH} s or longer with at most ${FEW} enemy in view: in ${share} of the games; sum in a game ${sum}`;
}

function* goldStageLines(played: readonly Played[]): Generator<string> {
  const all = played.filter(({ stage }) => isGold(stage));
  if (all.length === 0) return;
  const longest = (seconds: readonly number[]) => Math.max(...seconds).toFixed(1);
  const five = longest(all.map(({ fiveAt, seconds }) => fiveAt ?? seconds));
  const none = longest(all.map(({ longestAlone }) => longestAlone));
  const length = formatRange(all.map(({ seconds }) => seconds));
  yield `gold stages: five purses in view after at most ${five} s, none for at most ${none} s; a stage lasts ${length} s`;
}

/** A death is sudden if the killer had been in view for at most this many seconds of game time. */
const SUDDEN = 0.5;

function* deathLines(played: readonly Played[]): Generator<string> {
  const all = played.flatMap(({ stage, deaths }) => deaths.map((death) => ({ stage, ...death })));
  if (all.length === 0) return;
  const countUnwarned = (deaths: typeof all) => deaths.filter(({ warning }) => !warning).length;
  const sudden = all.filter(({ seen }) => seen <= SUDDEN).length;
  yield `deaths: ${all.length} in ${played.length} games, ${countUnwarned(all)} without a warning, ${sudden} within ${SUDDEN} s after the killer came into view`;

  const byKiller = unique(all.map(({ by }) => by)).map((by) => all.filter((death) => death.by === by));
  for (const deaths of byKiller.sort((a, b) => b.length - a.length))
    yield `${`${deaths.length}`.padStart(6)} by ${deaths[0]!.by}, ${countUnwarned(deaths)} without a warning, ${formatStages(deaths)}`;
}

function* linesByStage(played: readonly Played[]): Generator<string> {
  for (const stage of unique(played.map((game) => game.stage))) {
    const all = played.filter((game) => game.stage === stage);
    const won = all.filter(isWon);
    const bossFights = won.flatMap(({ bossSeconds }) => bossSeconds ?? []);
    const length = won.length > 0 ? `, in ${formatRange(won.map(({ seconds }) => seconds))} s` : '';
    const bossStarts = all.flatMap(({ seconds, bossSeconds }) => (bossSeconds === null ? [] : seconds - bossSeconds));
    const boss = bossFights.length > 0 ? `, boss fight ${formatRange(bossFights)} s` : '';
    const bossStart = bossStarts.length > 0 ? `, begins after ${formatMean(bossStarts)}` : '';
    yield `stage ${stage}: ${won.length} of ${all.length} won (${countWithoutRevive(won)} without a revive)${length}${boss}${bossStart}`;
  }
}

/** A stage is compared with the goals in `data/balance.ts` only after this many games: fewer say too little. In a
 *  boss stage even ten lost games may be chance: there, play thirty (`--seed 1-30`). */
const GAMES_TO_JUDGE = 10;
/** The number of won games may differ from the goal by this many standard deviations: more is seldom chance. */
const MOST_DEVIATIONS = 2;
/** A boss fight may last this many times as long as planned, or be as many times shorter. */
const MOST_TIMES_AS_LONG = 1.7;

/** Names the stages that are clearly harder or easier than planned, or have much longer or shorter boss fights. */
export function* linesOutsideGoals(played: readonly Played[]): Generator<string> {
  for (const stage of unique(played.map((game) => game.stage))) {
    const all = played.filter((game) => game.stage === stage);
    if (all.length < GAMES_TO_JUDGE || isGold(stage)) continue;
    const isBossStage = stage in bossLevels;

    const share = isBossStage ? goals.boss : goals.plain;
    const wantedWins = share * all.length;
    const deviation = Math.sqrt(wantedWins * (1 - share));
    const wins = countWithoutRevive(all.filter(isWon));
    if (Math.abs(wins - wantedWins) > MOST_DEVIATIONS * deviation)
      yield `stage ${stage} is too ${wins < wantedWins ? 'hard' : 'easy'}: ${wins} of ${all.length} games won without a revive; planned are about ${Math.round(wantedWins)}`;

    const fights = all.filter(isWon).flatMap(({ bossSeconds }) => bossSeconds ?? []);
    if (!isBossStage || fights.length === 0) continue;
    const meanLength = mean(fights);
    const planned = plannedBossSeconds(stage);
    const timesAsLong = meanLength / planned;
    if (Math.max(timesAsLong, 1 / timesAsLong) > MOST_TIMES_AS_LONG)
      yield `stage ${stage}: its boss fight lasts ${Math.round(meanLength)} s on average; planned are about ${planned} s`;
  }
}

const groupName = (group: number, size: number) => `stages ${size * (group - 1) + 1}-${size * group}`;

/** One line for every `size` stages: how many tries they took. */
function* triesLines(played: readonly Played[], size: number): Generator<string> {
  const groupOf = ({ stage }: Played) => Math.ceil(stage / size);
  for (const group of unique(played.map(groupOf))) {
    const all = played.filter((game) => groupOf(game) === group);
    const first = all.filter(({ tries }) => tries === 1);
    const share = formatPercent(first.filter(isWon).length, first.length);
    const hardest = all.reduce((most, game) => (game.tries > most.tries ? game : most));
    const most = hardest.tries > 1 ? `, most in stage ${hardest.stage}: ${hardest.tries}` : '';
    const name = groupName(group, size).padEnd(15);
    yield `${name} ${share.padStart(5)} of ${first.length} first tries won, ${all.length} tries in all${most}`;
  }
}

/** One line for every `size` stages, without boss and gold stages: how the first tries went. */
function* plainStageLines(played: readonly Played[], size: number): Generator<string> {
  const first = played.filter((game) => isPlain(game) && game.tries === 1);
  const groupOf = ({ stage }: Played) => Math.ceil(stage / size);
  for (const group of unique(first.map(groupOf))) {
    const all = first.filter((game) => groupOf(game) === group);
    const won = all.filter(isWon);
    const wonShare = formatPercent(won.length, all.length);
    const withoutRevive = formatPercent(countWithoutRevive(won), all.length);
    const killsPerSecond = (mean(all.map(({ kills }) => kills)) / mean(all.map(({ seconds }) => seconds))).toFixed(2);
    const cut = Math.round(100 * mean(all.map(({ knifeShare }) => knifeShare)));
    const name = groupName(group, size);
    yield `${name} without boss and gold stages: ${wonShare} of first tries won, ${withoutRevive} without a revive, ${killsPerSecond} kills a second, ${cut} % of the damage done by knives`;
  }
}

/** A new second weapon begins at level 1. After this many stages it should have the planned level. */
const CATCH_UP = 6;

/** Where the upgrade levels differ most from the planned ones. */
function* levelLines(played: readonly Played[]): Generator<string> {
  const hasKeptWeapon = ({ seed, stage, weapon }: Played) =>
    played.some((game) => game.seed === seed && game.stage === stage - CATCH_UP && game.weapon === weapon);
  const knives = played.map(({ stage, level, expected }) => ({ stage, off: level - expected.level }));
  const weapons = played
    .filter((game) => game.weapon && hasKeptWeapon(game))
    .map(({ stage, second, expected }) => ({ stage, off: second - expected.level }));

  for (const [what, levels] of Object.entries({ knives, 'second weapon': weapons })) {
    const [worst] = levels.sort((a, b) => Math.abs(b.off) - Math.abs(a.off));
    if (!worst) continue;
    const side = worst.off < 0 ? 'below' : 'above';
    yield `level of the ${what}: at most ${Math.abs(worst.off)} ${side} plan, in stage ${worst.stage}`;
  }
}
