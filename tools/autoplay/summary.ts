/** Sums up all games that were played, as lines of text. */
import { goals, isGold, plannedBossSeconds } from '../../data/balance';
import { bossLevels } from '../../data/levels';
import type { Result } from './play';

export interface Played extends Result {
  seed: number;
  /** Number of this try: 1 for the first time that the stage was played. */
  tries: number;
}

const isWon = ({ end }: Played) => end === 'won';
const isPlain = ({ stage }: Played) => !(stage in bossLevels) && !isGold(stage);
const countWithoutRevive = (played: readonly Played[]) => played.filter(({ revives }) => revives === 0).length;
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

  const longest = Math.max(...played.map(({ longestAlone }) => longestAlone));
  const long = played.filter(({ longestAlone }) => longestAlone >= LONG_ALONE);
  const where = long.length > 0 ? `; ${LONG_ALONE} s or longer ${formatStages(long)}` : '';
  yield `longest time without an enemy in view: ${longest.toFixed(1)} s${where}`;
  yield* goldStageLines(played);

  const medians = played.map(({ median }) => median).sort((a, b) => a - b);
  const median = medians[Math.floor(medians.length / 2)]!.toFixed(3);
  yield `time of the game logic in a frame: median ${median} ms, in the busiest stage ${medians.at(-1)!.toFixed(3)} ms`;
  yield* deathLines(played);

  if (isCareer) {
    yield* triesLines(played, 10);
    yield* triesLines(played, 50);
    yield* plainStageLines(played, 50);
    yield* levelLines(played);
  } else if (unique(played.map(({ seed }) => seed)).length > 1) yield* linesByStage(played);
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

function* deathLines(played: readonly Played[]): Generator<string> {
  const all = played.flatMap(({ stage, deaths }) => deaths.map((death) => ({ stage, ...death })));
  if (all.length === 0) return;
  const formatWarnedShare = (deaths: typeof all) => {
    const count = deaths.filter(({ warning }) => warning).length;
    return `${Math.round((100 * count) / deaths.length)} % with a warning`;
  };

  yield `deaths: ${all.length}, ${formatWarnedShare(all)}`;
  const byKiller = unique(all.map(({ by }) => by)).map((by) => all.filter((death) => death.by === by));
  for (const deaths of byKiller.sort((a, b) => b.length - a.length))
    yield `${`${deaths.length}`.padStart(6)} by ${deaths[0]!.by}, ${formatWarnedShare(deaths)}, ${formatStages(deaths)}`;
}

function* linesByStage(played: readonly Played[]): Generator<string> {
  for (const stage of unique(played.map((game) => game.stage))) {
    const all = played.filter((game) => game.stage === stage);
    const won = all.filter(isWon);
    const bossFights = won.flatMap(({ bossSeconds }) => bossSeconds ?? []);
    const length = won.length > 0 ? `, in ${formatRange(won.map(({ seconds }) => seconds))} s` : '';
    const boss = bossFights.length > 0 ? `, boss fight ${formatRange(bossFights)} s` : '';
    yield `stage ${stage}: ${won.length} of ${all.length} won (${countWithoutRevive(won)} without a revive)${length}${boss}`;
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
    const mean = fights.reduce((sum, seconds) => sum + seconds, 0) / fights.length;
    const planned = plannedBossSeconds(stage);
    const timesAsLong = mean / planned;
    if (Math.max(timesAsLong, 1 / timesAsLong) > MOST_TIMES_AS_LONG)
      yield `stage ${stage}: its boss fight lasts ${Math.round(mean)} s on average; planned are about ${planned} s`;
  }
}

const groupName = (group: number, size: number) => `stages ${size * (group - 1) + 1}-${size * group}`;

/** One line for every `size` stages: how many tries they took. */
function* triesLines(played: readonly Played[], size: number): Generator<string> {
  const groupOf = ({ stage }: Played) => Math.ceil(stage / size);
  for (const group of unique(played.map(groupOf))) {
    const all = played.filter((game) => groupOf(game) === group);
    const first = all.filter(({ tries }) => tries === 1);
    const share = Math.round((100 * first.filter(isWon).length) / first.length);
    const hardest = all.reduce((most, game) => (game.tries > most.tries ? game : most));
    const most = hardest.tries > 1 ? `, most in stage ${hardest.stage}: ${hardest.tries}` : '';
    const name = groupName(group, size).padEnd(15);
    yield `${name} ${`${share}`.padStart(3)} % of ${first.length} first tries won, ${all.length} tries in all${most}`;
  }
}

/** One line for every `size` stages, without boss and gold stages: first tries won, and damage done by knives. */
function* plainStageLines(played: readonly Played[], size: number): Generator<string> {
  const first = played.filter((game) => isPlain(game) && game.tries === 1);
  const groupOf = ({ stage }: Played) => Math.ceil(stage / size);
  for (const group of unique(first.map(groupOf))) {
    const all = first.filter((game) => groupOf(game) === group);
    const won = Math.round((100 * all.filter(isWon).length) / all.length);
    const cut = Math.round((100 * all.reduce((sum, game) => sum + game.knifeShare, 0)) / all.length);
    const name = groupName(group, size);
    yield `${name} without boss and gold stages: ${won} % of first tries won, ${cut} % of the damage done by knives`;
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
