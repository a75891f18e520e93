/** Brings the battle's scene and what holds it together. */
import { register } from '../../engine';
import { CEntityWorld } from './CEntityWorld';
import { CHRotate } from './CHRotate';
import { ShadowOwnerComponent } from './ShadowOwnerComponent';
import { defineGame } from './scene';
import { WorldEffectSystem } from './WorldEffectSystem';

/**
 * Hands four classes to the engine, each under a string equal to its class name, and calls
 * `defineGame` last, once all four names are registered.
 */
export function registerWorld(): void {
  register('CEntityWorld', CEntityWorld);
  register('CHRotate', CHRotate);
  register('ShadowOwnerComponent', ShadowOwnerComponent);
  register('WorldEffectSystem', WorldEffectSystem);
  defineGame();
}
