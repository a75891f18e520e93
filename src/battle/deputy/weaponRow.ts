import { GValue } from '../../common/GValue';
import { GConfig } from '../../config/GConfig';
import type { ConfigPropertyArmsSubData } from '../../config/records/upgrades';
import { TData } from '../../save/TData';

/** A second weapon's row in the upgrade table for its saved level. For a weapon on trial, the stage sets the level. */
export function weaponRow(weapon: number): ConfigPropertyArmsSubData | undefined {
  const { levelData, trial } = GValue.EntityWorld;
  // `trial` is null until a stage starts
  const onTrial = trial ?? GValue.ArmsSub_TryFinish;
  if (onTrial === 0 || onTrial !== weapon) return GConfig.getPropertyData_Sub(weapon);
  const stage = levelData ?? GConfig.getLevelData(TData.getStage());
  return GConfig.getPropertyArmsSubData(weapon, stage?.subTryLv ?? 1);
}
