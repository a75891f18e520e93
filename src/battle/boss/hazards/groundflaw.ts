/** A harmless crack in the ground, where a fist of the ice giant has struck it. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import type { Node, Vec2 } from '../../../engine';
import { addWarning } from '../warning';
import { addFrameAnimation } from './frames';

export function addGroundflaw(ground: Node, world: Vec2, rotation: number, visibleSeconds: number): void {
  const options = { hold: visibleSeconds, fadeOut: 5 * frameTime, z: -1 };
  const crack = addWarning(ground, GValue.Atlas_Game, 'groundflaw', options);
  Object.assign(crack, ground.toLocal(world), { rotation });
  addFrameAnimation(crack, GValue.Atlas_Enemy, 'aei_', { count: 7, loops: 1, scale: 2 });
}
