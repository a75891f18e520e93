/** Brings the hero. */
import { register } from '../../engine';
import { CEntityPlayer } from './CEntityPlayer';
import { defineHeroPrefabs } from './prefabs';

export function registerHero(): void {
  register('CEntityPlayer', CEntityPlayer);
  defineHeroPrefabs();
}
