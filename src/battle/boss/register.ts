/** Brings what bosses share: their bursts, and what second weapons aim at. */
import { register } from '../../engine';
import { CEnemyEffect, defineEnemyEffect } from './CEnemyEffect';
import { CEntityDWLaserTarget } from './CEntityDWLaserTarget';

export function registerBosses(): void {
  register('CEnemyEffect', CEnemyEffect);
  register('CEntityDWLaserTarget', CEntityDWLaserTarget);
  defineEnemyEffect();
}
