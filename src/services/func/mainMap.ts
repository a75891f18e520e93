/** Opens the stage map. */
import { GValue } from '../../common/GValue';
import type { Popups } from '../popupTypes';
import { with_pictures } from './loading';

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
  const canvas = GValue.Root_Canvas;
  with_pictures(['images/MainMapUI/package_mainmapui'], () => {
    // by then the player may have begun a stage, or tapped again
    if (!canvas.isValid || (!isPass && (GValue.IsInGame || canvas.child('MainMapUI')))) return;
    canvas.add(node);
    (node.get('MainMapUI') as Popups['MainMapUI']).init(isPass, closed);
  });
}
