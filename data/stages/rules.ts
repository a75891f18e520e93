/** Turns a stage's line in `score.ts` into rows of tables and a map. For gold stages, `gold.ts` does that. */
import { EnemyMoveType } from '../../src/common/Types';
import { blocks } from '../../src/config/blocks';
import { planFor } from '../balance';
import type { Cells } from '../rows';
import { MessageError } from '../slip';
import { type Heading, halfViews, headingVectors, manhattanDistance } from './course';
import { comesInPacks, enemies, goldWeight, monsterRow } from './enemies';
import { formationSkillId } from './formations';
import type { Line } from './line';
import {
  type Arrival,
  type Front,
  frontsOf,
  isStreamPattern,
  type Stream,
  type StreamGroup,
  streamOf,
  type Wave,
} from './patterns';
import { isStart, postNumbers, postSkillIds } from './posts';
import { burstGoldShare, SCATTER } from './skills';
import type { Stage } from './stage';
import { type LayoutMap, layoutMap, pointAtDistance } from './ways';

/** About how many knives drop if two thirds of a stage's enemies die. Few enemies or a lower knife limit mean fewer. */
const droppedKnives = 9;

/** Share of the enemies in formation that die before they have crossed the view. The others pay no gold. */
const KILLED_IN_FORMATION = 0.75;
const fliesInFormation = ([, post]: Arrival) => post !== undefined && formationSkillId(post) !== undefined;

/** Replaces a range of speeds by its middle, so that a formation keeps its shape. */
function middleOfRange(range: unknown): string {
  const [least, most] = String(range).split('*').map(Number) as [number, number];
  const middle = Math.round((least + most) / 2);
  return `${middle}*${middle}`;
}

interface EnemyRow {
  arrival: Arrival;
  id: number;
  /** How many enemies the patterns of the stage ask for. */
  plannedCount: number;
  /** How many enemies come: more than planned if they come in packs. */
  count: number;
}

/** Collects enemies and makes their rows. Enemies of one kind share a row, unless their posts differ. */
class EnemyRows {
  private readonly known = new Map<string, EnemyRow>();

  /** `packSize`: how many weak enemies come in place of one, on average. */
  constructor(
    private readonly firstId: number,
    private readonly packSize: number,
  ) {}

  private packSizeOf([name, post]: Arrival): number {
    return comesInPacks(name) && post === undefined ? this.packSize : 1;
  }

  /** Adds enemies, and returns their entry for the cell of a wave: "id,count". */
  add(arrival: Arrival, plannedCount: number): string {
    const key = arrival.join(' ');
    const row = this.known.get(key) ?? { arrival, id: this.firstId + this.known.size, plannedCount: 0, count: 0 };
    this.known.set(key, row);

    const countBefore = row.count;
    row.plannedCount += plannedCount;
    row.count = Math.round(row.plannedCount * this.packSizeOf(arrival));
    return `${row.id},${row.count - countBefore}`;
  }

  /** `hits`: how many kill a runner, on average. `goldShare`: part of the stage's gold for these enemies. */
  makeRows(level: number, hits: number, goldShare: number): Cells[] {
    const { attack, gold, speed, resistance } = planFor(level);
    const entries = [...this.known.values()];

    // with the many enemies of a flood in this sum, the others would drop too few knives
    const entriesOutsideFlood = entries.filter(({ arrival: [name] }) => name !== 'grub');
    const enemyCount = entriesOutsideFlood.reduce((sum, { plannedCount }) => sum + plannedCount, 0);
    const twoThirdsOfEnemies = enemyCount * 0.67;
    const dropShare = droppedKnives / twoThirdsOfEnemies;
    const dropPercentInSteps = Math.min(100, 5 * Math.round(dropShare * 20));

    const paidGoldWeight = (arrival: Arrival) => {
      const [name] = arrival;
      const skills = [enemies[name].fun ?? []].flat();
      const weightWithChildren = goldWeight(name) * skills.reduce((sum, id) => sum + burstGoldShare(id), 1);
      const killedShare = fliesInFormation(arrival) ? KILLED_IN_FORMATION : 1;
      return (weightWithChildren * killedShare) / this.packSizeOf(arrival);
    };
    const totalGoldWeight = entries.reduce((sum, { arrival, count }) => sum + paidGoldWeight(arrival) * count, 0);
    const goldPerWeight = (gold * goldShare) / totalGoldWeight;

    const sharedTerms = { level, attack, speed, resistance };
    return entries.map(({ arrival, id }) => {
      const [name, post] = arrival;
      const packSize = this.packSizeOf(arrival);
      const terms = {
        ...sharedTerms,
        hits: hits / packSize,
        gold: goldPerWeight / packSize,
        knives: Math.round(dropPercentInSteps / packSize),
      };
      if (post === undefined) return monsterRow(id, name, terms);

      // an enemy with a position or path of its own neither follows the hero nor bounces about; only comets still speed up
      const { mov, fun = [] } = enemies[name];
      const movesAsUsual = isStart(post) || mov === EnemyMoveType.SpeedUp;
      const skills = [...postSkillIds(post), isStart(post) ? SCATTER : [], fun].flat();
      const row = monsterRow(id, name, terms, { ...(!movesAsUsual && { mov: 0 }), fun: skills.join('*') });
      return fliesInFormation(arrival) ? { ...row, spd: middleOfRange(row.spd) } : row;
    });
  }
}

