/** The collision groups, and the pairs of groups whose colliders can touch. */
export const collisionGroups = [
  'default',
  'hero',
  'knife',
  'prop',
  'wall',
  'landKnife',
  'otherKnife',
  'enemy',
  'ui',
  'deputyWeapon',
  'block',
  'iceGland',
  'cage',
] as const;
export type Group = (typeof collisionGroups)[number];

export const collidingPairs: readonly (readonly [Group, Group])[] = [
  ['block', 'enemy'],
  ['block', 'hero'],
  ['block', 'iceGland'],
  ['block', 'landKnife'],
  ['block', 'prop'],
  ['cage', 'deputyWeapon'],
  ['cage', 'knife'],
  ['deputyWeapon', 'enemy'],
  ['enemy', 'iceGland'],
  ['enemy', 'knife'],
  ['enemy', 'wall'],
  ['hero', 'otherKnife'],
  ['hero', 'wall'],
  ['iceGland', 'wall'],
  ['knife', 'otherKnife'],
  ['landKnife', 'wall'],
  ['prop', 'wall'],
];

/** A position for unused nodes, far outside the view on every layer. */
export const OUT_OF_PLAY = { x: -10000, y: -10000 } as const;
