/** Explosions that go off one after another over a dying boss. */
import { Enum_Audio } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { act, type Node } from '../../engine';
import { GAudio } from '../../services/GAudio';
import { addFrameAnimation } from './hazards/frames';

/** Position in the parent, scale, and seconds until the explosion. */
export type Explosion = readonly [x: number, y: number, scale: number, wait: number];

export const largeExplosions: readonly Explosion[] = [
  [-200, 0, 0.8, 0.1],
  [160, 80, 0.9, 0.15],
  [-140, 70, 1, 0.2],
  [140, 70, 1.1, 0.5],
  [-180, -20, 1, 0.6],
  [200, 20, 0.9, 0.9],
  [0, -20, 1.3, 0.7],
];

export function addExplosions(parent: Node, explosions: readonly Explosion[]): void {
  for (const [x, y, scale, wait] of explosions) {
    const burst = () => {
      addFrameAnimation(parent, GValue.Atlas_Game, 'bomb_', { count: 7, loops: 1, x, y, scale });
      GAudio.playSound(Enum_Audio.bossScorpionBomb);
    };
    parent.run(act.wait(wait), burst);
  }
}
