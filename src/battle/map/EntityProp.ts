/** A prop that a killed enemy left: it drifts, bounces and blinks until the hero takes it or its time is over. */
import { PropType } from '../../common/Types';
import { CEntityBase } from '../world/CEntityBase';

export class EntityProp extends CEntityBase {
  propId: PropType = PropType.Strong;

  create(_propId: PropType): void {}
  willRemove(): void {}
}
