import { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';

/** The mover of every enemy that chases or bounces. */
export class EnemyActionMoveComponent extends EnemyMoveBaseComponent {
  /** Heads anew for the hero, around the blocks. */
  adjustDir(): void {}
}
