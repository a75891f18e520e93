/** Celebrates every tenth stage with the number of stages passed. */
import { Enum_Num, Enum_Panel } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { addNumber, group, place } from '../common/widgets/parts';
import type { Node } from '../engine';
import { TData } from '../save/TData';
import { offlineUI } from './GiftCard';
import { PanelBase } from './PanelBase';
import { addCall, addVeil, press } from './parts';

export class PanelPassStage extends PanelBase {
  lab_stage!: Node;

  create(closed: (kind: number) => void): void {
    this.setCloseCall(closed);
  }

  override start(): void {
    this._panelType = Enum_Panel.PassStage;
    const passed = TData.getMaxPassStage();
    addNumber(this.lab_stage, Enum_Num.PassStage, 2, GValue.Atlas_HomeUI).setString(`${passed}`);
    if (passed >= 100) place(this.lab_stage, { scale: 0.8 });
  }

  onBtnCloseClick(): void {
    this.close(true);
  }
}

/** It keeps its size on every phone. */
export function buildPassStage(root: Node): void {
  const card = root.getOrAdd(PanelPassStage);
  addVeil(root, 180);
  const ui = offlineUI.add(root, 'PanelPassStage', {}, 'ui');
  card.body = ui;
  card.lab_stage = group(ui, 'lab_stage', { y: 20 });
  press(offlineUI.add(ui, 'btn_close', { x: 204, y: 220 }), card.onBtnCloseClick, card);
  addCall(ui, 'btn_next', offlineUI, 'btn_next', { y: -188 }, card.onBtnCloseClick, card);
}
