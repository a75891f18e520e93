/** Brings the popups; each opens by its name. */
import { gameUI } from '../battle/hud/pictures';
import { type AssetRef, type Component, definePrefab, type Node, register } from '../engine';
import { buildModal, buildShare, modalPictures, sharePictures } from './dialogs';
import { buildGift, offlineUI } from './GiftCard';
import { buildLoginDay, LoginDay, loginRewardUI } from './LoginDay';
import { addprogramUI, buildAddProgram, PanelAddProgram } from './PanelAddProgram';
import { PanelGold } from './PanelGold';
import { buildLoginReward, PanelLoginReward } from './PanelLoginReward';
import { PanelModal } from './PanelModal';
import { buildOffline, PanelOffline } from './PanelOffline';
import { buildPassStage, PanelPassStage } from './PanelPassStage';
import { PanelPower } from './PanelPower';
import { buildSetting, PanelSetting, settingUI } from './PanelSetting';
import { PanelShare } from './PanelShare';
import { buildYearGift, PanelYearGift, yearGiftUI } from './PanelYearGift';

type Popup = readonly [name: string, type: new () => Component, path: string, needs: AssetRef[], build: () => Node];

const { need: hud } = gameUI;
const popups: readonly Popup[] = [
  ['PanelModal', PanelModal, PanelModal.prefabPath, [modalPictures.need], buildModal],
  ['PanelShare', PanelShare, PanelShare.prefabPath, [sharePictures.need], buildShare],
  ['PanelGold', PanelGold, PanelGold.prefabPath, [offlineUI.need, hud], buildGift(PanelGold, 'PanelGold')],
  ['PanelPower', PanelPower, PanelPower.prefabPath, [offlineUI.need, hud], buildGift(PanelPower, 'PanelPower')],
  ['PanelOffline', PanelOffline, PanelOffline.prefabPath, [offlineUI.need, hud], buildOffline],
  ['PanelPassStage', PanelPassStage, 'prefab/ui/PanelPassStage', [offlineUI.need, hud], buildPassStage],
  ['PanelAddProgram', PanelAddProgram, 'prefab/ui/PanelAddProgram', [addprogramUI.need, hud], buildAddProgram],
  ['PanelYearGift', PanelYearGift, PanelYearGift.prefabPath, [yearGiftUI.need, hud], buildYearGift],
  ['PanelSetting', PanelSetting, PanelSetting.prefabPath, [settingUI.need, hud], buildSetting],
  ['LoginDay', LoginDay, 'prefab/ui/LoginReward/LoginDay', [loginRewardUI.need, hud], buildLoginDay],
  [
    'PanelLoginReward',
    PanelLoginReward,
    PanelLoginReward.prefabPath,
    [{ kind: 'prefab', path: 'prefab/ui/LoginReward/LoginDay' }],
    buildLoginReward,
  ],
];

export function registerPanels(): void {
  for (const [name, type, path, needs, build] of popups) {
    register(name, type);
    definePrefab(path, needs, build);
  }
}
