/** The table with one row for each stage: speeds, rewards, images, position on the stage map. Functions calculate
 *  the cells; `given/levels.json` and the stage itself may set some.
 *
 *  The rows in `given/levels.json` must stay as they are. In other rows up to stage 204, only these cells may change:
 *  speed of the view (spv, sph), limit of dropped knives (drn: 6, 7, 9 or 11), and upper limits of blood for the tints
 *  (col, except in stages 10 and 11). */
import { StageType } from '../src/common/Types';
import { isGold, planFor } from './balance';
import given from './given/bosses.json';
import levelRows from './given/levels.json';
import { pointsAround } from './points';
import { type Cells, keepDigits, row } from './rows';
import { MessageError } from './slip';
import { stages } from './stages';
import { interpolateExponentially } from './upgrades';

/** Boss stage -> id of its row in the boss table. */
export const bossLevels: { readonly [level: number]: number } = Object.fromEntries(
  Object.entries(stages).flatMap(([level, { map }]) => (map.boss ? [[level, map.boss.oId]] : [])),
);

const valueAtLevel = (level: number, steps: readonly (readonly [from: number, value: number])[]) =>
  steps.findLast(([from]) => from <= level)![1];

const nearestEvenNumber = (value: number) => 2 * Math.round(value / 2);

/** Gold for each knife beyond six at the end of a won stage, before bonuses. Must stay as it is up to stage 204. */
function goldPerSpareKnife(level: number): number {
  if (level > 204) return Math.round(giftGold(level) / 500);
  if (level > 174) return 1100 + 32 * (level - 174);
  if (level === 174) return 1100;
  if (level > 144) return 510 + 18 * (level - 144);
  if (level > 104) return 150 + 9 * (level - 104);
  if (level > 100) return 120 + 10 * (level - 101);
  return valueAtLevel(level, [
    [1, 10],
    [6, 20],
    [11, 30],
    [16, 40],
    [26, 50],
    [46, 60],
    [66, 80],
    [85, 100],
  ]);
}

/** [stage, gold of a gift], from stage 204 on. Between two entries the gold grows by the same percentage each stage. */
const giftPoints = [
  [204, 1_030_000],
  [300, 4_000_000],
  [340, 12_400_000],
  [390, 130_000_000],
  [449, 380_000_000],
] as const;

/** Gold of the gift in `PanelGold`. Must stay as it is up to stage 204. */
function giftGold(level: number): number {
  if (level > 204) return nearestEvenNumber(interpolateExponentially(giftPoints, level, 'data/levels.ts'));
  if (level >= 200) return 500 * goldPerSpareKnife(level);
  if (level > 100) return 300 * goldPerSpareKnife(level);
  return valueAtLevel(level, [
    [1, 1200],
    [2, 1440],
    [6, 2160],
    [21, 2880],
    [31, 3600],
    [41, 4320],
    [51, 5040],
    [61, 6480],
    [71, 7920],
    [80, 9360],
    [90, 10_800],
    [100, 12_240],
  ]);
}

/** Offline gold: `mpr` a minute, at most `prm`. Must stay as it is up to stage 204. */
function offlineGold(level: number): { mpr: number; prm: number } {
  if (level > 204) {
    const prm = Math.round(0.68 * giftGold(level));
    return { mpr: Math.round(prm / 240), prm };
  }
  if (level > 100) {
    const mpr = level > 200 ? 2708 + 56 * (level - 200) : 332 + 24 * (level - 101);
    return { mpr, prm: { 101: 79_793, 200: 649_985 }[level] ?? 240 * mpr };
  }
  if (level === 8) return { mpr: 20, prm: 7200 };
  const mpr = valueAtLevel(level, [
    [1, 10],
    [6, 15],
    [21, 20],
    [31, 25],
    [41, 30],
    [51, 35],
    [61, 45],
    [71, 55],
    [80, 65],
    [90, 75],
    [100, 85],
  ]);
  return { mpr, prm: 480 * mpr };
}

const GOLD_ATLAS = 5;
const atlasNumber = (level: number) =>
  valueAtLevel(level, [
    [1, 1],
    [5, 2],
    [10, 3],
    [30, 4],
    [51, 1],
    [60, 2],
    [90, 1],
    [150, 6],
    [200, 2],
    [225, 3],
    [250, 4],
    [275, 1],
    [300, 6],
    [325, 2],
    [350, 3],
    [375, 4],
    [400, 1],
    [425, 6],
  ]);

/** Upper limits of blood for the six tints that show how much blood an enemy has. Stages 10 and 11 must keep theirs. */
function tintLimitsCell(level: number): string {
  if (level === 10) return '75*160*200*250*180*2550';
  if (level === 11) return '100*160*200*250*180*2550';

  const { attack } = planFor(level);
  // upper limits of blood, counted in hits; the last two tints are mostly for tough enemies
  const limits = [2.6, 3.9, 5.6, 8.8, 15, 45];
  return limits.map((limit) => keepDigits(Math.round(limit * attack), 3)).join('*');
}

