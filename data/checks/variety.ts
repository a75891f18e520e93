/** Checks that stages differ in looks and enemies, and that players often meet something new. */
import { GConfig } from '../../src/config/GConfig';
import type { MapData } from '../../src/config/mapRecords';
import { type EnemyName, enemies } from '../stages/enemies';
import { type Line, readLine } from '../stages/line';
import { patternNames } from '../stages/patterns';
import { partsOf } from '../stages/rules';
import { score } from '../stages/score';
import { wayNames } from '../stages/ways';
import type { Fault, Rules } from './index';
import { news } from './news';

const lines = (): [level: number, line: Line][] =>
  Object.entries(score).map(([level, text]) => [Number(level), readLine(text)]);

const leastWays = 12;
const leastPatterns = 20;
/** Two stages at most this far apart may have the same layout or a common pattern, but not both. */
const near = 3;
const waysInTen = 5;

/** Enemies that drop slow motion, gold or boost. These props should stay rare. */
const presents: readonly EnemyName[] = ['slowness', 'fortune', 'boost'];

/** Counts how many stages use each layout, and how many waves use each pattern. */
function variety() {
  const count = (words: readonly string[]) =>
    words.reduce<Record<string, number>>((sum, word) => Object.assign(sum, { [word]: (sum[word] ?? 0) + 1 }), {});
  const all = lines().map(([, line]) => line);
  return {
    ways: count(all.map((line) => line.way)),
    patterns: count(all.flatMap((line) => line.waves.map(([pattern]) => pattern))),
  };
}

/** Most stages from one new thing to the next. The rule ends at stage `lastNews`. */
const patience = 15;
const lastNews = 440;
/** Fewest stages from one map to the next one that looks the same. */
const memory = 40;
/** Positions are rounded to this many map units: a smaller difference is hardly seen. */
const glance = 60;

/** Describes what a player remembers of a map: images, turns of the path, walls and blocks. */
function sight(level: number, { vL, wL, bL }: MapData): string {
  const place = (...numbers: number[]) => numbers.map((number) => Math.round(number / glance)).join();
  const things = [
    `pictures ${GConfig.getLevelData(level)?.bgId}`,
    ...vL.slice(0, -1).map(({ x, y }) => `way ${place(x, y)}`),
    ...wL.filter(({ ty }) => ty === 2).map(({ dr }) => `to ${dr}`),
    ...wL.filter(({ dr }) => dr > 3).map(({ dr, x, y, wt }) => `wall ${dr} ${place(x, y, wt)}`),
    ...bL.map(({ id, x, y }) => `block ${id} ${place(x, y)}`),
  ];
  return things.join(' ');
}

export const varietyRules: Rules = {
  *'something new comes every few stages'(): Generator<Fault> {
    let last = 0;
    for (const level of [...news().map(([level]) => level), lastNews]) {
      if (Math.min(level, lastNews) - last > patience) yield `stages ${last + 1} to ${level - 1}: nothing new`;
      last = level;
    }
  },

  *'nobody sees the same walls twice within forty stages'({ maps }): Generator<Fault> {
    const seen = new Map<string, number>();
    for (const [level, map] of [...maps].sort(([a], [b]) => a - b)) {
      const walls = sight(level, map);
      const before = seen.get(walls) ?? Number.NEGATIVE_INFINITY;
      if (level - before < memory) yield `map_${level}: the walls of map_${before}`;
      seen.set(walls, level);
    }
  },

  *'there are many ways and many kinds of waves'(): Generator<Fault> {
    const { ways, patterns } = variety();
    if (Object.keys(ways).length < leastWays) yield `score: ${Object.keys(ways).length} ways`;
    if (Object.keys(patterns).length < leastPatterns) yield `score: ${Object.keys(patterns).length} patterns`;
    for (const name of wayNames) if (!ways[name]) yield `way ${name}: no stage takes it`;
    for (const name of patternNames) if (!patterns[name]) yield `pattern ${name}: no stage has it`;
  },

  *'neighbours never share both way and pattern'(): Generator<Fault> {
    const all = lines();
    for (const [i, [level, line]] of all.entries())
      for (const [other, before] of all.slice(Math.max(0, i - near), i)) {
        const shared = line.waves.find(([pattern]) => before.waves.some(([known]) => known === pattern));
        if (level - other <= near && line.way === before.way && shared)
          yield `stage ${level}: "${line.way}" and "${shared[0]}" like stage ${other}`;
      }
  },

  *'every ten has at least five ways'(): Generator<Fault> {
    const tens = new Map<number, Set<string>>();
    for (const [level, { way }] of lines()) {
      const ten = Math.ceil(level / 10);
      tens.set(ten, (tens.get(ten) ?? new Set()).add(way));
    }
    for (const [ten, ways] of tens)
      if (ways.size < waysInTen) yield `stages ${10 * ten - 9} to ${10 * ten}: ${ways.size} ways`;
  },

  *'every enemy is met alone before it mixes with others, and not before its time'(): Generator<Fault> {
    const met = new Set<EnemyName>(['runner', 'bouncer']);
    for (const [level, { waves }] of lines())
      for (const [pattern, , ...cast] of waves) {
        for (const name of cast) {
          const { from, rare } = enemies[name];
          if (level < from) yield `stage ${level}, ${pattern}: ${name} comes from stage ${from} on`;
          if (rare > 0 && !met.has(name) && cast.length > 1)
            yield `stage ${level}, ${pattern}: ${name} was never met alone`;
        }
        for (const name of cast) met.add(name);
      }
  },

  *'at most two enemies of a stage bring slow motion, gold or boost'(): Generator<Fault> {
    for (const [level, { waves }] of lines()) {
      const all = partsOf(waves).flatMap(({ streams, stop = [] }) => [...streams, stop]);
      const brought = all.flatMap(([, , ...cast]) => cast.filter((name) => presents.includes(name)));
      if (brought.length > 2) yield `stage ${level}: ${brought.join()}`;
    }
  },
};
