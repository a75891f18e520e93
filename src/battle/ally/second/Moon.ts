/** A shot of the second ally. It starts slowly, speeds up, and follows its target until it hits or loses the target. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, engine, type Node, type Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { HitKind } from '../../enemy/events';
import { pointAlong, rotationFromUp, subtract, unitVector } from '../../motion/headings';
import type { Aim } from '../../world/Aim';

const START_SCALE = 0.65;
/** Skeleton of a moon's burst. If a moon lands before this file is loaded, no burst shows. */
export const BURST_SKELETON = 'skel_friend2_hit';

export class Moon {
  private readonly node: Node;

  constructor(
    private readonly layer: Node,
    from: Vec2,
    private readonly aim: Aim,
  ) {
    const node = addNode(layer, 'moon', { ...from, scale: START_SCALE });
    this.node = node;

    const look = { name: 'tail', anchorY: 1, opacity: 0 };
    const tail = addImage(node, 'friend2_bullet_tail', look, GValue.Atlas_Enemy);
    addImage(node, 'friend2_bullet', { name: 'head' }, GValue.Atlas_Enemy);

    node.run(act.scaleTo(6 * frameTime, 1), () => {
      tail.opacity = 255;
    });
  }

  /** Moves the moon. False if it is gone, since it has hit or lost its target. `speed`: of a moon at full size. */
  fly(dt: number, speed: number, attackFactor: number): boolean {
    const { node, layer, aim } = this;
    const goal = aim.positionOn(layer);
    const toGoal = subtract(goal, node);
    const distance = Math.hypot(toGoal.x, toGoal.y);
    const speedShare = node.scaleX ** 3; // small moons are slower
    const step = Math.min(speed * dt * speedShare, distance);
    Object.assign(node, pointAlong(node, unitVector(toGoal), step), { rotation: rotationFromUp(toGoal) });

    const hitDistance = aim.target.radius ?? 0;
    const isOnItsWay = distance - step > hitDistance;
    const hasLostTarget = aim.isGoneOrDead;
    if (isOnItsWay && !hasLostTarget) return true;

    if (!hasLostTarget) {
      const damage = GValue.EntityWorld.player.curAttack * attackFactor;
      aim.target.hurt(HitKind.plain, [damage]);
      this.showBurst(goal);
    }
    node.destroy();
    return false;
  }

  private showBurst(at: Vec2): void {
    if (!engine.assets.getLoaded('skeleton', `skel/${BURST_SKELETON}/${BURST_SKELETON}`)) return;
    const { layer, aim } = this;

    const node = addNode(layer, 'hit', at);
    GFunc.create_skel(node, BURST_SKELETON, 'show').onComplete(() => node.destroy(), node);
    const follow = () => !aim.isGoneOrDead && Object.assign(node, aim.positionOn(layer));
    node.run(act.forever(act.wait(0), follow));
  }
}
