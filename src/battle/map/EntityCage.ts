/** A cage with a captive: weapons wear it down, and whoever sat in it follows the hero. */
import { Enum_Num } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { PfNum } from '../../common/widgets/PfNum';
import type { ConfigCageData } from '../../config/records/stages';
import { Collider, definePrefab, Node, Sprite } from '../../engine';
import { box } from '../contact/addCollider';
import { CNodeCollider } from '../contact/CNodeCollider';
import type { EnemyEvents, Hit } from '../enemy/events';
import { CEntityBase } from '../world/CEntityBase';

export const CAGE_PREFAB = 'prefab/battle/cage/Cage';
const COINS = 3;

export class EntityCage extends CEntityBase {
  npc!: Node;
  collider!: Node;
  bloodNode!: Node;
  private data!: ConfigCageData;
  private blood = 0;
  private number!: PfNum;
  private broken = false;

  init(data: ConfigCageData): void {
    this.data = data;
    this.blood = data.blood;
    this.collider.getOrAdd(CNodeCollider).init(this.node, true);
    this.number = KVTools.createPrefabCom(this.bloodNode, GValue.pf_num, 'PfNum') as PfNum;
    this.number.setParam(Enum_Num.Blood, { x: 0.5, y: 0.5 }, 0, GValue.Atlas_Enemy);
    this.showBlood();
    this.node.events<EnemyEvents>().on('hurt', this.hurt, this);
  }

  private hurt(_kind: number, [damage]: Hit): void {
    this.blood -= damage;
    if (this.blood < 0) {
      this.blood = 0;
      this.break();
    }
    this.showBlood();
  }

  private showBlood(): void {
    this.number.setString(KVTools.numberToString(Math.floor(this.blood)));
  }

  private break(): void {
    if (this.broken) return;
    this.broken = true;
    const world = GValue.EntityWorld;
    if (this.data.gold > 0) world.playGoldFlyEffect(COINS, this.data.gold, this.node.toWorld());
    world.player.addRescue(this.npc);
    this.node.detach();
  }
}

export function defineCage(): void {
  definePrefab(CAGE_PREFAB, [], (root) => {
    const cage = root.getOrAdd(EntityCage);
    const part = (name: string, x: number, y: number, width: number, height: number, picture = true) => {
      const node = new Node(name);
      Object.assign(node, { x, y, width, height });
      if (picture) node.getOrAdd(Sprite).sizeMode = 'fixed';
      root.add(node);
      return node;
    };
    cage.collider = part('collider', -4.2, 33.2, 104, 124, false);
    cage.collider.group = 'cage';
    cage.collider.getOrAdd(Collider).shape = box(104, 124);
    part('bg', 0, 0, 105, 70);
    cage.npc = part('npc', -3.2, 27.3, 53, 66);
    part('top', -3.6, 42, 107, 104);
    cage.bloodNode = part('blood', -4, 67, 0, 0, false);
  });
}
