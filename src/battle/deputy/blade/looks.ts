/** How the blades of the second weapons look and where they cut. Lengths in map units, degrees clockwise. */
import type { Look } from '../../../engine';

/** Normal size of a blade's collider: `width` along the blade, `height` across. */
export const colliderSize = { width: 74, height: 28 };

export interface BladeLook {
  image: Partial<Look>;
  /** `offset` moves the collider along the blade. */
  collider: { rotation: number; y?: number; offset?: number };
  /** What the booster changes: the image shows the atlas frame "dws…" instead of "dw…", or gets a glow. */
  boosted?: 'frame' | { frame: string; look: Partial<Look> };
  /** `y` of the image while it shows the boosted atlas frame. */
  boostedY?: number;
}

/** The blade points away from the hero, and looks the same with the booster. */
export const outward: BladeLook = { image: { rotation: -90 }, collider: { rotation: -90 } };

/** Look of a new blade, before it belongs to a weapon. */
export const prefabLook: BladeLook = { image: { rotation: -70 }, collider: { rotation: -70 } };
