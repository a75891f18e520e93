/** Offline gold piles up to a maximum, also while the game is closed. When the player collects it, it falls to 0. */
import { getCurTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { GConfig } from '../../config/GConfig';
import { TData } from '../../save/TData';

/** Maximum of offline gold, and the gold that each interval adds. Both depend on the player's stage. */
function offlineGoldRates() {
  const row = GConfig.getLevelData(TData.getStage());
  return { max: row?.offlineGoldMax ?? 0, goldPerInterval: row?.offlineGoldPre ?? 0 };
}

/** Adds offline gold for time that was not counted, for example while the game was closed. */
export function initOfflineGoldRecover(): void {
  const { max, goldPerInterval } = offlineGoldRates();
  const hasRoom = TData.getOfflineGold() < max;
  if (!hasRoom) return;

  const now = getCurTime();
  const lastAdded = TData.getTimeOfflineGold() || now; // if no time was saved yet, the count begins now
  TData.setTimeOfflineGold(lastAdded);
  TData.saveLastData();
  const elapsed = now - lastAdded;
  const wasClockSetBack = elapsed < 0;
  if (wasClockSetBack) return;

  const interval = GValue.OfflineGoldOnceRecoverTime;
  const gained = Math.floor(elapsed / interval) * goldPerInterval;
  TData.setOfflineGold(Math.min(TData.getOfflineGold() + gained, max));
  TData.setTimeOfflineGold(now);
  TData.saveLastData();

  // the countdown skips the part of the interval that has already passed; closing the game loses that part
  GValue.OfflineGoldTime = interval - (elapsed % interval);
}

/** While offline gold is below its maximum, counts `OfflineGoldTime` down, and adds gold whenever it ends. */
export function checkGoldOffline(dt: number): void {
  const { max, goldPerInterval } = offlineGoldRates();
  const hasRoom = TData.getOfflineGold() < max;
  if (!hasRoom) return;
  GValue.OfflineGoldTime -= dt;
  if (GValue.OfflineGoldTime > 0) return;

  GValue.OfflineGoldTime = GValue.OfflineGoldOnceRecoverTime;
  TData.setOfflineGold(Math.min(TData.getOfflineGold() + goldPerInterval, max));
  TData.setTimeOfflineGold(getCurTime());
  TData.saveLastData();
  GValue.HomeUI?.refreshOffline();
}

/** Seconds for which no offline gold has been collected. If the count hasn't begun yet, this call starts it. */
export function getGoldOfflineCurTime(): number {
  const now = getCurTime();
  const last = TData.getTimeOfflineGoldGet() || now;
  TData.setTimeOfflineGoldGet(last);
  TData.saveLastData();
  return now - last;
}