/** Up to this stage, streams are simple: their steps follow each other quickly, and there are no helpers. */
const LAST_WITH_SIMPLE_STREAMS = 47;
/** Least and most seconds between two steps of a simple stream. */
const simplePause = { least: 0.3, most: 1.5 } as const;
/** In later stages, the first enemies of a stream come at most this many seconds after the stream has begun. */
const LONGEST_FIRST_PAUSE = 1;

/** Helpers come in a stream that begins at a stop, and goes on when the view moves on. So the view isn't empty after the
 *  player has hunted the last enemy of the stop's wave. */
const helpers: Wave = ['helpers', 16, 'bouncer'];
/** Helpers replace this share of the enemies in the stop's wave, but at most `most` enemies. */
const replacedByHelpers = { share: 1 / 3, most: 12 } as const;
/** The helpers' stream begins when the smallest view is this far before the stop, in map units. */
const HELPERS_BEFORE_STOP = 20;
/** No helpers come if the map would then have more streams than this. */
const MOST_STREAMS = 5;

/** The waves of one part of the path: streams, and then a wave for a stop or for the boss fight, if there is one. */
interface Part {
  streams: Wave[];
  stop?: Wave;
  /** A stream that begins at the stop. */
  helpers?: Wave;
}

/** Divides the waves of a stage into parts. At each stop but the last, helpers replace some enemies of the wave. */
export function partsOfStage(level: number, { waves, boss }: Line): Part[] {
  const parts = wavesByPart(waves);
  if (boss > 0 || level <= LAST_WITH_SIMPLE_STREAMS) return parts;

  let streamCount = parts.reduce((sum, { streams }) => sum + streams.length, 0);
  return parts.map((part, i) => {
    const isLast = i === parts.length - 1;
    if (!part.stop || isLast || streamCount >= MOST_STREAMS) return part;

    streamCount++;
    const [pattern, count, ...cast] = part.stop;
    const replaced = Math.min(Math.floor(count * replacedByHelpers.share), replacedByHelpers.most);
    return { ...part, stop: [pattern, count - replaced, ...cast], helpers };
  });
}

/** Each wave for a stop ends a part. A part without streams repeats the last stream, if any. */
function wavesByPart(waves: readonly Wave[]): Part[] {
  const parts: Part[] = [];
  let streams: Wave[] = [];
  for (const wave of waves) {
    if (isStreamPattern(wave[0])) {
      streams.push(wave);
      continue;
    }
    const lastStream = parts.at(-1)?.streams.slice(-1) ?? [];
    parts.push({ streams: streams.length > 0 ? streams : lastStream, stop: wave });
    streams = [];
  }
  return streams.length > 0 ? [...parts, { streams }] : parts;
}

/** Factors for the seconds between enemies at the first (or only) stop, and at the last of several stops. */
const [firstStopPace, lastStopPace] = [1.35, 0.9];

const { least: smallestView, most: largestView } = halfViews;

/** Least seconds from the start of a stream to its last enemies in boss stages, which have only 10 enemies ready. */
const leastStreamBeforeBoss = 11;

/** Posts at which the enemies of a flood start if the view moves left or right. Without these posts, many would come from
 *  above, out from under a wall. */
const startsBesideView: Partial<Record<Heading, readonly number[]>> = {
  left: postNumbers.startsOnLeft,
  right: postNumbers.startsOnRight,
};

/** A formation gets this share of the path that another stream would get, because it is soon over. */
const formationShare = 0.5;

/** About how far the view moves, at most, from a stream's end to the next wave, at 100 map units a second. */
const longestGap = { beforeStop: 500, beforeBoss: 1000 } as const;

/** Returns the position of a stream's trigger. The smallest view first shows it when the view's middle is `distance`
 *  along the path, or later if the largest view would already show it at `previousStop`. */
