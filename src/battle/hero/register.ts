import { register } from '../../engine';
import { CEntityPlayer } from './CEntityPlayer';

export function registerHero(): void {
  register('CEntityPlayer', CEntityPlayer);
}
