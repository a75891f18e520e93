/** Lets an ally's shot hurt enemies and bosses by touch. The shot flies on. */
import { Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { EntityTag } from '../../common/Types';
import type { Group } from '../../config/collision';
import { GConfig } from '../../config/GConfig';
import { Collider, Component, type Node } from '../../engine';
import { circle } from '../contact/addCollider';
import { hurtBossOrEnemy } from '../contact/hits';
import { CutKind, HitKind } from '../enemy/events';

export interface ShotOwner {
  readonly data: { readonly id: number; readonly attackFactor: number };
  readonly stateStrong: number;
}

export class Cut extends Component {
  ally!: ShotOwner;

  override onContactEnter(other: Collider): void {
    if (other.node.group !== 'enemy') return;
    const { data, stateStrong } = this.ally;
    const strongFactor = stateStrong ? Number.parseFloat(GConfig.getGbData(Enum_Gb.StrongAtk)) : 1;
    const damage = GValue.EntityWorld.player.curAttack * data.attackFactor * strongFactor;
    hurtBossOrEnemy(other, CutKind.knife, HitKind.blade, [damage, null, 0], this.node);
  }
}

export function addCuttingCollider(node: Node, group: Group, radius: number, ally: ShotOwner): void {
  node.group = group;
  Object.assign(node.getOrAdd(Collider), { shape: circle(radius), tag: EntityTag.Friend, name: String(ally.data.id) });
  node.getOrAdd(Cut).ally = ally;
}
