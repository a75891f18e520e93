/** A dialog whose title is part of an image. */
import type { Accept, Decline } from '../common/answers';
import { addNode } from '../common/widgets/parts';
import { GFunc } from '../services/GFunc';
import { addDialogOverlay, addDialogText, Dialog, shareImages } from './Dialog';

export class PanelShare extends Dialog {
  static prefabPath = 'prefab/Panel/Modal/PanelShare';
  readonly shield = addDialogOverlay(this.node, shareImages);
  readonly card = addNode(this.node, 'card', { y: 50 });
  readonly bg = shareImages.add(this.card, 'bg');
  readonly l_content = addDialogText(this.card, -20);
  readonly n_btn_cancle = this.addDialogButton(this.card, shareImages, 'n_btn_cancle', -240, this.onBtnCancelClicked);
  readonly n_btn_sure = this.addDialogButton(this.card, shareImages, 'n_btn_sure', -240, this.onBtnSureClicked);

  override start(): void {
    GFunc.adjustScreen(this.node);
  }

  create(content: string, sure?: Accept | null, cancel?: Decline | null): void {
    this.setTextAndCallbacks(content, sure, cancel);
  }
}
