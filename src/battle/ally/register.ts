import { register } from '../../engine';
import { CEntityFriend } from './first/CEntityFriend';
import { CEntityFriend4 } from './fourth/CEntityFriend4';
import { CEntityFriend2 } from './second/CEntityFriend2';
import { CEntityFriend3 } from './third/CEntityFriend3';

export function registerAllies(): void {
  register('CEntityFriend', CEntityFriend);
  register('CEntityFriend2', CEntityFriend2);
  register('CEntityFriend3', CEntityFriend3);
  register('CEntityFriend4', CEntityFriend4);
}
