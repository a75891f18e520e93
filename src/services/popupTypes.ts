/** Classes of popups, by their names. Only types are imported, so that no popup's code is loaded. A new popup also
 *  needs an entry in the `register.ts` of its folder. */
import type { MainMapUI } from '../home/MainMapUI';
import type { PanelDiamondEx } from '../panel/exchange/PanelDiamondEx';
import type { PanelInvite } from '../panel/invite/PanelInvite';
import type { PanelExport } from '../panel/notices/PanelExport';
import type { PanelPrivacy } from '../panel/notices/PanelPrivacy';
import type { PanelRank } from '../panel/notices/PanelRank';
import type { PanelScore } from '../panel/notices/PanelScore';
import type { PanelUpdate } from '../panel/notices/PanelUpdate';
import type { PanelAddProgram } from '../panel/PanelAddProgram';
import type { PanelGold } from '../panel/PanelGold';
import type { PanelLoading } from '../panel/PanelLoading';
import type { PanelLoginReward } from '../panel/PanelLoginReward';
import type { PanelModal } from '../panel/PanelModal';
import type { PanelOffline } from '../panel/PanelOffline';
import type { PanelPassStage } from '../panel/PanelPassStage';
import type { PanelPower } from '../panel/PanelPower';
import type { PanelSetting } from '../panel/PanelSetting';
import type { PanelShare } from '../panel/PanelShare';
import type { PanelYearGift } from '../panel/PanelYearGift';
import type { PanelGift } from '../panel/shop/PanelGift';
import type { PanelShop } from '../panel/shop/PanelShop';
import type { PanelFriend } from '../result/PanelFriend';
import type { PanelLevelGuide } from '../result/PanelLevelGuide';
import type { PanelNew } from '../result/PanelNew';
import type { PanelOver } from '../result/PanelOver';
import type { PanelRevive } from '../result/PanelRevive';

export interface PanelPopups {
  PanelAddProgram: PanelAddProgram;
  PanelDiamondEx: PanelDiamondEx;
  PanelExport: PanelExport;
  PanelGift: PanelGift;
  PanelGold: PanelGold;
  PanelInvite: PanelInvite;
  PanelLoading: PanelLoading;
  PanelLoginReward: PanelLoginReward;
  PanelModal: PanelModal;
  PanelOffline: PanelOffline;
  PanelPassStage: PanelPassStage;
  PanelPower: PanelPower;
  PanelPrivacy: PanelPrivacy;
  PanelRank: PanelRank;
  PanelScore: PanelScore;
  PanelSetting: PanelSetting;
  PanelShare: PanelShare;
  PanelShop: PanelShop;
  PanelUpdate: PanelUpdate;
  PanelYearGift: PanelYearGift;
}
export interface ResultPopups {
  PanelFriend: PanelFriend;
  PanelLevelGuide: PanelLevelGuide;
  PanelNew: PanelNew;
  PanelOver: PanelOver;
  PanelRevive: PanelRevive;
}
export interface Popups extends PanelPopups, ResultPopups {
  MainMapUI: MainMapUI;
}
