import type { EnemyHurtState } from '../../common/Types';
import type { Node } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { BladeLook } from './blade/looks';

/** What makes a second weapon, besides its class, images, sounds and table rows. Each weapon has its traits in the file
 *  `traits.ts` of its own folder. */
export interface WeaponTraits {
  blades: BladeLook;
  /** The animation around the hero while the weapon charges up; null if there is none. */
  charge: Charge | null;
  /** How the blades push an enemy. `Normal`: like the main knife ring. */
  bladePush: EnemyHurtState;
  /** What a hit by the weapon's effect (a beam, ice …) does besides hurting and slowing the enemy. */
  effectOnEnemy: HitEffect | null;
  /** The ring in the popup that presents the new weapon. `blades`: six of its blades. `never`: no stage unlocks this
   *  weapon, so the game never shows the popup for it. */
  popupRing: PopupRing | 'blades' | 'never';
  /** How the weapon enters when the player selects it on the home screen. `delay`: seconds from the hero's change of
   *  costume to the weapon's animation. `name`: how its ring opens, in `DeputySwitch.openRing`; `cut` and `spin`
   *  show images of the weapons Saw and Holy. */
  homeEntrance: { delay: number; name: 'grow' | 'cut' | 'spin' | 'swing' };
}

/** Skeletons around the hero, for second weapons that charge up. */
export interface Charge {
  /** Skeletons to load before the weapon charges. Its own code plays those that are marked `playedByWeapon`. */
  skeletons: readonly { path: string; z?: number; playedByWeapon?: true }[];
  /** Name of the animation that is played once for each charge. */
  animation: string;
  /** Name of the animation that the first of the `skeletons` repeats after `animation`. */
  idle?: string;
  hidesAtEnd?: true;
  /** When the callback is called, if at all: at each `event` of the first skeleton, or at the end of `animation`. */
  callsBackAt?: { event: string } | 'end';
  dropsCallbackWhenHidden?: true;
}

/** `source`: the node that hits, or the hero's node. */
type HitEffect = (enemy: EntityEnemy, source: Node) => void;

/** A ring of six equal parts, each `distance` away from the middle. */
interface PopupRing {
  frame: string;
  distance: number;
  anchorX?: number;
  scale?: number;
  /** Name of the image in the middle of the ring, if there is one. */
  middle?: string;
}
