/** The line that an electric arm shoots out of its nozzle. A crackling ball announces it; then the line shoots across
 *  the whole field and stays for a while. */
import { E_CTag } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { act, type Collider, type Node, type Skeleton } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { addSkeleton } from '../../world/addSkeleton';

/** The line's collider before the line is stretched to its full length. */
const SHAPE = box(20, 220, { x: 0, y: -110 });
const STRETCHED = 10;
/** Seconds for which the ball announces the line, and frames in which the line grows. */
export const ANNOUNCED = 1;
export const GROWS = 4;

export class Line {
  private readonly ball: Skeleton;
  private readonly bolt: Skeleton;
  private readonly harm: Collider;

  constructor(bed: Node, clockwise: boolean) {
    const place = { y: -20, z: 10 };
    this.ball = addSkeleton(bed, 'skel_electr_ball', 'hide', false, place);
    // the ball's arrows show in which direction the line will turn
    if (!clockwise) this.ball.node.scaleX = -1;
    this.ball.onComplete((animation) => {
      if (animation === 'show') this.ball.play('idle', true);
    }, this);
    this.bolt = addSkeleton(bed, 'skel_electr_line', 'hide', false, place);
    this.harm = addCollider(this.bolt.node, 'otherKnife', SHAPE, E_CTag.Boss_ElectrLine);
    this.flatten();
  }

  /** Makes the line invisible and harmless. */
  private flatten(): void {
    this.bolt.node.scaleY = 0;
    this.harm.enabled = false;
  }

  spark(): void {
    GFunc.play_skel(this.ball, 'shine');
  }

  charge(): void {
    GFunc.play_skel(this.ball, 'show');
    GFunc.play_skel(this.bolt, 'show', true);
  }

  /** Shoots the line after its announcement. `over` is called when the line has stayed for `lasts` seconds. */
  shoot(lasts: number, over: () => void): void {
    const { node } = this.bolt;
    const crack = () => {
      GFunc.play_skel(this.ball, 'hide');
      this.harm.enabled = true;
    };
    const end = () => {
      this.flatten();
      over();
    };
    node.stop();
    this.flatten();
    node.run(
      act.wait(ANNOUNCED),
      crack,
      act.scaleTo(GROWS * frameTime, 1, STRETCHED),
      act.wait(lasts),
      act.scaleTo(frameTime, 1, 0),
      end,
    );
  }

  remove(): void {
    this.ball.node.destroy();
    this.bolt.node.destroy();
  }
}
