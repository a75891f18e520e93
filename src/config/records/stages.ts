/** Rows of the stage tables: levels, monsters, what they can do, and the waves in which they come. */
import { flag, int, number, numbers, point, stringToNumber, stringToPoint, text } from '../../common/cells';
import { GValue } from '../../common/GValue';
import { error } from '../../common/log';
import type { Rect, Vec2 } from '../../engine';
import type { ConfigKnifeBossData } from './bosses';
import { type Row, record } from './table';

/** One stage; waves and walls are in its map. */
export class ConfigLevelData extends record({
  level: ['id', int, 0],
  /** Look of walls and ground. */
  bgId: ['bId', int, 1],
  /** Knives that enemies drop at most. */
  dropKCount: ['drn', int, 0],
  /** A `StageType`. */
  type: ['tp', int, 0],
  /** Map units a second on upright and on level stretches of the way. */
  mapSpeedV: ['spv', int, 0],
  mapSpeedH: ['sph', int, 0],
  /** Six "*" amounts of blood at which the enemies' tint changes. */
  enemyColor: ['col', text, ''],
  reviveCount: ['reb', int, 0],
  /** Gold for each knife above the basic ring at the end of a won stage. */
  knifeGold: ['kgd', int, 0],
  /** 1: a boss's face stands in place of its number in the result's row of stages, and no help or trial is offered. */
  boss: ['boss', int, 0],
  /** Boss kinds to load before the stage. An empty cell leaves the list empty. */
  bossList: ['btp', numbers('*'), [] as number[]],
  /** Offline gold a minute, and the most that is kept. */
  offlineGoldPre: ['mpr', int, 0],
  offlineGoldMax: ['prm', int, 0],
  /** Second weapon that belongs to the stage. */
  fun: ['sud', int, 0],
  giftGold: ['gbd', int, 0],
  /** Level of the second weapon lent for a trial. */
  subTryLv: ['mas', int, 0],
  /** "failures in a row*…#factors on the enemies' blood*…" */
  failParam: ['dit', text, ''],
  /** Other than 0: friend help is offered without a failure. */
  friend: ['par', int, 0],
  gold: ['gold', int, 0],
  /** The result screen makes much of the gold. */
  moreGold: ['gim', flag, false],
  /** On the stage map: number of the boss picture, place of the stage, and offset of the picture from it. */
  bossIcon: ['bossI', int, 5],
  /** Other than 0: a passed stage can be played again. */
  challengeAgain: ['ca', int, 1],
  mainMapPos: ['mmp', point('*'), { x: 0, y: 0 }],
  bossDiffPos: ['bossDp', point('*'), { x: 0, y: 0 }],
}) {
  /** The atlas of its place: ground, walls and blocks. */
  get wallAtlas(): string {
    return `images/game/package_wall${this.bgId}`;
  }
}

/** One monster. Points are ranges (from, to) from which each enemy draws its own whole number. */
export class ConfigEnemyData extends record({
  id: ['id', int, 0],
  /** Percent. */
  size: ['sz', point('*'), { x: 0, y: 0 }],
  speed: ['spd', point('*'), { x: 0, y: 0 }],
  /** Factors on the speed while slowed down, and inside the hero's ring. */
  hurtSpeed: ['asp', number, 0],
  playerInSpeed: ['isp', number, 0],
  blood: ['bld', point('*'), { x: 0, y: 0 }],
  /** "#" groups of three numbers; the enemy's drops read them. */
  dropKParam: ['dro', text, ''],
  dropGold: ['mon', int, 0],
  /** Rows of the skill table. */
  attr: ['fun', numbers('*'), [] as number[]],
  /** An `EnemyMoveType`. */
  moveType: ['mov', int, 0],
  /** The skin. */
  imageId: ['img', int, 0],
  radiusReduce: ['rat', number, 0],
  /** Tenths of a second between two turns towards the hero. */
  adjustDuration: ['tre', point('*'), { x: 0, y: 0 }],
}) {}

/** One thing that an enemy can do. */
export class ConfigAttrData extends record({
  id: ['id', int, 0],
  /** An `EnemyAttr`; it decides what `param` means. */
  attr: ['fun', int, 0],
  param: ['ver', text, ''],
}) {}

