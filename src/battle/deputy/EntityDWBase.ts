import { CEntityBase } from '../world/CEntityBase';

/** Base class for the blades of second weapons. */
export class EntityDWBase extends CEntityBase {}
