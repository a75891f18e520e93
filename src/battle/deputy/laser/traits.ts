import { EnemyAnim, EnemyHurtState } from '../../../common/Types';
import { angleTo } from '../../enemy/hitPoint';
import { positionOnEnemyLayer } from '../../enemy/places';
import { subtract, unitVector } from '../../motion/headings';
import type { WeaponTraits } from '../WeaponTraits';

export const laser: WeaponTraits = {
  blades: {
    image: { rotation: 90, anchorX: 1 },
    collider: { rotation: 90, y: 50 },
    boosted: 'frame',
    boostedY: -20,
  },
  charge: null,
  bladePush: EnemyHurtState.Laser,
  effectOnEnemy: (enemy, source) => {
    const towardsHero = unitVector(subtract(enemy.player!.getPositionForMap(), positionOnEnemyLayer(enemy.node)));
    enemy._animCom.addAnimAct(EnemyAnim.HurtLaser, towardsHero, angleTo(enemy, source));
  },
  popupRing: { frame: 'dw2', distance: 0, anchorX: 1, middle: 'dw2_0' },
  homeEntrance: { delay: 0, name: 'grow' },
};
