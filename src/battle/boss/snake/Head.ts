/** The head of a snake: a segment with eyes and a longer death animation. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { type Action, act, type Color, type Node, type Skeleton } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { addSkeleton } from '../../world/addSkeleton';
import { addSnakeImage, Segment, type SegmentOptions } from './Segment';

const GLINT = 'skel_snake_head_shine';
const EYES_Y = -45;
/** Steps in which the dying head grows; `aside` also pushes it that many units sideways. */
const swellSteps: readonly (readonly [scale: number, aside?: number])[] = [
  [1.03, -10],
  [1.06],
  [1.1, 10],
  [1.13],
  [1.16, -10],
  [1.2],
  [1.23, 10],
  [1.26],
  [1.32, -10],
];
/** Animation frames from the end of the head's shaking to its burst. */
const FRAMES_TO_BURST = 17;

export class Head extends Segment {
  private readonly awakeEyes: Node;
  private readonly dazedEyes: Node;
  private readonly glint: Skeleton;

  constructor(parent: Node, options: SegmentOptions) {
    super(parent, 'head', 0, options);
    this.awakeEyes = addSnakeImage(this.node, 'eye1', 'snake_eye_y', { y: EYES_Y, opacity: 0 });
    this.dazedEyes = addSnakeImage(this.node, 'eye2', 'snake_eye_b', { y: EYES_Y, scaleY: 1.1, opacity: 0 });
    this.glint = addSkeleton(this.node, GLINT, 'hide', { y: -50 });
  }

  openEyes(): void {
    this.awakeEyes.opacity = 255;
    this.awakeEyes.run(act.forever(act.fadeTo(5 * frameTime, 25), act.fadeTo(11 * frameTime, 255)));
  }
  showGlint(): void {
    GFunc.play_skel(this.glint, 'show1');
  }

  die(color: Color, beforeBurst: () => void, onBurst: () => void): void {
    this.disable();

    GFunc.loop_skel(this.glint, 'show2');
    this.shine.stop();
    this.shine.run(act.forever(act.fadeTo(2 * frameTime, 10), act.fadeTo(2 * frameTime, 255)));
    this.dazedEyes.run(act.wait(6 * frameTime), act.fadeTo(19 * frameTime, 255));

    const swelling = swellSteps.map(([scale, aside]): Action => {
      const grow = act.scaleTo(2 * frameTime, scale);
      return aside ? act.together(grow, act.moveBy(2 * frameTime, aside, -4)) : grow;
    });
    const shaking = act.repeat(7, act.moveBy(2 * frameTime, 10, 0), act.moveBy(2 * frameTime, -10, 0));
    const burst = () => {
      for (const node of [this.awakeEyes, this.dazedEyes, this.glint.node]) node.destroy();
      this.burstAndPay(color);
      onBurst();
    };

    this.node.run(
      act.wait(6 * frameTime),
      ...swelling,
      shaking,
      beforeBurst,
      act.wait(FRAMES_TO_BURST * frameTime),
      burst,
    );
  }
}
