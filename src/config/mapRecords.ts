/** A stage map: the way along which the view scrolls, walls and blocks, and where enemies wait to be called. */
import { int, number } from '../common/cells';
import type { Vec2 } from '../engine';
import { type Row, record } from './records/table';

/** A part of a round wall. */
export class MapCircleWallData extends record({
  x: ['x', number, 0],
  y: ['y', number, 0],
  sx: ['sx', number, 1],
  sy: ['sy', number, 1],
  wt: ['wt', number, 0],
  ht: ['ht', number, 0],
}) {}

/** A wall: anchor, place, scale, degrees, size, the side on which it stands (`dr`) and its kind (`ty`). */
export class MapWallData extends record({
  ax: ['ax', number, 0.5],
  ay: ['ay', number, 0.5],
  x: ['x', number, 0],
  y: ['y', number, 0],
  sx: ['sx', number, 1],
  sy: ['sy', number, 1],
  rt: ['rt', number, 0],
  wt: ['wt', number, 0],
  ht: ['ht', number, 0],
  dr: ['dr', number, 0],
  ty: ['ty', number, 0],
}) {
  cL: MapCircleWallData[] = [];
}

export class MapBlockData extends record({
  id: ['id', int, 0],
  x: ['x', number, 0],
  y: ['y', number, 0],
  sx: ['sx', number, 1],
  sy: ['sy', number, 1],
  rt: ['rt', number, 0],
}) {}

/** A picture on the ground. */
export class MapImageData extends MapBlockData {}

/** An area that calls the enemies of row `oId` when it comes into view. */
export class MapEnemyOutData extends record({
  id: ['id', int, 0],
  oId: ['oId', int, 0],
  x: ['x', number, 0],
  y: ['y', number, 0],
  ax: ['ax', number, 0.5],
  ay: ['ay', number, 0.5],
  wt: ['wt', number, 0],
  ht: ['ht', number, 0],
}) {}

/** A point at which the view stops until the waves of its rows are beaten; `dir` says from which side each comes. */
export class MapPauseData extends record({ id: ['id', int, 0], x: ['x', number, 0], y: ['y', number, 0] }) {
  dir: number[] = [];
  oId: number[] = [];
}

/** Sleeping enemies. */
export class MapAreaEnemyData extends record({
  id: ['id', int, 0],
  x: ['x', number, 0],
  y: ['y', number, 0],
  oId: ['oId', int, 0],
}) {}

export class MapBossData extends record({ oId: ['oId', number, 0], x: ['x', number, 0], y: ['y', number, 0] }) {}

export class MapData {
  bgW = 0;
  bgH = 0;
  /** Points of the way. */
  vL: Vec2[] = [];
  wL: MapWallData[] = [];
  bL: MapBlockData[] = [];
  iL: MapImageData[] = [];
  eL: MapEnemyOutData[] = [];
  /** Areas with waves that keep coming. */
  cL: MapEnemyOutData[] = [];
  pL: MapPauseData[] = [];
  aL: MapAreaEnemyData[] = [];
  /** Row of a rescue wave, 0 for none. */
  wE = 0;
  boss: MapBossData | null = null;
  /** Waves during the boss fight. */
  bP: MapPauseData | null = null;
}

/** An element that has one of these fields must bring its number. */
const required = ['id', 'oId', 'x', 'y', 'wt', 'ht'];

class Place extends record({ x: ['x', number, 0], y: ['y', number, 0] }) {}

function read<T extends { loadData(row: Row): void }>(type: new () => T, row: object): T {
  const made = new type();
  made.loadData(row as Row);
  return made;
}

/** What has no place is never reached, and the stage would not end: such a map is refused. */
function readWhole<T extends { loadData(row: Row): void }>(type: new () => T, row: object): T {
  const made = read(type, row);
  const isNumber = (key: string) => typeof (made as Row)[key] === 'number';
  const lacks = required.find((key) => isNumber(key) && Number.isNaN(number(String((row as Row)[key]))));
  if (lacks) throw new Error(`"${lacks}" is no number in ${JSON.stringify(row)}`);
  return made;
}

/** The records of a map file. One that lacks a list or a number is refused with an error that names its key. */
export function readMap(file: unknown): MapData {
  const list = (of: object, key: string, optional = false): object[] => {
    const value = (of as Row)[key];
    if (value === undefined && optional) return [];
    if (!Array.isArray(value)) throw new Error(`"${key}" is no list`);
    return value;
  };
  const waves = (made: MapPauseData, of: object) => {
    const rows = list(of, 'oId');
    made.dir = list(of, 'dir').map((side) => int(String(side)));
    made.oId = made.dir.map((_side, i) => int(String(rows[i])));
    return made;
  };
  if (typeof file !== 'object' || file === null) throw new Error('it holds no map');
  const { bgW, bgH, wE = 0, boss, bP } = file as Row;

  const map = new MapData();
  map.bgW = int(String(bgW));
  map.bgH = int(String(bgH));
  map.vL = list(file, 'vL').map((point) => {
    const { x, y } = readWhole(Place, point);
    return { x, y };
  });
  map.wL = list(file, 'wL').map((row) => {
    const wall = read(MapWallData, row);
    wall.cL = list(row, 'cL', true).map((part) => read(MapCircleWallData, part));
    return wall;
  });
  map.bL = list(file, 'bL', true).map((row) => read(MapBlockData, row));
  map.eL = list(file, 'eL').map((row) => readWhole(MapEnemyOutData, row));
  map.cL = list(file, 'cL').map((row) => readWhole(MapEnemyOutData, row));
  map.pL = list(file, 'pL').map((row) => waves(readWhole(MapPauseData, row), row));
  map.aL = list(file, 'aL').map((row) => readWhole(MapAreaEnemyData, row));
  map.wE = int(String(wE));
  if (boss) map.boss = readWhole(MapBossData, boss);
  if (bP) map.bP = waves(new MapPauseData(), bP);
  map.iL = list(file, 'iL', true).map((row) => readWhole(MapImageData, row));
  return map;
}
