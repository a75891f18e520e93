/** The flat shadow on the ground that follows its owner, for example the hero or an enemy. */
import { GValue } from '../../common/GValue';
import { Component, type Node } from '../../engine';

export const ShadowMode = { Hero: 0, Knife: 1, Blade: 2, Enemy: 3, Member: 4 } as const;
export type ShadowMode = (typeof ShadowMode)[keyof typeof ShadowMode];

/** `isOwnerOffMap`: shadows are children of a map layer, but the owner may not be, so its position is converted. */
const modes: Record<ShadowMode, { isOwnerOffMap: boolean; turnsWithRing: boolean; imageRotation: number }> = {
  [ShadowMode.Hero]: { isOwnerOffMap: true, turnsWithRing: false, imageRotation: 0 },
  [ShadowMode.Knife]: { isOwnerOffMap: true, turnsWithRing: true, imageRotation: 0 },
  [ShadowMode.Blade]: { isOwnerOffMap: true, turnsWithRing: true, imageRotation: -70 },
  [ShadowMode.Enemy]: { isOwnerOffMap: false, turnsWithRing: false, imageRotation: 0 },
  [ShadowMode.Member]: { isOwnerOffMap: true, turnsWithRing: false, imageRotation: 0 },
};
const OFFSET = { x: 20, y: -20 };
const SCALE = 2;

export class ShadowOwnerComponent extends Component {
  /** Runs after the rings have moved to the hero's position. */
  static override order = 100;

  ownerNode: Node | null = null;
  private shadowNode: Node | null = null;
  private mode = modes[ShadowMode.Enemy];

  init(owner: Node, shadow: Node, mode: ShadowMode): void {
    this.ownerNode = owner;
    this.shadowNode = shadow;
    this.mode = modes[mode];
  }

  override lateUpdate(): void {
    const { ownerNode: owner, shadowNode: shadow } = this;
    if (!owner || !shadow) return;
    const isOwnerRemoved = !owner.parent;
    if (isOwnerRemoved) {
      shadow.detach();
      return;
    }

    const { isOwnerOffMap, turnsWithRing, imageRotation } = this.mode;
    const mapLayer = isOwnerOffMap ? GValue.EntityWorld?.mapMgr.mapBottom : null;
    const ownerOnMap = mapLayer ? mapLayer.toLocal(owner.toWorld()) : owner;
    shadow.x = ownerOnMap.x + OFFSET.x;
    shadow.y = ownerOnMap.y + OFFSET.y;

    shadow.scaleX = owner.scaleX * SCALE;
    shadow.scaleY = owner.scaleY * SCALE;

    const ringRotation = turnsWithRing ? owner.parent.rotation : 0;
    shadow.rotation = owner.rotation + ringRotation + imageRotation;
  }
}
