/** The holder of one of the hero's knife rings: it stays on the hero and turns, its knives are its children. */

import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { CEntityBase } from '../world/CEntityBase';
import type { CHRotate } from '../world/CHRotate';
import type { CPlayerKnivesComponent } from './CPlayerKnivesComponent';
import type { RingType } from './rings';

export class CEntityFollowPlayer extends CEntityBase {
  player!: CEntityPlayer;
  knivesCmp!: CPlayerKnivesComponent;
  heroRotate!: CHRotate;

  /** Called once the holder stands on its layer. */
  init(_player: CEntityPlayer, _type: RingType = 1): void {}
  override updateGameLogic(_dt: number): void {}
  /** Hides the ring and the shadows of its knives. */
  die(): void {}
  /** Shows both again, growing from small. */
  revive(): void {}
  /** 0 to 255, for the shadows of all its knives. */
  setShadowOpacity(_opacity: number): void {}
}
