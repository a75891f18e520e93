/** A dialog with a title. Some titles are codes: "1" and "2" hide the title and the cancel button; with "0" the dialog
 *  stays open after "OK". */
import type { Accept, Content, Decline, Title } from '../common/answers';
import { addLabel, addNode, INK } from '../common/widgets/parts';
import { addDialogOverlay, addDialogText, BUTTON_X, Dialog, modalImages } from './Dialog';

export class PanelModal extends Dialog {
  static prefabPath = 'prefab/Panel/Modal/PanelModal';
  readonly shield = addDialogOverlay(this.node, modalImages);
  readonly card = addNode(this.node, 'card');
  readonly bg = modalImages.add(this.card, 'bg');
  readonly l_title = addLabel(this.card, 'l_title', '', 44, { y: 150, color: INK });
  readonly l_content = addDialogText(this.card, 30);
  readonly n_btn_cancle = this.addDialogButton(this.card, modalImages, 'n_btn_cancle', -130, this.onBtnCancelClicked);
  readonly n_btn_sure = this.addDialogButton(this.card, modalImages, 'n_btn_sure', -130, this.onBtnSureClicked);
  private _titleStr = '';

  create(title: Title, content: Content, sure?: Accept | null, cancel?: Decline | null): void {
    this.setTextAndCallbacks(content, sure, cancel);
    this._titleStr = title;
    const hasOneButton = title === '1' || title === '2';
    this.n_btn_cancle.active = !hasOneButton;
    this.n_btn_sure.x = hasOneButton ? 0 : BUTTON_X;
    this.l_title.text = hasOneButton ? '' : title;
  }

  protected override staysOpenAfterSure(): boolean {
    return this._titleStr === '0';
  }
}
