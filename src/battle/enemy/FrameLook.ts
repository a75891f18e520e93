/** A frame animation for an effect of an enemy or boss. Its node is inactive while hidden, to save time. */
import { actionFrameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { PfFrameAnim } from '../../common/widgets/PfFrameAnim';
import { addNode } from '../../common/widgets/parts';
import { act, type Node, type Vec2 } from '../../engine';

export interface FrameAnimation {
  /** Start of the image names in the enemy atlas: a number from 0 to `count - 1` follows. */
  frames: string;
  count: number;
  /** Least time from one image to the next, in seconds. */
  seconds: number;
  scale?: number;
  /** How many times the animation plays before it is hidden, by default once; `true`: without end. */
  loops?: number | true;
}

const FADE_SECONDS = 4 * actionFrameTime;

export class FrameLook {
  readonly node: Node;
  private readonly anim: PfFrameAnim;
  private isFading = false;

  /** `onEnd` is called each time the animation has played to its end. */
  constructor(
    parent: Node,
    name: string,
    { frames, count, seconds, scale = 1, loops = 1 }: FrameAnimation,
    onEnd?: () => void,
  ) {
    this.node = addNode(parent, name, { scale });
    this.anim = this.node.getOrAdd(PfFrameAnim);
    this.anim.init(GValue.Atlas_Enemy ?? null, frames, count, seconds, () => {
      if (loops !== true && this.anim.playTimes >= loops) this.hide();
      onEnd?.();
    });
    this.node.active = false;
  }

  get isPlaying(): boolean {
    return this.node.active && !this.isFading;
  }

  /** Starts from the first image, even if the animation is already playing. */
  start(at?: Vec2, rotation?: number): void {
    this.node.stop();
    this.isFading = false;
    if (at) {
      this.node.x = at.x;
      this.node.y = at.y;
    }
    if (rotation !== undefined) this.node.rotation = rotation;
    this.node.active = true;
    this.anim.reset();
  }

  hide(): void {
    this.node.stop();
    this.isFading = false;
    this.anim.stop();
    this.node.active = false;
  }

  fadeOut(): void {
    this.isFading = true;
    this.node.run(act.fadeTo(FADE_SECONDS, 0), act.set({ active: false }));
  }

  /** Switches to other images; their number must be the same. The current image stays until its time is over. */
  setImages(frames: string): void {
    this.anim.setFrameSrc(frames);
  }

  setScale(scale: number): void {
    this.node.scaleX = scale;
    this.node.scaleY = scale;
  }
}
