/** The marks of the bird's rush: a red strip that blinks before it, and dust where the bird hits the ground. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, type Color, type Node, Sprite } from '../../../engine';
import { addSkeleton } from '../../world/addSkeleton';
import { addFrameAnimation } from '../hazards/frames';
import { laserBounds } from '../hazards/lasers';

const STRIP_WIDTH = 1000;
/** Radius of the bird's body: it still kills this far below the bird's lowest position. */
const BODY_RADIUS = 100;
const BLINKS = 4;
const FAINT_OPACITY = 80;

/** Adds a red strip over the area that the bird will sweep on its way down. It blinks for `seconds`. */
export function addRushWarning(boss: Node, seconds: number, way: number): Node {
  const [min, max] = laserBounds(GValue.EntityWorld.addEntitySys.enemyNode);
  const strip = addImage(boss.parent!, 'warning_red', {}, GValue.Atlas_Enemy);
  Object.assign(strip.get(Sprite)!, { sizeMode: 'fixed', drawMode: 'sliced' });
  const lowestEdge = boss.y - way - BODY_RADIUS;
  Object.assign(strip, {
    width: STRIP_WIDTH,
    height: max.y - min.y,
    anchorY: 0,
    opacity: 0,
    x: boss.x,
    y: lowestEdge,
  });

  const fade = (opacity: number) => act.fadeTo(seconds / (2 * BLINKS), opacity);
  const blinking = Array.from({ length: BLINKS }, () => [fade(255), fade(FAINT_OPACITY)]).flat();
  strip.run(...blinking, act.destroySelf);
  return strip;
}

/** Raises dust on both sides of the point where the bird hit the ground. */
export function raiseDust(boss: Node, color: Color): void {
  const layer = GValue.EntityWorld.addEntitySys.enemyNode;
  for (const x of [-150, 150]) {
    const at = layer.toLocal(boss.toWorld({ x, y: 0 }));
    const skeleton = addSkeleton(layer, 'skel_effect_rushsmoke', 'show', false, at);
    const smoke = skeleton.node;
    skeleton.onComplete(() => smoke.destroy(), skeleton);
    addFrameAnimation(smoke, GValue.Atlas_Enemy, 'aed_', 23, undefined, { scale: 1.2, color }, frameTime);
    // destroys the smoke if the skeleton's file is missing, because then `onComplete` is never called
    smoke.run(act.wait(2), act.destroySelf);
  }
}
