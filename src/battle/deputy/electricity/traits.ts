import { EnemyHurtState } from '../../../common/Types';
import { outward } from '../blade/looks';
import type { WeaponTraits } from '../WeaponTraits';

export const electricity: WeaponTraits = {
  blades: { ...outward, boosted: 'frame' },
  charge: {
    skeletons: [{ path: 'skel/skel_dw_ele/skel_dw_ele' }],
    animation: 'play',
    idle: 'idle',
    callsBackAt: 'end',
  },
  bladePush: EnemyHurtState.Normal,
  effectOnEnemy: (enemy) => enemy._animCom.playElectricityAct(),
  popupRing: 'blades',
  homeEntrance: { delay: 0, name: 'grow' },
};
