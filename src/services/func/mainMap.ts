import { GValue } from '../../common/GValue';
import { engine } from '../../engine';
import type { Popups } from '../popupTypes';
import { with_pictures } from './loading';

const PICTURES = 'images/MainMapUI/package_mainmapui';

/** After a won stage (`isPass`) the map shows the new stage and the caller waits until it closes; while its prefab or its
 *  pictures are missing there is nothing to wait for. */
export function popup_mainmap(isPass: boolean, closed?: () => void): void {
  const { Root_Canvas: canvas, PanelCount: panels, pf_mainmapui: prefab } = GValue;
  // two fingers on the strip open one map
  if (!isPass && canvas.child('MainMapUI')) return;
  if (!prefab || (isPass && !engine.assets.isWhole(PICTURES))) {
    if (isPass) closed?.();
    return;
  }
  with_pictures([PICTURES], () => {
    // by then the player may have begun a stage, tapped again, or a card may have opened
    const isLate = GValue.IsInGame || GValue.PanelCount > panels || canvas.child('MainMapUI') !== null;
    if (!canvas.isValid || (!isPass && isLate)) return;
    const node = prefab.instantiate();
    canvas.add(node);
    (node.get('MainMapUI') as Popups['MainMapUI']).init(isPass, closed);
  });
}
