/** Which upgrades the player can buy, which second weapons are unlocked, and how the main weapon looks. */
import { Enum_Gb, Enum_PropertyId } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { DWType } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { ConfigLevelData } from '../../config/records/stages';
import type { ConfigPropertyArmsMainData } from '../../config/records/upgrades';
import { TData } from '../../save/TData';

/** Whether an upgrade has a next level that the player can pay for. `weapon`: the second weapon, for `ArmsSub`. */
export function canPropertyLvup(kind: Enum_PropertyId, weapon = 0): boolean {
  // the row of the current level has the price (`gd`) of the next one
  const canBuyNext = (current: { lv: number; gd: number } | undefined, rowOf: (level: number) => object | undefined) =>
    !!current && TData.getGold() >= current.gd && !!rowOf(current.lv + 1);

  switch (kind) {
    case Enum_PropertyId.ArmsMain:
      return canBuyNext(GConfig.getPropertyData_Main(), (level) => GConfig.getPropertyArmsMainData(level));
    case Enum_PropertyId.ArmsSub:
      return canBuyNext(GConfig.getPropertyData_Sub(weapon), (level) => GConfig.getPropertyArmsSubData(weapon, level));
    case Enum_PropertyId.GoldKill:
      return canBuyNext(GConfig.getPropertyData_GoldKill(), (level) => GConfig.getPropertyGoldKillData(level));
    case Enum_PropertyId.GoldOffline:
      return canBuyNext(GConfig.getPropertyData_GoldOffline(), (level) => GConfig.getPropertyGoldOfflineData(level));
    default:
      return false;
  }
}

/** The first owned second weapon whose next level the player can pay for, or 0. */
export const getCanPropertyArmsSubLvupFun = () =>
  TData.getListSub().find((weapon) => canPropertyLvup(Enum_PropertyId.ArmsSub, weapon)) ?? 0;

export const isCanPropertyArmsSubLvupCurFun = () => canPropertyLvup(Enum_PropertyId.ArmsSub, TData.getCurSubFun());

/** Second weapons that the player does not own yet, in ascending order. */
export const getUnGetArmsSubList = () =>
  Object.keys(GConfig.PropertyArmsSubDict)
    .map(Number)
    .filter((weapon) => !TData.hasListSub(weapon));

/** Returns the first row of each look of the main weapon, and stores these rows in `GValue`. */
export function getArmsMainChange(): ConfigPropertyArmsMainData[] {
  const looks = new Map<number, ConfigPropertyArmsMainData>();
  for (const row of Object.values(GConfig.PropertyArmsMainDict))
    if (!looks.has(row.imageId)) looks.set(row.imageId, row);
  GValue.List_Main_Change = [...looks.values()];
  return GValue.List_Main_Change;
}

/** The row that defines the main weapon's look at its current upgrade level. */
export function getCurMainChange(): ConfigPropertyArmsMainData | null {
  const level = TData.getPropertyLv(Enum_PropertyId.ArmsMain);
  return GValue.List_Main_Change.findLast((row) => row.lv <= level) ?? null;
}

export const isChildrenSubTarget = (weapon: number) => TData.meetsPrerequisites(weapon);

/** The second weapon that a win of this stage unlocks, or 0. The player may own it already. */
export function getOverUnlockFun(row: ConfigLevelData | null | undefined): DWType | 0 {
  const weapon = (row && GConfig.UnlockSub?.dic_level_fun[row.level]) ?? 0;
  return weapon > 0 && isChildrenSubTarget(weapon) ? (weapon as DWType) : 0;
}

/** Whether the player's stage is high enough for the stage map; with `next`, one more stage is required. */
export const is_mainmap_unlock = (next = false) =>
  TData.getStage() >= GConfig.getIntegerParameter(Enum_Gb.UnlockMainmap) + (next ? 1 : 0);

/** Picks a random second weapon to offer for a trial: one that is owned and in `wearable`, but not worn now. Picks none
 *  if an owned weapon has already reached `trialLevel`. */
export function randomTrySub(trialLevel: number, wearable: readonly number[]): void {
  const owned = TData.getListSub();
  const areAllWeaker = owned.every((weapon) => TData.getPropertyLv_Sub(weapon) < trialLevel);
  const canOffer = (weapon: number) => wearable.includes(weapon) && weapon !== TData.getCurSubFun();
  const offers = areAllWeaker ? owned.filter(canOffer) : [];
  GValue.ArmsSub_TryWill = offers[KVTools.random_int(0, offers.length - 1)] ?? 0;
}
