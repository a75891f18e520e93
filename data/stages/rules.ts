/** Turns a line of the score into what the tables and the map of its stage hold. */
import { expected } from '../balance';
import type { Cells } from '../rows';
import { enemies, monster } from './enemies';
import type { Line } from './line';
import { type Caller, type Front, isStream, type Stream, stop, stream } from './patterns';
import { skillsOf } from './posts';
import type { Stage } from './stage';
import { pointOn, way } from './ways';

/** Knives that the enemies of a stage may drop; the last third of them should not be needed for it. */
const droppedKnives = 9;

/** Monster rows by who they stand for, numbered in the order of their first call. */
class Troop {
  private readonly called = new Map<string, { caller: Caller; id: number; count: number }>();

  constructor(private readonly first: number) {}

  id(caller: Caller, count: number): number {
    const key = caller.join(' ');
    const known = this.called.get(key) ?? { caller, id: this.first + this.called.size, count: 0 };
    known.count += count;
    this.called.set(key, known);
    return known.id;
  }

  /** `share`: of the level's gold, if a boss has the rest. */
  rows(level: number, share: number): Cells[] {
    const { attack, gold, hits: hitsOfCrowd } = expected(level);
    const all = [...this.called.values()];
    const count = all.reduce((sum, { count }) => sum + count, 0);
    const hits = ([name]: Caller) => (enemies[name].hits[0] + enemies[name].hits[1]) / 2;
    const allHits = all.reduce((sum, { caller, count }) => sum + hits(caller) * count, 0);
    const knives = Math.min(100, 5 * Math.round((droppedKnives / (count * 0.67)) * 20));
    const terms = { level, attack, knives, hits: hitsOfCrowd, gold: (gold * share) / allHits };
    return all.map(({ caller: [name, post], id }) =>
      monster(id, name, terms, post === undefined ? {} : { fun: skillsOf(post).join('*') }),
    );
  }
}

/** Seconds at the pace of a level. */
const paced = (seconds: number, pace: number) => Math.round(100 * seconds * pace) / 100;

const waveRow = (id: number, { every, steps }: Stream, troop: Troop, pace: number): Cells => ({
  id,
  itv: paced(every, pace),
  com: steps.map(([caller, count]) => `${troop.id(caller, count)},${count}`).join('#'),
});

function pauseRow(id: number, { side, spread, groups }: Front, troop: Troop, pace: number): Cells {
  const edge = spread.join('*');
  return {
    id,
    are: side <= 2 ? `${edge}#0*10` : `0*10#${edge}`,
    in: groups.map(([wait]) => paced(wait, pace)).join('*'),
    mo: groups.map(([, caller, count]) => `${troop.id(caller, count)},${count}`).join('#'),
  };
}

/** The stage that a line describes. */
export function compose(level: number, line: Line): Stage {
  const { boss } = line;
  const { pace } = expected(level);
  const troop = new Troop(10_001 + 100 * level);
  const { length, ...map } = way(line.way);
  const sideways = map.vL.some(({ y }, i) => i > 0 && y === map.vL[i - 1]!.y);
  const on = (distance: number) => pointOn(map, distance);
  // The view begins half its size after the first point.
  const begin = map.vL[0]!.x === map.vL[1]!.x ? 854 : 480;
  // So far ahead even the smallest view sees what calls a stream.
  const sight = sideways ? 330 : 600;

  // Each stop ends a part of the way; streams come evenly on the way to it.
  const stops = line.waves.filter(([pattern]) => !isStream(pattern)).length;
  const parts = Math.max(1, stops + (boss ? 1 : 0));
  const endOf = (part: number) => Math.round(begin + ((length - begin) * part) / parts) - 2;

  const waves: Cells[] = [];
  const pauses: Cells[] = [];
  const cL: Stage['map']['cL'] = [];
  const pL: Stage['map']['pL'] = [];
  let part = 0;
  line.waves.forEach((wave, i) => {
    if (isStream(wave[0])) {
      const id = (100 + level) * 100 + waves.length + 1;
      waves.push(waveRow(id, stream(wave), troop, pace));
      const next = line.waves.findIndex(([pattern], k) => k > i && !isStream(pattern));
      const last = line.waves.findLastIndex(([pattern], k) => k < i && !isStream(pattern));
      const [from, to] = [part === 0 ? begin : endOf(part), endOf(part + 1)];
      const streams = (next < 0 ? line.waves.length : next) - last - 1;
      const at = from + ((to - from) * (i - last - 1)) / streams + 20;
      cL.push({ id: cL.length + 1, oId: id, ...on(at + sight), wt: 600, ht: 10 });
    } else {
      part++;
      const fronts = stop(wave).filter(({ groups }) => groups.length > 0);
      const rows = fronts.map((front, k) => pauseRow(10_001 + 100 * level + 10 * part + k, front, troop, pace));
      pauses.push(...rows);
      pL.push({
        id: part,
        ...on(endOf(part)),
        dir: fronts.map(({ side }) => side),
        oId: rows.map(({ id }) => Number(id)),
      });
    }
  });
  return {
    level: line.level,
    monsters: troop.rows(level, boss ? 0.3 : 1),
    waves,
    pauses,
    map: {
      ...map,
      cL,
      pL,
      ...(boss ? { boss: { ...on(length - 2), oId: boss } } : {}),
    },
  };
}
