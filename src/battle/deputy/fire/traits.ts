import { EnemyHurtState } from '../../../common/Types';
import { outward } from '../blade/looks';
import type { WeaponTraits } from '../WeaponTraits';

export const fire: WeaponTraits = {
  blades: { ...outward, boosted: 'frame' },
  charge: null,
  bladePush: EnemyHurtState.Fire,
  effectOnEnemy: null,
  popupRing: 'blades',
  homeEntrance: { delay: 0, name: 'grow' },
};
