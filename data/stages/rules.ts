/** Turns the line of a stage (`score.ts`) into the rows of the tables and the map. */
import { EnemyMoveType } from '../../src/common/Types';
import { blocks } from '../../src/config/blocks';
import { expected } from '../balance';
import type { Cells } from '../rows';
import { views } from './course';
import { enemies, monster, paidHits } from './enemies';
import type { Line } from './line';
import { type Arrival, type Front, frontsOf, isStream, type Stream, streamOf, type Wave } from './patterns';
import { postSkillIds } from './posts';
import { burstGoldShare } from './skills';
import type { Stage } from './stage';
import { type LayoutMap, type LayoutName, layoutMap, pointAtDistance } from './ways';

/** Knives that the enemies of a stage drop, on average, until two thirds of the enemies are dead. */
const droppedKnives = 9;

/** Collects the enemies of a stage and makes their rows: one for each kind, and for each post that a kind takes. */
class EnemyRows {
  private readonly called = new Map<string, { arrival: Arrival; id: number; count: number }>();

  constructor(private readonly first: number) {}

  id(arrival: Arrival, count: number): number {
    const key = arrival.join(' ');
    const known = this.called.get(key) ?? { arrival, id: this.first + this.called.size, count: 0 };
    known.count += count;
    this.called.set(key, known);
    return known.id;
  }

  /** `tough`: factor for the hits that kill the enemies. `share`: part of the stage's gold that these enemies pay. */
  rows(level: number, tough: number, share: number): Cells[] {
    const { attack, gold, hits: hitsOfCrowd, speed, courage } = expected(level);
    const all = [...this.called.values()];
    const count = all.reduce((sum, { count }) => sum + count, 0);
    // smaller enemies that come out of an enemy pay gold, too
    const hits = ([name]: Arrival) =>
      paidHits(name) * [enemies[name].fun ?? []].flat().reduce((sum, id) => sum + burstGoldShare(id), 1);
    const allHits = all.reduce((sum, { arrival, count }) => sum + hits(arrival) * count, 0);
    const knives = Math.min(100, 5 * Math.round((droppedKnives / (count * 0.67)) * 20));
    const terms = { level, attack, speed, courage, knives, hits: tough * hitsOfCrowd, gold: (gold * share) / allHits };
    return all.map(({ arrival: [name, post], id }) => {
      if (post === undefined) return monster(id, name, terms);
      const { mov = 0, fun = [] } = enemies[name];
      const held = { mov: mov > EnemyMoveType.Elastic ? mov : 0, fun: [...postSkillIds(post), fun].flat().join('*') };
      return monster(id, name, terms, held);
    });
  }
}

/** The waves of one part of the path: streams while the view moves, and the stop at the end of the part. */
interface Part {
  streams: Wave[];
  stop?: Wave;
}
/** Divides waves into parts, each with a stop at its end. If a part has no stream, the last one comes again. */
export function partsOf(waves: readonly Wave[]): Part[] {
  const parts: Part[] = [];
  let streams: Wave[] = [];
  for (const wave of waves) {
    if (isStream(wave[0])) streams.push(wave);
    else {
      parts.push({ streams: streams.length > 0 ? streams : (parts.at(-1)?.streams.slice(-1) ?? []), stop: wave });
      streams = [];
    }
  }
  return streams.length > 0 ? [...parts, { streams }] : parts;
}

/** Factor for the hits that kill enemies in layouts whose blocks make it harder to dodge them. Up to stage 45 the hits
 *  in the score already allow for that. */
const layoutHits: Partial<Record<LayoutName, number>> = {
  islands: 0.78,
  lanes: 0.7,
  pillars: 0.7,
  reef: 0.78,
  colonnade: 0.78,
  slalom: 0.9,
};
const LAST_ALLOWED_FOR = 45;

/** Factor for the seconds between enemies at the first stop, where the hero has few knives, and at the last stop. */
const [firstStopPace, lastStopPace] = [1.35, 0.9];

const { least, most } = views;

/** A stream ends at most this many map units before the next wave begins; the view moves about 100 a second. */
const longestGap = 800;

/** Position of the trigger for a stream. The smallest view shows it after `distance` map units, or a little later: even
 *  the largest view must not show it at the stop `before`, or the stream would begin there. */
function triggerPoint(map: Pick<LayoutMap, 'vL'>, before: number, distance: number): { x: number; y: number } {
  const stop = pointAtDistance(map, before);
  for (let gone = distance; ; gone += 10) {
    const [at, next] = [pointAtDistance(map, gone), pointAtDistance(map, gone + 1)];
    const place = { x: at.x + least.x * (next.x - at.x), y: at.y + least.y * (next.y - at.y) };
    if (Math.abs(place.x - stop.x) > most.x + 10 || Math.abs(place.y - stop.y) > most.y + 10) return place;
  }
}

