/** Popup about a newer version of the game. The parameter `UpdateTxt` can replace the text in its box. */
import { hudImages } from '../../battle/hud/pictures';
import { Enum_Gb } from '../../common/CommonEnum';
import { addLabel, addNode, INK } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { GFunc } from '../../services/GFunc';
import { modalImages } from '../Dialog';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay, makeButton } from '../parts';

/** How much taller the box is than a text from `UpdateTxt`. */
const MARGIN = 60;
const WIDTH = 560;

const Press = { later: 1, update: 2 } as const;

export class PanelUpdate extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/PanelUpdate';
  readonly layer = addDarkOverlay(this.node, 200);
  override readonly body = addNode(this.node, 'card');
  readonly title = addLabel(this.body, 'title', 'New version', 52);
  readonly box = hudImages.addStretched(this.body, 'paper', { width: WIDTH, height: 150 }, 'box', 'sliced');
  readonly txtLabel = addLabel(this.box, 'txtLabel', 'A newer version of the game is ready.', 32, {
    width: WIDTH - 60,
    color: INK,
  });
  readonly buttons = addNode(this.body, 'buttons');

  constructor() {
    super();
    Object.assign(this.title, { font: 'Lilita One', outline: { width: 9, color: INK } });
    this.txtLabel.overflow = 'wrap';
    makeButton(modalImages.add(this.buttons, 'n_btn_cancle', { x: -118 }), () => this.onBtnClicked(Press.later), this);
    makeButton(modalImages.add(this.buttons, 'n_btn_sure', { x: 118 }), () => this.onBtnClicked(Press.update), this);
  }

  override start(): void {
    GFunc.adjustScreen(this.node);
    const { box } = this;
    const text = GConfig.getGbData(Enum_Gb.UpdateTxt);
    if (text) {
      this.txtLabel.text = text;
      box.height = this.txtLabel.node.height + MARGIN;
    }
    this.title.node.y = box.height / 2 + 46;
    this.buttons.y = -box.height / 2 - 66;
  }

  /** The update button starts no update. */
  onBtnClicked(button: number): void {
    if (this.btnClickAble() && button === Press.later) this.close();
  }
}
