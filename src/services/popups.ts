/** Opens popups by the names of their classes, and shows tips, a dialog and the loading popup. */
import type { Accept, Content, Decline, Title } from '../common/answers';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { PfTip, tipUI } from '../common/widgets/PfTip';
import { type Atlas, type Color, type Component, classNamed, engine, type Node, type Vec2 } from '../engine';
import { load_prefab, whenImagesLoaded } from './func/loading';
import { LoadingData } from './LoadingData';
import type { Popups } from './popupTypes';

const WHITE: Color = { r: 255, g: 255, b: 255 };

/** A popup. `onEnter` is called once, when the popup has been added to its parent. */
type Panel = Component & { onEnter?(): void };

/** `created` gets the popup, or null if it could not open. With `reuse`, a popup of this class that is already open
 *  under `parent` is used instead of a new one. */
export function createPrefabByName<N extends keyof Popups>(
  className: N,
  parent: Node,
  created?: ((panel: Popups[N] | null) => void) | null,
  active = true,
  position: Vec2 = { x: 0, y: 0 },
  reuse = true,
) {
  const fail = (reason: string) => {
    KVTools.error(reason);
    created?.(null);
  };
  const type = classNamed(className) as { prefabPath?: string } | null;
  if (!type) return fail(`Can not get constructor of ${className}`);
  const path = type.prefabPath;
  if (!path) return fail(`please assign ${className}'s static var prefabPath`);

  const open = () => {
    const prefab = engine.assets.getLoaded('prefab', path);
    if (!prefab) return fail(`error during creating layer:${className} error: ${path} is gone`);
    if (!parent?.isValid) return fail(`error during creating layer:${className} error: its parent is gone`);

    const name = path.slice(path.lastIndexOf('/') + 1);
    const opened = reuse ? parent.children.findLast((child) => child.name === name) : undefined;
    const node = opened ?? prefab.instantiate();
    if (!opened) parent.add(node);
    node.x = position.x;
    node.y = position.y;

    const panel = node.get(className) as Panel | null;
    if (!panel) {
      if (!opened) node.destroy();
      return fail(`Can not get component of ${className}`);
    }

    if (!opened) panel.onEnter?.();
    if (!active) node.active = false;
    created?.(panel as Component as Popups[N]);
  };

  const loader = new LoadingData();
  loader.addListResPf(path);
  loader.showReloginUI = () => fail(`error during creating layer:${className} error: ${path} does not load`);
  loader.loadRes(open);
}

/** Opens the dialog `PanelShare`, which does not show `_title`. If it can't open, `onCancel` is called. */
export function showModal(_title: Title, content: Content, onConfirm?: Accept, onCancel?: Decline): void {
  createPrefabByName('PanelShare', GValue.Root_Canvas, (panel) => {
    if (!panel) return onCancel?.();
    panel.node.name = 'PanelShare';
    panel.create(content, onConfirm, onCancel);
  });
}

/** The popup that covers the screen while the player has to wait; null while it isn't needed or is still loading. */
let panelLoading: Popups['PanelLoading'] | null = null;
let isWaiting = false;

export function showLoading(): void {
  isWaiting = true;
  createPrefabByName('PanelLoading', GValue.Root_Canvas, (panel) => {
    if (isWaiting) panelLoading = panel;
    else panel?.onExit();
  });
}
/** Closes the loading popup. If it is still loading, it closes as soon as it has opened. */
export function hideLoading(): void {
  isWaiting = false;
  if (panelLoading?.isValid) panelLoading.onExit();
  panelLoading = null;
}

/** Shows a tip with the text, or with an image if `text` is empty. A `position` of any value puts the tip lower. */
export function showFloatTips(
  text: string,
  atlas: Atlas | null = null,
  frameName: string | null = null,
  position: Vec2 | null = null,
  color: Color = WHITE,
  fontSize: number | null = null,
): void {
  showTip(text, atlas, frameName === null ? [] : [frameName], position, color, fontSize);
}
/** Like `showFloatTips`, but with a row of images. */
export function showFloatTipsForArr(
  text: string,
  atlas: Atlas | null = null,
  frameNames: readonly string[] = [],
  position: Vec2 | null = null,
): void {
  showTip(text, atlas, frameNames, position, WHITE, null);
}

/** If several tips are waiting for their images, only this one, the newest, can still appear. */
let newestImageTip: Parameters<PfTip['show']> | null = null;

/** Creates a tip. Without a text it shows images: outside a stage, it first waits for the images of the home screen. */
function showTip(...message: Parameters<PfTip['show']>) {
  const createTip = () =>
    load_prefab('prefab/common/PfTip', (prefab) => {
      if (!GValue.Root_Canvas?.isValid) return;
      const node = prefab.instantiate();
      GValue.Root_Canvas.add(node);
      node.get(PfTip)!.show(...message);
    });

  const [text] = message;
  if (text !== '' || GValue.IsInGame) return createTip();

  // on a new player's first home screen, images of tips may not have been requested yet
  engine.assets.setNeededImages('rest');
  newestImageTip = message;
  const canvas = GValue.Root_Canvas;
  whenImagesLoaded([tipUI.need.path], () => {
    // meanwhile the player may have started a stage, or be back on a new home screen
    if (message === newestImageTip && canvas === GValue.Root_Canvas && !GValue.IsInGame) createTip();
  });
}
