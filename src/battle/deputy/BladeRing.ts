/** The blades around the hero, inside the knives and turning the other way. Every second weapon carries such a ring. */
import { GValue } from '../../common/GValue';
import { HeroRaduisIn, HWeaponCountIn } from '../../common/rings';
import { addImage } from '../../common/widgets/parts';
import type { Node } from '../../engine';
import { pointAtRotation } from '../motion/headings';
import { CHRotate } from '../world/CHRotate';
import { EntityDWKnife } from './EntityDWKnife';

export class BladeRing {
  /** In the order of their slots. */
  readonly knives: Node[] = [];
  private readonly heroRotate: CHRotate;
  /** Shines while the hero is strong. */
  private strongNode: Node | null = null;

  /** `node` carries the blades and turns with them; `haloZ` is the draw order of the strong hero's halo on it. */
  constructor(
    private readonly node: Node,
    private readonly radius = HeroRaduisIn,
    private readonly haloZ = 1,
  ) {
    this.heroRotate = node.getOrAdd(CHRotate);
  }

  get blades(): EntityDWKnife[] {
    return this.knives.map((node) => node.get(EntityDWKnife)!);
  }

  /** Puts a new blade of that weapon on every slot. */
  fill(weapon: number): void {
    for (const { node } of GValue.EntityWorld.addEntitySys.addDWKnife(HWeaponCountIn, weapon)) {
      this.node.add(node);
      this.knives.push(node);
    }
    this.place(this.knives);
  }

  /** Puts the first blades of the ring on their slots. */
  place(first: readonly Node[]): void {
    for (const [slot, node] of first.entries()) Object.assign(node, this.slot(slot));
  }

  /** Where the blade of a slot stands: the first above the centre, the others clockwise. */
  slot(slot: number): { x: number; y: number; rotation: number } {
    const rotation = (360 / this.knives.length) * slot;
    return { ...pointAtRotation(rotation, this.radius), rotation };
  }

  updateGameLogic(dt: number): void {
    this.heroRotate.updateGameLogic(dt);
  }
  /** Degrees per second, clockwise. */
  setRotateSpeed(speed: number): void {
    this.heroRotate.setRotateSpeed(speed);
  }
  setRotateAble(able: boolean): void {
    this.heroRotate.setRotateAble(able);
  }

  enterStrong(on: boolean): void {
    if (!on) {
      this.strongNode?.destroy();
      this.strongNode = null;
    } else if (!this.strongNode) {
      this.strongNode = addImage(this.node, 'strongDW', { z: this.haloZ, scale: 1.1 });
    }
  }
  /** The boosted look of the blades. */
  enterDWStrong(on: boolean): void {
    for (const blade of this.blades) blade.enterDWStrong(on);
  }

  changeShadows(look: { active: boolean } | { opacity: number }): void {
    for (const { shadow } of this.blades) if (shadow) Object.assign(shadow, look);
  }

  removeSelf(): void {
    this.node.remove(this.heroRotate);
    this.node.rotation = 0;
    this.strongNode?.destroy();
    for (const blade of this.blades) blade.removeSelf();
    this.knives.length = 0;
  }
}