/** Whether on some screens the view stops with its rear edge inside the block: there the hero would be out of reach. */
export function catches(
  { vL: [first, second] }: Pick<LayoutMap, 'vL'>,
  { id, ...at }: LayoutMap['bL'][number],
  halt: Stage['map']['pL'][number],
) {
  const axis = first!.x === second!.x ? 'y' : 'x';
  const { width, height, ...off } = blocks[id]!;
  const behind = (halt[axis] - at[axis] - off[axis]) * Math.sign(second![axis] - first![axis]);
  const half = (axis === 'y' ? height : width) / 2;
  return behind > least[axis] - half && behind < most[axis] + half;
}

export function composeStage(level: number, line: Line): Stage {
  const { boss } = line;
  const { pace } = expected(level);
  const ease = level > LAST_ALLOWED_FOR ? (layoutHits[line.way] ?? 1) : 1;
  const rows = new EnemyRows(10_001 + 100 * level);
  const { length, ...map } = layoutMap(line.way, level, boss > 0);
  const on = (distance: number) => pointAtDistance(map, distance);
  // the view starts with its edge on the first point, so its middle is half its size further
  const begin = map.vL[0]!.x === map.vL[1]!.x ? most.y : most.x;

  const paced = (seconds: number, [name]: Arrival) =>
    Math.round(100 * seconds * pace * (enemies[name].spacing ?? 1)) / 100;
  const call = (arrival: Arrival, count: number) => `${rows.id(arrival, count)},${count}`;
  /** `walk`: map units from this stream to the next one, or to the stop. */
  const waveRow = (id: number, { every, steps }: Stream, walk: number): Cells => ({
    id,
    itv: Math.max(paced(every, steps[0]![0]), Math.round((walk - longestGap) / steps.length) / 100),
    com: steps.map(([arrival, count]) => call(arrival, count)).join('#'),
  });
  const pauseRow = (id: number, { side, spread, groups }: Front, slower: number): Cells => {
    const [along, beyond] = [spread.join('*'), '0*10'];
    return {
      id,
      are: side <= 2 ? `${along}#${beyond}` : `${beyond}#${along}`,
      in: groups.map(([wait, arrival]) => paced(slower * wait, arrival)).join('*'),
      mo: groups.map(([, arrival, count]) => call(arrival, count)).join('#'),
    };
  };

  const waves = new Map<Wave, Cells>();
  const pauses: Cells[] = [];
  const cL: Stage['map']['cL'] = [];
  const pL: Stage['map']['pL'] = [];
  let bP: Stage['map']['bP'];
  const parts = partsOf(line.waves);
  const share = (length - begin) / parts.length;
  for (const [i, { streams, stop: halt }] of parts.entries()) {
    const start = begin + i * share;
    for (const [k, wave] of streams.entries()) {
      const id = Number(waves.get(wave)?.id ?? 10_001 + 100 * level + waves.size);
      waves.set(wave, waveRow(id, streamOf(wave), share / streams.length));
      const place = triggerPoint(map, i === 0 ? 0 : start, start + (share * k) / streams.length);
      cL.push({ id: cL.length + 1, oId: id, ...place, wt: 600, ht: 10 });
    }
    if (!halt) continue;
    const fronts = frontsOf(halt).filter(({ groups }) => groups.length > 0);
    const first = 10_011 + 100 * level + 10 * pL.length;
    const slower = boss ? 1 : firstStopPace + ((lastStopPace - firstStopPace) * i) / Math.max(1, parts.length - 1);
    pauses.push(...fronts.map((front, k) => pauseRow(first + k, front, slower)));
    const called = { dir: fronts.map(({ side }) => side), oId: fronts.map((_front, k) => first + k) };
    // a stage with a boss has no other stops: these enemies come during the fight
    if (boss) bP = called;
    else pL.push({ id: pL.length + 1, ...on(start + share - 2), ...called });
  }
  return {
    level: line.level,
    monsters: rows.rows(level, line.hits * ease, boss ? 0.3 : 1),
    waves: [...waves.values()],
    pauses,
    map: {
      ...map,
      bL: map.bL.filter((block) => !pL.some((halt) => catches(map, block, halt))),
      cL,
      pL,
      ...(boss > 0 && { boss: { ...on(length - 2), oId: boss } }),
      ...(bP && { bP }),
    },
  };
}
