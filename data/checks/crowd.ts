/** Estimates when each enemy of a stream or wave comes, and when it has died or left the view. */
import { stringToNumber, stringToPoint } from '../../src/common/cells';
import { EnemyAttr } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import type { MapData } from '../../src/config/mapRecords';
import type { ConfigEnemyData } from '../../src/config/records/stages';
import type { Vec2 } from '../../src/engine';
import { planFor, type StagePlan } from '../balance';
import { halfViews, manhattanDistance } from '../stages/course';
import { trackLength } from '../stages/flights';

/** Returns the row of the enemy's skill of this kind (an `EnemyAttr`), if it has one. */
export const skillOfKind = ({ attr }: ConfigEnemyData, kind: number) =>
  attr.map((id) => GConfig.getAttrData(id)).find((row) => row?.attr === kind);

export const readPoints = (text: string) => text.split('#').map((point) => stringToPoint(point, '*'));

/** Reads the groups of a stream, "id,count*id,count#…". Groups may be empty. */
export const readGroups = (text: string) =>
  text.split('#').map((group) => {
    const entries = group === '' ? [] : group.split('*');
    return entries.map((entry) => stringToNumber(entry, ',') as [id: number, count: number]);
  });

interface Leg {
  /** Length of the path before this straight part. */
  start: number;
  length: number;
  direction: Vec2;
  /** `along`: how far a point lies along this straight part (below 0: before it); `beside`: how far to its side. */
  locate(point: Vec2): { along: number; beside: number };
}

function legsOf({ vL }: MapData): Leg[] {
  let pathLength = 0;
  return vL.slice(1).map((to, i) => {
    const from = vL[i]!;
    const length = manhattanDistance(from, to);
    const direction = { x: (to.x - from.x) / length, y: (to.y - from.y) / length };
    const start = pathLength;
    pathLength += length;

    const locate = ({ x, y }: Vec2) => {
      const offset = { x: x - from.x, y: y - from.y };
      return {
        along: offset.x * direction.x + offset.y * direction.y,
        beside: Math.abs(offset.x * direction.y - offset.y * direction.x),
      };
    };
    return { start, length, direction, locate };
  });
}

/** Returns how far along the path a point lies; null if it is more than 15 beside the path, or 4 beyond its end. */
export function distanceOnPath(map: MapData, point: Vec2): number | null {
  for (const { start, length, locate } of legsOf(map)) {
    const { along, beside } = locate(point);
    if (beside <= 15 && along >= 0 && along <= length + 4) return start + along;
  }
  return null;
}

/** Returns how far along the path the view's middle must be until the point is in view; null if it never is. */
export function distanceWhenSeen(map: MapData, point: Vec2, halfView: Vec2): number | null {
  for (const { start, length, direction, locate } of legsOf(map)) {
    const { along, beside } = locate(point);
    const isVertical = direction.x === 0;
    const ahead = isVertical ? halfView.y : halfView.x;
    const aside = isVertical ? halfView.x : halfView.y;
    if (beside <= aside && along >= -ahead && along <= length + ahead) return start + Math.max(0, along - ahead);
  }
  return null;
}

/** If the enemy flies out of the view on a path: about how many seconds that takes at its lowest speed; else null. */
function secondsToFlyOut(monster: ConfigEnemyData): number | null {
  const path = skillOfKind(monster, EnemyAttr.TrackOnce);
  return path ? trackLength(path.param) / monster.speed.x : null;
}

/** Assumed for every fight: hits per second on all enemies together, and seconds until the hero reaches a new enemy.
 *  The larger the packs of weak enemies are, the more enemies the knives hit at a time. */
const hitsPerSecondAt = ({ packSize }: StagePlan) => 9 * packSize;
const SECONDS_UNTIL_REACHED = 4;

type Life = readonly [from: number, to: number];

