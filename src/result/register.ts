import { guideImages, hudImages } from '../battle/hud/pictures';
import { defineScreen } from '../common/widgets/parts';
import type { AssetRef, Class, Component } from '../engine';
import type { ResultPopups } from '../services/popupTypes';
import { PanelFriend } from './PanelFriend';
import { PanelLevelGuide } from './PanelLevelGuide';
import { PanelNew } from './PanelNew';
import { PanelOver } from './PanelOver';
import { PanelRevive } from './PanelRevive';
import { friendUI, newUI, overUI } from './pictures';

/** The popups, with the images that they need in addition to those of the HUD. */
const popups: Readonly<Record<keyof ResultPopups, readonly [Class<Component>, ...needs: AssetRef[]]>> = {
  PanelOver: [PanelOver, overUI.need],
  PanelRevive: [PanelRevive],
  PanelNew: [PanelNew, newUI.need],
  PanelLevelGuide: [PanelLevelGuide, guideImages.need],
  PanelFriend: [PanelFriend, friendUI.need],
};

export function registerResult(): void {
  for (const [name, [type, ...needs]] of Object.entries(popups))
    defineScreen(`prefab/ui/${name}`, type, [hudImages.need, ...needs]);
}
