/** The one way back to the home screen, in a new world. What the stage had loaded for its boss is given back. */
import { GValue } from '../../common/GValue';
import { engine } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** Milliseconds until then: the old world still shows those files until the new one has taken its place. */
const RELEASE = 500;

export function goHome(): void {
  GValue.HomeUI = null;
  engine.clock.after(RELEASE, GFunc.releaseBoss);
  engine.scenes.load('Game');
}
