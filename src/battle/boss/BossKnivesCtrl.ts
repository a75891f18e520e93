/** On the knife boss: the way from the enemy to the ring of knives that turns around it. */
import { Component, type Node } from '../../engine';
import type { EntityEnemy, KnifeRing } from '../enemy/EntityEnemy';

/** The ring holder of the knife boss with its list of knives. */
export interface BossRing extends KnifeRing {
  init(boss: EntityEnemy): void;
  readonly knivesCmp: { readonly knives: Node[]; addKnife(knife: Node): void };
}

export class BossKnivesCtrl extends Component {
  enemy!: EntityEnemy;
  followEnemy!: BossRing;

  init(enemy: EntityEnemy, ring: BossRing): void {
    this.enemy = enemy;
    this.followEnemy = ring;
  }

  addKnife(knife: Node): void {
    this.followEnemy.knivesCmp.addKnife(knife);
  }

  /** The ring's own list, not a copy. */
  getKnives(): Node[] {
    return this.followEnemy.knivesCmp.knives;
  }
}
