import { EnemyBuff, EnemyHurtState } from '../../../common/Types';
import { outward } from '../blade/looks';
import type { WeaponTraits } from '../WeaponTraits';

export const tentacles: WeaponTraits = {
  blades: outward,
  charge: null,
  bladePush: EnemyHurtState.Normal,
  effectOnEnemy: (enemy) => enemy.addBuff(EnemyBuff.Poison),
  popupRing: 'blades',
  homeEntrance: { delay: 0, name: 'swing' },
};
