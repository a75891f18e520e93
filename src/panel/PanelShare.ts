/** Asks after a share that did not count; its title is a picture. */
import type { Accept, Decline } from '../common/answers';
import { GFunc } from '../services/GFunc';
import { Dialog } from './Dialog';

export class PanelShare extends Dialog {
  static prefabPath = 'prefab/Panel/Modal/PanelShare';

  override start(): void {
    GFunc.adjustScreen(this.node);
  }

  create(content: string, sure?: Accept | null, cancel?: Decline | null): void {
    this.ask(content, sure, cancel);
  }
}