function triggerPoint(map: Pick<LayoutMap, 'vL'>, previousStop: number, distance: number): { x: number; y: number } {
  const stop = pointAtDistance(map, previousStop);
  for (let moved = distance; ; moved += 10) {
    const middle = pointAtDistance(map, moved);
    const next = pointAtDistance(map, moved + 1);
    const ahead = { x: next.x - middle.x, y: next.y - middle.y };
    const edge = { x: middle.x + smallestView.x * ahead.x, y: middle.y + smallestView.y * ahead.y };

    const isOutside = (axis: 'x' | 'y') => Math.abs(edge[axis] - stop[axis]) > largestView[axis] + 10;
    if (isOutside('x') || isOutside('y')) return edge;
  }
}

/** The heading of the view while its middle is this far along the path. */
function headingAt(map: Pick<LayoutMap, 'vL'>, distance: number): Heading {
  const [from, to] = [pointAtDistance(map, distance), pointAtDistance(map, distance + 10)];
  const isHeading = (heading: Heading) =>
    headingVectors[heading].x === Math.sign(to.x - from.x) && headingVectors[heading].y === Math.sign(to.y - from.y);
  return (Object.keys(headingVectors) as Heading[]).find(isHeading) ?? 'up';
}

/** If a stop is up to this far behind the first bend, its mark on the progress bar is in the wrong place. */
export const LEAST_AFTER_FIRST_BEND = 50;

/** Moves a stop that is too close behind the first bend to the bend. Both distances are measured along the path. */
function stopDistance({ vL: [start, bend] }: Pick<LayoutMap, 'vL'>, distance: number): number {
  const firstBend = manhattanDistance(start!, bend!);
  const isTooClose = distance > firstBend && distance <= firstBend + LEAST_AFTER_FIRST_BEND;
  return isTooClose ? firstBend : distance;
}

/** Whether, on some screens, the view's rear edge lies inside the block while the view stands at this stop. The edge
 *  could hold the hero inside the block, where hardly any enemy gets. */
export function mayTrapHero(
  { vL: [first, second] }: Pick<LayoutMap, 'vL'>,
  { id, ...at }: LayoutMap['bL'][number],
  stop: Stage['map']['pL'][number],
) {
  const axis = first!.x === second!.x ? 'y' : 'x';
  const direction = Math.sign(second![axis] - first![axis]);
  const { width, height, ...offset } = blocks[id]!;
  const halfBlock = (axis === 'y' ? height : width) / 2;

  const distanceBehind = (stop[axis] - at[axis] - offset[axis]) * direction;
  return distanceBehind > smallestView[axis] - halfBlock && distanceBehind < largestView[axis] + halfBlock;
}

