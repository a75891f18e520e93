import { EnemyHurtState } from '../../../common/Types';
import { prefabLook } from '../blade/looks';
import type { WeaponTraits } from '../WeaponTraits';

export const knife: WeaponTraits = {
  blades: { ...prefabLook, boosted: { frame: 'dws1_0', look: { x: 2, y: 25, rotation: 88, anchorX: 0 } } },
  charge: null,
  bladePush: EnemyHurtState.Knife,
  effectOnEnemy: null,
  popupRing: 'blades',
  homeEntrance: { delay: 0, name: 'grow' },
};
