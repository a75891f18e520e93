/** Rows of the stage tables: stages, enemies, their skills, and the waves in which they come. */
import { flag, int, number, numbers, point, stringToNumber, stringToPoint, text } from '../../common/cells';
import { GValue } from '../../common/GValue';
import { error as logError } from '../../common/log';
import type { Rect, Vec2 } from '../../engine';
import type { ConfigKnifeBossData } from './bosses';
import { type Row, recordClass } from './table';

/** One stage. Its walls, and where its waves come, are in its map. */
export class ConfigLevelData extends recordClass({
  level: ['id', int, 0],
  /** Number of the atlas for walls and ground. */
  bgId: ['bId', int, 1],
  /** Number of knives that killed enemies drop in the stage, at most. */
  dropKCount: ['drn', int, 0],
  /** Kind of the stage, a `StageType`. */
  type: ['tp', int, 0],
  /** Highest speed of the view on vertical and on horizontal parts of its path, in map units a second. */
  mapSpeedV: ['spv', int, 0],
  mapSpeedH: ['sph', int, 0],
  /** Limits of blood for the six `tintColors` of enemies, separated by "*". */
  enemyColor: ['col', text, ''],
  reviveCount: ['reb', int, 0],
  /** Gold at the end of a won stage for each knife beyond the first six, before bonuses. */
  knifeGold: ['kgd', int, 0],
  /** If 1, no ally or trial is offered, and the result screen's strip of stages shows a boss's face, not the number. */
  boss: ['boss', int, 0],
  /** Kinds of bosses whose images and skeletons are loaded before the stage. */
  bossList: ['btp', numbers('*'), [] as number[]],
  /** Offline gold: the amount for each minute, and the most that piles up. */
  offlineGoldPre: ['mpr', int, 0],
  offlineGoldMax: ['prm', int, 0],
  /** Not used: `ConfigUnlockArmsSub` says which second weapon the stage unlocks. */
  fun: ['sud', int, 0],
  giftGold: ['gbd', int, 0],
  /** Upgrade level that a second weapon has during its trial. */
  subTryLv: ['mas', int, 0],
  /** Factors for enemies' blood after repeated losses: in "2*3#0.8*0.7", 0.8 belongs to 2 losses, 0.7 to 3 or more. */
  failParam: ['dit', text, ''],
  /** If not 0, the player may be offered an ally even without having lost before. */
  friend: ['par', int, 0],
  gold: ['gold', int, 0],
  /** Whether the result screen of a won stage shows the gold with a richer icon and a light. */
  moreGold: ['gim', flag, false],
  /** Number of the boss's image on the stage map; `bossDiffPos` is its offset from the stage's position. */
  bossIcon: ['bossI', int, 5],
  /** If not 0, the stage can be played again after it was won. The last stage always can. */
  challengeAgain: ['ca', int, 1],
  mainMapPos: ['mmp', point('*'), { x: 0, y: 0 }],
  bossDiffPos: ['bossDp', point('*'), { x: 0, y: 0 }],
}) {
  get wallAtlas(): string {
    return `images/game/package_wall${this.bgId}`;
  }
}

/** One kind of enemy. Columns that are points are ranges: each enemy gets a random number from `x` to `y`. */
export class ConfigEnemyData extends recordClass({
  id: ['id', int, 0],
  /** Size in percent. */
  size: ['sz', point('*'), { x: 0, y: 0 }],
  speed: ['spd', point('*'), { x: 0, y: 0 }],
  /** Speed factors if `moveType` is 1 or 2: while a hit slows the enemy down, and inside the hero's ring of knives. */
  hurtSpeed: ['asp', number, 0],
  playerInSpeed: ['isp', number, 0],
  blood: ['bld', point('*'), { x: 0, y: 0 }],
  /** Knives and props that the enemy may drop: "kind*id*percent#…". */
  dropKParam: ['dro', text, ''],
  dropGold: ['mon', int, 0],
  /** Ids of the enemy's skills in the skill table. */
  attr: ['fun', numbers('*'), [] as number[]],
  /** How the enemy moves, an `EnemyMoveType`; 0: only its skills move it. */
  moveType: ['mov', int, 0],
  /** Number of the skin, a key of `skins`. */
  imageId: ['img', int, 0],
  radiusReduce: ['rat', number, 0],
  /** Tenths of a second between regular turns of an enemy that follows the hero; less than 2 counts as 2. */
  adjustDuration: ['tre', point('*'), { x: 0, y: 0 }],
}) {}

/** A skill that enemies can have, like healing others or thorns. */
export class ConfigAttrData extends recordClass({
  id: ['id', int, 0],
  /** Kind of the skill, an `EnemyAttr`; what `param` means depends on it. */
  attr: ['fun', int, 0],
  param: ['ver', text, ''],
}) {}

