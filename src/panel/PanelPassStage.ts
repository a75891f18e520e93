/** Shows the number of stages passed, after the first win of every tenth stage and of those in `Enum_Gb.PassStage`. */
import { Enum_Num, Enum_Panel } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { addNode, addNumber, setLook } from '../common/widgets/parts';
import { TData } from '../save/TData';
import { offlineUI } from './GiftCard';
import { PanelBase } from './PanelBase';
import { addDarkOverlay, addMainButton, makeButton } from './parts';

export class PanelPassStage extends PanelBase {
  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = offlineUI.add(this.node, 'PanelPassStage', {}, 'ui');
  readonly lab_stage = addNode(this.body, 'lab_stage', { y: 20 });
  readonly btn_close = makeButton(
    offlineUI.add(this.body, 'btn_close', { x: 204, y: 220 }),
    this.onBtnCloseClick,
    this,
  );
  readonly btn_next = addMainButton(
    this.body,
    'btn_next',
    offlineUI,
    'btn_next',
    { y: -188 },
    this.onBtnCloseClick,
    this,
  );

  create(closed: (kind: number) => void): void {
    this.setCloseCall(closed);
  }

  override start(): void {
    this._panelType = Enum_Panel.PassStage;
    const passed = TData.getMaxPassStage();
    addNumber(this.lab_stage, Enum_Num.PassStage, { atlas: GValue.Atlas_HomeUI, spacing: 2 }).setString(`${passed}`);
    if (passed >= 100) setLook(this.lab_stage, { scale: 0.8 });
  }

  onBtnCloseClick(): void {
    this.close({ interstitial: true });
  }
}
