/** An effect on an enemy: a run of frames that costs nothing while it is hidden. */
import { actionFrameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { PfFrameAnim } from '../../common/widgets/PfFrameAnim';
import { addNode } from '../../common/widgets/parts';
import { act, type Node, type Vec2 } from '../../engine';

export interface Frames {
  /** Names in the enemy atlas without their number. */
  frames: string;
  count: number;
  /** Seconds a frame is shown at least. */
  seconds: number;
  scale?: number;
  /** Plays again and again; otherwise it hides after one pass. */
  loops?: boolean;
}

const FADE_SECONDS = 4 * actionFrameTime;

export class FrameLook {
  readonly node: Node;
  private readonly anim: PfFrameAnim;
  private fading = false;

  /** `onPass` runs after every pass; a look that does not loop is hidden by then. */
  constructor(
    parent: Node,
    name: string,
    { frames, count, seconds, scale = 1, loops = false }: Frames,
    onPass?: () => void,
  ) {
    this.node = addNode(parent, name, { scale });
    this.anim = this.node.getOrAdd(PfFrameAnim);
    this.anim.init(GValue.Atlas_Enemy ?? null, frames, count, seconds, () => {
      if (!loops) this.hide();
      onPass?.();
    });
    this.node.active = false;
  }

  get playing(): boolean {
    return this.node.active && !this.fading;
  }

  /** From the first frame. */
  start(at?: Vec2, rotation?: number): void {
    this.node.stop();
    this.fading = false;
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
    this.fading = false;
    this.anim.stop();
    this.node.active = false;
  }

  fade(): void {
    this.fading = true;
    this.node.run(act.fadeTo(FADE_SECONDS, 0), act.set({ active: false }));
  }

  /** Other frames of the same number; they show from the next step on. */
  change(frames: string): void {
    this.anim.setFrameSrc(frames);
  }

  resize(scale: number): void {
    this.node.scaleX = scale;
    this.node.scaleY = scale;
  }
}
