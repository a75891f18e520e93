import { gameUI } from '../battle/hud/pictures';
import { defineScreen } from '../common/widgets/parts';
import { type AssetRef, definePrefab, register } from '../engine';
import { ArmSubUI } from './ArmSubUI';
import { HomeUI } from './HomeUI';
import { ItemProperty } from './ItemProperty';
import { MainMapUI } from './MainMapUI';
import { mapUI } from './map/pictures';
import { PropertyUI } from './PropertyUI';
import { armsubUI, homeUI, propertyUI, stageUI } from './pictures';
import { buildHomeUI } from './prefab';
import { StageUI } from './StageUI';

const part = (name: string): AssetRef => ({ kind: 'prefab', path: `prefab/ui/${name}` });

export function registerHome(): void {
  register('HomeUI', HomeUI);
  const parts = [part('StageUI'), part('PropertyUI'), part('ItemProperty'), part('ArmSubUI')];
  definePrefab('prefab/ui/HomeUI', [homeUI.need, gameUI.need, ...parts], buildHomeUI);
  defineScreen('prefab/ui/StageUI', StageUI, [stageUI.need]);
  defineScreen('prefab/ui/PropertyUI', PropertyUI, [propertyUI.need]);
  defineScreen('prefab/ui/ItemProperty', ItemProperty, [propertyUI.need]);
  defineScreen('prefab/ui/ArmSubUI', ArmSubUI, [armsubUI.need]);
  defineScreen('prefab/ui/MainMapUI', MainMapUI, [mapUI.need, gameUI.need]);
}
