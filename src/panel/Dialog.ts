/** A text with the buttons "Cancel" and "Sure", each with a callback of its own. */
import type { Label, Node } from '../engine';
import { PanelBase } from './PanelBase';

type Answer = (() => void) | null | undefined;

export abstract class Dialog extends PanelBase {
  l_content!: Label;
  n_btn_cancle!: Node;
  n_btn_sure!: Node;
  private _sureCall: Answer;
  private _cancelCall: Answer;

  protected ask(content: string, sure: Answer, cancel: Answer): void {
    this.l_content.text = content;
    this._sureCall = sure;
    this._cancelCall = cancel;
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
