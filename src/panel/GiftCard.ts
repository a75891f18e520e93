/** A card of the home screen that gives something for a video: the amount, one button, and the way out. */
import { type Enum_ADShare, Enum_AdShareType } from '../common/CommonEnum';
import { group, Pictures } from '../common/widgets/parts';
import type { Node } from '../engine';
import { GSDK } from '../platform/GSDK';
import { QuilloMgr } from '../promotion/QuilloMgr';
import { GFunc } from '../services/GFunc';
import { PanelBase } from './PanelBase';
import { addCall, addTreasure, addVeil, reportOffer } from './parts';

/** Cards are called like their popups. */
export const offlineUI = new Pictures('images/offline/package_offline', [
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
  // --- Set by the prefab
  node_num!: Node;
  sp_get!: Node;
  btn_close!: Node;

  adShare: Enum_AdShareType = Enum_AdShareType.Ad;
  count = 0;
  protected abstract readonly point: Enum_ADShare;
  /** The close button asks for the big advertisement first. */
  protected abstract readonly endsWithAd: boolean;

  override onLoad(): void {
    GFunc.set_click(this.btn_close, () => this.close(this.endsWithAd), this);
  }

  protected show(count: number, method: Enum_AdShareType): void {
    this.count = count;
    this.adShare = method;
    addTreasure(this.node_num).setString(GFunc.getNumString(count));
    if (method === Enum_AdShareType.Share) offlineUI.show(this.sp_get, 'icon_share');
    reportOffer(method, this.point);
  }

  override start(): void {
    GFunc.adjustScreen(this.node);
    QuilloMgr.setWXBannerShow(true);
    GSDK.showGridAd();
  }

  get_normal(): void {
    if (!this.rewardAble()) return;
    this.playVideo(this.adShare, this.point, () => {
      this.give();
      this.close();
    });
  }
  protected abstract give(): void;

  protected override onClose(): void {
    QuilloMgr.setWXBannerShow(false);
    GSDK.hideGridAd();
  }
}

export const buildGift =
  (type: new () => GiftCard, picture: 'PanelGold' | 'PanelPower') =>
  (root: Node): void => {
    const card = root.getOrAdd(type);
    addVeil(root, 180);
    const ui = offlineUI.add(root, picture, {}, 'node_ui');
    card.body = ui;
    card.node_num = group(ui, 'node_num', { y: -40 });
    const face = addCall(ui, 'btn_get', offlineUI, 'btn_get', { y: -190 }, card.get_normal, card);
    card.sp_get = offlineUI.add(face, 'sp_get', { x: -101, y: 6 });
    offlineUI.add(face, 'font_collect', { x: 36, y: 6 });
    card.btn_close = offlineUI.add(ui, 'btn_close', { x: 244, y: 250 });
  };
