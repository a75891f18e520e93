/** Who comes in a stage, and when: the way of the view, and a fight on paper. */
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

/** Monsters of a wave row, with their counts, step by step. */
export const stepsOf = (row: string) =>
  row
    .split('#')
    .map((step) => step.split('*').map((entry) => stringToNumber(entry, ',') as [id: number, count: number]));

interface Leg {
  /** How far along the way it begins. */
  before: number;
  length: number;
  ahead: Vec2;
  /** Where a point lies to its beginning: along the leg, and beside it. */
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

/** How far along the way a point lies, or null when it is not on it: 15 beside a part and 4 after its end are allowed. */
export function alongWay(map: MapData, point: Vec2): number | null {
  for (const { before, length, place } of legsOf(map)) {
    const { along, beside } = place(point);
    if (beside <= 15 && along >= 0 && along <= length + 4) return before + along;
  }
  return null;
}

/** How far the middle of a view has gone when the point comes into it, or null when it never does. `half`: of its size. */
export function seenAt(map: MapData, point: Vec2, half: Vec2): number | null {
  for (const { before, length, ahead, place } of legsOf(map)) {
    const { along, beside } = place(point);
    const [deep, wide] = ahead.x === 0 ? [half.y, half.x] : [half.x, half.y];
    if (beside <= wide && along >= -deep && along <= length + deep) return before + Math.max(0, along - deep);
  }
  return null;
}

/** Seconds that a purse flies, null for what stays until it is killed. */
function flightOf(monster: ConfigEnemyData): number | null {
  const flight = skill(monster, EnemyAttr.TrackOnce);
  return flight ? trackLength(flight.param) / monster.speed.x : null;
}

/** Hits a second against the whole crowd, and seconds until an enemy is within reach. */
const paper = { hits: 9, reach: 4 };

type Span = readonly [from: number, to: number];

/** From when to when each enemy is there, if they fall in the order in which they come; and when all is over, or the
 *  boss is there. */
function fight(level: number, map: MapData, half: Vec2): { spans: Span[]; end: number } {
  const { attack } = expected(level);
  const { mapSpeedV = 100, mapSpeedH = 100 } = GConfig.getLevelData(level) ?? {};
  const legs = legsOf(map);
  /** Seconds for so much of the way. */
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
  /** Lets all who were called so far fight, and tells when the last of them has fallen. */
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
      // the young of who splits scatter first
      const [young = 0, share = 0] = stringToNumber(skill(monster, EnemyAttr.Split)?.param ?? '', '*');
      if (young === 0) continue;
      done += (young * share * hits) / paper.hits;
      for (let i = 0; i < young; i++) spans.push([end, Math.max(end + paper.reach, done)]);
    }
    return done;
  };

  /** Seconds, and how far the view has gone by then. */
  let [now, gone] = [0, legs[0]!.ahead.x === 0 ? half.y : half.x];
  const streams = map.cL.map((area) => ({
    at: seenAt(map, area, half) ?? 0,
    row: GConfig.getEnemyConData(area.oId),
  }));
  const stops = map.pL.map((stop) => ({ at: alongWay(map, stop) ?? 0, rows: stop.oId }));
  if (map.boss) {
    const at = alongWay(map, map.boss) ?? 0;
    // it waits until nobody is left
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

/** Seconds from the call of an enemy until it is in sight. */
const entry = 1.5;

/** The longest time with nobody in sight, on any screen. */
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
