import { EnemyBaseComponent } from './EnemyBaseComponent';

/** An enemy's skin, eyes and blood number. */
export class EnemyUIComponent extends EnemyBaseComponent {}
