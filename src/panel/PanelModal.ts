/** A dialog with a title. Some titles are codes: "1" and "2" hide the title and the cancel button; with "0" the dialog stays
 *  open until the player cancels it. */
import type { Accept, Content, Decline, Title } from '../common/answers';
import { addLabel, addNode, INK } from '../common/widgets/parts';
import { ASIDE, addDark, addSentence, Dialog, modalPictures } from './Dialog';

export class PanelModal extends Dialog {
  static prefabPath = 'prefab/Panel/Modal/PanelModal';
  readonly shield = addDark(this.node, modalPictures);
  readonly card = addNode(this.node, 'card');
  readonly bg = modalPictures.add(this.card, 'bg');
  readonly l_title = addLabel(this.card, 'l_title', '', 44, { y: 150, color: INK });
  readonly l_content = addSentence(this.card, 30);
  readonly n_btn_cancle = this.addAnswer(this.card, modalPictures, 'n_btn_cancle', -130, this.onBtnCancelClicked);
  readonly n_btn_sure = this.addAnswer(this.card, modalPictures, 'n_btn_sure', -130, this.onBtnSureClicked);
  private _titleStr = '';

  create(title: Title, content: Content, sure?: Accept | null, cancel?: Decline | null): void {
    this.ask(content, sure, cancel);
    this._titleStr = title;
    const single = title === '1' || title === '2';
    this.n_btn_cancle.active = !single;
    this.n_btn_sure.x = single ? 0 : ASIDE;
    this.l_title.text = single ? '' : title;
  }

  protected override staysAfterSure(): boolean {
    return this._titleStr === '0';
  }
}
