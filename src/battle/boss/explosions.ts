/** The row of explosions that runs over a dying boss. */
import { Enum_Audio } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { act, type Node } from '../../engine';
import { GAudio } from '../../services/GAudio';
import { addFrames } from './hazards/frames';

/** Place in the parent, size, and seconds until it goes off. */
export type Explosion = readonly [x: number, y: number, scale: number, wait: number];

export function addExplosions(parent: Node, explosions: readonly Explosion[]): void {
  for (const [x, y, scale, wait] of explosions) {
    const burst = () => {
      addFrames(parent, GValue.Atlas_Game, 'bomb_', 7, 1, { x, y, scaleX: scale, scaleY: scale });
      GAudio.playSound(Enum_Audio.bossScorpionBomb);
    };
    parent.run(act.sequence(act.wait(wait), act.call(burst)));
  }
}
