import { EnemyHurtState } from '../../../common/Types';
import type { WeaponTraits } from '../WeaponTraits';

export const mecha: WeaponTraits = {
  blades: {
    image: { rotation: 0, scaleX: 0.84, scaleY: 0.84, z: 1 },
    collider: { rotation: -90 },
  },
  charge: {
    skeletons: [
      { path: 'skel/skel_dw_mecha/skel_dw_mecha' },
      { path: 'skel/skel_dw_mecha_smoke/skel_dw_mecha_smoke', playedByWeapon: true },
    ],
    animation: 'play1',
    idle: 'idle1',
    callsBackAt: 'end',
  },
  bladePush: EnemyHurtState.Normal,
  effectOnEnemy: null,
  popupRing: 'never',
  homeEntrance: { delay: 0.2, name: 'grow' },
};
