/** Animation of the loading screen: the hero hops above the progress bar and turns once clockwise in each hop. */
import { actionFrameTime as frameTime } from '../common/clock';
import { setLook } from '../common/widgets/parts';
import { act, type Node } from '../engine';

export const REST_POSITION = { x: 0, y: 34 };

/** Steps of a hop: duration in animation frames, and values at the end. `rotation` is reached by the shorter turn. */
const hopSteps = [
  { frames: 6, y: 92, rotation: 37, shadowScale: 0.8 },
  { frames: 6, y: 105, rotation: 130, shadowScale: 0.65 },
  { frames: 6, y: 112, rotation: -130, shadowScale: 0.75 },
  { frames: 5, y: 96, rotation: -10, shadowScale: 0.9 },
  { frames: 3, y: REST_POSITION.y, rotation: 0, shadowScale: 0.95 },
];

export function startHopping(hero: Node, shadow: Node): void {
  hero.stop();
  hero.rotation = 0;
  const hop = hopSteps.map(({ frames, y, rotation }) =>
    act.together(act.moveTo(frames * frameTime, REST_POSITION.x, y), act.rotateTo(frames * frameTime, rotation)),
  );
  hero.run(act.forever(...hop));

  shadow.stop();
  setLook(shadow, { scale: 1 });
  const pulse = hopSteps.map(({ frames, shadowScale }) => act.scaleTo(frames * frameTime, shadowScale));
  shadow.run(act.forever(...pulse));
}
