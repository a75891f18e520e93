/** Popup that asks the player to accept the privacy policy and the terms of service. Each has a button. */
import { Enum_Panel } from '../../common/CommonEnum';
import { warn } from '../../common/log';
import { settings } from '../../common/settings';
import { AtlasImages } from '../../common/widgets/parts';
import { GSDK } from '../../platform/GSDK';
import { TData } from '../../save/TData';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay, makeButton } from '../parts';

export const privacyUI = new AtlasImages('images/privacy/package_privacy', [
  'bg',
  'btn_user',
  'btn_privacy',
  'btn_accept',
]);

const Press = { accept: 0, privacy: 1, user: 2 } as const;

export class PanelPrivacy extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/PanelPrivacy';
  override _panelType = Enum_Panel.Privacy;
  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = privacyUI.add(this.node, 'bg');

  constructor() {
    super();
    makeButton(privacyUI.add(this.body, 'btn_user', { x: -122, y: -58 }), () => this.onBtnClicked(Press.user), this);
    makeButton(
      privacyUI.add(this.body, 'btn_privacy', { x: 122, y: -58 }),
      () => this.onBtnClicked(Press.privacy),
      this,
    );
    makeButton(privacyUI.add(this.body, 'btn_accept', { y: -168 }), () => this.onBtnClicked(Press.accept), this);
  }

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
  else warn(`can't open the page ${path}: the setting TOLVANE_POLICIES must name its server`);
}
