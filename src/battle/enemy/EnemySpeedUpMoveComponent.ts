import { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';

/** The mover of enemies that charge along a heading and brake behind the hero. */
export class EnemySpeedUpMoveComponent extends EnemyMoveBaseComponent {}
