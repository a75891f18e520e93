/** Base of dialogs with a text and the buttons "Cancel" and "OK". The buttons' words are part of their images. */
import { AtlasImages, addLabel, INK } from '../common/widgets/parts';
import { Button, type Label, type Node, TouchBlocker } from '../engine';
import { PanelBase } from './PanelBase';

type Callback = (() => void) | null | undefined;

/** Images of the dark overlay behind a dialog, and of its two buttons. */
const commonImages = ['shield', 'n_btn_cancle', 'n_btn_sure'] as const;
export const modalImages = new AtlasImages('images/panel/modal/package_panel', [
  'bg',
  ...commonImages,
  'star0',
  'star1',
]);
export const shareImages = new AtlasImages('images/panel/modal/package_share', ['bg', ...commonImages]);

type DialogImages = typeof modalImages | typeof shareImages;

/** How far the two buttons are left and right of the dialog's middle, if both are shown. */
export const BUTTON_X = 113;
const TEXT_WIDTH = 430;

export function addDialogOverlay(root: Node, images: DialogImages): Node {
  const overlay = images.addStretched(root, 'shield', { width: 2000, height: 3000, opacity: 180 });
  overlay.getOrAdd(TouchBlocker);
  return overlay;
}

export function addDialogText(card: Node, y: number): Label {
  const label = addLabel(card, 'l_content', '', 30, { y, width: TEXT_WIDTH, color: INK });
  label.overflow = 'wrap';
  return label;
}

export abstract class Dialog extends PanelBase {
  abstract readonly l_content: Label;
  abstract readonly n_btn_cancle: Node;
  abstract readonly n_btn_sure: Node;
  private _sureCall: Callback;
  private _cancelCall: Callback;

  protected setTextAndCallbacks(content: string, sure: Callback, cancel: Callback): void {
    this.l_content.text = content;
    this._sureCall = sure;
    this._cancelCall = cancel;
  }

  protected addDialogButton(
    card: Node,
    images: DialogImages,
    frame: 'n_btn_cancle' | 'n_btn_sure',
    y: number,
    click: () => void,
  ): Node {
    const node = images.add(card, frame, { x: frame === 'n_btn_sure' ? BUTTON_X : -BUTTON_X, y });
    const button = node.getOrAdd(Button);
    button.pressedScale = 0.9;
    button.onClick(click, this);
    return node;
  }

  onBtnCancelClicked(): void {
    this.handlePress(this._cancelCall);
  }
  onBtnSureClicked(): void {
    this.handlePress(this._sureCall, this.staysOpenAfterSure());
  }
  protected staysOpenAfterSure(): boolean {
    return false;
  }

  private handlePress(callback: Callback, staysOpen = false): void {
    if (!this.btnClickAble()) return;
    callback?.();
    if (!staysOpen) this.onExit();
  }
}