/** `lives`: seconds when each enemy comes and is gone. `end`: when the stage is won, or the view reaches the boss. */
function simulateStage(level: number, map: MapData, halfView: Vec2): { lives: Life[]; end: number } {
  const plan = planFor(level);
  const hitsPerSecond = hitsPerSecondAt(plan);
  const { mapSpeedV = 100, mapSpeedH = 100 } = GConfig.getLevelData(level) ?? {};
  const legs = legsOf(map);

  /** Seconds that the view needs for this distance from the start of the path. */
  const travelSeconds = (distance: number) =>
    legs.reduce((sum, { start, length, direction }) => {
      const part = Math.min(Math.max(0, distance - start), length);
      return sum + part / (direction.x === 0 ? mapSpeedV : mapSpeedH);
    }, 0);

  const lives: Life[] = [];
  const newEnemies: [time: number, id: number][] = [];
  const addEnemies = (time: number, id: number, count: number) => {
    for (let i = 0; i < count; i++) newEnemies.push([time, id]);
  };

  let lastGoneAt = 0;
  /** Simulates the fight against the new enemies that come until `end`, and returns about when the last one is gone.
   *  Both times are in seconds. */
  const simulateFight = (end: number): number => {
    newEnemies.sort(([a], [b]) => a - b);
    const countUntilEnd = newEnemies.filter(([time]) => time <= end).length;
    for (const [time, id] of newEnemies.splice(0, countUntilEnd)) {
      const monster = GConfig.getEnemyData(id);
      if (!monster) continue;

      const flightSeconds = secondsToFlyOut(monster);
      const hits = (monster.blood.x + monster.blood.y) / 2 / plan.attack;
      // an enemy that dies at the first cut is killed at once, even while tougher ones that came earlier still live
      const fightBeginsAt = hits < 1 ? 0 : lastGoneAt;
      const killedAt = Math.max(time + SECONDS_UNTIL_REACHED, fightBeginsAt + hits / hitsPerSecond);
      const goneAt = flightSeconds === null ? killedAt : time + flightSeconds;
      lives.push([time, goneAt]);
      lastGoneAt = Math.max(lastGoneAt, goneAt);

      // when this enemy dies, smaller ones may come out and scatter, so the hero needs time to reach them
      const split = skillOfKind(monster, EnemyAttr.Split);
      const [childCount = 0, shareOfBlood = 0] = stringToNumber(split?.param ?? '', '*');
      if (childCount === 0) continue;
      lastGoneAt += (childCount * shareOfBlood * hits) / hitsPerSecond;
      for (let i = 0; i < childCount; i++) lives.push([goneAt, Math.max(goneAt + SECONDS_UNTIL_REACHED, lastGoneAt)]);
    }
    return lastGoneAt;
  };

  const streams = map.cL.map((area) => ({
    at: distanceWhenSeen(map, area, halfView) ?? 0,
    row: GConfig.getEnemyConData(area.oId),
  }));
  const stops = map.pL.map((stop) => ({ at: distanceOnPath(map, stop) ?? 0, rows: stop.oId }));
  if (map.boss) {
    const at = distanceOnPath(map, map.boss) ?? 0;
    // the waves of the boss fight come only when all other enemies are gone, so they get a stop of their own
    stops.push({ at, rows: [] }, { at, rows: map.bP?.oId ?? [] });
  }

  let now = 0;
  let distance = legs[0]!.direction.x === 0 ? halfView.y : halfView.x;
  for (const { at: stopAt, rows } of stops) {
    const departure = now - travelSeconds(distance);

    const streamsBefore = streams.filter((stream) => stream.at < stopAt).length;
    for (const { row, at } of streams.splice(0, streamsBefore)) {
      const seenAt = departure + travelSeconds(Math.max(at, distance));
      for (const [i, group] of readGroups(row?.enemy ?? '').entries())
        for (const [id, count] of group) addEnemies(seenAt + (i + 1) * row!.duration, id, count);
    }

    now = departure + travelSeconds(stopAt);
    distance = stopAt;
    let lastOfWaveAt = now;
    for (const row of rows.map((id) => GConfig.getPauseData(id))) {
      let time = now;
      for (const [i, group] of (row?.enemyArr ?? []).entries()) {
        time += row!.duration[i] ?? 0;
        lastOfWaveAt = Math.max(lastOfWaveAt, time);
        for (const { x: id, y: count } of group) addEnemies(time, id, count);
      }
    }

    // the view moves on once the wave is defeated, even if a stream goes on; but the last stop waits for all enemies
    const isLast = stopAt === stops.at(-1)!.at;
    const allGoneAt = simulateFight(isLast ? Number.POSITIVE_INFINITY : lastOfWaveAt);
    if (!map.boss) now = Math.max(now, allGoneAt);
  }
  return { lives, end: now };
}

export function mostEnemiesAtOnce(level: number, map: MapData): number {
  const { lives } = simulateStage(level, map, halfViews.least);
  const countAt = (time: number) => lives.filter(([from, to]) => from <= time && to > time).length;
  return Math.max(...lives.map(([from]) => countAt(from)));
}

const SECONDS_UNTIL_IN_VIEW = 1.5;

export function longestTimeWithoutEnemies(level: number, map: MapData): number {
  const times = Object.values(halfViews).map((halfView) => {
    const { lives, end } = simulateStage(level, map, halfView);
    let longest = 0;
    let emptySince = 0;
    for (const [spawnTime, goneAt] of lives.sort(([a], [b]) => a - b)) {
      const inViewAt = Math.min(spawnTime + SECONDS_UNTIL_IN_VIEW, end);
      longest = Math.max(longest, inViewAt - emptySince);
      emptySince = Math.max(emptySince, goneAt);
    }
    return Math.max(longest, end - emptySince);
  });
  return Math.max(...times);
}
