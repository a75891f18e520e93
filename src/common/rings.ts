/** Size and rotation speed of the hero's knife rings, and how far a hit pushes an enemy. */

/** Number of knives in the main ring at the start of a stage, and in a new edge or side ring. */
export const WeaponCount = 6;

// Radius of a ring with up to six knives, in map units, and rotation speed in degrees per second.
export const HeroRaduis = 140;
export const HeroRotateSpeed = 320;
export const EdgeRaduis = 160;
export const EdgeRotateSpeed = -320;
export const SideRaduis = 120;
export const SideRotateSpeed = 320;

/** A ring's radius grows by 5 for each knife above `WeaponCount`. */
export const ringRadius = (base: number, knives: number) => base + Math.max(0, (35 * (knives - WeaponCount)) / 7);

/** The inner ring has the blades of the second weapon. It rotates in the opposite direction, at `-HRotateSpeedIn`. */
export const HeroRaduisIn = 85;
export const HRotateSpeedIn = 320;
export const HWeaponCountIn = 6;

/** Distance by which a main knife's hit pushes an enemy: sideways, seen from the hero, and 5 degrees towards the hero. */
export const EnemyOffset = 10;
export const EnemyOffsetDegree = 5;
