/** A wall's collider, before a map changes it: a box that is moved up by `up`, or a circle with this radius. `at` is
 *  the collider's position and rotation on the wall, if they aren't 0. */
export interface WallForm {
  box?: Readonly<Record<'width' | 'height' | 'up', number>>;
  circle?: number;
  at?: readonly [x: number, y: number, rotation: number];
}

export const wallForms = {
  Wall: { box: { width: 119, height: 500, up: -36 } },
  WallD: { box: { width: 709, height: 500, up: -130 } },
  WallS: { box: { width: 400, height: 500, up: -130 } },
  Wall1: { circle: 240 },
  WallC: { circle: 500 },
  Wall2: { box: { width: 100, height: 100, up: 0 }, at: [197, -197, 45] },
} as const satisfies Readonly<Record<string, WallForm>>;

/** The image of a round rock is larger than its collider by this factor, since it includes the shadow around the rock. */
export const ROCK_IMAGE_SCALE = 1.2;

/** Names of the straight walls, by the `ty` of their `MapWallData`. */
export const straightWalls = ['Wall', 'WallD', 'WallS'] as const;
