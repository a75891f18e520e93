/** Stamina comes back over time until it reaches its maximum, also while the game is closed. */
import type { Stamina } from '../../common/amounts';
import { Enum_Gb } from '../../common/CommonEnum';
import { getCurTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { GConfig } from '../../config/GConfig';
import { TData } from '../../save/TData';

/** Whether stamina is below its maximum, and the tables name a time (`seconds`) in which a point recovers. */
const canRecover = (seconds: number) => TData.getPower() < GConfig.getIntegerParameter(Enum_Gb.PowerMax) && seconds > 0;

export const stageStaminaCost = (): Stamina => GConfig.getIntegerParameter(Enum_Gb.PowerUse) || 0;

/** Adds stamina for time that was not counted, for example while the game was closed. */
export function initPowerRecover(): void {
  const seconds = GConfig.getIntegerParameter(Enum_Gb.PowerRecoverTime);
  const elapsed = getCurTime() - TData.getTimePower();
  if (!canRecover(seconds) || elapsed <= 0) return;
  const gained = Math.floor(elapsed / seconds);
  TData.setPower(Math.min(TData.getPower() + gained, GConfig.getIntegerParameter(Enum_Gb.PowerMax)));
  if (gained > 0) {
    TData.setTimePower(getCurTime());
    TData.saveLastData();
  }
  GValue.PowerTime = seconds - (elapsed % seconds); // seconds until the next point
}

/** While stamina is below its maximum, counts `PowerTime` down, and adds one point whenever it ends. */
export function checkPowerRecover(dt: number): void {
  const seconds = GConfig.getIntegerParameter(Enum_Gb.PowerRecoverTime);
  if (!canRecover(seconds)) return;
  GValue.PowerTime -= dt;
  if (GValue.PowerTime > 0) return;
  GValue.PowerTime = seconds;
  TData.setPower(TData.getPower() + 1);
  TData.setTimePower(getCurTime());
  TData.saveLastData();
  GValue.HomeUI?.refreshPower();
}
