/** Lets a killed enemy drop props, and knives, which fly off and land. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { DropType, type PropType } from '../../common/Types';
import type { EnemyData } from '../../config/records/stages';
import { Component } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { subtract } from '../motion/headings';
import { positionOnEnemyLayer } from './places';

export class EnemyDropComponent extends Component {
  private data: EnemyData | null = null;
  private player: CEntityPlayer | null = null;

  init(data: EnemyData, player: CEntityPlayer | null): void {
    this.data = data;
    this.player = player;
  }

  /** Each group in `dropKParam` has a kind, an id and a chance in percent. */
  die(): void {
    for (const group of this.data!.cData!.dropKParam.split('#')) {
      const [kind, id, percent = 0] = KVTools.stringToNumber(group, '*');
      if (kind === DropType.Weapon && KVTools.getEnemyDropAble() && percent > KVTools.random_int(0, 99))
        this.dropKnife();
      if (kind === DropType.Prop && percent > KVTools.random_int(0, 99)) this.dropProp(id as PropType);
    }
  }

  private dropKnife(): void {
    if (!this.player) return;
    const world = GValue.EntityWorld;
    const { x, y } = positionOnEnemyLayer(this.node);
    const awayFromHero = subtract({ x, y }, this.player.getPositionForMap());
    for (const knife of world.addEntitySys.addDropKnife(1, { x, y }, awayFromHero)) {
      knife.changeSkin(this.player.knifeImage);
      world.addKnife(knife);
    }
    world.enemyDropNumber++;
  }

  /** Props are on a layer that does not scroll, so the map's offset is added. */
  private dropProp(kind: PropType): void {
    const world = GValue.EntityWorld;
    const { mapTop } = world.mapMgr;
    const { node } = world.addProp(kind);
    const { x, y } = positionOnEnemyLayer(this.node);
    node.x = x + mapTop.x;
    node.y = y + mapTop.y;
    node.opacity = 255;
    world.enemyDropPropNumber++;
  }
}