/** A part of a wave: groups of enemies that come one after the other. */
export class ConfigPauseData extends recordClass({
  id: ['id', int, 0],
  /** For each group a list of points: `x` is the id of a monster, `y` the number of enemies. */
  enemyArr: ['mo', (cell): Vec2[][] => cell.split('#').map((wave) => wave.split('*').map(point(','))), []],
  /** Seconds before each group, counted from the group before it, or from the start. */
  duration: ['in', numbers('*'), [] as number[]],
  /** Positions of enemies without a path: ranges of x and y from a point outside the view; outwards is positive. */
  size: ['are', (cell): Vec2[] => cell.split('#').map(point('*')), []],
}) {}

/** A stream: groups of enemies that come one after the other, also while the view moves. */
export class ConfigEnemyConData extends recordClass({
  id: ['id', int, 0],
  /** Seconds before each group. */
  duration: ['itv', number, 0],
  /** The groups: "monster,count*monster,count#…". */
  enemy: ['com', text, ''],
}) {}

/** Enemies that fill an area of the map when its trigger (a `MapEnemyOutData`) comes into view. */
export class ConfigEnemyOutData extends recordClass({
  id: ['id', int, 0],
  type: ['typ', int, 0],
  /** The enemies: "monster*count#…". */
  param: ['com', text, ''],
  refreshDuration: ['tim', number, 0],
  refreshCount: ['rep', int, 0],
}) {}

/** A cage with a captive. It stands near one of the rows of enemies that make up a rescue wave. */
export class ConfigCageData {
  /** Number of the row of enemies near which the cage stands, from 1. */
  wave = 0;
  blood = 0;
  color = 0;
  /** `x`, `y`: offset from the left end of the row of enemies. In the table, `x` is a share of the view's width. */
  y = 0;
  x = 0;
  gold = 0;

  loadData(entry: string): void {
    const cells = stringToNumber(entry, '*');
    const [wave = 0, blood = 0, color = 0, y = 0, x = 0, gold = 0] = cells;
    Object.assign(this, { wave, blood, color, y, x: x * GValue.Size_View.width, gold });
    if (cells.length < 6) logError('cage data error', entry);
  }
}

/** A rescue wave: rows of enemies that are on the map from the start, with cages near them. */
export class ConfigWaveData extends recordClass({
  id: ['id', int, 0],
  /** Height of the first row on the map, and distance from each row to the next. */
  startY: ['st', number, 0],
  waveY: ['val', number, 0],
  enemyCount: ['cou', int, 0],
  /** Ids of two monsters: the first fills the columns that `place` lists, the second all others. */
  enemyId: ['mid', numbers('*'), [] as number[]],
  /** For each row of enemies, the columns that the first monster fills, counted from 1. */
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

/** A sleeping enemy: its position, and a point that can wake it by coming into view; both as offsets from its group. */
export class ConfigMapEnemyData {
  id = 0;
  rotate = 0;
  pos: Vec2 = { x: 0, y: 0 };
  awakePos: Vec2 = { x: 0, y: 0 };
}

export class ConfigMapEnemyAreaData extends recordClass({ id: ['id', int, 0] }) {
  enemys: ConfigMapEnemyData[] = [];

  override loadData(row: Row): void {
    super.loadData(row);
    const cell = (key: string) => String(row[key] ?? '');
    const ids = stringToNumber(cell('mon'), '*');
    const rotations = stringToNumber(cell('ang'), '*');
    const positions = cell('pos').split('#');
    const wakePoints = cell('wpo').split('#');

    ids.forEach((id, i) => {
      const enemy = new ConfigMapEnemyData();
      enemy.id = id;
      const rotate = rotations[i];
      const pos = positions[i];
      const awakePos = wakePoints[i];
      const isComplete = rotate !== undefined && pos !== undefined && awakePos !== undefined;
      if (isComplete)
        Object.assign(enemy, { rotate, pos: stringToPoint(pos, '*'), awakePos: stringToPoint(awakePos, '*') });
      else logError('地图区域怪表错误:', id);

      // an enemy that lacks a rotation, position or wake point sleeps at the position of its group
      this.enemys.push(enemy);
    });
  }
}

/** The values of one enemy, picked at random from the ranges of its row. `blood` is then multiplied by some factors. */
export class EnemyData {
  id = 0;
  blood = 0;
  moveSpeed = 0;
  scale = 0;
  /** Seconds between regular turns of an enemy that follows the hero; less than 0.2 counts as 0.2. */
  adjustDuration = 0;
  cData: ConfigEnemyData | null = null;
  kData: ConfigKnifeBossData | null = null;
}

/** A stream (`ConfigEnemyConData`) that still sends groups. */
export class ContinueEnemyData {
  id = 0;
  /** Groups still to come. */
  enemy: string[] = [];
  /** Seconds before each group, and seconds since the last group or the start. */
  duration = 0;
  time = 0;
  rect: Rect = { x: 0, y: 0, width: 0, height: 0 };
}
