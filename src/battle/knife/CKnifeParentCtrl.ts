/** Makes a knife a child of its ring, or throws it out of the ring onto the map. */
import { Component, engine, type Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { rotateVector, subtract } from '../motion/headings';
import type { CEntityKnife } from './CEntityKnife';
import { CKnifeOwnerComponent } from './CKnifeOwnerComponent';
import { CKnifeStateComponent } from './CKnifeStateComponent';
import type { KnifeEvents } from './events';
import { DropType } from './states';

const THROW_SPEED = 1200;
/** A knife is thrown along the tangent of the ring, but up to this many degrees to either side. */
const JITTER = 5;

export class CKnifeParentCtrl extends Component {
  private entity!: CEntityKnife;
  private itemNode!: Node;
  private state!: CKnifeStateComponent;
  private ring!: CKnifeOwnerComponent;

  init(knife: CEntityKnife, itemNode: Node): void {
    this.entity = knife;
    this.itemNode = itemNode;
    this.state = this.node.getOrAdd(CKnifeStateComponent);
    this.ring = this.node.getOrAdd(CKnifeOwnerComponent);
  }

  updateLogic(): void {
    const parent = this.state.reaction?.parent;
    if (parent === 'ring' && this.ring.owner) this.changeParent(this.ring.owner);
    else if (parent === 'throw') this.throwOut();
  }

  /** The knife keeps its position on the screen, but its rotation there may change. */
  changeParent(parent: Node): void {
    GFunc.changeParent(this.node, parent);
  }

  private throwOut(): void {
    const position = this.itemNode.toLocal(this.node.toWorld());
    const ringCentre = this.itemNode.toLocal((this.node.parent ?? this.node).toWorld());
    const tangent = engine.random() < 0.5 ? 90 : -90;
    const degrees = tangent + JITTER - 2 * JITTER * engine.random();
    const direction = rotateVector(subtract(position, ringCentre), degrees);

    this.changeParent(this.itemNode);
    this.node.events<KnifeEvents>().emit('changeKnifeAttackGroup', 'landKnife');
    const checkWalls = !this.entity.bossDiscarded;
    this.entity.initDrop(direction, DropType.ThrownFromRing, THROW_SPEED, checkWalls);
  }
}
