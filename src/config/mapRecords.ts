/** The records of a stage map: path of the view, walls, blocks, images, and points that bring enemies and bosses. */
import { int, number } from '../common/cells';
import type { Vec2 } from '../engine';
import { type Row, recordClass } from './records/table';

/** One of the images that make up a round rock (a wall with `dr` 5). */
export class MapCircleWallData extends recordClass({
  x: ['x', number, 0],
  y: ['y', number, 0],
  sx: ['sx', number, 1],
  sy: ['sy', number, 1],
  wt: ['wt', number, 0],
  ht: ['ht', number, 0],
}) {}

/** A wall: anchor, position, scale, rotation, size (`wt` of a round rock is its radius), `dr` (0 to 3: side of a
 *  straight wall, 4 to 6: other shapes), and `ty`, the kind of a straight wall. */
export class MapWallData extends recordClass({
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

export class MapBlockData extends recordClass({
  id: ['id', int, 0],
  x: ['x', number, 0],
  y: ['y', number, 0],
  sx: ['sx', number, 1],
  sy: ['sy', number, 1],
  rt: ['rt', number, 0],
}) {}

/** An image without a collider. */
export class MapImageData extends MapBlockData {}

/** When `x`, `y` is in view, stream or area `oId` sends enemies. Each trigger waits for those before it in its list. */
export class MapEnemyOutData extends recordClass({
  id: ['id', int, 0],
  oId: ['oId', int, 0],
  x: ['x', number, 0],
  y: ['y', number, 0],
  ax: ['ax', number, 0.5],
  ay: ['ay', number, 0.5],
  wt: ['wt', number, 0],
  ht: ['ht', number, 0],
}) {}

/** A wave: `ConfigPauseData` rows `oId`, from the sides `dir`. Except in a boss fight, the view stops near `x`, `y`. */
export class MapPauseData extends recordClass({ id: ['id', int, 0], x: ['x', number, 0], y: ['y', number, 0] }) {
  dir: number[] = [];
  oId: number[] = [];
}

/** A group of sleeping enemies, described by row `oId`. */
export class MapAreaEnemyData extends recordClass({
  id: ['id', int, 0],
  x: ['x', number, 0],
  y: ['y', number, 0],
  oId: ['oId', int, 0],
}) {}

export class MapBossData extends recordClass({ oId: ['oId', number, 0], x: ['x', number, 0], y: ['y', number, 0] }) {}

export class MapData {
  bgW = 0;
  bgH = 0;
  /** Points of the path along which the view moves. */
  vL: Vec2[] = [];
  wL: MapWallData[] = [];
  bL: MapBlockData[] = [];
  iL: MapImageData[] = [];
  eL: MapEnemyOutData[] = [];
  /** Triggers of streams: groups of enemies that come one after the other, also while the view moves. */
  cL: MapEnemyOutData[] = [];
  pL: MapPauseData[] = [];
  aL: MapAreaEnemyData[] = [];
  /** Id of a rescue wave: enemies and cages that are on the map from the start. All maps have 0, which means none. */
  wE = 0;
  boss: MapBossData | null = null;
  /** A wave of enemies during the boss fight. */
  bP: MapPauseData | null = null;
}

/** Of these fields, `readCompleteRecord` requires those that the record's class has as numbers. */
const requiredNumbers = ['id', 'oId', 'x', 'y', 'wt', 'ht'];

class Point extends recordClass({ x: ['x', number, 0], y: ['y', number, 0] }) {}

function readWithDefaults<T extends { loadData(row: Row): void }>(type: new () => T, row: object): T {
  const made = new type();
  made.loadData(row as Row);
  return made;
}

/** Throws an error if a required number is missing: a stage whose stop has no position might never end. */
function readCompleteRecord<T extends { loadData(row: Row): void }>(type: new () => T, row: object): T {
  const made = readWithDefaults(type, row);
  const isNumberField = (key: string) => typeof (made as Row)[key] === 'number';
  const isMissing = (key: string) => Number.isNaN(number(String((row as Row)[key])));
  const missing = requiredNumbers.find((key) => isNumberField(key) && isMissing(key));
  if (missing) throw new Error(`"${missing}" is no number in ${JSON.stringify(row)}`);
  return made;
}

function requiredListIn(parent: object, key: string): object[] {
  const value = (parent as Row)[key];
  if (!Array.isArray(value)) throw new Error(`"${key}" is no list`);
  return value;
}
const optionalListIn = (parent: object, key: string) =>
  (parent as Row)[key] === undefined ? [] : requiredListIn(parent, key);

const intOf = (value: unknown) => int(String(value));

function fillWave(wave: MapPauseData, row: object): MapPauseData {
  const ids = requiredListIn(row, 'oId');
  wave.dir = requiredListIn(row, 'dir').map((side) => intOf(side));
  wave.oId = wave.dir.map((_side, i) => intOf(ids[i]));
  return wave;
}
const readStop = (row: object) => fillWave(readCompleteRecord(MapPauseData, row), row);

function readWall(row: object): MapWallData {
  const wall = readWithDefaults(MapWallData, row);
  wall.cL = optionalListIn(row, 'cL').map((image) => readWithDefaults(MapCircleWallData, image));
  return wall;
}

function readPoint(row: object): Vec2 {
  const { x, y } = readCompleteRecord(Point, row);
  return { x, y };
}

/** Reads a map file, whose keys are named as in `MapData`. An error about a missing list or number names its key, but
 *  a missing `bgW` or `bgH` causes no error: it becomes NaN. */
export function readMap(file: unknown): MapData {
  if (typeof file !== 'object' || file === null) throw new Error('the file contains no map');
  const { bgW: width, bgH: height, wE: rescueWaveId = 0, boss, bP: waveOfBossFight } = file as Row;

  const map = new MapData();
  map.bgW = intOf(width);
  map.bgH = intOf(height);

  const path = requiredListIn(file, 'vL');
  map.vL = path.map(readPoint);
  const walls = requiredListIn(file, 'wL');
  map.wL = walls.map(readWall);
  const blocks = optionalListIn(file, 'bL');
  map.bL = blocks.map((row) => readWithDefaults(MapBlockData, row));

  const areaTriggers = requiredListIn(file, 'eL');
  map.eL = areaTriggers.map((row) => readCompleteRecord(MapEnemyOutData, row));
  const streamTriggers = requiredListIn(file, 'cL');
  map.cL = streamTriggers.map((row) => readCompleteRecord(MapEnemyOutData, row));
  const stops = requiredListIn(file, 'pL');
  map.pL = stops.map(readStop);
  const sleepingGroups = requiredListIn(file, 'aL');
  map.aL = sleepingGroups.map((row) => readCompleteRecord(MapAreaEnemyData, row));

  map.wE = intOf(rescueWaveId);
  if (boss) map.boss = readCompleteRecord(MapBossData, boss);
  if (waveOfBossFight) map.bP = fillWave(new MapPauseData(), waveOfBossFight);
  const images = optionalListIn(file, 'iL');
  map.iL = images.map((row) => readCompleteRecord(MapImageData, row));
  return map;
}
