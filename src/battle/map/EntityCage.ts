/** A cage with a captive, who follows the hero when hits have broken the cage. */
import { Enum_Num } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { PfNum } from '../../common/widgets/PfNum';
import { addNode, type NodeLook } from '../../common/widgets/parts';
import type { ConfigCageData } from '../../config/records/stages';
import { type Node, Sprite } from '../../engine';
import { addBody, box } from '../contact/addCollider';
import { CNodeCollider } from '../contact/CNodeCollider';
import type { EnemyEvents, Hit } from '../enemy/events';
import { CEntityBase } from '../world/CEntityBase';

const COINS = 3;

export class EntityCage extends CEntityBase {
  // child nodes, from back to front
  readonly collider = addBody(this.node, 'collider', 'cage', box(104, 124), { x: -4.2, y: 33.2 }).node;
  readonly bgNode = this.addImageNode('bg', { width: 105, height: 70 });
  readonly npc = this.addImageNode('npc', { x: -3.2, y: 27.3, width: 53, height: 66 });
  readonly topNode = this.addImageNode('top', { x: -3.6, y: 42, width: 107, height: 104 });
  readonly bloodNode = addNode(this.node, 'blood', { x: -4, y: 67 });
  private data!: ConfigCageData;
  /** Below 0, the cage is broken. */
  private blood = 0;
  private bloodNumber!: PfNum;

  init(data: ConfigCageData): void {
    this.data = data;
    this.blood = data.blood;
    this.collider.getOrAdd(CNodeCollider).init(this.node);
    this.bloodNumber = KVTools.createPrefabCom(this.bloodNode, GValue.pf_num, 'PfNum') as PfNum;
    this.bloodNumber.setParam(Enum_Num.Blood, { x: 0.5, y: 0.5 }, 0, GValue.Atlas_Enemy);
    this.showBlood();
    this.node.events<EnemyEvents>().on('hurt', this.hurt, this);
  }

  private addImageNode(name: string, look: NodeLook): Node {
    const node = addNode(this.node, name, look);
    node.getOrAdd(Sprite).sizeMode = 'fixed';
    return node;
  }

  private hurt(_kind: number, [damage]: Hit): void {
    const wasBroken = this.blood < 0;
    if (wasBroken) return;

    this.blood -= damage;
    this.showBlood();
    if (this.blood < 0) this.break();
  }

  private showBlood(): void {
    this.bloodNumber.setString(KVTools.numberToString(Math.floor(Math.max(this.blood, 0))));
  }

  private break(): void {
    const world = GValue.EntityWorld;
    if (this.data.gold > 0) world.playGoldFlyEffect(COINS, this.data.gold, this.node.toWorld());
    world.player.addRescue(this.npc);
    this.node.detach();
  }
}
