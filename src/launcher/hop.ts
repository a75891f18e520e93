/** Animation of the loading screen: the hero hops above the progress bar and turns once clockwise in each hop. */
import { actionFrameTime as frameTime } from '../common/clock';
import { setLook } from '../common/widgets/parts';
import { act, type Node } from '../engine';

export const REST_POSITION = { x: 0, y: 34 };

/** Steps of a hop: duration in animation frames, height and rotation (by the shorter turn) at the end of the step. */
const hopSteps = [
  [6, 92, 37],
  [6, 105, 130],
  [6, 112, -130],
  [5, 96, -10],
  [3, REST_POSITION.y, 0],
] as const;
/** Scale of the shadow at the end of each step. */
const shadowScales = [0.8, 0.65, 0.75, 0.9, 0.95];

export function startHopping(hero: Node, shadow: Node): void {
  hero.stop();
  hero.rotation = 0;
  const steps = hopSteps.map(([frames, y, rotation]) =>
    act.together(act.moveTo(frames * frameTime, REST_POSITION.x, y), act.rotateTo(frames * frameTime, rotation)),
  );
  hero.run(act.forever(...steps));

  shadow.stop();
  setLook(shadow, { scale: 1 });
  const pulse = shadowScales.map((scale, i) => act.scaleTo(hopSteps[i]![0] * frameTime, scale));
  shadow.run(act.forever(...pulse));
}
