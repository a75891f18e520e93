import { type Class, type Component, register } from '../engine';
import type { ResultPopups } from '../services/popupTypes';
import { PanelFriend } from './PanelFriend';
import { PanelLevelGuide } from './PanelLevelGuide';
import { PanelNew } from './PanelNew';
import { PanelOver } from './PanelOver';
import { PanelRevive } from './PanelRevive';
import { defineResultPrefabs } from './prefabs';

const popups: Readonly<Record<keyof ResultPopups, Class<Component>>> = {
  PanelFriend,
  PanelLevelGuide,
  PanelNew,
  PanelOver,
  PanelRevive,
};

export function registerResult(): void {
  for (const [name, type] of Object.entries(popups)) register(name, type);
  defineResultPrefabs();
}
