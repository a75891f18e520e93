import { gameUI, guideUI } from '../battle/hud/pictures';
import { type AssetRef, type Class, type Component, definePrefab, register } from '../engine';
import type { ResultPopups } from '../services/popupTypes';
import { PanelFriend } from './PanelFriend';
import { PanelLevelGuide } from './PanelLevelGuide';
import { PanelNew } from './PanelNew';
import { PanelOver } from './PanelOver';
import { PanelRevive } from './PanelRevive';
import { friendUI, newUI, overUI } from './pictures';

/** With what each shows beside the HUD's pictures. */
const popups: Readonly<Record<keyof ResultPopups, readonly [Class<Component>, ...needs: AssetRef[]]>> = {
  PanelOver: [PanelOver, overUI.need],
  PanelRevive: [PanelRevive],
  PanelNew: [PanelNew, newUI.need],
  PanelLevelGuide: [PanelLevelGuide, guideUI.need],
  PanelFriend: [PanelFriend, friendUI.need],
};

export function registerResult(): void {
  for (const [name, [type, ...needs]] of Object.entries(popups)) {
    register(name, type);
    definePrefab(`prefab/ui/${name}`, [gameUI.need, ...needs], (root) => void root.getOrAdd(type));
  }
}
