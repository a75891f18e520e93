/** The flat shadow on the ground that follows a hero, a knife, a blade or an enemy. */
import { GValue } from '../../common/GValue';
import { Component, type Node } from '../../engine';

/** Kinds of entities that have a shadow. */
export const ShadowMode = { Hero: 0, Knife: 1, Blade: 2, Enemy: 3, Member: 4 } as const;
export type ShadowMode = (typeof ShadowMode)[keyof typeof ShadowMode];

/** `world`: the owner isn't on a map layer. `onRing`: the owner turns with its ring. `turn`: degrees by which the
 *  owner's image is turned on its node. */
const modes: Record<ShadowMode, { world: boolean; onRing: boolean; turn: number }> = {
  [ShadowMode.Hero]: { world: true, onRing: false, turn: 0 },
  [ShadowMode.Knife]: { world: true, onRing: true, turn: 0 },
  [ShadowMode.Blade]: { world: true, onRing: true, turn: -70 },
  [ShadowMode.Enemy]: { world: false, onRing: false, turn: 0 },
  [ShadowMode.Member]: { world: true, onRing: false, turn: 0 },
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
    if (!owner.parent) {
      shadow.detach();
      return;
    }

    const ground = this.mode.world ? GValue.EntityWorld?.mapMgr.mapBottom : null;
    const at = ground ? ground.toLocal(owner.toWorld()) : owner;
    shadow.x = at.x + OFFSET.x;
    shadow.y = at.y + OFFSET.y;
    shadow.scaleX = owner.scaleX * SCALE;
    shadow.scaleY = owner.scaleY * SCALE;
    const ringRotation = this.mode.onRing ? owner.parent.rotation : 0;
    shadow.rotation = owner.rotation + ringRotation + this.mode.turn;
  }
}
