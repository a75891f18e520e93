import { HeroRaduisIn } from '../../../common/rings';
import { EnemyAnim, EnemyHurtState } from '../../../common/Types';
import { GAudio } from '../../../services/GAudio';
import { angleTo, pointOfHit } from '../../enemy/hitPoint';
import { outward } from '../blade/looks';
import type { WeaponTraits } from '../WeaponTraits';

/** Rough distance from a saw's centre at which its hits show. */
const REACH = 40;

export const saw: WeaponTraits = {
  blades: { ...outward, boosted: 'frame' },
  charge: {
    skeletons: [{ path: 'skel/skel_dw_saw/skel_dw_saw' }],
    animation: 'play',
    callsBackAt: { event: 'chuxian' },
    dropsCallbackWhenHidden: true,
  },
  bladePush: EnemyHurtState.Saw,
  effectOnEnemy: (enemy, source) => {
    if (enemy._animCom.hasAnimAct(EnemyAnim.HurtSaw)) return;
    enemy._animCom.addAnimAct(EnemyAnim.HurtSaw, pointOfHit(enemy, source, REACH), angleTo(enemy, source));
    GAudio.playEnemyHurtSound();
  },
  popupRing: { frame: 'dw6', distance: HeroRaduisIn },
  homeEntrance: { delay: 0.2, name: 'cut' },
};
