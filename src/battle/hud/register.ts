import { register } from '../../engine';
import { EffectUI } from './EffectUI';
import { GameUI } from './GameUI';
import { GuideUI } from './GuideUI';
import { defineHudPrefabs } from './prefabs';

export function registerHud(): void {
  register('GameUI', GameUI);
  register('GuideUI', GuideUI);
  register('EffectUI', EffectUI);
  defineHudPrefabs();
}
