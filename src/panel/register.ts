import { gameUI, guideUI } from '../battle/hud/pictures';
import { type AssetRef, type Builder, type Component, definePrefab, register } from '../engine';
import type { PanelPopups } from '../services/popupTypes';
import { buildModal, buildShare, modalPictures, sharePictures } from './dialogs';
import { buildDiamondExItem, DiamondExItem } from './exchange/DiamondExItem';
import { buildDiamondEx, exchangeUI, PanelDiamondEx } from './exchange/PanelDiamondEx';
import { buildGift, offlineUI } from './GiftCard';
import { buildInviteItem, InviteItem } from './invite/InviteItem';
import { buildInvite, PanelInvite } from './invite/PanelInvite';
import { inviteUI } from './invite/pictures';
import { buildLoginDay, LoginDay, loginRewardUI } from './LoginDay';
import { buildExport, exportUI, PanelExport } from './notices/PanelExport';
import { buildOfficial, PanelOfficial } from './notices/PanelOfficial';
import { buildPrivacy, PanelPrivacy, privacyUI } from './notices/PanelPrivacy';
import { buildRank, PanelRank, rankUI } from './notices/PanelRank';
import { buildScore, PanelScore } from './notices/PanelScore';
import { buildUpdate, PanelUpdate } from './notices/PanelUpdate';
import { addprogramUI, buildAddProgram, PanelAddProgram } from './PanelAddProgram';
import { buildCheat, PanelCheat } from './PanelCheat';
import { PanelGold } from './PanelGold';
import { buildLoading, PanelLoading } from './PanelLoading';
import { buildLoginReward, PanelLoginReward } from './PanelLoginReward';
import { PanelModal } from './PanelModal';
import { buildOffline, PanelOffline } from './PanelOffline';
import { buildPassStage, PanelPassStage } from './PanelPassStage';
import { PanelPower } from './PanelPower';
import { buildSetting, PanelSetting, settingUI } from './PanelSetting';
import { PanelShare } from './PanelShare';
import { buildYearGift, PanelYearGift, yearGiftUI } from './PanelYearGift';
import { buildGiftOffer, giftUI, PanelGift } from './shop/PanelGift';
import { buildShop, PanelShop } from './shop/PanelShop';
import { shopUI } from './shop/pictures';
import { buildShopGift, ShopGift } from './shop/ShopGift';
import { buildGiftShow, giftShowUI, ShopGiftShow } from './shop/ShopGiftShow';
import { buildShopItem, ShopItem } from './shop/ShopItem';

type Popup = readonly [type: new () => Component, path: string, needs: AssetRef[], build: Builder];

const { need: hud } = gameUI;
const prefab = (name: string): AssetRef => ({ kind: 'prefab', path: `prefab/ui/Shop/${name}` });
/** Popups, and what stands in them. */
const popups: Readonly<Record<keyof PanelPopups, Popup> & Record<string, Popup>> = {
  PanelModal: [PanelModal, PanelModal.prefabPath, [modalPictures.need], buildModal],
  PanelShare: [PanelShare, PanelShare.prefabPath, [sharePictures.need], buildShare],
  PanelLoading: [PanelLoading, PanelLoading.prefabPath, [hud], buildLoading],
  PanelGold: [PanelGold, PanelGold.prefabPath, [offlineUI.need, hud], buildGift(PanelGold, 'PanelGold')],
  PanelPower: [PanelPower, PanelPower.prefabPath, [offlineUI.need, hud], buildGift(PanelPower, 'PanelPower')],
  PanelOffline: [PanelOffline, PanelOffline.prefabPath, [offlineUI.need, hud], buildOffline],
  PanelPassStage: [PanelPassStage, 'prefab/ui/PanelPassStage', [offlineUI.need, hud], buildPassStage],
  PanelAddProgram: [PanelAddProgram, 'prefab/ui/PanelAddProgram', [addprogramUI.need, hud], buildAddProgram],
  PanelYearGift: [PanelYearGift, PanelYearGift.prefabPath, [yearGiftUI.need, hud], buildYearGift],
  PanelSetting: [PanelSetting, PanelSetting.prefabPath, [settingUI.need, hud], buildSetting],
  LoginDay: [LoginDay, 'prefab/ui/LoginReward/LoginDay', [loginRewardUI.need, hud], buildLoginDay],
  PanelLoginReward: [
    PanelLoginReward,
    PanelLoginReward.prefabPath,
    [{ kind: 'prefab', path: 'prefab/ui/LoginReward/LoginDay' }],
    buildLoginReward,
  ],
  PanelShop: [PanelShop, PanelShop.prefabPath, [shopUI.need, hud, prefab('ShopGift'), prefab('ShopItem')], buildShop],
  ShopGift: [ShopGift, 'prefab/ui/Shop/ShopGift', [shopUI.need], buildShopGift],
  ShopItem: [ShopItem, 'prefab/ui/Shop/ShopItem', [shopUI.need], buildShopItem],
  PanelGift: [PanelGift, PanelGift.prefabPath, [giftUI.need, shopUI.need, hud], buildGiftOffer],
  PanelDiamondEx: [
    PanelDiamondEx,
    PanelDiamondEx.prefabPath,
    [exchangeUI.need, hud, { kind: 'prefab', path: 'prefab/ui/Panel/DiamondEx/DiamondExItem' }],
    buildDiamondEx,
  ],
  DiamondExItem: [DiamondExItem, 'prefab/ui/Panel/DiamondEx/DiamondExItem', [exchangeUI.need], buildDiamondExItem],
  PanelInvite: [
    PanelInvite,
    PanelInvite.prefabPath,
    [inviteUI.need, hud, { kind: 'prefab', path: 'prefab/ui/Panel/Invite/InviteItem' }],
    buildInvite,
  ],
  InviteItem: [InviteItem, 'prefab/ui/Panel/Invite/InviteItem', [inviteUI.need], buildInviteItem],
  PanelRank: [PanelRank, PanelRank.prefabPath, [rankUI.need, hud], buildRank],
  PanelPrivacy: [PanelPrivacy, PanelPrivacy.prefabPath, [privacyUI.need, hud], buildPrivacy],
  PanelScore: [PanelScore, PanelScore.prefabPath, [modalPictures.need, guideUI.need, hud], buildScore],
  PanelUpdate: [PanelUpdate, PanelUpdate.prefabPath, [modalPictures.need, hud], buildUpdate],
  PanelOfficial: [
    PanelOfficial,
    'prefab/ui/PanelOfficial',
    [modalPictures.need, addprogramUI.need, hud],
    buildOfficial,
  ],
  PanelExport: [PanelExport, PanelExport.prefabPath, [exportUI.need, hud], buildExport],
  PanelCheat: [PanelCheat, 'prefab/ui/PanelCheat', [hud], buildCheat],
  ShopGiftShow: [ShopGiftShow, 'prefab/ui/Shop/ShopGiftShow', [giftShowUI.need, shopUI.need], buildGiftShow],
};

export function registerPanels(): void {
  for (const [name, [type, path, needs, build]] of Object.entries(popups)) {
    register(name, type);
    definePrefab(path, needs, build);
  }
}
