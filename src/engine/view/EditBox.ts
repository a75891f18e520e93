/** A text field that the player can type in. */
import { Drawn } from './Drawn';

export class EditBox extends Drawn {
  placeholder = '';
  /** 0: no limit. */
  maxLength = 0;
  private ownText = '';

  get text(): string {
    return this.ownText;
  }
  set text(text: string) {
    this.ownText = this.maxLength > 0 ? text.slice(0, this.maxLength) : text;
    this.requestRedraw();
  }

  override describe(): string {
    return JSON.stringify(this.ownText);
  }
}
