/** A dialog with a title, which may also be a code: with "1" and "2" there is nothing to cancel, and "0" stays open
 *  until it is cancelled. */
import type { Accept, Content, Decline, Title } from '../common/answers';
import type { Label } from '../engine';
import { Dialog } from './Dialog';

export class PanelModal extends Dialog {
  static prefabPath = 'prefab/Panel/Modal/PanelModal';
  l_title!: Label;
  /** Place of the "Sure" button beside the other one. */
  sureX = 0;
  private _titleStr = '';

  create(title: Title, content: Content, sure?: Accept | null, cancel?: Decline | null): void {
    this.ask(content, sure, cancel);
    this._titleStr = title;
    const single = title === '1' || title === '2';
    this.n_btn_cancle.active = !single;
    this.n_btn_sure.x = single ? 0 : this.sureX;
    this.l_title.text = single ? '' : title;
  }

  protected override staysAfterSure(): boolean {
    return this._titleStr === '0';
  }
}
