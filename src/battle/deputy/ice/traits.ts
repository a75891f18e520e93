import { EnemyBuff, EnemyHurtState } from '../../../common/Types';
import { outward } from '../blade/looks';
import type { WeaponTraits } from '../WeaponTraits';

export const ice: WeaponTraits = {
  blades: { ...outward, boosted: 'frame' },
  charge: {
    skeletons: [{ path: 'skel/skel_ice_xuli/skel_ice_xuli' }],
    animation: 'play',
    hidesAtEnd: true,
    callsBackAt: { event: 'xuli' },
    dropsCallbackWhenHidden: true,
  },
  bladePush: EnemyHurtState.Normal,
  effectOnEnemy: (enemy) => enemy.addBuff(EnemyBuff.Frozen),
  popupRing: 'blades',
  homeEntrance: { delay: 0, name: 'grow' },
};
