/** Creates knives and blades. Knives come from the stock that `addMissingToStock` has made, as long as it lasts. */
import { KVTools } from '../../common/KVTools';
import { OUT_OF_PLAY } from '../../config/collision';
import type { Node, Vec2 } from '../../engine';
import type { EntityDWKnife } from '../deputy/EntityDWKnife';
import { CEntityKnife } from '../knife/CEntityKnife';
import type { RingType } from '../knife/rings';
import type { EntityAddSys } from './EntityAddSys';

export class KnifeSpawner {
  private readonly parked: Node[] = [];

  constructor(private readonly sys: EntityAddSys) {}

  /** Creates at most `most` knives, until `count` are parked. False if none were missing. */
  addMissingToStock(count: number, most: number): boolean {
    const missing = Math.min(most, count - this.parked.length);
    for (let i = 0; i < missing; i++) {
      const node = this.sys.poolMgr.getKnife()!;
      this.sys.itemNode.add(node);
      Object.assign(node, { ...OUT_OF_PLAY, active: false });
      this.parked.push(node);
    }
    return missing > 0;
  }

  private takeKnife(): CEntityKnife {
    let node = this.parked.pop();
    if (node) node.active = true;
    else {
      node = this.sys.poolMgr.getKnife()!;
      this.sys.itemNode.add(node);
    }
    return node.get(CEntityKnife)!;
  }

  createKnives(count: number, team: number, ring: RingType): CEntityKnife[] {
    return Array.from({ length: count }, () => {
      const knife = this.takeKnife();
      knife.init(team, this.sys.itemNode, ring);
      return knife;
    });
  }

  /** Creates knives that fly off from `at`, a position on the enemy layer. The caller adds them to the world's list. */
  createFlyingKnives(count: number, at: Vec2, direction: Vec2): CEntityKnife[] {
    return Array.from({ length: count }, () => {
      const knife = this.takeKnife();
      knife.initDrop(direction);
      Object.assign(knife.node, { x: at.x, y: at.y, rotation: KVTools.random_int(0, 360) });
      return knife;
    });
  }

  createBlades(count: number, weapon: number): EntityDWKnife[] {
    return Array.from({ length: count }, () => {
      const node = this.sys.poolMgr.getDWKnife()!;
      const blade = node.get('EntityDWKnife') as EntityDWKnife;
      blade.init(weapon, this.sys.createDWShadow(node, weapon));
      return blade;
    });
  }
}
