/** One of the fire giant's two fists. It can't be hurt, but can kill by touch. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, type Collider, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addSkeleton } from '../../world/addSkeleton';
import type { Slam } from './attacks';

/** Hands and head start this many units higher, outside the view, and drop in. */
export const DROP_HEIGHT = 800;
export const LEFT = 1;
export const RIGHT = -1;
const RADIUS = 100;
const COLLIDER_HEIGHTS = [100, 300];
const REACH_SCALE = 1.28;

export class Hand {
  readonly node: Node;
  readonly colliders: Collider[];
  private readonly smoke: Skeleton;

  constructor(
    parent: Node,
    skin: number,
    private readonly side: typeof LEFT | typeof RIGHT,
    private readonly base: Vec2,
    name: string,
  ) {
    this.smoke = addSkeleton(parent, 'skel_electr_smoke', 'hide', { scale: 2, z: -1 });
    const look = { name: 'stoneFist', x: base.x, y: base.y + DROP_HEIGHT, anchorY: 0, scaleX: side };
    this.node = addImage(parent, `bf_hand_${skin}`, look, GValue.Atlas_Test);
    this.colliders = COLLIDER_HEIGHTS.map((y) => this.addCircleCollider(y, name));
  }

  private addCircleCollider(y: number, name: string): Collider {
    const collider = addCollider(this.node, 'enemy', circle(RADIUS), E_CTag.Boss_FireHand, name);
    collider.node.y = y;
    return collider;
  }

  enter(delay: number): void {
    const { node, base, smoke, side } = this;
    const land = () => {
      GAudio.playSound(Enum_Audio.bossFireFoot);
      Object.assign(smoke.node, { x: base.x + 90 * side, y: base.y + 50 });
      GFunc.play_skel(smoke, 'show');
      smoke.onComplete((animation) => animation === 'show' && smoke.node.destroy(), this);
    };
    node.run(
      act.wait(delay),
      act.moveTo(21 * frameTime, base.x, base.y - 8),
      land,
      act.moveTo(9 * frameTime, base.x, base.y),
    );
  }

  /** Starts all slams together. Each waits for its own delay; `onEachStart` is called when the hand then moves out. */
  slam(slams: readonly Slam[], { onEachStart }: { onEachStart: () => void }): void {
    const { node, base, side } = this;
    this.resetPose();
    for (const { delay, reachSeconds, holdSeconds, returnSeconds, x, y } of slams) {
      const start = () => {
        GAudio.playSound(Enum_Audio.bossFireStep);
        onEachStart();
      };
      const reachOut = act.together(
        act.moveTo(reachSeconds, base.x + x, base.y + y),
        act.scaleTo(reachSeconds, REACH_SCALE * side, REACH_SCALE),
      );
      const comeBack = act.together(act.moveTo(returnSeconds, base.x, base.y), act.scaleTo(returnSeconds, side, 1));
      node.run(act.wait(delay), start, reachOut, act.wait(holdSeconds), comeBack);
    }
  }

  private resetPose(): void {
    const { node, base, side } = this;
    node.stop();
    Object.assign(node, { x: base.x, y: base.y, scaleX: side, scaleY: 1 });
  }

  returnToBase(): void {
    const { node, base, side } = this;
    node.stop();
    node.run(act.together(act.moveTo(6 * frameTime, base.x, base.y), act.scaleTo(6 * frameTime, side, 1)));
  }
}
