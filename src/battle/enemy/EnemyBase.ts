import { EnemyType } from '../../common/Types';
import { CEntityBase } from '../world/CEntityBase';

/** Base class of enemies, and of some bosses and parts of bosses. */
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
