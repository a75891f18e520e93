/** Switches the collider at the blade's tip on or off when the knife gets a state for which `REACTIONS` says so. */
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
