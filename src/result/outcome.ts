/** What the end of a stage changes for good: gold, weapon, stamina, the next stage, and what the home screen will hear
 *  of it. It needs no screen. */

import { weapons } from '../battle/deputy/weapons';
import { wholeGold } from '../battle/hud/gold';
import { E_FriendBuff, Enum_ADShare, Enum_AdShareType, Enum_Gb } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { WeaponCount } from '../common/rings';
import { GConfig } from '../config/GConfig';
import { ADShareMgr } from '../platform/ADShareMgr';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';

export interface Outcome {
  /** A gold stage counts as won however it ended. */
  readonly won: boolean;
  readonly goldFail: boolean;
  /** It was the stored stage, not an older one again. */
  readonly isNewStage: boolean;
  /** The stored stage before it went on. */
  readonly stage: number;
  /** 1, or more with an ally that raises the reward. */
  readonly friendFactor: number;
  /** Gold for the knives that the hero has more than at its start. */
  readonly bonus: number;
}

/** Once a stage. */
export function settleStage(win: boolean, power: number): Outcome {
  const { levelData } = GValue.EntityWorld;
  GValue.ArmsSub_TryWill = 0;
  GValue.ArmsSub_TryFinish = 0;
  const friendFactor = 1 + GFunc.getFriendBuffFactor(E_FriendBuff.Reward);
  KVTools.log(`friend add${friendFactor}`);
  const stage = TData.getStage();
  const isNewStage = levelData.level === stage;
  const won = win || levelData.gold === 1;
  if (!won) {
    GValue.Level_FailCount++;
    offerTrial();
    return { won, goldFail: false, isNewStage, stage, friendFactor, bonus: 0 };
  }
  const bonus = knifeBonus(friendFactor);
  GValue.GameFinalStage = stage === GConfig.MaxLevel;
  const weapon = GFunc.getOverUnlockFun(levelData);
  if (weapon > 0) TData.addListSub(weapon);
  if (isNewStage) passStage(stage, power);
  GValue.Level_FailCount = 0;
  return { won, goldFail: !win, isNewStage, stage, friendFactor, bonus };
}

function knifeBonus(friendFactor: number): number {
  const { player, landKnifes, levelData } = GValue.EntityWorld;
  const spare = player.getKnivesCount() - WeaponCount + landKnifes.length;
  const rings = TData.hasSideKnife() ? 3 : TData.hasEdgeKnife() ? 2 : 1;
  return spare > 0 ? wholeGold(friendFactor * spare * levelData.knifeGold * rings) : 0;
}

function passStage(stage: number, power: number): void {
  if (TData.getMaxPassStage() < stage && power > 0) TData.setPower(TData.getPower() + power);
  TData.setMaxPassStage(stage);
  if (stage < GConfig.MaxLevel && TData.setStage(stage + 1, true)) GValue.ChangeStage = true;
  const next = TData.getStage();
  const marks = KVTools.stringToNumber(GConfig.getGbData(Enum_Gb.PassStage), '*');
  if (marks.includes(next - 1) || (next > 1 && next % 10 === 1)) GValue.popupPassStage = true;
}

/** After some losses in a row the home screen lets the player try a stronger second weapon. */
function offerTrial(): void {
  const stage = TData.getStage();
  const row = GConfig.getLevelData(stage);
  if (ADShareMgr.getActualAdShare(Enum_ADShare.AS_TrySub) !== Enum_AdShareType.Ad || !row || row.boss !== 0) return;
  // Without one of the three parameters there is no trial: the comparison fails.
  if (
    stage >= GConfig.getWhole(Enum_Gb.SubTryStage) &&
    GValue.Level_FailCount >= GConfig.getWhole(Enum_Gb.SubTryDie) &&
    TData.getTodayArmsSubTryCount() < GConfig.getWhole(Enum_Gb.SubTryMaxCount)
  )
    GFunc.randomTrySub(row.subTryLv, Object.keys(weapons).map(Number));
}

/** Pays and saves at once: a page that is closed now loses nothing. */
export function pay(gold: number): void {
  TData.setGold(TData.getGold() + gold, true);
}

/** The battle's gold as it is paid. */
export const battleGold = ({ friendFactor }: Outcome, gold: number) => wholeGold(friendFactor * gold);

/** What the home screen learns of the gold. */
export function handOver(paid: number, times: 1 | 3 | 10): void {
  GValue.GameOverGold = paid;
  if (times > 1) GValue.GameOverTimes = true;
  if (times === 10) GValue.GameOverTenTimes = true;
}
