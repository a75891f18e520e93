import { gameUI } from '../battle/hud/pictures';
import { type AssetRef, definePrefab, register } from '../engine';
import { ArmSubUI, buildArmSubUI } from './ArmSubUI';
import { HomeUI } from './HomeUI';
import { buildItemProperty, ItemProperty } from './ItemProperty';
import { MainMapUI } from './MainMapUI';
import { mapUI } from './map/pictures';
import { buildMainMapUI } from './map/prefab';
import { buildPropertyUI, PropertyUI } from './PropertyUI';
import { armsubUI, homeUI, propertyUI, stageUI } from './pictures';
import { buildHomeUI } from './prefab';
import { buildStageUI, StageUI } from './StageUI';

const part = (name: string): AssetRef => ({ kind: 'prefab', path: `prefab/ui/${name}` });

export function registerHome(): void {
  register('HomeUI', HomeUI);
  register('MainMapUI', MainMapUI);
  register('StageUI', StageUI);
  register('PropertyUI', PropertyUI);
  register('ItemProperty', ItemProperty);
  register('ArmSubUI', ArmSubUI);
  const parts = [part('StageUI'), part('PropertyUI'), part('ItemProperty'), part('ArmSubUI')];
  definePrefab('prefab/ui/HomeUI', [homeUI.need, gameUI.need, ...parts], buildHomeUI);
  definePrefab('prefab/ui/StageUI', [stageUI.need], buildStageUI);
  definePrefab('prefab/ui/PropertyUI', [propertyUI.need], buildPropertyUI);
  definePrefab('prefab/ui/ItemProperty', [propertyUI.need], buildItemProperty);
  definePrefab('prefab/ui/ArmSubUI', [armsubUI.need], buildArmSubUI);
  definePrefab('prefab/ui/MainMapUI', [mapUI.need, gameUI.need], buildMainMapUI);
}
