/** Size and rotation speed of the hero's knife rings, and how far a hit pushes an enemy. */

/** Number of knives that each of the hero's knife rings has at first. */
export const WeaponCount = 6;

// For rings with up to six knives: radius in map units, and usual rotation speed in degrees per second.
export const HeroRaduis = 140;
export const HeroRotateSpeed = 320;
export const EdgeRaduis = 160;
export const EdgeRotateSpeed = -320;
export const SideRaduis = 120;
export const SideRotateSpeed = 320;

/** A ring's radius grows by 5 for each knife above `WeaponCount`. */
export const ringRadius = (base: number, knives: number) => base + Math.max(0, (35 * (knives - WeaponCount)) / 7);

/** Usual values for the blades of second weapons: ring radius, rotation speed in degrees per second, number. */
export const HeroRaduisIn = 85;
export const HRotateSpeedIn = 320;
export const HWeaponCountIn = 6;

/** A hit pushes an enemy around the hero: by how many map units at most, and how many degrees inwards. */
export const EnemyOffset = 10;
export const EnemyOffsetDegree = 5;
