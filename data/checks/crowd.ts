/** Estimates when each enemy of a stage comes and dies, from the path of the view and the hits that the enemy takes. */
import { stringToNumber, stringToPoint } from '../../src/common/cells';
import { EnemyAttr } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import type { MapData } from '../../src/config/mapRecords';
import type { ConfigEnemyData } from '../../src/config/records/stages';
import type { Vec2 } from '../../src/engine';
import { expected } from '../balance';
import { views } from '../stages/course';
import { trackLength } from '../stages/flights';

export const skill = ({ attr }: ConfigEnemyData, kind: number) =>
  attr.map((id) => GConfig.getAttrData(id)).find((row) => row?.attr === kind);
export const path = (param: string) => param.split('#').map((point) => stringToPoint(point, '*'));
export const apart = (a: Vec2, b: Vec2) => Math.abs(a.x - b.x) + Math.abs(a.y - b.y);

/** Reads the groups of a stream, "id,count*id,count#…". */
export const stepsOf = (row: string) =>
  row
    .split('#')
    .map((step) => step.split('*').map((entry) => stringToNumber(entry, ',') as [id: number, count: number]));

interface Leg {
  /** Length of the path before this leg. */
  before: number;
  length: number;
  ahead: Vec2;
  /** How far a point is along the leg, counted from its start, and how far beside it. */
  place(point: Vec2): { along: number; beside: number };
}
function legsOf({ vL }: MapData): Leg[] {
  let gone = 0;
  return vL.slice(1).map((to, i) => {
    const from = vL[i]!;
    const length = apart(from, to);
    const ahead = { x: (to.x - from.x) / length, y: (to.y - from.y) / length };
    const before = gone;
    gone += length;
    const place = ({ x, y }: Vec2) => {
      const off = { x: x - from.x, y: y - from.y };
      return { along: off.x * ahead.x + off.y * ahead.y, beside: Math.abs(off.x * ahead.y - off.y * ahead.x) };
    };
    return { before, length, ahead, place };
  });
}

/** Returns how far along the path a point lies; null if it is more than 15 beside the path or 4 behind its end. */
export function alongWay(map: MapData, point: Vec2): number | null {
  for (const { before, length, place } of legsOf(map)) {
    const { along, beside } = place(point);
    if (beside <= 15 && along >= 0 && along <= length + 4) return before + along;
  }
  return null;
}

/** Returns how far the view's middle has moved when the point comes into view; null if it never does. `half`: half the
 *  size of the view. */
export function seenAt(map: MapData, point: Vec2, half: Vec2): number | null {
  for (const { before, length, ahead, place } of legsOf(map)) {
    const { along, beside } = place(point);
    const [deep, wide] = ahead.x === 0 ? [half.y, half.x] : [half.x, half.y];
    if (beside <= wide && along >= -deep && along <= length + deep) return before + Math.max(0, along - deep);
  }
  return null;
}

/** Returns how many seconds an enemy needs for its path out of the view (a purse does that); null for other enemies. */
function flightOf(monster: ConfigEnemyData): number | null {
  const flight = skill(monster, EnemyAttr.TrackOnce);
  return flight ? trackLength(flight.param) / monster.speed.x : null;
}

/** Assumed for every fight: hits per second on all enemies together, and seconds until a new enemy is within reach. */
const paper = { hits: 9, reach: 4 };

type Span = readonly [from: number, to: number];

/** Returns the seconds at which each enemy comes and dies, if they die in the order in which they come, and the second
 *  at which the stage is won, or the view reaches the boss. */
function fight(level: number, map: MapData, half: Vec2): { spans: Span[]; end: number } {
  const { attack } = expected(level);
  const { mapSpeedV = 100, mapSpeedH = 100 } = GConfig.getLevelData(level) ?? {};
  const legs = legsOf(map);
  /** Seconds that the view needs for this distance from the start of the path. */
  const travel = (distance: number) =>
    legs.reduce((sum, { before, length, ahead }) => {
      const part = Math.min(Math.max(0, distance - before), length);
      return sum + part / (ahead.x === 0 ? mapSpeedV : mapSpeedH);
    }, 0);

  const spans: Span[] = [];
  const calls: [time: number, id: number][] = [];
  const call = (time: number, id: number, count: number) => {
    for (let i = 0; i < count; i++) calls.push([time, id]);
  };
  /** Calculates the fight against all enemies that have come, and returns the second at which the last one is dead. */
  const fall = (): number => {
    let done = 0;
    for (const [time, id] of calls.splice(0).sort(([a], [b]) => a - b)) {
      const monster = GConfig.getEnemyData(id);
      if (!monster) continue;
      const flight = flightOf(monster);
      const hits = (monster.blood.x + monster.blood.y) / 2 / attack;
      const end = flight === null ? Math.max(time + paper.reach, done + hits / paper.hits) : time + flight;
      spans.push([time, end]);
      done = Math.max(done, end);
      // smaller enemies come out of it, and scatter first
      const [young = 0, share = 0] = stringToNumber(skill(monster, EnemyAttr.Split)?.param ?? '', '*');
      if (young === 0) continue;
      done += (young * share * hits) / paper.hits;
      for (let i = 0; i < young; i++) spans.push([end, Math.max(end + paper.reach, done)]);
    }
    return done;
  };

  /** Seconds since the start, and the distance that the view has moved until then. */
  let [now, gone] = [0, legs[0]!.ahead.x === 0 ? half.y : half.x];
  const streams = map.cL.map((area) => ({
    at: seenAt(map, area, half) ?? 0,
    row: GConfig.getEnemyConData(area.oId),
  }));
  const stops = map.pL.map((stop) => ({ at: alongWay(map, stop) ?? 0, rows: stop.oId }));
  if (map.boss) {
    const at = alongWay(map, map.boss) ?? 0;
    // two stops at the same point: first the boss waits until all enemies are dead, then its own waves come
    stops.push({ at, rows: [] }, { at, rows: map.bP?.oId ?? [] });
  }
  for (const { at, rows } of stops) {
    const left = now - travel(gone);
    for (const { row, at: place } of streams.splice(0, streams.filter((stream) => stream.at < at).length))
      for (const [i, step] of stepsOf(row?.enemy ?? '').entries())
        for (const [id, count] of step) call(left + travel(Math.max(place, gone)) + (i + 1) * row!.duration, id, count);
    now = left + travel(at);
    gone = at;
    for (const row of rows.map((id) => GConfig.getPauseData(id)))
      row?.enemyArr.reduce((time, group, i) => {
        const next = time + (row.duration[i] ?? 0);
        for (const { x, y } of group) call(next, x, y);
        return next;
      }, now);
    const fallen = fall();
    if (!map.boss) now = Math.max(now, fallen);
  }
  return { spans, end: now };
}

export function mostAtOnce(level: number, map: MapData): number {
  const { spans } = fight(level, map, views.least);
  return Math.max(...spans.map(([at]) => spans.filter(([from, to]) => from <= at && to > at).length));
}

/** Seconds until an enemy that has been added outside the view is visible. */
const entry = 1.5;

/** Returns the most seconds without any enemy in view, on screens of any shape. */
export function longestAlone(level: number, map: MapData): number {
  const times = Object.values(views).map((half) => {
    const { spans, end } = fight(level, map, half);
    let [longest, last] = [0, 0];
    for (const [from, to] of spans.sort(([a], [b]) => a - b)) {
      longest = Math.max(longest, Math.min(from + entry, end) - last);
      last = Math.max(last, to);
    }
    return Math.max(longest, end - last);
  });
  return Math.max(...times);
}
