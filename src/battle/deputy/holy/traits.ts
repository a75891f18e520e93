import { EnemyHurtState } from '../../../common/Types';
import { outward } from '../blade/looks';
import type { WeaponTraits } from '../WeaponTraits';

export const holy: WeaponTraits = {
  blades: outward,
  charge: {
    skeletons: [
      { path: 'skel/skel_holy_wing/skel_holy_wing', z: -1 },
      { path: 'skel/skel_holy_light/skel_holy_light' },
    ],
    animation: 'idle',
    callsBackAt: { event: 'sword' },
  },
  bladePush: EnemyHurtState.Normal,
  effectOnEnemy: null,
  popupRing: 'never',
  homeEntrance: { delay: 0, name: 'spin' },
};
