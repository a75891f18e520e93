import { CEntityBase } from '../world/CEntityBase';

/** Base of the second weapons' blades. */
export class EntityDWBase extends CEntityBase {}