/** Waves that come from one side while the map stands. */
export class ConfigPauseData extends record({
  id: ['id', int, 0],
  /** Per wave: points (monster, count). */
  enemyArr: ['mo', (cell): Vec2[][] => cell.split('#').map((wave) => wave.split('*').map(point(','))), []],
  /** Seconds before each wave, counted from the one before. */
  duration: ['in', numbers('*'), [] as number[]],
  /** Ranges of the offsets from the side's middle: first x, then y. */
  size: ['are', (cell): Vec2[] => cell.split('#').map(point('*')), []],
}) {}

/** Groups that keep coming while the map scrolls. */
export class ConfigEnemyConData extends record({
  id: ['id', int, 0],
  /** Seconds between two groups. */
  duration: ['itv', number, 0],
  /** "#" groups of "*" entries "monster,count". */
  enemy: ['com', text, ''],
}) {}

/** Enemies that come when an area of the map is reached. */
export class ConfigEnemyOutData extends record({
  id: ['id', int, 0],
  type: ['typ', int, 0],
  /** "#" entries "monster*count". */
  param: ['com', text, ''],
  refreshDuration: ['tim', number, 0],
  refreshCount: ['rep', int, 0],
}) {}

/** A cage with a friend in it, between two rows of a rescue wave. */
export class ConfigCageData {
  /** Row of enemies beside which it stands, from 1. */
  wave = 0;
  blood = 0;
  color = 0;
  /** Offset from that row; x is written as a fraction of the view's width. */
  y = 0;
  x = 0;
  gold = 0;

  loadData(entry: string): void {
    const cells = stringToNumber(entry, '*');
    const [wave = 0, blood = 0, color = 0, y = 0, x = 0, gold = 0] = cells;
    Object.assign(this, { wave, blood, color, y, x: x * GValue.Size_View.width, gold });
    if (cells.length < 6) error('cage data error', entry);
  }
}

/** Rows of enemies with cages between them, in front of the hero. */
export class ConfigWaveData extends record({
  id: ['id', int, 0],
  /** Height of the first row, and way to the next one. */
  startY: ['st', number, 0],
  waveY: ['val', number, 0],
  enemyCount: ['cou', int, 0],
  /** The first monster stands in the places that `place` lists, the second in all others. */
  enemyId: ['mid', numbers('*'), [] as number[]],
  /** Per row: places from 1. */
  place: ['que', (cell): number[][] => cell.split('#').map(numbers('*')), []],
  cage: [
    'cage',
    (cell): ConfigCageData[] =>
      cell.split('#').map((entry) => {
        const cage = new ConfigCageData();
        cage.loadData(entry);
        return cage;
      }),
    [],
  ],
}) {}

/** A sleeping enemy of a map area: where it lies, and where it goes when it wakes, both from the area's point. */
export class ConfigMapEnemyData {
  id = 0;
  rotate = 0;
  pos: Vec2 = { x: 0, y: 0 };
  awakePos: Vec2 = { x: 0, y: 0 };
}

/** The sleeping enemies of one map area. */
export class ConfigMapEnemyAreaData extends record({ id: ['id', int, 0] }) {
  enemys: ConfigMapEnemyData[] = [];

  override loadData(row: Row): void {
    super.loadData(row);
    const cell = (key: string) => String(row[key] ?? '');
    const turns = stringToNumber(cell('ang'), '*');
    const places = cell('pos').split('#');
    const ends = cell('wpo').split('#');
    stringToNumber(cell('mon'), '*').forEach((id, i) => {
      const enemy = new ConfigMapEnemyData();
      enemy.id = id;
      const [rotate, place, end] = [turns[i], places[i], ends[i]];
      if (rotate === undefined || place === undefined || end === undefined) error('地图区域怪表错误:', id);
      else Object.assign(enemy, { rotate, pos: stringToPoint(place, '*'), awakePos: stringToPoint(end, '*') });
      this.enemys.push(enemy);
    });
  }
}

/** One enemy about to enter, with what it drew from the ranges of its row. */
export class EnemyData {
  id = 0;
  blood = 0;
  moveSpeed = 0;
  scale = 0;
  /** Seconds between two turns towards the hero. */
  adjustDuration = 0;
  cData: ConfigEnemyData | null = null;
  /** Only for the enemy that carries the knife boss's ring. */
  kData: ConfigKnifeBossData | null = null;
}

/** A continuous wave under way. */
export class ContinueEnemyData {
  id = 0;
  /** Groups still to come. */
  enemy: string[] = [];
  /** Seconds between two groups, and since the last one. */
  duration = 0;
  time = 0;
  rect: Rect = { x: 0, y: 0, width: 0, height: 0 };
}
