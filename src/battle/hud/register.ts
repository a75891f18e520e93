import { defineScreen } from '../../common/widgets/parts';
import { definePrefab, register } from '../../engine';
import { EffectUI } from './EffectUI';
import { GameUI } from './GameUI';
import { GuideUI } from './GuideUI';
import { gameUI, guideUI } from './pictures';
import { buildHud } from './prefab';

export function registerHud(): void {
  register('GameUI', GameUI);
  register('EffectUI', EffectUI);
  definePrefab('prefab/ui/GameUI', [gameUI.need], buildHud);
  defineScreen('prefab/ui/GuideUI', GuideUI, [guideUI.need]);
}
