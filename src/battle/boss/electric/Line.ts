/** The beam that an arm of the electric boss shoots. A crackling ball announces it; then the beam shoots beyond the
 *  view's edge and stays for a while. */
import { E_CTag } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { act, type Collider, type Node, type Skeleton } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { addSkeleton } from '../../world/addSkeleton';

const UNSTRETCHED_SHAPE = box(20, 220, { x: 0, y: -110 });
const STRETCH = 10;
/** Seconds of the warning before the beam appears, and animation frames in which it then grows to full length. */
export const WARN_SECONDS = 1;
export const GROW_FRAMES = 4;

export class Line {
  private readonly ball: Skeleton;
  private readonly beam: Skeleton;
  private readonly collider: Collider;

  constructor(bed: Node, clockwise: boolean) {
    const look = { y: -20, z: 10 };
    this.ball = addSkeleton(bed, 'skel_electr_ball', 'hide', look);
    // the ball's arrows show in which direction the beam will turn
    if (!clockwise) this.ball.node.scaleX = -1;
    this.ball.onComplete((animation) => {
      if (animation === 'show') this.ball.loop('idle');
    }, this);

    this.beam = addSkeleton(bed, 'skel_electr_line', 'hide', look);
    this.collider = addCollider(this.beam.node, 'otherKnife', UNSTRETCHED_SHAPE, E_CTag.Boss_ElectrLine);
    this.switchBeamOff();
  }

  private switchBeamOff(): void {
    this.beam.node.scaleY = 0;
    this.collider.enabled = false;
  }

  shineBall(): void {
    GFunc.play_skel(this.ball, 'shine');
  }

  announce(): void {
    GFunc.play_skel(this.ball, 'show');
    GFunc.loop_skel(this.beam, 'show');
  }

  /** Shoots the beam after `WARN_SECONDS`. It stays for `lasts` seconds; then it disappears, and `onEnd` is called. */
  shootAfterWarning(lasts: number, onEnd: () => void): void {
    const { node } = this.beam;
    const strike = () => {
      GFunc.play_skel(this.ball, 'hide');
      this.collider.enabled = true;
    };
    const end = () => {
      this.switchBeamOff();
      onEnd();
    };

    const growToFullLength = act.scaleTo(GROW_FRAMES * frameTime, 1, STRETCH);
    const shrink = act.scaleTo(frameTime, 1, 0);
    node.stop();
    this.switchBeamOff();
    node.run(act.wait(WARN_SECONDS), strike, growToFullLength, act.wait(lasts), shrink, end);
  }

  remove(): void {
    this.ball.node.destroy();
    this.beam.node.destroy();
  }
}
