import { guideImages, hudImages } from '../battle/hud/pictures';
import { defineComponentPrefab } from '../common/widgets/parts';
import type { AssetRef, Class, Component } from '../engine';
import type { ResultPopups } from '../services/popupTypes';
import { PanelFriend } from './PanelFriend';
import { PanelLevelGuide } from './PanelLevelGuide';
import { PanelNew } from './PanelNew';
import { PanelOver } from './PanelOver';
import { PanelRevive } from './PanelRevive';
import { friendUI, newUI, overUI } from './pictures';

/** The popups, with the atlases that are loaded before them, in addition to that of the HUD. */
const popups: Readonly<Record<keyof ResultPopups, readonly [Class<Component>, ...needs: AssetRef[]]>> = {
  PanelOver: [PanelOver, overUI.need],
  PanelRevive: [PanelRevive],
  PanelNew: [PanelNew, newUI.need],
  PanelLevelGuide: [PanelLevelGuide, guideImages.need],
  PanelFriend: [PanelFriend, friendUI.need],
};

export function registerResult(): void {
  for (const [name, [type, ...needs]] of Object.entries(popups))
    defineComponentPrefab(`prefab/ui/${name}`, type, [hudImages.need, ...needs]);
}
