import { guideImages, hudImages } from '../battle/hud/pictures';
import { defineComponentPrefab, partRef } from '../common/widgets/parts';
import type { AssetRef, Component } from '../engine';
import type { PanelPopups } from '../services/popupTypes';
import { modalImages, shareImages } from './Dialog';
import { DiamondExItem } from './exchange/DiamondExItem';
import { exchangeUI, PanelDiamondEx } from './exchange/PanelDiamondEx';
import { offlineUI } from './GiftCard';
import { InviteItem } from './invite/InviteItem';
import { PanelInvite } from './invite/PanelInvite';
import { inviteUI } from './invite/pictures';
import { LoginDay, loginRewardUI } from './LoginDay';
import { exportUI, PanelExport } from './notices/PanelExport';
import { PanelOfficial } from './notices/PanelOfficial';
import { PanelPrivacy, privacyUI } from './notices/PanelPrivacy';
import { PanelRank, rankUI } from './notices/PanelRank';
import { PanelScore } from './notices/PanelScore';
import { PanelUpdate } from './notices/PanelUpdate';
import { addprogramUI, PanelAddProgram } from './PanelAddProgram';
import { PanelCheat } from './PanelCheat';
import { PanelGold } from './PanelGold';
import { PanelLoading } from './PanelLoading';
import { PanelLoginReward } from './PanelLoginReward';
import { PanelModal } from './PanelModal';
import { PanelOffline } from './PanelOffline';
import { PanelPassStage } from './PanelPassStage';
import { PanelPower } from './PanelPower';
import { PanelSetting, settingUI } from './PanelSetting';
import { PanelShare } from './PanelShare';
import { PanelYearGift, yearGiftUI } from './PanelYearGift';
import { giftUI, PanelGift } from './shop/PanelGift';
import { PanelShop } from './shop/PanelShop';
import { shopUI } from './shop/pictures';
import { ShopGift } from './shop/ShopGift';
import { giftShowUI, ShopGiftShow } from './shop/ShopGiftShow';
import { ShopItem } from './shop/ShopItem';

type Popup = readonly [type: new () => Component, path: string, ...needs: AssetRef[]];

const { need: hud } = hudImages;
/** Popups and parts of popups. */
const popups: Readonly<Record<keyof PanelPopups, Popup> & Record<string, Popup>> = {
  PanelModal: [PanelModal, PanelModal.prefabPath, modalImages.need],
  PanelShare: [PanelShare, PanelShare.prefabPath, shareImages.need],
  PanelLoading: [PanelLoading, PanelLoading.prefabPath, hud],
  PanelGold: [PanelGold, PanelGold.prefabPath, offlineUI.need, hud],
  PanelPower: [PanelPower, PanelPower.prefabPath, offlineUI.need, hud],
  PanelOffline: [PanelOffline, PanelOffline.prefabPath, offlineUI.need, hud],
  PanelPassStage: [PanelPassStage, 'prefab/ui/PanelPassStage', offlineUI.need, hud],
  PanelAddProgram: [PanelAddProgram, 'prefab/ui/PanelAddProgram', addprogramUI.need, hud],
  PanelYearGift: [PanelYearGift, PanelYearGift.prefabPath, yearGiftUI.need, hud],
  PanelSetting: [PanelSetting, PanelSetting.prefabPath, settingUI.need, hud],
  LoginDay: [LoginDay, 'prefab/ui/LoginReward/LoginDay', loginRewardUI.need, hud],
  PanelLoginReward: [PanelLoginReward, PanelLoginReward.prefabPath, partRef('LoginReward/LoginDay')],
  PanelShop: [PanelShop, PanelShop.prefabPath, shopUI.need, hud, partRef('Shop/ShopGift'), partRef('Shop/ShopItem')],
  ShopGift: [ShopGift, 'prefab/ui/Shop/ShopGift', shopUI.need],
  ShopItem: [ShopItem, 'prefab/ui/Shop/ShopItem', shopUI.need],
  PanelGift: [PanelGift, PanelGift.prefabPath, giftUI.need, shopUI.need, hud],
  PanelDiamondEx: [
    PanelDiamondEx,
    PanelDiamondEx.prefabPath,
    exchangeUI.need,
    hud,
    partRef('Panel/DiamondEx/DiamondExItem'),
  ],
  DiamondExItem: [DiamondExItem, 'prefab/ui/Panel/DiamondEx/DiamondExItem', exchangeUI.need],
  PanelInvite: [PanelInvite, PanelInvite.prefabPath, inviteUI.need, hud, partRef('Panel/Invite/InviteItem')],
  InviteItem: [InviteItem, 'prefab/ui/Panel/Invite/InviteItem', inviteUI.need],
  PanelRank: [PanelRank, PanelRank.prefabPath, rankUI.need, hud],
  PanelPrivacy: [PanelPrivacy, PanelPrivacy.prefabPath, privacyUI.need, hud],
  PanelScore: [PanelScore, PanelScore.prefabPath, modalImages.need, guideImages.need, hud],
  PanelUpdate: [PanelUpdate, PanelUpdate.prefabPath, modalImages.need, hud],
  PanelOfficial: [PanelOfficial, 'prefab/ui/PanelOfficial', modalImages.need, addprogramUI.need, hud],
  PanelExport: [PanelExport, PanelExport.prefabPath, exportUI.need, hud],
  PanelCheat: [PanelCheat, 'prefab/ui/PanelCheat', hud],
  ShopGiftShow: [ShopGiftShow, 'prefab/ui/Shop/ShopGiftShow', giftShowUI.need, shopUI.need],
};

export function registerPanels(): void {
  for (const [type, path, ...needs] of Object.values(popups)) defineComponentPrefab(path, type, needs);
}
