/** Reloads the page if a newer build of the game was found on the server, but never during a stage. */
import { GValue } from '../../common/GValue';
import { engine } from '../../engine';
import { TData } from '../../save/TData';

/** Storage key of the second weapon that the player has on trial, so that the trial survives the reload. */
const TRIAL_KEY = 'lentWeapon';

export function reloadIfOutdated(): boolean {
  if (GValue.IsInGame || !engine.app.reloadIfOutdated()) return false;
  TData.saveData(TRIAL_KEY, `${GValue.ArmsSub_TryFinish}`);
  return true;
}

export function continueTrialAfterReload(): void {
  GValue.ArmsSub_TryFinish ||= Number(engine.storage.get(TRIAL_KEY));
  engine.storage.remove(TRIAL_KEY);
}
