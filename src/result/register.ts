/** Brings the popups of a stage: result, revive offer, new weapon, ally offer and the card of stage 1. */
import { register } from '../engine';
import { PanelFriend } from './PanelFriend';
import { PanelLevelGuide } from './PanelLevelGuide';
import { PanelNew } from './PanelNew';
import { PanelOver } from './PanelOver';
import { PanelRevive } from './PanelRevive';
import { defineResultPrefabs } from './prefabs';

export function registerResult(): void {
  register('PanelOver', PanelOver);
  register('PanelRevive', PanelRevive);
  register('PanelNew', PanelNew);
  register('PanelFriend', PanelFriend);
  register('PanelLevelGuide', PanelLevelGuide);
  defineResultPrefabs();
}
