import { GValue } from '../../common/GValue';
import { engine } from '../../engine';
import type { Popups } from '../popupTypes';
import { whenImagesLoaded } from './loading';

const MAP_ATLAS = 'images/MainMapUI/package_mainmapui';

/** Opens the stage map. After a won stage, the map closes by itself and then calls `closed`; if it has not loaded yet,
 *  it doesn't open, and `closed` is called at once. */
export function popup_mainmap(isAfterWin = false, closed?: () => void): void {
  const { Root_Canvas: canvas, pf_mainmapui: prefab } = GValue;
  const openMap = () => {
    if (!prefab || !canvas.isValid) return;
    const node = prefab.instantiate();
    canvas.add(node);
    (node.get('MainMapUI') as Popups['MainMapUI']).init(isAfterWin, closed);
  };

  if (isAfterWin) {
    const hasLoaded = !!prefab && engine.assets.hasAllImages(MAP_ATLAS);
    if (hasLoaded) openMap();
    else closed?.();
    return;
  }

  const isMapOpen = () => canvas.child('MainMapUI') !== null;
  if (!prefab || isMapOpen()) return; // two fingers that tap at once must not open two maps

  const popupsBefore = GValue.PanelCount;
  whenImagesLoaded([MAP_ATLAS], () => {
    // meanwhile the player may have started a stage, or opened a popup or the map
    const isTooLate = GValue.IsInGame || GValue.PanelCount > popupsBefore || isMapOpen();
    if (!isTooLate) openMap();
  });
}
