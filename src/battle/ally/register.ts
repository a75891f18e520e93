import { register } from '../../engine';
import { CEntityFriend } from './first/CEntityFriend';

export function registerAllies(): void {
  register('CEntityFriend', CEntityFriend);
}
