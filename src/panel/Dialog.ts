/** Base of dialogs with a text and the buttons "Cancel" and "Sure". The buttons' words are part of their images. */
import { AtlasImages, addLabel, INK } from '../common/widgets/parts';
import { Button, type Label, type Node, TouchBlocker } from '../engine';
import { PanelBase } from './PanelBase';

type Answer = (() => void) | null | undefined;

/** Images that both dialogs need: the dark overlay behind the dialog, and its two buttons. */
const common = ['shield', 'n_btn_cancle', 'n_btn_sure'] as const;
export const modalPictures = new AtlasImages('images/panel/modal/package_panel', [
  'bg',
  ...common,
  // stars of the rating popup
  'star0',
  'star1',
]);
/** Images of `PanelShare`; the title is part of `bg`. */
export const sharePictures = new AtlasImages('images/panel/modal/package_share', ['bg', ...common]);

type DialogPictures = typeof modalPictures | typeof sharePictures;

/** Distance of each button's centre from the middle of the dialog. */
export const ASIDE = 113;
const TEXT_WIDTH = 430;

export function addDark(root: Node, pictures: DialogPictures): Node {
  const shield = pictures.stretch(root, 'shield', { width: 2000, height: 3000, opacity: 180 });
  shield.getOrAdd(TouchBlocker);
  return shield;
}

export function addSentence(card: Node, y: number): Label {
  const label = addLabel(card, 'l_content', '', 30, { y, width: TEXT_WIDTH, color: INK });
  label.overflow = 'wrap';
  return label;
}

export abstract class Dialog extends PanelBase {
  abstract readonly l_content: Label;
  abstract readonly n_btn_cancle: Node;
  abstract readonly n_btn_sure: Node;
  private _sureCall: Answer;
  private _cancelCall: Answer;

  protected ask(content: string, sure: Answer, cancel: Answer): void {
    this.l_content.text = content;
    this._sureCall = sure;
    this._cancelCall = cancel;
  }

  protected addAnswer(
    card: Node,
    pictures: DialogPictures,
    frame: 'n_btn_cancle' | 'n_btn_sure',
    y: number,
    click: () => void,
  ): Node {
    const node = pictures.add(card, frame, { x: frame === 'n_btn_sure' ? ASIDE : -ASIDE, y });
    const button = node.getOrAdd(Button);
    button.pressedScale = 0.9;
    button.onClick(click, this);
    return node;
  }

  onBtnCancelClicked(): void {
    this.answer(this._cancelCall, false);
  }
  onBtnSureClicked(): void {
    this.answer(this._sureCall, this.staysAfterSure());
  }
  protected staysAfterSure(): boolean {
    return false;
  }

  private answer(call: Answer, stays: boolean): void {
    if (!this.btnClickAble()) return;
    call?.();
    if (!stays) this.onExit();
  }
}
