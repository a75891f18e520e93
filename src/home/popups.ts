/** Opens, preloads and closes the popups of the home screen. */
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { type Component, classNamed, engine, type Node } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { GFunc } from '../services/GFunc';
import type { Popups } from '../services/popupTypes';
import { hideBehind } from './motions';

const loadingPopups = new Set<string>();
const isStageStarted = () => GValue.IsInGame || GValue.EntityWorld.m_gameClick;

/** The popups in the home screen's own node and in `PanelParent`. Dialogs and the loading popup are in neither. */
const popupsOver = (home: Node | undefined): PanelBase[] =>
  [...(home?.children ?? []), ...GValue.PanelParent.children].flatMap(({ components }) =>
    components.filter((component) => component instanceof PanelBase),
  );
/** Whether the stage map, or one of the popups in `popupsOver` other than `except`, covers the home screen. */
export const isCovered = (except?: Component): boolean =>
  GValue.Root_Canvas.child('MainMapUI') !== null ||
  popupsOver(GValue.HomeUI?.node).some((popup) => popup !== except && popup.isOpen);

type PopupName = { [N in keyof Popups]: Popups[N] extends PanelBase ? N : never }[keyof Popups];

/** Seconds until the next check, while images are missing or `isCovered` is true. */
const CHECK_INTERVAL = 0.3;

/** Waits until `isCovered` is false, then calls `goOn`. Gives up if a stage starts. */
export function whenUncovered(home: Component, goOn: () => void): void {
  if (!home.isValid || isStageStarted()) return;
  if (isCovered()) home.after(CHECK_INTERVAL, () => whenUncovered(home, goOn));
  else goOn();
}

/** Loads popups in advance, so that a later tap can open them at once. Waits while a loaded atlas lacks images. */
export function preloadPopups(home: Component, ...names: PopupName[]): void {
  if (!engine.assets.hasAllImages()) {
    home.after(CHECK_INTERVAL, () => preloadPopups(home, ...names));
    return;
  }
  for (const name of names) {
    const type = classNamed(name) as { prefabPath?: string; preloadAnimations?(): void } | null;
    engine.assets.load('prefab', type?.prefabPath ?? `prefab/ui/${name}`, () => {});
    type?.preloadAnimations?.();
  }
}

/** Opens a popup unless it is already open or loading. Calls `failed` if it can't be created, or if it had to load and
 *  the home screen `isCovered` by then. If a stage has started by then, nothing more happens. */
export function openPopup<N extends PopupName>(name: N, setUp: (popup: Popups[N]) => void, failed?: () => void): void {
  if (loadingPopups.has(name) || GValue.PanelParent.child(name)) return;

  const path = `prefab/ui/${name}`;
  const open = () => {
    const node = engine.assets.getLoaded('prefab', path)?.instantiate();
    if (node) GValue.PanelParent.add(node);
    const popup = node?.get(name) as Popups[N] | null | undefined;
    if (!popup) {
      node?.destroy();
      KVTools.error(`can't open ${name}: ${path} is missing or has no component ${name}`);
      return failed?.();
    }
    setUp(popup);
    popup.onEnter();
    hideBehind(popup.node);
  };
  if (engine.assets.getLoaded('prefab', path)) {
    open();
    return;
  }

  loadingPopups.add(name);
  const parent = GValue.PanelParent;
  engine.assets.load('prefab', path, () => {
    loadingPopups.delete(name);
    if (!parent.isValid || isStageStarted()) return;
    if (isCovered()) failed?.();
    else open();
  });
}

export function openPopupIn<N extends PopupName>(
  name: N,
  parent: Node,
  setUp: (popup: Popups[N]) => void,
  failed?: () => void,
): void {
  GFunc.createPrefabByName(name, parent, (popup) => {
    if (!popup) return failed?.();
    if (isStageStarted() || isCovered(popup)) {
      popup.onExit();
      failed?.();
      return;
    }
    setUp(popup);
    hideBehind(popup.node);
  });
}

/** A stage can be started on the stage map while a popup is still open below the map. */
export function removePopups(home: Node): void {
  for (const popup of popupsOver(home)) popup.onExit();
}
