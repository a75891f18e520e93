/** Opens the home screen, as a new scene "Game", and releases files of the stage, like those of its bosses. */
import { GValue } from '../../common/GValue';
import { engine } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** Milliseconds until the stage's files are released: the old scene still shows them until the new one has opened. */
const RELEASE_DELAY = 500;

export function goHome(): void {
  GValue.HomeUI = null;
  engine.clock.after(RELEASE_DELAY, GFunc.releaseBoss);
  engine.scenes.load('Game');
}
