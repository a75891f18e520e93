/** Tells a flying knife what it touches; it sits on the land collider and goes when the knife lies still. */
import { CHeroCollisionWallListener } from '../contact/CHeroCollisionWallListener';

export class KnifeDropCollisionWallListener extends CHeroCollisionWallListener {}
