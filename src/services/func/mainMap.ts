/** Opens the stage map. */
import { GValue } from '../../common/GValue';
import type { Popups } from '../popupTypes';

/** After a won stage (`isPass`) the map shows the new stage and the caller waits until it closes; without its prefab
 *  there is nothing to wait for. */
export function popup_mainmap(isPass: boolean, closed?: () => void): void {
  // two fingers on the strip open one map
  if (!isPass && GValue.Root_Canvas.child('MainMapUI')) return;
  const node = GValue.pf_mainmapui?.instantiate();
  if (!node) {
    if (isPass) closed?.();
    return;
  }
  GValue.Root_Canvas.add(node);
  (node.get('MainMapUI') as Popups['MainMapUI']).init(isPass, closed);
}
