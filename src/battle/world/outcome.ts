/** What the end of a stage changes for good: gold, weapon, stamina, the next stage, and what the home screen will hear
 *  of it. It needs no screen, and is stored before one shows it. */
import type { Gold, Stamina } from '../../common/amounts';
import { E_FriendBuff, Enum_ADShare, Enum_AdShareType, Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { WeaponCount } from '../../common/rings';
import { GConfig } from '../../config/GConfig';
import { ADShareMgr } from '../../platform/ADShareMgr';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { weapons } from '../deputy/weapons';
import { wholeGold } from '../hud/gold';
import { fallingKnives } from '../knife/CEntityKnife';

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
  /** Gold for the knives beyond those of the start: on the main ring, on the ground and in the air. */
  readonly bonus: Gold;
  /** Gold of the stage that the record holds by now. */
  paid: Gold;
}

/** Once a stage; asked again, it gives the same. All goes into one save: a page that is closed at any moment finds the
 *  stage still to be won, or passed with its gold and its weapon. */
export function settleStage(win: boolean, power: Stamina): Outcome {
  const world = GValue.EntityWorld;
  if (world.outcome) return world.outcome;
  const outcome = judge(win);
  world.outcome = outcome;
  GValue.ArmsSub_TryWill = 0;
  // one that was earned while the stage ran is for the next
  if (GValue.ArmsSub_TryFinish === world.trial) GValue.ArmsSub_TryFinish = 0;
  if (outcome.won) {
    GValue.GameFinalStage = world.levelData.level === GConfig.MaxLevel;
    const weapon = GFunc.getOverUnlockFun(world.levelData);
    if (weapon > 0) TData.addListSub(weapon);
    if (outcome.isNewStage) passStage(outcome.stage, power);
    GValue.Level_FailCount = 0;
  } else {
    GValue.Level_FailCount++;
    if (GValue.ArmsSub_TryFinish === 0) offerTrial();
  }
  payUp(outcome, totalOf(outcome));
  return outcome;
}

function judge(win: boolean): Outcome {
  const { levelData } = GValue.EntityWorld;
  const friendFactor = 1 + GFunc.getFriendBuffFactor(E_FriendBuff.Reward);
  KVTools.log(`friend add${friendFactor}`);
  const stage = TData.getStage();
  const won = win || levelData.gold === 1;
  return {
    won,
    goldFail: won && !win,
    isNewStage: levelData.level === stage,
    stage,
    friendFactor,
    bonus: won ? knifeBonus(friendFactor) : 0,
    paid: 0,
  };
}

function knifeBonus(friendFactor: number): number {
  const { player, landKnifes, levelData } = GValue.EntityWorld;
  const spare = player.getKnivesCount() - WeaponCount + landKnifes.length + fallingKnives().length;
  const rings = TData.hasSideKnife() ? 3 : TData.hasEdgeKnife() ? 2 : 1;
  return spare > 0 ? wholeGold(friendFactor * spare * levelData.knifeGold * rings) : 0;
}

function passStage(stage: number, power: number): void {
  if (TData.getMaxPassStage() < stage && power > 0) TData.setPower(TData.getPower() + power);
  TData.setMaxPassStage(stage);
  if (stage < GConfig.MaxLevel && TData.setStage(stage + 1)) GValue.ChangeStage = true;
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

/** The battle's gold as it is paid, coins in the air included. */
export const battleGold = ({ friendFactor }: Outcome): Gold =>
  wholeGold(friendFactor * GValue.EntityWorld.gameUI.earnedGold);

const totalOf = (outcome: Outcome): Gold => outcome.bonus + battleGold(outcome);

/** A dying boss pays when its stage is settled already: every tick stores what has come since. */
export function payLater(outcome: Outcome): void {
  const total = totalOf(outcome);
  if (total > outcome.paid) payUp(outcome, total);
}

/** Brings what the record holds of the stage's gold up to that total, and saves. */
export function payUp(outcome: Outcome, total: Gold): void {
  TData.setGold(TData.getGold() + total - outcome.paid, true);
  outcome.paid = total;
}

/** What the home screen learns of the gold. */
export function handOver(paid: number, times: 1 | 3 | 10): void {
  GValue.GameOverGold = paid;
  if (times > 1) GValue.GameOverTimes = true;
  if (times === 10) GValue.GameOverTenTimes = true;
}
