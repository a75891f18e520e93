/** Brings the home screen with its parts. */
import { type AssetRef, definePrefab, Node, register } from '../engine';
import { ArmSubUI, buildArmSubUI } from './ArmSubUI';
import { HomeUI } from './HomeUI';
import { buildItemProperty, ItemProperty } from './ItemProperty';
import { buildPropertyUI, PropertyUI } from './PropertyUI';
import { armsubUI, homeUI, propertyUI, stageUI } from './pictures';
import { buildHomeUI, gameUI } from './prefab';
import { buildStageUI, StageUI } from './StageUI';

const part = (name: string): AssetRef => ({ kind: 'prefab', path: `prefab/ui/${name}` });

export function registerHome(): void {
  register('HomeUI', HomeUI);
  register('StageUI', StageUI);
  register('PropertyUI', PropertyUI);
  register('ItemProperty', ItemProperty);
  register('ArmSubUI', ArmSubUI);
  const parts = [part('StageUI'), part('PropertyUI'), part('ItemProperty'), part('ArmSubUI')];
  definePrefab('prefab/ui/HomeUI', [homeUI.need, gameUI, ...parts], buildHomeUI);
  definePrefab('prefab/ui/StageUI', [stageUI.need], buildStageUI);
  definePrefab('prefab/ui/PropertyUI', [propertyUI.need], buildPropertyUI);
  definePrefab('prefab/ui/ItemProperty', [propertyUI.need], buildItemProperty);
  definePrefab('prefab/ui/ArmSubUI', [armsubUI.need], buildArmSubUI);
  // The start waits for the stage map.
  definePrefab('prefab/ui/MainMapUI', [], () => new Node());
}
