/** Offers to double or triple the offline gold. A button for the plain amount appears a little later. */
import { Enum_ADShare, Enum_AdShareType } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { addNode } from '../common/widgets/parts';
import { act } from '../engine';
import { GSDK } from '../platform/GSDK';
import { QuilloMgr } from '../promotion/QuilloMgr';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { offlineUI } from './GiftCard';
import { PanelBase } from './PanelBase';
import { addDarkOverlay, addGoldenDigits, addMainButton, makeButton, onOfferShown } from './parts';

/** Seconds until the button without a video appears, and seconds in which it fades in. */
const BUTTON_DELAY = 2;
const BUTTON_FADE = 0.5;
const SUBSCRIBE_MESSAGE = 1;

export class PanelOffline extends PanelBase {
  static prefabPath = 'prefab/ui/PanelOffline';

  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = offlineUI.add(this.node, 'PanelOffline', {}, 'node_ui');
  readonly node_num = addNode(this.body, 'node_num', { y: -30 });
  /** Button to collect the gold without a video. It is larger than its image, which would be too small for a thumb. */
  readonly btn_normal = makeButton(
    addNode(this.body, 'btn_normal', { y: -258, width: 240, height: 88 }),
    this.get_normal,
    this,
  );
  /** Buttons for twice and three times the gold; only one is shown. `sign` is the icon of a video or a share. */
  readonly buttons = ([2, 3] as const).map((factor) => {
    const name = `btn_${factor}` as const;
    const face = addMainButton(this.body, name, offlineUI, name, { y: -150 }, this.get_factor, this);
    return { factor, button: face.parent!, sign: offlineUI.add(face, 'sp_get', { x: -126, y: 6 }, `sp_${factor}`) };
  });
  readonly btn_close = offlineUI.add(this.body, 'btn_close', { x: 244, y: 280 });

  protected override readonly isDue = () => TData.getOfflineGold() > 0;
  factor = 2;
  adShare: Enum_AdShareType = Enum_AdShareType.Ad;
  readonly com_num = addGoldenDigits(this.node_num);

  override onLoad(): void {
    GFunc.adjustScreen(this.node);
    GFunc.set_click(this.btn_close, () => this.close({ interstitial: true }), this);
    offlineUI.add(this.btn_normal, 'btn_normal');
    this.btn_normal.active = false;
  }

  /** `factor`: the gold can be doubled or tripled. `method`: whether the button shows a video's or a share's icon. */
  init(gold: number, factor: 2 | 3, method: Enum_AdShareType): void {
    this.factor = factor;
    this.adShare = method;
    this.refresh_count(gold);

    for (const { factor: buttonFactor, button, sign } of this.buttons) {
      button.active = buttonFactor === factor;
      if (method === Enum_AdShareType.Share) offlineUI.setImage(sign, 'icon_share');
    }

    this.every(1, () => this.refresh_count(TData.getOfflineGold())); // it may still grow
    onOfferShown(method, Enum_ADShare.AS_Offline);

    const showPlainButton = () => {
      Object.assign(this.btn_normal, { active: true, opacity: 0 });
      this.btn_normal.run(act.fadeTo(BUTTON_FADE, 255));
    };
    this.after(BUTTON_DELAY, showPlainButton);
  }

  refresh_count(gold: number): void {
    this.com_num.setString(GFunc.getNumString(gold));
  }

  override start(): void {
    QuilloMgr.setWXBannerShow(true);
  }

  get_normal(): void {
    if (this.btnClickAble()) this.collect(1);
  }
  get_factor(): void {
    if (!this.btnClickAble()) return;
    const goldBefore = TData.getOfflineGold();
    this.playVideoOrClose(this.adShare, Enum_ADShare.AS_Offline, () => {
      // if the player collected the plain gold during the video, the extra gold is still missing
      const collected = TData.getOfflineGold() < goldBefore ? goldBefore : 0;
      this.collect(this.factor, collected * (this.factor - 1));
    });
  }
  private collect(factor: number, extraGold = 0): void {
    GValue.HomeUI?.getOfflineGoldValue(TData.getOfflineGold() * factor + extraGold);
    this.close();
  }

  protected override onClose(): void {
    QuilloMgr.setWXBannerShow(false);
    if (!GValue.isSubscribePoped) GSDK.requestSubscribeMessage(SUBSCRIBE_MESSAGE);
    GValue.isSubscribePoped = false;
  }
}
