/** Which row of its upgrade table a second weapon fights by. */
import { GValue } from '../../common/GValue';
import { GConfig } from '../../config/GConfig';
import type { ConfigPropertyArmsSubData } from '../../config/records/upgrades';
import { TData } from '../../save/TData';

/** That of its saved level; on trial, that of the level which the stage lends. */
export function weaponRow(weapon: number): ConfigPropertyArmsSubData | undefined {
  const { levelData, trial } = GValue.EntityWorld;
  // on the home screen no stage runs yet
  const onTrial = trial ?? GValue.ArmsSub_TryFinish;
  if (onTrial === 0 || onTrial !== weapon) return GConfig.getPropertyData_Sub(weapon);
  const stage = levelData ?? GConfig.getLevelData(TData.getStage());
  return GConfig.getPropertyArmsSubData(weapon, stage?.subTryLv ?? 1);
}
