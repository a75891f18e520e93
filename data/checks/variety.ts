/** Checks that stages near each other differ, and that players often meet something new. */
import { GConfig } from '../../src/config/GConfig';
import type { MapData } from '../../src/config/mapRecords';
import { type EnemyName, enemies } from '../stages/enemies';
import type { FigureName } from '../stages/flights';
import { type Line, readLine } from '../stages/line';
import { frontsOf, isStreamPattern, patternNames, streamOf, type Wave } from '../stages/patterns';
import { partsOfStage } from '../stages/rules';
import { score } from '../stages/score';
import { layoutNames } from '../stages/ways';
import { END_STONE, LAST_STRAIGHT_WALL } from './ground';
import type { Fault, Rules } from './index';
import { newThingsByStage } from './news';

/**
 * Looks for repetition in the stage tables: the rules are generators that yield a text for a fault
 * and nothing when all is well. Most of them walk the parsed lines of the score, while one
 * compares the maps it is given and one uses the list of first appearances. Some look at the waves
 * as a line lists them, others at the waves that really come, including repeats and helpers. The
 * rules share no state; those that remember earlier stages do so in local variables and need the
 * stages in ascending order.
 */
const readScore = (): [level: number, line: Line][] =>
  Object.entries(score).map(([level, text]) => [Number(level), readLine(text)]);

/** All waves that come in a stage: also repeated streams and helpers, but without the enemies that helpers replace. */
const wavesThatCome = (level: number, line: Line): Wave[] =>
  partsOfStage(level, line).flatMap(({ streams, stop, helpers }) =>
    [...streams, stop, helpers].filter((wave) => wave !== undefined),
  );

const LEAST_LAYOUTS = 12;
const LEAST_PATTERNS = 20;
const LEAST_LAYOUTS_IN_TEN = 5;
/** Stages that are at most this far apart may have the same layout, or a common pattern, but not both. */
const NEIGHBOURS = 3;
/** Largest number of stages from one new thing to the next. After the stage `LAST_NEWS`, nothing new is needed. */
const LONGEST_WITHOUT_NEWS = 15;
const LAST_NEWS = 440;
const LEAST_BETWEEN_SAME_MAPS = 40;

/** Enemies that drop the slow prop, the gold prop or the booster. These props should stay rare. */
const propCarriers: readonly EnemyName[] = ['slowness', 'fortune', 'boost'];

const powerUpCarriers: readonly EnemyName[] = ['frenzy', ...propCarriers];
/** From this stage on, power-ups must come at least in every second plain stage. */
const FIRST_WITH_POWER_UPS = 26;

/** Figures in gold stages whose purses all fly into the knives of a hero who stands still in the middle. */
const figuresThroughMiddle: readonly FigureName[] = [
  'forks',
  'knots',
  'rungs',
  'scissors',
  'spirals',
  'stitches',
  'weave',
];
/** This stage introduces two of these figures. */
const STAGE_WITH_TWO = 15;

/** Describes what a player remembers of a map: images, bends of the path, posts, rocks and blocks. */
function describeLook(level: number, { vL, wL, bL }: MapData): string {
  // a smaller difference between two positions is hardly seen
  const unit = 60;
  // Positions that round to the same multiple of 60 count as equal: 100 and 149 both become 2, but
  // 151 becomes 3.
  const rounded = (...numbers: number[]) => numbers.map((number) => Math.round(number / unit)).join();
  // Straight walls and the last entry of `vL` are left out, and end stones count without their
  // position, so maps that differ only in these still look the same.
  const features = [
    `images ${GConfig.getLevelData(level)?.bgId}`,
    ...vL.slice(0, -1).map(({ x, y }) => `path ${rounded(x, y)}`),
    ...wL.filter(({ ty }) => ty === END_STONE).map(({ dr }) => `end ${dr}`),
    ...wL.filter(({ dr }) => dr > LAST_STRAIGHT_WALL).map(({ dr, x, y, wt }) => `wall ${dr} ${rounded(x, y, wt)}`),
    ...bL.map(({ id, x, y }) => `block ${id} ${rounded(x, y)}`),
  ];
  return features.join(' ');
}

