/** The store at home fills with gold, also while the game is closed, until the player collects it. */
import { getCurTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { GConfig } from '../../config/GConfig';
import { TData } from '../../save/TData';

/** The store's size and what each minute brings follow the saved stage. */
function store() {
  const row = GConfig.getLevelData(TData.getStage());
  return { max: row?.offlineGoldMax ?? 0, perGrant: row?.offlineGoldPre ?? 0 };
}

/** Catches up with the time away. */
export function initOfflineGoldRecover(): void {
  const { max, perGrant } = store();
  if (!(TData.getOfflineGold() < max)) return;
  const now = getCurTime();
  const last = TData.getTimeOfflineGold() || now;
  TData.setTimeOfflineGold(last, true);
  const elapsed = now - last;
  if (elapsed < 0) return;
  const interval = GValue.OfflineGoldOnceRecoverTime;
  TData.setOfflineGold(Math.min(TData.getOfflineGold() + Math.floor(elapsed / interval) * perGrant, max));
  TData.setTimeOfflineGold(now, true);
  GValue.OfflineGoldTime = interval - (elapsed % interval);
}

/** Counts down; called every second. */
export function checkGoldOffline(dt: number): void {
  const { max, perGrant } = store();
  if (!(TData.getOfflineGold() < max)) return;
  GValue.OfflineGoldTime -= dt;
  if (GValue.OfflineGoldTime > 0) return;
  GValue.OfflineGoldTime = GValue.OfflineGoldOnceRecoverTime;
  TData.setOfflineGold(Math.min(TData.getOfflineGold() + perGrant, max));
  TData.setTimeOfflineGold(getCurTime(), true);
  GValue.HomeUI?.refreshOffline();
}

/** Seconds since the store was last emptied; the first question starts the count. */
export function getGoldOfflineCurTime(): number {
  const now = getCurTime();
  const last = TData.getTimeOfflineGoldGet() || now;
  TData.setTimeOfflineGoldGet(last, true);
  return now - last;
}
