/** In the first update after a change of state, switches the collider at the blade's tip as `REACTIONS` says. */
import { Component, type Node } from '../../engine';
import { CKnifeStateComponent } from './CKnifeStateComponent';

export class CKnifeColliderNodeCtrl extends Component {
  private attackNode!: Node;
  private state!: CKnifeStateComponent;

  init(attackNode: Node): void {
    this.attackNode = attackNode;
    this.state = this.node.getOrAdd(CKnifeStateComponent);
  }

  updateLogic(): void {
    const { reaction } = this.state;
    if (reaction) this.attackNode.active = reaction.tip === 'on';
  }
}