export const varietyRules: Rules = {
  *'players meet something new at least every 15 stages'(): Generator<Fault> {
    let last = 0;
    // `LAST_NEWS` is added as a final entry, so that the gap after the last new thing is measured
    // too. If that thing came in stage 420, the gap of 20 is a fault.
    for (const level of [...newThingsByStage().map(([stage]) => stage), LAST_NEWS]) {
      // The cap ignores stages after `LAST_NEWS`: from 430 to 450 only 10 stages count. If `last`
      // is already beyond 440, the difference is negative and no fault follows.
      if (Math.min(level, LAST_NEWS) - last > LONGEST_WITHOUT_NEWS)
        yield `stages ${last + 1} to ${level - 1}: nothing new; use an enemy, pattern or layout for the first time`;
      last = level;
    }
  },

  *'maps that look the same are at least forty stages apart'({ maps }): Generator<Fault> {
    const lastLevelWith = new Map<string, number>();
    // Sorting makes `before` the nearest lower stage, whatever the order in `maps`; the spread
    // leaves the caller's map untouched.
    for (const [level, map] of [...maps].sort(([a], [b]) => a - b)) {
      const look = describeLook(level, map);
      // A look that is new gets an infinite distance, so it can't be a fault.
      const before = lastLevelWith.get(look) ?? Number.NEGATIVE_INFINITY;
      if (level - before < LEAST_BETWEEN_SAME_MAPS)
        yield `map_${level}: it looks like map_${before}; change its layout`;
      // Only the latest stage with a look is kept, even after a fault: with equal maps in 10, 30
      // and 60, stage 30 is compared with 10, and 60 with 30.
      lastLevelWith.set(look, level);
    }
  },

  *'stages use many layouts and patterns, and none is unused'(): Generator<Fault> {
    const lines = readScore();
    const layouts = new Set<string>(lines.map(([, line]) => line.layout));
    // A pattern also counts as used if it comes only as a stop or as helpers.
    const patterns = new Set<string>(lines.flatMap((entry) => wavesThatCome(...entry).map(([pattern]) => pattern)));

    if (layouts.size < LEAST_LAYOUTS) yield `score: ${layouts.size} layouts; there must be at least ${LEAST_LAYOUTS}`;
    if (patterns.size < LEAST_PATTERNS)
      yield `score: ${patterns.size} patterns; there must be at least ${LEAST_PATTERNS}`;
    for (const name of layoutNames) if (!layouts.has(name)) yield `layout ${name}: no stage uses it`;
    for (const name of patternNames) if (!patterns.has(name)) yield `pattern ${name}: no stage uses it`;
  },

  *'stages near each other never have both the same layout and a common pattern'(): Generator<Fault> {
    const lines = readScore();
    // Each line is compared with up to three entries before it, so a pair is reported once, at the
    // later stage. Without `Math.max`, a negative start would count from the end of the list, and
    // the first stages would be compared with nothing.
    for (const [i, [level, line]] of lines.entries())
      for (const [otherLevel, other] of lines.slice(Math.max(0, i - NEIGHBOURS), i)) {
        // The slice counts entries, not stage numbers, so the distance is checked again in case
        // numbers are skipped.
        if (level - otherLevel > NEIGHBOURS || line.layout !== other.layout) continue;
        const common = line.waves.find(([pattern]) => other.waves.some(([otherPattern]) => otherPattern === pattern));
        if (common)
          yield `stage ${level}: it has "${line.layout}" and "${common[0]}", like stage ${otherLevel}; change one`;
      }
  },

  *'ten stages in a row use at least five layouts'(): Generator<Fault> {
    const layoutsByTen = new Map<number, Set<string>>();
    for (const [level, { layout }] of readScore()) {
      // The groups are fixed, not sliding: stages 1 to 10 give 1, and 11 to 20 give 2. A last
      // group with fewer than ten stages still needs five layouts.
      const ten = Math.ceil(level / 10);
      layoutsByTen.set(ten, (layoutsByTen.get(ten) ?? new Set()).add(layout));
    }
    for (const [ten, layouts] of layoutsByTen)
      if (layouts.size < LEAST_LAYOUTS_IN_TEN)
        yield `stages ${10 * ten - 9} to ${10 * ten}: ${layouts.size} layouts; use at least ${LEAST_LAYOUTS_IN_TEN}`;
  },

  *'each common enemy first comes alone, and no enemy comes before its first stage'(): Generator<Fault> {
    // These two enemies count as known from the start, so they may come in mixed company at once.
    const known = new Set<EnemyName>(['runner', 'bouncer']);
    for (const [level, { waves }] of readScore())
      for (const [pattern, , ...cast] of waves) {
        for (const name of cast) {
          const { from, rare } = enemies[name];
          if (level < from) yield `stage ${level}, ${pattern}: ${name} must not come before stage ${from}`;
          if (rare > 0 && !known.has(name) && cast.length > 1)
            yield `stage ${level}, ${pattern}: ${name} must first come alone, in an earlier wave`;
        }
        // Names become known even after a fault, so a missing introduction is reported for the
        // first wave only and not for each later one.
        for (const name of cast) known.add(name);
      }
  },

  *'every enemy that a wave lists comes'(): Generator<Fault> {
    for (const [level, line] of readScore())
      for (const wave of wavesThatCome(level, line)) {
        const [pattern, , ...cast] = wave;
        // The wave is expanded as its kind of pattern demands, to learn which enemies really get a
        // place; a name in the cast alone proves nothing.
        const names = isStreamPattern(pattern)
          ? streamOf(wave).steps.flatMap((step) => step.map(([name]) => name))
          : frontsOf(wave).flatMap(({ groups }) => groups.map(([, [name]]) => name));
        for (const name of cast)
          if (!names.includes(name))
            yield `stage ${level}, ${pattern}: no ${name} comes; write the wave's enemies in another order`;
      }
  },

  *'at most two enemies of a stage drop slow motion, gold or boost'(): Generator<Fault> {
    for (const [level, line] of readScore()) {
      // Casts are joined without removing duplicates, so an enemy that is listed in three waves
      // counts three times.
      const casts = wavesThatCome(level, line).flatMap(([, , ...cast]) => cast);
      const carriers = casts.filter((name) => propCarriers.includes(name));
      if (carriers.length > 2) yield `stage ${level}: ${carriers.length} enemies drop them (${carriers.join(', ')})`;
    }
  },

  *'never two plain stages in a row lack a power-up'(): Generator<Fault> {
    // The last plain stage without a power-up, or 0 if the previous one had one.
    let lastWithout = 0;
    // Boss and gold stages are removed first, so they don't interrupt a row: plain stages 30 and
    // 32 are neighbours if 31 has a boss.
    const plainStages = readScore().filter(([, { boss, figures }]) => boss === 0 && figures.length === 0);
    for (const [level, { waves }] of plainStages) {
      if (level < FIRST_WITH_POWER_UPS) continue;
      const hasPowerUp = waves.some(([, , ...cast]) => cast.some((name) => powerUpCarriers.includes(name)));
      if (!hasPowerUp && lastWithout > 0)
        yield `stage ${level}: like stage ${lastWithout}, it has none of ${powerUpCarriers.join(', ')}; add one`;
      lastWithout = hasPowerUp ? 0 : level;
    }
  },

  *'a gold stage has at most one figure that flies to a hero who stands still'(): Generator<Fault> {
    for (const [level, { figures }] of readScore()) {
      // A figure that is listed twice counts twice.
      const found = figures.filter((name) => figuresThroughMiddle.includes(name));
      if (found.length > 1 && level !== STAGE_WITH_TWO)
        yield `stage ${level}: ${found.join(' and ')} both do; keep only one of them`;
    }
  },
};
