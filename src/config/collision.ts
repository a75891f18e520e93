/** Who can touch whom: the groups of colliding things and the pairs that are tested. */
export const groups = [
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
export type Group = (typeof groups)[number];

export const pairs: readonly (readonly [Group, Group])[] = [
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

/** Where nodes wait for their next use, on any layer: nothing touches them there. */
export const OUT_OF_PLAY = { x: -10000, y: -10000 } as const;
