/** A ring of blades around the hero, inside the knives and turning the other way. Eight of the ten weapons have one. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { HeroRaduisIn, HWeaponCountIn } from '../../common/rings';
import type { Node } from '../../engine';
import { CHRotate } from '../world/CHRotate';
import { addPicture } from '../world/picture';
import { pointUpward } from '../world/upward';
import { EntityDWKnife } from './EntityDWKnife';
import type { EntityPlayerDeputyFollow } from './EntityPlayerDeputyFollow';
import { PlayerDeputyWeaponBase } from './PlayerDeputyWeaponBase';

/** Picture of the weapon's boost, on the holder. */
const BOOST = 'dwStrong';

export class PlayerDWNormalBase extends PlayerDeputyWeaponBase {
  /** Blades in the order of their slots. */
  readonly knives: Node[] = [];
  heroRotate!: CHRotate;
  /** A `DWType`. */
  dwId = 0;
  /** Halo of the hero's strong state. */
  strongNode: Node | null = null;

  init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    this.followEntity = holder;
    this.dwId = weapon;
    this.heroRotate = holder.node.getOrAdd(CHRotate);
  }

  initKnives(): void {
    const blades = GValue.EntityWorld.addEntitySys.addDWKnife(HWeaponCountIn, this.dwId);
    for (const { node } of blades) {
      this.followEntity.node.add(node);
      this.knives.push(node);
    }
    this.place(this.knives);
  }

  /** Puts the first blades of the ring on their slots. */
  protected place(first: readonly Node[]): void {
    for (const [slot, node] of first.entries()) Object.assign(node, this.slot(slot));
  }

  /** Where the blade of a slot stands: the first above the centre, the others clockwise. */
  protected slot(slot: number): { x: number; y: number; rotation: number } {
    const rotation = (360 / this.knives.length) * slot;
    return { ...pointUpward(rotation, HeroRaduisIn), rotation };
  }

  protected get blades(): EntityDWKnife[] {
    return this.knives.map((node) => node.get(EntityDWKnife)!);
  }

  override updateGameLogic(dt: number): void {
    this.heroRotate.updateGameLogic(dt);
  }
  override setRotateSpeed(speed: number): void {
    super.setRotateSpeed(speed);
    this.heroRotate.setRotateSpeed(speed);
  }

  override enterStrong(level: number): void {
    super.enterStrong(level);
    if (level === 0) {
      this.strongNode?.destroy();
      this.strongNode = null;
    } else if (!this.strongNode) {
      this.strongNode = addPicture(this.followEntity.node, 'strongDW', 1);
      this.strongNode.scaleX = this.strongNode.scaleY = 1.1;
    }
  }

  override enterDWStrong(on: boolean): void {
    for (const blade of this.blades) blade.enterDWStrong(on);
  }
  /** The picture that goes with the boost: made when it is first shown, then kept. */
  protected showBoost(on: boolean, frame: string, z: number): Node | null {
    const holder = this.followEntity.node;
    const picture = holder.child(BOOST) ?? (on ? addPicture(holder, frame, z, BOOST) : null);
    if (picture) picture.opacity = on ? 255 : 0;
    return picture;
  }
  /** A number of the boost; without one, `old` stays. */
  protected boostNumber(at: number, old: number, told: number): number {
    const value = this.followEntity.dwStrongParam[at];
    if (value !== undefined && !Number.isNaN(value)) return value;
    KVTools.error('dw strong error:', told);
    return old;
  }

  override die(): void {
    this.eachShadow((shadow) => {
      shadow.active = false;
    });
  }
  override revive(): void {
    this.eachShadow((shadow) => {
      shadow.active = true;
    });
  }
  override setShadowOpacity(opacity: number): void {
    this.eachShadow((shadow) => {
      shadow.opacity = opacity;
    });
  }
  private eachShadow(change: (shadow: Node) => void): void {
    for (const { shadow } of this.blades) if (shadow) change(shadow);
  }

  override getKnives(): Node[] {
    return this.knives;
  }

  override removeSelf(): void {
    const { node } = this.followEntity;
    node.remove(this.heroRotate);
    this.strongNode?.destroy();
    node.child(BOOST)?.destroy();
    for (const blade of this.blades) blade.removeSelf();
    this.knives.length = 0;
    super.removeSelf();
  }
}