export function composeStage(level: number, line: Line): Stage {
  const { boss } = line;
  const { pace, packSize } = planFor(level);
  const { length, ...map } = layoutMap(line.layout, level, boss > 0);
  const enemyRows = new EnemyRows(10_001 + 100 * level, packSize);
  const hasSimpleStreams = level <= LAST_WITH_SIMPLE_STREAMS;

  const pacedSeconds = (seconds: number, [name]: Arrival) =>
    Math.round(100 * seconds * pace * (enemies[name].spacing ?? 1)) / 100;

  /** `streamLength`: the stream's share of the path, in map units. A long share makes the pauses longer. */
  const secondsBetweenSteps = ({ every, steps, inFormation, isFlood }: Stream, streamLength: number): number => {
    if (inFormation) return every;
    const gap = boss ? longestGap.beforeBoss : longestGap.beforeStop;
    const leastSeconds = Math.max((streamLength - gap) / 100, boss ? leastStreamBeforeBoss : 0);
    const leastPause = Math.round((100 * leastSeconds) / steps.length) / 100;
    const [firstName] = steps[0]![0]!;
    const pacedPause = pacedSeconds(every, [firstName]);
    const pause = isFlood ? pacedPause : Math.max(pacedPause, leastPause);
    return hasSimpleStreams ? Math.min(Math.max(pause, simplePause.least), simplePause.most) : pause;
  };
  /** `heading`: where the view moves when the stream begins. Paths of formations and starts of floods depend on it. */
  const groupsOf = ({ steps, isFlood }: Stream, heading: Heading): string[] => {
    const starts = isFlood ? startsBesideView[heading] : undefined;
    const entriesOf = ([name, count, path]: StreamGroup): string[] => {
      if (starts)
        return Array.from({ length: count }, (_enemy, i) => enemyRows.add([name, starts[i % starts.length]!], 1));
      if (!path) return [enemyRows.add([name], count)];
      if (heading === 'down') throw new MessageError('no formation can come while the view moves down');
      return [enemyRows.add([name, `${heading} ${path}`], count)];
    };
    return steps.map((step) => step.flatMap(entriesOf).join('*'));
  };
  const frontRow = (id: number, { side, spread, groups }: Front, paceAtStop: number): Cells => {
    const [along, outwards] = [spread.join('*'), '0*10'];
    const isHorizontalEdge = side <= 2;
    return {
      id,
      are: isHorizontalEdge ? `${along}#${outwards}` : `${outwards}#${along}`,
      in: groups.map(([wait, arrival]) => pacedSeconds(paceAtStop * wait, arrival)).join('*'),
      mo: groups.map(([, arrival, count]) => enemyRows.add(arrival, count)).join('#'),
    };
  };

  const streamRows = new Map<number, Cells>();
  const triggers: Stage['map']['cL'] = [];
  const streamIds = new Map<Wave, number>();
  /** For `previousStop` and `distance` see `triggerPoint`, for `streamLength` see `secondsBetweenSteps`. */
  const addStream = (wave: Wave, previousStop: number, distance: number, streamLength = 0): void => {
    const stream = streamOf(wave);
    // a wave that comes again uses the row it already has, unless its paths or starts depend on where the view moves
    const knownId = stream.inFormation || stream.isFlood ? undefined : streamIds.get(wave);
    const id = knownId ?? 10_001 + 100 * level + streamRows.size;
    streamIds.set(wave, id);

    // the game pauses before the first step, too: empty steps divide a long pause, so that the first enemies come soon
    const pause = secondsBetweenSteps(stream, streamLength);
    const pauseParts = hasSimpleStreams ? 1 : Math.ceil(pause / LONGEST_FIRST_PAUSE);
    streamRows.set(id, {
      id,
      itv: Math.round((100 * pause) / pauseParts) / 100,
      com: groupsOf(stream, headingAt(map, distance)).join('#'.repeat(pauseParts)),
    });
    const point = triggerPoint(map, previousStop, distance);
    triggers.push({ id: triggers.length + 1, oId: id, ...point, wt: 600, ht: 10 });
  };

  const pauses: Cells[] = [];
  const stops: Stage['map']['pL'] = [];
  let wavesOfBoss: Stage['map']['bP'];

  // the path begins at the view's edge; `firstMiddle` is the distance from there to the middle of the smallest view, so
  // that every view shows the first trigger at once
  const firstMiddle = map.vL[0]!.x === map.vL[1]!.x ? smallestView.y : smallestView.x;
  const parts = partsOfStage(level, line);
  const partLength = (length - firstMiddle) / parts.length;

  for (const [i, { streams, stop, helpers: helpersAtStop }] of parts.entries()) {
    const start = firstMiddle + i * partLength;
    const previousStop = i === 0 ? 0 : start;
    const shares = streams.map((wave) => (streamOf(wave).inFormation ? formationShare : 1));
    const lengthPerShare = partLength / shares.reduce((sum, share) => sum + share, 0);
    let distance = start;
    for (const [k, wave] of streams.entries()) {
      const streamLength = lengthPerShare * shares[k]!;
      addStream(wave, previousStop, distance, streamLength);
      distance += streamLength;
    }
    if (!stop) continue;

    const stopAt = stopDistance(map, start + partLength - 2);
    if (helpersAtStop) addStream(helpersAtStop, previousStop, stopAt - HELPERS_BEFORE_STOP);

    const fronts = frontsOf(stop).filter(({ groups }) => groups.length > 0);
    const firstId = 10_011 + 100 * level + 10 * stops.length;
    const stopPace = firstStopPace + ((lastStopPace - firstStopPace) * i) / Math.max(1, parts.length - 1);
    pauses.push(...fronts.map((front, k) => frontRow(firstId + k, front, boss ? 1 : stopPace)));

    const sides = { dir: fronts.map(({ side }) => side), oId: fronts.map((_front, k) => firstId + k) };
    // a stage with a boss stops only for the boss, so this wave of enemies comes during the fight
    if (boss) wavesOfBoss = sides;
    else stops.push({ id: stops.length + 1, ...pointAtDistance(map, stopAt), ...sides });
  }

  const goldShare = boss ? 0.3 : 1;
  return {
    level: line.level,
    monsters: enemyRows.makeRows(level, line.hits, goldShare),
    waves: [...streamRows.values()],
    pauses,
    map: {
      ...map,
      bL: map.bL.filter((block) => !stops.some((stop) => mayTrapHero(map, block, stop))),
      cL: triggers,
      pL: stops,
      ...(boss > 0 && { boss: { ...pointAtDistance(map, length - 2), oId: boss } }),
      ...(wavesOfBoss && { bP: wavesOfBoss }),
    },
  };
}
