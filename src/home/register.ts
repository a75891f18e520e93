import { hudImages } from '../battle/hud/pictures';
import { defineScreen, partRef } from '../common/widgets/parts';
import { definePrefab, registerComponent } from '../engine';
import { ArmSubUI } from './ArmSubUI';
import { HomeUI } from './HomeUI';
import { ItemProperty } from './ItemProperty';
import { MainMapUI } from './MainMapUI';
import { mapUI } from './map/pictures';
import { PropertyUI } from './PropertyUI';
import { armsubUI, homeUI, propertyUI, stageUI } from './pictures';
import { buildHomeUI } from './prefab';
import { StageUI } from './StageUI';

export function registerHome(): void {
  registerComponent('HomeUI', HomeUI);
  const parts = [partRef('StageUI'), partRef('PropertyUI'), partRef('ItemProperty'), partRef('ArmSubUI')];
  definePrefab('prefab/ui/HomeUI', [homeUI.need, hudImages.need, ...parts], buildHomeUI);
  defineScreen('prefab/ui/StageUI', StageUI, [stageUI.need]);
  defineScreen('prefab/ui/PropertyUI', PropertyUI, [propertyUI.need]);
  defineScreen('prefab/ui/ItemProperty', ItemProperty, [propertyUI.need]);
  defineScreen('prefab/ui/ArmSubUI', ArmSubUI, [armsubUI.need]);
  defineScreen('prefab/ui/MainMapUI', MainMapUI, [mapUI.need, hudImages.need]);
}
