/** Decides the result of a stage and saves what it changes: gold, second weapon, stamina and the next stage. */
import type { Gold, Stamina } from '../../common/amounts';
import { E_FriendBuff, Enum_ADShare, Enum_AdShareType, Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { WeaponCount as knivesAtStart } from '../../common/rings';
import { GConfig } from '../../config/GConfig';
import { ADShareMgr } from '../../platform/ADShareMgr';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { weaponClasses } from '../deputy/weapons';
import { wholeGold } from '../hud/gold';
import { fallingKnivesForHero } from '../knife/CEntityKnife';

const NO_WEAPON = 0;

export interface Outcome {
  /** Whether the stage counts as won. A gold stage always does, also if the hero died. */
  readonly won: boolean;
  /** Whether the stage counts as won only because it is a gold stage. */
  readonly goldFail: boolean;
  /** False if an earlier stage was replayed. The last stage always counts as new, even if it was won before. */
  readonly isNewStage: boolean;
  /** The player's next stage before this result: usually the stage just played, but a later one after a replay. */
  readonly stage: number;
  /** Factor on the gold: more than 1 with an ally that raises the reward. */
  readonly friendFactor: number;
  /** Gold for the knives that the hero has gained or can still pick up. 0 after a loss. */
  readonly bonus: Gold;
  /** How much of the stage's gold has been saved. */
  paid: Gold;
}

/** Decides the result of the stage and saves it; later calls return the same result. All is saved at once: if the page
 *  is closed at any moment, the stage is either not won yet, or won with its second weapon and the gold so far. */
export function settleStage(win: boolean, staminaForWin: Stamina): Outcome {
  const world = GValue.EntityWorld;
  if (world.outcome) return world.outcome;

  const outcome = decideOutcome(win);
  world.outcome = outcome;

  endTrial(world.trial);
  if (outcome.won) {
    GValue.GameFinalStage = world.levelData.level === GConfig.MaxLevel;
    const unlockedWeapon = GFunc.getOverUnlockFun(world.levelData);
    if (unlockedWeapon > 0) TData.addListSub(unlockedWeapon);
    if (outcome.isNewStage) applyWin(outcome.stage, staminaForWin);
    GValue.Level_FailCount = 0;
  } else {
    GValue.Level_FailCount++;
    const hasTrialForNextStage = GValue.ArmsSub_TryFinish !== NO_WEAPON;
    if (!hasTrialForNextStage) offerTrialIfDue();
  }

  payUpTo(outcome, totalGold(outcome)); // also saves the weapon, stamina and next stage of a win
  return outcome;
}

/** Ends the stage's trial and any offer of one. A trial that the player got during the stage is for the next one. */
function endTrial(trialOfStage: number | null): void {
  GValue.ArmsSub_TryWill = NO_WEAPON;
  const currentTrial = GValue.ArmsSub_TryFinish;
  if (currentTrial === trialOfStage) GValue.ArmsSub_TryFinish = NO_WEAPON;
}

function decideOutcome(win: boolean): Outcome {
  const { levelData } = GValue.EntityWorld;
  const friendFactor = 1 + GFunc.getFriendBuffFactor(E_FriendBuff.Reward);
  KVTools.log(`friend add${friendFactor}`);

  const stage = TData.getStage();
  const isGoldStage = levelData.gold === 1;
  const won = win || isGoldStage;
  return {
    won,
    goldFail: won && !win,
    isNewStage: levelData.level === stage,
    stage,
    friendFactor,
    bonus: won ? knifeBonus(friendFactor) : 0,
    paid: 0, // `payUpTo` pays the gold, and sets this
  };
}

function knifeBonus(friendFactor: number): number {
  const { player, landKnifes, levelData } = GValue.EntityWorld;
  const gained = player.getKnivesCount() - knivesAtStart + landKnifes.length + fallingKnivesForHero().length;
  if (gained <= 0) return 0;

  let rings = 1;
  if (TData.hasEdgeKnife()) rings = 2;
  if (TData.hasSideKnife()) rings = 3;
  return wholeGold(friendFactor * gained * levelData.knifeGold * rings);
}

function applyWin(stage: number, stamina: Stamina): void {
  const isFirstWin = TData.getMaxPassStage() < stage;
  if (isFirstWin && stamina > 0) TData.setPower(TData.getPower() + stamina);
  TData.setMaxPassStage(stage);
  const hasReachedNextStage = stage < GConfig.MaxLevel && TData.setStage(stage + 1);
  if (hasReachedNextStage) GValue.ChangeStage = true;

  const nextStage = TData.getStage();
  const stagesWithPopup = KVTools.stringToNumber(GConfig.getGbData(Enum_Gb.PassStage), '*');
  const areTenStagesWon = nextStage > 1 && nextStage % 10 === 1;
  if (stagesWithPopup.includes(nextStage - 1) || areTenStagesWon) GValue.popupPassStage = true;
}

/** After some losses in a row, may pick a second weapon, which the home screen then offers for a trial. */
function offerTrialIfDue(): void {
  const stage = TData.getStage();
  const row = GConfig.getLevelData(stage);
  const hasVideo = ADShareMgr.getActualAdShare(Enum_ADShare.AS_TrySub) === Enum_AdShareType.Ad;
  const isTrialAllowed = row?.boss === 0; // so far, `boss` is 0 for all stages, even those with bosses
  if (!hasVideo || !row || !isTrialAllowed) return;

  // a missing parameter is NaN: then the comparison is false, and there is no offer
  if (
    stage >= GConfig.getIntegerParameter(Enum_Gb.SubTryStage) &&
    GValue.Level_FailCount >= GConfig.getIntegerParameter(Enum_Gb.SubTryDie) &&
    TData.getTodayArmsSubTryCount() < GConfig.getIntegerParameter(Enum_Gb.SubTryMaxCount)
  )
    GFunc.randomTrySub(row.subTryLv, Object.keys(weaponClasses).map(Number));
}

/** Gold earned in the battle, including coins that still fly and what an ally adds. */
export const battleGold = ({ friendFactor }: Outcome): Gold =>
  wholeGold(friendFactor * GValue.EntityWorld.gameUI.earnedGold);

const totalGold = (outcome: Outcome): Gold => outcome.bonus + battleGold(outcome);

/** A boss may pay its gold after the result was saved. So from then on, each tick calls this, which saves new gold. */
export function saveNewGold(outcome: Outcome): void {
  const total = totalGold(outcome);
  if (total > outcome.paid) payUpTo(outcome, total);
}

/** Pays the player so much that the gold for this stage is `total`, and saves it. */
export function payUpTo(outcome: Outcome, total: Gold): void {
  TData.setGold(TData.getGold() + total - outcome.paid, true);
  outcome.paid = total;
}

/** Tells the home screen how much gold the stage has paid, and whether the player has multiplied it. */
export function tellHomeScreenGold(paid: number, times: 1 | 3 | 10 = 1): void {
  GValue.GameOverGold = paid;
  if (times > 1) GValue.GameOverTimes = true;
  if (times === 10) GValue.GameOverTenTimes = true;
}
