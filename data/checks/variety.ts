/** Stages look and play differently, and something new comes every few of them. */
import { type EnemyName, enemies } from '../stages/enemies';
import { type Line, readLine } from '../stages/line';
import { patternNames } from '../stages/patterns';
import { score } from '../stages/score';
import { wayNames } from '../stages/ways';
import type { Fault, Rules } from './index';

const lines = (): [level: number, line: Line][] =>
  Object.entries(score).map(([level, text]) => [Number(level), readLine(text)]);

const leastWays = 12;
const leastPatterns = 20;
/** Stages so near to each other may share the way or a pattern, but not both. */
const near = 3;
const waysInTen = 5;

/** These bring into play what nothing else does, and would spoil it if there were many. */
const presents: readonly EnemyName[] = ['slowness', 'fortune', 'boost'];

/** How often each way, pattern and enemy stands in the score. */
export function variety() {
  const count = (words: readonly string[]) =>
    words.reduce<Record<string, number>>((sum, word) => Object.assign(sum, { [word]: (sum[word] ?? 0) + 1 }), {});
  const all = lines().map(([, line]) => line);
  const waves = all.flatMap((line) => line.waves);
  return {
    ways: count(all.map((line) => line.way)),
    patterns: count(waves.map(([pattern]) => pattern)),
    enemies: count(waves.flatMap(([, , ...cast]) => cast)),
    flights: count(all.flatMap((line) => line.flights)),
  };
}

export const varietyRules: Rules = {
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
      const brought = waves.flatMap(([, , ...cast]) => cast.filter((name) => presents.includes(name)));
      if (brought.length > 2) yield `stage ${level}: ${brought.join()}`;
    }
  },
};
