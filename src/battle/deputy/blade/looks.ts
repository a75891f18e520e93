/** How the blades of the second weapons look and where they cut. Lengths in map units, degrees clockwise. */
import { DWType } from '../../../common/Types';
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

const outward: BladeLook = { image: { rotation: -90 }, collider: { rotation: -90 } };

/** Look of a new blade, before it belongs to a weapon. */
export const prefabLook: BladeLook = { image: { rotation: -70 }, collider: { rotation: -70 } };

const looks: Partial<Record<DWType, BladeLook>> = {
  [DWType.Knife]: {
    ...prefabLook,
    boosted: { frame: 'dws1_0', look: { x: 2, y: 25, rotation: 88, anchorX: 0 } },
  },
  [DWType.Laser]: {
    image: { rotation: 90, anchorX: 1 },
    collider: { rotation: 90, y: 50 },
    boosted: 'frame',
    boostedY: -20,
  },
  [DWType.Fire]: { ...outward, boosted: 'frame' },
  [DWType.Electricity]: { ...outward, boosted: 'frame' },
  [DWType.Ice]: { ...outward, boosted: 'frame' },
  [DWType.Saw]: { ...outward, boosted: 'frame' },
  // anchored at its inner end, so the blade grows outwards
  [DWType.Wing]: {
    image: { rotation: -90, anchorX: 0, scaleX: 0.33, scaleY: 0.33 },
    collider: { rotation: -90, offset: colliderSize.width / 2 + 1 },
    boosted: 'frame',
  },
  [DWType.Mecha]: {
    image: { rotation: 0, scaleX: 0.84, scaleY: 0.84, z: 1 },
    collider: { rotation: -90 },
  },
};
export const bladeLookOf = (weapon: DWType): BladeLook => looks[weapon] ?? outward;
