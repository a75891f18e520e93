/** Size and spin of the hero's knife rings, and how far a hit pushes an enemy. */

/** Knives of the main ring at stage start and of a newly added edge or side ring. */
export const WeaponCount = 6;

// Base radius in map units, spin in degrees per second.
export const HeroRaduis = 140;
export const HeroRotateSpeed = 320;
export const EdgeRaduis = 160;
export const EdgeRotateSpeed = -320;
export const SideRaduis = 120;
export const SideRotateSpeed = 320;

/** A ring grows by 5 for each knife above the number it starts with. */
export const ringRadius = (base: number, knives: number) => base + Math.max(0, (35 * (knives - WeaponCount)) / 7);

/** The inner ring carries the blades of the deputy weapon and turns at the negative of its speed. */
export const HeroRaduisIn = 85;
export const HRotateSpeedIn = 320;
export const HWeaponCountIn = 6;

/** Way that a hit enemy is pushed back, and by how many degrees past 90 the push is turned aside. */
export const EnemyOffset = 10;
export const EnemyOffsetDegree = 5;
