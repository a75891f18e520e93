/** A flying prop that a killed enemy has dropped, for the hero to take. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { PropType } from '../../common/Types';
import { Collider, definePrefab, Sprite } from '../../engine';
import { circle } from '../contact/addCollider';
import { CEntityBase } from '../world/CEntityBase';
import { PropMoveFix } from './PropMoveFix';

/** Units per second. */
const SPEED = 400;
const LIFE_SECONDS = 10;

export class EntityProp extends CEntityBase {
  propId: PropType = PropType.Strong;
  private mover: PropMoveFix | null = null;

  /** The prop starts up and to the right, at one of three angles. */
  create(propId: PropType): void {
    this.propId = propId;
    this.node.get(Sprite)!.frame = GValue.Atlas_Game.frame(`prop${propId}`);
    this.mover = this.node.getOrAdd(PropMoveFix);
    const slope = { x: 0.5, y: 1 };
    this.mover.init(this, SPEED, KVTools.getRandomVec2(slope, slope), LIFE_SECONDS);
  }

  override updateGameLogic(dt: number): void {
    this.mover?.updateGameLogic(dt);
  }

  /** Called before the node goes back to its pool. */
  willRemove(): void {
    this.node.stop();
    this.node.opacity = 255;
    if (this.mover) this.node.removeComponent(this.mover);
    this.mover = null;
  }
}

export function defineProp(): void {
  definePrefab('prefab/battle/prop/prop', [], (root) => {
    root.group = 'prop';
    Object.assign(root, { width: 120, height: 121 });
    root.getOrAdd(Sprite);
    root.getOrAdd(Collider).shape = circle(42);
    root.getOrAdd(EntityProp);
  });
}
