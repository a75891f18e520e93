/** The ring of blades of a second weapon. It has a smaller radius than the main knife ring, and turns the other way. */
import { GValue } from '../../common/GValue';
import { HeroRaduisIn, HWeaponCountIn } from '../../common/rings';
import { addImage } from '../../common/widgets/parts';
import type { Node } from '../../engine';
import { pointAtRotation } from '../motion/headings';
import { CHRotate } from '../world/CHRotate';
import { EntityDWKnife } from './EntityDWKnife';

export class BladeRing {
  /** Nodes of the blades, in the order of their slots. */
  readonly knives: Node[] = [];
  private readonly heroRotate: CHRotate;
  /** Halo image that exists only while the hero is in the strong state. */
  private halo: Node | null = null;

  /** `node` becomes the parent of the blades, and turns with them. `haloZ` is the z of `halo`. */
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

  /** Adds six new blades of a second weapon and spreads all blades evenly around the ring. */
  addBlades(weapon: number): void {
    for (const { node } of GValue.EntityWorld.addEntitySys.addDWKnife(HWeaponCountIn, weapon)) {
      this.node.add(node);
      this.knives.push(node);
    }
    this.putInSlots(this.knives);
  }

  /** Moves blades to their slots. `first` must be the first elements of `knives`. */
  putInSlots(first: readonly Node[]): void {
    for (const [slot, node] of first.entries()) Object.assign(node, this.slotTransform(slot));
  }

  /** Position and rotation of a blade, relative to the turning ring. Slot 0 is its top, the others follow clockwise. */
  slotTransform(slot: number): { x: number; y: number; rotation: number } {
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

  showHalo(on: boolean): void {
    if (!on) {
      this.halo?.destroy();
      this.halo = null;
    } else if (!this.halo) {
      this.halo = addImage(this.node, 'strongDW', { z: this.haloZ, scale: 1.1 });
    }
  }
  setBoostedLook(on: boolean): void {
    for (const blade of this.blades) blade.enterDWStrong(on);
  }

  changeShadows(look: { active: boolean } | { opacity: number }): void {
    for (const { shadow } of this.blades) if (shadow) Object.assign(shadow, look);
  }

  removeSelf(): void {
    this.node.removeComponent(this.heroRotate);
    this.node.rotation = 0;
    this.halo?.destroy();
    for (const blade of this.blades) blade.removeSelf();
    this.knives.length = 0;
  }
}
