/** Invites to take the game along as an app. */
import { Pictures } from '../../common/widgets/parts';
import type { Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { PanelBase } from '../PanelBase';
import { addVeil, press } from '../parts';

export const exportUI = new Pictures('images/exportUI/package_exportui', [
  'title',
  'icon',
  'text',
  'btn_download',
  'btn_close',
]);

const Press = { close: 0, download: 1 } as const;

export class PanelExport extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/PanelExport';

  override start(): void {
    GFunc.adjustScreen(this.node);
  }

  /** There is no app to load yet. */
  onBtnClicked(button: number): void {
    if (this.btnClickAble() && button === Press.close) this.close();
  }
}

export function buildExport(root: Node): void {
  const card = root.getOrAdd(PanelExport);
  addVeil(root, 225);
  exportUI.add(root, 'title', { y: 330 });
  exportUI.add(root, 'icon', { y: 120 });
  exportUI.add(root, 'text', { y: -90 });
  press(exportUI.add(root, 'btn_download', { y: -250 }), () => card.onBtnClicked(Press.download), card);
  press(exportUI.add(root, 'btn_close', { x: 290, y: 470 }), () => card.onBtnClicked(Press.close), card);
}
