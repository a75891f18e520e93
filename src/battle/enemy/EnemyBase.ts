import { EnemyType } from '../../common/Types';
import { CEntityBase } from '../world/CEntityBase';

/** Everything that is hunted as an enemy: the pooled ones, bosses that are built like them, and parts of other bosses
 *  that can be aimed at. */
export class EnemyBase extends CEntityBase {
  type: EnemyType = EnemyType.Normal;

  get isSnake(): boolean {
    return this.type === EnemyType.Snake;
  }
  get isCircle(): boolean {
    return this.type === EnemyType.Circle;
  }
  get isFire(): boolean {
    return this.type === EnemyType.Fire;
  }
  get isElectr(): boolean {
    return this.type === EnemyType.Electr;
  }
  get isSiamese(): boolean {
    return this.type === EnemyType.Siamese;
  }

  isFullBlood(): boolean {
    return false;
  }
}
