/** A newer game on the server takes the place of this one, but never in a stage. */
import { GValue } from '../../common/GValue';
import { engine } from '../../engine';
import { TData } from '../../save/TData';

/** Where the second weapon that a video has lent waits for the next page. */
const LENT = 'lentWeapon';

/** Tells whether it does. */
export function renew(): boolean {
  if (GValue.IsInGame || !engine.app.renew()) return false;
  TData.saveData(LENT, `${GValue.ArmsSub_TryFinish}`);
  return true;
}

export function takeLent(): void {
  GValue.ArmsSub_TryFinish ||= Number(engine.storage.get(LENT));
  engine.storage.remove(LENT);
}
