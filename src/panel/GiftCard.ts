/** Base of `PanelGold` and `PanelPower`, which show the amount of a gift, a claim button and a close button. */
import { type Enum_ADShare, Enum_AdShareType } from '../common/CommonEnum';
import { AtlasImages, addNode } from '../common/widgets/parts';
import { GSDK } from '../platform/GSDK';
import { QuilloMgr } from '../promotion/QuilloMgr';
import { GFunc } from '../services/GFunc';
import { PanelBase } from './PanelBase';
import { addDarkOverlay, addGoldenDigits, addMainButton, onOfferShown } from './parts';

/** Images of four popups. Each popup's background has the name of its class. */
export const offlineUI = new AtlasImages('images/offline/package_offline', [
  'PanelGold',
  'PanelPower',
  'PanelOffline',
  'PanelPassStage',
  'btn_get',
  'font_collect',
  'sp_get',
  'icon_share',
  'btn_2',
  'btn_3',
  'btn_normal',
  'btn_next',
  'btn_close',
]);

export abstract class GiftCard extends PanelBase {
  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = offlineUI.add(this.node, this.node.name as 'PanelGold' | 'PanelPower', {}, 'node_ui');
  readonly node_num = addNode(this.body, 'node_num', { y: -40 });
  readonly face = addMainButton(this.body, 'btn_get', offlineUI, 'btn_get', { y: -190 }, this.get_normal, this);
  readonly sp_get = offlineUI.add(this.face, 'sp_get', { x: -101, y: 6 });
  readonly words = offlineUI.add(this.face, 'font_collect', { x: 36, y: 6 });
  readonly btn_close = offlineUI.add(this.body, 'btn_close', { x: 244, y: 250 });

  adShare: Enum_AdShareType = Enum_AdShareType.Ad;
  count = 0;
  protected abstract readonly point: Enum_ADShare;
  /** Whether the close button asks the shell for an interstitial ad. */
  protected abstract readonly endsWithAd: boolean;

  override onLoad(): void {
    GFunc.set_click(this.btn_close, () => this.close({ interstitial: this.endsWithAd }), this);
  }

  protected showOffer(count: number, method: Enum_AdShareType): void {
    this.count = count;
    this.adShare = method;
    addGoldenDigits(this.node_num).setString(GFunc.getNumString(count));
    if (method === Enum_AdShareType.Share) offlineUI.setImage(this.sp_get, 'icon_share');
    onOfferShown(method, this.point);
  }

  override start(): void {
    GFunc.adjustScreen(this.node);
    QuilloMgr.setWXBannerShow(true);
    GSDK.showGridAd();
  }

  get_normal(): void {
    if (!this.btnClickAble()) return;
    this.playVideoOrClose(this.adShare, this.point, () => {
      this.giveGift();
      this.close();
    });
  }
  protected abstract giveGift(): void;

  protected override onClose(): void {
    QuilloMgr.setWXBannerShow(false);
    GSDK.hideGridAd();
  }
}
