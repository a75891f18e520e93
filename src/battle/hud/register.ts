import { defineScreen } from '../../common/widgets/parts';
import { definePrefab, registerComponent } from '../../engine';
import { EffectUI } from './EffectUI';
import { GameUI } from './GameUI';
import { GuideUI } from './GuideUI';
import { guideImages, hudImages } from './pictures';
import { buildHud } from './prefab';

export function registerHud(): void {
  registerComponent('GameUI', GameUI);
  registerComponent('EffectUI', EffectUI);
  definePrefab('prefab/ui/GameUI', [hudImages.need], buildHud);
  defineScreen('prefab/ui/GuideUI', GuideUI, [guideImages.need]);
}
