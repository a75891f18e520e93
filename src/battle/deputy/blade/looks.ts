/** How the blades of the second weapons look and where they cut. Lengths in map units, degrees clockwise. */
import { DWType } from '../../../common/Types';
import type { Look } from '../../../engine';

/** What a blade's collider covers, along and across. */
export const bladeSize = { width: 74, height: 28 };

export interface BladeLook {
  picture: Partial<Look>;
  /** `offset` runs along the blade. */
  collider: { rotation: number; y?: number; offset?: number };
  /** While boosted: the frame "dws…" in place of "dw…", or a glow on the picture. */
  boosted?: 'frame' | { frame: string; place: Partial<Look> };
  /** Where the boosted frame stands. */
  boostedY?: number;
}

/** Points away from the centre of the ring. */
const outward: BladeLook = { picture: { rotation: -90 }, collider: { rotation: -90 } };

/** Before a weapon has taken the blade. */
export const prefabLook: BladeLook = { picture: { rotation: -70 }, collider: { rotation: -70 } };

const own: Partial<Record<DWType, BladeLook>> = {
  [DWType.Knife]: {
    ...prefabLook,
    boosted: { frame: 'dws1_0', place: { x: 2, y: 25, rotation: 88, anchorX: 0 } },
  },
  // hangs from its right end
  [DWType.Laser]: {
    picture: { rotation: 90, anchorX: 1 },
    collider: { rotation: 90, y: 50 },
    boosted: 'frame',
    boostedY: -20,
  },
  [DWType.Fire]: { ...outward, boosted: 'frame' },
  [DWType.Electricity]: { ...outward, boosted: 'frame' },
  [DWType.Ice]: { ...outward, boosted: 'frame' },
  [DWType.Saw]: { ...outward, boosted: 'frame' },
  // grows from its left end
  [DWType.Wing]: {
    picture: { rotation: -90, anchorX: 0, scaleX: 0.33, scaleY: 0.33 },
    collider: { rotation: -90, offset: bladeSize.width / 2 + 1 },
    boosted: 'frame',
  },
  [DWType.Mecha]: {
    picture: { rotation: 0, scaleX: 0.84, scaleY: 0.84, z: 1 },
    collider: { rotation: -90 },
  },
};
export const lookOf = (weapon: DWType): BladeLook => own[weapon] ?? outward;
