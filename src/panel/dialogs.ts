/** How the two confirm dialogs are put together. Their pictures carry the words of the buttons. */
import { addLabel, group, INK, Pictures } from '../common/widgets/parts';
import { Button, type Label, type Node, TouchBlocker } from '../engine';
import type { Dialog } from './Dialog';
import { PanelModal } from './PanelModal';
import { PanelShare } from './PanelShare';

/** The dark between card and game, and the two buttons. */
const common = ['shield', 'n_btn_cancle', 'n_btn_sure'] as const;
export const modalPictures = new Pictures('images/panel/modal/package_panel', [
  'bg',
  ...common,
  // Of the rating
  'star0',
  'star1',
]);
/** Its card holds the title. */
export const sharePictures = new Pictures('images/panel/modal/package_share', ['bg', ...common]);

type DialogPictures = typeof modalPictures | typeof sharePictures;

/** Half the way between the middles of the two buttons. */
const ASIDE = 113;
const TEXT_WIDTH = 430;

function addShield(root: Node, pictures: DialogPictures): void {
  const shield = pictures.stretch(root, 'shield', { width: 2000, height: 3000, opacity: 180 });
  shield.getOrAdd(TouchBlocker);
}

function addSentence(card: Node, y: number): Label {
  const label = addLabel(card, 'l_content', '', 30, { y, width: TEXT_WIDTH, color: INK });
  label.overflow = 'wrap';
  return label;
}

function addButtons(card: Node, pictures: DialogPictures, dialog: Dialog, y: number): void {
  dialog.n_btn_cancle = pictures.add(card, 'n_btn_cancle', { x: -ASIDE, y });
  dialog.n_btn_sure = pictures.add(card, 'n_btn_sure', { x: ASIDE, y });
  for (const [node, click] of [
    [dialog.n_btn_cancle, dialog.onBtnCancelClicked],
    [dialog.n_btn_sure, dialog.onBtnSureClicked],
  ] as const) {
    const button = node.getOrAdd(Button);
    button.pressedScale = 0.9;
    button.onClick(click, dialog);
  }
}

export function buildModal(root: Node): void {
  addShield(root, modalPictures);
  const dialog = root.getOrAdd(PanelModal);
  const card = group(root, 'card');
  modalPictures.add(card, 'bg');
  dialog.l_title = addLabel(card, 'l_title', '', 44, { y: 150, color: INK });
  dialog.l_content = addSentence(card, 30);
  addButtons(card, modalPictures, dialog, -130);
  dialog.sureX = ASIDE;
}

export function buildShare(root: Node): void {
  addShield(root, sharePictures);
  const dialog = root.getOrAdd(PanelShare);
  const card = group(root, 'card', { y: 50 });
  sharePictures.add(card, 'bg');
  dialog.l_content = addSentence(card, -20);
  addButtons(card, sharePictures, dialog, -240);
}
