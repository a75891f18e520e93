/** Brings what passes touches on to whoever they concern. */
import { register } from '../../engine';
import { CHeroCollisionHandleSystem } from './CHeroCollisionHandleSystem';
import { CHeroCollisionWallListener } from './CHeroCollisionWallListener';
import { CKnifeCollisionHandleSystem } from './CKnifeCollisionHandleSystem';
import { CNodeCollider } from './CNodeCollider';
import { DeputyWeaponCollisionHandleSys } from './DeputyWeaponCollisionHandleSys';

export function registerContact(): void {
  register('CNodeCollider', CNodeCollider);
  register('CHeroCollisionWallListener', CHeroCollisionWallListener);
  register('CHeroCollisionHandleSystem', CHeroCollisionHandleSystem);
  register('CKnifeCollisionHandleSystem', CKnifeCollisionHandleSystem);
  register('DeputyWeaponCollisionHandleSys', DeputyWeaponCollisionHandleSys);
}
