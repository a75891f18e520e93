import { HeroRaduisIn } from '../../../common/rings';
import { EnemyHurtState } from '../../../common/Types';
import { colliderSize } from '../blade/looks';
import type { WeaponTraits } from '../WeaponTraits';

export const wing: WeaponTraits = {
  // anchored at its inner end, so the blade grows outwards
  blades: {
    image: { rotation: -90, anchorX: 0, scaleX: 0.33, scaleY: 0.33 },
    collider: { rotation: -90, offset: colliderSize.width / 2 + 1 },
    boosted: 'frame',
  },
  charge: { skeletons: [{ path: 'skel/skel_dw_wing/skel_dw_wing' }], animation: 'play' },
  bladePush: EnemyHurtState.Wing,
  effectOnEnemy: null,
  popupRing: { frame: 'dw7', distance: HeroRaduisIn / 2, anchorX: 0, scale: 0.33 },
  homeEntrance: { delay: 0, name: 'grow' },
};
