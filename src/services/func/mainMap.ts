import { GValue } from '../../common/GValue';
import { engine } from '../../engine';
import type { Popups } from '../popupTypes';
import { whenImagesLoaded } from './loading';

const MAP_ATLAS = 'images/MainMapUI/package_mainmapui';

/** Opens the stage map. After a won stage (`isPass`) it shows the new stage, and `closed` is called when it closes, or at
 *  once if the map's prefab or images have not loaded yet. */
export function popup_mainmap(isPass: boolean, closed?: () => void): void {
  const { Root_Canvas: canvas, PanelCount: openPopups, pf_mainmapui: prefab } = GValue;
  // two fingers that tap at once must not open two maps
  if (!isPass && canvas.child('MainMapUI')) return;
  if (!prefab || (isPass && !engine.assets.hasAllImages(MAP_ATLAS))) {
    if (isPass) closed?.();
    return;
  }

  whenImagesLoaded([MAP_ATLAS], () => {
    // while the images loaded, the player may have started a stage or opened a popup or the map
    const isLate = GValue.IsInGame || GValue.PanelCount > openPopups || canvas.child('MainMapUI') !== null;
    if (!canvas.isValid || (!isPass && isLate)) return;

    const node = prefab.instantiate();
    canvas.add(node);
    (node.get('MainMapUI') as Popups['MainMapUI']).init(isPass, closed);
  });
}
