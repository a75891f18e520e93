/** Asks for consent before the first game, with the two pages that say to what. */
import { Enum_Panel } from '../../common/CommonEnum';
import { warn } from '../../common/log';
import { settings } from '../../common/settings';
import { Pictures } from '../../common/widgets/parts';
import type { Node } from '../../engine';
import { GSDK } from '../../platform/GSDK';
import { TData } from '../../save/TData';
import { PanelBase } from '../PanelBase';
import { addVeil, press } from '../parts';

export const privacyUI = new Pictures('images/privacy/package_privacy', [
  'bg',
  'btn_user',
  'btn_privacy',
  'btn_accept',
]);

const Press = { accept: 0, privacy: 1, user: 2 } as const;

export class PanelPrivacy extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/PanelPrivacy';
  override _panelType = Enum_Panel.Privacy;

  onBtnClicked(button: number): void {
    if (!this.btnClickAble()) return;
    if (button === Press.accept) {
      TData.setPrivacy(true);
      this.close();
    } else openPolicy(button === Press.privacy ? '/pp/' : '/sp/');
  }
}

function openPolicy(path: string): void {
  if (settings.policies) GSDK.openUrl(settings.policies + path);
  else warn(`no host for the page ${path}: TOLVANE_POLICIES names it`);
}

export function buildPrivacy(root: Node): void {
  const card = root.getOrAdd(PanelPrivacy);
  addVeil(root, 180);
  const ui = privacyUI.add(root, 'bg');
  card.body = ui;
  press(privacyUI.add(ui, 'btn_user', { x: -122, y: -58 }), () => card.onBtnClicked(Press.user), card);
  press(privacyUI.add(ui, 'btn_privacy', { x: 122, y: -58 }), () => card.onBtnClicked(Press.privacy), card);
  press(privacyUI.add(ui, 'btn_accept', { y: -168 }), () => card.onBtnClicked(Press.accept), card);
}
