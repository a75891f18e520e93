import { register } from '../../engine';
import { CEnemyEffect, defineEnemyEffect } from './CEnemyEffect';
import { CEntityDWLaserTarget } from './CEntityDWLaserTarget';
import { CEntityBossSpider } from './spider/CEntityBossSpider';

export function registerBosses(): void {
  register('CEnemyEffect', CEnemyEffect);
  register('CEntityDWLaserTarget', CEntityDWLaserTarget);
  register('CEntityBossSpider', CEntityBossSpider);
  defineEnemyEffect();
}
