/** A harmless crack in the ground, where a heavy boss has struck it. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import type { Node, Vec2 } from '../../../engine';
import { addWarning } from '../warning';
import { addFrameAnimation } from './frames';

export function addGroundflaw(ground: Node, world: Vec2, rotation: number, hold: number): void {
  const crack = addWarning(ground, GValue.Atlas_Game, 'groundflaw', { hold, fadeOut: 5 * frameTime }, -1);
  Object.assign(crack, ground.toLocal(world), { rotation });
  addFrameAnimation(crack, GValue.Atlas_Enemy, 'aei_', 7, 1, { scale: 2 });
}
