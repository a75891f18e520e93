/** One blade of a second weapon, which can hurt the enemies, bosses and cages that it touches. */
import { GValue } from '../../common/GValue';
import { DWType } from '../../common/Types';
import { addImage, addNode } from '../../common/widgets/parts';
import type { Group } from '../../config/collision';
import { act, definePrefab, type Node, Sprite } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { addBody, box } from '../contact/addCollider';
import { CNodeCollider } from '../contact/CNodeCollider';
import { type BladeLook, colliderSize, prefabLook } from './blade/looks';
import { addSuitParts } from './blade/suit';
import { EntityDWBase } from './EntityDWBase';
import { traitsOf } from './traits';

/** Seconds in which a blade fades out if no ring has room for it. */
const FADE_SECONDS = 0.3;

export class EntityDWKnife extends EntityDWBase {
  readonly collision = addBody(this.node, 'colliderNode', 'deputyWeapon', box(0, 0));
  readonly node_collision = this.collision.node;
  readonly spr_knife = addNode(this.node, 'skinNode').getOrAdd(Sprite);
  shadow: Node | null = null;
  private weapon: DWType = DWType.Knife;

  init(weapon: number, shadow: Node | null): void {
    this.weapon = weapon as DWType;
    this.shadow = shadow;
    this.node_collision.getOrAdd(CNodeCollider).init(this.node);
    this.initUI();
  }

  initUI(): void {
    this.showFrame(`dw${this.weapon}`);
    this.applyLook(traitsOf(this.weapon).blades);
    if (this.weapon === DWType.Mecha) addSuitParts(this);
  }

  applyLook({ image, collider }: BladeLook): void {
    Object.assign(this.spr_knife.node, image);
    Object.assign(this.node_collision, { rotation: collider.rotation, y: collider.y ?? 0 });
    this.resizeCollider(colliderSize.width, collider.offset);
  }

  /** Sets the collider's length (`width`), and how far its middle is moved along the blade (`offset`). */
  resizeCollider(width: number, offset = 0): void {
    this.collision.shape = box(width, colliderSize.height, { x: offset, y: 0 });
  }

  private showFrame(frame: string): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.spr_knife, frame);
  }

  /** Turns the blade's boosted look on or off, if the weapon has one. */
  enterDWStrong(on: boolean): void {
    const { boosted, boostedY = 0 } = traitsOf(this.weapon).blades;
    const image = this.spr_knife.node;
    const changesFrame = boosted === 'frame';
    if (changesFrame) {
      this.showFrame(`${on ? 'dws' : 'dw'}${this.weapon}`);
      image.y = on ? boostedY : 0;
      return;
    }

    if (!boosted) return;
    let glow = image.child('strong');
    if (!glow && on) glow = addImage(image, boosted.frame, { name: 'strong' });
    if (glow) Object.assign(glow, boosted.look, { opacity: on ? 255 : 0 });
  }

  setGroup(group: Group): void {
    this.node_collision.group = group;
  }

  fadeOutAndRemove(): void {
    this.setGroup('default');
    this.shadow?.run(act.fadeTo(FADE_SECONDS, 0));
    this.node.run(act.fadeTo(FADE_SECONDS, 0), () => this.removeSelf());
  }

  /** Destroys the blade instead of returning it to its pool. */
  removeSelf(): void {
    GValue.EntityWorld.removeKnife(this);
    this.shadow?.destroy();
    this.node.destroy();
  }
}

export function defineBladePrefab(): void {
  definePrefab('prefab/battle/deputyWeapon/dwKnife', [], (root) => {
    root.getOrAdd(EntityDWKnife).applyLook(prefabLook);
  });
}
