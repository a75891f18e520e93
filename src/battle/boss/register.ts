import { register } from '../../engine';
import { CEnemyEffect, defineEnemyEffect } from './CEnemyEffect';
import { CEntityDWLaserTarget } from './CEntityDWLaserTarget';

export function registerBosses(): void {
  register('CEnemyEffect', CEnemyEffect);
  register('CEntityDWLaserTarget', CEntityDWLaserTarget);
  defineEnemyEffect();
}
