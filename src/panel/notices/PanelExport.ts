/** Popup that invites the player to download the game as an app. */
import { AtlasImages } from '../../common/widgets/parts';
import { GFunc } from '../../services/GFunc';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay, makeButton } from '../parts';

export const exportUI = new AtlasImages('images/exportUI/package_exportui', [
  'title',
  'icon',
  'text',
  'btn_download',
  'btn_close',
]);

const Press = { close: 0, download: 1 } as const;

export class PanelExport extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/PanelExport';

  constructor() {
    super();
    addDarkOverlay(this.node, 225);
    exportUI.add(this.node, 'title', { y: 330 });
    exportUI.add(this.node, 'icon', { y: 120 });
    exportUI.add(this.node, 'text', { y: -90 });
    makeButton(exportUI.add(this.node, 'btn_download', { y: -250 }), () => this.onBtnClicked(Press.download), this);
    makeButton(exportUI.add(this.node, 'btn_close', { x: 290, y: 470 }), () => this.onBtnClicked(Press.close), this);
  }

  override start(): void {
    GFunc.adjustScreen(this.node);
  }

  /** The download button starts no download yet. */
  onBtnClicked(button: number): void {
    if (this.btnClickAble() && button === Press.close) this.close();
  }
}
