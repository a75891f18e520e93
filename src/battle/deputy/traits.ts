import { DWType, EnemyHurtState } from '../../common/Types';
import { outward } from './blade/looks';
import { electricity } from './electricity/traits';
import { fire } from './fire/traits';
import { holy } from './holy/traits';
import { ice } from './ice/traits';
import { knife } from './knife/traits';
import { laser } from './laser/traits';
import { mecha } from './mecha/traits';
import { saw } from './saw/traits';
import { tentacles } from './tentacles/traits';
import type { WeaponTraits } from './WeaponTraits';
import { wing } from './wing/traits';

/** The traits of all second weapons. The list of their classes is in `weapons.ts`. */
export const weaponTraits: Readonly<Record<DWType, WeaponTraits>> = {
  [DWType.Knife]: knife,
  [DWType.Laser]: laser,
  [DWType.Fire]: fire,
  [DWType.Electricity]: electricity,
  [DWType.Ice]: ice,
  [DWType.Saw]: saw,
  [DWType.Wing]: wing,
  [DWType.Tentacles]: tentacles,
  [DWType.Holy]: holy,
  [DWType.Mecha]: mecha,
};

/** For weapons that only tests have. */
const plainTraits: WeaponTraits = {
  blades: outward,
  charge: null,
  bladePush: EnemyHurtState.Normal,
  effectOnEnemy: null,
  popupRing: 'blades',
  homeEntrance: { delay: 0, name: 'grow' },
};

/** `weapon` may be 0, which means that the player has no second weapon yet. */
export const traitsOf = (weapon: number): WeaponTraits => weaponTraits[weapon as DWType] ?? plainTraits;
