/** Tells that there is a newer version, in the words that the server sends. */
import { gameUI } from '../../battle/hud/pictures';
import { Enum_Gb } from '../../common/CommonEnum';
import { addLabel, group, INK } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import type { Label, Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { modalPictures } from '../dialogs';
import { PanelBase } from '../PanelBase';
import { addVeil, press } from '../parts';

/** Around the text, in height. */
const MARGIN = 60;
const WIDTH = 560;

const Press = { later: 1, update: 2 } as const;

export class PanelUpdate extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/PanelUpdate';
  title!: Node;
  /** Its parent is the box around it. */
  txtLabel!: Label;
  buttons!: Node;

  override start(): void {
    GFunc.adjustScreen(this.node);
    const box = this.txtLabel.node.parent!;
    const text = GConfig.getGbData(Enum_Gb.UpdateTxt);
    if (text) {
      this.txtLabel.text = text;
      box.height = this.txtLabel.node.height + MARGIN;
    }
    this.title.y = box.height / 2 + 46;
    this.buttons.y = -box.height / 2 - 66;
  }

  /** Updating is left to whoever brings the game: a store, or the next visit of the page. */
  onBtnClicked(button: number): void {
    if (this.btnClickAble() && button === Press.later) this.close();
  }
}

export function buildUpdate(root: Node): void {
  const card = root.getOrAdd(PanelUpdate);
  addVeil(root, 200);
  const ui = group(root, 'card');
  card.body = ui;
  const title = addLabel(ui, 'title', 'New version', 52);
  Object.assign(title, { font: 'Lilita One', outline: { width: 9, color: INK } });
  card.title = title.node;
  const box = gameUI.stretch(ui, 'bg4', { width: WIDTH, height: 150 }, 'box', 'sliced');
  card.txtLabel = addLabel(box, 'txtLabel', 'A newer version of the game is ready.', 32, {
    width: WIDTH - 60,
    color: INK,
  });
  card.txtLabel.overflow = 'wrap';
  card.buttons = group(ui, 'buttons');
  press(modalPictures.add(card.buttons, 'n_btn_cancle', { x: -118 }), () => card.onBtnClicked(Press.later), card);
  press(modalPictures.add(card.buttons, 'n_btn_sure', { x: 118 }), () => card.onBtnClicked(Press.update), card);
}
