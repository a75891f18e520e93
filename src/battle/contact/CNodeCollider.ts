/** Connects a collider with the entity that it belongs to: passes events on to the entity, and can report contacts. */
import { Collider, Component, type Node } from '../../engine';
import type { EnemyEvents } from '../enemy/events';
import type { HeroEvents } from '../hero/events';
import { CollisionEventManager } from './CollisionEventManager';

type EntityEvents = Pick<EnemyEvents, 'hurt'> & Pick<HeroEvents, 'dieByKnife'>;

/** Events on the node of a collider that has a `CNodeCollider`. */
export interface ColliderEvents {
  /** Name and arguments of an event for the entity. */
  emitEvent: [event: { [N in keyof EntityEvents]: readonly [name: N, ...EntityEvents[N]] }[keyof EntityEvents]];
  changeColliderTag: [tag: number];
  changeNodeGroup: [group: string];
}

export class CNodeCollider extends Component {
  private entity: Node | null = null;
  private reportsContacts = false;

  override onLoad(): void {
    const events = this.node.events<ColliderEvents>();
    events.on('emitEvent', this.emitEvent, this);
    events.on('changeColliderTag', this.changeColliderTag, this);
    events.on('changeNodeGroup', this.changeNodeGroup, this);
  }

  /** `reportsContacts`: whether `CollisionEventManager` gets the collider's new contacts. */
  init(entity: Node, reportsContacts = true): void {
    this.entity = entity;
    this.reportsContacts = reportsContacts;
  }

  override onContactEnter(other: Collider, own: Collider): void {
    if (this.reportsContacts) CollisionEventManager.addCollisionEvent(other, own);
  }

  changeColliderTag(tag: number): void {
    const collider = this.node.get(Collider);
    if (collider) collider.tag = tag;
    else console.error('no Collider To Change Tag');
  }

  changeNodeGroup(group: string): void {
    this.node.group = group;
  }

  emitEvent([name, ...args]: ColliderEvents['emitEvent'][0]): void {
    this.entity?.emitUntyped(name, ...args);
  }
}