/** [stage, x, y] on the stage map. Between these points the path swings up and down once every nine stages. */
const mapPoints = [
  [1, 61, 184],
  [3, 56, -28],
  [5, 164, -218],
  [100, 3763, 162],
  [200, 7322, 84],
  [204, 7520, -131],
  [449, 16_340, 104],
] as const;
function unshiftedMapPosition(level: number) {
  const turn = ((22.6 + 40 * (level - 1)) * Math.PI) / 180;
  return { x: 36.5 * level + 28 * Math.sin(2 * turn), y: 209 * Math.cos(turn) - 9 };
}
function mapPositionCell(level: number): string {
  const [[from, fromX, fromY], [to, toX, toY]] = pointsAround(mapPoints, level, 'data/levels.ts');
  const share = (level - from) / (to - from);
  const unshifted = unshiftedMapPosition(level);
  const [start, end] = [unshiftedMapPosition(from), unshiftedMapPosition(to)];

  // the path is shifted so that it passes through the two neighbouring `mapPoints`
  const x = unshifted.x + (fromX - start.x) * (1 - share) + (toX - end.x) * share;
  const y = unshifted.y + (fromY - start.y) * (1 - share) + (toY - end.y) * share;
  return `${Math.round(x)}*${Math.max(-218, Math.min(200, Math.round(y)))}`;
}

function bossKindsCell(level: number): string {
  const stage = given.boss.find(({ id }) => id === String(bossLevels[level]));
  if (!stage) return '0';
  return [...new Set(stage.tpe.split('*'))].join('*');
}

function viewSpeed(level: number): { spv: number; sph: number } {
  if (isGold(level)) return { spv: 180, sph: 150 };
  if (level in bossLevels) return { spv: 150, sph: 120 };
  const more = 20 * (level % 2);
  return { spv: 100 + more, sph: 80 + more };
}

function reviveCount(level: number): number {
  if (isGold(level)) return level < 100 ? 3 : 1;
  return level <= 10 && level !== 8 ? 2 : 1;
}

/** Upgrade level that a second weapon has during a trial. */
function trialLevel(level: number): number {
  if (level < 31) return 50;
  const ahead = valueAtLevel(level, [
    [1, 69],
    [110, 68],
    [119, 67],
  ]);
  return Math.min(300, level + ahead);
}

/** A row of the level table; `ConfigLevelData` explains most cells. `own`: cells that the stage itself sets. */
export function levelRow(level: number, own: Cells = {}) {
  const givenCells = levelRows.find((cells) => cells.id === String(level));
  const isBossStage = level in bossLevels;
  const isGoldStage = isGold(level);
  const isPlainStage = !isBossStage && !isGoldStage;
  const specialType = isGoldStage ? StageType.Gold : StageType.Boss;

  // only for the cell `sud`, which the game ignores: "unlockSub" in `given/merged.json` says when second weapons unlock
  const unlockedWeapon = { 2: 1, 10: 2, 30: 3, 60: 4, 90: 5, 150: 6, 180: 7 }[level] ?? 0;
  const offersAlly = level === 5 || (isGoldStage && level > 3);
  const hasRicherGoldIcon = (isBossStage && level >= 20) || (isGoldStage && level >= 15);
  const atlas = isGoldStage ? GOLD_ATLAS : atlasNumber(level);
  const bossImageOffset = { 10: '-5*25', 130: '-6*24', 200: '0*0' }[level] ?? '0*20';

  const cells = {
    id: level,
    ...viewSpeed(level),
    drn: level === 1 || level === 3 ? 6 : 9,
    reb: reviveCount(level),
    kgd: goldPerSpareKnife(level),
    tp: isPlainStage ? StageType.Normal : specialType,
    ...offlineGold(level),
    sud: unlockedWeapon,
    gbd: giftGold(level),
    mas: trialLevel(level),
    par: offersAlly ? 1 : 0,
    gold: isGoldStage ? 1 : 0,
    btp: bossKindsCell(level),
    gim: hasRicherGoldIcon ? 1 : 0,
    bossI: isBossStage ? level : '',
    ca: isPlainStage ? 10_000 : 0,
    mmp: mapPositionCell(level),
    bossDp: isBossStage ? bossImageOffset : '0*0',
    dit: '2*3#0.8*0.7',
    col: tintLimitsCell(level),
    bId: atlas,
    wId: atlas,
    ...givenCells,
  };
  const unknownName = Object.keys(own).find((name) => !(name in cells));
  if (unknownName)
    throw new MessageError(
      `Stage ${level}: "${unknownName}" is neither "hits" nor a cell of the level table. It has: ${Object.keys(cells).join(', ')}`,
    );
  return row({ ...cells, ...own });
}
