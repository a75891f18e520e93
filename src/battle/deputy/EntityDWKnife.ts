/** One blade of a second weapon. It turns with its ring and cuts what it touches; its weapon places and removes it. */
import { GValue } from '../../common/GValue';
import { DWType } from '../../common/Types';
import { addImage, addNode } from '../../common/widgets/parts';
import type { Group } from '../../config/collision';
import { act, definePrefab, type Node, Sprite } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { addBody, box } from '../contact/addCollider';
import { CNodeCollider } from '../contact/CNodeCollider';
import { type BladeLook, bladeSize, lookOf, prefabLook } from './blade/looks';
import { addSuit, closeSuit, openSuit } from './blade/suit';
import { EntityDWBase } from './EntityDWBase';

/** Seconds in which a blade that no ring takes disappears. */
const FADE = 0.3;

export class EntityDWKnife extends EntityDWBase {
  readonly collision = addBody(this.node, 'colliderNode', 'deputyWeapon', box(0, 0));
  readonly node_collision = this.collision.node;
  readonly spr_knife = addNode(this.node, 'skinNode').getOrAdd(Sprite);
  shadow: Node | null = null;
  private weapon: DWType = DWType.Knife;

  init(weapon: number, shadow: Node | null): void {
    this.weapon = weapon as DWType;
    this.shadow = shadow;
    this.node_collision.getOrAdd(CNodeCollider).init(this.node, true);
    this.initUI();
  }

  initUI(): void {
    this.show(`dw${this.weapon}`);
    this.layOut(lookOf(this.weapon));
    if (this.weapon === DWType.Mecha) addSuit(this);
  }

  layOut({ picture, collider }: BladeLook): void {
    Object.assign(this.spr_knife.node, picture);
    Object.assign(this.node_collision, { rotation: collider.rotation, y: collider.y ?? 0 });
    this.resize(bladeSize.width, collider.offset);
  }

  /** The box lies along the blade. */
  resize(width: number, offset = 0): void {
    this.collision.shape = box(width, bladeSize.height, { x: offset, y: 0 });
  }

  private show(frame: string): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.spr_knife, frame);
  }

  /** The boosted look. */
  enterDWStrong(on: boolean): void {
    const { boosted, boostedY = 0 } = lookOf(this.weapon);
    const picture = this.spr_knife.node;
    if (boosted === 'frame') {
      this.show(`${on ? 'dws' : 'dw'}${this.weapon}`);
      picture.y = on ? boostedY : 0;
    } else if (boosted) {
      const glow = picture.child('strong') ?? (on ? addImage(picture, boosted.frame, { name: 'strong' }) : null);
      if (glow) Object.assign(glow, boosted.place, { opacity: on ? 255 : 0 });
    }
  }

  /** Puts the parts of the mecha's suit around the blade, or takes them off; `packed` runs while the flash hides it. */
  playSkillAnim(open: boolean, packed?: () => void): void {
    if (this.weapon !== DWType.Mecha) return;
    this.node.scaleX = this.node.scaleY = 1;
    if (open) openSuit(this.node);
    else closeSuit(this, packed);
  }

  setGroup(group: Group): void {
    this.node_collision.group = group;
  }

  /** For a blade that comes to nobody. */
  fadeOut(): void {
    this.setGroup('default');
    this.shadow?.run(act.fadeTo(FADE, 0));
    this.node.run(act.fadeTo(FADE, 0), () => this.removeSelf());
  }

  /** Its pool does not get it back. */
  removeSelf(): void {
    GValue.EntityWorld.removeKnife(this);
    this.shadow?.destroy();
    this.node.destroy();
  }
}

export function defineBlade(): void {
  definePrefab('prefab/battle/deputyWeapon/dwKnife', [], (root) => {
    root.getOrAdd(EntityDWKnife).layOut(prefabLook);
  });
}
