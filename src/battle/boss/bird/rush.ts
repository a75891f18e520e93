/** The marks of the bird's rush: a red strip that blinks before it, and dust where the bird hits the ground. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, type Color, type Node, Sprite } from '../../../engine';
import { addSkeleton } from '../../world/addSkeleton';
import { addFrameAnimation } from '../hazards/frames';
import { laserBounds } from '../hazards/lasers';

const STRIP_WIDTH = 1000;
export const BODY_RADIUS = 100;
const BLINKS = 4;
const FAINT_OPACITY = 80;

/** Adds a red strip that blinks for `seconds`. It reaches as low as the bird will get by flying `distance` down. */
export function addRushWarning(boss: Node, seconds: number, distance: number): Node {
  const strip = addImage(boss.parent!, 'warning_red', {}, GValue.Atlas_Enemy);
  Object.assign(strip.get(Sprite)!, { sizeMode: 'fixed', drawMode: 'sliced' });

  // the area in which lasers bounce is as high as the view
  const [min, max] = laserBounds(GValue.EntityWorld.addEntitySys.enemyNode);
  const viewHeight = max.y - min.y;
  const lowestEdge = boss.y - distance - BODY_RADIUS;
  Object.assign(strip, {
    width: STRIP_WIDTH,
    height: viewHeight,
    anchorY: 0,
    opacity: 0,
    x: boss.x,
    y: lowestEdge,
  });

  const fadeSeconds = seconds / (2 * BLINKS);
  const fade = (opacity: number) => act.fadeTo(fadeSeconds, opacity);
  const blinking = Array.from({ length: BLINKS }, () => [fade(255), fade(FAINT_OPACITY)]).flat();
  strip.run(...blinking, act.destroySelf);
  return strip;
}

export function raiseDust(boss: Node, color: Color): void {
  const layer = GValue.EntityWorld.addEntitySys.enemyNode;
  for (const x of [-150, 150]) {
    const at = layer.toLocal(boss.toWorld({ x, y: 0 }));
    const skeleton = addSkeleton(layer, 'skel_effect_rushsmoke', 'show', at);
    const smoke = skeleton.node;
    skeleton.onComplete(() => smoke.destroy(), skeleton);
    addFrameAnimation(smoke, GValue.Atlas_Enemy, 'aed_', { count: 23, secondsPerImage: frameTime, scale: 1.2, color });
    // destroys the smoke if the skeleton's file is missing, because then `onComplete` is never called
    smoke.run(act.wait(2), act.destroySelf);
  }
}
