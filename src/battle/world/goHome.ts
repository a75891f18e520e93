/** Back to the home screen, in a new world. */
import { GValue } from '../../common/GValue';
import { engine } from '../../engine';
import { GFunc } from '../../services/GFunc';

export function goHome(): void {
  GFunc.releaseBoss();
  GValue.HomeUI = null;
  engine.scenes.load('Game');
}
