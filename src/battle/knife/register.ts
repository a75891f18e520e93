import { register } from '../../engine';
import { CEntityKnife } from './CEntityKnife';

export function registerKnives(): void {
  register('CEntityKnife', CEntityKnife);
}
