/** A line of fire that shoots out of a boss, and then burns on the ground for a while. */
import { E_CTag } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { addNode } from '../../../common/widgets/parts';
import { act, type Node, type Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';

const WIDTH = 80;
const LENGTH = 1100;

interface FireLine {
  at: Vec2;
  rotation: number;
  warn: number;
  show: number;
  last: number;
  /** Number of the skeleton to show: 1 is `skel_fire_line`, 2 is `skel_fire_line2`. */
  variant: number;
}

/** `warn`: seconds of the harmless warning. `show`: seconds, at least 0.1, that the fire then shoots out of `parent`.
 *  `last`: seconds that it then burns on the layer `ground`, before it fades. */
export function addFireLine(parent: Node, ground: Node, { at, rotation, warn, show, last, variant }: FireLine): Node {
  const line = addNode(parent, 'fireLine', { x: at.x, y: at.y, rotation });
  const skeletonName = `skel_fire_line${variant > 1 ? variant : ''}`;
  const skeleton = GFunc.create_skel(line, skeletonName, 'warn', { loop: true });
  const shape = box(WIDTH, LENGTH, { x: 0, y: -LENGTH / 2 });
  const collider = addCollider(line, 'otherKnife', shape, E_CTag.Enemy_FireLine);
  collider.enabled = false;

  const shoot = () => {
    skeleton.loop('show');
    collider.enabled = true;
  };
  const layOnGround = () => {
    skeleton.play('end');
    skeleton.queueLoop('last');
    const positionOnGround = ground.toLocal(line.toWorld());
    ground.add(line, { z: -1 });
    Object.assign(line, positionOnGround);
  };

  const growToFullLength = act.scaleTo(0.1, 1, 1.1);
  line.run(
    act.wait(warn),
    act.set({ scaleX: 1, scaleY: 0 }),
    shoot,
    act.together(growToFullLength, act.wait(show)),
    layOnGround,
    act.wait(last),
    () => skeleton.loop('idle'),
    act.fadeTo(6 * frameTime, 0),
    act.destroySelf,
  );
  return line;
}
